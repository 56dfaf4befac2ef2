// The bingo card: what counts for it, and how its rewards are presented and claimed.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/BingoNPC.h"
#include "MiniEvents/BingoNotice.h"
#include "MiniEvents/BingoUI.h"
#include "Progress/AchieveMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "server/Events.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

// Some tests report deeds to BingoEventMgr on the client alone, others change the card on the
// server. A change made by finish() or changeCard() is followed by restart(), which brings it to
// the client, so a look at the card before that would still see the old state.
class BingoTest : public FarmTest
{
protected:
    void enter(const std::string& choice = "BINGO_MISSION")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(choice);
        enterFarm();
    }
    /// As the server has it, from the next start on.
    void finish(const std::vector<int>& missions, bool areClaimed = false)
    {
        // Sets just these two flags and leaves progress_value as it is. With areClaimed false a
        // mission is complete while its reward is still open, which is the state the popups
        // present.
        changeCard([&](Json::Value& state) {
            for (const int id : missions) {
                state["bingo"][std::to_string(id)]["is_complete"] = true;
                state["bingo"][std::to_string(id)]["is_reward"] = areClaimed;
            }
        });
    }
    void changeCard(const std::function<void(Json::Value&)>& change)
    {
        server().use([&](server::World& world) {
            // Takes the first bingo event running by the server's calendar. at(0) needs one to be
            // there, so this belongs after enter().
            change(server::eventState(world.player(EnvMgr::instance()->userId),
                                      server::Calendar(world).running("BINGO_MISSION").at(0)));
        });
    }
    static void openCard() { Stage::g_stage->openBingoUI(); }
    /// Takes so many rewards, and ends when no more is presented.
    void take(int rewards)
    {
        // The button has the same name in each popup. Without the wait for the popup to go, the
        // next round could find the old button and tap it again.
        for (int taken = 0; taken < rewards; ++taken) {
            untilShown("ok_btn");
            tap("ok_btn");
            until("the popup goes", [] { return !shown<BingoUIPopup>(); });
        }
        // Gives a surplus popup four seconds to appear, so that its absence means something.
        // take(0) consists of this check alone.
        wait(4);
        EXPECT_FALSE(shown<BingoUIPopup>());
    }
    std::ptrdiff_t sent(const char* action) { return std::ranges::count(server().actions(), action); }
    std::size_t mails() { return player()["mail"].size(); }
    static BingoEvent& card() { return *EventMgr::instance()->getValidBingoEvent(); }
    static BingoEventMgr& bingo() { return *BingoEventMgr::instance(); }
};

TEST_F(BingoTest, ADeedCountsForEveryOpenMissionOfItsKind)
{
    enter();
    const auto progress = [](int mission) { return card().conditions.at(mission - 1).progress_value; };
    // The two calls make 7 deliveries. Mission 1 stops at its goal of 3 and mission 8 at 6, while
    // mission 24 takes all 7 and is still open, so its slot check gives 0.
    bingo().setMissionCount("ORDER_DELIVER_COUNT", 2);
    bingo().setMissionCount("ORDER_DELIVER_COUNT", 5);
    EXPECT_EQ(progress(1), 3);
    EXPECT_EQ(progress(8), 6);
    EXPECT_EQ(progress(24), 7);
    EXPECT_EQ(BingoEventMgr::getSlotCheck(1), 1);
    EXPECT_EQ(BingoEventMgr::getSlotCheck(24), 0);

    untilShown("Deliver 3 orders (3/3)");
    untilShown("Deliver 6 orders (6/6)");
    EXPECT_FALSE(shows("Deliver 3 orders (3/3)")) << "one after the other";

    bingo().setMissionCount("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT", 4);
    bingo().resetMissionCount("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT");
    EXPECT_EQ(progress(19), 0);
    card().slotRewards.erase(20);
    bingo().setMissionCount("DAILY_MISSOIN_ROULETTE_COUNT", 1);
    EXPECT_EQ(progress(20), 0) << "nothing to earn there";
}

/// The game has counted it already, and even the question what holds now may be refused.
TEST_F(BingoTest, WhatTheServerRefusesDoesNotCount)
{
    enter("BINGO_MISSION,LIMITED_SHOP");
    const int shop = EventMgr::instance()->getValidLimitedShopEvent()->eventId;
    const auto progress = [](const char* deed) { return card().getCondition(deed)->progress_value; };
    const std::pair<const char*, std::function<void(Comm&)>> questions[] = {
        {"user_event_all_get", [](Comm& comm) { comm.userEventAllGet(); }},
        {"user_event_get", [&](Comm& comm) { comm.userEventGet(card().eventId), comm.userEventGet(shop); }}};
    expectFault("Get failed");
    for (const auto& [question, ask] : questions) {
        // The feed is counted on the client alone, so the server still has 0. The count must fall
        // back to that although the question itself is refused, and the next round starts from 0
        // again.
        bingo().setMissionCount("GIVE_FEED_COUNT", 1);
        server().refuseNext(question);
        ask(*Comm::instance());
        settle();
        EXPECT_EQ(progress("GIVE_FEED_COUNT"), 0) << question;
    }

    // Puts a series of four on the server for the restart to load. A reset that outlived the
    // refused deletion would show as 0 instead of 4.
    changeCard([](Json::Value& state) { state["bingo"]["19"]["progress_value"] = 4; });
    restart();
    expectFault("order_delete failure.");
    play("tap object:order_truck\n wait 1\n refuse order_delete\n tap menu_delete\n settle");
    EXPECT_EQ(progress("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT"), 4) << "the series goes on";
}

TEST_F(BingoTest, PresentsWhatWaitsAndAsksForItOnce)
{
    enter();
    finish({1, 2, 3, 4, 5, 9});
    restart();
    const std::size_t before = mails();
    openCard();
    // Seven are the six missions and the one line that 1 to 5 fill. Each reward has its own popup
    // and mail, yet a single request claims all the missions and another the line.
    take(7);
    settle();
    EXPECT_EQ(sent("bingo_mission_reward"), 1);
    EXPECT_EQ(sent("bingo_line_reward"), 1);
    EXPECT_EQ(mails(), before + 7);
    EXPECT_FALSE(BingoEventMgr::isBingoCompleteCheck()) << "he would call for ever";
    tap("close_btn");
    openCard();
    take(0);
    play("tap item9\n wait 0.5");
    EXPECT_EQ(text("msg"), "Mission complete!");
    tap("item15");
    EXPECT_EQ(text("msg"), "New decorations: 1 (0/1)");
    tap("item13");
    untilShown("For the whole card");
    tap("close_btn");
    EXPECT_FALSE(shows("title_all"));
    judge();
}

TEST_F(BingoTest, TheLastLineBringsTheWholeCard)
{
    enter();
    // Missions 1 to 23 are complete and paid, 24 is complete and unpaid, and nine lines are paid
    // below. That leaves one mission, three lines and the whole card to present, hence take(1 + 3
    // + 1).
    std::vector<int> missions(23);
    std::iota(missions.begin(), missions.end(), 1);
    finish(missions, true);
    finish({24});
    changeCard([](Json::Value& state) {
        for (const char* line : {"h1", "h2", "h3", "h4", "v1", "v2", "v3", "v4", "d2"})
            state["bingo_line"][line]["is_complete"] = state["bingo_line"][line]["is_reward"] = true;
    });
    restart();
    // Content that lacks a line's cells, or names a line that has no effect, holds nothing up.
    for (BingoLineList& line : card().lines)
        if (line.line_id == "v5")
            line.mission_id_list.clear();
    const std::size_t before = mails();
    openCard();
    take(1 + 3 + 1);
    settle();
    EXPECT_EQ(mails(), before + 5);
    EXPECT_TRUE(BingoEventMgr::isBingoAllComplete());
    tap("item3");
    EXPECT_FALSE(shows("msg")) << "there is nothing more to tell";
    tap("close_btn");
    judge();
}

TEST_F(BingoTest, AfterARefusedDeedTheCardIsAsTheServerCountsIt)
{
    enter();
    // Three deliveries fill mission 1 on the client, so the notice appears. The server was not
    // told of them, and what fetchCounts() brings must withdraw both the completion and the
    // notice.
    bingo().setMissionCount("ORDER_DELIVER_COUNT", 3);
    EXPECT_TRUE(BingoEventMgr::isBingoCompleteCheck());
    EXPECT_TRUE(shown<BingoNPC>()->hasNotice());
    AchieveMgr::instance()->fetchCounts();
    settle();
    EXPECT_FALSE(BingoEventMgr::isBingoCompleteCheck());
    EXPECT_FALSE(shown<BingoNPC>()->hasNotice());
}

TEST_F(BingoTest, AnAnswerThatComesDuringASwipeUndoesNothingOfIt)
{
    enter();
    const auto counts = [] {
        std::vector<int> all;
        for (const auto& condition : card().conditions)
            all.push_back(condition.progress_value);
        return all;
    };
    const std::vector<int> before = counts();
    play("tap object:field#1\n until harvest_icon 3\n wait 0.3\n press harvest_icon");
    // Asked before the finger moves over the field, so the answer can lack the harvest that
    // follows. It has two seconds to arrive while the finger is still down, and the counts must
    // stay as the cut left them.
    Comm::instance()->userEventGet(card().eventId);
    play("move object:field#1 0.1");
    const std::vector<int> cut = counts();
    EXPECT_NE(cut, before);
    wait(2);
    EXPECT_EQ(counts(), cut);
    play("release");
    judge();
}

/// He may have slept with a prize open. The server sends all that he had earned, and would refuse a claim.
TEST_F(BingoTest, WhatIsOpenWhenTheEventEndsComesByLetter)
{
    // The first round has nothing after the event, the second a new card from 600 on. 7200 is past
    // the end in both and within the second card's time, so slot 1 reads 0 either way, but the NPC
    // stays only in the second.
    for (const char* events : {"BINGO_MISSION@-5..600", "BINGO_MISSION@-5..600,BINGO_MISSION@600..20000"}) {
        SCOPED_TRACE(events);
        enter(events);
        finish({1, 2});
        restart();
        const std::size_t before = mails();
        openCard();
        untilShown("ok_btn");
        play("away 7200");
        untilShown("This event has ended.");
        EXPECT_FALSE(shown<BingoUI>() || shown<BingoUIPopup>());
        tap("ok");
        judge();
        EXPECT_EQ(mails(), before + 2);
        EXPECT_EQ(BingoEventMgr::getSlotCheck(1), 0);
        EXPECT_EQ(!!shown<BingoNPC>(), !!EventMgr::instance()->getValidBingoEvent());
    }
}

} // namespace
