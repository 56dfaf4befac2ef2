// A catch as game and server tell it to each other.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "engine/Json.h"
#include "server/Fishing.h"
#include "tests/FarmTest.h"

namespace {

constexpr int kBrook = 11;

// Each test begins with a fresh fishing record on the server, loaded into the game, and the player
// at the brook. Requests stay open until settle() has let the answers arrive, so whatever a test
// does before that happens while an answer is still to come.
class CatchRequestsTest : public FarmTest
{
protected:
    CatchRequestsTest()
    {
        phone.setFirstFarm("grown");
        enterFarm();
        // Fetched only after the farm is entered, since the instance belongs to the game started
        // there.
        comm = Comm::instance();
        tackle = TsuriInventoryMgr::instance();
        server().use([](server::World& world) {
            const server::Player player = world.player(EnvMgr::instance()->userId);
            // Overwrites the player's record with an empty one; load() must follow, or the game
            // would go on with figures from before.
            server::fisherOf(player) = {};
        });
        load();
        // Game and server each keep the spot, so both are told.
        EnvMgr::instance()->tsuriSpotId = kBrook;
        Comm::instance()->tsuriSpotEnter(kBrook, 1, EnvMgr::instance()->serverNow());
    }

    void load()
    {
        Comm::instance()->getUserTsuri();
        settle();
    }
    /// With the same words as the server's answer.
    std::string standing() const
    {
        // Puts level, experience, wear of the rods, stock of baits and fish caught into one line,
        // so that a failed comparison shows at once which figure differs. Coins are not in it.
        std::string all = std::to_string(tackle->getLevel()) + ":" + std::to_string(tackle->getExp());
        for (const TsuriRod& rod : tackle->getRodItems())
            all += " rod " + std::to_string(rod.rod_id) + "-" + std::to_string(rod.spend_durability);
        for (const TsuriBait& bait : tackle->getBaitItems())
            all += " bait " + std::to_string(bait.bait_id) + "x" + std::to_string(bait.total_count);
        for (const TsuriBook& page : tackle->getBookItems())
            all += " fish " + std::to_string(page.fish_id) + "x" + std::to_string(page.catch_count);
        return all;
    }

    Comm* comm; ///< of the game that has started
    TsuriInventoryMgr* tackle;
};

TEST_F(CatchRequestsTest, GameAndServerAgreeAfterACatch)
{
    // Selecting changes the game's side only; the request after it tells the server.
    tackle->selectBait(2);
    comm->tsuriBaitEquip(2);
    comm->tsuriFishCast(EnvMgr::instance()->serverNow(), 2, tackle->getSelectedRod()->instance_id);
    settle();
    // The fish comes with the answer to the cast, so it can be read only once the requests are
    // settled.
    const TsuriNextFish fish = tackle->getnextFish();
    ASSERT_EQ(fish.fish_id, 1101);
    EXPECT_EQ(tackle->getSelectedBait()->total_count, 4);

    wait(8);
    const FishInfo& info = *TsuriMgr::instance()->getFishInfo(fish.fish_id);
    comm->tsuriFishFinish(0, true, 7, 0, 0, EnvMgr::instance()->serverNow(), fish.fish_id, 0);
    // The game books experience, coins, wear and the page in the book by itself, without waiting
    // for the server's verdict.
    tackle->addExp(info.tsuri_exp, true);
    tackle->addCurrency(CURRENCY_FISH_COIN, info.tsuri_coin);
    tackle->processFinish(true);
    tackle->updateTsuriBook(fish.fish_id, fish.length);
    settle();
    // Taken before loading, which replaces the game's figures with the server's. Equal lines mean
    // that both sides reckoned the catch alike.
    const std::string before = standing();
    load();
    EXPECT_EQ(standing(), before);
    // Compared separately, as standing() leaves coins out: the fish's worth comes on top of 5000.
    EXPECT_EQ(tackle->getCurrency(CURRENCY_FISH_COIN), info.tsuri_coin + 5000);
}

TEST_F(CatchRequestsTest, AnAnswerThatComesLateUndoesNothing)
{
    // The answer is held back for five seconds, so it describes the time before the bait was
    // chosen.
    server().spoilNext({.heldSeconds = 5, .action = "user_tsuri_get"});
    comm->getUserTsuri();
    until("the answer is on its way", [this] { return server().isHoldingReply(); });
    tackle->selectBait(2);
    comm->tsuriBaitEquip(2);
    // Makes sure the choice really fell into the gap; had the answer already arrived, the test
    // would prove nothing.
    EXPECT_TRUE(server().isHoldingReply());
    settle();
    EXPECT_EQ(tackle->getSelectedBait()->bait_id, 2);
}

TEST_F(CatchRequestsTest, WhatIsCountedWhileAnAnswerIsOnItsWayStaysCounted)
{
    // Copies the values of all goals, so that two moments can be compared after the goals have
    // changed.
    const auto counts = [] {
        std::vector<int> values;
        for (const TsuriAchieveInfo& info : TsuriAchieveMgr::instance()->goals())
            values.push_back(info.value);
        return values;
    };
    const auto ask = [this] {
        comm->tsuriGetAchieve();
        comm->tsuriDailyMissionGet(false);
        comm->tsuriStatusGet();
    };
    ask();
    // Brings in a complete first set of answers to measure against.
    settle();
    const std::vector<int> before = counts();
    // Only the answer about achievements is held; the other two requests run as usual.
    server().spoilNext({.heldSeconds = 5, .action = "tsuri_achieve_get"});
    ask();
    until("the answer is on its way", [this] { return server().isHoldingReply(); });
    // The cast uses a bait, which the game counts at once while the older answer is still held.
    comm->tsuriFishCast(EnvMgr::instance()->serverNow(), 2, tackle->getSelectedRod()->instance_id);
    EXPECT_TRUE(server().isHoldingReply());
    const std::vector<int> counted = counts();
    // Without a change here the comparison at the end would hold even if the late answer had
    // overwritten the count.
    EXPECT_NE(counted, before) << "no achievement counts baits";
    settle();
    EXPECT_EQ(counts(), counted);
}

TEST_F(CatchRequestsTest, ARefusedResultIsTakenBack)
{
    comm->tsuriFishCast(EnvMgr::instance()->serverNow(), 1, tackle->getSelectedRod()->instance_id);
    settle();
    wait(8);
    // Announced before the request that brings it about, so that the reported fault is taken as
    // part of the test.
    expectFault("processTsuriFishFinish failed");
    comm->tsuriFishFinish(0, true, 1, 0, 0, EnvMgr::instance()->serverNow(), 1101, 0);
    // Book and experience are filled in ahead of the answer, as after a real catch; the refusal
    // must empty both again.
    tackle->updateTsuriBook(1101, 10);
    tackle->addExp(4, true);
    settle();
    EXPECT_TRUE(tackle->getBookItems().empty());
    EXPECT_EQ(tackle->getExp(), 0);
}

} // namespace
