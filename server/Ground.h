// The land on which every farm lies, and how much of it each kind of object covers. Both are read from the
// game's own package, so that game and server cannot disagree about what fits.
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

    /// On the map, and not closed to objects.
    bool isOpen(Tile tile) const;
    /// The tile is its top corner. None for a kind without a footprint, such as an animal.
    std::vector<Tile> tilesUnder(const ObjectKind& kind, Tile corner, bool isFlipped) const;

private:
    struct Footprint
    {
        int width = 0; ///< runs down to the right
        int height = 0;
    };

    Footprint footprintOf(const std::string& uiFile) const;
    void readMap() const;

    std::string m_folder;
    // Read at first use, so that a server starts at once.
    mutable std::map<std::string, Footprint> m_footprints;
    mutable std::vector<bool> m_isClosed;
    mutable int m_columns = 0;
    mutable int m_rows = 0;
};

} // namespace server
