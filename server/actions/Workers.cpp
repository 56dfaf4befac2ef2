// Residents at work: their places in a building, and who takes them.
#include "server/Workers.h"

#include "server/Actions.h"
#include "server/EventBuilding.h"
#include "server/Production.h"

#include <algorithm>

namespace server {
namespace {

/// Their prices, by the number of places that each step leads to.
std::map<int, Goods> placeSteps(const MasterData& data, int kind)
{
    // The order of the keys matters: buyPlace() looks for the next larger number and
    // firstWorkerPlaces() takes the smallest. If two rows name the same number, the later one
    // stays.
    std::map<int, Goods> steps;
    for (const Json::Value& row : data.rows("base/building_resident_slot_list", "objcec_id", kind))
        steps[json::number(row, "slot_count")] = Goods::read(json::member(row, "price"));
    return steps;
}

// A resident with a row for this kind of building is an expert there and is looked up in the
// private table, others in the public one. An unknown resident, or one without a fitting row, adds
// 0.
int efficiencyOf(const MasterData& data, const Resident& worker, int kind)
{
    const MasterData::Rows& known = data.rows("base/resident_list", "resident_id", worker.id);
    if (known.empty())
        return 0;
    const bool isExpert = std::ranges::any_of(
        data.rows("base/building_private_resident_list", "resident_id", worker.id),
        [kind](const Json::Value& row) { return json::number(row, "object_id") == kind; });
    const char* table =
        isExpert ? "base/building_private_resident_efficiency" : "base/building_public_resident_efficiency";
    // The first fitting row wins. For an expert of grade 3 only level 3 fits; for others a row of
    // level 0 fits every grade.
    for (const Json::Value& row : data.rows(table, "rank", json::text(known.front().get(), "rank")))
        if (const int level = json::number(row, "level"); level == worker.grade || (level == 0 && !isExpert))
            return json::number(row, "efficiency");
    return 0;
}

// Brings the queue up to that time, then clears the times of entries that were to start later,
// since they were reckoned with other workers. With a time of 100, an entry due to start at 160
// loses both its times, while one begun at 90 keeps them. The first entry and finished ones are
// left as they are.
void settleUpTo(Player owner, PlacedObject& building, Time at)
{
    settleQueue(owner, building, at);
    // An earlier action may have looked ahead of that time.
    for (std::size_t i = 1; i < building.queue.size(); ++i)
        if (QueueEntry& entry = building.queue[i]; entry.startsAt > at && entry.status != "FINISHED")
            entry.startsAt = entry.endsAt = 0;
}

// The common start of hiring, dismissing and buying a place: it finds the building and refuses one
// that is closed. The event building has to pass a check of its own as well.
PlacedObject& workplaceOf(const Call& call)
{
    beginBuildingEvent(call.player);
    PlacedObject& building = call.player.farm().object(call.integer("map_object_client_action_id"));
    require(building.isOpen, kNotNow, "The building is not open.");
    if (building.kind == kEventBuilding)
        requireEventBuilding(call.player);
    return building;
}

Json::Value hire(const Call& call)
{
    PlacedObject& building = workplaceOf(call);
    Resident& resident = residentOf(call.player, call.number("resident_id"));
    require(resident.isInStore(), kNotNow, "He is not free.");
    // Places are not stored one by one; those taken are counted from the residents who name this
    // building. With two places, one worker leaves room and two do not.
    require(std::ranges::count(residentsOf(call.player), building.id, &Resident::building) <
                building.residentSlots,
            kNoRoom, "No place is open there.");
    const Time at = call.startTime("reg_time");
    // Must come before he is entered: timeDecreaseRate() counts whoever names the building, and
    // the time until now belongs to the workers who were there before him.
    settleUpTo(call.player, building, at);
    resident.building = building.id;
    if (building.kind != kEventBuilding) // there he brings nothing else
        startRewards(residentKind(call.world, resident.id), resident, at);

    // The list tells the game in which order they have come.
    std::vector<Resident>& all = residentsOf(call.player);
    // The resident is a reference into this list, so the distance from its start is his index. The
    // rotation puts him last and keeps the others in order: A B C D becomes A C D B when B is
    // hired. After it the reference names someone else, hence the id is taken from the back.
    const auto place = all.begin() + (&resident - all.data());
    std::rotate(place, place + 1, all.end());
    return withResident({}, call.player, all.back().id);
}

void dismiss(const Call& call)
{
    PlacedObject& building = workplaceOf(call);
    Resident& worker = residentOf(call.player, call.number("resident_id"));
    require(worker.building == building.id, kNotNow, "He does not work there.");
    // Settled while he still counts as a worker, so the work up to this time keeps the help he
    // gave.
    settleUpTo(call.player, building, call.startTime("reg_time"));
    worker.building = 0;
    stopRewards(worker);
}

/// The game takes gems, whatever the price names.
void buyPlace(const Call& call)
{
    PlacedObject& building = workplaceOf(call);
    const auto steps = building.kind == kEventBuilding ? eventPlaces(call.player)
                                                       : placeSteps(call.world.data(), building.kind);
    // The first step above the present number: with steps 1, 2 and 3 and two places open, this is
    // the step to 3. At three there is none left.
    const auto next = steps.upper_bound(building.residentSlots);
    require(next != steps.end(), kNoRoom, "It can have no more places.");
    // Without this a missing or zero price would give the place away for nothing.
    require(next->second.amount > 0, kForbidden, "This place has no price.");
    call.player.pay({Goods::of(Currency::Gem, next->second.amount)});
    ++building.residentSlots;
}

// The different names lead to the same functions; the building's kind, not the action's name,
// decides whether the rules of the event apply.
const AddActions kActions{each("building_resident_poll", "building_resident_list", hire),
                          each("building_resident_keep", "building_resident_list", dismiss),
                          each("event_building_resident_poll", "building_resident_list", hire),
                          each("event_building_resident_keep", "building_resident_list", dismiss),
                          each("building_resident_slot_upgrade", "building_slot_list", buyPlace),
                          each("building_resident_slot_upgrade_cost", "building_slot_list", buyPlace)};

} // namespace

// The event's bonus on time is negative where it helps, so its sign is turned: -30 becomes a rate
// of 30, and -120 is held at 100. Elsewhere the efficiencies of those who work here are added up.
int timeDecreaseRate(Player owner, const PlacedObject& building)
{
    if (building.residentSlots == 0)
        return 0;
    if (building.kind == kEventBuilding)
        return std::min(-workersBonus(owner, building, "MAKE_TIME"), 100);
    int rate = 0;
    for (const Resident& resident : residentsOf(owner))
        if (resident.building == building.id)
            rate += efficiencyOf(owner.world().data(), resident, building.kind);
    return rate;
}

// Does nothing for a resident without work, or when his building is not found on the farm.
void settleWorkplace(Player owner, const Resident& worker, Time at)
{
    if (PlacedObject* building =
            worker.building != 0 ? owner.farm().objects().find(worker.building) : nullptr)
        settleUpTo(owner, *building, at);
}

// The smallest number in the price list, or 0 for a kind of building that has no rows there.
int firstWorkerPlaces(const MasterData& data, int kind)
{
    const auto steps = placeSteps(data, kind);
    return steps.empty() ? 0 : steps.begin()->first;
}

} // namespace server
