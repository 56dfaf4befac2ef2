/*
 * Runs a queue of stretches as a chain of actions. startPath() turns the front stretch into an
 * action. One that is waited for ends in a call that drops it, or moves it to the back, and starts
 * the next. One with m_noWait is started and dropped at once, so that the loop reaches its
 * follower in the same call.
 */
#include "Map/ActionLayer.h"

#include "Base/ScreenLog.h"

#include <cmath>

namespace {

/// What rounding leaves between the end of a move and its target is no reason to turn.
constexpr float kNoWay = 0.01f;

} // namespace

Action ActionInPath::walkFrom(Point position, std::function<void()> atStart) const
{
    Action walk = call(std::move(atStart));
    // The time is way by speed: 80 points at 40 take 2 seconds. Speed 0 leaves only the call, and
    // is never divided by.
    if (m_speed > 0 && position != m_targetPos)
        walk = together({walk, moveTo(position.distanceTo(m_targetPos) / m_speed, m_targetPos)});
    return m_delay > 0 ? sequence({delay(m_delay), walk}) : walk;
}

void ActionLayer::doAction(const std::string& name, bool interrupt)
{
    if (interrupt)
        m_actions.interrupt(name);
    else
        m_actions.play(name);
}

void ActionLayer::reverseScaleToLeft()
{
    if (m_topNode && m_topNode->scaleX() > 0)
        m_topNode->setScale(-m_topNode->scaleX(), m_topNode->scaleY());
}

void ActionLayer::reverseScaleToRight()
{
    if (m_topNode && m_topNode->scaleX() < 0)
        m_topNode->setScale(-m_topNode->scaleX(), m_topNode->scaleY());
}

void ActionLayer::insertPath(ActionInPath segment)
{
    if (segment.m_repeat && segment.m_delay <= 0)
        logAssert("repeat delay cannot be 0.");
    m_paths.push_back(std::move(segment));
}

Action ActionLayer::walkOf(const ActionInPath& segment)
{
    // Without a picture the way is 0, which keeps the next line from reading a null m_topNode.
    const float way = m_autoFlip && m_topNode ? segment.m_targetPos.x - position().x : 0;
    const bool turns = std::abs(way) > kNoWay && way * m_topNode->scaleX() < 0;
    // The name is copied, for the segment may have left the queue when the delay is over. He turns
    // before the action plays, since Actor picks the sequence by the side he faces.
    return segment.walkFrom(position(), [this, turns, way, name = segment.m_actionName] {
        if (turns)
            way < 0 ? reverseScaleToLeft() : reverseScaleToRight();
        doAction(name);
    });
}

void ActionLayer::startPath()
{
    // Counted once on entry, so a repeating stretch that goes to the back is not started twice in
    // one call.
    for (std::size_t unstarted = m_paths.size(); unstarted > 0; --unstarted) {
        const ActionInPath& segment = m_paths.front();
        const bool repeat = segment.m_repeat;
        if (!segment.m_noWait) {
            // Going on in the same frame keeps a walk even; a round that may take no time must not.
            const Action next =
                call([this, repeat] { repeat ? removeAndStartPathWithRepeat() : removeAndStartPath(); });
            run(sequence({walkOf(segment), next}),
                repeat && segment.m_delay <= 0 ? RunFrom::NextStep : RunFrom::ThisStep);
            return;
        }
        run(walkOf(segment), RunFrom::ThisStep);
        dropFrontPath(repeat);
    }
    // What is left repeats and waits for nothing: one round a frame.
    if (!m_paths.empty())
        run(call(this, &ActionLayer::startPath));
}

void ActionLayer::dropFrontPath(bool repeat)
{
    if (m_paths.empty())
        return;
    if (repeat)
        m_paths.push_back(m_paths.front());
    m_paths.pop_front();
}

void ActionLayer::removeAndStartPath()
{
    dropFrontPath(false);
    startPath();
}

void ActionLayer::removeAndStartPathWithRepeat()
{
    dropFrontPath(true);
    startPath();
}

void ActionLayer::removeAllPath()
{
    // This also stops the pending call that would go on with the queue.
    stopActions();
    m_paths.clear();
}
