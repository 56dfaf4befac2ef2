// The object shop: how each kind gets onto the farm.
#include "Shops/Shop.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/View.h"

#include <algorithm>
#include <map>

namespace {

constexpr int kFieldId = 500001;
constexpr int kFieldsAtTheStart = 6;
constexpr Point kGuidedFieldTiles[] = {{15, 48}, {14, 49}, {14, 50}, {15, 49}, {15, 50}, {14, 51}};
// The codes here decide what is guided, the ids in the map below decide where. A building in the
// first but not the second would reach the assertion in getTilePos.
constexpr std::string_view kGuidedBuildings[] = {"cow_pasture", "feed_mill", "dairy", "bakery"};
const std::map<int, Point> kGuidedBuildingTiles = {
    {500003, {17, 43}}, {500005, {15, 28}}, {500009, {19, 39}}, {500010, {13, 30}}};

/// An object with something to do after its move is a new one, which leaves again when it is called off.
void doNothing(MapObject*) {}

// Brings the next of a row once the player has set one down.
void offerNext(MapObject* placed)
{
    Stage::g_stage->addLinkMapObject(placed);
}

/// Null before and after the fields that the tutorial lays.
const Point* nextGuidedFieldTile()
{
    // With 6 fields on the farm the index is 0 and the tile {15, 48}; with 11 it is 5, the last;
    // with 12 the result is null and fields are placed by hand again.
    const int index = InventoryMgr::instance()->getObjectCountMapped(kFieldId) - kFieldsAtTheStart;
    return index >= 0 && index < std::ssize(kGuidedFieldTiles) ? &kGuidedFieldTiles[index] : nullptr;
}

bool isGuided(const Object& kind)
{
    return TutorialMgr::g_tutorialOn &&
           (kind.code == "field" ? nextGuidedFieldTile() != nullptr
                                 : std::ranges::count(kGuidedBuildings, kind.code) > 0);
}

void placeOnGuidedTile(Stage& stage, Object* kind)
{
    const Ref<MapObject> object = stage.addMapObjectByTilePos(kind, Shop::getTilePos(kind->id), doNothing);
    if (!object)
        return;
    stage.setFocusedLayer(object);
    // A field goes on to the next one after its move, while a building is confirmed where it
    // stands.
    if (kind->code == "field")
        object->setActionAfterMove(offerNext);
    else
        object->confirmMovable();
    stage.centerMapPos(object, {}, 0);
}

// The order of the cases matters: the tutorial's tile comes before all else, and a sign replaces
// an old one if there is one. Without an old sign it is set down like any other object.
void place(Stage& stage, Object* kind)
{
    MapObject* oldSign = kind->type == "SIGN_DECORATION" ? stage.mapLayer()->getOldSignObject() : nullptr;
    if (isGuided(*kind)) {
        placeOnGuidedTile(stage, kind);
    } else if (kind->type == "ANIMAL") {
        stage.addActorToEmptyPasture(kind->code, [] {});
        stage.refreshHUD(false);
    } else if (kind->type == "HOUSE_EXTERIOR") {
        stage.changeHouse(kind);
    } else if (oldSign) {
        stage.changeSingDecoration(kind, oldSign, doNothing);
    } else {
        const Point middle{View::designSize().width / 2, View::designSize().height / 2};
        Shop::putIntoHand(stage.addMapObject(true, kind, middle, doNothing));
    }
}

} // namespace

// The tutorial hears of the purchase before anything is placed. An unknown id places nothing, but
// the shop still closes.
void Shop::placeObject(int objectId)
{
    TutorialMgr::checkTutorialConditions({.objectId = objectId, .objectPutCount = 1});
    if (Object* kind = DataMgr::instance()->getObject(objectId))
        place(*Stage::g_stage, kind);
    close();
}

void Shop::putIntoHand(MapObject* object)
{
    if (!object)
        return;
    const Object& kind = *object->object();
    // Fields and linked decorations come in rows, so each one set down offers the next.
    if (kind.type == "FIELD" || kind.code.find("deco_link") != std::string::npos) {
        object->setActionAfterMove(offerNext);
        object->showEditPrice(false);
    }
    Stage::g_stage->setFocusedLayer(object);
}

// Meant for kinds that isGuided accepts. A field after the twelfth has no tile here and ends in
// the assertion, with the origin as result.
Point Shop::getTilePos(int objectId)
{
    if (const Point* tile = objectId == kFieldId ? nextGuidedFieldTile() : nullptr)
        return *tile;
    if (kGuidedBuildingTiles.contains(objectId))
        return kGuidedBuildingTiles.at(objectId);
    logAssert("Unknown objectId in Shop::getTilePos.");
    return {};
}
