/*
 * Lets the raid's robot stroll between three points of the map, carry a balloon and answer taps. A
 * tap goes through the level check and the tutorial step, and ends in a cutscene or the raid's
 * first popup. The camera move and the first tap both record their tutorial step through reach(),
 * which BattleCombatMgr reads to decide on balloon and camera.
 */
#include "Battle/BattleCombatObject.h"

#include "Base/EnvMgr.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr float kSpeed = 20;
constexpr Point kHintPlace{0, 100};
constexpr float kZoomOnIt = 0.4f;

// Steps of the event's tutorial
constexpr int kShown = 101;
constexpr int kIntroduced = 201;

BattleCombatEvent* runningRaid()
{
    return EventMgr::instance()->getValidBattleCombatEvent();
}

// The step is kept locally as well as sent, so checks that follow at once already see it.
void reach(BattleCombatEvent& raid, int step)
{
    raid.updateTutorial(step);
    Comm::instance()->eventTutorialUpdate(raid.eventId, step);
}

} // namespace

BattleCombatObject::BattleCombatObject() : StrollingGuest(kSpeed) {}

std::vector<Point> BattleCombatObject::findRoute(const MapLayer& map) const
{
    using enum MapLayer::BATTLE_COMBAT_PT_TYPE;
    return {map.getBattleCombatPoint(BATTLE_MONSTER), map.getBattleCombatPoint(BATTLE_MONSTER_VIA1),
            map.getBattleCombatPoint(BATTLE_MONSTER_VIA2)};
}

void BattleCombatObject::showAlarm(bool show)
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // The weak pointer empties when the balloon is gone, so a second one is never put over the
    // first. A request to hide it is ignored while the count is above 0: after a tap, a player
    // with 2 left keeps the balloon, one with 0 loses it.
    if (show && !m_alarm) {
        m_alarm = ResidentReward::over(overHead(), {}, "m_notice creation failure.");
        if (m_alarm)
            m_alarm->open();
    } else if (!show && m_alarm && InventoryMgr::instance()->getEventShareData(EVENT_SHARE_DATA_5) <= 0) {
        m_alarm->removeFromParent();
    }
}

void BattleCombatObject::bye()
{
    if (m_alarm)
        m_alarm->removeFromParent(); // it would not fade with the robot
    StrollingGuest::bye();
}

void BattleCombatObject::moveCamera(float seconds)
{
    BattleCombatEvent* raid = runningRaid();
    MapLayer* map = farmMap();
    // Without a parent the robot's position cannot be turned into a place in the world.
    if (!raid || !map || !parent())
        return;
    map->setZoom(kZoomOnIt);
    map->centerToNode(parent()->toWorld(position()), {}, 0, seconds);
    // Step 101 is still below 201, so the player's first tap counts as new.
    reach(*raid, kShown);
}

// --- Touches -----------------------------------------------------------------------------------------------

bool BattleCombatObject::isSelected(Point world)
{
    // A robot on its way out no longer takes taps.
    return !isLeaving() && isMeant(world);
}

bool BattleCombatObject::pbTouchEnded(Touch* touch)
{
    BattleCombatEvent* raid = runningRaid();
    if (!isSelected(touch->location()) || !EnvMgr::instance()->isOwnHome() || !raid)
        return false;
    if (InventoryMgr::instance()->getLevel() < raid->level) {
        UnlockInfoUI::show(raid->level, this, kHintPlace);
        return false;
    }
    const bool isNew = raid->getTutorialStep() < kIntroduced;
    // Recorded before the cutscene is tried, so the next tap goes straight to the popup.
    if (isNew)
        reach(*raid, kIntroduced); // also if he knows the scene from an earlier raid
    // The popup opens here for a player who knows the raid, and also for a new one when the
    // cutscene does not play.
    if (!isNew ||
        !TutorialMgr::playCutscene("OPEN_BATTLE_COMBAT", "event_cutscene/open_battle_combat_%s.json"))
        BattleCombatMgr::instance()->openBattleCombatOpenPopupUI();
    showAlarm(false);
    return false;
}
