/*
 * Plays tutorial scenes in a running farm and checks when they begin, go on, end and give the farm
 * back. Most tests write a small script, start it through TutorialMgr and watch the script's state
 * beside what is on the screen. Others queue scenes for a level: these wait as files, one for each
 * level, until the player is at home. The last test plays nothing but reads the scripts of the
 * package and measures their texts.
 */
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Progress/LevelUpNotice.h"
#include "Tutorial/TutorialCutscene.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {

class CutsceneTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("busy");
        enterFarm();
    }

    // Writes the steps as a script in the first search path and starts it. The steps are the
    // inside of a JSON array, parted by commas. The script stays in the map when it has finished
    // or still waits for its turn, so the reference can be asked about both.
    static TutorialScript& begin(const std::string& steps)
    {
        const std::string folder = Files::searchPaths().front();
        fs::create_directories(folder);
        // The name carries the current locale because the pattern's %s is filled with it.
        Files::write(folder + "/trial_" + STR::g_locale + ".json", R"({"tutorial": [)" + steps + "]}");
        // Without this, an earlier lookup of the same name could still answer for the file just
        // written.
        Files::forgetLookups();
        EXPECT_TRUE(TutorialMgr::playCutscene("TRIAL", "trial_%s.json"));
        wait(0.1);
        return *TutorialMgr::g_tutorialMap.at("TRIAL");
    }
    // One step with a spoken line. Both arguments are pasted into the JSON as they are, so a
    // quotation mark in the text would break it, and more has to hold at least one complete
    // member.
    static std::string line(const std::string& text, const std::string& more = R"("touch_to_end": true)")
    {
        return R"({"type": "cutscene", "uxf_name": "cutscene_talk", "comments": {"comment": ")" + text +
               R"("}, )" + more + "}";
    }
    // Gives the whole line, even while it is still being written out; text("comment") is used
    // where the part already visible matters.
    static std::string talk()
    {
        const auto* label = shown<LabelTalk>();
        return label ? label->fullText() : "(none)";
    }
    static void tapAnywhere()
    {
        Input::tap({20, 200});
        wait(0.1);
    }
    // A scene turns the zoom off and has to give it back, so this tells whether the farm is free
    // again.
    static bool isZoomAllowed() { return Stage::g_stage->mapLayer()->m_pinchEnabled; }
};

TEST_F(CutsceneTest, ATapShowsTheWholeLineAndTheNextOneEndsItIfTheStepAllows)
{
    const TutorialScript& script =
        begin(line("%%FARMNAME%% and %%FARMNAME%%", R"("touch_to_end": true, "comment_preprocessor": true)") +
              "," + line("%%FARMNAME%%", R"("time_to_end": 3)"));
    EXPECT_FALSE(isZoomAllowed());
    tapAnywhere();
    // Only the first placeholder is replaced, and only in a step that has comment_preprocessor;
    // the second line keeps its own.
    EXPECT_EQ(text("comment"), "Busy Bee and %%FARMNAME%%");
    // Comes just after the tap that completed the line. It must not end the step, or a quick
    // double tap would skip a line unread.
    tapAnywhere();
    EXPECT_EQ(talk(), "Busy Bee and %%FARMNAME%%") << "too early";
    wait(0.3);
    tapAnywhere();
    EXPECT_EQ(talk(), "%%FARMNAME%%");
    // The second line has been up for 0.1 + 2.5 + 0.1 = 2.7 seconds after the next tap. That is
    // less than its 3, and it has no touch_to_end, so it stays. The 0.6 that follow take it past
    // 3.
    wait(2.5);
    tapAnywhere();
    EXPECT_FALSE(script.finished);
    wait(0.6);
    EXPECT_TRUE(script.finished);
    EXPECT_TRUE(isZoomAllowed());
    judge();
}

TEST_F(CutsceneTest, TheAutoButtonIsRememberedAndPagesWaitForTheirOk)
{
    const TutorialScript& script =
        begin(line("One") + "," + line("Two") +
              R"(, {"type": "cutscene", "uxf_name": "cutscene_how_train", "touch_to_end": true})");
    tap("auto_btn");
    // Long enough for both lines to pass by themselves. The page after them then stops the script.
    wait(3);
    EXPECT_EQ(FileMgr::instance()->loadFile("autorun"), "auto");
    EXPECT_EQ(text("title_train_order"), STR::get("TUTO_TRAIN"));
    EXPECT_EQ(text("desc_train"), STR::getDescription("TUTO_TRAIN"));
    // The page has touch_to_end, but it also has an OK button, and only that one ends it.
    tapAnywhere();
    EXPECT_FALSE(script.finished);
    tap("btn_ok");
    wait(0.2);
    EXPECT_TRUE(script.finished);
}

TEST_F(CutsceneTest, AStepTakesOverOrReplacesAHiddenScreenAndTheLastOneFreesTheFarm)
{
    const TutorialScript& script =
        begin(line("One", R"("concurrent": true)") + "," + line("Two", R"("concurrent": true)") +
              R"(, {"type": "cutscene", "uxf_name": "cutscene_how_seed", "delay_time": 2})");
    // The Ref keeps the first screen alive after it has been replaced, so that its parent can
    // still be asked for below.
    const Ref<Node> first = script.cutscene.get();
    first->setVisible(false);
    until("the next step", [&] { return script.steps[1]->executed; });
    // The screen was only hidden when the second step ran and is visible again, so the step takes
    // it over instead of making another.
    first->setVisible(true);
    EXPECT_EQ(script.cutscene.get(), first.get());
    EXPECT_EQ(talk(), "Two");

    // This time it stays hidden through the delay of 2 seconds, and the third step puts a new
    // screen in its place.
    first->setVisible(false);
    untilShown("btn_ok");
    wait(0.5);
    EXPECT_FALSE(first->parent());
    EXPECT_EQ(script.cutscene.get(), shown<TutorialCutscene>());
    // The old screen's leaving must not free the farm while its successor is still up.
    EXPECT_FALSE(isZoomAllowed());
    tap("btn_ok");
    wait(0.2);
    EXPECT_TRUE(script.finished);
    EXPECT_TRUE(isZoomAllowed());
}

TEST_F(CutsceneTest, NeitherAMissingFileNorARemovalHoldsTheScript)
{
    // Faults have to be announced before they happen. The missing page causes both of these.
    expectFault("no_such_page");
    expectFault("Failed to load tutorial cutscene.");
    const TutorialScript& script =
        begin(R"({"type": "cutscene", "uxf_name": "no_such_page"}, {"type": "cutscene", "remove": true})");
    // The step without a page is passed over, and removing a scene when there is none ends at
    // once, so the script is through within the short wait of begin.
    EXPECT_TRUE(script.finished);
    EXPECT_FALSE(TutorialCutscene::isPlaying());
}

TEST_F(CutsceneTest, ARestartInTheMiddleLeavesTheFarmFree)
{
    begin(line("One") + "," + line("Two"));
    Stage::g_stage->clearOnRelogin();
    wait(0.2);
    EXPECT_FALSE(TutorialCutscene::isPlaying());
    restart();
    // The zoom that the broken-off scene had turned off must not stay off after the new start.
    EXPECT_TRUE(isZoomAllowed());
}

TEST_F(CutsceneTest, WhatWasQueuedForHisLevelsPlaysAtHomeInTurnAndOnlyOnce)
{
    const int level = InventoryMgr::instance()->getLevel();
    const auto isQueued = [](int at) {
        return FileMgr::instance()->isExist("cutsceneq", std::to_string(at));
    };
    // Queued while he visits a neighbour, so that nothing can begin yet.
    Comm::instance()->getUserHome(201, false);
    settle();
    for (const int at : {level - 1, level, level + 1})
        LevelUpNotice::queueLevelUpCutscene(at, "unlock_cutscene/unlock_train_%s.json");
    // The folder is open to its owner alone.
    EXPECT_EQ(
        fs::status(Files::writablePath() + "player_" + EnvMgr::instance()->mid + "/cutsceneq").permissions(),
        fs::perms::owner_all);
    wait(6);
    EXPECT_TRUE(isQueued(level));

    Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
    untilShown("auto_btn");
    // Both scenes that he has the level for leave the queue as soon as the first one begins, so a
    // restart would not play them again. The one for the next level stays.
    EXPECT_FALSE(isQueued(level - 1));
    EXPECT_FALSE(isQueued(level));
    EXPECT_TRUE(isQueued(level + 1)) << "he is not there yet";
    EXPECT_EQ(text("name"), "Tobbin");
    // Hides the screen, not the script: its next line brings a screen again, and the second scene
    // must not push in between.
    shown<TutorialCutscene>()->hide();
    untilShown("auto_btn");
    EXPECT_EQ(text("name"), "Uncle") << "the first scene goes on before the other begins";
}

TEST_F(CutsceneTest, WhatWaitsBehindAWindowAtHomeDoesNotBeginElsewhere)
{
    play("tap option_btn\n wait 0.6");
    // The open window holds the scene back. The script is in the map all the same, and begin
    // returns it.
    begin(line("One"));
    EXPECT_FALSE(TutorialCutscene::isPlaying());
    // Leaving home takes the window away, but the scene must not use that chance in another
    // player's farm.
    Comm::instance()->getUserHome(201, false);
    settle();
    wait(3);
    EXPECT_FALSE(TutorialCutscene::isPlaying());

    Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
    untilShown("auto_btn");
    EXPECT_EQ(talk(), "One");
}

TEST_F(CutsceneTest, WhoTellsOfALevelThatIsReachedOnAVisitDoesSoAtHome)
{
    // Sets the stored level with no experience. Up to level 14 the record of UNLOCK_HOUSE is taken
    // away as well, since with it the scene for 14 would not come.
    const auto beAt = [this](int level) {
        changePlayer([level](Json::Value& player) {
            player["status"]["level"] = level;
            player["status"]["exp"] = 0;
            if (level <= 14) // else he has his key
                player["tutorials"].removeMember("UNLOCK_HOUSE");
        });
    };
    for (const auto& [level, speaker] : {std::pair{24, "Miner"}, {14, "Uncle"}}) {
        SCOPED_TRACE(speaker);
        beAt(level - 1);
        restart();
        Comm::instance()->getUserHome(201, false);
        settle();
        wait(3);
        beAt(level);
        // He starts at level - 1 with 0 experience and gets exactly what that level needs: for 24,
        // the need of 23. That makes one level and no more. The stored player has been raised just
        // before, so both agree.
        Stage::g_stage->showExpEffect(Point{}, DataMgr::instance()->getNeedExp(level - 1), 0);
        untilShown("ok_btn");
        wait(1); // until it can be pressed
        tap("ok_btn");
        wait(3);
        // The notice of the level may show on a visit; the scene that belongs to it has to wait
        // for home.
        EXPECT_FALSE(TutorialCutscene::isPlaying());

        Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
        untilShown("auto_btn");
        EXPECT_EQ(text("name"), speaker);
    }
}

TEST_F(CutsceneTest, ALevelOrBuildingWithoutASceneIsNothingToWarnOf)
{
    // Cleared so that the loop below sees only what this test has logged.
    Log::clear();
    LevelUpNotice::queueLevelUpCutscene(InventoryMgr::instance()->getLevel(),
                                        "unlock_cutscene/unlock_23_%s.json");
    Stage::g_stage->mapLayer()->playQueuedCutscene();
    EXPECT_FALSE(shown<Building>()->showOpenCutscene());
    for (const std::string& logged : Log::lines())
        EXPECT_EQ(logged.find("empty file"), std::string::npos) << logged;
}

TEST_F(CutsceneTest, ASceneThatHasHandedOverToItsScreenDoesNotSwallowTheNextEventsFirstTap)
{
    begin(R"({"type": "open_limitedshop"})");
    tap("ok"); // none is running
    // The same call returned true within begin.
    EXPECT_FALSE(TutorialMgr::playCutscene("TRIAL", "trial_%s.json"));
}

TEST_F(CutsceneTest, TheLimitedShopIsIntroducedOnce)
{
    // The scene runs to its end by itself. The restart below shows that this is remembered beyond
    // the session.
    play("events LIMITED_SHOP\n restart\n tap limited_btn\n until auto_btn 2\n tap auto_btn\n wait 8");
    EXPECT_FALSE(TutorialCutscene::isPlaying());
    play("restart\n tap limited_btn\n wait 1");
    EXPECT_FALSE(TutorialCutscene::isPlaying());
}

TEST_F(CutsceneTest, AQueuedPathThatLeavesTheContentIsDropped)
{
    const int level = InventoryMgr::instance()->getLevel();
    // A real script that could be played, so it is the path and not a missing file that keeps it
    // from the screen.
    Files::write(folder.path + "outside.json", R"({"tutorial": [)" + line("Out") + "]}");
    // An absolute path, a pattern with conversions other than the one %s for the locale, and a
    // path that climbs out with "..". In a printf format %n writes to memory, so such a pattern
    // must never be used as one.
    for (const std::string& pattern : {folder.path + "outside.json", std::string("%n%n%s%s"),
                                       std::string("../bryni/unlock_cutscene/unlock_train_%s.json")}) {
        LevelUpNotice::queueLevelUpCutscene(level, pattern);
        Stage::g_stage->mapLayer()->playQueuedCutscene();
        wait(0.2);
        EXPECT_FALSE(TutorialCutscene::isPlaying()) << pattern;
        // The entry has to go even though nothing was played, or it would stay in the queue.
        EXPECT_FALSE(FileMgr::instance()->isExist("cutsceneq", std::to_string(level)));
    }
}

/// All that is said, in all languages; but only one building's of the scripts that they all share.
TEST_F(CutsceneTest, EveryLineFitsItsBoxAndEverySpeakerHasHisMood)
{
    int lines = 0;
    for (const auto& file : fs::recursive_directory_iterator(Files::packagePath())) {
        // The folder's name alone decides whether a file is taken for a script.
        const std::string place = file.path().parent_path().filename();
        if (!place.ends_with("_cutscene") && !place.ends_with("tutorial"))
            continue;
        if (place == "mastery_cutscene" && !file.path().filename().string().starts_with("bakery"))
            continue;
        SCOPED_TRACE(file.path().filename());
        Json::Value script;
        ASSERT_TRUE(json::parse(Files::read(file.path().string()), script));
        for (const Json::Value& step : script["tutorial"]) {
            const std::string kind =
                step.isMember("zev_name") ? "zev" : "uxf"; // the fishers and the house have their own word
            // Each member names a figure's screen and the sequence it is to play. A step without
            // this table gives a null value, which has no members, and the loop is passed over.
            for (const Json::Value& moods = step[kind + "_sequences"];
                 const std::string& figure : moods.getMemberNames())
                EXPECT_TRUE(Player::of(readUI(figure, nullptr))->has(moods[figure].asString())) << figure;
            // A popup keeps its texts under another key than a scene does.
            const Json::Value& texts = step[step["type"] == "popup" ? "doc_root_vars" : "comments"];
            if (!texts.isMember("comment"))
                continue;
            // Classes that the table does not know are allowed, as only the label is needed here.
            const auto screen = UIFile::read(step[kind + "_name"].asString(), ClassTable().allowUnknown());
            ASSERT_TRUE(screen);
            auto* label = dynamic_cast<Label*>(findTopmost(screen, "comment"));
            ASSERT_TRUE(label);
            label->setString(texts["comment"].asString());
            // Compares the height of the text as laid out with that of its box. Placeholders are
            // measured as they stand in the script.
            EXPECT_LE(label->textArea().size.height, label->size().height) << label->text();
            ++lines;
        }
    }
    // Guards the test itself: if the folders were not found or were all passed over, it would
    // otherwise succeed without having checked a line.
    EXPECT_GT(lines, 400);
}

} // namespace
