// The objects of a farm, from the records of its reply.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Livestock.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Json.h"

#include <unordered_set>

namespace {

/// Puts the records of one list on a map, beside what stands there.
class FarmBuilder
{
public:
    FarmBuilder(Stage& stage, const MapLayer& map) : m_stage(stage), m_map(map)
    {
        for (const MapObject* object : map.getMapObjects())
            m_ids.insert(object->clientActionId());
    }

    // Both answer the kind of what they have added, or null.

    const Object* addObject(const Json::Value& record)
    {
        Object* kind = kindOf(record);
        if (!kind || !isOnMap(record) || !takeId(record))
            return nullptr;
        MapObject* object = m_stage.addMapObject(false, kind, {});
        if (!object) {
            logAssert("mapObject is NULL.");
            return nullptr;
        }
        object->deserialize(record);
        return kind;
    }

    const Object* addAnimal(const Json::Value& record)
    {
        const Object* kind = kindOf(record);
        if (!kind || kind->type != "ANIMAL" || !takeId(record))
            return nullptr;
        Livestock* animal = m_stage.addActor(kind->code, {});
        if (!animal) {
            logAssert("livestock is NULL.");
            return nullptr;
        }
        animal->deserialize(record);
        return kind;
    }

private:
    static Object* kindOf(const Json::Value& record)
    {
        Object* kind = DataMgr::instance()->getObject(json::number(record, "object_id"));
        if (!kind)
            logAssert("object is NULL.");
        return kind;
    }

    bool isOnMap(const Json::Value& record) const
    {
        const std::int64_t x = json::integer(record, "pos_x"), y = json::integer(record, "pos_y");
        if (x >= 0 && x < m_map.getMapWidth() && y >= 0 && y < m_map.getMapHeight())
            return true;
        complain(record, "stands outside the map");
        return false;
    }

    /// The server finds an object by its id, so an action on the second one would meet the first.
    bool takeId(const Json::Value& record)
    {
        const std::int64_t id = json::integer(record, "client_action_id");
        if (id < 1 || m_ids.insert(id).second) // of none at all, the object itself complains
            return true;
        complain(record, "is there twice");
        return false;
    }

    static void complain(const Json::Value& record, const std::string& fault)
    {
        logAssert("Map object " + std::to_string(json::integer(record, "client_action_id")) + " " + fault +
                  ".");
    }

    Stage& m_stage;
    const MapLayer& m_map;
    std::unordered_set<std::int64_t> m_ids;
};

} // namespace

void Comm::buildMapObjects(const Json::Value& list, bool& sortNeeded)
{
    Stage* stage = Stage::g_stage;
    if (!stage->mapLayer())
        return logAssert("m_mapLayer is nullptr.");

    const auto count = [&sortNeeded](const Object* kind) {
        if (!kind || !EnvMgr::instance()->isOwnHome())
            return;
        InventoryMgr::instance()->countAsPlaced(kind->id);
        sortNeeded |= !kind->visible;
    };
    const auto hasParent = [](const Json::Value& record) {
        return json::integer(record, "parent_client_action_id") != 0;
    };

    FarmBuilder builder(*stage, *stage->mapLayer());
    for (const Json::Value& record : list)
        if (!hasParent(record))
            count(builder.addObject(record));
    // Animals come last, for each looks for its pasture.
    for (const Json::Value& record : list)
        if (hasParent(record))
            count(builder.addAnimal(record));
}
