// The longest frame while a box of 1,000 mails opens and is flung through. None may take over 33 ms.
#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Mail/MailMgr.h"
#include "Mail/MailUI.h"
#include "Toolkit/NodeUtil.h"
#include "bench/onGrownFarm.h"
#include "host/Playing.h"
#include "server/GameServer.h"
#include "server/Mail.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace {

constexpr int kMails = 1000;
constexpr int kRowsAFrame = 2;

/// Of the main thread's own work: on the test clock a frame also waits for the server.
double longest(double soFar, const std::function<void()>& work)
{
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
    };
    const double start = now();
    work();
    return std::max(soFar, now() - start);
}

void longestFrameWithAThousandMails(benchmark::State& state)
{
    onGrownFarm([&](host::Phone& phone) {
        phone.server()->use([](server::World& world) {
            for (int i = 0; i < kMails; ++i)
                sendMail(world.player(EnvMgr::instance()->userId), server::MailText::Present,
                         server::Goods::item(100001 + i % 3, i + 1), {.from = 201 + i % 3});
        });
        for (auto _ : state) {
            double seconds = longest(0, [] { Stage::g_stage->openMailUI(); });
            for (int frame = 0; frame < 30; ++frame)
                seconds = longest(seconds, host::playing::frame);
            MailUI* screen = Stage::g_stage->shown<MailUI>();
            auto* rows = NodeUtil::getNamedNode(screen, "table_layer")->firstChild<ItemListBase>();
            if (rows->count() < kMails)
                return state.SkipWithError("The mails have not come.");
            for (int row = 0; row < kMails; row += kRowsAFrame)
                seconds = longest(seconds, [&] { rows->scrollTo(row), host::playing::frame(); });
            screen->close();
            state.SetIterationTime(seconds);
        }
    });
}
BENCHMARK(longestFrameWithAThousandMails)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

} // namespace
