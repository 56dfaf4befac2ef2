// The fixture keeps what it promises to all other tests.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Shell/IntroLayer.h"
#include "engine/Clock.h"
#include "engine/Scene.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

using PhoneTest = FarmTest;

TEST_F(PhoneTest, ARestartLeadsToTheSameFarmAsTheServerKnowsIt)
{
    enterFarm();
    const std::int64_t farmer = EnvMgr::instance()->userId;
    // The level changes after the farm was entered, so finding 11 below shows that the restart
    // fetched the player anew.
    changePlayer([](Json::Value& player) { player["status"]["level"] = 11; });
    play("language ko\n restart");
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 11);
    EXPECT_EQ(STR::g_locale, "ko");
}

// Two ways out are tried in a row. Signing out leads back through the provider's sign-in, while
// the deleted account is found again by a mere restart; both have to end at the user id noted at
// the start.
TEST_F(PhoneTest, WhoSignsOutOrDeletesHisAccountComesBackToTheSameFarm)
{
    play("provider Google\n farm");
    const std::int64_t farmer = EnvMgr::instance()->userId;
    GameApp::instance()->leaveAccount();
    tap("Google");
    tap("Sign in");
    until("the farm is back", [] { return shows("object:silo") && !Stage::g_stage->isLoading(); });
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);

    Comm::instance()->withdrawal();
    settle();
    restart();
    EXPECT_EQ(EnvMgr::instance()->userId, farmer);
}

TEST_F(PhoneTest, WhoIsAwayWhileHisFarmIsRestoredFindsItWhenHeIsBack)
{
    play("provider Google\n farm");
    Comm::instance()->withdrawal();
    settle();
    untilShown("str_guest");
    tap("Google");
    tap("Sign in");
    untilShown(STR::get("WITHDRAW_CHECK_TEXT"));
    // The restore is held for 5 seconds and the player leaves 0.4 seconds after his answer, so it
    // is still open when he goes away for 60.
    server().spoilNext({.heldSeconds = 5, .action = "user_restore_account"});
    play("tap \"Yes\"\n wait 0.4\n away 60");
    until("the farm is back", [] { return shows("shop_btn"); });
    judge();
}

TEST_F(PhoneTest, EachPlayerOfThePhoneHasSeenOnlyWhatHeHasSeenHimself)
{
    const FileMgr* files = FileMgr::instance();
    // One digit for each mark, in the order of the list: "10111" means that all are there but
    // TsuriBigSuccess. The lambda asks for whoever is the current player, so the same call gives
    // different answers as players change.
    const auto seen = [files] {
        std::string all;
        for (const char* mark :
             {"tutorial_gacha_done", "TsuriBigSuccess", "flags/new", "eventboard", "dailymission"})
            all += files->isExist("", mark) ? '1' : '0';
        return all;
    };
    // The mark lies directly in the phone's folder and belongs to nobody yet. The first player to
    // sign in takes it over, hence the leading 1 of his marks; the guest who comes later must not
    // get it.
    folder.put("phone/tutorial_gacha_done", "1"); // by an older version
    play("provider Google\n farm");
    const std::string first = EnvMgr::instance()->mid;
    files->saveFile("flags", "new", "1");
    files->saveEventBoardTag("talked");
    files->saveDailyMissionTag("talked");
    files->saveLangOption();
    EXPECT_EQ(seen(), "10111");

    GameApp::instance()->leaveAccount();
    // The claim has to be sent once when the guest enters, which the count of the server's actions
    // confirms below.
    folder.put("phone/UserEventRewardCheckPuzzle", "1"); // what the guest has claimed was never confirmed
    play("until str_guest 20\n wait 1\n tap str_guest\n wait 1\n tap \"Yes\"");
    until("the guest's farm", [] { return shows("object:silo") && !Stage::g_stage->isLoading(); });
    EXPECT_EQ(seen(), "00000");
    settle();
    EXPECT_EQ(std::ranges::count(server().actions(), "user_event_reward_check_by_type"), 1);
    files->saveFile("TsuriBigSuccess", "1");
    EXPECT_TRUE(files->isExist("", "lang")) << "settings are the phone's";
    restart();
    // Only the guest's own mark survives the restart; nothing of the first player has leaked in.
    EXPECT_EQ(seen(), "01000");

    // Switching back brings up the first player's marks unchanged, so the guest's were kept beside
    // them and not written over them.
    files->setPlayer(first); // he is back
    EXPECT_EQ(seen(), "10111");
}

TEST_F(PhoneTest, ANewAccountGetsTheSamplePlayerThatIsAskedFor)
{
    const auto levelOf = [this](const char* sample) {
        return server().use(
            [=](server::World& world) { return world.samplePlayer(sample)["status"]["level"].asInt(); });
    };
    // If both samples had the same level, the comparisons below could not tell which of them was
    // used.
    ASSERT_NE(levelOf("grown"), levelOf("new"));
    // An unknown sample is refused with an exception and must leave no farm behind, since the next
    // command would keep an existing one.
    EXPECT_THROW(play("farm overgrown"), std::runtime_error);
    play("farm grown");
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), levelOf("grown"));
    play("farm new");
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), levelOf("grown")) << "he has his farm already";
}

TEST_F(PhoneTest, AChangeOfLanguageClearsTheStageAndComesBackToTheFarm)
{
    enterFarm();
    ASSERT_TRUE(shows("object:silo"));
    // The weak reference becomes empty when the old stage is destroyed. Waiting for that below
    // makes sure that the silo seen then stands on a new stage.
    const Weak<Stage> old = Stage::g_stage;
    ApiCaller::getInstance()->setUILanguage(STR::g_locale = "ko");
    DataMgr::instance()->changeLang();
    // No frame runs between the change and these two checks: the loading sign has to be up and the
    // objects gone by the time changeLang returns.
    EXPECT_TRUE(old->isPacketLoadingVisible());
    EXPECT_FALSE(shows("object:silo"));
    until("the farm is back", [&] { return !old && shows("object:silo") && !Stage::g_stage->isLoading(); });
    EXPECT_TRUE(Files::exists(Files::writablePath() + "lang_from_db_ko.json"));
    EXPECT_GT(DataMgr::instance()->loadedVersion(DataMgr::LANG_INFO), 0);
}

TEST_F(PhoneTest, AChosenLanguageIsReadAtTheNextStart)
{
    enterFarm();
    // The language is only noted and saved, without changeLang, so nothing but the next start can
    // put it to use.
    STR::g_locale = "ko";
    FileMgr::instance()->saveLangOption();
    restart(); // on a phone that speaks English
    EXPECT_EQ(STR::g_locale, "ko");
    EXPECT_TRUE(Files::exists(Files::writablePath() + "lang_from_db_ko.json"));
}

TEST_F(PhoneTest, AReturningPlayerIsOnHisFarmInSixSeconds)
{
    enterFarm();
    settle();
    // Real time, not game time: the limit covers the launch, the film until it is tapped, and the
    // loading of the farm.
    const std::int64_t begin = Clock::monotonicNanoseconds();
    ASSERT_TRUE(phone.launch());
    until("the film runs", [] { return Scene::running()->firstChild<IntroLayer>() != nullptr; });
    play("tap 50 50");
    // The stage may not exist yet while this is asked, so the pointer is tested before it is used.
    until("the farm is open",
          [] { return Stage::g_stage && Stage::g_stage->mapLayer() && !Stage::g_stage->isLoading(); });
    EXPECT_LT(static_cast<double>(Clock::monotonicNanoseconds() - begin) / 1e9, 6);
}

TEST_F(PhoneTest, ATimeUnderABadStatusIsNotTaken)
{
    enterFarm();
    const std::int64_t before = EnvMgr::instance()->serverNow();
    // The body is well formed and only the status is bad. Were its time taken, the clock would
    // fall back to 5 and the last comparison would fail.
    server().spoilNext({.text = R"({"server_time": 5})", .status = 502});
    GameApp::instance()->syncServerTime();
    until("it has failed", [] { return linesWith("syncServerTime failure") == 1; });
    EXPECT_GE(EnvMgr::instance()->serverNow(), before);
}

TEST_F(PhoneTest, ASlowServerCostsNoGameTime)
{
    enterFarm();
    changePlayer([](Json::Value& player) { player["status"]["level"] = 11; });
    // The answer comes 0.3 seconds late, yet 0.2 seconds of waiting have to be enough: time spent
    // on a slow server must not count as game time.
    server().spoilNext({.lateSeconds = 0.3});
    Comm::instance()->getUserStatus();
    Comm::instance()->flush();
    wait(0.2);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 11);
}

TEST_F(PhoneTest, TheServersClockJumpsWithTheGames)
{
    enterFarm();
    const std::int64_t before = EnvMgr::instance()->serverNow();
    play("clock +3600\n away 600\n settle\n restart");
    // 3600 seconds of jump and 600 away make 4200; the margin of 30 leaves room for what settling
    // and restarting take.
    EXPECT_NEAR(static_cast<double>(EnvMgr::instance()->serverNow() - before), 4200, 30);
}

} // namespace
