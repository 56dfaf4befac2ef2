// The road from the icon to the sign-in, with the packaged content, as the player's taps lead along it.
#include "Shell/Start.h"
#include "Base/STR.h"
#include "Shell/AppCallback.h"
#include "Shell/GameApp.h"
#include "Shell/IntroLayer.h"
#include "Shell/TitleAniLayer.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/View.h"
#include "host/Activity.h"
#include "host/MainLoop.h"
#include "host/PlayScript.h"
#include "koravel/StandIn.h"
#include "tests/EngineTest.h"
#include "tests/Folders.h"
#include "tests/TestFolder.h"

#include <optional>

namespace {

constexpr const char* kToFilm = "wait 1.2\n"; // the splash

// Launches the game with its packaged content and a fresh writable folder, plays the player's part
// through scripts, and tells the stage reached by the child that the running scene holds. The
// folder lasts for the whole test, across several launches.
class StartTest : public EngineTest
{
protected:
    StartTest()
    {
        // The game shows scenes of its own, so the one from the base fixture is let go.
        scene = nullptr;
        Files::setWritablePath(folder.path);
        Files::setPackagePath(packageFolder());
        Device::setLanguage("en");
    }
    void TearDown() override
    {
        // The base class tears the game down first, and then the Java machine's account must equal
        // an empty one. The activity owns that machine, so it may go only after the check.
        EngineTest::TearDown();
        EXPECT_EQ(activity->java().account(), host::JavaMachine::Account()) << "the game forgot what it held";
        activity.reset();
        Files::setPackagePath("");
    }

    /// As if the player had touched the icon. Whatever ran before has ended.
    void launch(const std::string& permission = "", const std::string& link = "")
    {
        // The engine is reset before emplace() destroys the old activity and builds the new one,
        // which is in place when onLaunch() runs.
        Engine::reset();
        host::Options options;
        // An empty permission makes the game ask its question after the splash; "granted" leads
        // straight on to the film.
        options.permission = permission;
        options.link = link;
        activity.emplace(options);
        EXPECT_TRUE(GameApp::instance()->onLaunch());
        velmorax::koravel::StandIn::instance().finish();
    }
    void play(const std::string& commands)
    {
        host::PlayScript script(folder.path);
        EXPECT_TRUE(script.play(commands)) << script.fault();
    }
    static bool filmRuns() { return Scene::running()->firstChild<IntroLayer>() != nullptr; }
    static bool titleIsShown() { return Scene::running()->firstChild<TitleAniLayer>() != nullptr; }
    static bool asksForSignIn() { return Scene::running()->firstChild<Start>() != nullptr; }

    TestFolder folder;
    std::optional<host::Activity> activity;
};

TEST_F(StartTest, LeadsOverQuestionAndFilmToTheSignIn)
{
    launch();
    play("wait 1.2\n tap Allow\n wait 0.2");
    EXPECT_TRUE(filmRuns());
    // A touch anywhere ends the film and brings the title, where the search for the farm must not
    // have begun yet.
    play("tap 50 50\n wait 0.2\n expect title\n expect-not \"Looking for your farm.\"");
    EXPECT_FALSE(filmRuns());
    play("wait 1.3\n expect \"Play as a guest\"");
    // This gives the skipped film time to end a second time, which would bring the title back over
    // the sign-in.
    play("wait 30");
    EXPECT_FALSE(titleIsShown()) << "the film ended only once";

    // Within the same run the splash leads to the title directly, without the film.
    GameApp::instance()->showSplash(true);
    play("wait 0.1\n expect-not title\n wait 1.1\n expect title");
    EXPECT_FALSE(filmRuns()) << "once is enough";
    play("wait 1.5\n expect \"Play as a guest\"");

    launch();
    play(kToFilm);
    EXPECT_TRUE(filmRuns()) << "the answer is remembered, and a new start shows the film again";
}

TEST_F(StartTest, APlayerWhoRefusesIsAskedAgainOrLeaves)
{
    launch();
    // "Not now" leads to a second question with Yes and No. Yes returns to the first question, and
    // No ends the game.
    play("wait 1.2\n tap \"Not now\"\n wait 0.5\n expect-not OK\n tap Yes\n wait 0.5");
    EXPECT_FALSE(Engine::isEnding());
    play("tap \"Not now\"\n wait 0.5\n tap No\n wait 0.5");
    EXPECT_TRUE(Engine::isEnding());
}

TEST_F(StartTest, APlayerWhoSaidNeverFindsTheWayBackInTheSettings)
{
    launch();
    // After "Never" there is a notice with OK alone, and no way to be asked again in this run.
    play("wait 1.2\n tap Never\n wait 0.5\n expect-not Yes\n expect OK");

    launch();
    // On the next start "Device settings" has taken the place of "Never". Whoever declines gets
    // the notice again, and its OK ends the game.
    play("wait 1.5\n expect-not Never\n expect \"Device settings\"\n tap \"Not now\"\n wait 0.5\n tap OK\n "
         "wait 0.5");
    EXPECT_TRUE(Engine::isEnding());

    launch();
    play("wait 1.5\n tap Allow\n wait 0.2");
    EXPECT_TRUE(filmRuns()) << "he thought better of it";
    launch();
    play(kToFilm);
    EXPECT_TRUE(filmRuns()) << "for good";
}

TEST_F(StartTest, GoesOnWithoutWhatIsBroken)
{
    // A file under ddr/ stands in for the packaged one, and a lone brace is neither a film nor
    // valid JSON. The tap skips the film if there is one, so the same script serves all three
    // cases.
    for (const char* file : {"intro_video/intro.mp4", "intro_movie_temp.json", "title_ani.json"}) {
        folder.put(std::string("ddr/") + file, "{");
        Log::clear();
        launch("granted");
        play("wait 1.5\n tap 50 50\n wait 5");
        EXPECT_TRUE(asksForSignIn()) << file;
        // Each round must break one file only, so the broken one goes before the next.
        std::filesystem::remove_all(folder.path + "ddr");
    }

    // Without a package there is no sign-in to look for, so the logged search for the title's UI
    // file shows how far the start came.
    Files::setPackagePath(folder.path + "nothing");
    Log::clear();
    launch();
    play("wait 5");
    EXPECT_EQ(linesWith("No UI file title_start"), 1) << "it came as far as that";
}

TEST_F(StartTest, TheFilmWaitsForAPlayerWhoIsAway)
{
    launch("granted");
    play(kToFilm);
    host::sendToBackground(*GameApp::instance());
    // One frame of 60 passes in the background; the film must not have used it up.
    Engine::frame(60);
    host::bringToForeground(*GameApp::instance());
    Engine::run(1);
    EXPECT_TRUE(filmRuns());

    Scene::running()->firstChild<IntroLayer>()->firstChild<EndNode>()->setVisible(true);
    Engine::run(0.1);
    EXPECT_FALSE(filmRuns()) << "the mark in its UI file ends it as well";
}

TEST_F(StartTest, ALinkIsKeptForTheFarm)
{
    launch("granted", "tobbinmoor://farm/200");
    // The link has to be stored soon after the launch, before any sign-in.
    play("wait 0.1");
    EXPECT_EQ(Defaults::get("AppLinkUrl"), "tobbinmoor://farm/200");
}

TEST_F(StartTest, FitsTheDesignAreaToTheFrame)
{
    const Size before = View::frameSize();
    launch();
    struct Case
    {
        Size frame, design;
    };
    // Wide frames keep a height of 320 and take their width from the frame's shape: 1920 / 1080 *
    // 320 is 568.9, of which 568 remains. Squarer ones gain height, such as 512 by 384 for 4:3,
    // and the upright frame gets 480 by 320.
    for (const auto& [frame, design] : {Case{{1920, 1080}, {568, 320}},
                                        {{1280, 1024}, {532, 426}},
                                        {{2048, 1536}, {512, 384}},
                                        {{2160, 1080}, {640, 320}},
                                        {{300, 1000}, {480, 320}}}) {
        View::setFrameSize(frame);
        GameApp::fitDesignToFrame();
        EXPECT_EQ(View::designSize(), design) << frame.width << 'x' << frame.height;
    }
    // Later tests must not run in the last shape of the table, so the old frame returns and the
    // design area is fitted to it.
    View::setFrameSize(before);
    GameApp::fitDesignToFrame();
}

} // namespace
