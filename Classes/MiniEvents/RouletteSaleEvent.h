// While it runs, a spin of the roulette costs fewer mission points.
#pragma once

#include "Engine.h"
#include "Events/EventInfo.h"
#include "engine/Json.h"

class RouletteSaleEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override
    {
        if (!EventInfo::setInfo(event))
            return false;
        for (const Json::Value& detail : json::list(event, "event_detail"))
            discounted_cost = json::number(json::member(detail, "reward"), "discounted_cost");
        return true;
    }

    int discounted_cost = 0; ///< a sale without a cost is none
};
