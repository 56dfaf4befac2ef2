// Finds the way from tile to tile around what is in the way, for the farm and for the rooms in turn. It
// searches a finer grid, in which a tile is a diamond of thirteen cells that shares its rim with its
// neighbours.
#pragma once

#include "Map/IsometricMapUtil.h"

#include <memory>

class PathFinder
{
public:
    enum Result : int
    {
        FOUND = 1,
        NO_PATH = 2
    };

    static PathFinder* getInstance();

    /// An open grid for a map of so many tiles, in place of the one before.
    void initialize(int columns, int rows);
    void uninitialize();
    /// Blocks a tile, or only its corners, so that walkers cross edges only. Cells outside are left out.
    void setTerrain(int x, int y, bool cornersOnly);

    /// Appends the tiles to walk through, without the start and with the end. False when there is no way.
    bool findPath(int startX, int startY, int endX, int endY, TileList& out);

    /// The upper left cell of the 5 × 5 box around a tile's diamond.
    static void convertFromTilePos(int x, int y, int& column, int& row);
    /// From cell to cell.
    Result findPath(int startX, int startY, int targetX, int targetY);

private:
    class Grid;

    PathFinder();
    ~PathFinder();

    std::unique_ptr<Grid> m_grid;
    TileList m_pathBank; // the cells of the last path found
};
