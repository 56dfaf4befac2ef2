// Knows the events that run for a time: what they offer, and how far the player has come.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class EventInfo;

class EventMgr : public Singleton<EventMgr>
{
public:
    bool initInfo(const Json::Value& /*root*/) { return PENDING("events: EventMgr::initInfo"), true; }
    void postInitInfo() { PENDING("events: EventMgr::postInitInfo"); }
    void clear() { PENDING("events: EventMgr::clear"); }
    void clearUserData() { PENDING("events: EventMgr::clearUserData"); }

    // Each answers the first record of its type that runs now, or null.
    EventInfo* getValidLoginEvent() { return PENDING("events: EventMgr::getValidLoginEvent"), nullptr; }
    EventInfo* getValidLoginStampEvent()
    {
        return PENDING("events: EventMgr::getValidLoginStampEvent"), nullptr;
    }
    EventInfo* getValidComposeEvent() { return PENDING("events: EventMgr::getValidComposeEvent"), nullptr; }
    EventInfo* getValidLimitedShopEvent()
    {
        return PENDING("events: EventMgr::getValidLimitedShopEvent"), nullptr;
    }
    EventInfo* getValidMysteryObjectEvent()
    {
        return PENDING("events: EventMgr::getValidMysteryObjectEvent"), nullptr;
    }
    EventInfo* getValidMysteryPayObjectEvent()
    {
        return PENDING("events: EventMgr::getValidMysteryPayObjectEvent"), nullptr;
    }
    EventInfo* getValidStickerEvent() { return PENDING("events: EventMgr::getValidStickerEvent"), nullptr; }
    EventInfo* getValidRankingEvent(int* /*eventId*/ = nullptr)
    {
        return PENDING("events: EventMgr::getValidRankingEvent"), nullptr;
    }

    bool isEnableGachaChangeEvent(int /*gachaId*/)
    {
        return PENDING("events: EventMgr::isEnableGachaChangeEvent"), false;
    }
    int getGachaChangedEventId(int /*gachaId*/)
    {
        return PENDING("events: EventMgr::getGachaChangedEventId"), 0;
    }

    /// The portal rewards those who play.
    bool gameCenterEventActive = false;
};
