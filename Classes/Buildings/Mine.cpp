/*
 * Gives ToolBuilding the mine's tools, requests and popups, and takes the finds of each tool from
 * the predictions in DataMgr. A touch is tried in a fixed order: unlocking, the building site,
 * gathering, and last the choice of tools.
 */
#include "Buildings/Mine.h"

#include "Base/ScreenLog.h"
#include "Buildings/UnlockObjectUI.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "Toolkit/MsgBox.h"

Mine::Mine()
    : ToolBuilding({.name = "Mine",
                    .tools = {kBareHands, kPickaxe, kDynamite},
                    .freeTool = kBareHands,
                    .make = &Comm::mineMake,
                    .makeCost = &Comm::mineMakeCost,
                    .finish = &Comm::mineFinish,
                    .gather = &Comm::mineGather})
{
}

void Mine::deserialize(const Json::Value& record)
{
    Building::deserialize(record);
    timeTools();
}

void Mine::offerUnlock()
{
    bounce();
    // The bounce answers the touch either way; the level then decides between the unlock popup and
    // the note on what is still needed.
    if (DataMgr::instance()->isUnlockedObject(objectId(), InventoryMgr::instance()->getLevel()))
        UnlockObjectUI::openFor(*Stage::g_stage, this, "unlock_object_ui_mine");
    else
        BuildingUnlockInfoUI::showBeside(this);
}

void Mine::onTouched(Touch* touch)
{
    // Not open and with no opening time means that building has not begun. Once a time is set,
    // touchSite() gets the touch first, and gathering is tried only on an open mine; if it takes
    // nothing, the base class goes on.
    if (Stage::g_stage && !m_isOpen && m_openableTime == 0)
        offerUnlock();
    else if (!touchSite() && !(m_isOpen && gatherItem(true)))
        ToolBuilding::onTouched(touch);
}

void Mine::offerTools(Stage& stage)
{
    stage.openMineUI(this);
}

void Mine::offerToBuy(Stage& stage, Item* tool)
{
    stage.openBuyItemUIAsMake(this, tool, 0);
}

const std::vector<Reward>* Mine::nextFinds(int tool) const
{
    return DataMgr::instance()->getPredictMine(tool);
}

void Mine::forgetFinds(int tool)
{
    DataMgr::instance()->removePredictMine(tool);
}

void Mine::onFindsUnknown()
{
    logAssert("Mine predict result_list is null");
    MsgBox::show("Error No PredictMine");
}
