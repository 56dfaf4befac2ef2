// The rules of the fight with a fish, without any picture of it: how it swims, what a tap does, and when the
// time is up. All of it goes in steps of 1/30 s, so the same draws and taps end alike on every phone.
//
//     FishSwim fish;
//     FightRules fight(fish, terms);
//     fight.begin();
//     while (!fight.isLanded() && !fight.isTimeUp()) {
//         fight.pass(seconds);
//         if (fightRules::kHitArea.isContain(fish.shown().at))
//             fight.tap();
//     }
#pragma once

#include "Tsuri/Core/TsuriInfo.h"
#include "engine/Geometry.h"

#include <algorithm>
#include <cstdint>
#include <random>

/// The draws of one fight. They come from nowhere else, so nothing that is only shown changes them.
class FightChance
{
public:
    explicit FightChance(std::uint32_t seed = 1) : m_source(seed) {}
    /// 0 to count − 1; 0 for a count below 1.
    int below(float count)
    {
        return count < 1 ? 0 : static_cast<int>(m_source() % static_cast<unsigned>(count));
    }

private:
    std::mt19937 m_source;
};

struct TsuriEllipse
{
    /// The border counts.
    bool isContain(engine::Point point) const;
    /// A whole point in here, and not in the other one.
    engine::Point getRandomPos(FightChance& chance, const TsuriEllipse* excluded = nullptr) const;

    float radiusX = 0;
    float radiusY = 0;
    engine::Point center;
};

namespace fightRules {
inline constexpr float kStep = 1 / 30.f; ///< seconds
/// Where the fish swims, and where a tap finds it. Measured from the middle of the screen.
inline constexpr TsuriEllipse kFishArea{200, 120, {0, -26}};
inline constexpr TsuriEllipse kHitArea{132.5f, 83, {0, -26}};
inline constexpr TsuriEllipse kCriticalArea{32, 21, {0, -26}};
/// What a rod for the other kind of water keeps of its strength.
inline constexpr float kWrongWaterShare = 0.1f;
} // namespace fightRules

/// A fish on its way. It swims in legs from target to target: fast at first, then slower, always along its
/// heading. At times it lingers.
class FishSwim
{
public:
    struct Place
    {
        engine::Point at;
        float heading = 0; ///< degrees, clockwise; 0 looks to the left
    };

    /// Where a new fish is.
    void setPlace(Place place) { m_before = m_place = m_shown = place; }
    /// As the player sees it: between two steps.
    const Place& shown() const { return m_shown; }
    void showBetweenSteps(float share);

    void setTargetPos(engine::Point target);
    /// A hit drives it forward.
    void setInKnockback(engine::Point target);
    /// To where it waits for the fight.
    void setInStartMove(engine::Point target);
    void reset();
    bool needsTarget() const { return m_target == engine::Point{} && !m_inKnockback; }
    bool isInKnockback() const { return m_inKnockback; }
    bool isInStartMove() const { return m_inStartMove; }
    engine::Point getDirection() const;

    void step();

    FishMovePattern movePattern;
    /// What accessories take from each new speed.
    int speedDownValue = 0;
    float speedDownRate = 0;
    FightChance chance;
    /// How often the water was stirred since somebody last showed it.
    int ripples = 0;
    int splashes = 0;

private:
    float slowed(float speed) const;
    float drawnAround(float value);
    void endLeg();

    Place m_before;
    Place m_place;
    Place m_shown;
    engine::Point m_target; ///< (0, 0): none
    float m_legDistance = 0;
    float m_velocity = 0;
    float m_acceleration = 0;
    float m_turnRate = 0;
    float m_legTime = 0;
    float m_slowTime = 0;
    bool m_inKnockback = false;
    bool m_inStartMove = false;
};

/// Who fights whom, and with what.
struct FightTerms
{
    float hitDamage() const
    {
        return worn((attack * (1 + attackRate) + attackBonus) / std::max(defence, 1.f));
    }
    float criticalDamage() const { return worn(critical); }

    // The fish
    float hp = 1;
    float defence = 1;
    float missHpUp = 0;
    float missTimeDown = 0;
    float seconds = 30;
    // The rod and its accessories
    float attack = 0;
    float critical = 0;
    float attackRate = 0;
    float attackBonus = 0;
    bool isWrongRodType = false;
    bool isWornOut = false;
    float wornOutShare = 1;

private:
    float worn(float damage) const
    {
        if (isWrongRodType)
            damage *= fightRules::kWrongWaterShare;
        return isWornOut ? std::max(static_cast<float>(static_cast<int>(damage * wornOutShare)), 1.f)
                         : damage;
    }
};

class FightRules
{
public:
    enum Outcome : int
    {
        MISS,
        HIT,
        CRITICAL
    };
    struct Tap
    {
        Outcome outcome = MISS;
        float damage = 0; ///< below 0: what the fish got back
    };

    FightRules(FishSwim& fish, const FightTerms& terms);

    /// The fish goes to where the fight begins. The clock waits.
    void showStart();
    void begin();
    void pass(float seconds);
    /// Judges where the player sees the fish.
    Tap tap();
    /// More time for the same fish.
    void goOn()
    {
        m_time = m_terms.seconds;
        m_untilStep = 0; // what is left of a long frame was before the break
    }

    bool isLanded() const { return m_hp <= 0; }
    bool isTimeUp() const { return m_time <= 0; }
    float hpShare() const { return m_hp / m_terms.hp; }
    float timeShare() const { return m_time / m_terms.seconds; }

    // What the server is told
    int missCount = 0;
    int hitCount = 0;
    int criticalCount = 0;
    int missHpUp = 0;

private:
    void step();
    engine::Point farTarget();
    void knockBack();

    FishSwim& m_fish;
    const FightTerms m_terms;
    float m_hp;
    float m_time;
    double m_untilStep = 0; ///< seconds that have passed since the last step
};
