// The stage: new objects, animals, houses and signs.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "engine/Log.h"

MapObject* Stage::addMapObject(bool move, Object* kind, Point point, AfterMove afterMove)
{
    MapLayer* map = expectMap();
    if (!map)
        return nullptr;
    if (!kind) {
        logError("object is nullptr. maybe object should be added to baseinfo.");
        return nullptr;
    }
    return map->addMapObject(move, kind, point, std::move(afterMove));
}

MapObject* Stage::addMapObjectByTilePos(Object*, Point, AfterMove)
{
    PENDING("placing: Stage::addMapObjectByTilePos");
    return nullptr;
}

void Stage::addLinkMapObject(MapObject*)
{
    PENDING("placing: Stage::addLinkMapObject");
}

void Stage::centerMapPos(MapObject* object, Point offset, float seconds)
{
    MapLayer* map = expectMap();
    if (!map || !object || !object->parent())
        return;
    map->stopDefaultZooming(false);
    map->centerToNode(object->parent()->toWorld(object->position()), offset, 0, seconds);
}

Livestock* Stage::addActor(const std::string&, Point, Callback)
{
    PENDING("placing: Stage::addActor");
    return nullptr;
}

bool Stage::isPastureFull(const std::string&)
{
    PENDING("placing: Stage::isPastureFull");
    return true;
}

bool Stage::addActorToEmptyPasture(const std::string&, Callback)
{
    PENDING("placing: Stage::addActorToEmptyPasture");
    return false;
}

void Stage::setLastTouchedPasture(Pasture*)
{
    PENDING("placing: Stage::setLastTouchedPasture");
}

void Stage::changeHouse(Object*, AfterMove)
{
    PENDING("placing: Stage::changeHouse");
}

void Stage::confirmHouse(bool)
{
    PENDING("placing: Stage::confirmHouse");
}

void Stage::revertHouse()
{
    PENDING("placing: Stage::revertHouse");
}

void Stage::showHouseChangeEffect()
{
    PENDING("placing: Stage::showHouseChangeEffect");
}

void Stage::changeSingDecoration(Object*, MapObject*, AfterMove)
{
    PENDING("placing: Stage::changeSingDecoration");
}

void Stage::confirmSignDecoration(MapObject*, bool)
{
    PENDING("placing: Stage::confirmSignDecoration");
}

void Stage::revertSignDecoration()
{
    PENDING("placing: Stage::revertSignDecoration");
}

void Stage::showObjectChangeKeepEffect(Point, int, float)
{
    PENDING("placing: Stage::showObjectChangeKeepEffect");
}
