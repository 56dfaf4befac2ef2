// The social panel with 2,000 followers, and the way from the tap on a friend to his farm.
#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Social/SocialList.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "server/Actions.h"

namespace {

constexpr int kFollowers = 2000;
constexpr float kFlingPoints = 60; // a frame
constexpr std::int64_t kMina = 201;
constexpr double kLoadingScreenStays = 2330; // milliseconds after the farm has come: see StageHome.cpp

/// In no order, and every tenth asks for help.
Json::Value getFollowers(const server::Call&)
{
    Json::Value result;
    for (int n = 0; n < kFollowers; ++n) {
        Json::Value& follower = result["follower_list"].append({});
        follower["user_id"] = 10000 + n * 7919 % kFollowers;
        follower["nickname"] = "The farm behind hill " + std::to_string(n);
        follower["img_url"] = "img_" + std::to_string(1 + n % 8);
        follower["level"] = 1 + n % 90;
        follower["is_help"] = n % 10 == 0;
    }
    return result;
}

ItemListBase* listIn(Node* node)
{
    ItemListBase* found = dynamic_cast<ItemListBase*>(node);
    for (const Ref<Node>& child : node->children())
        if (!found && child->isVisible())
            found = listIn(child);
    return found;
}

/// The panel opens, the list comes from the server, and is flung to its end.
void manyFollowers(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    const server::ReplaceActions many{server::once("follower_get", getFollowers)};
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("wait 3\n tap social_btn\n wait 1\n tap btn_follower\n wait 1"))
            break;
        ItemListBase* list = listIn(SocialList::ofStage());
        if (list->count() != kFollowers + 1)
            state.SkipWithError("The followers are not in the list.");
        while (list->offset().y < list->maxOffset().y) {
            list->setOffset(list->offset() + Point{0, kFlingPoints});
            host::playing::frame();
        }
        game.play("tap close\n wait 1\n tap social_btn\n wait 1"); // now it opens on the long list
    }
}
BENCHMARK(manyFollowers)->Apply(once);

/// As a player lives through it: the frames keep step with the wall clock, and the server takes its time.
void tapToFriendsFarm(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    if (!game.play("wait 3\n tap social_btn\n settle\n wait 1"))
        return;
    const auto isThere = [] {
        return EnvMgr::instance()->homeUserId == kMina && !Stage::g_stage->isLoading();
    };
    host::playing::setWaitsForTransfers(false);
    for (auto _ : state) {
        auto watch = Stopwatch::ofWallClock();
        if (game.play("tap \"Mina's Meadow\"") && !host::playing::until(isThere, 10))
            state.SkipWithError("The tap does not lead to her farm.");
        state.counters["beyond_delays_ms"] = watch.lap() - kLoadingScreenStays;
    }
    host::playing::setWaitsForTransfers(true);
}
BENCHMARK(tapToFriendsFarm)->Apply(once);

} // namespace
