// Whether whatever is promised can be reached, and nothing pays for itself: the goals, money, tickets,
// events, prizes and draws of all the sample data.
#include "Data/CurrencyInfo.h"
#include "tests/SampleData.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

namespace {

using Findings = std::vector<std::string>;
using Row = const Json::Value&;
using Thing = std::pair<std::string, int>;
using json::number;
using json::text;

const Thing kGem{"CURRENCY", CURRENCY_GEM};

/// Where the rows of each type of prize stand, and how they call its id.
const std::map<std::string, std::pair<const char*, const char*>> kKinds = {
    {"ITEM", {"base/item", "item_id"}},
    {"OBJECT", {"base/object", "object_id"}},
    {"RESIDENT", {"base/resident_list", "resident_id"}},
    {"PICKUP_TICKET", {"base/gacha_ticket_list", "gacha_ticket_id"}},
    {"HOUSE_OBJECT", {"house/house_object_list", "object_id"}},
    {"HOUSE_RESIDENT", {"house/house_resident_list", "house_resident_id"}},
    {"TSURI_ROD", {"tsuri/rod_list", "rod_id"}},
    {"TSURI_BAIT", {"tsuri/bait_list", "bait_id"}},
    {"TSURI_ACCESSORY", {"tsuri/slot_accessory_list", "accessory_id"}},
    {"TSURI_BOOST", {"tsuri/boost_list", "boost_id"}},
};
/// Those that are only counted, by their ids.
const std::map<std::string, std::set<int>> kCounters = {
    {"ETC", {1, 3}},
    {"EVENT_CURRENCY",
     {1, 2, 3, 4, 5, 6, 101, 102, 103, 104, 105, 201, 202, 203, 204, 205, 206, 207, 208, 209}},
    {"EVENT_SHARE_DATA", {10001, 10002, 10003, 10004, 10005, 10006}},
    {"HOUSE_SHARE_DATA", {1}},
};

/// What trains bring, besides what stands in the tables.
const std::set<Thing> kGivenByTrains = {{"CURRENCY", CURRENCY_SECRET_COUPON}};
/// At first a player has lessons, and no events.
constexpr int kLevelAfterLessons = 4;
/// Nothing costs these.
const std::set<int> kOldMoney = {CURRENCY_YELLOW_MARBLE, CURRENCY_RED_MARBLE, CURRENCY_RAINBOW_MARBLE};

/// By path, such as "event/LOGIN". Texts and sample players are left out, but for the one who starts.
Json::Value allTables()
{
    // The empty name is the sample folder itself, whose tables get plain keys such as "calendar".
    // A folder that is not named here is passed over, and so are its subfolders, since the whole
    // parent path is compared.
    const std::set<std::string> folders = {"", "base", "event", "house", "tsuri"};
    const std::filesystem::path root = resourcesFolder() + "/sample";
    Json::Value tables;
    for (const auto& file : std::filesystem::recursive_directory_iterator(root)) {
        const std::filesystem::path path = file.path().lexically_relative(root);
        if (path.extension() == ".json" && folders.contains(path.parent_path().string()))
            tables[(path.parent_path() / path.stem()).string()] = sampleFile(path.string());
    }
    // The players' folder is not among those above, so the new player is added by hand;
    // countTrees() reads his objects.
    tables["players/new"] = sampleFile("players/new.json");
    return tables;
}

// Looks for faults in one set of tables. The constructor walks through them all and notes the
// lowest level at which a thing is given or paid with; the checks then compare these two maps with
// each other and with the tables.
class Prizes
{
public:
    // The tables are taken by value, so a test can alter its own copy first. All of them must be
    // sorted before a check runs, because a later table may still lower a level or bring a missing
    // source.
    explicit Prizes(Json::Value tables) : m_tables(std::move(tables))
    {
        for (const std::string& name : m_tables.getMemberNames())
            sortThings(m_tables[name], name);
    }

    // The checks do not depend on each other's findings, so their order decides just the order of
    // the list. A second call would give the same list, since require() drops what is already in
    // it.
    Findings faults()
    {
        checkIds();
        checkSources();
        checkEventMoney();
        checkPuzzle();
        checkEvents();
        checkGoals();
        checkDraws();
        return m_findings;
    }

private:
    // A name without a table gives a null value, over which the loops of the checks run zero
    // times.
    Row table(const std::string& name) const { return m_tables[name]; }
    // A finding is kept once, however often it turns up: checkDraws() may reach the same one after
    // several pulls, and the second test counts on exactly one.
    void require(bool isSo, const std::string& finding)
    {
        if (!isSo && std::ranges::count(m_findings, finding) == 0)
            m_findings.push_back(finding);
    }
    static std::string nameOf(const Thing& thing) { return thing.first + " " + std::to_string(thing.second); }

    // --- What is given, and what is paid -------------------------------------------------------------------

    /// An event's "state" is only for tests, and its "condition" gives nothing.
    void sortThings(Row value, const std::string& name, int level = kLevelAfterLessons, bool isPrice = false)
    {
        if (value.isObject()) {
            // The level can only rise on the way down: what lies inside an object is out of reach
            // until the object itself is open. A reward without a level of its own inside an event
            // from level 7 is thus noted with 7.
            level = std::max({level, number(value, "unlock_level"), number(value["condition"], "level")});
            const auto note = [&](const Thing& thing, bool isPaid) {
                // The first sight of a thing stores its level and later ones can only lower it, so
                // the order of the tables does not matter. Seen at 9, 4 and 12, it ends up with 4.
                int& first = (isPaid ? m_prices : m_gifts).try_emplace(thing, level).first->second;
                first = std::min(first, level);
            };
            // Such a draw counts as paid with the event currencies 1 to 4, whatever its price
            // fields say. Without this they might seem to buy nothing at its level.
            if (text(value, "gacha_type") == "MIX")
                for (const int kind : {1, 2, 3, 4})
                    note({"EVENT_CURRENCY", kind}, true);
            // The puzzle takes the event's money without naming a price, so its level is noted
            // here as one from which that money can be spent.
            if (name == "event/USER_CURRENCY_PUZZLE" && value.isMember("condition"))
                note({"CURRENCY", CURRENCY_EVENT}, true);
            // One shape serves gifts and prices alike. It is a price if it lies somewhere below a
            // key with "price" in it, or if it calls its id "type_id".
            if (value.isMember("value") && value["type"].isString())
                note({text(value, "type"), number(value, value.isMember("id") ? "id" : "type_id")},
                     isPrice || value.isMember("type_id"));
            // Flat columns such as "product_type" and "product_id" count as gifts, even where the
            // object around them is a price.
            for (const std::string part : {"product", "reward"})
                if (value.isMember(part + "_type"))
                    note({text(value, (part + "_type").c_str()), number(value, (part + "_id").c_str())},
                         false);
            // Up to three prices may stand side by side in a row. One whose value is not above 0
            // is left out, since a thing that costs nothing does not show that its currency can be
            // spent.
            for (const std::string part : {"", "_1", "_2"})
                if (number(value, ("price_value" + part).c_str()) > 0)
                    note({text(value, ("price_type" + part).c_str()),
                          number(value, ("price_id" + part).c_str())},
                         true);
            // Once a key holds "price", as "change_price" does, everything beneath it stays a
            // price. Numbers and texts end the descent, being neither objects nor arrays.
            for (const std::string& key : value.getMemberNames())
                if (key != "state")
                    sortThings(value[key], name, level, isPrice || key.find("price") != std::string::npos);
        } else if (value.isArray()) {
            for (Row inner : value)
                sortThings(inner, name, level, isPrice);
        }
    }

    // Prices are looked up as well as gifts, so a wrong id shows on either side.
    void checkIds()
    {
        for (const auto* things : {&m_gifts, &m_prices})
            for (const auto& [thing, level] : *things)
                require(isKnown(thing), nameOf(thing) + " is unknown");
    }
    bool isKnown(const Thing& thing) const
    {
        // Currencies are looked up in the game's own list, counted things in the fixed ids above,
        // and the rest in the table of their type. A type found in none of these counts as
        // unknown, so a new type needs an entry in kKinds or kCounters.
        const auto& [type, id] = thing;
        if (type == "CURRENCY" || type == "CURRENCY_MAIL")
            return CurrencyInfo::find(id) != nullptr;
        if (const auto counter = kCounters.find(type); counter != kCounters.end())
            return counter->second.contains(id);
        const auto kind = kKinds.find(type);
        return kind != kKinds.end() && std::ranges::any_of(table(kind->second.first), [&](Row row) {
                   return number(row, kind->second.second) == id;
               });
    }

    // Goes the other way round than checkIds(): from what exists to what is given.
    void checkSources()
    {
        const auto requireSource = [&](const Thing& thing) {
            // The type has to match too: a currency that is given just as "CURRENCY_MAIL" is
            // stored under another key and does not count as a source here.
            require(m_gifts.contains(thing) || kGivenByTrains.contains(thing),
                    nameOf(thing) + " is given nowhere");
        };
        for (const CurrencyInfo& currency : CurrencyInfo::all())
            if (!kOldMoney.contains(currency.type))
                requireSource({"CURRENCY", currency.type});
        for (Row ticket : table("base/gacha_ticket_list"))
            requireSource({"PICKUP_TICKET", number(ticket, "gacha_ticket_id")});
    }

    /// Whoever is paid in it can buy something.
    void checkEventMoney()
    {
        // A currency without any price is passed over; for the others the first level of spending
        // may not come after the first level of earning. Earned from 7 and spent from 8 is a
        // fault, earned from 8 and spent from 7 is not.
        for (const auto& [thing, paidFrom] : m_gifts)
            if (const auto price = m_prices.find(thing);
                price != m_prices.end() &&
                (thing.first == "EVENT_CURRENCY" || thing.second == CURRENCY_EVENT))
                require(price->second <= paidFrom, nameOf(thing) + " is paid from level " +
                                                       std::to_string(paidFrom) + " and buys from " +
                                                       std::to_string(price->second));
    }

    /// Whoever gathers from all residents whenever it is time, all week long, still has a step before him.
    void checkPuzzle()
    {
        Row puzzle = table("event/USER_CURRENCY_PUZZLE")["event"]["event_detail"][0];
        int lastStep = 0;
        // The steps are the keys of the object, texts such as "400", so they are compared as
        // numbers. Each key has to begin with a number, or std::stoi throws.
        for (const std::string& step : puzzle["reward"]["count_reward"].getMemberNames())
            lastStep = std::max(lastStep, std::stoi(step));
        int earned = 0;
        for (Row line : table("calendar"))
            if (text(line, "type") == "USER_CURRENCY_RESIDENT")
                for (Row residents :
                     table("event/USER_CURRENCY_RESIDENT")["event"]["event_detail"][0]["reward"])
                    for (Row resident : residents)
                        earned += number(line, "days") * 86'400 / number(resident, "cool_time") *
                                  number(resident["autogen_reward"], "value");
        // Reaching the last step exactly is a fault as well, for then no step is left.
        require(earned < lastStep, "the puzzle's steps end before " + std::to_string(earned));
    }

    void checkEvents()
    {
        // For a name without a slash, find() gives npos, and one more wraps round to 0; the type
        // is then the whole name, which differs from "event/" and itself. So tables outside the
        // event folder are skipped without a check of their own.
        for (const std::string& name : m_tables.getMemberNames())
            if (const std::string type = name.substr(name.find('/') + 1); name == "event/" + type)
                require(std::ranges::any_of(table("calendar"),
                                            [&](Row line) { return text(line, "type") == type; }),
                        type + " never runs");
    }

    // --- Goals ---------------------------------------------------------------------------------------------

    /// How often it can be done; nothing for what a player may do for ever.
    std::optional<int> mostOf(const std::string& deed, const std::string& about) const
    {
        if (deed == "OBJECT_DELETE_COUNT_OBJECT_TYPE")
            return countTrees();
        // This is the one deed for which the goal's condition matters: it names the type of
        // objects to be made.
        if (deed == "OBJECT_MAKE_COUNT_OBJECT_TYPE")
            return countAllowed(about);
        if (deed == "LAND_EXPAND_COUNT")
            return countKinds("object_type", "EXPAND");
        if (deed == "MASTERY_MAX_COUNT")
            return countKinds("mastery_id");
        // Here the limit is a level and no count, as the goal is a level too.
        if (deed == "LEVEL_UP")
            return number(table("base/factor_list"), "USER_MAX_LEVEL");
        // checkGoals() takes the empty value as no limit and leaves the goal alone.
        return {};
    }

    int countKinds(const char* key, const std::string& value = "") const
    {
        // With no value given, it is enough that the row has the key at all.
        return static_cast<int>(std::ranges::count_if(table("base/object"), [&](Row kind) {
            return kind.isMember(key) && (value.empty() || text(kind, key) == value);
        }));
    }
    /// Rocks and puddles do not count.
    int countTrees() const
    {
        int trees = 0;
        for (Row line : table("players/new")["objects"])
            if (text(line, "code").starts_with("map_tree"))
                trees += line["at"][0].isArray() ? static_cast<int>(line["at"].size()) : 1;
        return trees;
    }
    /// Of a type of objects, but for the one that stands there from the start.
    int countAllowed(const std::string& type) const
    {
        // The count begins at -1 for the one already standing, which a player cannot make again.
        // Unlocks of 1, 2 and 1 over the levels allow four, of which three are still to be made.
        int most = -1;
        for (Row kind : table("base/object"))
            for (Row unlock : table("base/unlock_user_level"))
                if (text(kind, "object_type") == type &&
                    number(unlock, "target_id") == number(kind, "object_id"))
                    most += number(unlock, "count");
        return most;
    }

    void checkGoals()
    {
        // The limit is compared with goal3 alone; a goal equal to it can still be reached and
        // passes.
        for (Row goal : table("base/achieve_list"))
            if (const auto most = mostOf(text(goal, "type"), text(goal, "condition")))
                require(number(goal, "goal3") <= *most,
                        "achievement " + std::to_string(number(goal, "achieveId")) +
                            " asks for more than the " + std::to_string(*most) + " there are");
    }

    // --- Draws ---------------------------------------------------------------------------------------------

    /// Of what was paid, this comes back with a pull, by the rules of chance. Who has everybody at his
    /// highest grade gets gems in his place.
    double comesBack(Row gacha, const Thing& paid) const
    {
        // The mean of the worths by weight: weights 1 and 3 with worths 10 and 2 give (10 + 6) / 4
        // = 4 for a pull.
        double sum = 0, weights = 0;
        for (Row lot : gacha["prob_info"]["prob_list"]) {
            weights += number(lot, "weight");
            sum += number(lot, "weight") * worthOf(lot["product"], paid);
        }
        // A draw without lots, or with no weight in them, gives back nothing instead of dividing
        // by zero.
        return weights > 0 ? sum / weights : 0;
    }
    int worthOf(Row prize, const Thing& paid) const
    {
        // Counts what returns in the same money that was paid. Goods and other currencies are
        // worth 0, so a draw may give plenty of them without being a fault.
        const std::string type = text(prize, "type");
        const bool isMoney = type == "CURRENCY" || type == "CURRENCY_MAIL";
        if (isMoney && number(prize, "id") == paid.second)
            return number(prize, "value");
        // Residents, those of the house included, are counted at their replacement value as if the
        // player had them all. That is the case in which most gems come back.
        return paid == kGem && type.ends_with("RESIDENT")
                   ? number(table("base/json_factor_list")["RESIDENT_REPLACE_REWARD"], "value")
                   : 0;
    }

    /// In gems, if it can be paid with them.
    std::pair<Thing, int> priceOf(Row gacha) const
    {
        // A price in gems goes first, and tickets are turned into gems below, because worthOf()
        // counts residents just for draws paid in gems.
        if (gacha.isMember("change_price"))
            return {kGem, number(gacha["change_price"], "value")};
        if (number(gacha["price"], "id") == CURRENCY_GACHA_RESIDENT_TICKET)
            return {kGem,
                    number(table("base/factor_list"), "EXCHANGE_RATE_GEM_GACHA_RESIDENT_TICKET") / 1000};
        return {{text(gacha["price"], "type"), number(gacha["price"], "id")},
                number(gacha["price"], "value")};
    }

    /// With what an event takes off, and adds to certain pulls: a player may stop after any of them.
    void checkDraws()
    {
        for (const char* list : {"base/gacha_list", "house/house_gacha_list", "tsuri/tsuri_gacha_list"})
            for (Row gacha : table(list)) {
                const auto [paid, price] = priceOf(gacha);
                // A free draw has a balance of 0 or more from the first pull on and would be
                // reported without cause.
                if (price == 0)
                    continue; // not for sale
                const Json::Value offer = offerFor(number(gacha, "gacha_id"));
                // Five pulls are tried at least, and more if the event's limit is higher, so that
                // all the pulls it covers are seen.
                const int pulls = std::max(number(offer["condition"], "limit_count"), 5);
                double balance = 0;
                for (int pull = 1; pull <= pulls; ++pull) {
                    // The discount is a percentage, in a list that starts at 0 while pulls start
                    // at 1. At a price of 100 with 30 off, 70 is paid; if 40 comes back on
                    // average, the balance falls by 30.
                    balance +=
                        comesBack(gacha, paid) -
                        price * (100 - json::real(offer["condition"]["gacha_discount"][pull - 1])) / 100;
                    // The event's extra rewards are keyed by the number of the pull, written as
                    // text.
                    for (Row bonus : offer["reward"]["count_reward"][std::to_string(pull)])
                        balance += worthOf(bonus, paid);
                    // The sum so far is tested after each pull, not just at the end, since a big
                    // bonus early on could pay off even if later pulls lose. Breaking even is a
                    // fault too.
                    require(balance < 0, "the draw " + text(gacha, "name") + " pays for itself");
                }
            }
    }
    Json::Value offerFor(int gacha) const
    {
        // The first event detail that names the draw is taken. Without one, an empty object lets
        // checkDraws() go on with no limit, discount or bonus.
        for (const std::string& name : m_tables.getMemberNames())
            if (name.starts_with("event/"))
                for (Row detail : table(name)["event"]["event_detail"])
                    if (number(detail["condition"], "gacha_id") == gacha)
                        return detail;
        return Json::objectValue;
    }

    // Being const matters: reading a missing key gives null, whereas on a changeable value it
    // would add the key.
    const Json::Value m_tables;
    /// With the first level at which they are given, or paid with.
    std::map<Thing, int> m_gifts;
    // Filled by the constructor alone, like m_gifts; the checks just read both.
    std::map<Thing, int> m_prices;
    Findings m_findings;
};

} // namespace

// The whole list is compared with an empty one, so a failure prints all the findings at once.
TEST(PrizeEconomyTest, AllCanBeReachedAndNothingPaysForItself)
{
    EXPECT_EQ(Prizes(allTables()).faults(), Findings{});
}

// Plants faults in a copy of the sound tables, so that the checks are known to speak up and the
// test above does not pass merely because they are blind.
TEST(PrizeEconomyTest, EachKindOfFaultIsFound)
{
    const auto without = [](Json::Value& lines, const char* type) {
        Json::Value rest(Json::arrayValue);
        for (Row line : lines)
            if (text(line, "type") != type)
                rest.append(line);
        lines = rest;
    };
    Json::Value tables = allTables();
    for (Json::Value& goal : tables["base/achieve_list"])
        if (number(goal, "achieveId") == 17)
            goal["goal3"] = 150;
    without(tables["calendar"], "ORDER_MASS_COUNT"); // which brings the train's coupons
    // The table keeps its name, so checkEvents() still looks for it in the calendar; just what the
    // event gave is gone.
    tables["event/ORDER_COUNT"]["event"] = Json::objectValue;
    tables["roulette"][0]["reward"]["id"] = 99;
    // This is what a resident counts for in a draw paid with gems; it decides whether the draw
    // named resident gives back more than it takes.
    tables["base/json_factor_list"]["RESIDENT_REPLACE_REWARD"]["value"] = 5;
    Json::Value fewSteps;
    // The single step left lies at 400, far below the 3360 that can be gathered.
    fewSteps["400"] = Json::arrayValue;
    tables["event/USER_CURRENCY_PUZZLE"]["event"]["event_detail"][0]["reward"]["count_reward"] = fewSteps;
    // The event's money is now earned from level 7, one level before it can first be spent.
    tables["event/USER_CURRENCY_ORDER"]["event"]["event_detail"][0]["condition"]["level"] = 7;

    const Findings findings = Prizes(tables).faults();
    // These must be among the findings, once each. Others may stand beside them, since one change
    // can upset several checks.
    for (const char* finding :
         {"achievement 17 asks for more than the 87 there are", "CURRENCY 20 is given nowhere",
          "PICKUP_TICKET 1 is given nowhere", "ORDER_MASS_COUNT never runs", "CURRENCY 99 is unknown",
          "the draw resident pays for itself", "CURRENCY 1001 is paid from level 7 and buys from 8",
          "the puzzle's steps end before 3360"})
        EXPECT_EQ(std::ranges::count(findings, finding), 1)
            << finding << " is not among " << testing::PrintToString(findings);
}
