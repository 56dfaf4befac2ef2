// A phone and a game server with content of the test's own.
#pragma once

#include "Base/STR.h"
#include "Net/BackgroundTask.h"
#include "engine/Files.h"
#include "server/GameServer.h"
#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>
#include <thread>

class DownloadTest : public EngineTest
{
protected:
    DownloadTest()
    {
        Files::setWritablePath(phone);
        STR::g_locale = "en";
        EnvMgr* session = EnvMgr::instance();
        session->serverDomain = server.address();
        session->authorities = server.authorityFile();
        session->countryCode = "KR";
    }

    /// Calls a step until it answers true, and gives up after a while. The game must never wait in it.
    bool reaches(const std::function<bool()>& step, double seconds = 20)
    {
        using Clock = std::chrono::steady_clock;
        for (const auto start = Clock::now();
             Clock::now() - start < std::chrono::duration<double>(seconds);) {
            const auto begin = Clock::now();
            const bool isThere = step();
            longestStep = std::max(longestStep, std::chrono::duration<double>(Clock::now() - begin).count());
            if (isThere)
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return false;
    }

    TestFolder folder;
    const std::string phone = folder.path + "phone/";
    server::GameServer server{folder.path + "server", 0, {folder.path + "data/", folder.path + "packs/"}};
    double longestStep = 0;
};
