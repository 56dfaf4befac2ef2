/*
 * Loads pictures from a temporary folder and checks which texture comes back, when its file is
 * read and how long it is kept. Textures are looked up by name or path, directly or in the
 * background, where the result is handed over in a later frame. Sheets cut named frames out of one
 * texture, and Image reads and writes the files themselves. Search paths, package path and frames
 * are shared by the whole process, so some tests set them back.
 */
#include "engine/Texture.h"

#include "engine/Errand.h"
#include "engine/Faults.h"
#include "engine/Picture.h"
#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <chrono>
#include <thread>

namespace {

class TextureTest : public EngineTest
{
protected:
    void put(const std::string& name, const Image& image) const
    {
        files.put(name, ""); // makes its folder
        ASSERT_TRUE(image.savePng(files.path + name));
    }

    /// Frames go by until the background work is done.
    template <class Done>
    void waitFor(const Done& isDone) const
    {
        // Gives up after about five seconds, so that work that never ends fails the test instead
        // of blocking it.
        for (int i = 0; i < 5000 && !isDone(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            frames(1);
        }
        EXPECT_TRUE(isDone());
    }

    const TestFolder files;
};

TEST_F(TextureTest, ANameFollowsTheSearchPaths)
{
    put("hen.png", Image(4, 2));
    put("new/hen.png", Image(8, 2));
    const auto hen = Textures::load("hen.png");
    ASSERT_TRUE(hen);
    EXPECT_EQ(hen->width(), 4);
    EXPECT_EQ(Textures::load("hen.png"), hen);
    // The first hen is still held and known under this name, yet the new search path must win: the
    // name alone doesn't decide which texture is returned.
    Files::setSearchPaths({files.path + "new", files.path});
    EXPECT_EQ(Textures::load("hen.png")->width(), 8);
}

TEST_F(TextureTest, WhatIsNoPictureGivesNone)
{
    EXPECT_FALSE(Textures::load(""));
    EXPECT_FALSE(Textures::load("absent.png"));
    EXPECT_TRUE(Log::lines().empty()) << "a missing picture is normal";

    files.put("broken.png", "\x89PNG but no more");
    EXPECT_FALSE(Textures::load("broken.png"));
    EXPECT_FALSE(Textures::load("broken.png"));
    EXPECT_EQ(linesWith("broken.png"), 1);
    EXPECT_FALSE(Textures::fromBytes("nothing"));
    // The length has to be given because the bytes contain zeros, at which a string made from the
    // literal alone would end.
    const std::string hugeBitmap("BM\0\0\0\0\0\0\0\0\x36\0\0\0\x28\0\0\0\0\x40\0\0\0\x40\0\0\1\0\x18\0", 30);
    EXPECT_FALSE(Textures::fromBytes(hugeBitmap + std::string(1000, '\0'))) << "a gigabyte in a small file";
}

TEST_F(TextureTest, WhileNothingIsDrawnAPackagedPictureIsDecodedWhenItsPixelsAreAskedFor)
{
    Image hen(4, 2);
    hen.set(3, 1, {9, 9, 9, 255});
    put("packaged/hen.png", hen);
    // 48 bytes of a PNG file hold its signature and the whole header with width and height, but
    // not the pixels. A packaged picture is taken at its word and loads; elsewhere the file is
    // decoded at once and gives none.
    const std::string halved = Files::read(files.path + "packaged/hen.png").substr(0, 48);
    files.put("packaged/cut.png", halved);
    files.put("downloaded.png", halved);
    const std::string package = Files::packagePath();
    Files::setPackagePath(files.path + "packaged");
    const auto whole = Textures::load("packaged/hen.png"), cut = Textures::load("packaged/cut.png");
    EXPECT_FALSE(Textures::load("downloaded.png"));
    Files::setPackagePath(package);
    // Clears what the loads above reported, so that the list below holds just the fault that
    // asking for the pixels brings up.
    Faults::take();

    ASSERT_TRUE(whole && cut);
    EXPECT_EQ(whole->width(), 4);
    EXPECT_TRUE(whole->isOpaqueAt(3, 1));
    EXPECT_FALSE(whole->isOpaqueAt(2, 1));
    EXPECT_FALSE(cut->isOpaqueAt(3, 1));
    EXPECT_EQ(Faults::take(), std::vector{"Not a picture: " + cut->name()});
}

TEST_F(TextureTest, ADownloadedPictureIsReadAnewWhenItChanged)
{
    const std::string path = files.path + "portrait";
    put("portrait", Image(4, 4));
    const auto before = Textures::load(path);
    EXPECT_EQ(Textures::load(path), before);
    put("portrait", Image(300, 200));
    EXPECT_EQ(Textures::load(path)->width(), 300);
    EXPECT_EQ(before->width(), 4);
}

TEST_F(TextureTest, APurgeSparesWhatIsHeldAndWhatWasUsedLast)
{
    const Image large(2048, 2048); // three of them are the budget
    put("0.png", large);
    for (const char* name : {"1.png", "2.png", "3.png", "4.png", "5.png"})
        files.put(name, Files::read(files.path + "0.png"));
    const Weak<Texture> shown = inScene<Picture>("0.png")->texture();
    auto leaving = inScene<Picture>("1.png");
    std::vector<Weak<Texture>> others = {leaving->texture()};
    for (const char* name : {"2.png", "3.png", "4.png", "5.png"})
        others.emplace_back(Textures::load(name));
    // Using "2.png" once more makes it the latest. The order of use is then 1, 3, 4, 5, 2, and the
    // budget of three keeps 4, 5 and 2. "0.png" is held by the scene and stays without counting
    // towards the three.
    Textures::load("2.png");

    // A screen purges while it closes: its own pictures count as gone.
    leaving->removeFromParent();
    leaving = nullptr;
    Textures::dropUnused();
    frames(2);
    EXPECT_TRUE(shown);
    EXPECT_EQ(std::vector<bool>(others.begin(), others.end()), (std::vector{false, true, false, true, true}));
}

TEST_F(TextureTest, PicturesLoadInTheBackground)
{
    put("hen.png", Image(4, 2));
    files.put("broken.png", "no");
    std::map<std::string, int> widths; // 0: none
    for (const std::string name : {"hen.png", "broken.png", "absent.png"})
        Textures::loadLater(
            name, [&, name](const Ref<Texture>& texture) { widths[name] = texture ? texture->width() : 0; });
    EXPECT_TRUE(widths.empty()) << "a completion never runs inside the call";
    waitFor([&] { return widths.size() == 3; });
    EXPECT_EQ(widths, (std::map<std::string, int>{{"absent.png", 0}, {"broken.png", 0}, {"hen.png", 4}}));
}

TEST_F(TextureTest, LargePicturesThatAreDecodedTogetherArriveOneAFrameInTheirOrder)
{
    std::string arrived;
    for (const std::string name : {"a", "b", "c"}) {
        put(name + ".png", Image(400, 400));
        Textures::loadLater(name + ".png", [&, name](const Ref<Texture>&) { arrived += name; });
    }
    // All three are decoded before the first frame, so what spreads them over three frames is the
    // handing over and not the decoding.
    ASSERT_TRUE(Errand::waitForAll(60));
    for (const char* expected : {"a", "ab", "abc"}) {
        frames(1);
        EXPECT_EQ(arrived, expected);
    }
}

TEST_F(TextureTest, SheetsHoldTurnedAndTrimmedPictures)
{
    put("sheet.png", Image(100, 60));
    files.put("sheet.json", R"({"picture": "sheet.png", "frames": {
        "plain": {"rect": [0, 0, 10, 20]},
        "tree": {"rect": [50, 10, 30, 12], "rotated": true, "full": [40, 40], "at": [2, 3]}}})");
    EXPECT_TRUE(Frames::addSheet("sheet.json"));
    EXPECT_FALSE(Frames::find("bush"));
    EXPECT_EQ(Picture(Frames::find("plain")).size(), (Size{10, 20}));

    const Frame tree = Frames::find("tree");
    EXPECT_TRUE(tree.rotated);
    EXPECT_EQ(tree.texture, Textures::load("sheet.png"));
    EXPECT_EQ(tree.fullSize, (Size{40, 40}));
    // Measured from middle to middle with y upwards. The trimmed part has its middle at 2 + 15 =
    // 17 from the left and 3 + 6 = 9 from the top of a picture whose middle is at 20, which gives
    // -3 and 11.
    EXPECT_EQ(tree.trimOffset, (Point{-3, 11}));
    // Turned, the 30 by 12 picture takes up 12 by 30 in the sheet, from 50 to 62 across.
    EXPECT_EQ(tree.inTexture({0, 0}), (Point{62, 10})) << "its upper left corner lies at the upper right";
    Frames::clear();
}

TEST_F(TextureTest, ImagesSurviveTheirFiles)
{
    Image image(30, 20, {200, 100, 50, 255});
    image.set(3, 4, {10, 20, 30, 40});
    const auto reread = [&] { return Image::decode(Files::read(files.path + "image")); };

    ASSERT_TRUE(image.savePng(files.path + "image"));
    EXPECT_EQ(reread().pixels, image.pixels);
    ASSERT_TRUE(image.saveJpeg(files.path + "image", 90));
    EXPECT_EQ(reread().width, 30);
    // JPEG loses a little, so the colour is only near, and it is read well away from the odd pixel
    // at (3, 4).
    EXPECT_NEAR(reread().at(20, 10).r, 200, 4);
    EXPECT_FALSE(reread().grey);
    image.grey = true;
    ASSERT_TRUE(image.saveJpeg(files.path + "image", 90));
    EXPECT_TRUE(reread().grey);

    EXPECT_FALSE(Image().savePng(files.path + "image"));
    // Saving doesn't make the folder, which is why put() does so first.
    EXPECT_FALSE(image.savePng(files.path + "absent/image"));
}

} // namespace
