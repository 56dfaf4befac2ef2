/*
 * Follows a player through signing in, refreshing, logging out, refused starts, the terms and the
 * linking of a guest's farm to a provider. A provider login passes through the fixture's activity,
 * which posts a token back to the manager. The story then tells whether the game heard "logged
 * in", "relogin" or nothing. Failures are arranged with refuse() before the step and hold for one
 * call, so a repeated attempt can succeed. startPhone stands for a new run of the game with the
 * saved data.
 */
#include "Base/EnvMgr.h"
#include "Platform/PlumvexCaller.h"
#include "tests/Platform/PlatformTest.h"

namespace {

using Platform = KoravelManager;
namespace errors = velmorax::koravel::errors;

// A hundred days in seconds, 8,640,000.
constexpr std::int64_t kSeason = 100 * 24 * 3600;

class SignInTest : public PlatformTest
{
protected:
    std::string signIn(Platform::KORAVEL_LOGIN_TYPE type)
    {
        return after([&] { platform->showTermview(type); });
    }
};

TEST_F(SignInTest, AGuestComesBackToHisFarm)
{
    EXPECT_EQ(platform->getAccessToken(), "");
    EXPECT_EQ(signIn(Platform::LOGIN_GUEST), "logged in");
    const std::string key = platform->getUserKey(Platform::GUEST_KEY);
    const std::string token = platform->getAccessToken();
    EXPECT_FALSE(key.empty());
    EXPECT_FALSE(token.empty());
    EXPECT_EQ(EnvMgr::instance()->providerId, "GUEST");

    startPhone();
    // The token was saved, so the refresh below leads straight into the game without a new
    // sign-in.
    EXPECT_EQ(platform->getAccessToken(), token);
    EXPECT_EQ(after([&] { platform->koravelAuthRefresh(); }), "logged in");
    EXPECT_EQ(platform->getUserKey(), key);

    Clock::advance(kSeason);
    startPhone();
    // Set after startPhone, which resets the singletons. The device clock and the server offset
    // both move by a season, and the token must survive either.
    EnvMgr::instance()->serverTimeOffset = kSeason;
    EXPECT_FALSE(platform->getAccessToken().empty()) << "he stays signed in, whatever the clocks say";
    EXPECT_EQ(after([&] { platform->koravelAuthRefresh(); }), "logged in");
    EXPECT_FALSE(platform->getAccessToken().empty());

    // Only the platform can end a token. After that the manager hands out none, yet a new guest
    // sign-in finds the same user key.
    StandIn::instance().expireToken();
    startPhone();
    EXPECT_EQ(platform->getAccessToken(), "");
    EXPECT_EQ(signIn(Platform::LOGIN_GUEST), "logged in");
    EXPECT_FALSE(platform->getAccessToken().empty());
    EXPECT_EQ(platform->getUserKey(), key) << "the farm outlives the token";
}

TEST_F(SignInTest, AnotherProviderVouchesForThePlayerEachTime)
{
    EXPECT_EQ(signIn(Platform::LOGIN_GOOGLE), "logged in");
    EXPECT_EQ(platform->getProviderID(), "GOOGLE");
    // The guest key stays empty for a player who came through a provider.
    EXPECT_EQ(platform->getUserKey(Platform::GUEST_KEY), "");
    const std::string key = platform->getUserKey();

    PlumvexCaller::getInstance()->setPlayer(key);
    EXPECT_EQ(after([&] { platform->logOut(); }), "relogin");
    EXPECT_EQ(platform->getUserKey(), "");
    EXPECT_EQ(platform->getAccessToken(), "");

    EXPECT_EQ(signIn(Platform::LOGIN_FACEBOOK), "logged in");
    // Each provider leads to a farm of its own, and going back to the first one finds the first
    // key again.
    EXPECT_NE(platform->getUserKey(), key);
    after([&] { platform->logOut(); });
    EXPECT_EQ(signIn(Platform::LOGIN_GOOGLE), "logged in");
    EXPECT_EQ(platform->getUserKey(), key);

    // Emptying the field posts no koravelLogout, unlike leaveProvider. The activity merely answers
    // that nobody is signed in there, and the manager then withholds its token.
    provider.clear(); // he left the provider outside the game
    EXPECT_EQ(platform->getAccessToken(), "");
}

TEST_F(SignInTest, ARefusedPlayerLearnsOfItAndCanTryAgain)
{
    StandIn::instance().refuse(StandIn::Call::SignIn, -1);
    // A refused guest is sent back to the login at once, and closing the message adds nothing
    // more.
    EXPECT_EQ(signIn(Platform::LOGIN_GUEST), "relogin");
    EXPECT_EQ(press("ZUNO_LOGIN_FAILED"), "");

    StandIn::instance().refuse(StandIn::Call::SignIn, -1);
    EXPECT_EQ(signIn(Platform::LOGIN_GOOGLE), "");
    // Had the provider kept him, the next attempt would start from the login that was just
    // refused.
    EXPECT_EQ(provider, "") << "the provider was left again";
    EXPECT_EQ(press("ZUNO_LOGIN_FAILED"), "");

    // This time the provider itself says no, before the platform is asked; the player sees the
    // same message.
    refusesProvider = true;
    EXPECT_EQ(signIn(Platform::LOGIN_GOOGLE), "");
    EXPECT_EQ(press("ZUNO_LOGIN_FAILED"), "");

    refusesProvider = false;
    EXPECT_EQ(signIn(Platform::LOGIN_GOOGLE), "logged in");
}

TEST_F(SignInTest, WhoIsSaidToBeSignedInAlreadyRepeatsTheLoginOfHisProvider)
{
    StandIn::instance().refuse(StandIn::Call::SignIn, errors::kAlreadySignedIn);
    // With the provider field empty, request3rdPartyLogin returns false, so there is no login to
    // repeat and the game starts over.
    EXPECT_EQ(after([&] { platform->koravelAuth(Platform::AUTH_GENERIC); }), "relogin") << "he has none";

    StandIn::instance().refuse(StandIn::Call::SignIn, errors::kAlreadySignedIn);
    // The first attempt is refused, the activity posts its token again, and the second attempt
    // passes because the refusal held for one call.
    EXPECT_EQ(signIn(Platform::LOGIN_GOOGLE), "logged in");
    EXPECT_EQ(platform->getProviderID(), "GOOGLE");
}

TEST_F(SignInTest, ARefreshThatFailsStartsAnew)
{
    signIn(Platform::LOGIN_GUEST);
    StandIn::instance().refuse(StandIn::Call::Refresh, errors::kNoNetwork);
    EXPECT_EQ(after([&] { platform->koravelAuthRefresh(); }), "");
    EXPECT_EQ(press("NETWORK_UNAVAILABLE"), "relogin");
    // A missing network says nothing about the token, so it is kept; the other refusal below drops
    // it.
    EXPECT_FALSE(platform->getAccessToken().empty());

    StandIn::instance().refuse(StandIn::Call::Refresh, -1);
    // Only the beginning is compared, as more events may follow in the same step.
    EXPECT_TRUE(after([&] { platform->koravelAuthRefresh(); }).starts_with("relogin"));
    EXPECT_EQ(platform->getAccessToken(), "") << "or the refresh would be refused for ever";
}

TEST_F(SignInTest, AFailedStartIsRepeated)
{
    startPhone();
    // startPhone has already started the platform, so it is taken back to a state in which a start
    // can fail.
    StandIn::instance().restart();
    StandIn::instance().refuse(StandIn::Call::Start, errors::kNoNetwork);
    after([&] { platform->koravelInitialize(); });
    EXPECT_EQ(platform->initErrorCode(), errors::kNoNetwork);
    // After a failed start this text stands in place of a token, so a result that is not empty
    // does not prove a sign-in.
    EXPECT_EQ(platform->getAccessToken(), "init_error");
    EXPECT_EQ(platform->getUserKey(), "");

    after([&] { platform->koravelInitialize(); });
    EXPECT_EQ(platform->initErrorCode(), 0);
    EXPECT_EQ(platform->getAccessToken(), "");
}

TEST_F(SignInTest, NobodySignsInBeforeHeAgreesToTheTerms)
{
    std::function<void(bool)> answer;
    // The viewer only stores the callback, which lets the test look at the time before the answer:
    // nobody is signed in until it is given.
    StandIn::instance().setPageViewer([&](StandIn::Page, auto answered) { answer = answered; });
    EXPECT_EQ(signIn(Platform::LOGIN_GUEST), "");
    EXPECT_EQ(after([&] { answer(false); }), "");
    EXPECT_EQ(platform->getUserKey(), "");

    EXPECT_EQ(signIn(Platform::LOGIN_GUEST), "");
    EXPECT_EQ(after([&] { answer(true); }), "logged in");

    StandIn::instance().expireToken();
    startPhone();
    StandIn::instance().setPageViewer([&](StandIn::Page, auto answered) { answer = answered; });
    answer = {};
    EXPECT_EQ(signIn(Platform::LOGIN_GUEST), "logged in");
    EXPECT_FALSE(answer) << "once is enough";
}

TEST_F(SignInTest, LinkingKeepsTheFarmOrAsks)
{
    // Gives the Google login a farm of its own first, so that linking the guest to it later runs
    // into a conflict.
    signIn(Platform::LOGIN_GOOGLE);
    const std::string googleFarm = platform->getUserKey();
    after([&] { platform->logOut(); });

    signIn(Platform::LOGIN_GUEST);
    const std::string guestFarm = platform->getUserKey();
    // From here a provider's login links the current farm instead of opening another. The setting
    // outlasts the conflict with Google and still serves the attempt with Facebook, which has no
    // farm yet and so takes the guest's.
    platform->setMigrationLogin(true);
    EXPECT_EQ(after([&] { signInAtProvider("GOOGLE"); }), "")
        << "a farm was found there, and nobody chose it";
    EXPECT_EQ(platform->getUserKey(), guestFarm);
    EXPECT_EQ(after([&] { signInAtProvider("FACEBOOK"); }), "logged in");
    EXPECT_EQ(platform->getUserKey(), guestFarm);
    EXPECT_NE(guestFarm, googleFarm);
}

} // namespace
