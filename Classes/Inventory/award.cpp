/*
 * Books a prize and then shows it arriving. award() drops a value of zero or less, then asks
 * book(), and goes on only if that agrees: with a starting point the prize flies, otherwise the
 * HUD may be refreshed. letFly() and letFlyToMailbox() enter at the flight and book nothing.
 */
#include "Inventory/award.h"

#include "Base/ScreenLog.h"
#include "Events/eventOutputs.h"
#include "Farm/Stage.h"
#include "Inventory/RewardKind.h"
#include "Inventory/RewardLook.h"
#include "Modes/Flight.h"
#include "Platform/StatisticsMgr.h"

namespace {

/// False for what nobody can be given now.
bool book(const Reward& prize, const Arrival& arrival)
{
    const RewardKind* kind = RewardKind::find(prize.type);
    if (!kind)
        return logAssert("unexpected reward type."), false;
    // The look is made just to test the id, before the mailbox is marked or anything is credited.
    if (RewardLook::withFace(prize).icon.empty()) // it has complained
        return false;
    if (kind->way == RewardKind::ByMail && Stage::g_stage)
        Stage::g_stage->showMailNew(true);
    // Nothing is credited here for mail or a reply, yet the result is true, so that award() still
    // lets the prize fly.
    if (kind->way != RewardKind::AtOnce)
        return true;
    // A refused credit ends here, so the statistics hear only of gains that were booked.
    if (!payment::credit(prize, arrival.limit))
        return false;
    if (arrival.reason.text)
        StatisticsMgr::reportGain(arrival.reason, prize, arrival.detail);
    return true;
}

void fly(Point from, const Reward& prize, float wait, bool byMail)
{
    StageInterface* stage = StageInterface::m_instance;
    if (!stage)
        return;
    if (prize.type == "CURRENCY" && prize.id == CURRENCY_EVENT)
        uncoverPieces(*stage, wait);
    if (const auto way = stage->wayOf(prize, byMail))
        way->bring(stage, prize, from, wait);
}

} // namespace

void award(const Reward& prize, const Arrival& arrival)
{
    if (prize.value <= 0 || !book(prize, arrival))
        return;
    if (arrival.from)
        letFly(*arrival.from, prize, arrival.wait);
    else if (StageInterface* stage = StageInterface::m_instance; stage && arrival.isCountedAtOnce)
        stage->refreshHUD(false);
}

void letFly(Point from, const Reward& prize, float wait)
{
    const RewardKind* kind = RewardKind::find(prize.type);
    // An unknown type flies as one that does not come by mail.
    fly(from, prize, wait, kind && kind->way == RewardKind::ByMail);
}

void letFlyToMailbox(Point from, const Reward& prize, float wait)
{
    fly(from, prize, wait, true);
    if (Stage* farm = Stage::g_stage)
        farm->showMailNew(true);
}
