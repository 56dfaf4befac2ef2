/*
 * Drives the customer through named actions strung on a path: he walks in point by point, then
 * swings between idling and asking until he is answered, and walks off and removes himself. Each
 * public step clears the path, lays a new one, sets the state and starts it, and the last entry of
 * most paths names the step that follows. The state decides whether he can be touched, which is
 * just while he stands. The balloon with the wanted item lives from one look to the next.
 */
#include "Orders/NPC.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Orders/OrderAsk.h"
#include "Orders/OrderNpc.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/Player.h"

#include <utility>

namespace {

constexpr float kSpeed = 130;
constexpr float kBreakSeconds = 0.5f;
constexpr float kAskSeconds = 2;
constexpr float kAnswerSeconds = 1;
constexpr int kTwoRows = 2000;
constexpr int kBodyPriority = 1, kBalloonPriority = 3;

// The left name is what a path entry calls, the right one the sequence the player runs.
constexpr std::pair<const char*, const char*> kLooks[] = {
    {"animateCome", "come"}, {"animateGoEmpty", "go_empty"}, {"animateGoFull", "go_full"},
    {"animateBad", "bad"},   {"animateGood", "good"},        {"animateBreak", "break"}};

float somePause()
{
    // Three seconds at the least, with a random part on top so that customers do not move in step.
    return static_cast<float>(3 + engine::Random::below(5));
}

} // namespace

bool NPC::initWithTopNode(Node* top)
{
    if (!Visitor::initWithTopNode(top))
        return false;
    // Every name used in a path below must be registered here, as the paths refer to actions by
    // text.
    for (const auto& [name, look] : kLooks)
        insertAction(name, call([this, look] { animate(look); }));
    insertAction("animateIdle", call(this, &NPC::animateIdle));
    insertAction("animateAsk", call(this, &NPC::animateAsk));
    insertAction("animateWait", call(this, &NPC::animateWait));
    insertAction("come", call(this, &NPC::come));
    insertAction("idle", call(this, &NPC::idle));
    insertAction("ask", call(this, &NPC::ask));
    insertAction("remove", call(this, &NPC::remove));
    return true;
}

// --- His way -----------------------------------------------------------------------------------------------

void NPC::come()
{
    removeAllPath();
    const Point target = nextMovePoint();
    insertPath({"animateCome", target, kSpeed});
    // One point is walked per call. While points remain the path ends in this same action, so
    // three points take three rounds, and the last one leads to the break and then to idling.
    if (hasMovePoints()) {
        insertPath({"come", target});
    } else {
        insertPath({"animateBreak", target});
        insertPath({.m_actionName = "idle", .m_targetPos = target, .m_delay = kBreakSeconds});
    }
    m_state = ARRIVING;
    startPath();
}

void NPC::idle()
{
    stand("animateIdle", "ask", somePause());
}

void NPC::ask()
{
    stand("animateAsk", "idle", kAskSeconds);
}

void NPC::wait()
{
    stand("animateWait", "idle", somePause());
}

void NPC::stand(const char* look, const char* next, float seconds)
{
    removeAllPath();
    insertPath({look, idlePoint()});
    // The delay sits on the next action, so the look lasts for that many seconds.
    insertPath({.m_actionName = next, .m_targetPos = idlePoint(), .m_delay = seconds});
    m_state = STANDING;
    startPath();
}

void NPC::leave(const char* answer, const char* gait)
{
    removeAllPath();
    Point target = nextMovePoint();
    insertPath({answer, target});
    // The pause belongs to the first leg, giving him a second to show his answer. Later legs
    // follow without a stop: 1, 0, 0 for three.
    for (float pause = kAnswerSeconds; hasMovePoints(); pause = 0) {
        target = nextMovePoint();
        insertPath({gait, target, kSpeed, pause});
    }
    insertPath({"remove", target});
    m_state = LEAVING;
    startPath();
}

void NPC::remove()
{
    removeAllActions();
    removeFromParent();
}

int NPC::calcZOrder()
{
    return Visitor::calcZOrder() + kTwoRows;
}

// --- His looks ---------------------------------------------------------------------------------------------

void NPC::animate(const char* sequence)
{
    m_player->run(sequence);
    // The member is emptied as the balloon goes, so animateAsk knows it has to make a new one.
    if (OrderAsk* balloon = std::exchange(m_balloon, nullptr))
        balloon->removeFromParent();
}

void NPC::animateIdle()
{
    animate(engine::Random::below(2) == 0 ? "idle1" : "idle2");
}

void NPC::animateWait()
{
    // Goes past animate on purpose of the balloon: one that is open stays over his head while he
    // waits.
    m_player->run("wait");
}

void NPC::animateAsk()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    m_player->run("ask");
    // An open balloon is kept, not stacked with a second one.
    if (m_balloon || !m_order || m_order->m_items.empty())
        return;
    const auto balloon = ObjectBalloon::createFromUIFile<OrderAsk>("npc_talk_item");
    if (!balloon) {
        ScreenLog::instance()->trace("OrderAsk fault.");
        return;
    }
    m_balloon = balloon;
    overHead()->addChild(balloon);
    balloon->play(m_order->m_items.front().m_itemCode);
    balloon->showComplete(m_order->getStatus() == OrderNpc::READY);
}

// --- Touches -----------------------------------------------------------------------------------------------

bool NPC::isSelected(Point world)
{
    if (m_state != STANDING)
        return false;
    // Reset first, so a miss never leaves the priority of an earlier touch. The balloon is tried
    // before the body and ranks higher, 3 against 1.
    m_selectionPriority = 0;
    if (TutorialMgr::g_tutorialOn && !TutorialMgr::isFlagSet("NPC_TOUCHABLE"))
        return false;
    if (m_balloon && m_balloon->isSelected(world))
        m_selectionPriority = kBalloonPriority;
    else if (m_bound && m_bound->hit(world))
        m_selectionPriority = kBodyPriority;
    return m_selectionPriority != 0;
}

void NPC::openProperUI()
{
    if (m_state == STANDING && EnvMgr::instance()->isOwnHome() && Stage::g_stage)
        Stage::g_stage->openNPCOrderUI(m_order);
}
