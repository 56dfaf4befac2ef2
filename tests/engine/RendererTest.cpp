/*
 * Draws small scenes and compares the pixels that come out with colours worked out by hand, and
 * the quads and draw calls with what the scene should cost. Each look through seenAt(), seenIn()
 * or areaOf() shows the scene as it stands at that moment, so a test can change nodes between two
 * looks. quarters() and softGroup() supply pictures on which a wrong turn or a wrong blend shows.
 * Canvases, shader programs and the shared texture pages are checked by the same means.
 */
#include "engine/Renderer.h"
#include "engine/Canvas.h"
#include "engine/Picture.h"
#include "engine/TexturePages.h"
#include "tests/DrawingTest.h"
#include "tests/TestFolder.h"

#include <chrono>
#include <cmath>
#include <thread>

namespace {

constexpr Color kRed{255, 0, 0, 255};
constexpr Color kGreen{0, 255, 0, 255};
constexpr Color kBlue{0, 0, 255, 255};
constexpr Color kWhite{255, 255, 255, 255};
constexpr Color kBlack{0, 0, 0, 255};

/// Its quarters: red and green above, blue and white below.
Ref<Texture> quarters(int width, int height)
{
    Image image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            image.set(x, y,
                      y < height / 2 ? (x < width / 2 ? kRed : kGreen) : (x < width / 2 ? kBlue : kWhite));
    return make<Texture>(image);
}

class RendererTest : public DrawingTest
{
protected:
    RendererTest() : DrawingTest({200, 100}, 1) {}

    /// The colours in the middle of the quarters, as one reads.
    std::vector<Color> seenIn(const Rect& place) const
    {
        std::vector<Color> colors;
        // The scene's y grows upwards while an image counts its rows from the top, so 0.75 comes
        // first to give the upper row first. For a place of {40, 40, 20, 20} the points are at 45
        // and 55.
        for (const float y : {0.75f, 0.25f})
            for (const float x : {0.25f, 0.75f})
                colors.push_back(seenAt(static_cast<int>(place.minX() + x * place.size.width),
                                        static_cast<int>(place.minY() + y * place.size.height)));
        return colors;
    }
};

// Leaves room for rounding in blends and JPEG files. Alpha is not compared.
void expectNear(Color seen, Color expected)
{
    constexpr int kRounding = 3;
    EXPECT_NEAR(seen.r, expected.r, kRounding);
    EXPECT_NEAR(seen.g, expected.g, kRounding);
    EXPECT_NEAR(seen.b, expected.b, kRounding);
}

TEST_F(RendererTest, PicturesFaceTheWayTheyAreTurned)
{
    using Colors = std::vector<Color>;
    struct Case
    {
        const char* name;
        std::function<void(Picture&)> change;
        Colors seen;
    };
    const Case cases[] = {
        {"plain", [](Picture&) {}, {kRed, kGreen, kBlue, kWhite}},
        {"mirrored", [](Picture& p) { p.setMirrored(true, false); }, {kGreen, kRed, kWhite, kBlue}},
        {"upside down", [](Picture& p) { p.setMirrored(false, true); }, {kBlue, kWhite, kRed, kGreen}},
        {"turned clockwise", [](Picture& p) { p.setRotation(90); }, {kBlue, kRed, kWhite, kGreen}},
        {"stored turned",
         [](Picture& p) {
             // A frame that lies turned in its texture is turned back anticlockwise when shown, so
             // the green quarter moves from the upper right to the upper left.
             p.showFrame({quarters(20, 20), {0, 0, 20, 20}, true, {20, 20}, {}});
         },
         {kGreen, kWhite, kRed, kBlue}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        auto picture = inScene<Picture>(quarters(20, 20));
        picture->setPosition(50, 50);
        c.change(*picture);
        EXPECT_EQ(seenIn({40, 40, 20, 20}), c.seen);
        picture->removeFromParent();
    }
}

TEST_F(RendererTest, SmallPicturesGoOutTogetherAndUnseenOnesNotAtAll)
{
    // The middles are at 5, 15 and so on up to 295 on a screen 200 wide. The twentieth, at 195, is
    // the last to show; the next begins at 201. Twenty pictures and the colour layer make 21
    // quads, and the transparent picture adds none.
    for (int i = 0; i < 30; ++i) {
        auto picture = inScene<Picture>(make<Texture>(Image(8, 8, i % 2 ? kRed : kBlue)));
        picture->setPosition(static_cast<float>(10 * i + 5), 50);
    }
    inScene<ColorLayer>(kBlue, Size{5, 5});
    inScene<Picture>(make<Texture>(Image(8, 8)))->setPosition(50, 50); // wholly transparent
    EXPECT_EQ(seenAt(15, 50), kRed);
    EXPECT_EQ(Renderer::instance().statistics().quads, 21);
    EXPECT_EQ(Renderer::instance().statistics().drawCalls, 1);
}

TEST_F(RendererTest, PagesThatTakeTurnsCostACallOnlyWhereTheirPicturesOverlap)
{
    const auto put = [&](const Ref<Texture>& texture, float x) {
        auto picture = inScene<Picture>(texture);
        picture->setSize({10, 10});
        picture->setPosition(x, 50);
    };
    const auto red = make<Texture>(Image(600, 1, kRed)),
               blue = make<Texture>(Image(600, 1, kBlue)); // a page each
    // Colours alternate, but the pictures are 10 wide and 20 apart. As none covers another, their
    // order doesn't matter and those of one page can share a call.
    for (int i = 0; i < 8; ++i)
        put(i % 2 ? blue : red, static_cast<float>(10 + 20 * i));
    EXPECT_EQ(seenAt(30, 50), kBlue);
    EXPECT_EQ(Renderer::instance().statistics().drawCalls, 2);

    // This red one covers 33 to 43 and must come after the blue one that ends at 35. The next blue
    // one, from 41 to 51, must come after this red one. That forces the order red, blue, red,
    // blue, hence four calls. The last red one touches nothing and can join an earlier call.
    put(red, 38);  // over the edge of a blue one
    put(blue, 46); // over the edge of that
    put(red, 190); // alone
    EXPECT_EQ(seenAt(34, 50), kRed);
    EXPECT_EQ(seenAt(42, 50), kBlue);
    EXPECT_EQ(seenAt(190, 50), kRed);
    EXPECT_EQ(Renderer::instance().statistics().drawCalls, 4);
}

TEST_F(RendererTest, PlacesOfOldPicturesAreUsedAgain)
{
    // Far more than a page holds, were the old ones not given back.
    for (int i = 0; i < 60; ++i) {
        auto picture = inScene<Picture>(make<Texture>(Image(400 + i, 300 + i % 7, i % 2 ? kRed : kGreen)));
        auto neighbour = inScene<Picture>(make<Texture>(Image(200, 200, kBlue)));
        neighbour->setPosition(150, 50);
        ASSERT_EQ(seenAt(5, 50), i % 2 ? kRed : kGreen);
        ASSERT_EQ(seenAt(150, 50), kBlue);
        ASSERT_EQ(Renderer::instance().statistics().drawCalls, 1);
        // The place is free once scene and test have both let go of the pictures and frames have
        // passed. The sizes change from round to round, so a place must be usable again for a
        // picture of another size.
        scene->removeAllChildren();
        picture = nullptr;
        neighbour = nullptr;
        frames(2);
    }
}

TEST_F(RendererTest, FadesMultiplyDownTheTreeAndTintsStay)
{
    auto parent = inScene<ColorLayer>(kBlack, Size{50, 50});
    // Opacities multiply: 255 * 128/255 * 128/255 is about 64 over black. The parent's black does
    // not multiply down, or the child would be black as well; its own tint takes away the green.
    parent->setOpacity(128);
    auto child = make<Picture>(make<Texture>(Image(50, 50, kWhite)));
    child->setAnchor({});
    child->setColor({255, 0, 255, 255});
    child->setOpacity(128);
    parent->addChild(child);
    expectNear(seenAt(25, 25), {64, 0, 64, 255});
}

struct Window : Node
{
    void visit(Renderer& renderer, const DrawState& parent) override
    {
        // The clip is given in world coordinates, so the node's own transform is combined with its
        // parent's first. Node::visit() stands between push and pop because it draws the children,
        // which are what has to be cut.
        renderer.pushClip(toParent().within(parent.toWorld).apply(Rect{{}, size()}));
        Node::visit(renderer, parent);
        renderer.popClip();
    }
};

TEST_F(RendererTest, ClipsNest)
{
    auto outer = inScene<Window>();
    outer->setSize({60, 60});
    auto inner = make<Window>();
    inner->setPosition(40, 40);
    inner->setSize({40, 40});
    outer->addChild(inner);
    inner->addChild(make<ColorLayer>(kRed, Size{100, 100}));
    // Drawn after the inner window, this layer is cut at 60 by the outer one alone, which shows
    // that the inner clip was taken back. The inner window reaches from 40 to 80, of which the
    // outer leaves 40 to 60.
    outer->addChild(make<ColorLayer>(kBlue, Size{200, 10}));
    EXPECT_EQ(areaOf(kRed), Rect(40, 40, 20, 20));
    EXPECT_EQ(areaOf(kBlue), Rect(0, 0, 60, 10));
}

TEST_F(RendererTest, SmallOnesKeepTheirFineLines)
{
    // One pixel in four is white: at a quarter of the size, none may be passed over.
    Image lines(400, 400, kBlack);
    for (int y = 0; y < 400; ++y)
        for (int x = 0; x < 400; x += 4)
            lines.set(x, y, kWhite);
    auto picture = inScene<Picture>(make<Texture>(lines));
    picture->setPosition(50, 50);
    // Each pixel on the screen now covers four columns, one of them white, so the mean is 255 / 4
    // or about 64. Reading single columns would give black or white instead.
    picture->setScale(0.25f);
    for (int x = 10; x < 20; ++x)
        expectNear(seenAt(x, 50), {64, 64, 64, 255});
}

TEST_F(RendererTest, PanelsStretchTheirMiddleAndShrinkTheirBorders)
{
    const TestFolder files;
    Image image(12, 12, kBlue);
    for (int y = 0; y < 12; ++y)
        for (int x = 4; x < 8; ++x)
            image.set(x, y, kRed);
    ASSERT_TRUE(image.savePng(files.path + "panel.png"));
    auto panel = inScene<Panel>("panel.png", Panel::Borders{4, 4, 0, 0});
    panel->setAnchor({});
    EXPECT_EQ(panel->size(), (Size{12, 12}));

    struct Case
    {
        float width;
        Rect blue, red;
    };
    // At a width of 100 the borders keep their 4 on either side and the red middle takes the other
    // 92. At 4 the borders alone would need 8, so they shrink to fill the width and no red is
    // left. At 0 nothing is drawn.
    for (const Case& c : {Case{100, {0, 0, 100, 12}, {4, 0, 92, 12}}, {4, {0, 0, 4, 12}, {}}, {0, {}, {}}}) {
        panel->setWidth(c.width);
        EXPECT_EQ(areaOf(kBlue), c.blue) << c.width;
        EXPECT_EQ(areaOf(kRed), c.red) << c.width;
    }
}

/// A half transparent layer, a picture with a soft rim, and light on top.
Ref<Node> softGroup()
{
    auto group = make<Node>();
    group->addChild(make<ColorLayer>(Color{255, 255, 255, 100}, Size{60, 40}));
    Image soft(40, 40);
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 40; ++x)
            soft.set(x, y,
                     {200, 120, 40, static_cast<std::uint8_t>(std::max(0, 255 - 12 * std::abs(x - 20)))});
    const auto texture = make<Texture>(soft);
    // The two pictures reach from 0 to 40 and from 20 to 60, so between 20 and 40 the additive one
    // lies on the normal one and both on the layer.
    for (const Blend blend : {Blend::normal(), Blend::additive()}) {
        auto picture = make<Picture>(texture);
        picture->setPosition(blend == Blend::normal() ? Point{20, 20} : Point{40, 20});
        picture->setBlend(blend);
        group->addChild(picture);
    }
    return group;
}

TEST_F(RendererTest, ACanvasLooksAsItsNodesDo)
{
    // With a background that isn't black, a canvas that stored its half transparent pixels wrongly
    // would differ from the nodes drawn directly. The colour outlives the scene, so it is set back
    // at the end.
    View::setClearColor({60, 90, 30, 255});
    inScene<Node>()->addChild(softGroup());

    // A canvas on a canvas, made while another one is being drawn.
    const auto outer = make<Canvas>(Size{60, 40});
    const auto inner = make<Canvas>(Size{60, 40});
    ASSERT_TRUE(outer->begin());
    // The outer canvas is still open here. When the inner one ends, drawing has to go on where it
    // was, on the outer canvas and not on the screen.
    ASSERT_TRUE(inner->begin());
    inner->draw(softGroup());
    inner->end();
    auto onCanvas = make<Picture>(inner->texture());
    onCanvas->setAnchor({});
    outer->draw(onCanvas);
    outer->end();
    auto picture = inScene<Picture>(outer->texture());
    picture->setAnchor({});
    picture->setPosition(100, 0);

    for (int x = 1; x < 60; x += 6) {
        SCOPED_TRACE(x);
        expectNear(seenAt(100 + x, 20), seenAt(x, 20));
    }
    View::setClearColor(kBlack);
}

TEST_F(RendererTest, ASavedCanvasIsAWholeFile)
{
    const TestFolder files;
    const std::string before = Files::writablePath();
    Files::setWritablePath(files.path);
    const auto canvas = make<Canvas>(Size{20, 10});
    ASSERT_TRUE(canvas->begin());
    EXPECT_FALSE(canvas->save("early.png", Canvas::Format::Png)) << "it is still being drawn on";
    canvas->draw(make<ColorLayer>(kRed, Size{20, 10}));
    canvas->end();
    // Looks at the last pixel of the last row, which is right only if the file was written to its
    // end. An unreadable file counts as black.
    const auto savedColor = [](const std::string& name) {
        const Image image = Image::decode(Files::read(Files::writablePath() + name));
        return image.isEmpty() ? kBlack : image.at(19, 9);
    };

    EXPECT_TRUE(canvas->save("at once.png", Canvas::Format::Png));
    EXPECT_EQ(savedColor("at once.png"), kRed);
    std::string saved;
    EXPECT_TRUE(
        canvas->save("later.jpg", Canvas::Format::Jpeg, [&](const std::string& path) { saved = path; }));
    // The completion of a save in the background comes with a frame, so frames have to go by while
    // waiting. It writes to a local variable and must have come before the test returns.
    for (int i = 0; i < 5000 && saved.empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frames(1);
    }
    EXPECT_EQ(saved, files.path + "later.jpg");
    expectNear(savedColor("later.jpg"), kRed);
    Files::setWritablePath(before);
}

TEST_F(RendererTest, AMaskCutsOutAPicture)
{
    Image hole(20, 20, {7, 7, 7, 255});
    for (int y = 0; y < 20; ++y)
        for (int x = 0; x < 10; ++x)
            hole.set(x, y, {7, 7, 7, 0});
    auto mask = make<Picture>(make<Texture>(hole));
    auto picture = make<Picture>(quarters(20, 20));
    // The mask replaces what is on the canvas, alpha included. The picture is then multiplied by
    // the alpha it finds there: 0 in the left half, full in the right. The mask therefore has to
    // be drawn first.
    mask->setBlend({BlendFactor::One, BlendFactor::Zero});
    picture->setBlend({BlendFactor::DestinationAlpha, BlendFactor::Zero});
    const auto canvas = make<Canvas>(Size{20, 20});
    ASSERT_TRUE(canvas->begin());
    for (Picture* part : {mask.get(), picture.get()}) {
        part->setPosition(10, 10);
        canvas->draw(part);
    }
    canvas->end();

    const Image cut = canvas->image();
    EXPECT_EQ(cut.at(2, 2).a, 0);
    EXPECT_EQ(cut.at(15, 2), kGreen);
    EXPECT_EQ(cut.at(15, 15), kWhite);
    const auto shown = inScene<Picture>(canvas->texture());
    EXPECT_TRUE(shown->hitsPixel({5, 5}));
    EXPECT_FALSE(shown->hitsPixel({-5, 5})) << "what was drawn counts, not what the canvas began with";
}

TEST_F(RendererTest, ProgramsColourTheNodesThatUseThem)
{
    const auto glow = make<ShaderProgram>("glow", "uniform float red; void main() {"
                                                  "vec4 own = texture2D(picture, place) * color;"
                                                  "gl_FragColor = vec4(own.a * red, own.gb, own.a); }");
    auto object = inScene<PictureBatch>();
    auto picture = make<Picture>(make<Texture>(Image(20, 20, kBlue)));
    object->addChild(picture);
    EXPECT_EQ(seenAt(5, 5), kBlue);
    picture->setProgram(glow);
    glow->setFloat("red", 1);
    EXPECT_EQ(seenAt(5, 5), (Color{255, 0, 255, 255}));
    glow->setFloat("red", 0);
    glow->setFloat("unknown", 1);
    EXPECT_EQ(seenAt(5, 5), kBlue);
    // Without a program of its own the picture can turn magenta only through that of the batch.
    picture->setProgram(nullptr);
    glow->setFloat("red", 1);
    object->setProgram(glow);
    EXPECT_EQ(seenAt(5, 5), (Color{255, 0, 255, 255})) << "a batch colours all of its pictures";

    // A program that doesn't compile is logged, and the picture looks as it would without one.
    object->setProgram(make<ShaderProgram>("broken", "void main() { nonsense }"));
    EXPECT_EQ(seenAt(5, 5), kBlue);
    EXPECT_EQ(linesWith("Broken shader broken"), 1);
}

TEST_F(RendererTest, TexturesOutliveTheirSurfaceAndTheEngine)
{
    const auto texture = quarters(20, 20);
    const auto large = make<Texture>(Image(600, 20, kBlue));
    const auto show = [&] {
        scene->addChild(make<Picture>(large));
        scene->addChild(make<Picture>(texture));
        return seenAt(5, 5);
    };
    EXPECT_EQ(show(), kGreen);
    // The reset takes the drawing surface away, so scene and surface are made anew. The textures
    // were uploaded before it and have to appear again without being loaded a second time.
    Engine::reset();
    scene = make<Scene>();
    Scene::show(scene);
    surface = Surface::offScreen({200, 100});
    EXPECT_EQ(show(), kGreen);
    EXPECT_EQ(seenAt(50, 5), kBlue);
}

TEST_F(RendererTest, EmptyPagesAreGivenBack)
{
    frames(1);
    // One page may stay even if there was none before, hence at least 1.
    const std::size_t before = std::max<std::size_t>(TexturePages::sharedCount(), 1);
    auto pictures = inScene<Node>();
    for (int i = 0; i < 40; ++i)
        pictures->addChild(make<Picture>(Frame::whole(make<Texture>(Image(500, 500, {1, 2, 3, 255})))));
    surface->picture();
    EXPECT_GT(TexturePages::sharedCount(), 2u);
    pictures->removeAllChildren();
    frames(2);
    EXPECT_LE(TexturePages::sharedCount(), before);
}

TEST_F(RendererTest, PicturesThatWereUploadedAheadNeedNoRoomWhenTheyAreFirstSeen)
{
    constexpr int kFiles = 20; // more than a page holds
    const TestFolder folder;
    for (int i = 0; i < kFiles; ++i) {
        const std::string file = std::to_string(i) + ".png";
        Image(500, 500, kRed).savePng(folder.path + file);
        inScene<Picture>(file);
    }
    // One call for each file has to be enough. The pages are counted before the first look at the
    // scene, so an upload that was still missing would show as a higher count afterwards.
    for (int frame = 0; frame < kFiles; ++frame)
        Renderer::instance().uploadAhead();
    const std::size_t pages = TexturePages::sharedCount();
    EXPECT_EQ(seenAt(10, 10), kRed);
    EXPECT_GT(pages, 1u);
    EXPECT_EQ(TexturePages::sharedCount(), pages);
}

} // namespace
