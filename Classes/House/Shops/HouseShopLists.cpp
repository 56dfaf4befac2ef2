/*
 * Fills the cards of both shop lists. A furniture card works out its state from level, inventory
 * and price, and the same state decides in HouseShop whether a tap opens a popup. The shelves
 * behind the furniture rows carry the sign of a category. Room coin goods are translated into the
 * offer of an event shop, whose card then shows them. Filling a card of either kind also notes its
 * item as seen.
 */
#include "House/Shops/HouseShopLists.h"

#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseShop.h"
#include "Residents/ResidentFacts.h"

#include <map>

namespace {

constexpr int kPerRow = 4;
constexpr float kFirstRowHead = 20; // the awning hangs over it

// The number serves twice in showCategory(): as the end of the icon's file name and as the name of
// the sequence that the shelf runs.
const std::map<std::string, const char*> kCategories = {{"HOUSE_HOUSE", "01"},
                                                        {"HOUSE_WALL", "02"},
                                                        {"HOUSE_TILE", "03"},
                                                        {"HOUSE_WALL_DECO", "04"},
                                                        {"HOUSE_TILE_DECO", "05"},
                                                        {"HOUSE_RUG_DECO", "06"},
                                                        {"HOUSE_BUILDING_TILE_DECO", "07"}};

/// The player has it before his eyes. What he has just got he will look for, the next time.
void noteSeen(HouseShopItem& item)
{
    item.isNewSeen = !item.isJustBought;
    HouseMgr::instance()->addCheckedNewMarkList(item.markId());
}

} // namespace

// --- Things for the room -----------------------------------------------------------------------------------

void HouseShopTableItem::setItem(int objectId)
{
    m_objectId = objectId;
    // An id of 0 hides the card.
    setVisible(objectId != 0);
    // The mark can still show on this first sight: noteSeen() writes isNewSeen, while
    // refreshStatus() reads isNew.
    if (HouseShopItem* item = HouseMgr::instance()->getShopItem(objectId))
        noteSeen(*item);
    refreshStatus();
}

// The order of the tests decides. A locked thing stays locked even if some are in store. A floor
// or wall priced by count is sold out once one is mapped, even with more in store. Other things in
// store come before price and visibility, so they can be placed even when no longer sold.
ShopCard::State HouseShopTableItem::stateOf(const HouseObject& kind)
{
    const HouseInventoryMgr* store = HouseInventoryMgr::instance();
    if (!HouseMgr::instance()->isUnlockedItem(kind.id, store->getLevel()))
        return State::Locked;
    const ObjectCount count = store->getObjectCount(kind.id);
    const StageHouse* stage = StageHouse::g_stageHouse;
    if (kind.isFloorOrWall() && kind.makePriceRule == ObjectKind::BY_COUNT &&
        (count.mapped > 0 || (stage && stage->isCountObjectFull(kind.id))))
        return State::SoldOut;
    if (count.mappable > 0)
        return State::Stocked;
    return kind.visible && !kind.getNextObjectPrices(false).empty() ? State::ForSale : State::SoldOut;
}

// Stocked counts as well: what lies in store can still be chosen and placed.
bool HouseShopTableItem::isForSale(const HouseObject& kind)
{
    const State state = stateOf(kind);
    return state == State::Stocked || state == State::ForSale;
}

void HouseShopTableItem::refreshStatus()
{
    const HouseObject* kind = HouseMgr::instance()->getObject(m_objectId);
    const HouseShopItem* item = HouseMgr::instance()->getShopItem(m_objectId);
    if (!kind)
        return;
    setName(kind->code);
    // The level shown on a locked card is that of the first unlock entry, or 0 if there is none.
    showOffer(*kind, {.state = stateOf(*kind),
                      .unlockLevel = kind->unlocks.empty() ? 0 : kind->unlocks.front().level,
                      .stored = HouseInventoryMgr::instance()->getObjectCount(m_objectId).mappable,
                      .isNew = item && item->isNew});
    m_rank->showPicture(rankStarsFile(kind->getRankToInt()));
    m_gains->show(*kind);
}

void HouseShopTableCell::showCategory(int row)
{
    const std::vector<HouseShopItem>& items = HouseMgr::instance()->getShopItems();
    const std::size_t first = static_cast<std::size_t>(row) * kPerRow;
    // A row past the end of the items, or one whose category is not in the map, leaves its shelf
    // unchanged.
    const auto category = first < items.size() ? kCategories.find(items[first].category) : kCategories.end();
    if (category == kCategories.end())
        return;
    m_categoryIcon->swapPicture(std::string("house_item_category_") + category->second + ".png");
    // The sign hangs only where a category begins. Row 2 starts at item 8 and is compared with
    // item 4, the first of the row above; row 0 has none above and must be tested first. Only the
    // first item of a row is looked at.
    m_categoryIcon->setVisible(first == 0 || items[first - kPerRow].category != items[first].category);
    Player::of(this)->run(category->second);
}

void HouseShopTableLayer::setUp()
{
    // The shelf's class must be registered here, as fillBackdrop casts to it without a check.
    setCards({.item = "house_shop_item",
              .classes = ClassTable()
                             .add<HouseShopTableCell>("HouseShopTableCell")
                             .add<HouseObjectGains>("HouseObjectGains")
                             .add<HouseGachaBonusUI>("ResidentBonusUI"),
              .perRow = kPerRow,
              .margin = 8,
              .indent = 40,
              .backdrop = "house_shop_item_row",
              .fillBackdrop = [](Node& shelf,
                                 int row) { static_cast<HouseShopTableCell&>(shelf).showCategory(row); },
              .head = kFirstRowHead},
             "HOUSE_SHOP_ITEM", [](HouseShopTableItem& card, int objectId) { card.setItem(objectId); });
}

void HouseShopTableLayer::disabledItemTouched()
{
    // The layer holds no pointer to its shop, so it climbs through its parents until it meets one;
    // without one the tap does nothing.
    for (Node* node = parent(); node; node = node->parent())
        if (auto* shop = dynamic_cast<HouseShop*>(node))
            return shop->showIndicatorGuide();
}

// --- Goods for room coins ----------------------------------------------------------------------------------

EventShopOffer offerForRoomCoins(const HouseShopItem& item)
{
    ObjectPrice price = item.price;
    // The price is a copy, so the value for one purchase can replace its own without touching the
    // record.
    price.value = item.priceOf(1);
    // A goodsLimit of 3 with 1 bought goes through as 3 and 1. A goodsLimit of 0 becomes a limit
    // of 1 with 1 bought, so that nothing is left to buy.
    return {.id = item.shopId,
            .product = item.goods,
            .prices = {price},
            .limitCount = std::max(item.goodsLimit, 1), // 0 would stand for no limit
            .boughtCount = item.goodsLimit > 0 ? item.boughtCount : 1};
}

void HouseShopRoomCoinItem::setItem(int shopId)
{
    HouseShopItem* item = HouseMgr::instance()->getRoomCoinShopItem(shopId);
    if (!item)
        return;
    noteSeen(*item);
    setName("goods_" + std::to_string(shopId));
    show(offerForRoomCoins(*item));
    // Sold-out goods lose the mark even while they are new.
    m_newMark->show(item->isNew && !item->isSoldOut());
}
