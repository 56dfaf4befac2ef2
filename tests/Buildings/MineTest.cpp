// Digging, against the server.
#include "Buildings/Mine.h"

#include "Buildings/MineUI.h"
#include "Buildings/finishForGems.h"
#include "engine/Json.h"
#include "tests/Buildings/BakeryTest.h"

namespace {

// Digs with each tool, by finger or by makeItem, and compares the mine's queue with what the
// server foretold. A dig puts the tool and its finds into the queue, and once its time is over the
// finds are gathered one at a time. Stock, coins and the state of the site are set on the server
// before a login, while predictions can also be planted in the game alone.
class MineTest : public BakeryTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    static Mine* mine() { return dynamic_cast<Mine*>(objectOf("mine")); }
    static bool dig(const char* tool) { return mine()->makeItem(item(tool), false, false); }
    void dragTool(const std::string& icon)
    {
        play("tap object:mine\n until icon3 1\n wait 0.3\n press " + icon);
        host::playing::move(mine()->toWorld({0, -24}), 0.3);
        play("release");
    }
    // Changes only what the game believes. The server keeps its own prediction, so a dig made from
    // this one must not reach it.
    static void predict(const char* tool, const Json::Value& finds)
    {
        DataMgr::instance()->addPredictMine(item(tool)->id, finds);
    }
};

TEST_F(MineTest, EachToolBringsWhatWasForetoldAfterItsOwnTime)
{
    for (const auto& [icon, tool] :
         {std::pair{"icon1", "bare_hands"}, {"icon2", "pickaxe"}, {"icon3", "dynamite"}}) {
        SCOPED_TRACE(tool);
        const int held = count(tool);
        // Copied before the dig, which uses the prediction up.
        const std::vector<Reward> finds = *DataMgr::instance()->getPredictMine(item(tool)->id);
        dragTool(icon);
        EXPECT_FALSE(shown<MineUI>() || shown<SeedIcon>());
        // Bare hands are not used up, the other tools lose one piece.
        EXPECT_EQ(count(tool), item(tool)->id == Mine::kBareHands ? held : held - 1);
        ASSERT_EQ(mine()->queue().size(), finds.size() + 1) << "one dig, however long the finger stays";

        skip(item(tool)->useTime - 60);
        restart();
        EXPECT_NEAR(mine()->getRemainTime(), 50, 10);
        // With time still left there is nothing to gather.
        EXPECT_FALSE(mine()->gatherItem(true));
        skip(60);
        for (const Reward& find : finds) {
            const Item* ore = DataMgr::instance()->getItem(static_cast<int>(find.id));
            const int before = InventoryMgr::instance()->getCount(ore->id);
            tap("object:mine");
            EXPECT_EQ(InventoryMgr::instance()->getCount(ore->id), before + ore->makeCount);
        }
        EXPECT_TRUE(mine()->queue().empty());
    }
    judge();
}

TEST_F(MineTest, OneThatCameWithTheLandIsUnlockedWithGemsForTheCoinsThatLack)
{
    // The site is closed on the server and given too few coins for its price, so the unlocking has
    // to offer gems for the rest.
    comeBackTo([](server::Player me, auto&) {
        server::PlacedObject& site = me.farm().object(mine()->clientActionId());
        site.isOpen = false;
        site.openableAt = site.openedAt = 0;
        me.wallet().set(server::Currency::Coin, 1000);
    });
    const int before = gems();
    play("tap object:mine\n wait 0.5\n tap unlock_btn\n wait 0.5\n tap buy_btn\n until-not unlock_btn 2");
    EXPECT_LT(gems(), before);
    // The coins at hand are spent to the last one, and gems pay only for what they do not cover.
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_COIN), 0);

    skip(mine()->object()->buildTime / 2);
    // Half the time left costs half the gems, rounded up: 9 gems become (9 + 1) / 2 = 5, and 8
    // become 4.
    EXPECT_EQ(mine()->getFlashGem(), (mine()->object()->flashGem + 1) / 2);
    EXPECT_TRUE(finishConstructionForGems(*mine()));
    judge();
}

TEST_F(MineTest, AMissingToolIsBoughtAndADigFinishedForGems)
{
    comeBackTo([](server::Player me, auto&) {
        me.stores().set(Mine::kDynamite, 0);
        me.farm().object(mine()->clientActionId()).openableAt = 0; // it is open, whenever that was
    });
    const int before = gems();
    dragTool("icon3");
    EXPECT_TRUE(mine()->queue().empty());
    tap("buy_btn");
    untilGone("buy_btn");
    EXPECT_EQ(gems(), before - item("dynamite")->priceGem);
    EXPECT_EQ(count("dynamite"), 0);

    tap("object:mine");
    wait(0.5);
    tap("gem_button");
    untilGone("gem_button");
    EXPECT_EQ(gems(), before - item("dynamite")->priceGem - item("dynamite")->flashGem);
    // Finished finds that were not gathered yet do not block the mine, as the new dig lines up
    // after them.
    EXPECT_TRUE(dig("pickaxe")) << "behind the finds that still wait";
    // A dig ended with gems is not reported a second time as one that ran out.
    EXPECT_EQ(sent("mine_finish"), 0);
    judge();
}

TEST_F(MineTest, WithAFullBarnTheToolStaysAndIsReportedOnceWithTheNextDig)
{
    comeBackTo(
        [](server::Player me, auto&) { me.stores().add(item("egg")->id, me.stores().capacity("BARN")); });
    for (const char* tool : {"bare_hands", "pickaxe"}) {
        ASSERT_TRUE(dig(tool));
        settle();
        skip(item(tool)->useTime);
    }
    // No find fits into the barn, so nothing leaves the queue and the first tool stays at its
    // front.
    EXPECT_FALSE(mine()->gatherItem(false));
    EXPECT_EQ(mine()->queue().front().item, item("bare_hands"));
    EXPECT_EQ(sent("mine_finish"), 1);

    // Digs on until the mine refuses, each dig finished before the next. The finds pile up since
    // none can be stored, and the refusal must have raised the warning.
    while (dig("bare_hands")) {
        settle();
        skip(item("bare_hands")->useTime);
    }
    EXPECT_TRUE(Mine::PRODUCE_LIMIT_WARN_SHOWN);
    judge();
}

TEST_F(MineTest, APredictionServesOneDigAndWithoutOneNothingIsTaken)
{
    expectFault("Mine predict result_list is null");
    ASSERT_TRUE(dig("pickaxe"));
    // Finishing with gems frees the mine before the reply with the next prediction is there.
    ASSERT_TRUE(finishForGems(*mine()));
    const int held = count("pickaxe");
    EXPECT_FALSE(dig("pickaxe")) << "the server has not answered yet";
    EXPECT_EQ(count("pickaxe"), held);
    // The refused dig has left no unfinished job behind.
    EXPECT_TRUE(mine()->isAllItemsCompleted());
    tap("ok");
    EXPECT_EQ(sent("mine_make"), 1);
    EXPECT_TRUE(dig("pickaxe"));
    judge();
}

TEST_F(MineTest, AToolThatFoundNothingLeavesAndIsNoProduct)
{
    // Our server never foretells so little: no frame runs, so it hears nothing of this.
    Json::Value coins;
    coins[0]["type"] = "CURRENCY";
    coins[0]["id"] = item("coal")->id;
    predict("pickaxe", coins);
    ASSERT_TRUE(dig("pickaxe"));
    // Currency is no find to queue, even with the id of an ore, so the tool stands alone.
    ASSERT_EQ(mine()->queue().size(), 1u);
    mine()->finishItem(true);
    mine()->sendItemMake(item("dynamite"), false);
    mine()->finishItem(true);

    const int held = count("dynamite");
    while (mine()->gatherItem(false)) {
    }
    EXPECT_TRUE(mine()->queue().empty());
    // Gathering clears the tools away without crediting them to the stock.
    EXPECT_EQ(count("dynamite"), held);
}

} // namespace
