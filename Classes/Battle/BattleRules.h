// What happens in a battle against a robot, without its looks: how hard the party hits, what a skill does,
// and when it is over. Taps, the clock and the ends of the skill's scenes drive it.
//
//     BattleRules battle({.tapDamage = 420, .skillDamage = 6300, .robotHp = 8000, .seconds = 15});
//     battle.start();
//     if (const auto dealt = battle.tap())
//         showDamage(*dealt);
#pragma once

#include <optional>

class BattleRules
{
public:
    struct Terms
    {
        int tapDamage = 0;
        int skillDamage = 0;
        int robotHp = 0;    ///< what earlier battles have left of it
        int charge = 0;     ///< of the skill; it outlasts a battle
        int fullCharge = 0; ///< taps that it takes
        float seconds = 0;
        bool hasDrop = false;
    };

    enum class Phase
    {
        Ready,
        Running,
        Skill, ///< taps do nothing, and the clock stands still
        Won,
        TimeUp
    };

    /// What the party deals with a supporter who adds so many percent.
    static int withSupport(int tapDamage, int plusRate);
    /// One skill is worth so many blows, each so many times a tap. As much as an int holds, at most.
    static int skillDamageOf(int tapDamage, int ratio, int count);

    BattleRules() = default;
    explicit BattleRules(const Terms& terms);

    void start();
    /// The damage that it dealt; none while taps do not count. It may win the battle.
    std::optional<int> tap();
    /// A skill begins when its charge is full, strikes in the middle of its show, and may win as that ends.
    bool beginSkill();
    int strikeWithSkill();
    void endSkill();
    void pass(float seconds);
    /// True once: the drop comes at half time.
    bool takeDrop();

    Phase phase() const { return m_phase; }
    int robotHp() const { return m_terms.robotHp; }
    int charge() const { return m_terms.charge; }
    int fullCharge() const { return m_terms.fullCharge; }
    /// From 1 down to 0.
    float shareOfTimeLeft() const;
    /// Whole seconds that the clock ran.
    int playTime() const;
    int damage() const { return m_damage; }
    int taps() const { return m_taps; }
    int skills() const { return m_skills; }

private:
    int deal(int damage);
    void winIfDown();

    Terms m_terms;
    Phase m_phase = Phase::Ready;
    float m_remaining = 0;
    int m_damage = 0;
    int m_taps = 0;
    int m_skills = 0;
    bool m_hasStruck = false;
};
