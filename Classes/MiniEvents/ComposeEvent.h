// What the laboratory takes and what it gives for that. Both are counters that outlast the event.
#pragma once

#include "Data/Currency.h"
#include "Data/Reward.h"
#include "Events/EventInfo.h"

#include <vector>

class ComposeEvent : public LevelledEvent, public EventTutorial
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);

    /// What one mixing takes, or brings. More than anybody can have of what is not listed.
    int getComposeItemValue(EVENT_SHARE_DATA_TYPE type) const;
    int getComposeRewardItemValue(EVENT_SHARE_DATA_TYPE type) const;
    EVENT_SHARE_DATA_TYPE getRewardItemType() const;

    std::vector<Reward> ingredients;
    std::vector<Reward> rewards;
};
