// The list of those who have looked at the player's rooms, with 1,000 of them.
#include "House/Visits/HouseSocialMgr.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "server/Actions.h"

namespace {

// Replaces the server's answer to the visitor request with one made here, then opens the list and
// checks that its records have reached the house's social manager. The replacement is in place
// before the player goes to the house, and it lives until the benchmark returns.
constexpr int kVisitors = 1000;

/// In no order, and all at once.
Json::Value getVisitors(const server::Call& call)
{
    Json::Value result;
    result["house_visitor_list"] = Json::arrayValue;
    // 7919 and 1,000 share no factor, so each id from 10000 to 10999 comes up once, but scattered:
    // n = 1 gives 10919 and n = 2 gives 10838.
    for (int n = 0; n < kVisitors; ++n)
        result["house_visitor_list"].append(
            server::record({{"user_id", 10000 + n * 7919 % kVisitors},
                            {"nickname", "The house behind hill " + std::to_string(n)},
                            {"img_url", "img_" + std::to_string(1 + n % 8)},
                            {"level", 1 + n % 90},
                            {"valid", true},
                            {"house_room_point", n},
                            {"visit_time", call.world.now() - n}}));
    result["all_count"] = result["recent_visitor_count"] = kVisitors;
    return result;
}

void manyVisitors(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    const server::ReplaceActions many{server::each("house_visitor_get", "user_info", getVisitors)};
    if (!game.play("house\n until to_visitor 20\n wait 6"))
        return;
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("tap to_visitor\n settle\n wait 1\n tap btn_visitor\n wait 1\n tap close\n wait 1"))
            break;
        // With fewer visitors the figures would be those of a shorter list.
        if (HouseSocialMgr::instance()->getCount(HouseSocialMgr::SOCIAL_MODE_VISITOR) < kVisitors)
            state.SkipWithError("The visitors are not in the list.");
    }
}
BENCHMARK(manyVisitors)->Apply(once);

} // namespace
