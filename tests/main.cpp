#include "engine/Files.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

/// A sanitiser asks for it: undefined behaviour fails the test that meets it.
extern "C" const char* __ubsan_default_options()
{
    return "halt_on_error=1:print_stacktrace=1";
}

/// Libraries with threads of their own, which the sanitiser cannot follow: they are built without it.
extern "C" const char* __tsan_default_suppressions()
{
    return "race:swrast_dri.so\n"
           "called_from_lib:libcpp-httplib.so\n"
           "called_from_lib:libopenal.so";
}

int main(int argc, char** argv)
{
    setenv("ALSOFT_DRIVERS", "null", 0); // tests are silent, also where there is a sound card
    setenv("TZ", "UTC", 1);
    testing::InitGoogleTest(&argc, argv);
    const std::string home = testing::TempDir() + "home-" + std::to_string(getpid());
    engine::Files::setWritablePath(home); // for tests that name no folder of their own
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(home);
    return result;
}
