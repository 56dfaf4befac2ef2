/*
 * Joins the conditions that must all hold before something may come up by itself: the introduction
 * is done, nothing plays, loads or is locked, no finger is down, and no child of the stage
 * occupies the player.
 */
#include "Modes/isPlayerFree.h"

#include "Modes/StageInterface.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/UILayer.h"
#include "Toolkit/isAnyOf.h"
#include "Tutorial/CutscenePlayer.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

bool isPlayerFree(StageInterface& stage)
{
    const auto isWithHim = [](const Ref<Node>& child) {
        auto* screen = dynamic_cast<UILayer*>(child.get());
        return isAnyOf<MsgBox>(child) ||
               (screen && screen->isOpen() && !screen->closesByItself() && !screen->showsHelpers());
    };
    return TutorialMgr::isFlagSet("INTRO_END") && !CutscenePlayer::isPlaying() && !stage.isLoading() &&
           !stage.isPacketLoadingVisible() && !stage.isAllTouchLocked() && stage.touches().count() == 0 &&
           std::ranges::none_of(stage.children(), isWithHim);
}
