// The records of events of which only the common fields are read so far. Each leaves for the folder of its
// feature when it learns the rest.
#pragma once

#include "Events/EventResidentReward.h"
#include "Events/RankingInfo.h"
#include "engine/Log.h"

// PENDING events: setInfo and the player's state of every record here; isEnable of the packages and of
// WelcomeMissionEvent; userDataReset of those that EventMgr::clearUserData names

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

class GemPackageEvent : public EventInfo
{
public:
    int conditionLevel = 1;
};

class TargetPackageEvent : public GemPackageEvent
{
};

class GemPackageEventStepUp : public GemPackageEvent
{
public:
    int currentStep = 1;
};

class RankingViewEvent : public RankingInfo
{
public:
    int getNextScore() const override { return PENDING("ranking: RankingViewEvent::getNextScore"), 0; }
};

class ContributionEvent : public RankingInfo
{
public:
    int getNextScore() const override { return PENDING("ranking: ContributionEvent::getNextScore"), 0; }
};

class ContributionViewEvent : public RankingInfo
{
public:
    int getNextScore() const override { return PENDING("ranking: ContributionViewEvent::getNextScore"), 0; }
};

class RouletteSaleEvent : public EventInfo
{
};

class BingoEvent : public EventInfo
{
};

class GachaItemMixEvent : public EventInfo, public EventTutorial
{
};

class SecretShopEvent : public EventInfo
{
};

class LimitedShopEvent : public EventInfo, public EventTutorial, public EventResidentReward
{
};

class EventBuildingEvent : public EventInfo, public EventTutorial
{
};

class HouseScoreBonusEvent : public EventInfo
{
};

class MysteryObjectEvent : public EventInfo
{
};

class MysteryPayObjectEvent : public EventInfo
{
};

class PuzzleEvent : public EventInfo, public EventTutorial
{
};

class LoginStampEvent : public EventInfo
{
};

class BattleCombatEvent : public EventInfo, public EventTutorial
{
public:
    int shareCurrencyId = 10000;
};

class ComposeEvent : public EventInfo, public EventTutorial
{
};

class WelcomeMissionEvent : public EventInfo, public EventTutorial
{
};
