// Whether fishing pays for itself: all gear can be had without gems, baits and repairs cost less than they
// bring, a new fisher soon has something to spend his coins on, and nothing is sold before it is of use.
#include "tests/SampleData.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <map>
#include <set>

namespace {

using Findings = std::vector<std::string>;
using Row = const Json::Value&;
using Thing = std::pair<std::string, int>;
using json::number;
using json::text;

// Type and id, in the form that read() returns, so prices can be compared with it directly.
const Thing kFishCoin{"CURRENCY", 10};
// The spot whose fish checkFirstDay counts on, and the area_code that a better rod must have
// there.
constexpr int kFirstSpot = 11, kRiver = 1;
constexpr int kFishOfFirstDay = 30; // in a quarter of an hour

// Every table is filed under its bare name, whichever folder it came from, so the checks and the
// damaging test below reach them all alike.
Json::Value fishingTables()
{
    Json::Value tables;
    for (const char* name : {"achieve_list", "bait_list", "boost_list", "exp_list", "factor_list",
                             "fish_list", "levelup_reward_list", "mission_list", "rod_list",
                             "slot_accessory_list", "spot_list", "spot_quest_list", "tsuri_gacha_list"})
        tables[name] = sampleFile("tsuri/" + std::string(name) + ".json");
    for (const char* name : {"catches", "first_tackle", "fishing_shop"})
        tables[name] = sampleFile(std::string(name) + ".json");
    return tables;
}

// Gathers findings instead of stopping at the first, so one run shows every dead end. An object is
// meant for one call of deadEnds(): neither supplies nor findings are cleared, and a second call
// would add the same findings again.
class FishingEconomy
{
public:
    explicit FishingEconomy(Json::Value tables) : m_tables(std::move(tables)) {}

    Findings deadEnds()
    {
        // Has to come first, since checkGear() looks things up in m_supplies. The other checks
        // read only the tables.
        findSupplies();
        checkGear();
        checkBaits();
        checkRods();
        checkFirstDay();
        checkLevels();
        return m_findings;
    }

private:
    // The tables are const, so a name that is absent yields a null value, over which the loops run
    // zero times, rather than a new entry.
    Row table(const char* name) const { return m_tables[name]; }
    void require(bool isSo, const std::string& finding)
    {
        if (!isSo)
            m_findings.push_back(finding);
    }
    // Leaves the amount out: ten coins and a thousand coins are the same thing to the set of
    // supplies.
    static Thing read(Row thing) { return {text(thing, "type"), number(thing, "id")}; }

    // --- What fishing brings -------------------------------------------------------------------------------

    /// Whatever is given somewhere in there.
    void takeGifts(Row value)
    {
        // A gift is known by its shape, an object with a value and a textual type. isObject() is
        // asked first because JsonCpp raises an error when a number, text or array is asked for a
        // member.
        if (value.isObject() && value.isMember("value") && value["type"].isString())
            m_supplies.insert(read(value));
        // Gifts may lie at any depth, so the search goes on through every object and array, even
        // inside a gift.
        if (value.isObject() || value.isArray())
            for (Row inner : value)
                takeGifts(inner);
    }

    // Tells whether the currency can be had at all, not whether there is enough of it.
    bool isPaidByFishing(Row price) const { return m_supplies.contains(read(price)); }
    bool isPulledByFishing(Row gacha) const
    {
        const std::string kind = text(gacha, "gacha_type");
        // A pull priced in currency 1 counts only if its ticket can be had instead: a TSURI_SEA
        // pull opens once currency 14 is among the supplies. Pulls with another price are judged
        // like shop offers.
        const int ticket = kind == "TSURI_RIVER" ? 13 : kind == "TSURI_SEA" ? 14 : 0;
        return read(gacha["price"]).second != 1 ? isPaidByFishing(gacha["price"])
                                                : m_supplies.contains({"CURRENCY", ticket});
    }

    void findSupplies()
    {
        for (const char* gifts : {"levelup_reward_list", "spot_list", "achieve_list", "spot_quest_list",
                                  "mission_list", "catches"})
            takeGifts(table(gifts));
        m_supplies.insert(kFishCoin);
        // Must follow the gift tables, which may have brought it in, and precede the loop, which
        // would otherwise open the offers priced in it.
        m_supplies.erase({"CURRENCY", 1}); // too few to live on
        for (Row rod : table("first_tackle")["rods"])
            m_supplies.insert({"TSURI_ROD", number(rod, "rod_id")});
        for (Row bait : table("first_tackle")["baits"])
            m_supplies.insert({"TSURI_BAIT", number(bait, "bait_id")});

        // One purchase can make another possible, so the lists are gone through until a whole
        // round adds nothing. If a pull yields a currency that the exchange takes, the exchanged
        // goods are found only in the next round. It ends because things are only added, and the
        // tables hold a limited number of them.
        for (std::size_t known = 0; known != m_supplies.size();) {
            known = m_supplies.size();
            for (const char* list : {"shop", "exchange"})
                for (Row offer : table("fishing_shop")[list])
                    if (isPaidByFishing(offer["price_default"]))
                        m_supplies.insert(read(offer["goods"]));
            for (Row gacha : table("tsuri_gacha_list"))
                if (isPulledByFishing(gacha))
                    takeGifts(gacha["prob_info"]);
        }
    }

    void checkGear()
    {
        // The table of each kind of gear, the column with its id, and the type under which gifts
        // and offers name it.
        const struct
        {
            const char* table;
            const char* id;
            const char* type;
        } kinds[] = {{"rod_list", "rod_id", "TSURI_ROD"},
                     {"bait_list", "bait_id", "TSURI_BAIT"},
                     {"slot_accessory_list", "accessory_id", "TSURI_ACCESSORY"},
                     {"boost_list", "boost_id", "TSURI_BOOST"}};
        for (const auto& kind : kinds)
            for (Row row : table(kind.table))
                require(m_supplies.contains({kind.type, number(row, kind.id)}),
                        std::string(kind.type) + " " + std::to_string(number(row, kind.id)) + " takes gems");
        // Selling has to bring less than the repair costs, or repairing in order to sell would
        // pay; equal amounts are reported too.
        for (Row row : table("slot_accessory_list"))
            require(number(row["sell_conf"], "value") < number(row["repair_conf"], "value"),
                    "accessory " + std::to_string(number(row, "accessory_id")) + " is repaired to be sold");
        // Includes 13 and 14, the tickets that isPulledByFishing() looks for.
        for (const int currency : {11, 12, 13, 14, 15})
            require(m_supplies.contains({"CURRENCY", currency}),
                    "currency " + std::to_string(currency) + " takes gems");
    }

    // --- What it costs -------------------------------------------------------------------------------------

    /// Of the rarest fish that a bait for this kind of fish brings there: 0 normal, 1 a boss, 2 a big one.
    int bestCatch(int spot, int use) const
    {
        // Stays 0 where no fish answers to the bait, so such a spot cannot outweigh even the
        // lowest price.
        int best = 0;
        for (Row fish : table("fish_list")) {
            const int type = number(fish, "fish_type");
            // Use 0 takes type 0 only and use 1 type 999 only, while use 2 takes every type above
            // 0, bosses of type 999 included.
            if (number(fish, "spot_id") == spot && (use == 0 ? type == 0 : use == 1 ? type == 999 : type > 0))
                best = std::max(best, number(fish, "tsuri_coin"));
        }
        return best;
    }

    void checkBaits()
    {
        for (Row offer : table("fishing_shop")["shop"]) {
            // Compares type and id, so baits sold for another currency are passed over.
            if (text(offer["goods"], "type") != "TSURI_BAIT" || read(offer["price_default"]) != kFishCoin)
                continue;
            // The price of a single bait, rounded down: 100 coins for a pack of 30 count as 3. The
            // pack must not be empty, as its size is the divisor.
            const int price = number(offer["price_default"], "value") / number(offer["goods"], "value");
            for (Row bait : table("bait_list"))
                if (number(bait, "bait_id") == number(offer["goods"], "id"))
                    require(std::ranges::any_of(table("spot_list"),
                                                [&](Row spot) {
                                                    // One spot is enough, but it must be one where the
                                                    // bait works and where the best fish brings more
                                                    // than the price, not just as much.
                                                    const int id = number(spot, "spot_id");
                                                    return helpsAt(bait, id) &&
                                                           bestCatch(id, number(bait, "use_fish_type")) >
                                                               price;
                                                }),
                            "bait " + std::to_string(number(bait, "bait_id")) + " never pays");
        }
    }
    // An empty list of spots means that the bait works everywhere. checkLevels() relies on the
    // same rule through levelOfUse().
    static bool helpsAt(Row bait, int spot)
    {
        return bait["spot_list"].empty() ||
               std::ranges::any_of(bait["spot_list"], [=](Row id) { return number(id) == spot; });
    }

    /// Better rods cost more, and no repair costs more than the fish of a good spot bring.
    void checkRods()
    {
        // Holds the highest price met so far for each rank, in fish coins.
        std::map<int, int> dearest; // by rank
        for (Row offer : table("fishing_shop")["shop"]) {
            const Json::Value rod = rodOf(offer);
            if (rod.isNull() || read(offer["price_default"]) != kFishCoin)
                continue;
            const int price = number(offer["price_default"], "value");
            const int rank = number(rod, "rank_id");
            // Only lower ranks among the offers already passed are compared, so the shop has to
            // list them first. With rank 2 at 300 before it, a rod of rank 3 is reported at 300 or
            // less and passes at 301.
            for (const auto& [other, paid] : dearest)
                require(other >= rank || paid < price, "rank " + std::to_string(rank) + " is a bargain");
            // A new rank starts at 0, and a cheaper rod of the same rank does not lower the mark
            // for the ranks above.
            dearest[rank] = std::max(dearest[rank], price);
        }
        int best = 0;
        // Use 0 leaves bosses and big fish out, so a rod has to earn its repair with a normal
        // fish.
        for (Row spot : table("spot_list"))
            best = std::max(best, bestCatch(number(spot, "spot_id"), 0));
        for (Row rod : table("rod_list"))
            require(number(rod["repair_conf"], "value") < best,
                    "rod " + std::to_string(number(rod, "rod_id")) + " wears out faster than it earns");
    }
    // Null when the goods are no rod or the id is unknown, which checkRods() takes as a sign to
    // skip the offer. It returns a copy because there is no row to refer to in that case.
    Json::Value rodOf(Row offer) const
    {
        for (Row rod : table("rod_list"))
            if (text(offer["goods"], "type") == "TSURI_ROD" &&
                number(rod, "rod_id") == number(offer["goods"], "id"))
                return rod;
        return {};
    }

    /// He catches only the commonest fish of the brook, and buys nothing else before.
    void checkFirstDay()
    {
        int coins = 0, exp = 0, level = 1, strongest = 0;
        // Starts at the largest number so that the first fish of the spot replaces it.
        int fishCoins = std::numeric_limits<int>::max(), fishExp = 0;
        for (Row fish : table("fish_list"))
            if (number(fish, "spot_id") == kFirstSpot && number(fish, "tsuri_coin") < fishCoins) {
                // The fish with the fewest coins stands for the commonest one. Coins and
                // experience are taken from the same row; on a tie the row listed first stays.
                fishCoins = number(fish, "tsuri_coin");
                fishExp = number(fish, "tsuri_exp");
            }
        for (int fish = 0; fish < kFishOfFirstDay; ++fish) {
            coins += fishCoins;
            exp += fishExp;
            // The list counts from 0, so the entry at level - 1 says what the current level needs.
            // What is left over carries on: with 12 gathered and 10 needed, the next level starts
            // at 2. One fish lifts him by one level at most.
            if (const int need = number(table("exp_list")[level - 1], "exp"); exp >= need) {
                exp -= need;
                ++level;
                // The level has been raised already, so these are the rewards for reaching it.
                // Only fish coins are added, since the rod below is to be paid with them.
                for (Row rewards : table("levelup_reward_list"))
                    for (Row reward : rewards["reward_list"])
                        if (number(rewards, "user_level") == level && read(reward) == kFishCoin)
                            coins += number(reward, "value");
            }
        }
        // The strongest rod he starts with is the one that a bought rod has to beat.
        for (Row owned : table("first_tackle")["rods"])
            for (Row rod : table("rod_list"))
                if (number(rod, "rod_id") == number(owned, "rod_id"))
                    strongest = std::max(strongest, number(rod, "default_attack"));
        require(level >= number(table("factor_list"), "TSURI_SHOP_UNLOCK_LEVEL"),
                "the shop stays closed on the first day");
        // All four must hold for one and the same offer: stronger than his own, fit for the river,
        // sold for fish coins, and within what the day brought.
        require(std::ranges::any_of(table("fishing_shop")["shop"],
                                    [&](Row offer) {
                                        const Json::Value rod = rodOf(offer);
                                        return number(rod, "default_attack") > strongest &&
                                               number(rod, "area_code") == kRiver &&
                                               read(offer["price_default"]) == kFishCoin &&
                                               number(offer["price_default"], "value") <= coins;
                                    }),
                "no better rod on the first day, with " + std::to_string(coins) + " coins");
    }

    // --- When it is of use ---------------------------------------------------------------------------------

    /// The fishing level at which the first of these spots opens.
    int levelOf(const std::function<bool(Row spot)>& isMeant) const
    {
        // With no fitting spot the largest number remains, so checkLevels() reports goods that are
        // of use nowhere as coming too early.
        int level = std::numeric_limits<int>::max();
        for (Row spot : table("spot_list"))
            if (isMeant(spot))
                level = std::min(level, number(spot, "unlock_level"));
        return level;
    }
    // Water 0 stands for all waters.
    static bool isIn(int water, Row spot) { return water == 0 || water == number(spot, "spot_code"); }

    // AREA compares the water and SPOT the spot itself; a condition of any other type does not
    // depend on the place and holds everywhere.
    static bool worksAt(Row spot, Row condition)
    {
        const int value = number(condition, "condition_value");
        const std::string type = text(condition, "condition_type");
        return type == "AREA" ? isIn(value, spot) : type != "SPOT" || value == number(spot, "spot_id");
    }

    // Goods that match no row fall through to the last line and are of use from level 0, boosts
    // among them.
    int levelOfUse(Row goods) const
    {
        const auto [type, id] = read(goods);
        for (Row rod : table("rod_list"))
            if (type == "TSURI_ROD" && number(rod, "rod_id") == id)
                return levelOf([&](Row spot) { return isIn(number(rod, "area_code"), spot); });
        for (Row bait : table("bait_list"))
            if (type == "TSURI_BAIT" && number(bait, "bait_id") == id)
                return levelOf([&](Row spot) { return helpsAt(bait, number(spot, "spot_id")); });
        for (Row accessory : table("slot_accessory_list"))
            if (type == "TSURI_ACCESSORY" && number(accessory, "accessory_id") == id)
                return levelOf([&](Row spot) {
                    // A single condition that holds at the spot is enough. An accessory without
                    // conditions fits no spot and is therefore reported.
                    return std::ranges::any_of(accessory["condition_conf"],
                                               [&](Row condition) { return worksAt(spot, condition); });
                });
        // Tickets are worth something only once the gacha is open.
        const bool isTicket = type == "CURRENCY" && (id == 13 || id == 14);
        return isTicket ? number(table("factor_list"), "TSURI_GACHA_UNLOCK_LEVEL") : 0;
    }

    void checkLevels()
    {
        // Each list with the factor that says at which level it opens.
        const std::pair<const char*, const char*> lists[] = {{"shop", "TSURI_SHOP_UNLOCK_LEVEL"},
                                                             {"exchange", "TSURI_FISH_DROP_LEVEL_LIMIT"}};
        // An offer can be bought from the later of two levels, its own and that of its list. If
        // the list opens at 5, an offer from level 3 for goods of use at 5 is in time, but one for
        // goods of use at 6 is not.
        for (const auto& [list, openAt] : lists)
            for (Row offer : table("fishing_shop")[list])
                require(levelOfUse(offer["goods"]) <=
                            std::max(number(offer, "from_level"), number(table("factor_list"), openAt)),
                        "offer " + std::to_string(number(offer, "shop_id")) + " comes too early");
    }

    const Json::Value m_tables;
    // What can be had without gems, by type and id; filled by findSupplies() and only read
    // afterwards.
    std::set<Thing> m_supplies;
    Findings m_findings;
};

} // namespace

TEST(FishingEconomyTest, FishingPaysForItself)
{
    // Compared with an empty list rather than counted, so that a failure prints the findings
    // themselves.
    EXPECT_EQ(FishingEconomy(fishingTables()).deadEnds(), Findings{});
}

TEST(FishingEconomyTest, EachKindOfDeadEndIsFound)
{
    // Each row spoils one member of one shop offer and names the start of the finding it must
    // cause. A start is enough, as some findings go on with numbers such as the coins earned.
    const struct
    {
        int offer;
        const char* member;
        int value;
        const char* finding;
    } damages[] = {{205, ".price_default.value", 400, "bait 6 never pays"},
                   {103, ".price_default.value", 100, "rank 3 is a bargain"},
                   {101, ".price_default.value", 900, "no better rod on the first day"},
                   {112, ".from_level", 3, "offer 112 comes too early"}};
    const Json::Value sound = fishingTables();
    for (const auto& damage : damages) {
        // A fresh copy for each damage, so that no finding can stem from the one before.
        Json::Value tables = sound;
        // If no offer bears the number, the tables stay sound and the expected finding is missing,
        // so a renumbered shop makes this test fail instead of passing unnoticed.
        for (Json::Value& offer : tables["fishing_shop"]["shop"])
            if (number(offer, "shop_id") == damage.offer)
                Json::Path(damage.member).make(offer) = damage.value;
        const Findings findings = FishingEconomy(tables).deadEnds();
        EXPECT_TRUE(std::ranges::any_of(
            findings, [&](const std::string& finding) { return finding.starts_with(damage.finding); }))
            << damage.finding << " is not among " << testing::PrintToString(findings);
    }
    // checkGear() can only be tested by closing several sources together, for a thing counts as
    // supplied as long as one remains.
    Json::Value withoutGifts = sound;
    for (const char* source : {"levelup_reward_list", "achieve_list"})
        withoutGifts[source].clear();
    withoutGifts["tsuri_gacha_list"].clear();
    withoutGifts["fishing_shop"]["exchange"].clear();
    const Findings findings = FishingEconomy(withoutGifts).deadEnds();
    // Exactly one, because the whole text is compared and each rod is to be reported once.
    EXPECT_EQ(std::ranges::count(findings, "TSURI_ROD 11601 takes gems"), 1);
}
