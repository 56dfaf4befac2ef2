/*
 * Turns a Flight into actions on a node. bring fills a copy with the look of a prize and passes it
 * to start, start makes the icon and passes another copy to carry, and carry adds the node to the
 * stage and runs the whole way as one sequence. As the changes are made to copies, the Flight that
 * the caller holds stays as it was.
 */
#include "Modes/Flight.h"

#include "Base/SoundMgr.h"
#include "Inventory/RewardLook.h"
#include "Modes/OutputIcon.h"
#include "Toolkit/GeometryUtil.h"
#include "engine/Clock.h"
#include "engine/View.h"

namespace {

constexpr float kSmallScale = 0.4f;
constexpr float kHopSeconds = 0.22f;
constexpr float kRestSeconds = 0.4f;
constexpr float kLingerSeconds = 1.25f;
constexpr float kAcceleration = 1.5f;
constexpr float kTopFromRight = 220;
constexpr Color kLoss{255, 53, 53};

// Takes 0.45 seconds and runs beside the way, whose hop and rest last 0.62, so the node has its
// full size before the swoop begins.
Action pop()
{
    return sequence({ease(Ease::BackOut, scaleTo(0.21f, 1)), scaleTo(0.12f, 0.95f), scaleTo(0.12f, 1)});
}

} // namespace

Flight Flight::plain(Point to)
{
    return {.to = to, .z = stageZ::kFlyingReward, .entrance = Plain, .hop = randomHop(2, 5)};
}

Point Flight::randomHop(float step, int mostSteps, float height)
{
    // randomHop(2, 5) goes 2, 4, 6, 8 or 10 to the right. The number of steps must be above 0, as
    // a negative one would become huge in the cast.
    return {step * static_cast<float>(1 + Random::below(static_cast<std::uint32_t>(mostSteps))), height};
}

Point Flight::target(const Node* stage, Point world, Point otherwise)
{
    return world == Point{} ? otherwise : stage->toLocal(world);
}

Point Flight::overTheTop()
{
    return {View::designSize().width - kTopFromRight, View::designSize().height};
}

void Flight::start(Node* stage) const
{
    const auto flier = OutputIcon::createFromUIFile();
    if (!flier)
        return;
    if (count < 0) {
        flier->setInfoMinus(icon, count);
        flier->setTextColor(kLoss);
    } else {
        flier->setInfo(icon, count);
    }
    // The icon and its number vanish at the arrival, but the node stays for another 1.25 seconds.
    // With the default swoop it is removed 0.22 + 0.4 + 0.5 + 1.25 = 2.37 seconds after it
    // appears.
    Flight lingering = *this;
    lingering.onArrival =
        sequence({onArrival, call(flier.get(), &OutputIcon::turnOff), delay(kLingerSeconds)});
    lingering.carry(stage, flier);
    if (sound)
        SoundMgr::instance()->playEff(sound);
}

void Flight::bring(Node* stage, const Reward& prize, Point start, float delay) const
{
    const RewardLook look = RewardLook::withFace(prize);
    if (look.icon.empty())
        return; // nobody knows it
    Flight loaded = *this;
    loaded.icon = look.icon;
    loaded.count = look.amount;
    loaded.from = start;
    // Added to the wait that the Flight already has, so prizes brought with growing delays keep a
    // common start.
    loaded.wait += delay;
    loaded.start(stage);
}

void Flight::carry(Node* stage, Node* flier) const
{
    flier->setAnchor({0.5f, 0.5f});
    flier->setPosition(from);
    flier->setVisible(false);
    if (entrance == Grows)
        flier->setScale(kSmallScale);
    stage->addChild(flier, z);
    // Every child of this z is set anew, in its present order, which puts them all over the node
    // just added.
    for (const Ref<Node>& former : stage->heldChildren())
        if (former != flier && former->z() == z) { // or the next would hide its number
            former->setZ(z - 1);
            former->setZ(z);
        }

    const Action way = sequence({BezierUtil::accelBezierTo(flier, kHopSeconds, from + hop, kAcceleration),
                                 delay(kRestSeconds), onTheWay,
                                 BezierUtil::accelBezierTo(flier, seconds, to, kAcceleration), onArrival});
    // The wait passes while the node is hidden. atLast stands behind removeSelf, so it must not
    // count on the node still being on the stage.
    flier->run(sequence({delay(wait), show(), onShow, entrance == Plain ? way : together({pop(), way}),
                         removeSelf(), atLast}));
}
