// A folder for the files of one test, and the only one that is searched meanwhile.
#pragma once

#include "engine/Files.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include <unistd.h>

class TestFolder
{
public:
    TestFolder()
    {
        std::filesystem::create_directories(path);
        engine::Files::setSearchPaths({path});
    }
    ~TestFolder()
    {
        engine::Files::setSearchPaths({""});
        std::filesystem::remove_all(path);
    }
    TestFolder(const TestFolder&) = delete;

    void put(const std::string& name, std::string_view content) const
    {
        std::filesystem::create_directories(std::filesystem::path(path + name).parent_path());
        std::ofstream(path + name, std::ios::binary) << content;
    }

    const std::string path = shared(); ///< ends with "/"

private:
    /// Processes that the test starts use the same one.
    static std::string shared()
    {
        setenv("TEST_FOLDER", (testing::TempDir() + "test-" + std::to_string(getpid()) + "/").c_str(), 0);
        return getenv("TEST_FOLDER");
    }
};
