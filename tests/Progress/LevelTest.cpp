// The player's panel, and what happens when the level rises.
#include "Progress/Level.h"

#include "Comm/Comm.h"
#include "Data/FileFlagUtil.h"
#include "Data/FileMgr.h"
#include "Hud/ExpInfoUI.h"
#include "Inventory/ItemInfo.h"
#include "Mail/MailUI.h"
#include "MapObjects/UnlockIcon.h"
#include "Progress/AchieveNotice.h"
#include "Progress/LevelUpNotice.h"
#include "Progress/PendingLevelUp.h"
#include "Retention/ReviewEventUI.h"
#include "Shell/GameApp.h"
#include "Shops/LimitedShopEvent.h"
#include "Toolkit/MsgBox.h"
#include "Tutorial/TutorialCutscene.h"
#include "tests/FindNodes.h"
#include "tests/MapObjects/LandTest.h"
#include "tests/SampleEvents.h"

#include <set>

namespace {

// The house is announced on reaching this level. enterAt() takes the UNLOCK_HOUSE tutorial away
// from a player below it, so that the announcement still lies ahead of him.
constexpr int kHouseLevel = 14;

class LevelTest : public LandTest
{
protected:
    // Enters the farm twice: first so that there is a player whose record can be changed, then
    // again through restart(), since the running game has already loaded the old level and
    // experience.
    void enterAt(int level, int exp = 0)
    {
        enterFarm();
        changePlayer([=](Json::Value& player) {
            player["status"]["level"] = level;
            player["status"]["exp"] = exp;
            if (level < kHouseLevel)
                player["tutorials"].removeMember("UNLOCK_HOUSE");
        });
        restart();
    }
    static Stage& stage() { return *Stage::g_stage; }
    static Level& panel() { return *stage().levelPanel(); }
    static InventoryMgr& wallet() { return *InventoryMgr::instance(); }
    static DataMgr& data() { return *DataMgr::instance(); }
    /// Only the game knows of it.
    static void earnALevel()
    {
        // Adds the whole need of the present level, whatever experience is there already, so one
        // refresh is enough to rise. Experience held before the call is carried into the next
        // level.
        wallet().addExp(DataMgr::instance()->getNeedExp(wallet().getLevel()));
        EXPECT_TRUE(stage().refreshLevelByExp());
    }
    // The wait of a second is needed because the button of the notice is disabled when it appears;
    // a tap before that would be lost. Waiting for the label to go lets the caller rely on the
    // notice being closed.
    static void answerNotice()
    {
        untilShown("level_label");
        wait(1);
        tap("ok_btn");
        untilGone("level_label");
    }
    // Measures the bounding box, which includes the scale. The plain size of the node stays the
    // same however full the gauge is.
    static float gaugeWidth() { return findTopmost(&panel(), "gauge")->boundingBox().size.width; }
    // Counts the words as a substring of the whole journal, so "TUTORIAL_" matches the report of
    // any tutorial step. The journal is a file and keeps its lines over a restart, which lets a
    // test notice a second report made by the next run.
    static int timesReported(const std::string& words)
    {
        const std::string journal = Files::read(Files::writablePath() + "events.jsonl");
        int times = 0;
        for (auto at = journal.find(words); at != std::string::npos; at = journal.find(words, at + 1))
            ++times;
        return times;
    }
};

} // namespace

// --- The panel ---------------------------------------------------------------------------------------------

TEST_F(LevelTest, GaugeAndBalloonShowTheExperienceOfThisLevel)
{
    // Level 9 needs 1150, so 115 is a tenth of it, and a tenth of the full width of 39 is 3.9. The
    // 460 added below make 575, which is half: 19.5.
    enterAt(9, 115);
    EXPECT_NEAR(gaugeWidth(), 3.9, 0.01);
    EXPECT_EQ(findTopmost(&panel(), "gauge")->size().width, 12) << "it is squeezed, not laid out smaller";
    wallet().addExp(460);
    panel().refresh();
    EXPECT_NEAR(gaugeWidth(), 19.5, 0.01);

    tap("icon_level");
    ASSERT_TRUE(shown<ExpInfoUI>());
    EXPECT_EQ(textOf(shown<ExpInfoUI>(), "level"), "LV. 9");
    EXPECT_EQ(text("exp"), "575/1150");
    tap("shop_btn");
    EXPECT_FALSE(shown<ExpInfoUI>());
    until("the same touch opens the shop", [] { return stage().getCurUI() != nullptr; });
    // The left menu takes no touches while a screen is open.
    EXPECT_FALSE(static_cast<Menu*>(findTopmost(&panel(), "menu_left"))->isEnabled());
}

TEST_F(LevelTest, AtTheTopLevelTheGaugeIsFullAndTheButtonsStillFollowTheirEvents)
{
    // Level 50 has no next level, so there is no need to divide by: the gauge stands at its full
    // 39 and the balloon shows a dash in place of the two numbers.
    enterAt(50);
    EXPECT_EQ(gaugeWidth(), 39);
    // Shown by hand, without an event behind it, so that refresh() has to hide it again. A refresh
    // that ended once the gauge is full would leave it standing.
    findTopmost(&panel(), "loginStamp_btn")->setVisible(true);
    panel().refresh();
    EXPECT_FALSE(shows("loginStamp_btn"));
    tap("icon_level");
    EXPECT_EQ(text("exp"), "-");
}

TEST_F(LevelTest, TheLimitedShopHasItsButtonWhileItIsOpenAndAMarkUntilItWasVisited)
{
    enterFarm();
    SampleEvents events;
    events.add("LIMITED_SHOP", 5);
    panel().refresh();
    EXPECT_TRUE(shows("limitedshop_new"));
    // Records the visit. After it the mark goes at the next refresh while the button stays; the
    // button goes only when the event itself does.
    EventMgr::instance()->getValidLimitedShopEvent()->updateTutorial(101);
    panel().refresh();
    EXPECT_TRUE(shows("limited_btn"));
    EXPECT_FALSE(shows("limitedshop_new"));
    events.clear();
    panel().refresh();
    EXPECT_FALSE(shows("limited_btn"));
}

TEST(MailBadgeTest, ItCountsToNinetyNine)
{
    // The values on both sides of each change: nothing at all for zero, the plain number up to 99,
    // and "99+" from 100 on.
    for (const auto& [count, text] : {std::pair{0, ""}, {1, "1"}, {99, "99"}, {100, "99+"}})
        EXPECT_EQ(Level::mailBadgeText(count), text);
}

TEST_F(LevelTest, TheGachaMarkOutlastsTheGameAndTheGuestBookMarkNeedsTheHouse)
{
    phone.setEvents("GACHA_NEW");
    phone.provider = "Google"; // guests see none of an event
    enterFarm();
    EXPECT_TRUE(shows("gacha_new")) << "there is a new one";
    // With an empty list there is no new gacha to cause the mark, so if it still shows after this,
    // it comes from the stored flag.
    const auto withoutNews = [] { data().setGachaList(Json::arrayValue), panel().refreshGachaNewMark(); };
    withoutNews();
    EXPECT_FALSE(shows("gacha_new"));
    panel().showGachaNewMark(true);
    // The mark set just before has to come back from the file, as the restart drops what the game
    // held in memory. Switching it off must clear the file too, or it would return at the next
    // start.
    restart();
    withoutNews();
    EXPECT_TRUE(shows("gacha_new"));
    panel().showGachaNewMark(false);
    EXPECT_FALSE(shows("gacha_new"));
    EXPECT_FALSE(FileFlagUtil::readFlag("", "gacha_new"));

    // The factor is looked at when the mark is asked for, which is why showGuestBookNew() is
    // called again after the factor has changed.
    DataMgr::instance()->setFactors(parsed(R"({"HOUSEING_OPEN_FLAG_KR": 0})"));
    panel().showGuestBookNew(true);
    EXPECT_FALSE(shows("guest_book_new"));
    DataMgr::instance()->setFactors(parsed(R"({"HOUSEING_OPEN_FLAG_KR": 1})"));
    panel().showGuestBookNew(true);
    EXPECT_TRUE(shows("guest_book_new"));
}

// --- The notice --------------------------------------------------------------------------------------------

TEST_F(LevelTest, AGiftSharesTheEntryOfWhatIsUnlockedWithIt)
{
    enterFarm();
    data().setUnlockInfo(parsed(R"([{"type": "OBJECT", "target_id": 500010, "user_level": 3, "count": 1},
        {"type": "OBJECT", "target_id": 510121, "user_level": 3, "count": 0},
        {"type": "ITEM", "target_id": 100030, "user_level": 3},
        {"type": "ITEM", "target_id": 100119, "user_level": 5}])"));
    data().setLevelRewards(parsed(R"([
        {"user_level": 5, "type": "CURRENCY", "id": 2, "value": 90},
        {"user_level": 3, "type": "CURRENCY", "id": 2, "value": 70},
        {"user_level": 3, "type": "ITEM", "id": 100119, "value": 4},
        {"user_level": 3, "type": "RESIDENT", "id": 1, "value": 1},
        {"user_level": 3, "type": "ITEM", "id": 100030, "value": 2},
        {"user_level": 3, "type": "OBJECT", "id": 510104, "value": 5},
        {"user_level": 3, "type": "OBJECT", "id": 500010, "value": 1}])"));
    // An unlock and a gift with the same type and id become one entry: 500010 keeps its count of 1
    // beside the gift's 1, and 100030 takes the gift's 2. A gift that is not unlocked at level 3
    // ends in false, as does 100119, whose unlock belongs to level 5. Objects come before the
    // rest, the resident gets no entry, and the 90 of level 5 stay out.
    const std::vector<UnlockIconInfo> listed = {
        {"OBJECT", 500010, 1, 1, true}, {"OBJECT", 510121, 0, 0, true}, {"OBJECT", 510104, 0, 5, false},
        {"ITEM", 100030, 0, 2, true},   {"CURRENCY", 2, 0, 70, false},  {"ITEM", 100119, 0, 4, false}};
    EXPECT_EQ(LevelUpNotice::getUnlockedInfo(3), listed);

    // Neither table above has a row for level 4, so the notice has to open and close without a
    // single icon.
    wallet().setUserStatus(
        parsed(R"({"level": 4, "user_id": )" + std::to_string(EnvMgr::instance()->userId) + "}"));
    stage().showLevelupNoticeByTest();
    EXPECT_FALSE(shown<UnlockIcon>()) << "this level brings nothing";
    answerNotice();
}

TEST_F(LevelTest, ItsIconsExplainThemselvesAndOnlyItsButtonClosesIt)
{
    enterFarm();
    earnALevel();
    EXPECT_FALSE(static_cast<JellButton*>(node("ok_btn"))->isEnabled());
    // The tap in the corner comes after the button has had time to wake, so it would close a
    // notice that reacts to touches beside its button. The press is held, since the explanation
    // lasts only until the release.
    play("wait 1\n tap 5 5\n press item1");
    ASSERT_TRUE(shown<ItemInfo>());
    const auto* icon = static_cast<UnlockIcon*>(node("item1"));
    EXPECT_EQ(textOf(shown<ItemInfo>(), "name"), STR::get(icon->id()));
    play("release");
    EXPECT_FALSE(shown<ItemInfo>());
    EXPECT_EQ(text("level_label"), "9");
    answerNotice();
}

TEST_F(LevelTest, ItWaitsForWhatIsOpenAndHoldsBackGatheringAndTutorialsUntilItIsAnswered)
{
    enterFarm();
    // Three things now stand in the way of the notice: the bakery in his hand, the mail and a
    // message box. They are removed one at a time below, and the notice may come only after the
    // last.
    play("hold object:bakery 2");
    stage().openMailUI();
    MsgBox::show("First this.");
    // This flag and the queued tutorial are set beforehand so that it can be seen when they are
    // cleared: not while the notice waits, but once it has been answered.
    stage().farmState<PendingLevelUp>().isSet = true;
    earnALevel();
    LevelUpNotice::g_queuedTutorials = {"SHOP"};
    wait(3);
    EXPECT_TRUE(shown<MailUI>()) << "he has only just opened it";
    stage().closeCurUI();
    wait(1);
    EXPECT_FALSE(shows("level_label"));
    EXPECT_FALSE(LevelUpNotice::g_levelUpNoticed);
    EXPECT_EQ(LevelUpNotice::g_queuedTutorials.size(), 1u);
    EXPECT_TRUE(stage().farmState<PendingLevelUp>().isSet);

    tap("ok");
    wait(1);
    EXPECT_FALSE(shows("level_label")) << "the scene of the level would take it out of his hand";
    // The notice is not up yet, so this button belongs to the bakery in his hand. The notice has a
    // button of the same name, which answerNotice() taps next.
    tap("ok_btn");
    answerNotice();
    EXPECT_TRUE(LevelUpNotice::g_levelUpNoticed);
    EXPECT_TRUE(LevelUpNotice::g_queuedTutorials.empty());
    EXPECT_FALSE(stage().farmState<PendingLevelUp>().isSet);
}

TEST_F(LevelTest, EachOfSeveralLevelsIsToldOfInTurn)
{
    enterAt(8);
    // The experience for two levels comes in one step and is turned into levels by a single
    // refresh, from 8 to 10. earnALevel() adds the eleventh, so three notices are due.
    wallet().addExp(data().getNeedExp(8) + data().getNeedExp(9));
    EXPECT_TRUE(stage().refreshLevelByExp());
    earnALevel();
    for (const char* level : {"9", "10", "11"}) {
        until(level, [&] { return shows("level_label") && text("level_label") == level; });
        // Stays false even while the last of the three is open. What waits for the flag, such as
        // the cutscenes and the wheel, therefore starts after all levels have been told and not
        // between two of them.
        EXPECT_FALSE(LevelUpNotice::g_levelUpNoticed);
        play("wait 1\n tap ok_btn");
        EXPECT_FALSE(TutorialCutscene::isPlaying()) << "no notice comes between two lines of a scene";
    }
    untilShown("auto_btn");
    EXPECT_EQ(text("name"), "Pierre") << "of level 10";
    EXPECT_TRUE(LevelUpNotice::g_levelUpNoticed);
    EXPECT_TRUE(object("roulette_machine")->isVisible());
    // Level 9 is reported as TUTORIAL_23 and level 10 as TUTORIAL_24. Level 11 has no step of its
    // own.
    EXPECT_EQ(timesReported("TUTORIAL_23") + timesReported("TUTORIAL_24"), 2);
}

TEST_F(LevelTest, ALevelReachedJustBeforeAJourneyIsToldOfOnTheNextFarm)
{
    enterAt(8);
    const auto travelTo = [](std::int64_t farm) {
        Comm::instance()->getUserHome(farm, false);
        Comm::instance()->req_user_home_data_get();
    };
    // refreshLevelByExp() is not called here, so the level has not risen when the journey begins
    // and the next farm has to find it out.
    wallet().addExp(data().getNeedExp(8)); // its star is still in flight
    travelTo(201);
    untilShown("level_label");
    EXPECT_EQ(text("level_label"), "9");
    answerNotice();
    EXPECT_EQ(timesReported("TUTORIAL_23"), 1);

    // Gives the server's record level 9 with the full need of that level. The journey home loads
    // it, and the game raises the player to 10 by itself.
    changePlayer([](Json::Value& player) {
        player["status"]["level"] = 9;
        player["status"]["exp"] = data().getNeedExp(9);
    });
    travelTo(EnvMgr::instance()->userId);
    untilShown("level_label");
    EXPECT_EQ(text("level_label"), "10");
    EXPECT_EQ(timesReported("TUTORIAL_24"), 1);

    // The server now has level 10 with no experience left over, so nothing in its record calls for
    // a notice any more. If one appears after the restarts, the game has remembered that it was
    // not answered.
    changePlayer([](Json::Value& player) {
        player["status"]["level"] = 10;
        player["status"]["exp"] = 0;
    });
    // The weak reference empties when the old stage is destroyed. Waiting for that keeps the test
    // from taking the label of the old notice for the new one.
    const Weak<Stage> left = Stage::g_stage;
    GameApp::instance()->asyncRestart(); // before he has answered
    until("he signs in again", [&] { return !left; });
    untilShown("level_label");
    EXPECT_EQ(text("level_label"), "10");
    restart(); // the phone ends the game
    untilShown("level_label");
    EXPECT_EQ(text("level_label"), "10");
    // The notice has been shown three times for this level, but the report was made only at the
    // first.
    EXPECT_EQ(timesReported("TUTORIAL_24"), 1);
    answerNotice();
    restart();
    wait(2);
    EXPECT_FALSE(shows("level_label"));

    wallet().addExp(data().getNeedExp(10));
    // The server already counts level 11 while the game has never announced it, so the difference
    // has to be noticed at the start.
    changePlayer([](Json::Value& player) { player["status"]["level"] = 11; });
    restart(); // its star has never landed
    untilShown("level_label");
    EXPECT_EQ(text("level_label"), "11");
}

TEST_F(LevelTest, EveryLevelHasANoticeThatCanBeShown)
{
    phone.setEvents("REVIEW");
    enterAt(1);
    std::set<int> levelsWithCutscene;
    while (wallet().getLevel() < DataMgr::factors().userMaxLevel) {
        earnALevel();
        host::playing::frame();
        // Each level on the way to the top has to bring at least one icon, by an unlock or by a
        // gift.
        ASSERT_TRUE(shown<UnlockIcon>()) << wallet().getLevel();
        if (const int level = wallet().getLevel();
            level == 5 || level == 44) { // the longest list, a short one
            wait(1);
            picture("level_" + std::to_string(level));
        }
        Log::clear();
        // Closed directly, which saves the second that its button needs before it can be tapped;
        // that would add up over all levels.
        shown<LevelUpNotice>()->close();
        EXPECT_EQ(shown<ReviewEventUI>() != nullptr, wallet().getLevel() >= 11) << wallet().getLevel();
        if (shown<ReviewEventUI>())
            shown<ReviewEventUI>()->close();
        // The next notice would wait for these.
        for (wait(0.1); TutorialCutscene::isPlaying(); wait(0.1)) {
            // A level may play more than one scene; the set keeps it once.
            levelsWithCutscene.insert(wallet().getLevel());
            shown<TutorialCutscene>()->hide();
        }
        if (shown<AchieveNotice>())
            wait(3);
    }
    // Level 14, the one of the house, is among them because enterAt(1) has removed the tutorial
    // that would mark it as done.
    EXPECT_EQ(levelsWithCutscene, (std::set{6, 7, 8, 10, 11, 12, 13, 14, 15, 17, 22, 24, 30}));
    // At the highest level there is nothing left to rise to, so the refresh reports no change.
    EXPECT_FALSE(stage().refreshLevelByExp());
}

// --- What follows ------------------------------------------------------------------------------------------

TEST_F(LevelTest, TheWheelStandsByTheRoadOnceItsLevelIsAnnounced)
{
    enterAt(5);
    earnALevel();
    EXPECT_FALSE(object("roulette_machine")->isVisible());
    answerNotice();
    EXPECT_TRUE(object("roulette_machine")->isVisible());
}

TEST_F(LevelTest, TheHouseIsAnnouncedOnceAtItsLevel)
{
    enterAt(kHouseLevel - 1);
    wait(3);
    EXPECT_FALSE(TutorialCutscene::isPlaying());
    earnALevel();
    answerNotice();
    untilShown("comment");
    wait(2);
    picture("level_house");
    // Taps the scene through to its end. It has to finish, since the restart below checks that it
    // is not played a second time.
    while (TutorialCutscene::isPlaying()) {
        Input::tap({20, 200});
        wait(0.4);
    }
    // earnALevel() raised the level in the game alone; without this the restart would load level
    // 13 and the check would prove nothing.
    changePlayer([](Json::Value& player) { player["status"]["level"] = kHouseLevel; });
    restart();
    wait(3);
    EXPECT_FALSE(TutorialCutscene::isPlaying());
}

TEST_F(LevelTest, ALevelIsReportedOnceAndAsksForTheEventsThatItOpens)
{
    enterAt(9);
    const auto asked = [this] {
        // Lets requests under way arrive first, so that the difference between two counts belongs
        // to the level in between.
        settle();
        return std::ranges::count(server().actions(), "user_event_all_get");
    };
    const auto atFirst = asked();
    earnALevel();
    answerNotice();
    EXPECT_EQ(timesReported("TUTORIAL_24"), 1);
    EXPECT_EQ(timesReported("G_LEVEL_UP_REWARD"), 1);
    EXPECT_EQ(asked(), atFirst + 1);

    // The prefix counts the steps of all tutorials together, so an unchanged number means that
    // level 11 reports none.
    const int steps = timesReported("TUTORIAL_");
    earnALevel();
    EXPECT_EQ(timesReported("TUTORIAL_"), steps);
    EXPECT_EQ(timesReported("G_LEVEL_UP_REWARD"), 2) << "for its gem, not for its items";
    EXPECT_EQ(asked(), atFirst + 2);
}

TEST_F(LevelTest, OnAVisitTheCutsceneOfTheLevelWaitsInAFile)
{
    enterAt(9);
    Comm::instance()->getUserHome(EnvMgr::kUncleId, false);
    Comm::instance()->req_user_home_data_get();
    untilShown("to_home");
    until("the farm is shown", [] { return !stage().isLoading(); });
    // The mail button is missing on a visit, which confirms that the level is earned away from
    // home.
    EXPECT_FALSE(shows("mail_btn"));
    earnALevel();
    answerNotice();
    // The file is named after the level reached, 10, and holds the path of the scene with its
    // placeholder unfilled. The stored text ends in a zero byte; it is added as a character
    // because a zero inside the literal would end the string there.
    EXPECT_EQ(FileMgr::instance()->loadFile("cutsceneq/10"),
              std::string("unlock_cutscene/unlock_mastery_%s.json") + '\0');
}
