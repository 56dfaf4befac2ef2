/*
 * Animates the board and passes changes of state and taps on to its character. She is made on
 * first need by whichever state call comes first, while a tap only uses her if she is there.
 */
#include "Events/BillboardEvent.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventBoardNPC.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"

BillboardEvent::BillboardEvent() = default;
BillboardEvent::~BillboardEvent() = default;

void BillboardEvent::setIdleState()
{
    if (EventBoardNPC* crier = npc())
        crier->setState();
    doRandAni(EventBoardNPC::runningEvent() ? "idle" : "idle2");
}

void BillboardEvent::showEventFinished()
{
    if (EventBoardNPC* crier = npc())
        crier->setEventFinish();
}

bool BillboardEvent::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

void BillboardEvent::onTouched(Touch*)
{
    bounce();
    // Reads m_npc and not npc(), so a tap never creates her; until a state call has, only the
    // board bounces.
    if (m_npc && EnvMgr::instance()->isOwnHome())
        m_npc->handleTouch();
}

void BillboardEvent::bounce()
{
    doRandAni(EventBoardNPC::runningEvent() ? "click" : "click2");
}

EventBoardNPC* BillboardEvent::npc()
{
    // A failed attempt leaves m_npc null, so the next call tries again.
    if (!m_npc)
        makeNPC();
    return m_npc;
}

void BillboardEvent::makeNPC()
{
    MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    if (!map)
        return logAssert("makeNPC error.");
    const auto crier = Actor::load<EventBoardNPC>("event_board_npc_00001");
    if (!crier)
        return;
    map->addObject(crier);
    crier->idle();
    crier->setBoard(this);
    m_npc = crier;
}
