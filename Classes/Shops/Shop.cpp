/*
 * Runs the board of the object shop: opening and closing it, jumping to a kind, and turning a
 * tapped card into the question before a purchase. The board outlives its closing, so open reloads
 * the table and close clears the marks the player has now seen. A tap goes from the table layer to
 * choose and on to the shared ShopBuyPopup, which calls placeObject on the shop. Tutorial steps
 * are readied and saved only on the player's own farm.
 */
#include "Shops/Shop.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Hud/MoneyHUD.h"
#include "Shops/ShopBuyPopup.h"
#include "Shops/ShopTableLayer.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

namespace {

constexpr float kBoardOverhang = 15;

} // namespace

Ref<Shop> Shop::createFromUIFile()
{
    return readUI<Shop>("shop_hj", ClassTable().add<ShopTableLayer>("ShopTableLayer"));
}

Shop::Shop() : m_tableLayer(this, "table_layer") {}

Shop::~Shop() = default;

void Shop::onUILoaded()
{
    on("on_close_btn", [this] { close(); });
    m_tableLayer->onChosen([this](const ShopTableItem& item) { choose(item); });
    // Loading fills m_unlocked, and refreshNewMark turns that list into marks, so the order must
    // stay.
    loadUnlockObjectInfo();
    refreshNewMark();
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool Shop::open()
{
    if (!UILayerModal::open())
        return false;
    // Reloading comes before scrolling, because a closed shop skips reloads and its rows may be
    // out of date.
    m_tableLayer->reload();
    m_tableLayer->scrollToNewObject();
    MoneyHUD::showFor(MoneyHUD::OBJECT_SHOP);
    player()->run("open");
    if (EnvMgr::instance()->isOwnHome()) {
        TutorialMgr::loadTutorial("SHOP", true);
        TutorialMgr::readyTutorial("SHOP");
    }
    // The saved list has done its work once the shop is seen. The marks themselves live on in
    // memory until close.
    removeUnlockObjectInfo();
    return true;
}

bool Shop::close()
{
    // A second call does nothing, so marks and tutorial state are not handled twice.
    if (!isOpen())
        return false;
    // The question belongs to the board and is closed before it.
    if (auto* popup = firstChild<ShopBuyPopup>())
        popup->close();
    if (Stage::g_stage->isShopNewMarkVisible())
        clearNewMarks();
    m_tableLayer->bounceCellObject(0);
    player()->run("close");
    UILayerModal::close();

    MoneyHUD::showFor(MoneyHUD::NO_SHOP);
    if (EnvMgr::instance()->isOwnHome())
        TutorialMgr::saveTutorial("SHOP");
    Stage::g_stage->activateTutorial("STAGE");
    return true;
}

void Shop::onLeaving()
{
    if (EnvMgr::instance()->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
}

void Shop::openObject(const std::string& code)
{
    // Index 7 with two cards to a row gives row 3. Row and id are worked out before openShop, so
    // the iterator is not needed after a call that may change the list.
    const std::vector<Object*>& list = DataMgr::instance()->m_shopList;
    const auto found = std::ranges::find_if(
        list, [&](const Object* object) { return object->id != 0 && object->code == code; });
    if (found == list.end())
        return;
    const int row = static_cast<int>(found - list.begin()) / ShopTableCell::kItems;
    const int objectId = (*found)->id;
    if (!isOpen())
        Stage::g_stage->openShop();
    if (!isOpen()) // the tutorial has not come so far
        return;
    m_tableLayer->setCellPositionOnTop(row);
    m_tableLayer->bounceCellObject(objectId);
}

// Every purchase and level asks for these two; a closed shop catches up when it opens.

void Shop::reloadAllTableData()
{
    if (isOpen())
        m_tableLayer->reload();
}

void Shop::refreshAllTableData()
{
    if (isOpen())
        m_tableLayer->refresh();
}

// --- The tutorial ------------------------------------------------------------------------------------------

void Shop::activateIndicator(int index)
{
    m_tableLayer->activateIndicator(index);
}

void Shop::deactivateIndicator()
{
    if (isIndicatorActivated())
        m_tableLayer->deactivateIndicator();
}

bool Shop::isIndicatorActivated() const
{
    return m_tableLayer->isIndicatorActivated();
}

void Shop::showIndicatorGuide()
{
    TutorialMgr::runIndicatorGuide("SHOP");
    Stage::g_stage->refreshHUD(false);
}

// --- Touches -----------------------------------------------------------------------------------------------

bool Shop::isSelected(Point world)
{
    // The board also counts as hit up to 15 units beyond its edge.
    return isOpen() && m_shopBg->hit(world, kBoardOverhang);
}

void Shop::choose(const ShopTableItem& item)
{
    const Object* object = item.getObject();
    if (!object)
        return;
    // A full pasture is reported here, before the question, because placing an animal later needs
    // a free spot.
    if (object->type == "ANIMAL" && Stage::g_stage->isPastureFull(object->code))
        return Stage::g_stage->showInfoMessage(STR::get("NEED_MORE_PASTURE"));

    const auto popup = ShopBuyPopup::createFromUIFile();
    if (!popup)
        return;
    popup->setObject(object);
    // The popup is shared and may still hang under this shop from the last purchase.
    if (popup->parent() != this)
        popup->moveInto(this);
    if (!isIndicatorActivated()) {
        popup->open();
        return;
    }
    // The tutorial's finger goes on to the button at once, so the popup must not move.
    popup->showAtRest();
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}
