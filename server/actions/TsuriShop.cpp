// The fishing shop: rods and baits for money, and goods in exchange for fish balls. The exchange is renewed
// every day, and counts then what each player takes anew.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Fishing.h"
#include "server/Mail.h"
#include "server/Offers.h"

namespace server {
namespace {

/// The game tells the player so, and asks for the new list.
constexpr int kRenewed = 200508;
constexpr const char* kSample = "fishing_shop";

struct FishBallExchange : Exchange
{
    static constexpr const char* kTopic = "tsuri_exchange";
};

/// Without what he cannot use yet.
Json::Value listFor(Player player, const char* list)
{
    const int level = fisherOf(player).level;
    Json::Value offers(Json::arrayValue);
    for (const Json::Value& offer : json::list(player.world().data().section(kSample), list))
        if (json::number(offer, "from_level") <= level)
            offers.append(offer);
    return offers;
}

// --- Rods and baits ----------------------------------------------------------------------------------------

Json::Value getShop(const Call& call)
{
    return record({{"shop_list", offersOfToday(call.world, listFor(call.player, "shop"))}});
}

Json::Value buy(const Call& call)
{
    const Json::Value offer = chosenOffer(call, listFor(call.player, "shop"));
    const Goods goods = Goods::read(json::member(offer, "goods"));
    const Goods price = shownPrice(call, offer, 1);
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
    auto& exchange = call.player.state<FishBallExchange>();
    exchange.renew(call.world);
    return record({{"shop_list", offersOfToday(call.world, listFor(call.player, "exchange"))},
                   {"shop_fishball", toJson(exchange)}});
}

/// The goods come by mail, one by one where each is a thing of its own.
void exchange(const Call& call)
{
    auto& exchange = call.player.state<FishBallExchange>();
    exchange.requireToday(call.world, kRenewed);
    const Json::Value offer = chosenOffer(call, listFor(call.player, "exchange"));
    const int count = call.number("fishball_item_count");
    exchange.take(offer, count);
    call.player.pay({shownPrice(call, offer, count)});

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
