// The records of events of which only the common fields are read so far. Each leaves for the folder of its
// feature when it learns the rest.
#pragma once

#include "Engine.h"
#include "Events/EventInfo.h"
#include "engine/Json.h"
#include "engine/Log.h"

class ReviewEvent : public EventInfo
{
public:
    void setData(const Json::Value& state) { getAlready = json::flag(state, "get_already"); }

    bool getAlready = false;
};

class StickerEvent : public EventInfo
{
public:
    void setData(const Json::Value& state)
    {
        getAlready = json::flag(state, "get_already");
        points = json::number(state, "count");
    }
    bool getMissionCompleted() const { return points >= pointsNeeded; }
    // PENDING sticker: the record is read; StickerEvent::addPoint refreshes the banners at the last point
    void addPoint() { points += getAlready ? 0 : 1; }

    int level = 0;
    int pointsNeeded = 0;
    std::string linkUrl; ///< opened when the reward is given
    int points = 0;
    bool getAlready = false;
};

class HouseScoreBonusEvent : public EventInfo
{
public:
    void setData(const Json::Value&) { PENDING("house: HouseScoreBonusEvent::setData"); }

    int scoreBonus = 0;
};

class ComposeEvent : public LevelledEvent, public EventTutorial
{
public:
    void setData(const Json::Value& state)
    {
        if (!state.empty())
            readTutorialStep(state);
    }
};
