// The way into a house: the player's own, a neighbour's, or that of somebody whom chance names.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Home.h"
#include "server/House.h"
#include "server/HouseVisits.h"
#include "server/Lodgers.h"
#include "server/Residents.h"
#include "server/Social.h"

#include <algorithm>

namespace server {
namespace {

/// Whose house the player's game has asked for last.
constexpr const char* kLastHouse = "last_house";

Json::Value roomsOf(const House& house)
{
    Json::Value list(Json::arrayValue);
    for (const house::Room& room : house.rooms)
        list.append(record({{"house_id", room.house},
                            {"current_expand_id", room.size},
                            {"current_tile_id", room.floor.kind},
                            {"current_wall_id", room.wall.kind},
                            {"is_current_house", room.house == house.shownRoom}}));
    return list;
}

/// Floors and walls are among them, so that the game learns their ids.
Json::Value thingsOf(Player owner)
{
    Json::Value list = toJson(owner.records<Furniture>().all());
    for (const house::Room& room : houseOf(owner).rooms)
        for (const house::Surface& surface : {room.floor, room.wall})
            list.append(toJson(Furniture{.id = surface.id, .kind = surface.kind, .house = room.house}));
    return list;
}

Json::Value getHouse(const Call& call)
{
    const Player owner = call.world.player(json::integer(call.data));
    const bool isOwn = owner.id() == call.player.id();
    const House& house = isOwn ? moveIn(owner) : houseOf(owner);
    call.player[kLastHouse] = owner.id();
    noteHouseVisitor(owner, call.player);
    if (!isOwn)
        countDeed(call.player, {"ROOM_VISIT_COUNT"});
    offerVisitRewards(call.player, owner);
    if (isOwn)
        startYields(owner);
    Json::Value reply(Json::objectValue);
    introduceOwner(reply, owner, call.player);
    reply["house_client_action_id"] = house.lastId + 1;
    reply["house_own_list"] = roomsOf(house);
    reply["house_expand_list"] = toJson(house.sizes);
    reply["house_map_static_object_list"] = thingsOf(owner);
    reply["house_inven_object_list"] = furnitureCounts(owner, isOwn);
    reply["house_resident_deco_list"] = exchangedDecorations(call.player);
    reply["user_house_info"] =
        record({{"house_grade", house.residentGrade},
                {"daily_house_visit_resident_reward_count", visitLeavesToday(call.player)},
                {"daily_house_visit_resident_reward_reset_date", visitResetDate(call.world)}});
    if (isOwn) // a session can begin in the house
        addBelongings(reply, owner);
    return followedBy(std::move(reply), "house_resident_all_get", allLodgers(owner, call.player));
}

/// Also asked about those who have left the game: a list may still name them.
Json::Value isOpen(const Call& call)
{
    const Id owner = json::integer(call.data);
    return record(
        {{"user_id", owner}, {"is_open", call.world.hasPlayer(owner) && hasHouse(call.world.player(owner))}});
}

/// Neither his own nor, if there is a choice, the one in which he is now.
Json::Value chooseHouse(const Call& call)
{
    std::vector<Id> open = call.world.players();
    std::erase_if(open, [&](Id id) {
        return !hasHouse(call.world.player(id)) || !isOfferedTo(call.player, call.world.player(id));
    });
    require(!open.empty(), kNotNow, "Nobody else has a house.");
    if (open.size() > 1)
        std::erase(open, json::integer(call.player[kLastHouse]));
    return record({{"target_user_id", call.world.lots("houses").anyOf(open)}});
}

const AddActions kActions{each("user_house_get", "user_list", getHouse, "user_house_list"),
                          each("user_house_valid_check", "user_list", isOpen),
                          once("random_user_house_get", chooseHouse)};

} // namespace
} // namespace server
