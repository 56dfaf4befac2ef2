/*
 * Lets two players meet, the one in game and a second one in other, and checks who may follow
 * whom. The first blocks the second, who then tries each way round it until the block has run out.
 * A further test covers the choice of a profile picture.
 */
#include "server/Refusal.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

class ContactsTest : public ActionTest
{
protected:
    static std::string about(Id user) { return R"({"user_list": [)" + std::to_string(user) + "]}"; }
    Json::Value byOther(const std::string& name, const std::string& data)
    {
        return send(other, batch({other.action(name, data)}))["result"][0]["data"]["result_list"][0];
    }

    // Members are set up after the base class, so the server that logIn talks to is there by then.
    Game other = logIn("finn.secret.1");
};

TEST_F(ContactsTest, OneWhoIsBlockedCannotFollowNorUnblockHimselfUntilItRunsOut)
{
    const std::string code = R"({"friend_code": "TM)" + std::to_string(game.player) + "\"}";
    EXPECT_EQ(codes(act("following_add", about(game.player))), Codes{kForbidden});
    EXPECT_EQ(byOther("following_friend_code_add", code)["result"], true);
    EXPECT_EQ(act("follower_get")["result_list"][0]["follower_list"].size(), 1u);
    EXPECT_EQ(byOther("follower_get", about(game.player))["follower_list"].size(), 0u) << "only his own";

    act("block_add", about(other.player));
    // Sent by the blocked player himself; it must not lift the block, as the refusal two steps
    // later shows.
    byOther("block_delete", about(other.player));
    EXPECT_EQ(act("follower_get")["result_list"][0]["follower_list"].size(), 0u);
    EXPECT_EQ(byOther("following_add", about(game.player))["error_name"], "SOCIAL_FOLLOWING_BLOCKED");
    EXPECT_EQ(byOther("following_friend_code_check", code)["frend_txt"], "FIND_FRIEND_RESULT_FAILED");

    // The block lasts no longer than thirty days: after these, following succeeds without
    // block_delete from the one who set it.
    server->advanceClock(30 * 86400);
    other = logIn("finn.secret.1");
    EXPECT_EQ(byOther("following_add", about(game.player))["result"], true);
}

TEST_F(ContactsTest, OnlyAPackagedPictureCanBeChosen)
{
    EXPECT_EQ(codes(act("choice_my_profile_image", R"({"choice_img_id": 9999})")), Codes{kUnknown});
    const int first = act("profile_image_list_get")["result_list"][0]["img_list"][0].asInt();
    act("choice_my_profile_image", R"({"choice_img_id": )" + std::to_string(first) + "}");
    EXPECT_EQ(player()["img_url"], "img_" + std::to_string(first));
}

} // namespace
