// Who may do what at the game server, and how often.
#include "server/Session.h"
#include "server/House.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr Time kWeek = 7 * 24 * 60 * 60;

class SessionTest : public ActionTest
{
protected:
    // The code for the batch as a whole: 0 if the session was accepted, 401 if not.
    int ping(Game& pinging) { return send(pinging, batch({pinging.action("ping")}))["error_code"].asInt(); }
    std::string account(const char* action)
    {
        // A reply without a status gives an empty text, which the tests use as the sign of a
        // refusal.
        return ask(game, action, R"({"mid": "mina"})")["status"].asString();
    }
    bool isGone(const Game& former)
    {
        // Searches the store itself, since asking for the player through an action would need a
        // session.
        return server->use([&](World& world) { return world.store().search().keys(former.player); }).empty();
    }
};

TEST_F(SessionTest, PlayersActOnlyForThemselves)
{
    Game finn = logIn("finn.other.1");
    EXPECT_NE(finn.player, game.player);
    EXPECT_EQ(ping(finn), 0);

    // Knows the right id but has no cookies. The steps below add one thing at a time: another
    // player's cookies, then the wanted id among them, then the ticket as it lies in the store.
    Game stranger{.cookies = {}, .player = game.player};
    EXPECT_EQ(ping(stranger), 401);
    stranger.cookies = finn.cookies;
    EXPECT_EQ(ping(stranger), 401);
    stranger.cookies["moor_player"] = std::to_string(game.player);
    EXPECT_EQ(ping(stranger), 401);
    stranger.cookies["moor_ticket"] = player()["session"]["ticket"].asString();
    EXPECT_EQ(ping(stranger), 401) << "what is stored opens nothing";
    // None of the four attempts may have been carried out under her name.
    EXPECT_FALSE(player().isMember("pings"));
    EXPECT_FALSE(ask(game, "user_account_check", R"({"mid": "finn"})").isMember("status"));
}

TEST_F(SessionTest, ANewLoginEndsTheOldSessionAndCountsAnew)
{
    ping(game);
    // Same player on a second device. Its actions are numbered from the beginning again, and the
    // server must not take them for repeats of the old ones.
    Game newPhone = logIn("mina.secret.2");
    EXPECT_EQ(newPhone.player, game.player);
    EXPECT_EQ(ping(newPhone), 0);
    EXPECT_EQ(ping(game), 401);
    // One ping from each device before the old session ended; the refused third is not counted.
    EXPECT_EQ(player()["pings"], 2);
}

TEST_F(SessionTest, KnowingAPlayersKeyOpensNothing)
{
    // A token has a key, a secret and a last part. Each of these has a wrong secret or lacks a
    // part, and player 0 means that nobody was logged in.
    for (const char* token : {"mina.guessed.1", "mina..1", "mina.secret", "mina", ".secret.1", ""}) {
        Game thief = logIn(token);
        EXPECT_EQ(thief.player, 0) << token;
        EXPECT_FALSE(ask(thief, "user_account_check", R"({"mid": "mina"})").isMember("status")) << token;
    }
    EXPECT_EQ(codes(act("verify_auth", R"({"koravel_token": "mina.guessed.1"})")), Codes{400001});
    // The last part may change freely, as long as key and secret belong together.
    EXPECT_EQ(codes(act("verify_auth", R"({"koravel_token": "mina.secret.7"})")), Codes{0});
}

TEST_F(SessionTest, ALostReplyIsGivenAgainAlsoAfterARestart)
{
    // Kept as text, so that the very same batch with the same action numbers can be sent again.
    const std::string first = batch({game.action("ping"), game.action("ping")});
    const Json::Value lost = send(game, first);
    start();
    EXPECT_EQ(send(game, first), lost);
    EXPECT_EQ(send(game, first), lost);
    // Sent three times, carried out once: two pings and not six.
    EXPECT_EQ(player()["pings"], 2);

    ping(game);
    // The next batch shows that the earlier reply has arrived, so only the newest result is kept.
    // The old batch is then refused and not run again.
    EXPECT_EQ(player()["results"].size(), 1u) << "results pile up";
    EXPECT_EQ(send(game, first)["result"][1]["error_code"], 150001);
    EXPECT_EQ(player()["pings"], 3);
}

TEST_F(SessionTest, WhoHasWithdrawnStaysOutUntilHeThinksAgain)
{
    const std::string withdrawal = batch({game.action("user_delete_account", R"({"mid": "mina"})")});
    const Json::Value confirmed = send(game, withdrawal);
    // Even the withdrawal can be repeated to get its lost reply, although the session is closed to
    // everything else.
    EXPECT_EQ(send(game, withdrawal), confirmed);
    EXPECT_EQ(ping(game), 401);
    EXPECT_EQ(logIn("mina.secret.2").player, 0);

    EXPECT_EQ(account("user_account_check"), "PENDING");
    EXPECT_EQ(account("user_restore_account"), "REACTIVATED");
    EXPECT_EQ(logIn("mina.secret.3").player, game.player);
}

TEST_F(SessionTest, AfterAWeekNothingIsLeftOfHim)
{
    act("user_delete_account", R"({"mid": "mina"})");
    // The week for thinking again and the time a message may be under way both have to pass before
    // the data goes.
    server->advanceClock(kWeek + kTimeInTransit);
    EXPECT_TRUE(isGone(game));
    EXPECT_EQ(account("user_restore_account"), "");
    EXPECT_EQ(account("user_account_check"), "DELETED");
    // The notice of deletion is given once; reading it clears it.
    EXPECT_EQ(account("user_account_check"), "NONE") << "she has read it";
    EXPECT_EQ(logIn("mina.other.2").player, 0) << "the key stays hers";
    // A new player with a higher id, so nothing that still names the old id can lead to the new
    // one.
    EXPECT_GT(logIn("mina.secret.2").player, game.player);
}

TEST_F(SessionTest, AGuestGoesAtOnceAndWhoHasLongBeenGoneAtTheNextStart)
{
    change([](Player guest) { guest["account"]["is_guest"] = true; });
    act("user_delete_account", R"({"mid": "mina"})");
    // No week for a guest: only the time in transit has to pass.
    server->advanceClock(kTimeInTransit);
    EXPECT_TRUE(isGone(game));

    const Game finn = logIn("finn.secret.1");
    // Sets the mark by hand, without the action. Nothing then clears him away while the server
    // runs, which leaves it to the next start.
    server->use([&](World& world) { world.player(finn.player)["deleted_at"] = world.now(); });
    EXPECT_FALSE(isGone(finn));
    start();
    EXPECT_TRUE(isGone(finn));
}

TEST_F(SessionTest, WhoHasWithdrawnIsOfferedToNobodyButStaysWithHisFriends)
{
    Game finn = logIn("finn.secret.1"), kofi = logIn("kofi.secret.1");
    change([](Player player) {
        // She has to be far along and have a house, or she would not be recommended to others in
        // the first place.
        player.become("grown");
        moveIn(player);
    });
    const std::string code = R"({"friend_code": "tm)" + std::to_string(game.player) + "\"}";
    const auto answerTo = [&](Game& asking, const char* name) {
        return send(asking, batch({asking.action(name, code)}))["result"][0]["data"]["result_list"][0];
    };
    const auto isOffered = [&] {
        const std::string houses = json::compact(answerTo(kofi, "house_recommend_user_get"));
        const bool isFound =
            answerTo(kofi, "following_friend_code_check")["frend_txt"] == "FIND_FRIEND_RESULT_TEXT";
        // Two ways of finding her must agree: the recommended houses and the check of her friend
        // code.
        EXPECT_EQ(houses.find("\"mina\"") != std::string::npos, isFound) << houses;
        return isFound;
    };
    const auto isFriend = [&] {
        return json::compact(answerTo(finn, "following_get")).find("\"mina\"") != std::string::npos;
    };
    EXPECT_EQ(answerTo(finn, "following_friend_code_add")["result"], true);
    EXPECT_TRUE(isOffered() && isFriend());
    act("user_delete_account", R"({"mid": "mina"})");
    // Withdrawn, she vanishes from what strangers are offered, but a friend who follows her
    // already keeps her in his list. Restoring brings back the first without touching the second.
    EXPECT_TRUE(!isOffered() && isFriend());
    account("user_restore_account");
    EXPECT_TRUE(isOffered() && isFriend());
}

TEST_F(SessionTest, StaleMasterDataEndsTheSession)
{
    const int version = server->use([](World& world) { return world.data().version("base"); });
    // The current version and 0 both pass; only a differing number is turned away with 1602.
    for (const auto& [named, code] : {std::pair{version, 0}, {0, 0}, {version + 1, 1602}}) {
        Json::Value body = parsed(batch({game.action("ping")}));
        body["baseinfo_version"] = named;
        EXPECT_EQ(send(game, json::compact(body))["error_code"], code) << named;
    }
    // The third batch was refused before its ping ran.
    EXPECT_EQ(player()["pings"], 2);
}

} // namespace
