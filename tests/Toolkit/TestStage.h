// A stage with a map, as the toolkit meets one: it notes what it is told.
#pragma once

#include "Toolkit/LayerTouchDispatcher.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/UILayer.h"
#include "tests/EngineTest.h"

/// Notes the touches that it gets under its name.
class TestTarget : public LayerTouch
{
public:
    // The story is kept by reference, so the string has to outlive the target.
    TestTarget(std::string& story, const std::string& name, Rect area, int priority)
        : story(story), priority(priority)
    {
        setName(name);
        setPosition(area.origin);
        setSize(area.size);
    }
    bool pbTouchBegan(Touch*) override { return note("+"); }
    // The note comes first, so a move is on record even when keepsMoves is false and the answer
    // lets it go on to others.
    bool pbTouchMoved(Touch*) override { return note("~") && keepsMoves; }
    bool pbTouchEnded(Touch*) override { return note("-"); }
    bool pbTouchCancelled(Touch*) override { return note("x"); }
    void onTouchLost() override { note("lost"); }
    // Leaves the priority where the router can compare it, or 0 for a miss. A target of priority
    // 0, as the stage's map is, therefore never reports itself as selected.
    bool isSelected(Point world) override
    {
        m_selectionPriority = hit(world) ? priority : 0;
        return m_selectionPriority > 0;
    }
    bool inMovable() override { return moving; }
    void setSelected(bool selected) override { note(selected ? "selected" : "deselected"); }
    bool yieldsToPictures() const override { return yields; }

    std::string& story;
    int priority;
    bool keepsMoves = true;
    bool moving = false;
    bool yields = false;

private:
    // Writes the name, the sign and a space, such as "barn+ ", and answers true so that a handler
    // can return the result directly.
    bool note(const char* what)
    {
        story += name() + what + " ";
        return true;
    }
};

class TestStage : public LayerTouchDispatcher, public ScreenHost
{
public:
    explicit TestStage(std::string& story) : story(story) { becomeCurrent(); }
    bool init() override
    {
        // Made before the base class starts, so the map is there from its first moment. It begins
        // at the world's origin, which makes positions on the map equal to positions in the world.
        map = make<TestTarget>(story, "map", Rect(0, 0, 568, 320), 0);
        addChild(map);
        return LayerTouchDispatcher::init();
    }
    Layer* hostLayer() override { return this; }
    void onCloseUI(UILayer* screen) override { story += "closed " + screen->name() + " "; }
    void onUIShown() override { ++shownScreens; }
    void onUIHidden() override { --shownScreens; }
    void openGemShopUI() override { story += "gemshop "; }
    // Null until a test sets currentScreen, whose reference also keeps that screen alive.
    UILayer* getCurUI() override { return currentScreen; }
    void closeModaless() override { story += "no screen "; }
    void msgAndRestart(const std::string& message, const std::string&) override
    {
        story += "restart " + message;
    }
    void onZoom(Touch*, Touch*) override { story += "zoom "; }
    void onZoomEnd() override { story += "zoomend "; }

    std::string& story;
    Ref<TestTarget> map;
    int shownScreens = 0;
    Ref<UILayer> currentScreen;

protected:
    bool routesTouches() const override { return true; }
    // The target for touches that nothing else takes; its own isSelected() would not offer it.
    LayerTouch* routedMap() override { return map; }
};

class StageTest : public EngineTest
{
protected:
    void SetUp() override { stage = inScene<TestStage>(story); }
    void TearDown() override
    {
        // Releases the stage while the engine is still up.
        stage = nullptr;
        EngineTest::TearDown();
    }

    // Puts a target on the map. Among equal priorities the one added later lies on top, so the
    // order of calls matters to a test.
    Ref<TestTarget> onMap(const std::string& name, Rect area, int priority)
    {
        auto target = make<TestTarget>(story, name, area, priority);
        stage->map->addChild(target);
        return target;
    }
    /// What was noted since the last call.
    std::string told() { return std::exchange(story, ""); }
    static void tap(Point at)
    {
        Input::tap(at);
        // Runs a frame so that the touch has been handled before the caller reads the story.
        frames(1);
    }

    // Declared before the stage and so destroyed after it, as the stage and its targets hold
    // references to this string.
    std::string story;
    Ref<TestStage> stage;
};
