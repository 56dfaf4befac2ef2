// The records of events of which only the common fields are read so far. Each leaves for the folder of its
// feature when it learns the rest.
#pragma once

#include "Engine.h"
#include "Events/EventInfo.h"
#include "engine/Json.h"

class ReviewEvent : public EventInfo
{
public:
    void setData(const Json::Value& state) { getAlready = json::flag(state, "get_already"); }

    bool getAlready = false;
};
