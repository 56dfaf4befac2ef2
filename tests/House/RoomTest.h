// A room with the sample kinds of things, but without a stage or a server.
#pragma once

#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "engine/Faults.h"
#include "tests/DrawingTest.h"
#include "tests/PackagedContent.h"
#include "tests/SampleData.h"

#include <filesystem>

/// By steps from the top tile of the floor: down to the right, and down to the left.
inline Point roomTile(int right, int left)
{
    // The shift rounds down below zero too, which keeps the zigzag of the tiles even: one step
    // right gives (10, 11), one step left gives (9, 11), where a division by 2 would give 10
    // again. Three right and one left give (11, 14).
    return {static_cast<float>(10 + ((right - left) >> 1)), static_cast<float>(10 + right + left)};
}

class HouseRoomTest : public DrawingTest
{
protected:
    static constexpr int kHouse = 1;

    explicit HouseRoomTest(Size screen = {568, 320}) : DrawingTest(screen, 2)
    {
        startAtLevel(30);
        EXPECT_TRUE(HouseMgr::instance()->initInfo(houseData()));
        // Empties the list of faults, so that TearDown judges only what is reported from here on.
        Faults::take();
        room = inScene<HouseMapLayer>();
        room->m_userId = EnvMgr::instance()->userId;
        EXPECT_TRUE(room->initMap(kHouse, 1, false));
    }
    void TearDown() override
    {
        EXPECT_EQ(Faults::take(), std::vector<std::string>());
        // The reference goes before the base class tears down the scene that the room was made in.
        room = nullptr;
        DrawingTest::TearDown();
    }

    static Json::Value houseData()
    {
        Json::Value root;
        // The name of a file without its ending becomes the key of its section, so the order in
        // which the folder is read makes no difference.
        for (const auto& file : std::filesystem::directory_iterator(resourcesFolder() + "/sample/house"))
            root[file.path().stem()] = sampleFile("house/" + file.path().filename().string());
        return root;
    }
    static const HouseObject* kind(const std::string& code) { return HouseMgr::instance()->getObject(code); }

    /// As the server lists it.
    Json::Value record(const std::string& code, Point tile, bool flipped = false, bool showsBack = false)
    {
        Json::Value record;
        // Counts up first, so the first thing gets 101 and m_lastId stays the id of the newest
        // record, by which put() finds it again.
        record["client_action_id"] = ++m_lastId;
        record["object_id"] = kind(code)->id;
        record["reg_time"] = 1;
        record["pos_x"] = static_cast<int>(tile.x);
        record["pos_y"] = static_cast<int>(tile.y);
        record["is_flip"] = flipped;
        record["is_flip_back"] = showsBack;
        record["house_id"] = kHouse;
        record["layer_seq"] = kind(code)->layerSeq;
        return record;
    }
    // Goes through deserialize() with a list of one, as a reply would. The code must belong to a
    // known object, because record() reads the id and the layer from it.
    HouseMapObject* put(const std::string& code, Point tile, bool flipped = false, bool showsBack = false)
    {
        Json::Value list;
        list.append(record(code, tile, flipped, showsBack));
        room->deserialize(list);
        return room->getMapObject(m_lastId);
    }

    PackagedContent content;
    Ref<HouseMapLayer> room;

private:
    int m_lastId = 100;
};
