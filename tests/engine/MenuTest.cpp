/*
 * Presses buttons in a menu with simulated fingers and compares the text they write with what is
 * expected. A button adds "+" when pressed, "-" when let go and "!" when it fires, and told() runs
 * frames and hands over what was written since the last call, so the order of events is checked
 * along with their number. The menu sits in a popup inside the scene, which lets the tests close
 * any of the three levels under a held finger. The last test needs no scene and looks at which
 * picture a button shows.
 */
#include "engine/Menu.h"
#include "tests/EngineTest.h"

namespace {

/// Writes down its presses, and fires again and again while it is held.
struct RepeatingButton : ImageButton
{
    RepeatingButton(std::string& story, std::string name) : story(story)
    {
        setName(std::move(name));
        setSize({40, 40});
        setHandler([this](Node*) { this->story += this->name() + "! "; });
    }
    void selected() override
    {
        story += name() + "+ ";
        // 0.1 seconds are three frames, so a press that is let go sooner fires through its release
        // alone. A button that is never told to let go would keep firing, which the tests would
        // see as further "!".
        schedule("repeat", every(0.1f), [this](float) { activate(); });
    }
    void unselected() override
    {
        story += name() + "- ";
        unschedule("repeat");
    }
    std::string& story;
};

class MenuTest : public EngineTest
{
protected:
    MenuTest()
    {
        popup = inScene<Layer>();
        menu = make<Menu>();
        popup->addChild(menu);
        a = button("a", 100);
        b = button("b", 200);
    }
    Ref<RepeatingButton> button(const std::string& name, float x, Node* parent = nullptr)
    {
        auto made = make<RepeatingButton>(story, name);
        made->setPosition({x, 100});
        (parent ? parent : menu.get())->addChild(made);
        return made;
    }
    // Empties the story as it returns it, so an expectation covers just the frames since the
    // previous one.
    std::string told(int frameCount = 1)
    {
        frames(frameCount);
        return std::exchange(story, "");
    }

    std::string story;
    Ref<Layer> popup;
    Ref<Menu> menu;
    Ref<RepeatingButton> a, b;
};

constexpr Point kOnA{110, 110}, kOnB{210, 110}, kBeside{150, 110};

TEST_F(MenuTest, FiresAfterTheReleaseAndOnlyTheButtonFirstTouched)
{
    Input::tap(kOnA);
    Input::tap(kOnA);
    EXPECT_EQ(told(), "a+ a- a! a+ a- a! ");

    Input::fingerDown(1, kOnA);
    EXPECT_EQ(told(), "a+ ");
    Input::fingerMove(1, kOnB);
    EXPECT_EQ(told(), "a- ");
    Input::fingerMove(1, kOnA);
    EXPECT_EQ(told(), "a+ ");
    // The menu is still following finger 1, so a second finger presses nothing, not even another
    // button.
    Input::fingerDown(2, kOnB);
    EXPECT_EQ(told(), "");
    Input::fingerUp(1, kBeside);
    EXPECT_EQ(told(), "a- ");
}

TEST_F(MenuTest, ADisabledButtonLetsTheTouchThrough)
{
    auto above = make<Menu>();
    scene->addChild(above);
    auto cover = button("cover", 100, above);
    // Large enough to lie over the button a as well, so the tap below reaches a only if the
    // disabled cover declines it.
    cover->setScale(1000);
    Input::tap(kOnA);
    EXPECT_EQ(told(), "cover+ cover- cover! ");
    cover->setEnabled(false);
    Input::tap(kOnA);
    EXPECT_EQ(told(), "a+ a- a! ");
}

TEST_F(MenuTest, AHeldButtonIsLetGoWhenItsPlaceCloses)
{
    // Each way closes with false and opens again with true. The popup can be put back after its
    // removal because the fixture holds a reference to it.
    const std::pair<const char*, std::function<void(bool open)>> ways[] = {
        {"menu disabled", [&](bool open) { menu->setEnabled(open); }},
        {"button disabled", [&](bool open) { a->setEnabled(open); }},
        {"button hidden", [&](bool open) { a->setVisible(open); }},
        {"popup hidden", [&](bool open) { popup->setVisible(open); }},
        {"popup removed", [&](bool open) { open ? scene->addChild(popup) : popup->removeFromParent(); }},
    };
    for (const auto& [way, setOpen] : ways) {
        SCOPED_TRACE(way);
        Input::fingerDown(1, kOnA);
        // Four frames hold the press and one repeat. The nine after closing would hold three more
        // if the repeat went on, and the "-" may come once only.
        EXPECT_EQ(told(4), "a+ a! ");
        setOpen(false);
        EXPECT_EQ(told(9), "a- ");
        setOpen(true);
        // The finger was down all along, but reopening does not give it the button back, so its
        // release fires nothing.
        Input::fingerUp(1, kOnA);
        EXPECT_EQ(told(), "");
        Input::tap(kOnA);
        EXPECT_EQ(told(), "a+ a- a! ");
    }
}

TEST_F(MenuTest, AFingerThatLostItsButtonDoesNotLiftTheNextOne)
{
    Input::fingerDown(1, kOnA);
    EXPECT_EQ(told(), "a+ ");
    // Closed and opened again with no frame between: a must be let go all the same, and the menu
    // is free for finger 2. The late release of finger 1 must then not count as the release of b.
    menu->setEnabled(false);
    menu->setEnabled(true);
    Input::fingerDown(2, kOnB);
    EXPECT_EQ(told(), "a- b+ ");
    Input::fingerUp(1, kOnA);
    EXPECT_EQ(told(), "");
    Input::fingerUp(2, kOnB);
    EXPECT_EQ(told(), "b- b! ");
}

TEST_F(MenuTest, AHandlerMayRemoveItsScreen)
{
    // Drops the scene's hold on the popup and the test's own references while the handler runs.
    // The sender, its menu and the popup still have to be alive for the two names set afterwards.
    a->setHandler([&](Node* sender) {
        popup->removeFromParent();
        popup = menu = nullptr;
        a = nullptr;
        sender->setName("still there");
        sender->parent()->parent()->setName("too");
    });
    Input::tap(kOnA);
    EXPECT_EQ(told(), "a+ a- ");
}

TEST(ImageButtonTest, ShowsOneOfItsPictures)
{
    auto picture = [](Size size) {
        auto node = make<Node>();
        node->setSize(size);
        node->setAnchor({0.5f, 0.5f});
        return node;
    };
    auto button = make<ImageButton>();
    const auto normal = picture({40, 20}), pressed = picture({60, 20}), disabled = picture({40, 20});
    const auto shown = [&] {
        std::vector<Node*> shown;
        for (const auto& child : button->children())
            if (child->isVisible())
                shown.push_back(child);
        return shown;
    };
    const auto only = [](Node* node) { return std::vector<Node*>{node}; };

    button->setNormalImage(normal);
    EXPECT_EQ(button->size(), (Size{40, 20}));
    // A state without a picture of its own keeps what was shown: pressed falls back to the normal
    // picture here, and disabled to the pressed one further down.
    button->selected();
    EXPECT_EQ(shown(), only(normal));
    button->setSelectedImage(pressed);
    EXPECT_EQ(shown(), only(pressed));
    // Half of 40 × 20: the button keeps the size of its normal picture, and the wider pressed one
    // is centred on it.
    EXPECT_EQ(pressed->position(), (Point{20, 10}));
    button->setEnabled(false);
    EXPECT_EQ(shown(), only(pressed));
    button->setDisabledImage(disabled);
    EXPECT_EQ(shown(), only(disabled));

    // A picture that replaces another takes over its place, even one set by hand, instead of being
    // centred again.
    disabled->setPosition({7, 7});
    const auto other = picture({10, 10});
    button->setDisabledImage(other);
    EXPECT_EQ(shown(), only(other));
    EXPECT_EQ(other->position(), (Point{7, 7}));
}

} // namespace
