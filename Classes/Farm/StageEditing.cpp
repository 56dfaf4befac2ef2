// The stage: moving an object, and popups beside objects.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Farm/StageLayout.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectTalkbox.h"
#include "MapObjects/SignSelectListUI.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Shops/Shop.h"
#include "Social/SocialList.h"
#include "engine/Menu.h"

namespace {

constexpr float kMouthOverFeet = 66; ///< on the map, as the talk box has it
constexpr float kPopupTail = 24;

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
    if (!resident->isTalking())
        return adjustUIAndMapPos(popup, map->getObjectPosOnLayer(onMap));
    // Over the talk box, or it would hide what he says.
    const Point mouth = map->getObjectPosOnLayer(onMap + Point{0, kMouthOverFeet});
    return adjustUIAndMapPos(popup, mouth + Point{0, ObjectTalkbox::kSizeOnScreen.height - kPopupTail});
}

// --- While an object is moved ------------------------------------------------------------------------------

void Stage::onMoving(bool isMoving)
{
    if (isMoving) {
        if (auto* shop = shown<Shop>())
            shop->close();
        if (auto* friends = shown<SocialList>())
            friends->close();
        disableMenu();
        return silenceResidents();
    }
    setHudEnabled(true);
    // The menus too: a popup that has closed meanwhile has left them disabled.
    for (Menu* menu : {m_socialBtnMenu.get(), m_shopBtnMenu.get(), m_bannerMenu.get()})
        menu->setEnabled(true);
}

void Stage::openObjectSignUI(MapObject* sign)
{
    if (const auto list = sign->isSignDecoration() ? SignSelectListUI::createFromUIFile(sign) : nullptr)
        addChild(list, stageZ::kScreen - 1);
}
