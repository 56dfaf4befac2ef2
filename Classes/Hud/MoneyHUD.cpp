/*
 * Adds friendship points, coupon counts and the gem sale banner to the money bar. refresh() writes
 * the amounts and picks the layout by screenMode, which showFor() sets. Two things keep themselves
 * going after a first call: setIconEffect() schedules its own next run, and the banner's timer
 * leads back to refreshEventBanner().
 */
#include "Hud/MoneyHUD.h"

#include "Base/ScreenLog.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Options/CouponInfoUI.h"
#include "Options/NoticeMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/readUI.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/Player.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kMostShown = 99999;
constexpr int kMostSecretCoupons = 999999;
// Indexed by screenMode, so the order must match the values of SCREEN_MODE.
constexpr const char* kLayouts[] = {"show", "shop", "gacha", "secretshop"};

constexpr std::uint32_t kLongestIdle = 15;
constexpr std::uint32_t kIdleVariance = 3;
constexpr float kBubbleStep = 88;
const std::string kBannerTimer = "MoneyHUD_Timer_Event_Banner";

int owned(CURRENCY_TYPE currency, int most)
{
    return std::min(InventoryMgr::instance()->getCurrency(currency), most);
}

} // namespace

Ref<MoneyHUD> MoneyHUD::createFromUIFile()
{
    return readUI<MoneyHUD>("money_hud", ClassTable().add<HudIcon>("hud_icon"));
}

void MoneyHUD::onUILoaded()
{
    MoneyBar::onUILoaded();
    on("on_coupon", [this](Node* button) { explainCoupons(button); });
    on("on_frpt", [this](Node* button) { explain(CURRENCY_FRIENDSHIP_POINT, button); });
    on("on_secretcoupon", [this](Node* button) { explain(CURRENCY_SECRET_COUPON, button); });
    m_optionNew->setVisible(false);
}

void MoneyHUD::onOptionBtn()
{
    MoneyBar::onOptionBtn();
    m_optionNew->setVisible(false);
}

void MoneyHUD::explainCoupons(Node* button)
{
    // The colours are placed by the bubble's position, so without a bubble they are not made.
    const Node* bubble = explain(CURRENCY_BLUE_MARBLE, button);
    const auto colours = bubble ? CouponInfoUI::createFromUIFile() : nullptr;
    if (!colours)
        return;
    colours->setPosition(bubble->position() - Point(0, kBubbleStep));
    addChild(colours);
}

// --- Amounts -----------------------------------------------------------------------------------------------

void MoneyHUD::refresh(bool skipCounting)
{
    // Both queues move on at each refresh, even while a tutorial flag is unset and its label shows
    // 0.
    const int coins = nextOf(CURRENCY_COIN, skipCounting), gems = nextOf(CURRENCY_GEM, skipCounting);
    show(m_coin, TutorialMgr::isFlagSet("COIN_OPEN") ? coins : 0);
    show(m_gem, TutorialMgr::isFlagSet("GEM_OPEN") ? gems : 0);
    show(m_friendship, owned(CURRENCY_FRIENDSHIP_POINT, kMostShown));
    show(m_coupon, owned(CURRENCY_BLUE_MARBLE, kMostShown));
    show(m_secretCoupon, owned(CURRENCY_SECRET_COUPON, kMostSecretCoupons));
    Player::of(this)->run(kLayouts[screenMode]);
}

void MoneyHUD::showFor(SCREEN_MODE shop)
{
    // Set before the HUD is refreshed, because refresh() chooses the layout from it.
    screenMode = shop;
    StageInterface::m_instance->refreshHUD(false);
}

// --- What goes on by itself --------------------------------------------------------------------------------

void MoneyHUD::setIconEffect()
{
    // The wait is 15 minus 0, 1 or 2, so 13 to 15 seconds.
    schedule("icon effect", after(static_cast<float>(kLongestIdle - Random::below(kIdleVariance))),
             [this](float) { setIconEffect(); });
    (Random::below(2) == 0 ? m_coinIcon : m_gemIcon)->runEffect();
}

void MoneyHUD::refreshEventBanner()
{
    const NoticeMgr* notices = NoticeMgr::instance();
    const bool isOn = notices->enabledGemBanner();
    showGemSale(isOn, notices->getGemBannerTime(!isOn));
}

void MoneyHUD::showGemSale(bool isOn, std::int64_t secondsLeft)
{
    gemBannerShown = isOn;
    m_gemEvent->setVisible(isOn);
    // The old timer goes before the early return, so that a state without a next change leaves
    // none running.
    SimpleTimer::instance()->removeTimer(kBannerTimer);
    // A running sale gets one second more: 30 left gives a timer of 31, and even 0 left gives 1.
    // Without a sale, 30 stays 30, and 0 sets no timer.
    const std::int64_t seconds = isOn ? secondsLeft + 1 : secondsLeft;
    if (seconds < 1)
        return;
    // The text names the state that the timer will bring, not the present one.
    ScreenLog::instance()->log(kLogTrace, "GEM_BANNER : %s : %lld", isOn ? "OFF" : "ON",
                               static_cast<long long>(seconds));
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(seconds), [this] { refreshEventBanner(); }, kBannerTimer);
}
