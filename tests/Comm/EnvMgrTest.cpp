#include "Base/EnvMgr.h"
#include "Base/DeveloperSettings.h"
#include "Net/zunoDefaults.h"
#include "engine/Json.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

namespace {

Json::Value parsed(std::string_view text)
{
    Json::Value value;
    EXPECT_TRUE(json::parseRelaxed(text, value)) << text;
    return value;
}

class EnvMgrTest : public EngineTest
{
protected:
    EnvMgrTest()
    {
        env.providerId = "GOOGLE";
        env.myPortrait = -1;
        env.userId = 5;
    }

    EnvMgr env;
};

} // namespace

TEST_F(EnvMgrTest, TimeIsTheServersSinceTheLogin)
{
    const std::int64_t local = Clock::seconds();
    Json::Value reply = parsed(R"({"client_action_id": 7, "user_id": 9000000000})");
    reply["server_time"] = Json::Int64{local + 1000};
    env.deserialize(reply);
    Clock::advance(10);
    EXPECT_EQ(env.serverNow(), local + 1010);
    EXPECT_EQ(env.userId, 9'000'000'000);

    env.clientActionId++;
    Json::Value save;
    env.serialize(save);
    EXPECT_EQ(json::integer(save, "server_time"), local + 1010);
    EXPECT_EQ(json::integer(save, "client_action_id"), 8);
    EXPECT_EQ(linesWith("Assert failed"), 0);
}

TEST_F(EnvMgrTest, ImpossibleIdsAreReportedAndKept)
{
    env.deserialize(parsed(R"({"client_action_id": 0, "user_id": -1})"));
    EXPECT_EQ(env.clientActionId, 0);
    EXPECT_EQ(env.userId, -1);
    EXPECT_EQ(linesWith("Assert failed: ClientActionId is lower than 1."), 1);
    EXPECT_EQ(linesWith("Assert failed: user id fault."), 1);
}

TEST_F(EnvMgrTest, RecordOfTheOwnHomeTouchesOnlyWhatIsThePlayers)
{
    env.isHelped = true;
    EXPECT_TRUE(env.setUserInfo(parsed(R"({"user_id": 5, "nickname": "Moor", "mid": "m5", "is_help": false,
        "next_ad_time": 100, "roadshop_sold_count": 3, "roadshop_reg_count": 4, "house_grade": 6,
        "tree_help_count": 7, "is_like": true, "link_message": true, "daily_invite_count": 8})"),
                                true));
    EXPECT_TRUE(env.isOwnHome());
    EXPECT_EQ(env.homeNickname, "Moor");
    EXPECT_EQ(env.homeMid, "m5");
    EXPECT_EQ(env.nextAdTime, 100);
    EXPECT_EQ(env.roadshopSoldCount, 3);
    EXPECT_EQ(env.myHouseGrade, 6);
    EXPECT_EQ(env.homeHouseGrade, 6);
    EXPECT_EQ(env.treeHelpCount, 7);
    EXPECT_TRUE(env.isLiked && env.linkMessage);
    EXPECT_EQ(env.dailyInviteCount, 8);
    EXPECT_TRUE(env.isHelped) << "belongs to a visit";
    EXPECT_EQ(env.roadshopRegCount, 0) << "belongs to a visit";

    env.setUserInfo(parsed(R"({"user_id": 5, "next_ad_time": 200})"), false);
    EXPECT_EQ(env.nextAdTime, 100) << "a time that is held already stays";
}

TEST_F(EnvMgrTest, RecordOfAVisitLeavesThePlayerAlone)
{
    env.myImageUrl = "img_3";
    env.myHouseGrade = 9;
    env.linkMessage = true;
    const Json::Value neighbour = parsed(R"({"user_id": 200, "img_url": "img_12", "house_grade": 2,
        "is_help": true, "help_time": 50, "roadshop_reg_count": 4, "roadshop_sold_count": 5})");
    EXPECT_FALSE(env.setUserInfo(neighbour, false)) << "another home is on screen";
    EXPECT_EQ(env.homeImageUrl, "");

    EXPECT_TRUE(env.setUserInfo(neighbour, true));
    EXPECT_FALSE(env.isOwnHome());
    EXPECT_EQ(env.homeImageUrl, "img_12");
    EXPECT_EQ(env.homeHouseGrade, 2);
    EXPECT_TRUE(env.isHelped);
    EXPECT_EQ(env.helpTime, 50);
    EXPECT_EQ(env.roadshopRegCount, 4);
    EXPECT_EQ(env.myImageUrl, "img_3");
    EXPECT_EQ(env.myHouseGrade, 9);
    EXPECT_TRUE(env.linkMessage);
    EXPECT_EQ(env.roadshopSoldCount, 0);
    EXPECT_EQ(env.myPortrait, -1);
}

TEST_F(EnvMgrTest, OwnPicture)
{
    const struct
    {
        const char* provider;
        const char* image;
        const char* home;
        const char* mine;
        int portrait;
    } cases[] = {
        {"GOOGLE", "img_12", "img_12", "img_12", 12},
        {"GUEST", "img_12", "img_12", "img_12", 12},
        {"GOOGLE", "https://a.test/1.png", "https://a.test/1.png", "https://a.test/1.png", 0},
        {"GOOGLE", "7", "7", "7", 7},
        {"GOOGLE", "", "platform", "before", -1},
        {"GUEST", "", "", "", -1},
    };
    for (const auto& expected : cases) {
        env.providerId = expected.provider;
        env.myPortrait = -1;
        env.myImageUrl = "before";
        env.profileImageUrl = "platform";
        Json::Value user = parsed(R"({"user_id": 5})");
        user["img_url"] = expected.image;
        env.setUserInfo(user, true);
        EXPECT_EQ(env.homeImageUrl, expected.home) << expected.provider << " " << expected.image;
        EXPECT_EQ(env.myImageUrl, expected.mine) << expected.provider << " " << expected.image;
        EXPECT_EQ(env.myPortrait, expected.portrait) << expected.provider << " " << expected.image;
    }
}

TEST_F(EnvMgrTest, ProfileWithoutACommentKeepsTheOldOne)
{
    env.setUserProfile(parsed(R"({"comments": "Hello", "like_count": 3, "house_room_point": 40})"));
    env.setUserProfile(parsed(R"({"like_count": 4})"));
    EXPECT_EQ(env.homeComment, "Hello");
    EXPECT_EQ(env.likeCount, 4);
    EXPECT_EQ(env.homeRoomPoint, 0);
}

// --- Developers' servers and accounts ----------------------------------------------------------------------

namespace {

class DeveloperTest : public EngineTest
{
protected:
    DeveloperTest() { Files::setWritablePath(folder.path); }

    static std::string baseUrl(const std::string& address)
    {
        EnvMgr::instance()->serverDomain = address;
        return zunoDefaults::ZUNOCURL_BASE_URL();
    }

    TestFolder folder;
};

} // namespace

TEST_F(DeveloperTest, AddressesOfTheGameServer)
{
    DeveloperSettings::instance()->load();
    EXPECT_EQ(baseUrl(""), "https://");
    EXPECT_EQ(baseUrl("10.1.2.3"), "https://10.1.2.3") << "no network is internal unless it is named";

    folder.put("developer.json", R"({"host": "dev.test", "network": "10.1.", "web": "http://web.test"})");
    DeveloperSettings::instance()->load();
    const std::map<std::string, std::string> cases{
        {"farm.test", "https://farm.test"},
        {"http-farm.test", "https://http-farm.test"},
        {"http://farm.test:8443", "http://farm.test:8443"},
        {"https://farm.test", "https://farm.test"},
        {"dev.test", "http://dev.test"},
        {"dev.test.org", "https://dev.test.org"},
        {"10.1.2.3", "http://10.1.2.3:8040"},
        {"10.10.2.3", "https://10.10.2.3"},
    };
    for (const auto& [address, expected] : cases)
        EXPECT_EQ(baseUrl(address), expected);
    EXPECT_EQ(zunoDefaults::ZUNOCURL_DEV_URL(), "http://web.test");

    baseUrl("other.test");
    EXPECT_EQ(zunoDefaults::ZUNOCURL_ACTION_URL(), "https://other.test/farm_vlumo/api/actions");
}

TEST_F(DeveloperTest, AccountsComeFromTheFileAlone)
{
    DeveloperSettings::instance()->load();
    EXPECT_EQ(EnvMgr::getStaticUserName(13), "");
    EXPECT_EQ(EnvMgr::getStaticUserPassword(13), std::vector<int>());

    folder.put("developer.json", R"({"accounts": [{"number": 13, "name": "ann", "pattern": [1, 5, 9]}]})");
    DeveloperSettings::instance()->load();
    EXPECT_EQ(EnvMgr::getStaticUserName(13), "ann");
    EXPECT_EQ(EnvMgr::getStaticUserPassword(13), (std::vector{1, 5, 9}));
    EXPECT_EQ(EnvMgr::getStaticUserName(14), "");

    folder.put("developer.json", "{");
    DeveloperSettings::instance()->load();
    EXPECT_EQ(EnvMgr::getStaticUserName(13), "");
    EXPECT_EQ(linesWith("developer.json"), 1);
}

TEST_F(DeveloperTest, GuestsResourcesStayEnabled)
{
    EXPECT_FALSE(EnvMgr::isGuestDdrEnabledPermenently());
    EnvMgr::enableGuestDdrPermanently();
    EXPECT_TRUE(EnvMgr::isGuestDdrEnabledPermenently());
}
