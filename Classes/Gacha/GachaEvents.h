// The events that bring a lottery for a while, or change its terms.
#pragma once

#include "Events/EventInfo.h"

/// An event about one lottery.
class GachaEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;

    int gachaId = 0;
};

class GachaNewEvent : public GachaEvent
{
};

/// Another lottery stands in the place of this one.
class GachaChangeEvent : public GachaEvent
{
public:
    bool setInfo(const Json::Value& event) override;

    int eventGachaId = 0;
};

// PENDING events: limits, steps, discounts, choices and bonuses of the records below, and
// GachaStepUpEvent::userDataReset

class GachaLimitEvent : public GachaEvent
{
};

class GachaNonOverlapEvent : public GachaLimitEvent
{
};

class GachaStepUpEvent : public GachaEvent
{
};

class HouseGachaStepUpEvent : public GachaStepUpEvent
{
};

class GachaDisCountEvent : public GachaEvent
{
};

class GachaChoiceEvent : public GachaEvent
{
};

class GachaBonusRewardEvent : public GachaEvent
{
};
