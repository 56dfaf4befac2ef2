// What the player sets in the options, and what becomes of it.
#include "Options/Option.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Options/OptionLanguage.h"
#include "Toolkit/JellButton.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "tests/FarmTest.h"
#include "tests/heapBytes.h"

namespace {

class OptionTest : public FarmTest
{
protected:
    // Settling lets the answers still under way arrive, so that they do not change a switch after
    // a test has tapped it.
    void openOptions()
    {
        tap("option_btn");
        play("wait 0.5\n settle");
    }
    Json::Value settings() { return player()["settings"]; }
    // Take the weak pointer before the step that replaces the stage. Taken later it would hold the
    // new stage, never turn null, and the wait would run out after 60 seconds.
    void untilBack(const Weak<Stage>& old)
    {
        until(
            "the farm is back", [&] { return !old && shows("option_btn") && !Stage::g_stage->isLoading(); },
            60);
    }
};

TEST_F(OptionTest, MusicAndSoundsStayAsTheyWereSwitched)
{
    enterFarm();
    openOptions();
    EXPECT_TRUE(shows("guest"));
    EXPECT_FALSE(shows("google") || shows("dev_btn") || shows("coupon_btn"));
    EXPECT_EQ(text("lbl_version"), "v 1.0.0");
    // Music is switched once and ends off, the sounds twice and end on, so after the restart a
    // mixed-up pair would show.
    play("tap bgm_btn\n tap sound_btn\n tap sound_btn");
    EXPECT_FALSE(SoundMgr::instance()->isBgmOn());
    restart();
    EXPECT_FALSE(SoundMgr::instance()->isBgmOn());
    EXPECT_TRUE(SoundMgr::instance()->isEffOn());
}

TEST_F(OptionTest, PaidAndFreeGemsStandWhereTheyBelong)
{
    enterFarm();
    changePlayer([](Json::Value& player) {
        player["currency"]["paid_gem"] = 3;
        player["currency"]["free_gem"] = 40;
    });
    // The new amounts are in the server's record, and the game takes them over at its next login.
    restart();
    openOptions();
    play("tap purchase_info_btn\n wait 0.5");
    // The two amounts differ, and each must share a parent with its caption, so the right number
    // in the wrong row fails as well.
    for (const auto& [count, caption, expected] :
         {std::tuple("paid", "lbl_paid", "3"), {"free", "lbl_free", "40"}}) {
        EXPECT_EQ(text(count), expected);
        EXPECT_EQ(node(count)->parent(), node(caption)->parent()) << "in the row of its caption";
    }
}

TEST_F(OptionTest, AnotherVoiceStaysChosen)
{
    enterFarm();
    openOptions();
    play("tap voice_btn\n wait 0.5\n tap btn_japanese");
    const Weak<Stage> old = Stage::g_stage;
    tap(STR::get("OK"));
    untilBack(old);
    // The farm was already rebuilt once in the new voice. Another start shows that the choice was
    // stored and not just kept in memory.
    restart();
    openOptions();
    play("tap voice_btn\n wait 0.5");
    EXPECT_TRUE(static_cast<CheckButton*>(node("btn_japanese"))->isChecked());
    EXPECT_FALSE(static_cast<CheckButton*>(node("btn_english"))->isChecked());
}

TEST_F(OptionTest, WishesAboutMessagesComeFromTheServerAndGoBack)
{
    enterFarm();
    changePlayer([](Json::Value& player) {
        player["settings"]["activate"] = true;
        // 385 | 4 is 389. The bit 4 belongs to a switch on the screen, while the bits of 385 must
        // come through untouched.
        player["settings"]["push_off"] = 385 | 4;
    });
    // The answer is held for three seconds, so the screen is opened, tapped and closed before the
    // game knows the player's wishes. Sending then would overwrite them with values he never saw.
    server().spoilNext({.heldSeconds = 3, .action = "user_push_get"});
    play("tap option_btn\n wait 0.5\n tap crop_btn\n tap push_message_btn\n tap btn_close\n wait 0.3");
    EXPECT_FALSE(settings().isMember("link_message")) << "nothing is sent before the answer";
    settle();

    openOptions();
    EXPECT_TRUE(EnvMgr::instance()->pushActivate);
    // One tap on livestock clears the bit 4, so 389 becomes 385. The two taps on crop cancel each
    // other.
    play("tap livestock_btn\n tap crop_btn\n tap crop_btn\n tap zuno_message_btn\n tap btn_close\n settle");
    EXPECT_EQ(settings()["push_off"].asInt(), 385) << "what has no switch stays as it is";
    EXPECT_TRUE(settings()["activate"].asBool());
    EXPECT_TRUE(settings()["link_message"].asBool());

    openOptions();
    play("tap message_btn\n wait 0.5\n scroll-to detective_ready_btn\n tap detective_ready_btn\n"
         " tap btn_close\n settle");
    // This switch sets a bit of its own beside the others: 385 + 1024 = 1409.
    EXPECT_EQ(settings()["push_off"].asInt(), 385 | 1024);

    // The screen stays open here, so leaving the game has to send the change that closing would
    // otherwise send.
    play("tap crop_btn\n away 5\n settle");
    EXPECT_NE(settings()["push_off"].asInt(), 385 | 1024) << "also from open options";

    // The value is read afresh because the trip away has just changed it, and the next tap has to
    // differ from this one.
    const int before = settings()["push_off"].asInt();
    play("tap crop_btn\n tap withdrawal\n wait 0.5\n tap Yes\n settle");
    EXPECT_NE(settings()["push_off"].asInt(), before) << "his last ones come before he has withdrawn";
}

TEST_F(OptionTest, AnotherLanguageLosesNothingAndStays)
{
    enterFarm();
    openOptions();
    play("tap lang_btn\n wait 0.5\n expect btn_korean\n tap btn_korean");
    // Choosing a language in the list changes nothing yet. It takes the OK below.
    EXPECT_EQ(STR::g_locale, "en");
    const int coins = InventoryMgr::instance()->getCurrency(CURRENCY_COIN);
    Comm::instance()->userPushConfigSet(true, 2); // still waits when the login begins
    const Weak<Stage> old = Stage::g_stage;
    tap(STR::get("OK"));
    untilBack(old);
    EXPECT_EQ(STR::g_locale, "ko");
    // A translated text shows that the strings were loaded too, and not just the name of the
    // language changed.
    EXPECT_EQ(STR::get("BGM"), "음악");
    // The wish sent just before the change has arrived, so the new login did not drop the waiting
    // request.
    EXPECT_EQ(settings()["push_off"].asInt(), 2);
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_COIN), coins);
    restart(); // on a phone that speaks English
    EXPECT_EQ(STR::g_locale, "ko");
    judge();
}

TEST_F(OptionTest, ALanguageThatWasConfirmedComesWhateverClosesMeanwhile)
{
    enterFarm();
    const Weak<Stage> old = Stage::g_stage;
    // The language is chosen without its screen, and then everything on the stage is closed and
    // cleared. The change must not hang on any node that goes away with them.
    OptionLanguage::choose("ko");
    Stage::g_stage->closeAllUI();
    Stage::g_stage->clear();
    untilBack(old);
    EXPECT_EQ(STR::get("BGM"), "음악");
}

TEST_F(OptionTest, TheTenthChangeOfLanguageCostsNoMoreThanTheSecond)
{
    if (!heapBytesAreExact())
        GTEST_SKIP() << "Run it by ctest, or see tests/heapBytes.h.";
    constexpr int kSlack = 400'000;
    enterFarm();
    // Switches between English and Korean, waiting for a new stage each time, and gives the
    // seconds it took. The log is cleared so that its lines do not count as memory that was kept.
    const auto change = [this](int times) {
        const std::int64_t begin = Clock::monotonicNanoseconds();
        for (; times > 0; --times) {
            const Weak<Stage> old = Stage::g_stage;
            OptionLanguage::choose(STR::g_locale == "en" ? "ko" : "en");
            untilBack(old);
        }
        Log::clear();
        return static_cast<double>(Clock::monotonicNanoseconds() - begin) / 1e9;
    };
    // Two changes load both languages once, so what is kept from a first use is already there when
    // the heap is measured.
    change(2);
    const std::int64_t heap = heapBytes();
    const double fourSeconds = change(4);
    // An even number of changes comes back to the language it began with, so both heap readings
    // are taken in the same one. Between them lie 4 + 4 = 8 changes, which together may add less
    // than 400,000 bytes.
    EXPECT_LT(change(4), 2 * fourSeconds);
    EXPECT_LT(heapBytes() - heap, kSlack);
}

TEST_F(OptionTest, OnlyWholeLanguagesAreSpokenUnlessThePhoneInsists)
{
    enterFarm();
    // Sets the phone's language and the saved choice, then decides anew as at a start. The order
    // matters, since loadLangOption() reads what the two lines before it have set.
    const auto spoken = [](const char* phone, const char* chosen) {
        Device::setLanguage(phone);
        FileMgr::instance()->saveFile("lang", chosen);
        FileMgr::instance()->loadLangOption();
        return STR::g_locale;
    };
    // The region is dropped, so "ko-kr" gives "ko". German is not among the whole languages and
    // gives English.
    EXPECT_EQ(spoken("ko-kr", ""), "ko");
    EXPECT_EQ(spoken("de-at", ""), "en");
    EXPECT_EQ(spoken("ko", "en"), "en");
    // A saved value that names no language ends in English, even on a phone that speaks Korean.
    EXPECT_EQ(spoken("ko", "../x"), "en");
    Device::fixLanguage(true);
    // With the language fixed, the phone wins over the saved choice: the same pair gave "en"
    // above.
    EXPECT_EQ(spoken("ko", "en"), "ko");
    // The locale is global and would otherwise stay Korean for the tests that follow.
    STR::g_locale = "en";
}

TEST_F(OptionTest, ASavedFarmComesBackOnTheDevice)
{
    enterFarm();
    Files::write(Files::writablePath() + "developer.json", R"({"test_operations": true})");
    restart();
    openOptions();
    play("tap dev_btn\n wait 0.5\n tap offline\n wait 0.3");
    picture("saved_farm");
    play("tap save_btn\n tap clear_btn\n wait 0.3");
    EXPECT_FALSE(shows("object:silo"));
    // The music is switched off between saving and loading, so the check below shows that loading
    // brings the farm back but leaves that switch alone.
    play("tap bgmBtn\n tap load_btn");
    until("the farm is back", [] { return shows("object:silo"); });
    EXPECT_FALSE(SoundMgr::instance()->isBgmOn());
}

} // namespace
