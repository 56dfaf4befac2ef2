/*
 * Takes DdrMgr through its three stages, listing, downloading and extracting, against a game
 * server that can be told to spoil its next replies. Each stage is a step that is called again and
 * again until it is done; reaches() does this and notes the longest call, as the game must not
 * stand still meanwhile. A stage fails when no retry is left or a message box appears. The stages
 * have to run in this order, and resetFlag() begins a new session.
 */
#include "Data/DdrMgr.h"

#include "Base/SoundMgr.h"
#include "Toolkit/MsgBox.h"
#include "tests/Data/DownloadTest.h"
#include "tests/FindNodes.h"
#include "tests/Folders.h"

namespace {

namespace fs = std::filesystem;

class DdrMgrTest : public DownloadTest
{
protected:
    DdrMgrTest()
    {
        Files::setPackagePath(packageFolder());
        Files::setSearchPaths({folder.path, "bryni"});
        SoundMgr::g_voice = "en";
        // The one DdrMgr outlives each test, so what the last one left must be reset.
        packs->resetFlag();
    }

    void offer(const std::string& key, const std::string& picture)
    {
        // The picture holds the name of its pack, so reading it back tells which pack wrote it.
        server::writeArchive(server.archives() + "/" + key + ".zip", {{"main/" + picture, key}});
    }
    bool lists()
    {
        // Stops at success or at the last failure, so that a refusal does not have to wait out the
        // time limit; the second canRetry() tells the two apart.
        return reaches([this] { return packs->initialize() || !packs->canRetry(); }) && packs->canRetry();
    }
    bool downloads()
    {
        return reaches([this] { return packs->downloadDdrs() || isBoxShown(); }) && !isBoxShown();
    }
    bool extracts()
    {
        return reaches([this] { return packs->extractDdrs() || isBoxShown(); }) && !isBoxShown();
    }
    bool isBoxShown() const { return scene->firstChild<MsgBox>() != nullptr; }
    std::string read(const std::string& name) const { return Files::read(phone + "ddr/" + name); }

    DdrMgr* const packs = DdrMgr::instance();
};

TEST_F(DdrMgrTest, BringsWhatIsMissing)
{
    offer("autumn", "hen.png");
    offer("winter", "hen.png");
    SoundMgr::g_voice = "ja"; // its list names the same packs
    ASSERT_TRUE(lists());
    // Both names have six letters and the same picture, so one archive's size stands for both.
    const auto size = static_cast<std::int64_t>(fs::file_size(server.archives() + "/autumn.zip"));
    EXPECT_EQ(packs->getTotalDownloadSize(), 2 * size);
    EXPECT_EQ(packs->getUpdateStatus().packCount, 1);

    // The first call only starts the work; the number of packs in the status goes from 1 to 2 with
    // it.
    EXPECT_FALSE(packs->downloadDdrs());
    EXPECT_EQ(packs->getUpdateStatus().phase, DdrMgr::DOWNLOADING);
    EXPECT_EQ(packs->getUpdateStatus().total, size);
    EXPECT_EQ(packs->getUpdateStatus().packCount, 2);
    ASSERT_TRUE(downloads());
    EXPECT_EQ(packs->getTotalDownloadSize(), 0);
    EXPECT_EQ(packs->getUpdateStatus().pack, 2);
    ASSERT_TRUE(extracts());
    EXPECT_EQ(read("main/hen.png"), "winter") << "the later pack wins";
    EXPECT_FALSE(fs::exists(phone + "ddr/autumn.zip"));
    EXPECT_LT(longestStep, 0.5);

    ASSERT_TRUE(lists());
    EXPECT_EQ(packs->getTotalDownloadSize(), 0);
    // This entry marks the pack as installed. Without it winter is fetched too: autumn extracted
    // alone would lay its hen.png over winter's.
    fs::remove(phone + "ddr/autumn");
    ASSERT_TRUE(lists());
    EXPECT_EQ(packs->getTotalDownloadSize(), 2 * size) << "what follows a missing pack comes again";
}

TEST_F(DdrMgrTest, AFailedPackIsFetchedAgain)
{
    // A stalled download is given up after this time. It is a global, so it is put back at the
    // end.
    g_mostStillSeconds = 0.2;
    const server::Trouble troubles[] = {
        {.text = "no archive"}, {.status = 404}, {.halved = true}, {.stalled = true}};
    for (const server::Trouble& trouble : troubles)
        offer("pack" + std::to_string(&trouble - troubles), std::to_string(&trouble - troubles));
    ASSERT_TRUE(lists());
    // Only after the list has arrived, or the list would take the first trouble.
    for (const server::Trouble& trouble : troubles)
        server.spoilNext(trouble);
    EXPECT_TRUE(downloads());
    EXPECT_TRUE(extracts());
    for (const char* pack : {"0", "1", "2", "3"})
        EXPECT_EQ(read(std::string("main/") + pack), std::string("pack") + pack);
    EXPECT_LT(longestStep, 0.5);
    g_mostStillSeconds = 20;
}

TEST_F(DdrMgrTest, ASpoiledPictureComesAgainAndOneThatCannotBeWrittenShutsNobodyOut)
{
    offer("autumn", "cow.png");
    offer("winter", "hen.png");
    const auto install = [this] { return lists() && downloads() && extracts(); };
    ASSERT_TRUE(install());
    // As long as "winter", so the size alone does not give it away.
    folder.put("phone/ddr/main/hen.png", "wintex");
    ASSERT_EQ(read("main/hen.png"), "wintex") << "this test looks in the wrong place";
    ASSERT_TRUE(install());
    EXPECT_EQ(read("main/hen.png"), "winter");

    fs::remove(phone + "ddr/main/cow.png");
    // A folder with something in it stands where the picture belongs, so no file can be written
    // there. The pack must still count as installed, or the player would never get in.
    fs::create_directories(phone + "ddr/main/cow.png/in the way");
    EXPECT_TRUE(install());
    EXPECT_TRUE(fs::exists(phone + "ddr/autumn"));
    EXPECT_EQ(read("main/hen.png"), "winter");
}

TEST_F(DdrMgrTest, APackThatStaysBrokenEndsTheGameWithAMessage)
{
    folder.put("server/packs/autumn.zip", "no archive");
    offer("winter", "hen.png");
    ASSERT_TRUE(lists());
    ASSERT_TRUE(downloads());
    // The download itself succeeds; that it is no archive comes out only when it is opened.
    EXPECT_FALSE(extracts());
    EXPECT_EQ(linesWith("ddr extract error."), 1);
    EXPECT_TRUE(isBoxShown());
    tapOn(scene, "ok");
    frames(2);
    EXPECT_TRUE(Engine::isEnding());

    offer("autumn", "hen.png");
    packs->resetFlag();
    ASSERT_TRUE(lists());
    EXPECT_TRUE(downloads());
    EXPECT_TRUE(extracts()) << "old failures counted in the next session";
}

TEST_F(DdrMgrTest, ListsAreAskedForThreeTimes)
{
    // An empty list, a reply without a list and one that is no JSON: each uses up one of the three
    // attempts.
    for (const char* reply : {"[]", "{\"result\": false}", "<html>"})
        server.spoilNext({.text = reply});
    EXPECT_FALSE(lists());
    EXPECT_TRUE(isBoxShown());
    packs->resetFlag();
    // The body is good, so only the status can make it fail; the next attempt then succeeds.
    server.spoilNext({.status = 500}); // with a list that looks good
    EXPECT_TRUE(lists());
    EXPECT_EQ(linesWith("ddrinfo none."), 1);
}

TEST_F(DdrMgrTest, TakesPicturesAwayButNothingOutsideItsFolder)
{
    const std::string low = "phone/ddr/resources-iphone/", high = "phone/ddr/resources-iphonehd/";
    const std::string files[] = {low + "hen.png",  high + "hen.png", low + "hen.plist",
                                 high + "cow.png", "phone/hen.png",  "phone/ddr2/hen.png"};
    for (const std::string& file : files)
        folder.put(file, "picture");
    packs->deleteDdrSprite("hen", false);
    // Names that climb out of the folder, and two that name no file in it. Only the hen's two
    // pictures may be missing afterwards.
    for (const char* name : {"../hen.png", "/../hen.png", "a/../../ddr2/hen.png", "", ".."})
        packs->deleteDdrFile(name);

    std::string left;
    for (const std::string& file : files)
        left += fs::exists(folder.path + file) ? '1' : '0';
    // One digit for each file in the order above: both hen.png are gone, while the plist, the cow
    // and the two outside stay.
    EXPECT_EQ(left, "001111");
    // With true the plist goes as well.
    packs->deleteDdrSprite("hen", true);
    EXPECT_FALSE(fs::exists(folder.path + files[2]));
}

TEST_F(DdrMgrTest, AnEndedSessionGivesUpItsDownloads)
{
    offer("autumn", "hen.png");
    ASSERT_TRUE(lists());
    server.spoilNext({.stalled = true});
    // Waits for the first bytes, so that the reset meets a download under way.
    EXPECT_TRUE(reaches([this] { return packs->downloadDdrs() || packs->getUpdateStatus().current > 0; }));
    packs->resetFlag();
    const auto start = std::chrono::steady_clock::now();
    EXPECT_TRUE(lists());
    // Far below the 20 seconds that reaches() allows, so the stalled download was dropped and not
    // waited for.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    EXPECT_TRUE(downloads());
}

} // namespace
