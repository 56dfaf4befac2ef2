/*
 * Lets the player open a plot of land by touch and clears it away with an effect. A touch on one
 * of its tiles leads, from the required level on, to the purchase window. That calls
 * deleteObject(), which locks the farm until onDeleteEffectEnd() unlocks it.
 */
#include "MapObjects/MapExpand.h"

#include "Base/STR.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Map/MapLayer.h"
#include "Toolkit/InfoMsg.h"
#include "engine/Player.h"

namespace {

constexpr float kLeastReach = 3;
constexpr int kLevelForExpanding = 22;

} // namespace

void MapExpand::onUILoaded()
{
    Obstacle::onUILoaded();
    // Smoothed edges would show as seams between neighbouring plots.
    if (m_batch && m_batch->texture())
        m_batch->texture()->setNearest(true);
}

int MapExpand::hitAt(Point)
{
    if (!isNearTouchedTile(kLeastReach))
        return kNoHit;
    // The touched tile decides and not the picture, so neighbouring plots never claim the same
    // spot through overlapping edges.
    const Point tile = Stage::g_stage->touchedTilePos();
    return covers(static_cast<int>(tile.x), static_cast<int>(tile.y)) ? kTileHit : kNoHit;
}

void MapExpand::onTouched(Touch* touch)
{
    // A plot already being deleted must not open the window again.
    if (!m_deleting && checkLevel(kLevelForExpanding, touch))
        Stage::g_stage->openMapExpandUI(this);
}

bool MapExpand::deleteObject(bool withGems)
{
    // Nothing is locked before the base class agrees, so a refusal needs no undoing.
    if (!Obstacle::deleteObject(withGems))
        return false;
    Stage* stage = Stage::g_stage;
    stage->disableMenu();
    stage->lockAllTouch(TouchLock::Effect);
    stage->showFullScreenEffect("map_expand_effect_full", "default", {});

    // The plot may have dropped away before the effect ends.
    const auto onEnd = [plot = Ref(this)] { plot->onDeleteEffectEnd(); };
    Node* effect = runSequence(m_map->getMap(), "map_expand_effect", "default", kNoTag, true, false);
    // Without an effect no end would ever be signalled, and the farm would stay locked.
    if (!effect) {
        onEnd();
        return true;
    }
    effect->setPosition(position());
    effect->setZ(kHighestZ);
    Player::of(effect)->onEnd(onEnd);
    return true;
}

void MapExpand::onDeleteEffectEnd()
{
    Stage* stage = Stage::g_stage;
    stage->unlockAllTouch(TouchLock::Effect);
    stage->enableMenu();
    if (const auto message = InfoMsg::createFromUIFile(STR::get("FARM_EXPANDED"))) {
        stage->addChild(message, stageZ::kDialog);
        message->open();
    }
}
