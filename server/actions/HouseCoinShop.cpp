// The house's goods in exchange for room coins. They are renewed every day.
#include "server/Actions.h"
#include "server/House.h"
#include "server/Offers.h"

namespace server {
namespace {

/// The game asks for the new list.
constexpr int kRenewed = 312003;
constexpr const char* kSample = "house_coin_shop";

struct RoomCoinExchange : Exchange
{
    static constexpr const char* kTopic = "room_coin_exchange";
};

Json::Value getExchange(const Call& call)
{
    auto& exchange = call.player.state<RoomCoinExchange>();
    exchange.renew(call.world);
    return record({{"shop_list", offersOfToday(call.world, call.world.data().section(kSample))},
                   {"shop_user_buy_list", toJson(exchange)}});
}

/// Of money there is so much to each piece; of all else, one.
Goods piecesOf(Goods goods, int count)
{
    const bool isMoney = goods.type == "CURRENCY" || goods.type == "HOUSE_SHARE_DATA";
    goods.amount = isMoney ? goods.amount * count : count;
    return goods;
}

void exchange(const Call& call)
{
    auto& exchange = call.player.state<RoomCoinExchange>();
    exchange.requireToday(call.world, kRenewed);
    const Json::Value offer = chosenOffer(call, call.world.data().section(kSample));
    const int count = call.number("buy_count");
    exchange.take(offer, count);
    call.player.pay({shownPrice(call, offer, count)});

    const Goods goods = piecesOf(Goods::read(json::member(offer, "goods")), count);
    require(goods.type != "ITEM" || call.player.stores().hasRoomFor(goods.id, goods.amount), kNotNow,
            "The store is full.");
    if (goods.type == "HOUSE_OBJECT")
        storeFurniture(houseOf(call.player), furnitureKind(call.world, goods.id).id, goods.amount);
    else
        call.player.credit({goods});
}

const AddActions kActions{once("house_coin_shop_get", getExchange),
                          once("house_coin_shop_buy", within("buy_info", exchange))};

} // namespace
} // namespace server
