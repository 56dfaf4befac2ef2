// Files of the phone are spoiled between two starts, or cannot be written.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "engine/Json.h"
#include "tests/FarmTest.h"

#include <csignal>

#include <sys/resource.h>

namespace {

namespace fs = std::filesystem;

class DamageTest : public FarmTest
{
protected:
    std::string file(const std::string& name) const { return folder.path + "phone/" + name; }
    // Half a file still exists and can be opened, but its contents break off.
    void cut(const std::string& path) { fs::resize_file(path, fs::file_size(path) / 2); }
    // The archive is written by this process, so it must be offered before a SmallDisk is set up.
    void offerPack(const std::string& key, const std::map<std::string, std::string>& contents)
    {
        server::writeArchive(server().archives() + "/" + key + ".zip", contents);
    }
};

/// No file of this process grows beyond the size.
class SmallDisk
{
public:
    explicit SmallDisk(rlim_t bytes)
    {
        // The signal would end the process at the first write beyond the limit; ignored, it leaves
        // the write to fail with an error that the game can handle.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &m_usual);
        // Only the soft limit is lowered. With the hard one untouched, the destructor may raise it
        // again without special rights.
        const rlimit small{bytes, m_usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~SmallDisk() { setrlimit(RLIMIT_FSIZE, &m_usual); }

private:
    rlimit m_usual{};
};

TEST_F(DamageTest, AGuestKeepsHisFarmWhenThePlatformsFileIsCut)
{
    enterFarm();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    // The first file is cut a second time after its spare has been, so recovering once is not
    // enough: the farm must survive repeated damage to either.
    for (const char* name : {"platform.json", "platform.json.spare", "platform.json"}) {
        phone.endGame();
        cut(file(name));
        enterFarm();
        EXPECT_EQ(EnvMgr::instance()->userId, farmer) << name;
    }
}

TEST_F(DamageTest, JunkInTheVoiceOptionAndMasterDataWithoutItsSectionsHeal)
{
    enterFarm();
    phone.endGame();
    folder.put("phone/voice", "\x01 junk\n");
    for (const auto& [name, section] :
         {std::pair{"import_from_db.json", "item"}, {"lang_from_db_en.json", "langinfo"}}) {
        Json::Value copy;
        ASSERT_TRUE(json::parse(Files::read(file(name)), copy));
        // The file remains valid JSON without its section, so a check that merely parses it would
        // notice nothing. The assertion also makes sure that the section was there to remove.
        ASSERT_TRUE(copy.removeMember(section, nullptr));
        Files::write(file(name), json::compact(copy));
    }
    enterFarm();
    EXPECT_FALSE(DataMgr::instance()->m_items.empty());
    EXPECT_NE(Files::read(file("lang_from_db_en.json")).find("\"langinfo\""), std::string::npos);
}

TEST_F(DamageTest, OnlyAPackWithADamagedFileIsFetchedAgain)
{
    offerPack("autumn", {{"main/hen.png", "a hen"}, {"main/cow.png", "a cow"}});
    offerPack("winter", {{"main/hen.png", "a hen in the snow"}});
    enterFarm();
    // Only the autumn pack holds the cow, so a new write time would mean that this pack was
    // installed again.
    const auto installed = [this] { return fs::last_write_time(file("ddr/main/cow.png")); };
    const auto first = installed();
    restart();
    EXPECT_EQ(installed(), first) << "a file that a later pack has replaced is not damaged";

    // The hen now on the phone is winter's, so autumn must be left alone.
    cut(file("ddr/main/hen.png"));
    restart();
    EXPECT_EQ(Files::read(file("ddr/main/hen.png")), "a hen in the snow");
    EXPECT_EQ(installed(), first);

    cut(file("ddr/main/cow.png"));
    restart();
    EXPECT_EQ(Files::read(file("ddr/main/cow.png")), "a cow");
    // Autumn has its own hen. Fetching it again for the cow must not leave that one in place of
    // winter's.
    EXPECT_EQ(Files::read(file("ddr/main/hen.png")), "a hen in the snow");
}

TEST_F(DamageTest, AFullDiskIsNotBlamedOnTheNetwork)
{
    offerPack("autumn", {{"main/hen.png", std::string(3'000'000, 'h')}});
    // The picture has 3,000,000 bytes and breaks off at 2,000,000.
    const SmallDisk disk(2'000'000);
    EXPECT_FALSE(phone.enterFarm());
    EXPECT_TRUE(shows(STR::get("DISK_FULL")));
}

TEST_F(DamageTest, NorIsOneThatFillsUpDuringPlay)
{
    enterFarm();
    // The limit comes after the start, so that entering the farm succeeds and only later writing
    // fails.
    const SmallDisk disk(1000);
    Comm::instance()->userLinkMessageSet(true);
    untilShown(STR::get("DISK_FULL"));
}

TEST_F(DamageTest, NorIsOneThatCannotBeWritten)
{
    // An empty name gives the phone's folder itself. The text expected here is a different one
    // from that of a full disk.
    fs::remove_all(file(""));
    EXPECT_FALSE(phone.enterFarm());
    EXPECT_TRUE(shows(STR::get("DISK_UNWRITABLE")));
}

} // namespace
