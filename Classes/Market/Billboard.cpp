/*
 * A tap opens the adverts for a player of sufficient level, and below it shows a hint beside the
 * board.
 */
#include "Market/Billboard.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "Market/RoadsideShopMgr.h"

bool Billboard::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

void Billboard::onTouched(Touch*)
{
    doRandAni("click");
    if (InventoryMgr::instance()->getLevel() < RoadsideShopMgr::kUnlockLevel)
        return BuildingUnlockInfoUI::showBeside(this);
    Stage::g_stage->openBillboardUI();
    // Without fresh adverts the screen waits until processRoadshopAdGet() refreshes it.
    if (RoadsideShopMgr::instance()->hasFreshAdverts())
        run(call([] { Stage::g_stage->refreshBillboardUI(false, false); }));
    else
        Comm::instance()->roadshopAdGet();
}
