// Runs the work on the grown farm of a phone of its own, on the test clock.
#pragma once

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "host/Phone.h"
#include "tests/Folders.h"

#include <filesystem>

#include <unistd.h>

template <class Work>
void onGrownFarm(const Work& work)
{
    // The last argument, 0, keeps a driver that the environment already names.
    setenv("ALSOFT_DRIVERS", "null", 0);
    engine::Log::setEcho(false);
    engine::Clock::hold(1'700'000'000'000'000);
    engine::Files::setPackagePath(packageFolder());
    host::Options options;
    options.frame = {1136, 640};
    options.language = "en";
    options.permission = "granted";
    // The process id keeps runs at the same time out of each other's data.
    options.dataFolder = std::filesystem::temp_directory_path() / ("grown-" + std::to_string(getpid()));
    {
        // This block destroys the phone before the clock is released and the data folder deleted
        // below.
        host::Phone phone(options, {.packs = "none"});
        phone.setFirstFarm("grown");
        phone.enterFarm();
        host::Phone::settle();
        work(phone);
    }
    engine::Clock::runFreely();
    std::filesystem::remove_all(options.dataFolder);
}
