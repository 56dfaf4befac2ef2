// The sample data of fishing: whatever it gives away can be named, seen and used.
#include "Inventory/RewardKind.h"
#include "engine/Files.h"
#include "tests/PackagedContent.h"
#include "tests/SampleData.h"

#include <set>

namespace {

using Things = std::set<std::pair<std::string, int>>;

// Walks the whole tree, so rewards count at whatever depth they lie. The set keeps one entry for
// each pair of type and id. Scalars have no children, which ends the recursion.
void collectRewards(const Json::Value& value, Things& found)
{
    // The test for an object comes first, since jsoncpp refuses a lookup by name on an array or a
    // number.
    if (value.isObject() && value["type"].isString() && value["id"].isInt())
        found.emplace(value["type"].asString(), value["id"].asInt());
    for (const Json::Value& inner : value)
        collectRewards(inner, found);
}

TEST(FishingDataTest, WhateverFishingGivesHasANameAPictureAndARecord)
{
    const PackagedContent content;
    const struct
    {
        const char* type;
        const char* file;
        const char* key;
    } lists[] = {{"FISH", "fish_list", "fish_id"},
                 {"TSURI_ROD", "rod_list", "rod_id"},
                 {"TSURI_BAIT", "bait_list", "bait_id"},
                 {"TSURI_BOOST", "boost_list", "boost_id"},
                 {"TSURI_ACCESSORY", "slot_accessory_list", "accessory_id"}};
    Things known;
    // One set serves all five kinds, because STR::getTsuri finds a name by number alone; a rod and
    // a bait with the same number would share it.
    std::set<int> numbers;
    for (const auto& [type, file, key] : lists)
        for (const Json::Value& row : sampleFile(std::string("tsuri/") + file + ".json")) {
            known.emplace(type, row[key].asInt());
            EXPECT_TRUE(numbers.insert(row[key].asInt()).second) << "two names for " << row[key].asInt();
        }

    Things given;
    for (const char* file : {"tsuri/levelup_reward_list", "tsuri/spot_list", "tsuri/achieve_list",
                             "tsuri/spot_quest_list", "tsuri/mission_list", "catches"})
        collectRewards(sampleFile(std::string(file) + ".json"), given);
    // Guards against a test that passes because the walk found next to nothing.
    EXPECT_GT(given.size(), 20U);
    // Currencies are in none of the five lists, so they are let through by type.
    for (const auto& thing : given)
        EXPECT_TRUE(thing.first == "CURRENCY" || known.contains(thing)) << thing.first << " " << thing.second;

    for (const char* language : {"en", "ko"}) {
        STR::setLangInfo(sampleTexts(language));
        for (const auto& [type, id] : known) {
            EXPECT_TRUE(Files::exists(RewardKind::find(type)->icon(id, false))) << type << " " << id;
            EXPECT_FALSE(STR::getTsuri(id).empty()) << type << " " << id << " in " << language;
        }
    }
}

} // namespace
