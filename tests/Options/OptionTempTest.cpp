// The developer's options, and the server's test addresses behind them.
#include "Options/OptionTemp.h"

#include "Base/DeveloperSettings.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Net/zunoCurl.h"
#include "Progress/Level.h"
#include "tests/MapObjects/LandTest.h"

namespace {

// The tests compare the game with the server's own record of the player, so m_player has to be
// filled before levelOnServer() is called, either by enterAsDeveloper() or by the test itself.
class OptionTempTest : public LandTest
{
protected:
    // The farm is entered first, since the user id is known only after a login and the setting has
    // to lie on the device before the restart that makes it count.
    void enterAsDeveloper()
    {
        enterFarm();
        m_player = EnvMgr::instance()->userId;
        Files::write(Files::writablePath() + "developer.json", R"({"test_operations": true})");
        restart();
    }
    /// The game has ended by then, and is started again.
    void confirmRelogin()
    {
        untilShown(STR::get("PLEASE_RELOGIN"));
        enterFarm();
    }
    int levelOnServer() { return server().player(m_player)["status"]["level"].asInt(); }

    std::int64_t m_player = 0;
};

} // namespace

TEST_F(OptionTempTest, LevelsAndMoneyAreThereAfterTheNextLogin)
{
    enterAsDeveloper();
    const int gemsBefore = gems();
    play("tap option_btn\n tap dev_btn\n wait 0.5");
    picture("developer_options");
    play("tap plus_level\n tap yes");
    confirmRelogin();
    // The farm begins at level 8 and the button adds ten: 8 + 10 = 18.
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 18);
    EXPECT_EQ(gems(), gemsBefore + 36) << "what the levels bring";

    play("tap option_btn\n tap dev_btn\n tap charge");
    confirmRelogin();
    EXPECT_EQ(coins(), 100000);
    EXPECT_EQ(gems(), 100000);

    play("tap option_btn\n tap dev_btn\n tap reset_level\n tap yes");
    confirmRelogin();
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 1);
    judge();
}

TEST_F(OptionTempTest, WithoutTheSettingNothingOpensAndNothingIsSent)
{
    enterFarm();
    m_player = EnvMgr::instance()->userId;
    // The server would agree here, so if the level stays at 8 it is the game that held the call
    // back.
    server().allowTestAddresses(true);
    play("tap option_btn\n wait 1\n expect-not dev_btn");
    // There is no button to tap, so the call behind it is made directly.
    Stage::g_stage->levelPanel()->plusLevelForTest(1);
    untilShown(STR::get("TEST_CALL_OFF"));
    // A request sent in spite of the message would have time to arrive before the level is read.
    wait(1);
    EXPECT_EQ(levelOnServer(), 8);
}

TEST_F(OptionTempTest, ARefusalIsTold)
{
    enterAsDeveloper();
    server().allowTestAddresses(false);
    const std::string failed = STR::get("TEST_CALL_FAILED");
    play("tap option_btn\n tap dev_btn\n wait 0.5\n tap plus_level_1\n tap yes");
    untilShown(failed);
    EXPECT_EQ(levelOnServer(), 8);
}

TEST_F(OptionTempTest, TheServerChangesOnlyThePlayerWhoIsLoggedIn)
{
    enterAsDeveloper();
    // A client of its own sends the request past Comm, so that the id in the address and the
    // cookies can be mixed freely.
    const auto raise = [&](std::int64_t player, const Cookies& cookies) {
        zunoCurl client;
        client.setAuthorities(server().authorityFile());
        client.setCookies(cookies);
        return client.performFetch(server().address() + "/farm_vlumo/api/level_up/" + std::to_string(player) +
                                   "/1");
    };
    const Cookies login = Comm::instance()->getCookies();
    // The whole record is kept, so a change to any part of it would show in the comparison below.
    const Json::Value uncle = server().player(EnvMgr::kUncleId);
    EXPECT_FALSE(raise(m_player, {}));
    EXPECT_FALSE(raise(0, {}));
    EXPECT_FALSE(raise(EnvMgr::kUncleId, login));
    EXPECT_EQ(server().player(EnvMgr::kUncleId), uncle);
    // The id and the login belong together here, and the same address now works: 8 + 1 = 9.
    EXPECT_TRUE(raise(m_player, login));
    EXPECT_EQ(levelOnServer(), 9);
}

TEST_F(OptionTempTest, ItStaysForMusicAndFishingAndLogsInAgainForALanguage)
{
    enterAsDeveloper();
    play("tap option_btn\n tap dev_btn\n tap bgm\n tap go_fishing\n until \"need level 30\" 2\n tap ok\n "
         "wait 1");
    EXPECT_FALSE(SoundMgr::instance()->isBgmOn());
    // The weak pointer turns null when this stage is destroyed, which tells the rebuilt farm from
    // the one the player is leaving.
    const Weak<Stage> first = Stage::g_stage;
    tap("change_language");
    until(
        "the farm is back", [&] { return !first && shows("shop_btn") && !Stage::g_stage->isLoading(); }, 60);
    EXPECT_EQ(STR::g_locale, "ja");
}

TEST(LongIdTest, ItTakesUpToThreeLines)
{
    // Counts the letters between line breaks. A break opens a new count and is not counted itself.
    const auto lineLengths = [](std::size_t length) {
        std::vector<std::size_t> lengths{0};
        for (const char letter : OptionTemp::wrapped(std::string(length, 'x')))
            letter == '\n' ? lengths.push_back(0) : void(++lengths.back());
        return lengths;
    };
    EXPECT_EQ(lineLengths(17), std::vector<std::size_t>{17});
    // The first line holds 17 letters and the second 16, which leaves 40 - 17 - 16 = 7 for the
    // third.
    EXPECT_EQ(lineLengths(40), (std::vector<std::size_t>{17, 16, 7}));
}
