// What the records of events work out from their fields.
#include "Battle/BattleCombatEvent.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Gacha/GachaEvents.h"
#include "GemShop/GemPackageEvents.h"
#include "MiniEvents/BingoEvent.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/MysteryEvents.h"
#include "Ranking/ContributionEvent.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"
#include "tests/EngineTest.h"
#include "tests/Events/SampleEventFiles.h"

namespace {

// Works on the records directly, without entering a farm or answering requests: a test loads a
// sample, sets the clock or the state, and reads what the record makes of it.
class EventRulesTest : public EngineTest
{
protected:
    EventRulesTest()
    {
        loadSampleData();
        startAtLevel(20);
        at(0); // the times of the samples count from their start
    }

    // Shifts the offset by the difference between the wanted time and the present one, so calls do
    // not add up. With the clock at 100, at(40) lowers the offset by 60.
    static void at(std::int64_t time)
    {
        EnvMgr::instance()->serverTimeOffset += time - EnvMgr::instance()->serverNow();
    }
    // Refers into the sample itself, so a change made through it counts only if it comes before
    // the sample is run.
    static Json::Value& detailOf(Json::Value& sample) { return sample["event"]["event_detail"][0]; }
};

// --- Packages ----------------------------------------------------------------------------------------------

TEST_F(EventRulesTest, APackageIsOfferedWithinThePlayersWindowUntilItsLimit)
{
    // The ticket differs from an ordinary package at the end of its window: it is already gone at
    // 20, while the ordinary package is still offered at that second and gone at 21.
    constexpr const char* kTicket = "SHOP_DIAMOND_TICKET_PACKAGE";
    // Each case gives the player's state and the second at which the offer is judged. The first
    // has no end_time, so neither its later start nor a count of 9 against a limit of 2 holds the
    // package back. The second fails although its state sets no window, because 40 days on the
    // event itself is over. The sixth lies inside its window but has used up both purchases.
    const struct
    {
        const char* type;
        const char* state;
        std::int64_t now;
        bool offered;
    } cases[] = {
        {"SHOP_PACKAGE", R"({"count": 9, "start_time": 10})", 5, true},
        {"SHOP_PACKAGE", "{}", 40 * kDay, false},
        {"SHOP_PACKAGE", R"({"count": 1, "start_time": 10, "end_time": 20})", 9, false},
        {"SHOP_PACKAGE", R"({"count": 1, "start_time": 10, "end_time": 20})", 20, true},
        {"SHOP_PACKAGE", R"({"count": 1, "start_time": 10, "end_time": 20})", 21, false},
        {"SHOP_PACKAGE", R"({"count": 2, "start_time": 10, "end_time": 20, "buy_time": 11})", 15, false},
        {kTicket, R"({"count": 1, "start_time": 10, "end_time": 20, "buy_time": 11})", 19, true},
        {kTicket, R"({"count": 1, "start_time": 10, "end_time": 20, "buy_time": 11})", 20, false},
        {"SHOP_PACKAGE_TARGET_GROUP", R"({"start_time": 10, "end_time": 20})", 15, false},
    };
    for (const auto& [type, state, now, offered] : cases) {
        // The times of a sample are counted from the moment it is made, so the clock has to go
        // back before the next one is loaded. Otherwise the case at 40 days would shift all that
        // follow.
        at(0);
        auto& package = runSample<GemPackageEvent>(type);
        giveState(package.eventId, parsed(state));
        at(now);
        EXPECT_EQ(package.isEnable(), offered) << type << state << now;
    }
    // The last case left the clock at 15, inside the window, and was refused only for want of this
    // group. Packages for target groups are kept in the same list as ordinary ones.
    InventoryMgr::instance()->addTargetGroupId("first_buyers");
    EXPECT_TRUE(EventMgr::instance()->records(EventList::SHOP_PACKAGE).front()->isEnable());
}

TEST_F(EventRulesTest, TargetedOffersFollowEachOtherAndTheLastOneRepeats)
{
    // The two offers cost 40 and 150 gems, counted from second 10. The first cycle ends after 7
    // days, and from there the second offer alone repeats every 3 days: shown from day 7 to 9,
    // paused until 10, shown again from 10 to 12. Day 11 is therefore halfway through a showing,
    // with one day left.
    auto& package = runSample<TargetPackageEvent>("SHOP_PACKAGE_TARGET_PRODUCT");
    // One day and three of pause, then two days and one.
    const std::tuple<std::int64_t, int, std::int64_t> cases[] = {{0, 40, kDay},
                                                                 {kDay, 0, 3 * kDay},
                                                                 {4 * kDay, 150, 2 * kDay},
                                                                 {6 * kDay + 1, 0, kDay - 1},
                                                                 {7 * kDay, 150, 2 * kDay},
                                                                 {11 * kDay, 150, kDay},
                                                                 {12 * kDay, 0, kDay}};
    for (const auto& [elapsed, gems, left] : cases) {
        at(10 + elapsed);
        package.setInheritanceData();
        // During a pause the price is 0, which is why the next check can derive the expected offer
        // from it.
        EXPECT_EQ(package.m_paidGem, gems) << elapsed;
        EXPECT_EQ(package.isEnable(), gems > 0) << elapsed;
        // Runs to the next change, be that the end of an offer or the end of a pause.
        EXPECT_EQ(package.getRemainTime(), left) << elapsed;
    }
    package.m_targetItems.back().show_day = package.m_targetItems.back().hidden_day = 0;
    // A last offer that is neither shown nor hidden for any time has a cycle of length zero, so
    // there is nothing left to repeat.
    EXPECT_FALSE(package.getEnableItem());
    // The clock still stands at 12 days and 10 seconds, and the event ends at 40 days.
    EXPECT_EQ(package.getRemainTime(), 28 * kDay - 10) << "nothing changes before the end";
}

// Step 2 may be bought twice here and the others once, so a step has to be used up before the next
// one becomes current.
TEST_F(EventRulesTest, TheCurrentStepIsTheFirstThatIsNotSoldOut)
{
    Json::Value sample = sampleEvent("SHOP_STEP_UP_PACKAGE");
    for (Json::Value& step : sample["event"]["event_detail"][0]["condition"]["package_info"])
        step["count"] = step["step"] == 2 ? 2 : 1;
    auto& package = runSample<GemPackageEventStepUp>(sample);
    // The same state arrives a second time. Purchases are set from it and not added, so the step
    // does not move on.
    giveState(package.eventId, sample["state"]);
    EXPECT_EQ(package.m_curStep, 2) << "however often the reply comes";

    // This state names only step 3, so the purchase of step 1 in the sample is forgotten. The way
    // now leads through step 1 for 30 gems and twice through step 2 for 100. Step 3 is already
    // sold, which leaves nothing after the third purchase.
    giveState(package.eventId, parsed(R"({"step": {"3": {"count": 1}}})"));
    for (const int paidGems : {30, 100, 100}) {
        ASSERT_TRUE(package.getCurrentStepInfo());
        EXPECT_EQ(package.m_paidGem, paidGems);
        package.purchasedComplete();
    }
    EXPECT_TRUE(package.isAllSoldOut());
    EXPECT_FALSE(package.getCurrentStepInfo());
}

// --- Shops -------------------------------------------------------------------------------------------------

TEST_F(EventRulesTest, TheLimitedShopTakesOnlyItsTwoCurrencies)
{
    auto& shop = runSample<LimitedShopEvent>("LIMITED_SHOP");
    // A copy, so that its price can be changed below without touching the shop. It costs 8 of the
    // rare currency, exactly what the sample's player has.
    LimitedShopEventItem gazebo = *shop.getItem(2);
    // getItem takes a position, not an id. With eight items, 8 is just past the end, and both bad
    // positions give null.
    EXPECT_FALSE(shop.getItem(8) || shop.getItem(-1));
    EXPECT_TRUE(shop.isCurrnecyState(gazebo));
    shop.addCurrency(EVENT_LIMITED_SHOP_RARE, -1);
    EXPECT_FALSE(shop.isCurrnecyState(gazebo));

    // Only the first entry changes a balance: rare goes to 50. The second names a foreign
    // currency, the third has no value and so leaves normal at 35, and the last is not an object.
    shop.setCurrency(parsed(R"([{"id": 6, "value": 50}, {"id": 2, "value": 7}, {"id": 5}, 4])"));
    EXPECT_FALSE(shop.addCurrency(EVENT_BUILDING_1, 100));
    EXPECT_EQ(shop.getCurrency(EVENT_LIMITED_SHOP_NORMAL), 35);
    EXPECT_EQ(shop.getCurrency(EVENT_LIMITED_SHOP_RARE), 50);
    // A price in gems cannot be met by the shop's own balances.
    gazebo.priceId = CURRENCY_GEM;
    EXPECT_FALSE(shop.isCurrnecyState(gazebo));
    EXPECT_EQ(linesWith("Is Not LimitedShop Currency Type"), 2);
}

// What a new state leaves out is handled differently from record to record, and these are the
// cases side by side.
TEST_F(EventRulesTest, ALaterStateReplacesWhatItNames)
{
    auto& secret = runSample<SecretShopEvent>("SECRET_SHOP");
    // The first mission was complete at 3 of 3 and is not named here. Its progress falls to 0
    // while its completion holds, and the purchase of product 41 is dropped.
    giveState(secret.eventId, parsed(R"({"mission_info": {"28": 1}})"));
    EXPECT_TRUE(secret.missions[0].isComplete() && secret.missions[0].progress == 0)
        << "complete stays complete";
    EXPECT_TRUE(secret.boughtProducts.empty());

    auto& mystery = runSample<MysteryPayObjectEvent>("MYSTERY_PAY_OBJECT");
    giveState(mystery.eventId, parsed("{}"));
    EXPECT_EQ(mystery.m_data.reward.size(), 2u) << "an empty one says nothing";
    // As soon as the state holds something it replaces the whole: one reward in place of two, the
    // lock on place 2 lifted, and nothing left on the side of the others.
    giveState(mystery.eventId, parsed(R"({"reward": {"2": {"value": 1}}})"));
    EXPECT_EQ(mystery.m_data.reward.size(), 1u);
    EXPECT_FALSE(mystery.m_data.locked[2]);
    EXPECT_TRUE(mystery.m_dataOthers.reward.empty() && mystery.m_dataOthers.freeCount == 0);

    auto& limited = runSample<LimitedShopEvent>("LIMITED_SHOP");
    // Mission 2 appears only among the claimed rewards, so its 9 is not taken over and the
    // sample's 3 stays.
    giveState(limited.eventId, parsed(R"({"mission": {"12": 0}, "mission_reward_count": {"2": 9}})"));
    EXPECT_EQ(limited.missions[1].claimedCount, 3) << "it has no progress in this state";
    EXPECT_FALSE(limited.missions[11].allClaimed || limited.missions[11].goalReached);

    // Made to look fully claimed on this side, as after a claim that the server never accepted.
    LimitedShopEventMission& refused = limited.missions[0];
    refused.claimedCount = refused.maxRepeat = 1;
    refused.allClaimed = true;
    Json::Value state;
    // Full progress without any claimed reward: the server's view wins over the local flags, and
    // the reward is waiting again.
    state["mission"][std::to_string(refused.missionId)] = refused.missionCount;
    giveState(limited.eventId, state);
    EXPECT_TRUE(refused.isRewardWaiting()) << "the server knows of no reward";
}

// Being able to pay and being allowed to buy are separate questions: product 51 stays payable
// although it now asks for product 404, which does not exist.
TEST_F(EventRulesTest, TheBuildingsShopAsksForEveryPriceAndForWhatComesFirst)
{
    Json::Value sample = sampleEvent("EVENT_BUILDING");
    Json::Value& products = detailOf(sample)["reward"]["shop_product_list"];
    products[0]["unlock_buy_list"].append("404");
    products.append(parsed(R"({"id": 60, "price_type_1": "CURRENCY", "price_id_1": 103, "price_value_1": 1,
                               "price_type_2": "LEAF", "price_id_2": 103, "price_value_2": 1})"));
    // Two prices in one currency have to be met together. Product 53 shows that there are at least
    // 50 of currency 103, enough for either 30 but not for the sum of 60.
    products.append(parsed(R"({"id": 61, "price_type_1": "CURRENCY", "price_id_1": 103, "price_value_1": 30,
                               "price_type_2": "CURRENCY", "price_id_2": 103, "price_value_2": 30})"));
    auto& event = runSample<EventBuildingEvent>(sample);
    // Product 52 is a single piece short. Product 60 fails on its second price, which is not of
    // the CURRENCY kind, and for 404 the lookup finds nothing, so the check is made without a
    // product.
    for (const auto& [id, payable] :
         {std::pair{51, true}, {52, false}, {53, true}, {60, false}, {61, false}, {404, false}})
        EXPECT_EQ(event.isCurrnecyState(event.getItemById(id)), payable) << id;
    event.addCurrency(EVENT_BUILDING_2, 1);
    EXPECT_TRUE(event.isCurrnecyState(event.getItemById(52)));

    // Product 53 has 52 in its unlock list, while no product waits for 54.
    EXPECT_TRUE(event.canPurchaseEnabled(52) && !event.canPurchaseEnabled(54));
    // Product 53 asks for 51 and 52. The first has been bought twice already, so one is left.
    EXPECT_EQ(event.isPurchaseEnabledLeftCount(event.getItemById(53)), 1);
    EXPECT_FALSE(event.isPurchaseEnabled(event.getItemById(53)));
    event.getItemById(52)->boughtCount = 1;
    EXPECT_TRUE(event.isPurchaseEnabled(event.getItemById(53)));
}

// Two events give places to the same building, one after the other, and the answer follows the
// clock.
TEST_F(EventRulesTest, PlacesForWorkersAreThoseOfTheEventThatRuns)
{
    const Json::Value first = sampleEvent("EVENT_BUILDING");
    // The second sample is made with the clock at 40 days, so its run begins when the first one
    // ends.
    at(40 * kDay);
    Json::Value second = sampleEvent("EVENT_BUILDING");
    // Both samples come from the same source, so without this they would share an id.
    second["event"]["event_id"] = 1;
    detailOf(second)["condition"]["building_resident_slot_list"] =
        parsed(R"([{"object_id": 500074, "slot_count": 5}])");
    runSamples({first, second});
    Object building;
    building.id = 500074;
    // The times are in days. The first event offers one to three places, the second has a single
    // entry of five, and after both there are none.
    for (const auto& [time, least, most] : {std::tuple{0, 1, 3}, {40, 5, 5}, {80, 0, 0}}) {
        at(time * kDay);
        EXPECT_EQ(building.getMinResidentSlotCount(), least);
        EXPECT_EQ(building.getMaxResidentSlotCount(), most);
    }
}

// --- Odd entries -------------------------------------------------------------------------------------------

TEST_F(EventRulesTest, OfSeveralDetailsTheLastCountsButStepsAddUp)
{
    // The added step 4 goes between 3 and 5, so it is found at position 1 among four steps. Of its
    // two rewards the later one counts.
    Json::Value sample = sampleEvent("GACHA_STEP_UP");
    sample["event"]["event_detail"].append(
        parsed(R"({"condition": {"gacha_id": 7, "detail_zev": "../../secret"},
        "reward": {"count_reward": {"4": [{"value": 1}, {"value": 2}]}}})"));
    auto& event = runSample<GachaStepUpEvent>(sample);
    EXPECT_EQ(event.gachaId, 7);
    // A name that leads out of its folder is refused, and the name from the first detail does not
    // come back in its place.
    EXPECT_EQ(event.detailUIFile, "");
    ASSERT_EQ(event.countRewards.size(), 4u);
    EXPECT_EQ(event.countRewards[1].reward.value, 2);

    // The bingo card keeps what it had: its 24 conditions do not grow by a 25th, and the reward of
    // place 1 stays at 100 instead of becoming 1.
    sample = sampleEvent("BINGO_MISSION");
    sample["event"]["event_detail"].append(parsed(R"({"condition": {"condition_list": [{"mission_id": 25}]},
        "reward": {"reward_list": [{"id": 1, "product": {"value": 1}}]}})"));
    auto& card = runSample<BingoEvent>(sample);
    EXPECT_EQ(card.conditions.back().mission_id, 24);
    EXPECT_EQ(card.slotRewards.at(1).value, 100);
}

TEST_F(EventRulesTest, AGoalOfAnUnknownItemHasNothingToEarn)
{
    Json::Value sample = sampleEvent("ORDER_EVERY_COUNT");
    // No item has this id. The event still gets a record, but without score rewards, and says so
    // once in the log.
    detailOf(sample)["condition"]["item_id"] = 1;
    EXPECT_TRUE(runSample<ContributionEvent>(sample).scoreRewards.empty());
    EXPECT_EQ(linesWith("non-existing item in ContributionEvent."), 1);
}

TEST_F(EventRulesTest, AStateGoesOnlyToARecordOfTheTypeThatItNames)
{
    Json::Value file;
    // A step-up event filed under the list of another type. The record is made for the list, while
    // the event itself still names its own type, so the state's count of 3 must not land in
    // pickedCount.
    Json::Value& event = file["eventinfo"]["GACHA_LIMIT_COUNT"][0] = sampleEvent("GACHA_STEP_UP")["event"];
    EventMgr::instance()->initInfo(file);
    giveState(event["event_id"].asInt(), parsed(R"({"count": 3})"));
    EXPECT_EQ(EventMgr::instance()->records<GachaLimitEvent>(EventList::GACHA_LIMIT_COUNT).at(0)->pickedCount,
              0);
}

// --- Mix items ---------------------------------------------------------------------------------------------

TEST_F(EventRulesTest, ADrawNeedsFiveMixItemsOfThreeKinds)
{
    auto* mix = GachaItemMixEventMgr::instance();
    auto& event = runSample<GachaItemMixEvent>("GACHA_ITEM_MIX"); // 1, 4, 0, 2
    EXPECT_TRUE(mix->isGachaPickStatus());
    // Takes the only item of kind 1, which leaves 0, 4, 0, 2.
    mix->usingItems({{1, 1}});
    EXPECT_FALSE(mix->isGachaPickStatus()) << "six of two kinds";
    // ORDER_B gives kind 1 back. With two of kind 2 used, the counts are 1, 2, 0, 2, which is
    // exactly five of three kinds.
    mix->addItem(GachaItemMixEventMgr::ORDER_B, 1);
    mix->usingItems({{2, 2}});
    EXPECT_TRUE(mix->isGachaPickStatus());
    mix->usingItems({{4, 1}});
    EXPECT_FALSE(mix->isGachaPickStatus()) << "four of three kinds";

    // The state sets kind 2, which is ORDER_A, to 3. The item added after it goes to kind 1 and
    // must not appear under kind 3.
    giveState(event.eventId, parsed(R"({"EVENT_MIX_GACHA_ORDER_A": 3})"));
    mix->addItem(GachaItemMixEventMgr::ORDER_B, 1);
    EXPECT_EQ(mix->getItem(3), 0);
    EXPECT_EQ(mix->getItem(2), 3);
    at(40 * kDay);
    // Once the event is over, set() finds none to work with and the items are gone as well.
    EXPECT_FALSE(mix->set());
    EXPECT_EQ(mix->getItem(2), 0);
}

// --- Welcome missions --------------------------------------------------------------------------------------

TEST_F(EventRulesTest, WelcomeMissionsAreForThoseNamedAndForTheirOwnDays)
{
    // The player was named at second 10 and has 7 days from then.
    auto& event = runSample<WelcomeMissionEvent>("WELCOME_MISSION");
    at(10 + 8 * kDay);
    EXPECT_TRUE(event.isEnable());
    // One day past the player's own days the time left is negative, yet the event still counts as
    // enabled.
    EXPECT_EQ(event.getRemainTime(), -kDay);
    // The player's days would now run until day 46, but the event ends on day 40, so its end
    // decides.
    event.target_start_time = 39 * kDay;
    EXPECT_EQ(event.getRemainTime(), 32 * kDay - 10) << "the event ends first";

    // Without user data the player is no longer one of those named. The second mission, which was
    // claimed in the sample, is open again, and the manager has no event to work on.
    EventMgr::instance()->clearUserData();
    EXPECT_FALSE(event.isEnable());
    EXPECT_FALSE(event.getMission(WelcomeMission::NEW, 1)->allClaimed);
    EXPECT_FALSE(WelcomeMissionMgr::instance()->updateMission("LOGIN_COUNT"));
    EXPECT_FALSE(WelcomeMissionMgr::instance()->isAllMissionComplete());
}

TEST_F(EventRulesTest, ADeedGoesToTheFirstWelcomeMissionThatStillWantsIt)
{
    auto* welcome = WelcomeMissionMgr::instance();
    const DataMgr* data = DataMgr::instance();
    auto& missions = runSample<WelcomeMissionEvent>("WELCOME_MISSION").missions();
    // The item is wheat each time, so it is the object that decides which mission counts the deed.
    const auto gather = [&](const char* code) {
        welcome->onGatherItem(data->getObject(code), data->getItem("wheat"));
    };

    // Of these two deeds only the field moves the third mission, from 58 to 59. The finished
    // second mission stays at 20.
    gather("cow");
    gather("field");
    EXPECT_EQ(missions[1].progress, 20) << "it is done";
    EXPECT_EQ(missions[2].progress, 59);
    // The second mission has reached its goal but is already claimed, so it does not count as
    // complete and waiting.
    EXPECT_FALSE(welcome->isMissionComplete());
    gather("field");
    EXPECT_TRUE(welcome->isMissionComplete() && missions[2].goalReached);
    // The answer is the position in the list. The id of that mission is 1009.
    EXPECT_EQ(welcome->getFirstMissionId(), 2) << "its row, whatever its id";

    // One delivery adds one, however many items it lists. The 1 is not the id of any item.
    welcome->onOrderDelivered({1, data->getItem("wheat")->id, data->getItem("bread")->id});
    EXPECT_EQ(missions[3].progress, 1);

    missions[2].missionCondition = {"POND", "TREE", "ANIMAL"};
    EXPECT_EQ(welcome->getIconPath(&missions[2]), "achieve_0003_icon.png");
    EXPECT_FALSE(welcome->isAllMissionComplete());
    // With everything claimed the set is complete, and for that very reason no single mission is
    // waiting any more.
    for (WelcomeMission& mission : missions)
        mission.allClaimed = true;
    EXPECT_TRUE(welcome->isAllMissionComplete() && !welcome->isMissionComplete());
}

// --- The raid ----------------------------------------------------------------------------------------------

TEST_F(EventRulesTest, AResidentsPowerFollowsRankLevelAndAttribute)
{
    // The result is 1 for the winning attribute, 0 for the losing one and -1 when neither wins,
    // which includes an empty attribute. A COMMON resident at level 3 has 120, so winning adds a
    // fifth for 144 and losing takes a fifth off for 96.
    auto& raid = runSample<BattleCombatEvent>("BATTLE_COMBAT");
    const std::tuple<const char*, const char*, int, int> cases[] = {
        {"ROCK", "SCISSORS", 1, 144}, {"SCISSORS", "PAPER", 1, 144}, {"PAPER", "ROCK", 1, 144},
        {"ROCK", "PAPER", 0, 96},     {"ROCK", "ROCK", -1, 120},     {"ROCK", "", -1, 120}};
    for (const auto& [resident, robot, result, power] : cases) {
        EXPECT_EQ(raid.getResultAttribute(resident, robot), result) << resident << robot;
        EXPECT_EQ(raid.getResidentPower(0, "COMMON", 3, resident, robot), power) << resident << robot;
    }
    EXPECT_EQ(raid.getResidentPower(0, "RARE", 6, "", ""), 160);
    // The rank becomes a position in the list of counts, where B stands at 3. An unknown rank
    // falls back to position 0.
    EXPECT_EQ(raid.destroyCounts[raid.getRobotRankToInt("B")], 2);
    EXPECT_EQ(raid.getRobotRankToInt("SS"), 0);

    // The robot appears at 10 and leaves at 3610. The first of these seconds belongs to its stay,
    // the last does not.
    for (const auto& [time, stands] : {std::pair{9, false}, {10, true}, {3609, true}, {3610, false}}) {
        at(time);
        EXPECT_EQ(raid.robotEnabled(), stands) << time;
    }
}

} // namespace
