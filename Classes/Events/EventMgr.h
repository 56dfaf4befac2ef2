// Knows the events that run for a time: what they offer, and how far the player has come. It holds the
// records of the master file in one list per type. A record keeps its address until the next initInfo() or
// clear().
#pragma once

#include "Base/Singleton.h"
#include "Events/EventInfo.h"
#include "engine/Log.h"

#include <array>
#include <memory>
#include <vector>

class GachaEvent;
class RankingEvent;

/// Named after the first type that fills it, in the order in which an id is looked for.
enum class EventList
{
    LOGIN,
    COMEBACK_LOGIN_BONUS,
    FRIEND_INVITE,
    REVIEW,
    BEGINNING_GEM_BONUS,
    MISSION_STICKER,
    ORDER_COUNT,
    ORDER_MASS_COUNT,
    RANKING_ORDER_MASS,
    RANKING_ORDER_MASS_VIEW,
    ORDER_EVERY_COUNT,
    ORDER_EVERY_COUNT_VIEW,
    DAILY_MISSION_ROULETTE_SALE,
    SHOP_PACKAGE,
    GACHA_LIMIT_COUNT,
    GACHA_NON_OVERLAP,
    COUPON_OFFLINE,
    PRODUCT_BONUS_UP,
    ORDER_MASS_BONUS,
    GACHA_STEP_UP,
    GACHA_DISCOUNT,
    GACHA_CHOICE,
    GACHA_BONUS_REWARD,
    BINGO_MISSION,
    HOUSE_GACHA_STEP_UP,
    GACHA_ITEM_MIX,
    SECRET_SHOP,
    LIMITED_SHOP,
    EVENT_BUILDING,
    SHOP_PACKAGE_TARGET_PRODUCT,
    INTERIOR_SCORE_BONUS,
    USER_CURRENCY_ORDER,
    USER_CURRENCY_LOGIN,
    USER_CURRENCY_MYSTERY_OBJECT,
    MYSTERY_PAY_OBJECT,
    USER_CURRENCY_PUZZLE,
    USER_CURRENCY_RESIDENT,
    BATTLE_COMBAT,
    COMPOSE,
    BATTLE_RANKING,
    BATTLE_RANKING_VIEW,
    SHOP_STEP_UP_PACKAGE,
    WELCOME_MISSION,
    // Of these the player has no state, and no id is looked for in them.
    SHOP_GEM_BONUS,
    EVENT_REWARD_UP,
    GACHA_NEW,
    GACHA_CHANGE,
    ORDER_REWARD,
    COUNT
};

class EventMgr : public Singleton<EventMgr>
{
public:
    /// Builds all lists anew from the master file.
    bool initInfo(const Json::Value& root);
    /// Asks how far all players have come with their shared goal.
    void postInitInfo();
    void clear();
    /// Before another player, or the same one again, logs in.
    void clearUserData();

    /// Running or not; null when there is none.
    EventInfo* getEventById(int eventId) const;
    /// The running event for which this resident brings a reward, or null.
    EventInfo* getEventInfoResidentById(int residentId) const;

    /// All of a list, running or not. The class is that of the list, or a base of it.
    template <class Record = EventInfo>
    std::vector<Record*> records(EventList list) const
    {
        std::vector<Record*> all;
        for (const auto& record : m_lists[static_cast<std::size_t>(list)])
            all.push_back(static_cast<Record*>(record.get()));
        return all;
    }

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
    RankingEvent* getValidRankingEvent(int* eventId = nullptr) const;

    // Whether an event of that type runs for the lottery.
    bool isEnableGachaNewEvent(int gachaId) const { return gachaEvent(EventList::GACHA_NEW, gachaId); }
    bool isEnableGachaChangeEvent(int gachaId) const { return gachaEvent(EventList::GACHA_CHANGE, gachaId); }
    bool isEnableGachaLimitEvent(int gachaId) const
    {
        return gachaEvent(EventList::GACHA_LIMIT_COUNT, gachaId);
    }
    bool isEnableGachaNonOverlapEvent(int gachaId) const
    {
        return gachaEvent(EventList::GACHA_NON_OVERLAP, gachaId);
    }
    bool isEnableGachaStepUpEvent(int gachaId) const { return gachaEvent(EventList::GACHA_STEP_UP, gachaId); }
    bool isEnableGachaDisCountEvent(int gachaId) const
    {
        return gachaEvent(EventList::GACHA_DISCOUNT, gachaId);
    }
    bool isEnableGachaChoiceEvent(int gachaId) const { return gachaEvent(EventList::GACHA_CHOICE, gachaId); }
    bool isEnableGachaBonusRewardEvent(int gachaId) const
    {
        return gachaEvent(EventList::GACHA_BONUS_REWARD, gachaId);
    }
    /// The lottery that stands in the place of this one now.
    int getGachaChangedEventId(int gachaId) const;

    /// The portal rewards those who play.
    bool gameCenterEventActive = false;

private:
    const GachaEvent* gachaEvent(EventList list, int gachaId) const;
    template <class Record>
    EventInfo* residentEventIn(EventList list, int residentId) const;

    std::array<std::vector<std::unique_ptr<EventInfo>>, static_cast<std::size_t>(EventList::COUNT)> m_lists;
};
