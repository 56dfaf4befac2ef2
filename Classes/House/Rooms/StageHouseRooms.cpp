// The house: its other rooms, and what events change in it.
#include "House/Rooms/StageHouse.h"

#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/EventResidentReward.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "House/Shops/HouseGachaPopupUI.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Log.h"

#include <algorithm>

namespace {

// Switches the stage to another room, shows theme rooms of gachas as previews, and follows the
// score bonus and resident reward events. A theme comes from the gacha's own data or from a server
// reply, and both paths end in showTheme, which takes the room from HouseMapMgr or has it built
// there. The two refresh methods for events set a timer to call themselves again shortly after the
// next change. The manager and m_mapLayer must name the same room, so a switch goes through
// changeMapLayer.
constexpr std::int64_t kLongestWait = 7 * 24 * 3600;

/// They greet and walk about, and nothing more.
void settleLodgers(HouseMapLayer& room, const Json::Value& list)
{
    for (const Json::Value& record : list) {
        const HouseResidentInfo* kind =
            HouseMgr::instance()->getHouseResidentInfo(json::number(record, "house_resident_id"));
        // An unknown kind or a file that cannot be loaded costs only this lodger; the others still
        // move in.
        const auto lodger = kind ? Actor::load<HouseResident>(kind->uiFile) : nullptr;
        if (!lodger)
            continue;
        lodger->setResidentId(kind->houseResidentId);
        // The grade is fixed for the preview. From the record only the id is read.
        lodger->grade = 1;
        lodger->houseId = room.houseId();
        HouseResidentMgr::putInto(room, *lodger, false, kNoTile);
    }
}

/// Null when the record describes no room.
HouseMapLayer* buildTheme(const HouseGachaInfo& gacha, const Json::Value& theme)
{
    // It stays null when house_own_list is empty. With several houses in the list the last one is
    // the room that gets furnished and returned. The theme id is given as the owner, which is how
    // showTheme finds the room again.
    HouseMapLayer* room = nullptr;
    for (const Json::Value& house : json::list(theme, "house_own_list"))
        room = HouseMapMgr::instance()->addMapLayer(gacha.houseId, json::number(house, "current_expand_id"),
                                                    gacha.themeId, json::number(house, "current_tile_id"),
                                                    json::number(house, "current_wall_id"));
    if (room) {
        room->deserialize(json::list(theme, "house_map_static_object_list"));
        settleLodgers(*room, json::list(theme, "house_resident_list"));
    }
    return room;
}

} // namespace

HouseMapLayer* StageHouse::getMapLayer(int houseId, std::int64_t ownerId) const
{
    return HouseMapMgr::instance()->getMapLayer(houseId, ownerId);
}

bool StageHouse::changeMapLayer(HouseMapLayer* room)
{
    // The manager is asked first. If it refuses, m_mapLayer stays as it was, so the two do not
    // drift apart.
    if (!HouseMapMgr::instance()->changeMapLayer(room))
        return false;
    m_mapLayer = room;
    return true;
}

void StageHouse::openTheme(const HouseGachaInfo* gacha)
{
    if (gacha)
        showTheme(*gacha, gacha->theme);
}

void StageHouse::onGachaThemeGet(const Json::Value& result)
{
    // The house id is taken from the first house of the reply. Theme and house together find the
    // gacha, and without one nothing opens.
    const Json::Value& house = json::element(json::list(result, "house_own_list"), 0);
    if (const HouseGachaInfo* gacha = HouseMgr::instance()->getGachaInfoByHouseThemeId(
            json::integer(result, "theme_id"), json::number(house, "house_id")))
        showTheme(*gacha, result);
}

void StageHouse::showTheme(const HouseGachaInfo& gacha, const Json::Value& theme)
{
    // A theme id of 0 means that there is nothing to preview. While one preview is open another is
    // not put over it.
    if (gacha.themeId == 0 || shown<HouseGachaThemePreview>())
        return;
    // A room already built for this theme is used again, and then the data passed in is not read.
    HouseMapLayer* room = getMapLayer(gacha.houseId, gacha.themeId);
    if (!room)
        room = buildTheme(gacha, theme);
    if (room)
        present(HouseGachaThemePreview::createFromUIFile(gacha, room), houseZ::kScreen);
}

void StageHouse::refreshScoreBonusEvent()
{
    const EventMgr* events = EventMgr::instance();
    const HouseScoreBonusEvent* running = events->getValidHouseScoreBonusEvent();
    // Without a running event the list is empty, which lifts what an earlier event had hidden. It
    // is set before the screens below are refreshed.
    HouseMgr::instance()->setInvisibleGachas(running ? running->invisibleGachaIds : std::vector<int>{});

    // What is shown of the scores, and of gachas that may be gone.
    if (auto* popup = shown<HouseGachaPopupUI>())
        popup->close();
    // The preview covers the way back, so the gacha shop is opened in its place, but only when the
    // preview did close.
    if (auto* preview = shown<HouseGachaThemePreview>(); preview && preview->close())
        openGacha();
    refreshShop(false);
    for (const Ref<Node>& child : heldChildren())
        if (auto* screen = dynamic_cast<UILayer*>(child.get()); screen && screen->isOpen())
            screen->refresh();
    // Or else what comes or goes with the event would seem to be the doing of the next thing that he moves.
    if (isOwnHouse() && !isLoading())
        HouseMgr::instance()->takeScoreAsShown();
    // A negative time means that no change is ahead, and no timer is set. The extra second puts
    // the call after the change: 3600 becomes 3601. A wait of 30 days is cut to 604801 seconds,
    // and the call then works out the rest anew.
    if (const std::int64_t wait = events->getHouseScoreBonusEventRefreshTime(); wait >= 0)
        SimpleTimer::instance()->addTimer(
            this, static_cast<float>(std::min(wait, kLongestWait) + 1), [this] { refreshScoreBonusEvent(); },
            "refreshScoreBonusEvent");
}

void StageHouse::refreshResidentEventReward()
{
    const EventMgr* events = EventMgr::instance();
    HouseResidentMgr::instance()->eventRewardEventEnd();
    if (const ResidentRewardEvent* event = events->getValidResidentRwardEvent())
        Comm::instance()->userEventGet(event->eventId);
    Comm::instance()->getUserCurrency(); // what they bring counts only for the puzzle that runs by then

    // The nearer of the two changes counts and negative times are passed over: 7200 and -1 give a
    // timer of 7201 seconds. With both negative the longest wait remains, so this method, unlike
    // the one for the score bonus, always sets its timer again.
    std::int64_t wait = kLongestWait;
    for (const std::int64_t change :
         {events->getResidentRewardEventRefreshTime(), events->getPuzzleEventRefreshTime()})
        if (change >= 0)
            wait = std::min(wait, change);
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(wait + 1), [this] { refreshResidentEventReward(); },
        "refreshResidentRewardEvent");
}
