// Counting a deed with 500 achievements: a harvest, which is the deed that asks most of them.
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Progress/AchieveMgr.h"
#include "bench/Game.h"

#include <limits>

namespace {

constexpr int kAchievements = 500;
constexpr int kFirstItem = 100001; // wheat

void countADeedWith500Achievements(benchmark::State& state)
{
    const char* const types[] = {"ITEM_GATHER_COUNT_ITEM_ID", "ITEM_GATHER_COUNT_ITEM_ID",
                                 "ITEM_GATHER_COUNT_OBJECT_TYPE", "ORDER_DELIVER_COUNT"};
    Json::Value list;
    for (int n = 0; n < kAchievements; ++n) {
        Json::Value& row = list.append(Json::objectValue);
        row["achieveId"] = n + 1;
        row["type"] = types[n % 4];
        row["condition"] = n % 4 < 2 ? std::to_string(kFirstItem + n % 100) : n % 100 == 2 ? "FIELD" : "TREE";
        row["goal1"] = row["goal2"] = row["goal3"] = std::numeric_limits<int>::max();
    }
    const Game game(state, Game::kFewPixels); // its missions and events hear of the deed too
    AchieveMgr& achievements = *AchieveMgr::instance();
    achievements.setAchieveInfo(list);
    Object* field = DataMgr::instance()->getObject("field");
    Item* wheat = DataMgr::instance()->getItem("wheat");
    const auto before = achievements.getAchieveInfo(1)->value;

    for (auto _ : state)
        achievements.onGatherItem(field, wheat);
    if (achievements.getAchieveInfo(1)->value != before + wheat->makeCount * state.iterations())
        state.SkipWithError("The deed was not counted.");
}
BENCHMARK(countADeedWith500Achievements)->Iterations(50'000)->Unit(benchmark::kMicrosecond);

} // namespace
