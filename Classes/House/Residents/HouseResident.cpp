/*
 * Gives a lodger what is particular to the house: where he stands and is drawn, what he earns and
 * whom his gains are reported to. Claiming shows and counts the leaves, lets him grow, tells the
 * server and then empties the reward. Rewards of events and visits take paths of their own beside
 * it. His kind, from HouseMgr, supplies the rewards by grade, and the room supplies tiles and
 * zoom.
 */
#include "House/Residents/HouseResident.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventInfo.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/award.h"
#include "Progress/AchieveMgr.h"
#include "Shops/LimitedShopMissionMgr.h"

namespace {

constexpr float kZPerColumn = 1000;
constexpr float kZPerRow = 20'001; ///< as furniture has it

bool isLeaves(const Reward& reward)
{
    return reward.type == "CURRENCY" && reward.id == CURRENCY_LEAF;
}

// Both records of achievements have to hear of each gain, so rewards of his own and of visits come
// through here.
void countLeaves(int amount)
{
    AchieveMgr::instance()->onHouseGetLeaf(amount);
    HouseAchieveMgr::instance()->onGetLeaf(amount);
}

} // namespace

HouseResident* HouseResident::showIn(Node* holder, const HouseResidentInfo& kind, Point feet)
{
    return showFigure<HouseResident>(holder, kind.uiFile, kind.houseResidentId, feet);
}

HouseResidentInfo* HouseResident::info() const
{
    return HouseMgr::instance()->getHouseResidentInfo(residentId());
}

void HouseResident::openProgress()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->openHouseResidentProgressUI(this);
}

// --- In the room -------------------------------------------------------------------------------------------

const HouseMapLayer* HouseResident::room() const
{
    // Null when he stands on no map or on one that is not a room, which is why callers test it.
    return dynamic_cast<const HouseMapLayer*>(mapView());
}

const char* HouseResident::walkingMask() const
{
    return roomLayer::kNoRoad;
}

TileList::value_type HouseResident::homeTile() const
{
    const HouseMapLayer* map = room();
    Point tile = map ? map->getRandomAllowableTilePos(walkingMask()) : kNoTile;
    // If no free tile is found, the place set for residents in the room's data serves instead.
    // Without a room the marker for no tile is returned.
    if (tile == kNoTile && map)
        tile = map->roomInfo()->residentPos;
    return {static_cast<int>(tile.x), static_cast<int>(tile.y)};
}

int HouseResident::calcZOrder()
{
    const MapView* map = mapView();
    if (!map)
        return 0;
    // By row and column like furniture, and behind what stands in the next row.
    const Point tile = getTilePosition();
    // With a map 10 wide and tile 3, 2 the sum is 7 * 1000 + 3 * 20001 - 1 = 67002 on the corner
    // itself. Standing 5 above the corner lowers it to 66997, so the order changes smoothly as he
    // walks between tiles.
    const Point corner = map->positionAt(static_cast<int>(tile.x), static_cast<int>(tile.y));
    return static_cast<int>((static_cast<float>(map->getMapWidth()) - tile.x) * kZPerColumn +
                            (tile.y + 1) * kZPerRow - 1 - (position().y - corner.y));
}

// --- His own reward ----------------------------------------------------------------------------------------

Ref<ObjectBalloon> HouseResident::openBalloon()
{
    return HouseResidentReward::over(overHead());
}

std::string HouseResident::rewardPicture(const Reward& own) const
{
    if (isLeaves(own))
        return "leaf_icon.png";
    // The message separates an unknown currency from an unknown type; either way the picture's
    // name stays empty.
    logAssert(own.type == "CURRENCY" ? "Unknown reward currency id." : "Unknown reward type.");
    return "";
}

bool HouseResident::claimReward()
{
    StageHouse* stage = StageHouse::g_stageHouse;
    // Without a balloon there is nothing to claim, and the server is not told.
    if (!stage || !expectBalloon("claimReward"))
        return false;
    if (isLeaves(reward)) {
        stage->showEffect(worldPosition(), reward.type, reward.id, reward.value, false, m_claimDelay);
        countLeaves(reward.value);
        LimitedShopMissionMgr::instance()->onRoomResidentReward(reward.value);
    } else {
        // Only the effect and the count are left out for such a reward: it is still gathered and
        // emptied below.
        logAssert("Unknown reward currency type.");
    }
    playGain();
    report(reward, "Reward");
    // Kept until the end, because the caller wants to know whether he has risen, and the request
    // and the reset come first.
    const bool hasRisen = grow();
    Comm::instance()->gatherHouseResident(residentId(), slot, EnvMgr::instance()->serverNow(), houseId);
    // Last, because the effect, the count and the report above still read the reward.
    resetReward();
    return hasRisen;
}

const AutoGenReward* HouseResident::rewardOfGrade() const
{
    const HouseResidentInfo* kind = info();
    if (!kind)
        return nullptr;
    // The result points into the data of his kind and is not a copy. A grade without an entry is
    // logged and gives null, so callers must test it.
    if (const auto found = kind->autoGenRewards.find(grade); found != kind->autoGenRewards.end())
        return &found->second;
    logAssert("Invalid house resident level");
    return nullptr;
}

void HouseResident::onGrown()
{
    AchieveMgr::instance()->onHouseResidentLevelUp(residentId());
}

/// A room is small: from the usual distance on the farm he would be hard to see.
float HouseResident::zoomWhenGrown() const
{
    const HouseMapLayer* map = room();
    // The greater zoom wins: with 1.0 as usual and 1.5 in the room it is 1.5. Without a room the 0
    // leaves the usual one in force.
    return std::max(Dweller::zoomWhenGrown(), map ? map->roomInfo()->defaultZoom : 0);
}

void HouseResident::showLevelUpEffect()
{
    Dweller::showLevelUpEffect();
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->showHouseScoreAction(true);
}

// --- Those of events and of visits -------------------------------------------------------------------------

void HouseResident::bookEventReward()
{
    award(eventReward, {.from = worldPosition()});
}

void HouseResident::gatherEventReward(const EventInfo& event)
{
    // The answer comes to Comm::processResidentEventAutogenGatherHouse, which hands the result to
    // the event.
    Comm::instance()->residentEventAutogenGatherHouse(event.eventId, residentId(), slot,
                                                      EnvMgr::instance()->serverNow());
}

void HouseResident::giveVisitReward()
{
    // The amount is the same for every lodger and has nothing to do with his own reward, which
    // stays untouched.
    const int leaves = HouseMgr::instance()->m_factors.socialVisitResidentRewardLeaf;
    StageHouse::g_stageHouse->showHouseVisitRewardOutput(worldPosition(), leaves, 0);
    countLeaves(leaves);
    // The manager hears of it last, after the leaves are shown and counted.
    HouseResidentMgr::instance()->onGetVisitReward(*this);
}
