/*
 * Reads staggered tile maps from XML and draws their layers. TileMap::read first builds a TileGrid
 * of measures and tile sets, then makes a TileLayer for each layer of the file. Tile numbers are
 * checked against the sets while reading, and drawing relies on that. A fault throws Broken, which
 * read turns into a warning and false. The layers share one grid that no longer changes. Near by,
 * a layer draws the tiles in view; from afar it draws pictures of itself, which it paints one at a
 * drawing until all are there.
 */
#include "engine/TileMap.h"

#include "engine/Canvas.h"
#include "engine/Files.h"
#include "engine/Renderer.h"
#include "engine/View.h"
#include "engine/Warnings.h"

extern "C" {
#include <libavutil/base64.h>
}
#include <pugixml.hpp>
#include <zlib.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <stdexcept>

namespace engine {

// The tiles of one picture, numbered row by row from firstId. Where no column fits, count is 0 as
// well, so setOf never picks the set and part does not divide by zero.
struct TileSet
{
    std::uint32_t firstId = 1;
    std::uint32_t count = 0;
    std::uint32_t columns = 0;
    int margin = 0;  // around the whole picture
    int spacing = 0; // between its tiles
    Size tile;       // pixels
    Ref<Texture> texture;

    /// In shares of the texture.
    Rect part(std::uint32_t index) const
    {
        // With margin 2, spacing 1 and tiles 32 wide, column 3 begins at 2 + 3 * 33 = 101 pixels.
        const auto at = [&](std::uint32_t step, float length) {
            return static_cast<float>(margin) +
                   static_cast<float>(step) * (length + static_cast<float>(spacing));
        };
        const auto width = static_cast<float>(texture->width());
        const auto height = static_cast<float>(texture->height());
        return {at(index % columns, tile.width) / width, at(index / columns, tile.height) / height,
                tile.width / width, tile.height / height};
    }
};

struct TileGrid
{
    int columns = 0;
    int rows = 0;
    Size tile; // pixels
    std::vector<TileSet> sets;
    Size largestPicture; // pixels; they may stand out above their place and to its right

    // Row by row, as the file lists them, with row 0 at the top. Both numbers must lie within the
    // map.
    std::size_t index(int x, int y) const { return static_cast<std::size_t>(y * columns + x); }
    Size sizeInPoints() const
    {
        // Row -2 is even, so it is not shifted, and it lies one tile height above row 0. With 10
        // columns and 20 rows of 64 by 32 pixels, the size is 672 by 352 pixels before the factor;
        // the 32 extra in width are for the shifted rows.
        const Point corner = position(columns, -2); // beside and above the last tiles
        return {corner.x + tile.width / 2 / static_cast<float>(View::pixelFactor()), corner.y};
    }
    // The lower left corner of a tile's place, in points, y upwards. Odd rows are shifted right by
    // half a tile, and rows are half a tile height apart. With 20 rows of 64 by 32 pixels, tile 2,
    // 3 lies at 2.5 * 64 = 160 and 17 * 16 = 272 pixels.
    Point position(int x, int y) const
    {
        const auto factor = static_cast<float>(View::pixelFactor());
        const float column = static_cast<float>(x) + static_cast<float>(y % 2) / 2;
        return Point{column * tile.width, static_cast<float>(rows - y) * tile.height / 2} / factor;
    }

    const TileSet* setOf(std::uint32_t id) const
    {
        // A sheet may have empty places at its end, whose numbers the next set uses.
        const auto holds = [id](const TileSet& set) { return id - set.firstId < set.count; };
        // Searched from the back, so that the later set wins: if the first has 12 places from 1
        // and the next begins at 11, then 11 belongs to the next. A number below firstId wraps
        // round to a huge one and is not held, nor is 0, the empty place.
        const auto found = std::find_if(sets.rbegin(), sets.rend(), holds);
        return found != sets.rend() ? &*found : nullptr;
    }
};

namespace {

constexpr int kLongestSide = 512; // tiles; larger maps are taken for broken
constexpr int kLargestTile = 4096;
constexpr std::size_t kMostLayers = 32;

constexpr float kOverviewScale = 0.5f;
constexpr float kBlockSide = 768; // pixels of one of its pictures
constexpr float kBlockRim = 1;    // shows what lies beside it, so that no seam is seen

constexpr std::uint32_t kMirroredX = 0x8000'0000;
constexpr std::uint32_t kMirroredY = 0x4000'0000;
constexpr std::uint32_t kIdBits = 0x0fff'ffff;

/// Never leaves this file.
using Broken = std::runtime_error;

// A missing attribute counts as otherwise, which is 0 unless given. So a least of 1 makes the
// attribute a must, while margin and spacing may be left out.
int number(const pugi::xml_node& node, const char* name, int least, int most, int otherwise = 0)
{
    const int value = node.attribute(name).as_int(otherwise);
    if (value < least || value > most)
        throw Broken(std::string(node.name()) + " has a bad " + name);
    return value;
}

TileSet readTileSet(const pugi::xml_node& node, const std::string& folder)
{
    TileSet set;
    set.firstId = static_cast<std::uint32_t>(number(node, "firstgid", 1, kIdBits));
    const int width = number(node, "tilewidth", 1, kLargestTile);
    const int height = number(node, "tileheight", 1, kLargestTile);
    set.tile = {static_cast<float>(width), static_cast<float>(height)};
    set.margin = number(node, "margin", 0, kLargestTile);
    set.spacing = number(node, "spacing", 0, kLargestTile);

    const std::string source = node.child("image").attribute("source").value();
    set.texture = Textures::load((std::filesystem::path(folder) / source).lexically_normal());
    if (!set.texture)
        throw Broken("no picture \"" + source + "\"");
    // The last tile needs no spacing behind it, hence the one added to the length. A picture 100
    // wide with margin 2, spacing 1 and tiles of 32 has 99 / 33 = 3 columns. One that is smaller
    // than its margin gives 0 instead of a negative number.
    const auto fitting = [&](int length, int tile) {
        return static_cast<std::uint32_t>(
            std::max(0, (length - set.margin + set.spacing) / (tile + set.spacing)));
    };
    set.columns = fitting(set.texture->width(), width);
    set.count = set.columns * fitting(set.texture->height(), height);
    return set;
}

// Commas and white space both part the numbers, and a comma at the end does no harm. Reading stops
// at one number more than count, which is enough for readTiles to see that the list is too long.
std::vector<std::uint32_t> readCsv(std::string_view text, std::size_t count)
{
    std::vector<std::uint32_t> tiles;
    const char* at = text.data();
    const char* const end = at + text.size();
    const auto skip = [&](std::string_view marks) {
        while (at != end && marks.find(*at) != std::string_view::npos)
            ++at;
    };
    for (skip(" \t\r\n"); at != end && tiles.size() <= count; skip(", \t\r\n")) {
        // The new element is the target of from_chars. A sign, a letter or a number beyond 32 bits
        // is a fault.
        const auto [next, fault] = std::from_chars(at, end, tiles.emplace_back());
        if (fault != std::errc())
            throw Broken("bad list of tiles");
        at = next;
    }
    return tiles;
}

// Line breaks and indents of the XML are removed before decoding. A failed decoding leaves no
// bytes and then fails like data of the wrong length.
std::vector<std::uint32_t> readBase64(std::string text, std::string_view compression, std::size_t count)
{
    std::erase_if(text, [](unsigned char c) { return std::isspace(c); });
    std::vector<std::uint8_t> bytes(AV_BASE64_DECODE_SIZE(text.size()));
    const int length = av_base64_decode(bytes.data(), text.c_str(), static_cast<int>(bytes.size()));
    bytes.resize(static_cast<std::size_t>(std::max(length, 0)));

    std::vector<std::uint32_t> tiles(count); // little-endian, as the file's
    auto* target = reinterpret_cast<std::uint8_t*>(tiles.data());
    // Room on the way in, true length on the way out. A map of 10 by 20 needs exactly 800 bytes:
    // uncompress itself refuses more, and the comparison after it catches less. Data that is not
    // compressed must have this length from the start.
    uLongf size = count * 4;
    if (compression.empty() && bytes.size() == size)
        std::ranges::copy(bytes, target);
    else if (compression != "zlib" || uncompress(target, &size, bytes.data(), bytes.size()) != Z_OK ||
             size != count * 4)
        throw Broken("bad packed tiles");
    return tiles;
}

// The sets of the grid must be complete before this. An unknown encoding leaves the list empty,
// which is caught by its size, as a map has at least one tile.
std::vector<std::uint32_t> readTiles(const pugi::xml_node& layer, const TileGrid& grid)
{
    const pugi::xml_node data = layer.child("data");
    const std::string_view encoding = data.attribute("encoding").value();
    const auto count = static_cast<std::size_t>(grid.columns) * static_cast<std::size_t>(grid.rows);
    std::vector<std::uint32_t> tiles;
    if (encoding == "csv")
        tiles = readCsv(data.child_value(), count);
    else if (encoding == "base64")
        tiles = readBase64(data.child_value(), data.attribute("compression").value(), count);
    if (tiles.size() != count)
        throw Broken(std::string("layer \"") + layer.attribute("name").value() + "\" does not fill the map");
    // drawTile uses the result of setOf without a check, so a number without a set must not get
    // past here.
    for (const std::uint32_t tile : tiles)
        if ((tile & kIdBits) != 0 && !grid.setOf(tile & kIdBits))
            throw Broken("tile " + std::to_string(tile & kIdBits) + " is in no set");
    return tiles;
}

TileGrid readGrid(const pugi::xml_node& map, const std::string& folder)
{
    // A missing attribute passes as the wanted value. The orientation is therefore asked for
    // separately, as it must be there. The odd rows are the shifted ones, which is what
    // TileGrid::position reckons with.
    const auto is = [&](const char* attribute, std::string_view wanted) {
        return map.attribute(attribute).as_string(wanted.data()) == wanted;
    };
    if (!map || !map.attribute("orientation") || !is("orientation", "staggered") || !is("staggeraxis", "y") ||
        !is("staggerindex", "odd") || !is("infinite", "0"))
        throw Broken("not a staggered map");
    TileGrid grid;
    grid.columns = number(map, "width", 1, kLongestSide);
    grid.rows = number(map, "height", 1, kLongestSide);
    grid.tile.width = static_cast<float>(number(map, "tilewidth", 1, kLargestTile));
    grid.tile.height = static_cast<float>(number(map, "tileheight", 1, kLargestTile));
    for (const pugi::xml_node& node : map.children("tileset")) {
        const TileSet& set = grid.sets.emplace_back(readTileSet(node, folder));
        grid.largestPicture.width = std::max(grid.largestPicture.width, set.tile.width);
        grid.largestPicture.height = std::max(grid.largestPicture.height, set.tile.height);
    }
    return grid;
}

// Clamped while still a float, since turning one that is out of range into an int is undefined.
// The count must be at least 1.
int clampedTo(int count, float place)
{
    return static_cast<int>(std::clamp(place, 0.0f, static_cast<float>(count - 1)));
}

} // namespace

// --- TileLayer ---------------------------------------------------------------------------------------------

TileLayer::TileLayer(std::shared_ptr<const TileGrid> grid, std::vector<std::uint32_t> tiles)
    : m_grid(std::move(grid)), m_tiles(std::move(tiles))
{
    // A layer that is more than half empty gets no overview and draws its tiles at any distance.
    if (std::ranges::count(m_tiles, 0u) > std::ssize(m_tiles) / 2)
        return;
    const auto factor = static_cast<float>(View::pixelFactor());
    // Without its rims a picture has 766 pixels, which at half scale show 1532 pixels of the map.
    const float side = (kBlockSide - 2 * kBlockRim) / kOverviewScale / factor;
    // Reaches as far as the pictures of the last column and the upper row can. With 100 columns
    // and 200 rows of 64 by 32 pixels and pictures of 64 by 64, this is 6464 by 3264 pixels, or 5
    // by 3 blocks.
    const Point end = m_grid->position(m_grid->columns, 0) +
                      Point{m_grid->largestPicture.width, m_grid->largestPicture.height} / factor;
    for (float y = 0; y < end.y; y += side)
        for (float x = 0; x < end.x; x += side)
            m_overview.push_back({{x, y, side, side}, nullptr});
}

TileLayer::~TileLayer() = default;

// Gives 0 for an empty place and outside the map. The mirror bits are cut off.
int TileLayer::tileAt(int x, int y) const
{
    if (x < 0 || y < 0 || x >= m_grid->columns || y >= m_grid->rows)
        return 0;
    return static_cast<int>(m_tiles[m_grid->index(x, y)] & kIdBits);
}

void TileLayer::draw(Renderer& renderer, const DrawState& state)
{
    const Color color = this->color().faded(state.opacity);
    if (m_overview.empty() || !renderer.isFromAfar(state.toWorld))
        return drawTiles(renderer, state.toWorld, color);
    // The overview is used only when it is complete. Until then each drawing from afar paints one
    // block and still draws the tiles, which spreads the work: 15 blocks take 15 drawings.
    if (m_painted < m_overview.size()) {
        paintNextBlock(renderer);
        return drawTiles(renderer, state.toWorld, color);
    }
    constexpr float kRim = kBlockRim / kBlockSide;
    // Each block is drawn without its rim, whose pixels only serve the blending at the edges.
    for (const Block& block : m_overview)
        renderer.box(block.picture, block.place, state.toWorld, color,
                     {kRim, kRim, 1 - 2 * kRim, 1 - 2 * kRim});
}

void TileLayer::paintNextBlock(Renderer& renderer)
{
    const auto factor = static_cast<float>(View::pixelFactor());
    Canvas canvas({kBlockSide / factor, kBlockSide / factor});
    // m_painted has not moved yet, so the same block is tried again at the next drawing.
    if (!canvas.begin())
        return;
    Block& block = m_overview[m_painted++];
    // Puts the block's corner one rim inside the canvas. At factor 1 a block at x 1532 is shifted
    // by 1 - 766 = -765, so its left edge lands on 1532 / 2 - 765 = 1.
    const Point shift = Point{kBlockRim, kBlockRim} / factor - block.place.origin * kOverviewScale;
    // The layer's colour stays out of the picture; draw applies it to the finished blocks, so a
    // change of colour or opacity needs no new painting.
    drawTiles(renderer, {kOverviewScale, 0, 0, kOverviewScale, shift.x, shift.y}, {});
    canvas.end();
    block.picture = canvas.texture();
}

void TileLayer::drawTiles(Renderer& renderer, const Transform& toWorld, Color color) const
{
    const TileGrid& grid = *m_grid;
    const auto factor = static_cast<float>(View::pixelFactor());
    const Rect seen = toWorld.inverted().apply(renderer.seen());
    const auto column = [&](float x) { return clampedTo(grid.columns, x * factor / grid.tile.width); };
    // The reverse of TileGrid::position: with 20 rows of 32 pixels, a height of 272 gives 20 - 17
    // = row 3.
    const auto row = [&](float y) {
        return clampedTo(grid.rows, static_cast<float>(grid.rows) - y * factor / (grid.tile.height / 2));
    };
    // A tile is placed by its lower left corner, so one that begins left of the view or below it
    // may still reach in. Half a tile more allows for the shifted rows. Without this, large
    // pictures would vanish at the edges.
    const float standsRight = (grid.largestPicture.width + grid.tile.width / 2) / factor;
    const float standsUp = grid.largestPicture.height / factor;
    const int firstColumn = column(seen.minX() - standsRight);
    const int lastColumn = column(seen.maxX());
    const int lastRow = row(seen.minY() - standsUp);
    // Rows go from the top down, so that a picture standing out above its place covers the rows
    // behind it. Outside the map the clamping still leaves the tiles at its edge to go through.
    for (int y = row(seen.maxY()); y <= lastRow; ++y)
        for (int x = firstColumn; x <= lastColumn; ++x)
            if (const std::uint32_t tile = m_tiles[grid.index(x, y)]; tile & kIdBits)
                drawTile(renderer, tile, grid.position(x, y), toWorld, color);
}

void TileLayer::drawTile(Renderer& renderer, std::uint32_t tile, Point place, const Transform& toWorld,
                         Color color) const
{
    const TileSet& set = *m_grid->setOf(tile & kIdBits);
    const auto factor = static_cast<float>(View::pixelFactor());
    // To mirror, the part begins at its far edge and gets a negative size: x 0.25 with width 0.125
    // becomes x 0.375 with width -0.125.
    Rect part = set.part((tile & kIdBits) - set.firstId);
    if (tile & kMirroredX)
        part = {part.maxX(), part.minY(), -part.size.width, part.size.height};
    if (tile & kMirroredY)
        part = {part.minX(), part.maxY(), part.size.width, -part.size.height};
    // The box has the size of the set's tiles, not of the grid's, which is how pictures stand out
    // of their place.
    renderer.box(set.texture, {place, {set.tile.width / factor, set.tile.height / factor}}, toWorld, color,
                 part);
}

// --- TileMap -----------------------------------------------------------------------------------------------

TileMap::TileMap() : m_grid(std::make_shared<TileGrid>()) {}

// The pictures of the tile sets are looked for from the folder of the map file. An empty file is
// treated like a missing one.
bool TileMap::readFile(const std::string& file)
{
    const std::string xml = Files::read(file);
    if (!xml.empty())
        return read(xml, std::filesystem::path(file).parent_path(), file);
    warn("Map: there is no " + file);
    return false;
}

bool TileMap::read(const std::string& xml, const std::string& folder, const std::string& name)
try {
    pugi::xml_document document;
    document.load_buffer(xml.data(), xml.size());
    const pugi::xml_node map = document.child("map");
    // readGrid throws before m_grid is touched, so a file that fails there leaves the old grid and
    // size in place.
    const auto grid = std::make_shared<const TileGrid>(readGrid(map, folder));
    m_grid = grid;
    setSize(grid->sizeInPoints());

    for (const pugi::xml_node& node : map.children("layer")) {
        if (m_layers.size() == kMostLayers)
            throw Broken("too many layers");
        const auto layer = make<TileLayer>(grid, readTiles(node, *grid));
        layer->setName(node.attribute("name").value());
        layer->setVisible(node.attribute("visible").as_bool(true));
        // From 0 to 1 in the file to 0 to 255 here; 0.5 becomes 127.5 and is rounded to 128.
        layer->setOpacity(static_cast<int>(
            std::lround(std::clamp(node.attribute("opacity").as_float(1), 0.0f, 1.0f) * 255)));
        addChild(layer);
        m_layers.push_back(layer);
    }
    // Of several objects with one name in a group, the first is kept. Their places stay in the
    // file's own numbers, without fractions; neither the pixel factor nor the direction of y is
    // applied, unlike in tilePosition.
    for (const pugi::xml_node& group : map.children("objectgroup"))
        for (const pugi::xml_node& object : group.children("object"))
            m_objects[group.attribute("name").value()].try_emplace(
                object.attribute("name").value(), Point{static_cast<float>(object.attribute("x").as_int()),
                                                        static_cast<float>(object.attribute("y").as_int())});
    return true;
} catch (const Broken& fault) {
    warn("Map: cannot read " + name + ": " + fault.what());
    return false;
}

int TileMap::columns() const
{
    return m_grid->columns;
}

int TileMap::rows() const
{
    return m_grid->rows;
}

// In pixels, whereas tilePosition gives points.
Size TileMap::tileSize() const
{
    return m_grid->tile;
}

// The first layer of that name, or null. The map keeps holding it.
TileLayer* TileMap::layer(const std::string& name) const
{
    const auto found =
        std::ranges::find(m_layers, name, [](const Ref<TileLayer>& layer) { return layer->name(); });
    return found != m_layers.end() ? found->get() : nullptr;
}

// Not limited to the map: places outside are reckoned on in the same pattern.
Point TileMap::tilePosition(int x, int y) const
{
    return m_grid->position(x, y);
}

bool TileMap::hasObject(const std::string& group, const std::string& name) const
{
    const auto objects = m_objects.find(group);
    return objects != m_objects.end() && objects->second.contains(name);
}

// An unknown object gives a default Point, so ask hasObject where the difference matters.
Point TileMap::objectPosition(const std::string& group, const std::string& name) const
{
    return hasObject(group, name) ? m_objects.at(group).at(name) : Point();
}

} // namespace engine
