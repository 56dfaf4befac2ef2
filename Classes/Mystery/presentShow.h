// The shows in which a box leaves its place on the map and opens. Each waits on the stage for its next turn.
#pragma once

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"

/// Opens the show, which starts where `placeOn(map)` says. Null when it cannot be made.
template <class Show>
Show* presentShow(Stage& stage, int tag, auto placeOn)
{
    Ref<Show> show = dynamic_cast<Show*>(stage.childByTag(tag));
    if (!show && !(show = Show::createFromUIFile()))
        return nullptr;
    if (const MapLayer* map = stage.mapLayer())
        show->m_startPos = placeOn(*map);
    else
        logAssert("m_mapLayer is nullptr.");
    stage.presentOnTop(show, stageZ::kDialog, tag);
    return show;
}
