// The fishing grounds: money, prizes and boosts, and the screens that sell them.
#include "Tsuri/Core/StageTsuri.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/Experience.h"
#include "GemShop/GemShopMgr.h"
#include "Modes/Flight.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/TsuriRodComposeUI.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Progress/TsuriDailyMissionUI.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriMailUI.h"
#include "Tsuri/Shops/TsuriGachaOpenUI.h"
#include "Tsuri/Shops/TsuriGachaShop.h"
#include "Tsuri/Shops/TsuriGemShopUI.h"
#include "Tsuri/Shops/TsuriShop.h"
#include "Tsuri/Shops/TsuriShopPopups.h"

namespace {

using PlaceOnHud = Point (TsuriHUD::*)() const;

/// Where fishing counts its own money and experience; null for all else.
PlaceOnHud counterOf(const std::string& type, std::int64_t id)
{
    // Both maps are built once, on the first call. A currency that is not listed gives null, and
    // wayOf then leaves the prize to the base class.
    static const std::map<std::int64_t, PlaceOnHud> kMoney = {
        {CURRENCY_GEM, &TsuriHUD::getGemWorldPos},
        {CURRENCY_FISH_COIN, &TsuriHUD::getCoinWorldPos},
        {CURRENCY_FISH_BALL, &TsuriHUD::getShopBtnPos},
        {CURRENCY_RIVER_GACHA_TICKET, &TsuriHUD::getLetterBtnPos}, // its letter spends it
        {CURRENCY_SEA_GACHA_TICKET, &TsuriHUD::getLetterBtnPos},
        {CURRENCY_ROD_REPAIR_TOOL, &TsuriHUD::getToolBoxBtnPos},
        {CURRENCY_ACCESSORY_REPAIR_TOOL, &TsuriHUD::getToolBoxBtnPos}};
    static const std::map<std::string, PlaceOnHud> kGear = {{"ETC", &TsuriHUD::getExpWorldPos},
                                                            {"TSURI_ROD", &TsuriHUD::getToolBoxBtnPos},
                                                            {"TSURI_BAIT", &TsuriHUD::getToolBoxBtnPos},
                                                            {"TSURI_ACCESSORY", &TsuriHUD::getToolBoxBtnPos},
                                                            {"TSURI_BOOST", &TsuriHUD::getBoostBtnPos}};
    // For money the id decides; for other prizes the type alone does, and the id is ignored.
    if (type == "CURRENCY") {
        const auto counter = kMoney.find(id);
        return counter == kMoney.end() ? nullptr : counter->second;
    }
    const auto place = kGear.find(type);
    return place == kGear.end() ? nullptr : place->second;
}

} // namespace

TsuriHUD* StageTsuri::expectHud() const
{
    // Logs but still returns null, so callers have to test the result.
    if (!m_tsuriHUD)
        logAssert("m_tsuriHUD is nullptr.");
    return m_tsuriHUD;
}

// --- Prizes ------------------------------------------------------------------------------------------------

std::optional<Flight> StageTsuri::wayOf(const Reward& prize, bool byMail)
{
    // This is only logged; the prize still gets a way below.
    if (prize.type == "ETC" && prize.id == EXPERIENCE_FARM)
        logAssert("Does it use farm exp in tsuri?");
    // By mail, a prize of whatever type flies to the letter button, so counter is null only for a
    // direct prize without a place on this HUD.
    const PlaceOnHud counter = byMail ? &TsuriHUD::getLetterBtnPos : counterOf(prize.type, prize.id);
    if (!counter)
        return StageExFarm::wayOf(prize, byMail);
    const TsuriHUD* hud = expectHud();
    // Calls the getter that counterOf chose on the HUD. Without a HUD the flight still takes
    // place, towards a default Point.
    return Flight{.to = Flight::target(this, hud ? (hud->*counter)() : Point()),
                  .z = tsuriZ::kFlight,
                  .onArrival = call([this, type = prize.type, id = prize.id] {
                      // The flight takes time, so the weak reference is tested again on arrival.
                      // Type and id are captured as copies because the prize is only a reference
                      // that may be gone by then.
                      if (m_tsuriHUD) {
                          m_tsuriHUD->refresh(false);
                          m_tsuriHUD->showSoundEffect(type, id);
                      }
                  })};
}

// --- Money -------------------------------------------------------------------------------------------------

void StageTsuri::refreshHUD(bool skipCounting)
{
    // One change of balance reaches the HUD and those of the three screens that are open; closed
    // ones are skipped.
    if (m_tsuriHUD)
        m_tsuriHUD->refresh(skipCounting);
    if (auto* shop = shown<TsuriShop>())
        shop->showBalances();
    if (auto* composing = shown<TsuriRodComposeUI>())
        composing->refreshHUD();
    if (auto* gachas = shown<TsuriGachaShop>())
        gachas->showBalances();
    const int gems = TsuriInventoryMgr::instance()->getCurrency(CURRENCY_GEM);
    // A box may have been destroyed without taking itself off the list, so dead references are
    // passed over.
    for (const Weak<MsgBox>& box : m_gemListeners)
        if (box)
            box->setHaveGem(gems);
}

void StageTsuri::addRefreshGemListener(MsgBox* box)
{
    if (!box)
        return logAssert("The object should not be nullptr");
    // Duplicates are not filtered: a box added twice is held twice, and one removal takes both
    // entries.
    m_gemListeners.emplace_back(box);
}

void StageTsuri::removeRefreshGemListener(MsgBox* box)
{
    // Sweeps out entries of destroyed boxes along with the given one, so the list does not keep
    // them.
    std::erase_if(m_gemListeners, [box](const Weak<MsgBox>& held) { return !held || held == box; });
}

void StageTsuri::openGemShopUI()
{
    // Cleared before the new screen is created, so that it does not start with the earlier gem
    // info.
    GemShopMgr::instance()->clearGemInfo();
    presentOnTop(TsuriGemShopUI::createFromUIFile(), tsuriZ::kScreen); // the shop that led here stays
}

// --- Boosts ------------------------------------------------------------------------------------------------

void StageTsuri::startBoost(int boostId)
{
    TsuriInventoryMgr* gear = TsuriInventoryMgr::instance();
    // The boost is put to use first and then read back, because the server and the icon both need
    // its start_time.
    gear->useBoost(boostId);
    const TsuriBoost* boost = gear->getTsuriBoost(boostId);
    if (!boost)
        return;
    Comm::instance()->tsuriBoostUse(boostId, boost->start_time, true);
    const TsuriBoostInfo* kind = TsuriMgr::instance()->getBoostInfo(boostId);
    // The icon gets the moment at which the boost ends: a start_time of 1000 and an open_period of
    // 600 give 1600.
    if (kind && m_tsuriHUD)
        m_tsuriHUD->startBoostIcon(boostId, boost->start_time + kind->open_period);
}

void StageTsuri::restartBoost(const TsuriBoost& boost)
{
    // The boost is already running, so unlike startBoost this neither uses one up nor tells the
    // server; it only brings back the icon.
    const TsuriBoostInfo* kind = TsuriMgr::instance()->getBoostInfo(boost.boost_id);
    if (kind && m_tsuriHUD)
        m_tsuriHUD->restartBoostIcon(boost.boost_id, boost.start_time + kind->open_period);
}

void StageTsuri::stopBoost(int boostId)
{
    TsuriInventoryMgr* gear = TsuriInventoryMgr::instance();
    gear->endBoost(boostId);
    // The server is told with the same start_time as in startBoost, but with false for the end. If
    // the inventory has no record after endBoost, nothing is sent.
    if (const TsuriBoost* boost = gear->getTsuriBoost(boostId))
        Comm::instance()->tsuriBoostUse(boostId, boost->start_time, false);
}

// --- What the shop, the gacha, the tool box and the mailbox bring ------------------------------------------

void StageTsuri::openShop(TSURI_SHOP_TYPE tab)
{
    // An open shop just changes its tab, so there is no second one on the stage.
    if (auto* shop = shown<TsuriShop>())
        return shop->showTab(tab);
    // TSURI_SHOP_LAST leaves g_tab as it was, so the tab of the last visit stays chosen. Another
    // value is stored before the shop is created.
    if (tab != TSURI_SHOP_LAST)
        TsuriShop::g_tab = tab;
    present(TsuriShop::createFromUIFile(), tsuriZ::kShop);
}

void StageTsuri::refreshShop(bool fromStart)
{
    if (auto* shop = shown<TsuriShop>())
        shop->reloadAllTableData(fromStart);
}

void StageTsuri::showShopMessage(bool asks, const std::string& icon, int count, const std::string& title,
                                 const std::string& text, std::function<void()> onOk)
{
    const auto box = TsuriShopMsgBox::createWithFormat(
        asks ? TsuriShopMsgBox::QUESTION : TsuriShopMsgBox::NOTICE, icon, count, title, text);
    if (!box)
        return;
    // A given onOk takes precedence even when asks is true, and comes with the sound. Without one,
    // a question gets the purchase as its answer, and a plain notice keeps an empty function.
    if (onOk)
        SoundMgr::instance()->playEff("ui_login_bonus_fx.mp3");
    else if (asks)
        onOk = [this] {
            // The shop is looked up when OK is pressed, not when the box opens, since it may have
            // closed in between.
            if (auto* shop = shown<TsuriShop>())
                shop->onItemBuy();
        };
    box->setSelector(std::move(onOk));
    presentOnTop(box, tsuriZ::kScreen);
}

void StageTsuri::openTsuriGachaOpenUI(const Reward& reward, int gachaId)
{
    // On top, so that the screen from which the gacha was opened stays underneath.
    presentOnTop(TsuriGachaOpenUI::createFromUIFile(reward, gachaId), tsuriZ::kScreen);
}

void StageTsuri::openTsuriFishballGachaOpenUI(const Reward& reward)
{
    presentOnTop(TsuriFishballGachaOpenUI::createFromUIFile(reward), tsuriZ::kScreen);
}

void StageTsuri::refreshGachaShop()
{
    // Does nothing while the gacha shop is closed.
    if (auto* shop = shown<TsuriGachaShop>()) {
        shop->refresh();
        shop->refreshHUD();
    }
}

void StageTsuri::openMailUI()
{
    // A second tap on the button must not open another mailbox over the first.
    if (!shown<TsuriMailUI>())
        present(TsuriMailUI::createFromUIFile(), tsuriZ::kScreen);
}

void StageTsuri::openDailyMissionUI()
{
    // The same guard as for the mailbox.
    if (!shown<TsuriDailyMissionUI>())
        present(TsuriDailyMissionUI::createFromUIFile(), tsuriZ::kScreen);
}

TsuriToolBox* StageTsuri::getToolbox() const
{
    // Null while the tool box is closed; activateIndicator and deactivateIndicator rely on that.
    return firstChild<TsuriToolBox>();
}

// --- The HUD -----------------------------------------------------------------------------------------------

void StageTsuri::refreshBanner()
{
    if (m_tsuriHUD)
        m_tsuriHUD->refreshBanner();
}

Point StageTsuri::getToolBoxBtnPos() const
{
    // Without a HUD this is logged and a default Point returned, so callers get a position in
    // either case.
    const TsuriHUD* hud = expectHud();
    return hud ? hud->getToolBoxBtnPos() : Point();
}

Point StageTsuri::getBoostBtnPos() const
{
    const TsuriHUD* hud = expectHud();
    return hud ? hud->getBoostBtnPos() : Point();
}

Point StageTsuri::getShopSelectedItemWorldPos() const
{
    const auto* shop = shown<TsuriShop>();
    // The log does not end the method; a closed shop gives a default Point.
    if (!shop)
        logAssert("m_shop is nullptr.");
    return shop ? shop->getSelectedItemWorldPos() : Point();
}
