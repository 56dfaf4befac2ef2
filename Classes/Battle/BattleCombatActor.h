// A figure of the raid in a screen: a robot, the key man, or a resident of the party. It stands where it was
// put, and plays what the battle tells it to.
//
//     const auto robot = Actor::load<BattleCombatActor>(info->uiFile);
//     holder->addChild(robot);
//     robot->open();
#pragma once

#include "Map/Actor.h"

class BattleCombatActor : public Actor
{
public:
    bool initWithTopNode(Node* top) override;

    // --- In place of all that it was about to do -----------------------------------------------------------
    /// These two idle after a few seconds, a hit after one.
    void open();
    void jump();
    void hit();
    void ufo();
    void idle();
    void win();
    void down();

    // --- At once, beside what it is about to do ------------------------------------------------------------
    void animateOpen() { animateSeq("open"); }
    void animateIdle() { animateSeq("idle"); }
    /// With a burst in the colour of its attribute. A jump is never cut short by another.
    void animateJump();
    void animateUFO() { animateSeq("ufo"); }
    void animateHit() { animateSeq("hit"); }
    void animateWin() { animateSeq("win"); }
    /// It explodes, and falls.
    void animateDown();
    void animateUFOLobby() { animateSeq("ufo_lobby"); }
    void animateHitIdle() { animateSeq("idle_hit"); }
    void animateSeq(const std::string& name);

    // --- Effects -------------------------------------------------------------------------------------------
    /// The supporter's glow, shown once in its life.
    void insertUfoEffect();
    void removeUfoEffect();
    /// A number, above it.
    void attachDamage(Node* number);
    /// An effect, on one of the spots that a blow can land on.
    void attachHit(Node* effect);

    /// To face the robot, unless its file shows that side in sequences of their own.
    void turnReverse();
    /// Shrinks one that is larger.
    void fitInto(Size most);

    std::string m_buffAttribute; ///< "ROCK", "SCISSORS" or "PAPER"; empty for none

private:
    struct Step
    {
        const char* action;
        float wait = 0;
    };
    void perform(std::initializer_list<Step> steps);
    /// Effects stand on the picture, and turn with it.
    Node* effectHolder();

    Named<Node> m_damage{this, "damage", kOptional};
    Numbered<Node, 5> m_hitSpots{this, "hit0{n}", 1, kOptional};
    Ref<Node> m_buff;
    bool m_hasShownBuff = false;
};
