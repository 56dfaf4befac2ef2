/*
 * Ties the event building of a farm to one event at a time, whose id is kept in the player's
 * state. That id decides everything else: the conditions of the event it names give the worker
 * bonuses, the currency for gathered goods and the prices of worker places. Whenever the id
 * changes, serve empties the buildings and sets their places anew. Call followBuildingEvent or
 * beginBuildingEvent before work is done there, since without a served event the lists are empty,
 * bonuses are 0 and gathered goods are refused.
 */
#include "server/EventBuilding.h"

#include "server/EventGoods.h"
#include "server/Events.h"
#include "server/Refusal.h"
#include "server/Residents.h"
#include "server/World.h"

#include <algorithm>
#include <utility>

namespace server {
namespace {

constexpr const char* kType = "EVENT_BUILDING";
constexpr int kFromLevel = 8;  // as in the game
constexpr int kPlacesLeft = 1; // for workers, until the next event; the game leaves as many

/// Whose event the building has served last; 0 for none.
struct Service
{
    static constexpr const char* kTopic = "event_building";

    int event = 0;

    void fields(auto&& field) { field("event_id", event); }
};

/// The entries of that list in the conditions of the event.
MasterData::Rows listed(Player owner, const char* list)
{
    // Collects from all details of the event. It stays empty when the player has no event, so
    // bonuses and places need no check of their own.
    MasterData::Rows entries;
    if (const auto event = buildingEvent(owner))
        for (const Json::Value& detail : event->details())
            for (const Json::Value& entry : json::list(json::member(detail, "condition"), list))
                entries.emplace_back(entry);
    return entries;
}

/// Rounded up, and never less than nothing, as the game does.
std::int64_t changedBy(std::int64_t amount, int percent)
{
    // 5 at 10 percent gives 50, rounded up to 1, so 6. 7 at -20 percent gives -140, which the
    // division cuts to -1, so 6 again. At -100 percent or below the result is 0.
    const std::int64_t more = amount * percent;
    return std::max<std::int64_t>(amount + (more > 0 ? (more + 99) / 100 : more / 100), 0);
}

// Brings a building back to its beginning: workers are free, waiting and finished products are
// dropped without being credited, and slots beyond the first ones are lost.
void clear(Player owner, PlacedObject& building)
{
    for (Resident& worker : residentsOf(owner))
        if (worker.building == building.id) {
            worker.building = 0;
            stopRewards(worker);
        }
    building.queue.clear();
    building.busyUntil = 0;
    building.slots = owner.world().data().object(building.kind).fewestSlots;
}

int runningEvent(World& world)
{
    // Gives 0 when none runs, the same value that Service holds for no event, so the result can go
    // straight to serve.
    const auto running = Calendar(world).running(kType);
    return running.empty() ? 0 : running.front().id; // the game knows no other
}

void serve(Player owner, int event)
{
    // The new id is stored before anything else, because eventPlaces below finds its event through
    // it. The same id again changes nothing, so repeated calls leave the work in the building
    // alone.
    if (std::exchange(owner.state<Service>().event, event) == event)
        return;
    const auto steps = eventPlaces(owner);
    for (const Id id : owner.farm().objects().idsWith("object_id", kEventBuilding)) {
        PlacedObject& building = owner.farm().object(id);
        clear(owner, building);
        // The map is sorted, so its first key is the smallest step. Without steps the building
        // keeps at most one place, and one that had none gets none.
        building.residentSlots =
            steps.empty() ? std::min(building.residentSlots, kPlacesLeft) : steps.begin()->first;
    }
}

} // namespace

std::optional<Event> buildingEvent(Player owner)
{
    // Searches what the calendar lists, not just what runs, so an event that is over is still
    // found as long as it is listed there.
    for (const Event& event : Calendar(owner.world()).listed(kType))
        if (event.id == owner.state<Service>().event)
            return event;
    return std::nullopt;
}

void requireEventBuilding(Player player)
{
    require(player.level() >= kFromLevel, kNotNow, "The level does not allow this yet.");
}

// Adds up the entries that fit a worker in this building, this kind and this effect: two workers
// with 10 and 5 give 15. The sum may be negative, which lowers what it is applied to.
int workersBonus(Player owner, const PlacedObject& building, const char* effect)
{
    if (building.kind != kEventBuilding)
        return 0;
    const MasterData::Rows bonuses = listed(owner, "building_resident_list");
    int total = 0;
    for (const Resident& resident : residentsOf(owner))
        for (const Json::Value& bonus : bonuses)
            if (resident.building == building.id && json::number(bonus, "resident_id") == resident.id &&
                json::number(bonus, "object_id") == building.kind &&
                json::text(bonus, "effect_type") == effect)
                total += json::number(bonus, "effect_value");
    return total;
}

Prices ingredientsAt(Player owner, const PlacedObject& maker, int item)
{
    Prices prices = owner.world().data().ingredients(item);
    // Each ingredient is rounded by itself, so a small one may not sink: at -20 percent 5 becomes
    // 4, but 4 stays 4.
    if (const int percent = workersBonus(owner, maker, "NEED_INGREDIENT"))
        for (Goods& price : prices)
            price.amount = changedBy(price.amount, percent);
    return prices;
}

void creditEventGoods(Player owner, const PlacedObject& maker, const ItemKind& item)
{
    // The first entry for the item decides, and later ones for the same item are not looked at.
    for (const Json::Value& entry : listed(owner, "event_building_item_to_currency_list")) {
        if (json::number(entry, "item_id") != item.id)
            continue;
        // There is an event here, since listed gives entries only when buildingEvent finds one.
        const Event event = *buildingEvent(owner);
        addEventCurrency(owner, event, json::number(entry, "event_currency_id"),
                         changedBy(item.makeCount, workersBonus(owner, maker, "GATHER_ITEM")));
        // Set only from 0, so any other value that is already there stays.
        if (Json::Value& notice = eventState(owner, event)["shop_notice_flag"]; json::number(notice) == 0)
            notice = 1;
        return;
    }
    throw Refusal{kUnknown, "The event takes nothing of this kind."};
}

std::map<int, Goods> eventPlaces(Player owner)
{
    // Keyed by the number of places, so two entries for the same number leave the later one.
    std::map<int, Goods> steps;
    for (const Json::Value& entry : listed(owner, "building_resident_slot_list"))
        if (json::number(entry, "object_id") == kEventBuilding)
            steps[json::number(entry, "slot_count")] = {json::text(entry, "price_type"),
                                                        json::number(entry, "price_id"),
                                                        json::integer(entry, "price_value")};
    return steps;
}

// --- Beginning and end -------------------------------------------------------------------------------------

void followBuildingEvent(Player owner)
{
    // Switches even if the player has not yet been told of the end of the old event, and empties
    // the building when another event runs or none.
    serve(owner, runningEvent(owner.world()));
}

void beginBuildingEvent(Player owner)
{
    // An event that is still served stays, even when it is over and the next has begun;
    // endBuildingEvent makes way for that one.
    if (!buildingEvent(owner))
        serve(owner, runningEvent(owner.world()));
}

void endBuildingEvent(Player owner, const Event& event)
{
    // Both must hold: a late call for an earlier event must not empty the building for the present
    // one, and a call before the end must not cut it short.
    if (owner.state<Service>().event == event.id && owner.world().hasCome(event.end))
        serve(owner, 0);
}

} // namespace server
