#include "Market/RoadsideShopMgr.h"

#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "engine/Json.h"

void RoadsideShopMgr::setBillboard(const Json::Value& result)
{
    billboardResetCount = json::number(result, "daily_billboard_reset_use_count");
    nextPriceResetTime = json::integer(result, "next_price_reset_time");
    adverts.clear();
    for (const Json::Value& advert : json::list(result, "ad_item_list"))
        adverts.push_back({.itemId = json::number(advert, "item_id"),
                           .itemCount = json::number(advert, "item_count"),
                           .userId = json::integer(advert, "user_id"),
                           .nickname = json::text(advert, "nickname"),
                           .imgUrl = json::text(advert, "img_url"),
                           .itemPrice = json::number(advert, "item_price"),
                           .itemLevel = json::number(advert, "item_level"),
                           .isHelp = json::flag(advert, "is_help")});
}

void RoadsideShopMgr::setRefreshTime(std::int64_t time)
{
    refreshTime =
        time > 0 ? time : EnvMgr::instance()->serverNow() + DataMgr::factors().roadShopAdListRefreshTime;
}
