// Daily missions, the roulette and the achievements' banner where things go otherwise than in the
// demonstration.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Events/EventBoardNotice.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Gacha/GachaEvents.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/RouletteUI.h"
#include "Mystery/MysteryBoxShowUI.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveNotice.h"
#include "Progress/DailyMissionMgr.h"
#include "Progress/DailyMissionUI.h"
#include "Toolkit/MsgBox.h"
#include "Tutorial/LabelTalk.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"
#include "tests/SampleData.h"

namespace {

using server::record;

DailyMissionMgr& missions()
{
    return *DailyMissionMgr::instance();
}

int held(CURRENCY_TYPE currency)
{
    return InventoryMgr::instance()->getCurrency(currency);
}

class MissionsTest : public FarmTest
{
protected:
    // The id of a prize on the wheel, not an amount: it pays 1000 coins, from 3,000 to 4,000 in
    // the tests below. It is also its place on the wheel, counted from 1.
    static constexpr int kThousandCoins = 5;

    // Chooses the farm before it is entered; a test may still choose another one ahead of
    // enterFarm().
    MissionsTest() { phone.setFirstFarm("keen"); }

    static void openMissions()
    {
        // Writes the id of the set of missions held at this moment, so it also fits after a new
        // day has brought another set.
        FileMgr::instance()->saveDailyMissionTag(std::to_string(missions().server_action_id));
        Stage::g_stage->openDailyMissionUI();
    }
    /// The next spin wins a thousand coins.
    void openRoulette(int points)
    {
        // The farm is entered so that there is a record to change, and restarted so that the game
        // reads the points and the prize from it.
        enterFarm();
        changePlayer([points](Json::Value& player) {
            player["currency"]["daily_mission_point"] = points;
            player["daily_missions"]["next_roulette_reward_id"] = kThousandCoins;
        });
        restart();
        openMissions();
        tap("roulette_btn");
    }
};

TEST_F(MissionsTest, EachDeedReachesItsOwnMissionsAtHomeAndOnAVisit)
{
    struct Rule
    {
        const char* type;
        const char* condition;
        int atHome;
        int onAVisit;
    };
    // Each row is a mission with the value it should have after the deeds below. A condition may
    // name several ids, split by a dot. Two missions of the same kind both rise. LEVEL_UP stands
    // at 12 after two calls, so it is not a count of the calls. Some kinds count only at home, and
    // helping with a mass order or calling on a resident only on a visit.
    const Rule rules[] = {{"MINE_GATHER_COUNT", "", 1, 1},
                          {"ITEM_GATHER_COUNT_ITEM_ID", "100001.7", 2, 2},
                          {"ITEM_GATHER_COUNT_ITEM_ID", "100002", 0, 0},
                          {"FISHING_GATHER_COUNT_ITEM_ID", "100001", 2, 2},
                          {"ITEM_GATHER_COUNT_OBJECT_TYPE", "FIELD", 1, 1},
                          {"ORDER_DELIVER_COUNT", "", 1, 1},
                          {"ORDER_DELIVER_COUNT", "", 1, 1},
                          {"ORDER_NPC_DELIVER_COUNT_NPC_ID", "3", 1, 1},
                          {"ORDER_NPC_DELIVER_COUNT_NPC_ID", "", 0, 0},
                          {"ORDER_MASS_DELIVER_COUNT", "", 1, 1},
                          {"OBJECT_MAKE_DECO", "", 1, 1},
                          {"OBJECT_MAKE_COUNT_OBJECT_TYPE", "FIELD", 1, 1},
                          {"HELP_TREE_COUNT", "", 1, 1},
                          {"ORDER_MASS_DELIVER_GET_COIN", "", 70, 70},
                          {"HELP_ORDER_MASS_COUNT", "", 0, 1},
                          {"ROADSHOP_BUY_COUNT", "", 1, 1},
                          {"ROADSHOP_REGISTER_COUNT", "", 1, 1},
                          {"MYSTERY_BOX_OPEN_COUNT_MINE", "", 1, 0},
                          {"MYSTERY_BOX_OPEN_COUNT_OTHERS", "", 0, 1},
                          {"GACHA_COUNT", "", 1, 0},
                          {"LEVEL_UP", "", 12, 12},
                          {"LAND_EXPAND_COUNT", "", 1, 0},
                          {"MASTERY_MAX_COUNT", "", 1, 0},
                          {"VISIT_RESIDENT_REWARD_POINT", "", 0, 1},
                          {"AD_DAILY_MISSION_COUNT", "", 0, 0},
                          {"AD_DAILY_MISSION_COUNT", "", 1, 1}};
    enterFarm();
    Json::Value kinds, dealt;
    // Both lists are filled from the last slot to the first, while the check below expects the
    // order of the slots, so the manager has to sort them. The goal of 99 lies above every
    // expected value, even the 70 coins, so no mission is completed on the way.
    for (int slot = std::size(rules) - 1; slot >= 0; --slot) {
        kinds.append(record({{"mission_id", slot}, {"mission_type", rules[slot].type}}));
        dealt.append(record(
            {{"slot", slot}, {"mission_id", slot}, {"condition", rules[slot].condition}, {"goal", 99}}));
    }
    const DataMgr& data = *DataMgr::instance();
    for (const bool isAtHome : {true, false}) {
        // Whether the player is at home is decided by whose farm is shown; 201 is another player.
        EnvMgr::instance()->homeUserId = isAtHome ? EnvMgr::instance()->userId : 201;
        // A manager of its own for each round, so that the counts start at zero and the one of the
        // game is left alone.
        DailyMissionMgr day;
        day.setMissionInfo(kinds);
        day.setMissionList(dealt);
        day.setMissionInfo(kinds); // the missions find their kinds again
        day.onGatherItem(data.getObject(500001), data.getItem(100001));
        day.onGatherItem(data.getObject(500050), data.getItem(100100));
        day.onMakeObject(data.getObject(500001));
        day.onMakeObject(data.getObject(510101));
        day.onNpcDelivered(3);
        // An id of 0 must not count for the mission whose condition is empty, although an empty
        // text might be read as 0.
        day.onNpcDelivered(0);
        day.onFillMassOrderBox(70);
        // Names the slot of the last row, which is why only the second of the two ad missions
        // rises.
        day.onADRewarded(std::size(rules) - 1);
        using M = DailyMissionMgr;
        // Calls the deeds that take no argument through pointers to their methods. onLevelup
        // stands there twice on purpose of the 12 expected above.
        for (const auto deed : {&M::onOrderDelivered, &M::onMassDelivered, &M::onHelpTree, &M::onBuyRoadShop,
                                &M::onRegisterRoadShop, &M::onOpenMysteryBox, &M::onGacha, &M::onLevelup,
                                &M::onLevelup, &M::onExpand, &M::onMasteryMax, &M::onVisitResident})
            (day.*deed)();
        for (int index = 0; const Rule& rule : rules)
            EXPECT_EQ(day.getMissionByIndex(index++)->value, isAtHome ? rule.atHome : rule.onAVisit)
                << rule.type << " " << rule.condition << (isAtHome ? " at home" : " on a visit");
    }
}

TEST_F(MissionsTest, TheFirstTapOnTheStandTellsOfTheMissionsAndThenShowsThem)
{
    // Takes the place of the farm chosen in the constructor, which works because none has been
    // entered yet.
    phone.setFirstFarm("grown");
    enterFarm();
    tap("object:roulette_machine");
    until("Mina speaks", [] { return shown<LabelTalk>(); });
    EXPECT_FALSE(shown<DailyMissionUI>());
    // Leads the talk on, one tap at a time, until the missions open. The limit of 8 keeps the loop
    // from running on if they never do.
    for (int taps = 0; taps < 8 && !shown<DailyMissionUI>(); ++taps) {
        Input::tap({20, 200});
        wait(1);
    }
    untilShown("mission_1");
    wait(1);
    EXPECT_FALSE(shown<LabelTalk>());
    play("tap close");
    judge();
    // The second touch opens the missions within two seconds and without the talk.
    play("tap object:roulette_machine\n until mission_1 2");
    EXPECT_FALSE(shown<LabelTalk>());
}

TEST_F(MissionsTest, AnEventRaisesWhatIsShownAndPaidButNotForAds)
{
    enterFarm();
    Json::Value events;
    json::parse(R"({"eventinfo": {"EVENT_REWARD_UP": [{"event_id": 7, "event_type": "EVENT_REWARD_UP",
        "device_type": ["ANDROID"], "end_time": 9000000000, "event_detail": [{"reward": {"bonus_percent": 75},
        "condition": {"reward_up_type": "DAILY_MISSION", "prd_type": "CURRENCY", "prd_id": 9}}]}]}})",
                events);
    // The event begins three seconds from now, so the same open window can be read before and
    // after the start.
    events["eventinfo"]["EVENT_REWARD_UP"][0]["start_time"] = EnvMgr::instance()->serverNow() + 3;
    EventMgr::instance()->initInfo(events);
    // Both rows have a child named "reward", so only the direct children of the given row are
    // searched.
    const auto rewardOf = [](const char* row) {
        for (const Ref<Node>& child : node(row)->children())
            if (child->name() == "reward")
                return dynamic_cast<Label&>(*child).text();
        return std::string();
    };
    missions().getMissionBySlot(1)->value = 5;
    openMissions();
    wait(1);
    EXPECT_EQ(rewardOf("mission_1"), "2");
    wait(4);
    // 75% on top of 2 makes 3.5, of which 3 are shown: the fraction is dropped. The mission in the
    // second row keeps its 2.
    EXPECT_EQ(rewardOf("mission_1"), "3");
    EXPECT_EQ(rewardOf("mission_2"), "2");

    expectFault("DailyMissionReward failed"); // the server has not seen the fields harvested
    play("tap claim_btn");
    // One point was there before, and the raised 3 are added at once, before the server has
    // answered. Its refusal comes after that.
    EXPECT_EQ(held(CURRENCY_DAILY_MISSION_POINT), 1 + 3);
    until("he is told", [] { return shown<MsgBox>(); });
}

TEST_F(MissionsTest, TheWheelStopsAtThePrizeAndMidnightWaitsUntilItIsTaken)
{
    openRoulette(10);
    tap("spin_btn");
    Comm::instance()->getUserCurrency(); // its answer brings what the server has paid
    // Midnight passes while the wheel is turning. The new day may be shown only after the prize
    // has been taken.
    play("clock +86400");
    untilShown("tap_hint");
    wait(1);
    const int degrees = static_cast<int>(node("wheel")->rotation()) % 360;
    // A place on the wheel takes up 40 degrees, so the fifth is reached at 360 - 160 = 200. A
    // difference of up to 18 stays below half a place and still points to the right prize.
    EXPECT_NEAR(degrees, 360 - 40 * (kThousandCoins - 1), 18);
    // A spin costs 5 of the 10 points.
    EXPECT_EQ(held(CURRENCY_DAILY_MISSION_POINT), 5);
    tap("bg");
    EXPECT_EQ(held(CURRENCY_COIN), 4000);
    until("the next day is shown", [] { return !shown<RouletteUI>() && shown<DailyMissionUI>(); });
    judge();
}

TEST_F(MissionsTest, ASpinThatIsCutShortStillPays)
{
    openRoulette(5);
    tap("spin_btn");
    settle();
    wait(1);
    // The label keeps the old amount while the wheel turns, so that it does not give the prize
    // away.
    EXPECT_EQ(text("coin"), "3,000") << "the wheel still turns";
    // Closing the window in the middle of a spin has to credit the prize at once; the label
    // follows a little later.
    shown<DailyMissionUI>()->close();
    EXPECT_EQ(held(CURRENCY_COIN), 4000);
    wait(3);
    EXPECT_EQ(text("coin"), "4,000");
    judge();
}

TEST_F(MissionsTest, ASpinThatIsRefusedOrHasNoPrizePaysNothing)
{
    openRoulette(5);
    expectFault("Invalid roulette index");
    // The wheel has nine places of 40 degrees, so 10 points to none. This is noticed before
    // anything is paid, and the 5 points are still there.
    missions().next_roulette_reward_id = 10;
    tap("spin_btn");
    EXPECT_EQ(held(CURRENCY_DAILY_MISSION_POINT), 5);

    missions().next_roulette_reward_id = kThousandCoins;
    expectFault("DailyMissionRoulettePlay failed");
    server().refuseNext("daily_mission_roulette_play");
    tap("spin_btn");
    until("he is told", [] { return shown<MsgBox>(); });
    // Gives a spin ample time to end, so that a prize window that still came after the refusal
    // would be seen.
    wait(10);
    EXPECT_FALSE(shown<RouletteRewardShowUI>());
    EXPECT_LE(held(CURRENCY_COIN), 3000);
}

TEST_F(MissionsTest, AnOfferOfPointsEndsWithTheSale)
{
    // The sale lasts for the first 600 seconds, and the clock is moved by just that much below.
    phone.setEvents("DAILY_MISSION_ROULETTE_SALE@0..600");
    openRoulette(1);
    EXPECT_EQ(text("price"), "3");
    tap("spin_btn");
    untilShown("buy_btn");
    // The price during the sale is 3 and he has 1 point, so the offer is for the 2 that are
    // lacking. With the price back at 5 it would no longer be enough, so it has to go when the
    // sale ends.
    EXPECT_EQ(text("count_gem"), "2");
    EXPECT_TRUE(shown<DailyMissionUI>() && shows("event"));
    play("clock +600");
    untilGone("buy_btn");
    EXPECT_EQ(text("price"), "5");
    untilGone("event");
}

TEST_F(MissionsTest, WithoutMissionsTheScreenClosesAndARefusedNewDayIsTold)
{
    enterFarm();
    // With an empty list there is nothing to show, and the window must not stay open.
    missions().setMissionList({});
    openMissions();
    EXPECT_FALSE(shown<DailyMissionUI>());

    for (int tries = 0; tries < 6; ++tries) // the game asks at midnight, the window when it opens
        server().refuseNext("daily_mission_get");
    play("clock +86400\n look object:roulette_machine\n until new_missions 5\n settle");
    openMissions();
    until("he is told", [] { return shown<MsgBox>(); });
    // The refused request must not leave the loading cover over the farm, or the taps below would
    // reach nothing.
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
    tap("ok");
    // The refusals are used up by now, or nearly so; a further touch asks the server again and
    // brings the new missions.
    tap("object:roulette_machine");
    untilShown("mission_1");
}

TEST_F(MissionsTest, ANewDaysMissionsComeByThemselvesAtHomeAndOnAVisit)
{
    enterFarm();
    for (const bool isVisit : {false, true}) {
        if (isVisit) {
            Comm::instance()->getUserHome(EnvMgr::kUncleId, false);
            untilShown("to_home");
        }
        // The time of the next reset moves on when the missions of a new day arrive, so a later
        // value is the sign to wait for. The list alone would not do, as the old one is not empty
        // either.
        const std::int64_t day = missions().next_reset_time;
        play("clock +86400");
        until("the new day", [=] { return missions().next_reset_time > day; });
        EXPECT_FALSE(missions().missions().empty());
    }
}

TEST_F(MissionsTest, TheBannerOfAnAchievementWaitsForThatOfAnEvent)
{
    enterFarm();
    Stage::g_stage->showEventBoardNotice("ORDER_COUNT");
    until("the event tells", [] { return shown<EventBoardNotice>(); });
    AchieveInfo* trucks = AchieveMgr::instance()->getAchieveInfo(14);
    // The second grade has index 1 in the rewards, while the notice below is given the grade
    // itself, 2.
    trucks->value = trucks->rewards[1].goal;
    Stage::g_stage->showAchieveNotice(trucks, 2);
    wait(1);
    // The banner of the event is still up after a second, so the other one waits. It comes by
    // itself once the first has gone.
    EXPECT_FALSE(shown<AchieveNotice>());
    untilShown("Keep on trucking");
    EXPECT_FALSE(shown<EventBoardNotice>());
}

TEST_F(MissionsTest, DrawsAndErrandsAreAskedForInTheServersWords)
{
    struct Request
    {
        std::function<void(Comm&)> send;
        std::string name;
        std::string data; ///< NOW stands for the time
        // By how much the achievement for draws should rise. A request with a draw is also the one
        // that covers the screen while it waits.
        int draws = 0;
        int picks = 0; ///< of the gacha that has a limit
    };
    const std::string ids = R"({"gacha_id_list":[13,4]})";
    const std::string ofEvent = R"({"event_gacha_list":[{"event_id":7,"gacha_id":13}]})";
    const std::string now = R"({"action_time":NOW})";
    // Two gachas in one request count as one draw. Without any, the data is null. A free errand
    // goes before a premium one when both are asked for. The mail id is too large for 32 bits and
    // has to arrive whole.
    const Request requests[] = {
        {[](Comm& c) {
             c.gachaPick({13, 4});
         },
         "gacha_pick", ids, 1, 1},
        {[](Comm& c) { c.gachaPick({}); }, "gacha_pick", "null", 1},
        {[](Comm& c) {
             c.gachaPickCost({13, 4});
         },
         "gacha_pick_cost", ids, 1, 1},
        {[](Comm& c) { c.gachaNonOverlapPickCost(7, {13}); }, "gacha_non_overlap_pick_cost", ofEvent, 1, 1},
        {[](Comm& c) { c.gachaNonOverlapReset(7, {13}); }, "gacha_non_overlap_reset", ofEvent},
        {[](Comm& c) { c.gachaStepUpPickCost(7, {13}); }, "gacha_step_up_pick_cost", ofEvent, 1},
        {[](Comm& c) { c.gachaDisCountCost(7, {13}); }, "gacha_discount_pick_cost", ofEvent, 1},
        {[](Comm& c) { c.gachaChoicePickCost(7, {13}, 9); }, "gacha_choice_pick_cost",
         R"({"event_gacha_list":[{"event_id":7,"gacha_id":13,"resident_id":9}]})", 1},
        {[](Comm& c) {
             // The first call has nothing to put in and must send nothing, as only one request is
             // expected for the two. Ids from 1000 on are written with a comma, so 1234 becomes
             // the key "1,234".
             c.gachaItemMix(7, 13, {}), c.gachaItemMix(7, 13, {{1, 3}, {1234, 5}});
         },
         "gacha_item_mix_pick",
         R"({"event_gacha_list":[{"event_id":7,"gacha_id":13,"input_currency_list":{"1":3,"1,234":5}}]})"},
        {[](Comm& c) { c.pickupGachaPick(5'000'000'000); }, "pickup_gacha_ticket_pick",
         R"({"mail_id":5000000000})"},
        {[](Comm& c) { c.getGachaNoticeUrl(); }, "user_gacha_notice_get", "null"},
        {[](Comm& c) { c.deliveryGet(); }, "delivery_get", "null"},
        {[](Comm& c) { c.deliveryEmploy(true, true); }, "delivery_employ_free", "null"},
        {[](Comm& c) { c.deliveryEmploy(false, true); }, "delivery_employ_premium", "null"},
        {[](Comm& c) { c.deliveryEmploy(false, false); }, "delivery_employ", "null"},
        {[](Comm& c) { c.deliverySelect(42); }, "delivery_select",
         R"({"item":{"action_time":NOW,"item_id":42}})"},
        {[](Comm& c) { c.deliveryBuy(false); }, "delivery_buy", now},
        {[](Comm& c) { c.deliveryBuy(true); }, "delivery_buy_cost", now},
        {[](Comm& c) { c.deliveryCancel(); }, "delivery_cancel", now}};

    std::string heard;
    // Stands in for the server's own action: it writes down the name and data of the call and
    // gives an empty list of results, or a failed one for a pick.
    const auto note = [&heard](const server::Call& call) {
        heard += call.name + " " + json::compact(call.data);
        Json::Value reply = record({{"result_list", Json::arrayValue}});
        if (call.name.find("pick") != std::string::npos) // a pull without an answer would end the session
            reply["result_list"].append(record({{"result", false}, {"error_code", 90004}}));
        return reply;
    };
    phone.stopServer();
    std::map<std::string, server::ReplaceActions> listening;
    // A name that comes twice, such as "gacha_pick", is registered once, as try_emplace() leaves
    // the first entry alone. The names handed over are pointers into the requests, which live
    // longer than this map.
    for (const Request& request : requests)
        listening.try_emplace(request.name,
                              std::initializer_list<server::NamedAction>{{request.name.c_str(), note}});
    phone.startServer();
    phone.setEvents("GACHA_LIMIT_COUNT");
    enterFarm();
    settle();
    AchieveMgr* achievements = AchieveMgr::instance();
    // Leaves a single achievement, with goals that are far out of reach, so that a draw changes
    // its number and nothing else.
    achievements->setAchieveInfo(listOf("list", record({{"achieveId", 1},
                                                        {"type", "GACHA_COUNT"},
                                                        {"goal1", 99},
                                                        {"goal2", 99},
                                                        {"goal3", 99}}))["list"]);
    // The references point into the lists now held by the managers, so neither list may be
    // replaced while the loop runs.
    int& draws = achievements->getAchieveInfo(1)->value;
    int& picks =
        EventMgr::instance()->records<GachaLimitEvent>(EventList::GACHA_LIMIT_COUNT).front()->pickedCount;

    // A copy, because the time is filled in below. That is done right before sending, so that the
    // seconds agree with those the game writes.
    for (Request request : requests) {
        SCOPED_TRACE(request.name);
        if (const auto at = request.data.find("NOW"); at != std::string::npos)
            request.data.replace(at, 3, std::to_string(EnvMgr::instance()->serverNow()));
        heard.clear();
        draws = picks = 0;
        // The cover of the request before may still be up and would be taken for that of this one.
        Stage::g_stage->hidePacketLoading();
        request.send(*Comm::instance());
        EXPECT_EQ(Stage::g_stage->isPacketLoadingVisible(), request.draws > 0);
        // Looked at before settle(): draws and picks are counted when the request goes out, not
        // when its answer comes. The words of the request are compared after it, once the server
        // has heard them.
        EXPECT_EQ(draws, request.draws);
        EXPECT_EQ(picks, request.picks);
        settle();
        EXPECT_EQ(heard, request.name + " " + request.data + "\n");
    }
    // Stopped while the replaced actions still exist, since they are destroyed at the end of the
    // test.
    phone.stopServer();
}

TEST_F(MissionsTest, AMysteryBoxTellsWhatItHeldAndOpensOnlyOnce)
{
    enterFarm();
    changePlayer([](Json::Value& player) {
        // The id does not fit into 32 bits, so opening the box also shows that it is not cut short
        // on the way.
        json::parse(
            R"({"server_action_id": 5000000000, "reward_list": [{"type": "ITEM", "id": 100130, "value": 2}]})",
            player["mystery_box"]);
    });
    const auto show = MysteryBoxShowUI::createFromUIFile();
    Stage::g_stage->addChild(show, 0, stageTag::kMysteryBoxShow);
    // Closing a box that is not there must pass without a message and must not disturb the opening
    // of the real one.
    Comm::instance()->mysteryBoxClose({7}); // one that has gone already
    Comm::instance()->mysteryBoxOpen({5'000'000'000});
    settle();
    const std::vector<Price>& rewards = InventoryMgr::instance()->getMysteryBoxRewards();
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards[0].value, 2);
    EXPECT_FALSE(shown<MsgBox>());

    show->removeFromParent();
    // The box was used up by the first opening, so the server refuses this one. The player gets a
    // message and the failure is written down.
    Comm::instance()->mysteryBoxOpen({5'000'000'000});
    until("he is told", [] { return shown<MsgBox>(); });
    EXPECT_NE(story().find("processMysteryBoxOpen failure."), std::string::npos);
}

TEST_F(MissionsTest, EveryGoalHasRoomOnItsBanner)
{
    enterFarm();
    const auto banner = AchieveNotice::createFromUIFile();
    auto* title = dynamic_cast<Label*>(findTopmost(banner, "title"));
    ASSERT_TRUE(title);
    int goals = 0;
    for (const char* language : {"en", "ko", "ja", "zh-tw", "th"}) {
        const Json::Value texts = sampleTexts(language);
        // Picks out the texts of the achievements by the end of their type, with one kind added
        // that is named differently.
        for (const Json::Value& text : texts["langinfo"]) {
            const std::string type = json::text(text, "type");
            if (!type.ends_with("ACHIEVE") && type != "TSURI_SPOT_QUEST")
                continue;
            title->setString(json::text(text, "name"));
            // Compares the height that the set text takes up with that of the label. A goal that
            // wraps into too many lines would run over the banner.
            EXPECT_LE(title->textArea().size.height, title->size().height) << title->text();
            ++goals;
        }
    }
    // Guards the loop itself: if the texts were missing or the types no longer matched, nothing
    // would be measured and the test would pass for no reason.
    EXPECT_GT(goals, 400);
}

} // namespace
