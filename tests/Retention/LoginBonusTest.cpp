// From the login board to the farm, by every way that the chain can take.
#include "Base/STR.h"
#include "Data/Reward.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Growing/TreeHelpUI.h"
#include "Inventory/RewardLook.h"
#include "Map/MapLayer.h"
#include "Retention/ComebackLoginBonusShowUI.h"
#include "Retention/LoginBonusPopup.h"
#include "Retention/LoginBonusShowUI.h"
#include "Retention/LoginBonusUI.h"
#include "Retention/LoginEvent.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Durations.h"
#include "tests/FarmTest.h"

namespace {

// Follows the login board from its opening to the farm behind it. A tap on the board sends the
// claim, a drawn reward is shown in a show of its own, a popup may follow, and the opening zoom of
// the map marks the end of the chain. Tests therefore wait for that zoom to know that the player
// has arrived, and count the claims in the server's list of actions. The events have to be set
// before the farm is entered, and changes to the player's record take a restart to reach the
// board.
class LoginBonusTest : public FarmTest
{
protected:
    /// With the board open on that day of the server's count.
    void enterOnDay(int day)
    {
        phone.setEvents("LOGIN");
        enterFarm();
        // A new player has taken nothing yet, so the first entry already shows day 1.
        if (day == 1)
            return;
        // The server counts the days taken, so day 4 needs 3.
        changePlayer([day](Json::Value& player) { player["logins"]["login"]["days_taken"] = day - 1; });
        restart();
    }
    // Waits for the hint because the board ignores taps while it is still opening.
    void tapBoard()
    {
        untilShown("tap_hint");
        tap("tap_hint");
    }
    void untilZoomed()
    {
        until(
            "the opening zoom", [] { return hasZoomed(); }, 5);
    }
    static bool hasZoomed() { return Stage::g_stage->mapLayer()->m_defaultZoomDone; }
    static LoginEvent& event() { return *EventMgr::instance()->getValidLoginEvent(); }
    std::ptrdiff_t claims()
    {
        return std::ranges::count(server().actions(), "user_event_reward_check_by_type");
    }
};

TEST_F(LoginBonusTest, MarksTheDaysAndCountsDownToTheLastMidnight)
{
    enterOnDay(4);
    std::vector<std::string> marked;
    // Gathers the visible marks day by day, in the order check, today, box. On day 4 the first
    // three are checked, and the boxes of days 3 and 6 show whether or not they have been taken.
    for (int day = 1; day <= 7; ++day)
        for (const char* part : {"check", "today", "box"})
            if (NodeUtil::getNamedNode(node("item" + std::to_string(day)), part)->isVisible())
                marked.push_back(part + std::to_string(day));
    EXPECT_EQ(marked, (std::vector<std::string>{"check1", "check2", "check3", "box3", "today4", "box6"}));

    const std::time_t now = Clock::seconds();
    std::tm local{};
    localtime_r(&now, &local);
    // Four days are left on day 4 of 7, today included, less what has passed since local midnight.
    // At 18:00 that is 345,600 - 64,800 = 280,800 seconds. Adding tm_gmtoff makes the remainder
    // count from local midnight and not from that of UTC.
    const int left = 4 * kDay - static_cast<int>((now + local.tm_gmtoff) % kDay);
    EXPECT_EQ(text("remain_time"), "Time left: " + TimeUtil::toString(left));
}

TEST_F(LoginBonusTest, ClaimsOnceAndOnlyTheButtonLeadsOn)
{
    enterOnDay(1);
    // Runs the opening again so that the tap surely falls into it.
    shown<LoginBonusUI>()->player()->run("open");
    play("tap 30 30");
    ASSERT_TRUE(shown<LoginBonusUI>()) << "it was still opening";

    tapBoard();
    untilShown("price");
    // A tap beside the popup must neither close it nor let the farm begin. That is left to its
    // button.
    play("wait 1\n tap 30 30\n wait 0.5");
    EXPECT_TRUE(shown<LoginBonusPopup>());
    EXPECT_FALSE(hasZoomed());
    tap("ok");
    untilZoomed();
    judge();
    EXPECT_FALSE(shown<LoginBonusUI>());
    EXPECT_EQ(claims(), 1);
    EXPECT_EQ(player()["mail"].size(), 1u);
}

TEST_F(LoginBonusTest, ANewDaysGiftNeedsNoNewSignIn)
{
    // Starting at noon keeps the absence of 7200 seconds within the same day, while the later one
    // of 86,400 always crosses midnight.
    play("clock noon");
    enterOnDay(1);
    tapBoard();
    untilShown("price");
    tap("ok");
    untilZoomed();
    play("settle\n away 7200\n wait 5");
    EXPECT_FALSE(shown<LoginBonusUI>()) << "he has had today's";

    Stage::g_stage->presentOnTop(TreeHelpUI::createFromUIFile()); // it floats there for as long as it likes
    // The press isn't released, so the harvest is still under way when the new day's board is due.
    // It has to wait for the release.
    play("look object:field\n away 86400\n tap object:field\n until harvest_icon 1\n press harvest_icon\n"
         "move object:field 0.4\n wait 2");
    EXPECT_FALSE(shown<LoginBonusUI>()) << "he has the sickle in his hand";
    play("release");
    tapBoard();
    untilShown("price");
}

TEST_F(LoginBonusTest, ADrawnRewardIsShownBeforeItsPopup)
{
    enterOnDay(3);
    tapBoard();
    until("the show", [] { return shown<LoginBonusShowUI>() != nullptr; });
    // Comes before the box has opened, so it must not end the show. The same tap after the hint
    // does, and leads to the popup.
    play("tap 30 30");
    settle();
    ASSERT_TRUE(shown<LoginBonusShowUI>()) << "the box was still shut";
    untilShown("tap_hint");
    EXPECT_EQ(text("count"), "+2");
    EXPECT_FALSE(hasZoomed());
    play("tap 30 30\n until price 2\n tap ok");
    untilZoomed();
}

TEST_F(LoginBonusTest, WhoHasComeBackHasADrawnRewardToo)
{
    phone.setFirstFarm("returning");
    phone.setEvents("COMEBACK_LOGIN_BONUS");
    enterFarm();
    // Three days taken make this the fourth, whose reward is drawn.
    changePlayer([](Json::Value& player) { player["logins"]["comeback"]["days_taken"] = 3; });
    restart();
    tapBoard();
    until("the show", [] { return shown<ComebackLoginBonusShowUI>() != nullptr; });
    wait(2);
    EXPECT_EQ(text("count"), "+4");
    EXPECT_TRUE(shows(STR::get("LOGIN_BONUS_BY_MAIL")));
    picture("comeback-drawn");
    // Here the show is the last link: the tap leads straight to the zoom, with no popup between.
    tap("tap_hint");
    untilZoomed();
    settle();
    EXPECT_EQ(text("mail_count"), std::to_string(player()["mail"].size()));
}

// Without an answer to show, the chain must not stop at the board, or the player would never reach
// his farm.
TEST_F(LoginBonusTest, ARefusedDrawLeadsToTheFarm)
{
    enterOnDay(3);
    expectFault("UserEventRewardCheckByType failed");
    play("refuse user_event_reward_check_by_type");
    tapBoard();
    untilZoomed();
    EXPECT_FALSE(shown<LoginBonusShowUI>());
    server().takeRefusals();
}

TEST_F(LoginBonusTest, EveryEndingOfTheBoardLeadsToTheFarm)
{
    // The first ending has today's gift already taken, so no claim is sent. In the second the
    // claim goes out, but the reward of day 1 is missing and there is nothing to show.
    const std::pair<void (*)(), int> endings[] = {
        {[] { event().getAlreadyToday = true; }, 0},
        {[] { event().rewards.erase(1); }, 1},
    };
    enterOnDay(1);
    for (const auto& [spoil, claimed] : endings) {
        spoil();
        tapBoard();
        untilZoomed();
        settle();
        EXPECT_EQ(claims(), claimed);
        // Brings the board back for the next ending.
        restart();
    }
}

TEST_F(LoginBonusTest, NothingOfTheChainOpensOverAnEmptiedFarm)
{
    enterOnDay(1);
    // The first round empties the farm with the board open. The second looks again after the next
    // link was asked to open on the emptied farm.
    for (int link = 0; link < 2; ++link) {
        Stage::g_stage->clear();
        EXPECT_FALSE(shown<LoginBonusShowUI>() || shown<LoginBonusPopup>());
        Stage::g_stage->openLoginBonusShowUI();
    }
}

TEST_F(LoginBonusTest, TheBoardGoesWithItsEvent)
{
    enterOnDay(1);
    untilShown("tap_hint");
    // An end equal to the start makes the event over at once, while its board is open.
    event().endTime = event().startTime;
    untilShown(STR::get("COUPON_EVENT_CLOSE"));
    EXPECT_FALSE(shown<LoginBonusUI>());
    // The zoom comes before the notice is confirmed, so the notice doesn't hold up the farm.
    untilZoomed();
    tap("ok");
    judge();
    EXPECT_EQ(claims(), 0);
}

// Pairs rewards with the texts expected for them. An unknown type or id must report its fault and
// leave both labels empty.
TEST_F(LoginBonusTest, AShowTellsOnlyWhatItKnows)
{
    enterFarm();
    const struct
    {
        Reward reward;
        std::string name, amount, fault;
    } cases[] = {
        {{.type = "CURRENCY", .id = 2, .value = 500}, STR::get(2), "+500", ""},
        {{.type = "ETC", .id = 1, .value = 30}, STR::get("EXP"), "+30", ""},
        {{.type = "OBJECT", .id = 510102, .value = 1}, STR::get(510102), "+1", ""},
        {{.type = "ETC", .id = 2, .value = 30}, "", "", "Unknown reward etc type."},
        {{.type = "ITEM", .id = 0, .value = 1}, "", "", "Unknown reward item."},
        {{.type = "ITEM", .id = 7, .value = 1}, "", "", "Unknown reward item."},
        {{.type = "PEARL", .id = 1, .value = 1}, "", "", "Unknown reward type."},
    };
    for (const auto& [reward, name, amount, fault] : cases) {
        if (!fault.empty())
            expectFault(fault);
        const auto nameLabel = make<Label>(), amountLabel = make<Label>();
        // Old text in the label shows whether an unknown reward really clears it.
        amountLabel->setString("old");
        RewardLook::of(reward).show(make<Picture>("dummy.png"), nameLabel, amountLabel);
        EXPECT_EQ(nameLabel->text(), name) << reward.type << reward.id;
        EXPECT_EQ(amountLabel->text(), amount) << reward.type << reward.id;
    }
}

} // namespace
