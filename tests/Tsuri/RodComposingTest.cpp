// Rods are used up for the experience of another, with the game server beside it.
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/TsuriRodComposeUI.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

constexpr int kGainer = 2;   ///< of level 1: it needs 11 stars, then 26, 44 …
constexpr int kFirstOld = 5; ///< on level 5, the next one on level 6 …: each gives 25 stars for 50 coins
constexpr int kNet = 3;      ///< on the first of them

// openComposing() writes a tackle box with known rods into the server's player, restarts the game
// to read it and walks to the composing screen for kGainer. What the tests expect follows from
// these numbers.
class RodComposingTest : public FarmTest
{
protected:
    void SetUp() override { phone.setFirstFarm("grown"); }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    static int coins() { return gear().getCurrency(CURRENCY_FISH_COIN); }
    static const TsuriRod& gainer() { return *gear().getRodByInstanceId(kGainer); }
    static std::size_t rods() { return gear().getRodItems().size(); }
    static TsuriRodComposeUI& screen() { return *StageTsuri::g_stageTsuri->shown<TsuriRodComposeUI>(); }

    /// The player has so many old rods beside the one that is to gain.
    void openComposing(int oldRods, int fishCoins = 1000, int gems = 50, int level = 1)
    {
        enterFarm();
        changePlayer([=](Json::Value& player) {
            Json::Value& fisher = player["tsuri"];
            // Three fixed rods come first, so kGainer sits at index 1 and the old rods begin at
            // index 3; tests that reach into the list count on that order.
            fisher["rods"] = parsed(R"([{"instance_id": 1, "rod_id": 10001, "level": 3},
                {"instance_id": 2, "rod_id": 10004, "level": 1},
                {"instance_id": 3, "rod_id": 11401, "level": 4, "is_equipped": true}])");
            fisher["rods"][1]["level"] = level;
            for (int i = 0; i < oldRods; ++i) {
                Json::Value old = parsed(R"({"rod_id": 11201})");
                old["instance_id"] = kFirstOld + i;
                // Levels run from 5 to 14 and then begin again. With up to ten old rods a level
                // names just one of them, which is how the taps choose.
                old["level"] = 5 + i % 10;
                fisher["rods"].append(old);
            }
            fisher["accessories"] = parsed(R"([{"client_action_id": 3, "accessory_id": 107, "slot_no": 1}])");
            // The net hangs on the first old rod, or on the gainer if there is none, so it does
            // not point at a rod that is not in the list.
            fisher["accessories"][0]["equip_rod_instance_id"] = oldRods > 0 ? kFirstOld : kGainer;
            fisher["next_client_id"] = 5;
            player["currency"]["fish_coin"] = fishCoins;
            player["currency"]["free_gem"] = gems;
            player["currency"]["paid_gem"] = 0;
        });
        restart();
        play("sail\n settle\n wait 1");
        tapAndWait("tool_box_btn");
        // The tool box writes "Lv.1", the composing screen "Lv. 5" with a space; the names are not
        // interchangeable.
        tapAndWait("Lv." + std::to_string(level));
        tapAndWait("compose_btn");
    }
    static void tapAndWait(const std::string& name)
    {
        tap(name);
        wait(0.5);
    }
    static void composeWith(const std::vector<std::string>& levels)
    {
        for (const std::string& level : levels)
            tapAndWait("Lv. " + level);
        tapAndWait("compose_btn");
        tapAndWait("yes");
    }
};

TEST_F(RodComposingTest, HeSeesBeforehandHowFarTheRodComes)
{
    openComposing(8);
    picture("compose-empty");
    tapAndWait("Lv. 5");
    EXPECT_EQ(text("price"), "50");
    EXPECT_EQ(text("sim_level"), "Lv. 2") << "11 of 25 stars";
    tapAndWait("Lv. 6");
    // 50 stars: 11 and 26 make 37, which is two levels, and the 13 left are short of the 44 for
    // the next.
    EXPECT_EQ(text("sim_level"), "Lv. 3");
    picture("compose-chosen");
    // One of the two goes back. Choosing level 5 again afterwards brings the price to 100, so it
    // was that rod which this button stood for.
    tapAndWait("materialBtn1");
    EXPECT_EQ(text("price"), "50") << "he has taken one back";
    tapAndWait("Lv. 5");
    tapAndWait("compose_btn");
    EXPECT_EQ(text("currency_value"), "100");
    picture("compose-question");
    tapAndWait("yes");
    wait(1.5);
    picture("compose-progress");
    wait(4);
    EXPECT_EQ(text("exp"), "13/44");
    // 13 at level 1 and 2 more for each of the two levels gained: 17.
    EXPECT_EQ(text("atk_after"), std::to_string(13 + 2 * 2));
    picture("compose-result");
    tapAndWait("btn_ok");

    EXPECT_EQ(gainer().level, 3);
    EXPECT_EQ(gainer().exp, 50 - 11 - 26);
    EXPECT_EQ(coins(), 900);
    // 3 fixed rods and 8 old ones, less the 2 used up: 9.
    EXPECT_EQ(rods(), 3U + 6);
    EXPECT_EQ(gear().getAccessoryByClientActionId(kNet)->equip_rod_instance_id, 0) << "it is still his";
    EXPECT_EQ(text("price"), "0");
    tapAndWait("close_compose");
    EXPECT_TRUE(shows("Lv.3")) << "the tool box knows";
    judge();
}

TEST_F(RodComposingTest, WhoHasNoOtherRodsIsToldWhereTheyComeFrom)
{
    openComposing(0);
    EXPECT_TRUE(shows("no_rods"));
    picture("compose-no-rods");
}

TEST_F(RodComposingTest, SixRodsAtMostAndNoneThatTeachesNothing)
{
    openComposing(8);
    // The screen is asked directly, as its answer tells whether a rod was taken. Rods 5 to 10 fill
    // the six places; 11 must be refused and not be left half chosen.
    for (int rod = kFirstOld; rod < kFirstOld + 6; ++rod)
        EXPECT_TRUE(screen().addToSelectedMaterial(rod));
    EXPECT_FALSE(screen().addToSelectedMaterial(kFirstOld + 6));
    EXPECT_FALSE(screen().isSelectedRod(kFirstOld + 6));
    tapAndWait("clear_btn");
    EXPECT_EQ(text("price"), "0");
    tapAndWait("compose_btn");
    EXPECT_FALSE(shows("yes")) << "there is nothing to compose";
}

TEST_F(RodComposingTest, GemsPayForTheCoinsThatHeLacks)
{
    // One rod costs 50 and he has 49, so a single gem covers the coin he lacks: coins end at 0 and
    // gems go from 50 to 49.
    openComposing(2, 49);
    composeWith({"5"});
    picture("compose-shortfall");
    tapAndWait("buy_btn");
    wait(5);
    tapAndWait("btn_ok");
    EXPECT_EQ(coins(), 0);
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), 49);
    EXPECT_EQ(gainer().level, 2);
    judge();
}

TEST_F(RodComposingTest, TheHighestLevelIsTheEndOfIt)
{
    openComposing(8, 1000, 50, 14); // 345 stars from the last level
    // 15 stars are missing to the top and one old rod gives 25, so the first is taken and a second
    // must be refused. The game is already running, so the data are fetched again before the tap.
    changePlayer([](Json::Value& player) { player["tsuri"]["rods"][1]["exp"] = 330; });
    Comm::instance()->getUserTsuri();
    settle();
    tapAndWait("Lv. 5");
    EXPECT_EQ(text("sim_level"), "Lv. 15");
    EXPECT_FALSE(screen().addToSelectedMaterial(kFirstOld + 1)) << "it can learn no more";
    tapAndWait("compose_btn");
    tapAndWait("yes");
    wait(5);
    EXPECT_EQ(text("exp"), "MAX");
    picture("compose-highest");
    tapAndWait("btn_ok");
    picture("compose-end");
    tapAndWait("ok");
    EXPECT_FALSE(shows("close_compose"));
    judge();
}

TEST_F(RodComposingTest, WhatTheServerRefusesIsTakenBack)
{
    openComposing(4);
    expectFault("processTsuriRodCompose failed");
    play("refuse tsuri_rod_compose");
    composeWith({"5", "6"});
    settle();
    wait(1);
    EXPECT_EQ(coins(), 1000);
    EXPECT_EQ(rods(), 3U + 4);
    EXPECT_EQ(gainer().level, 1);
    EXPECT_FALSE(shows("atk_after")) << "nothing has come of it";
    judge();
}

TEST_F(RodComposingTest, ItIsPaidOnceWhateverBecomesOfTheReply)
{
    openComposing(4);
    server().spoilNext({.dropped = true, .action = "tsuri_rod_compose"});
    composeWith({"5", "6"});
    enterFarm(); // the game has ended before any reply
    const Json::Value now = player();
    // The count of rods tells which way it went: 3 + 4 less 2 is 5 if the server has composed.
    // Then 100 coins must be gone and the rod be on level 3; otherwise neither may have changed.
    const bool isComposed = now["tsuri"]["rods"].size() == 3 + 2;
    EXPECT_EQ(now["currency"]["fish_coin"].asInt(), isComposed ? 900 : 1000);
    EXPECT_EQ(now["tsuri"]["rods"][1]["level"].asInt(), isComposed ? 3 : 1);
    judge();
}

TEST_F(RodComposingTest, TheSailorTellsANewcomerWhatItIsFor)
{
    openComposing(4, 1000, 50, 2);
    tapAndWait("close_compose");
    // Without this file he counts as a newcomer. The screen is opened again after the removal,
    // since the lesson comes on opening.
    FileMgr::instance()->removeFile("tutorial_rod_compose_done");
    tapAndWait("Lv.2");
    tapAndWait("compose_btn");
    wait(1);
    EXPECT_TRUE(shows("more")) << "he speaks";
    picture("compose-lesson");
}

/// The answer to an older question takes the chosen rod away while he is being asked.
TEST_F(RodComposingTest, WhatHasChangedMeanwhileIsNotPaidFor)
{
    openComposing(4);
    tapAndWait("Lv. 5");
    tapAndWait("compose_btn");
    changePlayer([](Json::Value& player) {
        Json::Value gone;
        // Index 3 is the rod of level 5 just chosen. The net is freed with it, so the server's
        // data do not hold an accessory on a rod that is gone.
        player["tsuri"]["rods"].removeIndex(3, &gone);
        player["tsuri"]["accessories"][0]["equip_rod_instance_id"] = 0;
    });
    Comm::instance()->getUserTsuri();
    settle();
    tapAndWait("yes");
    EXPECT_EQ(coins(), 1000);
    EXPECT_EQ(gainer().level, 1);
    judge();
}

TEST_F(RodComposingTest, AMonkeyComposesWhateverGoesWrong)
{
    // 40 rods at 50 coins are 2000, so 5000 coins are enough to use up all of them.
    openComposing(40, 5000, 500);
    play("troubles 7 5");
    host::Monkey::Memory memory;
    host::Monkey monkey(5, &phone, memory);
    for (int moves = 0; moves < 150; ++moves)
        ASSERT_TRUE(monkey.move()) << monkey.trail();
    EXPECT_EQ(host::judge(phone), "") << monkey.trail();
}

} // namespace
