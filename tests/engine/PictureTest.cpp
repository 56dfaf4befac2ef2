/*
 * Checks which size and part of a texture a picture shows, whether a point meets a visible pixel
 * of it, and how a batch takes pictures over. The hit test uses a picture with one visible pixel
 * and changes it in one way per case, so the point where that pixel must be found can be worked
 * out by hand. The size test sets the pixel factor, which is shared by all views, and the fixture
 * sets it back to 1 afterwards.
 */
#include "engine/Picture.h"

#include "engine/View.h"
#include "tests/EngineTest.h"

namespace {

constexpr Color kWhite{255, 255, 255, 255};

/// Only this pixel can be seen.
Ref<Texture> dotAt(int x, int y, int width, int height)
{
    Image image(width, height);
    image.set(x, y, kWhite);
    return make<Texture>(image);
}

class PictureTest : public EngineTest
{
protected:
    ~PictureTest() override { View::setPixelFactor(1); }
};

TEST_F(PictureTest, ShowingTakesTheNaturalSizeAndSwappingKeepsThePlace)
{
    // Two pixels to a unit: 20 × 10 pixels make a size of 10 × 5.
    View::setPixelFactor(2);
    const auto small = make<Texture>(Image(20, 10));
    const auto large = make<Texture>(Image(40, 40));
    auto picture = inScene<Picture>(small);
    EXPECT_EQ(picture->size(), (Size{10, 5}));

    picture->swapPicture(large);
    EXPECT_EQ(picture->size(), (Size{10, 5}));
    EXPECT_EQ(picture->frame().rect, Rect(0, 0, 40, 40));
    picture->setTextureRect({10, 0, 8, 6});
    EXPECT_EQ(picture->size(), (Size{4, 3}));
    // A part that was chosen stays chosen when the texture is swapped, whereas the first swap,
    // with no part chosen, took in the whole new texture.
    picture->swapPicture(small);
    EXPECT_EQ(picture->frame().rect, Rect(10, 0, 8, 6));

    picture->showPicture(large);
    EXPECT_EQ(picture->size(), (Size{20, 20}));
    EXPECT_FALSE(picture->showPicture("absent.png"));
    EXPECT_FALSE(picture->swapPicture("absent.png"));
    EXPECT_EQ(picture->texture(), large);
    picture->clearPicture();
    EXPECT_EQ(picture->texture(), nullptr);

    // With nothing shown before, there is no size to keep, so swapping takes the natural one.
    auto empty = inScene<Picture>();
    empty->swapPicture(large);
    EXPECT_EQ(empty->size(), (Size{20, 20}));
}

TEST_F(PictureTest, APixelIsHitWhereItIsSeen)
{
    // The picture stands on (100, 100) to (120, 110); its dot is 3 pixels from the left and 2 from the top.
    const auto dot = dotAt(3, 2, 20, 10);
    struct Case
    {
        const char* name;
        std::function<void(Picture&)> change;
        Point hit;
    };
    // The centre is (110, 105) and the dot's middle lies at (-6.5, 2.5) from it. Mirrored that is
    // (6.5, 2.5), turned clockwise (2.5, 6.5) and doubled (-13, 5), which gives (116.5, 107.5),
    // (112.5, 111.5) and (97, 110).
    const Case cases[] = {
        {"plain", [](Picture&) {}, {103.5f, 107.5f}},
        {"mirrored", [](Picture& p) { p.setMirrored(true, false); }, {116.5f, 107.5f}},
        {"upside down", [](Picture& p) { p.setMirrored(false, true); }, {103.5f, 102.5f}},
        {"facing the other way", [](Picture& p) { p.setScale(-1, 1); }, {116.5f, 107.5f}},
        {"turned", [](Picture& p) { p.setRotation(90); }, {112.5f, 111.5f}},
        {"larger", [](Picture& p) { p.setScale(2); }, {97, 110}},
        {"stretched",
         [](Picture& p) {
             p.setSize({40, 10});
         },
         {97, 107.5f}},
        {"trimmed and stored turned",
         [](Picture& p) {
             // Of a picture of 20 × 10, the part of 6 × 4 at (2, 1), turned clockwise: the dot moves to (2,
             // 1).
             p.showFrame({dotAt(2, 1, 4, 6), {0, 0, 6, 4}, true, {20, 10}, {-5, 2}});
         },
         {103.5f, 107.5f}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        auto picture = inScene<Picture>(dot);
        picture->setPosition(110, 105);
        c.change(*picture);
        EXPECT_TRUE(picture->hitsPixel(c.hit));
        // Even doubled, the dot reaches just 1 from its middle, so 2.5 to any side must miss.
        for (const Point away : {Point{2.5f, 0}, Point{-2.5f, 0}, Point{0, 2.5f}, Point{0, -2.5f}})
            EXPECT_FALSE(picture->hitsPixel(c.hit + away));
    }
    auto flat = inScene<Picture>(make<Texture>(Image(4, 4, kWhite)));
    flat->setScale(0);
    EXPECT_FALSE(flat->hitsPixel({0, 0}));
}

TEST_F(PictureTest, ABatchTakesPicturesAsTheyAre)
{
    auto object = inScene<Node>();
    const auto add = [&](Node* child, int z) { object->addChild(child, z); };
    const auto roof = make<Picture>();
    const auto sign = make<Node>();
    // Added first but with the higher z, so the roof has to come last in the batch as well.
    add(roof, 5);
    add(make<Picture>(), 1);
    add(sign, 2);
    roof->run(moveBy(1, {10, 0}));
    frames(16);

    const auto batch = make<PictureBatch>();
    object->addChild(batch);
    batch->takePictures(object);
    ASSERT_EQ(batch->children().size(), 2u);
    EXPECT_EQ(batch->children()[1], roof);
    EXPECT_EQ(sign->parent(), object);
    // The move had run for 16 of its 30 frames; it ends at 10 only if it goes on in the batch.
    frames(20);
    EXPECT_FLOAT_EQ(roof->position().x, 10);
}

} // namespace
