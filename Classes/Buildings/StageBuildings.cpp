// The stage: the popups of what is busy, and of what is still locked.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/Building.h"
#include "Buildings/MachineInfoUI.h"
#include "Buildings/MineUI.h"
#include "Buildings/ProductProgress.h"
#include "Buildings/ProductUI.h"
#include "Buildings/UnlockObjectUI.h"
#include "Buildings/WorkerProductUI.h"
#include "EventBuilding/EventBuildingProductUI.h"
#include "Growing/Livestock.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"

#include <typeinfo>

namespace {

/// By its very class, for each of the three is the one before with more.
ProductUI* productPopupFor(const Stage& stage, const Building* building)
{
    const auto is = [building](MapObjectKind family) { return building && building->is(family); };
    // The event building is tested first, so one that also counts as a worker building still gets
    // the event popup. A null building fails both tests and ends at the plain ProductUI.
    const std::type_info& wanted = is(MapObjectKind::EventBuilding)    ? typeid(EventBuildingProductUI)
                                   : is(MapObjectKind::WorkerBuilding) ? typeid(WorkerProductUI)
                                                                       : typeid(ProductUI);
    // A dynamic_cast would also accept a derived popup that stands earlier among the children, and
    // a plain building would then open the one with workers.
    for (Node* child : stage.children())
        if (typeid(*child) == wanted)
            return static_cast<ProductUI*>(child);
    return nullptr;
}

} // namespace

void Stage::openProgressUI(MapObject* object)
{
    // When setMapObject() refuses the object, nothing is opened or moved.
    if (auto* progress = firstChild<ProductProgress>(); progress && progress->setMapObject(object))
        openUIModaless(progress, object);
}

void Stage::closeProgressUI()
{
    if (auto* progress = shown<ProductProgress>())
        progress->close();
}

void Stage::openResidentProgressUI(Resident* resident)
{
    auto* progress = firstChild<ProductProgress>();
    // A resident's progress is shown on the player's own farm only.
    if (!progress || !resident || !EnvMgr::instance()->isOwnHome())
        return;
    progress->setResident(resident);
    openUI(progress);
    adjustResidentUIAndMapPos(progress, resident);
}

void Stage::openUIModaless(UILayerModaless* popup, MapObject* object, Livestock* animal)
{
    if (!popup)
        return;
    // A popup that is already open is not opened again, just moved to the object.
    if (!popup->isOpen())
        openUI(popup);
    const Point scrolled = adjustUIAndMapPos(popup, object);
    auto* progress = firstChild<ProductProgress>();
    if (!progress || (progress->isOpen() && progress->livestock() == animal))
        return;
    progress->close();
    presentOnTop(progress);
    progress->setLivestock(animal);
    if (const MapLayer* map = expectMap()) {
        const Point at = map->getObjectPosOnLayer(object->position() + animal->position()) + scrolled;
        popup->setPosition(popup->position() + adjustUIAndMapPos(progress, at));
    }
}

void Stage::openUnlockObjectUI(Building* building)
{
    UnlockObjectUI::openFor(*this, building, nullptr);
}

void Stage::openObjectUI(Building* building)
{
    if (auto* popup = productPopupFor(*this, building); popup && building) {
        // One popup serves all buildings of its class, so it has to be given the new one before it
        // is shown.
        popup->setBuilding(building);
        openUIModaless(popup, building);
    }
}

void Stage::updateObjectUI(Building* building)
{
    // The building only picks the popup's class; what is redrawn is whatever that popup currently
    // shows. A closed popup is left alone, as openObjectUI() sets it up anew.
    if (auto* popup = productPopupFor(*this, building); popup && popup->isOpen()) {
        // Zero seconds: redraws at once, with no time passing.
        popup->updateFrame(0);
        // The cast also holds for classes derived from WorkerProductUI, so their workers are
        // redrawn too; for a plain ProductUI it gives null.
        if (auto* withWorkers = dynamic_cast<WorkerProductUI*>(popup))
            withWorkers->updateWSlot();
        popup->refreshIcon();
    }
}

void Stage::openMineUI(Building* mine)
{
    if (auto* popup = firstChild<MineUI>(); popup && mine) {
        popup->setMine(mine);
        openUIModaless(popup, mine);
    }
}

void Stage::openMachineInfoUI(MapObject* object)
{
    // Made anew for each opening, unlike the popups above, which are looked up among the stage's
    // children; nothing of an earlier object can remain in it.
    if (const auto popup = MachineInfoUI::createFromUIFile()) {
        popup->setMapObject(object);
        present(popup);
    }
}
