// What the fishing shop and the fishing gachas have on offer.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/findById.h"
#include "engine/Json.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {

// The order is part of the meaning: place plus one must equal the TSURI_ITEM_TYPE. "TSURI_ROD" in
// place 0 gives 1, and "HOUSE_RESIDENT" in place 8 gives 9. A kind put in between would shift all
// that follow.
constexpr std::array<std::string_view, 9> kGoods{"TSURI_ROD",       "TSURI_BAIT",   "ITEM",
                                                 "OBJECT",          "RESIDENT",     "CURRENCY",
                                                 "TSURI_ACCESSORY", "HOUSE_OBJECT", "HOUSE_RESIDENT"};

/// The TSURI_ITEM_TYPE of a kind of goods; 0 for an unknown one.
int itemTypeOf(const std::string& type)
{
    const auto found = std::ranges::find(kGoods, type);
    if (found != kGoods.end())
        return static_cast<int>(found - kGoods.begin()) + 1;
    logAssert("unknown TsuriShopItem's type.");
    return TSURI_ITEM_NONE;
}

} // namespace

// --- One offer ---------------------------------------------------------------------------------------------

void TsuriShopItem::readCommon(const Json::Value& offer)
{
    goods = Reward::read(json::member(offer, "goods"));
    shop_id = json::number(offer, "shop_id");
    tag_category = json::text(offer, "tag_category");
    order_seq = json::number(offer, "order_seq");
    price_default.setFromJson(json::member(offer, "price_default"));
    price_sale = json::number(offer, "price_sale");
    sale_percent = json::number(offer, "sale_percent");
    // Comes from goods.type, so the goods must have been read before.
    item_type = itemTypeOf(goods.type);
}

// The ordinary shop sells only rods and baits, and the kind of goods decides the shelf. Another
// kind is logged and gets no shelf here.
void TsuriShopItem::setFromJson(const Json::Value& offer)
{
    readCommon(offer);
    if (item_type == TSURI_ITEM_ROD)
        shop_type = TSURI_SHOP_ROD;
    else if (item_type == TSURI_ITEM_BAIT)
        shop_type = TSURI_SHOP_BAIT;
    else
        logAssert("unknown TsuriShopItem's type.");
}

// The exchange may offer any of the known kinds, so here the shelf is fixed and does not follow
// from the goods. Only these offers carry a limit.
void TsuriShopItem::setFromJsonFishball(const Json::Value& offer)
{
    readCommon(offer);
    goods_limit = json::number(offer, "goods_limit");
    shop_type = TSURI_SHOP_FISH_BALL;
}

ObjectPrice TsuriShopItem::priceOf(int count) const
{
    // Type and id stay those of one piece and only the amount grows: 4 at 30 make 120.
    return {Price::Kind{price_default.type}, price_default.id, price() * count};
}

// --- The lists ---------------------------------------------------------------------------------------------

void TsuriMgr::setShopItems(const Json::Value& result)
{
    // The exchange has a list of its own, which may be late or fail to come.
    std::erase_if(m_shopItems,
                  [](const TsuriShopItem& item) { return item.shop_type != TSURI_SHOP_FISH_BALL; });
    for (const Json::Value& offer : json::list(result, "shop_list"))
        m_shopItems.emplace_back().setFromJson(offer);
    // Offers with the same order_seq stay in the order in which they were in the list. Pointers to
    // offers from before this call no longer hold, since the list has been refilled and sorted.
    std::ranges::stable_sort(m_shopItems, {}, &TsuriShopItem::order_seq);
}

void TsuriMgr::setShopItemsFishBall(const Json::Value& result)
{
    // The counterpart of setShopItems(): only the exchange is replaced, and rods and baits stay.
    std::erase_if(m_shopItems,
                  [](const TsuriShopItem& item) { return item.shop_type == TSURI_SHOP_FISH_BALL; });
    for (const Json::Value& offer : json::list(result, "shop_list"))
        m_shopItems.emplace_back().setFromJsonFishball(offer);
    std::ranges::stable_sort(m_shopItems, {}, &TsuriShopItem::order_seq);
    setFishBallInfo(json::member(result, "shop_fishball"));
}

void TsuriMgr::setFishBallInfo(const Json::Value& info)
{
    // The counts from the server replace the old ones completely, along with what
    // tsuriShopFishballBuy() has added in the meantime.
    m_fishBallResetTime = readTime(info, "next_reset_time");
    m_fishBallInfos.clear();
    for (const Json::Value& bought : json::list(info, "value"))
        m_fishBallInfos.push_back({json::number(bought, "shop_id"), json::number(bought, "count")});
}

std::vector<const TsuriShopItem*> TsuriMgr::getShopItems(TSURI_SHOP_TYPE shop) const
{
    std::vector<const TsuriShopItem*> items;
    // Rods are sorted by the order that the player chose, which works on owned rods. So each offer
    // is dressed up as a rod of level 1 with its shop_id as instance_id, and the ids that come
    // back lead to the offers again.
    if (shop == TSURI_SHOP_ROD) {
        std::vector<TsuriRod> rods;
        for (const TsuriShopItem& item : m_shopItems)
            if (item.shop_type == shop)
                rods.push_back(
                    {.level = 1, .instance_id = item.shop_id, .rod_id = static_cast<int>(item.goods.id)});
        for (const int shopId : m_rodShopOrder.listed(rods))
            items.push_back(getShopItem(shopId));
        return items;
    }

    // At spot 0 baits are not filtered by place; elsewhere only those enabled for the spot are
    // listed.
    const int spotId = EnvMgr::instance()->tsuriSpotId;
    for (const TsuriShopItem& item : m_shopItems) {
        if (item.shop_type != shop)
            continue;
        if (shop == TSURI_SHOP_BAIT) {
            const BaitInfo* bait = getBaitInfo(static_cast<int>(item.goods.id));
            if (!bait)
                logAssert("Unknown bait!");
            // An unknown bait is left out at every spot, as nothing is known of where it can be
            // used.
            if (!bait || (spotId != 0 && !bait->isEnable(spotId)))
                continue;
        }
        items.push_back(&item);
    }
    return items;
}

const TsuriShopItem* TsuriMgr::getShopItem(int shopId) const
{
    return findById(m_shopItems, &TsuriShopItem::shop_id, shopId);
}

// Never fails: an offer not bought yet gets a new entry. The reference holds only until the list
// grows or is refilled, so use it at once.
TsuriFishBallShopInfo& TsuriMgr::getFishBallInfo(int shopId)
{
    TsuriFishBallShopInfo* info = findById(m_fishBallInfos, &TsuriFishBallShopInfo::shop_id, shopId);
    return info ? *info : m_fishBallInfos.emplace_back(shopId);
}

int TsuriMgr::getFishBallLeftCount(const TsuriShopItem& item) const
{
    const TsuriFishBallShopInfo* had =
        findById(m_fishBallInfos, &TsuriFishBallShopInfo::shop_id, item.shop_id);
    // No entry means that nothing was bought. A limit of 5 leaves 5 then, and 3 after two
    // purchases.
    return item.goods_limit - (had ? had->count : 0);
}

bool TsuriMgr::getFishBallCheck(const TsuriShopItem& item) const
{
    // Tells whether a single piece can be paid for; a larger count needs a check of its own.
    return TsuriInventoryMgr::instance()->getCurrency(CURRENCY_FISH_BALL) >= item.price();
}

void TsuriMgr::setRodShopItemSortType(int sortType, bool ascend)
{
    // Lists already handed out keep their order; the next call of getShopItems() uses the new one.
    m_rodShopOrder.sortType = sortType;
    m_rodShopOrder.ascend = ascend;
}

// --- Gachas ------------------------------------------------------------------------------------------------

int TsuriMgr::getValidGachaInfoSize() const
{
    // This class only holds the gachas; which of them count as offered is decided by the gachas
    // functions, here and in the calls below.
    return static_cast<int>(gachas::offered(m_gachas).size());
}

const GachaInfo* TsuriMgr::getGachaInfo(int position) const
{
    return gachas::offeredAt(m_gachas, position);
}

// Callers must expect null: the result screen takes it to mean that there is no further pull.
const GachaInfo* TsuriMgr::getGachaInfoById(int gachaId) const
{
    return gachas::byId(m_gachas, gachaId);
}

const GachaInfo* TsuriMgr::getGachaInfo(const std::string& name, bool isEvent) const
{
    return gachas::byName(m_gachas, name, isEvent);
}

bool TsuriMgr::existNewEventGacha() const
{
    return gachas::hasNews(m_gachas);
}

std::int64_t TsuriMgr::getGachaRefreshNeedTime() const
{
    return gachas::nextNews(m_gachas);
}
