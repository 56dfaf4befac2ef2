// The records of events of which only the common fields are read so far. Each leaves for the folder of its
// feature when it learns the rest.
#pragma once

#include "Events/EventInfo.h"
#include "engine/Log.h"

class ReviewEvent : public EventInfo
{
};

class StickerEvent : public EventInfo
{
public:
    bool getMissionCompleted() const { return points >= pointsNeeded; }
    // PENDING sticker: the record is read; StickerEvent::addPoint refreshes the banners at the last point
    void addPoint() { points += getAlready ? 0 : 1; }

    int level = 0;
    int pointsNeeded = 0;
    int points = 0;
    bool getAlready = false;
};

class RouletteSaleEvent : public EventInfo
{
};

class HouseScoreBonusEvent : public EventInfo
{
};

class ComposeEvent : public LevelledEvent, public EventTutorial
{
};
