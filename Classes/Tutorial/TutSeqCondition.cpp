/*
 * Holds a script until something the player does meets the step, or its time runs out. execute()
 * first asks the mode whether the condition is met already, and otherwise registers for visits and
 * screens and starts the timer. Deeds come in through hear(), which judges them and leaves it to
 * the caller to act on the answer. Completing, skipping a level, resetting, abandoning and
 * destroying the step end in stopListening(), so that no manager or timer is left with a pointer
 * to it.
 */
#include "Tutorial/TutSeqCondition.h"

#include "Tutorial/CutsceneLayer.h"
#include "Tutorial/TutorialMode.h"
#include "Tutorial/VisitEventMgr.h"
#include "engine/Json.h"

#include <utility>

namespace {

// Zero stands for "not part of this deed", so two zeros are no match.
bool isSame(int reported, int awaited)
{
    return reported != 0 && reported == awaited;
}

// Adds up over several deeds: with 5 awaited, a report of 2 gives Counted, and a further 3 makes 5
// and gives Met.
TutSeqCondition::Answer count(int& sum, int reported, int awaited)
{
    sum += reported;
    return sum >= awaited ? TutSeqCondition::Answer::Met : TutSeqCondition::Answer::Counted;
}

} // namespace

TutSeqCondition::~TutSeqCondition()
{
    stopListening();
}

bool TutSeqCondition::load(const Json::Value& element)
{
    TutSeq::load(element);
    read(element, "item_id", awaited.itemId);
    read(element, "item_add_count", awaited.itemAddCount);
    read(element, "item_ready_count", awaited.itemReadyCount);
    read(element, "object_id", awaited.objectId);
    read(element, "object_mapped_count", objectMappedCount);
    read(element, "object_put_count", awaited.objectPutCount);
    read(element, "object_add_count", awaited.objectAddCount);
    read(element, "object_ready_count", awaited.objectReadyCount);
    read(element, "user_level", awaited.userLevel);
    read(element, mode().dialect.residentKey, awaited.residentId);
    read(element, "class_id", classId);
    read(element, "class_open", classOpen);
    read(element, "time_to_end", timeToEnd);
    read(element, "counts_ahead", countsAhead);
    visitUserId = json::integer(element, "visit_user_id");
    return true;
}

bool TutSeqCondition::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = false;
    if (mode().isMetAlready(*this))
        return complete(), true;

    stopListening(); // a script that is restored runs the step again
    // Set before anything is registered, because stopListening() does nothing while this is false.
    m_isListening = true;
    if (visitUserId != 0)
        VisitEventMgr::instance()->addEventTrigger(visitUserId, this);
    if (!classId.empty())
        UILayerEventMgr::instance()->addEventTrigger(classId, classOpen, this);
    // A negative time sets no limit; 0 still completes through an action, not within this call.
    if (timeToEnd >= 0)
        m_timeOut = run(sequence({delay(timeToEnd), call([this] { complete(); })}));
    return true;
}

void TutSeqCondition::complete()
{
    if (visitUserId > 0)
        completed = true; // the farm that is visited readies the tutorials
    else
        TutSeq::complete();
    stateDone = true;
    stopListening();
}

void TutSeqCondition::executeAfterLevelSkip()
{
    TutSeq::executeAfterLevelSkip();
    stopListening();
}

void TutSeqCondition::reset()
{
    TutSeq::reset();
    stopListening();
    // The sums outlive complete(), so a step that is to run afresh must start from zero here.
    m_itemsReady = m_objectsReady = 0;
}

void TutSeqCondition::abandon()
{
    TutSeq::abandon();
    stopListening();
}

void TutSeqCondition::cancelTimeToEnd()
{
    stopAction(std::exchange(m_timeOut, 0));
}

void TutSeqCondition::stopListening()
{
    // Clearing the flag first makes repeated calls harmless, and a step that has not listened
    // leaves the managers alone.
    if (!std::exchange(m_isListening, false))
        return;
    cancelTimeToEnd();
    VisitEventMgr::instance()->removeEventTrigger(this);
    UILayerEventMgr::instance()->removeEventTrigger(this);
    CutsceneLayerEventMgr::instance()->removeEventTrigger(this);
}

TutSeqCondition::Answer TutSeqCondition::hear(const TutorialDeed& deed)
{
    if (!countsAhead && !executed)
        return Answer::Unconcerned;
    if (isSame(deed.itemId, awaited.itemId)) {
        // Added and put counts must match in a single deed, while ready counts add up below.
        if (isSame(deed.itemAddCount, awaited.itemAddCount))
            return Answer::Met;
        if (deed.itemReadyCount != 0 && awaited.itemReadyCount != 0)
            return count(m_itemsReady, deed.itemReadyCount, awaited.itemReadyCount);
    }
    if (isSame(deed.objectId, awaited.objectId)) {
        if (isSame(deed.objectPutCount, awaited.objectPutCount) ||
            isSame(deed.objectAddCount, awaited.objectAddCount))
            return Answer::Met;
        if (deed.objectReadyCount != 0 && awaited.objectReadyCount != 0)
            return count(m_objectsReady, deed.objectReadyCount, awaited.objectReadyCount);
    }
    // -1 awaits no level. Otherwise a higher one will do: level 7 meets an awaited 5.
    const bool hasLevel = awaited.userLevel != -1 && deed.userLevel >= awaited.userLevel;
    const bool hasMovedIn = isSame(deed.residentId, awaited.residentId) ||
                            (deed.residentId != 0 && awaited.residentId == kAnybody);
    return hasLevel || hasMovedIn ? Answer::Met : Answer::Unconcerned;
}
