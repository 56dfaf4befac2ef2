// The house: its other rooms, and what events change in it.
#include "House/Rooms/StageHouse.h"

#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/EventResidentReward.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Log.h"

#include <algorithm>

namespace {

constexpr std::int64_t kLongestWait = 7 * 24 * 3600;

} // namespace

HouseMapLayer* StageHouse::getMapLayer(int houseId, std::int64_t ownerId) const
{
    return HouseMapMgr::instance()->getMapLayer(houseId, ownerId);
}

bool StageHouse::changeMapLayer(HouseMapLayer* room)
{
    if (!HouseMapMgr::instance()->changeMapLayer(room))
        return false;
    m_mapLayer = room;
    return true;
}

void StageHouse::openTheme(HouseGachaInfo*)
{
    PENDING("house gacha: StageHouse::openTheme");
}

void StageHouse::refreshScoreBonusEvent()
{
    PENDING("house gacha: StageHouse::refreshScoreBonusEvent");
}

void StageHouse::refreshResidentEventReward()
{
    const EventMgr* events = EventMgr::instance();
    if (const ResidentRewardEvent* event = events->getValidResidentRwardEvent())
        Comm::instance()->userEventGet(event->eventId);
    else
        HouseResidentMgr::instance()->eventRewardEventEnd();
    if (const std::int64_t wait = events->getResidentRewardEventRefreshTime(); wait >= 0)
        SimpleTimer::instance()->addTimer(
            this, static_cast<float>(std::min(wait, kLongestWait) + 1),
            [this] { refreshResidentEventReward(); }, "refreshResidentRewardEvent");
}
