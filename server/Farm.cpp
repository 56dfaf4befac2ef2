#include "server/Farm.h"

#include "server/Refusal.h"
#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

constexpr const char* kStored = "stored_objects";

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
    require(!objects().find(id), kNotNow, "Another object has this id.");
    owner().noteClientId(id);
    object.slots = std::max(object.slots, m_world.data().object(object.kind).fewestSlots);
    return objects().put(id, std::move(object));
}

void Farm::remove(Id id) const
{
    objects().erase(object(id).id);
}

int Farm::placed(int kind) const
{
    return static_cast<int>(objects().idsWith("object_id", kind).size());
}

int Farm::allowed(int kind) const
{
    int count = 0;
    for (const Json::Value& row : m_world.data().rows("base/unlock_user_level", "target_id", kind))
        if (json::text(row, "type") == "OBJECT" && json::number(row, "user_level") <= owner().level())
            count += json::number(row, "count");
    return count;
}

std::map<int, std::int64_t> Farm::allStored() const
{
    std::map<int, std::int64_t> counts;
    const Json::Value& kinds = owner()[kStored];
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
    const std::int64_t total = stored(m_world.data().object(kind).id) + count;
    owner()[kStored][std::to_string(kind)] = total;
}

void Farm::takeStored(int kind) const
{
    require(stored(kind) > 0, kTooPoor, "There is no such object in storage.");
    addStored(kind, -1);
}

} // namespace server
