// The battle against a robot: every tap hits it, taps charge a skill, and time runs. BattleRules knows what
// happens; this screen shows it, and tells the server how it went. It stays under the result until that
// closes.
#pragma once

#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleRules.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <array>

class BattleCombatActor;
class ResidentInfo;

/// The skill's button, which fills up as the player taps.
class BattleCombatSkillIcon : public Layer
{
public:
    void setGauge(int count, int max);

private:
    void onUILoaded() override;
    void onUse();

    Named<Panel> m_gauge{this, "gauge"};
    float m_fullWidth = 0;
    bool m_isReady = false;
};

class BattleCombatUI : public UILayerModal
{
public:
    static Ref<BattleCombatUI> createFromUIFile();
    /// False without a raid, or without a robot that the raid knows.
    bool open() override;
    bool close() override;
    bool isBoardTouched(Touch*) override { return true; }
    /// Each finger that comes down is a tap: two thumbs take turns faster than one can be lifted.
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void update(float seconds) override;
    bool mustBeAnswered() const override { return m_open; }

    /// Whether it started. BattleCombatMgr::useSkill() calls this for the skill's button.
    bool useSkill();
    const BattleRules& rules() const { return m_rules; }

private:
    static constexpr int kPartySize = 5;

    void onUILoaded() override;
    /// Null once it is over; also when the next raid has begun.
    BattleCombatEvent* raid() const;

    // --- Before it -----------------------------------------------------------------------------------------
    bool setUp(const BattleCombatEvent& raid);
    void seat(int slot, const ResidentInfo& resident);
    static int powerOfParty(const BattleCombatEvent& raid);
    void onStart();

    // --- While it runs -------------------------------------------------------------------------------------
    void onAttack();
    void cheer();
    void showDamage(int dealt, bool fromSkill);
    void showHit();
    void showState();
    void shake(float points, int times);
    void onSkillCutsceneEnd();
    void onSkillBombEnd();
    void drop();

    // --- After it ------------------------------------------------------------------------------------------
    void report();
    void timeUp();
    void killRobot();
    void bookOutcome(BattleCombatEvent& record);
    void bookRewards() const;
    void endWith(const char* sequence);
    void onEnd();

    Named<Node> m_arena{this, "arena"};
    Named<Node> m_robotPlace{this, "uifnode_monster"};
    Named<Node> m_keyManPlace{this, "uifnode_keyman"};
    Named<Node> m_supporterPlace{this, "uifnode_supporter"};
    Numbered<Node, 3> m_attackerPlaces{this, "uifnode_resident{n}"};
    Named<Node> m_damageNode{this, "damage_node"};
    Named<Node> m_effectNode{this, "effect_node"};
    Named<Node> m_reward{this, "reward_node"};
    Named<Node> m_rewardTarget{this, "reward_dest_node"};
    Named<BattleCombatSkillIcon> m_skill{this, "skillbtn"};
    Named<Panel> m_timeGauge{this, "gauge_time"};
    Named<Panel> m_hpGauge{this, "gauge_hp"};
    Named<Label> m_hp{this, "lbl_hp"};

    /// From the opening on: the raid may end, or a reply bring the next robot, while this one still fights.
    BattleCombatEvent m_record;
    RobotInfo m_robotInfo;
    bool m_isReported = false;
    BattleRules m_rules;
    Ref<BattleCombatActor> m_robot;
    std::array<Ref<BattleCombatActor>, kPartySize> m_party; ///< key man, supporter, attackers
    Point m_arenaPlace;
    float m_timeWidth = 0;
    float m_hpWidth = 0;
};
