#include "server/World.h"

#include "engine/Clock.h"
#include "server/Refusal.h"

#include <algorithm>

namespace server {
namespace {

constexpr Id kFirstPlayer = 1001; // smaller numbers belong to the game's own people
/// Every player has one.
constexpr const char* kAccount = "account";
const std::string kSamplePlayers = "players";

} // namespace

World::World(std::string storeFile, const std::string& sampleFolder)
    : m_store(std::move(storeFile)), m_sampleFolder(sampleFolder)
{
    transact([this] { readSamples(); });
}

void World::readSamples()
{
    m_data = MasterData(m_sampleFolder);
    for (const std::string& file : m_data.sectionsIn(kSamplePlayers)) {
        const Id id = json::integer(m_data.section(file), "user_id");
        const int version = m_data.version(file) ^ m_data.version("land");
        if (id == 0 || (hasPlayer(id) && json::number(player(id)[kAccount], "version") == version))
            continue;
        addPlayer(file.substr(kSamplePlayers.size() + 1), id)[kAccount]["version"] = version;
    }
}

const Json::Value& World::samplePlayer(const std::string& name) const
{
    const Json::Value& sample = m_data.section(kSamplePlayers + "/" + name);
    if (sample.isObject())
        return sample;
    std::string known;
    for (const std::string& file : m_data.sectionsIn(kSamplePlayers))
        known += " " + file.substr(kSamplePlayers.size() + 1);
    throw std::runtime_error("no sample player is called \"" + name + "\"; there are:" + known);
}

void World::transact(const std::function<void()>& work)
{
    const std::size_t pushes = m_pushes.size();
    try {
        m_store.transact(work);
    } catch (...) {
        m_pushes.resize(pushes);
        throw;
    }
}

// --- Players -----------------------------------------------------------------------------------------------

Player World::player(Id id)
{
    if (!hasPlayer(id))
        throw Refusal{kUnknown, "There is no player " + std::to_string(id) + "."};
    return {*this, id};
}

bool World::hasPlayer(Id id)
{
    return id > 0 && !Player(*this, id)[kAccount].isNull();
}

std::vector<Id> World::players()
{
    return m_store.search().owners(kAccount);
}

std::vector<Id> World::sampleNeighbours()
{
    std::vector<Id> ids;
    for (const std::string& file : m_data.sectionsIn("players"))
        if (const Id id = json::integer(m_data.section(file), "user_id"); hasPlayer(id))
            ids.push_back(id);
    return ids;
}

Player World::addPlayer(const std::string& sample, Id id)
{
    Json::Value& last = (*this)["last_player"];
    if (id == 0)
        id = std::max(json::integer(last) + 1, kFirstPlayer);
    last = std::max(json::integer(last), id);
    const Player player(*this, id);
    player[kAccount]["made_at"] = now();
    player.become(sample);
    return player;
}

void World::removePlayer(Id id)
{
    for (const Key& key : m_store.search().keys(player(id).id()))
        m_store.erase(key);
}

// --- Clock and chance --------------------------------------------------------------------------------------

Time World::now()
{
    return engine::Clock::seconds() + json::integer((*this)["clock_offset"]);
}

void World::setNow(Time time)
{
    (*this)["clock_offset"] = time - engine::Clock::seconds();
}

void World::advanceClock(std::int64_t seconds)
{
    Json::Value& offset = (*this)["clock_offset"];
    offset = json::integer(offset) + seconds;
}

bool World::hasCome(Time time)
{
    return time <= now() + kClockTolerance;
}

std::uint32_t World::chance(std::uint32_t count)
{
    return count == 0 ? 0 : static_cast<std::uint32_t>(m_chance()) % count;
}

} // namespace server
