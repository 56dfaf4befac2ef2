// The laboratory: who keeps it, what it takes and gives, and where its parts come from.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "MiniEvents/ComposeNPC.h"
#include "MiniEvents/ComposeUI.h"
#include "Orders/OrderMgr.h"
#include "tests/Events/SampleEventFiles.h"
#include "tests/FarmTest.h"

namespace {

class LaboratoryTest : public FarmTest
{
protected:
    void enter(const std::string& choice = "COMPOSE@0..600000")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(choice);
        enterFarm();
    }
    // Writes the four parts into the player's record on the server and restarts, so that the
    // client loads them. The keys 10001 to 10004 are read back as EVENT_SHARE_DATA_1 to 4: after
    // give(2, 1, 5, 1) and one mix, held() finds one of the first and none of the second.
    void give(int cogs, int batteries, int bulbs, int magnets)
    {
        changePlayer([&](Json::Value& player) {
            Json::Value& held = player["event_share_data"];
            held["10001"] = cogs, held["10002"] = batteries, held["10003"] = bulbs, held["10004"] = magnets;
        });
        restart();
    }
    /// As a screen of the raid does when it closes.
    void meetIda()
    {
        // This call brings Ida to the farm; until then a tap on her would find nobody. The helper
        // then goes through her story and ends with the laboratory open, so callers can tap
        // btn_compos at once.
        ComposeEventMgr::instance()->updateTutorial();
        wait(1.5);
        tap("guest:ida");
        tap("auto_btn");
        untilShown("btn_compos");
        wait(0.5);
    }
    static int held(int type)
    {
        return InventoryMgr::instance()->getEventShareData(static_cast<EVENT_SHARE_DATA_TYPE>(type));
    }
    static bool hasNotice() { return shown<ComposeNPC>()->hasNotice(); }
};

TEST_F(LaboratoryTest, MixesWhatThePlayerHasAndStaysOpenUntilTheResultIsThere)
{
    enter();
    EXPECT_FALSE(shown<ComposeNPC>()) << "she waits for the raid";
    // A mix takes one of each part. The single battery therefore allows exactly one mix, and the
    // second attempt below must fail although the other parts are not all gone.
    give(2, 1, 5, 1);
    meetIda();
    EXPECT_EQ(text("item_number_3"), "x5");
    EXPECT_EQ(text("summon_counter"), "0");
    picture("laboratory");

    tap("btn_compos");
    untilShown("tap_hint");
    picture("laboratory-result");
    EXPECT_EQ(held(EVENT_SHARE_DATA_5), 1) << "booked before it is shown";
    EXPECT_EQ(held(EVENT_SHARE_DATA_2), 0);
    EXPECT_EQ(text("summon_counter"), "0");
    tap("bg");
    wait(0.3);
    // close() answers false and the window stays while the result is still flying. The counter
    // goes from 0 to 1 on arrival, although the inventory has held the result since before the
    // tap.
    EXPECT_FALSE(shown<ComposeUI>()->close()) << "the result is on its way";
    until("it has arrived", [] { return text("summon_counter") == "1"; });
    picture("laboratory-used-up");

    tap("btn_compos"); // it rests: there is no battery any more
    wait(0.5);
    // One cog was left after the first mix. It is still there, so the tap without a battery took
    // nothing.
    EXPECT_EQ(held(EVENT_SHARE_DATA_1), 1);
    tap("btn_tip");
    untilShown("msg_compose_1");
    wait(0.5);
    picture("laboratory-help");
    tap("btn_ok");
    tap("close_laboratory");
    untilGone("btn_compos");
    EXPECT_FALSE(hasNotice());
    judge();
    EXPECT_TRUE(shown<ComposeNPC>()) << "she is known now";
}

TEST_F(LaboratoryTest, CallsHimWhileHeHasAllPartsAndEndsWithTheEvent)
{
    enter("COMPOSE@-5..600");
    give(1, 1, 1, 1);
    meetIda();
    tap("close_laboratory");
    untilGone("btn_compos");
    EXPECT_TRUE(hasNotice());
    tap("guest:ida");
    untilShown("btn_compos");
    play("clock +700");
    untilShown("This event has ended.");
    tap("ok");
    wait(1);
    EXPECT_FALSE(shown<ComposeNPC>());
    EXPECT_FALSE(shown<ComposeUI>());
    judge();
}

TEST_F(LaboratoryTest, WhenTheNextEventFollowsAtOnceShePassesOnToIt)
{
    enter("COMPOSE@-5..600,COMPOSE@600..20000");
    give(1, 1, 1, 1);
    meetIda();
    // This is the very moment one event ends and the next begins. The window belongs to the old
    // event and must go, but Ida stays without another updateTutorial(), and the parts given
    // before still serve for a mix in the new event.
    play("clock +600");
    untilShown("This event has ended.");
    tap("ok");
    untilGone("btn_compos");
    tap("guest:ida"); // she tells her story again, and that goes on by itself now
    untilShown("btn_compos");
    wait(0.5);
    tap("btn_compos");
    untilShown("tap_hint");
    EXPECT_EQ(held(EVENT_SHARE_DATA_5), 1);
    judge();
}

TEST_F(LaboratoryTest, ItsWindowGoesAlsoWhenTheRankingOfTheRaidFollows)
{
    enter("COMPOSE@-5..600,BATTLE_RANKING_VIEW@600..20000");
    give(1, 1, 1, 1);
    meetIda();
    play("clock +600");
    untilShown("This event has ended.");
    tap("ok");
    untilGone("btn_compos");
    // No laboratory event runs now, yet she remains on the farm while the ranking is on view. Only
    // her window must go.
    EXPECT_TRUE(shown<ComposeNPC>());
    judge();
}

TEST_F(LaboratoryTest, AResultThatIsOnItsWayArrivesBeforeTheWindowGoes)
{
    enter("COMPOSE@-5..600");
    // Two of each leave enough for another mix after the first. The window must close all the same
    // once the event is over, but not before the tap on bg has let the finished result arrive.
    give(2, 2, 2, 2);
    meetIda();
    tap("btn_compos");
    untilShown("tap_hint");
    play("clock +600");
    untilShown("This event has ended.");
    tap("ok");
    tap("bg");
    untilGone("btn_compos");
    EXPECT_EQ(held(EVENT_SHARE_DATA_5), 1);
    judge();
}

TEST_F(LaboratoryTest, OrdersBringPartsWhileTheEventForThatRuns)
{
    enter("COMPOSE@0..600000,ORDER_REWARD@0..900");
    wait(3);
    Stage::g_stage->openOrderBoardUI();
    wait(1);
    picture("laboratory-orders");
    const auto parts = [] {
        return held(EVENT_SHARE_DATA_1) + held(EVENT_SHARE_DATA_2) + held(EVENT_SHARE_DATA_3) +
               held(EVENT_SHARE_DATA_4);
    };
    const int before = parts();
    play("tap order_ui_1\n wait 0.5\n tap menu_ship\n until order_reward 60");
    // Makes sure that a part was really promised as the last reward. Without this the test would
    // also pass for an order that brings no parts, since it expects the sum to stay the same. The
    // clock then goes past 900, the end of ORDER_REWARD, before the reward is collected; the
    // laboratory's own event runs on.
    ASSERT_EQ(OrderMgr::instance()->deliveredOrder().m_rewards.back().type, "EVENT_SHARE_DATA");
    play("clock +1000\n wait 3\n tap order_reward\n wait 1");
    EXPECT_EQ(parts(), before) << "the server gives none any more";
    judge();
}

TEST(ComposeEvent, ReadsItsListsAndAsksForTooMuchOfWhatIsNotThere)
{
    const auto& event = runSample<ComposeEvent>("COMPOSE");
    EXPECT_EQ(event.conditionLevel, 16);
    EXPECT_EQ(event.getComposeItemValue(EVENT_SHARE_DATA_4), 1);
    // For an item that is not in its list the event asks for more than a player can ever hold. A
    // plain comparison of what is held with what is needed then fails, without a special case for
    // unknown items.
    EXPECT_GT(event.getComposeItemValue(EVENT_SHARE_DATA_5), DataMgr::factors().userMaxShareData);
    EXPECT_EQ(event.getRewardItemType(), EVENT_SHARE_DATA_5);
    EXPECT_EQ(event.getComposeRewardItemValue(EVENT_SHARE_DATA_5), 1);
}

} // namespace
