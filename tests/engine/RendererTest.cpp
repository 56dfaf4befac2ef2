#include "engine/Renderer.h"
#include "engine/Picture.h"
#include "tests/DrawingTest.h"

namespace {

constexpr Color kRed{255, 0, 0, 255};
constexpr Color kBlue{0, 0, 255, 255};

class RendererTest : public DrawingTest
{
protected:
    RendererTest() : DrawingTest({200, 100}, 1) {}
};

TEST_F(RendererTest, NodesStandWhereTheirTransformPutsThem)
{
    auto layer = inScene<ColorLayer>(kRed, Size{20, 10});
    layer->setPosition(50, 40);
    layer->setRotation(-90);
    EXPECT_EQ(seenAt(45, 55), kRed);
    EXPECT_EQ(seenAt(55, 45), (Color{0, 0, 0, 255}));
    layer->setOpacity(0);
    EXPECT_EQ(seenAt(45, 55), (Color{0, 0, 0, 255}));
}

TEST_F(RendererTest, SmallPicturesGoOutTogether)
{
    for (int i = 0; i < 10; ++i) {
        auto picture = inScene<Picture>(make<Texture>(Image(8, 8, i % 2 ? kRed : kBlue)));
        picture->setPosition(static_cast<float>(10 * i + 5), 50);
    }
    inScene<ColorLayer>(kBlue, Size{5, 5});
    EXPECT_EQ(seenAt(15, 50), kRed);
    EXPECT_EQ(Renderer::instance().statistics().quads, 11);
    EXPECT_EQ(Renderer::instance().statistics().drawCalls, 1);
}

} // namespace
