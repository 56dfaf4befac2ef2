/*
 * Runs a pasture on the map: it answers taps, takes animals in and lets them go, and tells them
 * where to stand. A tap leads to the tutorial, to an offer to buy, or to the popup, with the
 * animal that was hit selected. New animals pass through takeNew, which gives them their client
 * action id, while recorded ones go straight to the addLivestock that takes a position. Occupied
 * spots are not stored here but read from the animals in m_livestocks, so a spot counts as taken
 * only while its holder is in that list.
 */
#include "Growing/Pasture.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Livestock.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Toolkit/MsgBox.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/Touch.h"

#include <algorithm>
#include <array>

namespace {

/// In half tiles from the node "_place".
constexpr std::array<Point, 8> kSpots{
    {{-1, -1}, {1, -1}, {-2, -2}, {0, -2}, {2, -2}, {-1, -3}, {1, -3}, {0, -4}}};
/// In half tiles: an animal is not dropped onto the fence.
constexpr float kFenceMargin = 0.25f;

// Pushes a coordinate outwards: with centre 10 and distance 2, 14 becomes 16 and 7 becomes 5,
// while 10 stays.
float awayFrom(float centre, float value, float distance)
{
    return value < centre ? value - distance : value > centre ? value + distance : value;
}

void select(Livestock& animal)
{
    // Must come first: doWorker looks at the selection to decide whether to walk, and it clears
    // the walk under way.
    animal.onSelected();
    if (animal.state() == Livestock::WORKING)
        animal.doWorker(); // it stops walking
}

} // namespace

Pasture::Pasture(const Species& species) : m_species(species) {}

Pasture::~Pasture() = default;

// --- As a map object ---------------------------------------------------------------------------------------

int Pasture::hitAt(Point world)
{
    return isFootprintAt(world) ? kTileHit : kNoHit;
}

bool Pasture::pbTouchBegan(Touch* touch)
{
    bounce();
    playTouchSound();
    // On someone else's farm the pasture still bounces and sounds, but the touch goes no further.
    return EnvMgr::instance()->isOwnHome() && MapObject::pbTouchBegan(touch);
}

void Pasture::onTouched(Touch* touch)
{
    // Which flag counts depends on whether there are animals. Until it is set, a tap only runs the
    // guide.
    if (!TutorialMgr::isFlagSet(hasAnimals() ? "BARN_OPEN" : "COIN_OPEN"))
        return TutorialMgr::runIndicatorGuide("STAGE");
    if (!hasAnimals())
        return offerToBuyAnimal(touch->location());
    Livestock* animal = animalAt(touch->location());
    if (!animal)
        return Stage::g_stage->openPastureUI(this);
    Stage::g_stage->openPastureUI(this, animal);
    select(*animal);
}

void Pasture::offerToBuyAnimal(Point tap)
{
    const Object* kind = DataMgr::instance()->getObject(m_species.code);
    if (!kind)
        return logAssert("Unknown pasture touched.");
    if (const int level = DataMgr::instance()->getObjectUnlockLevel(kind->id);
        level > InventoryMgr::instance()->getLevel()) // the shop has none yet
        return void(UnlockInfoUI::show(level, this, toLocal(tap)));
    // The answer comes later, so the dialog keeps the id alone and looks for the stage again.
    MsgBox::show(fillText(STR::get("BUY_ANIMAL"), {kind->getName()}), MsgBox::OK_CANCEL, [id = kind->id] {
        if (Stage::g_stage)
            Stage::g_stage->openShopObject(id);
    });
    Stage::g_stage->setLastTouchedPasture(this);
    doRandAni("click");
}

void Pasture::playTouchSound()
{
    playHere(hasAnimals() && m_object ? m_object->code + "_touch.mp3" : "object_touch.mp3", m_touchSound);
}

void Pasture::onPlaced()
{
    MapObject::onPlaced();
    for (const Ref<Livestock>& animal : m_livestocks)
        animal->doNextAction();
}

// --- Animals come and go -----------------------------------------------------------------------------------

bool Pasture::addLivestock(Livestock* animal)
{
    if (!isForThis(animal))
        return false;
    // An animal that is already placed is accepted, but neither moved nor added again.
    if (animal->isPlaced())
        return true;
    if (isFull())
        return false;
    takeNew(animal, getRandomPos(animal));
    return true;
}

void Pasture::takeNew(Livestock* animal, Point at)
{
    addLivestock(animal, at);
    // Takes the next id and moves the counter on: 500 is given and 501 remains. Livestock::giveUp
    // counts on this when it hands an id back.
    animal->m_clientActionId = EnvMgr::instance()->clientActionId++;
}

void Pasture::addLivestock(Livestock* animal, Point at)
{
    if (!m_placeNode)
        logAssert("m_placeNode is NULL.");
    m_livestocks.emplace_back(animal);
    // The parent comes before the position, which is relative to it, and the drawing order comes
    // after, as it is computed from the position.
    animal->moveInto(m_placeNode ? m_placeNode.get() : this);
    animal->setPosition(at);
    animal->resetZOrder();
    animal->m_pasture = this;
    animal->m_regTime = EnvMgr::instance()->serverNow();
}

void Pasture::removeLivestock(Livestock* animal)
{
    // Both fields are cleared before the list lets go of its reference, which may be the last one.
    animal->m_pasture = nullptr;
    animal->m_spot = Livestock::kNoSpot;
    std::erase_if(m_livestocks, [=](const Ref<Livestock>& held) { return held.get() == animal; });
}

bool Pasture::onDragLivestock(Touch* touch, Livestock* animal)
{
    return isForThis(animal) && isLivestockPos(touch->location()) && !isFull();
}

bool Pasture::onDropLivestock(Touch* touch, Livestock* animal)
{
    if (!isForThis(animal) || !isLivestockPos(touch->location()))
        return false;
    if (animal->isPlaced())
        return true;
    // A full pasture still answers true, but sets no m_pasture; Livestock::pbTouchEnded sees that
    // and gives the animal up.
    if (isFull())
        animal->removeFromParent();
    else
        takeNew(animal, (m_placeNode ? m_placeNode.get() : this)->toLocal(touch->location()));
    return true;
}

bool Pasture::isForThis(const Livestock* animal) const
{
    // Compares addresses, not contents: animal and pasture must refer to the very same Species
    // object.
    return animal && &animal->species() == &m_species;
}

bool Pasture::isLivestockPos(Point world) const
{
    if (!m_map)
        return false;
    const Point half = halfTile();
    // The footprint's centre lies below position() by one half tile for each row after the first:
    // 3 half tiles for a height of 4.
    const Point centre = position() - Point{0, (m_footprint.height - 1) * half.y};
    const Point point = m_map->convertToMapSpace(world);
    // The finger's point is moved outwards by a quarter of a half tile on both axes before its
    // tile is looked up. Close to the fence it thus lands on a tile outside and is refused.
    const Point tile = m_map->tileUnder({awayFrom(centre.x, point.x, half.x * kFenceMargin),
                                         awayFrom(centre.y, point.y, half.y * kFenceMargin)});
    return tile != tilePos() && covers(static_cast<int>(tile.x), static_cast<int>(tile.y));
}

// --- Spots -------------------------------------------------------------------------------------------------

Point Pasture::getRandomPos(Livestock* animal)
{
    const std::vector<int> spots = freeSpots();
    if (!spots.empty())
        return giveOneOf(spots, animal);
    logAssert("all tile is occupied.");
    // Without a free spot, an animal that lives here stays put, and a newcomer goes to the origin
    // of the place node.
    return animal->pasture() == this ? animal->position() : Point{};
}

std::optional<Point> Pasture::takeSpotToWalkTo(Livestock* animal)
{
    std::vector<int> spots = freeSpots();
    // Drops the spots straight above or below, so that a walk leads sideways: from {-1, -1} the
    // animal may go to {1, -1} but not to {-1, -3}. The animal's own spot is missing already,
    // since it holds it.
    std::erase_if(spots, [&](int spot) { return std::abs(pointOfSpot(spot).x - animal->position().x) < 1; });
    if (spots.empty())
        return std::nullopt;
    return giveOneOf(spots, animal);
}

std::vector<int> Pasture::freeSpots() const
{
    std::vector<int> spots;
    for (int spot = 0; spot < std::ssize(kSpots); ++spot)
        if (std::ranges::none_of(m_livestocks,
                                 [=](const Ref<Livestock>& held) { return held->spot() == spot; }))
            spots.push_back(spot);
    return spots;
}

Point Pasture::giveOneOf(const std::vector<int>& spots, Livestock* animal) const
{
    // The list must not be empty; both callers see to that. The old spot is free from this moment,
    // even though the animal has yet to walk away from it.
    animal->m_spot = spots[Random::below(static_cast<std::uint32_t>(spots.size()))];
    return pointOfSpot(animal->m_spot);
}

Point Pasture::pointOfSpot(int spot) const
{
    const Point half = halfTile();
    // With a half tile of 32 by 16, the spot {-2, -2} lies at {-64, -32}.
    return {kSpots[spot].x * half.x, kSpots[spot].y * half.y};
}

Point Pasture::halfTile() const
{
    // Without a map this is zero, and all spots fall together on the origin.
    return m_map ? m_map->centerOfTile({}) - m_map->positionAt(0, 0) : Point{};
}

// --- Its animals -------------------------------------------------------------------------------------------

bool Pasture::isFull() const
{
    // A pasture without its kind record has no known limit and counts as full.
    return !m_object || std::ssize(m_livestocks) >= m_object->slotMax;
}

bool Pasture::isHarvestable() const
{
    return std::ranges::any_of(
        m_livestocks, [](const Ref<Livestock>& animal) { return animal->state() == Livestock::GIVING; });
}

Livestock* Pasture::getWorkingLivestock(const Livestock* beside) const
{
    const auto distanceTo = [=](const Livestock* animal) {
        return beside->position().distanceTo(animal->position());
    };
    Livestock* nearest = nullptr;
    for (Livestock* animal : m_livestocks)
        if (animal != beside && animal->state() == Livestock::WORKING &&
            (!nearest || distanceTo(animal) < distanceTo(nearest)))
            nearest = animal;
    return nearest;
}

Livestock* Pasture::getSelectedLivestock(Touch* touch)
{
    Livestock* animal = animalAt(touch->location());
    if (animal)
        select(*animal);
    return animal;
}

Livestock* Pasture::animalAt(Point world) const
{
    // Where animals overlap, the one that arrived first is taken. The test leaves its mark in the
    // selection priority of each animal it asks.
    for (Livestock* animal : m_livestocks)
        if (animal->isSelected(world))
            return animal;
    return nullptr;
}

Node* Pasture::findAnimal(int objectId, int status) const
{
    for (Livestock* animal : m_livestocks)
        if (animal->object() && animal->object()->id == objectId && animal->entry().status == status)
            return animal;
    return nullptr;
}
