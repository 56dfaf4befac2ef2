// What a player can win or buy at a level is of use to him at that level; furniture, once his house is open.
#include "tests/SampleData.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

namespace fs = std::filesystem;

// The level assumed for prizes outside the house's tables, unless something around them names a
// higher one.
constexpr int kLevelAfterLessons = 4;
// The lowest level at which furniture is judged, wherever it is given.
constexpr int kLevelOfHouse = 14;

/// Neither offers nor prizes; and residents bring only what is open to the player.
const std::set<std::string> kNoPrizes = {
    "lang", "players", "notice", "packs", "resident_list.json", "INTERIOR_SCORE_BONUS.json"};

// Holds the level at which each thing is unlocked, and walks through the sample files to compare
// it with the level at which the thing is given.
class PrizeLevelsTest : public testing::Test
{
protected:
    PrizeLevelsTest()
    {
        for (const char* file : {"base/unlock_user_level.json", "house/house_unlock_user_level.json"})
            for (const Json::Value& unlock : sampleFile(file))
                m_levels.try_emplace({json::text(unlock, "type"), json::number(unlock, "target_id")},
                                     json::number(unlock, "user_level"));
        for (const char* file : {"base/gacha_list.json", "house/house_gacha_list.json"})
            for (const Json::Value& gacha : sampleFile(file))
                m_gachaLevels[json::number(gacha, "gacha_id")] = json::number(gacha, "unlock_level");
    }

    // A thing without an unlock row gets 0 and passes at any level.
    int levelOf(const std::string& type, int id) const
    {
        const auto level = m_levels.find({type, id});
        return level == m_levels.end() ? 0 : level->second;
    }

    /// All that is given away in the value, to a player who has come to the level or to the one that it
    /// names.
    void check(const std::string& file, const Json::Value& value, int level)
    {
        const Json::Value& condition = json::member(value, "condition");
        // The highest level named here or further out applies, and is passed down by value, so one
        // branch does not affect its neighbours. A gacha_id that is not in the map adds an entry
        // of 0, which leaves the level as it is; that is why this method cannot be const.
        level = std::max({level, json::number(value, "unlock_level"), json::number(condition, "level"),
                          json::number(json::member(condition, "level_info"), "level"),
                          m_gachaLevels[json::number(condition, "gacha_id")]});
        if (value.isObject()) {
            const std::string type = json::text(value, "type");
            const int id = json::number(value, "id");
            if (type == "HOUSE_OBJECT")
                level = std::max(level, kLevelOfHouse);
            // The ending fits both "OBJECT" and "HOUSE_OBJECT". An id of 0 names no object and is
            // neither counted nor compared.
            if (type.ends_with("OBJECT") && id != 0) {
                ++m_count;
                EXPECT_LE(levelOf(type, id), level) << file << " gives " << id;
            }
        }
        if (value.isObject() || value.isArray())
            for (const Json::Value& part : value)
                check(file, part, level);
    }

    // How many objects were compared; it shows whether the walk found anything at all.
    int m_count = 0;

private:
    std::map<std::pair<std::string, int>, int> m_levels;
    std::map<int, int> m_gachaLevels;
};

TEST_F(PrizeLevelsTest, WhatIsWonCanBeSetDown)
{
    const fs::path folder = resourcesFolder() + "/sample";
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path path = fs::relative(entry.path(), folder);
        // Each part of the path is compared, so a name in the list shuts out a whole folder as
        // well as a single file.
        if (path.extension() != ".json" ||
            std::ranges::any_of(path, [](const fs::path& part) { return kNoPrizes.contains(part.string()); }))
            continue;
        const bool isOfHouse = path.string().starts_with("house");
        check(path.string(), sampleFile(path.string()), isOfHouse ? kLevelOfHouse : kLevelAfterLessons);
    }
    // Without this the test would also pass if the prizes were no longer recognised, for then
    // nothing would be compared.
    EXPECT_GT(m_count, 50);
}

TEST_F(PrizeLevelsTest, WhatIsDrawnForMoneyCanBeUsed)
{
    const auto detailOf = [](const char* file) { return sampleFile(file)["event"]["event_detail"][0]; };
    Json::Value draws = sampleFile("base/gacha_list.json");
    Json::Value chests = detailOf("event/MYSTERY_PAY_OBJECT.json");
    // The chests keep their level in the condition, while the loop below reads unlock_level as the
    // other draws have it; so it is copied over before they join the list.
    chests["unlock_level"] = chests["condition"]["level"];
    draws.append(chests);
    const int laboratory = detailOf("event/COMPOSE.json")["condition"]["level"].asInt();
    for (const Json::Value& draw : draws)
        for (const Json::Value& prize : draw["prob_info"]["prob_list"]) {
            // Such products are judged by the level of the COMPOSE event and not by an unlock row.
            const bool isForLaboratory = prize["product"]["type"] == "EVENT_SHARE_DATA";
            const int id = json::number(prize["product"], "id");
            // A prize may join a draw later than the draw opens: in a draw from level 5, one with
            // a from_level of 9 may need level 9.
            EXPECT_LE(isForLaboratory ? laboratory : levelOf("ITEM", id),
                      std::max(json::number(draw, "unlock_level"), json::number(prize, "from_level")))
                << json::text(draw, "name") << " gives " << id;
        }
}

// The levels must be equal: a yield that starts earlier is as wrong as one that starts later.
TEST_F(PrizeLevelsTest, FurnitureYieldsFromTheLevelAtWhichItIsSold)
{
    for (const Json::Value& yield : sampleFile("house/house_building_deco_list.json")) {
        const int id = json::number(yield, "house_object_id");
        EXPECT_EQ(json::number(yield, "unlock_level"), levelOf("HOUSE_OBJECT", id)) << id;
    }
}

TEST_F(PrizeLevelsTest, WhatWaitsInTheFirstHouseCanBeSetDown)
{
    // The stored things are keyed by their code, but unlock rows go by id, so the table of house
    // objects is needed to get from one to the other.
    const Json::Value stored = sampleFile("first_house.json")["stored"];
    for (const Json::Value& kind : sampleFile("house/house_object_list.json"))
        if (const std::string code = json::text(kind, "object_code"); stored.isMember(code)) {
            EXPECT_LE(levelOf("HOUSE_OBJECT", json::number(kind, "object_id")), kLevelOfHouse) << code;
        }
}

} // namespace
