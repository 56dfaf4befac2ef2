/*
 * Runs the shop screen of the fishing mode: it requests the offers, lists those of the present tab
 * and sends purchases. open() asks the server and shows the loading sign; showNewOffers() then
 * fills the list and sets a timer for the next request. The present tab is kept in g_tab, which
 * outlasts the screen and steers both refreshTab() and the lists. A tap leads to choose(), which
 * stores the offer's id, and onItemBuy() and purchase() look the offer up by it anew. Rods and
 * fish ball goods go to popups that send their own orders; baits are ordered from here.
 */
#include "Tsuri/Shops/TsuriShop.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Toolkit/SimpleTimer.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "Tsuri/Shops/BuyTsuriItemUI.h"
#include "Tsuri/Shops/TsuriShopPopups.h"

#include <algorithm>

namespace {

constexpr const char* kRenewalTimer = "TSURI_SHOP_RENEWAL";
constexpr int kAfterRenewal = 2; ///< seconds: the server has to have come there, too

/// Once, when the player comes here for the first time.
void startLessons(const std::string& category, const std::string& script, const char* doneFile)
{
    // The marker file is only looked for here, not written, so the lessons start at each call
    // until it exists.
    if (!FileMgr::instance()->isExist("", doneFile))
        TsuriTutorialMgr::instance()->startLessons(category, script, true);
}

template <class Popup>
void openPopup(int shopId)
{
    // The popup gets its offer before it is presented, so that it is filled when it opens. If its
    // UI cannot be read, nothing is shown.
    if (const auto popup = Popup::createFromUIFile()) {
        popup->setItem(shopId);
        StageTsuri::g_stageTsuri->presentOnTop(popup, tsuriZ::kScreen);
    }
}

} // namespace

Ref<TsuriShop> TsuriShop::createFromUIFile()
{
    // The table ties the class names on the left to the C++ types to build for them; the Named
    // members in the header expect these very types.
    return readUI<TsuriShop>("tsuri_shop",
                             ClassTable()
                                 .add<TsuriShopList<TsuriShopRodItem>>("TsuriShopRodTableLayer")
                                 .add<TsuriShopList<TsuriShopBaitItem>>("TsuriShopBaitTableLayer")
                                 .add<TsuriShopList<TsuriShopFishBallItem>>("TsuriShopFishBallTableLayer")
                                 .add<TsuriSortUI>("TsuriSortUI"));
}

void TsuriShop::onUILoaded()
{
    on("onRod", [this] { onRod(); });
    on("onBait", [this] { onBait(); });
    on("onFishBall", [this] { onFishBall(); });
    on("on_close_btn", [this] { close(); });
    on("onGemPlusBtn", [] { StageTsuri::g_stageTsuri->openGemShopUI(); });

    // Generic because each list has its own card type. The callback keeps a pointer to its own
    // list, to ask that one where the finger was.
    const auto setUp = [this](auto& goods, const std::string& card, int perRow) {
        goods.setCards({.item = card, .perRow = perRow, .backdrop = "tsuri_shop_shelf", .leastRows = 2},
                       "TSURI_SHOP_ITEM", [](auto& shown, int shopId) { shown.setItem(shopId); });
        goods.onChosen([this, shown = &goods](int shopId) { choose(shopId, shown->lastTouch()); });
    };
    setUp(*m_rods, "tsuri_shop_item_row", 3);
    setUp(*m_baits, "tsuri_shop_item_bait_row", 3);
    setUp(*m_goods, "tsuri_shop_item_fishball_row", 4);

    // Below the level limit the button is hidden, and open() relies on that to tell whether the
    // fish ball tab may be shown.
    m_btnFishBall->setVisible(TsuriInventoryMgr::instance()->getLevel() >=
                              TsuriMgr::factors().tsuriFishDropLevelLimit);
    m_sortUI->attach(this, TsuriMgr::instance()->getRodShopOrder());
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool TsuriShop::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    if (g_tab == TSURI_SHOP_FISH_BALL && !m_btnFishBall->isVisible())
        g_tab = TSURI_SHOP_ROD; // it was another player's
    // Comes after the check of g_tab, which it reads. The offers are not listed here: that is left
    // to showNewOffers().
    refreshTab();
    refreshHUD();
    StageTsuri::g_stageTsuri->showPacketLoading();
    Comm::instance()->tsuriShopGet();
    startLessons("TSURI_SHOP", "shop", "tutorial_tsuri_shop_done");
    return true;
}

bool TsuriShop::close()
{
    if (!UILayerModal::close())
        return false;
    // The stage may be gone by the time the shop closes, so it is checked before it is asked for
    // its spot, and the spot in turn may be null.
    if (TsuriSpot* spot = StageTsuri::g_stageTsuri ? StageTsuri::g_stageTsuri->getSpot() : nullptr)
        spot->showIconStatus();
    return true;
}

// --- Tabs and lists ----------------------------------------------------------------------------------------

void TsuriShop::showTab(TSURI_SHOP_TYPE tab)
{
    // TSURI_SHOP_LAST stands for no tab of its own, so the present one stays, without sound or
    // reload.
    if (tab == TSURI_SHOP_LAST)
        return;
    // Must be set first: refreshTab() and reloadAllTableData() both go by g_tab.
    g_tab = tab;
    refreshTab();
    reloadAllTableData(true);
    SoundMgr::instance()->playEff("ui_tab_touch.mp3");
    if (tab == TSURI_SHOP_BAIT)
        startLessons("TSURI_BAIT", "bait", "tutorial_bait_done");
    else if (tab == TSURI_SHOP_FISH_BALL)
        startLessons("TSURI_FISHBALL_SHOP", "fishball_shop", "tutorial_fishball_shop_done");
}

void TsuriShop::refreshTab()
{
    const struct
    {
        TSURI_SHOP_TYPE tab;
        JellButton* button;
        Node* goods;
    } tabs[] = {{TSURI_SHOP_ROD, m_btnRod, m_rods},
                {TSURI_SHOP_BAIT, m_btnBait, m_baits},
                {TSURI_SHOP_FISH_BALL, m_btnFishBall, m_goods}};
    for (const auto& [tab, button, goods] : tabs) {
        // The button of the present tab is disabled, so the other tabs' buttons are the ones that
        // can be tapped.
        button->setEnabled(tab != g_tab);
        goods->setVisible(tab == g_tab);
    }
    m_sortUI->closePanel();
    m_sortUI->setVisible(g_tab == TSURI_SHOP_ROD);
    m_fishHelp->setVisible(g_tab == TSURI_SHOP_FISH_BALL);
}

template <class List>
void TsuriShop::list(List& goods, TSURI_SHOP_TYPE tab, bool fromStart)
{
    // A list that is not on view is skipped, so reloadAllTableData() can call this for all three
    // and fill just one. The others are filled when showTab() turns to them.
    if (g_tab != tab)
        return;
    // The cards get ids and not pointers, because a new list from the server replaces the items.
    std::vector<int> ids;
    for (const TsuriShopItem* item : TsuriMgr::instance()->getShopItems(tab))
        ids.push_back(item->shop_id);
    goods.show(std::move(ids), fromStart ? List::kFromStart : List::kWhereItWas);
}

void TsuriShop::reloadAllTableData(bool fromStart)
{
    list(*m_rods, TSURI_SHOP_ROD, fromStart);
    list(*m_baits, TSURI_SHOP_BAIT, fromStart);
    list(*m_goods, TSURI_SHOP_FISH_BALL, fromStart);
}

void TsuriShop::showNewOffers()
{
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    // A purchase that is still open was begun with the former offers. shown() gives null for a
    // popup that is not on view.
    UILayerModal* const purchases[] = {stage->shown<TsuriShopRodPopup>(),
                                       stage->shown<TsuriShopFishBallPopup>(),
                                       stage->shown<BuyTsuriItemUI>()};
    for (UILayerModal* popup : purchases)
        if (popup)
            popup->close(); // the price in there may be yesterday's
    // A notice may stay, as it tells of something already bought; a question still carries a
    // price.
    if (auto* box = stage->shown<TsuriShopMsgBox>(); box && box->isQuestion())
        box->close();
    reloadAllTableData(true);

    // Seconds until the reset, which may already have passed. With 3600 left the timer runs 3602
    // seconds; with -50 left it is clamped to 0 and runs 2, so a late reply still leads to a new
    // request.
    const std::int64_t left = TsuriMgr::instance()->getFishBallResetTime() - EnvMgr::instance()->serverNow();
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(std::max<std::int64_t>(left, 0) + kAfterRenewal),
        [] { Comm::instance()->tsuriShopGet(); }, kRenewalTimer);
}

void TsuriShop::refreshHUD()
{
    // The balances are not written here: the stage calls showBalances() in turn. So showBalances()
    // must not call this, or the two would go round in a circle.
    StageTsuri::g_stageTsuri->refreshHUD(false);
}

void TsuriShop::showBalances()
{
    const TsuriInventoryMgr* wallet = TsuriInventoryMgr::instance();
    m_gem->setString(make_string::formatNumber(wallet->getCurrency(CURRENCY_GEM)));
    m_coin->setString(make_string::formatNumber(wallet->getCurrency(CURRENCY_FISH_COIN)));
    m_fishball->setString(make_string::formatNumber(wallet->getCurrency(CURRENCY_FISH_BALL)));
}

void TsuriShop::setSpotTypeFilter(int spotType)
{
    TsuriMgr::instance()->setRodShopItemSpotTypeFilter(spotType);
    reloadAllTableData(true);
}

void TsuriShop::setColorFilter(int colorId)
{
    TsuriMgr::instance()->setRodShopItemColorFilter(colorId);
    reloadAllTableData(true);
}

void TsuriShop::setSortType(int sortType, bool ascend)
{
    TsuriMgr::instance()->setRodShopItemSortType(sortType, ascend);
    // Sorting leaves the list where it was scrolled to, whereas the two filters above take it back
    // to the start.
    reloadAllTableData(false);
}

// --- Buying ------------------------------------------------------------------------------------------------

void TsuriShop::choose(int shopId, Point touched)
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(shopId);
    // An offer that has gone or is sold out is ignored before anything is stored, so the last
    // selection stays as it was.
    if (!item || (g_tab == TSURI_SHOP_FISH_BALL && TsuriMgr::instance()->isFishBallitemSoldOut(*item)))
        return;
    // Stored before a popup or question opens: onItemBuy() takes the id from here, and the stored
    // point is what getSelectedItemWorldPos() gives.
    m_selectedId = shopId;
    m_selectedItemPos = touched;
    m_sortUI->closePanel();
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
    if (g_tab == TSURI_SHOP_ROD)
        openPopup<TsuriShopRodPopup>(shopId);
    else if (g_tab == TSURI_SHOP_FISH_BALL)
        openPopup<TsuriShopFishBallPopup>(shopId);
    else
        askForPurchase(*item);
}

void TsuriShop::askForPurchase(const TsuriShopItem& item)
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    stage->showShopMessage(true, IconUtil::getFromType(item.goods.type, item.goods.id, nullptr, false),
                           item.goods.value, STR::getTsuri(item.goods.id), "");
    // showShopMessage() takes no price, so the box it has put up is looked for afterwards and
    // given one.
    if (auto* question = stage->shown<TsuriShopMsgBox>())
        question->showPrice(item.priceOf());
}

void TsuriShop::onItemBuy()
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(m_selectedId);
    if (!item)
        return logAssert("m_selectedItem is nullptr.");
    const ObjectPrice price = item->priceOf();
    // Only a currency price of at least 1 can be paid here. A free offer, or one priced in
    // something else, is logged and not ordered.
    if (price.kind != Price::Currency || price.value < 1)
        return logAssert("Not implemented.");
    // What is lacking is offered for sale instead of a plain refusal. If the player accepts,
    // itemPurchased() comes back with purchase(true), which does not check the balance again.
    if (const PriceList missing = payment::missing({price}); !missing.empty())
        return BuyTsuriItemUI::offer(this, missing.front());
    purchase(price.id == CURRENCY_GEM);
}

void TsuriShop::purchase(bool isForGems)
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(m_selectedId);
    if (!item)
        return logAssert("m_selectedItem is nullptr.");
    Comm* comm = Comm::instance();
    // The two requests differ in how the offer is paid, and the flag decides, not the offer's own
    // currency: a bait priced in fish coins goes out as a gem purchase after itemPurchased(). The
    // loading sign appears only if the request returns true.
    if (isForGems ? comm->tsuriShopBuyCost(*item, {}, {}) : comm->tsuriShopBuy(*item, {}, {}))
        StageTsuri::g_stageTsuri->showPacketLoading();
}
