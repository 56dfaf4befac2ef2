#include "server/Ground.h"

#include "engine/Files.h"
#include "server/Refusal.h"

#include <pugixml.hpp>

#include <sstream>

namespace server {
namespace {

constexpr const char* kMap = "map/map_003.tmx";
constexpr const char* kPlacementMask = "Meta";

} // namespace

bool Ground::isOpen(Tile tile) const
{
    if (m_isClosed.empty())
        readMap();
    return tile.x >= 0 && tile.x < m_columns && tile.y >= 0 && tile.y < m_rows &&
           !m_isClosed[static_cast<std::size_t>(tile.y * m_columns + tile.x)];
}

std::vector<Tile> Ground::tilesUnder(const ObjectKind& kind, Tile corner, bool isFlipped) const
{
    auto [width, height] = footprintOf(kind.uiFile);
    if (isFlipped)
        std::swap(width, height);
    std::vector<Tile> tiles;
    for (int right = 0; right < width; ++right)
        for (int left = 0; left < height; ++left)
            tiles.push_back({corner.x + ((corner.y % 2 + right - left) >> 1), corner.y + right + left});
    return tiles;
}

Ground::Footprint Ground::footprintOf(const std::string& uiFile) const
{
    const auto [entry, isNew] = m_footprints.try_emplace(uiFile);
    if (Json::Value root;
        isNew && json::parseRelaxed(engine::Files::read(m_folder + uiFile + ".json"), root)) {
        const Json::Value& custom = json::member(root, "custom");
        entry->second = {json::number(custom, "width"), json::number(custom, "height")};
    }
    return entry->second;
}

void Ground::readMap() const
{
    pugi::xml_document file;
    file.load_file((m_folder + kMap).c_str());
    const pugi::xml_node mask = file.child("map").find_child_by_attribute("layer", "name", kPlacementMask);
    std::vector<bool> isClosed;
    std::istringstream numbers(mask.child_value("data"));
    for (int tile = 0; numbers >> tile; numbers.ignore())
        isClosed.push_back(tile != 0);
    m_columns = mask.attribute("width").as_int();
    m_rows = mask.attribute("height").as_int();
    require(!isClosed.empty() && std::ssize(isClosed) == m_columns * m_rows, kFailed,
            "The map cannot be read.");
    m_isClosed = std::move(isClosed);
}

} // namespace server
