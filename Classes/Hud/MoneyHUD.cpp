#include "Hud/MoneyHUD.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Hud/HudIcon.h"
#include "Hud/MoneyHUDInfo.h"
#include "Inventory/InventoryMgr.h"
#include "Options/NoticeMgr.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/toolkitClasses.h"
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
    if (label)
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
    return icon && icon->parent() ? icon->parent()->toWorld(icon->position()) : Point();
}

} // namespace

Ref<MoneyHUD> MoneyHUD::createFromUIFile()
{
    auto bar = UIFile::readAs<MoneyHUD>("money_hud",
                                        toolkitClasses().add<MoneyHUD>("money_hud").add<HudIcon>("hud_icon"));
    if (!bar)
        logAssert("Failed to load level ui.");
    return bar;
}

bool MoneyHUD::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node,
                        {{"coin", m_coin},
                         {"gem", m_gem},
                         {"friendship", m_friendship},
                         {"coupon", m_coupon},
                         {"secret_coupon", m_secretCoupon},
                         {"icon_coin", m_coinIcon},
                         {"icon_gem", m_gemIcon},
                         {"menu_right", m_menuRight},
                         {"menu_left", m_menuLeft},
                         {"gem_event_node", m_gemEvent},
                         {"option_new", m_optionNew}});
}

PressHandler MoneyHUD::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this,
                        {{"onGemPlusBtn", &MoneyHUD::onGemPlusBtn},
                         {"on_option_btn", &MoneyHUD::onOptionBtn},
                         {"on_coupon", &MoneyHUD::onCoupon},
                         {"on_frpt", &MoneyHUD::onFrpt},
                         {"on_coin", &MoneyHUD::onCoin},
                         {"on_secretcoupon", &MoneyHUD::onSecretCoupon}});
}

void MoneyHUD::onUIFileLoaded(Node*)
{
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

void MoneyHUD::onCoinEffect()
{
    if (m_coinIcon)
        m_coinIcon->runAction();
    SoundMgr::instance()->playEff("coin_up.mp3");
    refresh(false);
}

void MoneyHUD::onGemEffect()
{
    if (m_gemIcon)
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
    if (HudIcon* icon = Random::below(2) == 0 ? m_coinIcon : m_gemIcon)
        icon->runEffect();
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
    if (m_gemEvent)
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
        if (menu)
            menu->setEnabled(false);
}

void MoneyHUD::enableMenu()
{
    for (Menu* menu : {m_menuRight.get(), m_menuLeft.get()})
        if (menu)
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
    if (m_optionNew)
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
