// A box of 1,000 mails opens and is flung through, on the farm and at the fishing grounds.
#include "Mail/MailUI.h"
#include "Modes/StageInterface.h"
#include "Toolkit/NodeUtil.h"
#include "Tsuri/Progress/TsuriMailUI.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "server/Mail.h"

namespace {

// Gives the player a full box on the server's side, opens it in the game and scrolls to its end.
// The farm and the fishing grounds differ in the kind of mail and in the screen, but share
// scrollThrough, which needs that screen to be open already.
constexpr int kMails = 1000;
constexpr int kRowsAFrame = 2;

/// Frame by frame to the last one.
template <class Screen>
void scrollThrough(benchmark::State& state)
{
    auto* rows = NodeUtil::getNamedNode(StageInterface::m_instance->shown<Screen>(), "table_layer")
                     ->template firstChild<ItemListBase>();
    if (rows->count() < kMails)
        state.SkipWithError("The mails have not come.");
    // With 1,000 rows it goes 0, 2, 4 and so on to 998.
    for (int row = 0; row < rows->count(); row += kRowsAFrame) {
        rows->scrollTo(row);
        host::playing::frame();
    }
}

void manyMails(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    game.changePlayer([](server::Player me) {
        // Three goods and three senders take turns while i + 1 grows, so no two mails are alike: i
        // = 4 gives item 100002 with 5, from 202.
        for (int i = 0; i < kMails; ++i)
            sendMail(me, server::MailText::Present, server::Goods::item(100001 + i % 3, i + 1),
                     {.from = 201 + i % 3});
    });
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("tap mail_btn\n wait 1"))
            break;
        scrollThrough<MailUI>(state);
    }
}
BENCHMARK(manyMails)->Apply(once);

void manyFishingMails(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    game.changePlayer([](server::Player me) {
        // The middle number runs from 2 to 10 and starts again with the tenth mail.
        for (int i = 0; i < kMails; ++i)
            sendFishingMail(me, server::MailText::Catch, {"TSURI_BAIT", 2 + i % 9, i + 1});
    });
    game.play("sail\n settle");
    for (auto _ : state) {
        const LongestFrame longest(state);
        if (!game.play("tap letter_btn\n wait 1"))
            break;
        scrollThrough<TsuriMailUI>(state);
    }
}
BENCHMARK(manyFishingMails)->Apply(once);

} // namespace
