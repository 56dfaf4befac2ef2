/*
 * Checks the rules of a battle without any screen: the damage formulas, then a battle led through
 * its phases by hand. Time moves only when a test calls pass(), so the results do not depend on
 * real frames. A battle counts nothing before start(), then runs until it is won or its time is
 * up, with the skill as a phase in between that has to be ended explicitly.
 */
#include "Battle/BattleRules.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

using Phase = BattleRules::Phase;

// An empty charge and a full one at 5, so five taps of 100 make the skill ready and leave the
// robot 4,500 of its 5,000 points.
constexpr BattleRules::Terms kTerms{.tapDamage = 100,
                                    .skillDamage = 1500,
                                    .robotHp = 5000,
                                    .charge = 0,
                                    .fullCharge = 5,
                                    .seconds = 15,
                                    .hasDrop = true};

BattleRules started(BattleRules::Terms terms = kTerms)
{
    BattleRules battle(terms);
    battle.start();
    return battle;
}

void tap(BattleRules& battle, int times)
{
    for (int i = 0; i < times; ++i)
        battle.tap();
}

// 15 percent of 333 is 49.95, of which 49 count: 382. The skill multiplies all three numbers: 382
// * 3 * 5 = 5730.
TEST(BattleRulesTest, PartiesHitAsHardAsTheySay)
{
    // A supporter adds whole points only.
    EXPECT_EQ(BattleRules::withSupport(333, 15), 382);
    EXPECT_EQ(BattleRules::withSupport(333, 0), 333);
    EXPECT_EQ(BattleRules::skillDamageOf(382, 3, 5), 5730);
    // Strong enough to overflow: it hits as hard as can be, and never heals.
    constexpr int kMost = std::numeric_limits<int>::max();
    // The true product is 30,000,000,000, far beyond an int. It has to stop at the largest value
    // and not wrap round to a negative one.
    EXPECT_EQ(BattleRules::skillDamageOf(2'000'000'000, 3, 5), kMost);
    EXPECT_EQ(BattleRules::withSupport(2'000'000'000, 100), kMost);
    EXPECT_EQ(BattleRules::skillDamageOf(100, -3, 5), 0);
}

TEST(BattleRulesTest, TapsCountOnlyWhileTheBattleRuns)
{
    BattleRules battle(kTerms);
    EXPECT_FALSE(battle.tap()) << "before the countdown is over";
    battle.start();
    EXPECT_EQ(battle.tap(), 100);
    // With the tap before, these make five, which is just the charge that the skill needs.
    tap(battle, 4);
    ASSERT_TRUE(battle.beginSkill());
    EXPECT_FALSE(battle.tap()) << "during the skill";
    battle.endSkill();
    battle.pass(15);
    EXPECT_EQ(battle.phase(), Phase::TimeUp);
    EXPECT_FALSE(battle.tap()) << "after the time";
    EXPECT_FALSE(battle.beginSkill());
    // Only the five taps made while it was running are counted; the three refused ones changed
    // neither the number nor the robot.
    EXPECT_EQ(battle.taps(), 5);
    EXPECT_EQ(battle.robotHp(), 4500);
}

TEST(BattleRulesTest, TheLastTapDealsOnlyWhatIsLeft)
{
    BattleRules battle = started({.tapDamage = 100, .robotHp = 130, .fullCharge = 5, .seconds = 15});
    EXPECT_EQ(battle.tap(), 100);
    // The robot has 30 points left of its 130, so the tap returns 30 and the damage never exceeds
    // what the robot had.
    EXPECT_EQ(battle.tap(), 30);
    EXPECT_EQ(battle.phase(), Phase::Won);
    EXPECT_EQ(battle.robotHp(), 0);
    EXPECT_EQ(battle.damage(), 130);
    battle.pass(60);
    EXPECT_EQ(battle.phase(), Phase::Won) << "no time can run out any more";
}

TEST(BattleRulesTest, ASkillNeedsItsChargeAndStopsTheClock)
{
    BattleRules battle = started();
    // Four taps leave the charge one short. The three that follow would bring it to 7, but it
    // stays at 5.
    tap(battle, 4);
    EXPECT_FALSE(battle.beginSkill());
    tap(battle, 3);
    EXPECT_EQ(battle.charge(), 5) << "a full charge takes no more";
    ASSERT_TRUE(battle.beginSkill());
    EXPECT_FALSE(battle.beginSkill());
    // Far more than the 15 seconds of the battle, yet the clock stands still as long as the skill
    // lasts.
    battle.pass(100);
    EXPECT_EQ(battle.strikeWithSkill(), 1500);
    EXPECT_EQ(battle.strikeWithSkill(), 0) << "it strikes once";
    battle.endSkill();
    EXPECT_EQ(battle.phase(), Phase::Running);
    EXPECT_EQ(battle.charge(), 0);
    EXPECT_EQ(battle.skills(), 1);
    EXPECT_EQ(battle.playTime(), 0) << "the time of the skill is not counted";
    EXPECT_EQ(battle.robotHp(), 5000 - 700 - 1500);
}

TEST(BattleRulesTest, ASkillWinsWhenItsShowEnds)
{
    // It starts fully charged, so no tap is needed. The skill's 1500 are more than the 900 points
    // left.
    BattleRules battle = started(
        {.tapDamage = 1, .skillDamage = 1500, .robotHp = 900, .charge = 5, .fullCharge = 5, .seconds = 15});
    ASSERT_TRUE(battle.beginSkill());
    EXPECT_EQ(battle.strikeWithSkill(), 900);
    // The robot has no points left, but the win waits for endSkill().
    EXPECT_EQ(battle.phase(), Phase::Skill);
    battle.endSkill();
    EXPECT_EQ(battle.phase(), Phase::Won);
}

TEST(BattleRulesTest, TheDropComesOnceAtHalfTime)
{
    BattleRules battle = started();
    // Half of the 15 seconds is 7.5: at 7.4 the drop is not there yet, at 7.6 it is.
    battle.pass(7.4f);
    EXPECT_FALSE(battle.takeDrop());
    battle.pass(0.2f);
    EXPECT_TRUE(battle.takeDrop());
    EXPECT_FALSE(battle.takeDrop());

    BattleRules::Terms without = kTerms;
    without.hasDrop = false;
    BattleRules plain = started(without);
    plain.pass(10);
    EXPECT_FALSE(plain.takeDrop());
}

TEST(BattleRulesTest, ALongFrameAtTheEndAddsNoPlayTime)
{
    BattleRules battle = started();
    battle.pass(14.8f);
    // The frames add up to 15.7 seconds; the play time stops at 15 and the share left at 0, not
    // below.
    battle.pass(0.9f);
    EXPECT_EQ(battle.phase(), Phase::TimeUp);
    EXPECT_EQ(battle.playTime(), 15);
    EXPECT_EQ(battle.shareOfTimeLeft(), 0);
}

} // namespace
