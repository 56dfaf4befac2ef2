/*
 * Reads a folder of JSON files and answers questions about them: rows by key, versions, prices and
 * levels. The constructor loads the texts alone; section() parses one when it is first asked for,
 * and rows() then builds an index for each key in use. Lookups of items, objects, prices and
 * rewards rest on these two. The methods are const, yet they fill these caches as they go.
 */
#include "server/MasterData.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "server/Refusal.h"

#include <zlib.h>

#include <algorithm>
#include <filesystem>

namespace server {
namespace {

namespace fs = std::filesystem;

// Rates tell how many gems a thousand units of a currency cost, so that one unit may cost less
// than a gem.
constexpr std::int64_t kUnitsOfARate = 1000;

/// JSON tells signed numbers from unsigned ones; an id does not.
Json::Value asKey(const Json::Value& value)
{
    return value.isNumeric() ? Json::Value(json::integer(value)) : value;
}

/// What the dialogs of the game sell; all else must be earned.
const std::map<Currency, const char*> kGemRates{
    {Currency::Coin, "EXCHANGE_RATE_GEM_COIN"},
    {Currency::BlueMarble, "EXCHANGE_RATE_GEM_BLUE_MARBLE"},
    {Currency::FriendshipPoint, "EXCHANGE_RATE_GEM_FRIENDSHIP_POINT"},
    {Currency::GachaResidentTicket, "EXCHANGE_RATE_GEM_GACHA_RESIDENT_TICKET"},
    {Currency::DailyMissionPoint, "EXCHANGE_RATE_GEM_DAILY_MISSION_POINT"},
    {Currency::Leaf, "EXCHANGE_RATE_GEM_LEAF"},
    {Currency::SecretCoupon, "EXCHANGE_RATE_GEM_SECRET_COUPON"},
};

// Gives 0 for a currency that is not for sale, which gemsFor() turns into a refusal. Gems stand at
// par, a thousand for a thousand.
std::int64_t gemsPerThousand(const MasterData& data, Currency currency)
{
    if (currency == Currency::Gem)
        return kUnitsOfARate;
    if (currency == Currency::FishCoin)
        return json::integer(data.section("tsuri/factor_list"), "EXCHANGE_RATE_GEM_FISH_COIN");
    const auto rate = kGemRates.find(currency);
    return rate == kGemRates.end() ? 0 : data.factor(rate->second);
}

} // namespace

MasterData::MasterData(const std::string& folder)
{
    const fs::path root = fs::absolute(folder);
    // With the error code, a folder that is not there gives an empty loop instead of an exception.
    std::error_code missing;
    // The key is the path below the folder without its extension: "base/item.json" becomes
    // "base/item", the name by which section() finds it.
    for (const fs::path& path : fs::recursive_directory_iterator(root, missing))
        if (path.extension() == ".json")
            m_files[path.lexically_relative(root).replace_extension()] = {engine::Files::read(path.string())};
}

const Json::Value& MasterData::section(const std::string& name) const
{
    // An unknown name gives null and no refusal, so callers can treat it like an empty section.
    const auto found = m_files.find(name);
    if (found == m_files.end())
        return Json::Value::nullSingleton();
    File& file = found->second;
    std::string fault;
    // emplace() fills the content before the parser runs. A file with a fault is therefore parsed
    // and logged once, and later calls return whatever came of it.
    if (!file.content && !json::parseRelaxed(file.text, file.content.emplace(), &fault))
        engine::Log::write("Server: " + name + ".json: " + fault);
    return *file.content;
}

std::vector<std::string> MasterData::sectionsIn(const std::string& folder) const
{
    std::vector<std::string> names;
    // The slash keeps "base" from matching a folder whose name merely begins that way. Files in
    // deeper folders are included.
    for (const auto& [name, file] : m_files)
        if (name.starts_with(folder + "/"))
            names.push_back(name);
    return names;
}

int MasterData::version(const std::string& name) const
{
    // 0 marks a version that has not been worked out yet. The result below is at least 1, so it
    // cannot be mistaken for that, and at most 1,000,000,000, which fits an int.
    int& version = m_versions[name];
    if (version != 0)
        return version;
    uLong sum = 0;
    // The name may be that of a file or of a folder. For a folder, the checksum runs on from file
    // to file, so a change in one of them changes the sum for the whole.
    for (const std::string& section : m_files.contains(name) ? std::vector{name} : sectionsIn(name)) {
        // The name goes into the sum too, so that a renamed file counts as a change.
        const std::string text = section + m_files.at(section).text;
        sum = crc32(sum, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
    }
    return version = static_cast<int>(sum % 1'000'000'000) + 1;
}

const MasterData::Rows& MasterData::rows(const std::string& name, const std::string& key,
                                         const Json::Value& value) const
{
    // Static, because the caller gets a reference that must outlive this call.
    static const Rows none;
    const Json::Value& all = section(name);
    // Null counts as empty, so an unknown section ends here and m_files.at() below finds its
    // entry.
    if (all.empty())
        return none;
    // Built in one pass when a key is first asked for. Rows that share a value stay in the order
    // of the file, which row() relies on when it takes the first.
    auto& index = m_files.at(name).indexes[key];
    if (index.empty())
        for (const Json::Value& row : all)
            index[asKey(json::member(row, key))].push_back(row);
    const auto found = index.find(asKey(value));
    return found == index.end() ? none : found->second;
}

// For what must exist: where rows() would give an empty list, this refuses. Of several matches it
// returns the first.
const Json::Value& MasterData::row(const std::string& section, const std::string& key,
                                   const Json::Value& value) const
{
    const Rows& found = rows(section, key, value);
    if (found.empty())
        throw Refusal{kUnknown, "There is no " + key + " " + value.asString() + " in " + section + "."};
    return found.front();
}

std::int64_t MasterData::factor(const char* name) const
{
    return json::integer(section("base/factor_list"), name);
}

ItemKind MasterData::item(int id) const
{
    return fromJson<ItemKind>(row("base/item", "item_id", id));
}

ObjectKind MasterData::object(int id) const
{
    return fromJson<ObjectKind>(row("base/object", "object_id", id));
}

// --- Prices ------------------------------------------------------------------------------------------------

Prices MasterData::ingredients(int item) const
{
    // Stays empty for an item that is made from nothing, which is no refusal here, unlike in
    // prices().
    Prices found;
    for (const Json::Value& row : rows("base/item_ingredient", "item_id", item))
        found.push_back(Goods::item(json::number(row, "ing_item_id"), json::integer(row, "ing_item_count")));
    return found;
}

Prices MasterData::makePrices(const ObjectKind& kind, int owned) const
{
    return prices("base/object_price_make", kind.id, kind.makePriceRule, owned);
}

Prices MasterData::deletePrices(const ObjectKind& kind, int owned) const
{
    return prices("base/object_price_delete", kind.id, kind.deletePriceRule, owned);
}

// The rule picks the rows: "STATIC" takes them as they are, "INCREASE" adds to each for what is
// owned, and "COUNT" takes those of the right tier. Several rows may apply, and then the price has
// several parts.
Prices MasterData::prices(const char* section, int kind, const std::string& rule, int owned) const
{
    Prices found;
    for (const Json::Value& row : rows(section, "object_id", kind)) {
        Goods price = Goods::read(row);
        // With an amount of 100, an increase of 50 and 2 owned, the next one costs 200.
        if (rule == "INCREASE")
            price.amount += owned * json::integer(row, "increase");
        // The tier is that of the next piece: who owns 5 pays for the sixth, so a tier from 6 to
        // 10 applies.
        const bool isInTier = json::number(row, "object_count_min") <= owned + 1 &&
                              owned + 1 <= json::number(row, "object_count_max");
        if (rule == "STATIC" || rule == "INCREASE" || (rule == "COUNT" && isInTier))
            found.push_back(price);
    }
    // An unknown rule, or a number outside the tiers, ends here as well, so that nothing is given
    // away for an empty price.
    require(!found.empty(), kForbidden, "This has no price.");
    return found;
}

std::int64_t MasterData::gemsFor(const Goods& missing) const
{
    std::int64_t gems = 0;
    if (missing.type == "ITEM")
        gems = missing.amount * item(missing.id).priceGem;
    else if (missing.type == "CURRENCY")
        gems = (missing.amount * gemsPerThousand(*this, Currency{missing.id}) + kUnitsOfARate - 1) /
               kUnitsOfARate;
    // Catches what has no price in gems: other types of goods, and items or currencies whose rate
    // is 0.
    require(gems > 0, kTooPoor, "Gems cannot buy what is missing.");
    return gems;
}

// --- Levels ------------------------------------------------------------------------------------------------

std::int64_t MasterData::expNeeded(int level) const
{
    // From the highest level on there is nothing left to reach, and 0 says so.
    if (level < 1 || level >= factor("USER_MAX_LEVEL"))
        return 0;
    // The table starts with level 1 at index 0 and is read by position, so its rows must stay in
    // the order of the levels.
    return json::integer(json::element(section("base/exp"), static_cast<std::size_t>(level - 1)), "exp");
}

Rewards MasterData::levelRewards(int level) const
{
    // Stays empty for a level without rewards.
    Rewards found;
    for (const Json::Value& row : rows("base/reward_user_level", "user_level", level))
        found.push_back(Goods::read(row));
    return found;
}

} // namespace server
