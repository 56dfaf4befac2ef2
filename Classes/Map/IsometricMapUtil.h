// The staggered grid of the farm and of the rooms. A tile is a column and a row, whole numbers in a point.
// Rows count down from the top, lie half a tile apart, and the odd ones are shifted half a tile to the right.
#pragma once

#include "Engine.h"
#include "engine/Geometry.h"

#include <utility>
#include <vector>

/// Column and row of each tile.
using TileList = std::vector<std::pair<int, int>>;

/// The answer of a search that found no tile.
inline constexpr Point kNoTile{-1, -1};

class IsometricMapUtil
{
public:
    /// Clockwise. The diagonal ones cross an edge, the others a corner.
    enum DIRECTION : int
    {
        UP_LEFT,
        UP,
        UP_RIGHT,
        RIGHT,
        DOWN_RIGHT,
        DOWN,
        DOWN_LEFT,
        LEFT
    };

    /// The tile whose diamond holds a pixel; pixels count right and down from the corner of tile (0, 0)'s
    /// box.
    static Point pixelToTileCoords(float px, float py, int tileWidth, int tileHeight);
    /// The upper left corner of a tile's box, in the same pixels.
    static Point tileToPixelCoords(float x, float y, int tileWidth, int tileHeight);
    static Point getNextTilePos(Point tile, DIRECTION direction);
};
