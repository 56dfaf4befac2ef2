// What it costs to read a screen that has been read before: rooms and lists do it hundreds of times.
#include "bench/ScratchFolder.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/UIFile.h"

#include <benchmark/benchmark.h>

#include <fstream>

namespace {

using namespace engine;

// Times the reading of one screen file, over and over. readFromCache writes the file to a scratch
// folder, points the search path there and registers Card, all before the loop; each pass then
// reads the file and, with the clock stopped, runs an engine frame.
constexpr int kCards = 10; // of six nodes each

struct Card : Layer
{
    // The names must be those of nodes in the JSON below, which also asks for this class by the
    // name it is registered under.
    Named<Node> title{this, "title"}, icon{this, "icon"}, price{this, "price"}, bar{this, "bar"};
};

void readFromCache(benchmark::State& state)
{
    const ScratchFolder folder("ui-file");
    std::ofstream(folder.path / "theme.json") << "{}";
    // The raw string is split to insert kCards, so the file follows the constant: ten cards in
    // five columns make two rows, and with five children each they come to 60 nodes.
    std::ofstream(folder.path / "shop.json") << R"({ "kind": "layer", "children": [
        { "kind": "layer", "class": "Card", "part": true, "size": [100, 140], "position": [4, "top 8"],
          "repeat": { "count": )" << kCards << R"(, "columns": 5, "step": [104, -144] },
          "children": [
            { "kind": "panel", "size": "100%" },
            { "kind": "label", "name": "title", "text": "Wheat", "position": ["center", "top 4"] },
            { "kind": "picture", "name": "icon", "size": 64 },
            { "kind": "label", "name": "price", "text": "1,200", "position": ["center", "bottom 4"] },
            { "kind": "panel", "name": "bar", "size": [80, 8], "position": ["left 10", 30], "anchor": [0, 0.5] } ],
          "sequences": { "in": { "icon.zoom": [[0, 0], [1, 1]] }, "sold": { "price.visible": false } } } ] })";
    Files::setSearchPaths({folder.path.string()});
    const ClassTable classes = ClassTable().add<Card>("Card");
    for (auto _ : state) {
        benchmark::DoNotOptimize(UIFile::read("shop", classes));
        state.PauseTiming();
        Engine::frame(); // frees it
        state.ResumeTiming();
    }
    Engine::reset();
}
BENCHMARK(readFromCache)->Unit(benchmark::kMicrosecond);

} // namespace
