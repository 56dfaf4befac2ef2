// Counting a deed: a harvest, which is the deed that asks most of 500 achievements, and a catch with all that
// fishing counts.
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Progress/AchieveMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "bench/Game.h"
#include "bench/sampleFile.h"

#include <limits>

namespace {

constexpr int kAchievements = 500;
constexpr int kFirstItem = 100001; // wheat

void countADeedWith500Achievements(benchmark::State& state)
{
    // Taken in turn, these make half of the achievements ask for an item, a quarter for a type of
    // object and a quarter for deliveries.
    const char* const types[] = {"ITEM_GATHER_COUNT_ITEM_ID", "ITEM_GATHER_COUNT_ITEM_ID",
                                 "ITEM_GATHER_COUNT_OBJECT_TYPE", "ORDER_DELIVER_COUNT"};
    Json::Value list;
    for (int n = 0; n < kAchievements; ++n) {
        Json::Value& row = list.append(Json::objectValue);
        row["achieveId"] = n + 1;
        row["type"] = types[n % 4];
        // Few rows fit the harvest: five name kFirstItem (n = 0, 100 and so on to 400) and five
        // name FIELD (n = 2, 102 and so on to 402). The others must still be told apart from it.
        row["condition"] = n % 4 < 2 ? std::to_string(kFirstItem + n % 100) : n % 100 == 2 ? "FIELD" : "TREE";
        // Goals this high keep the passes at plain counting, without an achievement being reached
        // on the way.
        row["goal1"] = row["goal2"] = row["goal3"] = std::numeric_limits<int>::max();
    }
    const Game game(state, Game::kFewPixels); // its missions and events hear of the deed too
    AchieveMgr& achievements = *AchieveMgr::instance();
    achievements.setAchieveInfo(list);
    Object* field = DataMgr::instance()->getObject("field");
    Item* wheat = DataMgr::instance()->getItem("wheat");
    // The count need not start at zero, so the check below looks at the growth. Achievement 1 is
    // row n = 0, which asks for kFirstItem; with a makeCount of 2, 50'000 passes must add 100'000.
    const auto before = achievements.getAchieveInfo(1)->value;

    for (auto _ : state)
        achievements.onGatherItem(field, wheat);
    if (achievements.getAchieveInfo(1)->value != before + wheat->makeCount * state.iterations())
        state.SkipWithError("The deed was not counted.");
}
BENCHMARK(countADeedWith500Achievements)->Iterations(50'000)->Unit(benchmark::kMicrosecond);

void countACatch(benchmark::State& state)
{
    constexpr int kBrook = 11;
    constexpr int kTrout = 1102;
    const Game game(state, Game::kFewPixels);
    Json::Value data;
    for (const char* section : {"fish_list", "spot_list", "mission_list", "achieve_list", "spot_quest_list"})
        data[section] = sampleFile("tsuri/" + std::string(section) + ".json");
    TsuriMgr::instance()->initInfo(data);
    Json::Value missions;
    // All three missions ask for the trout, so none of them can pass over the catch.
    for (const int kind : {1, 2, 3}) {
        Json::Value& mission = missions.append(Json::objectValue);
        mission["slot"] = mission["mission_id"] = kind;
        mission["condition"] = std::to_string(kTrout);
        mission["goal"] = std::numeric_limits<int>::max();
    }
    TsuriDailyMissionMgr::instance()->setMissionList(missions);
    // Looked up and copied before the loop, so that the search is not timed.
    const FishInfo trout = *TsuriMgr::instance()->getFishInfo(kTrout);
    TsuriAchieveMgr& achievements = *TsuriAchieveMgr::instance();

    // One pass is one whole catch: the try, the fish, its length, the quest of the spot and the
    // daily missions.
    for (auto _ : state) {
        achievements.onFishTry();
        achievements.onFishCatch(kTrout, 1);
        achievements.onFishTotalLength(42);
        TsuriSpotQuestMgr::instance()->onGatherFish(kBrook, kTrout, 42);
        TsuriDailyMissionMgr::instance()->onFishGather(trout, 1);
    }
    // Here achievement 1 is expected to start at zero and to grow by one with each pass. An error
    // replaces the timing if it did not.
    if (achievements.getAchieveInfo(1)->value != state.iterations())
        state.SkipWithError("The catch was not counted.");
}
BENCHMARK(countACatch)->Iterations(50'000)->Unit(benchmark::kMicrosecond);

} // namespace
