// What sixty residents add to a frame while they walk, alone and in rows; and the list and the book of 500.
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Residents/Resident.h"
#include "Residents/ResidentBookUI.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/NodeUtil.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"

namespace {

// Measures residents in two settings. On the farm, those who live there are put away, the work per
// frame is taken without them, and then again with new walkers. In the screens, the collection is
// filled up to kResidents, and the list or the book is dragged and tapped through. Both settings
// copy existing kinds into DataMgr under new ids before they add residents.
constexpr int kWalkers = 60;
constexpr int kFrames = 900;
constexpr int kResidents = 500;
constexpr int kFirstId = 560000;

// --- On the farm -------------------------------------------------------------------------------------------

/// Each is of a kind of his own, with the look of one that there is.
void moveIn(int count)
{
    auto& kinds = DataMgr::instance()->m_residentInfos;
    ResidentMgr* residents = ResidentMgr::instance();
    for (int n = 0; n < count; ++n) {
        // One kind is appended in each round, so index n stays within the vector even when there
        // were fewer kinds than count at first; there must be at least one.
        const auto& kind =
            kinds.emplace_back(std::make_unique<ResidentInfo>(*kinds[static_cast<std::size_t>(n)]));
        kind->residentId = 590'000 + n;
        residents->m_targetSlot = 100 + n;
        residents->pollResident(residents->addResident(kind->residentId, 0, 1, 0), false);
    }
}

/// From afar, so that they are drawn wherever they go.
void sixtyResidentsWalk(benchmark::State& state)
{
    const Game game(state, Game::kFewPixels);
    ResidentMgr* residents = ResidentMgr::instance();
    // Index 0 is a new resident each time, as keeping one shortens the list; the loop relies on
    // that to end.
    while (residents->getResidentCount() > 0)
        residents->keepResident(residents->getResidentFromIndex(0));
    game.look(MapLayer::kZooms.far);
    const double without = workPerFrame(kFrames);
    moveIn(kWalkers);
    // Set again, so that both measurements have the same view whatever moving in has done to it.
    game.look(MapLayer::kZooms.far);
    for (auto _ : state)
        state.counters["added_ms"] = workPerFrame(kFrames) - without;
    state.counters["without_ms"] = without;
    state.counters["walking"] =
        static_cast<double>(std::ranges::count_if(residents->placed(), &Resident::hasPath));
    state.counters["following"] =
        static_cast<double>(std::ranges::count_if(residents->placed(), &Resident::leader));
    if (residents->getResidentCount() != kWalkers)
        state.SkipWithError("not all have moved in");
}
BENCHMARK(sixtyResidentsWalk)->Apply(once);

// --- In their screens --------------------------------------------------------------------------------------

/// Copies of the kinds that there are, each owned.
void addResidents()
{
    auto& kinds = DataMgr::instance()->m_residentInfos;
    // Read before the loop, since kinds grows in it; i % samples then copies the first kinds only.
    const std::size_t samples = kinds.size();
    ResidentMgr* residents = ResidentMgr::instance();
    // Residents that the player already has count towards the 500, so fewer may be added.
    for (int i = 0; residents->getResidentCount() + residents->getUndisposedCount() < kResidents; ++i) {
        kinds.push_back(std::make_unique<ResidentInfo>(*kinds[i % samples]));
        kinds.back()->residentId = kFirstId + i;
        // Scatters the times so that sorting has work to do: i = 1 gives 419, i = 2 gives 338.
        kinds.back()->regTime = i * 7919 % kResidents;
        if (!residents->addResident(kFirstId + i, kinds.back()->regTime, 1 + i % 5, 0))
            return;
    }
}

bool sortAndScrollList()
{
    Stage::g_stage->openResidentCollectionUI(1);
    auto* list = Stage::g_stage->shown<ResidentCollectionUI>();
    if (!list || list->listed().size() != kResidents)
        return false;
    host::playing::wait(0.4);
    const Node* sort = NodeUtil::getNamedNode(list, "sort");
    for (int round = 0; round < 3; ++round) {
        host::playing::tap(sort->toWorld({10, 10}));
        host::playing::wait(0.3);
        host::playing::drag({284, 40}, {284, 260}, 0.1);
        host::playing::wait(1);
    }
    return list->close();
}

bool leafThroughBook()
{
    Stage::g_stage->openResidentBookUI();
    auto* book = Stage::g_stage->shown<ResidentBookUI>();
    if (!book)
        return false;
    host::playing::wait(0.4);
    // Compared at the end: if the same resident is still shown, the taps have chosen nobody else
    // and the run fails. In that case the book is not closed either.
    const int first = book->shownId();
    const Node* portraits = NodeUtil::getNamedNode(book, "table_layer");
    for (int round = 0; round < 3; ++round) {
        host::playing::drag(portraits->toWorld({30, 20}), portraits->toWorld({30, 200}), 0.1);
        host::playing::wait(1.5);
        host::playing::tap(portraits->toWorld({30, 100}));
        host::playing::wait(0.3);
    }
    return book->shownId() != first && book->close();
}

void manyResidents(benchmark::State& state, bool (*browse)())
{
    const Game game(state, Game::kAllPixels);
    // Added once, so all rounds browse the same collection.
    addResidents();
    for (auto _ : state)
        if (const LongestFrame longest(state); !browse())
            state.SkipWithError("The screen is not open with all of them.");
}
BENCHMARK_CAPTURE(manyResidents, list, sortAndScrollList)->Apply(once);
BENCHMARK_CAPTURE(manyResidents, book, leafThroughBook)->Apply(once);

} // namespace
