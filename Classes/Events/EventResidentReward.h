// Events during which some residents bring a second reward. The event holds it; the resident has a copy.
#pragma once

#include "Data/ResidentInfo.h"
#include "Events/EventInfo.h"

struct EventResident
{
    AutoGenReward reward;
    int residentId = 0;
    int eventId = 0;
};

class EventResidentReward
{
public:
    /// Adds those of a list in the master file.
    void setResident(const Json::Value& list, int eventId);
    /// The player's state: of a list of residents, and of one.
    void setResidentInfo(const Json::Value& list);
    void setResidentReward(const Json::Value& state);
    /// Null for one who is not listed.
    AutoGenReward* getResident(int residentId);

    std::vector<EventResident> residents;
};

class ResidentRewardEvent : public LevelledEvent, public EventResidentReward
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
};
