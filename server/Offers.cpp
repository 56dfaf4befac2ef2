/*
 * Makes the offers of the day out of a shop's rows, checks the price that the game has shown, and
 * keeps count of what a player takes from an exchange. Days are whole multiples of kDay on the
 * world's clock, and their remainders decide on sales and turns. An exchange is renewed before it
 * is read, since a new day empties its shares.
 */
#include "server/Offers.h"

namespace server {
namespace {

constexpr int kDaysOfSales = 7;
constexpr int kTurns = 3;

int dayOf(World& world)
{
    return static_cast<int>(world.now() / kDay);
}

Json::Value withPrice(World& world, const Json::Value& row)
{
    Json::Value offer = row;
    // Day 20000 leaves 1 when divided by 7, so rows with "sale_day" 1 are on sale then.
    const bool isOnSale =
        row.isMember("sale_day") && json::number(row, "sale_day") == dayOf(world) % kDaysOfSales;
    const int percent = isOnSale ? json::number(row, "sale_percent") : 0;
    const int price = json::number(json::member(row, "price_default"), "value");
    offer["sale_percent"] = percent;
    // Rounds down: 55 at 30 percent off is 3850 / 100, so 38. A 0 stands for no sale, and
    // shownPrice() then keeps the default price.
    offer["price_sale"] = percent > 0 ? price * (100 - percent) / 100 : 0;
    // These have served their purpose: offersOfToday() tests "turn" on the row itself, before this
    // copy is made.
    for (const char* own : {"sale_day", "turn", "from_level"})
        offer.removeMember(own);
    return offer;
}

} // namespace

Json::Value offersOfToday(World& world, const Json::Value& list)
{
    Json::Value found(Json::arrayValue);
    for (const Json::Value& row : list)
        if (!row.isMember("turn") || json::number(row, "turn") == dayOf(world) % kTurns)
            found.append(withPrice(world, row));
    return found;
}

Json::Value chosenOffer(const Call& call, const Json::Value& list)
{
    const int id = call.number("shop_id");
    for (const Json::Value& offer : offersOfToday(call.world, list))
        if (json::number(offer, "shop_id") == id)
            return offer;
    throw Refusal{kUnknown, "The shop does not have this."};
}

Goods shownPrice(const Call& call, const Json::Value& offer, int count)
{
    Goods price = Goods::read(json::member(offer, "price_default"));
    if (const int sale = json::number(offer, "price_sale"); sale > 0)
        price.amount = sale;
    // The game sends the price of the whole purchase: three at 38 must come as 114. A count of 0
    // or less fails the test for a positive amount.
    price.amount *= count;
    require(price.amount > 0 && call.integer("price_value") == price.amount, kNotNow,
            "The price is another one by now.");
    return price;
}

void Exchange::renew(World& world)
{
    // Assigning a whole new exchange also drops the shares of the day before.
    if (world.now() >= endsAt)
        *this = {.endsAt = (dayOf(world) + 1) * kDay};
}

void Exchange::requireToday(World& world, int code) const
{
    require(world.now() < endsAt, code, "The exchange has been renewed.");
}

void Exchange::take(const Json::Value& offer, int count)
{
    const int id = json::number(offer, "shop_id");
    auto share = std::ranges::find(shares, id, &ExchangeShare::offer);
    // Inserting may move the vector's elements, so the iterator that it returns replaces the old
    // one.
    if (share == shares.end())
        share = shares.insert(share, {.offer = id});
    // Compares with what is left, so that a huge count cannot overflow a sum. With a limit of 5
    // and 3 taken, 2 still pass.
    require(count >= 1 && count <= json::number(offer, "goods_limit") - share->count, kNotNow,
            "He has had his share of this today.");
    share->count += count;
}

} // namespace server
