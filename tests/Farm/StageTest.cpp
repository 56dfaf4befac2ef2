/*
 * Goes the whole way from the login to the farm against a sample server, then checks what the
 * player sees there and how the game ends or restarts. Both tests begin with reachFarm(), which
 * consents to the download and waits for the money to appear.
 */
#include "Farm/Stage.h"

#include "Base/STR.h"
#include "Data/DdrMgr.h"
#include "tests/FindNodes.h"
#include "tests/Login/LoginTest.h"

namespace {

class StageTest : public LoginTest
{
protected:
    /// A new phone lacks the resource packs, and the player is asked first.
    void reachFarm()
    {
        startServer(server::Samples());
        launch();
        enterAsGuest();
        play("until \"There are new things for your farm!\" 20");
        // The question comes up while the stage is still loading, and nothing is downloaded before
        // it is answered.
        EXPECT_TRUE(Stage::g_stage->isLoading());
        EXPECT_EQ(DdrMgr::instance()->getUpdateStatus().phase, DdrMgr::IDLE);
        play("tap lbl_ok\n until 12,500 20");
    }
    // Counts the stage's direct children with tag 0, so any untagged child added there would count
    // as well.
    static int questions()
    {
        int count = 0;
        for (const Ref<Node>& child : Stage::g_stage->children())
            count += child->tag() == 0;
        return count;
    }
};

TEST_F(StageTest, FromTheLoginToTheMoneyAndBackToTheStart)
{
    reachFarm();
    play("wait 3");
    EXPECT_FALSE(Stage::g_stage->isLoading());
    EXPECT_EQ(textOf(Scene::running(), "gem"), "150");
    EXPECT_EQ(textOf(Scene::running(), "level"), "8");
    EXPECT_EQ(linesWith("Assert failed"), 0) << story();

    // Switched on first, so that the restart has something to clear away.
    Stage::g_stage->showPacketLoading();
    Stage::g_stage->logAndRestart("ItemGather failure.", "no wheat");
    EXPECT_FALSE(Stage::g_stage->hasActions());
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
    EXPECT_EQ(linesWith("ERRMSG SERVER:no wheat"), 1);
    play("wait 0.5\n expect \"" + STR::get("SERVER_UNAVAILABLE_RESTART") + "\"");
}

TEST_F(StageTest, TheBackKeyAsksOnceAndThenEndsTheGame)
{
    reachFarm();
    // The second press must not stack another question.
    play("key back\n wait 0.3\n key back\n wait 0.3");
    EXPECT_EQ(questions(), 1);
    play("tap no\n wait 0.3");
    EXPECT_EQ(questions(), 0);
    EXPECT_FALSE(Engine::isEnding());

    play("key back\n wait 0.3\n tap yes\n wait 0.3");
    EXPECT_TRUE(Engine::isEnding());
    EXPECT_FALSE(Stage::g_stage);
}

} // namespace
