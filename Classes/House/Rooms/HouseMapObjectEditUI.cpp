#include "House/Rooms/HouseMapObjectEditUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/award.h"
#include "Toolkit/MsgBox.h"

namespace {

/// Whatever it has not handed out yet is lost in the store.
bool yieldsSomething(const HouseMapObject& object)
{
    if (!object.isOfType("HOUSE_BUILDING_TILE_DECO"))
        return false;
    const HouseBuilingDecoReward* reward = HouseMgr::instance()->getBuildingDecoReward(object.objectId());
    return reward && reward->unlockLevel <= HouseInventoryMgr::instance()->getLevel();
}

} // namespace

Ref<HouseMapObjectEditUI> HouseMapObjectEditUI::createFromUIFile()
{
    auto bar = readUI<HouseMapObjectEditUI>("house_edit_mode_01");
    if (!bar)
        logAssert("Failed to load HouseMapObjectEditUI.");
    return bar;
}

HouseMapObject* HouseMapObjectEditUI::mapObject() const
{
    return static_cast<HouseMapObject*>(thing());
}

bool HouseMapObjectEditUI::open()
{
    if (!EditBar::open())
        return false;
    const HouseTutorialMgr* lessons = HouseTutorialMgr::instance();
    const bool isNew = thing()->regTime() == 0; // what stands there already can be moved all the while
    if (isNew && lessons->isFlagSet("HOUSE_DECO_INSTALL") && !lessons->isFlagSet("HOUSE_DECO_INSTALLED"))
        onOkBtn();
    return true;
}

/// What hangs on a wall looks to the room, and only what is owned can be stored.
const char* HouseMapObjectEditUI::layoutName() const
{
    const bool isOwned = thing()->regTime() != 0;
    if (mapObject()->isOfType("HOUSE_WALL_DECO"))
        return isOwned ? "deco_no_flip" : "pasture";
    return isOwned ? "deco" : "normal";
}

// --- Buttons -----------------------------------------------------------------------------------------------

void HouseMapObjectEditUI::onFlipBtn()
{
    HouseMapObject* object = mapObject();
    if (!object)
        return;
    // A whole turn is the front, its mirror image, the back and its mirror image.
    const bool turnsRound = object->isFlipped() && object->hasBackSide();
    object->setFlip(!object->isFlipped(), object->showsBack() != turnsRound);
    SoundMgr::instance()->playEff("ui_fx_housing_rotate.mp3");
}

void HouseMapObjectEditUI::onBoxBtn()
{
    HouseMapObject* object = mapObject();
    if (!object || object->regTime() == 0)
        return;
    if (!yieldsSomething(*object))
        return runKeepObject();
    const auto ifStillHeld = [this, object = Weak(object)](void (HouseMapObjectEditUI::*answer)()) {
        return [=, bar = Weak(this)] {
            if (bar && object && bar->mapObject() == object)
                (bar->*answer)();
        };
    };
    MsgBox::show(STR::get("ROOM_HOUSE_BUILDING_STORAGE"), MsgBox::OK_CANCEL,
                 ifStillHeld(&HouseMapObjectEditUI::runKeepObject),
                 ifStillHeld(&HouseMapObjectEditUI::onCancelBtn));
}

void HouseMapObjectEditUI::runKeepObject()
{
    const Ref<HouseMapObject> object = mapObject();
    const HouseObject* kind = object->object();
    StageHouse* stage = StageHouse::g_stageHouse;
    HouseMgr::instance()->m_lastPlacedObject = object.get();
    Comm::instance()->houseObjectKeep(object->clientActionId(), kind->id);
    HouseInventoryMgr::instance()->adjustObjectCount(kind->id, -1, 1, 0);
    letFly(object->getOutputPos(), {.type = "HOUSE_OBJECT", .id = kind->id, .value = 1});
    object->removeFromMap();
    stage->refreshShop(!kind->visible); // such a kind is listed only while some are in store
    stage->setFocusedLayer(nullptr);
    stage->closeMapObjectEditUI();
}
