// What all timed events have in common: when they run, and on which devices. Each type of event adds what it
// offers and how far the player has come. Main thread only.
#pragma once

#include "Data/ADRewardInfo.h"

#include <json/value.h>

#include <cstdint>
#include <string>
#include <vector>

class EventInfo
{
public:
    virtual ~EventInfo() = default;

    /// From one entry of the master file. An empty one changes nothing and gives false.
    virtual bool setInfo(const Json::Value& event);
    /// Whether it runs now, on this device.
    virtual bool isEnable() const;
    /// Seconds until the end; negative after it.
    virtual std::int64_t getRemainTime() const;
    /// Forgets what the player has claimed, where the next login would not overwrite that.
    virtual void userDataReset() {}

    int eventId = 0;
    std::string eventType;
    std::int64_t startTime = 0;       ///< server seconds: the first one of the event
    std::int64_t endTime = 0;         ///< the first one after it
    std::int64_t endPurchaseTime = 0; ///< until when its products are sold
    bool isMailReward = false;
    BitEnum<eDeviceType> deviceTypes;
    std::vector<std::string> countryCodes;
};

/// An event that is only for players of some level.
class LevelledEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;

    int conditionLevel = 0;
};

/// Of events that introduce themselves. What a step means is up to each.
class EventTutorial
{
public:
    virtual void updateTutorial(int step) { m_tutorialStep = step; }
    virtual int getTutorialStep() const { return m_tutorialStep; }
    /// From the player's state of the event, where the step is a text.
    void readTutorialStep(const Json::Value& state);

protected:
    ~EventTutorial() = default;

private:
    int m_tutorialStep = 0;
};
