/*
 * Unpacks archives written for the purpose into a temporary folder and judges ZipExtract by what
 * is then on the disk. The fixture writes an archive to ddr/spring.zip and extracts it at once;
 * the contents land beside it, and a mark named like the archive without its ending tells of
 * success. Within a test the folder and the extractor are shared by all steps, so files, links and
 * marks from one step are still there for the next.
 */
#include "Data/ZipExtract.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "server/Downloads.h"
#include "tests/TestFolder.h"

namespace {

namespace fs = std::filesystem;
using Contents = std::map<std::string, std::string>;

class ZipExtractTest : public testing::Test
{
protected:
    ZipExtractTest()
    {
        engine::Log::setEcho(false);
        fs::create_directories(folder.path + "ddr");
    }

    // Each call writes over the same archive, so the mark to look for stays the same.
    bool extracts(const Contents& contents, std::int64_t mostBytes = ZipExtract::kMostBytes)
    {
        server::writeArchive(archive, contents);
        return extract.doExtract(archive, {}, mostBytes);
    }
    std::string read(const std::string& name) const { return engine::Files::read(folder.path + name); }

    // Must be declared before archive and mark, which take their paths from it as the members are
    // initialised in order.
    TestFolder folder;
    const std::string archive = folder.path + "ddr/spring.zip";
    const std::string mark = folder.path + "ddr/spring";
    ZipExtract extract;
};

TEST_F(ZipExtractTest, PutsAllInPlaceAndLeavesAMark)
{
    // The old content is longer on purpose: writing "hen" over it without cutting the file short
    // would leave "henold and longer hen".
    folder.put("ddr/main/hen.png", "an old and longer hen");
    EXPECT_TRUE(extracts(
        {{"main/hen.png", "hen"}, {"sound/deep/moo.mp3", std::string(200'000, 'm')}, {"empty/", ""}}));
    EXPECT_EQ(read("ddr/main/hen.png"), "hen");
    EXPECT_EQ(read("ddr/sound/deep/moo.mp3").size(), 200'000U);
    EXPECT_TRUE(fs::is_directory(folder.path + "ddr/empty"));
    EXPECT_TRUE(fs::is_empty(mark));
    EXPECT_TRUE(extract.doExtract(archive)) << "over what is there";
    // Two files and one folder make three entries. The count starts afresh with the second
    // extraction, or it would be six.
    EXPECT_EQ(extract.getStatus().doneCount, 3);
    EXPECT_EQ(extract.getStatus().entryCount, 3);
}

TEST_F(ZipExtractTest, NothingLeavesTheFolder)
{
    // A folder link and a file link inside ddr both lead to the outside folder, so a plain name
    // can point out of ddr as well.
    fs::create_directories(folder.path + "outside");
    fs::create_directory_symlink(folder.path + "outside", folder.path + "ddr/link");
    fs::create_symlink(folder.path + "outside/evil", folder.path + "ddr/evil.png");
    for (const std::string name : {"../evil", "main/../../evil", "..\\evil", "main\\..\\..\\evil", "C:\\evil",
                                   "c:evil", "\\\\server\\evil", "link/evil", "..", "../"}) {
        EXPECT_FALSE(extracts({{name, "evil"}})) << name;
        EXPECT_FALSE(fs::exists(mark)) << name;
    }
    EXPECT_FALSE(extracts({{folder.path + "outside/evil", "evil"}}));
    // The name is that of the link planted above. The entry has to replace the link, as writing
    // through it would make a file in the outside folder.
    EXPECT_TRUE(extracts({{"evil.png", "a picture in place of the link"}}));
    EXPECT_TRUE(fs::is_empty(folder.path + "outside"));
    EXPECT_FALSE(fs::exists(folder.path + "evil"));
}

TEST_F(ZipExtractTest, WhatIsTooLargeIsNotEvenBegun)
{
    // The contents come to 1,000,005 bytes, five more than the first limit. That "a" is missing
    // afterwards, though it is small and comes first, shows that the sum is checked before
    // anything is written.
    const Contents bomb = {{"a", "small"}, {"b", std::string(1'000'000, 0)}};
    EXPECT_FALSE(extracts(bomb, 1'000'000));
    EXPECT_FALSE(fs::exists(folder.path + "ddr/a"));
    EXPECT_TRUE(extracts(bomb, 1'010'000));
    Contents many;
    for (int i = 0; i < 300; ++i)
        many["file" + std::to_string(i)] = "";
    // The 300 files are empty, so a sum of their contents would be 0. To pass 1,000,000 each must
    // count for more than 3,333 bytes.
    EXPECT_FALSE(extracts(many, 1'000'000)) << "each file takes a block of the disk";
}

TEST_F(ZipExtractTest, ABrokenArchiveLeavesNoMarkButOneFileCanBeDoneWithout)
{
    const Contents contents = {{"main/hen.png", "hen"}, {"tower.png", std::string(5000, 't') + "top"}};
    ASSERT_TRUE(extracts(contents));
    const std::string whole = read("ddr/spring.zip");

    // A folder with something in it now has the name of an entry. That one file cannot be written,
    // yet the extraction succeeds and leaves its mark.
    fs::remove(folder.path + "ddr/main/hen.png");
    folder.put("ddr/main/hen.png/nest", "a folder stands in the way");
    EXPECT_TRUE(extract.doExtract(archive));
    EXPECT_TRUE(fs::exists(mark));
    // Clears the obstacle, so the failures below come from the archive alone.
    fs::remove_all(folder.path + "ddr/main");

    std::string damaged = whole;
    // The name found has seven letters, so the byte changed is the third one after it; the name
    // itself stays whole.
    damaged[damaged.find("hen.png") + 9] ^= 0x55;
    for (const std::string& content :
         {damaged, whole.substr(0, whole.size() / 2), std::string("no archive")}) {
        folder.put("ddr/spring.zip", content);
        EXPECT_FALSE(extract.doExtract(archive));
        // The extraction before this loop left a mark, so a failure has to take away an old mark
        // and not merely write none.
        EXPECT_FALSE(fs::exists(mark));
    }
    EXPECT_FALSE(extract.doExtract(folder.path + "ddr/missing.zip"));
}

} // namespace
