// Rods, baits and accessories: which of them the player uses, and what it takes to keep them in order.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Fishing.h"
#include "server/Mail.h"

#include <set>

namespace server {
namespace {

using namespace fishing;

constexpr int kBasicRod = 10001;
// Counts different rods, since compose() gathers their ids in a set.
constexpr std::size_t kMostMaterials = 6;

std::string rankOf(const World& world, const Rod& rod)
{
    return std::to_string(json::number(rodKind(world, rod.kind), "rank_id"));
}

// Each event is counted twice, once for any rod and once for its rank. ROD_REPAIR_COUNT, for one,
// also counts as ROD_REPAIR_COUNT_BY_RARITY_ID with the rank as text.
void countRod(Player player, const std::string& type, const Rod& rod)
{
    countDeed(player, {fishingDeed(type)});
    countDeed(player, {fishingDeed(type + "_BY_RARITY_ID"), 1, {rankOf(player.world(), rod)}});
}

// Goes over the whole list, so that the earlier choice is cleared in the same pass. A key that
// nothing in the list has would leave nothing chosen, which is why the callers look the thing up
// first and pass on the key of what they found.
template <class Owned, class Key, class Wanted>
void choose(std::vector<Owned>& all, Key key, Wanted wanted)
{
    for (Owned& owned : all)
        owned.isChosen = owned.*key == wanted;
}

void chooseRod(const Call& call)
{
    Fisher& fisher = fisherOf(call.player);
    choose(fisher.rods, &Rod::id, rodOf(fisher, call.number("rod_instance_id")).id);
}

void chooseBait(const Call& call)
{
    Fisher& fisher = fisherOf(call.player);
    choose(fisher.baits, &Bait::kind, baitOf(fisher, call.number("bait_id")).kind);
}

// --- Repairs -----------------------------------------------------------------------------------------------

/// So much for each use since the last repair. Who does not pay that uses one tool, or gems for one that he
/// lacks.
Goods priceOfRepair(const Call& call, const Json::Value& kind, int wear, Currency tool,
                    const char* gemsPerTool)
{
    // Stands before the multiplication, as a wear of zero would make the price zero too.
    require(wear > 0, kNotNow, "It is as good as new.");
    Goods price = Goods::read(json::member(kind, "repair_conf"));
    // A configured amount of 20 and a wear of 3 make 60.
    price.amount *= wear;
    // The amount is taken from the price itself, so the comparison turns on the currency alone.
    const bool isPaidInGems = price == Goods::of(Currency::Gem, price.amount);
    // A price that is in gems already stays as it is, even where a shortfall may be covered. For
    // other currencies a single tool, or the gems for it, pays for the whole wear, however great.
    if (call.shortfall() != Shortfall::Refused && !isPaidInGems)
        price = call.player.wallet().count(tool) > 0
                    ? Goods::of(tool, 1)
                    : Goods::of(Currency::Gem, fishingFactor(call.world, gemsPerTool));
    require(price.amount > 0, kForbidden, "It cannot be repaired.");
    return price;
}

void repairRod(const Call& call)
{
    Rod& rod = rodOf(fisherOf(call.player), call.number("rod_instance_id"));
    // The price is worked out from rod.wear, so the wear may be cleared only after this.
    call.player.pay({priceOfRepair(call, rodKind(call.world, rod.kind), rod.wear, Currency::RodRepairTool,
                                   "EXCHANGE_RATE_GEM_PER_ROD_REPAIR_TOOL")});
    rod.wear = 0;
    countRod(call.player, "ROD_REPAIR_COUNT", rod);
}

void repairAccessory(const Call& call)
{
    Accessory& accessory = accessoryOf(fisherOf(call.player), call.integer("accessory_client_id"));
    call.player.pay(
        {priceOfRepair(call, accessoryKind(call.world, accessory.kind), accessory.wear,
                       Currency::AccessoryRepairTool, "EXCHANGE_RATE_GEM_PER_ACCESSORY_REPAIR_TOOL")});
    accessory.wear = 0;
    countDeed(call.player, {fishingDeed("ACCESSORY_REPAIR_COUNT")});
}

// --- Composing ---------------------------------------------------------------------------------------------

void putAside(Accessory& accessory)
{
    // Slots are numbered from 1, so zero in both fields means that it sits on no rod. Its wear is
    // left alone.
    accessory.rod = accessory.slot = 0;
}

/// Other rods are used up for the experience of one. Their accessories stay.
void compose(const Call& call)
{
    const World& world = call.world;
    Fisher& fisher = fisherOf(call.player);
    const int resultId = call.number("result_instance_id");
    // The result is not kept: the rod is looked up here before anything is paid or used up, and
    // again once the list has changed.
    rodOf(fisher, resultId);
    std::set<int> materials;
    int exp = 0;
    // This loop only checks and adds up. Nothing of the player's changes until all materials have
    // passed.
    for (const Json::Value& value : json::list(call.data, "material_instance_id")) {
        const Rod& material = rodOf(fisher, json::number(value));
        // The insertion comes last and fails for an id that is in the set already, so a rod named
        // twice is refused instead of giving its experience twice.
        require(material.id != resultId && !material.isChosen && material.kind != kBasicRod &&
                    materials.insert(material.id).second,
                kForbidden, "This rod cannot be used up.");
        // What a rod gives depends on its rank alone, not on its wear or on what it has learned.
        const int rank = json::number(rodKind(world, material.kind), "rank_id");
        exp += json::number(world.data().row("tsuri/rod_rank_list", "rank_id", rank), "compose_exp");
    }
    // An empty list leaves exp at zero and is refused here as well.
    require(exp > 0 && materials.size() <= kMostMaterials, kMalformed, "One to six rods are used up.");

    // The factor is in tenths of a coin for each point of experience. A factor of 5 and 30 points
    // cost 15 coins. A factor of 1 and 5 points come to half a coin, which is cut to 0 and then
    // raised to the least price of 1.
    const float perExp = static_cast<float>(fishingFactor(world, "ROD_COMPOSE_DEFAULT_PRICE")) * 0.1f;
    const auto price = std::max<std::int64_t>(1, static_cast<std::int64_t>(perExp * static_cast<float>(exp)));
    call.player.pay({Goods::of(Currency::FishCoin, price)}, call.shortfall());
    // Must be done while the used rods are known by their ids, or the accessories would go on
    // naming rods that no longer exist.
    for (Accessory& accessory : fisher.accessories)
        if (materials.contains(accessory.rod))
            putAside(accessory);
    std::erase_if(fisher.rods, [&](const Rod& rod) { return materials.contains(rod.id); });
    // Erasing moves the rods within the vector, so a reference taken before it could now name
    // another rod or none.
    Rod& result = rodOf(fisher, resultId);
    teach(call.player, result, exp);
    countRod(call.player, "ROD_COMPOSE_COUNT", result);
}

// --- Accessories -------------------------------------------------------------------------------------------

void equip(const Call& call)
{
    Fisher& fisher = fisherOf(call.player);
    Accessory& accessory = accessoryOf(fisher, call.integer("accessory_client_id"));
    const Rod& rod = rodOf(fisher, call.number("rod_instance_id"));
    const int slot = call.number("rod_slot_idx");
    // With a slot_num of 3 the slots 1, 2 and 3 are accepted, and 0 and 4 are not.
    require(slot >= 1 && slot <= json::number(rodKind(call.world, rod.kind), "slot_num"), kNoRoom,
            "The rod has no such slot.");
    // With a durability of 10 a wear of 9 still passes and a wear of 10 does not.
    require(accessory.wear < json::number(accessoryKind(call.world, accessory.kind), "durability"), kNotNow,
            "It is worn out.");
    // Keeps one accessory to a slot. If the accessory sits in this very slot already, it is put
    // aside too and gets its place back below.
    for (Accessory& other : fisher.accessories)
        if (other.rod == rod.id && other.slot == slot)
            putAside(other);
    // An accessory knows its one place, so writing the new one also frees the slot where it was
    // before.
    accessory.rod = rod.id;
    accessory.slot = slot;
}

void unequip(const Call& call)
{
    putAside(accessoryOf(fisherOf(call.player), call.integer("accessory_client_id")));
}

/// The money comes by mail.
void sell(const Call& call)
{
    Fisher& fisher = fisherOf(call.player);
    // A copy, because its id is still compared while the erasure below moves and removes the
    // elements of the list.
    const Accessory sold = accessoryOf(fisher, call.integer("accessory_client_id"));
    const Json::Value& kind = accessoryKind(call.world, sold.kind);
    const int left = json::number(kind, "durability") - sold.wear;
    // Each use that is left has its price: a durability of 50, a wear of 20 and a value of 3 bring
    // 90. With nothing left a fixed price is paid instead.
    const std::int64_t price = left > 0 ? left * json::integer(json::member(kind, "sell_conf"), "value")
                                        : fishingFactor(call.world, "ACCESSORY_ZERO_DURABILITY_SELL_PRICE");
    std::erase_if(fisher.accessories, [&](const Accessory& accessory) { return accessory.id == sold.id; });
    sendFishingMail(call.player, MailText::SoldAccessory, Goods::of(Currency::FishCoin, price));
    countDeed(call.player, {fishingDeed("ACCESSORY_SELL_COUNT")});
}

// The names that end in _cost share their function with the plain ones. The functions tell them
// apart by call.shortfall() only, so a change to one holds for both.
const AddActions kActions{once("tsuri_rod_equip", chooseRod),
                          once("tsuri_bait_equip", chooseBait),
                          once("tsuri_rod_compose", within("compose_info", compose)),
                          once("tsuri_rod_compose_cost", within("compose_info", compose)),
                          once("tsuri_rod_repair", repairRod),
                          once("tsuri_rod_repair_cost", repairRod),
                          once("tsuri_slot_accessory_equip", within("equip_info", equip)),
                          once("tsuri_slot_accessory_unequip", unequip),
                          once("tsuri_slot_accessory_repair", repairAccessory),
                          once("tsuri_slot_accessory_repair_cost", repairAccessory),
                          once("tsuri_slot_accessory_sell", sell)};

} // namespace
} // namespace server
