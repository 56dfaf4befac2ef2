// The real farm with nothing on it, for tests that put their own objects there.
#pragma once

#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/View.h"
#include "tests/FarmTest.h"

#include <stdexcept>

class EmptyFarmTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        map = Stage::g_stage->mapLayer();
        ASSERT_TRUE(map);
        map->removeAllObject();
        const Point centre{View::designSize().width / 2, View::designSize().height / 2};
        map->setMapPosition(map->getMapPosition() + centre - onScreen(middle));
    }

    static Object* kindOf(const std::string& code) { return DataMgr::instance()->getObject(code); }

    /// As the server tells of an object that stands there.
    Json::Value recordOf(const std::string& code, Point tile)
    {
        Json::Value record;
        record["client_action_id"] = ++m_lastId;
        record["object_id"] = kindOf(code)->id;
        record["reg_time"] = 1'600'000'000;
        record["pos_x"] = static_cast<int>(tile.x);
        record["pos_y"] = static_cast<int>(tile.y);
        return record;
    }

    template <class T = MapObject>
    T* read(const Json::Value& record)
    {
        auto* object = dynamic_cast<T*>(map->addMapObject(DataMgr::instance()->getObject(record["object_id"].asInt())));
        if (!object)
            throw std::runtime_error("not made as that class: " + record.toStyledString());
        object->deserialize(record);
        return object;
    }

    template <class T = MapObject>
    T* put(const std::string& code, Point tile)
    {
        return read<T>(recordOf(code, tile));
    }

    Point onScreen(Point tile) const { return map->getMap()->toWorld(map->centerOfTile(tile)); }

    MapLayer* map = nullptr;
    const Point middle{22, 44}; ///< a tile in the middle of the meadow, and of the screen

private:
    int m_lastId = 9000;
};
