// Counting a deed with 500 achievements: a harvest, which is the deed that asks most of them.
#include "Data/Item.h"
#include "Data/Object.h"
#include "Progress/AchieveMgr.h"

#include <benchmark/benchmark.h>

#include <limits>

namespace {

constexpr int kAchievements = 500;
constexpr int kFirstItem = 100001;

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
    AchieveMgr achievements;
    achievements.setAchieveInfo(list);
    Object field;
    field.type = "FIELD";
    Item wheat;
    wheat.id = kFirstItem;
    wheat.makeCount = 2;

    for (auto _ : state)
        achievements.onGatherItem(&field, &wheat);
    if (achievements.getAchieveInfo(1)->value != 2 * state.iterations())
        state.SkipWithError("The deed was not counted.");
}
BENCHMARK(countADeedWith500Achievements)->Unit(benchmark::kMicrosecond);

} // namespace
