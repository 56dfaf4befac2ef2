/*
 * Keeps a guest going round a closed route by paths that call one another. restWith() ends in the
 * action "walk", walk() ends in restingAction(), and "idle" leads back to restWith(). Each step
 * clears the old path first, so bye() can break the round at any point.
 */
#include "Map/StrollingGuest.h"

#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "engine/Clock.h"
#include "engine/Player.h"

namespace {

constexpr int kShortestRest = 3;
constexpr int kRestLengths = 5;
constexpr float kFadeSeconds = 1;
constexpr int kInFrontOfHisRow = 2000;

} // namespace

bool StrollingGuest::initWithTopNode(Node* topNode)
{
    const MapLayer* map = farmMap();
    if (!map || !Actor::initWithTopNode(topNode))
        return false;
    insertAnimation("animateOpen", "open");
    insertAnimation("animateIdle", "idle");
    insertAnimation("animateWalk", "walk");
    insertAnimation("animateFadeout", "fadeout");
    insertAction("walk", call([this] { walk(); }));
    insertAction("idle", call([this] { idle(); }));
    insertAction("remove", call([this] { remove(); }));

    // The route needs at least one point: front() is taken here, and walk() divides by its size.
    m_route = findRoute(*map);
    setPosition(m_route.front());
    scheduleUpdate();
    return true;
}

void StrollingGuest::insertAnimation(const char* action, const char* sequence)
{
    // Only the pointer to the sequence name is kept, so the name must live as long as the action,
    // as a literal does.
    insertAction(action, call([this, sequence] { m_player->run(sequence); }));
}

void StrollingGuest::update(float)
{
    // Each frame, because walking takes him from row to row.
    resetZOrder();
}

int StrollingGuest::calcZOrder()
{
    return Actor::calcZOrder() + kInFrontOfHisRow;
}

void StrollingGuest::restWith(const char* action)
{
    // below(5) gives 0 to 4, so he rests for 3 to 7 seconds.
    const auto rest = static_cast<float>(kShortestRest + Random::below(kRestLengths));
    removeAllPath();
    insertPath({.m_actionName = action, .m_targetPos = position()});
    insertPath({.m_actionName = "walk", .m_targetPos = position(), .m_delay = rest});
    startPath();
}

void StrollingGuest::walk()
{
    // With three points the index runs 0, 1, 2 and back to 0.
    m_routeIndex = (m_routeIndex + 1) % m_route.size();
    const Point next = m_route[m_routeIndex];
    removeAllPath();
    insertPath({.m_actionName = "animateWalk", .m_targetPos = next, .m_speed = m_speed});
    insertPath({.m_actionName = restingAction(), .m_targetPos = next});
    startPath();
}

void StrollingGuest::bye()
{
    m_isLeaving = true;
    removeAllPath();
    insertPath({.m_actionName = "animateFadeout", .m_targetPos = position()});
    insertPath({.m_actionName = "remove", .m_targetPos = position(), .m_delay = kFadeSeconds});
    startPath();
}

void StrollingGuest::remove()
{
    removeAllPath();
    removeFromParent();
}
