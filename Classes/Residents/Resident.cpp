// The resident's figure: how it is set up, what it plays, and where it walks.
#include "Residents/Resident.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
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

constexpr Size kSize{100, 70};
constexpr float kScaleInScreens = 2;
constexpr float kFast = 2;

constexpr float kSpeedOnMap = 30;
constexpr float kSpeedAtWork = 15;
constexpr float kRunningSpeed = 90;
constexpr float kBeforeNextWalk = 3;
constexpr std::uint32_t kRestsBelow = 20;
constexpr float kShortestRestForTalk = 10;

constexpr const char* kPositionWatch = "position";

bool byChance(std::uint32_t percent)
{
    return Random::below(100) < percent;
}

} // namespace

Resident* Resident::showIn(Node* holder, const ResidentInfo& kind, Point feet)
{
    holder->removeAllChildren();
    const Ref<Resident> figure = load<Resident>(kind.uiFile);
    if (!figure)
        return nullptr;
    figure->setSchedule(false);
    figure->setResidentId(kind.residentId);
    figure->setPosition(feet);
    figure->setScale(kScaleInScreens);
    figure->reverseScaleToLeft();
    holder->addChild(figure);
    figure->animateDisplay();
    return figure;
}

Resident::Resident() : m_direction(static_cast<IsometricMapUtil::DIRECTION>(2 * Random::below(4))) {}

Resident::~Resident()
{
    if (m_talkbox) // it stands on the map, not on him
        m_talkbox->removeFromParent();
}

bool Resident::initWithTopNode(Node* top)
{
    static constexpr std::pair<const char*, void (Resident::*)()> kActions[] = {
        {"open", &Resident::animateOpen},   {"idle", &Resident::animateIdle},
        {"click", &Resident::animateClick}, {"jump", &Resident::animateJump},
        {"walk", &Resident::animateWalk},   {"move", &Resident::moveToRandomPos},
        {"talk", &Resident::showTalkbox},   {"line", &Resident::animateLine},
        {"done", &Resident::erasePath}};
    if (!Actor::initWithTopNode(top))
        return false;
    if (!m_topNode)
        logAssert("m_topNode is NULL.");
    for (const auto& [name, member] : kActions)
        insertAction(name, call([this, member] { (this->*member)(); }));
    setSize(kSize);
    setSchedule(true);
    return true;
}

void Resident::onExit()
{
    hideTalkbox();
    Actor::onExit();
}

void Resident::setSchedule(bool on)
{
    if (on)
        schedule(kPositionWatch, everyFrame(), [this](float seconds) { updatePos(seconds); });
    else
        unschedule(kPositionWatch);
    watchReward(on && !m_reward);
}

ResidentInfo* Resident::info() const
{
    return DataMgr::instance()->getResidentInfo(m_residentId);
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

std::string Resident::checkSeq(const std::string& name) const
{
    const bool isMirrored = m_topNode && m_topNode->scaleX() < 0;
    return isMirrored && m_player && m_player->has(name + "_r") ? name + "_r" : name;
}

std::string Resident::atWork(const char* working, const char* otherwise) const
{
    return isWorking() && m_player && m_player->has(checkSeq(working)) ? working : otherwise;
}

void Resident::play(const std::string& name, float speed)
{
    if (m_player)
        m_player->run(checkSeq(name), speed);
}

void Resident::animateOpen()
{
    setVisible(true);
    play("open");
}

void Resident::animateIdle()
{
    play(atWork("work", "idle"));
}

void Resident::animateClick()
{
    play(atWork("work_click", "click"));
}

void Resident::animateClickFast()
{
    play(atWork("work_click", "click"), kFast);
}

void Resident::animateClickToIdle()
{
    animateClick();
    if (m_player)
        m_player->onEnd([this] { animateIdle(); });
}

void Resident::animateJump()
{
    play("jump");
}

void Resident::animateJumpFast()
{
    play("jump", kFast);
}

void Resident::animateWalk()
{
    if (isOnMap())
        resetZOrder();
    const std::string name = atWork("work", "walk");
    if (name != "walk" || (m_player && m_player->running() != checkSeq(name)))
        play(name);
}

void Resident::animateDisplay()
{
    play("display");
}

void Resident::animateDisplayGet()
{
    play("display_get");
}

// --- Walking -----------------------------------------------------------------------------------------------

void Resident::queue(const char* action, float wait)
{
    insertPath({.m_actionName = action, .m_targetPos = position(), .m_delay = wait});
}

void Resident::perform(std::initializer_list<std::pair<const char*, float>> steps)
{
    removeAllPath();
    for (const auto& [action, wait] : steps)
        queue(action, wait);
    startPath();
}

void Resident::startMoving()
{
    if (const std::string running = m_player ? m_player->running() : ""; !running.empty())
        queue("idle", m_player->length(running));
    queue("move", kBeforeNextWalk);
    startPath();
}

void Resident::stopMoving()
{
    removeAllPath();
    setVisible(true); // he may have been about to appear
    animateIdle();
}

void Resident::resumeMoving()
{
    removeAllPath();
    startMoving();
}

void Resident::moveToRandomPos()
{
    if (!isVisible() || waitsForHello || m_leader)
        return;
    const TileList path = choosePath();
    if (path.empty()) {
        ScreenLog::instance()->trace("Resident can't find a enable pos");
        removeAllPath();
        hideTalkbox();
        cutTrainPlay();
        animateIdle();
        if (byChance(5))
            queue("talk");
        return startMoving();
    }
    const bool rests = !std::exchange(m_skipsNextPause, false) && byChance(10) && !m_follower;
    const float rest = rests ? static_cast<float>(Random::below(kRestsBelow)) : 0;
    moveTo(path, 0, rest, rests && byChance(50));
}

TileList Resident::choosePath()
{
    if (m_building) {
        const Point place = byChance(20) ? m_building->getRandomPos(this) : position();
        return place == position() ? TileList{} : TileList{yard::whole(place)};
    }
    MapLayer* map = farmMap();
    if (!map)
        return {};
    if (getTilePosition() == Point{}) {
        ScreenLog::instance()->trace("Resident tilePos is ZERO.");
        setPositionWithTile(yard::kMiddle.first, yard::kMiddle.second);
    }
    const auto [x, y] = yard::whole(getTilePosition());
    const Point next = map->getNextAllowableTilePos(kResidentMask, x, y, m_direction);
    TileList path;
    // No path begins under something that has been put on top of him: he steps out, or turns up in the yard.
    if (next != kNoTile && !map->findPath(getTilePosition(), next, path))
        path = {yard::whole(next)};
    else if (next == kNoTile && !yard::isFree({x, y}))
        setPositionWithTile(yard::kMiddle.first, yard::kMiddle.second);
    return path;
}

void Resident::moveTo(const TileList& path, float delay, float rest, bool talk)
{
    const MapLayer* map = farmMap();
    if (path.empty() || (!m_building && !map))
        return;
    hideTalkbox();
    removeAllPath();
    m_path = path;
    if (delay > 0 || rest > 0)
        queue("idle");

    Point place;
    const auto there = [&](const char* action, float wait = 0, float speed = 0) {
        insertPath({.m_actionName = action, .m_targetPos = place, .m_speed = speed, .m_delay = wait});
    };
    float wait = delay;
    for (const yard::Tile& tile : path) {
        place = m_building ? yard::point(tile) : map->centerOfTile(yard::point(tile));
        there("walk", std::exchange(wait, 0), m_building ? kSpeedAtWork : kSpeedOnMap);
        there("done");
    }
    if (rest > 0)
        there("idle");
    if (rest > kShortestRestForTalk && talk)
        there("talk");
    there("move", rest);
    leadFollower(path, delay, rest); // from where he still stands
    startPath();
}

void Resident::moveTo(int tileX, int tileY)
{
    MapLayer* map = farmMap();
    if (!map)
        return;
    TileList path;
    if (!map->findPath(getTilePosition(), yard::point({tileX, tileY}), path)) {
        setPositionWithTile(tileX, tileY);
        return perform({{"open", 0}, {"idle", 1}});
    }
    removeAllPath();
    Point place = position();
    for (const yard::Tile& tile : path) {
        place = map->centerOfTile(yard::point(tile));
        insertPath({.m_actionName = "walk", .m_targetPos = place, .m_speed = kRunningSpeed});
    }
    insertPath({.m_actionName = "idle", .m_targetPos = place});
    startPath();
}

void Resident::erasePath()
{
    if (m_path.empty())
        return logAssert("erasePath is called without path.");
    m_path.erase(m_path.begin());
}

void Resident::setPositionWithTile(int x, int y)
{
    const MapLayer* map = farmMap();
    if (!map)
        return;
    setPosition(map->centerOfTile(yard::point({x, y})));
    const auto [left, up] = yard::whole(position());
    ScreenLog::instance()->trace("ResidentPos = %d, %d", left, up);
}

Point Resident::getTilePosition() const
{
    const MapLayer* map = farmMap();
    return map ? map->tileUnder(position()) : Point{};
}

bool Resident::isOnMap() const
{
    const MapLayer* map = farmMap();
    return map && parent() == map->getMap();
}

void Resident::updatePos(float seconds)
{
    if (m_building)
        return setZ(static_cast<int>(-position().y));
    if (!isOnMap())
        return;
    resetZOrder();
    checkJoin(seconds);
}
