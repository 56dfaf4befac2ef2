// 200 portraits stand on the screen, are asked for at once, and arrive.
#include "Farm/Stage.h"
#include "Social/PortraitMgr.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "engine/MainThread.h"
#include "engine/Picture.h"
#include "host/Playing.h"
#include "server/GameServer.h"

namespace {

// Puts a grid of default pictures on the stage, asks PortraitMgr for a portrait for each under an
// address of its own, and checks at the end that each shows another texture than at first.
constexpr int kPortraits = 200, kInRow = 20;
constexpr float kSide = 28;

void portraitsArrive(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    std::vector<Ref<Picture>> faces;
    for (int i = 0; i < kPortraits; ++i) {
        Picture* face = faces.emplace_back(make<Picture>(PortraitMgr::kDefault));
        face->setSize({kSide, kSide});
        // For i = 21 this is (1.5, 2) * 28, the point (42, 56): second column, second row.
        face->setPosition(Point{static_cast<float>(i % kInRow) + 0.5f, static_cast<float>(i / kInRow) + 1} *
                          kSide);
        Stage::g_stage->addChild(face, kHighestZ);
    }
    // Taken before anything is asked for, as the mark of a face that is still waiting.
    const Texture* basic = faces.front()->texture();
    const std::string address = game.server().address() + "/images/201.png?";
    PortraitMgr* portraits = PortraitMgr::instance();
    const auto ask = [&] {
        for (int i = 0; const auto& face : faces)
            portraits->show(face, portraits->getPortrait(address + std::to_string(i++)));
    };
    for (auto _ : state) {
        const LongestFrame longest(state);
        for (int asking = 0; asking < 2; ++asking) { // the first fetches the files, the second shows them
            // Posted instead of called, so that the asking falls into the frames that the wait
            // runs.
            MainThread::post(ask);
            host::playing::wait(2);
        }
    }
    if (std::ranges::any_of(faces, [&](const auto& face) { return face->texture() == basic; }))
        state.SkipWithError("Not all portraits have arrived.");
}
BENCHMARK(portraitsArrive)->Apply(once);

} // namespace
