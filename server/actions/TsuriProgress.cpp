// What fishing asks of a player: achievements in steps, the quests of each spot, and missions of the day. All
// rewards come by mail.
#include "server/Achievements.h"
#include "server/Fishing.h"
#include "server/FishingProgress.h"
#include "server/Mail.h"
#include "server/Missions.h"

namespace server {
namespace {

constexpr const char* kAchievements = "tsuri/achieve_list";
constexpr const char* kQuests = "tsuri/spot_quest_list";
constexpr const char* kMissions = "tsuri/mission_list";
// Serves as the type of a deed, of an achievement and of a mission alike. In all of them the level
// is set as it stands, not added up.
constexpr const char* kLevel = "LEVEL_UP";

void reward(Player player, MailText text, const Json::Value& rewards)
{
    // One mail for each reward, so an empty list sends none.
    for (const Json::Value& value : rewards)
        sendFishingMail(player, text, Goods::read(value));
}

// --- Achievements ------------------------------------------------------------------------------------------

struct Achievements
{
    static constexpr const char* kTopic = "tsuri_achievements";
    std::vector<Achievement> begun;

    void fields(auto&& field) { field("begun", begun); }
};

/// A level can also rise where nobody counts.
std::vector<Achievement>& achievementsOf(Player player)
{
    // Both listing and claiming come through here, so each sees the achievements of the level
    // brought up to the player's present one.
    std::vector<Achievement>& begun = player.state<Achievements>().begun;
    raiseAchievements(player.world(), kAchievements, begun, {kLevel, fisherOf(player).level});
    return begun;
}

Json::Value getAchievements(const Call& call)
{
    return tellAchievements(call, kAchievements, achievementsOf(call.player));
}

Json::Value claimFishingAchievement(const Call& call)
{
    // The claim is an argument and therefore done before reward() starts: mails go out only for
    // rewards that it has returned.
    reward(call.player, MailText::FishingAchievement,
           claimAchievement(call, kAchievements, achievementsOf(call.player)));
    const bool isShared = call.flag("is_timeline");
    if (isShared) // the game has added them already
        call.player.credit({Goods::of(Currency::Gem, call.world.data().factor("TIMELINE_REWARD_GEM"))});
    return record({{"is_timeline", isShared}});
}

/// He shows it to his friends.
void postCatch(const Call& call)
{
    const std::vector<fishing::Page>& book = fisherOf(call.player).book;
    // The book keeps the longest catch of each fish. With 42 in it he may show 42 or less, but not
    // 43.
    const auto page = std::ranges::find(book, call.number("id"), &fishing::Page::fish);
    require(page != book.end() && page->longest >= call.number("value"), kForbidden,
            "He has not caught this fish.");
}

// --- Quests of the spots -----------------------------------------------------------------------------------

struct Quest
{
    int id = 0;
    // How many catches have counted so far. It goes on rising after the goal is reached and after
    // the reward is claimed.
    int value = 0;
    bool isClaimed = false;

    void fields(auto&& field)
    {
        field("quest_id", id);
        field("quest_value", value);
        field("is_reward", isClaimed);
    }
};

struct Quests
{
    static constexpr const char* kTopic = "tsuri_quests";
    std::vector<Quest> begun;

    void fields(auto&& field) { field("begun", begun); }
};

// Makes an entry with a count of zero for a quest not met before. Adding one can move the vector,
// so a returned reference must not be kept across another call.
Quest& progressOfQuest(Player player, int id)
{
    std::vector<Quest>& begun = player.state<Quests>().begun;
    const auto found = std::ranges::find(begun, id, &Quest::id);
    return found != begun.end() ? *found : begun.emplace_back(Quest{.id = id});
}

const Json::Value& conditionOfQuest(const Json::Value& kind)
{
    return json::member(json::member(kind, "quest_detail"), "condition");
}

// Tells whether one catch counts for a quest. The caller has already narrowed the quests to the
// spot, so the plain gathering type takes any fish.
bool asksFor(const Json::Value& kind, int fish, int length)
{
    const std::string type = json::text(kind, "quest_type");
    const Json::Value& wanted = json::member(conditionOfQuest(kind), "value");
    const auto wantedLength = json::number(wanted, "length");
    const bool isWanted = json::number(wanted, "fish_id") == fish;
    if (type == "GATHER_FISH_COUNT")
        return true;
    if (type == "GATHER_FISH_COUNT_BY_ID")
        return isWanted;
    // A quest for size may leave the fish open; then the length alone decides.
    if (wanted.isMember("fish_id") && !isWanted)
        return false;
    // The limit itself counts both ways. For a length of 30, big takes 30 and more, small takes 30
    // and less. A type not named here is never raised by a catch; the one for a full book has
    // countFullBook().
    return (type == "GATHER_FISH_COUNT_BY_ID_AND_SIZE_BIG" && length >= wantedLength) ||
           (type == "GATHER_FISH_COUNT_BY_ID_AND_SIZE_SMALL" && length <= wantedLength);
}

void claimQuest(const Call& call)
{
    const int id = call.number("quest_id");
    const Json::Value& kind = call.world.data().row(kQuests, "quest_id", id);
    Quest& quest = progressOfQuest(call.player, id);
    // With a count of 5 the reward waits from the fifth catch on, and is given once.
    require(!quest.isClaimed && quest.value >= json::number(conditionOfQuest(kind), "count"), kNotNow,
            "No reward waits there.");
    quest.isClaimed = true;
    reward(call.player, MailText::SpotQuest, json::list(json::member(kind, "quest_detail"), "reward"));
}

// --- Missions of the day -----------------------------------------------------------------------------------

struct FishingDay : MissionDay
{
    static constexpr const char* kTopic = "tsuri_missions";
};

const Json::Value& kindOfMission(const World& world, const Mission& mission)
{
    return world.data().row(kMissions, "mission_id", mission.kind);
}

Json::Value getMissions(const Call& call)
{
    FishingDay& day = call.player.state<FishingDay>();
    const int level = fisherOf(call.player).level;
    // Only when begin() returns true are the goals changed, since adding the level again on a
    // later call would push them further away. At level 12 a goal of 2 becomes 14 with 12 reached,
    // so two levels are still to go.
    if (day.begin(call.player, "fishing_missions", level))
        for (Mission& mission : day.missions)
            if (kindOfMission(call.world, mission)["mission_type"] == kLevel) { // reached, not counted
                mission.value = level;
                mission.goal += level;
            }
    return toJson(day);
}

/// The game names the farm's missions with it, so only the slot tells which one he means.
void claimFishingMission(const Call& call)
{
    // The claimed mission leads to its row in the master data, where the reward is read before the
    // event bonus is applied.
    const Mission& mission = claimMission(call.player.state<FishingDay>().missions, call.number("slot"));
    sendFishingMail(call.player, MailText::FishingMission,
                    withEventBonus(call.world, Goods::read(kindOfMission(call.world, mission)["reward"])));
}

void count(Player player, const Deed& deed)
{
    // An empty name yields the bare prefix. Deeds without it are not fishing's and are passed
    // over; from the others it is cut off, as the lists name their types without it.
    const std::string prefix = fishingDeed("");
    if (!deed.type.starts_with(prefix))
        return;
    const Deed counted{deed.type.substr(prefix.size()), deed.amount, deed.about};
    World& world = player.world();
    std::vector<Mission>& missions = player.state<FishingDay>().missions;
    const MasterData::Rows& kinds = world.data().rows(kMissions, "mission_type", counted.type);
    // The amount of the deed is not used: the value becomes the present level, so a repeated deed
    // does no harm. Achievements are left out here because achievementsOf() raises them whenever
    // they are read.
    if (counted.type == kLevel) {
        for (const Json::Value& kind : kinds)
            for (Mission& mission : missions)
                if (mission.kind == json::number(kind, "mission_id"))
                    mission.value = fisherOf(player).level;
        return;
    }
    countForAchievements(world, kAchievements, player.state<Achievements>().begun, counted);
    countForMissions(missions, kinds, counted);
}

// Brings count() into the list of those who hear of deeds, so counting needs no call to this code
// by name.
const AddDeedList kList{count};
const AddActions kActions{each("tsuri_achieve_get", "user_list", getAchievements),
                          once("tsuri_achieve_reward", within("achieve_info", claimFishingAchievement)),
                          each("tsuri_timeline_fishpride_send", "tsuri_timeline_list", postCatch),
                          once("tsuri_spot_quest_reward", claimQuest),
                          once("tsuri_daily_mission_get", getMissions),
                          once("tsuri_daily_mission_reward", within("mission_info", claimFishingMission))};

} // namespace

Json::Value questsOf(Player player)
{
    // All of them: the game may hold counts of a refused catch, or of another player.
    Json::Value told(Json::arrayValue);
    // Quests not begun yet are entered with zero on the way. Each is turned into JSON at once,
    // before the next call can move the entries.
    for (const Json::Value& kind : player.world().data().section(kQuests))
        told.append(toJson(progressOfQuest(player, json::number(kind, "quest_id"))));
    return told;
}

void countForQuests(Player player, int spot, int fish, int length)
{
    // One catch can raise several quests of the spot, each of them by one.
    for (const Json::Value& kind : player.world().data().rows(kQuests, "spot_id", spot))
        if (asksFor(kind, fish, length))
            ++progressOfQuest(player, json::number(kind, "quest_id")).value;
}

void countFullBook(Player player, int spot)
{
    for (const Json::Value& kind : player.world().data().rows(kQuests, "spot_id", spot))
        if (json::text(kind, "quest_type") == "SPOT_FISH_BOOK_COMPLETE") {
            // Only the first such quest of the spot is raised. A spot without one changes nothing.
            ++progressOfQuest(player, json::number(kind, "quest_id")).value;
            return;
        }
}

} // namespace server
