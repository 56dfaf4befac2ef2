// The market: what the stand of the shown farm offers, and what others advertise on the billboard.
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <cstdint>
#include <string>
#include <vector>

/// An advert.
struct NItem
{
    int itemId = 0;
    int itemCount = 0;
    std::int64_t userId = 0;
    std::string nickname;
    std::string imgUrl;
    int itemPrice = 0;
    int itemLevel = 0;
    bool isHelp = false;
};

// PENDING market: the slots of the stand, and the price of a reset
class RoadsideShopMgr : public Singleton<RoadsideShopMgr>
{
public:
    /// The adverts and the resets of today, from one result of a reply.
    void setBillboard(const Json::Value& result);
    /// When the adverts may be fetched again; 0 for after the usual while.
    void setRefreshTime(std::int64_t time);

    std::vector<NItem> adverts;
    int billboardResetCount = 0;
    std::int64_t nextPriceResetTime = 0;
    std::int64_t refreshTime = 0;
};
