// The land on which every farm lies, the rooms of the houses, and how much of them each kind of object
// covers. All is read from the game's own package, so that game and server cannot disagree about what fits.
#pragma once

#include "server/MasterData.h"

#include <compare>
#include <map>
#include <string>
#include <vector>

namespace server {

/// The odd rows are set off to the right by half a tile.
struct Tile
{
    int x = 0;
    int y = 0;

    auto operator<=>(const Tile&) const = default;
};

class Ground
{
public:
    explicit Ground(std::string packageFolder) : m_folder(std::move(packageFolder)) {}

    /// One layer of a map: which of its tiles are painted.
    class Layer
    {
    public:
        bool contains(Tile tile) const
        {
            return tile.x >= 0 && tile.x < m_columns && tile.y >= 0 && tile.y < m_rows;
        }
        bool isPainted(Tile tile) const
        {
            return contains(tile) && m_isPainted[static_cast<std::size_t>(tile.y * m_columns + tile.x)];
        }
        /// The first painted one, row by row.
        Tile first() const;

    private:
        friend class Ground;
        int m_columns = 0;
        int m_rows = 0;
        std::vector<bool> m_isPainted;
    };

    /// On the farm's map, and not closed to objects.
    bool isOpen(Tile tile) const;
    /// Refuses when the map of that name has none.
    const Layer& layer(const std::string& map, const std::string& name) const;
    /// No object covers more.
    static constexpr int kMostRows = 16;
    /// What the object of that UI file covers. The tile is its top corner. None for a kind without a
    /// footprint, such as an animal.
    std::vector<Tile> tilesUnder(const std::string& uiFile, Tile corner, bool isFlipped) const;

private:
    struct Footprint
    {
        int width = 0; ///< runs down to the right
        int height = 0;
    };

    Footprint footprintOf(const std::string& uiFile) const;

    std::string m_folder;
    // Read at first use, so that a server starts at once.
    mutable std::map<std::string, Footprint> m_footprints;
    mutable std::map<std::pair<std::string, std::string>, Layer> m_layers;
};

} // namespace server
