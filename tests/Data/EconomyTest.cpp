// Takes a player through all levels of the sample data, and names whatever he is asked for and cannot get
// without gems.
#include "tests/SampleData.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

namespace {

using Findings = std::vector<std::string>;
using Row = const Json::Value&;
using json::number;
using json::text;

// What the game has built in.
constexpr int kLevelForClearing = 5;
constexpr int kLevelForPlots = 22;
constexpr int kMine = 500050;
constexpr int kFisher = 500037;
// No price is demanded for making these.
const std::set<int> kOpenByThemselves = {kFisher, 500064};
constexpr int kEventBuilding = 500074;
// The level at which each can be repaired. It takes the place of the unlock level when prices are
// checked.
const std::map<int, int> kRuinLevels = {{500049, 17}, {500067, 30}};

constexpr int kCoin = 2;
// In seconds, like the make_time it is compared with.
constexpr int kLongestFirstCrop = 120;
constexpr int kField = 500001;
constexpr int kCoinsPerExp = 2; // a careful estimate of what a player earns with his experience

// What makes the game go on: workshops pay, no product is the needle's eye, sowing wheat is no short cut, and
// there is always something to save for.
constexpr int kGainPercent = 120;
constexpr int kLevelAfterLessons = 5, kLevelOfGoals = 10, kLastGoal = 30;
// How many minutes of growing wheat on all fields a level must at least be worth, from level 5 and
// from level 10.
constexpr int kMinutesOfWheat = 25, kMinutesOfWheatLater = 90;

/// By file name, and "player" for the one who starts.
Json::Value sampleTables()
{
    // Tables are kept as read, without checks: a mistake in them is meant to show up as a finding.
    Json::Value tables;
    for (const char* name :
         {"exp", "factor_list", "inventory_item", "item", "item_ingredient", "object", "object_price_delete",
          "object_price_make", "reward_user_level", "unlock_user_level"})
        tables[name] = sampleSection(name);
    tables["finds"] = sampleFile("finds.json");
    tables["mine"] = sampleFile("mine.json");
    tables["fisher"] = sampleFile("fisher.json");
    tables["player"] = sampleFile("players/new.json");
    return tables;
}

// Plays through the levels on paper. At each level the gifts come first, then findSupplies() works
// out what can be had, and the checks compare this with what the game asks for. Supplies and gifts
// only ever grow, so what is within reach at one level stays so at the next. Amounts are not
// counted, except for coins in checkPace().
class Economy
{
public:
    explicit Economy(Json::Value tables) : m_tables(std::move(tables))
    {
        for (Row item : table("item"))
            m_items[number(item, "item_id")] = item;
        for (Row kind : table("object"))
            m_kinds[number(kind, "object_id")] = kind;
        // Keeps the first row for each target, so the earliest unlock must stand first in the
        // table; later rows for the same object only raise how many are allowed.
        for (Row unlock : table("unlock_user_level"))
            if (text(unlock, "type") == "ITEM" || text(unlock, "type") == "OBJECT")
                m_unlockLevels.try_emplace(number(unlock, "target_id"), number(unlock, "user_level"));
        // All rows count here, and two for the same target and level are added up.
        for (Row unlock : table("unlock_user_level"))
            m_allowances[number(unlock, "target_id")][number(unlock, "user_level")] +=
                number(unlock, "count");
        // The player's items go by their code, not by id.
        for (const auto& [id, item] : m_items)
            if (number(table("player")["items"], text(item, "item_code")) > 0)
                m_given.insert(id);
    }

    /// Each once, with the first level at which it is in the way.
    Findings deadEnds()
    {
        const int first = number(table("player")["status"], "level");
        for (m_level = first; m_level <= number(table("factor_list"), "USER_MAX_LEVEL"); ++m_level) {
            // The gifts of the first level are left out, as the player's own items already stand
            // for what he starts with.
            for (Row gift : rows("reward_user_level", "user_level", m_level))
                if (m_level > first && text(gift, "type") == "ITEM")
                    m_given.insert(number(gift, "id"));
            // Must come before the checks, which all judge by m_supplies.
            findSupplies();
            checkItems();
            checkRecipes();
            checkObjects();
            checkStores();
            checkPace();
        }
        return m_findings;
    }

private:
    Row table(const char* name) const { return m_tables[name]; }
    // Returns copies, so a caller may keep a row after the vector of another call is gone. No
    // match gives an empty vector, which callers take as "no such rule".
    std::vector<Json::Value> rows(const char* name, const char* key, int value) const
    {
        std::vector<Json::Value> found;
        for (Row row : table(name))
            if (number(row, key) == value)
                found.push_back(row);
        return found;
    }
    std::string nameOf(int id) const
    {
        // An id that is neither item nor object is shown as its number, so a finding can name a
        // broken reference too.
        return m_items.contains(id)   ? text(m_items.at(id), "item_code")
               : m_kinds.contains(id) ? text(m_kinds.at(id), "object_code")
                                      : std::to_string(id);
    }
    // The finding is remembered without its level. If eggs are missing at levels 2, 3 and 4, only
    // "level 2: egg cannot be had" is reported.
    void require(bool isSo, const std::string& finding)
    {
        if (!isSo && m_told.insert(finding).second)
            m_findings.push_back("level " + std::to_string(m_level) + ": " + finding);
    }

    // --- What can be had again and again -------------------------------------------------------------------

    /// An item without a level is there from the start, an object never.
    bool isUnlocked(int id) const
    {
        // With an unlock at level 9, it is false at 8 and true at 9.
        const auto level = m_unlockLevels.find(id);
        return level == m_unlockLevels.end() ? m_items.contains(id) : level->second <= m_level;
    }

    // An animal needs its pen, and the pen whatever it stands in, up to a parent of 0. The parents
    // must not form a ring, or this would not return.
    bool canOwn(int kind) const
    {
        if (!m_kinds.contains(kind) || !isUnlocked(kind))
            return false;
        const int pen = number(m_kinds.at(kind), "parent_object_id");
        return pen == 0 || canOwn(pen);
    }

    // Asks whether the item can be had from what is in m_supplies now, so the answer may turn from
    // false to true as findSupplies() goes on. The id must be a known item.
    bool canGet(int id) const
    {
        // What turns up by itself needs neither a maker nor ingredients.
        if (!rows("finds", "item_id", id).empty())
            return true;
        const int maker = number(m_items.at(id), "make_object_id");
        // These two have no recipes: what they give depends on the tool that is used, so one tool
        // that brings the item is enough.
        if (maker == kMine || maker == kFisher)
            return canOwn(maker) && std::ranges::any_of(table(maker == kMine ? "mine" : "fisher"),
                                                        [&](Row tool) { return brings(tool, id); });
        // A crop is its own ingredient: one of it will do, if the harvest brings more.
        return canOwn(maker) && std::ranges::all_of(rows("item_ingredient", "item_id", id), [&](Row need) {
                   // With one grain sown and two reaped, 2 > 1 lets the crop go on for ever,
                   // provided the player was given the first grain. With one reaped, 1 > 1 fails
                   // and the crop is a dead end. An item with no ingredients passes.
                   const int needed = number(need, "ing_item_id");
                   return needed != id ? m_supplies.contains(needed)
                                       : m_given.contains(id) && number(m_items.at(id), "make_count") >
                                                                     number(need, "ing_item_count");
               });
    }

    bool brings(Row tool, int find) const
    {
        const int id = number(tool, "ing_item_id");
        // A free tool need only be unlocked; another one has to be a supply itself.
        return (json::flag(tool, "is_free") ? isUnlocked(id) : m_supplies.contains(id)) &&
               std::ranges::any_of(tool["brings"], [&](Row lot) { return number(lot, "item_id") == find; });
    }

    void findSupplies()
    {
        // Goes over the items until a pass adds nothing. An item made from one with a higher id
        // may have to wait for the next pass. Two that need each other, such as feed from eggs and
        // eggs from feed, never get in, and that is how such a circle is found. It ends because
        // each further pass needs at least one new item.
        for (bool grows = true; std::exchange(grows, false);)
            for (const auto& [id, item] : m_items)
                if (!m_supplies.contains(id) && isUnlocked(id) && canGet(id))
                    grows = m_supplies.insert(id).second;
    }

    // --- What is asked for ---------------------------------------------------------------------------------

    void checkItems()
    {
        for (const auto& [id, item] : m_items) {
            if (number(item, "make_object_id") == kEventBuilding)
                continue; // nobody can hold them
            const auto asTool = rows("mine", "ing_item_id", id);
            // A free tool is not held in the barn or bought, so it need not be a supply.
            if (!isUnlocked(id) || (!asTool.empty() && json::flag(asTool[0], "is_free")))
                continue;
            require(m_supplies.contains(id), nameOf(id) + " cannot be had");
            // What the ingredients of one making would bring on the market. Ingredients that are
            // not in the item table add nothing.
            int cost = 0;
            for (Row need : rows("item_ingredient", "item_id", id))
                if (const auto needed = m_items.find(number(need, "ing_item_id")); needed != m_items.end())
                    cost += number(need, "ing_item_count") * number(needed->second, "market_price_default");
            // Without ingredients of any value there is no loss to speak of, and the checks below
            // do not apply.
            if (cost == 0)
                continue;
            // One making gives make_count pieces, so their joint price is compared.
            require(number(item, "market_price_default") * number(item, "make_count") > cost,
                    nameOf(id) + " is made at a loss");
            require(number(item, "make_exp") > 0 && number(item, "make_time") > 0,
                    nameOf(id) + " lacks its time or its experience");
            // Counted in hundredths of a coin to stay with whole numbers: a fifth more than the
            // cost, and a coin for each minute of work. With ingredients for 20 coins and five
            // minutes, 2400 + 500 = 2900, so the price must be at least 29.
            require(!isCrafted(id) || 100 * number(item, "market_price_default") >=
                                          kGainPercent * cost + 100 * number(item, "make_time") / 60,
                    nameOf(id) + " hardly pays");
        }
    }

    // Empty when the maker is not in the object table, so such an item counts as neither crafted
    // nor from an animal.
    std::string makerType(int item) const
    {
        const auto maker = m_kinds.find(number(m_items.at(item), "make_object_id"));
        return maker == m_kinds.end() ? "" : text(maker->second, "object_type");
    }
    bool isCrafted(int item) const
    {
        // Feed comes from a building too, but is meant for the animals, and so is held to neither
        // the gain nor the limit on recipes.
        return makerType(item) == "BUILDING" && !nameOf(item).ends_with("_feed");
    }

    void checkRecipes()
    {
        // Only recipes that the player can follow at this level count, both here and in the uses
        // below.
        const auto recipes = std::ranges::count_if(m_supplies, [this](int id) { return isCrafted(id); });
        std::map<int, int> uses;
        for (const int id : m_supplies)
            for (Row need :
                 isCrafted(id) ? rows("item_ingredient", "item_id", id) : std::vector<Json::Value>())
                ++uses[number(need, "ing_item_id")];
        // Nothing crafted or taken from an animal may be in more than half of the recipes. With
        // ten recipes, milk in five passes, 10 <= 10, and in six fails, 12 > 10. Crops are exempt.
        for (const auto& [id, count] : uses)
            require(2 * count <= recipes || (!isCrafted(id) && makerType(id) != "ANIMAL"),
                    "too many recipes wait for " + nameOf(id));
    }

    void checkObjects()
    {
        for (const auto& [id, kind] : m_kinds) {
            const std::string type = text(kind, "object_type");
            // A ruin goes by its own level alone; other objects need a price once they are
            // unlocked, unless they open by themselves.
            if (const auto ruin = kRuinLevels.find(id);
                ruin != kRuinLevels.end() ? ruin->second <= m_level
                                          : isUnlocked(id) && !kOpenByThemselves.contains(id))
                checkPrice("object_price_make", id, text(kind, "price_make_type"));
            const int removableFrom = type == "EXPAND" ? kLevelForPlots : kLevelForClearing;
            // Plots and obstacles lie on the farm from the start and need no unlock, only the
            // level for removing them. A tree must be unlocked first.
            if (m_level >= removableFrom &&
                (type == "EXPAND" || type == "OBSTACLE" || (type == "TREE" && isUnlocked(id))))
                checkPrice("object_price_delete", id, text(kind, "price_delete_type"));
            if ((type == "BUILDING" || type == "ANIMAL" || type == "FIELD" || type == "TREE") &&
                (json::flag(kind, "is_visible") || isUnlocked(id)))
                checkMaker(id);
        }
    }

    void checkPrice(const char* section, int kind, const std::string& rule)
    {
        const auto prices = rows(section, "object_id", kind);
        // Both are needed: the kind of price in the object table and at least one row of prices.
        require(!rule.empty() && !prices.empty(), nameOf(kind) + " has no price");
        for (Row price : prices)
            if (text(price, "type") == "ITEM")
                checkNeed(nameOf(kind), number(price, "type_id"));
    }

    void checkNeed(const std::string& asker, int item)
    {
        require(m_supplies.contains(item), asker + " asks for " + nameOf(item));
    }

    // The second demand waits for the unlock. If the bakery opens at level 3 and bread only at 4,
    // level 3 reports that it has nothing to make.
    void checkMaker(int kind)
    {
        require(m_unlockLevels.contains(kind), nameOf(kind) + " is never unlocked");
        if (isUnlocked(kind))
            require(
                std::ranges::any_of(rows("item", "make_object_id", kind),
                                    [&](Row item) { return m_supplies.contains(number(item, "item_id")); }),
                nameOf(kind) + " has nothing to make");
    }

    /// The materials wait in the barn: for its own next grade in the one that it has.
    void checkStores()
    {
        // Needs at least one row for the barn, since the largest grade is read from its end.
        std::map<int, int> barnRoom;
        for (Row grade : table("inventory_item"))
            if (text(grade, "type") == "BARN")
                barnRoom[number(grade, "grade")] = number(grade, "count");
        // Grades are not tied to a level, so the materials of every grade must be within reach
        // from the first level on.
        for (Row grade : table("inventory_item")) {
            const std::string store = text(grade, "type");
            int materials = 0;
            for (const std::string slot : {"1", "2", "3"}) {
                materials += number(grade, "item_count" + slot);
                // An id of 0 is an empty slot.
                if (const int item = number(grade, "item_id" + slot))
                    checkNeed(store, item);
            }
            // To reach grade 3 the barn must hold the materials in the room of grade 2. A missing
            // grade counts as no room, so the first one may ask for nothing. Other stores may rely
            // on the largest barn.
            const int room =
                store == "BARN" ? barnRoom[number(grade, "grade") - 1] : barnRoom.rbegin()->second;
            require(materials <= room, store + " asks for more than the barn holds");
        }
    }

    // --- How long it takes ---------------------------------------------------------------------------------

    int expNeeded(int level) const
    {
        // The list starts at 0, so level 1 is its first element.
        return number(json::element(table("exp"), static_cast<std::size_t>(level - 1)), "exp");
    }

    /// How many of a kind the levels up to this one allow.
    int mostOf(int kind, int level) const
    {
        // Adds up the steps: with 2 from level 1 and 1 more from level 5, it is 2 at level 4 and 3
        // at level 5. Without an entry it is 0.
        int most = 0;
        if (const auto steps = m_allowances.find(kind); steps != m_allowances.end())
            for (const auto& [from, count] : steps->second)
                most += from <= level ? count : 0;
        return most;
    }

    /// In coins, for the first of a kind that this level allows; 0 when it allows no more than the last.
    int priceOfNew(int kind) const
    {
        // Assumes that the player has bought all that the level before allowed, which makes the
        // next one as dear as it can be.
        const int had = mostOf(kind, m_level - 1);
        const auto ruin = kRuinLevels.find(kind);
        if (ruin != kRuinLevels.end() ? ruin->second != m_level : mostOf(kind, m_level) == had)
            return 0;
        // Takes the row whose range holds the next piece; a maximum of 0 means no upper end. With
        // two already there, a value of 100 and an increase of 50, the third costs 100 + 2 * 50 =
        // 200.
        for (Row price : rows("object_price_make", "object_id", kind))
            if (number(price, "type_id") == kCoin && had + 1 >= number(price, "object_count_min") &&
                (had < number(price, "object_count_max") || number(price, "object_count_max") == 0))
                return number(price, "value") + had * number(price, "increase");
        return 0;
    }

    /// The work for the next level pays for one of each workshop, pen and animal that this one has brought.
    void checkPace()
    {
        const int exp = expNeeded(m_level);
        // Level 1 is compared with 0, so it must need some experience as well.
        require(exp > (m_level > 1 ? expNeeded(m_level - 1) : 0),
                "a level needs no more experience than the one before");
        int cost = 0;
        // Fields and trees are left out of the bill.
        for (const auto& [id, kind] : m_kinds)
            if (const std::string type = text(kind, "object_type"); type != "FIELD" && type != "TREE")
                cost += priceOfNew(id);
        // The balance is carried on from level to level, so one dear level can be paid from what
        // earlier ones left over. The starting coins are added only for the comparison: with 175
        // of them and 55 experience at the first level, 175 + 2 * 55 = 285 can be spent.
        m_coins += kCoinsPerExp * exp - cost;
        require(m_coins + number(table("player")["currency"], "coin") >= 0, "the coins run out");
        if (m_level >= kLevelOfGoals && m_level <= kLastGoal)
            require(4 * cost >= kCoinsPerExp * exp, "there is little to save for");
        if (m_level > 1)
            require(cost > 0 || !rows("unlock_user_level", "user_level", m_level).empty(), "nothing opens");

        // Wheat is taken to be the item with the lowest id, which the map puts first.
        Row wheat = m_items.begin()->second;
        // Six fields, one experience and 120 seconds give 6 * 60 / 120 = 3 a minute. Level 5 must
        // then need at least 3 * 25 = 75, and level 10 at least 3 * 90 = 270. The division rounds
        // down, and a time of 0 is taken as 1.
        const int expPerMinute = mostOf(kField, m_level) * number(wheat, "make_exp") * 60 /
                                 std::max(number(wheat, "make_time"), 1);
        require(m_level < kLevelAfterLessons ||
                    exp >= expPerMinute * (m_level < kLevelOfGoals ? kMinutesOfWheat : kMinutesOfWheatLater),
                "wheat alone is a short cut");
        // Checked from the first level on, so that a newcomer has something to harvest within two
        // minutes.
        require(std::ranges::any_of(m_supplies,
                                    [&](int id) {
                                        return text(m_items.at(id), "type") == "CROP" &&
                                               number(m_items.at(id), "make_time") <= kLongestFirstCrop;
                                    }),
                "no crop is quick");
    }

    const Json::Value m_tables;
    // By id; the order matters, since the first one is taken for wheat.
    std::map<int, Json::Value> m_items;
    std::map<int, Json::Value> m_kinds;
    // The level of the first row for each; an id that is missing has no unlock.
    std::map<int, int> m_unlockLevels;
    std::map<int, std::map<int, int>> m_allowances; ///< by kind and level, how many more of it

    int m_level = 0;
    // Without the starting coins, so it may well be below 0.
    int m_coins = 0;
    // Had at least once, as a start or a gift; enough to sow a crop, but not a supply.
    std::set<int> m_given;
    std::set<int> m_supplies;
    std::set<std::string> m_told;
    Findings m_findings;
};

Json::Value fromTheVeryStart()
{
    // All tables but the player's stay the same, so a finding here that the other start lacks
    // comes from his poorer beginning.
    Json::Value tables = sampleTables();
    // The first two levels are short, and bring too few coins for what they unlock.
    tables["player"] =
        parsed(R"({"status": {"level": 1}, "items": {"wheat": 1}, "currency": {"coin": 175}})");
    return tables;
}

} // namespace

TEST(EconomyTest, ANewcomerMeetsNoDeadEnd)
{
    EXPECT_EQ(Economy(sampleTables()).deadEnds(), Findings{});
}

TEST(EconomyTest, NorDoesOneWhoStartsWithAGrainOfWheat)
{
    EXPECT_EQ(Economy(fromTheVeryStart()).deadEnds(), Findings{});
}

// Breaks the sound tables in one place at a time and expects the matching finding. This guards the
// two tests above, which would also pass if a check had stopped working.
TEST(EconomyTest, EachKindOfDeadEndIsFound)
{
    struct Damage
    {
        const char* table;
        // With the id below it picks the rows to change; each row that matches is changed, not
        // just the first.
        const char* idKey;
        int id;
        // May be the same as idKey: setting a target_id or object_id to 0 takes the row away from
        // its object.
        const char* key;
        int value;
        const char* finding;
    };
    // The first one shows the way: the gift of 100006 becomes wheat, so at level 9 there is no
    // potato to plant, and a crop that needs itself cannot begin.
    const Damage damages[] = {
        {"reward_user_level", "id", 100006, "id", 100001, "level 9: potato cannot be had"},
        {"item", "item_id", 100001, "make_count", 1, "level 1: wheat cannot be had"},
        {"item_ingredient", "item_id", 100030, "ing_item_id", 100005, "level 3: bread cannot be had"},
        // Feed from eggs, eggs from feed.
        {"item_ingredient", "item_id", 100026, "ing_item_id", 100020, "level 2: egg cannot be had"},
        {"unlock_user_level", "target_id", 500003, "user_level", 9, "level 5: milk cannot be had"},
        {"unlock_user_level", "target_id", 100030, "user_level", 4, "level 3: bakery has nothing to make"},
        {"unlock_user_level", "target_id", kMine, "user_level", 26, "level 25: iron cannot be had"},
        {"unlock_user_level", "target_id", 500010, "target_id", 0, "level 1: bakery is never unlocked"},
        {"finds", "item_id", 100120, "item_id", 100119, "level 5: map_rock_01 asks for pickaxe"},
        {"finds", "item_id", 100134, "item_id", 100119, "level 22: map_expand_01 asks for rope"},
        {"finds", "item_id", 100130, "item_id", 100119, "level 1: SILO asks for plank"},
        {"inventory_item", "grade", 2, "item_count1", 60, "level 1: BARN asks for more than the barn holds"},
        {"object_price_make", "object_id", 500049, "object_id", 0, "level 17: station_normal has no price"},
        {"object_price_make", "object_id", 500009, "value", 20000, "level 5: the coins run out"},
        {"item", "item_id", 100030, "market_price_default", 15, "level 3: bread is made at a loss"},
        {"item", "item_id", 100030, "make_exp", 0, "level 3: bread lacks its time or its experience"},
        {"item", "item_id", 100030, "market_price_default", 22, "level 3: bread hardly pays"},
        {"item_ingredient", "item_id", 100037, "ing_item_id", 100021,
         "level 6: too many recipes wait for milk"},
        {"exp", "exp", 280, "exp", 240, "level 5: wheat alone is a short cut"},
        {"object_price_make", "object_id", 500008, "value", 900, "level 11: there is little to save for"},
        {"unlock_user_level", "user_level", 23, "user_level", 24, "level 23: nothing opens"},
        {"item", "item_id", 100001, "make_time", 600, "level 1: no crop is quick"},
        {"exp", "exp", 55, "exp", 5, "level 3: a level needs no more experience than the one before"},
    };
    // Starts from the poorer player, whose single grain and few coins leave the least slack to
    // hide a damage.
    const Json::Value sound = fromTheVeryStart();
    for (const Damage& damage : damages) {
        // A fresh copy each time, so that damages do not add up.
        Json::Value tables = sound;
        tables["factor_list"]["USER_MAX_LEVEL"] = 25; // far enough for the furnace
        for (Json::Value& row : tables[damage.table])
            if (number(row, damage.idKey) == damage.id)
                row[damage.key] = damage.value;
        const Findings findings = Economy(tables).deadEnds();
        // The text must match with its level and appear once. Other findings are allowed, since
        // one damage often blocks what is made from the missing item.
        EXPECT_EQ(std::ranges::count(findings, damage.finding), 1)
            << damage.finding << " is not among " << testing::PrintToString(findings);
    }
}
