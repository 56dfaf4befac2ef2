/*
 * Runs the two tabs of the shop and the popups that open from them. m_tab decides which of the two
 * layers is filled, refreshed and scrolled; both take their entries from HouseMgr. Opening shows
 * the furniture at once and asks the server for the room coin goods, whose answer arrives in
 * onHouseShopRoomCoinGet() and sets a timer for the next request. A tapped card comes back as an
 * id, is looked up again and opens its popup as a child of the shop. While the tutorial's finger
 * is active, scrolling and the furniture popup behave differently.
 */
#include "House/Shops/HouseShop.h"

#include "Base/EnvMgr.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseShopBuyPopup.h"
#include "House/Shops/HouseShopRoomCoinPopup.h"
#include "Toolkit/SimpleTimer.h"

#include <algorithm>

namespace {

constexpr const char* kLessons = "SHOP_HOUSE";

StageHouse& stage()
{
    return *StageHouse::g_stageHouse;
}

bool hasNew(const std::vector<HouseShopItem>& items)
{
    return std::ranges::any_of(items, &HouseShopItem::isNew);
}

} // namespace

// The layers are reached through Named members of these classes, so the UI file's class names are
// bound to them here.
Ref<HouseShop> HouseShop::createFromUIFile()
{
    return readUI<HouseShop>("house_shop", ClassTable()
                                               .add<HouseShopTableLayer>("HouseShopTableLayer")
                                               .add<HouseShopRoomCoinLayer>("HouseShopRoomCoinLayer"));
}

void HouseShop::onUILoaded()
{
    on("on_close_btn", [this] { close(); });
    on("on_shop", [this] { showTab(HOUSE_SHOP_DECO, "house_shop"); });
    on("on_roomcoin_shop", [this] { showTab(HOUSE_SHOP_ROOM_COIN, "interior_shop"); });
    on("on_help", [] { stage().presentOnTop(HouseShopHelpPopup::createFromUIFile(), houseZ::kList); });

    m_tableLayer->setUp();
    m_tableLayer->onChosen([this](int objectId) { choose(objectId); });
    m_roomCoinLayer->setCards(
        {.item = "house_shop_item_interior", .perRow = 4, .backdrop = "house_shop_item_interior_row"},
        "HOUSE_SHOP_ITEM", [](HouseShopRoomCoinItem& card, int shopId) { card.setItem(shopId); });
    m_roomCoinLayer->onChosen([this](int shopId) { chooseForRoomCoins(shopId); });
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool HouseShop::open()
{
    if (!UILayerModal::open())
        return false;
    refreshNewMark();
    reloadAllTableData();
    // The list is filled before its place is restored. kNoOffset means that no place is stored.
    // showTab() below fills the list again where it was, but then moves on to the first new thing
    // if there is one.
    if (const Point place = HouseMgr::instance()->m_shopScrollOffset; place != HouseMgr::kNoOffset)
        m_tableLayer->setOffset(place);
    showTab(HOUSE_SHOP_DECO, "open");
    // onHouseShopRoomCoinGet() takes this loading sign away again.
    stage().showPacketLoading();
    Comm::instance()->houseShopRoomCoinGet();
    HouseTutorialMgr::instance()->loadHouseTutorial(kLessons, true);
    HouseTutorialMgr::instance()->readyHouseTutorial(kLessons);
    return true;
}

bool HouseShop::close()
{
    // A second call stops here, so the scroll place and the tutorial are saved once for each
    // opening.
    if (!isOpen())
        return false;
    HouseMgr::instance()->m_shopScrollOffset = m_tableLayer->offset();
    // Filling the cards has noted what was seen; the marks are cleared only on closing, so they
    // stay while the player looks around.
    HouseMgr::instance()->clearNewMarks();
    HouseTutorialMgr::instance()->saveHouseTutorial(kLessons);
    return UILayerModal::close();
}

void HouseShop::onLeaving()
{
    if (HouseHUD* hud = stage().houseHUD())
        hud->refreshGachaTicket();
    stage().activateTutorial("STAGE_HOUSE");
}

// --- Tabs and lists ----------------------------------------------------------------------------------------

void HouseShop::showTab(HOUSE_SHOP_TYPE tab, const char* sequence)
{
    // The tab is set first because reloadAllTableData() and scrollToNewItem() below choose their
    // layer by it.
    m_tab = tab;
    const bool isForCoins = tab == HOUSE_SHOP_ROOM_COIN;
    // The button of the tab in sight is disabled and the other one enabled.
    m_shopTab->setEnabled(isForCoins);
    m_roomCoinTab->setEnabled(!isForCoins);
    m_tableLayer->setVisible(!isForCoins);
    m_roomCoinLayer->setVisible(isForCoins);
    m_roomCoinHelp->setVisible(isForCoins);
    refreshRoomCoin();
    reloadAllTableData();
    if (!isIndicatorActivated()) // the finger stays in sight
        scrollToNewItem();
    player()->run(sequence);
}

// Furniture is listed by object id and room coin goods by shop id, as choose() and
// chooseForRoomCoins() expect them back. Both lists are gathered, but only the layer in sight is
// given its own.
void HouseShop::reloadAllTableData()
{
    std::vector<int> things, goods;
    for (const HouseShopItem& item : HouseMgr::instance()->getShopItems())
        things.push_back(item.objectId());
    for (const HouseShopItem& item : HouseMgr::instance()->getRoomCoinShopItems())
        goods.push_back(item.shopId);
    // A card that is filled counts as seen.
    if (m_tab == HOUSE_SHOP_DECO)
        m_tableLayer->show(std::move(things), m_tableLayer->kWhereItWas);
    else
        m_roomCoinLayer->show(std::move(goods), m_roomCoinLayer->kWhereItWas);
}

void HouseShop::refreshAllTableData()
{
    if (m_tab == HOUSE_SHOP_DECO)
        m_tableLayer->refresh();
    else
        m_roomCoinLayer->refresh();
}

void HouseShop::scrollToNewItem()
{
    const HouseMgr* data = HouseMgr::instance();
    const auto& items = m_tab == HOUSE_SHOP_DECO ? data->getShopItems() : data->getRoomCoinShopItems();
    const auto found = std::ranges::find_if(items, &HouseShopItem::isNew);
    // The index in the records is also the place in the layer, because reloadAllTableData() adds
    // one entry for each record in the same order. Sorting or filtering there would make this
    // scroll to the wrong card.
    const int index = static_cast<int>(found - items.begin());
    if (found != items.end() && m_tab == HOUSE_SHOP_DECO)
        m_tableLayer->scrollTo(index);
    else if (found != items.end())
        m_roomCoinLayer->scrollTo(index);
}

void HouseShop::refreshNewMark()
{
    HouseMgr* data = HouseMgr::instance();
    // The list of marks is brought up to date first, since hasNew() reads isNew from the records.
    // Without any goods for room coins their tab button is hidden.
    data->refreshNewMarkList();
    m_shopNew->show(hasNew(data->getShopItems()));
    m_coinNew->show(hasNew(data->getRoomCoinShopItems()));
    m_roomCoinTab->setVisible(!data->getRoomCoinShopItems().empty());
}

void HouseShop::onHouseShopRoomCoinGet()
{
    shopRoomCoinPopupClose(); // its goods may be yesterday's
    refreshNewMark();
    // The furniture tab needs no new cards here; the goods are read when the player changes to
    // their tab, as showTab() reloads.
    if (m_tab == HOUSE_SHOP_ROOM_COIN)
        reloadAllTableData();
    stage().hidePacketLoading();

    const std::int64_t left = HouseMgr::instance()->m_roomCoinResetTime - EnvMgr::instance()->serverNow();
    // The extra 1 lets the request go out after the reset and not on its edge: with a reset time
    // of 1000 and a server time of 940, the timer gets 61. Its answer comes back to this method,
    // which sets the next timer.
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(left + 1), [] { Comm::instance()->houseShopRoomCoinGet(); },
        "HouseShopRoomCoin");
}

void HouseShop::refreshRoomCoin()
{
    m_roomCoinCount->setString(
        make_string::formatNumber(HouseInventoryMgr::instance()->getCurrency(CURRENCY_ROOM_COIN)));
}

// --- Choosing ----------------------------------------------------------------------------------------------

void HouseShop::choose(int objectId)
{
    const HouseObject* kind = HouseMgr::instance()->getObject(objectId);
    // The state is worked out afresh at the tap, so a thing that is locked or sold out opens
    // nothing, whatever its card still shows.
    const auto popup =
        kind && HouseShopTableItem::isForSale(*kind) ? HouseShopBuyPopup::createFromUIFile() : nullptr;
    if (!popup)
        return;
    popup->setItem(*kind, isIndicatorActivated());
    popup->moveInto(this);
    if (isIndicatorActivated())
        popup->showAtRest(); // the finger goes on to its button at once
    else
        popup->open();
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

void HouseShop::chooseForRoomCoins(int shopId)
{
    const HouseShopItem* item = HouseMgr::instance()->getRoomCoinShopItem(shopId);
    // Goods that have gone from the list or are sold out open nothing.
    const auto popup = item && !item->isSoldOut() ? HouseShopRoomCoinPopup::createFromUIFile() : nullptr;
    if (!popup)
        return;
    popup->setItem(shopId);
    popup->moveInto(this);
    popup->open();
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

void HouseShop::shopRoomCoinPopupClose()
{
    // chooseForRoomCoins() moves the popup into the shop, so it is found among the children and
    // needs no member of its own.
    if (auto* popup = firstChild<HouseShopRoomCoinPopup>(); popup && popup->isOpen())
        popup->close();
}

// --- The tutorial ------------------------------------------------------------------------------------------

void HouseShop::activateIndicator(int objectId, int index)
{
    const std::vector<int>& things = m_tableLayer->entries();
    // The object id wins over the index if it is in the list. With entries 11, 12, 13 and object
    // id 12 the finger goes to place 1; with id 0, or an id that is not listed, it goes to the
    // given index.
    const auto found = objectId > 0 ? std::ranges::find(things, objectId) : things.end();
    m_tableLayer->activateIndicator(found != things.end() ? static_cast<int>(found - things.begin()) : index,
                                    true);
}

// HouseShopTableLayer::disabledItemTouched() calls this when a card other than the one pointed at
// is tapped.
void HouseShop::showIndicatorGuide()
{
    HouseTutorialMgr::instance()->runIndicatorGuide(kLessons);
    stage().refreshHUD(false);
}

// --- Tips --------------------------------------------------------------------------------------------------

Ref<HouseShopHelpPopup> HouseShopHelpPopup::createFromUIFile()
{
    return readUI<HouseShopHelpPopup>("tutor_popup_interior_tip");
}

void HouseShopHelpPopup::onUILoaded()
{
    on("onOk", [this] { close(); });
}
