#include "server/Player.h"

#include "server/Mastery.h"
#include "server/Refusal.h"
#include "server/Residents.h"
#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

/// The game also uses up ids for things that it never sends, but not so many.
constexpr Id kWidestIdGap = 1'000'000;

/// Records with ids stand in a snapshot as {"#7": …}.
constexpr char kIdMark = '#';

bool holdsRecords(const Json::Value& topic)
{
    return topic.isObject() && !topic.empty() && topic.begin().name().starts_with(kIdMark);
}

void addTo(Json::Value& counter, std::int64_t amount)
{
    counter = json::integer(counter) + amount;
}

} // namespace

// --- Paying and winning ------------------------------------------------------------------------------------

std::int64_t Player::pay(const Prices& prices, Shortfall shortfall) const
{
    std::int64_t gems = 0;
    for (Goods price : prices) {
        if (const std::int64_t there = held(price); there < price.amount && shortfall != Shortfall::Refused) {
            const bool isOnce = price.type == "ITEM" && shortfall == Shortfall::PaidInGemsByKind;
            gems += m_world->data().gemsFor({price.type, price.id, isOnce ? 1 : price.amount - there});
            price.amount = there;
        }
        take(price);
    }
    wallet().take(Currency::Gem, gems);
    return gems;
}

std::int64_t Player::held(const Goods& goods) const
{
    if (goods.type == "CURRENCY")
        return wallet().count(Currency{goods.id});
    if (goods.type == "ITEM")
        return stores().count(goods.id);
    throw Refusal{kFailed, "Nobody can pay in " + goods.type + "."};
}

void Player::take(const Goods& goods) const
{
    if (goods.type == "CURRENCY")
        wallet().take(Currency{goods.id}, goods.amount);
    else
        stores().take(goods.id, goods.amount);
}

void Player::credit(const Rewards& rewards) const
{
    for (const auto& [type, id, amount] : rewards) {
        require(amount >= 0, kMalformed, "A reward cannot be negative.");
        if (type == "CURRENCY")
            wallet().add(Currency{id}, amount);
        else if (type == "ITEM")
            stores().add(id, amount);
        else if (type == "OBJECT")
            farm().addStored(id, amount);
        else if (type == "RIBON")
            addRibbons(*this, id, amount);
        else if (type == "EXP")
            gainExp(amount);
        else if (type == "RESIDENT")
            grantResident(*this, id);
        else if (type == "HOUSE_SHARE_DATA")
            addTo((*this)["house_share_data"][std::to_string(id)], amount);
        else
            throw Refusal{kFailed, "Nobody can be given " + type + "."};
    }
}

void Player::gainExp(std::int64_t gained) const
{
    const MasterData& data = m_world->data();
    if (data.expNeeded(level()) == 0)
        return;
    Json::Value& status = (*this)["status"];
    status["exp"] = exp() + gained;
    for (std::int64_t need; (need = data.expNeeded(level())) > 0 && exp() >= need;) {
        status["exp"] = exp() - need;
        status["level"] = level() + 1;
        credit(data.levelRewards(level()));
    }
}

// --- What he has -------------------------------------------------------------------------------------------

int Player::level() const
{
    return json::number((*this)["status"], "level");
}

std::int64_t Player::exp() const
{
    return json::integer((*this)["status"], "exp");
}

Wallet Player::wallet() const
{
    return {(*this)["currency"], m_world->data()};
}

Stores Player::stores() const
{
    return {(*this)["items"], (*this)["store_grades"], m_world->data()};
}

Farm Player::farm() const
{
    return {*m_world, m_id};
}

Id Player::nextClientId() const
{
    return json::integer((*this)["last_client_id"]) + 1;
}

void Player::noteClientId(Id id) const
{
    require(id > 0 && id < nextClientId() + kWidestIdGap, kMalformed, "This id is out of range.");
    (*this)["last_client_id"] = std::max(id, nextClientId() - 1);
}

Id Player::newServerId() const
{
    Json::Value& last = (*this)["last_server_id"];
    last = json::integer(last) + 1;
    return json::integer(last);
}

// --- As he is stored ---------------------------------------------------------------------------------------

Store& Player::store() const
{
    require(m_id != 0, kForbidden, "Nobody is logged in.");
    return m_world->store();
}

Json::Value& Player::operator[](const std::string& topic) const
{
    return store().open<Json::Value>({m_id, topic});
}

Json::Value Player::snapshot() const
{
    Json::Value topics(Json::objectValue);
    for (const Key& key : m_world->store().search().keys(m_id)) {
        Json::Value& topic = topics[key.topic];
        (key.id == 0 ? topic : topic[kIdMark + std::to_string(key.id)]) = m_world->store().get(key);
    }
    return topics;
}

void Player::restore(const Json::Value& topics) const
{
    for (const std::string& topic : topics.getMemberNames()) {
        for (const Id id : store().search().ids(m_id, topic))
            store().erase({m_id, topic, id});
        const Json::Value& value = topics[topic];
        if (!holdsRecords(value)) {
            store().set({m_id, topic}, value);
            continue;
        }
        for (const std::string& id : value.getMemberNames())
            store().set({m_id, topic, std::stoll(id.substr(1))}, value[id]);
    }
}

} // namespace server
