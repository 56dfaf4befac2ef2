// The stage: popups and screens of objects and stores.
// Those of the progress and unlock popups are in Buildings/StageBuildings.cpp, those of harvests
// and pastures in Growing/StageGrowing.cpp.
#include "Farm/Stage.h"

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

void offerTool(Stage& stage, MapObject* object, const char* look)
{
    auto* popup = stage.firstChild<RemoveUI>();
    if (!popup || !object)
        return;
    popup->setMapObject(object);
    popup->player()->run(look);
    stage.openUIModaless(popup, object);
}

template <class Screen>
void openStore(Stage& stage, Item::INVENTORY_TYPE store)
{
    if (const auto screen = Screen::createFromUIFile(store)) {
        stage.addChild(screen, stageZ::kInventory);
        stage.openUI(screen);
    }
}

} // namespace

void Stage::openUIModaless(UILayerModaless* popup, MapObject* object)
{
    if (!popup)
        return;
    openUI(popup);
    if (!popup->isOpen())
        return;
    adjustUIAndMapPos(popup, object);
    for (Menu* menu : {m_socialBtnMenu.get(), m_shopBtnMenu.get(), m_bannerMenu.get()})
        menu->setEnabled(false);
}

void Stage::openSeedUI(Field* field)
{
    if (auto* popup = firstChild<SeedUI>(); popup && field) {
        popup->setField(field);
        openUIModaless(popup, field);
    }
}

void Stage::openFisherUI(Building*)
{
    PENDING("producing: Stage::openFisherUI");
}

void Stage::openFishShowUI(Item*, MapObject*)
{
    PENDING("producing: Stage::openFishShowUI");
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
    auto* plot = dynamic_cast<MapExpand*>(object);
    const auto popup = plot && plot->object() ? MapExpandUI::createFromUIFile() : nullptr;
    if (!popup)
        return;
    popup->setExpandPrices(plot, plot->object()->getNextObjectPrices(true));
    addChild(popup);
    openUI(popup);
}

// --- Silo and barn -----------------------------------------------------------------------------------------

void Stage::openSiloUI()
{
    openStore<InventoryUI>(*this, Item::SILO);
}

void Stage::openBarnUI()
{
    openStore<InventoryUI>(*this, Item::BARN);
}

void Stage::openSiloExpandUI()
{
    openStore<InventoryExpandUI>(*this, Item::SILO);
}

void Stage::openBarnExpandUI()
{
    openStore<InventoryExpandUI>(*this, Item::BARN);
}
