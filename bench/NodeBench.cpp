// What a frame costs apart from its drawing, and how long a tap on a full map takes.
#include "engine/Engine.h"
#include "engine/Picture.h"
#include "engine/Scene.h"

#include <benchmark/benchmark.h>

#include <algorithm>

using namespace engine;

namespace {

// Builds scenes out of plain nodes and times two kinds of work on them: a frame full of timers and
// actions, and the search for what a tap has hit. FreshScene resets the engine and shows an empty
// root, to which each benchmark adds its nodes, and resets the engine again when it goes. isHit
// walks the tree from a node downwards and stops at the first picture that has a pixel at the
// point.
struct FreshScene
{
    FreshScene()
    {
        Engine::reset();
        Scene::show(root);
    }
    ~FreshScene() { Engine::reset(); }

    Ref<Scene> root = make<Scene>();
};

void busyFrame(benchmark::State& state)
{
    const FreshScene scene;
    std::int64_t ticks = 0;
    // Makes 500 parents with 4,500 children. Odd parents tick in every frame, even ones every
    // tenth of a second, and 2,000 children run actions.
    for (int i = 0; i < 500; ++i) {
        const auto parent = make<Node>();
        scene.root->addChild(parent);
        parent->schedule("tick", i % 2 ? everyFrame() : every(0.1f), [&](float) { ++ticks; });
        for (int j = 0; j < 9; ++j) {
            const auto child = make<Node>();
            parent->addChild(child, j % 3);
            // The two moves cancel out, so the nodes do not drift away however long it runs.
            if (j < 4)
                child->run(
                    forever(sequence({moveBy(0.3f, {3, 0}), fadeTo(0.2f, 100), moveBy(0.3f, {-3, 0})})));
        }
    }
    for (auto _ : state)
        Engine::frame();
    benchmark::DoNotOptimize(ticks);
}
BENCHMARK(busyFrame)->Unit(benchmark::kMicrosecond);

bool isHit(const Node* node, Point world)
{
    const auto* picture = dynamic_cast<const Picture*>(node);
    if (picture && picture->hitsPixel(world))
        return true;
    const auto& children = node->children();
    return std::any_of(children.begin(), children.end(),
                       [=](const auto& child) { return isHit(child, world); });
}

/// The worst tap: it hits nothing, so every picture is asked.
void tapOnTheMap(benchmark::State& state)
{
    const FreshScene scene;
    const auto map = make<Node>();
    map->setScale(0.5f);
    scene.root->addChild(map);
    Image ring(128, 128, {255, 255, 255, 255});
    // Clears the inner 108 by 108 pixels and leaves an opaque border ten pixels wide.
    for (int y = 10; y < 118; ++y)
        for (int x = 10; x < 118; ++x)
            ring.set(x, y, {0, 0, 0, 0});
    const auto texture = make<Texture>(ring);
    for (int i = 0; i < 1000; ++i) {
        const auto object = make<Node>();
        object->setPosition(static_cast<float>(i % 10 * 4), static_cast<float>(i / 10));
        map->addChild(object);
        for (int j = 0; j < 3; ++j)
            object->addChild(make<Picture>(texture));
    }
    for (auto _ : state)
        benchmark::DoNotOptimize(isHit(map, {9, 25}));
}
BENCHMARK(tapOnTheMap)->Unit(benchmark::kMicrosecond);

} // namespace
