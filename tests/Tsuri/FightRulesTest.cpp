/*
 * Plays fights with a fish by the bare rules, with no scene or screen: where a tap counts, what
 * gear does to the damage, how the clock runs and how the fish swims. FightTerms carries the
 * numbers, FishSwim the fish's place and movement, and FightRules works on that same fish, so a
 * test can move it between two taps. A fight is shown, begun and then driven by pass() and tap().
 * All draws come from a seeded FightChance, which makes each fight repeatable.
 */
#include "Tsuri/Core/FightRules.h"

#include <gtest/gtest.h>

#include <vector>

using engine::Point;
using namespace fightRules;

namespace {

// Round numbers that make results easy to work out: 100 strength reads as percent, and a miss
// costs 3 of 30 seconds, a tenth of the clock.
FightTerms terms()
{
    return {.hp = 100,
            .defence = 2,
            .missHpUp = 7,
            .missTimeDown = 3,
            .seconds = 30,
            .attack = 10,
            .critical = 25};
}

/// A fish that has been set down in the middle of a fight.
struct FightRulesTest : testing::Test
{
    // A tap carries no position of its own; it is judged by where the fish is, so the fish is
    // moved instead of the finger.
    FightRules::Tap tapAt(FightRules& fight, Point place)
    {
        fish.setPlace({place, 0});
        return fight.tap();
    }

    FishSwim fish;
    const Point critical = kCriticalArea.center;
    const Point hit = kHitArea.center + Point{kHitArea.radiusX, 0}; // the border counts
    const Point miss = kHitArea.center + Point{kHitArea.radiusX + 1, 0};
};

/// Plays a whole fight with a tap every so many frames, and tells how it went.
std::vector<float> played(int framesPerSecond, std::uint32_t seed)
{
    FishSwim fish;
    // Seeded before the fight is built, so that each draw in it follows from the seed.
    fish.chance = FightChance(seed);
    fish.setPlace({{0, -26}, 90});
    FightTerms tough = terms();
    // Four times the usual strength, so that the fight is long enough to show differences.
    tough.hp = 400;
    FightRules fight(fish, tough);
    fight.showStart();
    std::vector<float> story;
    // Forty seconds are more than the one before the start and the thirty of the clock, so the
    // limit only guards against a fight that never ends.
    for (int frame = 1; frame <= 40 * framesPerSecond && !fight.isLanded() && !fight.isTimeUp(); ++frame) {
        if (frame == framesPerSecond)
            fight.begin();
        fight.pass(1.f / framesPerSecond);
        // Five taps a second at equal moments: every 6th frame at 30 a second, every 24th at 120.
        // The rate has to be a multiple of five for that. Taps are made only with the fish in the
        // hit area, so none is a miss.
        if (frame > framesPerSecond && frame % (framesPerSecond / 5) == 0 &&
            kHitArea.isContain(fish.shown().at))
            story.push_back(fight.tap().damage);
    }
    // The last four numbers are the state at the end; those before them are the damage of each
    // tap.
    story.insert(story.end(),
                 {fight.hpShare(), fight.timeShare(), float(fight.hitCount), float(fight.criticalCount)});
    return story;
}

TEST(FightRules, TheSameDrawsAndTapsEndAlikeAtEveryFrameRate)
{
    for (std::uint32_t seed = 1; seed <= 40; ++seed) {
        const std::vector<float> slow = played(30, seed);
        // Compared exactly, down to the last bit of each number: how time is cut into frames must
        // not reach the result.
        EXPECT_EQ(slow, played(120, seed)) << seed;
        EXPECT_EQ(slow, played(60, seed)) << seed;
        // Four entries are the final state, so more than eight means at least five hits.
        EXPECT_GT(slow.size(), 8u) << "a fish that nobody can hit: " << seed;
    }
    // Shows that the seed matters at all; otherwise equal stories would say little.
    EXPECT_NE(played(30, 1), played(30, 2));
}

TEST_F(FightRulesTest, ATapJudgesWhereTheFishIs)
{
    FightRules fight(fish, terms());
    // Keeps a hit from driving the fish away from the place it was set to.
    fish.movePattern.knockBackRate = 0;
    EXPECT_EQ(tapAt(fight, miss).outcome, FightRules::MISS);
    EXPECT_EQ(fight.missHpUp, 0) << "a fish at full strength gets nothing back";
    EXPECT_FLOAT_EQ(fight.timeShare(), 0.9f);

    EXPECT_FLOAT_EQ(tapAt(fight, hit).damage, 5) << "its defence halves a hit";
    EXPECT_FLOAT_EQ(tapAt(fight, critical).damage, 25) << "but not a critical one";
    // 100 less 5 and 25 leaves 70, and the miss below gives 7 back. Of the 77, three critical hits
    // would leave 2, so it takes the fourth to land the fish.
    EXPECT_FLOAT_EQ(fight.hpShare(), 0.7f);
    tapAt(fight, miss);
    EXPECT_EQ(fight.missHpUp, 7);
    EXPECT_FLOAT_EQ(fight.hpShare(), 0.77f);
    for (int i = 0; i < 4; ++i)
        tapAt(fight, critical);
    EXPECT_TRUE(fight.isLanded());
}

TEST_F(FightRulesTest, GearChangesTheDamage)
{
    FightTerms gear = terms();
    gear.attackRate = 0.5f;
    gear.attackBonus = 5;
    // Half of 10 and the bonus of 5 raise the attack to 20, which the defence of 2 halves.
    EXPECT_FLOAT_EQ(gear.hitDamage(), 10);
    EXPECT_FLOAT_EQ(gear.criticalDamage(), 25) << "accessories only help a hit";
    gear.isWornOut = true;
    gear.wornOutShare = 0.25f;
    // A quarter of 10 is 2.5, and a hit deals whole points.
    EXPECT_FLOAT_EQ(gear.hitDamage(), 2);
    gear.isWrongRodType = true;
    EXPECT_FLOAT_EQ(gear.hitDamage(), 1) << "never less than one";
    gear.isWornOut = false;
    // The wrong rod leaves a tenth of 25, and a critical hit keeps its fraction.
    EXPECT_FLOAT_EQ(gear.criticalDamage(), 2.5f);
}

TEST_F(FightRulesTest, TheClockWaitsForTheStartAndEndsTheFight)
{
    FightRules fight(fish, terms());
    fight.showStart();
    fight.pass(5);
    EXPECT_FLOAT_EQ(fight.timeShare(), 1);
    // Until the fight begins, the fish waits where no tap could hit it.
    EXPECT_FALSE(kHitArea.isContain(fish.shown().at));
    fight.begin();
    fight.pass(15);
    EXPECT_NEAR(fight.timeShare(), 0.5f, 0.01f);
    // About 15 seconds are left and the miss takes 3, so the next 13 are more than enough to run
    // out.
    tapAt(fight, miss);
    fight.pass(13);
    EXPECT_TRUE(fight.isTimeUp()) << "the miss has cost three seconds";
    // Going on refills the clock but keeps the count of misses.
    fight.goOn();
    EXPECT_FLOAT_EQ(fight.timeShare(), 1);
    EXPECT_EQ(fight.missCount, 1);
}

TEST_F(FightRulesTest, AHitDrivesTheFishForward)
{
    // At 100 each hit knocks the fish back, so the test does not hang on a draw.
    fish.movePattern.knockBackRate = 100;
    FightRules fight(fish, terms());
    fish.setPlace({critical, 180}); // looks to the right
    fight.tap();
    EXPECT_TRUE(fish.isInKnockback());
    fight.pass(0.1f);
    // The push follows the heading: 180 looks right, so x grows and y hardly changes.
    EXPECT_GT(fish.shown().at.x, critical.x + 15);
    EXPECT_NEAR(fish.shown().at.y, critical.y, 1);
}

TEST(FightRules, AnAccessoryTakesItsShareOfTheSpeed)
{
    const auto swum = [](float share) {
        FishSwim fish;
        fish.speedDownRate = share;
        // So far away that the fish is still on its straight way after all eight steps.
        fish.setTargetPos({-1000, 0}); // straight ahead
        for (int steps = 0; steps < 8; ++steps)
            fish.step();
        // The shown place is set apart from the steps; 1 stands for the end of the last one.
        fish.showBetweenSteps(1);
        return fish.shown().at.length();
    };
    // Guards the comparison below, which two fish at rest would pass as well.
    EXPECT_GT(swum(0), 10);
    EXPECT_NEAR(swum(0.1f), 0.9f * swum(0), 0.01);
}

TEST_F(FightRulesTest, AccessoriesStopAFishButNeverTurnItRound)
{
    fish.speedDownRate = 0.5f;
    // Far more than the fish's speed, so the reduced speed has to stop at zero; below zero the
    // fish would swim backwards.
    fish.speedDownValue = 10000;
    FightRules fight(fish, terms());
    fish.setPlace({hit, 45});
    fight.begin();
    fight.pass(10);
    EXPECT_EQ(fish.shown().at, hit);
    EXPECT_EQ(fish.shown().heading, 45);
}

TEST_F(FightRulesTest, PatternsWithoutNumbersDoNoHarm)
{
    // Zeros throughout, with a knockback on each hit, so that any division by one of these numbers
    // would show.
    fish.movePattern = {.acceleration = 0,
                        .velocity = 0,
                        .angleVelocity = 0,
                        .knockBackRate = 100,
                        .knockBackVelocity = 0,
                        .knockBackAcceleration = 0,
                        .knockBackDist = 0,
                        .randomSlowMoveTime = 0};
    FightTerms defenceless = terms();
    // The defence divides a hit, yet at zero the full 10 must come through.
    defenceless.defence = 0;
    FightRules fight(fish, defenceless);
    fight.begin();
    EXPECT_FLOAT_EQ(tapAt(fight, hit).damage, 10);
    fight.pass(31);
    EXPECT_TRUE(fight.isTimeUp());
}

TEST(TsuriEllipse, DrawsPlacesInsideItAndOutsideAnother)
{
    FightChance chance(3);
    for (int i = 0; i < 500; ++i) {
        // The second area is the one to keep out of; a fixed seed makes the 500 draws the same in
        // each run.
        const Point drawn = kFishArea.getRandomPos(chance, &kHitArea);
        ASSERT_TRUE(kFishArea.isContain(drawn) && !kHitArea.isContain(drawn)) << drawn.x << ", " << drawn.y;
    }
    // With no height the ellipse contains nothing, not even its centre. A draw from it must still
    // return, and gives the origin.
    const TsuriEllipse flat{10, 0, {5, 5}};
    EXPECT_FALSE(flat.isContain({5, 5}));
    EXPECT_EQ(flat.getRandomPos(chance), Point{});
}

} // namespace
