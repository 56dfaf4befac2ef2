/*
 * Asks about buying a size and about moving into it, with one shared base for the name, the
 * picture and the buttons. The base keeps the ids of the room and looks its record up when needed.
 * A purchase pays, sends the request and enters the size in the inventory without waiting for the
 * reply, then opens the moving-in question. Moving in changes the map first and then tells the
 * server.
 */
#include "House/Shops/HouseExpandShopPopupUI.h"

#include "Comm/Comm.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseBuyObjectUI.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Shops/productLook.h"

#include <algorithm>

namespace {

// Call it only while the house stage exists; the pointer is not checked.
StageHouse& stage()
{
    return *StageHouse::g_stageHouse;
}

// Works on its own copy, so "Large\nroom" becomes "Large room" here while the caller's text keeps
// its break.
std::string inOneLine(std::string text)
{
    std::ranges::replace(text, '\n', ' ');
    return text;
}

} // namespace

// --- What both have in common ------------------------------------------------------------------------------

void HouseExpandShopPopup::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("buy", [this] {
        if (isOpen()) // the button still swings while the popup closes
            onBuy();
    });
    on("cancel", [this] { close(); });
}

void HouseExpandShopPopup::setRoom(const HouseRoomInfo& room)
{
    m_houseId = room.houseId;
    m_expandId = room.expandId;
    m_name->setString(inOneLine(room.getName()));
    m_icon->swapPicture(room.pictureFile());
}

// Can be null once the records no longer hold these ids, so callers must test it.
const HouseRoomInfo* HouseExpandShopPopup::room() const
{
    return HouseMgr::instance()->getHouseRoomInfo(m_houseId, m_expandId);
}

bool HouseExpandShopPopup::open()
{
    player()->run("open");
    return UILayerModal::open();
}

// --- Buying ------------------------------------------------------------------------------------------------

Ref<HouseExpandShopBuyUI> HouseExpandShopBuyUI::createFromUIFile(const HouseRoomInfo& room)
{
    const auto popup = readUI<HouseExpandShopBuyUI>("house_buy_popup_room_expand");
    if (!popup)
        return nullptr;
    popup->setRoom(room);
    // A copy: the checks and the payment go by the price shown, even if the record changes later.
    popup->m_price = {room.price};
    showPriceTag({popup->m_price}, popup->m_priceIcon, popup->m_priceLabel);
    return popup;
}

std::string HouseExpandShopBuyUI::code() const
{
    return std::to_string(m_houseId) + "_" + std::to_string(m_expandId);
}

PriceList HouseExpandShopBuyUI::getInsufficientPrices(bool) const
{
    return payment::missing({m_price});
}

bool HouseExpandShopBuyUI::checkStillOnSale()
{
    return room() && m_price.value > 0 &&
           !HouseInventoryMgr::instance()->existExpandItem(m_houseId, m_expandId);
}

// A sale that has ended just closes the popup. Otherwise an affordable price is paid at once,
// missing gems lead to the stage's own dialog, and any other shortage leads to the offer to fill
// it with gems.
void HouseExpandShopBuyUI::onBuy()
{
    const bool isInGems = payment::hasGem({m_price});
    if (!checkStillOnSale()) {
        close();
    } else if (payment::isAffordable({m_price})) {
        pickHouseExpandShop(isInGems);
    } else if (isInGems) {
        close();
        stage().openInsufficientDiaUI();
    } else if (const auto dialog = HouseBuyObjectUI::createFromUIFile()) {
        dialog->setBuyingInfo(this, this);
        dialog->m_closeCurUI = false; // the shop stays
        stage().presentOnTop(dialog, houseZ::kScreen);
    }
}

void HouseExpandShopBuyUI::objectPurchased(bool paid)
{
    // The offer is made only for prices not in gems. Once gems have filled the gap, the cost
    // request is sent, though onBuy() would have chosen the plain one.
    if (paid)
        pickHouseExpandShop(true);
    else
        close();
}

void HouseExpandShopBuyUI::pickHouseExpandShop(bool useCost)
{
    const HouseRoomInfo* bought = room();
    if (!bought)
        return;
    // Spending is reported per currency, and only for gems and coins.
    payment::payWhatIsHeld({m_price}, [this](CURRENCY_TYPE currency, int amount) {
        if (currency == CURRENCY_GEM || currency == CURRENCY_COIN)
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_ROOM_EXPAND_RoomExpand, currency, amount, code());
    });
    stage().refreshHUD(false);
    if (useCost)
        Comm::instance()->houseExpandBuyCost(m_houseId, m_expandId);
    else
        Comm::instance()->houseExpandBuy(m_houseId, m_expandId);
    // Must come before the two calls below: the cards read ownership from the inventory, and the
    // moving-in popup ignores its button for a size that is not owned.
    HouseInventoryMgr::instance()->addExpandItem(bought);
    stage().refreshExpandShop();
    stage().showHouseExpandShopChangeUI(bought);
    close();
}

// --- Moving in ---------------------------------------------------------------------------------------------

Ref<HouseExpandShopChangeUI> HouseExpandShopChangeUI::createFromUIFile(const HouseRoomInfo& room)
{
    const auto popup = readUI<HouseExpandShopChangeUI>("house_install_popup_room_expand");
    if (!popup)
        return nullptr;
    popup->setRoom(room);
    const HouseRoomInfo* current = HouseInventoryMgr::instance()->getCurrentExpandItem();
    // Warns only of a smaller room: from size 12 to 10 it shows, from 12 to 12 or 14 it does not.
    popup->m_warning->setVisible(current && room.expandSize < current->expandSize);
    return popup;
}

void HouseExpandShopChangeUI::onBuy()
{
    const HouseInventoryMgr* inventory = HouseInventoryMgr::instance();
    if (!inventory->existExpandItem(m_houseId, m_expandId) || inventory->getCurrentExpandItem() == room())
        return;
    // The server hears of the move only if the map could be changed; the popup closes either way.
    if (stage().mapExpand(m_expandId))
        Comm::instance()->houseExpandChange(m_houseId, m_expandId);
    close();
}
