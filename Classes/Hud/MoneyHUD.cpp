#include "Hud/MoneyHUD.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Hud/MoneyHUDInfo.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Options/NoticeMgr.h"
#include "Options/OptionTemp.h"
#include "Toolkit/ScreenHost.h"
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
constexpr const char* kLayouts[] = {"show", "shop", "gacha", "secretshop"};

constexpr std::uint32_t kLongestIdle = 15;
constexpr std::uint32_t kIdleVariance = 3;
const std::string kBannerTimer = "MoneyHUD_Timer_Event_Banner";

void show(Label* label, int amount)
{
    label->setString(make_string::formatNumber(amount));
}

void showOwned(Label* label, CURRENCY_TYPE currency, int most)
{
    show(label, std::min(InventoryMgr::instance()->getCurrency(currency), most));
}

void showCounted(Label* label, CURRENCY_TYPE currency, const std::string& tutorialFlag, bool skipCounting)
{
    InventoryMgr* wallet = InventoryMgr::instance();
    while (skipCounting && !wallet->isQueueEmpty(currency))
        wallet->getFromQueue(currency);
    show(label, TutorialMgr::isFlagSet(tutorialFlag) ? wallet->getFromQueue(currency) : 0);
}

Point worldPlace(const Node* icon)
{
    return icon->parent()->toWorld(icon->position());
}

} // namespace

Ref<MoneyHUD> MoneyHUD::createFromUIFile()
{
    return readUI<MoneyHUD>("money_hud", ClassTable().add<HudIcon>("hud_icon"));
}

void MoneyHUD::onUILoaded()
{
    on("onGemPlusBtn", [this] { onGemPlusBtn(); });
    on("on_option_btn", [this] { onOptionBtn(); });
    on("on_coupon", [this](Node* button) { onCoupon(button); });
    on("on_frpt", [this](Node* button) { onFrpt(button); });
    on("on_coin", [this](Node* button) { onCoin(button); });
    on("on_secretcoupon", [this](Node* button) { onSecretCoupon(button); });
    if (m_optionNew)
        m_optionNew->setVisible(false);
}

// --- Amounts -----------------------------------------------------------------------------------------------

void MoneyHUD::refresh(bool skipCounting)
{
    showCounted(m_coin, CURRENCY_COIN, "COIN_OPEN", skipCounting);
    showCounted(m_gem, CURRENCY_GEM, "GEM_OPEN", skipCounting);
    showOwned(m_friendship, CURRENCY_FRIENDSHIP_POINT, kMostShown);
    showOwned(m_coupon, CURRENCY_BLUE_MARBLE, kMostShown);
    showOwned(m_secretCoupon, CURRENCY_SECRET_COUPON, kMostSecretCoupons);
    Player::of(this)->run(kLayouts[screenMode]);
}

void MoneyHUD::showFor(SCREEN_MODE shop)
{
    screenMode = shop;
    StageInterface::m_instance->refreshHUD(false);
}

void MoneyHUD::onCoinEffect()
{
    m_coinIcon->runAction();
    SoundMgr::instance()->playEff("coin_up.mp3");
    refresh(false);
}

void MoneyHUD::onGemEffect()
{
    m_gemIcon->runAction();
    SoundMgr::instance()->playEff("fx_get_dia.mp3");
    refresh(false);
}

Point MoneyHUD::getCoinIconWorldPos() const
{
    return worldPlace(m_coinIcon);
}

Point MoneyHUD::getGemIconWorldPos() const
{
    return worldPlace(m_gemIcon);
}

// --- What goes on by itself --------------------------------------------------------------------------------

void MoneyHUD::setIconEffect()
{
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
    SimpleTimer::instance()->removeTimer(kBannerTimer);
    const std::int64_t seconds = isOn ? secondsLeft + 1 : secondsLeft;
    if (seconds < 1)
        return;
    ScreenLog::instance()->log(kLogTrace, "GEM_BANNER : %s : %lld", isOn ? "OFF" : "ON",
                               static_cast<long long>(seconds));
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(seconds), [this] { refreshEventBanner(); }, kBannerTimer);
}

// --- Buttons -----------------------------------------------------------------------------------------------

void MoneyHUD::disableMenu()
{
    for (Menu* menu : {m_menuRight.get(), m_menuLeft.get()})
        menu->setEnabled(false);
}

void MoneyHUD::enableMenu()
{
    for (Menu* menu : {m_menuRight.get(), m_menuLeft.get()})
        menu->setEnabled(true);
}

void MoneyHUD::onGemPlusBtn()
{
    if (ScreenHost* stage = ScreenHost::current())
        stage->openGemShopUI();
}

void MoneyHUD::onOptionBtn()
{
    PENDING("options: Option::createFromUIFile, opened on the stage");
    OptionTemp::openOnStage(); // PENDING options: the developer button of Option does this
    m_optionNew->setVisible(false);
}

void MoneyHUD::explain(CURRENCY_TYPE currency, Node* button)
{
    const auto info = MoneyHUDInfo::createFromUIFile();
    if (!info)
        return;
    info->refresh(STR::get(currency), STR::getDescription(currency));
    info->showUnder(button, this);
}
