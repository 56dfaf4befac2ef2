/*
 * Lays a coarse grid over the target and notes in each cell the last call that draws there. A new
 * quad may join any call from the latest of its cells' notes onwards, and its corners go to the
 * end of that call.
 */
#include "engine/DrawCalls.h"

#include <algorithm>

namespace engine {
namespace {

// Limits the share before the cast, so quads reaching past the target count in the border cells:
// of 64 cells, 0.5 gives 32 and 1 gives 63.
int cellAt(float share, int cells)
{
    return share > 0
               ? static_cast<int>(std::min(share * static_cast<float>(cells), static_cast<float>(cells - 1)))
               : 0;
}

} // namespace

void DrawCalls::addQuad(const Brush& brush, const Rect& covered, const Vertex (&corners)[4])
{
    const int left = cellAt(covered.minX(), kColumns), right = cellAt(covered.maxX(), kColumns);
    const int bottom = cellAt(covered.minY(), kRows), top = cellAt(covered.maxY(), kRows);
    std::uint16_t earliest = 0;
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column)
            earliest = std::max(earliest, m_lastCalls[row][column]);

    // Joining the earliest call itself is allowed, because quads within a call keep their order.
    const std::size_t call = callFor(brush, earliest);
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column)
            m_lastCalls[row][column] = static_cast<std::uint16_t>(call);
    ++m_quads;
    std::vector<Vertex>& all = m_calls[call].corners;
    all.insert(all.end(), std::begin(corners), std::end(corners));
}

std::size_t DrawCalls::callFor(const Brush& brush, std::size_t earliest)
{
    for (std::size_t call = earliest; call < m_used; ++call)
        if (m_calls[call].brush == brush)
            return call;
    if (m_used == m_calls.size())
        m_calls.emplace_back();
    m_calls[m_used].brush = brush;
    m_calls[m_used].corners.clear();
    return m_used++;
}

void DrawCalls::clear()
{
    m_used = 0;
    m_quads = 0;
    // Old call numbers would otherwise hold back the quads of the next frame.
    m_lastCalls = {};
}

} // namespace engine
