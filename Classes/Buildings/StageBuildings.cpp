// The stage: the popups of what is busy, and of what is still locked.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/ProductProgress.h"
#include "Buildings/UnlockObjectUI.h"
#include "Growing/Livestock.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"

void Stage::openProgressUI(MapObject* object)
{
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
    if (!progress || !resident || !EnvMgr::instance()->isOwnHome())
        return;
    progress->setResident(resident);
    openUI(progress);
    adjustResidentUIAndMapPos(progress, resident);
}

void Stage::openUIModaless(UILayerModaless* popup, MapObject* object, Livestock* animal)
{
    if (!popup->isOpen())
        openUI(popup);
    const Point scrolled = adjustUIAndMapPos(popup, object);
    auto* progress = firstChild<ProductProgress>();
    if (!progress || (progress->isOpen() && progress->livestock() == animal))
        return;
    progress->close();
    progress->open(); // beside the other one, which stays the current screen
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
