/*
 * Puts a bare stage in the farm's place and checks that screens, touch routing, payment, the back
 * key and restarts work with it too. The fixture enters the real farm first, to have a logged-in
 * player with gems, then resets the scene and shows a new one holding the bare stage. The tests
 * drive it with the same play, tap and wait helpers as the farm. The stage itself counts taps on
 * its ground and notes the gem balance at each HUD refresh, so a test can read what reached it.
 */
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryExpandUI.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Inventory/InventoryMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "host/Pupil.h"
#include "host/ShownStage.h"
#include "tests/FarmTest.h"

namespace {

// Answers true to all four callbacks and counts a tap when the touch ends, not when it begins.
struct Ground : LayerTouch
{
    bool pbTouchBegan(Touch*) override { return true; }
    bool pbTouchMoved(Touch*) override { return true; }
    bool pbTouchEnded(Touch*) override { return ++taps, true; }
    bool pbTouchCancelled(Touch*) override { return true; }
    int taps = 0;
};

/// A mode that has only what it must have.
class Meadow : public StageInterface
{
public:
    bool init() override
    {
        if (!StageInterface::init())
            return false;
        addChild(ground, stageZ::kMap);
        return true;
    }
    void openGemShopUI() override {}
    void refreshGemShopUI(bool) override {}
    void openInsufficientDiaUI() override {}
    // Keeps the balance as it was at the last refresh; -1 means that no refresh has come yet.
    void refreshHUD(bool) override { shownGems = InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    void refreshShop(bool) override {}
    void refreshBanner() override {}
    void openSiloExpandUI() override { present(InventoryExpandUI::createFromUIFile(Item::SILO)); }

    const Ref<Ground> ground = make<Ground>();
    int shownGems = -1;
    bool wasForgotten = false;

private:
    void forget() override { wasForgotten = true; }
    // Together with routedMap() this hands the ground the touches that no screen takes.
    bool routesTouches() const override { return true; }
    LayerTouch* routedMap() override { return ground; }
};

class SecondModeTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        changePlayer([](Json::Value& player) { player["currency"]["free_gem"] = 5000; });
        // The restart has to follow the change, so that the game loads the player with 5000 gems.
        restart();
        GameApp::instance()->resetScene();
        const auto scene = make<Scene>();
        meadow = make<Meadow>();
        scene->addChild(meadow);
        Scene::show(scene);
        // The farm's stage outlives the switch of scenes for a while, so no test begins until the
        // global pointer to it is null.
        until("the farm is gone", [] { return !Stage::g_stage; });
    }
    void TearDown() override
    {
        meadow = nullptr;
        FarmTest::TearDown();
    }

    Ref<Meadow> meadow;
};

TEST_F(SecondModeTest, ItOpensScreensRoutesTouchesPaysAndReadsReplies)
{
    play("tap 200 150");
    EXPECT_EQ(meadow->ground->taps, 1);

    const int capacity = InventoryMgr::instance()->getStoreMaxCount(Item::SILO);
    InventoryFullNoticeUI::showOnStage(Item::SILO);
    tap("btn_expand");
    tap("btn_expand_cost");
    untilShown("comment2");
    EXPECT_EQ(meadow->ground->taps, 1) << "the screens took the others";
    EXPECT_LT(meadow->shownGems, 5000);
    settle();
    // Once the requests are settled, the server's count of free gems must equal what the last
    // refresh showed.
    EXPECT_EQ(player()["currency"]["free_gem"].asInt(), meadow->shownGems);
    EXPECT_GT(InventoryMgr::instance()->getStoreMaxCount(Item::SILO), capacity);

    EXPECT_TRUE(meadow->closeAllUI());
    wait(1);
    EXPECT_FALSE(meadow->getCurUI());
    judge();
}

TEST_F(SecondModeTest, ScriptsAndMonkeysFindIt)
{
    EXPECT_EQ(host::playableStage(), meadow);
    EXPECT_FALSE(host::pupil::isLed());
    host::Monkey::Memory memory;
    host::Monkey monkey(7, &phone, memory);
    // Ends before 40 moves if the stage no longer runs, since a move may have led away from it.
    for (int moves = 0; moves < 40 && meadow->isRunning(); ++moves)
        ASSERT_TRUE(monkey.move()) << monkey.trail();
    EXPECT_EQ(host::judge(phone), "") << monkey.trail();
}

TEST_F(SecondModeTest, TheBackKeyAsksAndARestartLeadsToTheTitle)
{
    play("key back\n until no 1");
    EXPECT_EQ(meadow->childByTag(stageTag::kQuitQuestion), shown<MsgBox>());
    tap("no");
    meadow->msgAndRestart("The meadow is flooded.", "");
    // forget() has been called by the time msgAndRestart() returns, before the message is waited
    // for.
    EXPECT_TRUE(meadow->wasForgotten);
    untilShown("The meadow is flooded.");
}

} // namespace
