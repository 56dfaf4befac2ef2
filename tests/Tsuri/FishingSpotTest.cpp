// A day at a fishing spot, with the game server beside it.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "host/Angler.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "host/VisibleNodes.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

constexpr int kTrout = 1102;

// The usual path is putOnHook(), so that the catch is known beforehand, then goFishing(), a tap on
// btn_tsuri_start, fight() and closeResults(), which ends where the next cast can begin.
class FishingSpotTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    static TsuriSpot& spot() { return *StageTsuri::g_stageTsuri->getSpot(); }

    void goFishing() { play("sail 11\n settle"); }
    /// All fish that bite, for a while.
    void putOnHook(int fish)
    {
        changePlayer([fish](Json::Value& player) {
            // The old list is replaced, not added to, so no other fish comes first. Fifty are more
            // than the scripted tests cast.
            Json::Value& bites = player["tsuri"]["bites"] = Json::arrayValue;
            for (int times = 0; times < 50; ++times)
                bites.append(fish);
        });
    }
    // A failed ASSERT leaves just this helper, and the test that called it goes on.
    static void fight() { ASSERT_TRUE(host::fightFish(60)); }
    /// Through all that tells of the catch.
    static void closeResults()
    {
        // How many screens follow depends on the catch. So it taps OK where there is one and
        // otherwise waits, for at most 8 rounds of 3 seconds, until a new cast is possible.
        for (int screens = 0; screens < 8 && !shows("btn_tsuri_start"); ++screens) {
            wait(2);
            if (shows("OK"))
                tap("OK");
            wait(1);
        }
        untilShown("btn_tsuri_start");
    }
    void loseTime()
    {
        // The gauge must be there first, as it shows that the fight has begun; then nobody reels,
        // and the question for more time comes.
        untilShown("gauge_time");
        until(
            "the time is up", [] { return shows("cut_scene_msg"); }, 60);
    }
};

TEST_F(FishingSpotTest, ACatchIsBookedAtOnceAndThenTold)
{
    putOnHook(kTrout);
    goFishing();
    picture("fishing-spot");
    EXPECT_EQ(text("boss_mode_cnt"), "1 more fish") << "until the boss comes";
    const int coins = gear().getCurrency(CURRENCY_FISH_COIN);
    tap("btn_tsuri_start");
    untilShown("gauge_time");
    wait(2);
    picture("fishing-fight");
    fight();
    // Read right after the fight, before a result screen has been waited for: the reward has to be
    // in the purse already.
    EXPECT_GT(gear().getCurrency(CURRENCY_FISH_COIN), coins) << "before its screen has counted anything";
    untilShown("ok_btn");
    wait(2);
    picture("fishing-caught");
    EXPECT_EQ(text("name"), "Trout");
    EXPECT_EQ(text("tsuri_coin"), std::to_string(gear().getCurrency(CURRENCY_FISH_COIN)));
    closeResults();
    EXPECT_FALSE(shows("boss_mode_cnt")) << "there he is";
    judge();
}

TEST_F(FishingSpotTest, MoreTimeIsPaidForOrOfferedAgain)
{
    putOnHook(kTrout);
    goFishing();
    const int gems = gear().getCurrency(CURRENCY_GEM);
    tap("btn_tsuri_start");
    loseTime();
    picture("fishing-time-up");
    expectFault("processTsuriFishRetryCost failed");
    // The refusal hits one request. The first yes fails and leaves the question standing and the
    // gems whole; the second goes through and is paid once.
    play("refuse tsuri_fish_retry_cost");
    tap("yes");
    wait(3);
    EXPECT_TRUE(shows("cut_scene_msg")) << "the fight must not go on unpaid";
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems);
    tap("yes");
    wait(3);
    EXPECT_FALSE(shows("cut_scene_msg"));
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems - TsuriMgr::factors().tsuriRetryFishGem);
    loseTime();
    tap("no");
    wait(1);
    picture("fishing-got-away");
    closeResults();
    EXPECT_EQ(text("gem"), make_string::formatNumber(gear().getCurrency(CURRENCY_GEM)));
    judge();
}

TEST_F(FishingSpotTest, WhoCannotPayForMoreTimeIsAskedAgainAfterTheShop)
{
    putOnHook(kTrout);
    changePlayer(
        [](Json::Value& player) { player["currency"]["free_gem"] = player["currency"]["paid_gem"] = 0; });
    // The purse was emptied behind the client's back, so the game starts anew to learn of it
    // before the cast.
    restart();
    goFishing();
    tap("btn_tsuri_start");
    loseTime();
    tap("yes");
    wait(1);
    picture("fishing-no-gems");
    EXPECT_TRUE(shown<InsufficientDiaUI>());
    shown<InsufficientDiaUI>()->close();
    wait(1);
    EXPECT_TRUE(shows("cut_scene_msg"));
    tap("no");
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, WhomTheServerDoesNotLetInIsLedBack)
{
    expectFault("processTsuriSpotEnter failed");
    play("sail\n refuse tsuri_spot_enter");
    StageTsuri::g_stageTsuri->enterSpot(11);
    settle();
    wait(2);
    picture("fishing-not-let-in");
    tap("OK");
    EXPECT_FALSE(StageTsuri::g_stageTsuri->getSpot());
    EXPECT_TRUE(shows("to_home"));
    judge();
}

TEST_F(FishingSpotTest, ARefusedCastCostsNothing)
{
    putOnHook(kTrout);
    goFishing();
    const int baits = gear().getSelectedBait()->total_count;
    expectFault("processTsuriFishCast failed");
    play("refuse tsuri_fish_cast");
    tap("btn_tsuri_start");
    settle();
    wait(2);
    tap("OK");
    untilShown("btn_tsuri_start");
    EXPECT_EQ(gear().getSelectedBait()->total_count, baits);
    tap("btn_tsuri_start");
    fight();
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, TheFloatWaitsForALateAnswer)
{
    putOnHook(kTrout);
    goFishing();
    play("troubles 7 100 late");
    tap("btn_tsuri_start");
    wait(2);
    // While the answer is still out no fish may show, and the fight must be winnable all the same
    // once it has come.
    EXPECT_FALSE(shows("fish_node"));
    fight();
    play("troubles 7 0");
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, HeIsHomeBeforeTheServerHasHeardOfHisCatch)
{
    putOnHook(kTrout);
    goFishing();
    tap("btn_tsuri_start");
    fight();
    play("troubles 7 100 late");
    closeResults();
    // Replies are late while he leaves the spot and goes home, so the catch may still be
    // unanswered on the way. The state is judged at both ends: at home, and after sailing back.
    play("tap spot_close\n until to_home 5\n wait 2\n tap to_home\n until mail_btn 60\n troubles 7 0");
    judge();
    play("sail");
    judge();
}

TEST_F(FishingSpotTest, NewDataEndTheSessionWhateverIsOpenOrOnTheHook)
{
    // Each run opens something, then lets the next reply carry error 1602 and asks for data, which
    // must end in the upgrade message. The restart lets the next run begin from a fresh game.
    const auto isAtTheStart = [this](const char* before) {
        goFishing();
        play(before);
        server().spoilNext({.errorCode = 1602});
        Comm::instance()->getUserTsuri();
        untilShown(STR::get("SERVER_UPGRADE"));
        restart();
    };
    putOnHook(kTrout);
    isAtTheStart("tap btn_tsuri_lure\n wait 1");
    isAtTheStart("tap btn_tsuri_start\n until gauge_time 20\n wait 4");
}

TEST_F(FishingSpotTest, WhoLeavesInTheFightHasLostTheFish)
{
    putOnHook(kTrout);
    goFishing();
    const int baits = gear().getSelectedBait()->total_count;
    const int coins = gear().getCurrency(CURRENCY_FISH_COIN);
    tap("btn_tsuri_start");
    untilShown("gauge_time");
    restart();
    goFishing();
    // The bait was spent at the cast and is not given back, while the fish that was not landed
    // brings no coins.
    EXPECT_EQ(gear().getSelectedBait()->total_count, baits - 1);
    EXPECT_EQ(gear().getCurrency(CURRENCY_FISH_COIN), coins);
    judge();
}

TEST_F(FishingSpotTest, ABoostThatEndsDuringTheFightAddsNothing)
{
    putOnHook(kTrout);
    changePlayer([](Json::Value& player) { player["tsuri"]["exp"] = 0; });
    goFishing();
    StageTsuri::g_stageTsuri->startBoost(TsuriMgr::instance()->getExpBoostInfo()->boost_id);
    tap("btn_tsuri_start");
    untilShown("gauge_time");
    // The boost runs when the line goes out and is over when the fish is landed. Experience
    // started at 0, so the total must be the plain value of one trout.
    play("clock +" + std::to_string(TsuriMgr::instance()->getExpBoostInfo()->open_period));
    fight();
    EXPECT_EQ(gear().getExp(), TsuriMgr::instance()->getFishInfo(kTrout)->tsuri_exp);
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, EachOfTwoLevelsIsTold)
{
    putOnHook(kTrout);
    changePlayer([](Json::Value& player) {
        player["tsuri"]["level"] = 2;
        // Level 2 needs 28 to become 3, and 3 needs 53 to become 4, together 81. At 80 he is one
        // short, so even a single point crosses both.
        player["tsuri"]["exp"] = 28 + 53 - 1; // of which the next catch makes two levels
    });
    goFishing();
    tap("btn_tsuri_start");
    fight();
    untilShown("ok_btn");
    tap("ok_btn");
    // Other screens may come first. Their OK is tapped inside the condition, and the comma makes
    // that round false, so the waiting goes on. LEVEL 3 is asked for first so that its own OK is
    // not tapped away here.
    until("the first level is told", [] { return shows("LEVEL 3") || (shows("OK") && (tap("OK"), false)); });
    tap("OK");
    untilShown("LEVEL 4");
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, OnceTheLineIsOutNothingElseCanBeTaken)
{
    putOnHook(kTrout);
    goFishing();
    std::vector<Point> buttons;
    // The places are taken while the buttons can be seen and tapped as bare points after the cast,
    // so a button that is hidden but still takes a touch is caught as well.
    for (const char* name : {"tool_box_btn", "letter_btn", "btn_tsuri_tool", "btn_tsuri_lure", "spot_close"})
        buttons.push_back(host::findVisible(name)->area.center());
    tap("btn_tsuri_start");
    for (const Point& button : buttons)
        host::playing::tap(button);
    wait(1);
    EXPECT_FALSE(StageTsuri::g_stageTsuri->getCurUI());
    fight();
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, TheBackKeyAsksAtAnyMomentAndTheFishGoesOn)
{
    putOnHook(kTrout);
    goFishing();
    const auto stay = [this] {
        play("key back\n until no 2");
        tap("no");
        untilGone("no");
    };
    stay();
    tap("btn_tsuri_start");
    stay();
    untilShown("gauge_time");
    stay();
    fight();
    untilShown("ok_btn");
    stay();
    closeResults();
    judge();
}

TEST_F(FishingSpotTest, AMonkeyFishes)
{
    putOnHook(kTrout);
    goFishing();
    host::Monkey::Memory memory;
    host::Monkey monkey(11, &phone, memory);
    for (int moves = 0; moves < 150; ++moves)
        ASSERT_TRUE(monkey.move()) << monkey.trail();
    EXPECT_EQ(host::judge(phone), "") << monkey.trail();
}

TEST_F(FishingSpotTest, AllThatTheFishHasCarriedIsShown)
{
    putOnHook(kTrout);
    goFishing();
    tap("btn_tsuri_start");
    untilShown("gauge_time");
    // Put in after the fight has begun and before the fish is landed, so the results tell of these
    // two gifts. The accessory is awaited first, as +1, and its OK leads on to the 3 of currency
    // 12.
    spot().setDropInfo(parsed(R"([{"type": "CURRENCY", "id": 12, "value": 3},
                                       {"type": "TSURI_ACCESSORY", "id": 101, "value": 1}])"));
    fight();
    untilShown("ok_btn");
    tap("ok_btn");
    untilShown("+1");
    wait(1);
    picture("fishing-gift");
    tap("OK");
    untilShown("+3");
    closeResults();
    judge();
}

} // namespace
