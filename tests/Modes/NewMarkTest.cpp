// The marks on what is new, all at once, on the HUD of each mode.
#include "Toolkit/NewMark.h"
#include "Modes/StageInterface.h"
#include "engine/View.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

namespace {

void collect(const Node& node, std::vector<NewMark*>& marks)
{
    for (const Ref<Node>& child : node.children()) {
        // A mark counts when its parent is shown, even if the mark itself is hidden for want of
        // anything new. The test makes each visible later.
        if (auto* mark = dynamic_cast<NewMark*>(child.get()); mark && node.isShown())
            marks.push_back(mark);
        collect(*child, marks);
    }
}

Rect onScreen(const Node& node)
{
    // Takes two opposite corners into world coordinates, so the scale of all parents is included:
    // a node 10 wide under a scale of 2 comes out 20 wide. For a rotated node the result would not
    // be its outline.
    const Point corner = node.toWorld({}),
                extent = node.toWorld({node.size().width, node.size().height}) - corner;
    return {corner, {extent.x, extent.y}};
}

using NewMarkTest = FarmTest;

TEST_F(NewMarkTest, EachSitsOnTheUpperRightShoulderOfItsButton)
{
    phone.setFirstFarm("grown");
    phone.setEvents("calendar");
    enterFarm();
    const Rect screen{{}, View::designSize()};
    for (const std::string mode : {"farm", "sail", "house"}) {
        play(mode + "\n settle\n wait 2");
        std::vector<NewMark*> marks;
        collect(*StageInterface::m_instance, marks);
        // Keeps the loop below from passing on an empty list.
        EXPECT_GE(marks.size(), 5);
        std::vector<Rect> places;
        for (NewMark* mark : marks) {
            mark->setVisible(true);
            const Rect place = onScreen(*mark), button = onScreen(*mark->parent());
            const Point shoulder = place.center() - button.center();
            EXPECT_TRUE(shoulder.x > 0 && shoulder.y > 0 && button.contains(place.center())) << mark->name();
            EXPECT_EQ(place.intersectedWith(screen), place) << mark->name();
            // Compares with the marks already placed in this mode, so each pair is checked once
            // and a mark never meets itself.
            EXPECT_TRUE(std::ranges::none_of(places, [&](const Rect& other) {
                return other.intersects(place);
            })) << mark->name();
            places.push_back(place);
        }
        picture("marks-" + mode);
    }
}

} // namespace
