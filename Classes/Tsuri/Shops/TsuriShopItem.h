// What the fishing shop sells, as the server lists it whenever the shop opens. Each list replaces the one
// before: screens that may outlive it keep the shop id.
#pragma once

#include "Data/ObjectPrice.h"
#include "Tsuri/Core/TsuriInfo.h"

/// The tabs of the shop, each with an offer of its own.
enum TSURI_SHOP_TYPE : int
{
    TSURI_SHOP_LAST, ///< the tab that was shown last
    TSURI_SHOP_ROD,
    TSURI_SHOP_BAIT,
    TSURI_SHOP_FISH_BALL ///< goods in exchange for fish balls
};

/// What an offer gives: "TSURI_ROD", "TSURI_BAIT", "TSURI_ACCESSORY" or whatever else a reward can be.
using TsuriShopGoods = Reward;

class TsuriShopItem
{
public:
    void setFromJson(const Json::Value& offer);
    void setFromJsonFishball(const Json::Value& offer);

    /// What the player pays for one: the sale's price while there is one. It is shown, checked, sent and
    /// taken.
    int price() const { return price_sale != 0 ? price_sale : price_default.value; }
    ObjectPrice priceOf(int count = 1) const;

    TsuriShopGoods goods;
    int shop_id = 0;
    std::string tag_category; ///< "NEW" has a mark
    int order_seq = 0;
    TsuriPrice price_default;
    int price_sale = 0; ///< 0: no sale
    int sale_percent = 0;
    int goods_limit = 0; ///< how many can be exchanged until the next reset
    int item_type = 0;   ///< what the goods are: a TSURI_ITEM_TYPE
    int shop_type = 0;   ///< a TSURI_SHOP_TYPE

private:
    void readCommon(const Json::Value& offer);
};

/// How much of an offer the player has exchanged since the last reset.
struct TsuriFishBallShopInfo
{
    void addCurrentCount(int by) { count += by; }

    int shop_id = 0;
    int count = 0;
};
