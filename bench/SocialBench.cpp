// The social panel with 2,000 followers, and the way from the tap on a friend to his farm.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Social/SocialList.h"
#include "bench/onGrownFarm.h"
#include "engine/Engine.h"
#include "host/PlayScript.h"
#include "host/Playing.h"
#include "server/Actions.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

constexpr int kFollowers = 2000;
constexpr float kFlingPoints = 60; // a frame
constexpr std::int64_t kMina = 201;

template <class Work>
double millisecondsOf(const Work& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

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

/// The counters are the milliseconds of the worst frame: from the opening until the lists have come, and
/// while they scroll to their end.
void manyFollowers(benchmark::State& state)
{
    const server::ReplaceActions many{server::once("follower_get", getFollowers)};
    onGrownFarm([&](host::Phone&) {
        host::PlayScript().play("wait 3\n tap social_btn\n settle\n tap btn_follower\n wait 1");
        SocialList* panel = SocialList::ofStage();
        auto* list = listIn(panel);
        if (!list || list->count() != kFollowers + 1)
            return state.SkipWithError("The followers are not in the list.");
        for (auto _ : state) {
            panel->close();
            Engine::frame();
            host::playing::setWaitsForTransfers(false);
            double worst = millisecondsOf([&] {
                Stage::g_stage->openSocialList();
                host::playing::frame();
            });
            while (Stage::g_socialLoadCount > 0)
                worst = std::max(worst, millisecondsOf(host::playing::frame));
            host::playing::setWaitsForTransfers(true);
            state.counters["opening"] = std::exchange(worst, 0);
            while (list->offset().y < list->maxOffset().y)
                worst = std::max(worst, millisecondsOf([&] {
                                     list->setOffset(list->offset() + Point{0, kFlingPoints});
                                     Engine::frame();
                                 }));
            state.counters["scrolling"] = worst;
        }
    });
}
BENCHMARK(manyFollowers)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

/// Request, reply and the building of his farm. The loading screen then stays for its fixed time.
void tapToFriendsFarm(benchmark::State& state)
{
    onGrownFarm([&](host::Phone&) {
        const EnvMgr* env = EnvMgr::instance();
        for (auto _ : state) {
            state.PauseTiming();
            Comm::instance()->getUserHome(env->userId, false);
            host::PlayScript().play("settle\n wait 4\n tap social_btn\n settle\n wait 1");
            state.ResumeTiming();
            host::PlayScript().play("tap \"Mina's Meadow\"");
            if (!host::playing::until([&] { return env->homeUserId == kMina; }, 5))
                state.SkipWithError("The tap does not lead to her farm.");
            Engine::frame();
        }
    });
}
BENCHMARK(tapToFriendsFarm)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
