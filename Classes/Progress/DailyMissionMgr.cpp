/*
 * Turns what the player does on the farm into progress of the day's missions. Each deed names a
 * mission type and, where the type needs one, a test of the mission, leaves the counting to the
 * base class, and brings the farm's notice up to date if something fitted. Several deeds count
 * only at home or only away from it. setMission() takes over a new day from the server, along with
 * the roulette's prizes and a fresh state of the spin.
 */
#include "Progress/DailyMissionMgr.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/BingoEventMgr.h"
#include "engine/Json.h"

namespace {

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
}

auto asksForType(const Object& object)
{
    return [&object](const DailyMission& mission) { return mission.condition == object.type; };
}

auto asksForId(int id)
{
    return [id](const DailyMission& mission) {
        // An empty condition reads as 0 in conditionId(), so without the first test it would fit
        // an id of 0.
        return !mission.condition.empty() && mission.conditionId() == id;
    };
}

} // namespace

void DailyMissionMgr::setMission(const Json::Value& result)
{
    setDay(result);
    next_roulette_reward_id = json::number(result, "next_roulette_reward_id");
    // A new set also ends a spin that was still Asked or Refused.
    lastSpin = Spin::Granted;
    setRouletteRewardList(json::list(result, "roulette_reward_list"));
}

void DailyMissionMgr::setRouletteRewardList(const Json::Value& list)
{
    m_rouletteRewards.clear();
    for (const Json::Value& row : list)
        m_rouletteRewards.push_back(
            {Reward::read(json::member(row, "reward")), json::number(row, "roulette_reward_id")});
    std::ranges::sort(m_rouletteRewards, {}, &RouletteReward::roulette_reward_id);
}

void DailyMissionMgr::showNews()
{
    if (Stage* farm = Stage::g_stage; farm && farm->mapLayer()) // the day may end while the farm is loading
        farm->showRouletteNotice();
}

void DailyMissionMgr::requestDay()
{
    if (Stage::g_stage)
        Comm::instance()->dailyMissionGet();
}

std::string DailyMissionMgr::getRewardIconName() const
{
    // missions() runs in the order of slots, so the claimable mission with the lowest slot
    // decides; one without info is passed over, having no icon.
    for (const DailyMission& mission : missions())
        if (mission.isClaimable() && mission.info)
            return mission.rewardIcon();
    return {};
}

// --- Working the farm --------------------------------------------------------------------------------------

void DailyMissionMgr::onGatherItem(const Object* object, const Item* item)
{
    if (!object || !item)
        return;
    const char* deed = "onGatherItem";
    // The && keeps count() from running for other objects, while each |= below runs its count()
    // even when something has already fitted. An item with a makeCount of 3 adds 3 to the missions
    // for that item, but the gathering adds 1 to those for a mine or an object type.
    bool hasCounted = object->code == "mine" && count("MINE_GATHER_COUNT", 1, deed);
    for (const char* type : {"ITEM_GATHER_COUNT_ITEM_ID", "FISHING_GATHER_COUNT_ITEM_ID"})
        hasCounted |= count(type, item->makeCount, deed, asksForId(item->id));
    hasCounted |= count("ITEM_GATHER_COUNT_OBJECT_TYPE", 1, deed, asksForType(*object));
    showNewsIf(hasCounted);
}

void DailyMissionMgr::onMakeObject(const Object* object)
{
    if (!object)
        return;
    bool hasCounted = count("OBJECT_MAKE_COUNT_OBJECT_TYPE", 1, "onBuildObject", asksForType(*object));
    if (object->type == "DECORATION") {
        hasCounted |= count("OBJECT_MAKE_DECO", 1, "onMakeObject DECORATION");
        BingoEventMgr::instance()->setMissionCount("OBJECT_MAKE_DECO", 1);
    }
    showNewsIf(hasCounted);
}

void DailyMissionMgr::onExpand()
{
    showNewsIf(isAtHome() && count("LAND_EXPAND_COUNT", 1, "onExpand"));
}

void DailyMissionMgr::onMasteryMax()
{
    showNewsIf(isAtHome() && count("MASTERY_MAX_COUNT", 1, "onMasteryMax"));
}

void DailyMissionMgr::onLevelup()
{
    // Sets the value to the level itself: at level 12 the mission stands at 12, however many calls
    // came before.
    showNewsIf(reach("LEVEL_UP", InventoryMgr::instance()->getLevel(), "onLevelup"));
}

// --- Orders ------------------------------------------------------------------------------------------------

void DailyMissionMgr::onOrderDelivered()
{
    showNewsIf(count("ORDER_DELIVER_COUNT", 1, "onOrderDeliver"));
}

void DailyMissionMgr::onNpcDelivered(int npcId)
{
    showNewsIf(count("ORDER_NPC_DELIVER_COUNT_NPC_ID", 1, "onNPCDeliver", asksForId(npcId)));
}

void DailyMissionMgr::onMassDelivered()
{
    showNewsIf(count("ORDER_MASS_DELIVER_COUNT", 1, "onMassDeliver"));
}

void DailyMissionMgr::onFillMassOrderBox(int coin)
{
    bool hasCounted = count("ORDER_MASS_DELIVER_GET_COIN", coin, "onFillMassOrderBox");
    // Away from home one call serves two types, the coins and the help given; at home the left
    // side of && stops the second count.
    hasCounted |= !isAtHome() && count("HELP_ORDER_MASS_COUNT", 1, "onFillMassOrderBox- help mass order");
    showNewsIf(hasCounted);
}

// --- Neighbours and luck -----------------------------------------------------------------------------------

void DailyMissionMgr::onHelpTree()
{
    showNewsIf(count("HELP_TREE_COUNT", 1, "onHelpTree"));
}

void DailyMissionMgr::onBuyRoadShop()
{
    showNewsIf(count("ROADSHOP_BUY_COUNT", 1, "onBuyRoadShop"));
}

void DailyMissionMgr::onRegisterRoadShop()
{
    showNewsIf(count("ROADSHOP_REGISTER_COUNT", 1, "onRegisterRoadShop"));
}

void DailyMissionMgr::onOpenMysteryBox()
{
    showNewsIf(isAtHome() ? count("MYSTERY_BOX_OPEN_COUNT_MINE", 1, "onOpenMysteryBox mine")
                          : count("MYSTERY_BOX_OPEN_COUNT_OTHERS", 1, "onOpenMysteryBox others"));
}

void DailyMissionMgr::onGacha()
{
    showNewsIf(isAtHome() && count("GACHA_COUNT", 1, "onGacha"));
}

void DailyMissionMgr::onVisitResident()
{
    showNewsIf(!isAtHome() && count("VISIT_RESIDENT_REWARD_POINT", 1, "onVisitResident"));
}

void DailyMissionMgr::onADRewarded(int slot)
{
    // The type alone would raise every ad mission of the day; the slot limits it to the one whose
    // ad was watched.
    showNewsIf(count(kAdMission, 1, "onADRewarded",
                     [slot](const DailyMission& mission) { return mission.slot == slot; }));
}
