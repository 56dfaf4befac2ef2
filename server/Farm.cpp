/*
 * Places, finds and removes the objects on a player's farm, and counts those in his storage. A
 * Farm holds only the world and the owner's id; what it changes lies in the player's records and
 * in his "stored_objects", which is why const methods can write. Placing, checking for room and
 * taking from storage are separate steps that do not call each other, so a caller has to combine
 * them. What the level allows is read from the unlock rows of the master data.
 */
#include "server/Farm.h"

#include "server/Refusal.h"
#include "server/Workers.h"
#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

constexpr const char* kStored = "stored_objects";

// Rows of another type may have the same target id, so the type is checked too. The level named in
// the row is enough by itself.
bool isReached(const Json::Value& unlock, int level)
{
    return json::text(unlock, "type") == "OBJECT" && json::number(unlock, "user_level") <= level;
}

} // namespace

Player Farm::owner() const
{
    return {m_world, m_owner};
}

Records<PlacedObject> Farm::objects() const
{
    return owner().records<PlacedObject>();
}

PlacedObject& Farm::object(Id id) const
{
    PlacedObject* found = objects().find(id);
    require(found, kUnknown, "There is no such object on the farm.");
    return *found;
}

PlacedObject& Farm::place(PlacedObject object) const
{
    const Id id = object.id;
    // Refused before anything is noted or stored, as put under a taken id would touch the object
    // that stands there.
    require(!objects().find(id), kNotNow, "Another object has this id.");
    owner().noteClientId(id);
    // Only raises: with 3 first slots, an object with 2 gets 3 and one with 5 keeps 5. The places
    // for workers follow the same rule.
    object.slots = std::max(object.slots, m_world.data().object(object.kind).fewestSlots);
    object.residentSlots = std::max(object.residentSlots, firstWorkerPlaces(m_world.data(), object.kind));
    return objects().put(id, std::move(object));
}

void Farm::remove(Id id) const
{
    // Goes through object, so that an unknown id is refused and not passed over.
    objects().erase(object(id).id);
}

void Farm::requireRoomFor(const PlacedObject& object) const
{
    const Ground& ground = m_world.ground();
    const MasterData& data = m_world.data();
    require(ground.isOpen({object.x, object.y}), kNoRoom, "Nothing may stand here.");
    const auto tilesOf = [&](const PlacedObject& placed) {
        return ground.tilesUnder(data.object(placed.kind).uiFile, {placed.x, placed.y}, placed.isFlipped);
    };
    const std::vector<Tile> tiles = tilesOf(object);
    // Must come before the search below, which reads the last tile for its lower edge. That edge
    // relies on the last tile lying in the greatest row.
    require(!tiles.empty(), kFailed, "This kind has no footprint.");
    for (const Tile tile : tiles)
        require(ground.isOpen(tile), kNoRoom, "Nothing may stand here.");

    // Only what begins in these rows can reach it, and reading objects is what takes time.
    for (const PlacedObject& other :
         objects().between("pos_y", object.y - Ground::kMostRows, tiles.back().y)) {
        // The object itself is left out, so it can move onto tiles that it covers now. Animals in
        // a pasture and kinds without a row in the master data block nothing.
        if (other.id == object.id || other.pasture != 0 ||
            data.rows("base/object", "object_id", other.kind).empty())
            continue;
        const std::vector<Tile> covered = tilesOf(other);
        require(std::ranges::find_first_of(covered, tiles) == covered.end(), kNoRoom,
                "Another object stands here.");
    }
}

bool Farm::isOnPlot(Tile tile) const
{
    // Land for sale is itself made of placed objects, of the kinds with type "EXPAND". The tile is
    // looked for under each of them.
    for (const Json::Value& row : m_world.data().rows("base/object", "object_type", "EXPAND")) {
        const auto kind = fromJson<ObjectKind>(row);
        for (const Id id : objects().idsWith("object_id", kind.id)) {
            const PlacedObject& plot = object(id);
            if (std::ranges::count(m_world.ground().tilesUnder(kind.uiFile, {plot.x, plot.y}, plot.isFlipped),
                                   tile) > 0)
                return true;
        }
    }
    return false;
}

bool Farm::isUnlocked(int kind) const
{
    // A kind without any unlock row is not unlocked at any level.
    return std::ranges::any_of(m_world.data().rows("base/unlock_user_level", "target_id", kind),
                               [this](const Json::Value& row) { return isReached(row, owner().level()); });
}

int Farm::placed(int kind) const
{
    return static_cast<int>(objects().idsWith("object_id", kind).size());
}

int Farm::allowed(int kind) const
{
    // Reached rows add up: with 2 from level 1 and 1 more from level 5, level 4 allows 2 and level
    // 5 allows 3.
    int count = 0;
    for (const Json::Value& row : m_world.data().rows("base/unlock_user_level", "target_id", kind))
        if (isReached(row, owner().level()))
            count += json::number(row, "count");
    return count;
}

std::map<int, std::int64_t> Farm::allStored() const
{
    std::map<int, std::int64_t> counts;
    const Json::Value& kinds = owner()[kStored];
    // The keys are kinds written as text. Kinds whose last object was taken stay in the map with
    // 0.
    for (auto kind = kinds.begin(); kind != kinds.end(); ++kind)
        counts[std::stoi(kind.name())] = json::integer(*kind);
    return counts;
}

std::int64_t Farm::stored(int kind) const
{
    return json::integer(owner()[kStored], std::to_string(kind));
}

void Farm::addStored(int kind, std::int64_t count) const
{
    // The kind is looked up in the master data before the count is written. There is no lower
    // bound here; takeStored makes sure of one before it passes -1.
    const std::int64_t total = stored(m_world.data().object(kind).id) + count;
    owner()[kStored][std::to_string(kind)] = total;
}

void Farm::takeStored(int kind) const
{
    require(stored(kind) > 0, kTooPoor, "There is no such object in storage.");
    addStored(kind, -1);
}

} // namespace server
