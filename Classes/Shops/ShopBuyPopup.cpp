/*
 * Asks before a shop object goes onto the farm and points a finger at the buy button when the
 * tutorial leads the purchase. Shop::choose fills the one shared popup through setObject; onBuy
 * hands the id back to the shop that holds it.
 */
#include "Shops/ShopBuyPopup.h"

#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Shops/Shop.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>
#include <limits>
#include <map>

namespace {

// A purchase is guided while its flag is set and fewer than untilPlaced of the kind stand on the
// farm. For 500001 the eighth still counts as guided, since 8 < 9, but with nine placed it ends.
// The default limit never ends it.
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
    // A failed read leaves the shared reference null, so the next call tries again.
    if (!g_shopBuyPopup)
        g_shopBuyPopup = readUI<ShopBuyPopup>("shop_buy_popup");
    if (!g_shopBuyPopup)
        logAssert("The object should not be nullptr");
    return g_shopBuyPopup;
}

void ShopBuyPopup::setObject(const Object* object)
{
    m_objectId = object->id;
    // Decorations and signs offer all that is in store; a house exterior offers one at most, so 3
    // stored become 1; other kinds offer none.
    int stored = InventoryMgr::instance()->getObjectCountMappable(object->id);
    if (object->type == "HOUSE_EXTERIOR")
        stored = std::min(stored, 1);
    else if (object->type != "DECORATION" && object->type != "SIGN_DECORATION")
        stored = 0;
    ask(*object, object->getName(), stored);
    refreshIndicator();
}

void ShopBuyPopup::refreshIndicator()
{
    if (!isGuided(m_objectId))
        m_buyIndicator->indicate(false);
    else if (const Shop* shop = Stage::g_stage->shop(); shop && shop->isIndicatorActivated())
        m_buyIndicator->indicate(true);
}

void ShopBuyPopup::onBuy()
{
    // placeObject closes the shop, and the popup with it if the shop was open; the close below
    // also covers any other parent.
    if (auto* shop = dynamic_cast<Shop*>(parent()))
        shop->placeObject(m_objectId);
    close();
}
