// A shop that is paid in two currencies of its own, which the event's missions and residents bring.
#pragma once

#include "Events/EventCurrency.h"
#include "Events/EventInfo.h"
#include "Events/EventMission.h"
#include "Events/EventResidentReward.h"
#include "Inventory/Guarded.h"

struct LimitedShopEventItem
{
    int id = 0;
    int limitCount = 0; ///< 0 for no limit
    int boughtCount = 0;
    std::string productType;
    int productId = 0;
    int productValue = 0;
    std::string priceType;
    int priceId = 0; ///< one of the two currencies, whatever the type says
    int priceValue = 0;
    int orderSeq = 0;
};

struct LimitedShopEventMission : EventMission
{
    void claim();

    int noticeKind = 1; ///< handed to its notice; each claim raises it
};

class LimitedShopEvent : public EventInfo, public EventTutorial, public EventResidentReward
{
public:
    bool setInfo(const Json::Value& event) override;
    void setData(const Json::Value& state);
    void userDataReset() override;

    /// Null outside the list.
    LimitedShopEventItem* getItem(int index);
    LimitedShopEventMission* getMission(int index);

    std::int64_t getCurrency(EVENT_CURRENCY_TYPE type) const;
    /// False for a currency that is not this shop's.
    bool addCurrency(EVENT_CURRENCY_TYPE type, int amount);
    /// From a list of {"id", "value"}; other currencies in it are passed over.
    void setCurrency(const Json::Value& list);
    /// Whether the player can pay for it.
    bool isCurrnecyState(const LimitedShopEventItem& product) const;

    /// The tutorial step of one who has been in the shop.
    static constexpr int kVisited = 201;

    int conditionLevel = 0;
    std::vector<LimitedShopEventMission> missions; ///< both in the order in which they are shown
    std::vector<LimitedShopEventItem> items;
    Guarded<std::int64_t> normalBalance;
    Guarded<std::int64_t> rareBalance;
};
