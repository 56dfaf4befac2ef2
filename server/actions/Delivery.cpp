// The errand boy: hired for a while, he finds whatever the player asks for and sells it to him, then rests.
// The game does not ask how a step turned out, so each one brings the new record along.
#include "server/Actions.h"
#include "server/Orders.h"
#include "server/Production.h"
#include "server/Session.h"

#include <algorithm>
#include <cmath>

namespace server {
namespace {

constexpr int kLeastFound = 3, kFoundSpread = 3;
constexpr int kPremiumFactor = 2; // he finds so many times as much, and rests so many times less

struct Bargain
{
    const char* type;
    int percent; ///< of the market's price
};
constexpr Bargain kBargains[] = {{"UNCOMMON_SALE", 150}, {"UNCOMMON_SALE", 150}, {"UNCOMMON_SALE", 150},
                                 {"COMMON_SALE", 120},   {"COMMON_SALE", 120},   {"SPECIAL_SALE", 100}};

struct Errands
{
    static constexpr const char* kTopic = "delivery";

    Time start = 0;
    Time end = 0;
    Time restsUntil = 0;
    std::string type;
    int freeHires = 0; ///< used up
    int item = 0;
    int count = 0;
    std::int64_t price = 0;
    std::string priceType;

    bool isPremium() const { return type == "PREMIUM"; }
    void dropOffer()
    {
        item = count = 0;
        price = 0;
        priceType.clear();
    }

    void fields(auto&& field)
    {
        field("start_time", start);
        field("end_time", end);
        field("next_select_time", restsUntil);
        field("employ_type", type);
        field("employ_free_count", freeHires);
        field("item_id", item);
        field("item_count", count);
        field("item_price", price);
        field("price_type", priceType);
    }
};

Json::Value getRecord(const Call& call)
{
    Errands shown = call.player.state<Errands>();
    if (call.world.now() >= shown.end)
        shown.dropOffer();
    return toJson(shown);
}

Json::Value withRecord(const Call& call)
{
    Json::Value entry = getRecord(call);
    entry["result"] = true;
    Json::Value data;
    data["result_list"].append(entry);
    return followedBy({}, "delivery_get", data);
}

Json::Value hire(const Call& call)
{
    const MasterData& data = call.world.data();
    Errands& errands = call.player.state<Errands>();
    require(call.player.level() >= data.factor("DELIVERY_UNLOCK_LEVEL"), kNotNow, "The level is too low.");
    require(call.world.hasCome(errands.end), kNotNow, "He is hired already.");

    const bool isPremium = call.name.ends_with("_premium");
    if (call.name.ends_with("_free"))
        require(++errands.freeHires <= data.factor("DELIVERY_EMPLOY_FREE_COUNT_MAX"), kNotNow,
                "No free hire is left.");
    else
        call.player.pay(
            {Goods::of(Currency::Gem, data.factor(isPremium ? "DELIVERY_PREMIUM_GEM" : "DELIVERY_GEM"))});
    errands.start = call.world.now();
    errands.end = errands.start + data.factor("DELIVERY_EMPLOY_TIME");
    errands.restsUntil = 0;
    errands.type = isPremium ? "PREMIUM" : "NORMAL";
    errands.dropOffer();
    return withRecord(call);
}

/// By the time of the player's tap, which may reach the server when the hire is over.
Errands& runningHire(const Call& call)
{
    Errands& errands = call.player.state<Errands>();
    require(call.time("action_time") < errands.end && call.world.now() < errands.end + kTimeInTransit,
            kNotNow, "He is not hired.");
    return errands;
}

bool canFetch(Player player, int item)
{
    const MasterData& data = player.world().data();
    const Json::Value& excluded =
        json::list(data.section("base/json_factor_list"), "DELIVERY_EXCLUSION_ITEM_ID");
    const auto isTheItem = [item](const Json::Value& id) { return json::number(id) == item; };
    return isUnlocked(player, item) && std::none_of(excluded.begin(), excluded.end(), isTheItem);
}

Json::Value search(const Call& whole)
{
    const Call call{whole.name, whole.world, whole.player, json::member(whole.data, "item"), whole.cookies};
    World& world = call.world;
    Errands& errands = runningHire(call);
    require(errands.item == 0, kNotNow, "His last offer stands.");
    require(world.hasCome(errands.restsUntil), kNotNow, "He rests.");
    const int item = call.number("item_id");
    require(canFetch(call.player, item), kForbidden, "He cannot fetch that.");

    Lots& lots = world.lots("errands");
    const int found = (kLeastFound + lots.below(kFoundSpread)) * (errands.isPremium() ? kPremiumFactor : 1);
    const Bargain& bargain = lots.anyOf(kBargains);
    errands.item = item;
    errands.priceType = bargain.type;
    // Rounded up: the game divides by the rate to tell what an event adds from what he has found.
    const long percent = std::lround(rewardUpRate(world, "DELIVERY_ITEM", 0) * 100);
    errands.count = static_cast<int>((found * percent + 99) / 100);
    // What an event adds is free, but a neighbour would never pay more for all of it.
    errands.price = std::max(worthOf(world, {item, found}) * bargain.percent / 100,
                             worthOf(world, {item, errands.count}));
    return withRecord(call);
}

/// He goes to rest. Gives the record as it was before.
Errands closeOffer(const Call& call, const char* restFactor)
{
    Errands& errands = runningHire(call);
    require(errands.item != 0, kNotNow, "He offers nothing.");
    const Errands offer = errands;
    errands.dropOffer();
    errands.restsUntil =
        call.world.now() + call.world.data().factor(restFactor) / (errands.isPremium() ? kPremiumFactor : 1);
    return offer;
}

Json::Value buy(const Call& call)
{
    const Errands offer = closeOffer(call, "DELIVERY_BUY_COOL_TIME");
    require(call.player.stores().hasRoomFor(offer.item, offer.count), kNoRoom, "The store is full.");
    call.player.pay({Goods::of(Currency::Coin, offer.price)}, call.shortfall());
    call.player.credit({Goods::item(offer.item, offer.count)});
    noteArrival(call.player, std::max(offer.start, offer.restsUntil));
    return withRecord(call);
}

Json::Value turnDown(const Call& call)
{
    closeOffer(call, "DELIVERY_PASS_COOL_TIME");
    return withRecord(call);
}

const AddActions kActions{once("delivery_get", getRecord),    once("delivery_employ", hire),
                          once("delivery_employ_free", hire), once("delivery_employ_premium", hire),
                          once("delivery_select", search),    once("delivery_buy", buy),
                          once("delivery_buy_cost", buy),     once("delivery_cancel", turnDown)};

} // namespace
} // namespace server
