// The server refuses each action in turn, and then withholds its result: either the player hears of it or he
// has lost nothing, and he can play on.
#include "Base/STR.h"
#include "Comm/CommActions.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/MsgBox.h"
#include "host/RoomView.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"

#include <algorithm>
#include <set>

namespace {

// Actions whose refusal may pass without a message. They are still sent, and the game must still
// be usable afterwards.
const std::set<std::string> kNothingToTell{
    // The player has neither paid nor won anything with them here.
    "achieve_increment", "check_play_start", "error_write", "fish_finish", "guest_book_read", "item_finish",
    "mystery_box_close", "roadshop_item_unlock", "tsuri_fish_retry_cost", "user_ad_config_set", "user_like",
    "user_link_message_set", "user_push_config_set", "user_push_device_set", "user_timeline_send",
    "verify_auth",
    // The next start asks again.
    "billing_confirm", "user_event_reward_check_by_type",
    // Their screen says so while it is open.
    "user_nickname_save", "user_profile_comments_save", "user_coupon_register"};

// One running game goes through the whole list of actions. answer() sends an action and feeds the
// game a made-up reply, then isTold() looks for a message and clears the screen, so that the next
// action starts from a usable stage.
class RefusalsTest : public FarmTest
{
protected:
    // Names without a row are dropped along with the questions, so callers may use what
    // CommAction::find gives for these names without checking for null.
    static std::vector<std::string> deeds()
    {
        std::vector<std::string> names = server::askedActions();
        std::erase_if(names, [](const std::string& name) {
            const CommAction* action = CommAction::find(name);
            return !action || !action->isDeed() || name == "user_delete_account";
        });
        return names;
    }
    /// In place of what the server would say.
    void answer(const std::string& action, const std::string& rest)
    {
        // The request as a whole succeeds and the single action carries the trouble. With
        // "order_deliver" and "error_code": 150001 the reply is {"error_code": 0, "result":
        // [{"name": "order_deliver", "error_code": 150001}]}.
        server().spoilNext(
            {.text = R"({"error_code": 0, "result": [{"name": ")" + action + "\", " + rest + "}]}",
             .action = action});
        // The loading sign goes up before the action is sent, so that isTold() can check that the
        // reply has taken it down.
        StageInterface::m_instance->showPacketLoading();
        StageHouse::g_stageHouse ? sendHouseAction(action) : sendFarmAction(action);
        settle();
        wait(0.5);
    }
    static bool isOnFarm() { return Stage::g_stage && Stage::g_stage->mapLayer(); }
    static bool isInHouse() { return StageHouse::g_stageHouse && StageHouse::g_stageHouse->mapLayer(); }
    /// Back to where he can go on. True when he had something to read.
    bool isTold()
    {
        // With neither map there the game has left play. The message must be looked for before
        // enterFarm() replaces the screen.
        if (!isOnFarm() && !isInHouse()) {
            const bool isExplained = shows(STR::get("SERVER_UNAVAILABLE_RESTART"));
            enterFarm();
            return isExplained;
        }
        StageInterface* stage = StageInterface::m_instance;
        EXPECT_FALSE(stage->isPacketLoadingVisible() || stage->isAllTouchLocked());
        // Noted before the loop, which removes the boxes one after another, as several may be
        // open.
        const bool hasBox = shown<MsgBox>();
        while (shown<MsgBox>())
            shown<MsgBox>()->removeFromParent();
        stage->closeAllUI();
        return hasBox;
    }
};

TEST_F(RefusalsTest, NoRefusalIsSilent)
{
    expectFault("fail");
    enterFarm();
    for (const std::string& action : deeds()) {
        SCOPED_TRACE(action);
        answer(action, R"("data": {"result_list": [{"result": false, "message": "No."}],
                                   "order_mass_list": [{"result": false, "message": "No."}]})");
        // isTold() has to stand first: it also clears the screen, and the short circuit would skip
        // that for the exempt actions.
        EXPECT_TRUE(isTold() || kNothingToTell.contains(action));
    }
}

TEST_F(RefusalsTest, NoRefusalIsSilentInTheHouse)
{
    expectFault("fail");
    enterFarm();
    changePlayer([](Json::Value& player) { player["status"]["level"] = 30; });
    restart();
    for (const std::string& action : deeds()) {
        if (!haveInCommon(CommAction::find(action)->about, CommTopic::House))
            continue;
        SCOPED_TRACE(action);
        // The previous action may have ended on the farm, and sendHouseAction is chosen only while
        // a house stage exists.
        ASSERT_TRUE(isInHouse() || host::enterHouse(0));
        answer(action, R"("data": {"result_list": [{"result": false, "message": "No."}]})");
        EXPECT_TRUE(isTold() || kNothingToTell.contains(action));
        ASSERT_TRUE(isInHouse() || host::enterHouse(0));
        answer(action, R"("error_code": 150001)");
        // The result is not used: a withheld result needs no message here, but the checks for a
        // locked screen and the clearing still count.
        isTold();
    }
}

TEST_F(RefusalsTest, WhatTheGameCannotDoWithoutIsAskedAgain)
{
    enterFarm();
    // The level changes at the server alone. As the first answer is refused, the game can show 11
    // at the end only if it has asked again. The 620 gems work the same way.
    changePlayer([](Json::Value& player) { player["status"]["level"] = 11; });
    server().refuseNext("user_status_get");
    Comm::instance()->getUserStatus();
    changePlayer([](Json::Value& player) { player["currency"]["paid_gem"] = 620; });
    server().refuseNext("user_currency_get");
    Comm::instance()->getUserCurrency();
    settle();
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 11);
    EXPECT_EQ(InventoryMgr::instance()->getPaidGem(), 620);
}

TEST_F(RefusalsTest, NothingWaitsForAResultThatIsWithheld)
{
    enterFarm();
    for (const std::string& action : deeds()) {
        SCOPED_TRACE(action);
        answer(action, R"("error_code": 150001)");
        // What counts here are the checks inside isTold(): no loading sign and no touch lock may
        // be left behind.
        isTold();
    }
}

} // namespace
