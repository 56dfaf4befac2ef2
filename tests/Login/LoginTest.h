// A phone with the game, and a game server beside it. Tests play as a player does.
#pragma once

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/KoravelManager.h"
#include "Shell/GameApp.h"
#include "Shell/Start.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "host/Activity.h"
#include "host/MainLoop.h"
#include "host/PlayScript.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"
#include "koravel/StandIn.h"
#include "server/GameServer.h"
#include "tests/EngineTest.h"
#include "tests/Folders.h"
#include "tests/TestFolder.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>

class LoginTest : public EngineTest
{
protected:
    LoginTest()
    {
        scene = nullptr;
        Files::setWritablePath(folder.path + "phone");
        Files::setPackagePath(packageFolder());
        Device::setLanguage("en");
        folder.put("phone/ddr/intro_video/intro.mp4", "none, for it takes long");
        startServer();
    }
    void TearDown() override
    {
        endGame();
        stopServer();
        EngineTest::TearDown();
        Files::setPackagePath("");
    }

    /// With the farms of the last one, if there was one, and where the game looks for it.
    void startServer(const server::Samples& samples = {.packs = "none"})
    {
        stopServer();
        server.emplace(folder.path + "server", port, samples);
        server->use([](server::World& world) { world.seed(host::playing::seed()); });
        host::playing::setServer(&*server);
        server->setFirstFarm("settled");
        port = std::stoi(server->address().substr(server->address().rfind(':') + 1));
    }

    void stopServer()
    {
        host::playing::setServer(nullptr);
        server.reset();
    }

    void endGame()
    {
        Comm::instance()->cleanQ();
        Engine::reset();
        activity.reset();
        StandIn::instance().restart();
        resetSingletons();
    }

    /// The player touches the icon. What he did last time is remembered.
    void launch(const std::string& platform = "")
    {
        endGame();
        host::Options options;
        options.server = server->address();
        options.platform = platform;
        EnvMgr::instance()->authorities = server->authorityFile();
        activity.emplace(options);
        EXPECT_TRUE(GameApp::instance()->onLaunch());
        StandIn::instance().finish();
        host::playing::wait(3); // splash and title
    }

    void play(const std::string& commands)
    {
        host::PlayScript script(folder.path);
        EXPECT_TRUE(script.play(commands)) << script.fault() << story();
    }
    static void until(const std::string& what, const std::function<bool()>& isSo)
    {
        if (!host::playing::until(isSo, kPatience))
            throw std::runtime_error("Waited in vain: " + what + story() + "\n" + host::describeScreen());
    }
    /// A copy, here and below: a login replaces the texts of STR meanwhile.
    static void untilShown(std::string nameOrText)
    {
        until(nameOrText, [&] { return host::findVisible(nameOrText).has_value(); });
    }
    /// Once it is there and stands still.
    void tap(std::string nameOrText)
    {
        untilShown(nameOrText);
        play("wait 0.5\n tap \"" + nameOrText + "\"");
    }
    /// What the game has logged, for when it does not do what it should.
    static std::string story()
    {
        std::string text;
        for (const std::string& line : Log::lines())
            text += "\n    " + line;
        return text;
    }

    // --- Steps that many tests take ------------------------------------------------------------------------

    /// Once he has agreed to the terms, he is not asked again.
    void comeBackAsGuest()
    {
        tap("Play as a guest");
        tap("Yes");
    }
    void enterAsGuest()
    {
        comeBackAsGuest();
        tap("I agree");
    }
    /// Ends when the farm asks for nothing more, so that the next trouble meets what the test sends.
    void playAsGuest()
    {
        launch();
        enterAsGuest();
        expectFarm();
        play("settle\n wait 3\n settle");
    }
    /// The last thing to come from the server is the money of new players.
    static void expectFarm() { untilShown("12,500"); }

    /// The session is over: the start screen tells why.
    static void expectEnd(const std::string& key)
    {
        ASSERT_FALSE(STR::get(key).empty()) << key;
        untilShown(STR::get(key));
        EXPECT_TRUE(Scene::running()->firstChild<Start>()) << key;
        EXPECT_FALSE(Stage::g_stage) << key;
    }

    Json::Value player() { return server->player(EnvMgr::instance()->userId); }

    using StandIn = velmorax::koravel::StandIn;

    static constexpr double kPatience = 30;

    TestFolder folder;
    int port = 0;
    std::optional<server::GameServer> server;
    std::optional<host::Activity> activity;
};
