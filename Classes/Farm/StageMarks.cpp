// The stage: the shop, and marks on the HUD.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/StageLayout.h"
#include "Progress/Level.h"
#include "Progress/MasteryOrderBuyPopup.h"
#include "Shops/SecretShopMgr.h"
#include "Shops/Shop.h"
#include "Shops/ShopBuyPopup.h"
#include "Toolkit/JellButton.h"
#include "Tutorial/TutorialMgr.h"

#include <charconv>

namespace {

// Keeps the shop screen and the marks on the shop button. loadShop creates the screen once for the
// stage's state, and the other methods reach it through shop(), which is null until then. The
// count of new goods lives only in the badge's label, where setShopNewMark reads it back to add to
// it. The wish for a finger is stored apart from its display, so it can be hidden while an object
// is moved and then return.
constexpr Point kShopBtnFinger{36, 48};
// The same tag is used at each level: the badge under the button, the badge's child, and the label
// in that.
constexpr int kBadgeTag = 0;

struct ObjectShop
{
    Ref<Shop> screen;
    bool wantsFinger = false; ///< also while a moved object keeps it away
};

Label* numberOf(const Node* badge)
{
    // Neither step is tested, so the badge must have this structure and end in a Label.
    return static_cast<Label*>(badge->childByTag(kBadgeTag)->childByTag(kBadgeTag));
}

} // namespace

// --- The shop ----------------------------------------------------------------------------------------------

void Stage::loadShop()
{
    // A second call keeps the screen that is already there; the assertion is logged only if
    // creating one gives null.
    if (!shop() && !(stageState<ObjectShop>().screen = Shop::createFromUIFile()))
        logAssert("Failed to load shop.");
}

Shop* Stage::shop()
{
    return stageState<ObjectShop>().screen;
}

void Stage::openShop()
{
    if (!expectFlag("COIN_OPEN"))
        return;
    if (!shop())
        return logAssert("m_shop is nullptr.");
    if (shop()->isOpen()) {
        ScreenLog::instance()->trace("shop already opened");
        return;
    }
    SecretShopMgr::instance()->buying = false;
    present(shop(), stageZ::kShop);
    tutorial("STAGE")->active = false;
}

void Stage::openShopObject(int objectId)
{
    const Object* object = DataMgr::instance()->getObject(objectId);
    if (!object)
        return logError("object is NULL in showShopObject.");
    if (!shop())
        return logError("m_shop is NULL in showShopObject.");
    // The shop finds its goods by code, hence the lookup from the id first.
    shop()->openObject(object->code);
}

void Stage::refreshShop(bool reload)
{
    if (shop())
        reload ? shop()->reloadAllTableData() : shop()->refreshAllTableData();
}

void Stage::clearGlobalVariable()
{
    ShopBuyPopup::g_shopBuyPopup = nullptr;
    MasteryOrderBuyPopup::g_MasteryOrderBuyPopup = nullptr;
}

// --- Marks and fingers -------------------------------------------------------------------------------------

void Stage::setShopNewMark(int count)
{
    Node* badge = m_shopBtn->childByTag(kBadgeTag);
    if (count == 0)
        return badge->setVisible(false);
    int shown = 0;
    // A hidden badge counts from 0, whatever its old text: a visible 3 plus 2 becomes 5, a hidden
    // 3 plus 2 becomes 2.
    if (const std::string& text = numberOf(badge)->text(); badge->isVisible())
        std::from_chars(text.data(), text.data() + text.size(), shown);
    numberOf(badge)->setString(std::to_string(shown + count));
    badge->setVisible(true);
}

bool Stage::isShopNewMarkVisible() const
{
    return m_shopBtn->childByTag(kBadgeTag)->isVisible();
}

void Stage::showShopBtnIndicator(bool show)
{
    stageState<ObjectShop>().wantsFinger = show;
    showShopBtnIndicatorIfExist(!isMapObjectEditUIVisible());
}

void Stage::showShopBtnIndicatorIfExist(bool show)
{
    // Passing false hides the finger but leaves the wish, so a later true brings it back.
    m_shopBtn->indicate(show && stageState<ObjectShop>().wantsFinger, kShopBtnFinger, "SHOP");
}

void Stage::showGachaBtnIndicator(bool show)
{
    if (m_level)
        m_level->showGachaBtnIndicator(show);
}
