/*
 * Runs the bar of buttons, amounts and marks over the fishing grounds. Amounts and locks are drawn
 * from the inventories by refresh, and the button handlers then go by the visible locks, so
 * refresh has to run after a change of level. Screens are opened through the stage, which has to
 * exist when a button is pressed. Other classes reach the HUD by a global pointer to set marks or
 * start the boost icon.
 */
#include "Tsuri/Progress/TsuriHUD.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Events/EventMgr.h"
#include "GemShop/GemPackageEvents.h"
#include "Hud/MoneyHUDInfo.h"
#include "Hud/levelGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Options/Option.h"
#include "Shell/GameApp.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/readUI.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Progress/TsuriAchieveUI.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Progress/TsuriProfileUI.h"
#include "Tsuri/Shops/TsuriGachaShop.h"

namespace {

constexpr float kFullGauge = 44;
constexpr Point kTextBesideLock{-40, 30};
// Indexed by TSURI_HUD_MODE, so the order here must follow the values of that enum, and a new mode
// needs an entry.
constexpr const char* kShowing[] = {"show_all", "show_currency", "show_except_home_btn"};

/// Null while none is on sale for this player.
const GemPackageEvent* packageOnSale()
{
    return EventMgr::instance()->firstRunning<GemPackageEvent>(
        EventList::SHOP_PACKAGE, [](const GemPackageEvent& package) {
            // Three things must hold: the level is high enough, at least one of the player's own
            // times is set, and the limit is not used up. With a limit of 2, a package bought once
            // is still on sale and one bought twice is not.
            return package.m_needLevel <= InventoryMgr::instance()->getLevel() &&
                   (package.m_userStartTime != 0 || package.m_userEndTime != 0) &&
                   package.m_boughtCount < package.m_limit;
        });
}

} // namespace

Ref<TsuriHUD> TsuriHUD::createFromUIFile()
{
    // The names are those in the layout; without these entries the reader would not know which
    // classes to build for them.
    const auto hud = readUI<TsuriHUD>(
        "tsuri_hud", ClassTable().add<HudIcon>("hud_icon").add<TsuriBoostIcon>("TsuriBoostIcon"));
    if (hud)
        hud->m_optionNew->show(Option::isNew());
    else
        logAssert("Failed to load tsuri_hud.");
    return hud;
}

TsuriHUD::TsuriHUD() : ExFarmHUD("tsuri_gacha_new", "ui_package_tsuri")
{
    // Set while the object is built, so the pointer is there before onUILoaded runs.
    g_tsuriHUD = this;
}

void TsuriHUD::onUILoaded()
{
    ExFarmHUD::onUILoaded();
    on("shop", [this] { onShop(); });
    on("home", [this] { onFarm(); });
    on("on_coin", [this] { onCoin(); });
    on("on_profile", [this] { onProfile(); });
    on("on_gacha_btn", [this] { onGacha(); });
    on("on_option_btn", [this] { onOption(); });
    on("onAchieveBtn", [this] { onAchieve(); });
    on("onMissionBtn", [] { StageTsuri::g_stageTsuri->openDailyMissionUI(); });
    on("onToolboxBtn", [this] { onToolbox(); });
    on("onGemPlusBtn", [] { StageTsuri::g_stageTsuri->openGemShopUI(); });
    on("onLetterBtn", [] { StageTsuri::g_stageTsuri->openMailUI(); });
    // The spot is looked up at the press, here and in the next two handlers, so none of them holds
    // on to a spot that has since been left.
    on("on_spotquest", [this] {
        if (TsuriSpot* spot = expectSpot())
            spot->onSpotQuest();
    });
    on("on_collection", [this] {
        if (TsuriSpot* spot = expectSpot())
            spot->onCollection();
    });
    on("on_close", [this] {
        if (TsuriSpot* spot = expectSpot())
            spot->onClose();
    });
}

// --- Shown and hidden --------------------------------------------------------------------------------------

void TsuriHUD::show(TSURI_HUD_MODE mode)
{
    // Asking again for the mode on view does not replay the animation. A different mode goes on,
    // even if the HUD is already shown.
    if (isShown() && mode == m_mode)
        return;
    m_mode = mode;
    comeIn(kShowing[mode]);
    if (mode == ALL)
        refreshBanner();
    // Undoes the pause of hide(). It returns at once when no boost runs, so it may be called on
    // every change of mode.
    m_boost->runResume();
}

void TsuriHUD::hide()
{
    // A second hide() would otherwise play the animation again.
    if (!isShown())
        return;
    goAway("hide_all");
    m_boost->runPause();
}

// --- Amounts -----------------------------------------------------------------------------------------------

void TsuriHUD::refresh(bool skipCounting)
{
    TsuriInventoryMgr* fishing = TsuriInventoryMgr::instance();
    InventoryMgr* farm = InventoryMgr::instance();
    // Changed amounts wait in queues, and a plain refresh takes one step from each. Skipping
    // empties both queues first, so the labels below do not show a step in between: with three
    // amounts waiting, all three are taken here.
    if (skipCounting) {
        while (!fishing->isQueueEmpty(CURRENCY_FISH_COIN))
            fishing->getTsuriCoinFromQueue();
        while (!farm->isQueueEmpty(CURRENCY_GEM))
            farm->getFromQueue(CURRENCY_GEM);
    }
    // Read once, so that the label and the three locks go by the same level.
    const int level = fishing->getLevel();
    m_levelIcon->setTsuriHudIcon();
    m_level->setString(make_string::formatNumber(level));
    m_coin->setString(make_string::formatNumber(fishing->getTsuriCoinFromQueue()));
    m_gem->setString(make_string::formatNumber(farm->getFromQueue(CURRENCY_GEM)));
    refreshGauge();

    const TsuriFactors& factors = TsuriMgr::factors();
    // The icon appears only if there is a boost of experience to offer; its lock is a separate
    // matter of level.
    m_boost->setVisible(TsuriMgr::instance()->getExpBoostInfo());
    m_boost->showLock(level < factors.tsuriBoostUnlockLevel);
    m_shopLock->setVisible(level < factors.tsuriShopUnlockLevel);
    m_gachaLock->setVisible(level < factors.tsuriGachaUnlockLevel);
    // A locked button must not advertise anything new. This merely takes marks away; putting one
    // up is left to others, such as refreshGachaNewMark.
    if (m_shopLock->isVisible())
        m_shopNew->show(false);
    if (m_gachaLock->isVisible())
        m_gachaNew->show(false);
}

void TsuriHUD::refreshGauge()
{
    const TsuriInventoryMgr* fishing = TsuriInventoryMgr::instance();
    const int level = fishing->getLevel();
    const bool isLast = level >= TsuriMgr::factors().tsuriMaxLevel;
    // At the last level there is no next one to fill up to, so the gauge is given a need of 0 and
    // getNeedExp is not asked.
    showLevelGauge(*m_gauge, fishing->getExp(), isLast ? 0 : TsuriMgr::instance()->getNeedExp(level),
                   kFullGauge);
}

void TsuriHUD::startBoostIcon(int boostId, std::int64_t endTime)
{
    m_boost->runStart(boostId, endTime);
}

void TsuriHUD::restartBoostIcon(int boostId, std::int64_t endTime)
{
    m_boost->runRestart(boostId, endTime);
}

void TsuriHUD::showSoundEffect(const std::string& type, std::int64_t id)
{
    // Experience arrives under the type ETC. A currency is told apart by its id, and whatever
    // matches no branch stays silent.
    if (type == "ETC")
        SoundMgr::instance()->playEff("xp_up.mp3");
    else if (type == "CURRENCY" && (id == CURRENCY_GEM || id == CURRENCY_FISH_BALL))
        SoundMgr::instance()->playEff("fx_get_dia.mp3");
    else if (type == "CURRENCY" && id == CURRENCY_FISH_COIN)
        SoundMgr::instance()->playEff("coin_up.mp3");
}

// --- Marks -------------------------------------------------------------------------------------------------

void TsuriHUD::showAchieveNewMark(bool isNew)
{
    m_achieveNew->show(isNew);
}

void TsuriHUD::showDailyMissionNew(bool isNew)
{
    m_missionNew->show(isNew);
}

void TsuriHUD::showMailNew(bool isNew)
{
    m_mailNew->show(isNew);
    // The manager is told of new mail but not of the mark being taken away, so hiding the mark
    // does not change what it holds.
    if (isNew)
        TsuriMailMgr::instance()->setMailNewForce();
}

void TsuriHUD::showToolboxNew(bool isNew)
{
    m_toolNew->show(isNew);
}

void TsuriHUD::setSpotQuestNew(bool isNew)
{
    m_spotNew->show(isNew);
}

void TsuriHUD::refreshGachaNewMark()
{
    const TsuriMgr* data = TsuriMgr::instance();
    // Relies on the lock as refresh last left it. After a level rise, refresh must come first, or
    // a gacha just opened still counts as locked.
    refreshGachaMark(data->existNewEventGacha() && !m_gachaLock->isVisible(),
                     data->getGachaRefreshNeedTime());
}

// --- The banner --------------------------------------------------------------------------------------------

void TsuriHUD::refreshBanner()
{
    // With fishing switched off the package is null, which also makes the remaining time 0.
    // Otherwise the time is the player's own end less the server's clock.
    const GemPackageEvent* package = EnvMgr::instance()->tsuriEnabled ? packageOnSale() : nullptr;
    showBanner(package, package ? package->m_userEndTime - EnvMgr::instance()->serverNow() : 0);
}

void TsuriHUD::openOffer()
{
    StageTsuri::g_stageTsuri->openGemShopUI();
}

// --- Buttons -----------------------------------------------------------------------------------------------

void TsuriHUD::sayLocked(const Picture& lock, int level)
{
    // The text is placed relative to the lock in world coordinates, so it follows the button that
    // was pressed.
    InfoUI::say(worldPlaceOf(&lock) + kTextBesideLock, fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {level}));
}

void TsuriHUD::onShop()
{
    // The visible lock decides, not a fresh look at the level, so the player is never refused by a
    // button that looks open.
    if (m_shopLock->isVisible())
        return sayLocked(*m_shopLock, TsuriMgr::factors().tsuriShopUnlockLevel);
    StageTsuri::g_stageTsuri->openShop(TSURI_SHOP_LAST);
}

void TsuriHUD::onGacha()
{
    if (m_gachaLock->isVisible())
        return sayLocked(*m_gachaLock, TsuriMgr::factors().tsuriGachaUnlockLevel);
    StageTsuri::g_stageTsuri->present(TsuriGachaShop::createFromUIFile(), tsuriZ::kShop);
    // Opening the shop counts as having seen what is new.
    showGachaNewMark(false);
}

void TsuriHUD::onFarm()
{
    GameApp::instance()->gotoFarm();
}

void TsuriHUD::onCoin()
{
    const auto info = MoneyHUDInfo::createFromUIFile();
    if (!info)
        return;
    info->refresh(STR::get(CURRENCY_FISH_COIN), STR::getDescription(CURRENCY_FISH_COIN));
    info->showUnder(m_coinIcon, this);
}

void TsuriHUD::onProfile()
{
    StageTsuri::g_stageTsuri->present(TsuriProfileUI::createFromUIFile(), tsuriZ::kScreen);
}

void TsuriHUD::onOption()
{
    // The mark is handed over with the call, as it belongs to this HUD and not to the options
    // screen.
    Option::openOnStage(m_optionNew);
}

void TsuriHUD::onAchieve()
{
    StageTsuri::g_stageTsuri->present(TsuriAchieveUI::createFromUIFile(), tsuriZ::kScreen);
}

void TsuriHUD::onToolbox()
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    // The box is made for the spot where the player is now.
    const auto box = TsuriToolBox::createFromUIFile(EnvMgr::instance()->tsuriSpotId);
    if (!box)
        return;
    stage->present(box, tsuriZ::kShop);
    // Done after presenting, as the position is that of a box already on the stage.
    if (TsuriInventoryMgr::instance()->newItemType != TSURI_ITEM_NONE)
        box->setNewItemPosition();
}

void TsuriHUD::openToolBox(bool rods)
{
    onToolbox();
    // The box is asked for from the stage because onToolbox may have failed to make one. Coming
    // after onToolbox, this position replaces the one of a new item: true goes to the rod in use,
    // false to the bait.
    if (TsuriToolBox* box = StageTsuri::g_stageTsuri->getToolbox())
        rods ? box->setEquipedRodPosition() : box->setEquipedBaitPosition();
}

TsuriSpot* TsuriHUD::expectSpot() const
{
    TsuriSpot* spot = StageTsuri::g_stageTsuri->getSpot();
    // A missing spot is logged and still returned as null, so callers have to test the result.
    if (!spot)
        logAssert("spot is null.");
    return spot;
}

// --- Places ------------------------------------------------------------------------------------------------

Point TsuriHUD::getExpWorldPos() const
{
    // World coordinates, here and in the getters below, let callers aim at a button without
    // knowing the layout of the HUD.
    return worldPlaceOf(m_levelBtn);
}
Point TsuriHUD::getCoinWorldPos() const
{
    return worldPlaceOf(m_coinIcon);
}
Point TsuriHUD::getGemWorldPos() const
{
    return worldPlaceOf(m_gemIcon);
}
Point TsuriHUD::getToolBoxBtnPos() const
{
    return worldPlaceOf(m_toolBoxBtn);
}
Point TsuriHUD::getLetterBtnPos() const
{
    return worldPlaceOf(m_letterBtn);
}
Point TsuriHUD::getShopBtnPos() const
{
    return worldPlaceOf(m_shopBtn);
}
Point TsuriHUD::getBoostBtnPos() const
{
    return worldPlaceOf(m_boost);
}
