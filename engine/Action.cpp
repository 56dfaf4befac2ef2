/*
 * Builds the actions that a node can run, and the groups that combine them. The functions at the
 * end wrap their arguments in a shared kind that no longer changes; starting a kind makes a run
 * with its own state, which reads the node as it is at that moment. A step takes the seconds it
 * needs and leaves the rest in the same variable, so a sequence can hand them on. Runs with a
 * length draw themselves through show() with a share of the way, and this is where easing bends
 * them.
 */
#include "engine/Action.h"

#include "engine/ActionRunner.h"
#include "engine/Warnings.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace engine {
namespace {

constexpr double kBackOvershoot = 1.70158;
constexpr double kElasticPeriod = 0.3;

// Four parabolas that meet at a height of 1. As 7.5625 is 2.75 squared, the first reaches 1 at t =
// 1 / 2.75, where the second begins with 0.25 + 0.75 = 1. The dips between get shallower: 0.75,
// 0.9375, 0.984375.
double bounceOut(double t)
{
    if (t < 1 / 2.75)
        return 7.5625 * t * t;
    if (t < 2 / 2.75)
        return 7.5625 * (t - 1.5 / 2.75) * (t - 1.5 / 2.75) + 0.75;
    if (t < 2.5 / 2.75)
        return 7.5625 * (t - 2.25 / 2.75) * (t - 2.25 / 2.75) + 0.9375;
    return 7.5625 * (t - 2.625 / 2.75) * (t - 2.625 / 2.75) + 0.984375;
}

// The shift by a quarter of the period makes the wave -1 at t = 0, so that ElasticOut starts at 1
// * -1 + 1 = 0.
double elasticWave(double t, double period)
{
    return std::sin((t - period / 4) * 2 * std::numbers::pi / period);
}

// The bare formulas, for t between the ends; eased() answers for 0 and 1 itself. The rate counts
// only for In, Out and InOut.
double easedInside(Ease curve, double t, double rate)
{
    constexpr double s = kBackOvershoot;
    constexpr double q = kBackOvershoot * 1.525;
    constexpr double p = kElasticPeriod;
    // u runs from -1 to 0 over the whole way, v does so over the second half, and w runs from -1
    // to 1 with 0 in the middle.
    const double u = t - 1;
    const double v = 2 * t - 2;
    const double w = 2 * t - 1;
    switch (curve) {
    case Ease::In:
        return std::pow(t, rate);
    case Ease::Out:
        // With a rate of 2, a quarter of the time already covers half of the way.
        return std::pow(t, 1 / rate);
    case Ease::InOut:
        // The second half mirrors the first: with a rate of 2, t = 0.25 gives 0.125 and t = 0.75
        // gives 0.875.
        return t < 0.5 ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
    case Ease::BackIn:
        // Below 0 at first: t = 0.5 gives about -0.088, so a move backs away before it goes
        // forward.
        return t * t * ((s + 1) * t - s);
    case Ease::BackOut:
        return u * u * ((s + 1) * u + s) + 1;
    case Ease::BackInOut:
        return t < 0.5 ? 4 * t * t * ((q + 1) * 2 * t - q) / 2 : (v * v * ((q + 1) * v + q) + 2) / 2;
    case Ease::BounceIn:
        return 1 - bounceOut(1 - t);
    case Ease::BounceOut:
        return bounceOut(t);
    case Ease::BounceInOut:
        return t < 0.5 ? (1 - bounceOut(1 - 2 * t)) / 2 : bounceOut(w) / 2 + 0.5;
    case Ease::ElasticIn:
        return -std::pow(2, 10 * u) * elasticWave(u, p);
    case Ease::ElasticOut:
        return std::pow(2, -10 * t) * elasticWave(t, p) + 1;
    case Ease::ElasticInOut:
        // Both halves come to 0.5 at w = 0, where the wave is -1, so there is no jump in the
        // middle.
        return w < 0 ? -std::pow(2, 10 * w) * elasticWave(w, p) / 2
                     : std::pow(2, -10 * w) * elasticWave(w, p) / 2 + 1;
    }
    // Reached only by a value outside the enumeration, since each enumerator returns above.
    return t;
}

/// Exactly the target at the end, whatever the rounding.
float between(float from, float to, double share)
{
    // A share outside 0 to 1 goes on past the ends: from 10 to 20, a share of 1.1 gives 21.
    return share == 1 ? to : static_cast<float>(from + (to - from) * share);
}

// --- Timed actions ---------------------------------------------------------------------------------------

/// A kind whose runs are made by a function: all timed kinds but the groups.
template <class Maker>
class TimedKind : public ActionKind
{
public:
    explicit TimedKind(Maker maker) : m_maker(std::move(maker)) {}
    // The inherited start() comes through here as well, so the maker is called once for each start
    // and sees the node of that moment.
    std::unique_ptr<TimedRun> startTimed(Node& node) const override { return m_maker(node); }

private:
    Maker m_maker;
};

template <class Maker>
Action timed(Maker maker)
{
    return Action(std::make_shared<TimedKind<Maker>>(std::move(maker)));
}

/// A way through the parent's space. What others move the node meanwhile is added to it.
class WayRun : public TimedRun
{
public:
    WayRun(Node& node, double seconds, MoveLimit limit)
        : TimedRun(seconds), m_start(node.position()), m_lastSet(m_start), m_limit(std::move(limit))
    {
    }

    void show(Node& node, double share) override
    {
        // If this run left the node at x = 10 and now finds it at 13, the 3 stay added up to the
        // end, and the final place is the target plus 3. Two moves at once add up because each
        // sees the other's part as such a shift.
        m_shift += node.position() - m_lastSet;
        const Point place = at(share) + m_shift;
        node.setPosition(m_limit ? m_limit(place) : place);
        // Read back from the node, after the limit. With the unlimited place here, the limit's
        // correction would count as a move by others in the next frame.
        m_lastSet = node.position();
    }

protected:
    virtual Point at(double share) const = 0;
    // Has to be declared before m_lastSet, whose initializer reads it.
    Point m_start;

private:
    Point m_shift;
    Point m_lastSet;
    MoveLimit m_limit;
};

class StraightRun : public WayRun
{
public:
    StraightRun(Node& node, double seconds, Point target, MoveLimit limit)
        : WayRun(node, seconds, std::move(limit)), m_target(target)
    {
    }

protected:
    Point at(double share) const override
    {
        return {between(m_start.x, m_target.x, share), between(m_start.y, m_target.y, share)};
    }

private:
    Point m_target;
};

class CurveRun : public WayRun
{
public:
    CurveRun(Node& node, double seconds, Point control1, Point control2, Point end)
        : WayRun(node, seconds, {}), m_control1(control1), m_control2(control2), m_end(end)
    {
    }

protected:
    Point at(double share) const override
    {
        // The sum below could miss the end by a rounding error.
        if (share == 1)
            return m_end;
        const auto t = static_cast<float>(share);
        const float s = 1 - t;
        // The weights add up to 1: halfway they are 1/8, 3/8, 3/8 and 1/8.
        return m_start * (s * s * s) + m_control1 * (3 * s * s * t) + m_control2 * (3 * s * t * t) +
               m_end * (t * t * t);
    }

private:
    Point m_control1;
    Point m_control2;
    Point m_end;
};

// Sets the scale outright from values read at the start. Of two scalings at once the one shown
// later in the frame wins; they do not add up as moves do.
class ScaleRun : public TimedRun
{
public:
    ScaleRun(Node& node, double seconds, float x, float y)
        : TimedRun(seconds), m_fromX(node.scaleX()), m_fromY(node.scaleY()), m_x(x), m_y(y)
    {
    }
    void show(Node& node, double share) override
    {
        node.setScale(between(m_fromX, m_x, share), between(m_fromY, m_y, share));
    }

private:
    float m_fromX, m_fromY, m_x, m_y;
};

class TurnRun : public TimedRun
{
public:
    // m_to is worked out from m_from, which therefore has to be declared first. The turn is not
    // shortened: 720 degrees are two full rounds.
    TurnRun(Node& node, double seconds, float degrees)
        : TimedRun(seconds), m_from(node.rotation()), m_to(m_from + degrees)
    {
    }
    void show(Node& node, double share) override { node.setRotation(between(m_from, m_to, share)); }

private:
    float m_from, m_to;
};

class FadeRun : public TimedRun
{
public:
    FadeRun(Node& node, double seconds, int opacity)
        : TimedRun(seconds), m_from(static_cast<float>(node.opacity())), m_to(static_cast<float>(opacity))
    {
    }
    void show(Node& node, double share) override
    {
        // Rounded to the nearest, not cut off: halfway from 255 to 0 is 127.5 and becomes 128.
        node.setOpacity(static_cast<int>(std::lround(between(m_from, m_to, share))));
    }

private:
    float m_from, m_to;
};

// --- Actions without length ------------------------------------------------------------------------------

template <class Function>
class InstantKind : public ActionKind
{
public:
    explicit InstantKind(Function function) : m_function(std::move(function)) {}
    std::unique_ptr<ActionRun> start(Node&) const override { return std::make_unique<Run>(m_function); }

private:
    struct Run : ActionRun
    {
        explicit Run(const Function& function) : function(function) {}
        bool step(ActionEntry& entry, double& seconds) override
        {
            // An action that the function starts may be chained onto this step, and takes its time
            // from here. The seconds themselves stay untouched, so the next step of a sequence
            // gets them all.
            entry.secondsLeft = seconds;
            function(entry);
            return true;
        }
        const Function& function; // the entry holds the action, and so this kind
    };
    Function m_function;
};

template <class Function>
Action instant(Function function)
{
    return Action(std::make_shared<InstantKind<Function>>(std::move(function)));
}

// --- Groups ----------------------------------------------------------------------------------------------

std::unique_ptr<ActionRun> startOf(const Action& action, Node& node)
{
    // An empty action becomes a run of length 0, which ends in its first step and leaves all the
    // seconds. Groups need no other check for empty members.
    return action ? action.kind()->start(node) : std::make_unique<TimedRun>(0);
}

class SequenceKind : public ActionKind
{
public:
    explicit SequenceKind(std::vector<Action> steps) : m_steps(std::move(steps)) {}
    std::unique_ptr<ActionRun> start(Node&) const override { return std::make_unique<Run>(m_steps); }

private:
    struct Run : ActionRun
    {
        explicit Run(const std::vector<Action>& steps) : steps(steps) {}
        // Goes through as many steps as the time allows. With a delay of 0.3 before a move, a
        // frame of 0.4 ends the delay and gives the move its first 0.1 at once. An empty sequence
        // is over immediately.
        bool step(ActionEntry& entry, double& seconds) override
        {
            while (index < steps.size()) {
                // Started only when its turn comes, so that a moveBy() counts from where the steps
                // before it have left the node.
                if (!current)
                    current = startOf(steps[index], *entry.node);
                if (!current->step(entry, seconds))
                    return false;
                current.reset();
                ++index;
                // A step may have stopped its own action, and then the steps behind it must not
                // run.
                if (entry.stopped)
                    return true;
                // After removeSelf() no more time passes: calls right behind it still run, but the
                // first step with a length stays unfinished, and advance() then ends the entry.
                if (entry.cleaned)
                    seconds = 0;
            }
            return true;
        }
        // Belongs to the kind, which lives as long as the entry holds its action.
        const std::vector<Action>& steps;
        std::size_t index = 0;
        std::unique_ptr<ActionRun> current;
    };
    std::vector<Action> m_steps;
};

/// A group whose members all have a length can be eased as one.
class TimedTogetherRun : public TimedRun
{
public:
    static double longest(const std::vector<std::unique_ptr<TimedRun>>& members)
    {
        double length = 0;
        for (const auto& member : members)
            length = std::max(length, member->length());
        return length;
    }
    // The base is built before the member is, so longest() still finds the runs in place before
    // they are moved.
    explicit TimedTogetherRun(std::vector<std::unique_ptr<TimedRun>> members)
        : TimedRun(longest(members)), m_members(std::move(members)), m_over(m_members.size())
    {
    }
    void show(Node& node, double share) override
    {
        for (std::size_t i = 0; i < m_members.size(); ++i) {
            const double own = m_members[i]->length();
            const bool isShorter = own < length();
            // Turns the group's share into the member's own. In a group of 2 seconds, a member of
            // 0.5 is at 0.4 / 0.5 = 0.8 when the share is 0.2, and stops at 1 from a share of 0.25
            // on. A member without length goes straight to 1.
            const double ownShare =
                isShorter ? (own > 0 ? std::min(share * length() / own, 1.0) : 1.0) : share;
            // A shorter member that has arrived is left alone and no longer sets the node. Members
            // of full length are shown at every share, since an easing curve can pass 1 and come
            // back.
            if (isShorter && m_over[i])
                continue;
            m_members[i]->show(node, ownShare);
            m_over[i] = ownShare == 1;
        }
    }

private:
    std::vector<std::unique_ptr<TimedRun>> m_members;
    std::vector<bool> m_over;
};

class TogetherKind : public ActionKind
{
public:
    explicit TogetherKind(std::vector<Action> members) : m_members(std::move(members)) {}

    std::unique_ptr<ActionRun> start(Node& node) const override
    {
        return std::make_unique<Run>(m_members, node);
    }

    // One member that cannot be timed makes the whole group null, and ease() then falls back to
    // start(). Groups and eases inside this one count as timed if their own members do.
    std::unique_ptr<TimedRun> startTimed(Node& node) const override
    {
        std::vector<std::unique_ptr<TimedRun>> runs;
        for (const Action& member : m_members) {
            auto run = member ? member.kind()->startTimed(node) : std::make_unique<TimedRun>(0);
            if (!run)
                return nullptr;
            runs.push_back(std::move(run));
        }
        return std::make_unique<TimedTogetherRun>(std::move(runs));
    }

private:
    struct Run : ActionRun
    {
        // Unlike the steps of a sequence, all members start before one of them acts, and so see
        // the same node.
        Run(const std::vector<Action>& members, Node& node)
        {
            for (const Action& member : members)
                runs.push_back(startOf(member, node));
        }
        // Gives each member the same seconds and passes on the smallest rest. Members of 0.3 and
        // 0.5 in a frame of 0.6 leave 0.3 and 0.1, so 0.1 goes on. While a member still runs,
        // nothing is left over.
        bool step(ActionEntry& entry, double& seconds) override
        {
            double leftOver = seconds;
            bool isOver = true;
            for (auto& run : runs) {
                if (!run)
                    continue;
                // Once a member has removed the node, those after it get no time, and only what is
                // due at once takes effect.
                double own = entry.cleaned ? 0 : seconds;
                if (run->step(entry, own)) {
                    run.reset();
                    leftOver = std::min(leftOver, own);
                } else {
                    isOver = false;
                }
                if (entry.stopped)
                    return true;
            }
            seconds = isOver ? leftOver : 0;
            return isOver;
        }
        std::vector<std::unique_ptr<ActionRun>> runs;
    };
    std::vector<Action> m_members;
};

class ForeverKind : public ActionKind
{
public:
    explicit ForeverKind(Action turn) : m_turn(std::move(turn)) {}
    std::unique_ptr<ActionRun> start(Node&) const override { return std::make_unique<Run>(m_turn); }

private:
    struct Run : ActionRun
    {
        explicit Run(const Action& turn) : turn(turn) {}
        // Ends only when stopped or cleaned up. Rest time goes into the next turn: with turns of
        // 0.25, a frame of 0.6 ends two and starts a third with 0.1.
        bool step(ActionEntry& entry, double& seconds) override
        {
            while (!entry.stopped && !entry.cleaned) {
                const double before = seconds;
                if (!current)
                    current = startOf(turn, *entry.node);
                if (!current->step(entry, seconds))
                    return false;
                current.reset();
                // Without this a turn that uses up no time would keep the loop going for good
                // within one frame.
                if (seconds >= before) // a turn without length: one a frame
                    return false;
            }
            return true;
        }
        const Action& turn;
        std::unique_ptr<ActionRun> current;
    };
    Action m_turn;
};

class EaseKind : public ActionKind
{
public:
    EaseKind(Ease curve, float rate, Action inner) : m_curve(curve), m_rate(rate), m_inner(std::move(inner))
    {
    }

    // What cannot be eased still runs, only unbent. An empty action also comes this way, with the
    // warning.
    std::unique_ptr<ActionRun> start(Node& node) const override
    {
        if (auto run = startTimed(node))
            return run;
        warn("Only a timed action, or a group of them, can be eased; it runs evenly.");
        return startOf(m_inner, node);
    }
    std::unique_ptr<TimedRun> startTimed(Node& node) const override
    {
        auto inner = m_inner ? m_inner.kind()->startTimed(node) : nullptr;
        return inner ? std::make_unique<Run>(m_curve, m_rate, std::move(inner)) : nullptr;
    }

private:
    struct Run : TimedRun
    {
        // The base reads the length before inner is moved into the member.
        Run(Ease curve, float rate, std::unique_ptr<TimedRun> inner)
            : TimedRun(inner->length()), curve(curve), rate(rate), inner(std::move(inner))
        {
        }
        void show(Node& node, double share) override
        {
            // Bends only the share, so the length stays that of the inner run, whose step() is not
            // used. In an ease within an ease, the inner eased() cuts off what the outer curve
            // overshoots.
            inner->show(node, eased(curve, static_cast<float>(share), rate));
        }
        Ease curve;
        float rate;
        std::unique_ptr<TimedRun> inner;
    };
    Ease m_curve;
    float m_rate;
    Action m_inner;
};

} // namespace

float eased(Ease curve, float t, float rate)
{
    // The formulas alone can miss the ends: ElasticOut would give about 1.0005 at t = 1.
    if (t <= 0)
        return 0;
    if (t >= 1)
        return 1;
    // A rate of 0 would make Out divide by zero; 1 makes In, Out and InOut straight lines.
    return static_cast<float>(easedInside(curve, t, rate > 0 ? rate : 1));
}

Action delay(float seconds)
{
    // A plain TimedRun shows nothing and only lets its time pass.
    return timed([seconds](Node&) { return std::make_unique<TimedRun>(seconds); });
}

Action delay(std::function<float()> seconds)
{
    return timed([seconds = std::move(seconds)](Node&) { return std::make_unique<TimedRun>(seconds()); });
}

Action call(std::function<void()> function)
{
    return instant([function = std::move(function)](ActionEntry&) {
        if (function)
            function();
    });
}

Action call(std::function<void(Node*)> function)
{
    return instant([function = std::move(function)](ActionEntry& entry) {
        // Behind removeSelf() the node is still given, as the entry lets go of it only after the
        // step.
        if (function)
            function(entry.node);
    });
}

Action show()
{
    return instant([](ActionEntry& entry) { entry.node->setVisible(true); });
}

Action hide()
{
    return instant([](ActionEntry& entry) { entry.node->setVisible(false); });
}

Action removeSelf()
{
    return instant([](ActionEntry& entry) {
        // A stop that reaches this entry while the flag is set marks it as cleaned, not as
        // stopped, so that a sequence can still run the calls behind.
        entry.removingSelf = true;
        entry.node->removeFromParent();
        entry.removingSelf = false;
    });
}

Action moveTo(float seconds, Point target, MoveLimit limit)
{
    return timed([=](Node& node) { return std::make_unique<StraightRun>(node, seconds, target, limit); });
}

Action moveBy(float seconds, Point offset, MoveLimit limit)
{
    return timed([=](Node& node) {
        // The target is fixed at each start, so running the same action twice from x = 5 with an
        // offset of 10 leads to 15 and then to 25.
        return std::make_unique<StraightRun>(node, seconds, node.position() + offset, limit);
    });
}

Action curveTo(float seconds, Point control1, Point control2, Point end)
{
    return timed(
        [=](Node& node) { return std::make_unique<CurveRun>(node, seconds, control1, control2, end); });
}

Action scaleTo(float seconds, float factor)
{
    return scaleTo(seconds, factor, factor);
}

Action scaleTo(float seconds, float factorX, float factorY)
{
    return timed([=](Node& node) { return std::make_unique<ScaleRun>(node, seconds, factorX, factorY); });
}

Action rotateBy(float seconds, float degrees)
{
    return timed([=](Node& node) { return std::make_unique<TurnRun>(node, seconds, degrees); });
}

Action fadeTo(float seconds, int opacity)
{
    return timed([=](Node& node) { return std::make_unique<FadeRun>(node, seconds, opacity); });
}

Action sequence(std::vector<Action> steps)
{
    return Action(std::make_shared<SequenceKind>(std::move(steps)));
}

Action together(std::vector<Action> members)
{
    return Action(std::make_shared<TogetherKind>(std::move(members)));
}

Action forever(Action turn)
{
    return Action(std::make_shared<ForeverKind>(std::move(turn)));
}

Action ease(Ease curve, float rate, Action action)
{
    return Action(std::make_shared<EaseKind>(curve, rate, std::move(action)));
}

} // namespace engine
