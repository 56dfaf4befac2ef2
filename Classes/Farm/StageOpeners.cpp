// The stage: popups and screens of objects and stores.
// Those of the progress and unlock popups are in Buildings/StageBuildings.cpp, those of harvests
// and pastures in Growing/StageGrowing.cpp.
#include "Farm/Stage.h"

#include "Buildings/Building.h"
#include "Buildings/FishShowUI.h"
#include "Buildings/FisherUI.h"
#include "Data/Object.h"
#include "Farm/StageLayout.h"
#include "Growing/Field.h"
#include "Growing/SeedUI.h"
#include "Inventory/InventoryExpandUI.h"
#include "Inventory/InventoryUI.h"
#include "MapObjects/MapExpand.h"
#include "MapObjects/MapExpandUI.h"
#include "MapObjects/RemoveUI.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Log.h"

namespace {

// Opens the popups and screens of map objects, silo and barn. The modeless popups are children the
// stage already has: they are found by type, given their object and passed to openUIModaless. The
// other screens are created from their UI file for each opening and handed to present. Where a
// popup needs an object or prices, it gets them before it opens.
void offerTool(Stage& stage, MapObject* object, const char* look)
{
    auto* popup = stage.firstChild<RemoveUI>();
    if (!popup || !object)
        return;
    popup->setMapObject(object);
    popup->player()->run(look);
    stage.openUIModaless(popup, object);
}

} // namespace

void Stage::openUIModaless(UILayerModaless* popup, MapObject* object)
{
    if (!popup)
        return;
    openUI(popup);
    // openUI may leave the popup closed; returning here keeps the menus usable, as no closing
    // would follow to switch them on again.
    if (!popup->isOpen())
        return;
    adjustUIAndMapPos(popup, object);
    // Stage::onScreenClosed switches these on again, the banner only if it is visible.
    for (Menu* menu : {m_socialBtnMenu.get(), m_shopBtnMenu.get(), m_bannerMenu.get()})
        menu->setEnabled(false);
}

void Stage::openSeedUI(Field* field)
{
    // The popup is looked up first, then both are tested, so a null field opens nothing.
    if (auto* popup = firstChild<SeedUI>(); popup && field) {
        popup->setField(field);
        openUIModaless(popup, field);
    }
}

void Stage::openFisherUI(Building* fisher)
{
    if (auto* popup = firstChild<FisherUI>()) {
        popup->setFisher(fisher);
        openUIModaless(popup, fisher);
    }
}

void Stage::openFishShowUI(Item* fish, MapObject* fisher)
{
    if (const auto screen = FishShowUI::createFromUIFile()) {
        screen->setInfo(fish, fisher);
        present(screen);
    }
}

void Stage::openRemoveUI(MapObject* object)
{
    offerTool(*this, object, "open");
}

void Stage::openRemoveUIWithHelpRequest(MapObject* object)
{
    offerTool(*this, object, "request_help_open");
}

void Stage::openMapExpandUI(MapObject* object)
{
    // An object of another class gives a null plot, and a plot without its record is refused too;
    // in both cases no screen is created.
    auto* plot = dynamic_cast<MapExpand*>(object);
    const auto popup = plot && plot->object() ? MapExpandUI::createFromUIFile() : nullptr;
    if (!popup)
        return;
    popup->setExpandPrices(plot, plot->object()->getNextObjectPrices(true));
    present(popup);
}

// --- Silo and barn -----------------------------------------------------------------------------------------

void Stage::openSiloUI()
{
    // Silo and barn share one class, and the argument chooses between them; the expansion screens
    // below work the same way.
    present(InventoryUI::createFromUIFile(Item::SILO), stageZ::kInventory);
}

void Stage::openBarnUI()
{
    present(InventoryUI::createFromUIFile(Item::BARN), stageZ::kInventory);
}

void Stage::openSiloExpandUI()
{
    present(InventoryExpandUI::createFromUIFile(Item::SILO), stageZ::kInventory);
}

void Stage::openBarnExpandUI()
{
    present(InventoryExpandUI::createFromUIFile(Item::BARN), stageZ::kInventory);
}
