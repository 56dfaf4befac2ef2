// The floor and the walls that a room wears, one set of each: how another takes its place.
#pragma once

#include <json/forwards.h>

#include <cstdint>

class HouseObject;

class HouseSurfaces
{
public:
    /// Lays this one for the player to look at, and remembers the old one. False when the room has it
    /// already.
    bool tryCountObject(const HouseObject* set);
    /// What he looks at is bought, and stays. With payWithGems, gems have made up for what he lacks.
    void placeCountObject(const HouseObject* set, bool payWithGems);
    /// He takes it from his store.
    void countObjectPoll(const HouseObject* set);
    /// The old one comes back.
    void rePlaceCountObject();

private:
    void countObjectSerialize(Json::Value& record, const HouseObject* set, std::int64_t clientActionId) const;
    Json::Value keepCountObject(const HouseObject* set) const;
    void finishCountObject(const HouseObject* set);

    int m_replacedObjectId = 0;
    std::int64_t m_replacedActionId = 0;
};
