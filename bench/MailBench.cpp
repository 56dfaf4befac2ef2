// A box of 1,000 mails opens and is flung through.
#include "Farm/Stage.h"
#include "Mail/MailUI.h"
#include "Toolkit/NodeUtil.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "server/Mail.h"

namespace {

constexpr int kMails = 1000;
constexpr int kRowsAFrame = 2;

void manyMails(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    game.changePlayer([](server::Player me) {
        for (int i = 0; i < kMails; ++i)
            sendMail(me, server::MailText::Present, server::Goods::item(100001 + i % 3, i + 1),
                     {.from = 201 + i % 3});
    });
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("tap mail_btn\n wait 1"))
            break;
        auto* rows = NodeUtil::getNamedNode(Stage::g_stage->shown<MailUI>(), "table_layer")
                         ->firstChild<ItemListBase>();
        if (rows->count() < kMails)
            state.SkipWithError("The mails have not come.");
        for (int row = 0; row < rows->count(); row += kRowsAFrame) {
            rows->scrollTo(row);
            host::playing::frame();
        }
    }
}
BENCHMARK(manyMails)->Apply(once);

} // namespace
