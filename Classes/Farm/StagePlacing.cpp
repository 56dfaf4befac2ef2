// The stage: new objects, animals, houses and signs.
#include "Farm/Stage.h"

#include "engine/Log.h"

MapObject* Stage::addMapObject(bool, Object*, Point, AfterMove)
{
    PENDING("placing: Stage::addMapObject");
    return nullptr;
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

void Stage::centerMapPos(MapObject*, Point, float)
{
    PENDING("placing: Stage::centerMapPos");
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
