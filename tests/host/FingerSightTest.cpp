/*
 * Checks the report on whether a button's pointing hand can be seen whole, by laying a button and
 * a white cover over the running farm and asking what hides the hand.
 */
#include "host/FingerSight.h"

#include "Toolkit/JellButton.h"
#include "engine/Picture.h"
#include "engine/Scene.h"
#include "engine/View.h"
#include "tests/FarmTest.h"

namespace {

// High enough to lie above the farm's own nodes, with room in an int for the cover one step
// higher.
constexpr int kOverAll = 1'000'000'000;

class FingerSightTest : public FarmTest
{
protected:
    void SetUp() override { enterFarm(); }
    // A coverZ of 1 puts the cover above the button, -1 beneath it. Both nodes are removed before
    // returning, so that calls do not influence each other; an empty answer means nothing is
    // hidden.
    static std::string hiddenAt(Point tip, int coverZ)
    {
        const auto button = make<JellButton>();
        button->setPosition(tip);
        button->indicate(true);
        const auto cover = make<ColorLayer>(Color{255, 255, 255, 255}, Size{100, 100});
        cover->setPosition(200, 100);
        Scene::running()->addChild(button, kOverAll);
        Scene::running()->addChild(cover, kOverAll + coverZ);
        wait(0.1);
        const std::string hidden = host::hiddenPart(*button);
        button->removeFromParent();
        cover->removeFromParent();
        return hidden;
    }
};

TEST_F(FingerSightTest, AFingerIsSeenWhole)
{
    const Size screen = View::designSize();
    EXPECT_EQ(hiddenAt({250, 120}, 1), "hand lies under ColorLayer");
    EXPECT_EQ(hiddenAt({250, 120}, -1), "");
    // The same cover is on top, but this tip is clear of it.
    EXPECT_EQ(hiddenAt({250, 220}, 1), "");
    EXPECT_EQ(hiddenAt({250, screen.height + 20}, 1), "hand juts out of the screen");
    // Tips 5 or 25 points from the borders: the hand must find room inside the screen there too.
    for (const Point edge : {Point{5, 150}, Point{screen.width - 5, 150}, Point{250, screen.height - 5},
                             Point{5, screen.height - 25}, Point{screen.width - 5, 25}})
        EXPECT_EQ(hiddenAt(edge, -1), "") << edge.x << ", " << edge.y;
}

} // namespace
