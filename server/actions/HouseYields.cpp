// Some furniture yields rewards from time to time: a list of them, which the player takes one by one. Then
// the next wait begins.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/House.h"

namespace server {
namespace {

// A piece carries its own progress: yieldsAt is the time its rewards are ready, or 0 while no wait
// runs, and yielded is the index of the next reward. startYield sets the time, and gather hands
// out one reward per call until the list is through, then clears both and starts over. dueYield
// looks without changing anything.
constexpr const char* kYields = "house/house_building_deco_list";

// Null both for a kind without a row and for one whose reward list is empty, so callers need one
// test.
const Json::Value* yieldOf(const World& world, const Furniture& piece)
{
    const auto& rows = world.data().rows(kYields, "house_object_id", piece.kind);
    return rows.empty() || json::list(rows.front(), "reward_list").empty() ? nullptr : &rows.front().get();
}

void give(Player player, const Goods& reward)
{
    if (reward.type == "HOUSE_OBJECT")
        return storeFurniture(houseOf(player), furnitureKind(player.world(), reward.id).id, reward.amount);
    // This comes before the credit and before gather counts the reward as taken.
    require(reward.type != "ITEM" || player.stores().hasRoomFor(reward.id, reward.amount), kNoRoom,
            "The store is full.");
    player.credit({reward});
    // The amount is compared with itself, so this tests for leaves of any amount.
    if (reward == Goods::of(Currency::Leaf, reward.amount))
        countDeed(player, {"HOUSE_GET_LEAF", reward.amount});
}

void gather(const Call& call)
{
    Furniture& piece = furniture(call.player, call.integer("client_action_id"));
    const Json::Value* kind = yieldOf(call.world, piece);
    require(kind && piece.yieldsAt != 0, kForbidden, "This thing yields nothing.");
    const Time when = call.startTime("get_time");
    require(when + World::kClockTolerance >= piece.yieldsAt, kNotNow, "Its reward is not there yet.");
    // The game must name how many it has already taken: 0 for the first. A repeated request no
    // longer matches, as yielded has moved on.
    require(call.number("get_count") == piece.yielded, kNotNow, "Another of its rewards comes first.");
    const Json::Value& rewards = json::list(*kind, "reward_list");
    give(call.player, Goods::read(rewards[piece.yielded]));
    // Of three rewards, the first two leave here with yielded at 1 and 2. yieldsAt stays as it is,
    // so the next one needs no new wait.
    if (++piece.yielded < static_cast<int>(rewards.size()))
        return;
    // Must be cleared first, because startYield leaves a piece alone whose yieldsAt is not 0.
    piece.yieldsAt = piece.yielded = 0;
    startYield(call.player, piece, when);
}

const AddActions kActions{once("house_building_deco_autogen_gather", within("autogen_data", gather))};

} // namespace

void startYield(Player player, Furniture& piece, Time from)
{
    const Json::Value* kind = piece.yieldsAt == 0 ? yieldOf(player.world(), piece) : nullptr;
    if (kind && player.level() >= json::number(*kind, "unlock_level"))
        piece.yieldsAt = from + json::integer(*kind, "autogen_time");
}

Goods dueYield(Player player)
{
    const Time now = player.world().now();
    for (const Furniture& piece : player.records<Furniture>().all()) {
        const Json::Value* kind =
            piece.yieldsAt != 0 && piece.yieldsAt <= now ? yieldOf(player.world(), piece) : nullptr;
        if (!kind)
            continue;
        const Goods reward = Goods::read(json::element(json::list(*kind, "reward_list"), piece.yielded));
        // Currency is not passed on as such: one piece of the same kind stands in for it.
        return reward.type == "CURRENCY" ? Goods{"HOUSE_OBJECT", piece.kind, 1} : reward;
    }
    return {};
}

void startYields(Player player)
{
    // Pieces that are already waiting keep their time.
    const Records<Furniture> pieces = player.records<Furniture>();
    for (const Json::Value& kind : player.world().data().section(kYields))
        for (const Id id : pieces.idsWith("object_id", json::number(kind, "house_object_id")))
            startYield(player, furniture(player, id), player.world().now());
}

} // namespace server
