/*
 * Shows the countdown and the items of the coming train, and lets gems or an advert move its
 * arrival to now. open() schedules update(), which waits until the order has boxes, fills the
 * icons once, keeps the clock and the advert button current, and closes the popup when the train
 * is waiting. Both shortcuts end in bringTrain(): gems after the payment, the advert after a
 * rewarded result.
 */
#include "Orders/MassOrderPreview.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"
#include "Orders/OrderMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Touch.h"

namespace {

constexpr float kGemButtonBesideAd = 18;

OrderMass& order()
{
    return OrderMgr::instance()->m_orderMass;
}

std::int64_t secondsToArrival()
{
    return order().m_regTime - EnvMgr::instance()->serverNow();
}

bool isAdOffered()
{
    return ADRewardMgr::instance()->getADRewardState(AD_REWARD_ORDER_MASS) & AD_STATE_AVAILABLE;
}

} // namespace

Ref<MassOrderPreview> MassOrderPreview::createFromUIFile()
{
    const auto popup = readUI<MassOrderPreview>("mass_order_preview");
    if (!popup)
        logAssert("MassOrderPreview loading failed.");
    return popup;
}

void MassOrderPreview::onUILoaded()
{
    on("close", [this] { close(); });
    on("get_order_now", [this] { onGetOrderNow(); });
    on("sel_ad_order", [this] { onAdOrder(); });
    // Read once, so that the label, the payment and the request to the server use the same price.
    m_price = DataMgr::factors().orderMassGemToRegenerate;
    m_gemCount->setString(std::to_string(m_price));
    refreshCountdown();
}

bool MassOrderPreview::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run(isAdOffered() ? "Default Timeline_adbutton" : "Default Timeline");
    scheduleUpdate();
    // Fills icons and clock at once when the boxes are known. This may already close the popup,
    // and open() still returns true.
    if (order().m_boxCount > 0)
        update(0);
    return true;
}

bool MassOrderPreview::close()
{
    unscheduleUpdate();
    endWaitForAd();
    return UILayerModal::close();
}

void MassOrderPreview::update(float)
{
    if (m_awaitsOrder && order().m_boxCount == 0)
        return m_time->setString(STR::get("NPC_ORDER_WAIT"));
    // Clears the flag in the same step, so the icons are filled a single time for each popup.
    if (std::exchange(m_awaitsOrder, false))
        refreshIcons();
    refreshCountdown();
    refreshAdOffer();
    if (order().isTrainWaiting())
        close();
}

void MassOrderPreview::refreshIcons()
{
    std::string last;
    int taken = 0;
    for (const OrderMassItem& box : std::span(order().m_boxes).first(order().m_boxCount)) {
        // Only neighbours are compared: codes a, a, b, c give three icons, while a, b, a also
        // takes three. Boxes without a code are skipped, and a fourth icon is logged and dropped.
        if (box.m_itemCode == last || box.m_itemCode.empty())
            continue;
        if (taken == m_icons.size())
            return logAssert("OrderMassItem overflow.");
        last = box.m_itemCode;
        Picture* icon = m_icons[taken++];
        icon->swapPicture(last + "_icon.png");
        icon->setTag(box.m_itemId);
        icon->setVisible(true);
    }
}

void MassOrderPreview::refreshCountdown()
{
    const std::int64_t remaining = secondsToArrival();
    const std::string text =
        remaining >= 1 ? TimeUtil::toString(static_cast<int>(remaining)) : STR::get("COMING");
    // The label is touched only when its text changes, though this runs on every update.
    if (text != m_time->text())
        m_time->setString(text);
    m_getOrderBtn->setEnabled(remaining >= 1 && m_price >= 1);
}

void MassOrderPreview::refreshAdOffer()
{
    const bool isOffered = isAdOffered();
    // The button's visibility doubles as the memory of the last offer, so nothing moves until the
    // offer changes.
    if (isOffered == m_adBtn->isVisible())
        return;
    m_adBtn->setVisible(isOffered);
    m_getOrderBtn->setPosition(isOffered ? kGemButtonBesideAd : 0, m_getOrderBtn->position().y);
}

// --- Not waiting for it ------------------------------------------------------------------------------------

void MassOrderPreview::onGetOrderNow()
{
    if (!isOpen()) {
        ScreenLog::instance()->trace("MassOrderPreview is already closed");
        return;
    }
    if (secondsToArrival() < 1 || oneTapDeals::areResting())
        return;
    const auto report = [](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_CALL_TRAIN_ORDER_CallTrainOrder, currency, amount);
    };
    if (!payment::pay({payment::currency(CURRENCY_GEM, m_price)}, report)) {
        close();
        return Stage::g_stage->openInsufficientDiaUI();
    }
    Stage::g_stage->refreshHUD(false);
    Comm::instance()->regenerateOrderMass(m_price);
    // The train is brought in locally right after the request is sent, without looking at an
    // answer.
    bringTrain();
}

void MassOrderPreview::onAdOrder()
{
    // The flag is set only for an open popup, and a second tap during the wait ends here.
    if (!isOpen() || std::exchange(m_awaitsAd, true))
        return;
    Stage::g_stage->showPacketLoading();
    ADRewardMgr::instance()->showADReward(this, AD_REWARD_ORDER_MASS);
}

void MassOrderPreview::onAdMobResult(eAdMobResultType result, std::int64_t)
{
    // Comes before the result is looked at, so the loading cover also goes when the advert failed
    // or was not rewarded.
    endWaitForAd();
    if (result == ADMOB_REWARDED && isOpen())
        bringTrain();
}

void MassOrderPreview::endWaitForAd()
{
    // close() and the advert's result both come through here; the flag makes sure the cover is
    // taken down once.
    if (std::exchange(m_awaitsAd, false))
        Stage::g_stage->hidePacketLoading();
}

void MassOrderPreview::bringTrain()
{
    // Not 0, which the station would take for no train at all.
    order().m_regTime = std::min(order().m_regTime, EnvMgr::instance()->serverNow() - 1);
    close();
    Stage::g_stage->refreshAdNotice();
    Stage::g_stage->refreshMassOrders();
}

// --- The balloon -------------------------------------------------------------------------------------------

bool MassOrderPreview::pbTouchBegan(Touch* touch)
{
    for (const Picture* icon : m_icons)
        if (icon->isVisible() && icon->hit(touch->location())) {
            m_selectedIcon = icon;
            ItemInfo::showAbove(m_top, icon->parent()->toWorld(icon->position()), icon->tag());
            break;
        }
    return true;
}

bool MassOrderPreview::pbTouchMoved(Touch* touch)
{
    // Sliding off the icon hides its balloon, and sliding back does not show it again until a new
    // touch begins.
    if (m_selectedIcon && !m_selectedIcon->hit(touch->location()))
        onTouchLost();
    return isVisible();
}

bool MassOrderPreview::pbTouchEnded(Touch*)
{
    onTouchLost();
    return false;
}

void MassOrderPreview::onTouchLost()
{
    m_selectedIcon = nullptr;
    ItemInfo::hide(m_top);
}
