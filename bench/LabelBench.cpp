// 32 outlined labels stand on the map while it is zoomed in small steps, with a pause after each.
#include "Map/MapCamera.h"
#include "Map/MapLayer.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "engine/Label.h"
#include "host/Playing.h"

namespace {

// Adds a grid of outlined labels to the map's own node, so that they are scaled with it, and then
// zooms from far to near by a constant factor. Each step sets the zoom, centres on the same ground
// point again and waits.
constexpr int kLabels = 32, kInRow = 4;
constexpr float kZoomStep = 1.07f;

void zoomOverOutlinedLabels(benchmark::State& state)
{
    const Game game(state, Game::kAllPixels);
    game.look(MapLayer::kZooms.far);
    Node* ground = game.map().getMap();
    const Point middle = ground->toLocal(MapCamera::screenCenter());
    for (int n = 0; n < kLabels; ++n) {
        const auto label = make<Label>("Sunny Meadow " + std::to_string(n), "", 20);
        label->setOutline({80, 40, 10}, 2);
        // Columns lie at -240, -80, 80 and 240 and the eight rows from -140 to 140, so the block
        // is centred on the middle.
        label->setPosition(middle + Point{static_cast<float>(n % kInRow * 160 - 240),
                                          static_cast<float>(n / kInRow * 40 - 140)});
        ground->addChild(label, kHighestZ);
    }
    host::playing::wait(0.5);
    for (auto _ : state) {
        const LongestFrame longest(state);
        for (float zoom = MapLayer::kZooms.far; zoom < MapLayer::kZooms.near; zoom *= kZoomStep) {
            game.map().setZoom(zoom);
            game.map().centerToNode(game.map().getObjectPosOnLayer(middle), {}, 0, 0);
            host::playing::wait(0.3);
        }
    }
}
BENCHMARK(zoomOverOutlinedLabels)->Apply(once);

} // namespace
