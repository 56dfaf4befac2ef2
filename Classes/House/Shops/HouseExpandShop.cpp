/*
 * Lists the sizes of the current house as a horizontal strip of cards. A refresh takes the number
 * of sizes from HouseMgr and fills the cards by index, and each card works out its state from the
 * inventory to choose which node to show. A tap works out the state afresh and leads to the buying
 * popup or the moving-in popup.
 */
#include "House/Shops/HouseExpandShop.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "GemShop/GemShopMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseExpandShopPopupUI.h"
#include "Shops/productLook.h"

namespace {

enum class State
{
    Installed,
    Locked,
    Owned,
    ForSale
};

// The order of the tests decides. The size in use counts as installed even above the player's
// level, and the lock comes before ownership. With unlockLevel 5, level 4 gives Locked, while
// level 5 goes on to ask whether the size is owned.
State stateOf(const HouseRoomInfo& room)
{
    const HouseInventoryMgr* inventory = HouseInventoryMgr::instance();
    // Compared by address, so the room must be the very record that the inventory points to; a
    // copy would not count as installed.
    if (inventory->getCurrentExpandItem() == &room)
        return State::Installed;
    if (inventory->getLevel() < room.unlockLevel)
        return State::Locked;
    return inventory->existExpandItem(room.houseId, room.expandId) ? State::Owned : State::ForSale;
}

} // namespace

// --- A card ------------------------------------------------------------------------------------------------

void HouseExpandShopTableItem::onUILoaded()
{
    on("onPurchased", [this] { onPurchased(); });
}

void HouseExpandShopTableItem::show(const HouseRoomInfo& room)
{
    m_houseId = room.houseId;
    m_expandId = room.expandId;
    setName("room_size_" + std::to_string(room.expandSize));
    m_size->setString(room.getName());
    m_picture->swapPicture(room.pictureFile());

    const State state = stateOf(room);
    m_installedNode->setVisible(state == State::Installed);
    m_lockNode->setVisible(state == State::Locked);
    m_unlockLevel->setString("Lv." + std::to_string(room.unlockLevel));
    m_stockNode->setVisible(state == State::Owned);
    m_priceNode->setVisible(state == State::ForSale);
    showPriceTag({{room.price}}, m_priceIcon, m_price);
}

void HouseExpandShopTableItem::onPurchased() const
{
    // Found again by its ids, and the state worked out anew, since the records or the inventory
    // may have changed after show().
    const HouseRoomInfo* room = HouseMgr::instance()->getHouseRoomInfo(m_houseId, m_expandId);
    StageHouse* stage = StageHouse::g_stageHouse;
    if (!room || !stage)
        return;
    // Installed and locked sizes match neither branch, so a tap on them does nothing.
    if (const State state = stateOf(*room); state == State::ForSale)
        stage->presentOnTop(HouseExpandShopBuyUI::createFromUIFile(*room), houseZ::kScreen);
    else if (state == State::Owned)
        stage->showHouseExpandShopChangeUI(room);
}

// --- The strip ---------------------------------------------------------------------------------------------

Ref<HouseExpandShop> HouseExpandShop::createFromUIFile()
{
    const auto shop = readUI<HouseExpandShop>("house_expand_room_scroll");
    if (!shop)
        logAssert("HouseExpandShop loading failed.");
    return shop;
}

void HouseExpandShop::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    // Must exist before refresh() runs, which uses it unchecked.
    m_sizes = make<ItemList<HouseExpandShopTableItem>>(
        m_tableBoxes, ListLayout{.item = "house_expand_room_item",
                                 .direction = ScrollView::Direction::Horizontal,
                                 .centred = true});
}

bool HouseExpandShop::open()
{
    if (!UILayerModal::open())
        return false;
    GemShopMgr::instance()->askForPrices();
    refresh();
    return true;
}

void HouseExpandShop::refresh()
{
    const HouseMgr* rooms = HouseMgr::instance();
    const int house = EnvMgr::instance()->currentHouseId;
    m_sizes->show(static_cast<std::size_t>(rooms->getHouseRoomInfoSize(house)),
                  [rooms, house](HouseExpandShopTableItem& card, int index) {
                      if (const HouseRoomInfo* room = rooms->getHouseRoomInfoByIndex(house, index))
                          card.show(*room);
                  });
}
