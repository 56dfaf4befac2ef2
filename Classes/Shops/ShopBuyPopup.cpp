#include "Shops/ShopBuyPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Shops/Shop.h"
#include "Shops/productLook.h"
#include "Tutorial/TutorialMgr.h"

#include <limits>
#include <map>

namespace {

constexpr float kPriceMiddle = 24;

struct GuidedPurchase
{
    const char* flag; ///< that the tutorial has set by then; null: from the start
    int untilPlaced = std::numeric_limits<int>::max();
};

const std::map<int, GuidedPurchase> kGuidedPurchases = {
    {500001, {"FIELD_OPEN", 9}}, {500003, {"COWPASTURE_OPEN"}}, {500005, {"FEEDMILL_OPEN"}},
    {500009, {"DAIRY_OPEN"}},    {500010, {"BAKERY_OPEN"}},     {500025, {nullptr, 3}},
    {500026, {"COW_OPEN", 1}},
};

bool isGuided(int objectId)
{
    const auto found = kGuidedPurchases.find(objectId);
    if (!TutorialMgr::g_tutorialOn || found == kGuidedPurchases.end())
        return false;
    const auto& [flag, untilPlaced] = found->second;
    return (!flag || TutorialMgr::isFlagSet(flag)) &&
           InventoryMgr::instance()->getObjectCountMapped(objectId) < untilPlaced;
}

} // namespace

Ref<ShopBuyPopup> ShopBuyPopup::createFromUIFile()
{
    if (!g_shopBuyPopup)
        g_shopBuyPopup = readUI<ShopBuyPopup>("shop_buy_popup");
    if (!g_shopBuyPopup)
        logAssert("The object should not be nullptr");
    return g_shopBuyPopup;
}

void ShopBuyPopup::onUILoaded()
{
    m_keepTextures = true; // the shelves behind it scroll on afterwards
    on("buy", [this] { onBuy(); });
    on("cancel", [this] { close(); });
    on("close", [this] { close(); });
}

void ShopBuyPopup::setObject(const Object* object)
{
    m_objectId = object->id;
    m_name->setString(object->getName());
    m_icon->setVisible(m_icon->swapPicture(object->code + "_icon.png"));

    const int stored = InventoryMgr::instance()->getObjectCountMappable(object->id);
    const bool isExterior = object->type == "HOUSE_EXTERIOR";
    const bool isStocked =
        stored > 0 && (isExterior || object->type == "DECORATION" || object->type == "SIGN_DECORATION");
    m_title->setString(STR::get(isStocked ? "SHOP_BUY_POPUP_TITLE_STOCKED" : "SHOP_BUY_POPUP_TITLE"));
    m_buy->setString(STR::get(isStocked ? "PLACE" : "BUY"));
    if (isStocked)
        showStock(isExterior ? 1 : stored);
    else
        showPriceTag(object->getNextObjectPrices(false), m_priceIcon, m_price);

    // The last closing has cut their swing short.
    for (JellButton* button : {m_buyBtn.get(), m_cancelBtn.get()}) {
        button->stopActions();
        button->setScale(1);
    }
    refreshIndicator();
}

void ShopBuyPopup::showStock(int count)
{
    m_priceIcon->setVisible(false);
    m_price->setString(make_string::format("x%d", count));
    m_price->setPosition(kPriceMiddle - m_price->size().width / 2, m_price->position().y);
}

void ShopBuyPopup::refreshIndicator()
{
    if (!isGuided(m_objectId))
        m_buyIndicator->indicate(false);
    else if (const Shop* shop = Stage::g_stage->shop(); shop && shop->isIndicatorActivated())
        m_buyIndicator->indicate(true);
}

bool ShopBuyPopup::open()
{
    player()->run("open");
    return UILayerModal::open();
}

void ShopBuyPopup::showAtRest()
{
    player()->run("rest");
    setVisible(true);
}

void ShopBuyPopup::onBuy()
{
    if (auto* shop = dynamic_cast<Shop*>(parent()))
        shop->placeObject(m_objectId);
    close();
}
