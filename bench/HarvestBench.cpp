// The whole game against its server: the sickle sweeps over 200 ripe fields, one in each frame, and then the
// seed does. What counts is the longest frame, until the last flight has landed and the reply is handled.
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/VisibleNodes.h"
#include "tests/Growing/Acre.h"

namespace {

constexpr int kFields = 200;

void swipeWith(const char* icon)
{
    using namespace host::playing;
    const std::vector<Field*> fields = acre::fields();
    tap(fields.front()->toWorld({}));
    wait(1);
    press(host::findVisible(icon).value().area.center());
    acre::sweep(fields);
    release();
    wait(4);
}

bool areAll(Field::STATE state)
{
    return std::ranges::count(acre::fields(), state, &Field::state) == kFields;
}

void swipeOverFields(benchmark::State& state)
{
    Game game(state, Game::kAllPixels, "settled");
    game.changePlayer(
        [](server::Player me) { acre::placeFields(acre::cleared(me.world()), kFields, "wheat"); });
    game.play("farm");
    acre::lookAtFields();
    for (auto _ : state) {
        const LongestFrame longest(state);
        swipeWith("harvest_icon");
        const bool isHarvested = areAll(Field::EMPTY);
        swipeWith("icon1");
        if (!isHarvested || !areAll(Field::GROWING))
            state.SkipWithError("A swipe has missed fields.");
    }
}
BENCHMARK(swipeOverFields)->Apply(once);

} // namespace
