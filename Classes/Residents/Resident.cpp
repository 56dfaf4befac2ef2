// The resident's figure: how it is set up, what it plays, and where it walks.
#include "Residents/Resident.h"

#include "Buildings/WorkerBuilding.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Map/TiledMap.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Residents/yard.h"
#include "engine/Clock.h"
#include "engine/Player.h"

namespace {

constexpr float kFast = 2;
constexpr float kSpeedAtWork = 15;
constexpr float kRunningSpeed = 90;

} // namespace

Resident* Resident::showIn(Node* holder, const ResidentInfo& kind, Point feet)
{
    return showFigure<Resident>(holder, kind.uiFile, kind.residentId, feet);
}

Resident::Resident() = default;

Resident::~Resident()
{
    if (m_talkbox) // it stands on the map, not on him
        m_talkbox->removeFromParent();
}

bool Resident::initWithTopNode(Node* top)
{
    if (!Dweller::initWithTopNode(top))
        return false;
    // Added only once the base has set the figure up, so one that failed to load never gets this
    // action.
    insertAction("line", call([this] { animateLine(); }));
    return true;
}

void Resident::onExit()
{
    // Must come before the base's exit: the talkbox stands on the map, so it would not leave
    // together with him.
    hideTalkbox();
    Actor::onExit();
}

ResidentInfo* Resident::info() const
{
    return DataMgr::instance()->getResidentInfo(residentId());
}

WorkerBuilding* Resident::workerBuilding() const
{
    return m_building;
}

void Resident::setWorkerBuilding(WorkerBuilding* building)
{
    m_building = building;
}

// --- Animations --------------------------------------------------------------------------------------------

bool Resident::isWorking() const
{
    if (!m_building || !m_building->getMakingItem() || !m_building->object())
        return false;
    const ResidentInfo* kind = info();
    return kind && kind->isAdminBuilding(m_building->object()->id);
}

std::string Resident::lookOf(const char* action) const
{
    // While he works, "click" becomes "work_click" and every other action, "idle" for instance,
    // becomes "work". The name asked for stays when his player lacks that sequence, so figures
    // without work animations still play.
    const std::string name = action;
    const std::string working = name == "click" ? "work_click" : "work";
    return isWorking() && m_player && m_player->has(checkSeq(working)) ? working : name;
}

void Resident::animateClickFast()
{
    play(lookOf("click"), kFast);
}

void Resident::animateJumpFast()
{
    play("jump", kFast);
}

// --- Walking -----------------------------------------------------------------------------------------------

MapView* Resident::mapView() const
{
    return farmMap();
}

const char* Resident::walkingMask() const
{
    return kResidentMask;
}

TileList::value_type Resident::homeTile() const
{
    return yard::at(yard::kMiddle);
}

bool Resident::mayWander() const
{
    return Dweller::mayWander() && !m_leader;
}

TileList Resident::choosePath()
{
    if (!m_building)
        return Dweller::choosePath();
    // At work, about one choice in five leads to a random point of the building; otherwise the
    // path is empty and he has nowhere to go. The point travels as a tile made by yard::whole(),
    // and placeOnPath() turns it back with yard::point().
    const Point place = Random::below(100) < 20 ? m_building->getRandomPos(this) : position();
    return place == position() ? TileList{} : TileList{yard::whole(place)};
}

Point Resident::placeOnPath(TileList::value_type tile) const
{
    return m_building ? yard::point(tile) : Dweller::placeOnPath(tile);
}

float Resident::walkingSpeed() const
{
    return m_building ? kSpeedAtWork : Dweller::walkingSpeed();
}

void Resident::moveTo(int tileX, int tileY)
{
    MapLayer* map = farmMap();
    if (!map)
        return;
    TileList path;
    // Without a way he is set on the tile directly, so he arrives in either case.
    if (!map->findPath(getTilePosition(), yard::point({tileX, tileY}), path)) {
        setPositionWithTile(tileX, tileY);
        return perform({{"open", 0}, {"idle", 1}});
    }
    removeAllPath();
    // Starting from his own position keeps the closing idle step where he stands if the path has
    // no tiles.
    Point place = position();
    for (const yard::Tile& tile : path) {
        place = map->centerOfTile(yard::point(tile));
        insertPath({.m_actionName = "walk", .m_targetPos = place, .m_speed = kRunningSpeed});
    }
    insertPath({.m_actionName = "idle", .m_targetPos = place});
    startPath();
}

void Resident::updatePos(float seconds)
{
    // A worker skips the base's update and joins no row; only his depth is kept up. A smaller y
    // gives a larger z: at y 80 he has -80 and is drawn over a sibling at y 120, who has -120.
    if (m_building)
        return setZ(static_cast<int>(-position().y));
    if (!isOnMap())
        return;
    Dweller::updatePos(seconds);
    checkJoin(seconds);
}
