/*
 * Turns the event's JSON into two lists of counter entries, one for what a mixing costs and one
 * for what it yields, and looks amounts up in them. setInfo() must have filled the lists before
 * the getters are of use; setData() only takes over the player's tutorial step.
 */
#include "MiniEvents/ComposeEvent.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Events/EventFields.h"
#include "Inventory/InventoryMgr.h"

namespace {

void append(std::vector<Reward>& list, const Json::Value& entries)
{
    for (const Json::Value& entry : entries)
        list.push_back({.type = "EVENT_SHARE_DATA",
                        .id = InventoryMgr::getStringToShareData(json::text(entry, "share_data_type")),
                        .value = json::number(entry, "share_data_value")});
}

void expectItems(const std::vector<Reward>& list)
{
    if (list.empty())
        logAssert("ComposeEventItem Data Empty");
}

// An unlisted type yields the maximum plus one, so with a maximum of 999 the answer is 1000, which
// no player can own. An empty list gives the same answer after a log entry.
int amountIn(const std::vector<Reward>& list, EVENT_SHARE_DATA_TYPE type)
{
    expectItems(list);
    const Reward* entry = findEntry(list, type, &Reward::id);
    return entry ? entry->value : DataMgr::factors().userMaxShareData + 1;
}

} // namespace

bool ComposeEvent::setInfo(const Json::Value& event)
{
    if (!LevelledEvent::setInfo(event))
        return false;
    // Emptied only once the base has accepted the event, so that reading it again replaces the
    // entries instead of doubling them.
    ingredients.clear();
    rewards.clear();
    for (const auto& [condition, reward] : detailsOf(event)) {
        append(ingredients, json::list(condition, "compose_ingredient_list"));
        append(rewards, json::list(reward, "compose_reward_list"));
    }
    return true;
}

void ComposeEvent::setData(const Json::Value& state)
{
    traceJson("ComposeEvent::setData", state);
    if (!state.empty())
        readTutorialStep(state);
}

int ComposeEvent::getComposeItemValue(EVENT_SHARE_DATA_TYPE type) const
{
    return amountIn(ingredients, type);
}

int ComposeEvent::getComposeRewardItemValue(EVENT_SHARE_DATA_TYPE type) const
{
    return amountIn(rewards, type);
}

EVENT_SHARE_DATA_TYPE ComposeEvent::getRewardItemType() const
{
    expectItems(rewards);
    return rewards.empty() ? EVENT_SHARE_DATA_NONE : static_cast<EVENT_SHARE_DATA_TYPE>(rewards.front().id);
}
