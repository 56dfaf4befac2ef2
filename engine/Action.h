// What a node does over time. An action is only a description: it is cheap to copy and can be run again and
// again, on any node; each run keeps its own state.
//
//     icon->run(sequence({delay(0.3f), ease(Ease::In, 1.5f, moveTo(0.5f, purse)), removeSelf(), call(pay)}));
#pragma once

#include "engine/Forward.h"
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

enum class Ease
{
    In,
    Out,
    InOut,
    BackIn,
    BackOut,
    BackInOut,
    BounceIn,
    BounceOut,
    BounceInOut,
    ElasticIn,
    ElasticOut,
    ElasticInOut
};

/// The eased share of the way at t (0 to 1). Exactly 0 and 1 at the ends; back and elastic leave that range.
float eased(Ease curve, float t, float rate = 2);

class ActionKind;

class Action
{
public:
    Action() = default; ///< does nothing, and is over at once
    explicit Action(std::shared_ptr<const ActionKind> kind) : m_kind(std::move(kind)) {}
    explicit operator bool() const { return m_kind != nullptr; }
    const std::shared_ptr<const ActionKind>& kind() const { return m_kind; }

private:
    std::shared_ptr<const ActionKind> m_kind;
};

/// Names one run of an action on a node. 0 names none.
using ActionId = std::uint64_t;

/// Corrects each place that a move wants to go to, such as the limits of a map's camera.
using MoveLimit = std::function<Point(Point)>;

Action delay(float seconds);
/// Asks for the seconds anew at each start, for waits that differ from turn to turn.
Action delay(std::function<float()> seconds);

Action call(std::function<void()> function);
Action call(std::function<void(Node*)> function);
template <class T, class Base>
Action call(T* target, void (Base::*method)())
{
    return call(std::function<void()>([target, method] { (target->*method)(); }));
}

Action show();
Action hide();
/// Takes the node out of the scene for good. The calls behind it still run.
Action removeSelf();

/// Moves add up: two that run together, or one and a place set by hand, combine.
Action moveTo(float seconds, Point target, MoveLimit limit = {});
Action moveBy(float seconds, Point offset, MoveLimit limit = {});
/// Along a cubic Bézier curve from where the node is when it starts.
Action curveTo(float seconds, Point control1, Point control2, Point end);
Action scaleTo(float seconds, float factor);
Action scaleTo(float seconds, float factorX, float factorY);
/// Clockwise.
Action rotateBy(float seconds, float degrees);
Action fadeTo(float seconds, int opacity);

/// One after another; what time one leaves over goes to the next.
Action sequence(std::vector<Action> steps);
/// All at once; over with its longest member.
Action together(std::vector<Action> members);
Action forever(Action turn);
/// Bends the time of one timed action, or of a whole together().
Action ease(Ease curve, float rate, Action action);
inline Action ease(Ease curve, Action action)
{
    return ease(curve, 2, std::move(action));
}

} // namespace engine
