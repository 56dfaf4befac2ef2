// All that the server knows: its players, what they share, the master data, a clock and a chance of its own.
// Whoever holds a World has it alone and inside a transaction; the server sees to that.
#pragma once

#include "server/Ground.h"
#include "server/Lots.h"
#include "server/Player.h"
#include "server/SampleFolders.h"

#include <utility>

namespace server {

/// News for those who look at a farm.
struct Push
{
    Id farm;
    std::string name;
    Json::Value data;
    Id except = 0; ///< he knows already
};

class World
{
public:
    /// What the running server says of itself.
    struct Setup
    {
        std::string firstFarm = "new"; ///< the sample player that a new account gets
        std::string developerSecret;
        std::string storeSecret;
        std::string address;
        std::string pages; ///< the address of what a browser may show
        int syncPort = 0;
        bool hasTestAddresses = false; ///< players may give themselves levels and money
    };

    World(std::string storeFile, const std::string& sampleFolder);

    // --- For actions ---

    /// Refuses an unknown id.
    Player player(Id id);
    bool hasPlayer(Id id);
    /// Of all, also the game's own people. It looks through the whole store.
    std::vector<Id> players();
    /// The sample players who live here.
    std::vector<Id> sampleNeighbours();
    /// Under the next free id, or under the given one.
    Player addPlayer(const std::string& sample, Id id = 0);
    void removePlayer(Id id);

    /// What the players share: as Player::state(), records() and operator[].
    template <class T>
    T& state()
    {
        return m_store.open<T>({0, T::kTopic});
    }
    template <class T>
    Records<T> records()
    {
        return {m_store, 0};
    }
    Json::Value& operator[](const std::string& topic) { return m_store.open<Json::Value>({0, topic}); }

    const MasterData& data() const { return m_data; }
    const Ground& ground() const { return m_ground; }
    /// Throws std::runtime_error, which names the known ones, when there is none of that name.
    const Json::Value& samplePlayer(const std::string& name) const;

    /// A clock that was set goes on from there, also after a restart.
    Time now();
    void setNow(Time time);
    void advanceClock(std::int64_t seconds);
    /// Allows for the moment by which the game's clock may be ahead.
    bool hasCome(Time time);
    static constexpr Time kClockTolerance = 2;

    Lots& lots(const std::string& kindOfDraw);
    void seed(std::uint32_t value);

    /// Goes out once the transaction is on the disk, and not when its part is undone.
    void push(Push news) { m_pushes.push_back(std::move(news)); }

    Setup setup;

    // --- For the server ---

    /// All of the work, or nothing of it when it throws. May be nested.
    void transact(const std::function<void()>& work);
    std::vector<Push> takePushes() { return std::exchange(m_pushes, {}); }
    /// Reads the sample data anew. Sample players with a "user_id" move in, again when their files have
    /// changed.
    void readSamples();
    Store& store() { return m_store; }

private:
    void clearThemeNumbers();
    Id takeNextId();

    Store m_store;
    std::string m_sampleFolder;
    MasterData m_data;
    Ground m_ground{gamePackageFolder()};
    std::vector<Push> m_pushes;
    std::uint32_t m_seed = std::random_device{}();
    std::map<std::string, Lots> m_lots;
};

} // namespace server
