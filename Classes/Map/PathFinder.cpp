/*
 * Runs an A* search over a grid of cells, with a heap that keeps the waiting cells in order.
 * initialize() builds the grid and setTerrain() blocks cells in it; no call opens a cell again, so
 * changed terrain needs a new grid. The findPath() for tiles goes to the middles of both diamonds,
 * calls the one for cells and thins out what Grid::search() left in m_pathBank. Visits, heap and
 * path bank are shared by successive searches, so two searches must not overlap.
 */
#include "Map/PathFinder.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace {

constexpr int kStraightCost = 10;
// 10 × √2 is about 14.14, rounded so that costs stay integers.
constexpr int kDiagonalCost = 14;
/// From the corner of a tile's box to the middle of its diamond, and from there to each tip.
constexpr int kRadius = 2;
constexpr int kFirstMark = 10;
constexpr int kLastMark = 1'000'000;

/// The cells that wait to be looked at, cheapest first. How it settles ties decides which of several equally
/// short ways a walker takes, so it is not the standard heap.
class OpenList
{
public:
    struct Entry
    {
        int cost;
        int cell;
    };

    bool isEmpty() const { return m_heap.size() == 1; }
    void clear() { m_heap.resize(1); }

    void add(Entry entry)
    {
        m_heap.push_back(entry);
        // With <=, a new entry also climbs past equals: one as cheap as the cheapest goes up to
        // the root and is taken next.
        for (std::size_t at = m_heap.size() - 1; at > 1 && m_heap[at].cost <= m_heap[at / 2].cost; at /= 2)
            std::swap(m_heap[at], m_heap[at / 2]);
    }

    // The cell must already wait in the heap; reach() makes sure of that by its open mark. Finding
    // it walks through the vector. Unlike add(), the < here leaves the entry below others of equal
    // cost.
    void lower(Entry entry)
    {
        auto at =
            static_cast<std::size_t>(std::ranges::find(m_heap, entry.cell, &Entry::cell) - m_heap.begin());
        m_heap[at].cost = entry.cost;
        for (; at > 1 && m_heap[at].cost < m_heap[at / 2].cost; at /= 2)
            std::swap(m_heap[at], m_heap[at / 2]);
    }

    // Must not be called on an empty list. The last entry takes the place of the root and sinks.
    // The >= lets it sink below equals too, and of two equal children it picks the second.
    int takeCheapest()
    {
        const int cell = m_heap[1].cell;
        m_heap[1] = m_heap.back();
        m_heap.pop_back();
        for (std::size_t at = 1;;) {
            std::size_t cheapest = at;
            for (const std::size_t child : {2 * at, 2 * at + 1})
                if (child < m_heap.size() && m_heap[cheapest].cost >= m_heap[child].cost)
                    cheapest = child;
            if (cheapest == at)
                return cell;
            std::swap(m_heap[at], m_heap[cheapest]);
            at = cheapest;
        }
    }

private:
    // The entry in slot 0 is never taken. It puts the children of a slot at twice its index and
    // one more, and its cell -1 matches no cell that lower() looks for.
    std::vector<Entry> m_heap{{0, -1}}; // the root is at 1
};

} // namespace

class PathFinder::Grid
{
public:
    Grid(int width, int height)
        : m_width(width),
          m_height(height),
          m_stride(width + 2),
          m_blocked(static_cast<std::size_t>(m_stride * (height + 2)), true),
          m_visits(m_blocked.size())
    {
        // A blocked rim spares the search every test of the edges.
        for (int y = 0; y < height; ++y)
            std::fill_n(m_blocked.begin() + cellAt(0, y), width, false);
    }

    bool contains(int x, int y) const { return x >= 0 && y >= 0 && x < m_width && y < m_height; }
    void block(int x, int y)
    {
        if (contains(x, y))
            m_blocked[static_cast<std::size_t>(cellAt(x, y))] = true;
    }

    /// Writes the cells of the way, without its start.
    bool search(int startX, int startY, int targetX, int targetY, TileList& way)
    {
        const int start = cellAt(startX, startY);
        const int target = cellAt(targetX, targetY);
        // Only the target is tested, so a walker that stands on a blocked cell can still leave it.
        if (isBlocked(target))
            return false;
        forgetVisits();
        visitOf(start) = {.mark = openMark()};
        m_open.add({0, start});
        // Ends once the target is first reached, before it is taken from the heap. If start and
        // target are the same cell, the loop does not run and the way comes out empty.
        while (visitOf(target).mark != openMark()) {
            if (m_open.isEmpty())
                return false;
            expand(m_open.takeCheapest(), targetX, targetY);
        }
        // Cleared only on success; a failed search leaves the previous way in place.
        way.clear();
        for (int cell = target; cell != start; cell = visitOf(cell).parent)
            way.push_back(placeOf(cell));
        std::ranges::reverse(way);
        return true;
    }

private:
    struct Visit
    {
        int mark = 0; ///< open or closed in this search, if it equals that mark
        int parent = 0;
        int cost = 0; ///< of the best way from the start
    };

    // The rim shifts both coordinates by one. At width 11 the stride is 13 and (0, 0) is cell 14;
    // placeOf() turns that back with 14 % 13 - 1 = 0 and 14 / 13 - 1 = 0.
    int cellAt(int x, int y) const { return (y + 1) * m_stride + x + 1; }
    std::pair<int, int> placeOf(int cell) const { return {cell % m_stride - 1, cell / m_stride - 1}; }
    bool isBlocked(int cell) const { return m_blocked[static_cast<std::size_t>(cell)]; }
    Visit& visitOf(int cell) { return m_visits[static_cast<std::size_t>(cell)]; }
    int openMark() const { return m_closedMark - 1; }

    /// New marks in place of a pass over the grid.
    void forgetVisits()
    {
        // The closed mark runs 12, 14, 16 and the open one is one less, so marks of earlier
        // searches match neither. Before the count starts over, the visits must be wiped, or old
        // marks would match again.
        if (m_closedMark > kLastMark) {
            std::ranges::fill(m_visits, Visit{});
            m_closedMark = kFirstMark;
        }
        m_closedMark += 2;
        m_open.clear();
    }

    void expand(int from, int targetX, int targetY)
    {
        // Closed before the loop, which thereby skips the cell itself at dx = dy = 0.
        visitOf(from).mark = m_closedMark;
        const auto [x, y] = placeOf(from);
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx) {
                const int next = from + dy * m_stride + dx;
                if (isBlocked(next) || visitOf(next).mark == m_closedMark)
                    continue;
                const bool isDiagonal = dx != 0 && dy != 0;
                // A diagonal step needs both cells beside it open, so that no way cuts the corner
                // of something blocked.
                if (isDiagonal && (isBlocked(from + dx) || isBlocked(from + dy * m_stride)))
                    continue;
                // The estimate counts straight steps only: a target 3 across and 2 down is rated
                // 10 × 5 = 50.
                reach(next, from, visitOf(from).cost + (isDiagonal ? kDiagonalCost : kStraightCost),
                      kStraightCost * (std::abs(x + dx - targetX) + std::abs(y + dy - targetY)));
            }
    }

    void reach(int cell, int from, int cost, int costAhead)
    {
        Visit& visit = visitOf(cell);
        // expand() has sorted out closed cells, so a mark other than the open one means a cell not
        // yet seen in this search.
        if (visit.mark != openMark())
            m_open.add({cost + costAhead, cell});
        else if (cost < visit.cost)
            m_open.lower({cost + costAhead, cell});
        else
            return;
        visit = {openMark(), from, cost};
    }

    int m_width;
    int m_height;
    // Must stay declared before the two vectors, whose sizes depend on it when the constructor
    // fills the members in this order.
    int m_stride;
    std::vector<std::uint8_t> m_blocked;
    std::vector<Visit> m_visits;
    OpenList m_open;
    int m_closedMark = kFirstMark;
};

PathFinder::PathFinder() = default;
PathFinder::~PathFinder() = default;

PathFinder* PathFinder::getInstance()
{
    static PathFinder finder;
    return &finder;
}

void PathFinder::initialize(int columns, int rows)
{
    uninitialize();
    // The box of the last tile in a shifted row ends in column 4 * columns + 2, hence the 3. Two
    // columns and three rows give 11 × 13 cells.
    m_grid = std::make_unique<Grid>(4 * columns + 3, 4 * rows + 1);
}

void PathFinder::uninitialize()
{
    m_grid.reset();
    m_pathBank.clear();
}

void PathFinder::convertFromTilePos(int x, int y, int& column, int& row)
{
    // Odd rows are shifted by half a tile. Tile (1, 1) gets column 4 + 2 = 6 and row 2, so its
    // middle is cell (8, 4).
    column = 4 * x + 2 * (y & 1);
    row = 2 * y;
}

void PathFinder::setTerrain(int x, int y, bool cornersOnly)
{
    int left = 0, top = 0;
    convertFromTilePos(x, y, left, top);
    const int middleX = left + kRadius, middleY = top + kRadius;
    // A tile that hangs over the left or upper edge passes, and block() drops its outer cells. One
    // whose middle is past the right edge, or whose lower tip is past the last row, is left out
    // whole.
    if (!m_grid || !m_grid->contains(std::max(middleX, 0), std::max(middleY + kRadius, 0)))
        return;
    for (int dy = -kRadius; dy <= kRadius; ++dy) {
        // The rows of the diamond are 1, 3, 5, 3 and 1 cells wide.
        const int reach = kRadius - std::abs(dy);
        for (int dx = -reach; dx <= reach; ++dx)
            if (!cornersOnly || std::abs(dx) == kRadius || std::abs(dy) == kRadius)
                m_grid->block(middleX + dx, middleY + dy);
    }
}

bool PathFinder::findPath(int startX, int startY, int endX, int endY, TileList& out)
{
    // Decided before the grid is asked, so this succeeds even without one.
    if (startX == endX && startY == endY) {
        out.emplace_back(endX, endY);
        return true;
    }
    int fromX = 0, fromY = 0, toX = 0, toY = 0;
    convertFromTilePos(startX, startY, fromX, fromY);
    convertFromTilePos(endX, endY, toX, toY);
    if (findPath(fromX + kRadius, fromY + kRadius, toX + kRadius, toY + kRadius) != FOUND)
        return false;
    // Middles have even coordinates, and (8, 4) gives back tile (6 / 4, 2 / 2) = (1, 1). The tips
    // of a diamond are even too; they stay out of the way where setTerrain() has blocked them.
    for (const auto& [x, y] : m_pathBank)
        if (x % 2 == 0 && y % 2 == 0) // the others cross an edge
            out.emplace_back((x - kRadius) / 4, (y - kRadius) / 2);
    return true;
}

PathFinder::Result PathFinder::findPath(int startX, int startY, int targetX, int targetY)
{
    // search() computes indices without a test of its own, so both ends must be inside. Without a
    // grid the answer is NO_PATH.
    const bool isInside = m_grid && m_grid->contains(startX, startY) && m_grid->contains(targetX, targetY);
    return isInside && m_grid->search(startX, startY, targetX, targetY, m_pathBank) ? FOUND : NO_PATH;
}
