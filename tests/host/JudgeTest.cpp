// The judge finds what it is there for.
#include "host/Judge.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/MapObject.h"
#include "host/Aftermath.h"
#include "host/FarmView.h"
#include "tests/FarmTest.h"

namespace {

class JudgeTest : public FarmTest
{
protected:
    // Each part must occur somewhere in the verdict; further findings do not fail the test.
    void expectVerdict(std::initializer_list<const char*> parts)
    {
        const std::string verdict = host::judge(phone);
        for (const char* part : parts)
            EXPECT_NE(verdict.find(part), std::string::npos) << part << " is not in:" << verdict;
    }
};

TEST_F(JudgeTest, ItNamesWhatOnlyTheGameHasChanged)
{
    enterFarm();
    // Both sides agree at first, so that the differences found below come from the changes made
    // here.
    judge();

    InventoryMgr* wallet = InventoryMgr::instance();
    // These calls alter the game's own state and not the server's. One coin more makes 12501
    // against 12500.
    wallet->addCurrency(CURRENCY_COIN, 1);
    wallet->addExp(1);
    wallet->decreaseCount(wallet->getSiloItems().begin()->first, 1);
    wallet->adjustObjectCount(host::findObject("object:deco_obj_daisies")->objectId(), {.mappable = 1});
    host::findObject("object:bakery")->setTilePos(30, 62);
    host::findObject("object:deco_obj_scarecrow")->removeFromMap();
    expectVerdict({"coins: the game had 12501, the server sends 12500", "experience", " in the silo",
                   "deco_obj_daisies in storage: the game had 1, the server sends none", "the game had 30 62",
                   "place: the game had none"});
}

TEST_F(JudgeTest, ItNamesQueuesThatDiffer)
{
    enterFarm();
    // Here it is the server's farm that is altered: one field loses its queue, and on another the
    // first entry ends later by 10. The game still has the old state of both.
    server().use([](server::World& world) {
        const server::Farm farm = world.player(world.players().back()).farm();
        farm.object(host::findObject("object:field")->clientActionId()).queue.clear();
        farm.object(host::findObject("object:field#4")->clientActionId()).queue.at(0).endsAt += 10;
    });
    expectVerdict({"queue: the game had wheat", "end of corn"});
}

TEST_F(JudgeTest, ItNamesRefusalsAndWhatBlocksThePlayer)
{
    enterFarm();
    Stage::g_stage->lockAllTouch(TouchLock::Camera);
    expectVerdict({"the touches stay locked"});

    // Each hindrance is taken away before the next, so that a verdict is not owed to the one
    // before.
    Stage::g_stage->unlockAllTouch(TouchLock::Camera);
    Stage::g_stage->holdPacketLoading();
    expectVerdict({"the waiting overlay stays"});

    Stage::g_stage->hidePacketLoading();
    Comm::instance()->objectOpen(host::findObject("object:bakery")->clientActionId());
    expectVerdict({"the server has refused object_open: This is no building site.", "The last actions:"});
}

TEST_F(JudgeTest, ATroubleExcusesOnlyWhatTheGameCouldNotKnow)
{
    enterFarm();
    // Sends the same impossible request twice under the given troubles, lets things settle, turns
    // the troubles off and returns to the farm. The result covers refusals alone and is empty if
    // all are excused.
    const auto askTheImpossible = [this](const std::string& troubles) {
        play("troubles 1 " + troubles);
        Comm::instance()->objectOpen(host::findObject("object:bakery")->clientActionId());
        Comm::instance()->objectOpen(host::findObject("object:bakery")->clientActionId());
        play("settle\n troubles 1 0");
        EXPECT_TRUE(phone.returnToFarm());
        return host::judgeRefusals(phone);
    };
    // Only a refusal caused by the troubles is excused. With none, or with replies that are merely
    // late, the request was the game's own mistake.
    EXPECT_EQ(askTheImpossible("100 refused"), "");
    EXPECT_NE(askTheImpossible("0"), "");
    EXPECT_NE(askTheImpossible("100 late"), "");
}

TEST_F(JudgeTest, WhatOpensByItselfAfterARefusalIsAFault)
{
    enterFarm();
    // The shop opens two seconds later without a tap, as a stray prize would.
    Stage::g_stage->schedule("prize", after(2), [](float) { Stage::g_stage->openShop(); });
    EXPECT_NE(host::aftermath(phone).find("opens: Shop"), std::string::npos);
    // A second look finds nothing new: what has been reported once does not count again.
    EXPECT_EQ(host::aftermath(phone), "");
}

TEST_F(JudgeTest, WhatHasMadeWayForAnotherScreenMayComeBackAfterARefusal)
{
    phone.setFirstFarm("grown");
    enterFarm();
    // The refusal is arranged before the taps, so that it is waiting when the request comes.
    play("refuse guest_book_read 1\n tap profile_btn\n wait 1\n tap msg_edit_btn\n wait 2");
    // Without this check the test would also pass if the profile had not opened at all.
    EXPECT_NE(story().find("opens: ProfileUI"), std::string::npos) << "under the greeting's editor";
}

TEST_F(JudgeTest, TheGamePlaysOnWhileAReplyIsLate)
{
    enterFarm();
    play("troubles 1 100 late");
    Comm::instance()->getAchieve();
    // The request must be on its way before the wait, or there would be no reply to hold back.
    Comm::instance()->flush();
    wait(0.3);
    // This proves that the reply is still outstanding when the judge looks.
    EXPECT_TRUE(server().isHoldingReply());
    judge();
}

} // namespace
