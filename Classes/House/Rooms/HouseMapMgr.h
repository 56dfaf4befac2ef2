// The rooms that are built: those of the house on the screen, and those that a gacha has shown. One of them
// is on the stage.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <json/forwards.h>

#include <cstdint>
#include <vector>

class HouseMapLayer;

class HouseMapMgr : public Singleton<HouseMapMgr>
{
public:
    /// Builds each house of "house_own_list" and shows the one that is marked. False as soon as one fails.
    bool initMap(const Json::Value& result);
    /// An owner of 0 is the player whose house is shown. Null for a room that exists, or cannot be built.
    HouseMapLayer* addMapLayer(int houseId, int expandId, std::int64_t ownerId, int floorObjectId,
                               int wallObjectId);
    /// Puts a room onto the stage, in place of the one before.
    bool changeMapLayer(HouseMapLayer* room);
    /// An expandId of 0 stands for any.
    bool existMapLayer(int houseId, std::int64_t ownerId, int expandId) const;
    HouseMapLayer* getMapLayer(int houseId, std::int64_t ownerId) const;
    bool removeMapLayer(HouseMapLayer* room);
    void clearMapLayer();
    /// Null before the first.
    HouseMapLayer* currentLayer() const { return m_currentLayer; }

private:
    std::vector<Ref<HouseMapLayer>> m_mapLayers; ///< in the order of their coming
    Weak<HouseMapLayer> m_currentLayer;
};
