// Bait and fish, against the server.
#include "Buildings/Fisher.h"

#include "Buildings/FishShowUI.h"
#include "Buildings/FisherUI.h"
#include "Buildings/finishForGems.h"
#include "Toolkit/NodeUtil.h"
#include "tests/Buildings/BakeryTest.h"

namespace {

// Plays the fisher from bait to catch on a farm whose server answers for real. A bait needs a
// prediction of its fish, which one job uses up and the server's answer renews. Tests that are
// about touch drag the bait from the popup, the others call makeItem directly through fish(). Time
// is skipped rather than waited for, and a new login in between shows what the server has kept.
constexpr int kCatchTag = 1;

class FisherTest : public BakeryTest
{
protected:
    // Empties his queue first, since the tests count its entries and look for a visible catch. The
    // loop ends when gatherItem has nothing more to give.
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        play("look object:fisher_tobbin");
        while (fisher()->gatherItem(true))
            settle(); // what he had when the player came
    }

    static Fisher* fisher() { return dynamic_cast<Fisher*>(objectOf("fisher_tobbin")); }
    static bool hasCatch()
    {
        return NodeUtil::getNamedNode(fisher(), "reward_box")->childByTag(kCatchTag)->isVisible();
    }
    static bool fish(const char* bait) { return fisher()->makeItem(item(bait), false, false); }
    // Waits for the third icon so that the popup is complete, whichever bait is wanted. The press
    // and the release are separate steps because the target is a point computed from where he
    // stands.
    void dragBait(const std::string& icon)
    {
        play("look object:fisher_tobbin\n tap object:fisher_tobbin\n until icon3 1\n wait 0.3\n press " +
             icon);
        host::playing::move(fisher()->toWorld({0, -40}), 0.3);
        play("release");
    }
};

TEST_F(FisherTest, EachBaitBringsWhatWasForetoldAndEachFishIsShown)
{
    for (const auto& [icon, bait] :
         {std::pair{"icon1", "bait_dough"}, {"icon2", "bait_worms"}, {"icon3", "bait_feast"}}) {
        SCOPED_TRACE(bait);
        const int held = count(bait);
        // A copy, because the job uses the prediction up and the answer brings another.
        const std::vector<Reward> foretold = *DataMgr::instance()->getPredictFish(item(bait)->id);
        dragBait(icon);
        EXPECT_FALSE(shown<FisherUI>() || hasCatch());
        EXPECT_EQ(count(bait), held - 1);
        // The queue holds the bait's own job and one entry for each foretold fish, so two fish
        // make three entries.
        ASSERT_EQ(fisher()->queue().size(), foretold.size() + 1);
        EXPECT_EQ(fisher()->getMakeTime(), item(bait)->useTime);

        // Leaves a minute on the clock. After the login between 40 and 60 seconds may remain,
        // which allows for the time that the login and the camera take.
        skip(item(bait)->useTime - 60);
        restart();
        play("look object:fisher_tobbin");
        EXPECT_NEAR(fisher()->getRemainTime(), 50, 10);
        tap("object:fisher_tobbin");
        untilShown("gem_button");
        EXPECT_EQ(text("name"), "Fishing");
        skip(60);
        untilGone("gem_button");
        wait(1);
        // The fish come out in the foretold order, one for each tap on him. The stock grows only
        // when the shown fish is tapped away, not when it appears.
        for (const Reward& each : foretold) {
            const int fishId = static_cast<int>(each.id), before = InventoryMgr::instance()->getCount(fishId);
            EXPECT_TRUE(hasCatch());
            tap("object:fisher_tobbin");
            wait(0.1);
            ASSERT_TRUE(shown<FishShowUI>());
            play("tap 240 160"); // he is still pulling it out
            EXPECT_EQ(InventoryMgr::instance()->getCount(fishId), before);
            wait(1);
            tap("icon");
            EXPECT_EQ(InventoryMgr::instance()->getCount(fishId),
                      before + DataMgr::instance()->getItem(fishId)->makeCount);
            EXPECT_FALSE(shown<FishShowUI>());
        }
        EXPECT_TRUE(fisher()->queue().empty());
        EXPECT_FALSE(hasCatch());
    }
    judge();
}

TEST_F(FisherTest, AMissingBaitIsBoughtAndAJobFinishedForGems)
{
    // The feast is taken away on the server, so the game learns of it at login and the drop leads
    // to an offer.
    comeBackTo([](server::Player me, auto&) { me.stores().set(Fisher::kFeast, 0); });
    const int before = gems();
    dragBait("icon3");
    EXPECT_TRUE(fisher()->queue().empty());
    tap("buy_btn");
    untilGone("buy_btn");
    EXPECT_EQ(gems(), before - item("bait_feast")->priceGem);
    // The bought bait goes straight into the job and never stays in stock.
    EXPECT_EQ(count("bait_feast"), 0);
    EXPECT_EQ(sent("fish_make_cost"), 1);

    tap("object:fisher_tobbin");
    wait(0.5);
    tap("gem_button");
    untilGone("gem_button");
    EXPECT_EQ(gems(), before - item("bait_feast")->priceGem - item("bait_feast")->flashGem);
    EXPECT_TRUE(hasCatch());
    judge();
}

TEST_F(FisherTest, ABaitStaysWithThePlayerUntilItsCatchIsKnown)
{
    expectFault("fish list is empty");
    ASSERT_TRUE(fish("bait_dough"));
    // Paying ends the job at once, before a reply could come, so he is free but has no new
    // prediction for this bait.
    ASSERT_TRUE(finishForGems(*fisher()));
    const int held = count("bait_dough");
    EXPECT_FALSE(fish("bait_dough")) << "the server has not answered yet";
    EXPECT_EQ(count("bait_dough"), held);
    EXPECT_EQ(sent("fish_make"), 1);
    // The reply to the first fish_make has brought a new prediction by now, so the same call
    // succeeds.
    EXPECT_TRUE(fish("bait_dough"));
    judge();
}

TEST_F(FisherTest, WhatTheServerHasNotForetoldIsAskedFor)
{
    expectFault("fish list is empty");
    // Only the one request at login is refused. The failed attempt below asks again, and after
    // that answer the bait is accepted.
    server().refuseNext("fish_get");
    restart();
    EXPECT_FALSE(fish("bait_dough"));
    settle();
    EXPECT_TRUE(fish("bait_dough"));
    judge();
}

TEST_F(FisherTest, WithAFullBarnTheFishStaysWithHim)
{
    // Eggs up to the barn's full capacity leave no room for a single fish.
    comeBackTo(
        [](server::Player me, auto&) { me.stores().add(item("egg")->id, me.stores().capacity("BARN")); });
    ASSERT_TRUE(fish("bait_dough"));
    settle();
    skip(item("bait_dough")->useTime);
    play("look object:fisher_tobbin\n tap object:fisher_tobbin\n until btn_expand 2");
    EXPECT_FALSE(shown<FishShowUI>());
    EXPECT_TRUE(hasCatch());
    judge();
}

// Stands on BakeryTest, since FisherTest starts on a grown farm where he is already at work.
TEST_F(BakeryTest, TheFisherIsThereFromHisLevelOnWithoutANewLogin)
{
    comeBackTo([](server::Player me, server::PlacedObject&) {
        me["status"]["level"] = 21;
        // One point short of the next level, so that the single harvest below is enough to reach
        // it.
        me["status"]["exp"] = me.world().data().expNeeded(21) - 1;
        me.stores().set(Fisher::kDough, 1);
    });
    play("look object:fisher_tobbin\n tap object:fisher_tobbin\n until unlockLevel 1\n wait 0.5");
    picture("fisher-locked");

    play("look object:field#1\n tap object:field#1\n wait 0.8\n drag harvest_icon object:field#1 0.3");
    play("until level_label 9\n wait 2\n tap ok_btn\n until auto_btn 9\n tap auto_btn\n wait 12");
    play("look object:fisher_tobbin\n tap object:fisher_tobbin\n until icon1 1\n wait 0.3");
    play("drag icon1 object:fisher_tobbin 0.4");
    EXPECT_EQ(objectOf("fisher_tobbin")->queue().size(), 3u);

    play("wait 1\n tap object:fisher_tobbin\n until gem_button 2\n wait 0.3");
    picture("fisher-at-work");
    tap("gem_button");
    untilGone("gem_button");
    play("tap object:fisher_tobbin\n until tap_hint 3");
    judge();
}

} // namespace
