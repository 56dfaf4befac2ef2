/*
 * Takes one purchase at a time through a chain of answers. They share the single record behind
 * underWay: start fills it, giveUp and complete empty it, and announce goes no further once it is
 * empty. Paid orders are kept apart in m_paidOrders under their order id, from confirm until
 * onConfirmed takes them out, so they survive when the record is emptied. An order found there is
 * credited on the spot; for any other the server is asked what it has brought.
 */
#include "GemShop/purchase.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "GemShop/GemPackageEvents.h"
#include "GemShop/GemShopMgr.h"
#include "GemShop/GemShopUI.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/KoravelManager.h"
#include "Platform/PlumvexCaller.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Progress/TsuriHUD.h"

namespace purchase {
namespace {

GemPurchaseInfo& underWay()
{
    return GemShopMgr::instance()->m_purchaseInfo;
}

void stopWaiting()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->hidePacketLoading();
}

/// Such an overlay goes by itself when the reply is lost.
void waitForServer()
{
    // An overlay that waitForPlatform holds would stay, so it is taken off before the one for the
    // server goes up.
    stopWaiting();
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
}

void waitForPlatform()
{
    // This overlay stays until stopWaiting takes it off, so each way on from the platform has to
    // lead to waitForServer or to an end of the purchase.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->holdPacketLoading();
}

void announce(bool mayPay)
{
    if (!mayPay)
        return fail();
    if (!underWay().m_pending || !underWay().m_item) // a farm has been loaded meanwhile
        return giveUp();
    waitForServer();
    if (underWay().m_item->isPackage())
        Comm::instance()->billingPurchasePackage();
    else
        Comm::instance()->billingPurchase();
}

// --- What was bought ---------------------------------------------------------------------------------------

/// For an order of which only the server knows what it has brought.
void fetchWhatWasBought()
{
    // The amounts come from the server and nothing is added here, so gems that the wallet holds
    // already are not counted twice.
    Comm::instance()->getUserCurrency();
    Comm::instance()->userEventAllGet();
    if (Stage::g_stage)
        Stage::g_stage->showMailNew(true);
}

void completeUnknown()
{
    stopWaiting();
    fetchWhatWasBought();
    MsgBox::show(STR::get("BUY_ARRIVED"));
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshGemShopUI(false);
}

void refreshTargetOffer()
{
    if (Stage::g_stage)
        Stage::g_stage->refreshTargetPackageEvent();
}

void thank(const GemShopItem& item, const GemPackageEvent* package)
{
    if (!item.isPackage())
        return void(MsgBox::show(fillText(STR::get("BUY_GEM_COMPLETE"), {item.gems()})));

    MsgBox::Answer ok;
    // The offer is renewed only after the player has seen the thanks: a visible gem shop is left a
    // flag for its closing, and otherwise the OK of the message does it.
    if (dynamic_cast<const TargetPackageEvent*>(package) && Stage::g_stage) {
        if (auto* shop = Stage::g_stage->shown<GemShopUI>(); shop && shop->isVisible())
            shop->m_refreshTargetOnClose = true;
        else
            ok = refreshTargetOffer;
    }
    // The order matters: a ticket that is also for fishing gets the thanks for a ticket.
    const char* thanks = package && package->isTicket()       ? "BUY_DIA_TICKET_COMPLETE"
                         : package && package->isForFishing() ? "BUY_PACKAGE_TSURI"
                                                              : "BUY_PACKAGE";
    MsgBox::show(STR::get(thanks), MsgBox::OK, ok);
}

/// The rest of them have become the rewards of the package.
int paidGemsOf(const GemShopItem& item, const GemPackageEvent* package)
{
    // With 100 paid gems and rewards that use 30 and 20, 50 are left to credit. A negative use_gem
    // counts as 0, so that it cannot raise the sum.
    std::int64_t paid = item.paid_gem;
    if (package)
        for (const PackageReward& reward : package->m_rewards)
            paid -= std::max(reward.use_gem, 0);
    if (paid < 0)
        logAssert("paidGem is under 0 in package event.");
    // Rewards that use more than was paid give 0, so a purchase never takes gems out of the
    // wallet.
    return static_cast<int>(std::max<std::int64_t>(paid, 0));
}

void credit(const GemShopItem& item, const GemPackageEvent* package)
{
    // Without its event the rewards of a package are unknown, and paidGemsOf would count their
    // gems as paid ones. The server is asked instead.
    if (item.isPackage() && !package) {
        logAssert("package event info is not found.");
        return fetchWhatWasBought();
    }
    InventoryMgr* wallet = InventoryMgr::instance();
    const int free = std::max(item.free_gem, 0);
    const int paid = paidGemsOf(item, package);
    wallet->addCurrency(CURRENCY_GEM, free, paid);
    PlumvexCaller::MONEY_G_BUY_AT_SHOP_BuyCashInShop(wallet->getLevel(), PlumvexCaller::TAG_GEM,
                                                     item.product_id, "", paid, wallet->getPaidGem(), free,
                                                     wallet->getFreeGem());
}

void countAsBought(GemPackageEvent& package, StageInterface& stage)
{
    auto* offers = dynamic_cast<TargetPackageEvent*>(&package);
    auto* ladder = dynamic_cast<GemPackageEventStepUp*>(&package);
    // Counted before the limit is looked at below: with a limit of 3, the third purchase is the
    // one that refreshes the shop.
    ++package.m_boughtCount;
    if (offers)
        offers->m_targetStartTime = 0;
    if (ladder) {
        ladder->purchasedComplete();
        GemShopMgr::instance()->updateStepUpPackage();
    }
    GemShopMgr::instance()->updatePurchasedPackageEvent(package.eventId);
    if (offers || ladder || package.m_boughtCount >= package.m_limit) {
        // First the packages on sale, then the prices, so that the prices are shown for the new
        // rows.
        stage.refreshGemShopUI(true);
        stage.refreshGemShopUI(false);
    }
    if (Stage::g_stage)
        Stage::g_stage->showMailNew(true);
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD; hud && package.isForFishing())
        hud->showMailNew(true);
}

/// As it was when the player agreed to it: the rows may be others by now.
std::optional<GemShopItem> itemOf(const std::string& productId)
{
    // The copy counts only for the same product; otherwise the present row of the shop serves.
    // With neither, complete takes the order for an unknown one.
    if (const auto& agreed = underWay().m_item; agreed && agreed->product_id == productId)
        return agreed;
    const GemShopItem* row = GemShopMgr::instance()->getGemShopItemFromProductId(productId);
    return row ? std::optional(*row) : std::nullopt;
}

} // namespace

void start(const GemShopItem& item)
{
    // Its window may have outlasted the offer.
    if (const GemPackageEvent* package = item.package();
        item.isPackage() && !(package && package->isEnable()))
        return tellEventIsOver();
    // The record is filled before the server is asked, since the answer goes on from it. It holds
    // its own copy of the item, so the caller's may go.
    underWay() = {.m_item = item, .m_extra = "", .m_pending = true};
    // When nothing could be sent, no answer will end the purchase, so it ends here, without a
    // message.
    if (!Comm::instance()->koravelVerifyAuth(true))
        giveUp();
}

void readNotices()
{
    waitForPlatform();
    KoravelManager::instance()->koravelNoticeGetInfo(announce);
}

void pay()
{
    waitForPlatform();
    // False means that the store has not begun, so the held overlay has to be taken off here.
    if (!KoravelManager::instance()->koravelBillingDoPurchase())
        fail();
}

void confirm(const std::string& orderId, const GemShopItem* item)
{
    auto& paid = GemShopMgr::instance()->m_paidOrders;
    if (item) {
        // Only an order noted here is credited by the game itself once the server has confirmed
        // it.
        paid[orderId] = *item;
        waitForServer();
    } else {
        paid.erase(orderId); // the wallet of this session may hold its gems already
    }
    Comm::instance()->billingConfirm(orderId);
}

void onConfirmed(const std::string& orderId, const std::string& productId)
{
    // The store is told first, so that the order is finished there also when the game does not
    // know it.
    KoravelManager::instance()->koravelBillingFinish(orderId);
    // The order is taken out, not just read: a second answer for it finds nothing and cannot
    // credit it again.
    const auto paid = GemShopMgr::instance()->m_paidOrders.extract(orderId);
    if (!paid || paid.mapped().product_id != productId)
        return completeUnknown();
    // Another purchase may have taken the record meanwhile. Setting the paid item again lets
    // itemOf find this one, with the price that was agreed.
    underWay().m_item = paid.mapped();
    GameApp::instance()->shopProductPurchased(true, productId);
}

void complete(const std::string& productId)
{
    // The item is copied out before the next line empties the record that it may come from.
    const std::optional<GemShopItem> item = itemOf(productId);
    underWay() = {};
    if (!item) {
        logError("The purchased product is unknown.");
        return completeUnknown();
    }
    StageInterface& stage = *StageInterface::m_instance;
    GemPackageEvent* package = item->package();
    stage.hidePacketLoading();
    thank(*item, package);
    credit(*item, package);
    // Only after the credit, so that the new sum is shown.
    stage.refreshHUD(false);
    AdjustCaller::Instance()->sendPurchase(item->price, item->price_type);
    SoundMgr::instance()->playEff("ui_fx_charge_dia.mp3");
    if (package)
        countAsBought(*package, stage);
    stage.refreshGemShopUI(false);
}

void giveUp()
{
    // Emptying the record also stops an answer still on its way: announce finds nothing pending
    // and ends.
    underWay() = {};
    stopWaiting();
}

void fail()
{
    giveUp();
    MsgBox::show(STR::get("BUY_GEM_FAILED"));
}

} // namespace purchase
