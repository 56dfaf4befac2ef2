/*
 * Passes each deed on to the functions registered through AddDeedList, and works out which deeds
 * follow from ordering or gathering a product. For that, countMaking() and countGathering() look
 * up the object's kind in the master data and call countDeed() once for each deed type that
 * applies.
 */
#include "server/Deeds.h"

#include "server/Residents.h"
#include "server/World.h"

namespace server {
namespace {

using Count = void (*)(Player, const Deed&);

/// A function, for lists are added before main() runs.
std::vector<Count>& lists()
{
    // Made at the first call, so it is there whichever source registers first.
    static std::vector<Count> all;
    return all;
}

/// The game looks into the first building of the kind, whichever the goods come from.
bool hasWorkerIn(Player player, int kind)
{
    const Records<PlacedObject> objects = player.farm().objects();
    return std::ranges::any_of(residentsOf(player), [&](const Resident& resident) {
        const PlacedObject* workplace = resident.building != 0 ? objects.find(resident.building) : nullptr;
        return workplace && workplace->kind == kind;
    });
}

} // namespace

AddDeedList::AddDeedList(Count count)
{
    // The order between sources is not fixed, so no list may rely on another having counted before
    // it.
    lists().push_back(count);
}

void countDeed(Player player, const Deed& deed)
{
    for (const Count count : lists())
        count(player, deed);
}

void countMaking(Player player, const PlacedObject& maker)
{
    const Json::Value& kind = player.world().data().row("base/object", "object_id", maker.kind);
    if (json::text(kind, "object_type") == "ANIMAL")
        countDeed(player, {"GIVE_FEED_COUNT"});
    if (json::text(kind, "object_code") == "fisher_tobbin")
        countDeed(player, {"ORDER_NPC_DELIVER_COUNT_FISHER_TOBBIN"});
}

void countGathering(Player player, const PlacedObject& maker, const ItemKind& item)
{
    const Json::Value& kind = player.world().data().row("base/object", "object_id", maker.kind);
    const std::string type = json::text(kind, "object_type");
    // This type counts gatherings, while those with item.makeCount count products: a tree that
    // gives 3 adds 1 here and 3 to ITEM_GATHER_COUNT_OBJECT_TYPE_TREE.
    countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE", 1, {type}});
    if (type == "FIELD" || type == "TREE")
        countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE_" + type, item.makeCount});
    for (const char* each : {"ITEM_GATHER_COUNT_ITEM_ID", "FISHING_GATHER_COUNT_ITEM_ID"})
        countDeed(player, {each, item.makeCount, {std::to_string(item.id)}});
    if (json::text(kind, "object_code") == "mine")
        countDeed(player, {"MINE_GATHER_COUNT"});
    if (hasWorkerIn(player, maker.kind))
        countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE_BUILDING_TOBBIN"});
}

} // namespace server
