/*
 * Sells for gems what another screen or building lacks, then lets it carry on. Filling stores the
 * requester, the missing prices and their cost in gems. onBuy() checks that the requester still
 * wants them, that the gems suffice and, where one is asked for, that a lock is granted. doBuy()
 * then credits the goods, takes the gems and calls the requester back in the way the mode names.
 * m_prices decides both what is shown and what is credited, and the requester is held by reference
 * until onExit().
 */
#include "GemShop/BuyItemUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Data/Item.h"
#include "EventBuilding/EventBuilding.h"
#include "Events/eventEnd.h"
#include "Growing/FruitTree.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Orders/MassOrderUI.h"
#include "Platform/StatisticsMgr.h"
#include "engine/Touch.h"

#include <algorithm>
#include <map>

namespace {

using Caller = PlumvexCaller;

/// Gems are among them so that their lack is noticed.
constexpr int kKnownCurrencies[] = {CURRENCY_GEM,
                                    CURRENCY_COIN,
                                    CURRENCY_BLUE_MARBLE,
                                    CURRENCY_FRIENDSHIP_POINT,
                                    CURRENCY_GACHA_RESIDENT_TICKET,
                                    CURRENCY_DAILY_MISSION_POINT};

// A shortfall without any of these currencies leaves the dialog's message as it is.
const std::map<int, const char*> kMessages = {
    {CURRENCY_COIN, "BUY_COIN_UI_MESSAGE"},
    {CURRENCY_DAILY_MISSION_POINT, "BUY_MISSION_POINT_UI_MESSAGE"},
};

// addShortfall() reports only these when it credits them; gacha resident tickets, for one, go in
// without such a report.
const std::map<CURRENCY_TYPE, Caller::MONEY_TAG> kReportedCurrencies = {
    {CURRENCY_COIN, Caller::TAG_COIN},
    {CURRENCY_BLUE_MARBLE, Caller::TAG_BLUE_MARBLE},
    {CURRENCY_FRIENDSHIP_POINT, Caller::TAG_FRIENDSHIP_POINT},
};

// reportGemUse() compares the text of each with the requester's purchase type. A type that matches
// none of them goes unreported.
constexpr Caller::MoneyReason kPurchaseReasons[] = {
    Caller::MONEY_U_PURCHASE_ITEM_FAX_ORDER_PurchaseItemFaxOrder,
    Caller::MONEY_U_PURCHASE_ITEM_TRAIN_ORDER_PurchaseItemTrainOrder,
    Caller::MONEY_U_PURCHASE_ITEM_NPC_ORDER_PurchaseItemNpcOrder,
    Caller::MONEY_U_PURCHASE_ITEM_FISHER_PurchaseItemFisher,
    Caller::MONEY_U_ROULETTE_PLAY_RoulettePlay,
};

// Items pass, since their ids are no currency types.
bool isUnknownCurrency(const Price& price)
{
    return price.kind == Price::Currency && std::ranges::count(kKnownCurrencies, price.id) == 0;
}

std::string itemCodes(const PriceList& prices)
{
    std::string codes;
    StatisticsMgr::getPriceItemCode(prices, &codes);
    return codes;
}

} // namespace

Ref<BuyItemUI> BuyItemUI::createFromUIFile()
{
    return readUI<BuyItemUI>("buy_item_ui");
}

void BuyItemUI::onExit()
{
    ShortfallUI::onExit();
    // The requester may be the screen that this one stands on; they would hold each other for ever.
    m_target = nullptr;
    m_heldTarget = nullptr;
}

// --- Filling -----------------------------------------------------------------------------------------------

void BuyItemUI::setBuyingInfoAsMake(MakeItemInterface* target, Item* item, int extraPercent)
{
    // Each ingredient that falls short becomes one price and so takes one slot of the dialog.
    PriceList missing;
    for (const auto& [itemId, count] : item->getInsufficientIngredients(extraPercent))
        missing.push_back(payment::items(itemId, count));
    if (item->ingredients.empty() && item->useTime > 0) // a tool is not made but used up
        missing = payment::missing({payment::items(item->id, 1)});
    // An empty list would offer nothing, and more prices than slots could not be shown. Nothing
    // has been stored by then, so the dialog stays unfilled.
    if (missing.empty() || missing.size() > kMostSlots)
        return logAssert("Not supported item count.");
    // Kept for makeItem() and for the report, as the price list names only what is missing and not
    // the product.
    m_makingItem = item;
    setBuyingInfo(MAKE_ITEM, target, missing);
}

void BuyItemUI::setBuyingInfo(MODE mode, MakeItemInterface* target, const PriceList& missing)
{
    m_mode = mode;
    m_target = target;
    // The plain pointer is for the calls, the reference keeps the requester alive meanwhile. One
    // that is not reference-counted is logged but still used.
    m_heldTarget = dynamic_cast<RefCounted*>(target);
    if (!m_heldTarget)
        logAssert("The target is not reference-counted.");
    // The prices go first, because the two calls below read them from the member.
    m_prices = missing;
    chooseMessage();
    setNecessaryGem();
}

void BuyItemUI::chooseMessage()
{
    // The first price with a text wins: coins listed before mission points give the coin message.
    for (const Price& price : m_prices)
        if (price.kind == Price::Currency && kMessages.contains(price.id))
            return m_message->setString(STR::get(kMessages.at(price.id)));
}

void BuyItemUI::setNecessaryGem()
{
    // One unknown currency empties the whole list, so that nothing of it is shown or credited.
    if (std::ranges::any_of(m_prices, isUnknownCurrency)) {
        logError("Unknown currency_type.");
        m_prices.clear();
    }
    showShortfall(m_prices, payment::gemsFor(m_prices));
}

// --- Buying ------------------------------------------------------------------------------------------------

void BuyItemUI::onBuy()
{
    // The cheap checks come first; a lock is asked for only when the purchase could go through at
    // once.
    if (!isStillWanted()) {
        close();
        return tellEventIsOver();
    }
    if (!hasEnoughGems()) {
        // A requester that is a screen closes along with the dialog. It is looked up before the
        // dialog closes, for onExit() clears m_target.
        if (auto* screen = dynamic_cast<UILayer*>(m_target))
            screen->run(call([screen] { screen->close(); }));
        return closeForLackOfGems();
    }
    // Without a lock the purchase is done at once. With one, the answer comes later and the gems
    // may have gone by then, so they are counted again. A refusal closes the dialog with nothing
    // taken or credited.
    if (!requestLock())
        return doBuy();
    GlobalLock::await(this, [this](bool granted) {
        if (granted && hasEnoughGems())
            doBuy();
        else
            close();
    });
}

bool BuyItemUI::isStillWanted() const
{
    // Only the building of an event can turn the purchase down here; for other requesters the cast
    // gives null and the answer is yes.
    const auto* building = dynamic_cast<const EventBuilding*>(m_target);
    return !building || building->isAtWork();
}

bool BuyItemUI::requestLock() const
{
    // The mode is tested first, so that no lock is taken for another kind of request. A train
    // never reaches the test for a tree below.
    if (auto* train = dynamic_cast<MassOrderUI*>(m_target))
        return m_mode == PURCHASE_ITEM && train->lockPurchaseBox();
    const auto* tree = dynamic_cast<FruitTree*>(m_target);
    return m_mode == DELETE_OBJECT && tree && tree->isOpenToFriends() &&
           Comm::instance()->objectTreeLock(tree->clientActionId());
}

// The order matters: the goods must be in the stores before the requester is called, as it then
// acts with what it finds there. If that call closes the dialog, onExit() drops m_heldTarget, and
// only the local reference still keeps the requester alive until its method has returned. Without
// a requester the goods are still credited and paid for, but nothing is reported as gem use or
// resumed.
void BuyItemUI::doBuy()
{
    const Ref<RefCounted> held = m_heldTarget; // what it does next may close this dialog
    addShortfall();
    if (m_target)
        reportGemUse();
    spendGems();
    if (m_target)
        resumeRequester();
    close();
}

void BuyItemUI::addShortfall() const
{
    InventoryMgr* wallet = InventoryMgr::instance();
    for (const Price& price : m_prices) {
        if (price.kind == Price::Item) {
            ScreenLog::instance()->trace("BuyItemUI mode:%d ITEM_ID : %d, COUNT : %d", m_mode, price.id,
                                         price.value);
            payment::credit(price);
            continue;
        }
        const auto currency = static_cast<CURRENCY_TYPE>(price.id);
        ScreenLog::instance()->trace("BuyItemUI mode:%d CURRENCY_TYPE : %d, VALUE : %d", m_mode, currency,
                                     price.value);
        if (currency == CURRENCY_GEM) {
            logAssert("GEM could not be buying price.");
            continue;
        }
        // The report precedes the credit, so the balance it carries is still the one before it.
        // The amount is negated: a lack of 300 coins is sent as -300.
        if (kReportedCurrencies.contains(currency))
            Caller::MONEY_U_ITEM_MAKE_COST_ItemMakeCost(wallet->getLevel(), kReportedCurrencies.at(currency),
                                                        itemCodes(m_prices), "", 0, 0, -price.value,
                                                        wallet->getCurrency(currency));
        if (currency != CURRENCY_DAILY_MISSION_POINT) // the roulette takes only those that the player had
            payment::credit(price);
    }
}

void BuyItemUI::reportGemUse() const
{
    const auto report = [this](Caller::MoneyReason reason, const std::string& codes) {
        StatisticsMgr::reportUse(reason, CURRENCY_GEM, necessaryGem(), codes);
    };
    // Making names the product; deleting and purchasing name what was missing. The product is null
    // if this mode was set through setBuyingInfo() directly.
    if (m_mode == MAKE_ITEM) {
        report(Caller::MONEY_U_ITEM_MAKE_COST_ItemMakeCost, m_makingItem ? m_makingItem->code : "");
    } else if (m_mode == DELETE_OBJECT) {
        report(Caller::MONEY_U_OBJECT_DELETE_ObjectDelete, itemCodes(m_prices));
    } else if (std::string type; m_mode == PURCHASE_ITEM && StatisticsMgr::getPurchaseType(m_target, &type)) {
        for (const Caller::MoneyReason& reason : kPurchaseReasons)
            if (type == reason.text)
                report(reason, itemCodes(m_prices));
    }
}

void BuyItemUI::resumeRequester()
{
    // The pointer is not tested here; doBuy() has done so.
    switch (m_mode) {
    case MAKE_ITEM:
        m_target->makeItem(m_makingItem, true, false);
        break;
    case DELETE_OBJECT:
        m_target->deleteObject(true);
        break;
    case PURCHASE_ITEM:
        m_target->itemPurchased();
        break;
    default:
        logError("Unknown BuyItemUI mode in doBuy.");
    }
}

// --- The balloon -------------------------------------------------------------------------------------------

bool BuyItemUI::pbTouchBegan(Touch* touch)
{
    // setBuyingInfo() takes lists of any length, so the count is capped at the slots there are. An
    // icon and its price share the index.
    for (std::size_t slot = 0; slot < std::min<std::size_t>(m_prices.size(), kMostSlots); ++slot)
        if (ItemInfo::showIfTouched(this, m_icons[slot], m_prices[slot].id, touch->location()))
            break;
    return true;
}

bool BuyItemUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(this);
    return true;
}

void BuyItemUI::onTouchLost()
{
    ItemInfo::hide(this);
}

void BuyItemUI::onLeaving()
{
    StageInterface::m_instance->refreshHUD(false);
}
