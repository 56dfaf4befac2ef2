// UI files written by the test itself.
#pragma once

#include "engine/Files.h"
#include "engine/UIFile.h"
#include "engine/View.h"
#include "tests/EngineTest.h"

#include <filesystem>
#include <fstream>

#include <unistd.h>

// Lets a test write UI files into a folder named after its process and read them at a design size
// of 500 x 300. Search path and design size are global, so the destructor sets them back.
class UIFileFixture : public EngineTest
{
protected:
    UIFileFixture() : design(View::designSize())
    {
        std::filesystem::create_directories(folder);
        Files::setSearchPaths({folder});
        View::setDesignSize({500, 300}, View::Fit::Stretch);
        put("theme", R"({"colors": {"ink": "#5a3a22"}})");
    }
    ~UIFileFixture() override
    {
        View::setDesignSize(design, View::Fit::Stretch);
        Files::setSearchPaths({""});
        std::filesystem::remove_all(folder);
    }

    void put(const std::string& name, const std::string& json) const
    {
        // The stream is a temporary and closes here, so the file is complete before the two calls
        // below drop what was remembered of its old form.
        std::ofstream(folder + name + ".json") << json;
        Files::forgetLookups();
        UIFile::forgetAll();
    }

    Ref<Node> read(const std::string& json, const ClassTable& classes = {}) const
    {
        put("test", json);
        return UIFile::read("test", classes);
    }

    // Searches depth first below root, not root itself, and returns the first match or null.
    static Node* named(Node* root, const std::string& name)
    {
        for (const Ref<Node>& child : root->children()) {
            if (child->name() == name)
                return child;
            if (Node* found = named(child, name))
                return found;
        }
        return nullptr;
    }

    const Size design;
    const std::string folder = testing::TempDir() + "ui-files-" + std::to_string(getpid()) + "/";
};
