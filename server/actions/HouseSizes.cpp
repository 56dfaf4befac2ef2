// Larger rooms for the player's house: he buys a size once, and may then move between those that are his.
#include "server/Actions.h"
#include "server/House.h"

#include <algorithm>

namespace server {
namespace {

constexpr const char* kSizes = "house_expand_list";

bool owns(const House& house, const house::Room& room)
{
    return std::ranges::any_of(house.sizes, [&](const house::Size& size) {
        return size.house == room.house && size.size == room.size;
    });
}

/// One of his houses as it would be in the size that the game names.
house::Room wantedRoom(const Call& call, House& house)
{
    house::Room room = roomOf(house, call.number("house_id"));
    room.size = call.number("expand_id");
    return room;
}

void buy(const Call& call)
{
    House& house = houseOf(call.player);
    const house::Room wanted = wantedRoom(call, house);
    const Json::Value& plan = roomPlan(call.world, wanted);
    const Goods price{json::text(plan, "prdType"), json::number(plan, "prdId"),
                      json::integer(plan, "prdValue")};
    require(!owns(house, wanted), kNotNow, "He has this size already.");
    require(json::number(plan, "unlockLevel") <= call.player.level(), kNotNow,
            "The level does not allow this yet.");
    require(price.amount > 0, kForbidden, "This size is not for sale.");
    call.player.pay({price}, call.shortfall());
    house.sizes.push_back({wanted.house, wanted.size});
}

void storeAll(Player player, int houseId)
{
    House& house = houseOf(player);
    const Records<Furniture> pieces = player.records<Furniture>();
    for (const Id id : pieces.idsWith("house_id", houseId)) {
        storeFurniture(house, furniture(player, id).kind, 1);
        pieces.erase(id);
    }
}

/// A room that is as large or larger has the same tiles, so all stays where it is. Floor and wall come along
/// into any.
void moveInto(const Call& call)
{
    House& house = houseOf(call.player);
    const house::Room wanted = wantedRoom(call, house);
    house::Room& room = roomOf(house, wanted.house);
    require(owns(house, wanted), kForbidden, "This size is not his.");
    require(room.size != wanted.size, kNotNow, "He lives there already.");
    const auto sideOf = [&](const house::Room& sized) {
        return json::number(roomPlan(call.world, sized), "expandSize");
    };
    if (sideOf(wanted) < sideOf(room))
        storeAll(call.player, room.house);
    room.size = wanted.size;
    countRoom(call.player);
}

const AddActions kActions{each("house_expand_buy", kSizes, buy), each("house_expand_buy_cost", kSizes, buy),
                          each("house_expand_change", kSizes, moveInto)};

} // namespace
} // namespace server
