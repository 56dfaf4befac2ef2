// A player's money, and what lies in his silo and barn. Both are views: what they change is stored. Actions
// mostly reach them through Player::pay() and Player::credit().
#pragma once

#include "server/MasterData.h"

namespace server {

class Wallet
{
public:
    Wallet(Json::Value& balances, const MasterData& data) : m_balances(balances), m_data(data) {}

    /// Such as "coin"; for gems that of the free ones. Refuses an unknown currency.
    static const char* keyOf(Currency currency);

    std::int64_t count(Currency currency) const;
    /// Up to the most that a player may hold. Gems are free ones.
    void add(Currency currency, std::int64_t amount);
    void addPaidGems(std::int64_t amount);
    /// Refuses when there is less. Paid gems go first.
    void take(Currency currency, std::int64_t amount);
    void set(Currency currency, std::int64_t amount);

    /// Every balance under its key, as the game reads them.
    Json::Value shown() const;

private:
    void addTo(const char* key, std::int64_t amount);

    Json::Value& m_balances;
    const MasterData& m_data;
};

class Stores
{
public:
    static constexpr const char* kNames[] = {"SILO", "BARN"};

    Stores(Json::Value& items, Json::Value& grades, const MasterData& data)
        : m_items(items), m_grades(grades), m_data(data)
    {
    }

    std::int64_t count(int item) const;
    /// Also into a full store, as rewards go; what a player gathers asks hasRoomFor() first.
    void add(int item, std::int64_t amount);
    /// Refuses when there is less.
    void take(int item, std::int64_t amount);
    void set(int item, std::int64_t amount);
    /// By item, without those that have run out.
    std::map<int, std::int64_t> all() const;

    int grade(const std::string& store) const;
    void setGrade(const std::string& store, int grade) { m_grades[store] = grade; }
    std::int64_t used(const std::string& store) const;
    std::int64_t capacity(const std::string& store) const;
    bool hasRoomFor(int item, std::int64_t amount) const;

private:
    Json::Value& m_items;
    Json::Value& m_grades;
    const MasterData& m_data;
};

} // namespace server
