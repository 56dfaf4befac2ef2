/*
 * Walks a picture through its queue as ActionLayer does, but mirrors the picture itself and
 * repeats the queue as a whole. Each stretch that is waited for ends by dropping itself and
 * starting the next.
 */
#include "Map/ActionSprite.h"

void ActionSprite::startPath()
{
    for (std::size_t unstarted = m_paths.size(); unstarted > 0; --unstarted) {
        const ActionInPath& segment = m_paths.front();
        const bool turns = (segment.m_targetPos.x - position().x) * scaleX() < 0;
        const Action walk = segment.walkFrom(position(), [this, turns, name = segment.m_actionName] {
            if (turns)
                setScale(-scaleX(), scaleY());
            doAction(name);
        });
        if (!segment.m_noWait) {
            run(sequence({walk, call(this, &ActionSprite::removeAndStartPath)}));
            return;
        }
        run(walk);
        dropFrontPath();
    }
    if (!m_paths.empty())
        run(call(this, &ActionSprite::startPath));
}

void ActionSprite::removeAndStartPath()
{
    dropFrontPath();
    startPath();
}

void ActionSprite::dropFrontPath()
{
    // removeAllPath() lets the current walk finish, so its closing call may find nothing left.
    if (m_paths.empty())
        return;
    if (m_repeat)
        m_paths.push_back(m_paths.front());
    m_paths.pop_front();
}
