/*
 * Writes small staggered maps as XML text, reads them back and checks tiles, places, refusals and
 * drawn pixels. MapText has working defaults, so a test names just what differs, and layer() and
 * filled() make the data inside it. The fixture saves a two-tile picture in the test folder, where
 * both parse() and load() find it. The drawing tests shrink the global View to a few pixels, look
 * at an off-screen surface and put the old sizes back at the end.
 */
#include "engine/TileMap.h"

#include "engine/Renderer.h"
#include "engine/Surface.h"
#include "engine/View.h"

#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <cmath>

namespace {

constexpr Color kRed{255, 0, 0, 255};
constexpr Color kBlue{0, 0, 255, 255};
constexpr Color kNothing{0, 0, 0, 255};

/// Attributes of <map> and what stands in it. The tile set has a red tile and a blue one.
struct MapText
{
    int columns = 3;
    int rows = 4;
    int tileWidth = 20;
    int tileHeight = 10;
    std::string attributes = R"(orientation="staggered" staggeraxis="y" staggerindex="odd")";
    std::string content = "";
    std::string picture = "tiles.png";

    // Nothing is checked here, so zero columns go into the text as given. Content comes after the
    // first tile set, which lets a test add a second one.
    std::string xml() const
    {
        const std::string tile = attribute("tilewidth", tileWidth) + attribute("tileheight", tileHeight);
        return "<?xml version=\"1.0\"?><map " + attributes + attribute("width", columns) +
               attribute("height", rows) + tile + "><tileset firstgid=\"1\"" + tile + "><image source=\"" +
               picture + "\"/></tileset>" + content + "</map>";
    }
    static std::string attribute(const char* name, int value)
    {
        return " " + std::string(name) + "=\"" + std::to_string(value) + "\"";
    }
};

// The encoding is the whole attribute text, so an empty string leaves the attribute out
// altogether.
std::string layer(const std::string& name, const std::string& data,
                  const std::string& encoding = "encoding=\"csv\"", const std::string& attributes = "")
{
    return "<layer name=\"" + name + "\" " + attributes + "><data " + encoding + ">" + data +
           "</data></layer>";
}

std::string filled(int count, int tile)
{
    std::string data;
    for (int i = 0; i < count; ++i)
        data += (i ? "," : "") + std::to_string(tile);
    return data;
}

class TileMapTest : public EngineTest
{
protected:
    TileMapTest()
    {
        std::filesystem::create_directories(folder.path + "map");
        // Two tiles of 20 x 10 side by side. The second is blue in its left half and red in its
        // right one, so a mirrored tile differs from a plain one.
        Image tiles(40, 10, kRed);
        for (int x = 20; x < 40; ++x)
            for (int y = 0; y < 10; ++y)
                tiles.set(x, y, x < 30 ? kBlue : kRed);
        tiles.savePng(folder.path + "map/tiles.png");
    }
    // The factor is global and one test leaves it at 2, which would shift the places in later
    // tests.
    ~TileMapTest() override { View::setPixelFactor(1); }

    static Ref<TileMap> read(const MapText& text) { return TileMap::parse(text.xml(), "map"); }

    const TestFolder folder;
};

/// The tile whose diamond around its corner point holds this point, in the way the game asks for it.
Point tileAt(const TileMap& map, Point point)
{
    // The tile size is the same at both factors while tile places are divided by them, so only the
    // point is multiplied back.
    const auto [width, height] = map.tileSize();
    const auto factor = static_cast<float>(View::pixelFactor());
    // In half tiles along the two edges of the diamonds.
    const float right = point.x * factor / width;
    // Heights count up, rows count down from the top. With 100 rows of 128 x 64 the point (704,
    // 672) gives right 5.5 and down 50 - 10.5 = 39.5.
    const float down = static_cast<float>(map.rows()) / 2 - point.y * factor / height;
    // Sum and difference count whole diamonds: 45 and 34 in that example, hence row 79 and column
    // floor(11 / 2) = 5. The floor takes off the half tile by which odd rows are shifted.
    const float alongRight = std::round(down + right);
    const float alongLeft = std::round(down - right);
    const float row = alongRight + alongLeft;
    return {std::floor((alongRight - alongLeft) / 2), row};
}

} // namespace

TEST_F(TileMapTest, ReadsEveryEncoding)
{
    const struct
    {
        const char* encoding;
        // The big number is 2147483648 + 2: its top bit is a mark, and tileAt() gives plain 2.
        // Blanks and line breaks around the data must do no harm.
        const char* data;
    } cases[] = {
        {"encoding=\"csv\"", "\n1,2,0,\n1,2147483650,0,\n0,0,1,\n2,2,1\n"},
        {"encoding=\"base64\"", "\n   AQAAAAIAAAAAAAAAAQAAAAIAAIAAAAAAAAAAAAAAAAABAAAAAgAAAAIAAAABAAAA\n  "},
        {"encoding=\"base64\" compression=\"zlib\"", "eJxjZGBgYGKAAEYIu4EBCUDFwBjEBgAP2ACN"},
    };
    const int expected[4][3] = {{1, 2, 0}, {1, 2, 0}, {0, 0, 1}, {2, 2, 1}};
    for (const auto& [encoding, data] : cases) {
        const auto map = read({.content = layer("Ground", data, encoding)});
        ASSERT_TRUE(map) << encoding;
        for (int y = 0; y < 4; ++y)
            for (int x = 0; x < 3; ++x)
                EXPECT_EQ(map->layer("Ground")->tileAt(x, y), expected[y][x]) << encoding << x << ", " << y;
        for (const auto& [x, y] : {std::pair(-1, 0), {0, -1}, {3, 0}, {0, 4}})
            EXPECT_EQ(map->layer("Ground")->tileAt(x, y), 0);
    }
}

TEST_F(TileMapTest, PlacesLeadToTheirTilesAtBothFactors)
{
    const std::string points =
        R"(<objectgroup name="Points"><object name="mill" x="640" y="1280.7"/></objectgroup>)";
    for (const int factor : {1, 2}) {
        View::setPixelFactor(factor);
        const auto map =
            read({.columns = 60, .rows = 100, .tileWidth = 128, .tileHeight = 64, .content = points});
        ASSERT_TRUE(map);
        for (int y = 0; y < map->rows(); ++y)
            for (int x = 0; x < map->columns(); ++x)
                ASSERT_EQ(tileAt(*map, map->tilePosition(x, y)), (Point{float(x), float(y)}))
                    << x << ", " << y;

        const Point mill = map->objectPosition("Points", "mill");
        // Objects keep the units of the file at both factors, without the fraction of 1280.7. The
        // lines below turn them into column 640 / 128 = 5 and row 99 - 1280 / 64 = 79.
        EXPECT_EQ(mill, (Point{640, 1280}));
        const Size tile = map->tileSize();
        const int column = static_cast<int>(mill.x / tile.width);
        const int row = static_cast<int>(static_cast<float>(map->rows() - 1) - mill.y / tile.height);
        EXPECT_EQ(std::pair(column, row), std::pair(5, 79));
        // Row 79 is odd and so half a tile to the right: 5.5 * 128 = 704. Rows overlap by half:
        // (100 - 79) * 32 = 672.
        EXPECT_EQ(map->tilePosition(column, row), (Point{704.0f / factor, 672.0f / factor}));
    }
}

TEST_F(TileMapTest, MissingPointsReadAsZero)
{
    const auto map =
        read({.content = R"(<objectgroup name="Points"><object name="mill" x="3"/></objectgroup>)"});
    // An object without y still counts as there. Only hasObject() tells a point at zero from a
    // missing one.
    EXPECT_TRUE(map->hasObject("Points", "mill"));
    for (const auto& [group, name] : {std::pair("Points", "barn"), {"Other", "mill"}}) {
        EXPECT_FALSE(map->hasObject(group, name));
        EXPECT_EQ(map->objectPosition(group, name), Point());
    }
    EXPECT_FALSE(map->layer("Meta"));
}

TEST_F(TileMapTest, BrokenMapsAreRefusedWithOneLine)
{
    const std::string good = layer("Ground", filled(12, 1));
    const std::string bomb = layer("Ground", "eNrtw0ENAAAMA6Grf9OTsQ8krJqqqqqqqqqqqqqqqqqqqqqqqqqq7w+SZROJ",
                                   "encoding=\"base64\" compression=\"zlib\"");
    const std::string staggered = MapText().attributes;
    // Each case spoils one thing. The default map takes exactly 12 tiles, so 11 and 13 are wrong;
    // its set has tiles 1 and 2, so 3 is unknown; 99999999999 does not fit 32 bits; 2'000'000'000
    // columns fit an int, but not their product with the rows.
    const struct
    {
        const char* why;
        MapText text;
    } cases[] = {
        {"other orientation", {.attributes = "orientation=\"orthogonal\"", .content = good}},
        {"endless", {.attributes = staggered + " infinite=\"1\"", .content = good}},
        {"no columns", {.columns = 0}},
        {"negative rows", {.rows = -4}},
        {"too large", {.columns = 2'000'000'000, .rows = 2'000'000'000}},
        {"tiles without width", {.tileWidth = 0, .content = good}},
        {"no picture", {.content = good, .picture = "other.png"}},
        {"too few tiles", {.content = layer("Ground", filled(11, 1))}},
        {"too many tiles", {.content = layer("Ground", filled(13, 1))}},
        {"unknown tile", {.content = layer("Ground", filled(12, 3))}},
        {"no numbers", {.content = layer("Ground", "1,2,x")}},
        {"number out of range", {.content = layer("Ground", "99999999999")}},
        {"no encoding", {.content = layer("Ground", filled(12, 1), "")}},
        {"no data", {.content = "<layer name=\"Ground\"/>"}},
        {"bad base64", {.content = layer("Ground", "A*B=", "encoding=\"base64\"")}},
        {"unpacks to more than the map", {.content = bomb}},
        {"unknown compression",
         {.content = layer("Ground", "AQAA", "encoding=\"base64\" compression=\"zstd\"")}},
        {"too many layers",
         {.content =
              [&] {
                  // All these layers together hold just 12,000 tiles, fewer than one layer of the
                  // farm map below, so it is the number of layers that gets refused.
                  std::string layers;
                  for (int i = 0; i < 1000; ++i)
                      layers += good;
                  return layers;
              }()}},
    };
    for (const auto& [why, text] : cases) {
        Log::clear();
        EXPECT_FALSE(read(text)) << why;
        EXPECT_EQ(linesWith("Map: cannot read"), 1) << why;
    }
    EXPECT_TRUE(read({.content = good}));

    Log::clear();
    EXPECT_FALSE(TileMap::parse("no map", "map"));
    EXPECT_FALSE(TileMap::parse("", "map"));
    EXPECT_FALSE(TileMap::load("map/missing.tmx"));
    EXPECT_EQ(linesWith("map/missing.tmx"), 1);
}

TEST_F(TileMapTest, DrawsTheTilesInSight)
{
    const Size frame = View::frameSize();
    const Size design = View::designSize();
    View::setFrameSize({100, 50});
    View::setDesignSize({100, 50}, View::Fit::Stretch);
    const auto surface = Surface::offScreen({100, 50});
    // Each call draws the scene anew and so sees changes made since the last. Heights count up
    // while picture rows count down: y 0 is row 49.
    const auto seenAt = [&](int x, int y) { return surface->picture().at(x, 49 - y); };

    std::string data = filled(200 * 199, 0); // only the lowest row has tiles
    data += ",2,2147483650,2147483648";      // one, a mirrored one, and a mirrored nothing
    data += "," + filled(197, 0);
    // Hidden in the file, or its red tiles would cover the places that are expected to be black.
    const std::string mask = layer("Mask", filled(40'000, 1), "encoding=\"csv\"", "visible=\"0\"");
    folder.put("map/farm.tmx",
               MapText{.columns = 200, .rows = 200, .content = layer("Ground", data) + mask}.xml());
    const auto map = TileMap::load("map/farm.tmx");
    ASSERT_TRUE(map);
    scene->addChild(map);

    // Odd rows stand half a tile to the right: from 10 to 30, and 5 high above the edge.
    EXPECT_EQ(seenAt(9, 7), kNothing);
    // The tile covers x 10 to 29 and y 5 to 14: blue up to 19, then red. Its mirrored neighbour
    // covers 30 to 49, red first.
    EXPECT_EQ(seenAt(12, 7), kBlue);
    EXPECT_EQ(seenAt(28, 7), kRed);
    EXPECT_EQ(seenAt(32, 7), kRed) << "the mirrored one";
    EXPECT_EQ(seenAt(48, 7), kBlue);
    EXPECT_EQ(seenAt(12, 4), kNothing);
    EXPECT_EQ(seenAt(12, 15), kNothing);

    map->layer("Mask")->setVisible(true);
    map->setScale(0.5f);
    map->setPosition(-800, -200);
    for (const auto& [x, y] : {std::pair(0, 0), {99, 0}, {0, 49}, {99, 49}, {50, 25}})
        EXPECT_EQ(seenAt(x, y), kRed) << x << ", " << y;
    // At half size tiles are 10 wide and rows 2.5 apart, so 10 columns and 20 rows are in sight.
    // The bound allows a small margin around them, far below the 40,000 tiles of the layer.
    EXPECT_LT(Renderer::instance().statistics().quads, 13 * 24);

    View::setFrameSize(frame);
    View::setDesignSize(design, View::Fit::Stretch);
}

TEST_F(TileMapTest, FromAfarAFewPicturesShowTheSameAsAllTiles)
{
    const Size frame = View::frameSize();
    const Size design = View::designSize();
    // At quarter size the map is 488 x 444 and starts at 10, 10, so all its tiles are in sight.
    View::setFrameSize({500, 460});
    View::setDesignSize({500, 460}, View::Fit::Stretch);
    const auto surface = Surface::offScreen({500, 460});
    Image tiles(128, 32, kRed);
    for (int x = 64; x < 128; ++x)
        for (int y = 0; y < 32; ++y)
            tiles.set(x, y, kBlue);
    tiles.savePng(folder.path + "map/two.png");
    std::string data = "1";
    // Mixes both tiles: i = 3 gives 9 % 7 = 2 and tile 2, i = 6 gives 36 % 7 = 1 and tile 1.
    for (int i = 1; i < 30 * 110; ++i)
        data += i * i % 7 < 2 ? ",1" : ",2";
    const auto map = read({.columns = 30,
                           .rows = 110,
                           .tileWidth = 64,
                           .tileHeight = 32,
                           .content = layer("Ground", data),
                           .picture = "two.png"});
    map->setScale(0.25f);
    map->setPosition(10, 10);
    scene->addChild(map);

    const Image ofTiles = surface->picture();
    EXPECT_GE(Renderer::instance().statistics().quads, 30 * 110);
    // The first picture is drawn tile by tile and is the measure for the later ones. These frames
    // leave time to make the overview.
    for (int i = 0; i < 4; ++i)
        surface->picture();
    EXPECT_TRUE(surface->picture().pixels == ofTiles.pixels);
    // Counts the quads of the picture taken just before, so the order of the two checks matters.
    EXPECT_EQ(Renderer::instance().statistics().quads, 4);

    map->setScale(0.5f);
    surface->picture();
    EXPECT_GT(Renderer::instance().statistics().quads, 4) << "nearer by, the overview would be blurred";

    View::setFrameSize(frame);
    View::setDesignSize(design, View::Fit::Stretch);
}

TEST_F(TileMapTest, NextSetBeginsInTheEmptyPlacesOfTheLast)
{
    const auto surface = Surface::offScreen({20, 10});
    const Size frame = View::frameSize();
    const Size design = View::designSize();
    View::setFrameSize({20, 10});
    View::setDesignSize({20, 10}, View::Fit::Stretch);
    // Both sets use the same picture, and number 2 could be the second tile of the first set or
    // the first tile of the second. At x 5 the one would be blue and the other is red, so one
    // pixel decides.
    scene->addChild(read({.columns = 1,
                          .rows = 1,
                          .content = R"(<tileset firstgid="2" tilewidth="20" tileheight="10">)"
                                     R"(<image source="tiles.png"/></tileset>)" +
                                     layer("Ground", "2")}));
    EXPECT_EQ(surface->picture().at(5, 4), kRed) << "the first tile of the second set";
    View::setFrameSize(frame);
    View::setDesignSize(design, View::Fit::Stretch);
}

TEST_F(TileMapTest, WalkersMoveInEveryFrameAndScrollsEndAtTheEdge)
{
    const auto map = read({.content = layer("Ground", filled(12, 1))});
    scene->addChild(map);
    const auto walker = make<Node>();
    map->addChild(walker);
    walker->setPosition(map->tilePosition(0, 0));
    std::vector<Action> steps;
    for (const auto& [x, y] : {std::pair(0, 1), {1, 2}, {1, 3}, {1, 2}, {0, 1}})
        steps.push_back(moveTo(0.37f, map->tilePosition(x, y)));
    walker->run(sequence(std::move(steps)));
    frames(1); // takes its place at the start
    while (walker->hasActions()) {
        const Point before = walker->position();
        frames(1);
        // The walker must not stand still either in the frame where one step ends and the next
        // begins.
        ASSERT_NE(walker->position(), before);
    }
    EXPECT_EQ(walker->position(), map->tilePosition(0, 1));

    // The two moves ask for -50 together; the limit holds x at -30 and leaves y free.
    const MoveLimit edge = [](Point wanted) { return Point{std::max(wanted.x, -30.0f), wanted.y}; };
    for (int i = 0; i < 2; ++i)
        map->run(moveBy(0.5f, {-25, 0}, edge));
    frames(20);
    EXPECT_EQ(map->position(), (Point{-30, 0}));
}
