/*
 * Turns server records into orders, tells whether an order can be filled now, takes its goods and
 * adds up its rewards. A slot is emptied with reset() and then filled with setFromJson(), which
 * appends to the rewards and so relies on that order of calls. Readiness is worked out afresh at
 * each question from the server's clock and the stock, so no status has to be kept up to date. A
 * deletion leaves one flag standing through reset(), and setFromJson() uses it up to round the
 * successor's waiting time.
 */
#include "Orders/Order.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/plainNames.h"
#include "Base/readTime.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Inventory/Payment.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Json.h"

#include <algorithm>

namespace json = engine::json;

namespace {

constexpr int kWaitStep = 10, kRoundUpFrom = 6; // seconds
// About two hundred amounts of this size still fit into the int in which sumOf() adds them up.
constexpr int kLargestAmount = 10'000'000;

bool isCoin(const Reward& reward)
{
    return isCurrencyReward(reward, CURRENCY_COIN);
}

bool isMarble(const Reward& reward)
{
    return isCurrencyReward(reward, CURRENCY_BLUE_MARBLE);
}

bool isRibbon(const Reward& reward)
{
    return reward.type == "RIBON";
}

// Depends on the event as well as on the reward, so the same order adds up to 0 here once the
// event is over.
bool isMixIngredient(const Reward& reward)
{
    return reward.type == "EVENT_CURRENCY" && reward.id >= 1 && reward.id <= 3 &&
           EventMgr::instance()->getValidGachaItemMixEvent();
}

int sumOf(const std::vector<Reward>& rewards, bool (*matches)(const Reward&), bool withBonus)
{
    int sum = 0;
    // For 100 coins and a bonus of 20 the sum is 120 with the bonus and 100 without it.
    for (const Reward& reward : rewards)
        if ((withBonus || !reward.isBonus) && matches(reward))
            sum += reward.value;
    return sum;
}

} // namespace

int readOrderAmount(const Json::Value& record, const char* key)
{
    return std::clamp(json::number(record, key), 0, kLargestAmount);
}

std::vector<Reward> readOrderRewards(const Json::Value& record)
{
    std::vector<Reward> rewards;
    for (const Json::Value& entry : json::list(record, "rewards")) {
        Reward& reward = rewards.emplace_back(Reward::read(entry));
        // Replaces what Reward::read() has put there with the clamped figure, so −5 becomes 0.
        reward.value = readOrderAmount(entry, "value");
        reward.isBonus = json::flag(entry, "is_bonus");
    }
    return rewards;
}

bool isExpReward(const Reward& reward)
{
    return reward.type == "ETC" && reward.id == EXPERIENCE_FARM;
}

bool isCurrencyReward(const Reward& reward, int currency)
{
    return reward.type == "CURRENCY" && reward.id == currency;
}

bool isStillGiven(const Reward& reward)
{
    return reward.type != "EVENT_SHARE_DATA" || EventMgr::instance()->getValidOrderRewardEvent();
}

CustomerOrder::Status CustomerOrder::getStatus() const
{
    // A start time equal to the present one has already come. The deletion flag belongs to Order
    // and is not looked at here, so the board tests it separately.
    if (!exists() || m_regTime > EnvMgr::instance()->serverNow())
        return NOT_AVAILABLE;
    return payment::isAffordable(prices()) ? READY : SHORT;
}

CustomerOrder::Status CustomerOrder::decreaseInventory() const
{
    // Taken before paying, because afterwards the stock may be too small for another READY.
    const Status status = getStatus();
    if (status == READY)
        payment::pay(prices());
    return status;
}

PriceList CustomerOrder::prices() const
{
    PriceList goods;
    for (const OrderItem& item : m_items)
        goods.push_back(payment::items(item.m_itemId, item.m_itemCount));
    return goods;
}

int CustomerOrder::countOf(int itemId) const
{
    int count = 0;
    for (const OrderItem& item : m_items)
        count += item.m_itemId == itemId ? item.m_itemCount : 0;
    return count;
}

void CustomerOrder::forget()
{
    // Replaces the base part alone, slot included, which is why Order::reset() sets its own flags
    // one by one.
    const int customer = m_npc;
    *this = {};
    m_npc = customer;
}

void CustomerOrder::read(const Json::Value& record)
{
    const DataMgr* data = DataMgr::instance();
    m_serverActionId = json::integer(record, "server_action_id");
    m_regTime = readTime(record, "reg_time");
    m_delTime = readTime(record, "del_time");
    m_status = json::text(record, "status");
    m_npc = json::number(record, "npc");
    const Character* customer = data->getCharacter(m_npc);
    // A name that could not serve as a file name is treated like an unknown customer.
    m_from = customer && isPlainFileName(customer->name) ? customer->name : "";

    m_items.clear();
    for (const Json::Value& entry : json::list(record, "order_items")) {
        // An entry with an unknown id is left out, and the rest of the order is kept.
        if (const Item* item = data->getItem(json::number(entry, "item_id")))
            m_items.push_back({item->id, item->code, readOrderAmount(entry, "item_count")});
        else
            logAssert("Invalid item id.");
    }
}

void Order::reset()
{
    forget();
    m_isFresh = true;
    m_isShipping = false;
    m_isRefetchRequested = false;
}

void Order::setFromJson(const Json::Value& record)
{
    read(record);
    // Has to follow read(), which sets the start time that is rounded here. The exchange clears
    // the flag, so a later record is taken as it comes.
    if (std::exchange(m_isDeleting, false))
        roundWaitingTime();
    // Bonus entries of one type and id are merged: 5 and then 3 end as one entry of 8. Ordinary
    // entries stay separate.
    for (const Reward& reward : readOrderRewards(record))
        if (!reward.isBonus || !addToBonusRewardCount(reward.type, reward.id, reward.value))
            m_rewards.push_back(reward);
}

// The countdown starts at a round figure, however long the reply was on its way.
void Order::roundWaitingTime()
{
    const std::int64_t remaining = m_regTime - EnvMgr::instance()->serverNow();
    // 127 seconds leave a rest of 7 and become 130; 125 leave 5 and become 120. For a time already
    // past the rest is negative: −13 leaves −3 and becomes −10, so rounding does not push it into
    // the future.
    const int rest = static_cast<int>(remaining % kWaitStep);
    const long long adjust = (rest >= kRoundUpFrom ? kWaitStep : 0) - rest;
    m_regTime += adjust;
    ScreenLog::instance()->trace("ORDER:Remain:%s, rest:%d, adjust:%lld",
                                 TimeUtil::toString(static_cast<int>(remaining)).c_str(), rest, adjust);
}

bool Order::addToBonusRewardCount(std::string_view type, std::int64_t id, int value)
{
    const auto bonus = std::ranges::find_if(m_rewards, [&](const Reward& reward) {
        return reward.isBonus && reward.type == type && reward.id == id;
    });
    if (bonus == m_rewards.end())
        return false;
    bonus->value += value;
    return true;
}

bool Order::isAvailable() const
{
    // An empty slot has the start time 0 and passes this test unless it is being deleted, so
    // callers have to ask exists() as well.
    return !m_isDeleting && m_regTime <= EnvMgr::instance()->serverNow();
}

int Order::getTotalCoin(bool withBonus) const
{
    return sumOf(m_rewards, isCoin, withBonus);
}

int Order::getTotalExp(bool withBonus) const
{
    return sumOf(m_rewards, isExpReward, withBonus);
}

int Order::getTotalCoupon(bool withBonus) const
{
    return sumOf(m_rewards, isMarble, withBonus);
}

int Order::getTotalRibbon(bool withBonus) const
{
    return sumOf(m_rewards, isRibbon, withBonus);
}

int Order::getEventCurrency(bool withBonus) const
{
    return sumOf(m_rewards, isMixIngredient, withBonus);
}

bool Order::haveMarbleReward() const
{
    return std::ranges::any_of(m_rewards, isMarble);
}

bool Order::haveRibbonReward() const
{
    return std::ranges::any_of(m_rewards, isRibbon);
}

bool Order::haveEventCurrencyReward() const
{
    return std::ranges::any_of(m_rewards, [](const Reward& reward) {
        return isMixIngredient(reward) || reward.type == "EVENT_SHARE_DATA" ||
               isCurrencyReward(reward, CURRENCY_EVENT);
    });
}

std::int64_t Order::getRibbonRewardTargetId() const
{
    const auto ribbon = std::ranges::find_if(m_rewards, isRibbon);
    return ribbon == m_rewards.end() ? -1 : ribbon->id;
}
