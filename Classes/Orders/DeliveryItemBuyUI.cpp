/*
 * Offers the item that DeliveryMgr holds as the errand boy's find and turns the answer into a
 * purchase, a refusal or a wait. Opening checks the item first and then looks every second whether
 * the offer has run out. Buying and refusing make the same check before they act, so an expired
 * offer is neither bought nor cancelled. Coins are spent through the button; the purchase with
 * gems comes in through itemPurchased.
 */
#include "Orders/DeliveryItemBuyUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/rewardStyle.h"
#include "Toolkit/MsgBox.h"

namespace {

// Any type other than the two named here, even an unknown one, gets the remark for a special sale.
const char* remarkOn(const std::string& priceType)
{
    return priceType == "COMMON_SALE"     ? "DETECTIVE_TEXT_COMMON_SALE"
           : priceType == "UNCOMMON_SALE" ? "DETECTIVE_TEXT_NORMAL"
                                          : "DETECTIVE_TEXT_SPECIAL_SALE";
}

// Looked up afresh at each call and null for an unknown id, so callers have to test it.
const Item* offeredItem()
{
    return DataMgr::instance()->getItem(DeliveryMgr::instance()->m_itemId);
}

} // namespace

Ref<DeliveryItemBuyUI> DeliveryItemBuyUI::createFromUIFile()
{
    auto screen = readUI<DeliveryItemBuyUI>("delivery_item_buy_ui",
                                            ClassTable().add<DeliveryBuyCharacterUI>("OrderCharacterUI"));
    if (!screen)
        logAssert("DeliveryItemBuyUI loading failed.");
    return screen;
}

void DeliveryItemBuyUI::onUILoaded()
{
    onceOpen("ok", [this] { onOkBtn(); });
    onceOpen("no", [this] { onNoBtn(); });
    // Only closes: the offer stays with DeliveryMgr and its time runs on.
    onceOpen("wait", [this] { close(); });
}

bool DeliveryItemBuyUI::open()
{
    const Item* item = offeredItem();
    // Tested before the dialog opens, so a bad offer never leaves an empty dialog on the screen.
    if (!item) {
        logAssert("Invalid Item");
        return false;
    }
    if (!UILayerModal::open())
        return false;
    popUp("open");
    m_leftNpc->play("01_touch");
    m_rightNpc->play("01");
    showOffer(*item);
    schedule("remainTime", every(1), [this](float) { closeIfTimeIsUp(); });
    // The timer first fires after a second, so an offer that has already run out is caught here at
    // once.
    closeIfTimeIsUp();
    return true;
}

void DeliveryItemBuyUI::showOffer(const Item& item)
{
    const DeliveryMgr* service = DeliveryMgr::instance();
    const bool isRaised = DeliveryMgr::rewardUpRate() > 1;
    m_targetIcon->swapPicture(item.iconFile());
    m_targetCount->setString(std::to_string(service->m_itemCount));
    m_price->setString(std::to_string(service->m_itemPrice));
    // While rewards are raised, the text about the raise replaces the remark on the price type.
    m_comment->setString(
        STR::get(isRaised ? "DETECTIVE_TEXT_REWARD_UP_BUY" : remarkOn(service->getPriceTypeStr())));
    rewardStyle::apply(m_targetCount, isRaised);
    rewardStyle::apply(m_symbol, isRaised);
    m_premium->setVisible(service->m_isPremium);
}

bool DeliveryItemBuyUI::closeIfTimeIsUp()
{
    // Closes only if DeliveryMgr has ended the offer; true tells the buttons to do nothing more.
    return DeliveryMgr::instance()->endIfTimeIsUp() && close();
}

void DeliveryItemBuyUI::onOkBtn()
{
    if (closeIfTimeIsUp())
        return;
    const Item* item = offeredItem();
    if (!item)
        return logAssert("Invalid item");
    const DeliveryMgr* service = DeliveryMgr::instance();
    const InventoryMgr* wallet = InventoryMgr::instance();
    const int coins = wallet->getCurrency(CURRENCY_COIN);

    // Room is tested before coins, so a player with a full store is never asked to get coins for
    // goods he can't take.
    if (wallet->isInventoryFull(item, service->m_itemCount)) {
        if (Stage::g_stage)
            Stage::g_stage->closeAllUI();
        // closeAllUI may have closed this dialog as well, so only the local item is used from here
        // on.
        InventoryFullNoticeUI::showOnStage(item->inventoryType);
    } else if (coins >= service->m_itemPrice) {
        buy(false);
    } else if (MsgBox* box = MsgBox::show(STR::get("NOT_ENOUGH_COINS"), MsgBox::OK_CURRENCY_NOTITLE)) {
        // The box is told what is missing and what is there: at a price of 500 with 320 coins, 180
        // and 320.
        box->setCurrency(CURRENCY_COIN, service->m_itemPrice - coins, coins, true);
    }
}

void DeliveryItemBuyUI::onNoBtn()
{
    if (closeIfTimeIsUp())
        return;
    // Gives the offer up for good, unlike the wait button.
    DeliveryMgr::instance()->deliveryItemCancel();
    close();
}

void DeliveryItemBuyUI::buy(bool withGems)
{
    DeliveryMgr::instance()->deliveryItemBuy(withGems);
    close();
}
