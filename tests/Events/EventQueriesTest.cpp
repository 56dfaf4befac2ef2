// What the registry answers: which event runs, what it adds, and when that changes.
#include "Battle/BattleCombatEvent.h"
#include "Events/BonusEvents.h"
#include "Events/OrderEvents.h"
#include "Gacha/GachaEvents.h"
#include "GemShop/GemPackageEvents.h"
#include "Retention/LoginEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "Tsuri/Core/TsuriCatchReward.h"
#include "Tsuri/Core/TsuriInfo.h"
#include "engine/Durations.h"
#include "tests/EngineTest.h"
#include "tests/SampleEvents.h"

#include <algorithm>

namespace {

// The player is at level 10 throughout, so a condition of 10 is met and one of 11 is not.
class EventQueriesTest : public EngineTest
{
protected:
    EventQueriesTest() { startAtLevel(10); }

    template <class Record>
    Record& record(int id)
    {
        // A cast to a reference throws std::bad_cast when the record has another type, so a wrong
        // Record stops the test here. The id has to be added first, because a null pointer is
        // dereferenced before the cast.
        return dynamic_cast<Record&>(*registry->getEventById(id));
    }
    /// On its own, from these details.
    template <class Record>
    static Record read(const std::string& details)
    {
        Record made;
        // EXPECT rather than ASSERT, since a GoogleTest ASSERT returns without a value and cannot
        // stand in a function that returns one.
        EXPECT_TRUE(made.setInfo(parsed(R"({"event_id": 9, "event_detail": )" + details + "}")));
        return made;
    }
    // Null becomes 0, an id that no sample here uses, so "no event" can be compared like an id.
    static int idOf(const EventInfo* event) { return event ? event->eventId : 0; }

    EventMgr* const registry = EventMgr::instance();
    SampleEvents events;
};

// --- Records -----------------------------------------------------------------------------------------------

TEST_F(EventQueriesTest, OfSeveralDetailsEachRecordTakesItsOwn)
{
    // Four details give two rewards. Day 1 keeps the 5 of the first detail, not the 6 of the
    // second; the third has no day and adds nothing; day 2 is random, so its value reads as 0 and
    // not as 7.
    const auto login = read<ComebackLoginEvent>(R"([
        {"condition_check_day": {}, "condition": {"day": 1}, "reward": {"value": 5}},
        {"condition": {"day": 1}, "reward": {"value": 6}}, {"condition_check_day": {"condition_check_day": 3}},
        {"condition": {"day": 2}, "is_random_reward": true, "reward": {"value": 7}}])");
    EXPECT_FALSE(login.rewardOf(0) || login.rewardOf(3));
    EXPECT_EQ(login.rewards.size(), 2u);
    EXPECT_EQ(login.rewardOf(1)->value, 5);
    EXPECT_EQ(login.rewardOf(2)->value, 0);

    // The first detail decides the kind, so ORDER in the second changes nothing. Names are matched
    // with their case: "order" is invalid, and exactly one message is expected for it.
    const auto up = read<RewardUpEvent>(
        R"([{"condition": {"reward_up_type": "HELP"}}, {"condition": {"reward_up_type": "ORDER"}}])");
    EXPECT_EQ(up.kind, REWARD_UP_HELP);
    EXPECT_EQ(RewardUpEvent::toRewardType("order"), REWARD_UP_INVALID);
    EXPECT_EQ(linesWith("Invalid order event type"), 1);

    const auto bonus = read<OrderBonusEvent>(R"([{"reward": {"order_mass_reward": {"value": 1}}},
        {"reward": {"order_npc_reward": {"value": 2}, "other": {"value": 3}, "outline_color": [{"outlineType": "A", "alpha": 0}]}}])");
    // The value comes from the second detail. The mass reward of the first is not kept, and a name
    // such as "other" is not taken either, or the sum below would not be 0.
    EXPECT_EQ(bonus.getReward("order_npc_reward").value, 2);
    EXPECT_EQ(bonus.getReward("order_mass_reward").value + bonus.getReward("other").value, 0);
    // A colour with alpha 0 still counts as found; only an outline type that is not listed gives
    // null.
    EXPECT_EQ(bonus.getBonusColor("A")->a, 0);
    EXPECT_FALSE(bonus.getBonusColor("B"));
}

TEST_F(EventQueriesTest, AResidentWhoIsListedTwiceGetsHisStateTwice)
{
    auto event = read<ResidentRewardEvent>(
        R"([{"reward": {"farm_resident_list": [{"resident_id": 12, "cool_time": 600}],
        "room_resident_list": [{"resident_id": 12, "cool_time": 900}]}}])");
    // Resident 5 is not in the lists: this call must neither start resident 12 nor add an entry
    // for 5.
    event.setResidentReward(parsed(R"({"resident_id": 5, "autogen_start_time": 7})"));
    EXPECT_EQ(event.getResident(12)->start, 0);
    event.setResidentReward(
        parsed(R"({"resident_id": 12, "event_resident": {}, "autogen_start_time": 1000})"));
    // The end is the start plus the entry's own cool time: 1000 + 600 = 1600 for the farm entry,
    // which getResident finds first, and 1000 + 900 = 1900 for the room entry.
    EXPECT_EQ(event.getResident(12)->end, 1600);
    EXPECT_EQ(event.residents[1].reward.end, 1900);
    EXPECT_FALSE(event.getResident(5));
}

// --- What runs ---------------------------------------------------------------------------------------------

TEST_F(EventQueriesTest, TheFirstOfTheFileThatRunsWinsButSomeAskForALevel)
{
    events.add("ORDER_MASS_COUNT", 1);
    events.add("ORDER_COUNT", 2, "{}", -60, 0);
    EXPECT_EQ(idOf(registry->getValidAnyOrderCountEvent()), 1);
    events.add("ORDER_COUNT", 3, "{}", -10, 10);
    events.add("ORDER_COUNT", 4);
    // Running ORDER_COUNT records go before ORDER_MASS_COUNT, which was added first and answered
    // while the only ORDER_COUNT was over. Among the ORDER_COUNT records, 3 wins over 4 by its
    // place in the list.
    EXPECT_EQ(idOf(registry->getValidAnyOrderCountEvent()), 3);

    events.add("USER_CURRENCY_ORDER", 5, R"({"level": 11})");
    events.add("LIMITED_SHOP", 6);
    record<LimitedShopEvent>(6).conditionLevel = 11;
    // Both records ask for level 11. The order bonus is held back from a player at level 10, while
    // the limited shop is returned all the same.
    EXPECT_EQ(idOf(registry->getValidOrderBonusEvent()), 0);
    EXPECT_EQ(idOf(registry->getValidLimitedShopEvent()), 6);
    events.add("USER_CURRENCY_ORDER", 7, R"({"level": 10})");
    EXPECT_EQ(idOf(registry->getValidOrderBonusEvent()), 7);

    events.add("COUPON_OFFLINE", 8, R"({"count": 0})");
    EXPECT_FALSE(registry->getValidCouponEvent());
    events.add("COUPON_OFFLINE", 9, R"({"count": 1})");
    std::vector<CouponEvent*> coupons;
    EXPECT_TRUE(registry->getValidCouponEvent(&coupons));
    // Coupon 8 runs too, but its count is 0, so it is neither an answer nor part of the filled
    // list.
    EXPECT_EQ(coupons, std::vector{&record<CouponEvent>(9)});
}

TEST_F(EventQueriesTest, ARewardIsRaisedForItsKindAndItsProduct)
{
    // The event is for orders of product 9. ITEM is raised whatever the product is, as with 5;
    // CURRENCY needs the product to match; OBJECT is not raised even for 9. Kind 1 is not the
    // event's kind, so the rate stays 1.
    const std::tuple<const char*, int, int, bool> cases[] = {
        {"ITEM", 0, 5, true},      {"ITEM", 1, 9, false}, {"CURRENCY", 0, 9, true},
        {"CURRENCY", 0, 5, false}, {"ETC", 0, 9, true},   {"OBJECT", 0, 9, false}};
    for (const auto& [type, kind, product, isRaised] : cases) {
        events.clear();
        events.add("EVENT_REWARD_UP", 1, R"({"reward_up_type": "ORDER", "prd_id": 9})");
        // Each round clears the events and adds a new one, so the pointer is fetched again and not
        // kept across rounds.
        RewardUpEvent* event = registry->records<RewardUpEvent>(EventList::EVENT_REWARD_UP)[0];
        event->productType = type;
        event->rate = 1.5f;
        EXPECT_EQ(registry->getRewardUpEventRate(kind, product), isRaised ? 1.5f : 1)
            << type << kind << product;
    }
}

TEST_F(EventQueriesTest, ACatchIsWorthWhatTheServerPaysForIt)
{
    events.add("EVENT_REWARD_UP", 1, R"({"reward_up_type": "TSURI_FISH_FINISH", "prd_id": 10})");
    RewardUpEvent* event = registry->records<RewardUpEvent>(EventList::EVENT_REWARD_UP)[0];
    event->productType = "CURRENCY";
    event->rate = 1.05f;
    FishInfo fish;
    // Fractions go up: 2 × 1.05 = 2.1 pays 3, and 62 × 1.05 = 65.1 pays 66, yet a single coin
    // stays 1. As a float, 1.05 lies slightly below its decimal value, so 100 coins come to just
    // under 105 and cutting off the fraction would pay 104.
    for (const auto& [coins, paid] : {std::pair{1, 1}, {2, 3}, {62, 66}, {100, 105}}) {
        fish.tsuri_coin = coins;
        EXPECT_EQ(TsuriCatchReward::of(fish).coin(), paid) << coins;
    }
}

TEST_F(EventQueriesTest, AProductOfAnEventThatIsOverHasNoBonus)
{
    events.add("PRODUCT_BONUS_UP", 1, R"({"product_bonus_list": [{"bonus_up_type": "ORDER", "prd_id": 7}]})",
               -60, 0);
    events.add("PRODUCT_BONUS_UP", 2, R"({"product_bonus_list": [{"bonus_up_type": "ORDER", "prd_id": 8}]})");
    EXPECT_TRUE(registry->isProductBonusItem("ORDER", 8));
    // Product 7 is listed only by the event that has ended. The type has to match as a whole, so
    // ORDER does not cover ORDER_NPC.
    EXPECT_FALSE(registry->isProductBonusItem("ORDER", 7) || registry->isProductBonusItem("ORDER_NPC", 8));
}

// --- Lotteries ---------------------------------------------------------------------------------------------

TEST_F(EventQueriesTest, ALotteryIsFoundByItsIdBeforeTheOneWhoseResultIsShown)
{
    DataMgr::instance()->setGachaList(
        parsed(R"([{"gacha_id": 7, "price": {"value": 300}}, {"gacha_id": 9, "price": {"value": 333}}])"));
    events.add("GACHA_DISCOUNT", 1, R"({"gacha_id": 9})");
    events.add("GACHA_DISCOUNT", 2, R"({"gacha_id": 7})");
    auto& drawn = record<GachaDisCountEvent>(1);
    drawn.steps = {{0, 15}};
    drawn.detailUIFile = "own_detail";
    record<GachaDisCountEvent>(2).steps = {{0, 10}, {1, 25.5f}};
    // Nothing has been drawn yet, so there is no event to fall back on: the default file is
    // returned, and lottery 5, which no event names, has price 0.
    EXPECT_EQ(registry->getEventGachaUIFile(), "resident_detail");
    EXPECT_EQ(registry->getGachaDiscountStepPrice(0, 5), 0);

    drawn.isDrawn = true;
    EXPECT_EQ(registry->getEventGachaUIFile(), "own_detail");
    EXPECT_EQ(registry->getEventGachaPopupUIFile("DISCOUNT", 9), "gacha_discount_popup");
    // The drawn event does not stand in here: lottery 5 has no discount event of its own.
    EXPECT_FALSE(registry->isEnableGachaDisCountEvent(5));
    // Step 0 takes 10% off 300, which is 270. Step 1 takes 25.5% off, 223.5, cut to 223. Step 2
    // has no discount and costs the full 300. Lottery 5 falls back to the drawn event and its
    // lottery 9: 333 less 15% is 283.05, cut to 283.
    for (const auto& [step, gacha, price] : {std::tuple{0, 7, 270}, {1, 7, 223}, {2, 7, 300}, {0, 5, 283}})
        EXPECT_EQ(registry->getGachaDiscountStepPrice(step, gacha), price) << step << ' ' << gacha;
}

TEST_F(EventQueriesTest, PullsAreCountedUpToEachLimitAndWhatHasComeOutIsKnown)
{
    DataMgr::instance()->setGachaList(parsed(R"([{"gacha_id": 7, "prob_info": {"prob_list": [
        {"product": {"id": 2}}, {"product": {"id": 3}}, {"product": {"id": 4}}]}}])"));
    events.add("GACHA_LIMIT_COUNT", 1, R"({"gacha_id": 7, "limit_count": 1})", -60, 40);
    events.add("GACHA_LIMIT_COUNT", 2, R"({"gacha_id": 7, "limit_count": 2})");
    events.add("GACHA_NON_OVERLAP", 3, R"({"gacha_id": 7})");
    events.add("GACHA_CHANGE", 4, R"({"gacha_id": 5, "event_gacha_id": 6})", -60, 50);
    events.add("HOUSE_GACHA_STEP_UP", 5, R"({"gacha_id": 8})", -60, 30);
    // The first record's limit answers, not the sum of both, which would be 3.
    EXPECT_EQ(registry->getGachaLeftCount(7), 1);
    // The first pull fills event 1, whose limit is 1. The next two count 1 and 2 in event 2, and
    // the fourth finds both full and returns 0.
    for (const int count : {1, 1, 2, 0})
        EXPECT_EQ(registry->increasePickedCount(7), count);
    EXPECT_EQ(registry->getGachaLeftCount(7), 0);

    registry->setGachaNonOVerLapCount(
        parsed(R"({"gacha_id": 7, "condition": [{"id": 4}, {"id": 9}, {"id": 2}]})"));
    // Id 9 is not among the lottery's products, so it is dropped, and the others keep the order of
    // the answer. Two of three products are out, which leaves 1.
    EXPECT_EQ(record<GachaNonOverlapEvent>(3).drawnIds, (std::vector<std::int64_t>{4, 2}));
    EXPECT_EQ(registry->getGachaNonOverLapCount(7), 1);
    EXPECT_TRUE(registry->getGachaNonOverLapItemId(7, 2) && !registry->getGachaNonOverLapItemId(7, 3));
    // Lottery 7 takes the time of the first event that names it. A change event is found by its
    // event_gacha_id, 6, and not by the lottery 5 that it replaces, which gets 0.
    for (const auto& [gacha, seconds] : {std::pair{7, 40}, {6, 50}, {8, 30}, {5, 0}})
        EXPECT_EQ(registry->getGachaEventRemainTime(gacha), seconds) << gacha;
}

// --- The next change ---------------------------------------------------------------------------------------

TEST_F(EventQueriesTest, TheRefreshTimeIsTheNextChangeInWhateverOrderTheFileIs)
{
    using Getter = std::int64_t (EventMgr::*)() const;
    // Types that share a getter are tried one at a time, so each has to move the refresh time by
    // itself.
    const std::pair<const char*, Getter> getters[] = {
        {"ORDER_COUNT", &EventMgr::getOrderCountEventRefreshTime},
        {"ORDER_MASS_COUNT", &EventMgr::getOrderCountEventRefreshTime},
        {"RANKING_ORDER_MASS", &EventMgr::getRankingEventRefreshTime},
        {"RANKING_ORDER_MASS_VIEW", &EventMgr::getRankingEventRefreshTime},
        {"ORDER_EVERY_COUNT", &EventMgr::getContributionEventRefreshTime},
        {"ORDER_EVERY_COUNT_VIEW", &EventMgr::getContributionEventRefreshTime},
        {"BATTLE_RANKING", &EventMgr::getBattleRankingEventRefreshTime},
        {"BATTLE_RANKING_VIEW", &EventMgr::getBattleRankingEventRefreshTime},
        {"ORDER_MASS_BONUS", &EventMgr::getMassOrderBonusEventRefreshTime},
        {"BINGO_MISSION", &EventMgr::getBingoEventRefreshTime},
        {"GACHA_ITEM_MIX", &EventMgr::getGachaItemMixEventRefreshTime},
        {"SECRET_SHOP", &EventMgr::getSecretShopEventRefreshTime},
        {"LIMITED_SHOP", &EventMgr::getLimitedShopEventRefreshTime},
        {"EVENT_BUILDING", &EventMgr::getEventBuildingEventRefreshTime},
        {"USER_CURRENCY_RESIDENT", &EventMgr::getResidentRewardEventRefreshTime},
        {"INTERIOR_SCORE_BONUS", &EventMgr::getHouseScoreBonusEventRefreshTime},
        {"USER_CURRENCY_ORDER", &EventMgr::getOrderBonusEventRefreshTime},
        {"USER_CURRENCY_LOGIN", &EventMgr::getLoginStampEventRefreshTime},
        {"BATTLE_COMBAT", &EventMgr::getBattleCombatEventRefreshTime},
        {"ORDER_REWARD", &EventMgr::getOrderRewardEventRefreshTime},
        {"USER_CURRENCY_MYSTERY_OBJECT", &EventMgr::getMysteryObjectEventRefreshTime},
        {"MYSTERY_PAY_OBJECT", &EventMgr::getMysteryPayObjectEventRefreshTime},
        {"USER_CURRENCY_PUZZLE", &EventMgr::getPuzzleEventRefreshTime},
        {"COMPOSE", &EventMgr::getComposeEventRefreshTime}};
    for (const auto& [type, getter] : getters) {
        // These are seconds from now for one record that is over, one that runs and two to come.
        // They have to start in ascending order, because next_permutation stops after the last
        // ordering and would skip the earlier ones.
        std::pair<int, int> times[] = {{-90, -50}, {-10, 30}, {20, 70}, {100, 200}};
        do {
            events.clear();
            for (const auto& [start, end] : times)
                events.add(type, 1, "{}", start, end);
            // Each value is the wait from the change before. The start at 20 comes before the end
            // at 30, then follow the end at 70, the start at 100 and the end at 200: 20, 10, 40,
            // 30, 100. After that nothing is left, which is -1.
            for (const int expected : {20, 10, 40, 30, 100, -1}) {
                ASSERT_EQ((registry->*getter)(), expected) << type;
                // The -1 must not turn the clock back. The next ordering adds its records anew,
                // with times counted from the moment reached here.
                Clock::advance(std::max(expected, 0));
            }
        } while (std::ranges::next_permutation(times).found);
    }
}

TEST_F(EventQueriesTest, SomeRefreshTimesLookAtLevelsResultPeriodsAndRobots)
{
    events.add("LIMITED_SHOP", 1);
    events.add("LIMITED_SHOP", 2, "{}", 300, 400);
    events.add("RANKING_ORDER_MASS", 3, "{}", 500, 900);
    events.add("RANKING_ORDER_MASS_VIEW", 4);
    events.add("ORDER_EVERY_COUNT_VIEW", 5);
    events.add("BATTLE_COMBAT", 6, "{}", -60, 3600);
    record<LimitedShopEvent>(1).conditionLevel = record<LimitedShopEvent>(2).conditionLevel = 11;
    // Shop 1 runs but is above the player's level, so its end is passed over. The start of shop 2
    // counts although it asks for level 11 as well.
    EXPECT_EQ(registry->getLimitedShopEventRefreshTime(), 300);
    EXPECT_EQ(registry->getRankingEventRefreshTime(), 60)
        << "the last result goes before the next ranking comes";
    // The result period of ORDER_EVERY_COUNT belongs to another getter and must not show up here.
    EXPECT_EQ(registry->getOrderCountEventRefreshTime(), -1);

    RobotAppearance& robot = record<BattleCombatEvent>(6).appearance;
    robot.appearTime = EnvMgr::instance()->serverNow() + 300;
    robot.disappearTime = robot.appearTime + 120;
    // The robot comes at 300 and goes at 420, both before the event ends at 3600, so the waits are
    // 300, 120 and 3600 - 420 = 3180.
    for (const int expected : {300, 120, 3180, -1}) {
        EXPECT_EQ(registry->getBattleCombatEventRefreshTime(), expected);
        Clock::advance(std::max(expected, 0));
    }
}

TEST_F(EventQueriesTest, ATargetedOfferIsLookedAtAfterEachPauseAndAtItsEventsEnd)
{
    events.add("SHOP_PACKAGE_TARGET_PRODUCT", 1,
               R"({"event_package_target_product_list": [{"id": 1, "show_day": 2, "hidden_day": 1}]})", 0,
               4 * kDay);
    TargetPackageEvent& offer = record<TargetPackageEvent>(1);
    offer.m_targetStartTime = EnvMgr::instance()->serverNow() - 3600;
    // The offer is shown for two days from its own start, one hour ago, and not from the start of
    // the event.
    EXPECT_EQ(offer.getRemainTime(), 2 * kDay - 3600);
    offer.m_targetStartTime += 3600;
    // Shown for two days, hidden for one, then shown again. That second showing would last until
    // day 5, but the event ends on day 4, so the last wait is one day and not two.
    for (const int days : {2, 1, 1}) {
        EXPECT_NEAR(registry->getTargetPackageEventRefreshTime(), days * kDay, 2);
        // The extra second steps past the change. The next line takes it back in the later rounds,
        // so the server clock stays one second behind each change instead of drifting further,
        // within the tolerance of 2.
        Clock::advance(days * kDay + 1);
        EnvMgr::instance()->serverTimeOffset -= days == 2 ? 0 : 1;
    }
    EXPECT_EQ(registry->getTargetPackageEventRefreshTime(), -1);
}

TEST_F(EventQueriesTest, TheOrderScreensWaitForTheRecordThatChangesFirst)
{
    std::tuple<int, int, int> times[] = {{1, -90, -50}, {2, -10, 100}, {3, 50, 200}};
    do {
        events.clear();
        // This record changes soonest, after one second, but it is of kind HELP and must not be
        // the answer for ORDER.
        events.add("EVENT_REWARD_UP", 9, R"({"reward_up_type": "HELP"})", 1, 2);
        for (const auto& [id, start, end] : times)
            for (const char* type : {"EVENT_REWARD_UP", "PRODUCT_BONUS_UP"})
                events.add(type, id, R"({"reward_up_type": "ORDER"})", start, end);
        // Steps of 50 seconds: record 3 starts at 50, before record 2 ends at 100. At 50 that
        // start has passed, so 2 is next; at 100 and 150 only the end of 3 at 200 is left; at 200
        // there is none. Both types hold the same ids and times, so one list serves both getters.
        for (const int id : {3, 2, 3, 3, 0}) {
            EXPECT_EQ(idOf(registry->getRefreshNeedRewardUpEvent(REWARD_UP_ORDER)), id);
            EXPECT_EQ(idOf(registry->getRefreshNeedProductBonusEvent()), id);
            Clock::advance(50);
        }
    } while (std::ranges::next_permutation(times).found);
}

} // namespace
