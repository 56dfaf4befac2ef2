/*
 * Counts a player's money and items directly in the stored JSON values that the two views refer
 * to. Both look up limits and items in the master data: a wallet cuts off what exceeds the most
 * allowed, while a store takes in everything and leaves the question of room to hasRoomFor().
 * Their add() and take() check the amount before they write, so a refusal there leaves the old
 * count in place.
 */
#include "server/Belongings.h"

#include "server/Refusal.h"

#include <algorithm>

namespace server {
namespace {

// Kept out of the table below, because paid gems are no currency of their own: count() and take()
// merge them with the free ones.
constexpr const char* kPaidGems = "paid_gem";
constexpr std::pair<Currency, const char*> kCurrencyKeys[] = {
    {Currency::Gem, "free_gem"},
    {Currency::Coin, "coin"},
    {Currency::BlueMarble, "blue_marble"},
    {Currency::YellowMarble, "yellow_marble"},
    {Currency::RedMarble, "red_marble"},
    {Currency::RainbowMarble, "rainbow_marble"},
    {Currency::FriendshipPoint, "friendship_point"},
    {Currency::GachaResidentTicket, "gacha_resident_ticket"},
    {Currency::DailyMissionPoint, "daily_mission_point"},
    {Currency::FishCoin, "fish_coin"},
    {Currency::RodRepairTool, "tsuri_rod_repair_tool"},
    {Currency::FishBall, "tsuri_fish_ball"},
    {Currency::RiverTicket, "tsuri_gacha_river_ticket"},
    {Currency::SeaTicket, "tsuri_gacha_sea_ticket"},
    {Currency::AccessoryRepairTool, "tsuri_accessory_repair_tool"},
    {Currency::Leaf, "leaf"},
    {Currency::SecretCoupon, "secret_coupon"},
    {Currency::RoomCoin, "room_coin"},
    {Currency::TrainCoupon, "train_coupon"},
};

/// A negative price would be a gift.
void requireAmount(std::int64_t amount)
{
    require(amount >= 0, kMalformed, "An amount cannot be negative.");
}

} // namespace

// --- Wallet ------------------------------------------------------------------------------------------------

const char* Wallet::keyOf(Currency currency)
{
    for (const auto& [known, key] : kCurrencyKeys)
        if (known == currency)
            return key;
    throw Refusal{kUnknown, "There is no such currency."};
}

std::int64_t Wallet::count(Currency currency) const
{
    const std::int64_t paid = currency == Currency::Gem ? json::integer(m_balances, kPaidGems) : 0;
    return json::integer(m_balances, keyOf(currency)) + paid;
}

void Wallet::add(Currency currency, std::int64_t amount)
{
    addTo(keyOf(currency), amount);
}

void Wallet::addPaidGems(std::int64_t amount)
{
    addTo(kPaidGems, amount);
}

void Wallet::addTo(const char* key, std::int64_t amount)
{
    requireAmount(amount);
    const std::int64_t most = m_data.factor("USER_MAX_CURRENCY");
    // The amount is cut to the limit before the sum, so that a huge one cannot overflow. With a
    // limit of 1000, a balance of 990 and an amount of 50 give 1000. The limit holds for each key,
    // so free and paid gems have one each.
    m_balances[key] = std::min(json::integer(m_balances, key) + std::min(amount, most), most);
}

void Wallet::take(Currency currency, std::int64_t amount)
{
    requireAmount(amount);
    const char* key = keyOf(currency);
    if (count(currency) < amount)
        throw Refusal{kTooPoor, std::string("There is not enough ") + key + "."};
    // With 30 paid and 50 free gems, a price of 45 leaves 0 paid ones; the other 15 come from the
    // free ones, which drop to 35.
    if (currency == Currency::Gem) {
        const std::int64_t paid = json::integer(m_balances, kPaidGems);
        m_balances[kPaidGems] = std::max<std::int64_t>(paid - amount, 0);
        amount -= std::min(paid, amount);
    }
    // Cannot fall below zero, since count() above covered paid and free together.
    m_balances[key] = json::integer(m_balances, key) - amount;
}

void Wallet::set(Currency currency, std::int64_t amount)
{
    // Takes paid gems too, so that afterwards the whole amount consists of free ones.
    take(currency, count(currency));
    add(currency, amount);
}

Json::Value Wallet::shown() const
{
    Json::Value balances = record({{kPaidGems, json::integer(m_balances, kPaidGems)}});
    for (const auto& [currency, key] : kCurrencyKeys)
        balances[key] = json::integer(m_balances, key);
    return balances;
}

// --- Stores ------------------------------------------------------------------------------------------------

std::int64_t Stores::count(int item) const
{
    return json::integer(m_items, std::to_string(item));
}

void Stores::add(int item, std::int64_t amount)
{
    requireAmount(amount);
    set(item, count(item) + amount);
}

void Stores::take(int item, std::int64_t amount)
{
    requireAmount(amount);
    if (count(item) < amount)
        throw Refusal{kTooPoor, "There is not enough of item " + std::to_string(item) + "."};
    set(item, count(item) - amount);
}

void Stores::set(int item, std::int64_t amount)
{
    const std::string key = std::to_string(m_data.item(item).id);
    // What has run out loses its entry instead of staying as a zero, which is how all() comes to
    // leave it out.
    if (amount > 0)
        m_items[key] = amount;
    else
        m_items.removeMember(key);
}

std::map<int, std::int64_t> Stores::all() const
{
    std::map<int, std::int64_t> counts;
    // The names are item ids in decimal, as set() writes them; std::stoi throws on anything else.
    for (auto held = m_items.begin(); held != m_items.end(); ++held)
        if (const int item = std::stoi(held.name()); !m_data.rows("base/item", "item_id", item).empty())
            counts[item] = json::integer(*held); // what the master data has dropped lies idle
    return counts;
}

int Stores::grade(const std::string& store) const
{
    return std::max(json::number(m_grades, store), 1);
}

std::int64_t Stores::used(const std::string& store) const
{
    std::int64_t sum = 0;
    for (const auto& [item, count] : all())
        if (m_data.item(item).store == store)
            sum += count;
    return sum;
}

std::int64_t Stores::capacity(const std::string& store) const
{
    // A grade without a row has a capacity of 0, so nothing more fits.
    for (const Json::Value& row : m_data.rows("base/inventory_item", "type", store))
        if (json::number(row, "grade") == grade(store))
            return json::integer(row, "count");
    return 0;
}

bool Stores::hasRoomFor(int item, std::int64_t amount) const
{
    const std::string store = m_data.item(item).store;
    // A store may be filled exactly: with 45 of 50 used, 5 more fit and 6 do not. One that add()
    // has overfilled has no room until enough is taken out.
    return used(store) + amount <= capacity(store);
}

} // namespace server
