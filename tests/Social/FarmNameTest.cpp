/*
 * Drives the windows in which the player writes the farm's name or a message, and the deed that
 * asks for the name, from the typed text to the server's answer. Text is entered with write; offer
 * also presses OK and waits for the reply, while pressOk leaves the reply outstanding. Replies can
 * be replaced beforehand with spoilNext, and answer does so for a whole request. Results are read
 * from the window, from EnvMgr and from the server's player.
 */
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Social/FarmNameUIContract.h"
#include "Tutorial/TutorialMgr.h"

#include "tests/FarmTest.h"

namespace {

class FarmNameTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("busy");
        enterFarm();
    }

    static void write(const std::string& text) { shown<FarmNameEdit>()->setFarmName(text); }
    static void offer(const std::string& text)
    {
        write(text);
        tap("ok_btn");
        wait(0.1);
        settle();
    }
    /// Without the frames in which the reply would come.
    static void pressOk() { static_cast<JellButton*>(node("ok_btn"))->ImageButton::activate(); }
    // The made-up reply is set before the request goes out, or the real one would come first. The
    // results are a JSON array that becomes the result_list of the named action.
    void answer(const std::string& action, const std::string& results)
    {
        server().spoilNext({.text = R"({"error_code": 0, "result": [{"name": ")" + action +
                                    R"(", "data": {"result_list": )" + results + "}}]}",
                            .action = action});
        sendFarmAction(action);
        settle();
    }
    static EnvMgr& env() { return *EnvMgr::instance(); }
};

TEST_F(FarmNameTest, OnlyANameThatTheServerAcceptsIsKept)
{
    Stage::g_stage->openFarmNameUI(true);
    EXPECT_TRUE(TextInput::editedBox());
    EXPECT_EQ(shown<FarmNameEdit>()->getFarmName(), "Busy Bee");
    // An empty name, one of blanks only, and one with a forbidden word in other letter case are
    // refused alike. Tapping the field takes the complaint away again, so each round starts
    // without it.
    for (const char* name : {"", "   ", "The ADMIN"}) {
        offer(name);
        EXPECT_TRUE(shows("lbl_desc")) << name;
        EXPECT_EQ(env().myNickname, "Busy Bee");
        picture("farm_name_refused");
        tap("farm_name_edit");
        EXPECT_FALSE(shows("lbl_desc"));
    }
    // A tap beside the window must not close it.
    play("tap 5 5");
    ASSERT_TRUE(shows("ok_btn"));

    write("햇살 농장");
    pressOk();
    // The box changes, and OK is pressed again, while the first name is under way. What is kept
    // must be the name that was sent, not what stands in the box when the reply comes.
    write("Typed meanwhile");
    pressOk();
    settle();
    EXPECT_FALSE(shown<FarmNameUI>());
    EXPECT_EQ(env().myNickname, "햇살 농장");
    EXPECT_EQ(env().homeNickname, "햇살 농장");
    EXPECT_EQ(player()["nickname"], "햇살 농장");
    judge();
}

TEST_F(FarmNameTest, TheMessageLeavesTheNameAloneAndWhatIsUnchangedIsNotSent)
{
    play("tap profile_btn\n tap msg_edit_btn\n until-not farm_msg 1");
    EXPECT_EQ(text("lbl_title"), STR::get("GUESTBOOK_COMMENT"));
    pressOk();
    EXPECT_FALSE(shown<FarmNameUI>()) << "who has no message yet gets out, too";
    play("wait 0.5\n tap msg_edit_btn\n until-not farm_msg 1");
    offer("admin");
    EXPECT_EQ(text("lbl_desc"), STR::get("PROHIBIT_GUESTBOOK_COMMENT"));
    // An empty result is no answer to the request, so the window stays open. After five seconds
    // the next text is sent and taken.
    server().spoilNext(
        {.text = R"({"error_code": 0, "result": []})", .action = "user_profile_comments_save"});
    offer("Unanswered");
    wait(5);
    offer("Mind the bees!");
    EXPECT_EQ(text("farm_msg"), "Mind the bees!") << "the profile is back";
    EXPECT_EQ(env().homeComment, "Mind the bees!");
    EXPECT_EQ(env().myNickname, "Busy Bee");
    EXPECT_EQ(player()["profile"]["comments"], "Mind the bees!");

    // The name is left as it was, and OK must simply close the window.
    play("wait 0.5\n tap edit_btn\n until-not farm_msg 1");
    pressOk();
    EXPECT_FALSE(shown<FarmNameUI>());
    EXPECT_EQ(text("farm_name"), "Busy Bee");
}

TEST_F(FarmNameTest, TheDeedAsksOnceInFiveSecondsAndItsSealTellsTheTutorial)
{
    Stage::g_stage->openFarmNameUIContract();
    wait(1);
    EXPECT_TRUE(TextInput::editedBox());
    picture("farm_deed");
    offer("admin");
    EXPECT_TRUE(shows("lbl_desc"));

    server().spoilNext({.text = R"({"error_code": 0, "result": []})", .action = "user_nickname_save"});
    offer("Unanswered");
    // This comes within five seconds of the unanswered request and must not reach the server.
    offer("Too soon");
    EXPECT_NE(player()["nickname"], "Too soon");
    wait(5);
    // Cleared so that the flag found below can come only from the next offer. That offer repeats
    // the present name, which on the deed still counts as setting it.
    TutorialMgr::g_tutorialFlags.clear();
    offer("Busy Bee");
    EXPECT_TRUE(TutorialMgr::g_tutorialFlags.contains("FARMNAME_SET"));
    // The picture is taken while the seal is on the deed; a second later the window has closed by
    // itself.
    wait(0.4);
    picture("farm_deed_sealed");
    wait(1);
    EXPECT_FALSE(shown<FarmNameUIContract>());
}

TEST_F(FarmNameTest, ANameWhoseResultIsWithheldIsKept)
{
    Stage::g_stage->openFarmNameUI(true);
    // The reply as a whole has error_code 0, and just the entry inside it carries an error. Such
    // an entry must not be taken for a refusal of the name.
    server().spoilNext(
        {.text = R"({"error_code": 0, "result": [{"name": "user_nickname_save", "error_code": 150001}]})",
         .action = "user_nickname_save"});
    offer("Quiet Fox");
    settle();
    EXPECT_FALSE(shown<FarmNameUI>()) << "it is told only once that the server has taken it";
    EXPECT_EQ(env().myNickname, "Quiet Fox");
}

TEST_F(FarmNameTest, RepliesAboutSettingsAreReadEntryByEntry)
{
    Stage::g_stage->openFarmNameUI(true);
    // No entry at all counts as a refusal. With a false and then a true, the true one is enough to
    // close the window.
    answer("user_nickname_save", "[]");
    EXPECT_TRUE(shows("lbl_desc"));
    answer("user_nickname_save", R"([{"result": false}, {"result": true}])");
    EXPECT_FALSE(shown<FarmNameUI>());

    // The entry that failed comes second and must not wipe out the values read from the first.
    answer("user_push_get", R"([{"result": true, "activate": true, "push_off": 5}, {"result": false}])");
    EXPECT_TRUE(env().pushActivate);
    EXPECT_EQ(env().pushOff, 5);

    answer("user_timeline_send", R"([{"result": false}])");
    EXPECT_FALSE(shows(STR::get("TIMELINE_SHARE_COMPLETED")));
    // Two successes must give one notice: a single tap on ok has to make it go away.
    answer("user_timeline_send", R"([{"result": true}, {"result": true}])");
    tap("ok");
    untilGone(STR::get("TIMELINE_SHARE_COMPLETED"));

    // These failures are reported as faults with their own text, while a failed unlock leads to
    // the message that asks for a restart.
    for (const auto& [action, complaint] : {std::pair{"user_like", "UserLike failed"},
                                            {"user_push_device_set", "UserPushDeviceSet failed"},
                                            {"user_ad_config_set", "UserADIdSet failed"}}) {
        expectFault(complaint);
        answer(action, R"([{"result": false}])");
    }
    answer("user_unlock", R"([{"result": false}])");
    untilShown(STR::get("SERVER_UNAVAILABLE_RESTART"));
}

} // namespace
