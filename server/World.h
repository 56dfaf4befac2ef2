// All that the server remembers: the state of each player and what the players share, kept in one JSON file,
// with a clock and a chance of its own. Whoever holds a World has it alone; the server sees to that.
#pragma once

#include <json/value.h>

#include <cstdint>
#include <random>
#include <string>

namespace server {

class World
{
public:
    /// The second is the folder of the sample data.
    World(std::string file, std::string samples);

    /// A player's own state. Empty for one who has never been here.
    Json::Value& player(std::int64_t loginId);
    /// Everything, by topic; "players" holds the players by their login id.
    Json::Value& state() { return m_state; }

    /// A file of the sample data, such as "new_player" or "base/item".
    Json::Value sample(const std::string& name) const;

    /// Seconds since 1970. A clock that was set goes on from there.
    std::int64_t now() const;
    void setNow(std::int64_t seconds);

    /// 0 to count − 1; 0 for a count of 0.
    std::uint32_t chance(std::uint32_t count);
    void seed(std::uint32_t value) { m_chance.seed(value); }

    /// Keeps all changes and writes them to the file.
    void commit();
    /// Drops the changes since the last commit.
    void rollBack();

private:
    std::string m_file;
    std::string m_samples;
    std::string m_committed;
    Json::Value m_state;
    std::int64_t m_clockOffset = 0;
    std::mt19937 m_chance{std::random_device{}()};
};

} // namespace server
