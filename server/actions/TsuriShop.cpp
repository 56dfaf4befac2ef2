// The fishing shop: rods and baits for money, and goods in exchange for fish balls. The exchange is renewed
// every day, and counts then what each player takes anew.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Fishing.h"
#include "server/Mail.h"

namespace server {
namespace {

/// The game tells the player so, and asks for the new list.
constexpr int kRenewed = 200508;
constexpr const char* kSample = "fishing_shop";
constexpr int kDaysOfSales = 7;
constexpr int kTurns = 3;

struct Share
{
    int offer = 0;
    int count = 0;

    void fields(auto&& field)
    {
        field("shop_id", offer);
        field("count", count);
    }
};

/// What a player has taken of the exchange that he knows.
struct Exchange
{
    static constexpr const char* kTopic = "tsuri_exchange";

    Time endsAt = 0;
    std::vector<Share> shares = {};

    void fields(auto&& field)
    {
        field("next_reset_time", endsAt);
        field("value", shares);
    }
};

int dayOf(World& world)
{
    return static_cast<int>(world.now() / kDay);
}

/// As the game reads it, with today's price.
Json::Value offerOf(World& world, const Json::Value& row)
{
    Json::Value offer = row;
    const bool isOnSale =
        row.isMember("sale_day") && json::number(row, "sale_day") == dayOf(world) % kDaysOfSales;
    const int percent = isOnSale ? json::number(row, "sale_percent") : 0;
    const int price = json::number(json::member(row, "price_default"), "value");
    offer["sale_percent"] = percent;
    offer["price_sale"] = percent > 0 ? price * (100 - percent) / 100 : 0;
    for (const char* own : {"sale_day", "turn"})
        offer.removeMember(own);
    return offer;
}

Json::Value offers(World& world, const char* list)
{
    Json::Value found(Json::arrayValue);
    for (const Json::Value& row : json::list(world.data().section(kSample), list))
        if (!row.isMember("turn") || json::number(row, "turn") == dayOf(world) % kTurns)
            found.append(offerOf(world, row));
    return found;
}

Json::Value chosenOffer(const Call& call, const char* list)
{
    const int id = call.number("shop_id");
    for (const Json::Value& offer : offers(call.world, list))
        if (json::number(offer, "shop_id") == id)
            return offer;
    throw Refusal{kUnknown, "The shop does not have this."};
}

/// What the game has shown him. A sale may have ended since.
Goods priceOf(const Call& call, const Json::Value& offer, int count)
{
    Goods price = Goods::read(json::member(offer, "price_default"));
    if (const int sale = json::number(offer, "price_sale"); sale > 0)
        price.amount = sale;
    price.amount *= count;
    require(price.amount > 0 && call.integer("price_value") == price.amount, kNotNow,
            "The price is another one by now.");
    return price;
}

// --- Rods and baits ----------------------------------------------------------------------------------------

Json::Value getShop(const Call& call)
{
    return record({{"shop_list", offers(call.world, "shop")}});
}

Json::Value buy(const Call& call)
{
    const Json::Value offer = chosenOffer(call, "shop");
    const Goods goods = Goods::read(json::member(offer, "goods"));
    const Goods price = priceOf(call, offer, 1);
    std::vector<fishing::Rod> rods;
    if (goods.type == "TSURI_ROD") {
        rods.push_back(grantRod(call.player, goods.id));
        countDeed(call.player, {fishingDeed("SHOP_ROD_BUY_COUNT")});
    } else {
        call.player.credit({goods});
        countDeed(call.player, {fishingDeed("SHOP_BAIT_BUY_COUNT")});
    }
    call.player.pay({price}, call.shortfall());
    return withRods(Json::objectValue, rods);
}

// --- The exchange ------------------------------------------------------------------------------------------

Json::Value getExchange(const Call& call)
{
    Exchange& exchange = call.player.state<Exchange>();
    if (call.world.now() >= exchange.endsAt)
        exchange = {.endsAt = (dayOf(call.world) + 1) * kDay};
    return record({{"shop_list", offers(call.world, "exchange")}, {"shop_fishball", toJson(exchange)}});
}

void takeShare(Exchange& exchange, const Json::Value& offer, int count)
{
    const int id = json::number(offer, "shop_id");
    auto share = std::ranges::find(exchange.shares, id, &Share::offer);
    if (share == exchange.shares.end())
        share = exchange.shares.insert(share, {.offer = id});
    require(count >= 1 && count <= json::number(offer, "goods_limit") - share->count, kNotNow,
            "He has had his share of this today.");
    share->count += count;
}

/// The goods come by mail, one by one where each is a thing of its own.
void exchange(const Call& call)
{
    Exchange& exchange = call.player.state<Exchange>();
    require(call.world.now() < exchange.endsAt, kRenewed, "The exchange has been renewed.");
    const Json::Value offer = chosenOffer(call, "exchange");
    const int count = call.number("fishball_item_count");
    takeShare(exchange, offer, count);
    call.player.pay({priceOf(call, offer, count)});

    const Goods goods = Goods::read(json::member(offer, "goods"));
    const bool isStack = goods.type != "TSURI_ROD" && goods.type != "TSURI_ACCESSORY";
    for (int parcel = 0; parcel < (isStack ? 1 : count); ++parcel)
        sendFishingMail(call.player, MailText::FishBallExchange,
                        {goods.type, goods.id, isStack ? goods.amount * count : goods.amount});
    countDeed(call.player, {fishingDeed("FISHBALL_SHOP_BUY_COUNT")});
    if (goods.type == "TSURI_BAIT")
        countDeed(call.player, {fishingDeed("SHOP_BAIT_BUY_COUNT")});
}

const AddActions kActions{once("tsuri_shop_get", getShop), once("tsuri_shop_buy", within("buy_info", buy)),
                          once("tsuri_shop_buy_cost", within("buy_info", buy)),
                          once("tsuri_fishball_shop_get", getExchange),
                          once("tsuri_fishball_shop_buy", within("buy_info", exchange))};

} // namespace
} // namespace server
