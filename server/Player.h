// One player as actions see him. It is only a handle: copy it freely, but not out of its transaction.
#pragma once

#include "server/Belongings.h"
#include "server/Farm.h"
#include "server/Store.h"

namespace server {

class World;

/// What becomes of a price that the player cannot pay in full.
enum class Shortfall
{
    Refused,
    PaidInGems,
    /// The same, but an item costs its gems once, however many are missing: so the game sells objects.
    PaidInGemsByKind
};

class Player
{
public:
    Player(World& world, Id id) : m_world(&world), m_id(id) {}

    Id id() const { return m_id; }
    World& world() const { return *m_world; }

    /// All of the list, or it refuses. Gives the gems that made up for what was missing.
    std::int64_t pay(const Prices& prices, Shortfall shortfall = Shortfall::Refused) const;
    /// Experience raises the level, and each new level brings its own rewards.
    void credit(const Rewards& rewards) const;

    int level() const;
    std::int64_t exp() const;
    Wallet wallet() const;
    Stores stores() const;
    Farm farm() const;

    /// The game numbers what it makes by itself, from this one on after a login.
    Id nextClientId() const;
    /// Notes that the game has used the id. Refuses one that it cannot have come to.
    void noteClientId(Id id) const;
    /// For what the server makes; never the same twice for one player.
    Id newServerId() const;

    /// A feature's own state, as a struct with fields() and a `kTopic`; as the struct declares it at first.
    template <class T>
    T& state() const
    {
        return store().open<T>({m_id, T::kTopic});
    }
    /// As state(), for things of which he has many.
    template <class T>
    Records<T> records() const
    {
        return {store(), m_id};
    }
    /// As state(), for what is too small for a struct. Null at first.
    Json::Value& operator[](const std::string& topic) const;

    /// All that is stored of him, by topic; records with ids under their topic and id.
    Json::Value snapshot() const;
    /// Puts these topics of a snapshot in place of his own.
    void restore(const Json::Value& topics) const;
    /// Gives him what the sample player of that name has, in place of all but his account and session.
    void become(const std::string& sample) const;
    /// Puts on his farm what all farms have gained since it was made.
    void settleNewLand() const;
    /// What stands on all farms and needs no repair opens at its level.
    void openByLevel() const;

private:
    Store& store() const;
    std::int64_t held(const Goods& goods) const;
    void take(const Goods& goods) const;
    void gainExp(std::int64_t gained) const;

    World* m_world;
    Id m_id;
};

} // namespace server
