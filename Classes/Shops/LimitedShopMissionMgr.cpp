/*
 * Matches what the player does against the missions of the running event, and announces those that
 * are fulfilled. The deeds end in count, which adds to the fitting missions and asks for a notice
 * when one is reached. Notices go through a queue kept with the stage: one that cannot be shown at
 * once waits there until the notice before it ends. The missions belong to the event, so without a
 * running event counting does nothing and the lookups find nothing.
 */
#include "Shops/LimitedShopMissionMgr.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Buildings/WorkerBuilding.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Modes/StageLayout.h"
#include "Progress/AchieveScreens.h"
#include "Progress/Level.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopMissionNotice.h"
#include "Toolkit/TimeUtil.h"

#include <cstdlib>
#include <map>
#include <span>

namespace {

// In seconds, 43200. The text of a mission falls back on it when no remaining time is given as a
// condition.
constexpr int kUsualTrainTime = 12 * 60 * 60;
const std::string kAnyOrder = "ALL";

// For icons that depend on the mission type alone. getIconPath first deals with types whose icon
// needs an item, a building or a condition, so ORDER_DELIVER_COUNT_ITEM_TYPE gets here only when
// its first condition is not ALL.
const std::map<std::string, const char*, std::less<>> kIcons{
    {"LOGIN_COUNT", "limitmission_login_icon.png"},
    {"DIA_COUPON_GACHA_COUNT", "limitmission_gem_gacha_icon.png"},
    {"ORDER_MASS_DELIVER_COUNT", "limitmission_order_mass_icon.png"},
    {"ORDER_MASS_DELIVER_REMAIN_TIME_COUNT", "limitmission_order_mass_remain_icon.png"},
    {"ORDER_DELIVER_COUNT_ITEM_TYPE", "limitmission_order_deliver_item_icon.png"},
    {"ITEM_GATHER_COUNT_OBJECT_TYPE_TREE", "limitmission_gather_count_object_icon.png"},
    {"FARM_RESIDENT_SPECIAL_REWARD_COUNT", "limitmission_resident_special_reward_icon.png"},
    {"HOUSE_RESIDENT_REWARD_COUNT", "limitmission_room_resident_reward_icon.png"},
    {"VISIT_RESIDENT_REWARD_POINT", "limitmission_visit_resident_reward_point_icon.png"},
    {"HELP_ORDER_MASS_COUNT", "limitmission_help_order_mass_count_icon.png"},
    {"HELP_TREE_COUNT", "limitmission_help_tree_count_icon.png"},
    {"MYSTERY_BOX_OPEN_COUNT_OTHERS", "limitmission_other_mystery_box_open_count_icon.png"},
};

/// Of the place on screen.
struct Notices : AchieveBannerQueue
{
};

/// Empty while the shop is not there.
std::span<LimitedShopEventMission> missionsNow()
{
    LimitedShopEvent* event = EventMgr::instance()->getValidLimitedShopEvent();
    return event ? std::span(event->missions) : std::span<LimitedShopEventMission>();
}

const std::string& firstCondition(const EventMission& mission)
{
    static const std::string kNone;
    return mission.missionCondition.empty() ? kNone : mission.missionCondition.front();
}

bool hasWorker(int objectId)
{
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    // A null from the map passes through dynamic_cast as null, so a missing object and one that is
    // no worker building both end as false.
    const auto* building =
        map ? dynamic_cast<const WorkerBuilding*>(map->getMapObjectByObjectId(objectId)) : nullptr;
    return building && !building->workers().empty();
}

} // namespace

// --- Deeds -------------------------------------------------------------------------------------------------

void LimitedShopMissionMgr::count(std::string_view type, int amount,
                                  const std::function<bool(const Conditions&)>& suits)
{
    // The tests run from left to right, so add touches a mission only after its type and
    // conditions have matched. The kind handed to the notice is 1 before the first claim and 2
    // after it.
    for (LimitedShopEventMission& mission : missionsNow())
        if (mission.counts(type) && suits(mission.missionCondition) && mission.add(amount))
            showLimitedShopMissionNotice(mission, mission.noticeKind);
}

void LimitedShopMissionMgr::onGatherItem(const Object* object, const Item* item)
{
    if (!object || !item)
        return;
    if (object->type == "TREE")
        count("ITEM_GATHER_COUNT_OBJECT_TYPE_TREE");
    if (object->type == "BUILDING")
        count("ITEM_GATHER_COUNT_ITEM_ID", 1, [id = std::to_string(item->id)](const Conditions& conditions) {
            // Whole strings are compared: item 12 meets the condition "12" but not "112".
            return std::ranges::count(conditions, id) > 0;
        });
    // This is asked whatever was gathered, and hasWorker decides. One gathering from a building
    // with a worker can thus count here and for the item above.
    count("ITEM_GATHER_COUNT_OBJECT_TYPE_BUILDING_TOBBIN", 1,
          [object](const Conditions&) { return hasWorker(object->id); });
}

/// A mission may ask for any order and for some kind of goods: then one order counts twice.
void LimitedShopMissionMgr::onOrderDelivered(const std::vector<int>& itemIds)
{
    constexpr const char* kType = "ORDER_DELIVER_COUNT_ITEM_TYPE";
    count(kType, 1,
          [](const Conditions& conditions) { return std::ranges::count(conditions, kAnyOrder) > 0; });
    // An order adds 1 however many of its items fit, since any_of stops at the first. Ids without
    // a known item are passed over.
    count(kType, 1, [&](const Conditions& conditions) {
        return std::ranges::any_of(itemIds, [&](int id) {
            const Item* item = DataMgr::instance()->getItem(id);
            return item && std::ranges::count(conditions, Item::toString(item->type)) > 0;
        });
    });
}

void LimitedShopMissionMgr::onOrderMass(std::int64_t remainSeconds)
{
    count("ORDER_MASS_DELIVER_COUNT");
    // A condition is the least time left, in seconds: with "3600", a train that had 4000 left
    // counts and one that had 3000 does not. Of several conditions the lowest decides.
    count("ORDER_MASS_DELIVER_REMAIN_TIME_COUNT", 1, [=](const Conditions& conditions) {
        return std::ranges::any_of(conditions, [=](const std::string& seconds) {
            return std::atoll(seconds.c_str()) <= remainSeconds;
        });
    });
}

// --- For the screens ---------------------------------------------------------------------------------------

bool LimitedShopMissionMgr::isMissionComplete() const
{
    return std::ranges::any_of(missionsNow(), &EventMission::isRewardWaiting);
}

int LimitedShopMissionMgr::getFirstMissionId() const
{
    const auto missions = missionsNow();
    const auto first = std::ranges::find_if(missions, &EventMission::isRewardWaiting);
    // The place in the list, not a mission's id: if the third mission is the first whose reward
    // waits, this gives 2. With none waiting, 0 puts the list at its top.
    return first == missions.end() ? 0 : static_cast<int>(first - missions.begin());
}

LimitedShopEventMission* LimitedShopMissionMgr::getMission(int missionId) const
{
    const auto missions = missionsNow();
    // The span copies no missions, so the pointer leads into the event's own vector: changes made
    // through it last, but it must not be kept across the event's setInfo.
    return findEntry(missions, missionId, &EventMission::missionId);
}

std::string LimitedShopMissionMgr::getIconPath(const LimitedShopEventMission& mission) const
{
    const std::string& condition = firstCondition(mission);
    if (mission.missionType == "ITEM_GATHER_COUNT_ITEM_ID") {
        // The item shown comes from missionNameCondition, while counting compares
        // missionCondition, so a mission that counts several items can be shown by one.
        const Item* item = DataMgr::instance()->getItem(std::atoi(mission.missionNameCondition.c_str()));
        return item ? "limitmission_gather_item_" + item->code + "_icon.png" : "";
    }
    if (mission.missionType == "ITEM_GATHER_COUNT_OBJECT_TYPE_BUILDING_TOBBIN") {
        const Object* building = DataMgr::instance()->getObject(std::atoi(condition.c_str()));
        return building ? "limitmission_building_" + building->code + "_icon.png" : "";
    }
    if (mission.missionType == "ORDER_DELIVER_COUNT_ITEM_TYPE" && condition == kAnyOrder)
        return "limitmission_order_deliver_icon.png";
    const auto icon = kIcons.find(mission.missionType);
    return icon == kIcons.end() ? "" : icon->second;
}

std::string LimitedShopMissionMgr::getText(const LimitedShopEventMission& mission) const
{
    const std::string& text = STR::get(mission.missionName);
    if (mission.missionType == "ITEM_GATHER_COUNT_ITEM_ID") {
        const Item* item = DataMgr::instance()->getItem(std::atoi(mission.missionNameCondition.c_str()));
        return item ? fillText(text, {item->getName(), mission.missionCount}) : "";
    }
    if (mission.missionType == "ORDER_MASS_DELIVER_REMAIN_TIME_COUNT") {
        const std::string& seconds = firstCondition(mission);
        const int time = seconds.empty() ? kUsualTrainTime : std::atoi(seconds.c_str());
        return fillText(text, {TimeUtil::toString(time), mission.missionCount});
    }
    return fillText(text, {mission.missionCount});
}

// --- Notices -----------------------------------------------------------------------------------------------

void LimitedShopMissionMgr::showLimitedShopMissionNotice(const LimitedShopEventMission& mission,
                                                         int noticeKind)
{
    StageInterface* stage = StageInterface::m_instance;
    if (!stage)
        return logAssert("LimiteMission Notice Show is only on the Farm or House or Tsuri.");
    // The mark is lit before the queue is asked, so it shows even when the notice has to wait.
    if (Level* panel = Stage::g_stage ? Stage::g_stage->levelPanel() : nullptr)
        panel->showLimitedShopNewMark(true);
    auto& notices = stage->farmState<Notices>();
    // What waits is the id and the kind, not the mission itself. onEndLimitedShopMissionNotice
    // takes the pair up again and looks the mission up anew.
    if (notices.holdBack({mission.missionId, noticeKind}))
        return;
    if (const auto notice = LimitedShopMissionNotice::createFromUIFile()) {
        notice->setMissionInfo(&mission, noticeKind);
        notices.show(notice, {mission.missionId, noticeKind}, *stage, stageZ::kScreen);
    }
}

void LimitedShopMissionMgr::onEndLimitedShopMissionNotice()
{
    StageInterface* stage = StageInterface::m_instance;
    // Entries whose mission is gone by now are dropped. The first one still known is shown and
    // ends the loop; the rest wait until that notice has ended in its turn.
    while (const auto reached = stage ? stage->farmState<Notices>().next() : std::nullopt)
        if (const auto* mission = getMission(reached->achieveId))
            return showLimitedShopMissionNotice(*mission, reached->step);
}

void LimitedShopMissionMgr::noticeReset()
{
    // A new queue takes the place of the old one. Without a stage there is none to empty.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->farmState<Notices>() = {};
}
