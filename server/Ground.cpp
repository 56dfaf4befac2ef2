/*
 * Reads map layers and footprints from the package folder when they are first asked for, and keeps
 * them for later calls. isOpen() looks a tile up in such a layer, and tilesUnder() turns a
 * footprint into the tiles it covers. Both stores are mutable, so even a const call may write to
 * them.
 */
#include "server/Ground.h"

#include "engine/Files.h"
#include "server/Refusal.h"

#include <pugixml.hpp>

#include <algorithm>
#include <sstream>

namespace server {
namespace {

constexpr const char* kFarm = "map_003";
constexpr const char* kPlacementMask = "Meta";

} // namespace

Tile Ground::Layer::first() const
{
    const auto found = std::ranges::find(m_isPainted, true);
    const int index = found == m_isPainted.end() ? 0 : static_cast<int>(found - m_isPainted.begin());
    return m_columns == 0 ? Tile() : Tile{index % m_columns, index / m_columns};
}

bool Ground::isOpen(Tile tile) const
{
    // isPainted() is false outside the map too, so contains() has to be asked as well.
    const Layer& closed = layer(kFarm, kPlacementMask);
    return closed.contains(tile) && !closed.isPainted(tile);
}

const Ground::Layer& Ground::layer(const std::string& map, const std::string& name) const
{
    Layer& layer = m_layers[{map, name}];
    // The tiles are assigned last, so an empty list means not read yet, and a refused read is
    // tried again.
    if (!layer.m_isPainted.empty())
        return layer;
    pugi::xml_document file;
    file.load_file((m_folder + "map/" + map + ".tmx").c_str());
    const pugi::xml_node source = file.child("map").find_child_by_attribute("layer", "name", name.c_str());
    std::vector<bool> isPainted;
    std::istringstream numbers(source.child_value("data"));
    // ignore() skips the one character that separates two numbers.
    for (int tile = 0; numbers >> tile; numbers.ignore())
        isPainted.push_back(tile != 0);
    layer.m_columns = source.attribute("width").as_int();
    layer.m_rows = source.attribute("height").as_int();
    require(!isPainted.empty() && std::ssize(isPainted) == layer.m_columns * layer.m_rows, kFailed,
            "The map cannot be read.");
    layer.m_isPainted = std::move(isPainted);
    return layer;
}

std::vector<Tile> Ground::tilesUnder(const std::string& uiFile, Tile corner, bool isFlipped) const
{
    auto [width, height] = footprintOf(uiFile);
    if (isFlipped)
        std::swap(width, height);
    std::vector<Tile> tiles;
    // The shift rounds down, below zero too. From (3,4), a step right gives (3,5) and a step left
    // (2,5); from the odd row at (3,5) they give (4,6) and (3,6).
    for (int right = 0; right < width; ++right)
        for (int left = 0; left < height; ++left)
            tiles.push_back({corner.x + ((corner.y % 2 + right - left) >> 1), corner.y + right + left});
    return tiles;
}

Ground::Footprint Ground::footprintOf(const std::string& uiFile) const
{
    // A file that cannot be parsed leaves 0 by 0, which covers no tile, and is not read again.
    const auto [entry, isNew] = m_footprints.try_emplace(uiFile);
    if (Json::Value root;
        isNew && json::parseRelaxed(engine::Files::read(m_folder + uiFile + ".json"), root)) {
        const Json::Value& custom = json::member(root, "custom");
        const Footprint found{json::number(custom, "width"), json::number(custom, "height")};
        require(found.width + found.height <= kMostRows, kFailed, "This kind is too large.");
        entry->second = found;
    }
    return entry->second;
}

} // namespace server
