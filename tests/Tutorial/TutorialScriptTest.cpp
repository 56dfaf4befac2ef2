// The rules of scripts and their steps, each with a small script of its own on a farm that no tutorial leads.
#include "Base/STR.h"
#include "Buildings/Building.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Toolkit/NodeIndicator.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/TutorialPopup.h"
#include "Tutorial/VisitEventMgr.h"
#include "engine/Files.h"
#include "engine/Sound.h"
#include "engine/View.h"
#include "tests/FarmTest.h"

namespace {

// The scripts below spell these ids out as plain numbers, so a change here has to be made in their
// text as well.
constexpr int kWheat = 100001, kBakery = 500010;
constexpr const char* kSaved = "TRAIN_BOX_TICKET"; // one of the categories that the server keeps

class TutorialScriptTest : public FarmTest
{
protected:
    void SetUp() override { enterFarm(); }

    void write(const std::string& text)
    {
        // The same file is used for each script, so writing replaces the one before; the pattern
        // test_%s.json finds it with en for the language.
        folder.put("scripts/test_en.json", text);
        std::vector<std::string> paths = Files::searchPaths();
        paths.push_back(folder.path + "scripts");
        Files::setSearchPaths(paths);
    }

    /// "#A" stands for a step that sets the flag A.
    TutorialScript& begin(std::string steps, const std::string& category = kSaved)
    {
        // Turns #A into a setflag object with the flag A. The inserted text holds no # itself, so
        // the loop ends once the last shorthand is replaced.
        for (std::size_t at; (at = steps.find('#')) != std::string::npos;)
            steps.replace(at, 2, R"({"type": "setflag", "flag": ")" + steps.substr(at + 1, 1) + R"("})");
        write(R"({"tutorial": [)" + steps + "]}");
        EXPECT_TRUE(TutorialMgr::playCutscene(category, "test_%s.json"));
        // Gives steps that need not wait the time to pass, so callers can check their flags at
        // once.
        wait(0.1);
        return *TutorialMgr::g_tutorialMap.at(category);
    }

    static std::string flags()
    {
        std::string letters;
        for (const std::string& flag : TutorialMgr::g_tutorialFlags)
            if (flag.size() == 1)
                letters += flag;
        return letters;
    }

    static void report(const TutorialDeed& deed)
    {
        TutorialMgr::checkTutorialConditions(deed);
        // Lets the steps that the deed has freed run before the caller looks.
        wait(0.1);
    }

    static MapLayer& map() { return *Stage::g_stage->mapLayer(); }
};

TEST_F(TutorialScriptTest, AScriptThatCannotBeReadIsLeftOutAndLocksNothing)
{
    expectFault("Tutorial step(sequence) is NULL.");
    // An empty file, broken JSON and an unknown step type. The last script is refused as a whole,
    // although its first step is a valid one.
    for (const char* text : {"", "{broken", R"({"tutorial": [{"type": "zoom"}, {"type": "juggle"}]})"}) {
        write(text);
        EXPECT_FALSE(TutorialMgr::playCutscene("BAD", "test_%s.json")) << text;
    }
    // This file can be read, so the refusals that follow are due to the pattern alone: one climbs
    // out of its folder, one has a second conversion, one is an absolute path and one is empty.
    write(R"({"tutorial": []})");
    for (const std::string& pattern : {std::string("../scripts/test_%s.json"), std::string("test_%s%n.json"),
                                       folder.path + "scripts/test_%s.json", std::string()})
        EXPECT_FALSE(TutorialMgr::playCutscene("BAD", pattern.c_str())) << pattern;
    EXPECT_FALSE(TutorialMgr::g_tutorialMap.contains("BAD"));

    expectFault("no_such_popup");
    expectFault("Failed to load tutorial popup.");
    // Popups without a file, with a missing file, or to be removed though never shown are passed
    // over, and the script still reaches its end.
    EXPECT_TRUE(begin(R"({"type": "popup"}, {"type": "popup", "uxf_name": "no_such_popup"},
                         {"type": "popup", "remove": true})")
                    .finished);
    judge();
}

TEST_F(TutorialScriptTest, StepsWaitForTheirDelayTheirLevelAndTheScreensInTheirWay)
{
    // The open silo screen must not hold the delayed skipblock, but the camera step has to wait
    // until it is closed.
    Stage::g_stage->openSiloUI();
    const TutorialScript& script =
        begin(R"(#A, {"type": "skipblock", "delay_time": 1}, #B, {"type": "camera"}, #C,
                                            {"type": "skipblock", "start_level": 9}, #D)");
    // Being made ready again while it already runs must not cut the delay short, so B is still
    // missing half a second later.
    TutorialMgr::readyTutorial(kSaved);
    wait(0.5);
    EXPECT_EQ(flags(), "A");
    wait(2);
    EXPECT_EQ(flags(), "AB");
    tap("close");
    wait(1);
    EXPECT_EQ(flags(), "ABC");
    // The level of 9 has not been reached, so the last skipblock keeps its place and D is never
    // set.
    EXPECT_FALSE(script.finished);
}

TEST_F(TutorialScriptTest, ASkipLevelLeavesOutAllUpToTheNextStartLevelButForItsFlags)
{
    // The farm's player has already reached level 8, so the first step skips everything before the
    // next step with a start_level. The empty condition in between is left out, but A is set all
    // the same.
    const TutorialScript& script = begin(R"({"type": "condition", "skip_level": 8}, {"type": "condition"}, #A,
                                            {"type": "condition", "start_level": 8, "user_level": 9}, #B)");
    EXPECT_EQ(flags(), "A");
    report({.userLevel = 8});
    EXPECT_FALSE(script.finished);
    // A level above the wanted 9 meets the condition too, so a player who passes several levels at
    // once does not get stuck.
    report({.userLevel = 10});
    EXPECT_TRUE(script.finished);
    EXPECT_FALSE(TutorialMgr::playCutscene(kSaved, "test_%s.json")) << "nothing is played twice";
}

TEST_F(TutorialScriptTest, EachConditionIsMetByItsOwnDeedAlone)
{
    // The deeds in inVain are reported in order and must leave the condition open. For
    // item_ready_count 3 they also add up: two reports of 1 count, the add count of 3 does not,
    // and the last deed makes the third.
    const struct
    {
        const char* keys;
        std::vector<TutorialDeed> inVain;
        TutorialDeed meets;
    } cases[] = {{R"("item_id": 7, "item_add_count": -1)",
                  {{.itemId = 7, .itemAddCount = 1}, {.itemId = 8, .itemAddCount = -1}, {.userLevel = 30}},
                  {.itemId = 7, .itemAddCount = -1}},
                 {R"("item_id": 7, "item_ready_count": 3)",
                  {{.itemId = 7, .itemReadyCount = 1},
                   {.itemId = 7, .itemAddCount = 3},
                   {.itemId = 7, .itemReadyCount = 1}},
                  {.itemId = 7, .itemReadyCount = 1}},
                 {R"("object_id": 7, "object_put_count": 1)",
                  {{.objectId = 7, .objectAddCount = 1}},
                  {.objectId = 7, .objectPutCount = 1}},
                 {R"("object_id": 7, "object_ready_count": 1)",
                  {{.objectId = 8, .objectReadyCount = 1}},
                  {.objectId = 7, .objectReadyCount = 1}},
                 {R"("resident_id": 7)", {{.residentId = 8}, {}}, {.residentId = 7}}};
    for (const auto& [keys, inVain, meets] : cases) {
        // The keys serve as category too. A finished category is not played again, so each case
        // needs a name of its own.
        const TutorialScript& script = begin(std::string(R"({"type": "condition", )") + keys + "}", keys);
        for (const TutorialDeed& deed : inVain)
            report(deed);
        EXPECT_FALSE(script.finished) << keys;
        report(meets);
        EXPECT_TRUE(script.finished) << keys;
    }
    // What the farm already has meets these conditions without a report: enough placed objects,
    // the bakery and the level.
    EXPECT_TRUE(begin(R"({"type": "condition", "object_id": 500001, "object_mapped_count": 9},
                         {"type": "condition", "object_id": 500010, "object_ready_count": 1},
                         {"type": "condition", "user_level": 8})")
                    .finished);
}

TEST_F(TutorialScriptTest, AScreenThatOpensEndsTheTimeOutAndAVisitDoesNotResumeTheLoop)
{
    const TutorialScript& script = begin(R"({"type": "condition", "time_to_end": 0.5}, #A,
        {"type": "condition", "class_id": "OrderBoardUI", "time_to_end": 1}, #B,
        {"type": "condition", "visit_user_id": 200}, #C)");
    // Together with the 0.1 seconds in begin this passes the first time-out of 0.5 but stays
    // within the second condition's one second.
    wait(0.6);
    Stage::g_stage->openOrderBoardUI();
    // Twice as long as the time-out. Once the board is open the limit no longer counts, so B has
    // to stay away.
    wait(2);
    EXPECT_EQ(flags(), "A");
    Stage::g_stage->closeAllUI();
    wait(0.5);
    VisitEventMgr::instance()->checkEventTrigger(201);
    // Step 4 is the visit condition, as each shorthand flag is a step of its own. Visiting 201
    // instead of 200 must leave it open.
    EXPECT_FALSE(script.steps[4]->stateDone);
    VisitEventMgr::instance()->checkEventTrigger(200);
    wait(0.1);
    EXPECT_TRUE(script.steps[4]->stateDone);
    // The visit marks the condition as done but does not let the script run on, so C is still
    // missing.
    EXPECT_EQ(flags(), "AB");
}

TEST_F(TutorialScriptTest, ProgressGoesToTheServerAndComesBack)
{
    const std::string steps =
        R"(#A, {"type": "condition", "resident_id": 1}, {"type": "skipblock", "save_point": true},
        {"type": "condition", "resident_id": 2}, {"type": "showmessage", "msg": "OK"},
        {"type": "hide_indicator", "global_key": "X"}, {"type": "condition", "resident_id": 3}, #B)";
    begin(steps);
    report({.residentId = 1});
    report({.residentId = 3}); // ahead of its turn
    settle();
    // One digit per step, from step 0. Step 1 is the resident who was met, step 4 the message, and
    // step 6 the condition met ahead of its turn.
    EXPECT_EQ(player()["tutorials"][kSaved]["state"], "01001010");
    // The save point is the skipblock, step 2.
    EXPECT_EQ(player()["tutorials"][kSaved]["step"], "2");

    restart();
    const TutorialScript& script = begin(steps);
    EXPECT_EQ(flags(), "A") << "what lasts of the passed steps is restored";
    // Step 6 is the last one marked, and on the farm such a step has to be done once more.
    // Resident 2 is not asked for again, so this one deed ends the script.
    report({.residentId = 3});
    EXPECT_TRUE(script.finished);
}

TEST_F(TutorialScriptTest, AFingerThatWasHiddenStaysSoWhenItsScreenOpensAgain)
{
    begin(
        R"({"type": "node_indicate", "global_key": "SHOP"}, {"type": "hide_indicator", "global_key": "SHOP"},
             {"type": "condition"})");
    // What is saved here covers the showing of the finger as well as its hiding; taking up the
    // showing alone would bring it back.
    TutorialMgr::saveTutorial(kSaved);
    begin("");
    EXPECT_FALSE(NodeIndicator::findGlobalKey("SHOP"));
}

TEST_F(TutorialScriptTest, TheOpeningOfABuildingHoldsOthersBackUntilItEndsOrTheGameRestarts)
{
    Building::s_openCutsceneCategory = "OPENING";
    begin(R"({"type": "condition", "resident_id": 1})", "OPENING");
    // This script has nothing to wait for, so a missing A shows that it is held back by the
    // opening that still runs.
    begin("#A", "OTHER");
    EXPECT_EQ(flags(), "");
    report({.residentId = 1});
    EXPECT_EQ(flags(), "A");
    EXPECT_TRUE(Building::isOpenCutsceneDone());

    Building::s_openCutsceneCategory = "POPUP";
    begin(R"({"type": "popup", "uxf_name": "tutorial_finger", "time_to_end": 1}, #B)", "POPUP");
    // Comes within the popup's one second. The wait of two seconds then outlasts it, so neither
    // the popup nor B may turn up late.
    TutorialMgr::globalClear();
    wait(2);
    EXPECT_TRUE(Building::isOpenCutsceneDone());
    EXPECT_FALSE(shown<TutorialPopup>());
    // A was set further up, so an empty result also shows that the flags have been cleared.
    EXPECT_EQ(flags(), "");
}

TEST_F(TutorialScriptTest, APopupIsMovedChangedAndTakenAwayByItsId)
{
    map().setZoom(0.75f);
    const TutorialScript& script = begin(R"(
        {"type": "popup", "popup_id": 4, "z_order": 5, "uxf_name": "tutorial_finger", "move_duration": 0, "destination_y": 70,
         "doc_root_vars": {"comment": "First"}, "time_to_end": 0.5},
        {"type": "popup", "popup_id": 4, "move_duration": 1, "destination_x": 300, "destination_y": 70, "time_to_end": 1.5},
        {"type": "popup", "popup_id": 4, "move_duration": 0, "destination_object_id": 500010, "destination_x": 700,
         "doc_root_vars": {"comment": "Second"}, "focus": true, "touch_to_end": true},
        {"type": "popup", "popup_id": 4, "remove": true})");
    // A reference of its own keeps the popup alive after its removal, so that its parent can still
    // be asked for at the end.
    const Ref<TutorialPopup> popup = script.findTutPopup(4);
    ASSERT_TRUE(popup);
    // The farm lifts popups by 10,000,000, to which the step's z_order of 5 is added.
    EXPECT_EQ(popup->z(), 10'000'005);
    // Now 1.7 seconds in. The second step began at about 0.5, so its move of one second is over
    // while the step itself lasts until about 2.0.
    wait(1.6);
    EXPECT_EQ(popup->position(), Point(300, 70));
    wait(2);
    Node* bakery = nullptr;
    ASSERT_TRUE(map().getObjectNode(kBakery, bakery));
    // With a destination object the x and y are an offset from that object, so the popup belongs
    // 700 to the right of the bakery.
    EXPECT_NEAR(popup->position().distanceTo(bakery->position() + Point{700, 0}), 0, 0.1);
    EXPECT_EQ(text("comment"), "Second");
    // Far to the right of the screen by its map position, it is drawn in the world about 80 from
    // the right edge, give or take 40.
    EXPECT_NEAR(popup->toWorld({}).x, View::designSize().width - 80, 40)
        << "it is brought in from far outside";

    // A tap beside the popup must not end the step; the next one hits it and does.
    host::playing::tap(popup->toWorld({0, 100}));
    wait(0.1);
    EXPECT_FALSE(script.finished);
    host::playing::tap(popup->toWorld({4, -30}));
    wait(0.2);
    EXPECT_TRUE(script.finished);
    EXPECT_FALSE(popup->parent());

    // A new category, because the one above has finished. Object 7 is not on the farm, so neither
    // finger nor signpost may appear.
    begin(R"({"type": "popup", "uxf_name": "tutorial_finger", "move_duration": 0, "signpost": true,
              "destination_object_id": 7})",
          "LOST");
    EXPECT_FALSE(shows("map_finger") || shows("signpost")) << "nobody is led to what is not there";
}

TEST_F(TutorialScriptTest, TheCameraArrivesAndGivesTheFarmBack)
{
    const TutorialScript& script = begin(R"(
        {"type": "camera", "destination_x": 1400, "destination_y": 900, "duration": 1}, #A,
        {"type": "zoom", "destination_zoom": 0.7, "duration": 1, "concurrent": true}, #B,
        {"type": "ease_zoom", "destination_zoom": 0.4, "duration": 1, "ease_type": "EASE_OUT_BACK"})");
    // Looks in on both flags: halfway to each the touches must be locked, and on arrival the same
    // map point must be in the middle of the screen, also while the zoom changes.
    for (const char* next : {"A", "AB"}) {
        wait(0.5);
        EXPECT_TRUE(Stage::g_stage->isAllTouchLocked());
        until(
            next, [&] { return flags() == next; }, 1);
        const Point middle = Rect({}, View::designSize()).center();
        EXPECT_NEAR(map().convertMapPosToLayerPos({1400, 900}).distanceTo(middle), 0, 1);
    }
    // EASE_OUT_BACK shoots past its target before it settles, so the scale is compared once the
    // last second is over.
    wait(1.2);
    EXPECT_TRUE(script.finished);
    EXPECT_NEAR(map().getMapScale(), 0.4f, 0.001f);
    EXPECT_FALSE(Stage::g_stage->isAllTouchLocked() || map().isCameraMoving());
}

TEST_F(TutorialScriptTest, FingersComeAndGoAndEffectsCreditNothing)
{
    const int wheat = InventoryMgr::instance()->getCount(kWheat);
    const TutorialScript& script = begin(R"(
        {"type": "jellbutton_indicate", "doc_root_var": "social_btn", "global_key": "K"},
        {"type": "node_indicate", "global_key": "SHOP"}, {"type": "node_indicate", "doc_root_var": "nowhere"},
        {"type": "show_effect", "effect_type": "COIN", "number_in_effect": 100, "concurrent": true},
        {"type": "show_effect", "effect_type": "ITEM", "effect_item_id": 100001, "number_in_effect": 3, "concurrent": true},
        {"type": "condition", "resident_id": 1},
        {"type": "hide_indicator", "global_key": "K"}, {"type": "hide_indicator", "global_key": "SHOP"},
        {"type": "tutorial_end"}, #A)");
    // The finger on the button and the one for SHOP. The step that names a node which does not
    // exist adds none and does not stop the script.
    EXPECT_EQ(NodeIndicator::getIndicatorMap().size(), 2u);
    EXPECT_TRUE(TutorialMgr::g_tutorialFlags.contains("SILO_OPEN"));
    report({.residentId = 1});
    EXPECT_TRUE(NodeIndicator::getIndicatorMap().empty());
    EXPECT_TRUE(script.finished);
    // tutorial_end finishes the script on the spot, so the flag behind it is never set.
    EXPECT_EQ(flags(), "");
    // Gives the flying coins and wheat time to land; only then does the unchanged stock prove
    // something.
    wait(3);
    EXPECT_EQ(InventoryMgr::instance()->getCount(kWheat), wheat);
    judge();
}

TEST_F(TutorialScriptTest, ADeedCountsAheadOfItsLessonUnlessItMayMeanSomethingElse)
{
    begin(R"({"type": "condition", "resident_id": 1}, {"type": "condition", "resident_id": 2}, #A,
             {"type": "condition", "resident_id": 3, "counts_ahead": false}, #B)");
    // Reported in reverse. Resident 2 is remembered, so after resident 1 the script runs through
    // to A. Resident 3 does not count ahead and has to be met again for B.
    for (const int resident : {3, 2, 1})
        report({.residentId = resident});
    EXPECT_EQ(flags(), "A");
    report({.residentId = 3});
    EXPECT_EQ(flags(), "AB");
}

TEST_F(TutorialScriptTest, SequencesMusicAndReportsDoNotHoldTheScript)
{
    const TutorialScript& script = begin(R"(
        {"type": "animate", "doc_root_var": "hud_gem_btn", "timeline_name": "hide"},
        {"type": "animate", "doc_root_var": "nowhere", "timeline_name": "hide"},
        {"type": "bgm", "play": true, "filename": "bgm_battle.mp3"}, {"type": "bgm", "play": false},
        {"type": "plumvex", "plumvex_str": "FIRST_LESSON"}, {"type": "plumvex"})");
    // Finished within the short wait in begin, so none of these steps waits for its sequence or
    // its music.
    EXPECT_TRUE(script.finished);
    EXPECT_EQ(Music::playing(), "bgm_battle.mp3");
    wait(1);
    EXPECT_FALSE(shows("hud_gem_btn")) << "the sequence is that of the file in which the node stands";
    const std::string journal = Files::read(Files::writablePath() + "events.jsonl");
    EXPECT_NE(journal.find(R"("step":"FIRST_LESSON")"), std::string::npos);
    // The second plumvex step has no text and must leave no entry in the journal.
    EXPECT_EQ(journal.find(R"("step":"")"), std::string::npos);
}

TEST_F(TutorialScriptTest, AStepThatOpensAScreenHoldsItsScriptUnlessItIsConcurrent)
{
    phone.setEvents("ORDER_COUNT");
    // Needed for the game to take up the events that were just set.
    restart();
    begin(R"({"type": "open_eventboard"}, #A)", "HELD");
    untilShown("more"); // the board is introduced at its first opening
    // The step is not concurrent, so A has to wait while the board is open.
    EXPECT_EQ(flags(), "");

    // Clears away the open board and the script it holds, so that the next cases start from a
    // plain farm.
    restart();
    const auto open = [this](const std::string& type) {
        // The type is also the category, which gives each case a script that has not been played.
        // It must be finished although the screen it opened is still up.
        EXPECT_TRUE(begin(R"({"concurrent": true, "type": ")" + type + R"("})", type).finished) << type;
    };
    // None of these events is running, so each step brings up the closing message instead of a
    // screen. It is dismissed each time, so that the next case cannot mistake it for its own.
    for (const char* ofNoRunningEvent :
         {"open_limitedshop", "open_secretshop", "open_puzzleevent", "open_conposeevent", "open_mixgacha",
          "open_battle_combat", "open_ranking", "open_contribution"}) {
        open(ofNoRunningEvent);
        untilShown(STR::get("COUPON_EVENT_CLOSE"));
        tap("ok");
        untilGone(STR::get("COUPON_EVENT_CLOSE"));
    }
}

} // namespace
