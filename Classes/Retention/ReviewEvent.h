// The event that asks players who have come far to review the game in the store.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"

class ReviewEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);

    Reward reward; ///< by mail, when the event says so
    bool getAlready = false;
};
