/*
 * Checks what players do to one another on one server: follow, visit, block, like and lock a tree.
 * Two games are logged in side by side, and requests from either go through `about`, which names
 * one user and returns the data of the first result. `listOf` builds on it and turns a list in the
 * reply into plain ids, so that a test can act from one side and compare what the other side sees.
 * Several tests also move the server's clock, because blocks, locks, likes and the visits of
 * neighbours depend on it.
 */
#include "tests/server/ActionTest.h"

namespace {

using namespace server;
using Ids = std::vector<Id>;

class SocialActionsTest : public ActionTest
{
protected:
    Json::Value about(Game& asking, const std::string& name, Id user)
    {
        const std::string data = R"({"user_list": [)" + std::to_string(user) + "]}";
        return send(asking, batch({asking.action(name, data)}))["result"][0]["data"];
    }
    Ids listOf(Game& asking, const std::string& kind)
    {
        Ids ids;
        // The request names `game.player` whoever asks, so a call for `other` also shows whose
        // list the server picks.
        const Json::Value reply = about(asking, kind + "_get", game.player);
        for (const Json::Value& entry : reply["result_list"][0][kind + "_list"])
            ids.push_back(entry["user_id"].asInt64());
        return ids;
    }

    Game other = logIn("finn.secret.2");
};

TEST_F(SocialActionsTest, TwoPlayersFollowVisitAndBlockEachOther)
{
    about(game, "following_add", other.player);
    // The repeated request must not list him twice.
    about(game, "following_add", other.player);
    about(other, "following_add", game.player);
    about(game, "following_add", 201);
    about(other, "user_home_get", game.player);
    about(game, "user_home_get", game.player);
    // 200 is followed without a request from this test, and stands first.
    EXPECT_EQ(listOf(game, "following"), (Ids{200, other.player, 201}));
    // 201 follows back of its own accord, while 200 does not.
    EXPECT_EQ(listOf(game, "follower"), (Ids{other.player, 201}));
    // The visit to his own home leaves no entry; just the one by `other` counts.
    EXPECT_EQ(listOf(game, "visitor"), Ids{other.player});
    EXPECT_EQ(listOf(other, "follower"), Ids{game.player}); // his own, though he named another
    EXPECT_EQ(codes(about(game, "following_add", game.player)), Codes{kForbidden});
    EXPECT_EQ(codes(about(game, "following_add", 77)), Codes{kUnknown});

    about(game, "block_add", other.player);
    // The block has taken the blocker out of the other's list, not merely barred new requests.
    EXPECT_EQ(listOf(other, "following"), Ids{200});
    EXPECT_EQ(about(other, "following_add", game.player)["result_list"][0]["error_name"],
              "SOCIAL_FOLLOWING_BLOCKED");
    // A block does not bar him for good: thirty days on, the same request is accepted.
    server->advanceClock(30 * 86400);
    EXPECT_EQ(codes(about(other, "following_add", game.player)), Codes{0});

    Ids followers = listOf(game, "follower"); // a neighbour has dropped in meanwhile
    // The erased count proves that he was listed exactly once; what remains is the list expected
    // after his removal.
    EXPECT_EQ(std::erase(followers, other.player), 1u);
    server->use([&](World& world) { world.removePlayer(other.player); });
    EXPECT_EQ(listOf(game, "follower"), followers);
}

TEST_F(SocialActionsTest, AVisitorCannotKeepATreeFromItsOwnerByAskingAgainAndAgain)
{
    change([](Player owner) {
        owner.farm().objects().put(900, {.id = 900, .kind = 500021, .age = 3, .asksForHelp = true});
    });
    const auto lock = [this](Game& asking) {
        const std::string data =
            R"({"object_list": [{"client_action_id": 900, "user_id": )" + std::to_string(game.player) + "}]}";
        return codes(send(asking, batch({asking.action("object_tree_lock", data)}))["result"][0]["data"]);
    };
    // The visitor locks at 0 and again at 20. The owner is refused at 20 but admitted at 40,
    // though the second lock is just 20 old: asking again does not buy the visitor a fresh term.
    // The unary plus makes the constant a plain int like the 0 beside it, as a braced list needs
    // one type.
    for (const int ownersAnswer : {+kNotNow, 0}) {
        EXPECT_EQ(lock(other), Codes{0});
        server->use([](World& world) { world.advanceClock(20); });
        EXPECT_EQ(lock(game), Codes{ownersAnswer});
    }
}

TEST_F(SocialActionsTest, LikesCountOnceADayAndVisitsMakeTheRecord)
{
    // Looking at the home is itself a visit, so each call of this lambda raises the visitor counts
    // checked at the end.
    const auto visit = [&] { return about(game, "user_home_get", other.player)["user_home_list"][0]; };
    EXPECT_EQ(visit()["user_info"]["is_like"], false);
    about(game, "user_like", other.player);
    about(game, "user_like", other.player);
    EXPECT_EQ(codes(about(game, "user_like", game.player)), Codes{kForbidden});
    const Json::Value home = visit();
    EXPECT_EQ(home["user_info"]["is_like"], true);
    EXPECT_EQ(home["user_profile"]["like_count"], 1);
    EXPECT_EQ(home["user_friend_code"], "TM" + std::to_string(other.player)) << "the owner's";

    server->advanceClock(86400);
    game = logIn("mina.secret.1");
    EXPECT_EQ(visit()["user_info"]["is_like"], false);
    about(game, "user_like", other.player);
    const Json::Value profile =
        about(game, "user_home_get", other.player)["user_home_list"][0]["user_profile"];
    // Two likes on the first day counted as one, and the next day adds one more.
    EXPECT_EQ(profile["like_count"], 2);
    // Two visits fell on each of the two days, so the best day has 2 while the sum over both is 4.
    EXPECT_EQ(profile["visitor_count_high"], 2);
    const std::string whose = R"({"user_id": )" + std::to_string(other.player) + "}";
    EXPECT_EQ(act("user_profile_history_get", whose)["result_list"][0]["cumulation_visitor_count"], 4);
}

TEST_F(SocialActionsTest, ANeighbourDropsInAfterAWhileUnlessHeIsBlocked)
{
    change([](Player player) { player["status"]["level"] = 5; });
    about(game, "block_add", 201);
    about(game, "block_add", 203);
    // The first round finds nobody; after the first quarter of an hour 202 is there and stays the
    // sole follower for the other three rounds, as 201 and 203 are blocked.
    for (int round = 0; round < 4; ++round) {
        EXPECT_EQ(listOf(game, "follower"), round == 0 ? Ids{} : Ids{202});
        server->advanceClock(15 * 60);
    }
    EXPECT_EQ(listOf(game, "visitor"), Ids{202});
    // Blocking also clears a visit that has already been recorded.
    about(game, "block_add", 202);
    EXPECT_EQ(listOf(game, "visitor"), Ids{});
}

} // namespace
