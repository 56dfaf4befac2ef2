/*
 * Keeps what the server says about the item-mix event: its two draws, what an order brings, and
 * the player's counts. setInfo reads the event's description and setCurrency the player's state,
 * each replacing what it read before.
 */
#include "Mystery/GachaItemMixEvent.h"

#include "Events/EventFields.h"

namespace {

constexpr std::pair<GachaItemMixEventMgr::ITEM_RANK, const char*> kCountKeys[] = {
    {GachaItemMixEventMgr::ORDER_MASS, "EVENT_MIX_GACHA_ORDER_MASS"},
    {GachaItemMixEventMgr::ORDER_A, "EVENT_MIX_GACHA_ORDER_A"},
    {GachaItemMixEventMgr::ORDER_B, "EVENT_MIX_GACHA_ORDER_B"},
    {GachaItemMixEventMgr::ORDER_NPC, "EVENT_MIX_GACHA_ORDER_NPC"},
};

} // namespace

bool GachaItemMixEvent::setInfo(const Json::Value& event)
{
    traceJson("GachaItemMixEvent info", event);
    if (!EventInfo::setInfo(event))
        return false;
    const EventDetail detail = lastDetailOf(event);
    m_normalGachaId = json::number(detail.condition, "normal_gacha_id");
    m_specialGachaId = json::number(detail.condition, "special_gacha_id");
    m_popup = json::flag(detail.condition, "popup");
    // Emptied first, so that reading the event again does not double the entries.
    m_orderRewards.clear();
    for (const char* key : {"order_mass_reward", "order_npc_reward"})
        if (const Json::Value& entry = json::member(detail.reward, key); entry.isObject())
            m_orderRewards.emplace_back(Reward::read(entry)).isBonus = json::flag(entry, "is_bonus");
    m_outlineColors.read(detail.reward);
    return true;
}

void GachaItemMixEvent::setCurrency(const Json::Value& state)
{
    traceJson("GachaItemMixEvent setCurrency", state);
    // An empty state leaves the known counts alone.
    if (state.empty())
        return;
    readTutorialStep(state);
    // A kind that the new state does not name drops out altogether.
    m_currencies.clear();
    for (const auto& [kind, key] : kCountKeys)
        if (const Json::Value& count = json::member(state, key); !count.isNull())
            m_currencies[kind] = json::number(count);
}

void GachaItemMixEvent::userDataReset()
{
    updateTutorial(0);
    // Sets the counts to 0 but keeps the kinds, so that later additions still find their entry.
    for (auto& [kind, count] : m_currencies)
        count = 0;
}

int GachaItemMixEvent::getCurrencyValue(int id) const
{
    const Reward* reward = findEntry(m_orderRewards, id, &Reward::id);
    return reward ? reward->value : 0;
}
