/*
 * Runs the fight with a hooked fish: how it swims, how the clock runs and what a tap does.
 * FightRules::pass cuts the time of the frames into fixed steps; each step takes time off the
 * clock, gives the fish a target when it needs one and moves it. The fish keeps its places before
 * and after the last step, and what is shown lies between them. Taps are judged by the shown
 * place. showStart comes first and keeps the clock still; begin starts the fight proper.
 */
#include "Tsuri/Core/FightRules.h"

#include <cmath>
#include <numbers>

using engine::Point;
using namespace fightRules;

namespace {

// A leg ends after this time even if the fish has not reached its target, which it may keep
// circling when it cannot turn sharply enough.
constexpr float kLegSeconds = 1;
constexpr int kDraws = 100; // for a place that suits
constexpr float kFarTarget = 100;
// Drawn in each step that is not slowed, separately for ripples and for splashes.
constexpr int kStirPercent = 10;
constexpr double kRoundingSeconds = 1e-4; // what many short frames may lose

float radians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

/// Clockwise, 0 to 360.
float headingOf(Point way)
{
    // Left is 0, up is 90 and right is 180; getDirection turns it back into a vector.
    const float heading = 180 - std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    return heading < 0 ? heading + 360 : heading;
}

/// The shorter way round.
float turnBetween(float from, float to)
{
    // From 350 to 10 the plain difference is -340, and this gives 20.
    return std::remainder(to - from, 360.f);
}

} // namespace

// --- TsuriEllipse ----------------------------------------------------------------------------------------

bool TsuriEllipse::isContain(Point point) const
{
    // An ellipse without size contains nothing, and the division below never meets a zero.
    if (radiusX <= 0 || radiusY <= 0)
        return false;
    const Point away = point - center;
    return away.x * away.x / (radiusX * radiusX) + away.y * away.y / (radiusY * radiusY) <= 1;
}

Point TsuriEllipse::getRandomPos(FightChance& chance, const TsuriEllipse* excluded) const
{
    if (radiusX <= 0 || radiusY <= 0)
        return {};
    // Draws from the box around the ellipse until a point fits, so the excluded ellipse must leave
    // some room or the loop does not end.
    for (;;) {
        const float x = chance.below(radiusX) * (chance.below(2) ? 1.f : -1.f);
        const float y = chance.below(radiusY) * (chance.below(2) ? 1.f : -1.f);
        const Point drawn = center + Point{x, y};
        if (isContain(drawn) && !(excluded && excluded->isContain(drawn)))
            return drawn;
    }
}

// --- FishSwim --------------------------------------------------------------------------------------------

void FishSwim::showBetweenSteps(float share)
{
    m_shown.at = m_before.at + (m_place.at - m_before.at) * share;
    // Goes by the shorter way, so that a fish turning from 350 to 10 is not shown spinning
    // backwards.
    m_shown.heading = m_before.heading + turnBetween(m_before.heading, m_place.heading) * share;
}

float FishSwim::slowed(float speed) const
{
    // Share and fixed value both come off the full speed: 100 with a rate of 0.2 and a value of 5
    // gives 75. It never falls below zero.
    return std::max(speed - (speed * speedDownRate + speedDownValue), 0.f);
}

/// Between half of the value and one and a half.
float FishSwim::drawnAround(float value)
{
    return value / 2 + chance.below(value);
}

void FishSwim::setTargetPos(Point target)
{
    m_target = target;
    m_legDistance = m_place.at.distanceTo(target);
    // Speed, acceleration and turning are drawn anew for each leg, so no two need to be alike.
    m_velocity = slowed(drawnAround(movePattern.velocity));
    m_acceleration = slowed(drawnAround(movePattern.acceleration));
    m_turnRate = slowed(drawnAround(movePattern.angleVelocity));
    m_inKnockback = m_inStartMove = false;
    m_legTime = m_slowTime = 0;
}

void FishSwim::setInKnockback(Point target)
{
    // The turn rate, the leg's distance and the time already spent on it stay as they were.
    m_inKnockback = true;
    m_target = target;
    m_velocity = slowed(movePattern.knockBackVelocity);
    m_acceleration = slowed(movePattern.knockBackAcceleration);
    m_slowTime = 0;
}

void FishSwim::setInStartMove(Point target)
{
    m_inStartMove = true;
    m_target = target;
    m_velocity = slowed(movePattern.knockBackVelocity);
    m_acceleration = slowed(movePattern.knockBackAcceleration);
}

void FishSwim::reset()
{
    m_target = {};
    m_legDistance = 0;
    m_velocity = movePattern.velocity;
    m_acceleration = movePattern.acceleration;
    m_turnRate = movePattern.angleVelocity;
    m_inKnockback = false;
    m_legTime = m_slowTime = 0;
}

Point FishSwim::getDirection() const
{
    const float angle = radians(180 - m_place.heading);
    return {std::cos(angle), std::sin(angle)};
}

// Called when the target is reached or the time of the leg is over. A fish that lingers keeps its
// target and has not moved, so its next step ends the leg again and draws anew; only a failed draw
// clears the target.
void FishSwim::endLeg()
{
    if (m_inStartMove)
        return; // it waits there
    const bool lingers = chance.below(100) < movePattern.randomStopRate && movePattern.randomSlowMoveTime > 0;
    m_slowTime = lingers ? movePattern.randomSlowMoveTime : 0;
    if (lingers)
        return;
    m_target = {};
    m_inKnockback = false;
}

void FishSwim::step()
{
    // Taken before any early return, so a fish that does not move in this step is shown standing
    // still.
    m_before = m_place;
    const Point way = m_target - m_place.at;
    const float distance = way.length();
    const float mostTurn = m_turnRate * kStep;
    float turn = turnBetween(m_place.heading, headingOf(way));
    const bool isSharpTurn = std::abs(turn) >= mostTurn;
    if (isSharpTurn)
        turn = std::copysign(mostTurn, turn);

    // It slows down to a stand and comes back to its speed.
    float pace = 1;
    if (m_slowTime > 0) {
        m_slowTime -= kStep;
        const float half = movePattern.randomSlowMoveTime / 2;
        // A parabola from 1 down to 0 at half time and back to 1: with a slow time of 2 seconds
        // and 1.5 left, the pace is 0.25.
        pace = (m_slowTime - half) * (m_slowTime - half) / (half * half);
    }

    if (distance < m_velocity * kStep || m_legTime > kLegSeconds)
        return endLeg();
    if (isSharpTurn && m_slowTime <= 0 && !m_inStartMove && !m_inKnockback) {
        // Out of a thousand, unlike the other chances: a rate of 50 means 5 percent for each step
        // with a sharp turn.
        const bool lingers = chance.below(1000) < movePattern.randomSlowOnRotateRate;
        m_slowTime = lingers ? movePattern.randomSlowMoveTime : 0;
        if (m_slowTime > 0)
            return;
    }
    if (m_slowTime <= 0) {
        ripples += chance.below(100) < kStirPercent;
        splashes += chance.below(100) < kStirPercent;
    }

    m_legTime += kStep;
    m_place.heading = std::fmod(m_place.heading + turn * pace, 360.f);
    // Speeds up in the first half of the way and slows down in the second: on a leg of 200, from
    // the point where less than 100 is left.
    m_velocity += m_acceleration * kStep * (m_legDistance / 2 > distance ? -1.f : 1.f);
    // Swims where it is heading, not straight at the target, which makes curves; a step is never
    // longer than the distance left.
    m_place.at += getDirection() * (std::min(m_velocity * kStep, distance) * pace);
}

// --- FightRules ------------------------------------------------------------------------------------------

FightRules::FightRules(FishSwim& fish, const FightTerms& terms)
    : m_fish(fish), m_terms(terms), m_hp(terms.hp), m_time(terms.seconds)
{
    fish.reset();
}

void FightRules::showStart()
{
    m_fish.setInStartMove(kFishArea.getRandomPos(m_fish.chance, &kHitArea));
}

void FightRules::begin()
{
    // setTargetPos also ends the start move, and from then on the clock runs.
    m_fish.setTargetPos(kFishArea.getRandomPos(m_fish.chance, &kHitArea));
}

void FightRules::pass(float seconds)
{
    m_untilStep += seconds;
    // A frame of two and a half steps takes two and shows the fish halfway through the last one.
    // The small tolerance can leave a remainder just below zero, and running out of time can leave
    // more than a step, hence the clamp.
    for (; m_untilStep >= kStep - kRoundingSeconds && !isTimeUp(); m_untilStep -= kStep)
        step();
    m_fish.showBetweenSteps(std::clamp(static_cast<float>(m_untilStep / kStep), 0.f, 1.f));
}

void FightRules::step()
{
    if (!m_fish.isInStartMove())
        m_time = std::max(m_time - kStep, 0.f);
    if (isTimeUp())
        return;
    if (m_fish.needsTarget())
        m_fish.setTargetPos(farTarget());
    m_fish.step();
}

Point FightRules::farTarget()
{
    Point target;
    // If no draw is far enough away, the last one is taken.
    for (int draws = 0; draws < kDraws; ++draws) {
        target = kFishArea.getRandomPos(m_fish.chance, &kHitArea);
        if (target.distanceTo(m_fish.shown().at) >= kFarTarget)
            break;
    }
    return target;
}

FightRules::Tap FightRules::tap()
{
    const Point at = m_fish.shown().at;
    Tap tap;
    // Asked first, so a place in both areas counts as critical.
    if (kCriticalArea.isContain(at)) {
        ++criticalCount;
        tap = {CRITICAL, m_terms.criticalDamage()};
    } else if (kHitArea.isContain(at)) {
        ++hitCount;
        tap = {HIT, m_terms.hitDamage()};
    } else {
        ++missCount;
        // Counts only what the fish really regains, so it must come before m_hp changes: at 95 of
        // 100 with 10 to regain, it adds 5.
        missHpUp = static_cast<int>(missHpUp + std::min(m_terms.hp - m_hp, m_terms.missHpUp));
        m_time = std::max(m_time - m_terms.missTimeDown, 0.f);
        tap = {MISS, -m_terms.missHpUp};
    }
    // A miss has negative damage and so heals, up to the full strength at most.
    m_hp = std::clamp(m_hp - tap.damage, 0.f, m_terms.hp);
    if (tap.damage > 0 && !m_fish.isInKnockback() &&
        m_fish.chance.below(100) < m_fish.movePattern.knockBackRate)
        knockBack();
    return tap;
}

void FightRules::knockBack()
{
    const float half = m_fish.movePattern.knockBackDist / 2;
    Point target;
    for (int draws = 0; draws < kDraws; ++draws) {
        // Ahead of the fish, along its heading: a distance of 80 gives 40 to 80. Only the length
        // is drawn again, and the last draw stands even if it lies outside the area.
        target = m_fish.shown().at + m_fish.getDirection() * (half + m_fish.chance.below(half));
        if (kFishArea.isContain(target))
            break;
    }
    m_fish.setInKnockback(target);
}
