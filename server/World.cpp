/*
 * Keeps players and what they share in one store, where a record belongs to a player's number or,
 * when shared, to owner 0. Opening it runs in one transaction that frees the reserved numbers,
 * moves the sample players in and then sets the clock right. An account record is what makes a
 * player exist, so addPlayer writes one and removePlayer erases it with all else that is his. News
 * waits in memory and is dropped with the work that fails.
 */
#include "server/World.h"

#include "engine/Clock.h"
#include "server/Refusal.h"

#include <algorithm>
#include <map>
#include <set>

namespace server {
namespace {

constexpr Id kFirstPlayer = 10001; // smaller numbers belong to the game's own people,
/// and to the rooms that its gachas show: it takes a player of such a number for one of them.
constexpr Id kFirstTheme = 1001, kLastTheme = 1020;
/// Every player has one.
constexpr const char* kAccount = "account";
const std::string kSamplePlayers = "players";
const std::string kPlayerOfKey = "player of ";
/// The keys under which records name other players, alone or in a list.
const std::set<std::string> kNamesPlayers{"user_id",   "user_list", "helper_id", "purchaser_id",
                                          "sender_id", "guest_id",  "following", "followers",
                                          "helpers",   "visitors",  "liked",     "helped"};

/// Puts the new numbers of players in place of the old ones.
void renumber(Json::Value& value, const std::map<Id, Id>& newIds, bool isPlayer)
{
    // isPlayer tells whether the key above this value names players. A list hands it on to its
    // elements, an object decides anew for each key: with 1005 moved to 10007, "helpers": [1005,
    // 10002] becomes [10007, 10002], while an "item_id" of 1005 stays.
    if (value.isObject()) {
        for (const std::string& key : value.getMemberNames())
            renumber(value[key], newIds, kNamesPlayers.contains(key));
    } else if (value.isArray()) {
        for (Json::Value& element : value)
            renumber(element, newIds, isPlayer);
    } else if (isPlayer && value.isIntegral()) {
        if (const auto found = newIds.find(json::integer(value)); found != newIds.end())
            value = found->second;
    }
}

/// The device's clock may have been ahead, and set right since: nobody is to wait that long for his crops.
void goOnFromLastRequest(World& world)
{
    // The clock is only ever moved forward here, so the loop ends at the latest request of all
    // players.
    for (const Id id : world.players())
        if (const Time last = json::integer(world.player(id)["session"], "request_at"); last > world.now())
            world.setNow(last);
}

} // namespace

World::World(std::string storeFile, const std::string& sampleFolder)
    : m_store(std::move(storeFile)), m_sampleFolder(sampleFolder)
{
    transact([this] {
        clearThemeNumbers();
        readSamples();
        goOnFromLastRequest(*this);
    });
}

/// Stores of before have players under them.
void World::clearThemeNumbers()
{
    std::vector<Id> owners = players();
    std::map<Id, Id> newIds;
    for (const Id id : owners)
        if (id >= kFirstTheme && id <= kLastTheme)
            newIds[id] = takeNextId();
    if (newIds.empty())
        return;
    // Shared records name players too. Under kPlayerOfKey the number is the bare value, with no
    // key above it to tell.
    owners.push_back(0);
    for (const Id owner : owners)
        for (const Key& key : m_store.search().keys(owner)) {
            // Records of those who keep their number are rewritten as well, for they may name
            // somebody who has moved.
            Json::Value value = m_store.get(key);
            renumber(value, newIds, owner == 0 && key.topic.starts_with(kPlayerOfKey));
            const auto moved = newIds.find(owner);
            if (moved != newIds.end())
                m_store.erase(key);
            m_store.set({moved == newIds.end() ? owner : moved->second, key.topic, key.id}, value);
        }
}

void World::readSamples()
{
    m_data = MasterData(m_sampleFolder);
    for (const std::string& file : m_data.sectionsIn(kSamplePlayers)) {
        const Id id = json::integer(m_data.section(file), "user_id");
        // A change of either version brings the sample in again: 5 and 3 give 6, and when the land
        // goes to 4 they give 1. A sample without a number is only a pattern for new accounts.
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
    // Work may be nested, so only the news of the failed part goes: with 2 waiting before and 3
    // added since, the first 2 stay.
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
    // Builds the Player directly, since player() itself asks here first. Number 0 is the owner of
    // what is shared, and no player.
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

Id World::takeNextId()
{
    Json::Value& last = (*this)["last_player"];
    last = std::max(json::integer(last) + 1, kFirstPlayer);
    return json::integer(last);
}

Player World::addPlayer(const std::string& sample, Id id)
{
    if (id == 0)
        id = takeNextId();
    // A given number may lie beyond the last one. Raising the mark keeps takeNextId from handing
    // it out again: after 10050 the next is 10051.
    Json::Value& last = (*this)["last_player"];
    last = std::max(json::integer(last), id);
    const Player player(*this, id);
    player[kAccount]["made_at"] = now();
    player.become(sample);
    return player;
}

void World::removePlayer(Id id)
{
    // Going through player() refuses an unknown number, also 0, whose keys are the shared records.
    for (const Key& key : m_store.search().keys(player(id).id()))
        m_store.erase(key);
}

// --- Clock and chance --------------------------------------------------------------------------------------

Time World::now()
{
    // Only the difference to the device's clock is stored, so time runs on: set to 1000 when the
    // device says 400, it says 1010 ten seconds later.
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

Lots& World::lots(const std::string& kindOfDraw)
{
    return m_lots.try_emplace(kindOfDraw, m_seed, kindOfDraw).first->second;
}

void World::seed(std::uint32_t value)
{
    m_seed = value;
    // Each kind of draw starts anew from the new seed. References that lots() gave out before are
    // no longer valid.
    m_lots.clear();
}

} // namespace server
