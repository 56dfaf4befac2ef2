/*
 * Builds and keeps the rows that the gem shops show: plain gems from the server's data, and one
 * row per package event, tied to it by the event's number. checkPackageItem() passes the package
 * records through checkGemPackage(), which drops a row, lists it, or first asks the server for the
 * player's window. Rows start without a price: askForPrices() sends their product ids to the
 * store, and updateGemShopItemPrice() writes the answers into rows and steps. Prices therefore
 * have to be asked for after the rows are in place.
 */
#include "GemShop/GemShopMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "GemShop/GemPackageEvents.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Net/zunoDefaults.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "engine/Durations.h"

namespace {

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

/// Null unless the row is that of a step-up package that runs.
GemPackageEventStepUp* ladderOf(const GemShopItem& row)
{
    return row.m_isStepUp ? EventMgr::instance()->getValidGemPackageEventStepUp(row.m_packageEventId)
                          : nullptr;
}

} // namespace

GemPackageEvent* GemShopItem::package() const
{
    // Looked up by number at each call, so that copies of a row, as in a purchase or a paid order,
    // hold no pointer into the event records. The cast gives null for an event of another kind.
    return isPackage() ? dynamic_cast<GemPackageEvent*>(EventMgr::instance()->getEventById(m_packageEventId))
                       : nullptr;
}

std::string GemPurchaseInfo::getServiceURL() const
{
    if (!m_item)
        logAssert("Billing Item is nullptr.");
    // Without an item, this falls back to the address for plain gems.
    return m_item && m_item->isPackage() ? zunoDefaults::ZUNOCURL_BILLING_PACKAGE_SERVICE_URL()
                                         : zunoDefaults::ZUNOCURL_BILLING_SERVICE_URL();
}

// --- The rows ----------------------------------------------------------------------------------------------

void GemShopMgr::clearGemInfo()
{
    m_shopItems.clear();
    // Forgotten together with the rows, so that a package whose window is still unknown is asked
    // for again. The noticed ends and the paid orders stay.
    m_askedEvents.clear();
}

void GemShopMgr::insertGemInfo(const Json::Value& item)
{
    // m_packageEventId stays 0, which is what marks the row as plain gems.
    m_shopItems.push_back({.gem_id = json::number(item, "gem_id"),
                           .product_id = json::text(item, "product_id"),
                           .org_gem = json::number(item, "org_gem"),
                           .free_gem = json::number(item, "free_gem"),
                           .paid_gem = json::number(item, "paid_gem"),
                           .order_seq = json::number(item, "order_seq"),
                           .timeline = json::text(item, "timeline"),
                           .bonus_desc = json::text(item, "bonus_desc"),
                           .is_event = json::flag(item, "is_event"),
                           .tag_category = json::text(item, "tag_category")});
    sort();
}

void GemShopMgr::sort()
{
    // Rows of packages have an order_seq of 0 and so come before gems with a positive one. The
    // sort is stable, so rows with equal numbers keep the order in which they were added.
    std::ranges::stable_sort(m_shopItems, {}, &GemShopItem::order_seq);
}

const GemShopItem* GemShopMgr::getGemShopItemFromSlot(int slot) const
{
    if (slot >= 1 && slot <= getSlotCount())
        return &m_shopItems[slot - 1];
    logAssert("GemShopItem slot overflow.");
    return nullptr;
}

const GemShopItem* GemShopMgr::getGemShopItemFromProductId(const std::string& productId) const
{
    const auto row = std::ranges::find(m_shopItems, productId, &GemShopItem::product_id);
    return row == m_shopItems.end() ? nullptr : &*row;
}

// --- Packages ----------------------------------------------------------------------------------------------

bool GemShopMgr::arePackagesWithheld()
{
    return !ApiCaller::getInstance()->getGuestMid().empty() && !EnvMgr::isGuestDdrEnabledPermenently();
}

void GemShopMgr::checkPackageItem()
{
    using enum EventList;
    // list() appends new rows at the end, so one sort after the loop puts them in their place.
    for (const EventList kind : {SHOP_PACKAGE, SHOP_PACKAGE_TARGET_PRODUCT, SHOP_STEP_UP_PACKAGE})
        for (GemPackageEvent* package : EventMgr::instance()->records<GemPackageEvent>(kind))
            checkGemPackage(package);
    sort();
}

void GemShopMgr::checkGemPackage(GemPackageEvent* event)
{
    // Returns before any row is touched: a row that is already listed stays as it is.
    if (arePackagesWithheld() || !event)
        return;
    if (event->isForFishing() && !EnvMgr::instance()->tsuriEnabled)
        return;

    // Target and step-up packages must first take over their present offer, because list() copies
    // the product and the gems from the package's own fields.
    const TargetPackageEventItem* target = nullptr;
    if (auto* offers = dynamic_cast<TargetPackageEvent*>(event))
        target = offers->setInheritanceData();
    else if (auto* ladder = dynamic_cast<GemPackageEventStepUp*>(event))
        ladder->updateCurStepInfo();

    if (!event->isEnable()) {
        // A ticket is on sale from startTime up to, but not including, endPurchaseTime. Outside
        // that time its row is neither added nor removed here.
        std::erase_if(m_shopItems,
                      [=](const GemShopItem& row) { return row.m_packageEventId == event->eventId; });
    } else if (event->isTicket() && (now() < event->startTime || now() >= event->endPurchaseTime)) {
        if (StageInterface* stage = StageInterface::m_instance)
            stage->refreshGemShopUI(false);
    } else if (event->m_needLevel > InventoryMgr::instance()->getLevel()) {
        // The level bars a package from being listed, but does not remove a row. A player of
        // exactly the needed level gets it.
        return;
    } else if (event->m_userStartTime != 0 || event->m_userEndTime != 0) {
        // Two zeros mean that the player's state is not known yet; one time other than 0 is enough
        // to list the package.
        list(*event, target ? target->id : 0);
    } else if (m_askedEvents.insert(event->eventId).second) { // its reply leads here again
        // Asked once per event until clearGemInfo(). Without that memory, a reply that leaves both
        // times at 0 would lead to the same question without end.
        Comm::instance()->userEventGet(event->eventId);
    }
}

void GemShopMgr::list(const GemPackageEvent& package, int targetId)
{
    const GemShopItem row{.product_id = package.m_productId,
                          .free_gem = package.m_freeGem,
                          .paid_gem = package.m_paidGem,
                          .timeline = "item_package",
                          .tag_category = package.m_tagCategory,
                          .m_packageEventId = package.eventId,
                          .m_targetProductId = targetId,
                          .m_isStepUp = dynamic_cast<const GemPackageEventStepUp*>(&package) != nullptr};
    // An event has at most one row. If product and target are unchanged, the row is left alone and
    // keeps the prices that the store has told; a replaced row starts with empty ones.
    const auto listed = std::ranges::find(m_shopItems, package.eventId, &GemShopItem::m_packageEventId);
    if (listed == m_shopItems.end())
        m_shopItems.push_back(row);
    else if (listed->product_id != row.product_id || listed->m_targetProductId != targetId)
        *listed = row; // the next offer has followed without a pause
}

void GemShopMgr::updateStepUpPackage()
{
    // Rows are changed in place, so pointers to them stay good. When all steps are sold out there
    // is no current step, and the row keeps its last price.
    for (GemShopItem& row : m_shopItems) {
        GemPackageEventStepUp* ladder = ladderOf(row);
        if (!ladder)
            continue;
        row.product_id = ladder->m_productId;
        row.free_gem = ladder->m_freeGem;
        row.paid_gem = ladder->m_paidGem;
        if (const GemPackageEventStepUpItem* step = ladder->getCurrentStepInfo()) {
            row.price = step->price;
            row.m_displayPrice = step->m_displayPrice;
        }
    }
}

std::vector<std::string> GemShopMgr::getStepupPackageProductIds() const
{
    // Takes the later steps along with the current one, so that the next price is known as soon as
    // a step has been bought.
    std::vector<std::string> ids;
    for (const GemShopItem& row : m_shopItems)
        if (const GemPackageEventStepUp* ladder = ladderOf(row); ladder && !ladder->isAllSoldOut())
            for (const GemPackageEventStepUpItem& step : ladder->m_steps)
                ids.push_back(step.productId);
    return ids;
}

void GemShopMgr::updatePurchasedPackageEvent(int eventId)
{
    auto* ticket = dynamic_cast<GemPackageEvent*>(EventMgr::instance()->getEventById(eventId));
    if (!ticket || !ticket->isTicket())
        return;
    ticket->m_buyTime = now();
    // Counted from the moment of this call: a ticket with 7 rewards ends 7 days from now. The
    // shop's card divides the same span by kDay to show the days.
    ticket->m_userEndTime = ticket->m_buyTime + std::ssize(ticket->m_rewards) * kDay;
}

bool GemShopMgr::noticesEndOf(const GemPackageEvent& package)
{
    const std::int64_t left = package.m_userEndTime - now();
    // The set remembers event, end and whether the end has passed, so a new window is noticed
    // afresh. With an end of 1000, the call at 999 is false, the first at 1000 true, further ones
    // at 1000 false, the first at 1001 true, and later ones false. If no call falls on 1000, the
    // one after it still reports.
    return left <= 0 && m_noticedEnds.emplace(package.eventId, package.m_userEndTime, left < 0).second;
}

// --- The store's prices ------------------------------------------------------------------------------------

void GemShopMgr::askForPrices() const
{
    std::vector<std::string> ids;
    for (const GemShopItem& row : m_shopItems)
        ids.push_back(row.product_id);
    // Steps that are not current appear in no row, so their ids have to be added separately.
    std::ranges::move(getStepupPackageProductIds(), std::back_inserter(ids));
    ApiCaller::getInstance()->getProducts(ids);
}

void GemShopMgr::updateGemShopItemPrice(const std::string& productId, const std::string& price,
                                        const std::string& priceType, const std::string& displayPrice)
{
    // Goes through all rows without stopping at a match, since a product may stand in a row and in
    // a step alike. The step's copy lets updateStepUpPackage() fill in the price without another
    // question to the store.
    for (GemShopItem& row : m_shopItems) {
        if (row.product_id == productId) {
            row.price = price;
            row.price_type = priceType;
            row.m_displayPrice = displayPrice;
        }
        GemPackageEventStepUp* ladder = ladderOf(row);
        if (!ladder)
            continue;
        for (GemPackageEventStepUpItem& step : ladder->m_steps) {
            if (step.productId != productId)
                continue;
            step.price = price;
            step.m_displayPrice = displayPrice;
        }
    }
}

bool GemShopMgr::getGemShopInfo(const std::string& productId, std::string& price, std::string& priceType,
                                std::string& displayPrice) const
{
    const BillingProductInfo* told = nullptr;
    // The store's answer ends at the first null, so told is either the wanted product or null
    // after the loop.
    for (int i = 0; (told = ApiCaller::getInstance()->getProductInfo(i)) && told->productId != productId;)
        ++i;
    price = told ? told->price : "";
    priceType = told ? told->currency : "";
    displayPrice = told ? told->displayPrice : "";
    return told;
}
