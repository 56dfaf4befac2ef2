// The event in which a building makes goods that turn into five currencies, and a shop takes those.
#pragma once

#include "Data/Object.h"
#include "Events/EventCurrency.h"
#include "Events/EventInfo.h"
#include "Inventory/Guarded.h"

#include <array>
#include <map>

struct EventBuildingEventItemCurrency
{
    int itemId = 0;
    EVENT_CURRENCY_TYPE currency = EVENT_CURRENCY_NONE;
};

/// What a resident changes by working in the building.
struct EventBuildingResidentBonus
{
    int objectId = 0;
    int residentId = 0;
    std::string effectType; ///< "MAKE_TIME", "NEED_INGREDIENT" or "GATHER_ITEM"
    int effectValue = 0;    ///< percent, signed
};

/// What the shop sells.
struct EventBuildingEventItem
{
    int id = 0;
    int buyLimit = 0; ///< 0 for no limit
    int boughtCount = 0;
    Reward product;
    std::vector<Price> prices;   ///< two at most. One of an unknown type has no id, and nobody can pay it
    std::vector<int> unlockList; ///< products that must be bought first
    int orderSeq = 0;
};

class EventBuildingEvent : public EventInfo, public EventTutorial
{
public:
    enum ShopNotice : int
    {
        NothingGathered = 0,
        NoticeShown = 1, ///< over the shopkeeper, after the first goods
        ShopOpened = 2
    };

    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void userDataReset() override;

    // --- The building --------------------------------------------------------------------------------------

    /// 0 for what is not listed.
    EVENT_CURRENCY_TYPE getItemToCurrency(int itemId) const;
    int getCurrencyToItem(EVENT_CURRENCY_TYPE type) const;
    /// Whether he has a bonus, in any building.
    bool isResident(int residentId) const;
    /// His first one in that building; null when he has none there.
    const EventBuildingResidentBonus* getResidentBonus(int objectId, int residentId) const;
    /// By slot count; null for an object of which this event says nothing.
    const std::vector<ResidentSlotPrice>* getResidentSlotPrices(int objectId) const;

    std::int64_t getCurrency(EVENT_CURRENCY_TYPE type) const;
    void addCurrency(EVENT_CURRENCY_TYPE type, int delta);

    // --- The shop ------------------------------------------------------------------------------------------

    EventBuildingEventItem* getItem(int index);
    EventBuildingEventItem* getItemById(int id);
    /// Whether the player can pay for it.
    bool isCurrnecyState(const EventBuildingEventItem* product) const;
    bool isPurchased(int productId) const;
    /// Whether all that must be bought first has been.
    bool isPurchaseEnabled(const EventBuildingEventItem* product) const;
    int isPurchaseEnabledLeftCount(const EventBuildingEventItem* product) const;
    /// Whether another product waits for this one.
    bool canPurchaseEnabled(int productId) const;

    int buildingObjectId = 0;
    std::vector<EventBuildingEventItemCurrency> itemCurrencies;
    std::vector<EventBuildingResidentBonus> residentBonuses;
    std::vector<EventBuildingEventItem> products; ///< in the order in which they are shown
    int shopNoticeFlag = NothingGathered;

private:
    void readBuilding(const Json::Value& condition);

    std::array<Guarded<std::int64_t>, EVENT_BUILDING_5 - EVENT_BUILDING_1 + 1> m_currencies{};
    std::map<int, std::vector<ResidentSlotPrice>> m_slotPrices; ///< by object id
};
