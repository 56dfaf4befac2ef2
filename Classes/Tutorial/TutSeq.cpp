/*
 * Handles what all types of steps share: reading the common keys, the gate in execute(), and the
 * return to the script's loop. A delay or a screen in the way makes the step call itself again
 * later. When its work is done, complete() queues the loop, which goes on to the next step; a
 * delayed attempt does so too if the loop need not wait for the step.
 */
#include "Tutorial/TutSeq.h"

#include "Base/ScreenLog.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Json.h"

#include <algorithm>
#include <utility>

namespace {
constexpr float kRetrySeconds = 0.33f;
}

TutSeq::TutSeq()
{
    startAlone();
}

TutSeq::~TutSeq()
{
    stopAlone();
}

bool TutSeq::load(const Json::Value& element)
{
    read(element, "start_level", startLevel);
    read(element, "skip_level", skipLevel);
    read(element, "delay_time", delayTime);
    read(element, "concurrent", concurrent);
    read(element, "save_point", savePoint);
    read(element, "remove", remove);
    return true;
}

bool TutSeq::execute()
{
    if (!manager || !manager->isSwitchedOn())
        return false;
    ScreenLog* log = ScreenLog::instance();
    if (!manager->mayRun())
        return log->trace("TUTORIAL MANAGER not activating."), false;
    if (stateDone && !completed) {
        log->trace("TUTORIAL %d state = true. skipping execute...", index);
        executeAfterSkip();
    }
    if (stateDone || executed || completed || m_delayPending)
        return false;
    // The first attempt only starts the delay; m_delayPending turns calls away meanwhile, and
    // m_delayUsed lets the attempt after it through.
    if (delayTime > 0 && !std::exchange(m_delayUsed, true)) {
        log->trace("TUTORIAL %d delayed.", index);
        m_delayPending = true;
        return tryAgainAfter(delayTime), false;
    }
    if (waitForScreens && ((manager->isOfHome && !mode().isAtHome()) || isScreenInTheWay()))
        return tryAgainAfter(kRetrySeconds), false;
    executed = true;
    return true;
}

bool TutSeq::isScreenInTheWay() const
{
    const Node* stage = mode().stage();
    return stage && std::ranges::any_of(stage->children(), [this](Node* child) {
               return mode().isInTheWay(child, manager->category);
           });
}

void TutSeq::tryAgainAfter(float seconds)
{
    stopAction(m_nextTry); // each run of the loop asks anew
    m_nextTry = run(sequence({delay(seconds), call(this, &TutSeq::executeAfterDelay)}));
}

void TutSeq::executeAfterDelay()
{
    m_nextTry = 0;
    m_delayPending = false;
    if (!manager || !manager->mayRun())
        return;
    execute();
    // This attempt came from the timer, not from the loop, so a step that the loop need not wait
    // for has to wake it here.
    if (completed || (executed && (concurrent || savePoint)))
        queueNextTutorial();
}

void TutSeq::complete()
{
    if (!std::exchange(completed, true) && !concurrent)
        queueNextTutorial();
}

bool TutSeq::completeAtOnce()
{
    // Set first, so that complete() queues nothing: the loop that called execute() goes on by
    // itself.
    concurrent = true;
    complete();
    return true;
}

void TutSeq::queueNextTutorial()
{
    // A loop that is running needs no wake-up, and a second request is dropped while one is
    // queued.
    if (!manager || manager->m_running || std::exchange(manager->m_nextQueued, true))
        return;
    runFirst(call([this] {
        if (const Ref<TutorialScript> script = manager.get())
            script->doNextTutorial();
    }));
}

void TutSeq::reset()
{
    executed = completed = stateDone = false;
    // A delay that is still running counts as used, or its timer would start it all over again.
    m_delayUsed = m_delayPending;
}

void TutSeq::abandon()
{
    // execute() and queueNextTutorial() give up on a null manager, so a late call does nothing.
    manager = nullptr;
    stopActions();
    unscheduleAll();
}

TutorialMode& TutSeq::mode() const
{
    return manager->mode;
}

void TutSeq::read(const Json::Value& element, const char* key, int& field)
{
    if (const Json::Value& value = json::member(element, key); !value.isNull())
        field = json::number(value);
}

void TutSeq::read(const Json::Value& element, const char* key, float& field)
{
    if (const Json::Value& value = json::member(element, key); !value.isNull())
        field = static_cast<float>(json::real(value));
}

void TutSeq::read(const Json::Value& element, const char* key, bool& field)
{
    if (const Json::Value& value = json::member(element, key); !value.isNull())
        field = json::flag(value);
}

void TutSeq::read(const Json::Value& element, const char* key, std::string& field)
{
    if (const Json::Value& value = json::member(element, key); !value.isNull())
        field = json::text(value);
}
