// The secret shop. It opens by the server's own count of its missions, and sells its residents to those who
// have bought every object. An object is bought when it is set down, so the event may be over when that
// arrives.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/House.h"
#include "server/Mail.h"
#include "server/Objects.h"
#include "server/Residents.h"
#include "server/Session.h"

#include <algorithm>

namespace server {
namespace {

constexpr const char* kList = "secret_shop_buy_list";

/// From the last detail, as the game reads them.
const Json::Value& part(const Event& event, const char* name)
{
    return json::member(json::element(event.details(), event.details().size() - 1), name);
}

Event shopOf(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == "SECRET_SHOP", kUnknown, "This event has no such shop.");
    // Purchases are taken for kTimeInTransit beyond the end, for those made in time that arrive
    // late.
    require(call.world.hasCome(event.start) && call.world.now() < event.end + kTimeInTransit, kNotNow,
            "The shop has gone.");
    require(json::number(part(event, "condition"), "level") <= call.player.level(), kNotNow,
            "The level does not allow this yet.");
    return event;
}

// Every mission listed must have reached its count: where one asks for 5, a count of 4 keeps the
// shop closed. An event that lists no missions is open at once.
void requireMissions(const Event& event, const Json::Value& state)
{
    const Json::Value& counts = json::member(state, "mission_info");
    for (const Json::Value& mission : json::list(part(event, "condition"), "activate_mission_info"))
        require(json::number(counts, std::to_string(json::number(mission, "mission_id"))) >=
                    json::number(mission, "mission_count"),
                kNotNow, "The shop is still closed to him.");
}

bool isResident(const Json::Value& product)
{
    // Looks for the word anywhere in the type, so longer types that contain it are treated as
    // residents too.
    return json::text(product, "product_type").find("RESIDENT") != std::string::npos;
}

std::string numberOf(const Json::Value& product)
{
    return std::to_string(json::number(product, "id"));
}

// Goes by which product ids are present in bought, not by their counts. It must therefore run
// before buy touches the entry of this product, since that access creates it.
void requireForSale(const Event& event, const Json::Value& resident, const Json::Value& bought)
{
    require(!bought.isMember(numberOf(resident)), kNotNow, "He has moved in already.");
    for (const Json::Value& product : json::list(part(event, "reward"), "sell_product_list"))
        require(json::text(product, "product_type") != "OBJECT" || bought.isMember(numberOf(product)),
                kNotNow, "The objects come first.");
}

/// A thing for the house has the price that it has there.
Prices pricesOf(const Call& call, const Json::Value& product)
{
    const int id = json::number(product, "product_id");
    // Depends on how many of the same piece he has already placed, so it is worked out anew for
    // each purchase.
    if (json::text(product, "product_type") == "HOUSE_OBJECT")
        return furniturePrices(call.world, furnitureKind(call.world, id), placedFurniture(call.player, id));
    const Goods price{json::text(product, "price_type"), json::number(product, "price_id"),
                      json::integer(product, "price_value")};
    // Refuses products that ask for anything but a currency, and those with no amount, which would
    // otherwise be given away.
    require(price.type == "CURRENCY" && price.amount > 0, kForbidden, "It has no price.");
    return {price};
}

/// All that is no object of the farm. A resident moves in at once.
Json::Value sell(const Call& call, const Json::Value& product)
{
    call.player.pay(pricesOf(call, product));
    // Asked before anything is credited, because it depends on the residents he has now. One who
    // can rise no further becomes the replacement, and that goes out by mail if it is not a
    // resident itself.
    const Goods goods =
        worthTo(call.player, {json::text(product, "product_type"), json::number(product, "product_id"), 1});
    if (goods.type != "RESIDENT") {
        sendMail(call.player, MailText::EventShop, goods);
        return {};
    }
    call.player.credit({goods});
    return withResident({}, call.player, goods.id);
}

Json::Value buy(const Call& call)
{
    const Event event = shopOf(call);
    Json::Value& state = eventState(call.player, event);
    requireMissions(event, state);

    const Json::Value& products = json::list(part(event, "reward"), "sell_product_list");
    // The request names the product by its id in the shop's list, which is not the product_id of
    // the thing sold.
    const auto product = std::find_if(products.begin(), products.end(), [&](const Json::Value& each) {
        return json::number(each, "id") == call.number("id");
    });
    require(product != products.end(), kUnknown, "The shop has no such product.");
    Json::Value& bought = state["product_buy_info"];
    if (isResident(*product))
        requireForSale(event, *product, bought);
    // Counted under the shop's id, where requireForSale looks for it: buying the last object is
    // what opens the sale of residents.
    Json::Value& count = bought[numberOf(*product)];
    count = json::number(count) + 1;

    if (json::text(*product, "product_type") != "OBJECT")
        return sell(call, *product);
    const ObjectKind kind = call.world.data().object(json::number(*product, "product_id"));
    // The request names the object as well, and it has to be the one this product sells, as the
    // purchase goes on with the kind from the master data.
    require(call.number("object_id") == kind.id, kUnknown, "This product is another object.");
    buyElsewhere(call, kind);
    return {};
}

const AddActions kActions{each("secret_shop_buy", kList, buy), each("secret_shop_buy_cost", kList, buy)};

} // namespace
} // namespace server
