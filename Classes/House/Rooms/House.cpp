/*
 * Puts the house on the farm map and decides what a touch on it does: say why it is shut, play the
 * opening effect, or go in. Three balloons hang on it, made when first needed and afterwards shown
 * or hidden: the badge outranks the new mark, and both outrank the alarm mark. A refresh takes the
 * alarm stored in the farm's Stage, settles the badge first and the alarm mark after it. Whether
 * the house is open comes from flags in EnvMgr, so the class itself keeps nothing but weak
 * references to its balloons.
 */
#include "House/Rooms/House.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "House/Rooms/HouseMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/ObjectBalloon.h"
#include "Shell/GameApp.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr int kLevel = 14; ///< from which the player may open his house
constexpr Point kBalloonPlace{0, 50};
/// A corner of the map where no touch means the house, unless it stands there.
constexpr Point kClosedCorner{2010, 1600};
constexpr float kSecondsToNextAlarm = 300; // only the server knows when something will wait in there
constexpr int kLevelsOfLook = 10;
constexpr int kMostLooks = 4;

// Both coordinates must lie below the corner: (2009, 1599) is inside, (2010, 0) is not.
bool isInClosedCorner(Point onMap)
{
    return onMap.x < kClosedCorner.x && onMap.y < kClosedCorner.y;
}

/// The picture of what a thing in the house has made.
std::string codeOf(const HouseAlarm& alarm)
{
    // An id means something only within its own table, so productType picks the table. An id that
    // is not found there, or a type other than these three, gives an empty name.
    if (alarm.productType == "HOUSE_OBJECT") {
        const HouseObject* kind = HouseMgr::instance()->getObject(alarm.typeId);
        return kind ? kind->code : "";
    }
    if (alarm.productType == "OBJECT") {
        const Object* kind = DataMgr::instance()->getObject(alarm.typeId);
        return kind ? kind->code : "";
    }
    const Item* item = alarm.productType == "ITEM" ? DataMgr::instance()->getItem(alarm.typeId) : nullptr;
    return item ? item->code : "";
}

} // namespace

House* House::onFarm()
{
    const Stage* stage = Stage::g_stage;
    const MapLayer* farm = stage ? stage->mapLayer() : nullptr;
    // The cast also gives null when the farm holds no house or an object of another class there,
    // so callers have one case to test.
    return farm && DataMgr::factors().houseingOpenFlagKr != 0 ? dynamic_cast<House*>(farm->m_house) : nullptr;
}

// --- Touches -----------------------------------------------------------------------------------------------

int House::hitAt(Point world)
{
    // The touch is brought into the parent's space because position() is measured there too. A
    // house that itself stands in the corner stays touchable.
    const bool isShut = isInClosedCorner(parent()->toLocal(world)) && !isInClosedCorner(position());
    return isShut ? kNoHit : MapObject::hitAt(world);
}

bool House::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

bool House::canEnter()
{
    const EnvMgr* session = EnvMgr::instance();
    return session->homeHouseEnabled || (session->isOwnHome() && canEnterOwn());
}

bool House::canEnterOwn()
{
    return EnvMgr::instance()->myHouseEnabled ||
           (InventoryMgr::instance()->getLevel() >= kLevel && DataMgr::factors().houseingOpenFlagKr != 0);
}

void House::onTouched(Touch*)
{
    const EnvMgr* session = EnvMgr::instance();
    if (Stage::g_stage->isLoading() || DataMgr::factors().houseingOpenFlagKr == 0)
        return;
    SoundMgr::instance()->playEff("ui_touch_bill.mp3");
    const Point here = mapLayer()->getObjectPosOnLayer(this);
    // The order counts: a shut house explains itself before the picture quality is looked at. In
    // the last branch a home without an enabled house can only be the player's own, since
    // canEnter() has let it through, so the first opening never happens on a visit.
    if (!canEnter())
        session->isOwnHome() ? BuildingUnlockInfoUI::showBeside(this)
                             : InfoUI::say(here, STR::get("ROOM_IS_LOCKED"));
    else if (!EnvMgr::isHd())
        InfoUI::say(here, STR::get("ROOM_IS_LOCKED_SD"));
    else
        session->homeHouseEnabled ? enter() : openForTheFirstTime();
}

void House::openForTheFirstTime()
{
    // Without a badge there is no sequence whose end could be awaited, so he goes straight in.
    if (!m_badge)
        return enter();
    // Until the door is open, nothing else may lead the player away; a farm that is cleared lets go by
    // itself.
    Stage::g_stage->lockAllTouch(TouchLock::Effect);
    Player::of(m_badge)->run("new_click");
    // The lock taken above is given back here, before enter() starts the change of stage.
    Player::of(m_badge)->onEnd([] {
        Stage::g_stage->unlockAllTouch(TouchLock::Effect);
        enter();
    });
}

void House::enter()
{
    // Read before the stage changes, so that the request names the home the player was looking at,
    // whatever the change does to the session.
    const std::int64_t owner = EnvMgr::instance()->homeUserId;
    GameApp::instance()->gotoHouse();
    Comm::instance()->getUserHouse(owner);
}

// --- What it wears -----------------------------------------------------------------------------------------

void House::doNextAni()
{
    const InventoryMgr* inventory = InventoryMgr::instance();
    const int level = EnvMgr::instance()->isOwnHome() ? inventory->getLevel() : inventory->getNeighborLevel();
    // Division rounded up: levels 1 to 10 give look 1, level 11 gives (11 + 9) / 10 = 2, and from
    // level 31 on it stays at 4. Level 0 would give 0 and is lifted to 1.
    const int look = std::clamp((level + kLevelsOfLook - 1) / kLevelsOfLook, 1, kMostLooks);
    m_player->run("step_0" + std::to_string(look));
}

void House::refresh()
{
    const std::string& alarm = Stage::g_stage->m_houseAlarm.type;
    const bool waits = !alarm.empty() && alarm != "NONE";
    // Must run before showAlarmMark(), which looks at whether the badge is visible.
    refreshUnlockUI();
    showAlarmMark(waits);
    if (!waits && EnvMgr::instance()->isOwnHome() && EnvMgr::instance()->homeHouseEnabled)
        SimpleTimer::instance()->addTimer(
            this, kSecondsToNextAlarm, [] { Comm::instance()->houseAlarmGet(); }, "houseAlarm");
}

void House::refreshUnlockUI()
{
    const EnvMgr* session = EnvMgr::instance();
    doNextAni(); // the house grows with its farmer
    if (!m_badge) {
        const auto badge = readUI<ObjectBalloon>("house_unlock_notice");
        // The parent node keeps the badge alive; the weak reference empties with it, and the next
        // call then builds a new one.
        m_badge = badge.get();
        if (!badge)
            return logAssert("HouseUnlockUI loading failed.");
        (getUiPosNode() ? getUiPosNode() : this)->addChild(badge);
    }
    m_badge->setVisible(!session->homeHouseEnabled);
    if (!m_badge->isVisible())
        return;
    Player::of(m_badge)->run(canEnter() ? "new" : "locked");
    showNewMark(false);
    showAlarmMark(false);
}

ObjectBalloon* House::balloon(Weak<ObjectBalloon>& held, const char* file)
{
    // Null comes back only when the file yields no balloon, so callers test the result. One that
    // has been removed from the house is made again.
    if (!held)
        if (const auto made = ObjectBalloon::createFromUIFile<ObjectBalloon>(file)) {
            made->setPosition(kBalloonPlace);
            addChild(made);
            held = made;
        }
    return held;
}

void House::showAlarmMark(bool show)
{
    // Only showing is refused to an outranked mark. Hiding goes through at the player's own home,
    // which is how the badge and the new mark clear it away.
    const bool isOutranked = (m_badge && m_badge->isVisible()) || isNewMark();
    if (!EnvMgr::instance()->isOwnHome() || (show && isOutranked))
        return;
    if (ObjectBalloon* mark = balloon(m_alarmMark, "house_alarm_mark")) {
        mark->setVisible(show);
        if (show)
            showWhatWaits();
    }
}

void House::showWhatWaits()
{
    const HouseAlarm& alarm = Stage::g_stage->m_houseAlarm;
    if (alarm.type == "GACHA")
        m_alarmMark->playByImageName("gacha_icon_02.png");
    else if (alarm.type == "RESIDENT_PRODUCT")
        m_alarmMark->playByImageName("leaf_icon.png");
    else if (alarm.type == "BUILDING_PRODUCT")
        m_alarmMark->play(codeOf(alarm));
    else {
        // The balloon has already been made visible by showAlarmMark(), so an unknown type has to
        // hide it again.
        ScreenLog::instance()->trace("Unknown house alarm type.");
        m_alarmMark->setVisible(false);
    }
}

void House::showNewMark(bool show)
{
    if (!EnvMgr::instance()->isOwnHome() || (show && m_badge && m_badge->isVisible()))
        return;
    // Hiding the new mark later does not bring the alarm mark back; that takes another
    // showAlarmMark(true).
    if (show)
        showAlarmMark(false);
    if (ObjectBalloon* mark = balloon(m_newMark, "house_new_mark")) {
        mark->setVisible(show);
        if (show)
            mark->open();
    }
}

bool House::isNewMark() const
{
    return m_newMark && m_newMark->isVisible();
}
