// A shop that opens to those who have done its missions.
#pragma once

#include "Data/ObjectPrice.h"
#include "Events/EventInfo.h"

struct SecretShopEventMission
{
    std::string type;      ///< the deed, as achievements name it
    std::string condition; ///< what the deed must be about, or "NONE"
    int id = 0;            ///< also that of its texts
    int target = 0;
    int progress = 0;
    bool stamped = false; ///< its stamp has been shown
    bool complete = false;
};

struct SecretShopEventProductList
{
    int id = 0; ///< its number in this shop
    std::string productType;
    int productId = 0;
    ObjectPrice price;
    int limitLevel = 0;
    int orderSeq = 0;
};

class SecretShopEvent : public EventInfo
{
public:
    static constexpr const char* kStampFile = "secretshop_stamp";

    bool setInfo(const Json::Value& event) override;
    /// From the player's state. A mission that was complete stays so.
    void updateMissionCount(const Json::Value& state);

    /// Null outside the list.
    SecretShopEventProductList* getProductList(int index);
    SecretShopEventMission* getMission(int index);

    int conditionLevel = 0;
    std::vector<SecretShopEventMission> missions;
    std::vector<SecretShopEventProductList> products; ///< in the order in which they are shown
    std::vector<int> boughtProducts;
    bool cameraMoveDone = false;
};
