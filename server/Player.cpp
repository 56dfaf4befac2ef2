/*
 * Changes and reads what one player owns, directly in the store under his id; the handle itself
 * keeps no state. Paying and winning look up the type of goods in kAccounts, which says how to
 * count, take and add it, and credit sends types without an account on to other features.
 * Experience may come back to credit, since a new level has rewards of its own. Several changes
 * may be made before something throws, so callers need a transaction around them. At the end,
 * snapshot and restore turn his topics into JSON and back.
 */
#include "server/Player.h"

#include "server/EventGoods.h"
#include "server/Events.h"
#include "server/Experience.h"
#include "server/Fishing.h"
#include "server/Mail.h"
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

// Only the first name is looked at, so a topic must be either all records or a plain value, not a
// mixture. An empty object counts as a plain value.
bool holdsRecords(const Json::Value& topic)
{
    return topic.isObject() && !topic.empty() && topic.begin().name().starts_with(kIdMark);
}

constexpr const char* kEventCounters = "event_share_data";
constexpr const char* kHouseCounters = "house_share_data";

/// One entry for each thing, so that a shortfall is rounded once, as in the game.
Prices summed(const Prices& prices)
{
    // Adding up also matters for Shortfall::PaidInGemsByKind: two entries for the same missing
    // item would otherwise cost its gems twice.
    Prices sums;
    for (const Goods& price : prices) {
        // Checked before adding, since a negative amount would lower the sum of its kind
        // unnoticed.
        require(price.amount >= 0, kMalformed, "A price cannot be negative.");
        const auto same = std::ranges::find_if(
            sums, [&](const Goods& sum) { return sum.type == price.type && sum.id == price.id; });
        if (same == sums.end())
            sums.push_back(price);
        else
            same->amount += price.amount;
    }
    return sums;
}

/// Where one kind of thing is counted.
struct Account
{
    // Plain function pointers, so that lambdas without captures fit as well as functions such as
    // addEventCurrency.
    std::int64_t (*held)(Player player, int id);
    void (*take)(Player player, int id, std::int64_t amount);
    void (*add)(Player player, int id, std::int64_t amount);
};

// The topic is a reference to a constant because a string literal cannot be a template argument.
// Taking is adding the negative amount, so both directions go through addToCounter.
template <const char* const& topic>
constexpr Account kCounter{
    [](Player player, int id) { return counter(player, topic, id); },
    [](Player player, int id, std::int64_t amount) { addToCounter(player, topic, id, -amount); },
    [](Player player, int id, std::int64_t amount) { addToCounter(player, topic, id, amount); }};

/// All that a player can pay with.
const std::map<std::string, Account> kAccounts{
    {"CURRENCY",
     {[](Player player, int id) { return player.wallet().count(Currency{id}); },
      [](Player player, int id, std::int64_t amount) { player.wallet().take(Currency{id}, amount); },
      [](Player player, int id, std::int64_t amount) { player.wallet().add(Currency{id}, amount); }}},
    {"ITEM",
     {[](Player player, int id) { return player.stores().count(id); },
      [](Player player, int id, std::int64_t amount) { player.stores().take(id, amount); },
      [](Player player, int id, std::int64_t amount) { player.stores().add(id, amount); }}},
    {"EVENT_CURRENCY",
     {eventCurrency,
      [](Player player, int id, std::int64_t amount) { addEventCurrency(player, id, -amount); },
      addEventCurrency}},
    {"EVENT_SHARE_DATA", kCounter<kEventCounters>},
    {"HOUSE_SHARE_DATA", kCounter<kHouseCounters>},
};

// Also guards pay, since held and take come through here: a type without an account is refused,
// not treated as zero.
const Account& accountOf(const Goods& price)
{
    const auto account = kAccounts.find(price.type);
    if (account == kAccounts.end())
        throw Refusal{kFailed, "Nobody can pay in " + price.type + "."};
    return account->second;
}

} // namespace

// --- Paying and winning ------------------------------------------------------------------------------------

std::int64_t Player::pay(const Prices& prices, Shortfall shortfall) const
{
    std::int64_t gems = 0;
    for (Goods price : summed(prices)) {
        // With 7 held of a price of 10, the gems for 3 are added up and the 7 are taken. If
        // shortfalls are refused, the whole price goes to take as it stands.
        if (const std::int64_t there = held(price); there < price.amount && shortfall != Shortfall::Refused) {
            // Applies to items alone: 3 missing cost the gems of 1. Other types still pay for the
            // whole gap.
            const bool isOnce = price.type == "ITEM" && shortfall == Shortfall::PaidInGemsByKind;
            gems += m_world->data().gemsFor({price.type, price.id, isOnce ? 1 : price.amount - there});
            price.amount = there;
        }
        take(price);
    }
    // The gems go in one sum after the other prices. If this throws, those are taken already, and
    // the transaction has to undo them.
    wallet().take(Currency::Gem, gems);
    return gems;
}

std::int64_t Player::held(const Goods& goods) const
{
    return accountOf(goods).held(*this, goods.id);
}

void Player::take(const Goods& goods) const
{
    accountOf(goods).take(*this, goods.id, goods.amount);
}

// The first branch that fits takes the reward, so their order matters: a type with an account does
// not reach the tests below it. An unknown type throws after the rewards before it have been
// given.
void Player::credit(const Rewards& rewards) const
{
    for (const Goods& reward : rewards) {
        const auto& [type, id, amount] = reward;
        // A negative amount would turn a gift into a loss: for counters, take and add differ only
        // in the sign.
        require(amount >= 0, kMalformed, "A reward cannot be negative.");
        if (isOfPuzzle(reward)) {
            addToPuzzle(*this, reward);
        } else if (const auto account = kAccounts.find(type); account != kAccounts.end()) {
            account->second.add(*this, id, amount);
            countFishingMoney(*this, reward);
        } else if (comesByMail(reward)) {
            sendMail(*this, MailText::EventReward, reward);
        } else if (type == "OBJECT") {
            farm().addStored(id, amount);
        } else if (type == "RIBON") {
            addRibbons(*this, id, amount);
        } else if (type == "EXP" || (type == "ETC" && id == kFarmExperience)) {
            gainExp(amount);
        } else if (type == "RESIDENT") {
            grantResident(*this, id);
        } else if (isForFishing(reward)) {
            creditForFishing(*this, reward);
        } else {
            throw Refusal{kFailed, "Nobody can be given " + type + "."};
        }
    }
}

void Player::gainExp(std::int64_t gained) const
{
    const MasterData& data = m_world->data();
    // Zero means that no further level follows. Experience gained then is dropped, not saved up.
    if (data.expNeeded(level()) == 0)
        return;
    Json::Value& status = (*this)["status"];
    status["exp"] = exp() + gained;
    // One gain can raise several levels. If level 1 needs 100 and level 2 needs 200, 340 leave 240
    // at level 2 and then 40 at level 3. Level and experience are read anew each time round,
    // because the rewards may have changed them.
    for (std::int64_t need; (need = data.expNeeded(level())) > 0 && exp() >= need;) {
        status["exp"] = exp() - need;
        // The level rises before its rewards are credited. Experience among them then counts from
        // the new level, and the same level is not rewarded twice.
        status["level"] = level() + 1;
        credit(data.levelRewards(level()));
        openByLevel();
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
    // Smaller ids than the last are accepted, but the max below keeps the mark from going back.
    // After 500, ids from 1 to 1,000,500 pass.
    require(id > 0 && id < nextClientId() + kWidestIdGap, kMalformed, "This id is out of range.");
    (*this)["last_client_id"] = std::max(id, nextClientId() - 1);
}

// Counts apart from the client ids, so the same number may occur in both. The new value is stored
// before it is handed out.
Id Player::newServerId() const
{
    Json::Value& last = (*this)["last_server_id"];
    last = json::integer(last) + 1;
    return json::integer(last);
}

// --- As he is stored ---------------------------------------------------------------------------------------

Store& Player::store() const
{
    // Id 0 stands for a call without a login. State, records and topics are opened through here,
    // so such a call cannot create any for a player 0.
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
    // The entry with id 0 is the topic itself; others go under their marked id. Records 7 and 9 of
    // "x" give {"x": {"#7": …, "#9": …}}.
    for (const Key& key : m_world->store().search().keys(m_id)) {
        Json::Value& topic = topics[key.topic];
        (key.id == 0 ? topic : topic[kIdMark + std::to_string(key.id)]) = m_world->store().get(key);
    }
    return topics;
}

void Player::restore(const Json::Value& topics) const
{
    for (const std::string& topic : topics.getMemberNames()) {
        // Old entries go first, or records that the snapshot lacks would survive beside the new
        // ones. Topics that it does not name stay untouched.
        for (const Id id : store().search().ids(m_id, topic))
            store().erase({m_id, topic, id});
        const Json::Value& value = topics[topic];
        if (!holdsRecords(value)) {
            store().set({m_id, topic}, value);
            continue;
        }
        // Undoes the naming in snapshot: "#7" becomes id 7. A name without a number after the mark
        // makes std::stoll throw.
        for (const std::string& id : value.getMemberNames())
            store().set({m_id, topic, std::stoll(id.substr(1))}, value[id]);
    }
}

} // namespace server
