// A stage with the game's own UI files, and a finger that finds things by their names.
#pragma once

#include "Toolkit/readUI.h"
#include "tests/FindNodes.h"
#include "tests/PackagedContent.h"
#include "tests/Toolkit/TestStage.h"

#include <filesystem>
#include <fstream>

#include <unistd.h>

class WidgetTest : public StageTest
{
protected:
    ~WidgetTest() override { std::filesystem::remove_all(m_folder); }

    /// A UI file of the test's own, beside those of the game.
    std::string fileWith(const std::string& json)
    {
        std::filesystem::create_directories(m_folder);
        const std::string file = m_folder + std::to_string(++m_files) + ".json";
        std::ofstream(file) << json;
        Files::forgetLookups();
        UIFile::forgetAll();
        return file;
    }

    Node* find(const std::string& name) const { return findTopmost(stage, name); }
    bool isShown(const std::string& name) const { return ::isShown(stage, name); }
    std::string textOf(const std::string& name) const { return ::textOf(stage, name); }
    void tapOn(const std::string& name) { ::tapOn(stage, name); }

private:
    PackagedContent m_content;
    const std::string m_folder = testing::TempDir() + "widgets-" + std::to_string(getpid()) + "/";
    int m_files = 0;
};
