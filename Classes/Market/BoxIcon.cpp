/*
 * Draws one slot of a stand and turns taps on it into actions of the owner or a visitor. setSlot()
 * has to come first: the handlers and refresh() only log while the slot is 0. The look follows
 * from the number of slots, the listing and its item, and whose stand it is. A purchase goes from
 * onSale() through mayBuy() and lockItem() to buy(), which runs as the callback of the reservation
 * and changes the local state without waiting for the server's answer.
 */
#include "Market/BoxIcon.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Buildings/SlotExpandPopupUI.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/RoadsideShopUI.h"
#include "Market/dealing.h"
#include "Progress/AchieveMgr.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialMgr.h"
#include "Toolkit/MsgBox.h"

namespace {

constexpr int kWidthOfName = 90;

bool isOwnStand()
{
    return EnvMgr::instance()->isOwnHome();
}

bool isLockedByLevel(const Item& item)
{
    // The level holds back visitors alone; an owner sees his goods as usual whatever level they
    // need.
    return !isOwnStand() && InventoryMgr::instance()->getLevel() < item.unlockLevel;
}

Point middleOf(const Node* node)
{
    return node->toWorld({node->size().width / 2, node->size().height / 2});
}

} // namespace

void BoxIcon::onUILoaded()
{
    // One wrapper for the handlers, so that none of them runs with a slot that isn't set.
    const auto bind = [this](const char* selector, void (BoxIcon::*handler)()) {
        on(selector, [this, handler] { m_slot == 0 ? logAssert("m_slot is 0.") : (this->*handler)(); });
    };
    bind("onEmpty", &BoxIcon::onEmpty);
    bind("onSale", &BoxIcon::onSale);
    bind("onSold", &BoxIcon::onSold);
    bind("onLockedGem", &BoxIcon::onLockedGem);
    m_gemCount->setString(std::to_string(DataMgr::factors().roadShopGemToExpandSlot));
}

// --- What it shows -----------------------------------------------------------------------------------------

void BoxIcon::setSlot(RoadsideShopUI* screen, int slot)
{
    m_screen = screen;
    m_slot = slot;
    setName("slot" + std::to_string(slot));
    refresh();
}

void BoxIcon::refresh()
{
    if (m_slot == 0)
        return logAssert("m_slot is 0.");
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    // Slots count from 1: with a slotCount of 6, box 6 is the last one to use and box 7 offers the
    // next for gems.
    if (m_slot > market->slotCount)
        return showLook("box_locked_gem");
    for (JellButton* button : std::initializer_list<JellButton*>{m_emptyBtn, m_soldBtn, m_lockedGemBtn})
        button->revertScale();

    const RBox* listing = market->find(m_slot);
    const Item* item = listing ? DataMgr::instance()->getItem(listing->itemId) : nullptr;
    if (listing && !item)
        logAssert("item is NULL in BoxIcon::refresh.");
    if (!item) {
        // A listing with an unknown item still takes up its slot, so the owner can't fill it and
        // it looks like an empty box on another's stand.
        const bool canFill = !listing && isOwnStand();
        m_emptyBtn->setEnabled(canFill);
        showLook(canFill ? "box_empty" : "box_other_empty");
    } else if (listing->isSold && isOwnStand()) {
        showBuyer(*listing);
    } else {
        showGoods(*listing, *item);
    }
}

void BoxIcon::showLook(const char* sequence)
{
    Player::of(this)->run(sequence);
}

void BoxIcon::showBuyer(const RBox& listing)
{
    showLook("box_sold");
    PortraitMgr::instance()->show(m_soldPortrait, listing.purchaserImgUrl, listing.purchaserId);
    const Person* known = SocialMgr::instance()->findPerson(listing.purchaserId);
    // The farm name of a person the player knows goes before the nickname that came with the
    // listing.
    make_string::trunc(m_soldName, known ? known->farmName : listing.purchaserNickname, kWidthOfName);
    m_soldPrice->setString(std::to_string(listing.itemPrice));
}

void BoxIcon::showGoods(const RBox& listing, const Item& item)
{
    const std::string greyed = item.code + "_locked_icon.png";
    m_saleCount->setString(make_string::format("x%d", listing.itemCount));
    // Reached on another's stand only, since refresh() sends the owner's sold listings to
    // showBuyer().
    if (listing.isSold) {
        showLook("box_other_sold");
        m_otherSoldIcon->swapPicture(greyed);
    } else if (isLockedByLevel(item)) {
        showLook("box_locked_level");
        m_saleIcon->swapPicture(greyed);
        m_unlockLevel->setString(make_string::format("Lv.%d", item.unlockLevel));
    } else {
        showLook(listing.isAd && isOwnStand() ? "box_sale_ad" : "box_sale");
        m_saleIcon->swapPicture(item.iconFile());
        m_salePrice->setString(std::to_string(listing.itemPrice));
    }
}

// --- The owner ---------------------------------------------------------------------------------------------

void BoxIcon::onEmpty()
{
    if (isOwnStand())
        m_screen->showRoadsideShopRegUI(m_slot);
}

void BoxIcon::onSold()
{
    if (!isOwnStand())
        return;
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    const RBox* listing = market->find(m_slot);
    // The box may show an older state than the market holds. Then it is drawn again and no coins
    // are paid out.
    if (!listing || !listing->isSold) {
        ScreenLog::instance()->log(
            kLogTrace, "%s", listing ? "roadsideshop slot is not sold fault." : "roadsideshop slot fault.");
        return refresh();
    }
    const InventoryMgr* wallet = InventoryMgr::instance();
    Stage::g_stage->showCoinEffect(middleOf(m_soldPortrait), listing->itemPrice, 0, true);
    Comm::instance()->roadshopReward(listing->clientActionId, m_slot);
    PlumvexCaller::MONEY_G_ROADSHOP_ITEM_SELL_REWARD_RoadshopItemSellReward(
        wallet->getLevel(), PlumvexCaller::TAG_COIN, dealing::codeOf(*listing), "", 0, 0, listing->itemPrice,
        wallet->getCurrency(CURRENCY_COIN));
    // Comes after the effect, the request and the record, which all read the listing that find()
    // pointed to.
    market->erase(m_slot);
    refresh();
}

void BoxIcon::onLockedGem()
{
    const int price = DataMgr::factors().roadShopGemToExpandSlot;
    Stage* stage = Stage::g_stage;
    if (!dealing::hasGems(price))
        return stage->openInsufficientDiaUI();
    // While one such popup is open, a second tap brings no other.
    const auto popup = stage->shown<SlotExpandPopupUI>() ? nullptr : SlotExpandPopupUI::createFromUIFile();
    if (!popup)
        return;
    // The popup holds the screen weakly, so a confirmation after the screen has gone does nothing.
    popup->setInfo(payment::currency(CURRENCY_GEM, price), [screen = Weak<RoadsideShopUI>(m_screen)] {
        if (screen)
            screen->expandConfirmed();
    });
    stage->presentOnTop(popup);
}

// --- A visitor ---------------------------------------------------------------------------------------------

void BoxIcon::onSale()
{
    const RBox* listing = RoadsideShopMgr::instance()->find(m_slot);
    if (!listing)
        ScreenLog::instance()->log(kLogTrace, "roadsideshop slot fault.");
    else if (isOwnStand())
        m_screen->showRoadsideShopModUI(m_slot);
    else if (mayBuy(*listing))
        lockItem(*listing);
}

bool BoxIcon::mayBuy(const RBox& listing)
{
    const Item* item = DataMgr::instance()->getItem(listing.itemId);
    if (!item)
        ScreenLog::instance()->log(kLogTrace, "item not found");
    // While the loading sign stands, no further purchase is started.
    if (!item || listing.isSold || isLockedByLevel(*item) || Stage::g_stage->isPacketLoadingVisible())
        return false;
    const InventoryMgr* wallet = InventoryMgr::instance();
    if (const int coins = wallet->getCurrency(CURRENCY_COIN); coins < listing.itemPrice) {
        if (const auto box =
                MsgBox::createWithFormat(STR::get("NOT_ENOUGH_COINS"), MsgBox::OK_CURRENCY_NOTITLE)) {
            // The box is given what is missing and what is there: at a price of 120 with 100
            // coins, 20 and 100.
            box->setCurrency(CURRENCY_COIN, listing.itemPrice - coins, coins, true);
            m_screen->addChild(box);
        }
        return false;
    }
    if (wallet->isInventoryFull(item, listing.itemCount)) {
        // This may take the box itself off the stage, so the next line uses the item from DataMgr
        // and no member.
        Stage::g_stage->closeAllUI();
        InventoryFullNoticeUI::showOnStage(item->inventoryType);
        return false;
    }
    return true;
}

void BoxIcon::lockItem(const RBox& listing)
{
    // By the time the callback runs, the box may be gone or stand for another slot. It then
    // returns false and nothing is bought.
    dealing::reserve(listing, [box = Weak<BoxIcon>(this)](RBox& reserved) {
        return box && box->m_slot == reserved.slot && box->buy(reserved);
    });
}

bool BoxIcon::buy(RBox& listing)
{
    // The payment comes first: if it fails, neither the listing nor the inventory has been
    // touched.
    if (!dealing::spend(PlumvexCaller::MONEY_U_ROADSHOP_ITEM_BUY_RoadshopItemBuy, CURRENCY_COIN,
                        listing.itemPrice, dealing::codeOf(listing)))
        return false;
    listing.isSold = true;
    listing.soldTime = EnvMgr::instance()->serverNow();
    // Needs the listing marked as sold already, or the count would still include it as it was.
    RoadsideShopMgr::instance()->recount();
    // roadshopBuy() looks the slot up again to note goods and price for a refusal, so the listing
    // must still be in the market here.
    Comm::instance()->roadshopBuy(listing.clientActionId, m_slot);
    InventoryMgr::instance()->increaseCount(listing.itemId, listing.itemCount);
    Stage::g_stage->showOutput(middleOf(m_saleIcon), DataMgr::instance()->getItem(listing.itemId),
                               listing.itemCount, 0, 0, false);
    refresh();
    // Purchases at the uncle's farm don't count for the achievement.
    if (!EnvMgr::instance()->isUnclesHome())
        AchieveMgr::instance()->onBuyRoadShop();
    return true;
}
