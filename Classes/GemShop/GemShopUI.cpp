/*
 * Shows the gem shop as a horizontal list of cards, one per row of GemShopMgr, and opens the
 * dialog that leads to a purchase. Opening the screen asks the server for the gems behind a
 * loading look; refreshPrices() ends that look once the store's answer holds products, and
 * refresh() then reloads the list. While the screen is open, timers follow the starts and ends of
 * the shop's events, and the card of a package counts down its own window. Cards and dialogs work
 * on copies of a row, because the rows may be rebuilt at any time.
 */
#include "GemShop/GemShopUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/CommReply.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/GemPackageBuyUI.h"
#include "GemShop/GemPackageEvents.h"
#include "GemShop/purchase.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Durations.h"

#include <climits>

namespace {

constexpr const char* kRowFile = "gem_shop_item";
constexpr const char* kPlainLook = "item_1";
constexpr const char* kBoughtLook = "item_bought";
constexpr const char* kTicker = "updatePackageTime";
constexpr float kRowGap = 5;
// Seconds from the request for the gems until the session is restarted. The repeated questions for
// prices fall within the same span.
constexpr float kPatience = 30;
constexpr int kMostRetries = 3;
// Shared by addDialog(), which puts the dialog up, and GemShopUI::refresh(), which takes it down
// by this number.
constexpr int kDialogTag = 10002;

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

bool hasBonus()
{
    return EventMgr::instance()->getValidGemShopEvent();
}

bool isSoldOut(const GemPackageEvent* package)
{
    // The cast gives null for a null package and for one without steps, and both count as not sold
    // out.
    const auto* ladder = dynamic_cast<const GemPackageEventStepUp*>(package);
    return ladder && ladder->isAllSoldOut();
}

/// Its card stays, but offers nothing more.
bool isBought(const GemPackageEvent* package)
{
    return isSoldOut(package) || (package && package->isTicket() && package->m_buyTime > 0);
}

/// What the open dialog is about.
struct Offered
{
    // The row as it was when the dialog opened, which refresh() compares with the present rows.
    GemShopItem item;
};

/// The shop takes it down when the offer changes.
void addDialog(Node* dialog, const GemShopItem& item)
{
    StageInterface* stage = StageInterface::m_instance;
    stage->farmState<Offered>().item = item;
    stage->addChild(dialog, stage->dialogZ(), kDialogTag);
}

template <class Dialog>
void offer(const GemShopItem& item)
{
    const auto dialog = Dialog::createFromUIFile();
    if (!dialog)
        return;
    addDialog(dialog, item);
    // The callback has its own copy of the item and can run long after the click. The pointer is
    // to the caller's copy and is good only until onPurchased() returns.
    dialog->setInfo(&item, [item] { purchase::start(item); });
    dialog->open();
}

void offerGems(const GemShopItem& item)
{
    const auto box =
        MsgBox::createWithFormat(fillText(STR::get("BUY_GEM"), {item.gems()}), MsgBox::OK_CANCEL);
    if (!box)
        return;
    // Held by value, since the card may show another row by the time the player agrees.
    box->setSelector([item] { purchase::start(item); });
    addDialog(box, item);
}

} // namespace

// --- One offer ---------------------------------------------------------------------------------------------

void GemShopTableItem::onUILoaded()
{
    on("onPurchased", [this] { onPurchased(); });
}

void GemShopTableItem::setSlot(int slot)
{
    m_slot = slot;
    refresh();
}

void GemShopTableItem::refresh()
{
    // A card is used again for other rows. The ticker of the former one must stop before m_item is
    // emptied, because updatePackageTime() reads m_item without a check.
    unschedule(kTicker);
    m_item.reset();
    if (m_slot < 1)
        return logAssert("Invalid m_slot.");
    // The list may scroll between a change of the rows and its reload.
    const bool isListed = m_slot <= GemShopMgr::instance()->getSlotCount();
    setVisible(isListed);
    if (!isListed)
        return logError("GemShopItem not found.");

    // Copied, since a pointer into the list holds only until the list changes. A card without a
    // listed row keeps m_item empty, and a click on it does nothing.
    const GemShopItem& item = m_item.emplace(*GemShopMgr::instance()->getGemShopItemFromSlot(m_slot));
    const bool isDone = isBought(item.package());
    Player* looks = Player::of(this);
    // A bought card has its own look; otherwise the row's sequence is used if the UI file has it,
    // and the plain look if not.
    looks->run(isDone ? kBoughtLook : looks->has(item.timeline) ? item.timeline : kPlainLook);
    setName(item.product_id);
    m_price->setString(isDone ? STR::get("PURCHASED") : item.m_displayPrice);
    m_tagHot->setVisible(item.tag_category == "HOT");
    m_tagNew->setVisible(item.tag_category == "NEW");
    m_tagEvent->setVisible(item.tag_category == "EVENT");
    // The sum can exceed an int: 2,000,000,000 free and 1,000,000,000 paid gems are shown as
    // 2,147,483,647 instead of wrapping to a negative number.
    m_gemCount->setString(
        make_string::formatNumber(static_cast<int>(std::min<std::int64_t>(item.gems(), INT_MAX))));
    m_orgGemCount->setString(make_string::formatNumber(item.org_gem));
    // The former amount is shown only beside a larger one: 100 appears next to 120, but not next
    // to 100, and neither does 0.
    m_orgGemCount->setVisible(item.org_gem > 0 && item.org_gem < item.gems());
    m_bonusDesc->setString(item.bonus_desc);
    m_showProduct->setString(STR::get("SHOW_DETAIL"));
    // Sets the state for plain gems and packages first; showPackage() may hide the time again, so
    // it has to come after this.
    showTimeLeft(item.isPackage());
    if (const GemPackageEvent* package = item.package())
        showPackage(*package);
}

void GemShopTableItem::showPackage(const GemPackageEvent& package)
{
    // Called once directly, or the card would show the time of its former row until the first
    // tick.
    updatePackageTime();
    schedule(kTicker, every(1), [this](float) { updatePackageTime(); });
    if (!package.isTicket() && package.m_iconImg.empty()) {
        m_image->clearPicture(); // the pedlar's offer has gone into its pause, and its row is about to go
    } else if (!package.isTicket()) {
        m_image->swapPicture(package.m_iconImg);
    } else if (package.m_buyTime < 1) {
        m_image->swapPicture("gem_shop_icon_ticket_001.png");
    } else {
        m_image->swapPicture("gem_shop_icon_ticket_001_on.png");
        // Reverses the sum in updatePurchasedPackageEvent(): a ticket with 7 rewards gives 7 days.
        // These take the place of the countdown, whose ticker still runs and notices the end.
        const std::int64_t days = (package.m_userEndTime - package.m_buyTime) / kDay;
        m_showProduct->setString(fillText(STR::get("VALIDITY_DATE"), {days}));
        showTimeLeft(false);
    }
    // Stands last so that it overrides the texts set before; the picture of the package stays.
    if (isSoldOut(&package)) {
        m_showProduct->setString(STR::get("SOLD_OUT_ROAD_SHOP"));
        showTimeLeft(false);
    }
}

void GemShopTableItem::showTimeLeft(bool shown)
{
    m_remainTime->setVisible(shown);
    m_remainTimeBg->setVisible(shown);
}

void GemShopTableItem::updatePackageTime()
{
    const GemPackageEvent* package = m_item->package();
    if (!package)
        return;
    // After the end the time stays at 0 rather than going negative, and a very distant end is cut
    // to what fits an int.
    const std::int64_t left = std::clamp<std::int64_t>(package->m_userEndTime - now(), 0, INT_MAX);
    m_remainTime->setString(TimeUtil::toString(static_cast<int>(left)));
    if (!GemShopMgr::instance()->noticesEndOf(*package))
        return;
    // Not from here: the list may be filling this very row.
    StageInterface* stage = StageInterface::m_instance;
    // Runs as an action of the stage and holds no pointer to this card, which may be gone or show
    // another row by then.
    stage->run(call([stage] { stage->refreshGemShopUI(true); }));
}

void GemShopTableItem::onPurchased()
{
    // An empty price means that the store has not answered for this row yet, so there is nothing
    // to buy.
    if (!m_item || m_item->price.empty())
        return;
    // A copy, so that the offer stays the same even if this card is refreshed while the click is
    // handled.
    const GemShopItem item = *m_item;
    const GemPackageEvent* package = item.package();
    // The bonus may have ended while the card was on screen, so it is checked again at the click.
    // Sold-out steps open nothing, but a bought ticket still opens its dialog. The general dialog
    // has to come last, as it takes whatever the cases before it have left.
    if (item.is_event && !hasBonus())
        StageInterface::m_instance->msgAndRestart(STR::get("SERVER_UPGRADE"), "NOT FOUND GemShop EventInfo");
    else if (!item.isPackage())
        offerGems(item);
    else if (isSoldOut(package))
        return;
    else if (item.m_isStepUp)
        offer<GemPackageBuyUIStepUp>(item);
    else if (package && package->isTicket())
        offer<EverydayDiaTicketBuyUI>(item);
    else
        offer<GemPackageBuyUI>(item);
}

// --- The list ----------------------------------------------------------------------------------------------

void GemShopTable::onUILoaded()
{
    // Loaded only to measure its width. If that fails, m_view stays null, and reload() and the
    // scrolling methods do nothing.
    const auto row = readUI<GemShopTableItem>(kRowFile);
    if (!row)
        return logError("Failed to load GemShopTableItem.");
    m_rowWidth = row->size().width + kRowGap;
    m_view =
        make<ItemList<GemShopTableItem>>(this, ListLayout{.item = kRowFile,
                                                          .rowLength = [this](int) { return m_rowWidth; },
                                                          .direction = ScrollView::Direction::Horizontal});
}

void GemShopTable::reload()
{
    if (!m_view)
        return;
    // The list counts from 0 and slots from 1, so index 0 shows slot 1.
    m_view->show(GemShopMgr::instance()->getSlotCount(),
                 [](GemShopTableItem& row, int index) { row.setSlot(index + 1); });
    adjustAlign();
}

void GemShopTable::adjustAlign()
{
    // Centres a list that is narrower than the table and turns off its scrolling. In a table 1000
    // wide, three rows of 205 leave 385, so the list starts at 192.5; five rows need 1025, so it
    // starts at 0 and can be scrolled. It needs m_view, which reload() has checked.
    const float spare = size().width - m_rowWidth * static_cast<float>(m_view->count());
    m_view->setPosition({std::max(spare, 0.f) / 2, 0});
    if (spare > 0)
        m_view->disableTouch();
    else
        m_view->enableTouch();
}

void GemShopTable::offsetToEnd()
{
    if (m_view)
        m_view->scrollTo(m_view->count() - 1);
}

void GemShopTable::setCellPositionToFirst(int index)
{
    if (m_view)
        m_view->scrollTo(index);
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<GemShopUI> GemShopUI::createFromUIFile()
{
    // The class table makes the node that the UI file calls GemShopTable an object of that class.
    auto screen = readUI<GemShopUI>("gem_shop_scroll", ClassTable().add<GemShopTable>("GemShopTable"));
    if (!screen)
        logAssert("GemShopUI loading failed.");
    return screen;
}

void GemShopUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onLoading", [] {});
    on("law{n}", [](int) {});
    NodeUtil::coverScreen(m_loading);
}

bool GemShopUI::open()
{
    // If the layer does not open, no request is sent and no timer is set.
    if (!UILayerModal::open())
        return false;
    m_gem->setString(make_string::formatNumber(InventoryMgr::instance()->getCurrency(CURRENCY_GEM)));
    refreshGemInfo();
    followEvents();
    return true;
}

void GemShopUI::followEvents()
{
    using enum EventList;
    // Changes that lie in the past get no timer. A change of the bonus loads the gems anew from
    // the server; one of a package only checks the rows and asks for prices.
    for (const EventList kind :
         {SHOP_GEM_BONUS, SHOP_PACKAGE, SHOP_PACKAGE_TARGET_PRODUCT, SHOP_STEP_UP_PACKAGE})
        for (const EventInfo* event : EventMgr::instance()->records(kind))
            for (const std::int64_t change : {event->startTime, event->endTime})
                if (change > now())
                    addTimer(change, kind == SHOP_GEM_BONUS);
}

void GemShopUI::addTimer(std::int64_t at, bool changesGems)
{
    // The size of the list makes the names differ: open0, open1 and so on. They are kept because
    // removeTimers() finds the timers by name. The flag adds its one second as a number: for a
    // change 60 seconds away, a package's timer waits 60 seconds and that of the bonus 61.
    const std::string& name = m_timerNames.emplace_back("open" + std::to_string(m_timerNames.size()));
    // A second later, the server sells the other gems, too.
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(at - now() + changesGems),
        [=, this] { changesGems ? refreshGemInfo() : refreshByEvent(); }, name);
}

void GemShopUI::removeTimers()
{
    // The list is emptied as it is taken, so a second call finds nothing to remove.
    for (const std::string& name : std::exchange(m_timerNames, {}))
        SimpleTimer::instance()->removeTimer(name);
}

bool GemShopUI::close()
{
    // The flag is cleared as it is read, so closing again does not repeat the refresh. Without a
    // farm stage it is not even read and stays set.
    if (Stage::g_stage && std::exchange(m_refreshTargetOnClose, false))
        Stage::g_stage->refreshTargetPackageEvent();
    // The timers' callbacks use this screen, so they must not outlast it.
    removeTimers();
    return UILayerModal::close();
}

void GemShopUI::onLeaving()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshBanner();
}

void GemShopUI::refreshGemInfo()
{
    ScreenLog::instance()->trace("GemShopUI loading start");
    player()->run(hasBonus() ? "bonus_loading" : "loading");
    Comm::instance()->gemshopGet();
    const auto giveUp = [] { restartSession("GemShopUI request failure.", "GemShopUI request failure."); };
    // Restarts the session if nothing stops it within the time; refreshPrices() does so through
    // stopActions() once products have arrived.
    run(sequence({delay(kPatience), call(giveUp)}));
}

void GemShopUI::refreshByEvent()
{
    // The rows come first, so that the products of newly listed packages are among those asked
    // for.
    GemShopMgr::instance()->checkPackageItem();
    GemShopMgr::instance()->askForPrices();
}

void GemShopUI::refreshPrices()
{
    int count = 0;
    for (; const BillingProductInfo* told = ApiCaller::getInstance()->getProductInfo(count); ++count)
        ScreenLog::instance()->trace("BILLING_STEP_1 price from store %s : %s", told->productId.c_str(),
                                     told->price.c_str());
    // One product is enough to count as an answer. The cards are filled before the loading look
    // ends, so the player does not see old ones.
    if (count > 0) {
        m_priceRetry = 0;
        refresh();
        ScreenLog::instance()->trace("GemShopUI loading end");
        stopActions();
        player()->run(hasBonus() ? "bonus" : "normal");
        ScreenLog::instance()->trace("refreshPrices end");
    } else if (m_priceRetry < kMostRetries) {
        // An empty answer is followed by up to three more questions; the fourth empty answer in a
        // row shows the message and closes the shop. An answer with products sets the count back
        // to 0.
        ++m_priceRetry;
        GemShopMgr::instance()->askForPrices();
    } else {
        MsgBox::show(STR::get("LOGIN_FAILED"));
        close();
    }
}

void GemShopUI::refresh()
{
    m_table->reload();
    // Not the next step of the count: the HUD takes those, and the shop would be left with the first.
    m_gem->setString(make_string::formatNumber(InventoryMgr::instance()->getCurrency(CURRENCY_GEM)));
    if (StageInterface* stage = StageInterface::m_instance) {
        stage->refreshHUD(true);
        // The comparison takes in all fields of the row, so a new price or the next offer of a
        // package removes the dialog just as a vanished row does. The player thus cannot agree to
        // terms that have changed.
        if (!std::ranges::count(GemShopMgr::instance()->m_shopItems, stage->farmState<Offered>().item))
            stage->removeChildByTag(kDialogTag);
    }
    // The buttons for the legal texts are shown in the Japanese locale alone.
    for (ImageButton* law : m_laws)
        law->setVisible(STR::g_locale == "ja");
}
