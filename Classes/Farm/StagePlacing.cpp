// The stage: new objects and animals, and rows of fields and fences.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Farm/offeredNext.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/oneTapDeals.h"
#include "Map/MapLayer.h"
#include "MapObjects/Fence.h"
#include "Shops/SecretShopMgr.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>
#include <array>

namespace {

// --- Rows --------------------------------------------------------------------------------------------------

/// A fence that is joined on its side k goes on by step k, away from that neighbour.
constexpr std::array kSteps = {IsometricMapUtil::DOWN_RIGHT, IsometricMapUtil::DOWN_LEFT,
                               IsometricMapUtil::UP_RIGHT, IsometricMapUtil::UP_LEFT};
// An int, so that the steps can be counted and wrapped around without mixing signed and unsigned
// values.
constexpr int kStepCount = kSteps.size();
// An index into kSteps, here DOWN_LEFT.
constexpr int kFirstStep = 1;
/// With so many fields a tutorial has its next lesson.
constexpr std::array kFieldsOfLessons = {9, 12};
/// Until then the tutorial has the player buy fields.
constexpr const char* kAfterFieldLesson = "CHICKEN_OPEN";

// The last object is held weakly: once it is gone, a row of fields starts again with kFirstStep.
struct Row
{
    Weak<MapObject> last;
    int step = kFirstStep;
};

// Fields and fences keep separate rows, so laying one kind doesn't turn the other, but there is
// just one offered object for both.
struct Rows
{
    Row fields, fences;
    Weak<MapObject> offered;
    bool isOffering = false; ///< its buttons open before it is known here
};

Point neighbourOf(const MapObject& object, int step)
{
    // The step must lie from 0 to 3, as the index isn't checked.
    return IsometricMapUtil::getNextTilePos(object.tilePos(), kSteps[step]);
}

bool hasAnotherField(const Object& kind)
{
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(kind.id);
    // With the tutorial on, the row halts at exactly 9 or 12 fields. At 10 it goes on again, as
    // long as the maximum is higher.
    const bool isLesson = TutorialMgr::g_tutorialOn && std::ranges::count(kFieldsOfLessons, count.mapped) > 0;
    return count.mapped < count.max && !isLesson;
}

bool hasAnotherFence(const Object& kind)
{
    SecretShopMgr* secretShop = SecretShopMgr::instance();
    if (!secretShop->isSecretShopObject(kind.id))
        return kind.visible || InventoryMgr::instance()->getObjectCountMappable(kind.id) > 0;
    // More than a query: the secret shop is told which fence is meant before the next one is
    // added.
    secretShop->setItemId(kind.id);
    return true;
}

/// The row goes on the way that the player went.
int stepAfter(const MapObject& placed, const Row& row)
{
    if (const auto* fence = dynamic_cast<const Fence*>(&placed)) {
        const Fence::Side side = fence->getLinkedFence(dynamic_cast<Fence*>(row.last.get())).second;
        // The side serves directly as an index into kSteps, so the order of that array must match
        // Fence::Side. A fence not joined to the last one keeps the row's direction.
        return side == Fence::NO_SIDE ? row.step : side;
    }
    if (!row.last)
        return kFirstStep;
    // If the new field stands on the UP_RIGHT neighbour of the last, step 2 matches and the next
    // is offered to the UP_RIGHT again. A field set down elsewhere keeps the old direction.
    for (int step = 0; step < kStepCount; ++step)
        if (neighbourOf(*row.last, step) == placed.tilePos())
            return step;
    return row.step;
}

// --- Animals -----------------------------------------------------------------------------------------------

template <class Animal>
Ref<Livestock> loadAs(const std::string& file)
{
    // Gives the loaders of all animal classes one signature, so that they fit into Breed::load.
    return Actor::load<Animal>(file);
}

struct Breed
{
    const Species* species;
    Ref<Livestock> (*load)(const std::string& file);
};

constexpr Breed kBreeds[] = {
    {&kChicken, loadAs<Chicken>}, {&kCow, loadAs<Cow>}, {&kPig, loadAs<Pig>}, {&kSheep, loadAs<Sheep>}};

// Matches the whole species code; an unknown word gives null, which callers must test.
const Breed* breedOf(std::string_view word)
{
    const Breed* found =
        std::ranges::find(kBreeds, word, [](const Breed& breed) { return breed.species->code; });
    return found != std::end(kBreeds) ? found : nullptr;
}

// Weak, so that a pasture that has been removed reads as null.
struct LastTouched
{
    Weak<Pasture> pasture;
};

/// In drawing order.
std::vector<Pasture*> pasturesWithRoom(const MapLayer& map, std::string_view word)
{
    std::vector<Pasture*> pastures;
    const Breed* breed = breedOf(word);
    for (const Ref<Node>& child : map.getMap()->children()) {
        auto* pasture = dynamic_cast<Pasture*>(child.get());
        // The breed is tested before it is used, so an unknown word leaves the list empty.
        if (pasture && breed && pasture->object()->code == breed->species->pastureCode && !pasture->isFull())
            pastures.push_back(pasture);
    }
    return pastures;
}

} // namespace

// --- Objects -----------------------------------------------------------------------------------------------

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

MapObject* Stage::addMapObjectByTilePos(Object* kind, Point tile, AfterMove afterMove)
{
    MapLayer* map = expectMap();
    return map ? map->addMapObjectByTilePos(kind, tile, std::move(afterMove)) : nullptr;
}

void Stage::addLinkMapObject(MapObject* placed)
{
    if (!placed || !expectMap())
        return;
    const bool isField = placed->is(MapObjectKind::Field);
    Object* kind = placed->object();
    // Objects other than fields and fences end here, before hasAnotherFence could set an item in
    // the secret shop.
    if (isField ? !hasAnotherField(*kind) : !placed->is(MapObjectKind::Fence) || !hasAnotherFence(*kind))
        return;

    Row& row = isField ? farmState<Rows>().fields : farmState<Rows>().fences;
    // Worked out before the row is overwritten below, since it compares with the previous object.
    // From step 2 the search tests 2, 3 and 0, then settles for 1 untested.
    int step = stepAfter(*placed, row);
    const auto leadsOn = [&](Point tile) { // not back to where the one before stands
        return m_mapLayer->isEnablePosOnMetaLayer(tile) && !(row.last && row.last->tilePos() == tile);
    };
    // With no land on any side, the last one tried will do: the player moves it from there.
    for (int tries = 1; tries < kStepCount && !leadsOn(neighbourOf(*placed, step)); ++tries)
        step = (step + 1) % kStepCount;
    row = {placed, step};
    // Runs this method again for the next object once that is placed, which is how the row
    // continues until a limit stops it.
    const auto goOn = [this](MapObject* next) { addLinkMapObject(next); };
    Rows& rows = farmState<Rows>();
    // While the object is being added, offered still holds the previous one; the flag lets
    // isOfferedNext say yes in the meantime.
    rows.isOffering = true;
    rows.offered = addMapObjectByTilePos(kind, neighbourOf(*placed, step), goOn);
    rows.isOffering = false;
    setFocusedLayer(rows.offered);
    oneTapDeals::rest(); // its tick has come under the finger that set the last one down
}

bool isOfferedNext(const MapObject& object)
{
    const Rows& rows = Stage::g_stage->farmState<Rows>();
    // Before the flag of the field lesson is set, the answer is no even for the offered object.
    return (rows.isOffering || rows.offered == &object) && TutorialMgr::isFlagSet(kAfterFieldLesson);
}

void Stage::centerMapPos(MapObject* object, Point offset, float seconds)
{
    MapLayer* map = expectMap();
    if (!map || !object || !object->parent())
        return;
    map->stopDefaultZooming(false);
    // The position counts in the parent's coordinates and is converted through the parent, which
    // is why an object without one is refused above.
    map->centerToNode(object->parent()->toWorld(object->position()), offset, 0, seconds);
}

// --- Animals -----------------------------------------------------------------------------------------------

Livestock* Stage::addActor(const std::string& kind, Point, Callback onPlaced)
{
    const Breed* breed = breedOf(kind);
    const Ref<Livestock> animal = breed ? breed->load(kind) : nullptr;
    if (!animal) {
        logError("actor load failed.");
        return nullptr;
    }
    MapLayer* map = expectMap();
    if (!map)
        return nullptr;
    // The callback is set before the animal goes on the map. The point passed in is ignored.
    animal->setActionOnPlaced(std::move(onPlaced));
    map->addObject(animal);
    return animal;
}

bool Stage::isPastureFull(const std::string& kind)
{
    const MapLayer* map = expectMap();
    // A missing map and an unknown kind both count as full.
    return !map || pasturesWithRoom(*map, kind).empty();
}

bool Stage::addActorToEmptyPasture(const std::string& kind, Callback onPlaced)
{
    const MapLayer* map = expectMap();
    if (!map)
        return false;
    std::vector<Pasture*> pastures = pasturesWithRoom(*map, kind);
    const Pasture* touched = farmState<LastTouched>().pasture;
    // Puts the pasture touched last in front and keeps the order of the others: A, B, C with C
    // touched becomes C, A, B. If it is gone or full, nothing moves.
    std::ranges::stable_partition(pastures, [=](const Pasture* pasture) { return pasture == touched; });
    // No animal is loaded unless some pasture has room.
    Livestock* animal = pastures.empty() ? nullptr : addActor(kind, {}, std::move(onPlaced));
    if (!animal)
        return false;

    for (Pasture* pasture : pastures) {
        if (!animal->object() || !pasture->addLivestock(animal))
            continue;
        // The price is checked only after the pasture has taken the animal. If it can't be paid,
        // the purchase screen opens with the animal still there, so false doesn't mean that
        // nothing was added.
        if (Object* record = animal->object(); record && !record->isEnoughPrices(false)) {
            openBuyObjectUI(animal, record);
            return false;
        }
        animal->onPlaced();
        return true;
    }
    // No pasture took it, so it leaves the map, where addActor had put it.
    animal->removeFromParent();
    return false;
}

void Stage::setLastTouchedPasture(Pasture* pasture)
{
    farmState<LastTouched>().pasture = pasture;
}
