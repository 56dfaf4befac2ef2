// The shop of the house: how each thing gets into the room.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseShop.h"
#include "Toolkit/MsgBox.h"
#include "engine/View.h"

namespace {

// The shared end of doCancel and doPurchase. The HUD that tryOn hid comes back before the tutorial
// is activated.
void endTrial(StageHouse& stage)
{
    stage.setHUDVisible(true);
    stage.activateTutorial("STAGE_HOUSE");
}

void doCancel(StageHouse& stage)
{
    // The trial is undone first, while the HUD is still hidden.
    HouseMgr::instance()->rePlaceCountObject();
    endTrial(stage);
}

void doPurchase(StageHouse& stage, int objectId)
{
    const HouseObject* set = HouseMgr::instance()->getObject(objectId);
    // The answer comes later than the question, so the id is looked up again. An unknown id, or a
    // thing without a next price, ends as a cancel.
    if (!set || !set->hasNextPrice(false))
        return doCancel(stage);
    // The HUD then comes back with the answer to that.
    if (!set->isEnoughPrices(false))
        return stage.openBuyObjectUI(stage.getCurrentCountTypeObject(set->type), set);
    HouseMgr::instance()->placeCountObject(set, false);
    endTrial(stage);
}

/// The player sees the room with it before he pays.
void tryOn(StageHouse& stage, const HouseObject& set)
{
    // A false result ends it before there is a question, with the HUD untouched.
    if (!HouseMgr::instance()->tryCountObject(&set))
        return;
    // With a mappable count above 0 the price question is skipped.
    if (HouseInventoryMgr::instance()->getObjectCount(set.id).mappable > 0)
        return HouseMgr::instance()->countObjectPoll(&set);
    stage.mapLayer()->setPurchasePos();
    const auto question =
        MsgBox::createWithFormat(STR::get("ROOM_SHOP_BUY"), MsgBox::BOTTOM, STR::getHouse(set.id));
    // Without a box nobody could answer, and the trial would have no end.
    if (!question)
        return doCancel(stage);
    // The answers keep the id and not the HouseObject. The stage is held by reference, so it must
    // outlive the box, which becomes its child.
    question->setSelector([&stage, id = set.id] { doPurchase(stage, id); }, [&stage] { doCancel(stage); });
    stage.addChild(question, houseZ::kScreen);
    stage.setHUDVisible(false);
}

} // namespace

void HouseShop::placeItem(int objectId)
{
    const HouseObject* kind = HouseMgr::instance()->getObject(objectId);
    if (!kind)
        return logAssert("houseObject is nullptr.");
    StageHouse& stage = *StageHouse::g_stageHouse;
    // From here on just locals are used, so nothing depends on the popup after it has closed.
    close();
    if (kind->isFloorOrWall())
        return tryOn(stage, *kind);
    const Size screen = View::designSize();
    if (HouseMapObject* thing = stage.addMapObject(true, kind, {screen.width / 2, screen.height / 2}))
        stage.setFocusedLayer(thing);
}
