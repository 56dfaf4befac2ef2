#include "server/EventBuilding.h"

#include "server/Events.h"
#include "server/Refusal.h"
#include "server/Residents.h"
#include "server/World.h"

#include <algorithm>
#include <utility>

namespace server {
namespace {

constexpr const char* kType = "EVENT_BUILDING";

/// Whose event the building has served last; 0 for none.
struct Service
{
    static constexpr const char* kTopic = "event_building";

    int event = 0;

    void fields(auto&& field) { field("event_id", event); }
};

/// The entries of that list in the conditions of the event.
MasterData::Rows listed(World& world, const char* list)
{
    MasterData::Rows entries;
    if (const auto event = buildingEvent(world))
        for (const Json::Value& detail : event->details())
            for (const Json::Value& entry : json::list(json::member(detail, "condition"), list))
                entries.emplace_back(entry);
    return entries;
}

/// Rounded up, and never less than nothing, as the game does.
std::int64_t changedBy(std::int64_t amount, int percent)
{
    const std::int64_t more = amount * percent;
    return std::max<std::int64_t>(amount + (more > 0 ? (more + 99) / 100 : more / 100), 0);
}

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
    const auto last = buildingEvent(world);
    return last && world.now() < last->end ? last->id : 0;
}

void serve(Player owner, int event)
{
    if (std::exchange(owner.state<Service>().event, event) == event)
        return;
    const auto steps = event != 0 ? eventPlaces(owner.world()) : std::map<int, Goods>();
    for (const Id id : owner.farm().objects().idsWith("object_id", kEventBuilding)) {
        PlacedObject& building = owner.farm().object(id);
        clear(owner, building);
        building.residentSlots = steps.empty() ? 0 : steps.begin()->first;
    }
}

} // namespace

std::optional<Event> buildingEvent(World& world)
{
    std::optional<Event> last;
    for (const Event& event : Calendar(world).listed(kType))
        if (event.start <= world.now() && (!last || event.start > last->start))
            last = event;
    return last;
}

int workersBonus(Player owner, const PlacedObject& building, const char* effect)
{
    if (building.kind != kEventBuilding)
        return 0;
    const MasterData::Rows bonuses = listed(owner.world(), "building_resident_list");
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
    if (const int percent = workersBonus(owner, maker, "NEED_INGREDIENT"))
        for (Goods& price : prices)
            price.amount = changedBy(price.amount, percent);
    return prices;
}

Goods productOf(Player owner, const PlacedObject& maker, const ItemKind& item)
{
    if (maker.kind != kEventBuilding)
        return Goods::item(item.id, item.makeCount);
    for (const Json::Value& entry : listed(owner.world(), "event_building_item_to_currency_list"))
        if (json::number(entry, "item_id") == item.id)
            return {"EVENT_CURRENCY", json::number(entry, "event_currency_id"),
                    changedBy(item.makeCount, workersBonus(owner, maker, "GATHER_ITEM"))};
    throw Refusal{kUnknown, "The event takes nothing of this kind."};
}

void noteEventGoods(Player owner)
{
    if (const auto event = buildingEvent(owner.world()))
        if (Json::Value& notice = eventState(owner, *event)["shop_notice_flag"]; json::number(notice) == 0)
            notice = 1;
}

std::map<int, Goods> eventPlaces(World& world)
{
    std::map<int, Goods> steps;
    for (const Json::Value& entry : listed(world, "building_resident_slot_list"))
        if (json::number(entry, "object_id") == kEventBuilding)
            steps[json::number(entry, "slot_count")] = {json::text(entry, "price_type"),
                                                        json::number(entry, "price_id"),
                                                        json::integer(entry, "price_value")};
    return steps;
}

// --- Beginning and end -------------------------------------------------------------------------------------

void followBuildingEvent(Player owner)
{
    serve(owner, runningEvent(owner.world()));
}

void beginBuildingEvent(Player owner)
{
    if (const int running = runningEvent(owner.world()))
        serve(owner, running);
}

void endBuildingEvent(Player owner, const Event& event)
{
    if (owner.state<Service>().event == event.id && owner.world().hasCome(event.end))
        serve(owner, 0);
}

} // namespace server
