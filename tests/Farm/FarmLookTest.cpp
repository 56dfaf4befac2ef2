// What the farm's content owes to the sample data and to the camera.
#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "House/Rooms/House.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "engine/Files.h"
#include "engine/Player.h"
#include "engine/UIFile.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"
#include "tests/SampleData.h"

namespace {

// Items that are made on this object are taken as crops below.
constexpr int kField = 500001;

using FarmLookTest = FarmTest;

TEST_F(FarmLookTest, EveryCropGrowsInFiveSteps)
{
    enterFarm();
    int crops = 0;
    for (const Json::Value& item : sampleSection("item")) {
        if (json::number(item, "make_object_id") != kField)
            continue;
        ++crops;
        const std::string code = json::text(item, "item_code");
        // The item code is also the name of the crop's UI file, so a new crop in the sample data
        // needs a file of that name with all five animations.
        const auto root = UIFile::read(code, ClassTable());
        ASSERT_TRUE(root) << code;
        for (const char* step : {"step1", "step2", "step3", "step4", "step5"})
            EXPECT_TRUE(Player::of(root)->has(step)) << code << " " << step;
    }
    // Without this the test would pass if no item matched the field at all.
    EXPECT_GT(crops, 0);
}

TEST_F(FarmLookTest, TheHouseGrowsWithItsFarmerWhateverItsFront)
{
    enterFarm();
    // The text of the file is searched, so a front passes only if its animation names this step's
    // visibility outright.
    for (const Json::Value& kind : sampleSection("object"))
        if (json::text(kind, "object_type") == "HOUSE_EXTERIOR") {
            EXPECT_NE(Files::read(json::text(kind, "bryn") + ".json").find("step_04.visible"),
                      std::string::npos)
                << json::text(kind, "bryn");
        }
    // Pairs on both sides of the borders: level 10 still has the first look and 11 the second,
    // level 30 the third and 31 the fourth.
    for (const auto& [level, look] :
         {std::pair{10, "step_01"}, {11, "step_02"}, {30, "step_03"}, {31, "step_04"}}) {
        Json::Value status;
        status["user_id"] = Json::Int64(EnvMgr::instance()->userId);
        status["level"] = level;
        // The level must be in the wallet before the refresh, which picks the look by it.
        InventoryMgr::instance()->setUserStatus(status);
        House::onFarm()->refreshUnlockUI();
        wait(0.1);
        EXPECT_TRUE(isShown(House::onFarm(), look)) << level;
    }
}

TEST_F(FarmLookTest, TheMapFillsEveryWindowAtTheFarthestZoom)
{
    enterFarm();
    // The rim is taken off the map before it is scaled, since its jagged edge does not cover the
    // window. So the width less 96, times the least zoom, must reach 640, and the height less 48
    // must reach 384.
    const Size widestAndHighest{640, 384}, jaggedRim{96, 48};
    const Size map = Stage::g_stage->mapLayer()->getMap()->size();
    EXPECT_GE((map.width - jaggedRim.width) * MapLayer::kZooms.least, widestAndHighest.width);
    EXPECT_GE((map.height - jaggedRim.height) * MapLayer::kZooms.least, widestAndHighest.height);
}

} // namespace
