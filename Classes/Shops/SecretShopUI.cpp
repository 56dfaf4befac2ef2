/*
 * Shows the products of the running secret shop event as a row of cards and carries a purchase
 * through. A tap on a card leads to choose, which puts a popup over the shop; the popup's button
 * calls back into buy, and the result of buy decides whether the popup closes or stays with a
 * message. Cards and popup pass on product ids instead of pointers, and each step looks the id up
 * again in the event valid at that moment. What has been bought and how many purchases are still
 * needed is asked of SecretShopMgr, so nothing here keeps a second count.
 */
#include "Shops/SecretShopUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Hud/IconUtil.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "Platform/StatisticsMgr.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"
#include "Shops/Shop.h"
#include "Shops/productLook.h"

namespace {

constexpr const char* kRowFile = "secretshop_item";
constexpr float kRowGap = 5;
constexpr float kPriceIconX = -2; ///< without an amount behind it
constexpr Point kFeetOnCard{0, 0};
constexpr Point kFeetInPopup{0, -30};

SecretShopMgr& shop()
{
    return *SecretShopMgr::instance();
}

/// Null when the event is over.
const SecretShopEventProductList* productOf(int id)
{
    const SecretShopEvent* event = EventMgr::instance()->getValidSecretShopEvent();
    return event ? findEntry(event->products, id, &SecretShopEventProductList::id) : nullptr;
}

// A resident stays locked while leftBuyDeco is above zero; with 2 left it is locked, with 0 it is
// open. Other products are never locked.
bool isLocked(const SecretShopEventProductList& product)
{
    return product.isResident() && shop().leftBuyDeco() > 0;
}

// Only a resident can sell out. An object that has been bought before stays for sale, see stateOf.
bool isSoldOut(const SecretShopEventProductList& product)
{
    return product.isResident() && shop().isBuyItem(product.id);
}

// Gives the name of the sequence the card plays. Sold out is tested before locked, so a resident
// already bought does not fall back to the lock if both hold. An object bought before shows as
// installed, yet its button stays enabled, because neither isLocked nor isSoldOut applies to it.
const char* stateOf(const SecretShopEventProductList& product)
{
    if (isSoldOut(product))
        return "sold out";
    if (isLocked(product))
        return "lock";
    return product.isObject() && shop().isBuyItem(product.id) ? "installed" : "price";
}

Reward rewardOf(const SecretShopEventProductList& product)
{
    return {.type = product.productType, .id = product.productId, .value = 1};
}

/// What is no object of the farm goes with an empty record of one.
Json::Value emptyRecord()
{
    Json::Value record;
    for (const char* key : {"client_action_id", "object_id", "reg_time", "pos_x", "pos_y"})
        record[key] = 0;
    record["is_flip"] = false;
    return record;
}

} // namespace

// --- One product -------------------------------------------------------------------------------------------

void SecretShopTableItem::onUILoaded()
{
    // The function is copied before the call because refresh assigns a new one to onTapped, and
    // replacing a std::function while it runs would destroy the captures it still uses.
    on("onPurchased", [this] {
        if (const auto tapped = onTapped) // it may fill this card anew
            tapped();
    });
}

// Fills the card from scratch. Cards may be filled more than once, so everything that depends on
// the product has to be set here for both outcomes.
void SecretShopTableItem::show(const SecretShopEventProductList& product)
{
    setName("product_" + std::to_string(product.id));
    Player::of(this)->run(stateOf(product));
    showProduct(rewardOf(product), m_image, m_resident, kFeetOnCard);
    // The card has room for one price and takes the last of the list. With an empty list, icon and
    // amount keep what they showed.
    if (const PriceList prices = shop().getObjectPrice(product); !prices.empty()) {
        IconUtil::showPrice(m_priceIcon, prices.back(), true);
        m_price->setString(std::to_string(prices.back().value));
        // The text must be set first, since its width places the icon: an amount 40 wide puts the
        // icon at -2 - 20 = -22.
        m_priceIcon->setPosition(kPriceIconX - m_price->size().width / 2, m_priceIcon->position().y);
    }
    m_countLeft->setString(fillText(STR::get("SECRET_SHOP_NEED_BUY_COUNT"), {shop().leftBuyDeco()}));
    // Ends a running button animation and restores its scale, so that neither carries over to the
    // new product.
    m_purchaseBtn->stopActions();
    m_purchaseBtn->revertScale();
    m_purchaseBtn->setEnabled(!isSoldOut(product) && !isLocked(product));
    m_new->show(product.isResident() && m_purchaseBtn->isEnabled() && shop().isResidentNewMark(false));
}

// --- The shop ----------------------------------------------------------------------------------------------

Ref<SecretShopUI> SecretShopUI::createUIFile()
{
    const auto screen = readUI<SecretShopUI>("secretshop_ui");
    if (!screen)
        logAssert("SecretShopUI loading failed.");
    return screen;
}

void SecretShopUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onTip", [this] { onTip(); });
    // One card is read just to measure it. A card 120 wide gives a row length of 125, the gap
    // included.
    const float length = readUI<SecretShopTableItem>(kRowFile)->size().width + kRowGap;
    m_products = make<ItemList<SecretShopTableItem>>(
        m_tableBoxes, ListLayout{.item = kRowFile,
                                 .rowLength = [length](int) { return length; },
                                 .direction = ScrollView::Direction::Horizontal,
                                 .centred = true});
}

bool SecretShopUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    if (const SecretShopEvent* event = EventMgr::instance()->getValidSecretShopEvent())
        showTimeLeft(*m_timeLeft, event->getRemainTime(), '\n');
    MoneyHUD::showFor(MoneyHUD::SECRET_SHOP);
    shop().markStartSeen(); // the keeper need not call any more
    // Once nothing is left to buy first, the list goes to its last card, where the resident is
    // expected; of five products that is index 4.
    if (shop().isResidentNewMark(false) && shop().leftBuyDeco() < 1)
        m_products->scrollTo(m_products->count() - 1);
    return true;
}

bool SecretShopUI::close()
{
    if (!UILayerModal::close())
        return false;
    shop().isResidentNewMark(true);
    MoneyHUD::showFor(MoneyHUD::NO_SHOP);
    return true;
}

// Works without an event too: the id list is then empty and the row shows no cards. The ids are
// captured by value because the callback fills cards later, when the event's own list may have
// changed.
void SecretShopUI::refresh()
{
    const SecretShopEvent* event = EventMgr::instance()->getValidSecretShopEvent();
    std::vector<int> ids;
    if (event)
        for (const SecretShopEventProductList& product : event->products)
            ids.push_back(product.id);
    m_products->show(ids.size(), [this, ids](SecretShopTableItem& card, int index) {
        const int id = ids[index];
        card.onTapped = [this, id] { choose(id); };
        if (const SecretShopEventProductList* product = productOf(id))
            card.show(*product);
    });
}

void SecretShopUI::choose(int productId)
{
    // The card may be older than the state of the shop, so the product is looked up and checked
    // again before the popup appears.
    const SecretShopEventProductList* product = productOf(productId);
    if (!product || isLocked(*product) || isSoldOut(*product))
        return;
    if (const auto popup = SecretShopBuyPopup::createFromUIFile()) {
        popup->setObject(*product);
        Stage::g_stage->presentOnTop(popup, stageZ::kShop);
    }
}

void SecretShopUI::onTip()
{
    Stage::g_stage->presentOnTop(SecretShopTutorial::createFromUIFile(), stageZ::kDialog);
}

// --- Purchases ---------------------------------------------------------------------------------------------

bool SecretShopUI::buy(int productId)
{
    const SecretShopEventProductList* product = productOf(productId);
    if (!product || !shop().shopOpenState() || isLocked(*product) || isSoldOut(*product)) {
        close(); // another event has begun since, or the product was bought on another phone
        return true;
    }
    // No price is checked on this path. The manager learns which product is being placed before
    // the object appears on the map.
    if (product->isObject()) {
        shop().beginPlacing(productId);
        placeObject(product->productId);
        return true;
    }
    if (refusesGrown(rewardOf(*product)))
        return true;
    // The record sent below names no product, so the id is left with the manager before the
    // request goes out.
    shop().productId = productId;

    const PriceList prices = shop().getObjectPrice(*product);
    // Spending counts as a negative change: 300 paid is reported as -300.
    const auto report = [](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::instance()->setMoneyVariation(currency, -amount);
    };
    // The order of the tests matters: front needs a list that is not empty, and pay must not run
    // for an amount below 1.
    if (prices.empty() || prices.front().value < 1 || !payment::pay(prices, report)) {
        // A price that includes gems leads to the screen for missing gems and counts as handled;
        // for other currencies the popup gives the message.
        if (!payment::hasGem(prices))
            return false;
        Stage::g_stage->openInsufficientDiaUI();
        return true;
    }
    Stage::g_stage->refreshHUD(false);
    Stage::g_stage->showPacketLoading();
    Comm::instance()->secretShopBuyCost(emptyRecord());
    Comm::instance()->flush(); // the player waits for it
    close();
    return true;
}

// Puts the object on the shop's own tile and into the player's hand; putIntoHand accepts null. The
// shop closes even when the object is unknown, so that the farm is free.
void SecretShopUI::placeObject(int objectId)
{
    const MapLayer* map = Stage::g_stage->mapLayer();
    Object* kind = DataMgr::instance()->getObject(objectId);
    if (!map)
        logAssert("Stage has gone.");
    else if (kind)
        Shop::putIntoHand(Stage::g_stage->addMapObjectByTilePos(
            kind, map->getSecretShopPoint(MapLayer::SECRETSHOP_OBJECT_TILE), [](MapObject*) {}));
    close();
}

// --- The question before a purchase ------------------------------------------------------------------------

Ref<SecretShopBuyPopup> SecretShopBuyPopup::createFromUIFile()
{
    return readUI<SecretShopBuyPopup>("secretshop_buy_popup");
}

void SecretShopBuyPopup::onUILoaded()
{
    on("buy", [this] { onBuy(); });
    on("cancel", [this] { close(); });
    on("close", [this] { close(); });
}

void SecretShopBuyPopup::setObject(const SecretShopEventProductList& product)
{
    m_productId = product.id;
    showProduct(rewardOf(product), m_icon, m_resident, kFeetInPopup, m_name);
    showPriceTag(shop().getObjectPrice(product), m_priceIcon, m_price);
}

bool SecretShopBuyPopup::open()
{
    player()->run("open");
    return UILayerModal::open();
}

void SecretShopBuyPopup::onBuy()
{
    // The shop may have closed beneath the popup; then there is nothing to buy from and the popup
    // just closes.
    auto* screen = Stage::g_stage->shown<SecretShopUI>();
    if (!screen || screen->buy(m_productId))
        close();
    else
        Stage::g_stage->showInfoMessage(STR::get("SECRET_SHOP_TOO_LITTLE"));
}

// --- How the shop works ------------------------------------------------------------------------------------

Ref<SecretShopTutorial> SecretShopTutorial::createFromUIFile()
{
    return readUI<SecretShopTutorial>("tutor_popup_secretshop");
}

void SecretShopTutorial::onUILoaded()
{
    on("onOk", [this] { close(); });
}
