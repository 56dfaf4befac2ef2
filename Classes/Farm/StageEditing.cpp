// The stage: moving an object, and popups beside objects.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Data/Item.h"
#include "Farm/StageLayout.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/MapObjectEditUI.h"
#include "MapObjects/SignSelectListUI.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Shops/Shop.h"
#include "Social/SocialList.h"
#include "engine/Menu.h"
#include "engine/View.h"

#include <algorithm>

namespace {

// Between these distances from the edges no button of the stage covers an object that is moved, nor its own.
constexpr float kFreeFromLeft = 150;
constexpr float kFreeFromRight = 130;
constexpr float kFreeFromBottom = 80;
constexpr float kFreeFromTop = 100;

constexpr float kTalkboxHeight = 125; ///< on the map; a popup stands over it, or it would hide what he says

/// The map comes to an object once each time a finger lets go of it; then the player may scroll on.
struct Uncovered
{
    Weak<MapObject> object;
};

/// Speech would cover what the player places, or the popup of what he has tapped.
void silenceResidents()
{
    for (Resident* resident : ResidentMgr::instance()->placed())
        resident->hideTalkbox();
}

} // namespace

// --- Popups beside objects ---------------------------------------------------------------------------------

Point Stage::adjustUIAndMapPos(UILayerModaless* popup, MapObject* object)
{
    MapLayer* map = expectMap();
    silenceResidents();
    return map && object ? adjustUIAndMapPos(popup, map->getObjectUiPosOnLayer(object)) : Point();
}

Point Stage::adjustResidentUIAndMapPos(UILayerModaless* popup, Resident* resident)
{
    MapLayer* map = expectMap();
    if (!map || !resident)
        return {};
    Point onMap = resident->position();
    // A worker stands somewhere within the picture of his building, which a flip mirrors.
    for (const Node* above = resident->parent(); above; above = above->parent())
        if (dynamic_cast<const MapObject*>(above))
            onMap = above->position() + above->toLocal(resident->toWorld({}));
    if (resident->isTalking())
        onMap.y += kTalkboxHeight;
    return adjustUIAndMapPos(popup, map->getObjectPosOnLayer(onMap));
}

// --- The popup of an object in move mode -------------------------------------------------------------------

void Stage::openMapObjectEditUI(MapObject* object)
{
    auto* popup = firstChild<MapObjectEditUI>();
    if (popup && popup->mapObject() != object)
        cancelMove(); // one at a time
    if (auto* shop = shown<Shop>())
        shop->close();
    if (auto* friends = shown<SocialList>())
        friends->close();
    closeModaless();
    disableMenu();
    silenceResidents();

    object->showEditGuide(true);
    object->showEditPrice(true);
    if (popup) {
        popup->setMapObject(object);
        popup->open();
    }
    moveMapObjectEditUI(object, touches().count() == 0); // the next of a row may lie under the HUD
    openObjectSignUI(object);
}

void Stage::openObjectSignUI(MapObject* sign)
{
    if (const auto list = sign->isSignDecoration() ? SignSelectListUI::createFromUIFile(sign) : nullptr) {
        const auto* popup = firstChild<MapObjectEditUI>();
        addChild(list, popup ? popup->z() - 1 : stageZ::kScreen);
    }
}

void Stage::moveMapObjectEditUI(MapObject* object, bool scroll)
{
    auto* popup = firstChild<MapObjectEditUI>();
    MapLayer* map = expectMap();
    if (!popup || !map)
        return;
    const Point wanted = map->getObjectEditUiPosOnLayer(object);
    const Size screen = View::designSize();
    const Point place{std::clamp(wanted.x, 0.f, screen.width), std::clamp(wanted.y, 0.f, screen.height)};
    popup->moveTo(place);

    auto& uncovered = farmState<Uncovered>().object;
    if (!scroll) {
        uncovered = {};
    } else if (uncovered != object) {
        uncovered = object;
        const Point free{std::clamp(wanted.x, kFreeFromLeft, screen.width - kFreeFromRight),
                         std::clamp(wanted.y, kFreeFromBottom, screen.height - kFreeFromTop)};
        map->scrollMap(free - wanted);
    }
}

void Stage::closeMapObjectEditUI()
{
    setHudEnabled(true);
    // The menus too: a popup that has closed meanwhile has left them disabled.
    for (Menu* menu : {m_socialBtnMenu.get(), m_shopBtnMenu.get(), m_bannerMenu.get()})
        menu->setEnabled(true);
    if (auto* popup = firstChild<MapObjectEditUI>())
        popup->close();
    SignSelectListUI::close();
}

void Stage::cancelMove()
{
    const auto* popup = shown<MapObjectEditUI>();
    if (const Ref<MapObject> object = popup ? popup->mapObject() : nullptr)
        object->revertMovable();
}

bool Stage::isMapObjectEditUIVisible() const
{
    return shown<MapObjectEditUI>();
}

bool Stage::isMapObjectEditUIFocused() const
{
    return dynamic_cast<MapObjectEditUI*>(focusedLayer());
}

// --- The ring under a finger that holds an object ----------------------------------------------------------

void Stage::showMapObjectEditProgress(MapObject* object, Callback onFull, bool firstStep)
{
    if (MapLayer* map = expectMap())
        showHoldRing(map->getObjectEditUiPosOnLayer(object), std::move(onFull), firstStep);
}

void Stage::hideMapObjectEditProgress(MapObject*)
{
    hideHoldRing();
}

// --- The fields --------------------------------------------------------------------------------------------

bool Stage::isPlantedCrop(int itemId) const
{
    const auto isCrop = [=](const Item* item) { return item && item->id == itemId; };
    return m_mapLayer && std::ranges::any_of(m_mapLayer->m_fieldList, [&](MapObject* field) {
               return isCrop(field->getMakingItem()) || isCrop(field->getCompletedItem());
           });
}
