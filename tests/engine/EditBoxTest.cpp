/*
 * Types into a text box through TextInput and checks the kept text, the caret and the order of
 * events. The fixture is the box's delegate and also listens to the keyboard, and both write into
 * one story, so a single comparison shows what happened and in which order. Keys and text go to
 * the box being edited, and without one they are lost.
 */
#include "engine/EditBox.h"
#include "engine/Menu.h"
#include "tests/EngineTest.h"

namespace {

class EditBoxTest : public EngineTest, public EditBoxDelegate
{
protected:
    EditBoxTest()
    {
        box = inScene<EditBox>(Size{200, 30});
        box->setPosition(200, 200);
        box->setDelegate(this);
        TextInput::setKeyboard([this](bool shown) { story += shown ? "keyboard " : "no-keyboard "; });
    }
    ~EditBoxTest() override { TextInput::setKeyboard({}); }
    // Lets go of the box before the base class tears down, so that this reference does not keep
    // the node alive any longer.
    void TearDown() override
    {
        box = nullptr;
        EngineTest::TearDown();
    }
    void onEditBegan(EditBox*) override { story += "began "; }
    void onEditEnded(EditBox* box) override { story += "ended:" + box->text() + " "; }
    void tap(Point at)
    {
        Input::tap(at);
        frames(1);
    }
    // Empties the story as well, so a second look tells just what came since.
    std::string told() { return std::exchange(story, ""); }

    Ref<EditBox> box;
    std::string story;
};

TEST_F(EditBoxTest, TakesWhatIsTypedUntilReturn)
{
    TextInput::type("lost");
    tap({110, 190});
    EXPECT_EQ(TextInput::editedBox(), box);
    // The line break is dropped without ending the edit, which takes the Return key. Of the two
    // Backspaces below, the first takes the ! and the second the whole seedling.
    TextInput::type("농장\n");
    TextInput::type("🌱!");
    TextInput::press(TextInput::Key::Backspace);
    TextInput::press(TextInput::Key::Backspace);
    TextInput::type("x");
    TextInput::press(TextInput::Key::Return);
    EXPECT_EQ(told(), "keyboard began no-keyboard ended:농장x ");
    TextInput::type("lost");
    EXPECT_EQ(box->text(), "농장x");
}

TEST_F(EditBoxTest, WhatIsTypedTakesThePlaceOfTheSelection)
{
    using enum TextInput::Key;
    const struct
    {
        std::vector<TextInput::Key> pressed;
        const char *typed, *kept;
    } cases[] = {{{}, "Larkfield", "Larkfield"},
                 {{Left}, "!", "My far!m"}, // the selection is gone, and the text stays
                 {{Backspace}, "", ""},
                 {{Return}, "lost", "My farm"}};
    for (const auto& [pressed, typed, kept] : cases) {
        // The edit of an earlier case may still be open here, as Return is the one key of the
        // table that ends it.
        box->setText("My farm");
        box->beginEditing();
        box->selectAll();
        for (const TextInput::Key key : pressed)
            TextInput::press(key);
        TextInput::type(typed);
        EXPECT_EQ(box->text(), kept);
    }
}

TEST_F(EditBoxTest, CountsAsAPhoneDoes)
{
    // The limit counts UTF-16 units: a Korean syllable is one, a seedling two. Two seedlings need
    // 4, so at a limit of 3 the second is left out whole and not cut in half. 0 means no limit,
    // and tabs and line breaks go before the count.
    const struct
    {
        int limit;
        const char *text, *kept;
    } cases[] = {{3, "abcd", "abc"},
                 {3, "가나다라", "가나다"},
                 {3, "🌱🌱", "🌱"},
                 {4, "🌱🌱", "🌱🌱"},
                 {0, "0123456789012345678901234", "0123456789012345678901234"},
                 {3, "a\tb\nc", "abc"}};
    for (const auto& [limit, text, kept] : cases) {
        box->setMaxLength(limit);
        box->setText(text);
        EXPECT_EQ(box->text(), kept);
    }
    EXPECT_EQ(make<EditBox>()->text(), "");
}

TEST_F(EditBoxTest, ATouchElsewhereFirstEndsTheEdit)
{
    auto menu = inScene<Menu>();
    auto ok = make<ImageButton>();
    ok->setSize({50, 50});
    ok->setPosition(400, 100);
    ok->setEnabled(false);
    ok->setHandler([&](Node*) { story += "ok "; });
    menu->addChild(ok);
    // Stands in for the fixture as delegate, so the story has no began or ended here. The button
    // is enabled by the end of the edit, and the tap that caused this end must still press it.
    struct EnablesOk : EditBoxDelegate
    {
        explicit EnablesOk(ImageButton* ok) : ok(ok) {}
        void onEditEnded(EditBox* box) override { ok->setEnabled(!box->text().empty()); }
        ImageButton* ok;
    } delegate(ok);
    box->setDelegate(&delegate);

    box->beginEditing();
    TextInput::type("A");
    tap({200, 200});
    EXPECT_TRUE(box->isEditing());
    tap({400, 100});
    EXPECT_FALSE(box->isEditing());
    EXPECT_EQ(told(), "keyboard no-keyboard ok ");
}

TEST_F(EditBoxTest, LeavingTheSceneEndsTheEdit)
{
    box->beginEditing();
    box->removeFromParent();
    EXPECT_EQ(TextInput::editedBox(), nullptr);
    // Outside a scene an edit does not begin, so the story below has one keyboard and one began.
    box->beginEditing();
    EXPECT_EQ(TextInput::editedBox(), nullptr);
    EXPECT_EQ(told(), "keyboard began no-keyboard ended: ");
}

TEST_F(EditBoxTest, EditsWhereTheCaretStands)
{
    using enum TextInput::Key;
    const struct
    {
        std::vector<TextInput::Key> keys;
        const char* typed;
        const char* result;
    } cases[] = {{{Left}, "x", "a농x장"},
                 {{Home, Left, Backspace}, "x", "xa농장"},
                 {{Home, Right, Delete}, "x", "ax장"},
                 {{Left, Backspace, End, Right, Delete}, "x", "a장x"},
                 {{Home}, "1234", "12a농장"}};
    box->setMaxLength(5);
    box->beginEditing();
    for (const auto& [keys, typed, result] : cases) {
        // Puts the caret at the end, wherever the last case left it. Keys that would lead beyond
        // either end do nothing, and in the last case 3 of 5 characters are taken, so 12 is all
        // that fits of 1234.
        box->setText("a농장");
        std::ranges::for_each(keys, TextInput::press);
        TextInput::type(typed);
        EXPECT_EQ(box->text(), result);
    }
}

} // namespace
