// The puzzle: the board on the farm, the window that reveals its pieces, and the list of its steps.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/ObjectBalloon.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/PuzzleEventObject.h"
#include "MiniEvents/PuzzleEventSubUI.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "server/Events.h"
#include "tests/FarmTest.h"

namespace {

class PuzzleTest : public FarmTest
{
protected:
    void enter(const std::string& choice = "USER_CURRENCY_PUZZLE,USER_CURRENCY_ORDER")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(choice);
        enterFarm();
    }
    /// Earns so many points on the server, and comes back.
    void earn(int points)
    {
        server().use([&](server::World& world) {
            const server::Player player = world.player(EnvMgr::instance()->userId);
            player.credit({server::Goods::of(server::Currency::EventOne, points)});
        });
        restart();
    }
    static PuzzleEvent& puzzle() { return *EventMgr::instance()->getValidPuzzleEvent(); }
    // Gives the visible pieces as a string of their digits in rising order, such as "123", so one
    // comparison covers both the pieces that must show and those that must not.
    static std::string shownPieces()
    {
        std::string digits;
        for (const char digit : std::string("123456789"))
            if (shows(std::string("puzzle_") + digit))
                digits += digit;
        return digits;
    }
    std::size_t mails() { return player()["mail"].size(); }
};

TEST_F(PuzzleTest, RevealsEachPieceOnceAndKnowsTheNextStep)
{
    enter();
    const std::size_t before = mails();
    // 55 points reach the first three steps, and the fourth is at 80. The window must therefore
    // reveal pieces 1 to 3 and name 80 as the next goal.
    earn(55);
    EXPECT_EQ(mails(), before + 1) << "the coins of the third step";
    Stage::g_stage->openPuzzleEventUI();
    untilShown("next_count");
    EXPECT_EQ(text("point"), "55");
    EXPECT_EQ(text("next_count"), "80");
    until("all three", [] { return shownPieces() == "123"; });
    tap("popup_btn");
    untilShown("label_score");
    tap("close_steps");
    tap("tip_btn");
    untilShown("msg_season_1");
    tap("btn_ok");
    tap("close_btn");
    untilGone("next_count");

    restart();
    Stage::g_stage->openPuzzleEventUI();
    untilShown("next_count");
    // Compared at once, whereas the first visit had to wait with until(). Pieces that were
    // revealed before must already lie there when the window opens.
    EXPECT_EQ(shownPieces(), "123");
    tap("close_btn");
    judge();
}

TEST_F(PuzzleTest, TheNinthPieceCompletesThePictureOnce)
{
    enter();
    const std::size_t before = mails();
    earn(400);
    EXPECT_EQ(mails(), before + 3 + 2) << "paid before he looks";
    Stage::g_stage->openPuzzleEventUI();
    until("the picture", [] { return shownPieces() == "123456789"; });
    untilShown("The picture is complete!");
    tap("auto_btn"); // Mina says what she thinks of it
    untilGone("auto_btn");
    EXPECT_TRUE(puzzle().allComplete);
    tap("close_btn");
    // Further points after the ninth piece must neither send another mail nor undo allComplete,
    // even through a restart.
    earn(10);
    EXPECT_EQ(mails(), before + 3 + 2);
    EXPECT_TRUE(puzzle().allComplete);
    judge();
}

TEST_F(PuzzleTest, WhatComesDuringAnEffectIsToldToo)
{
    enter();
    earn(10);
    Stage::g_stage->openPuzzleEventUI();
    untilShown("parts_effect");
    settle();
    // The 20 points are credited on the server alone while the window shows the effect of the
    // first piece. addCurrency() then tells the client of one unit of the type after
    // EVENT_PUZZLE_1, the second piece, and the open window must reveal it without being opened
    // again.
    server().use([](server::World& world) {
        const server::Player player = world.player(EnvMgr::instance()->userId);
        player.credit({server::Goods::of(server::Currency::EventOne, 20)});
    });
    puzzle().addCurrency(static_cast<EVENT_CURRENCY_TYPE>(EVENT_PUZZLE_1 + 1), 1);
    until("both", [] { return shownPieces() == "12"; });
    settle();
    restart();
    Stage::g_stage->openPuzzleEventUI();
    untilShown("next_count");
    EXPECT_EQ(shownPieces(), "12") << "it is not revealed again";
}

TEST_F(PuzzleTest, TheBoardIntroducesThePuzzleAndTheNextOneCountsAnew)
{
    // Between the two puzzles lies a gap from 600 to 900. The first clock step, +610, lands in it
    // and the board must go; +300 more makes 910, where the second puzzle runs, the board is back
    // and the points begin at 0.
    enter("USER_CURRENCY_PUZZLE@-5..600,USER_CURRENCY_PUZZLE@900..9000,USER_CURRENCY_ORDER");
    untilShown("object:event_puzzle_npc");
    wait(3);
    tap("object:event_puzzle_npc");
    tap("auto_btn");
    untilShown("next_reward");
    wait(1);
    tap("close_btn");
    EXPECT_EQ(puzzle().getTutorialStep(), 201);

    earn(20);
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_EVENT), 20);
    play("clock +610");
    settle();
    EXPECT_FALSE(shown<PuzzleEventObject>());
    play("clock +300");
    settle();
    EXPECT_TRUE(shown<PuzzleEventObject>());
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_EVENT), 0);
    wait(3);
    tap("object:event_puzzle_npc");
    untilShown("next_reward");
    EXPECT_EQ(puzzle().getTutorialStep(), 201) << "he knows it from the last one, so it need not call him";
    judge();
}

TEST_F(PuzzleTest, TheBoardCallsNobodyBelowItsLevel)
{
    phone.setFirstFarm("settled");
    phone.setEvents("USER_CURRENCY_PUZZLE");
    enterFarm();
    // One level short of what the puzzle asks. The condition is read from the client's event, so
    // this needs enterFarm() to have come first.
    changePlayer([](Json::Value& player) { player["status"]["level"] = puzzle().conditionLevel - 1; });
    restart();
    play("look object:event_puzzle_npc\n wait 0.5");
    const auto* board = shown<PuzzleEventObject>();
    ASSERT_TRUE(board);
    EXPECT_FALSE(board->firstChild<ResidentReward>());
    // Adds the experience that the missing level needs, so refreshLevelByExp() reports a new
    // level. The same board object must then get its ResidentReward, with no restart to build it
    // afresh.
    InventoryMgr::instance()->addExp(DataMgr::instance()->getNeedExp(puzzle().conditionLevel - 1));
    EXPECT_TRUE(Stage::g_stage->refreshLevelByExp());
    EXPECT_TRUE(board->firstChild<ResidentReward>());
}

TEST_F(PuzzleTest, ThePuzzleThatBeginsWhileThePlayerIsInHisHouseCountsAnewToo)
{
    enter("USER_CURRENCY_PUZZLE@-5..600,USER_CURRENCY_PUZZLE@600..9000");
    earn(20);
    play("house\n wait 3");
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_EVENT), 20);
    // The first puzzle ends at 600 and the second follows without a gap. The 20 points must go
    // although the player is in the house and not on the farm when that happens.
    play("clock +610\n wait 2");
    settle();
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_EVENT), 0);
}

} // namespace
