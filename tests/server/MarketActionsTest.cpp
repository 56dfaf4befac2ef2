/*
 * Puts three players around one roadside stand: game owns it, buyer and rival come to it, and all
 * begin from the same grown state. The owner registers wheat with list(); atSlot() then reaches
 * the same listing, since both work out its client_action_id as firstId plus the slot. Every
 * refusal is checked by its code, and coins and wheat are compared afterwards to see that nothing
 * was lost or paid twice. pass() moves the clock for locks, adverts and the purchases of
 * neighbours.
 */
#include "server/Market.h"
#include "server/Refusal.h"
#include "tests/server/ActionTest.h"

using namespace server;

namespace {

constexpr int kWheat = 100001;
constexpr int kSold = 50004, kOutOfReach = 50010, kListedTooMuch = 50021;

class MarketActionsTest : public ActionTest
{
protected:
    // buyer and rival are members with initialisers, so both are logged in before this body runs.
    MarketActionsTest()
    {
        for (const Game* who : {&game, &buyer, &rival})
            server->use([&](World& world) { world.player(who->player).become("grown"); });
        firstId = change([](Player owner) { return owner.nextClientId(); });
    }

    int code(Game& who, const char* action, const Json::Value& entry)
    {
        const std::string data = json::compact(record({{"item_list", toJson(std::vector{entry})}}));
        return codes(send(who, batch({who.action(action, data)}))["result"][0]["data"]).at(0);
    }
    // The price is for the whole pile, not for one piece. A slot gives the same id each time, so a
    // slot can be registered again only as the same client action.
    int list(int slot, int count, int price, bool isAd = false)
    {
        return code(game, "roadshop_register",
                    record({{"client_action_id", firstId + slot},
                            {"slot", slot},
                            {"item_id", kWheat},
                            {"item_count", count},
                            {"item_price", price},
                            {"is_ad", isAd},
                            {"reg_time", server->use([](World& world) { return world.now(); })}}));
    }
    // user_id names the owner of the stand whoever is asking, so the owner, the buyer and the
    // rival send the same request.
    int atSlot(Game& who, const char* action, int slot = 1)
    {
        return code(who, action,
                    record({{"client_action_id", firstId + slot}, {"user_id", game.player}, {"slot", slot}}));
    }
    std::int64_t coins(const Game& who)
    {
        return server->use(
            [&](World& world) { return world.player(who.player).wallet().count(Currency::Coin); });
    }
    void pass(int seconds)
    {
        server->use([&](World& world) { world.advanceClock(seconds); });
    }
    std::vector<int> soldSlots()
    {
        std::vector<int> slots;
        const Json::Value stands =
            act("roadshop_get", "{\"user_list\": [" + std::to_string(game.player) + "]}");
        for (const Json::Value& listing : stands["roadshop_list"][0]["item_list"])
            if (listing["is_sold"].asBool())
                slots.push_back(listing["slot"].asInt());
        return slots;
    }

    Game buyer = logIn("kofi.secret.2");
    Game rival = logIn("lotte.secret.3");
    Id firstId = 0;
};

TEST_F(MarketActionsTest, AListingThatCannotBeTakesNothing)
{
    // Ten pieces for 90 is the most that is accepted, so 11 pieces and a price of 91 below each
    // miss by one.
    ASSERT_EQ(list(1, 10, 90, true), 0);
    const auto wheat = [this] { return change([](Player owner) { return owner.stores().count(kWheat); }); };
    const std::int64_t before = wheat();
    EXPECT_EQ(list(1, 1, 5), kNotNow) << "taken";
    EXPECT_EQ(list(5, 1, 5), kUnknown);
    EXPECT_EQ(list(2, 11, 5), kMalformed);
    EXPECT_EQ(list(2, -1, 5), kMalformed);
    EXPECT_EQ(list(2, 10, 91), kMalformed);
    EXPECT_EQ(list(2, 1, 0), kMalformed);
    EXPECT_EQ(list(2, 1, 5, true), kNotNow) << "a second advert";
    // Sets the day's counter to its limit directly, as the few slots of the stand would not let
    // the test reach it by listing.
    change([](Player owner) { owner.state<Stand>().listedToday = Stand::kListingsPerDay; });
    EXPECT_EQ(list(2, 1, 5), kListedTooMuch);
    // No refused listing has taken wheat out of the stores.
    EXPECT_EQ(wheat(), before);
    // A day later both hindrances are gone: the counter starts anew, and a second advert is
    // allowed although the first listing still stands.
    pass(86400);
    EXPECT_EQ(list(2, 1, 5, true), 0);
}

TEST_F(MarketActionsTest, OneBuyerPaysAndTheOwnerCollectsOnce)
{
    ASSERT_EQ(list(1, 10, 90), 0);
    const std::int64_t before = coins(game);
    // Nothing is sold yet, so there is nothing to collect. The owner cannot buy from himself
    // either.
    EXPECT_EQ(atSlot(game, "roadshop_reward"), kNotNow);
    EXPECT_EQ(atSlot(game, "roadshop_buy"), kForbidden);
    EXPECT_EQ(atSlot(buyer, "roadshop_item_lock"), 0);
    EXPECT_EQ(atSlot(rival, "roadshop_item_unlock"), 0);
    EXPECT_EQ(atSlot(rival, "roadshop_buy"), kOutOfReach) << "the lock was not his to give back";
    // The lock binds the owner too: he cannot take the listing away while a buyer is deciding.
    EXPECT_EQ(atSlot(game, "roadshop_delete_cost"), kOutOfReach);
    EXPECT_EQ(atSlot(buyer, "roadshop_buy"), 0);
    EXPECT_EQ(atSlot(rival, "roadshop_buy"), kSold);
    EXPECT_EQ(atSlot(rival, "roadshop_reward"), kOutOfReach);
    EXPECT_EQ(atSlot(game, "roadshop_reward"), 0);
    // Collecting removes the listing, so a second attempt finds nothing and cannot pay again.
    EXPECT_EQ(atSlot(game, "roadshop_reward"), kOutOfReach);
    // All three began with the same sum, so one figure serves for each: 90 went from the buyer to
    // the owner, and the rival paid nothing.
    EXPECT_EQ(std::tuple(coins(game), coins(buyer), coins(rival)),
              std::tuple(before + 90, before - 90, before));
}

TEST_F(MarketActionsTest, NothingIsDatedToBeforeWhatWasBoughtStoodThere)
{
    pass(3000);
    const Time listed = server->use([](World& world) { return world.now(); });
    ASSERT_EQ(list(1, 10, 90), 0);
    pass(60);
    ASSERT_EQ(atSlot(buyer, "roadshop_buy"), 0);

    // From here change() and code() act for the buyer, who puts the wheat he has just bought on
    // his own stand.
    game = buyer;
    const Id id = change([](Player player) { return player.nextClientId(); });
    // Claims to have listed the wheat 3000 seconds before it stood on the first stand. The request
    // is accepted, but the date is moved up; otherwise the wheat would seem to have been for sale
    // before he could own it.
    const Json::Value resold = record({{"client_action_id", id},
                                       {"slot", 1},
                                       {"item_id", kWheat},
                                       {"item_count", 10},
                                       {"item_price", 90},
                                       {"is_ad", false},
                                       {"reg_time", listed - 3000}});
    ASSERT_EQ(code(game, "roadshop_register", resold), 0);
    const Time dated = change([](Player player) { return player.state<Stand>().listings.back().listedAt; });
    EXPECT_GE(dated, listed - World::kClockTolerance);
    // The date is not simply set to the present, which is 60 seconds after the first listing.
    EXPECT_LT(dated, listed + 60) << "his purchase may have waited for its batch";
}

TEST_F(MarketActionsTest, AVisitorCannotKeepALockByAskingAgain)
{
    ASSERT_EQ(list(1, 10, 90), 0);
    // The rival asks at 0, 20 and 40 seconds and hears 0 each time. At second 40 the buyer gets
    // the lock all the same, so asking again has not prolonged it.
    for (const int seconds : {20, 20, 0}) {
        EXPECT_EQ(atSlot(rival, "roadshop_item_lock"), 0);
        pass(seconds);
    }
    EXPECT_EQ(atSlot(buyer, "roadshop_item_lock"), 0);
    EXPECT_EQ(atSlot(rival, "roadshop_item_lock"), kOutOfReach);
}

TEST_F(MarketActionsTest, NeighboursPayWhatItIsWorthAndComeSoonerAfterAnAdvert)
{
    // Each call returns 0 when it succeeds, so the sum checks all three. Slots 1 and 2 differ by a
    // single coin.
    ASSERT_EQ(list(1, 10, 50) + list(2, 10, 51) + list(3, 10, 50, true), 0);
    EXPECT_EQ(soldSlots(), Codes{});
    pass(Stand::kNeighboursDelayAfterAdvert);
    EXPECT_EQ(soldSlots(), Codes{3});
    pass(Stand::kNeighboursDelay);
    // Ten wheat are worth 50 to the neighbours. Slot 1 is sold once the longer wait is over, while
    // slot 2 at 51 stays.
    EXPECT_EQ(soldSlots(), (Codes{1, 3}));
}

TEST_F(MarketActionsTest, TheBoardShowsOthersAdvertsWhileTheyRun)
{
    ASSERT_EQ(list(1, 10, 90, true) + list(2, 10, 90), 0);
    const auto ownersAdverts = [this](Game& reader) {
        const Json::Value reply = send(reader, batch({reader.action("roadshop_ad_get")}));
        int count = 0;
        // The board may carry the adverts of others too, so only those of this owner are counted.
        for (const Json::Value& advert : reply["result"][0]["data"]["result_list"][0]["ad_item_list"])
            count += advert["user_id"].asInt64() == game.player;
        return count;
    };
    EXPECT_EQ(ownersAdverts(game), 0);
    // One of his two listings is an advert, and only that one is shown. He does not see it
    // himself.
    EXPECT_EQ(ownersAdverts(buyer), 1);
    pass(7200);
    EXPECT_EQ(ownersAdverts(buyer), 0);
}

} // namespace
