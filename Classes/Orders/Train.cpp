/*
 * Moves the train along paths of named steps: initWithTopNode() registers the names, and come(),
 * idle(), notice() and go() queue steps under them. A step can itself call such a method, which
 * lays the next path, so control passes from come() to idle() and, once go() is called, to
 * remove(). Each of the four clears the old path first, so that leftover steps can't mix with the
 * new ones. idle() sets STANDING, the state in which taps count, and brings up the helper popup,
 * which come() and go() take down.
 */
#include "Orders/Train.h"

#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Orders/OrderMgr.h"
#include "Orders/TrainHelpUI.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <cmath>

namespace {

constexpr float kSpeed = 130;
constexpr float kPause = 1;
constexpr float kSecondsBeforeLeaving = 2.5f;
constexpr long kReachInTiles = 7;
constexpr int kNoHit = 0, kTileHit = 2;

const std::string kEventLook = "_event";
// Each sequence with the one that follows it: they repeat themselves, except notice, which falls
// back to idle.
constexpr std::pair<const char*, const char*> kChains[] = {
    {"idle", "idle"}, {"come", "come"}, {"go", "go"}, {"notice", "idle"}};

} // namespace

Train::Train() = default;
Train::~Train() = default;

bool Train::initWithTopNode(Node* top)
{
    if (!Visitor::initWithTopNode(top))
        return false;
    // Paths refer to an action by this string, so a name changed here must change in the
    // insertPath() calls too. Those with "animate" only switch the picture, while "come", "idle"
    // and "notice" run the whole method and replace the path.
    insertAction("animateIdle", call([this] { animate("idle"); }));
    insertAction("animateCome", call([this] { animate("come"); }));
    insertAction("animateGo", call([this] { animate("go"); }));
    insertAction("animateNotice", call([this] { animate("notice"); }));
    insertAction("come", call([this] { come(); }));
    insertAction("idle", call([this] { idle(); }));
    insertAction("notice", call([this] { notice(); }));
    insertAction("remove", call([this] { remove(); }));
    insertAction("complete_effect", call([this] { showCompleteEffect(); }));
    return true;
}

// --- Coming and going --------------------------------------------------------------------------------------

void Train::come()
{
    removeAllPath();
    const Point target = nextMovePoint();
    insertPath({.m_actionName = "animateCome", .m_targetPos = target, .m_speed = kSpeed});
    // nextMovePoint() has already used up the target, so this asks for points beyond it. With
    // points A and B the first call walks to A and ends in another come(); the second walks to B,
    // finds none left and closes with the notice and idle().
    if (hasMovePoints()) {
        insertPath({.m_actionName = "come", .m_targetPos = target});
    } else {
        insertPath({.m_actionName = "animateNotice", .m_targetPos = target});
        insertPath({.m_actionName = "idle", .m_targetPos = target, .m_delay = kPause});
    }
    m_state = ARRIVING;
    hideHelperUI();
    startPath();
}

void Train::idle()
{
    removeAllPath();
    animate("idle");
    // Each repeat goes through animate(), which asks again whether an event is on.
    insertPath(
        {.m_actionName = "animateIdle", .m_targetPos = idlePoint(), .m_delay = kPause, .m_repeat = true});
    startPath();
    m_state = STANDING;
    showHelperUI();
    if (Stage* stage = Stage::g_stage) {
        stage->refreshMassOrderHelpNotice();
        stage->refreshMassOrderFillableNotice();
    }
}

void Train::notice()
{
    removeAllPath();
    insertPath({.m_actionName = "animateNotice", .m_targetPos = idlePoint()});
    insertPath({.m_actionName = "idle", .m_targetPos = idlePoint(), .m_delay = kPause});
    startPath();
}

void Train::go(bool withEffect)
{
    removeAllPath();
    if (withEffect)
        insertPath({.m_actionName = "complete_effect", .m_targetPos = idlePoint(), .m_delay = kPause});
    insertPath({.m_actionName = "animateNotice", .m_targetPos = idlePoint()});
    // Points used up on the way in don't come again: the exit is the first one left, or the last
    // of the list when none is.
    const Point exit = nextMovePoint();
    insertPath({.m_actionName = "animateGo",
                .m_targetPos = exit,
                .m_speed = kSpeed,
                .m_delay = kSecondsBeforeLeaving});
    insertPath({.m_actionName = "remove", .m_targetPos = exit});
    m_state = LEAVING;
    hideHelperUI();
    startPath();
    if (Stage* stage = Stage::g_stage)
        stage->refreshMassOrderFillableNotice();
}

void Train::remove()
{
    removeAllActions();
    removeFromParent();
    OrderMgr* orders = OrderMgr::instance();
    // The next train may already be in m_orderMass while this one leaves, so only references to
    // this train are cleared.
    for (Ref<Train>* held : {&orders->m_orderMass.m_train, &orders->m_leavingTrain})
        if (held->get() == this)
            *held = nullptr;
}

// --- Taps --------------------------------------------------------------------------------------------------

bool Train::isSelected(Point world)
{
    Stage* stage = Stage::g_stage;
    if (!isWaiting() || !stage || !stage->mapLayer())
        return false;
    m_selectionPriority = kNoHit;
    const Point way = stage->touchedTilePos() - stage->mapLayer()->tileUnder(position());
    // A step in y counts half. An offset of (4, 6) gives 4 + 3 = 7 and is in reach; (5, 5) gives
    // 7.5, rounds to 8 and is refused before the picture is tested.
    if (std::lround(std::abs(way.x) + std::abs(way.y) / 2) > kReachInTiles)
        return false;
    if (!(m_batch ? NodeUtil::getSelectedBatchNode(m_batch, world, nullptr)
                  : NodeUtil::getSelected(m_topNode, world, nullptr)))
        return false;
    m_selectionPriority = kTileHit;
    return true;
}

void Train::openProperUI()
{
    if (Stage* stage = Stage::g_stage)
        stage->openMassOrderUI();
    // notice() clears the path and ends in idle(), so without this check it would wipe out a
    // departure that go() has just laid.
    if (isWaiting()) // a screen that opens in the last second sends it off
        notice();
}

// --- Friends -----------------------------------------------------------------------------------------------

void Train::showHelperUI()
{
    const OrderMass& order = OrderMgr::instance()->m_orderMass;
    if (!order.m_train || order.getHelpedCount() <= 0 || !Stage::g_stage)
        return hideHelperUI();
    if (!m_helperUI)
        m_helperUI = TrainHelpUI::createFromUIFile();
    if (!m_helperUI)
        return;
    if (!m_helperUI->parent())
        Stage::g_stage->addChild(m_helperUI, 0); // over the map, under all screens
    if (!m_helperUI->open())
        m_helperUI->refresh();
}

void Train::hideHelperUI()
{
    // The member is emptied first, so a call that comes back here during close() finds nothing to
    // do. The local reference keeps the popup alive until it has left its parent.
    if (const Ref<TrainHelpUI> popup = std::exchange(m_helperUI, nullptr)) {
        popup->close();
        popup->removeFromParent();
    }
}

// --- Its look ----------------------------------------------------------------------------------------------

bool Train::isEventOnGoing()
{
    return EventMgr::instance()->getValidRankingEvent() != nullptr;
}

void Train::animate(const std::string& sequence)
{
    if (m_player)
        m_player->run(isEventOnGoing() ? sequence + kEventLook : sequence);
}

void Train::chainSequences(bool isEvent)
{
    if (!m_player)
        return;
    // Both looks of a sequence get the same follower, so the one now running needn't be known.
    // With an event, "notice" and "notice_event" both lead to "idle_event"; without one, both lead
    // to "idle".
    for (const auto& [sequence, next] : kChains)
        for (const std::string& name : {std::string(sequence), sequence + kEventLook})
            if (m_player->has(name))
                m_player->chain(name, isEvent ? next + kEventLook : next);
}

void Train::showCompleteEffect()
{
    const Ref<Node> effect =
        UIFile::read(isEventOnGoing() ? "trailer_event_effect" : "trailer_complete_effect");
    if (!effect)
        return logError("Failed to load animationLayer");
    addChild(effect);
    Player::of(effect)->run("trailer_complete");
    Player::of(effect)->removeAtEnd(effect);
}
