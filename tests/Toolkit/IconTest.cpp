/*
 * Checks which picture file and which name IconUtil gives for a kind of thing and its id. A table
 * runs through kinds and ids, in normal and small size, and compares the logged fault as well; a
 * second test looks at the names that come along.
 */
#include "Hud/IconUtil.h"
#include "engine/Json.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"

namespace {

class IconTest : public EngineTest
{
protected:
    void SetUp() override
    {
        loadSampleData();
        Json::Value items;
        // A single item is enough: id 11 leads to "wheat", and 12 serves as the unknown one.
        json::parse(R"([{"item_id": 11, "item_code": "wheat"}])", items);
        DataMgr::instance()->setItems(items);
    }
};

TEST_F(IconTest, KindAndIdMakeTheFile)
{
    struct Case
    {
        const char* type;
        int id;
        const char* normal;
        const char* small;
        // The text without the "Assert failed: " in front; empty means that nothing may be logged.
        const char* fault;
    };
    // An empty file name and a fault are separate things: currency 16 gives no file and no
    // complaint, currency 0 gives the coin and complains. Kinds are case sensitive, and bait
    // numbers are padded to four digits, 7 to "0007", while fish numbers are not.
    const Case cases[] = {
        {"CURRENCY", 1, "gem_icon.png", "common_icon_small_gem.png", ""},
        {"CURRENCY", 6, "coupon_icon.png", "common_icon_small_coupon.png", ""},
        {"CURRENCY", 16, "", "", ""},
        {"CURRENCY", 0, "coin_icon.png", "coin_icon.png", "Invalid currency type"},
        {"EVENT_CURRENCY", 5, "limit_mission_item02_icon.png", "common_icon_limit_mission_02.png", ""},
        {"EVENT_CURRENCY", 205, "puzzle_05_icon.png", "common_icon_puzzle_05.png", ""},
        {"EVENT_CURRENCY", 210, "", "", ""},
        {"EVENT_SHARE_DATA", 10005, "raid_summon_icon.png", "common_icon_small_raid_keyman.png", ""},
        {"EVENT_SHARE_DATA", 10006, "coin_icon.png", "common_icon_small_coin.png",
         "Invalid EventShareData icon type"},
        {"ITEM", 11, "wheat_icon.png", "wheat_icon.png", ""},
        {"ITEM", 12, "", "", "Unknown ITEM type id."},
        {"item", 11, "", "", "Unknown type."},
        {"TSURI_BAIT", 7, "tsuri_bait_0007_icon.png", "tsuri_bait_0007_icon.png", ""},
        {"TSURI_ACCESSORY", 3, "acc_3_icon.png", "acc_3_small_icon.png", ""},
        {"FISH", 12, "fish_12_icon.png", "fish_12_icon.png", ""},
        {"ETC", 3, "star_icon.png", "star_icon.png", ""},
        {"ETC", 2, "", "", "Unknown ETC type id."},
    };
    for (const Case& expected : cases) {
        // Without this, a fault of the previous case would be taken for one of this case.
        Log::clear();
        EXPECT_EQ(IconUtil::getFromType(expected.type, expected.id, nullptr, false), expected.normal);
        EXPECT_EQ(IconUtil::getFromType(expected.type, expected.id, nullptr, true), expected.small);
        const std::string fault = Log::lines().empty() ? "" : Log::lines().back();
        EXPECT_EQ(fault, *expected.fault ? "Assert failed: " + std::string(expected.fault) : "");
    }
}

TEST_F(IconTest, NamesComeAlong)
{
    const auto nameOf = [](const char* type, int id) {
        // The old content shows that the name is overwritten even when there is none to give.
        std::string name = "old";
        IconUtil::getFromType(type, id, &name, true);
        return name;
    };
    EXPECT_EQ(nameOf("CURRENCY", 1), "Gems");
    EXPECT_EQ(nameOf("EVENT_SHARE_DATA", 10006), "Coins");
    EXPECT_EQ(nameOf("FISH", 12), "");
    EXPECT_EQ(nameOf("?", 1), "");
    // The addition goes before the first ending, not the last.
    EXPECT_EQ(IconUtil::getDisabledPath("a.png.png"), "a_disabled.png.png");
}

} // namespace
