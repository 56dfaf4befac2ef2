// A fresh phone for each test: the platform answers from its own thread, the game and the activity around the
// manager note what they are told.
#pragma once

#include "Platform/AppActivity.h"
#include "Platform/KoravelManager.h"
#include "Shell/GameApp.h"
#include "engine/MainThread.h"
#include "host/Analytics.h"
#include "host/PlayScript.h"
#include "host/jni/JavaMachine.h"
#include "koravel/StandIn.h"
#include "tests/EngineTest.h"
#include "tests/PackagedContent.h"
#include "tests/TestFolder.h"

#include <string>
#include <thread>

using velmorax::koravel::StandIn;

// The fixture plays the game itself: its GameApp overrides write a word into the story instead of
// acting, and tests compare the story after each step. It also plays the activity, whose login
// methods are registered as a Java class.
class PlatformTest : public EngineTest, public GameApp
{
protected:
    // The folder and the Java class must be in place before startPhone, whose koravelInitialize
    // may read saved data and call the activity.
    PlatformTest()
    {
        Files::setWritablePath(folder.path);
        auto methods = host::analytics();
        const std::vector<host::JavaMachine::Method> logins = {
            {"requestGoogleLogin", [this] { signInAtProvider("GOOGLE"); }},
            {"requestFaceBookLogin", [this] { signInAtProvider("FACEBOOK"); }},
            {"request3rdPartyLogin", [this] { return repeatProviderLogin(); }},
            {"requestIsAccessToken", [this] { return !provider.empty(); }},
            {"request3rdPartyLogout", [this] { leaveProvider(); }},
            {"setKoravelUserKey", [](const std::string&) {}}};
        methods.insert(methods.end(), logins.begin(), logins.end());
        java.addClass("com/velmorax/PTOVIANE/AppActivity", methods);
        AppActivity::connect(java.machine());
        startPhone();
    }
    void TearDown() override
    {
        StandIn::instance().restart();
        EngineTest::TearDown();
        forgetSingletons();
        AppActivity::connect(nullptr);
    }

    void forgetSingletons()
    {
        resetSingletons();
        // The pointer has to be fetched again after each reset; the old one may no longer lead to
        // the current manager.
        platform = KoravelManager::instance();
    }

    /// Only what was saved is left of the last run.
    void startPhone()
    {
        // The folder and the provider field are left alone, so saved data and the provider's login
        // carry over. The story is emptied last to keep events of the start out of the first step.
        StandIn::instance().restart();
        StandIn::instance().setServers("https://farm.test", "https://cdn.test");
        forgetSingletons();
        STR::g_locale = "en";
        STR::setLocalLangInfo();
        platform->koravelInitialize();
        settle();
        story.clear();
    }

    /// Long enough for everything that follows from the last step.
    void settle()
    {
        // An answer handled in a frame may start another request, so finishing the platform's work
        // and running a frame take turns. A chain that needs more than 30 rounds would be cut
        // short.
        for (int i = 0; i < 30; ++i) {
            StandIn::instance().finish();
            Engine::frame();
        }
    }
    std::string after(const std::function<void()>& step)
    {
        story.clear();
        step();
        settle();
        return story;
    }

    /// Answers the message on the screen.
    std::string press(const char* text)
    {
        return after([&] {
            host::PlayScript script(folder.path);
            // Fails with the script's fault unless the text for this key is on the screen, so a
            // test also proves which message was shown.
            EXPECT_TRUE(script.play("expect \"" + STR::get(text) + "\"\n tap OK")) << script.fault();
        });
    }

    // --- The game ------------------------------------------------------------------------------------------
    void login() override { note("login"); }
    void relogin() override { note("relogin"); }
    void showSplash(bool) override { note("splash"); }
    void loggedIn(const std::string& serverUrl, const std::string& cdnUrl, const std::string& userKey,
                  const std::string&, const std::string&, const std::string&, const std::string&) override
    {
        EXPECT_EQ(serverUrl + " " + cdnUrl, "https://farm.test https://cdn.test");
        EXPECT_EQ(userKey, platform->getUserKey());
        note("logged in");
    }
    void note(const std::string& event)
    {
        // The platform answers from its own thread; an answer that was not handed over to the main
        // thread is caught here.
        EXPECT_EQ(std::this_thread::get_id(), m_mainThread) << event;
        // Events are joined in order, so two of them read "terms, terms".
        story += (story.empty() ? "" : ", ") + event;
    }

    // --- The activity, whose answers the game passes on ----------------------------------------------------
    void signInAtProvider(const std::string& name)
    {
        // Answers are posted rather than given at once, so the manager gets them in a later frame,
        // after its request has returned.
        if (refusesProvider)
            return MainThread::post([this] { platform->loginFailed(-1, "cancelled"); });
        provider = name;
        repeatProviderLogin();
    }
    bool repeatProviderLogin()
    {
        if (!provider.empty())
            MainThread::post([this] { platform->receiveGnericAuth(provider, "token of " + provider); });
        // False tells the manager that there is no provider whose login could be repeated.
        return !provider.empty();
    }
    void leaveProvider()
    {
        // Cleared before the log-out is posted, so requestIsAccessToken already answers false when
        // koravelLogout runs.
        provider.clear();
        MainThread::post([this] { platform->koravelLogout(); });
    }

    TestFolder folder;
    PackagedContent content;
    host::JavaMachine java;
    KoravelManager* platform = KoravelManager::instance();
    std::string provider;
    bool refusesProvider = false;
    std::string story;

private:
    // Set before the constructor's body runs, so events noted during startPhone can already be
    // compared with it.
    const std::thread::id m_mainThread = std::this_thread::get_id();
};
