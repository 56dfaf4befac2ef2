/*
 * Keeps the score of one battle as a small state machine. start() leads from Ready to Running,
 * where taps count and pass() lets the clock run; beginSkill() interrupts that until endSkill().
 * Damage of both kinds goes through deal(), which takes no more than the robot has left, so
 * m_damage is what it really lost. Won and TimeUp are final, as no method leads out of them.
 */
#include "Battle/BattleRules.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <utility>

namespace {

constexpr float kNoTime = 0.00001f;
constexpr float kDropAt = 0.5f;

int clamped(std::int64_t damage)
{
    return static_cast<int>(std::clamp<std::int64_t>(damage, 0, std::numeric_limits<int>::max()));
}

} // namespace

int BattleRules::withSupport(int tapDamage, int plusRate)
{
    // The product is taken in 64 bits, since two ints may exceed one. A tap of 420 with 15 percent
    // gives 6300, then 63 + 420 = 483; a fraction is cut off.
    const std::int64_t bonus = std::int64_t{tapDamage} * plusRate;
    return clamped(
        static_cast<std::int64_t>(static_cast<float>(bonus) / 100 + static_cast<float>(tapDamage)));
}

int BattleRules::skillDamageOf(int tapDamage, int ratio, int count)
{
    // The inner clamp brings the first product back to an int, so the second one cannot overflow
    // 64 bits.
    return clamped(std::int64_t{clamped(std::int64_t{tapDamage} * ratio)} * count);
}

BattleRules::BattleRules(const Terms& terms) : m_terms(terms), m_remaining(terms.seconds)
{
    m_terms.tapDamage = std::max(0, terms.tapDamage);
    m_terms.skillDamage = std::max(0, terms.skillDamage);
    m_terms.charge = std::clamp(terms.charge, 0, std::max(0, terms.fullCharge));
}

void BattleRules::start()
{
    if (m_phase == Phase::Ready)
        m_phase = Phase::Running;
}

int BattleRules::deal(int damage)
{
    // With 100 left, a blow of 420 deals 100. The phase stays as it is: a skill's strike may empty
    // the robot, and endSkill() then decides the win.
    const int dealt = std::clamp(damage, 0, std::max(0, m_terms.robotHp));
    m_terms.robotHp -= dealt;
    m_damage += dealt;
    return dealt;
}

void BattleRules::winIfDown()
{
    if (m_terms.robotHp <= 0)
        m_phase = Phase::Won;
}

std::optional<int> BattleRules::tap()
{
    if (m_phase != Phase::Running)
        return std::nullopt;
    ++m_taps;
    m_terms.charge = std::min(m_terms.charge + 1, m_terms.fullCharge);
    const int dealt = deal(m_terms.tapDamage);
    winIfDown();
    return dealt;
}

bool BattleRules::beginSkill()
{
    if (m_phase != Phase::Running || m_terms.charge < m_terms.fullCharge)
        return false;
    m_phase = Phase::Skill;
    ++m_skills;
    m_terms.charge = 0;
    m_hasStruck = false;
    return true;
}

int BattleRules::strikeWithSkill()
{
    // The flag is set only within a skill, so the first call of each skill strikes and a second
    // one gives 0.
    if (m_phase != Phase::Skill || std::exchange(m_hasStruck, true))
        return 0;
    return deal(m_terms.skillDamage);
}

void BattleRules::endSkill()
{
    if (m_phase != Phase::Skill)
        return;
    m_phase = Phase::Running;
    winIfDown();
}

void BattleRules::pass(float seconds)
{
    if (m_phase != Phase::Running)
        return;
    m_remaining -= seconds;
    // Float subtraction can leave a tiny remainder, which counts as no time.
    if (m_remaining > kNoTime)
        return;
    m_remaining = 0;
    m_phase = Phase::TimeUp;
}

bool BattleRules::takeDrop()
{
    // The exchange stands last, so the drop is used up only when the other conditions hold: of 15
    // seconds, at 7.5 left or less.
    return m_phase == Phase::Running && m_remaining <= m_terms.seconds * kDropAt &&
           std::exchange(m_terms.hasDrop, false);
}

float BattleRules::shareOfTimeLeft() const
{
    return m_terms.seconds > 0 ? m_remaining / m_terms.seconds : 0;
}

int BattleRules::playTime() const
{
    return static_cast<int>(std::lround(m_terms.seconds - m_remaining));
}
