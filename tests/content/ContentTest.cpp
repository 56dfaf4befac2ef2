// The packaged content as the game meets it: every UI file reads and plays without a line in the log.
#include "engine/Files.h"
#include "engine/Player.h"
#include "engine/TileMap.h"
#include "engine/UIFile.h"

#include "tests/EngineTest.h"
#include "tests/Folders.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

constexpr const char* kLowResolution = "resources-iphone";

class ContentTest : public EngineTest
{
protected:
    ContentTest()
    {
        std::vector<std::string> folders;
        for (const auto& entry : fs::recursive_directory_iterator(packageFolder()))
            if (entry.is_directory() && entry.path().filename() != kLowResolution)
                folders.push_back(entry.path());
        Files::setSearchPaths(folders);
    }
    ~ContentTest() override { Files::setSearchPaths({""}); }

    /// Texts and tables lie beside the UI files in the package, but not in the folder of the latter's
    /// sources.
    static std::vector<std::string> uiFiles()
    {
        std::vector<std::string> files;
        for (const auto& entry : fs::directory_iterator(packageFolder() + "/bryni"))
            if (entry.path().extension() == ".json" && !fs::exists(DATA / entry.path().filename()))
                files.push_back(entry.path().stem());
        return files;
    }

private:
    inline static const fs::path DATA = resourcesFolder() + "/bryni";
};

TEST_F(ContentTest, EveryUiFileReadsAndPlaysWithoutComplaint)
{
    const std::vector<std::string> files = uiFiles();
    ASSERT_GT(files.size(), 50u);
    for (const std::string& file : files) {
        const auto root = UIFile::read(file, ClassTable().allowUnknown());
        if (Player* player = root ? Player::of(root) : nullptr) {
            scene->addChild(root);
            for (const SequenceInfo& sequence : player->sequences()) {
                player->run(sequence.name);
                frames(2);
            }
            root->removeFromParent();
        }
        EXPECT_TRUE(root) << file;
        for (const std::string& line : Log::lines())
            ADD_FAILURE() << file << ": " << line;
        Log::clear();
    }
}

TEST_F(ContentTest, TheFarmHasItsLayersAndPoints)
{
    const auto map = TileMap::load("map/map_003.tmx");
    ASSERT_TRUE(map);
    for (const char* layer : {"Tile Layer 1", "Meta", "Meta_beach", "resident"})
        EXPECT_TRUE(map->layer(layer)) << layer;
    EXPECT_FALSE(map->layer("Meta")->isVisible());
    EXPECT_EQ(map->layer("Meta")->tileAt(20, 40), 0) << "the middle of the farm is free";
    EXPECT_NE(map->layer("Meta")->tileAt(0, 119), 0) << "the sea is not";
    EXPECT_TRUE(map->hasObject("Object Layer 1", "order_truck_start"));
}

// An icon is the thing itself, as the map shows it; only the guest book's stickers are characters of a font.
TEST(IconTest, ShowsNoEmoji)
{
    for (const auto& entry : fs::recursive_directory_iterator(resourcesFolder())) {
        const fs::path& file = entry.path();
        if (file.extension() != ".icons" || file.stem() == "stickers")
            continue;
        std::ifstream table(file);
        for (std::string line; std::getline(table, line);) {
            const std::string icon = line.substr(0, line.find('#'));
            EXPECT_TRUE(std::ranges::all_of(icon, [](unsigned char c) { return c < 128; }))
                << file << ": " << line << "\nDraw it in Resources/look/plans, or name a plan that is there.";
        }
    }
}

} // namespace
