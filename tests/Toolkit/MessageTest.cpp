/*
 * Checks the boxes and texts that speak to the player: message boxes with their buttons, answers
 * and prices, short texts that float up, and the popup of the stages. Boxes are opened the way the
 * game does it and then answered by taps on named nodes; answers go into the story, where "map+
 * map- " stands for a tap that got through to the map. A repeated message can be refused, so the
 * tests take boxes away or answer them before they reuse a text.
 */
#include "Toolkit/InfoMsg.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/MsgBox.h"
#include "engine/View.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

using MsgBoxTest = WidgetTest;

TEST_F(MsgBoxTest, EveryTypeShowsItsButtons)
{
    struct Case
    {
        int type;
        const char* shown;
    };
    const Case cases[] = {
        {MsgBox::OK, "ok "},
        {MsgBox::OK_CANCEL, "no yes "},
        {MsgBox::OK_CANCEL_CURRENCY, "no yes currency "},
        {MsgBox::TSURI_CONTINUE, "currency cut_scene_msg "},
        {MsgBox::OK_CURRENCY_NOTITLE, "ok currency "},
        {MsgBox::GACHA_INFO, "ok "},
        {MsgBox::BOTTOM, "no yes "},
        {MsgBox::BOTTOM_HOUSE_CHANGE, "no yes "},
    };
    for (const Case& expected : cases) {
        const Ref<MsgBox> box = MsgBox::show("Hello", static_cast<MsgBox::TYPE>(expected.type));
        ASSERT_TRUE(box) << expected.type;
        std::string shown;
        // The order of this list is the order in the expected text, not the one on the screen. No
        // case expects "title", as no title is passed.
        for (const char* name : {"ok", "no", "yes", "currency", "cut_scene_msg", "title"})
            shown += isShown(name) ? std::string(name) + " " : "";
        EXPECT_EQ(shown, expected.shown) << expected.type;
        // Otherwise the next box with the same message could be refused, and names could be found
        // in the old box.
        box->removeFromParent();
    }
    // It comes up under a finger that taps, and is to be seen before it is answered.
    const Ref<MsgBox> inFight = MsgBox::show("Hello", MsgBox::TSURI_CONTINUE);
    frames(60);
    // The table above has this type without both buttons at first; within 60 frames they have
    // appeared.
    EXPECT_TRUE(isShown("no") && isShown("yes"));
    inFight->removeFromParent();
    EXPECT_EQ(Log::lines().size(), 0u);

    // 8 is no valid type: a box is made all the same, and the mistake is logged once.
    EXPECT_TRUE(MsgBox::createWithFormat("Hello", static_cast<MsgBox::TYPE>(8)));
    EXPECT_EQ(linesWith("Assert failed: Invalid MsgBox type"), 1);
    const auto news = MsgBox::createWithFormat(STR::get("SERVER_UPGRADE"), MsgBox::OK_CANCEL);
    // This particular message takes the "no" button away, although the type asks for both. The box
    // is not on the stage, so the node is looked up in the box itself.
    EXPECT_FALSE(NodeUtil::getNamedNode(news, "no")->isVisible());
}

TEST_F(MsgBoxTest, AnswersToATouchAndLetsNoneThrough)
{
    const MsgBox* box = nullptr;
    const auto note = [&](const char* answer) {
        // The box is captured by reference because the callbacks are made before show() returns
        // it. They look at its parent to prove that the answer is given while the box still
        // stands.
        return [this, answer, &box] { story += std::string(answer) + (box->parent() ? " in scene" : ""); };
    };
    box = MsgBox::show("Sell all?", MsgBox::OK_CANCEL, note("sold"), note("kept"));
    frames(10);
    // One tap beside the box and one on its text: neither may answer it or reach the map.
    tap({5, 5});
    tap(middleOf(find("text")));
    EXPECT_EQ(told(), "");
    tapOn("yes");
    EXPECT_EQ(told(), "sold in scene");
    frames(1);
    EXPECT_FALSE(find("yes"));

    box = MsgBox::show("Sell all?", MsgBox::OK_CANCEL, note("sold"), note("kept"));
    tapOn("no");
    EXPECT_EQ(told(), "kept in scene");
    frames(1);
    tap({5, 5});
    EXPECT_EQ(told(), "map+ map- ");
}

TEST_F(MsgBoxTest, AMessageWaitsOnlyOnceForItsAnswer)
{
    // Only the latest message is compared: once B has been shown, A is accepted again although its
    // box is still waiting. Empty messages are exempt and may follow each other.
    EXPECT_TRUE(MsgBox::show("A"));
    EXPECT_FALSE(MsgBox::show("A"));
    EXPECT_TRUE(MsgBox::show("B"));
    EXPECT_TRUE(MsgBox::show("A"));
    EXPECT_TRUE(MsgBox::show(""));
    EXPECT_TRUE(MsgBox::show(""));
    EXPECT_TRUE(MsgBox::show("A"));

    // Answering any box forgets the message …
    frames(10);
    tapOn("ok");
    frames(1);
    const Ref<MsgBox> again = MsgBox::show("A");
    ASSERT_TRUE(again);
    // … and so does a box that goes without an answer.
    again->removeFromParent();
    EXPECT_TRUE(MsgBox::show("A"));
}

TEST_F(MsgBoxTest, ShowsPricesAndCaptions)
{
    const auto box = MsgBox::createWithFormat("More land?", MsgBox::OK_CANCEL_CURRENCY, "Land", "Buy");
    // Price and stock are set before the box is shown; the nodes are then looked up on the stage,
    // so text() works only after showOnStage().
    box->setCurrency(CURRENCY_GEM, 500, 0, true);
    box->showOnStage();
    const auto text = [&](const char* name) { return dynamic_cast<Label*>(find(name))->text(); };
    EXPECT_EQ(text("title") + "/" + text("text"), "Land/More land?");
    // Just the caption for "yes" was passed, so "no" keeps its usual one.
    EXPECT_EQ(text("str_yes") + "/" + text("str_no"), "Buy/No");
    EXPECT_EQ(text("currency_value") + text("currency_have"), "500(You have 0)");
    EXPECT_EQ(dynamic_cast<Picture*>(find("currency_icon"))->texture(),
              Textures::load("common_icon_small_gem.png"));
    // Replaces the stock alone, also while the box is showing.
    box->setHaveGem(7);
    EXPECT_EQ(text("currency_have"), "(You have 7)");
}

// --- Floating texts ----------------------------------------------------------------------------------------

using InfoUITest = WidgetTest;

TEST_F(InfoUITest, AtMostFiveFloat)
{
    // Joins the texts in the order of the stage's children, so the result also shows which one had
    // to go.
    const auto floating = [this] {
        std::string texts;
        for (const Ref<Node>& child : stage->children())
            if (dynamic_cast<InfoUI*>(child.get()))
                texts += child->firstChild<Label>()->text();
        return texts;
    };
    for (const char* text : {"1", "2", "3", "4", "5", "6"})
        InfoUI::say(text);
    EXPECT_EQ(floating(), "23456");
    // With true, creation is refused while five are floating, whereas say() above made room by
    // dropping the oldest, "1".
    EXPECT_FALSE(InfoUI::createFromUIFile(true));

    frames(30 * 3);
    EXPECT_EQ(floating(), "");
    EXPECT_TRUE(InfoUI::createFromUIFile(true));

    for (int times = 0; times < 2; ++times)
        InfoUI::say("7");
    EXPECT_EQ(floating(), "7") << "it would be printed over itself";
}

TEST_F(InfoUITest, StaysInViewNearTheEdges)
{
    const Size design = View::designSize();
    const std::string sentence = "The barn is full: sell something, or make it larger";
    // Two opposite corners and a point in the middle of the width, each with a short, a long and a
    // very long text.
    for (const Point at : {Point{0, 0}, Point{design.width, design.height}, Point{design.width / 2, 100}})
        for (const std::string& text : {std::string("Full"), sentence, sentence + sentence + sentence}) {
            const auto info = InfoUI::createFromUIFile(false);
            info->show(at, text);
            frames(8); // until it has its full size
            const Label* label = info->firstChild<Label>();
            const Rect area(label->toWorld({}), label->size());
            EXPECT_TRUE(area.minX() >= 0 && area.maxX() <= design.width) << text;
            EXPECT_TRUE(area.minY() >= 0 && area.maxY() <= design.height) << text;
            // Both sides are truth values: the text stays at the x asked for in the middle of the
            // width, and has to be moved inwards at both corners, even the short one.
            EXPECT_EQ(info->position().x == at.x, at.x == design.width / 2) << text;
        }
}

TEST_F(InfoUITest, TheStagesPopupClosesByItsButton)
{
    const auto popup = InfoMsg::createFromUIFile("There is more land now!");
    ASSERT_TRUE(popup);
    stage->addChild(popup);
    EXPECT_TRUE(popup->open());
    // A popup that is already open refuses to open again.
    EXPECT_FALSE(popup->open());
    EXPECT_TRUE(AliveScreens::contains("InfoMsg"));
    frames(10);
    EXPECT_EQ(dynamic_cast<Label*>(find("comment2"))->text(), "There is more land now!");
    tapOn("ok");
    EXPECT_FALSE(popup->parent());
}

} // namespace
