// The sailor's lessons, for a player who does only what the finger shows. tests/play/angler.txt plays them
// straight through.
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/NodeIndicator.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "Tsuri/Progress/TutSeqTsuri.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Files.h"
#include "host/Pupil.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

#include <filesystem>

namespace {

// Lets a simulated pupil follow the tutorial's finger until a condition holds, and so proves that
// each lesson leads to its aim. Most tests first shape the player on the server with beAtLevel(),
// which restarts the game and sails to the brook, and then name the aims one after another with
// follow(). What has been taught is remembered in two places, as steps in the server's player data
// and as marks in local files. Several tests restart in the middle to see that nothing is taught
// twice or lost.
constexpr int kBrook = 11;
constexpr int kHarbour = 21;
// This one is a rod_id, while kBread below is used as the instance id of a bait.
constexpr int kSailorsGift = 10004;
constexpr int kBread = 2;
constexpr double kLessonSeconds = 200;
// A piece of a script that ends with the rod's page open and its button ready. The closing line
// break lets the next command be appended directly.
const std::string kOpenGrandpasRod =
    "until rod_table_layer 3\nwait 1\ntap \"10\"\nuntil equip_btn 3\nwait 0.5\n";

class FishingLessonsTest : public FarmTest
{
protected:
    void SetUp() override
    {
        // The farm must be chosen before it is entered. Each test therefore begins on land and has
        // to sail by itself.
        phone.setFirstFarm("afloat");
        enterFarm();
    }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    static TsuriTutorialMgr& sailor() { return *TsuriTutorialMgr::instance(); }

    void sail()
    {
        GameApp::instance()->gotoTsuri();
        Comm::instance()->getUserTsuri();
        until(
            "the areas are shown",
            [] { return StageTsuri::g_stageTsuri && !StageTsuri::g_stageTsuri->isLoading(); }, 60);
    }
    void sailToBrook()
    {
        sail();
        StageTsuri::g_stageTsuri->enterSpot(kBrook);
        wait(3);
    }
    // The tackle is replaced as a whole, so nothing from an earlier call survives in it. The
    // change runs last and can override the level or the book set here.
    void beAtLevel(int level, const std::function<void(Json::Value& fisher)>& change)
    {
        changePlayer([&](Json::Value& player) {
            Json::Value& fisher = player["tsuri"] = sampleFile("first_tackle.json");
            fisher["level"] = level;
            fisher["book"] =
                parsed(R"([{"fish_id": 1101, "length_min": 4, "length_max": 11, "catch_count": 9},
                {"fish_id": 1103, "length_min": 13, "length_max": 33, "catch_count": 7}])");
            player["currency"]["fish_coin"] = 200;
            player["tutorials"]["STAGE_TSURI"]["step"] = "3"; // he has been greeted
            change(fisher);
        });
        // The game is started again with the new data, and the caller finds himself at the brook,
        // not on the farm.
        restart();
        sailToBrook();
    }
    static void haveFlies(Json::Value& fisher)
    {
        fisher["baits"].append(parsed(R"({"bait_id": 5, "total_count": 3})"));
    }
    static void follow(const std::string& aim, const std::function<bool()>& isSo)
    {
        // The pupil has given up, so the condition is checked once more with no time left, and the
        // failure names the aim that was missed.
        if (!host::pupil::followUntil(isSo, kLessonSeconds))
            until("the finger leads to " + aim, isSo, 0);
    }
};

TEST_F(FishingLessonsTest, TheyLeadFromTheBoatToRodAndBaitAndNoneBeginsAnew)
{
    sail();
    follow("a catch", [] { return gear().getCaughtEntityCount() > 0; });
    follow("the way on", [] { return NodeIndicator::findGlobalKey("btn_tsuri_start"); });
    // Stops between two lessons. After the restart the greeting must not come again, but the
    // finger must still lead on to level 2.
    restart();
    sail();
    wait(2);
    EXPECT_FALSE(shows("more")) << "he has been greeted";
    follow("level 2", [] { return gear().getLevel() == 2 && shows("more"); });
    restart();
    sail();
    follow("the letters", [] { return gear().getCurrency(CURRENCY_FISH_COIN) > 40; });
    follow("the gift", [] { return gear().getSelectedRod()->rod_id == kSailorsGift; });
    follow("the shop", [] { return shows("btn_fishball") || shows("bait_table_layer"); });
    // More than the 15 he had: the lesson ends with a purchase and not just with a look at the
    // shop.
    follow("more bread", [] { return gear().getBaitByInstanceId(kBread)->total_count > 15; });
    follow("nothing more", [] { return !host::pupil::isLed(); });

    restart();
    sailToBrook();
    EXPECT_FALSE(host::pupil::isLed());
    play("tap tool_box_btn\nuntil rod_table_layer 3\nwait 1\ntap \"11\"\nuntil equip_btn 3\nwait 0.5\n"
         "tap equip_btn\nsettle\nwait 1");
    // Makes sure that the gift is really off the line, or the last check would prove nothing.
    ASSERT_NE(gear().getSelectedRod()->rod_id, kSailorsGift);
    restart();
    sail();
    wait(2);
    EXPECT_FALSE(host::pupil::isLed()) << "he may fish with Grandpa's rod again";
    judge();
}

TEST_F(FishingLessonsTest, TheyLeadOnAfterTheMonkey)
{
    // The four rounds play on with the same player, so each random run starts from whatever the
    // one before has left.
    for (int seed = 41; seed <= 44; ++seed) {
        sail();
        play("monkey " + std::to_string(seed) + " 40");
        restart();
    }
    sail();
    // Not "equal to 2", since the random taps may have taken him further already.
    follow("level 2", [] { return gear().getLevel() >= 2; });
    follow("the gift", [] { return gear().getSelectedRod()->rod_id == kSailorsGift; });
    judge();
}

TEST_F(FishingLessonsTest, TheyShowTheGiftAmongOtherRodsWhichStayOpen)
{
    // A third rod beside the two of the first tackle, so that the finger has to pick the gift out
    // of several.
    const auto buyRod = [](Json::Value& fisher) {
        fisher["rods"].append(parsed(R"({"instance_id": 3, "rod_id": 11201, "create_time": 9})"));
    };
    beAtLevel(2, buyRod);
    follow("his rods", [] { return shows("rod_table_layer") && host::pupil::isLed(); });
    // Opens another rod in the middle of the lesson and closes it by a tap elsewhere. The finger
    // must then find its way to the gift as before.
    play(kOpenGrandpasRod + "tap 10 160\nuntil-not equip_btn 3");
    follow("the gift", [] { return gear().getSelectedRod()->rod_id == kSailorsGift; });

    // A fresh tackle, without the third rod. The gift is already in use, so the lesson has to skip
    // the choosing and go on to the shop.
    beAtLevel(2, [](Json::Value& fisher) { // who has put it on already
        fisher["rods"][0]["is_equipped"] = false;
        fisher["rods"][1]["is_equipped"] = true;
    });
    follow("the shop",
           [] { return shows("It suits you. Now come and see my shop: better bait brings better fish."); });
}

TEST_F(FishingLessonsTest, AWornRodIsMendedOrLeftInTheBox)
{
    // The mended round comes last because it leaves the mark tutorial_rod_repair_done behind,
    // which beAtLevel() itself doesn't take away.
    for (const bool isMended : {false, true}) {
        beAtLevel(3, [](Json::Value& fisher) {
            fisher["rods"][0]["is_equipped"] = false;
            fisher["rods"][1]["is_equipped"] = true;
            // One short of 25, so a single round of fishing wears the rod out.
            fisher["rods"][1]["spend_durability"] = 24;
        });
        const auto wear = [] { return gear().getSelectedRod()->spend_durability; };
        // Gets other lessons out of the way. The result is ignored on purpose: if the finger is
        // still there after 20 seconds, the test goes on.
        host::pupil::followUntil([] { return !host::pupil::isLed(); }, 20);
        tap("btn_tsuri_start");
        follow("a worn rod", [&] { return wear() == 25; });
        if (isMended) {
            follow("a rod like new", [&] { return wear() == 0; });
            follow("the end", [] { return FileMgr::instance()->isExist("", "tutorial_rod_repair_done"); });
        } else {
            // Here he disobeys: he takes Grandpa's rod and leaves the worn one in the box. With
            // that the call for repair has to vanish.
            follow("its repair", [] { return NodeIndicator::findGlobalKey("btn_tsuri_tool"); });
            play("tap tool_box_btn\n" + kOpenGrandpasRod +
                 "tap equip_btn\nsettle\nwait 1\ntap btn_back\nwait 1");
            EXPECT_FALSE(NodeIndicator::findGlobalKey("btn_tsuri_tool"));
        }
        judge();
    }
}

TEST_F(FishingLessonsTest, AtLevelFourHeIsToldOfTheSeaOnce)
{
    // Done without beAtLevel(), which would mark him as greeted and sail on to the brook, whereas
    // this lesson is told at the areas.
    changePlayer([](Json::Value& player) {
        player["tsuri"] = sampleFile("first_tackle.json");
        player["tsuri"]["level"] = 4;
    });
    restart();
    sail();
    untilShown("more");
    tap("auto_btn");
    untilGone("more");
    // What was told must have reached the server before the restart, or it would be told again.
    settle();
    restart();
    sail();
    wait(2);
    EXPECT_FALSE(shows("more"));
}

TEST_F(FishingLessonsTest, AtLevelThreeHeIsToldOfBaitForBigFish)
{
    beAtLevel(3, haveFlies);
    // The flag alone would be too early. The finger must also have brought him to the table of
    // baits.
    follow("his bait", [] { return sailor().isFlagSet("TSURI_BAIT_BIG") && shows("bait_table_layer"); });
    untilShown("Big fish love flies. Choose them among your bait!");
    wait(0.5);
    picture("lesson-big-bait");
    tap("Fly");
    untilGone("Big fish love flies. Choose them among your bait!");
    tap("btn_back");
    follow("nothing more", [] { return !host::pupil::isLed(); });
    judge();
}

TEST_F(FishingLessonsTest, WhoSailsOnToTheSeaNeedsNoFlies)
{
    beAtLevel(4, haveFlies);
    // He goes straight from the brook to the harbour, before the lesson on flies has been
    // followed.
    StageTsuri::g_stageTsuri->enterSpot(kHarbour);
    follow("his bait", [] { return sailor().isFlagSet("TSURI_BAIT_BIG"); });
    wait(3);
    // The flag is set all the same, so the lesson counts as dealt with although no finger appears.
    EXPECT_FALSE(host::pupil::isLed()) << "they are for rivers";
}

TEST_F(FishingLessonsTest, EachIsThereInBothLanguages)
{
    // One file that is known to exist leads to the folder of them all.
    const auto folder =
        std::filesystem::path(Files::find("tsuri_tutorial/tsuri_boss_mode_end_en.json")).parent_path();
    for (const std::string language : {"en", "ko"}) {
        int lessons = 0;
        for (const auto& file : std::filesystem::directory_iterator(folder)) {
            const std::string name = file.path().filename().string();
            const std::string ending = "_" + language + ".json";
            if (!name.ends_with(ending))
                continue;
            STR::g_locale = language;
            // The locale fills the %s, so it is set before loading. From
            // "tsuri_boss_mode_end_en.json" the ending "_en.json" is cut, which gives
            // "tsuri_tutorial/tsuri_boss_mode_end_%s.json".
            const std::string pattern =
                "tsuri_tutorial/" + name.substr(0, name.size() - ending.size()) + "_%s.json";
            EXPECT_TRUE(sailor().load(name, pattern, false)) << name;
            ++lessons;
        }
        // The number is the same for both languages, so a lesson that lacks one of them is
        // noticed. A new lesson has to raise it.
        EXPECT_EQ(lessons, 26);
    }
}

TEST_F(FishingLessonsTest, AtLevelFiveHeDrawsForNothing)
{
    sail();                             // his first tackle has a ticket
    phone.setEvents("TSURI_GACHA_NEW"); // its gacha comes first, and takes gems
    beAtLevel(5, [](Json::Value&) {});
    const int gems = gear().getCurrency(CURRENCY_GEM);
    const std::size_t rods = gear().getRodItems().size();
    const std::size_t baits = gear().getBaitItems().size();
    // A draw may bring a rod or a bait, so the sum of both lists is watched.
    follow("a draw",
           [&] { return gear().getRodItems().size() + gear().getBaitItems().size() > rods + baits; });
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems);
    judge();
}

TEST_F(FishingLessonsTest, WhoLeavesAtOnceKeepsHisPlace)
{
    beAtLevel(3, [](Json::Value&) {});
    follow("the next save point", [this] {
        // Requests on their way are let through first, so that the player is read as the server
        // has stored him.
        settle();
        return player()["tutorials"]["TSURI_SPOT"].isMember("step");
    });
    restart();
    // The whole entry is compared as text, so a change to any of its fields counts, not just one
    // to the step.
    const auto place = [this] { return player()["tutorials"]["TSURI_SPOT"].toStyledString(); };
    const std::string before = place();
    sail();
    // He enters and leaves within a fraction of a second, twice, so the visit ends while the
    // lessons are still being prepared. Such a visit must not overwrite the saved place.
    for (int visits = 0; visits < 2; ++visits) {
        StageTsuri::g_stageTsuri->enterSpot(kBrook);
        wait(0.2);
        StageTsuri::g_stageTsuri->goToTsuriStage(); // before the lessons of the spot are looked up again
        wait(0.2);
    }
    sailor().globalClear();
    settle();
    EXPECT_EQ(place(), before);
}

TEST_F(FishingLessonsTest, OnlyMarksOfLessonsAreWritten)
{
    const auto script = make<TutorialScript>(sailor());
    script->alwaysOn = true;
    // Only a name that starts with "tutorial_" and stays a plain file name makes a mark. The third
    // one has the right beginning but leads to "lang" by its path, and the empty one names
    // nothing.
    for (const auto& [name, isWritten] : {std::pair{"tutorial_net_done", true}, std::pair{"lang", false},
                                          std::pair{"tutorial_/../lang", false}, std::pair{"", false}}) {
        const Ref<TutSeq> step = sailor().makeStep("local_done");
        step->manager = script;
        step->load(parsed(std::string(R"({"flagname": ")") + name + "\"}"));
        const std::string before = FileMgr::instance()->loadFile("lang");
        // Only the three refused names report a fault, and it has to be expected before execute().
        if (!isWritten)
            expectFault("marks no lesson");
        EXPECT_TRUE(step->execute());
        EXPECT_TRUE(step->completed) << "the script goes on";
        // The first round writes this mark and it stays, so the check holds in the rounds that
        // write nothing too.
        EXPECT_TRUE(FileMgr::instance()->isExist("", "tutorial_net_done"));
        EXPECT_EQ(FileMgr::instance()->loadFile("lang"), before);
    }
}

} // namespace
