// The farm's real map with the sample kinds, but without a stage or a server.
#pragma once

#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Faults.h"
#include "tests/DrawingTest.h"
#include "tests/PackagedContent.h"
#include "tests/SampleData.h"

namespace engine {
inline void PrintTo(Point point, std::ostream* out)
{
    *out << '(' << point.x << ", " << point.y << ')';
}
} // namespace engine

/// By steps from the top tile of the meadow: down to the right, and down to the left.
inline Point meadowTile(int right, int left)
{
    return {static_cast<float>(21 + ((right - left) >> 1)), static_cast<float>(16 + right + left)};
}

class MapTest : public DrawingTest
{
protected:
    static constexpr int kField = 500001, kBakery = 500010, kHouse = 500034, kSilo = 500038, kSign = 510107,
                         kFence = 510301, kRoad = 510303, kBuiltinFence = 520011, kPlot = 540001;

    explicit MapTest(Size screen = {568, 320}) : DrawingTest(screen, 2)
    {
        loadSampleData();
        Faults::take();
        map = inScene<MapLayer>();
    }
    void TearDown() override
    {
        EXPECT_EQ(Faults::take(), std::vector<std::string>());
        map = nullptr;
        DrawingTest::TearDown();
    }

    /// As a record of the server would.
    MapObject* put(int objectId, Point tile, Json::Value record = {})
    {
        record["client_action_id"] = ++m_lastId;
        record["object_id"] = objectId;
        record["reg_time"] = 1;
        record["pos_x"] = tile.x;
        record["pos_y"] = tile.y;
        MapObject* object = map->addMapObject(DataMgr::instance()->getObject(objectId));
        object->deserialize(record);
        map->makeTerrain();
        return object;
    }

    PackagedContent content;
    Ref<MapLayer> map;

private:
    int m_lastId = 100;
};
