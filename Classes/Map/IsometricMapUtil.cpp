/*
 * Converts between pixels and tiles of a staggered grid and steps from a tile to its neighbours.
 * Both conversions halve the tile height as a whole number, so they agree on where the rows lie.
 */
#include "Map/IsometricMapUtil.h"

#include "Base/ScreenLog.h"

#include <cmath>
#include <cstdlib>

Point IsometricMapUtil::pixelToTileCoords(float px, float py, int tileWidth, int tileHeight)
{
    // Each box of the pixel grid holds one diamond of an even row, and a corner of four of the odd rows.
    const auto width = static_cast<float>(tileWidth);
    const auto height = static_cast<float>(tileHeight);
    const float column = std::floor(px / width);
    const float row = std::floor(py / height);
    const float fall = height / width * (px - column * width);
    const float dy = py - row * height;
    const auto middle = static_cast<float>(tileHeight / 2);

    // Each test cuts off one corner of the box. With tiles of 100 by 50, the pixel (90, 5) has a
    // fall of 45 and a middle of 25; 45 - 25 exceeds 5, so it belongs to (0, -1).
    if (middle - fall > dy)
        return {column - 1, 2 * row - 1};
    if (fall - middle > dy)
        return {column, 2 * row - 1};
    if (dy > fall + middle)
        return {column - 1, 2 * row + 1};
    if (dy > 3 * middle - fall)
        return {column, 2 * row + 1};
    return {column, 2 * row};
}

Point IsometricMapUtil::tileToPixelCoords(float x, float y, int tileWidth, int tileHeight)
{
    const auto row = static_cast<int>(y);
    return {static_cast<float>(tileWidth * static_cast<int>(x) + std::abs(row % 2) * (tileWidth / 2)),
            static_cast<float>(row * (tileHeight / 2))};
}

Point IsometricMapUtil::getNextTilePos(Point tile, DIRECTION direction)
{
    const auto row = static_cast<int>(tile.y);
    const float left = row % 2 == 1 ? 0 : -1;
    const float right = (row & 1) != 0 ? 1 : 0;
    // The order has to match DIRECTION. Up right from (3, 4) is (3, 3), but from the shifted row
    // of (3, 5) it is (4, 4).
    const Point steps[] = {{left, -1}, {0, -2}, {right, -1}, {1, 0}, {right, 1}, {0, 2}, {left, 1}, {-1, 0}};
    if (direction < UP_LEFT || direction > LEFT) {
        ScreenLog::instance()->log(kLogError, "unknown direction.");
        return tile;
    }
    return tile + steps[direction];
}
