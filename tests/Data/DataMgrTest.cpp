/*
 * Feeds DataMgr small JSON sections and files from a temporary folder, and checks the factors, gem
 * prices, marks for new decorations and search paths that come of them. DataMgr is one instance
 * for the whole program, so several tests load a section twice to show that nothing of the first
 * remains where it should not. The folder serves as the writable path, which is where the list of
 * seen decorations and the downloads are looked up.
 */
#include "Data/DataMgr.h"

#include "Base/SoundMgr.h"
#include "Data/FileMgr.h"
#include "engine/View.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"
#include "tests/TestFolder.h"

class DataMgrTest : public EngineTest
{
protected:
    DataMgrTest() { Files::setWritablePath(folder.path); }

    TestFolder folder;
    DataMgr* const data = DataMgr::instance();
};

TEST_F(DataMgrTest, SampleDataLoadsWithoutComplaint)
{
    folder.put("str_en.json", "{}");
    STR::g_locale = "en";
    loadSampleData();
    // Each line in the log is a failure of its own, so a broken table shows all its complaints at
    // once.
    for (const std::string& line : Log::lines())
        ADD_FAILURE() << line;
    EXPECT_EQ(DataMgr::jsonFactors().eventFriendInviteReward.type, "CURRENCY");
    EXPECT_EQ(DataMgr::jsonFactors().eventFriendInviteReward.value, 5);
    EXPECT_FALSE(STR::getDescription(CURRENCY_COIN).empty());
}

// --- Factors -----------------------------------------------------------------------------------------------

TEST_F(DataMgrTest, FactorsWithRulesOfTheirOwn)
{
    // Taken before anything is loaded, and it still shows the later values: setFactors fills the
    // same object again.
    const Factors& factors = DataMgr::factors();
    data->setFactors(parsed(R"({"USER_MAX_LEVEL": 80, "USER_INFO_REFRESH_TIME": 30,
        "]SOCIAL_MAX_VISITOR_COUNT": 40, "GUEST_BOOK_GET_DELAYTIME": 90,
        "MYSTERY_OBJECT_POSITION_X": 12, "MYSTERY_OBJECT_POSITION_Y": 34})"));
    EXPECT_EQ(factors.userMaxLevel, 80);
    // Less than 60 is raised to 60, while the 61 below is kept.
    EXPECT_EQ(factors.userInfoRefreshTime, 60);
    // The key is read with the stray bracket here and without it below.
    EXPECT_EQ(factors.socialMaxVisitorCount, 40);
    EXPECT_EQ(factors.guestBookGetDelaytime, 90);
    EXPECT_EQ(factors.mysteryObjectPosition.x, 12);
    EXPECT_EQ(factors.mysteryObjectPosition.y, 34);

    data->setFactors(parsed(R"({"USER_INFO_REFRESH_TIME": 61, "SOCIAL_MAX_VISITOR_COUNT": 50})"));
    EXPECT_EQ(factors.userMaxLevel, 0) << "it outlived the list that had it";
    EXPECT_EQ(factors.userInfoRefreshTime, 61);
    EXPECT_EQ(factors.socialMaxVisitorCount, 50);
    // Still 90 without an entry, where userMaxLevel has fallen to 0.
    EXPECT_EQ(factors.guestBookGetDelaytime, 90);
}

TEST_F(DataMgrTest, GemsPayForWhatIsMissing)
{
    data->setFactors(parsed(R"({"EXCHANGE_RATE_GEM_COIN": 20, "EXCHANGE_RATE_GEM_LEAF": 100})"));
    const Factors& factors = DataMgr::factors();
    EXPECT_EQ(factors.gemsFor(CURRENCY_COIN, 1), 1);
    EXPECT_EQ(factors.gemsFor(CURRENCY_COIN, 1000), 20);
    // The rate of 20 is the gems for 1000 coins, rounded up: 1234 * 20 / 1000 = 24.68 makes 25,
    // and a single coin still costs a gem.
    EXPECT_EQ(factors.gemsFor(CURRENCY_COIN, 1234), 25);
    // The product, 19,999,999,980, does not fit into 32 bits.
    EXPECT_EQ(factors.gemsFor(CURRENCY_COIN, 999'999'999), 20'000'000);
    EXPECT_EQ(factors.gemsFor(CURRENCY_LEAF, 3), 1);
    EXPECT_EQ(factors.gemsFor(CURRENCY_GEM, 50), 0);
}

TEST_F(DataMgrTest, LoadingFactorsAgainDoublesNothing)
{
    const Json::Value section =
        parsed(R"({"DELIVERY_EXCLUSION_ITEM_ID": [3, 4], "PROFILE_HISTORY_ORDER_SEQ": {"ORDER": 2}})");
    data->setJsonFactors(section);
    // A list that was only appended to would now read 3, 4, 3, 4.
    data->setJsonFactors(section);
    EXPECT_EQ(DataMgr::jsonFactors().deliveryExclusionItemId, std::vector<int>({3, 4}));
    EXPECT_EQ(DataMgr::jsonFactors().profileHistoryOrderSeq, (std::map<std::string, int>{{"ORDER", 2}}));
}

TEST_F(DataMgrTest, DecorationsAreNewUntilSeen)
{
    // Of the seen 7 and 11 only 7 is still on offer. So 5 and 9 are new, and 11 is dropped from
    // the file as well.
    folder.put("new_marked_list", R"({"list": [7, 11]})");
    const Json::Value section = parsed(R"({"SHOP_DECO_OBJECT_NEW_LIST": [5, 7, 9]})");
    data->setJsonFactors(section);
    EXPECT_EQ(data->m_shopNewObjectIds, std::set<int>({5, 9}));
    EXPECT_EQ(parsed(FileMgr::instance()->loadFile("new_marked_list")), parsed(R"({"list": [7]})"));

    data->addCheckedNewMarkList(9);
    data->saveNewMarkList();
    data->setJsonFactors(section);
    EXPECT_EQ(data->m_shopNewObjectIds, std::set<int>({5}));

    data->setJsonFactors(parsed(R"({"SHOP_DECO_OBJECT_NEW_LIST": [12]})"));
    EXPECT_EQ(data->m_shopNewObjectIds, std::set<int>({12})) << "old news stayed new";
    // None of the seen ones is on offer any more, and an empty list is removed rather than
    // written.
    EXPECT_FALSE(FileMgr::instance()->isExist("", "new_marked_list"));
}

// --- Where files are found ---------------------------------------------------------------------------------

TEST_F(DataMgrTest, SearchesDownloadsBeforeThePackage)
{
    Files::setPackagePath(folder.path + "package");
    folder.put("package/bryni/hud/resources-iphone/hen.png", "packaged");
    folder.put("package/bryni/hud/resources-iphonehd/hen.png", "packaged, large");
    folder.put("package/bryni/common/en/resources-iphone/sign.png", "Farm");
    folder.put("package/bryni/common/resources-iphone/sign.png", "農場");
    folder.put("package/sound/moo.mp3", "moo");

    STR::g_locale = "en";
    View::setFrameSize({1024, 768});
    data->setSearchPath();
    // The count covers the whole list, so a folder added or lost is noticed even if no file below
    // lies in it.
    EXPECT_EQ(Files::searchPaths().size(), 175U);
    EXPECT_EQ(View::pixelFactor(), 1);
    EXPECT_EQ(Files::read("hen.png"), "packaged");
    // The folder of the language comes before the common one, which has a picture of the same
    // name.
    EXPECT_EQ(Files::read("sign.png"), "Farm");
    EXPECT_EQ(Files::read("moo.mp3"), "moo");

    STR::g_locale = "ja";
    // This size gives a pixel factor of 2, and with it the pictures from the folders ending in
    // "hd".
    View::setFrameSize({1136, 640});
    folder.put("ddr/raid/resources-iphonehd/sheep.png", "downloaded");
    folder.put("package/bryni/hud/resources-iphonehd/sheep.png", "packaged");
    data->setSearchPath();
    EXPECT_EQ(Files::searchPaths().size(), 171U);
    EXPECT_EQ(View::pixelFactor(), 2);
    EXPECT_EQ(Files::read("hen.png"), "packaged, large");
    EXPECT_EQ(Files::read("sheep.png"), "downloaded");
}

TEST_F(DataMgrTest, VoicesHaveAFolderForTheirLanguage)
{
    const auto voiceFolder = [this](const std::string& voice) {
        SoundMgr::g_voice = voice;
        data->setSearchPath();
        // The folder for voices has to come first, or a common sound of the same name would hide
        // the spoken one.
        return Files::searchPaths().front();
    };
    // Japanese has the folder without a suffix.
    EXPECT_EQ(voiceFolder("ja"), folder.path + "ddr/sound");
    EXPECT_EQ(voiceFolder("en"), folder.path + "ddr/sound_en");
}
