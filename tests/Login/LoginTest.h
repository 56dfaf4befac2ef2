// A phone with the game, and a game server beside it. Tests play the game as a player does.
#pragma once

#include "Comm/Comm.h"
#include "Comm/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Shell/GameApp.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "host/Activity.h"
#include "host/MainLoop.h"
#include "host/PlayScript.h"
#include "koravel/StandIn.h"
#include "server/GameServer.h"
#include "tests/EngineTest.h"
#include "tests/Folders.h"
#include "tests/TestFolder.h"

#include <optional>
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
        server.emplace(folder.path + "server");
    }
    void TearDown() override
    {
        Comm::instance()->cleanQ();
        EngineTest::TearDown();
        activity.reset();
        velmorax::koravel::StandIn::instance().restart();
        Files::setPackagePath("");
    }

    /// The player touches the icon, and skips the film.
    void launch(const std::string& platform = "")
    {
        Engine::reset();
        host::Options options;
        options.permission = "granted";
        options.server = server->address();
        options.platform = platform;
        EnvMgr::instance()->authorities = server->authorityFile();
        activity.emplace(options);
        EXPECT_TRUE(GameApp::instance()->onLaunch());
        play("wait 1.5\n tap 50 50\n wait 1.5");
    }

    void play(const std::string& commands)
    {
        host::PlayScript script(folder.path);
        EXPECT_TRUE(script.play(commands)) << script.fault() << story();
    }
    /// What the game has logged, for when it does not do what it should.
    static std::string story()
    {
        std::string text;
        for (const std::string& line : Log::lines())
            text += "\n    " + line;
        return text;
    }

    /// From the start screen into the game.
    void enterAsGuest()
    {
        play("until \"Play as a guest\" 5\n tap \"Play as a guest\"\n tap Yes\n until \"I agree\" 5\n tap "
             "\"I agree\"");
    }

    TestFolder folder;
    std::optional<server::GameServer> server;
    std::optional<host::Activity> activity;
};
