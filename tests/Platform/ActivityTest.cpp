// The windows that the phone shows while a player signs in.
#include "host/Activity.h"
#include "Base/STR.h"
#include "Platform/Koravel3rdPartyCaller.h"
#include "engine/Device.h"
#include "host/PlayScript.h"
#include "koravel/StandIn.h"
#include "tests/EngineTest.h"
#include "tests/PackagedContent.h"
#include "tests/TestFolder.h"

namespace {

using namespace velmorax::koravel;

// Members are destroyed in reverse order, so the activity goes before the content and the folder
// that it uses.
class ActivityTest : public EngineTest
{
protected:
    ActivityTest() { Files::setWritablePath(folder.path); }
    void TearDown() override
    {
        StandIn::instance().restart();
        EngineTest::TearDown();
    }
    void play(const std::string& commands)
    {
        host::PlayScript script(folder.path);
        EXPECT_TRUE(script.play(commands)) << script.fault();
    }

    TestFolder folder;
    PackagedContent content;
    host::Activity activity{host::Options()};
    Koravel3rdPartyCaller* phone = Koravel3rdPartyCaller::getInstance();
};

TEST_F(ActivityTest, AsksForTheAccountOnceUntilThePlayerLeaves)
{
    phone->GoogleLogin();
    play("tap Cancel\n wait 0.1\n expect-not \"Sign in\"");
    EXPECT_EQ(linesWith("LoginError called."), 0) << "he knows that he did not sign in";
    EXPECT_FALSE(phone->is3rdPartyAccessToken());
    EXPECT_FALSE(phone->Login3rdParty());

    phone->GoogleLogin();
    play("wait 0.1\n tap \"Sign in\"\n wait 0.1");
    EXPECT_TRUE(phone->is3rdPartyAccessToken());
    EXPECT_TRUE(phone->Login3rdParty());
    play("wait 0.1\n expect-not \"Sign in\"");
    // One call comes from signing in by hand and one from Login3rdParty(), which needs no window
    // the second time. The cancelled attempt adds none.
    EXPECT_EQ(linesWith("GoogleLogin loggedIn called."), 2);

    phone->Koravel3rdPartyLogout();
    play("wait 0.1");
    EXPECT_EQ(linesWith("LogoutSuccess logout."), 1);
    EXPECT_FALSE(phone->is3rdPartyAccessToken());
}

TEST_F(ActivityTest, APageStaysWhateverTheGameDoesBeneath)
{
    EXPECT_TRUE(phone->showLanNotice({QBNoticeServiceType::News, "Harvest", "The cherries are ripe!", ""}));
    play("expect Harvest");
    // The page belongs to the phone and not to the scene, so a change of scene must leave it open.
    Scene::show(make<Scene>());
    play("wait 0.1\n expect Harvest\n tap Close\n wait 0.1\n expect-not Harvest");
    EXPECT_EQ(linesWith("ShowLanNotice called."), 1);
}

TEST_F(ActivityTest, APageThatCannotBeShownIsNotAgreedTo)
{
    // With the empty test folder as the only search path, the page cannot be found.
    Files::setSearchPaths({folder.path});
    // Starts as true, so that false at the end proves that the answer came.
    bool agreed = true;
    getService<TermViewService>()->checkUserAgreement([&](bool answer) { agreed = answer; });
    play("wait 0.1");
    StandIn::instance().finish();
    EXPECT_FALSE(agreed);
}

} // namespace
