// The battle on the screen, from the countdown to the boxes, and the list of who may fight.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Battle/BattleCombatCollectionUI.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Battle/BattleCombatResultPopupUI.h"
#include "Battle/BattleCombatRewardShowUI.h"
#include "Battle/BattleCombatUI.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailMgr.h"
#include "engine/Touch.h"
#include "server/Rankings.h"
#include "tests/FarmTest.h"

namespace {

// One tap takes a tenth of a second in all, with the finger down for 0.04 of it.
constexpr const char* kTap = "press 100 150\n wait 0.04\n release\n wait 0.06\n";

// Sets up a farm on the test's own server and drives the real screens by taps. Most tests call
// enter(), then beginBattle(), then one of the helpers below; rules() looks into the battle on the
// screen and may be called only while that is open.
class BattleTest : public FarmTest
{
protected:
    /// The player has two entries, and his best party stands before this robot.
    void enter(int robotHp, const std::function<void(Json::Value& raid)>& change = {},
               const std::string& choice = "BATTLE_COMBAT@-5..600000")
    {
        // The farm and the events must be chosen before the account is made and the game loads
        // them.
        phone.setFirstFarm("grown");
        phone.setEvents(choice);
        enterFarm();
        // This changes what the server keeps. The restart below makes the game load it anew; the
        // parties are set up after that, as they belong to the running game.
        changePlayer([&](Json::Value& player) {
            player["event_share_data"]["10005"] = 2;
            Json::Value& state = *player["raid"].begin();
            state["robot"]["appearRobotHp"] = robotHp;
            if (change)
                change(state);
        });
        restart();
        BattleCombatResidentMgr::instance()->setBattleResident();
        BattleCombatResidentMgr::instance()->setAutoSlotSetting();
    }
    void beginBattle()
    {
        BattleCombatMgr::instance()->openBattleCombatUI();
        // Taps during the countdown would count for nothing.
        until("the countdown is over", [] { return rules().phase() == BattleRules::Phase::Running; });
    }
    void hit(int times)
    {
        // The taps are joined into one script and played in a row, so three of them take about 0.3
        // seconds.
        std::string taps;
        for (int i = 0; i < times; ++i)
            taps += kTap;
        play(taps);
    }
    void win()
    {
        // The condition taps each time it is asked, so the test need not know how many taps this
        // party needs.
        until("it falls", [] {
            host::playing::tap({100, 150});
            return rules().phase() == BattleRules::Phase::Won;
        });
        Comm::instance()->getUserCurrency(); // its answer brings what the server has paid
        settle();
    }
    /// For a robot of 2,400 hit points.
    void expectPay()
    {
        untilShown("ok_btn");
        EXPECT_EQ(text("damage"), "2,400");
        // One robot of this grade is now counted as beaten, and one of the two entries is spent.
        // The first is read from the server's record, the second from the game.
        EXPECT_EQ((*player()["raid"].begin())["destroyed"]["D"], 1);
        EXPECT_EQ(entries(), 1);
        tap("ok_btn");
        tap("tap_hint");
        until("it has gone", [] { return !shown<BattleCombatUI>(); });
        judge();
    }
    // Points to the raid the game holds as valid, so a test must not use it once the raid is over.
    static BattleCombatEvent& raid() { return *EventMgr::instance()->getValidBattleCombatEvent(); }
    static const BattleRules& rules() { return shown<BattleCombatUI>()->rules(); }
    static int entries() { return InventoryMgr::instance()->getEventShareData(EVENT_SHARE_DATA_5); }
};

TEST_F(BattleTest, AWonBattleOpensItsBoxesAndPaysOnce)
{
    enter(2400, [](Json::Value& state) {
        // The robot brings a resident, who comes by mail. That is why the mails are counted before
        // the battle and one more is expected after it.
        state["robot"]["randomPrdType"] = "RESIDENT";
        state["robot"]["randomPrdId"] = 550018;
        state["robot"]["randomPrdValue"] = 1;
        state["destroyed"]["D"] = 9; // the tenth has a prize of its own
    });
    const int mails = MailMgr::instance()->getMailCount();
    beginBattle();
    hit(3);
    picture("battle");
    // Not win(), which would let everything settle first: the picture has to catch the moment just
    // after the fall.
    until("it falls", [] {
        host::playing::tap({100, 150});
        return rules().phase() == BattleRules::Phase::Won;
    });
    wait(1);
    picture("battle-won");
    untilShown("title_all");
    EXPECT_EQ(text("damage"), "2,400");
    EXPECT_EQ(text("count"), "10");
    wait(1);
    picture("battle-result");
    // One entry of two has gone, although the fight was followed by two more screens.
    EXPECT_EQ(entries(), 1);
    EXPECT_EQ(MailMgr::instance()->getMailCount(), mails + 1) << "the resident";

    tap("ok_btn");
    untilShown("tap_hint");
    picture("battle-boxes");
    EXPECT_TRUE(shows("icon_02"));
    tap("tap_hint");
    wait(1);
    EXPECT_FALSE(shown<BattleCombatRewardShowUI>() || shown<BattleCombatResultPopupUI>() ||
                 shown<BattleCombatUI>());
    judge();
}

TEST_F(BattleTest, DamageThatReachesAStepOfTheRankingIsAnnounced)
{
    constexpr int kShortOfAStep = 49'000;
    // The raid and the ranking start from the same damage. This robot's 2,400 points take it from
    // 49,000 to 51,400, across the step in between.
    enter(
        2400, [](Json::Value& state) { state["damage"] = kShortOfAStep; },
        "BATTLE_COMBAT@-5..600000,BATTLE_RANKING@-5..600000");
    // Points are given straight on the server, so the ranking agrees with the raid's own record
    // before the battle starts.
    server().use([](server::World& world) {
        addPoints(world.player(EnvMgr::instance()->userId), "BATTLE_RANKING", kShortOfAStep);
    });
    beginBattle();
    until("it falls", [] {
        host::playing::tap({100, 150});
        return rules().phase() == BattleRules::Phase::Won;
    });
    untilShown(STR::get("EVERY_REWARD_GET"));
    wait(0.5);
    picture("battle-ranking-step");
    untilShown("ok_btn");
    judge();
}

TEST_F(BattleTest, WhoRunsOutOfTimeKeepsTheDamageForTheNextBattle)
{
    // Without an extra prize there is nothing to pay for a lost battle, which the check for hidden
    // reward icons relies on.
    enter(24000,
          [](Json::Value& state) { state["robot"]["randomPrdId"] = state["robot"]["randomPrdValue"] = 0; });
    beginBattle();
    // Measured before the first hit, as the measure for the gauge's share later on.
    const float fullGauge = node("gauge_hp")->size().width;
    // Two thumbs: each finger that comes down is a tap, whether the other is up or not.
    Input::fingerDown(1, {100, 150});
    Input::fingerDown(2, {120, 150});
    wait(0.1);
    Input::fingerUp(1, {100, 150});
    Input::fingerUp(2, {120, 150});
    EXPECT_EQ(rules().taps(), 2);
    const int damage = rules().damage();
    // The width follows the points left: with a quarter of them gone, three quarters of the gauge
    // remain.
    EXPECT_NEAR(node("gauge_hp")->size().width, fullGauge * static_cast<float>(24000 - damage) / 24000, 0.01);
    wait(15);
    picture("battle-late");
    untilShown("title_late");
    EXPECT_FALSE(shows("reward_icon1") || shows("lbl_reward"));
    tap("ok_btn");
    wait(1);
    EXPECT_FALSE(shown<BattleCombatUI>());
    // What was dealt is not lost: if it was 600, the robot meets the next battle with 23,400
    // points.
    EXPECT_EQ(raid().appearance.appearRobotHp, 24000 - damage);
    EXPECT_EQ(raid().totalDamage, damage);
    judge();
}

TEST_F(BattleTest, TheSkillIsUsedOnceItIsChargedAndStopsTheTime)
{
    // The charge carries over from earlier battles. At 23 it is just short, so the first press of
    // the button does nothing and two taps complete it.
    enter(24000, [](Json::Value& state) { state["charge"] = 23; });
    beginBattle();
    tap("skill_use");
    EXPECT_EQ(rules().skills(), 0);
    // The full gauge is 80 wide, so the bar shows 23 parts of the full charge.
    EXPECT_NEAR(node("gauge")->size().width, 80.f * 23 / static_cast<float>(rules().fullCharge()), 0.1);
    hit(2);
    tap("skill_use");
    // Read once the skill has begun; the exact comparison below holds only if the clock does not
    // move at all until it ends.
    const float timeLeft = rules().shareOfTimeLeft();
    wait(0.6);
    picture("battle-skill");
    wait(0.95);
    picture("battle-strike");
    hit(1);
    // The tap made during the skill is not counted.
    EXPECT_EQ(rules().taps(), 2);
    EXPECT_EQ(rules().shareOfTimeLeft(), timeLeft);
    until("it goes on", [] { return rules().phase() == BattleRules::Phase::Running; });
    EXPECT_EQ(rules().skills(), 1);
    EXPECT_EQ(rules().charge(), 0);
}

TEST_F(BattleTest, WhenTheRaidEndsMeanwhileThePlayerIsTold)
{
    enter(24000, {}, "BATTLE_COMBAT@-5..600");
    beginBattle();
    // The raid is open for 600 from its start, so this jump ends it in the middle of the battle.
    play("clock +700");
    // Long enough for the battle to run out and the message to come up.
    wait(20);
    tap("ok");
    wait(1);
    EXPECT_FALSE(shown<BattleCombatUI>());
    judge();
}

TEST_F(BattleTest, WhoWinsInTheLastSecondIsPaidThoughTheRaidEndsDuringTheShow)
{
    enter(2400, {}, "BATTLE_COMBAT@-5..600");
    beginBattle();
    // The server has the win before the clock moves, so only the show is left when the raid ends.
    win();
    play("clock +700");
    expectPay();
}

TEST_F(BattleTest, WhoWinsIsPaidThoughTheRaidHasEndedDuringTheBattle)
{
    enter(2400, {}, "BATTLE_COMBAT@-5..600");
    beginBattle();
    // Here the end passes before the robot falls, though only by a little, and the win still has
    // to be paid.
    play("clock +620");
    win();
    expectPay();
}

TEST_F(BattleTest, ABattleWithoutAResultToShowClosesByItself)
{
    enter(24000);
    beginBattle();
    // Taken away in the game only, so that at the end there is no robot to show a result for. The
    // screen must not stay open then, and the entry remains spent.
    raid().robots.clear();
    until("it has gone", [] { return !shown<BattleCombatUI>(); });
    settle();
    EXPECT_EQ(entries(), 1);
}

TEST_F(BattleTest, TheListTellsWhoFightsBest)
{
    enter(24000);
    BattleCombatMgr::instance()->openBattleCombatLobbyUI();
    // The list of attackers shows their damage, the list of supporters does not. The first is
    // closed before the other opens, so that shows() cannot find the old list's labels.
    BattleCombatMgr::instance()->openBattleCombatCollectionUI(2);
    wait(1);
    picture("raid-attackers");
    EXPECT_TRUE(shows("battle_damage"));
    shown<BattleCombatCollectionUI>()->close();
    BattleCombatMgr::instance()->openBattleCombatCollectionUI(1);
    wait(1);
    picture("raid-supporters");
    EXPECT_FALSE(shows("battle_damage"));
}

// A reward whose id is 0 gets no box. Box "a" is for winning and falls away after a defeat, while
// "b", the robot's extra prize, stays; a defeat without one leaves no box at all.
TEST(BattleCombatRewardShowUI, BoxesHoldWhatTheRobotBrought)
{
    const auto letters = [](int winning, int random, bool success) {
        RobotAppearance robot;
        robot.winningReward.id = winning;
        robot.randomReward.id = random;
        std::string boxes;
        for (const auto& box : BattleCombatRewardShowUI::boxesOf(robot, success))
            boxes += box.letter;
        return boxes;
    };
    EXPECT_EQ(letters(1, 1, true), "ab");
    EXPECT_EQ(letters(0, 1, true), "b");
    EXPECT_EQ(letters(1, 0, true), "a");
    EXPECT_EQ(letters(1, 1, false), "b");
    EXPECT_EQ(letters(1, 0, false), "");
}

} // namespace
