/*
 * Turns what the player does into progress on the missions of the running event. Each deed passes
 * a type, an amount and perhaps a condition to updateMission(), which adds to at most one mission
 * and may raise the alarm on the stage. The questions of the screens read the same list. No
 * progress is kept here: the event is looked up anew on each call, so without a valid one deeds
 * are dropped, no reward waits and nothing counts as complete.
 */
#include "Retention/WelcomeMissionMgr.h"

#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Retention/WelcomeMissionEvent.h"

#include <span>

namespace {

// A row of the two tables below. The key is a mission type in the first and a mission's condition
// in the second.
struct Icon
{
    std::string_view key;
    const char* file;
};

// Stands in for a mission type that has no row, so that a mission always gets some picture.
constexpr const char* kUsualIcon = "achieve_0001_icon.png";

// The keys must be spelled exactly like the types that the deeds send, "MISSOIN" included, or the
// mission falls back to the usual icon.
constexpr Icon kIconsOfDeeds[] = {
    {"LOGIN_COUNT", "achieve_0019_icon.png"},
    {"GACHA_COUNT", "achieve_0020_icon.png"},
    {"GIVE_FEED_COUNT", "achieve_0075_icon.png"},
    {"HELP_TREE_COUNT", "achieve_0025_icon.png"},
    {"OBJECT_MAKE_DECO", "achieve_0082_icon.png"},
    {"GUEST_BOOK_WRITE", "achieve_0083_icon.png"},
    {"ORDER_DELIVER_COUNT", "achieve_0014_icon.png"},
    {"HELP_ORDER_MASS_COUNT", "achieve_0027_icon.png"},
    {"ORDER_NPC_DELIVER_COUNT", "achieve_0013_icon.png"},
    {"ROADSHOP_REGISTER_COUNT", "achieve_0028_icon.png"},
    {"ORDER_MASS_DELIVER_COUNT", "achieve_0015_icon.png"},
    {"FARM_RESIDENT_REWARD_COUNT", "achieve_0078_icon.png"},
    {"MYSTERY_BOX_OPEN_COUNT_MINE", "achieve_0030_icon.png"},
    {"VISIT_RESIDENT_REWARD_POINT", "achieve_0026_icon.png"},
    {"DAILY_MISSOIN_COMPLETE_COUNT", "achieve_0077_icon.png"},
    {"DAILY_MISSOIN_ROULETTE_COUNT", "achieve_0080_icon.png"},
    {"ORDER_DELIVER_COUNT_ITEM_TYPE", "achieve_0079_icon.png"},
    {"MYSTERY_BOX_OPEN_COUNT_OTHERS", "achieve_0031_icon.png"},
    {"OBJECT_DELETE_COUNT_OBJECT_TYPE", "achieve_0017_icon.png"},
    {"ORDER_NPC_DELIVER_COUNT_FISHER_TOBBIN", "achieve_0081_icon.png"},
};

// Looked up by condition, and only for missions of the type "ITEM_GATHER_COUNT_OBJECT_TYPE". That
// type has no row in the table above, so a harvest whose conditions are all unlisted ends at the
// usual icon.
constexpr Icon kIconsOfHarvests[] = {
    {"TREE", "achieve_0003_icon.png"},
    {"ANIMAL", "achieve_0002_icon.png"},
    {"BUILDING", "achieve_0076_icon.png"},
    {"FIXED_BUILDING", "achieve_0076_icon.png"},
    {"EVENT_FIXED_BUILDING", "achieve_0076_icon.png"},
    {"FIELD", "achieve_0001_icon.png"},
};

const char* iconIn(std::span<const Icon> icons, std::string_view key)
{
    // Null for an unlisted key lets getIconPath() go on to the next condition or table.
    const Icon* icon = findEntry(icons, key, &Icon::key);
    return icon ? icon->file : nullptr;
}

/// Empty while no event runs for the player.
std::span<WelcomeMission> playersMissions()
{
    // The span looks into the event's own list, so what is added through it stays with the event.
    // Fetch it for each use and don't store it: it dangles once that list is rebuilt.
    WelcomeMissionEvent* event = EventMgr::instance()->getValidWelcomeMissionEvent();
    return event ? std::span(event->missions()) : std::span<WelcomeMission>();
}

} // namespace

// --- Deeds -------------------------------------------------------------------------------------------------

void WelcomeMissionMgr::onGatherItem(const Object* object, const Item* item)
{
    // The item only has to exist. What the mission compares is the type of the object, such as
    // "TREE".
    if (object && item)
        updateMission("ITEM_GATHER_COUNT_OBJECT_TYPE", 1, object->type);
}

void WelcomeMissionMgr::onMakeObject(const Object* object)
{
    if (object && object->type == "DECORATION")
        updateMission("OBJECT_MAKE_DECO");
}

void WelcomeMissionMgr::onDeleteObject(const Object* object)
{
    if (object)
        updateMission("OBJECT_DELETE_COUNT_OBJECT_TYPE", 1, object->type);
}

void WelcomeMissionMgr::onOrderDelivered(const std::vector<int>& itemIds)
{
    // Counted even when the list of items is empty. It is separate from the count by item type
    // below, so one order can advance two missions.
    updateMission("ORDER_DELIVER_COUNT");
    // Ids without item data are passed over, and so are types that no mission wants. With two
    // items of the same wanted type, the first adds 1 and the second is not reached.
    for (const int id : itemIds) {
        const Item* item = DataMgr::instance()->getItem(id);
        if (item && updateMission("ORDER_DELIVER_COUNT_ITEM_TYPE", 1, Item::toString(item->type)))
            return; // an order counts once, however many of its items would do
    }
}

bool WelcomeMissionMgr::updateMission(const std::string& type, int amount, const std::string& condition)
{
    const auto missions = playersMissions();
    // The order of the list decides between missions for the same deed. Of two for "GACHA_COUNT",
    // the first takes every draw until all its rewards are claimed, even while one waits; only
    // then does the second begin to count.
    const auto mission = std::ranges::find_if(missions, [&](const WelcomeMission& each) {
        return !each.allClaimed && each.counts(type, condition);
    });
    if (mission == missions.end())
        return false;
    // add() has to stand first in the test: the progress must be kept even when there is no stage
    // to show the alarm on. The result is true either way, since it tells that a mission took the
    // deed.
    if (mission->add(amount) && Stage::g_stage)
        Stage::g_stage->showWelcomeMissionEventAlarm(true);
    return true;
}

// --- For the screens ---------------------------------------------------------------------------------------

bool WelcomeMissionMgr::isMissionComplete() const
{
    return std::ranges::any_of(playersMissions(), &WelcomeMission::isRewardWaiting);
}

bool WelcomeMissionMgr::isAllMissionComplete() const
{
    // The test for an event is needed because all_of() is true for an empty list; without it,
    // having no event would look like having taken everything.
    return EventMgr::instance()->getValidWelcomeMissionEvent() &&
           std::ranges::all_of(playersMissions(), &WelcomeMission::allClaimed);
}

int WelcomeMissionMgr::getFirstMissionId() const
{
    const auto missions = playersMissions();
    const auto first = std::ranges::find_if(missions, &WelcomeMission::isRewardWaiting);
    // A position in the list, not a missionId. With rewards waiting in rows 2 and 4 it is 2. As 0
    // is also the first row, ask isMissionComplete() to tell the two cases apart.
    return first == missions.end() ? 0 : static_cast<int>(first - missions.begin());
}

std::string WelcomeMissionMgr::getIconPath(const WelcomeMission* mission) const
{
    if (!mission)
        return {};
    // The first condition with a picture decides: "ANIMAL" before "TREE" gives the animal's icon.
    if (mission->missionType == "ITEM_GATHER_COUNT_OBJECT_TYPE")
        for (const std::string& condition : mission->missionCondition)
            if (const char* icon = iconIn(kIconsOfHarvests, condition))
                return icon;
    const char* icon = iconIn(kIconsOfDeeds, mission->missionType);
    return icon ? icon : kUsualIcon;
}
