// A room with 300 pieces of furniture: the way in, a piece that is dragged about, a new floor, and thirty
// lodgers.
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "bench/Frames.h"
#include "bench/Game.h"
#include "host/Playing.h"
#include "host/RoomView.h"
#include "server/House.h"

namespace {

namespace playing = host::playing;

// With 10 * 10 tiles, 300 pieces make three on each, or six where only every second row is used.
constexpr int kSide = 10; // tiles
constexpr int kPieces = 300;
constexpr std::int64_t kMina = 201;
constexpr double kPatience = 60;
constexpr const char* kSmallThings[] = {"house_oak_chair", "house_rose_chair", "house_oak_floor_lamp",
                                        "house_palm",      "house_flowers",    "house_globe"};

/// On every tile, or on those of every second row: several on each, which only things of different layers may
/// be.
template <int rowsApart>
void fillRoom(server::Player player)
{
    constexpr int kRows = kSide / rowsApart;
    const int house = server::moveIn(player).shownRoom;
    auto room = player.records<server::Furniture>();
    // All the player's furniture goes first, or the room would not hold exactly kPieces.
    for (const server::Id id : room.ids())
        room.erase(id);
    for (int i = 0; i < kPieces; ++i) {
        // Fills one row across after the other and starts again when the room is full. With
        // rowsApart 2, kRows is 5, so piece 57 gets right 11 % 10 = 1 and left 2 * 2 = 4.
        const int right = i / kRows % kSide, left = i % kRows * rowsApart;
        const Json::Value& kind = player.world().data().row("house/house_object_list", "object_code",
                                                            kSmallThings[i % std::size(kSmallThings)]);
        server::Furniture piece{.id = 1000 + i, .kind = json::number(kind, "object_id"), .placedAt = 1};
        // The shift rounds down where a division would round towards zero: for right 1 and left 4,
        // -3 >> 1 is -2 and x is 8, while y is 15.
        piece.x = 10 + ((right - left) >> 1);
        piece.y = 10 + right + left;
        piece.house = house;
        // Each full round over the tiles goes one layer up, so that pieces on the same tile do not
        // share one. With rowsApart 2 a round is 50 pieces, and piece 57 is in the second.
        piece.layer = json::number(kind, "layer_seq") + i / (kSide * kRows);
        room.put(piece.id, piece);
    }
}

class FullRoom : public Game
{
public:
    explicit FullRoom(benchmark::State& state, void (*fill)(server::Player) = fillRoom<1>)
        : Game(state, kAllPixels)
    {
        // Filled on the server before the house is entered, which is when the game gets to see it.
        changePlayer(fill);
    }

    void enter(benchmark::State& state)
    {
        if (!host::enterHouse(0) || room().getMapObjectCount("HOUSE_TILE_DECO") != kPieces)
            state.SkipWithError("The room is not as full as meant.");
        playing::wait(2);
    }
    static HouseMapLayer& room() { return *StageHouse::g_stageHouse->mapLayer(); }
};

/// As a player lives through it: the frames keep step with the wall clock, and the server takes its time.
double secondsUntilShown(const std::function<StageInterface*()>& place)
{
    // Otherwise the frames would stand still for each transfer, and the server's time would not be
    // felt as a player feels it. It is switched back below for whatever follows.
    playing::setWaitsForTransfers(false);
    auto watch = Stopwatch::ofWallClock();
    // There is no stage at first, so the pointer is asked for anew each time and tested before its
    // loading is.
    playing::until([&] { return place() && !place()->isLoading(); }, kPatience);
    const double seconds = watch.lap() / 1000;
    playing::setWaitsForTransfers(true);
    host::Phone::settle();
    return seconds;
}

/// Both for the first time.
void enterFullRoom(benchmark::State& state)
{
    FullRoom game(state);
    for (auto _ : state) {
        Comm::instance()->getUserHome(kMina, false);
        state.counters["visit_s"] = secondsUntilShown([] { return Stage::g_stage; });
        // Back home before the second measurement, so that the house entered is the player's own
        // and not that of the one visited.
        Game::goTo(Game::me());
        HouseMgr::instance()->moveStage(0);
        state.counters["enter_s"] = secondsUntilShown([] { return StageHouse::g_stageHouse; });
        if (FullRoom::room().getMapObjectCount("HOUSE_TILE_DECO") != kPieces)
            state.SkipWithError("The room is not as full as meant.");
    }
    // The visit to a farm serves as the yardstick, which makes the figure less dependent on the
    // machine.
    state.counters["times_visit"] = state.counters["enter_s"] / state.counters["visit_s"];
}
BENCHMARK(enterFullRoom)->Apply(once);

void dragThroughFullRoom(benchmark::State& state)
{
    constexpr int kFrames = 300;
    FullRoom game(state);
    game.enter(state);
    if (!game.play("press thing:house_palm\n wait 1.5"))
        return;
    // Looked up only after the long press, which opens the editing of the palm.
    const HouseMapObject* inHand = StageHouse::g_stageHouse->firstChild<HouseMapObjectEditUI>()->mapObject();
    int moves = 0;
    for (auto _ : state) {
        const LongestFrame longest(state);
        for (int frame = 0; frame < kFrames; ++frame) {
            const Point before = inHand->tilePos();
            // The finger goes through 200, 280, 360 and 440 and back to 200, so that the piece has
            // to change its tile in each frame.
            playing::move({static_cast<float>(200 + frame % 4 * 80), 160}, 0);
            moves += inHand->tilePos() != before;
        }
    }
    playing::release();
    // Of 300 frames, one may pass without a move.
    if (moves < kFrames - 1)
        state.SkipWithError("it has not followed the finger");
}
BENCHMARK(dragThroughFullRoom)->Apply(once);

void layFloorInFullRoom(benchmark::State& state)
{
    FullRoom game(state);
    game.enter(state);
    for (auto _ : state) {
        const LongestFrame longest(state);
        // Three floors one after the other, with a second each, so that the longest frame of any
        // change is caught.
        for (const char* floor : {"house_pink_floor", "house_blue_floor", "house_stone_floor"}) {
            if (!StageHouse::g_stageHouse->placeFloor(HouseMgr::instance()->getObject(floor), false, true))
                state.SkipWithError("The floor stays as it is.");
            playing::wait(1);
        }
    }
}
BENCHMARK(layFloorInFullRoom)->Apply(once);

void walkThroughFullRoom(benchmark::State& state)
{
    constexpr int kLodgers = 30;
    // Every second row stays empty, or the lodgers would have nowhere to walk.
    FullRoom game(state, fillRoom<2>);
    game.enter(state);
    std::vector<Ref<HouseResident>> lodgers;
    while (lodgers.size() < kLodgers) {
        const auto& kinds = HouseMgr::instance()->m_residents;
        // The kinds take turns, since there may be fewer of them than lodgers.
        const auto lodger = Actor::load<HouseResident>(kinds[lodgers.size() % kinds.size()].uiFile);
        FullRoom::room().addObject(lodger); // on no tile yet: he begins wherever there is room
        lodger->sayHello(0, false);
        lodgers.push_back(lodger);
    }
    // Gives them time to find a place, so that the positions noted next are real ones and their
    // arrival is not measured.
    playing::wait(2);
    std::vector<Point> places;
    for (const auto& lodger : lodgers)
        places.push_back(lodger->position());
    for (auto _ : state) {
        const LongestFrame longest(state);
        playing::wait(10);
    }
    std::size_t still = 0;
    for (std::size_t i = 0; i < lodgers.size(); ++i)
        still += lodgers[i]->position() == places[i];
    // Up to ten of the thirty may be where they were, for one may be resting or have come back
    // after ten seconds. More would mean that the walking was hardly measured.
    if (still > kLodgers / 3)
        state.SkipWithError("Too many of them stand still.");
}
BENCHMARK(walkThroughFullRoom)->Apply(once);

} // namespace
