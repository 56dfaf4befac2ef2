/*
 * Answers the two questions of the exchange popup for room coins: what a shop id offers, and what
 * happens when so many are ordered. Both look the item up in HouseMgr by its id at the moment of
 * the call. An order passes the check for storage room first, then is reported to the statistics
 * and sent to the server, and the loading sign covers the wait.
 */
#include "House/Shops/HouseShopRoomCoinPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseShopLists.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Platform/StatisticsMgr.h"

namespace {

/// Tells the player when so many have no room in the silo or the barn.
bool isStoreFull(const Reward& goods, int count)
{
    // Goods of another type are not checked for room, and their order goes on.
    if (goods.type != "ITEM")
        return false;
    const Item* item = DataMgr::instance()->getItem(static_cast<int>(goods.id));
    // An unknown item is logged and counts as not full, so it does not hold up the order.
    if (!item)
        return logAssert("Unknown reward item."), false;
    if (!HouseInventoryMgr::instance()->isInventoryFull(item, count))
        return false;
    InventoryFullNoticeUI::showOnStage(item->inventoryType);
    return true;
}

} // namespace

Ref<HouseShopRoomCoinPopup> HouseShopRoomCoinPopup::createFromUIFile()
{
    return readUI<HouseShopRoomCoinPopup>("house_shop_popup_room_point");
}

std::optional<EventShopOffer> HouseShopRoomCoinPopup::offerOf(int shopId) const
{
    const HouseShopItem* item = HouseMgr::instance()->getRoomCoinShopItem(shopId);
    if (!item)
        return logAssert("RoomCoin item is nullptr"), std::nullopt;
    EventShopOffer offer = offerForRoomCoins(*item);
    // Gems carry their amount in the name: a value of 50 gives "50" and the word for gems.
    if (item->goods.type == "CURRENCY" && item->goods.id == CURRENCY_GEM)
        offer.name = make_string::format("%d %s", item->goods.value, STR::get(CURRENCY_GEM).c_str());
    return offer;
}

void HouseShopRoomCoinPopup::order(int shopId, int count)
{
    HouseShopItem* item = HouseMgr::instance()->getRoomCoinShopItem(shopId);
    StageHouse* stage = StageHouse::g_stageHouse;
    // The check for room stands last, since it reads the item and may open a notice on the stage.
    if (!item || !stage || isStoreFull(item->goods, count))
        return;
    StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_ROOM_COIN_RoomCoin, CURRENCY_ROOM_COIN,
                             item->priceOf(count), "UseRoomCoin");
    Comm::instance()->houseShopRoomCoinBuy(item, count);
    stage->showPacketLoading();
}
