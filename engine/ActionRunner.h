// How actions run. Only the engine looks in here; the game uses Action.h.
#pragma once

#include "engine/Action.h"
#include "engine/Node.h"

#include <cmath>
#include <memory>

namespace engine {

struct ActionEntry;

/// The state of one run.
class ActionRun
{
public:
    virtual ~ActionRun() = default;
    /// Takes what it needs of the seconds and leaves the rest. True when it is over.
    virtual bool step(ActionEntry& entry, double& seconds) = 0;
};

/// A run with a length, which shows its node at any share of the way.
class TimedRun : public ActionRun
{
public:
    /// An endless way, as a distance over a speed of 0, is over at once.
    explicit TimedRun(double length) : m_length(length > 0 && std::isfinite(length) ? length : 0) {}
    bool step(ActionEntry& entry, double& seconds) override;
    virtual void show(Node&, double) {}
    double length() const { return m_length; }

private:
    double m_length;
    double m_elapsed = 0;
};

/// The description behind an Action.
class ActionKind
{
public:
    virtual ~ActionKind() = default;
    virtual std::unique_ptr<ActionRun> start(Node& node) const { return startTimed(node); }
    /// Null for kinds that an ease cannot bend.
    virtual std::unique_ptr<TimedRun> startTimed(Node&) const { return nullptr; }
};

/// One action on one node.
struct ActionEntry
{
    Node* node = nullptr; ///< null when the run is over
    Action action;
    std::unique_ptr<ActionRun> run;
    ActionId id = 0;
    ActionEntry* nextOfNode = nullptr;
    bool first = false; ///< goes in front of the node's other actions
    bool fresh = true;  ///< the first step passes no time
    bool paused = false;
    bool stepping = false;
    bool stopped = false; ///< ends after the step it is in
    bool removingSelf = false;
    bool cleaned = false;   ///< its own "remove self" cleaned it up: what is due at once still runs
    int chained = 0;        ///< how many were started one inside another in this frame
    double secondsLeft = 0; ///< at the call that runs now
};

class ActionRunner
{
public:
    static ActionId start(Node* node, Action action, bool first, RunFrom from);
    static void stop(Node* node, ActionId id);
    static void stopAll(Node* node);
    static void setPaused(Node* node, bool paused);
    static bool isRunningAny(const Node* node);

    static void step(double seconds);
    static void clear();

private:
    static void advance(ActionEntry& entry, double seconds);
    static void finish(ActionEntry& entry);
    static void stopEntry(ActionEntry& entry);
};

} // namespace engine
