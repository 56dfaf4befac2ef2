// A shop that opens to those who have done its missions.
#pragma once

#include "Data/ObjectPrice.h"
#include "Events/EventInfo.h"
#include "Events/EventMission.h"

/// Its id is also that of its texts. That its goal is reached stays so.
struct SecretShopEventMission : EventMission
{
    bool isComplete() const { return goalReached; }

    bool stamped = false; ///< its stamp has been shown
};

struct SecretShopEventProductList
{
    bool isObject() const { return productType == "OBJECT"; }
    /// These are for sale once all objects have been bought, and only once.
    bool isResident() const;

    int id = 0; ///< its number in this shop
    std::string productType;
    int productId = 0;
    ObjectPrice price; ///< an object has that of its kind
    int limitLevel = 0;
    int orderSeq = 0;
};

class SecretShopEvent : public EventInfo
{
public:
    static constexpr const char* kStampFile = "secretshop_stamp";

    bool setInfo(const Json::Value& event) override;
    /// From the player's state.
    void updateMissionCount(const Json::Value& state);
    void userDataReset() override;

    /// Null outside the list.
    SecretShopEventProductList* getProductList(int index);
    SecretShopEventMission* getMission(int index);

    int conditionLevel = 0;
    std::vector<SecretShopEventMission> missions;
    std::vector<SecretShopEventProductList> products; ///< in the order in which they are shown
    std::vector<int> boughtProducts;
    bool cameraMoveDone = false;
};
