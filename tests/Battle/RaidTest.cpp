// The raid up to the battle: its robot on the farm, and the party against it.
#include "Base/make_string.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatLobbyUI.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatObject.h"
#include "Battle/BattleCombatOpenPopupUI.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Battle/BattleCombatUI.h"
#include "Battle/BattleRules.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MsgBox.h"
#include "server/Actions.h"
#include "tests/Events/SampleEventFiles.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

namespace {

using PartySlots = std::array<int, 5>;

// Walks the player from the farm through the robot and the lobby into the battle by taps, and then
// compares what the screens, the shared managers and the server say. The helpers build on one
// another: enterLobby() needs the robot that enter() has waited for, and outlastRaid() calls both
// before it lets the raid run out. raid() dereferences the event manager's answer unchecked, so it
// may be called only while a raid is valid, and it answers another one as soon as the next has
// begun.
class RaidTest : public FarmTest
{
protected:
    void enter(int entries = 2, const char* events = "BATTLE_COMBAT@-5..600000")
    {
        // The phone is set up before enterFarm(), and the entries are changed only after it,
        // because changePlayer() needs a player to change. The game has loaded the old number by
        // then, so restart() is what brings the new one onto the screen.
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        changePlayer([entries](Json::Value& player) { player["event_share_data"]["10005"] = entries; });
        restart();
        untilShown("guest:robot");
        wait(2);
    }
    void enterLobby()
    {
        tap("guest:robot");
        untilShown("auto_btn");
        tap("auto_btn");
        tap("battle_btn");
        untilShown("btn_auto");
        wait(0.5);
    }
    /// The next raid begins so many seconds after the player has gone into battle. Answers the last one.
    int outlastRaid(double seconds)
    {
        // The first raid ends at 600, the very second at which the other begins. Some time has
        // already passed when the clock jumps by 600 below, so the jump always lands in the second
        // raid.
        enter(2, "BATTLE_COMBAT@-5..600,BATTLE_COMBAT@600..20000");
        enterLobby();
        tap("btn_auto");
        // Read before the clock jumps, since raid() would answer the next raid afterwards.
        const int last = raid().eventId;
        tap("btn_pick");
        wait(seconds);
        // After five seconds this tap strikes the robot, which gives the battle some damage to
        // count. After none it falls into the countdown.
        host::playing::tap({100, 150});
        play("clock +600");
        return last;
    }
    void meetNextRobot(int lastRaid)
    {
        // Both conditions are needed: a robot alone could still be the one behind the battle
        // screen.
        until("the next robot", [] { return robot() && !shown<BattleCombatUI>(); });
        EXPECT_NE(raid().eventId, lastRaid);
        EXPECT_EQ(raid().totalDamage, 0);
        judge();
    }
    static BattleCombatEvent& raid() { return *EventMgr::instance()->getValidBattleCombatEvent(); }
    static BattleCombatResidentMgr& party() { return *BattleCombatResidentMgr::instance(); }
    static BattleCombatObject* robot() { return BattleCombatMgr::instance()->robot(); }
    PartySlots slotsOnServer()
    {
        // The first settle() comes before the question and the second before the answer is read,
        // so that partySlots holds what the server has kept and not merely what the lobby has just
        // set.
        settle();
        Comm::instance()->userEventGet(raid().eventId);
        settle();
        return raid().partySlots;
    }
};

TEST_F(RaidTest, TheRobotIsShownAndCallsOnlyWhereTheLevelAllowsTheFight)
{
    phone.setFirstFarm("rising");
    phone.setEvents("BATTLE_COMBAT@-5..600000");
    enterFarm();
    untilShown("guest:robot");
    wait(3);
    const auto calls = [] { return findTopmost(robot(), "balloon") != nullptr; };
    EXPECT_EQ(raid().getTutorialStep(), 0);
    InventoryMgr* wallet = InventoryMgr::instance();
    while (wallet->getLevel() < raid().level) {
        EXPECT_FALSE(calls()) << wallet->getLevel();
        // Adds the whole need of the present level, so each round must bring a level. If one did
        // not, the assertion below would end the test where the loop would otherwise run on for
        // ever.
        wallet->addExp(DataMgr::instance()->getNeedExp(wallet->getLevel()));
        ASSERT_TRUE(Stage::g_stage->refreshLevelByExp());
    }
    EXPECT_TRUE(calls());

    // One more elsewhere: the notices of those that he has reached here would wait for him.
    changePlayer([level = raid().level + 1](Json::Value& player) {
        player["status"]["level"] = level;
        player["tutorials"]["UNLOCK_HOUSE"]["step"] = "999";
    });
    restart();
    until("the robot is introduced", [] { return raid().getTutorialStep() > 0; });
    EXPECT_TRUE(calls());
}

TEST_F(RaidTest, ThePartyIsChosenByItselfOrOneByOne)
{
    enter();
    enterLobby();
    EXPECT_FALSE(shown<BattleCombatOpenPopupUI>());
    EXPECT_FALSE(shown<BattleCombatLobbyUI>()->getInfoNode() == Point());
    picture("raid-lobby-empty");
    tap("btn_auto");
    wait(0.3);
    picture("raid-lobby");

    const auto& attackers = party().getResidentInfos();
    // Neighbours are compared, so equal powers may stand in either order. None of the attackers
    // may be a supporter too, or one resident could be proposed for both kinds of place.
    for (std::size_t i = 1; i < attackers.size(); ++i) {
        EXPECT_GE(party().getAttackPower(attackers[i - 1].info()),
                  party().getAttackPower(attackers[i].info()));
        EXPECT_FALSE(raid().getSupportResident(attackers[i].residentId));
    }
    // Place 0 stays 0, place 1 takes the first supporter, and places 2 to 4 take the three
    // strongest attackers in falling order.
    const PartySlots best{0, party().getSupportResidentInfos().at(0).residentId, attackers.at(0).residentId,
                          attackers.at(1).residentId, attackers.at(2).residentId};
    EXPECT_EQ(slotsOnServer(), best);

    tap("item4");
    untilShown("release");
    wait(0.4);
    tap("release");
    untilGone("release");
    EXPECT_TRUE(party().isEmptySlot(4));
    EXPECT_FALSE(static_cast<JellButton*>(node("btn_pick"))->isEnabled()) << "three must attack";
    EXPECT_EQ(party().findEmptySlot(), 4);
    // best[2] still stands in place 2 here. Adding him to place 4 has to move him, which leaves a
    // 0 behind in place 2.
    party().addSlot(4, best[2]);
    EXPECT_EQ(slotsOnServer(), (PartySlots{0, best[1], 0, best[3], best[2]})) << "nobody has two places";
    judge();
}

TEST_F(RaidTest, WithoutARobotCallerNobodyFights)
{
    enter(0);
    enterLobby();
    tap("btn_auto");
    tap("btn_pick");
    wait(0.5);
    EXPECT_TRUE(shown<BattleCombatLobbyUI>());
    EXPECT_EQ(text("lbl_battle_count"), "0");
}

TEST_F(RaidTest, ABattleThatIsLeftInTheMiddleCostsAndBringsNothing)
{
    enter();
    enterLobby();
    tap("btn_auto");
    const std::string total = text("lbl_total_power");
    tap("btn_pick");
    wait(5);
    // A single tap, after the countdown, so that the robot's loss is exactly the worth of one tap
    // and can be compared with the lobby's total.
    play("tap 300 160");
    const int dealt = 24000 - shown<BattleCombatUI>()->rules().robotHp();
    EXPECT_EQ(make_string::formatNumber(dealt), total) << "a tap is worth what the lobby tells";
    settle();
    const Json::Value before = player();
    restart();
    EXPECT_EQ(player()["event_share_data"], before["event_share_data"]);
    EXPECT_EQ(raid().appearance.appearRobotHp, 24000);
    EXPECT_EQ(raid().totalDamage, 0);
}

TEST_F(RaidTest, WhenTheRaidEndsDuringABattleTheRobotGoesWithIt)
{
    enter(2, "BATTLE_COMBAT@-5..600");
    enterLobby();
    tap("btn_auto");
    tap("btn_pick");
    wait(5);
    settle();
    // The raid's window closes at 600 and no other follows, so unlike in outlastRaid() there is no
    // robot to come afterwards.
    play("clock +700");
    until("the battle is over", [] { return shown<MsgBox>() != nullptr; });
    tap("ok");
    until("the robot has left", [] { return !robot() && !shown<BattleCombatUI>(); });
    judge();
}

TEST_F(RaidTest, ABattleCountsForItsRaidAlsoWhenTheNextFollowsAtOnce)
{
    const int last = outlastRaid(5);
    const int damage = shown<BattleCombatUI>()->rules().damage();
    EXPECT_GT(damage, 0);
    untilShown("ok_btn");
    settle();
    // The damage is looked up under the id remembered from before the jump. By now the next raid
    // is the valid one, and it must start from 0, as meetNextRobot() checks.
    EXPECT_EQ(player()["raid"]["#" + std::to_string(last)]["damage"], damage);
    BattleCombatMgr::instance()->closeBattleCombatResultUI();
    meetNextRobot(last);
}

TEST_F(RaidTest, ARaidThatEndsDuringTheCountdownBeginsNoBattle)
{
    // No wait between btn_pick and the jump: the raid is over before the countdown is.
    const int last = outlastRaid(0);
    untilShown("This event has ended.");
    tap("ok");
    meetNextRobot(last);
}

TEST_F(RaidTest, TheRobotStaysWhileItsScreenIsOpenAndThenAnotherComes)
{
    enter();
    enterLobby();
    tap("btn_auto");
    const int first = raid().appearance.idx;
    // Outlasts the robot's stay, but the open lobby holds it. Only the next tap on a place tells
    // the player, and closing that message moves the appearance on by one.
    play("clock +3700");
    wait(2);
    EXPECT_TRUE(robot());
    tap("item3");
    tap("ok"); // he is told, and the screen closes
    wait(2);
    EXPECT_FALSE(shown<BattleCombatLobbyUI>());
    settle();
    EXPECT_FALSE(robot());
    EXPECT_EQ(raid().appearance.idx, first + 1);
    play("clock +400");
    until("another robot", [] { return robot() != nullptr; });
    EXPECT_EQ(robot()->m_landing, first + 1);

    play("clock +3700");
    until("it has gone", [] { return robot() == nullptr; });
    // With no robot on the farm the lobby must refuse to open and show a message instead.
    BattleCombatMgr::instance()->openBattleCombatLobbyUI();
    EXPECT_TRUE(shown<MsgBox>());
    EXPECT_FALSE(shown<BattleCombatLobbyUI>());
    tap("ok");
    judge();
}

TEST_F(RaidTest, AskedForTheNextRobotTheServerIsLeftInPeaceForAMinute)
{
    int asked = 0;
    // The replaced answer holds a tutorial step but no appearance, so the game learns of no next
    // robot and has to ask again. The counter is declared first because the handler refers to it
    // for as long as it is in place.
    const server::ReplaceActions knowsNone{
        server::each("user_event_get", "event_id_list", [&asked](const server::Call& call) {
            ++asked;
            return server::record(
                {{"event_id", call.data}, {"event_value", server::record({{"tutorial", "201"}})}});
        })};
    enter();
    play("clock +3700");
    until("it has gone", [] { return robot() == nullptr; });
    wait(30);
    // Still one question after 30 seconds and a second by 70, so the pause between them lies
    // somewhere between these bounds.
    EXPECT_EQ(asked, 1);
    wait(40);
    EXPECT_EQ(asked, 2);
}

/// With three residents of that rank and level, and a player who taps so fast.
bool beats(int robotId, const char* rank, int level, int supporter, int tapsPerSecond)
{
    const auto& raid = runSample<BattleCombatEvent>("BATTLE_COMBAT");
    const int power = raid.keyManAttackPower + 3 * raid.getResidentPower(0, rank, level, "", "");
    const int perTap = BattleRules::withSupport(power, supporter);
    BattleRules battle(
        {.tapDamage = perTap,
         .skillDamage = BattleRules::skillDamageOf(perTap, raid.skillDamageRatio, raid.skillDamageCount),
         .robotHp = raid.getRobotInfo(robotId)->hp,
         .fullCharge = raid.skillActivateCount,
         .seconds = static_cast<float>(raid.battleTime)});
    battle.start();
    // Each round is one tap and the time up to the next: at 4 taps a second, 0.25 seconds. The
    // skill is used as soon as it is ready, and strikes and ends within the round, so it costs no
    // battle time here.
    while (battle.phase() == BattleRules::Phase::Running) {
        battle.tap();
        battle.pass(1 / static_cast<float>(tapsPerSecond));
        if (battle.beginSkill()) {
            battle.strikeWithSkill();
            battle.endSkill();
        }
    }
    return battle.phase() == BattleRules::Phase::Won;
}

TEST(RaidBalance, CommonResidentsBeatTheFirstRobotAndTheLastWantsAGoodPartyAndQuickFingers)
{
    // The limits are held from both sides. Against robot 3 the same rare party loses at 4 taps a
    // second and wins at 9, so speed decides; common residents without support lose even at 9, so
    // speed alone is not enough.
    EXPECT_TRUE(beats(1, "COMMON", 1, 0, 4));
    EXPECT_FALSE(beats(2, "COMMON", 1, 0, 5));
    EXPECT_TRUE(beats(2, "RARE", 3, 0, 6));
    EXPECT_FALSE(beats(3, "COMMON", 5, 0, 9));
    EXPECT_FALSE(beats(3, "RARE", 5, 15, 4));
    EXPECT_TRUE(beats(3, "RARE", 5, 15, 9));
}

} // namespace
