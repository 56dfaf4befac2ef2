// The whole game against its server: the sickle sweeps over 200 ripe fields, and then the seed does. What
// counts is the longest frame, until the last flight has landed and the reply is handled.
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/VisibleNodes.h"
#include "tests/Growing/Acre.h"

namespace {

constexpr int kFields = 200;

/// A slow finger reaches one field in each frame, a quick one crosses a whole row.
std::vector<Field*> stopsOf(std::vector<Field*> fields, bool isQuick)
{
    const auto isOnTheWay = [](const Field* field) {
        const int column = static_cast<int>(field->tilePos().x) - acre::kLeft;
        return column > 0 && column < acre::kFieldsInRow - 1;
    };
    if (isQuick)
        std::erase_if(fields, isOnTheWay);
    return fields;
}

void swipeWith(const char* icon, bool isQuick)
{
    using namespace host::playing;
    const std::vector<Field*> fields = acre::fields();
    tap(fields.front()->toWorld({}));
    wait(1);
    press(host::findVisible(icon).value().area.center());
    acre::sweep(stopsOf(fields, isQuick));
    release();
    wait(4);
}

bool areAll(Field::STATE state)
{
    return std::ranges::count(acre::fields(), state, &Field::state) == kFields;
}

void swipeOverFields(benchmark::State& state, bool isQuick)
{
    Game game(state, Game::kAllPixels, "settled");
    game.changePlayer(
        [](server::Player me) { acre::placeFields(acre::cleared(me.world()), kFields, "wheat"); });
    game.play("farm");
    acre::lookAtFields();
    for (auto _ : state) {
        const LongestFrame longest(state);
        swipeWith("harvest_icon", isQuick);
        const bool isHarvested = areAll(Field::EMPTY);
        swipeWith("icon1", isQuick);
        if (!isHarvested || !areAll(Field::GROWING))
            state.SkipWithError("A swipe has missed fields.");
    }
}
BENCHMARK_CAPTURE(swipeOverFields, slow, false)->Apply(once);
BENCHMARK_CAPTURE(swipeOverFields, quick, true)->Apply(once);

} // namespace
