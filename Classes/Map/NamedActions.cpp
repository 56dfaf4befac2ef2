#include "Map/NamedActions.h"

#include "engine/Node.h"

void NamedActions::play(const std::string& name)
{
    stop();
    m_current = name;
    // At once: the next stretch of a walk may stop it before another frame comes.
    if (const auto found = m_actions.find(name); found != m_actions.end())
        m_run = m_figure.run(found->second, RunFrom::ThisStep);
}

void NamedActions::interrupt(const std::string& name)
{
    const auto found = m_actions.find(name);
    if (found == m_actions.end())
        return;
    m_figure.pauseActions();
    m_figure.run(sequence({found->second, call(&m_figure, &Node::resumeActions)}));
}

void NamedActions::stop()
{
    m_figure.stopAction(std::exchange(m_run, 0));
}
