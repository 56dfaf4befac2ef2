// A figure that plays actions by name and walks a queue of straight stretches, turning to face its way.
//
//     insertAction("walk", call([this] { animationManager()->run("walk"); }));
//     insertPath({.m_actionName = "walk", .m_targetPos = gate, .m_speed = 40});
//     startPath();
#pragma once

#include "Map/NamedActions.h"
#include "Toolkit/LayerTouch.h"
#include "engine/Named.h"

#include <deque>
#include <string>

/// One stretch of a walk.
struct ActionInPath
{
    std::string m_actionName{}; ///< played from the start of the move
    Point m_targetPos{};        ///< in the space of the walker's parent
    float m_speed = 0;          ///< points per second; with 0 the walker stays where it is
    float m_delay = 0;          ///< seconds before it starts
    bool m_noWait = false;      ///< the next one starts with it, not after it
    bool m_repeat = false;      ///< goes back to the end of the queue; needs a delay

    /// The delay, then the move with the call at its start.
    Action walkFrom(Point position, std::function<void()> atStart) const;
};

class ActionLayer : public LayerTouch
{
public:
    /// Where a figure sets itself up once its UI file is read.
    virtual bool initWithTopNode(Node*) { return true; }

    /// A name keeps its first action.
    void insertAction(const std::string& name, Action action) { m_actions.insert(name, std::move(action)); }
    /// In place of the one that plays. One that interrupts holds all the figure's actions until it is over.
    void doAction(const std::string& name, bool interrupt = false);
    void restoreAction() { resumeActions(); }
    void stopCurAction() { m_actions.stop(); }
    /// Forgets the names; what runs goes on.
    void removeAllActions() { m_actions.clear(); }
    const std::string& getCurActionName() const { return m_actions.current(); }

    /// Figures are drawn facing right.
    virtual void reverseScaleToLeft();
    virtual void reverseScaleToRight();

    void insertPath(ActionInPath segment);
    void startPath();
    void removeAndStartPath();
    void removeAndStartPathWithRepeat();
    /// Stops all the figure's actions too.
    void removeAllPath();
    bool hasPath() const { return !m_paths.empty(); }

protected:
    Named<Node> m_topNode{this, "node_top", kOptional}; ///< the picture, which is mirrored to face left
    bool m_autoFlip = true;

private:
    Action walkOf(const ActionInPath& segment);
    void dropFrontPath(bool repeat);

    NamedActions m_actions{*this};
    std::deque<ActionInPath> m_paths;
};
