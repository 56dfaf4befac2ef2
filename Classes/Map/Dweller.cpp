// What he plays, and where he walks.
#include "Map/Dweller.h"

#include "Base/ScreenLog.h"
#include "Map/MapView.h"
#include "MapObjects/ObjectBalloon.h"
#include "engine/Clock.h"
#include "engine/Player.h"

namespace {

constexpr Size kSize{100, 70};
constexpr float kScaleInScreens = 2;

constexpr float kSpeed = 30;
constexpr float kHelloBeat = 0.066f;
constexpr float kBeforeNextWalk = 3;
constexpr std::uint32_t kRestsBelow = 20;
constexpr float kShortestRestForTalk = 10;

constexpr const char* kPositionWatch = "position";

bool byChance(std::uint32_t percent)
{
    return Random::below(100) < percent;
}

TileList::value_type whole(Point tile)
{
    return {static_cast<int>(tile.x), static_cast<int>(tile.y)};
}

} // namespace

// One of 0, 2, 4 and 6, so not all set out the same way.
Dweller::Dweller() : m_direction(static_cast<IsometricMapUtil::DIRECTION>(2 * Random::below(4))) {}

Dweller::~Dweller() = default;

bool Dweller::initWithTopNode(Node* top)
{
    // The names that queue() and moveTo() put into the path. Each leads to a member that is called
    // when the step begins, so what the mode answers then is what counts.
    static constexpr std::pair<const char*, void (Dweller::*)()> kActions[] = {
        {"open", &Dweller::animateOpen}, {"idle", &Dweller::animateIdle}, {"click", &Dweller::animateClick},
        {"jump", &Dweller::animateJump}, {"walk", &Dweller::animateWalk}, {"move", &Dweller::moveToRandomPos},
        {"talk", &Dweller::showTalkbox}, {"done", &Dweller::erasePath}};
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

void Dweller::setSchedule(bool on)
{
    if (on)
        schedule(kPositionWatch, everyFrame(), [this](float seconds) { updatePos(seconds); });
    else
        unschedule(kPositionWatch);
    // While a balloon is up the reward watch stays off; resetReward() and resetEventReward() start
    // it again.
    watchReward(on && !m_reward);
}

void Dweller::displayIn(Node* holder, Point feet)
{
    setSchedule(false);
    setPosition(feet);
    setScale(kScaleInScreens);
    // Turned before the animation starts, because play() picks the "_r" sequence by the side he
    // faces.
    reverseScaleToLeft();
    holder->addChild(this);
    animateDisplay();
}

// --- Animations --------------------------------------------------------------------------------------------

void Dweller::play(const std::string& name, float speed)
{
    if (m_player)
        m_player->run(checkSeq(name), speed);
}

void Dweller::animateOpen()
{
    setVisible(true);
    play("open");
}

void Dweller::animateIdle()
{
    play(lookOf("idle"));
}

void Dweller::animateClick()
{
    play(lookOf("click"));
}

void Dweller::animateClickToIdle()
{
    animateClick();
    if (m_player)
        m_player->onEnd([this] { animateIdle(); });
}

void Dweller::animateJump()
{
    play("jump");
}

void Dweller::animateWalk()
{
    if (isOnMap())
        resetZOrder();
    const std::string name = lookOf("walk");
    // moveTo() queues a "walk" for each tile. A plain walk that already runs goes on, or it would
    // jump back to its first frame at every tile. After a turn checkSeq() may give another name,
    // and then it is played.
    if (name != "walk" || (m_player && m_player->running() != checkSeq(name)))
        play(name);
}

void Dweller::animateDisplay()
{
    play("display");
}

void Dweller::animateDisplayGet()
{
    play("display_get");
}

// --- Steps -------------------------------------------------------------------------------------------------

void Dweller::queue(const char* action, float wait)
{
    // With his own place as target and no speed, the step neither moves nor turns him.
    insertPath({.m_actionName = action, .m_targetPos = position(), .m_delay = wait});
}

void Dweller::perform(std::initializer_list<std::pair<const char*, float>> steps)
{
    // The waits add up, as each step waits for the one before: click 0, idle 1, move 4 means a
    // click at once, idle after 1 second and a move after 5.
    removeAllPath();
    for (const auto& [action, wait] : steps)
        queue(action, wait);
    startPath();
}

bool Dweller::sayHello(float delay, bool appear)
{
    // Taking the flag here makes a second greeting return false.
    if (!std::exchange(waitsForHello, false))
        return false;
    removeAllPath();
    if (appear) {
        // "open" makes him visible again, and it is queued before "move", since mayWander()
        // refuses one who is hidden.
        setVisible(false);
        queue("open", delay);
    }
    queue("click", delay + kHelloBeat);
    queue("move", delay + 2 * kHelloBeat);
    updatePos(0);
    startPath();
    m_skipsNextPause = true;
    return true;
}

void Dweller::startMoving()
{
    // The whole length of the running sequence is waited, however much of it has been played.
    if (const std::string running = m_player ? m_player->running() : ""; !running.empty())
        queue("idle", m_player->length(running));
    queue("move", kBeforeNextWalk);
    startPath();
}

void Dweller::stopMoving()
{
    removeAllPath();
    setVisible(true); // he may have been about to appear
    animateIdle();
}

void Dweller::resumeMoving()
{
    // startMoving() only adds to the queue, so what was left there has to go first.
    removeAllPath();
    startMoving();
}

// --- The way -----------------------------------------------------------------------------------------------

void Dweller::moveToRandomPos()
{
    if (!mayWander())
        return;
    const TileList path = choosePath();
    if (path.empty()) {
        ScreenLog::instance()->trace("Resident can't find a enable pos");
        removeAllPath();
        leaveOff();
        animateIdle();
        if (byChance(5))
            queue("talk");
        return startMoving();
    }
    // The flag stands first so that it is used up by this stretch whatever chance says. One
    // stretch in ten may end in a rest, of 0 to 19 whole seconds.
    const bool rests = !std::exchange(m_skipsNextPause, false) && byChance(10) && !hasCompany();
    const float rest = rests ? static_cast<float>(Random::below(kRestsBelow)) : 0;
    moveTo(path, 0, rest, rests && byChance(50));
}

TileList Dweller::choosePath()
{
    MapView* map = mapView();
    if (!map)
        return {};
    const auto turnUpAtHome = [this] {
        const auto [homeX, homeY] = homeTile();
        setPositionWithTile(homeX, homeY);
    };
    // Tile (0, 0) counts as not placed yet.
    if (getTilePosition() == Point{}) {
        ScreenLog::instance()->trace("Resident tilePos is ZERO.");
        turnUpAtHome();
    }
    const auto [x, y] = whole(getTilePosition());
    const Point next = map->getNextAllowableTilePos(walkingMask(), x, y, m_direction);
    TileList path;
    // No path begins under something that has been put on top of him: he steps out, or turns up at home.
    if (next != kNoTile && !map->findPath(getTilePosition(), next, path))
        path = {whole(next)};
    else if (next == kNoTile && !map->isWalkable(walkingMask(), x, y))
        turnUpAtHome();
    // Empty after turning up at home too: moveToRandomPos() then lets him idle and tries again
    // from there.
    return path;
}

Point Dweller::placeOnPath(TileList::value_type tile) const
{
    // Needs a map; moveTo() has checked for one before it asks.
    return mapView()->centerOfTile({static_cast<float>(tile.first), static_cast<float>(tile.second)});
}

float Dweller::walkingSpeed() const
{
    return kSpeed;
}

void Dweller::moveTo(const TileList& path, float delay, float rest, bool talk)
{
    if (path.empty() || !mapView())
        return;
    hideTalkbox();
    // A "move" step can lead here while its own closing call is pending. That call would drop the
    // first new stretch, so it is stopped together with the old queue.
    removeAllPath();
    m_path = path;
    if (delay > 0 || rest > 0)
        queue("idle");

    Point place;
    const auto there = [&](const char* action, float wait = 0, float speed = 0) {
        insertPath({.m_actionName = action, .m_targetPos = place, .m_speed = speed, .m_delay = wait});
    };
    float wait = delay;
    for (const auto& tile : path) {
        place = placeOnPath(tile);
        // Only the first tile gets the delay; the exchange leaves 0 for the others. At speed 30, a
        // tile 60 points away takes 2 seconds.
        there("walk", std::exchange(wait, 0), walkingSpeed());
        // Calls erasePath() on arrival, so m_path holds just the tiles still ahead. There must be
        // one "done" for each tile.
        there("done");
    }
    if (rest > 0)
        there("idle");
    if (rest > kShortestRestForTalk && talk)
        there("talk");
    // The next choice of a way is itself a step. With a rest of 12 he idles on arrival, may talk,
    // and chooses after 12 seconds; with 0 he walks straight on.
    there("move", rest);
    onPathChosen(path, delay, rest);
    startPath();
}

void Dweller::erasePath()
{
    if (m_path.empty())
        return logAssert("erasePath is called without path.");
    m_path.erase(m_path.begin());
}

bool Dweller::isOnMap() const
{
    const MapView* map = mapView();
    // A figure shown in a screen has another parent, and its drawing order is left alone.
    return map && parent() == map->getMap();
}

void Dweller::updatePos(float)
{
    if (isOnMap())
        resetZOrder();
}
