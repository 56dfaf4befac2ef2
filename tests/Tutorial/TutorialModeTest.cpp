// Scripts and their steps without the farm: in a mode with other keys and rules, as fishing and house have
// them.
#include "Tutorial/TutSeqCamera.h"
#include "Tutorial/TutSeqCondition.h"
#include "Tutorial/TutSeqControl.h"
#include "Tutorial/TutSeqCutscene.h"
#include "Tutorial/TutorialCamera.h"
#include "Tutorial/TutorialPopup.h"
#include "Tutorial/TutorialScript.h"
#include "tests/TestFolder.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

// A camera without a real map. It carries out movements and zooms at once and remembers the lock,
// so the tests can see what the steps asked of it.
struct RoomCamera : TutorialCamera
{
    bool hasMap() const override { return true; }
    void lockTouch(bool locked) override { isLocked = locked; }
    void closeSmallScreens() override {}
    // Answers that no screen is left open, so camera steps need not wait for one.
    bool closeAllScreens() override { return true; }
    // Nothing is centred here, so a step has to work out its own path through wayToMiddle and
    // moveBy.
    bool centerOn(const TutSeqCamera&) override { return false; }
    // The way is what the map must shift, the opposite of how the middle travels. From middle 0 to
    // 400 the way is -400, and moveBy(-400) gives 0 + 400 = 400. Partial moves add up in the same
    // way.
    Point wayToMiddle(Point onMap) const override { return middle - onMap; }
    void moveBy(Point way) override { middle = middle - way; }
    void setGliding(bool) override {}
    float zoom() const override { return scale; }
    void setZoom(float zoom) override { scale = zoom; }
    // Jumps to the target without easing, so the duration of such a step shows only in how long it
    // keeps the touches locked.
    void easeZoom(EASE_TYPE, float, float zoom, float) override { scale = zoom; }

    Point middle;
    float scale = 1;
    bool isLocked = false;
};

// Holds the progress that Room hands to TutorialMode. As a base named before TutorialMode it is
// built first; as members of Room these fields would not exist yet when TutorialMode's constructor
// is given them.
struct RoomProgress
{
    TutorialMode::Scripts loaded;
    TutorialMode::States savedStates;
    TutorialMode::Steps savedSteps;
    bool switchedOn = true;
};

struct Room : RoomProgress, TutorialMode
{
    // The keys differ from those in the farm's scripts. isLastSavedStepDone makes the last marked
    // step of a saved state count as done, and without liftsPopups a popup keeps the z order of
    // its step.
    explicit Room(Node* floor)
        : TutorialMode(loaded, savedStates, savedSteps, switchedOn,
                       {.fileKey = "zev_name",
                        .childrenKey = "ui_files",
                        .sequencesKey = "zev_sequences",
                        .residentKey = "house_resident_id",
                        .isLastSavedStepDone = true,
                        .liftsPopups = false}),
          floor(floor)
    {
    }

    Ref<TutSeq> makeStep(const std::string& type) const override
    {
        // Built anew on each call, so no two steps of a script share an object or its counters. A
        // type that is not listed makes at() throw.
        const std::map<std::string, Ref<TutSeq>> made = {
            {"camera", make<TutSeqCamera>()},       {"zoom", make<TutSeqZoom>()},
            {"ease_zoom", make<TutSeqEaseZoom>()},  {"cutscene", make<TutSeqCutscene>()},
            {"condition", make<TutSeqCondition>()}, {"popup", make<TutSeqPopup>()},
            {"setflag", make<TutSeqSetFlag>()}};
        return made.at(type);
    }
    Ref<CutscenePlayer> putUpCutscene(TutSeqCutscene& step) override
    {
        // The class table tells the reader which C++ class to build for each custom class name in
        // the UI file.
        const auto screen = readUI<CutscenePlayer>(
            step.shot.uxfName,
            ClassTable().add<CutscenePlayer>("TutorialCutscene").add<LabelTalk>("LabelTalk"));
        screen->setTutSeqCutscene(&step);
        floor->addChild(screen);
        return screen;
    }
    Node* stage() const override { return floor; }
    Node* ground() const override { return floor; }
    TutorialCamera* camera() override { return &view; }
    void showMainUI(bool show) override { hasHud = show; }
    // Appends, so that order and repetition stay visible: A followed by B gives AB, and setting A
    // twice would give AA.
    void setFlag(const std::string& name) override { flags += name; }

    // From here on the answers are fixed: nothing is in the way, held back or met beforehand.
    // Conditions can therefore end only through their own time or through a reported deed.
    int level() const override { return 1; }
    const char* indicatorGuideFile() const override { return ""; }
    bool isSavingCategory(const std::string&) const override { return false; }
    bool holdsBack(const std::string&) override { return false; }
    bool countsDeedsFor(const std::string&) const override { return true; }
    bool isInTheWay(Node*, const std::string&) const override { return false; }
    bool isMetAlready(const TutSeqCondition&) const override { return false; }
    bool isFlagSet(const std::string&) const override { return false; }
    bool indicateButton(const std::string&, bool) override { return false; }
    std::string listNamed(const std::string&) const override { return {}; }
    void indicateRow(const TutSeqIndicate&) override {}
    void hideRowIndicator(const std::string&) override {}
    Node* targetOf(const TutSeqPopup&) const override { return nullptr; }

    Node* floor;
    RoomCamera view;
    bool hasHud = true;
    std::string flags;
};

class TutorialModeTest : public WidgetTest
{
protected:
    TutorialModeTest()
    {
        // The content folders stay in the search path, because cutscenes and popups still read
        // their real UI files; the test folder is added for the scripts.
        std::vector<std::string> paths = m_contentPaths;
        paths.push_back(m_folder.path);
        Files::setSearchPaths(paths);
    }
    void TearDown() override
    {
        // The scripts go first, before the base class does its own cleaning up.
        room.clear();
        WidgetTest::TearDown();
    }

    // Loads a script, takes up whatever savedStates holds for ROOM, and starts it. The reference
    // is good until the next begin or room.clear.
    TutorialScript& begin(const std::string& steps)
    {
        room.clear();
        m_folder.put("room_en.json", R"({"tutorial": [)" + steps + "]}");
        // The file keeps its name from script to script, so what was remembered about earlier
        // lookups must go before loading.
        Files::forgetLookups();
        EXPECT_TRUE(make<TutorialScript>(room)->load("ROOM", "room_%s.json", false));
        // Saved progress has to be applied before ready lets the steps run; two frames then carry
        // the script to its first step that waits.
        room.restore("ROOM", true);
        room.ready("ROOM");
        frames(2);
        return *room.find("ROOM");
    }

    Room room{scene};

private:
    const std::vector<std::string> m_contentPaths = Files::searchPaths();
    TestFolder m_folder;
};

TEST_F(TutorialModeTest, ItsScriptsSpeakInItsOwnKeys)
{
    const TutorialScript& script = begin(R"(
        {"type": "cutscene", "zev_name": "cutscene_talk", "comments_langinfo": {"name": "OK"}, "time_to_end": 1,
         "ui_files": {"speaker": "talk_uncle"}, "zev_sequences": {"talk_uncle": "wink"}},
        {"type": "popup", "zev_name": "tutorial_finger", "concurrent": true},
        {"type": "condition", "house_resident_id": 4},
        {"type": "condition", "house_resident_id": -1})");
    EXPECT_EQ(::textOf(scene, "name"), STR::get("OK"));
    // ui_files puts the talk_uncle file inside the speaker node, so the sequence runs on that
    // node's first child and not on the speaker itself.
    EXPECT_EQ(Player::of(findTopmost(scene, "speaker")->children().front())->running(), "wink");
    EXPECT_FALSE(room.hasHud);
    // Outlasts the cutscene's one second, after which the main UI has to be back.
    frames(35);
    EXPECT_TRUE(room.hasHud);
    ASSERT_TRUE(script.findTutPopup(0));
    // On the farm popups are lifted far above everything else; here the default z order of 0 stays
    // as it is.
    EXPECT_EQ(script.findTutPopup(0)->z(), 0);
    // Ends the condition for resident 4 alone. The one with -1 accepts any resident, but the same
    // deed must not satisfy it too.
    room.report({.residentId = 4});
    frames(2);
    EXPECT_FALSE(script.finished);
    room.report({.residentId = 9}); // anybody will do
    frames(2);
    EXPECT_TRUE(script.finished);
}

TEST_F(TutorialModeTest, ItsSavedStateIncludesTheLastStepButTheFirstAloneIsNone)
{
    // One digit per step. In 01 the last step is done, which also completes the step before it
    // despite its 0. In 10 the first step alone is marked, and that counts as no progress.
    for (const auto& [state, isThrough] : {std::pair{"01", true}, {"10", false}, {"00", false}}) {
        room.savedStates["ROOM"] = state;
        const TutorialScript& script = begin(R"({"type": "condition"}, {"type": "condition"})");
        EXPECT_EQ(script.finished, isThrough) << state;
        EXPECT_EQ(script.steps[0]->completed, isThrough) << state;
    }
}

TEST_F(TutorialModeTest, ItsCameraIsMovedAndNoStepThatIsCutShortKeepsTheTouchesLocked)
{
    const std::string steps[] = {
        R"({"type": "camera", "destination_x": 400, "duration": 1})",
        R"({"type": "zoom", "destination_zoom": 2, "duration": 1})",
        R"({"type": "ease_zoom", "destination_zoom": 3, "duration": 1, "ease_type": "EASE_IN"})"};
    for (const std::string& step : steps) {
        begin(step);
        frames(10);
        EXPECT_TRUE(room.view.isLocked) << step;
        // Clearing after 10 frames breaks the step off well within its one second, so the step
        // itself has to release the lock.
        room.clear();
        EXPECT_FALSE(room.view.isLocked) << step;
    }
    const TutorialScript& script = begin(steps[0] + "," + steps[1]);
    // Long enough for both steps of one second each, one after the other.
    frames(70);
    EXPECT_TRUE(script.finished);
    EXPECT_NEAR(room.view.middle.x, 400, 0.01);
    EXPECT_EQ(room.view.scale, 2);
}

TEST_F(TutorialModeTest, AScriptThatIsResetWaitsAndCountsAsAtFirst)
{
    TutorialScript& script = begin(R"({"type": "setflag", "flag": "A", "delay_time": 1},
        {"type": "condition", "item_id": 7, "item_ready_count": 2}, {"type": "setflag", "flag": "B"},
        {"type": "condition"})");
    // The second run shows what a reset forgets. A delay left over would set A within the first 15
    // frames, and a kept count would set B at the first report already.
    for (int run = 1; run <= 2; ++run) {
        SCOPED_TRACE(run);
        frames(15);
        EXPECT_EQ(room.flags, "");
        frames(20);
        for (const char* expected : {"A", "AB"}) {
            // Half of the two that the condition asks for, so the first report leaves A and the
            // second leads on to AB.
            room.report({.itemId = 7, .itemReadyCount = 1});
            frames(2);
            EXPECT_EQ(room.flags, expected);
        }
        // Room only ever appends flags, so they are emptied by hand; the reset script then needs
        // ready again before it runs.
        room.flags.clear();
        script.reset();
        room.ready("ROOM");
    }
}

} // namespace
