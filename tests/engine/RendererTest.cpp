#include "engine/Renderer.h"
#include "engine/Picture.h"
#include "engine/Surface.h"
#include "engine/View.h"
#include "tests/EngineTest.h"

namespace {

constexpr Color kRed{255, 0, 0, 255};
constexpr Color kBlue{0, 0, 255, 255};

/// One pixel a point, so that places can be read off.
class RendererTest : public EngineTest
{
protected:
    RendererTest() : frame(View::frameSize()), design(View::designSize())
    {
        View::setFrameSize({200, 100});
        View::setDesignSize({200, 100}, View::Fit::Stretch);
        surface = Surface::offScreen({200, 100});
    }
    ~RendererTest() override
    {
        View::setFrameSize(frame);
        View::setDesignSize(design, View::Fit::Stretch);
    }

    /// What a player sees there, y upwards as everywhere in the scene.
    Color seenAt(int x, int y) const
    {
        const Image picture = surface->picture();
        return picture.at(x, picture.height - 1 - y);
    }

    Size frame, design;
    std::unique_ptr<Surface> surface;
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
