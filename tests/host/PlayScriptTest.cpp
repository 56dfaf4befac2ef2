/*
 * Runs short scripts of player commands against small scenes and checks what the nodes received,
 * what the script reports as its fault, and how far the clock moved. Layers write each touch into
 * a shared story string, so a test reads the order of events as one line of text. A script that
 * fails returns false and keeps its fault until the test asks for it. The later tests cover
 * waiting for other threads, the printed tree of nodes, and faults that a script file announces
 * beforehand.
 */
#include "host/PlayScript.h"

#include "engine/EditBox.h"
#include "engine/Errand.h"
#include "engine/Faults.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/MainThread.h"
#include "engine/View.h"
#include "host/VisibleNodes.h"
#include "tests/EngineTest.h"

#include <filesystem>
#include <fstream>
#include <thread>

namespace {

class PlayScriptTest : public EngineTest
{
protected:
    PlayScriptTest() : folder(std::filesystem::temp_directory_path() / "play-script-test") {}
    // Removes what scripts and tests have written, so that no run finds the files of an earlier
    // one.
    ~PlayScriptTest() override { std::filesystem::remove_all(folder); }

    /// Notes on the story what is done to it.
    struct Area : Layer
    {
        Area(std::string& story, std::string name, Rect area) : story(story)
        {
            setName(std::move(name));
            setPosition(area.origin);
            setSize(area.size);
            enableTouch();
        }
        bool onTouchBegan(Touch* touch, TouchEvent*) override
        {
            // A refused touch goes on to the layers below, which is how areas in different places
            // share one scene.
            if (!hit(touch->location()))
                return false;
            story += name() + " down ";
            return true;
        }
        // Adds up the single steps, so the sum is the whole way however many frames a drag takes.
        void onTouchMoved(Touch* touch, TouchEvent*) override { way += touch->delta(); }
        void onTouchEnded(Touch*, TouchEvent*) override { story += "up "; }
        std::string& story;
        Point way;
    };

    Ref<Area> area(const std::string& name, Rect place) { return inScene<Area>(story, name, place); }
    Ref<Label> label(const std::string& text, Point place)
    {
        const auto label = inScene<Label>(text);
        label->setPosition(place);
        return label;
    }
    bool play(std::string_view commands) { return script.play(commands); }

    std::string story;
    std::filesystem::path folder;
    // Built from the folder, which therefore has to stay declared above it.
    host::PlayScript script{folder};
};

TEST_F(PlayScriptTest, TapsByPlaceNameAndText)
{
    area("shop", {0, 0, 100, 100});
    area("farm", {200, 0, 100, 100});
    label("Plant seeds", {250, 50});

    EXPECT_TRUE(play("tap 10 20")) << script.fault();
    // Reads the story and empties it in one go, so each check sees only the touches of its own
    // command.
    EXPECT_EQ(std::exchange(story, ""), "shop down up ");
    EXPECT_TRUE(play("tap farm  # by its name")) << script.fault();
    EXPECT_EQ(std::exchange(story, ""), "farm down up ");
    // The label stands at 250, 50, inside the farm's area from 200 to 300, so a tap on the text
    // lands on the farm.
    EXPECT_TRUE(play("# by its text\n\ntap \"Plant seeds\"\n")) << script.fault();
    EXPECT_EQ(std::exchange(story, ""), "farm down up ");
}

TEST_F(PlayScriptTest, TheTopmostOfEqualNamesIsMeant)
{
    area("ok", {0, 0, 100, 100});
    // Added later and so drawn on top; once it is hidden, the name has to lead to the lower one.
    const auto above = area("ok", {200, 0, 100, 100});
    play("tap ok");
    EXPECT_EQ(host::findVisible("ok")->node, above);
    above->setVisible(false);
    EXPECT_NE(host::findVisible("ok")->node, above);
}

TEST_F(PlayScriptTest, DragsAllTheWay)
{
    const auto map = area("map", {0, 0, 400, 300});
    EXPECT_TRUE(play("drag 300 200 100 150 0.5"));
    // From 300, 200 to 100, 150 is -200 across and -50 up.
    EXPECT_FLOAT_EQ(map->way.x, -200);
    EXPECT_FLOAT_EQ(map->way.y, -50);
    EXPECT_EQ(story, "map down up ");
}

TEST_F(PlayScriptTest, ExpectationsThatFailNameTheLine)
{
    const auto title = label("Sunny\nHill", {100, 100});
    // The label breaks its text over two lines; a space in the script matches that line break.
    EXPECT_TRUE(play("expect \"Sunny Hill\"\nexpect-not Rain")) << script.fault();
    EXPECT_EQ(script.fault(), "");

    EXPECT_FALSE(play("wait 0.1\nexpect Rain\nexpect \"Sunny Hill\""));
    EXPECT_EQ(script.fault(), "script, line 2: expect Rain: it is not on the screen");
    EXPECT_FALSE(play("expect-not \"Sunny Hill\""));

    title->setOpacity(0);
    EXPECT_TRUE(play("expect-not \"Sunny Hill\"")) << "faded away";
    title->setOpacity(255);
    // The text is still there and opaque, but wholly to the right of the visible area, and that
    // counts as not shown.
    title->setPosition(View::designSize().width + 100, 0);
    EXPECT_TRUE(play("expect-not \"Sunny Hill\"")) << "beside the screen";
}

TEST_F(PlayScriptTest, FaultyLinesAreRefused)
{
    for (const auto& [line, why] :
         std::map<std::string, std::string>{{"dance", "no such command"},
                                            {"tap", "write tap NAME or tap X Y"},
                                            {"tap 1 2 3", "write tap NAME or tap X Y"},
                                            {"wait long", "\"long\" is no number"},
                                            {"key left", "no such key"},
                                            {"type Hello", "no text is being edited"}}) {
        EXPECT_FALSE(play(line));
        EXPECT_NE(script.fault().find(why), std::string::npos) << script.fault();
    }
    EXPECT_FALSE(script.playFile("/nowhere/a.play"));
}

TEST_F(PlayScriptTest, TimeIsThatOfTheTestClock)
{
    const auto start = Clock::seconds();
    const auto frame = Engine::frameCount();
    EXPECT_TRUE(play("clock +3600"));
    EXPECT_EQ(Clock::seconds() - start, 3600);
    // The jump is made at once and not played through frame by frame.
    EXPECT_LT(Engine::frameCount() - frame, 5u);
    EXPECT_TRUE(play("wait 100"));
    // The 3600 of the jump and the 100 of the wait add up.
    EXPECT_GE(Clock::seconds() - start, 3700);
}

TEST_F(PlayScriptTest, WaitsForWhatAnotherThreadBrings)
{
    // The lambda owns the Errand for as long as the thread works. Meanwhile the 0.1 seconds of
    // until must not run out, although the thread sleeps for 200 real milliseconds.
    std::thread server([this, errand = std::make_unique<Errand>()] {
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        // Nodes belong to the main thread, so the label is made there and not on this one.
        MainThread::post([this] { label("Welcome", {100, 100}); });
    });
    EXPECT_TRUE(play("until Welcome 0.1")) << script.fault();
    // A thread has to be joined before its object is destroyed. With the errand gone too, the next
    // until runs into its limit.
    server.join();
    EXPECT_FALSE(play("until Goodbye 0.1"));
}

TEST_F(PlayScriptTest, TheTreeListsWhatCanBeSeen)
{
    const auto house = inScene<Node>(); // a map object: no size of its own
    house->setName("house");
    house->setPosition(100, 100);
    const Ref<Node> roof = make<Node>();
    roof->setSize({40, 20});
    house->addChild(roof);
    // Hidden, so it must be missing from the list.
    inScene<Node>()->setVisible(false);

    EXPECT_TRUE(play("tree farm.txt")) << script.fault();
    std::ifstream file(folder / "farm.txt");
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    // Places are those of centres: the roof's corner is at 100, 100 and half its size is 20, 10,
    // which gives 120, 110. The house has no size and is listed with the extent of its child.
    EXPECT_EQ(text, "Scene at 284 160, 568 x 320\n  Node \"house\" at 120 110, 40 x 20\n"
                    "    Node at 120 110, 40 x 20\n");
}

TEST_F(PlayScriptTest, FingersGoFromNodeToNode)
{
    const auto seeds = area("seeds", {0, 0, 100, 100});
    area("field", {200, 100, 100, 100});
    EXPECT_TRUE(play("drag seeds field 0.2\n press seeds\n move field 0.2\n move 250 50 0.1"));
    EXPECT_EQ(story, "seeds down up seeds down ");
    // From the centre of seeds to that of field is 200, 100. The drag and the first move each go
    // that way and the second move adds 0, -100, which makes 400, 100. The finger pressed second
    // is still down, so the story ends without "up".
    EXPECT_NEAR(seeds->way.distanceTo({400, 100}), 0, 0.01);
    EXPECT_TRUE(play("release\n hold field 1"));
    EXPECT_EQ(story, "seeds down up seeds down up field down up ");
}

TEST_F(PlayScriptTest, BackLeavesTheEditBoxBeforeThePage)
{
    struct Page : Layer
    {
        void onKeyReleased(Key) override { ++backs; }
        int backs = 0;
    };
    const auto page = inScene<Page>();
    page->setKeysEnabled(true);
    // While the box is being edited, the first back only ends the editing; the page must not hear
    // of it.
    inScene<EditBox>(Size{100, 20})->beginEditing();
    play("key back");
    EXPECT_FALSE(TextInput::editedBox());
    EXPECT_EQ(page->backs, 0);
    play("key back");
    EXPECT_EQ(page->backs, 1);
}

TEST_F(PlayScriptTest, AFileFailsByFaultsThatItDoesNotExpectAndByThoseThatStayAway)
{
    // Plays the commands from a file while a fault is due after half a second. Actions left from
    // the call before are stopped first, or their fault could fall into this run.
    const auto playsWithFault = [this](const char* commands) {
        const std::string file = script.pathOf("faults.txt");
        std::ofstream(file) << commands;
        scene->stopActions();
        scene->run(sequence({delay(0.5f), call([] { Faults::report("the hen is missing"); })}));
        return script.playFile(file);
    };
    EXPECT_TRUE(playsWithFault("expect-fault hen\nwait 1")) << script.fault();
    EXPECT_FALSE(playsWithFault("expect-fault cow\nwait 1"));
    // The name in front is that of the file without its ending, and the fault is charged to the
    // command that was running when it came.
    EXPECT_EQ(script.fault(), "faults, line 2: wait 1:\n    the hen is missing");
    // The script is over after 0.1 seconds, before the fault comes at 0.5, and an expected fault
    // that stays away is a failure.
    EXPECT_FALSE(playsWithFault("expect-fault hen\nwait 0.1"));
}

} // namespace
