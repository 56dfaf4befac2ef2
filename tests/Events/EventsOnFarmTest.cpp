// Events come and go while the farm is open, with the server's calendar and its claims.
#include "Base/make_string.h"
#include "Battle/BattleRankingEvent.h"
#include "Comm/CommSend.h"
#include "Data/FileMgr.h"
#include "EventBuilding/EventBuildingShop.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Market/RoadsideShopMgr.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "Mystery/MysteryEvents.h"
#include "Ranking/RankingEvent.h"
#include "Shops/LimitedShop.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopEventMissionUI.h"
#include "Shops/SecretShopUI.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Durations.h"
#include "server/Events.h"
#include "server/Mail.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

// Fixture that runs the game's farm against a test server. A test picks the event calendar with
// enterWith, moves the shared clock with pass, and either lets the server answer itself or
// dictates a reply with answer. What the game did is then read from the server's list of actions,
// the pending timers and the screens.
class EventsOnFarmTest : public FarmTest
{
protected:
    // The farm and the calendar have to be chosen before enterFarm, since entering is what loads
    // them. A choice is a comma-separated list of event types, each with an optional "@from..to"
    // in seconds; a negative start, as in "@-5..100", means the event is already running on entry.
    void enterWith(const std::string& choice)
    {
        phone.setFirstFarm("grown");
        phone.setEvents(choice);
        enterFarm();
    }
    void pass(int seconds)
    {
        // The clock jumps in one go and settle then lets the game deal with whatever came due, so
        // two boundaries within one jump are met together. Tests that care about each boundary use
        // two calls.
        Clock::advance(seconds);
        settle();
    }
    /// Has the server answer the action with this result list.
    void answer(const char* action, const std::string& results)
    {
        Json::Value reply;
        // The reply as a whole counts as successful; a refusal is expressed inside the single
        // entries of result_list, which is the level the feature handlers look at.
        reply["error_code"] = 0;
        reply["result"][0]["name"] = action;
        reply["result"][0]["data"]["result_list"] = parsed(results);
        // The prepared reply must be in place before the action is sent, because it replaces the
        // server's next answer to that action.
        server().spoilNext({.text = json::compact(reply), .action = action});
        sendFarmAction(action);
        settle();
        server().takeRefusals(); // of what it would have answered itself
    }
    template <class Work>
    auto onServer(const Work& work)
    {
        // Finds the player by the user id the game is using now, so both sides look at the same
        // account. The plain auto return type hands the result back by value, so a reference
        // returned by the work is copied.
        return server().use(
            [&](server::World& world) { return work(world.player(EnvMgr::instance()->userId)); });
    }

    // Counts over the whole list of actions, including what entering the farm sent, so tests take
    // a value beforehand and compare the difference. The signed type lets that difference be
    // compared with plain ints.
    std::ptrdiff_t sent(const char* action) { return std::ranges::count(server().actions(), action); }
    static EventMgr& events() { return *EventMgr::instance(); }
    static int timersFor(std::string_view name) { return SimpleTimer::instance()->countPending(name); }
};

// --- Refreshers --------------------------------------------------------------------------------------------

TEST_F(EventsOnFarmTest, AMonthOnTheOpenFarmLeavesOneTimerPerRefresher)
{
    // Pairs an event type, used to build the calendar, with the name of the timer its refresher
    // waits on, used to count what is pending. A new refresher needs both to be covered here.
    const std::pair<const char*, const char*> refreshers[] = {
        {"ORDER_COUNT", "refreshBillboardEvent"},
        {"ORDER_EVERY_COUNT", "refreshContributionEvent"},
        {"BINGO_MISSION", "refreshBingoEvent"},
        {"GACHA_ITEM_MIX", "refreshGachaItemMixEvent"},
        {"SECRET_SHOP", "refreshSecretShopEvent"},
        {"LIMITED_SHOP", "refreshLimitedShopEvent"},
        {"EVENT_BUILDING", "refreshEventBuildingEvent"},
        {"SHOP_PACKAGE_TARGET_PRODUCT", "refreshTargetPackageEvent"},
        {"USER_CURRENCY_MYSTERY_OBJECT", "refreshMysteryObjectEvent"},
        {"MYSTERY_PAY_OBJECT", "refreshMysteryPayObjectEvent"},
        {"USER_CURRENCY_PUZZLE", "refreshPuzzleEvent"},
        {"USER_CURRENCY_RESIDENT", "refreshResidentRewardEvent"},
        {"USER_CURRENCY_LOGIN", "refreshLoginStampEvent"},
        {"COMPOSE", "refreshComposEvent"},
        {"ORDER_REWARD", "refreshOrderRewardEvent"},
        {"WELCOME_MISSION", "refreshWelcomeMissionEvent"},
        {"ORDER_MASS_BONUS", "refreshMassOrderBonus"}};
    std::string choice;
    // Each type gets five events of three days with gaps between them. Day 33 is listed first, so
    // the calendar does not arrive in order of time. That late event also leaves something to wait
    // for after the one of days 23 to 26 has ended, which is why a timer is still expected on each
    // of the thirty days.
    for (const auto& [type, timer] : refreshers)
        for (const int day : {33, 2, 9, 16, 23})
            choice += make_string::format("%s@%ld..%ld,", type, day * kDay, (day + 3) * kDay);
    enterWith(choice);
    const int others = SimpleTimer::instance()->countPending("");
    for (int day = 0; day < 30; ++day) {
        if (day % 10 == 0) { // as after a reply that calls some of them out of turn
            // Both refreshers already have a timer pending at this point. A call that added a
            // timer without replacing the old one would make the count below 2.
            Stage::g_stage->refreshBingoEvent();
            Stage::g_stage->refreshMysteryObjectEvent(true);
        }
        // The extra minute adds up, so the checks fall behind the day boundaries and not on them:
        // after two passes the clock stands at two days and two minutes, and the event of day 2
        // has surely begun.
        pass(kDay + 60);
        for (const auto& [type, timer] : refreshers)
            ASSERT_EQ(timersFor(timer), 1) << timer << " on day " << day;
    }
    // The same count was taken before the month began, so timers that pile up over the thirty days
    // show as a larger number.
    EXPECT_LE(timersFor(""), others);

    // Two jumps, so that the last event's start and end are handled separately: the first lands on
    // day 34, inside days 33 to 36, the second on day 38, after it.
    pass(4 * kDay);
    pass(4 * kDay);
    // With no event left in the calendar a refresher must not set its timer again.
    for (const auto& [type, timer] : refreshers)
        EXPECT_EQ(timersFor(timer), 0) << timer << " has nothing to wait for";
    EXPECT_EQ(server().takeRefusals().size(), 0u);
}

TEST_F(EventsOnFarmTest, NobodySearchesTheRegistryWhileNothingHappens)
{
    // Three events run and one lies far ahead, so there is both something to show and something to
    // wait for, but no start or end falls within the frames that are measured.
    enterWith("ORDER_COUNT,PRODUCT_BONUS_UP,LIMITED_SHOP,BINGO_MISSION@9000..9999");
    wait(10);
    const auto before = events().searchCount();
    // Guards against an empty success: if the counter did not count at all, the limit below would
    // hold whatever the game did.
    ASSERT_GT(before, 0u);
    frames(600);
    // Fewer than 60 searches in 600 frames is less than one in ten frames, so a single lookup made
    // on every frame is enough to fail.
    EXPECT_LT(events().searchCount() - before, 60u);
}

TEST_F(EventsOnFarmTest, AScreenGoesWithItsEventAndSaysWhy)
{
    enterWith("SECRET_SHOP@-5..100,USER_CURRENCY_PUZZLE@-5..200,EVENT_BUILDING@-5..200");
    wait(3); // the camera shows the events first, and closes what is open
    const auto secretShop = SecretShopUI::createUIFile();
    Stage::g_stage->presentOnTop(secretShop);
    const auto puzzle = PuzzleEventUI::createFromUIFile();
    Stage::g_stage->presentOnTop(puzzle);
    const auto buildingShop = EventBuildingShop::createFromUIFile();
    Stage::g_stage->presentOnTop(buildingShop);
    const std::string notice = STR::get("COUPON_EVENT_CLOSE");
    // Uses the time that is really left, since entering and the wait above have already used up
    // some of the 100 seconds. One second before the end the screen must still stand; the two
    // seconds after that cross the end.
    pass(static_cast<int>(events().getSecretShopEventRefreshTime()) - 1);
    EXPECT_TRUE(secretShop->isOpen());
    pass(2);
    EXPECT_FALSE(secretShop->isOpen());
    tap("OK");
    // The old notice has to be gone first, or the wait for the next one would be met by this one.
    untilGone(notice);

    // The clock is now about one second past 100, so this jump ends just past 200, where the
    // puzzle and the building event end together.
    pass(100);
    untilShown(notice);
    // Exactly one of the two screens may still be open while the notice stands. The other has
    // closed without a notice of its own, and confirming the notice closes the last one.
    EXPECT_NE(puzzle->isOpen(), buildingShop->isOpen()) << "one notice tells of both";
    tap("OK");
    wait(1);
    EXPECT_FALSE(puzzle->isOpen() || buildingShop->isOpen());
}

TEST_F(EventsOnFarmTest, AScreenThatIsOpenedTooLateSaysSo)
{
    enterWith("none"); // as when the event ends while it is introduced
    // The openers are called through member pointers, which must all have the same type for the
    // list to compile, so an opener with a parameter needs a case of its own.
    for (const auto open : {&Stage::openBingoUI, &Stage::openRankingUI, &Stage::openContributionUI,
                            &Stage::openSecretShopUI, &Stage::openPuzzleEventUI, &Stage::openComposeUI}) {
        (Stage::g_stage->*open)();
        untilShown(STR::get("COUPON_EVENT_CLOSE"));
        tap("OK");
        // Waits until the button is gone, so that the next opener has to bring up its own notice
        // and cannot pass on this one.
        untilGone("OK");
    }
}

TEST_F(EventsOnFarmTest, AScreenAlsoGoesWhenTheNextEventOfItsTypeFollowsAtOnce)
{
    // The second event starts in the very second the first one ends. A check that merely asks
    // whether some limited shop event is running would find one throughout and leave the old
    // screens open.
    enterWith("LIMITED_SHOP@-5..100,LIMITED_SHOP@100..9000");
    const auto missions = LimitedShopEventMissionUI::createFromUIFile();
    Stage::g_stage->presentOnTop(missions);
    const Ref<LimitedShop> screen = LimitedShop::createFromUIFile();
    Stage::g_stage->presentOnTop(screen);
    EXPECT_TRUE(missions->isOpen() && screen->isOpen());
    // Stops short of the end, so the change happens while frames are running and the wait below
    // can catch the moment the missions close.
    pass(static_cast<int>(events().getLimitedShopEventRefreshTime()) - 2);
    until("the missions close", [&] { return !missions->isOpen(); });
    // Checked at once, without another wait, so the shop must close in the same go as the missions
    // lying under it.
    EXPECT_FALSE(screen->isOpen()) << "or he is told twice";
}

TEST_F(EventsOnFarmTest, OrdersAreFetchedAnewWhenTheirEventStartsAndWhenItEnds)
{
    enterWith("ORDER_REWARD@100..200");
    // Both baselines stay in use to the end of the test, so the later numbers are totals for the
    // start and the end of the event together.
    const auto board = sent("order_get"), visitors = sent("order_npc_get");
    pass(110);
    // The timer has already refreshed at the start of the event. The totals below cover this extra
    // call as well, so repeating the refresh during the same event must not fetch the orders
    // again.
    Stage::g_stage->refreshOrderRewardEvent();
    settle();
    EXPECT_EQ(sent("order_get") - board, 2) << "the truck asks too";
    EXPECT_EQ(sent("order_npc_get") - visitors, 1);
    // Moves from 110 to 210 seconds, past the event's end at 200. From there the board's total
    // grows from 2 to 3 and that of the visitors from 1 to 2.
    pass(100);
    Stage::g_stage->refreshOrderRewardEvent();
    settle();
    EXPECT_EQ(sent("order_get") - board, 3) << "now only the truck";
    EXPECT_EQ(sent("order_npc_get") - visitors, 2);
}

TEST_F(EventsOnFarmTest, MysteryObjectsAreAskedForWhenTheyGrowBack)
{
    enterWith("USER_CURRENCY_MYSTERY_OBJECT");
    const auto asked = sent("user_event_get");
    // Writes the time straight into the game's copy of the event, so the refresh has to come after
    // it to wait for the new moment.
    events().getValidMysteryObjectEvent()->m_data.nextRegenTime = EnvMgr::instance()->serverNow() + 50;
    Stage::g_stage->refreshMysteryObjectEvent(false);
    // At 48 of 50 seconds nothing may be asked yet. The next pass reaches 51, and the hundred
    // seconds after it show that the question is not repeated.
    pass(48);
    EXPECT_EQ(sent("user_event_get"), asked);
    pass(3);
    pass(100);
    EXPECT_EQ(sent("user_event_get"), asked + 1);
}

// --- Game and server ---------------------------------------------------------------------------------------

TEST_F(EventsOnFarmTest, AClaimIsPaidOnceAlsoWhenTheGameEndsBeforeTheReply)
{
    enterWith("ORDER_COUNT");
    // Counts the orders on the server and in the game alike, because the two keep separate counts
    // and a claim is paid only if the server agrees. The result tells whether these orders made
    // the game claim a step.
    const auto deliver = [&](int orders) {
        for (int i = 0; i < orders; ++i)
            onServer([](server::Player player) { server::countForEvents(player, "ORDER_COUNT"); });
        events().getValidOrderCountEvent()->count += orders;
        return events().getValidOrderCountEvent()->check("ORDER_COUNT");
    };
    // The sample player already owns mails, so they are subtracted and mails() gives just those
    // paid out during the test.
    const std::size_t atFirst = sampleFile("players/grown.json")["mails"].size();
    const auto mails = [&] {
        return onServer([](server::Player player) { return player.records<server::Mail>().ids().size(); }) -
               atFirst;
    };
    // The marker file exists from the moment of the claim until its reply is handled, and so
    // outlives a game that ends in between.
    const auto isMarked = [] { return FileMgr::instance()->isExist("", "UserEventRewardCheckOrderEvent"); };
    // The total goes from 2 to 3 to 4, and only the third order reaches a step, so the claims are
    // false, true and false.
    EXPECT_FALSE(deliver(2));
    EXPECT_TRUE(deliver(1) && isMarked());
    EXPECT_FALSE(deliver(1));
    settle();
    EXPECT_FALSE(isMarked());
    EXPECT_EQ(mails(), 1u);

    // Four more orders make 8 and reach the next step. The farm is entered again without settling
    // first, so the claim's reply has not been handled and the marker is what the new session has
    // to go by.
    EXPECT_TRUE(deliver(4));
    enterFarm();
    EXPECT_FALSE(isMarked() || events().getValidOrderCountEvent()->needClaim());
    EXPECT_EQ(events().getValidOrderCountEvent()->count, 8);
    // One mail for each step reached: a claim that was lost would leave 1, one that was paid again
    // on entry would give 3.
    EXPECT_EQ(mails(), 2u);
}

TEST_F(EventsOnFarmTest, InvitationsAndRaidScoresClaimEachStepOnce)
{
    enterWith("FRIEND_INVITE,BATTLE_RANKING");
    InviteEvent* invite = events().getValidInviteEvent();
    BattleRankingEvent* raid = events().getValidBattleRankingEvent();
    // check also makes the claim, so both calls have to run. They do so when the test passes: "||"
    // goes on after a false, and "&&" below goes on after a true.
    EXPECT_FALSE(invite->check() || raid->check());
    invite->count = 3;
    raid->score = 120'000;
    EXPECT_TRUE(invite->check() && raid->check());
    // The count and the score are unchanged, so the steps just claimed must not be claimed a
    // second time.
    EXPECT_FALSE(invite->check() || raid->check());
    EXPECT_EQ(raid->getNextScore(), 300'000);
    // Nothing has settled since the claims, so their markers must still be there.
    for (const char* marker : {"UserEventRewardCheckInvite", "user_event_reward_check_battle_combat_ranking"})
        EXPECT_EQ(FileMgr::instance()->loadFile(marker), "1");
    events().clearUserData();
    // The pointers fetched at the top are used again, so clearing the user data must keep the
    // event objects themselves.
    EXPECT_TRUE(invite->needClaim() && raid->needClaim());
}

TEST_F(EventsOnFarmTest, GameAndServerWorkOutTheSameProductBonus)
{
    constexpr int kBread = 100030, kWheat = 100001;
    enterWith("PRODUCT_BONUS_UP@-5..100");
    EXPECT_EQ(events().getProductEventValue("ORDER", 100, kBread), 15);
    EXPECT_EQ(events().getProductEventValue("ORDER_NPC", 7, kBread), 10);
    // The first turn compares while the event runs. The pass after it goes beyond the end at 100
    // seconds, so the second turn compares the same values without a bonus.
    for (int turn = 0; turn < 2; ++turn, pass(200))
        server().use([](server::World& world) {
            for (const std::string kind : {"ORDER", "ORDER_NPC", "ORDER_MASS"})
                for (const int item : {kBread, kWheat})
                    for (int value = 1; value <= 1000; ++value) {
                        auto shown = static_cast<int>(
                            events().getProductEventValue(kind, static_cast<float>(value), item));
                        // For ORDER_NPC the game's figure contains the price itself while the
                        // server gives just the bonus: 7 is shown as 10, so 3 is compared. A
                        // figure of 0 means no bonus and is left as it is.
                        shown -= kind == "ORDER_NPC" && shown > 0 ? value : 0;
                        // A failing ASSERT leaves just this lambda, so the first mismatch ends the
                        // comparison of its turn but not the test.
                        ASSERT_EQ(server::productBonus(world, kind, item, value), shown) << kind << value;
                    }
        });
}

// --- Replies of the features -------------------------------------------------------------------------------

/// While it lives it is the running mode, and notes the restarts that it is asked for.
class RestartWitness : public StageInterface
{
public:
    // Makes the farm the running mode again, so nothing reaches this object after its end. The
    // farm's stage must therefore outlive it.
    ~RestartWitness() override { m_instance = Stage::g_stage; }
    // Noting the text without restarting lets one session go through the whole table of refusals.
    void logAndRestart(const std::string& text, const std::string& serverText) override
    {
        restarts.push_back(text + " " + serverText);
    }

    std::vector<std::string> restarts;

    bool init() override { return true; } // the queue stays with the farm
    void onCloseUI(UILayer*) override {}
    void openGemShopUI() override {}
    // Not noted, so a feature that restarts this way leaves the list empty and fails the
    // comparison.
    void msgAndRestart(const std::string&, const std::string&) override {}
    void refreshGemShopUI(bool) override {}
    void openInsufficientDiaUI() override {}
    void refreshHUD(bool) override {}
    void refreshShop(bool) override {}
    void refreshBanner() override {}
    void shutDown() override {}
    void clear() override {}
};

TEST_F(EventsOnFarmTest, TheFirstRefusalOfAnyFeatureEndsTheSessionWithItsOwnTexts)
{
    // The second text is what the game's and the server's part give when joined by a space. Some
    // features pass on the error name and others the message, which is why the refusal below
    // carries both.
    const std::pair<const char*, const char*> cases[] = {
        {"bingo_mission_reward", "processBingoMissionReward failure. NAME"},
        {"bingo_line_reward", "processBingoMissionLineReward failure. NAME"},
        {"bingo_total_reward", "processBingoMissionTotalReward failure. NAME"},
        {"secret_shop_buy", "SecretShop Buy failure. why"},
        {"secret_shop_buy_cost", "SecretShop Cost Buy failure. why"},
        {"limited_shop_buy", "limited Cost Buy failure. why"},
        {"limited_shop_mission_reward", "processLimitedShopMissionReward failure. why"},
        {"event_building_resident_poll", "processEventBuildingResidentPoll failure. NAME"},
        {"event_building_resident_keep", "processEventBuildingResidentKeep failure. NAME"},
        {"event_building_shop_buy", "EventBuildingShop Cost Buy failure. why"},
        {"event_building_shop_notice", "processEventBuildingShopNotice failure. why"},
        {"mystery_object_reward_get", "processMysteryObjectRewardGet failure. why"},
        {"mystery_object_others_reward_get", "processMysteryObjectOthersRewardGet failure. why"},
        {"mystery_pay_object_reward_get", "processMysteryPayObjectRewardGet failure. why"},
        {"mystery_pay_object_reward_get_cost", "processMysteryPayObjectRewardGet failure. why"},
        {"mystery_pay_object_others_reward_get", "processMysteryPayObjectOthersRewardGet failure. why"},
        {"mystery_pay_object_others_reward_get_cost", "processMysteryPayObjectOthersRewardGet failure. why"},
        {"event_puzzle_open", "processEventPuzzleOpen failure. why"},
        {"user_currency_login_reward", "login stamping failure. why"},
        {"event_share_data_compose", "processEventShareDataCompose failure. why"},
        {"battle_combat_start", "processBattleCombatStart failure. why"},
        {"battle_combat_end", "processBattleCombatEnd failure. why"},
        {"battle_combat_resident_poll", "processBattleCombatResidentSet failure. why"},
        {"user_event_share_data_get", "processGetEventShareData failure. why"},
        {"welcome_mission_reward", "processWelcomeMissionReward failure. why"},
        {"roadshop_billboard_reset_cost", "processBillboardReset failure. why"},
        {"event_tutorial_done", "processEventTutorialDone failure. why"},
        {"event_tutorial_update", "processEventTutorialUpdate failure. why"},
        {"event_finish", "processEventFinish failure. why"}};
    const std::string refused = R"({"result": false, "message": "why", "error_name": "NAME"})";
    enterWith("USER_CURRENCY_MYSTERY_OBJECT,MYSTERY_PAY_OBJECT");
    settle();
    {
        const auto mode = make<RestartWitness>();
        const std::size_t before = server().actions().size();
        for (const auto& [action, restart] : cases) {
            // The refusal is followed by a success and by a second refusal. If the handler went on
            // after the first entry, either another restart would be noted or the success would
            // take effect.
            answer(action, "[" + refused + R"(, {"result": true}, {"result": false}])");
            // The exchange empties the list for the next case, and comparing the whole list also
            // catches a second restart.
            EXPECT_EQ(std::exchange(mode->restarts, {}), std::vector<std::string>{restart}) << action;
        }
        // Each answer sends its own action, so the total may grow by exactly the number of cases.
        // A fetch caused by the success in second place would make it larger.
        EXPECT_EQ(server().actions().size(), before + std::size(cases)) << "nothing follows a refusal";
    }
    EXPECT_FALSE(shows(STR::get("JEWEL_EXCHANGE_COMPLETE")) || shows(STR::get("TSURI_BUY")));

    // The witness is gone by now, so this refusal takes the farm's real path, where both texts are
    // logged once and the player sees the restart message.
    enterFarm();
    answer("bingo_line_reward", "[" + refused + "]");
    EXPECT_EQ(linesWith("CLIENT:processBingoMissionLineReward failure."), 1);
    EXPECT_EQ(linesWith("SERVER:NAME"), 1);
    EXPECT_TRUE(shows(STR::get("SERVER_UNAVAILABLE_RESTART")));
}

TEST_F(EventsOnFarmTest, WhatIsConfirmedHasTheGameFetchWhatItChanged)
{
    // Two confirmed entries are sent per case, so the number tells how the feature fetches: 2 is
    // once for each entry, 1 is once for the whole reply, and 0 is not at all.
    const std::tuple<const char*, const char*, int> cases[] = {
        {"bingo_mission_reward", "mail_get", 2},
        {"bingo_line_reward", "mail_get", 0},
        {"bingo_total_reward", "mail_get", 0},
        {"mystery_object_reward_get", "user_event_get", 1},
        {"mystery_object_others_reward_get", "user_event_get", 1},
        {"mystery_pay_object_reward_get_cost", "user_event_get", 1},
        {"mystery_pay_object_others_reward_get", "user_event_get", 1}};
    enterWith("USER_CURRENCY_MYSTERY_OBJECT,MYSTERY_PAY_OBJECT");
    settle();
    for (const auto& [action, fetch, times] : cases) {
        const auto before = sent(fetch);
        answer(action, R"([{"result": true}, {"result": true}])");
        EXPECT_EQ(sent(fetch) - before, times) << action;
    }
}

TEST_F(EventsOnFarmTest, APurchaseEndsTheWaitAlsoWhileItsMessageStandsAlready)
{
    enterWith("LIMITED_SHOP");
    for (const auto& [action, key] : {std::pair{"limited_shop_buy", "JEWEL_EXCHANGE_COMPLETE"},
                                      {"event_building_shop_buy", "TSURI_BUY"}}) {
        // The second round answers while the message of the first still stands. The wait must end
        // then too, or the player would be left behind the loading display.
        for (int twice = 0; twice < 2; ++twice) {
            Stage::g_stage->showPacketLoading();
            answer(action, R"([{"result": true}])");
            EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
        }
        untilShown(STR::get(key));
        tap("OK");
        untilGone(STR::get(key));
    }

    LimitedShopEvent* shop = events().getValidLimitedShopEvent();
    // The reward adds 4 to the rare currency and the next line adds 3, which gives the 7 checked
    // below.
    answer("limited_shop_mission_reward", R"([{"result": true, "id": 6, "value": 4}])");
    events().addEventCurrency(shop, EVENT_LIMITED_SHOP_RARE, 3, {});
    // Has to be announced before the call that reports it. The currency belongs to another event,
    // so the 3 must reach neither balance of this shop.
    expectFault("Is Not LimitedShop Currency Type");
    events().addEventCurrency(shop, EVENT_BUILDING_2, 3, {});
    EXPECT_EQ(shop->rareBalance, 7);
    EXPECT_EQ(shop->normalBalance, 0);
}

TEST_F(EventsOnFarmTest, RankingsAndAdvertsReplaceThoseOfBefore)
{
    enterWith("RANKING_ORDER_MASS,RANKING_ORDER_MASS_VIEW");
    RankingInfo* running = events().getValidRankingEvent();
    RankingInfo* result = events().getValidRankingViewEvent();
    expectFault("processRankingGet failed");
    // A refused entry and one with an unknown event id come first and must not stop the rest.
    // Event 1 then gets two entries: the second has no users, so the list of the first must be
    // emptied. The ids follow the order of the calendar, so 2 is the view event.
    answer("ranking_get", R"([{"result": false}, {"result": true, "event_id": 99},
        {"result": true, "event_id": 1, "ranking": {"users": [{"user_id": 4}, {"user_id": 5}]}},
        {"result": true, "event_id": 1, "ranking": {"my_ranking": 3, "my_score": 70, "my_near": [{"nickname": "Finn", "ranking": 2}]}},
        {"result": true, "event_id": 2, "ranking": {"my_score": 70, "users": [{"user_id": 5000000000}]}}])");
    EXPECT_TRUE(running->topList.empty());
    EXPECT_EQ(running->nearList.at(0).nickname, "Finn");
    EXPECT_EQ(running->myRank, 3);
    // The same score of 70 is sent for both events, but only the one for viewing results takes it
    // over; the running event keeps its own.
    EXPECT_EQ(running->score, 0);
    EXPECT_EQ(result->score, 70);
    // The id is larger than 32 bits can hold, so it shows that user ids are not cut short on the
    // way.
    EXPECT_EQ(result->topList.at(0).userId, 5'000'000'000);

    answer("roadshop_billboard_reset_cost",
           R"([{"result": true, "ad_item_list": [{"item_id": 1}, {"item_id": 2}]},
        {"result": true, "daily_billboard_reset_use_count": 2, "ad_item_list": [{"item_id": 3, "item_price": 40}]}])");
    const RoadsideShopMgr* market = RoadsideShopMgr::instance();
    // The first entry brought two adverts and the second one, so a single advert means the list
    // was replaced and not extended to three.
    ASSERT_EQ(market->adverts.size(), 1u);
    EXPECT_EQ(market->adverts[0].itemPrice, 40);
    EXPECT_EQ(market->billboardResetCount, 2);
    // The next refresh is due about 60 seconds after the reply; the margin of 2 allows for the
    // time that passes while it is handled.
    EXPECT_NEAR(market->refreshTime - EnvMgr::instance()->serverNow(), 60, 2);
}

} // namespace
