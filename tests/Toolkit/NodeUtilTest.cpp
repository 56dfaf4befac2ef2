/*
 * Checks the node helpers on small trees built by hand, and the functions that put numbers and
 * words into texts. A picture that is half solid and half transparent tells a hit by pixel from a
 * hit by box, and its known size lets the expected rectangles be worked out on paper. The text
 * cases use plain strings and need no scene.
 */
#include "Toolkit/NodeUtil.h"
#include "Base/fillText.h"
#include "Toolkit/GeometryUtil.h"
#include "engine/Picture.h"
#include "tests/EngineTest.h"

namespace {

using NodeUtilTest = EngineTest;

/// The left half is solid, the right half transparent.
Ref<Picture> halfPicture()
{
    Image image(20, 10);
    // Columns 0 to 9 get alpha 255 and columns 10 to 19 alpha 0; the colour is the same, so alpha
    // alone decides a hit.
    for (int y = 0; y < 10; ++y)
        for (int x = 0; x < 20; ++x)
            image.set(x, y, {255, 0, 0, static_cast<std::uint8_t>(x < 10 ? 255 : 0)});
    return make<Picture>(make<Texture>(std::move(image)));
}

TEST_F(NodeUtilTest, HitsByBoxAndByPixel)
{
    auto holder = inScene<Node>();
    auto picture = halfPicture();
    picture->setPosition(100, 100);
    holder->addChild(picture);
    // The picture is 20 by 10 around (100, 100), so it spans x 90 to 110: 95 is in the solid half,
    // 105 in the clear half and 120 beyond the edge.
    const Point solid{95, 100}, clear{105, 100}, outside{120, 100};

    EXPECT_TRUE(NodeUtil::getSelected(holder, solid, nullptr));
    EXPECT_FALSE(NodeUtil::getSelected(holder, clear, nullptr));
    EXPECT_TRUE(NodeUtil::getSelectedRect(holder, clear, nullptr));
    EXPECT_FALSE(NodeUtil::getSelectedRect(holder, outside, nullptr));
    // The last argument is left out of the search, and nothing else is there to hit.
    EXPECT_FALSE(NodeUtil::getSelectedRect(holder, solid, picture));

    auto inner = halfPicture();
    // Counted from the parent's lower left corner at (90, 95), this is (105, 100) in the world, so
    // the inner picture's solid half spans x 95 to 105.
    inner->setPosition(15, 5);
    picture->addChild(inner);
    // Nearly invisible, the outer picture no longer counts at x 92, but its child still does at x
    // 100. Hiding the outer picture takes the child out as well.
    picture->setOpacity(1);
    EXPECT_FALSE(NodeUtil::getSelected(holder, {92, 100}, nullptr));
    EXPECT_TRUE(NodeUtil::getSelected(holder, {100, 100}, nullptr));
    picture->setVisible(false);
    EXPECT_FALSE(NodeUtil::getSelected(holder, {100, 100}, nullptr));
}

TEST_F(NodeUtilTest, TheContentsRectangleCoversAllPictures)
{
    auto holder = inScene<Node>();
    Rect rect;
    // Without pictures there is no rectangle to report, hence false.
    EXPECT_FALSE(NodeUtil::getNodeContentsRect(holder, rect, false));
    auto left = halfPicture();
    auto right = halfPicture();
    right->setPosition(100, 20);
    right->setScale(2);
    holder->addChild(left);
    holder->addChild(right);
    EXPECT_TRUE(NodeUtil::getNodeContentsRect(holder, rect, false));
    // The left picture spans -10 to 10 by -5 to 5, the doubled right one 80 to 120 by 10 to 30;
    // together they are 130 wide and 35 high.
    EXPECT_EQ(rect, Rect(-10, -5, 130, 35));
}

TEST_F(NodeUtilTest, ADirectChildIsNamedBeforeADeeperOne)
{
    auto root = inScene<Node>();
    Node* deep = make<Node>();
    Node* direct = make<Node>();
    deep->setName("bell");
    direct->setName("bell");
    root->addChild(make<Node>());
    // The deeper bell sits under the first child, so a plain depth-first walk would meet it before
    // the direct one.
    root->children()[0]->addChild(deep);
    root->addChild(direct);
    EXPECT_EQ(NodeUtil::getNamedNode(root, "bell"), direct);
    const std::vector<Node*> excluded{direct};
    EXPECT_EQ(NodeUtil::getNamedNode(root, "bell", &excluded), deep);
}

TEST_F(NodeUtilTest, HighlightSwingsAndComesToRest)
{
    auto node = inScene<Node>();
    NodeUtil::highlight(node, 2, 4);
    frames(1);
    // The swing starts below its resting scale of 2, passes 2.1 on the way and must end on exactly
    // 2 with no action left running.
    EXPECT_FLOAT_EQ(node->scale(), 1.8f);
    float largest = 0;
    for (int i = 0; i < 20; ++i) {
        frames(1);
        largest = std::max(largest, node->scale());
    }
    EXPECT_GT(largest, 2.1f);
    EXPECT_FLOAT_EQ(node->scale(), 2);
    EXPECT_FALSE(node->hasActions());
}

TEST(FillText, FillsOnlyWhatIsExpected)
{
    // A width is a minimum, so 123 keeps its three digits under %02d, and a minus sign counts
    // towards it. Surplus values are ignored, but a missing value, one of the wrong kind or an
    // excessive width leaves the whole text unfilled.
    const struct
    {
        std::string text;
        std::vector<TextValue> values;
        std::string shown;
    } cases[] = {
        {"%d coins", {5}, "5 coins"},
        {"%02d:%02d", {7, 123}, "07:123"},
        {"%ldd %lldh", {1, 2}, "1d 2h"},
        {"%s has 100%%", {"Mia"}, "Mia has 100%"},
        {"%03d", {-5}, "-05"},
        {"Bread from the %s", {"bakery", "Bread", 5}, "Bread from the bakery"},
        // Texts from outside may ask for anything: they are shown as they stand.
        {"%s%s%s%n", {1}, "%s%s%s%n"},
        {"%d", {"Mia"}, "%d"},
        {"no number", {1}, "no number"},
        {"%999999999999d", {1}, "%999999999999d"},
        {"100%", {}, "100%"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(fillText(c.text, c.values), c.shown) << c.text;
    // A text with a %d gets the number there; the side named by the function matters only for a
    // text without one.
    EXPECT_EQ(withNumberInFront(" days", 3), "3 days");
    EXPECT_EQ(withNumberInFront("Day %d", 3), "Day 3");
    EXPECT_EQ(withNumberBehind("Blocked", 3), "Blocked : 3");
    EXPECT_EQ(withNumberBehind("Blocked: %d", 3), "Blocked: 3");
}

} // namespace
