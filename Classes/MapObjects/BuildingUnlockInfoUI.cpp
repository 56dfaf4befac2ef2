/*
 * Shows a small popup beside a locked building, with its name, what it is for and the level that
 * opens it. showBeside() creates it, fills it and hands it to the stage. The texts come from
 * kPlaces, while the level comes from there or from the master data. A tap on the background or a
 * lost touch ends in close(), which also takes the popup off its parent.
 */
#include "MapObjects/BuildingUnlockInfoUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "MapObjects/MapObject.h"

#include <algorithm>

namespace {

using Kind = MapObjectKind;

constexpr float kRoomForPortrait = 50;
// Marks a row whose level setInfo() has to look up by the object's id.
constexpr int kAsInMasterData = -1;

struct LockedPlace
{
    Kind kind;
    const char* description;
    const char* portrait;
    int level;
};

constexpr LockedPlace kPlaces[] = {
    {Kind::House, "ROOM_INFO_TEXT", "house_portrait_icon.png", 14},
    {Kind::Fisher, "FISHER_TOBBIN_INFO_TEXT", "fisher_tobbin_portrait_icon.png", 22},
    {Kind::FisherHouse, "FISHER_HOUSE_INFO_TEXT", "fisher_tobbin_portrait_icon.png", 22},
    {Kind::TrainStation, "TRAIN_INFO_TEXT", "train_portrait_icon.png", 17},
    {Kind::OrderTruck, "TRUCK_DELIVERY_INFO_TEXT", "delivery_portrait_icon.png", 3},
    {Kind::RoadsideShop, "ROADSIDE_SHOP_INFO_TEXT", "merchant_portrait_icon.png", 7},
    {Kind::Billboard, "BILLBOARD_INFO_TEXT", "merchant_portrait_icon.png", 7},
    {Kind::BillboardEvent, "EVENT_BOARD_INFO_TEXT", "event_board_npc_portrait_icon.png", 9},
    {Kind::TsuriEntrance, "TSURI_BOAT_INFO_TEXT", "tsuri_entrance_portrait_icon.png", 30},
    {Kind::EventBuilding, "EVENT_BUILDING_INFO_TEXT", "event_building_portrait_icon.png", 8},
    {Kind::Mine, "MINE_INFO_TEXT", "mine_portrait_icon.png", kAsInMasterData},
};

/// Null too for the door to a mode that is closed.
const LockedPlace* placeOf(Kind kind)
{
    const auto& factors = DataMgr::factors();
    if ((kind == Kind::House && factors.houseingOpenFlagKr == 0) ||
        (kind == Kind::TsuriEntrance && factors.tsuriOpenFlagKr == 0))
        return nullptr;
    // A kind without a row gives null as well, and setInfo() must do without the row.
    const LockedPlace* place = std::ranges::find(kPlaces, kind, &LockedPlace::kind);
    return place == std::end(kPlaces) ? nullptr : place;
}

} // namespace

void BuildingUnlockInfoUI::showBeside(MapObject* object)
{
    Stage* stage = Stage::g_stage;
    const auto popup = stage && object ? createFromUIFile() : nullptr;
    if (!popup)
        return;
    // Filled before it is added, so it never appears without its texts.
    popup->setInfo(object);
    stage->addChild(popup);
    stage->openUIModaless(popup, object);
}

Ref<BuildingUnlockInfoUI> BuildingUnlockInfoUI::createFromUIFile()
{
    Ref<BuildingUnlockInfoUI> popup = readUI<BuildingUnlockInfoUI>("product_ui_unlocked");
    if (!popup)
        logAssert("Failed to create BuildingUnlockInfoUI.");
    return popup;
}

void BuildingUnlockInfoUI::onUILoaded()
{
    UILayerModaless::onUILoaded();
    Rect beside = m_iconBackground->boundingBox();
    // The box is shifted, not widened, and then joined to the contents. An icon box from 20 to 120
    // moves to -30 to 70, and contents from 0 to 300 then reach from -30 to 300.
    beside.origin.x -= kRoomForPortrait;
    m_contentsRect = m_contentsRect.unitedWith(beside);
}

void BuildingUnlockInfoUI::setInfo(MapObject* object)
{
    if (!object)
        return;
    const LockedPlace* place = placeOf(object->kind());
    // Without a row, description and portrait stay as the UI file has them, and the level shown is
    // 0.
    if (place) {
        m_description->setString(STR::get(place->description));
        m_portrait->swapPicture(place->portrait);
    }
    m_name->setString(object->object() ? object->object()->getName() : "");
    int level = place ? place->level : 0;
    // House has 14 in its row and shows that; Mine has -1 and takes the level of its object.
    if (level == kAsInMasterData)
        level = DataMgr::instance()->getObjectUnlockLevel(object->objectId());
    m_unlockLevel->setString(fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {level}));
    refresh();
}

void BuildingUnlockInfoUI::refresh()
{
    player()->run("default");
}

bool BuildingUnlockInfoUI::close()
{
    // When the base class refuses to close, the popup stays where it is.
    if (!UILayerModaless::close())
        return false;
    removeFromParent();
    return true;
}

bool BuildingUnlockInfoUI::onBg()
{
    close();
    return false;
}

bool BuildingUnlockInfoUI::pbTouchCancelled(Touch*)
{
    onTouchLost();
    return false;
}

void BuildingUnlockInfoUI::onTouchLost()
{
    // The focus is given up before close() removes the popup, or the stage would still point to
    // it. Another layer's focus is left alone.
    if (Stage* stage = Stage::g_stage; stage && stage->focusedLayer() == this)
        stage->setFocusedLayer(nullptr);
    close();
}
