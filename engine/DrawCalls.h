// Sorts quads into draw calls. A quad may go out before those that came earlier, as long as it overlaps none
// of them: the picture is the same, and pictures of different pages that take turns do not cost a call each.
#pragma once

#include "engine/Renderer.h"

#include <array>
#include <span>
#include <vector>

namespace engine {

struct Scissor
{
    int x, y, width, height;
    bool operator==(const Scissor&) const = default;
};

/// What the quads of one call have in common.
struct Brush
{
    TexturePage* page;
    ShaderProgram* program;
    Blend blend;
    bool nearest;
    Scissor clip;

    bool operator==(const Brush&) const = default;
};

class DrawCalls
{
public:
    struct Call
    {
        Brush brush;
        std::vector<Vertex> corners;
    };

    /// The quad covers no more than these shares of the target.
    void addQuad(const Brush& brush, const Rect& covered, const Vertex (&corners)[4]);
    void clear();

    std::span<const Call> calls() const { return {m_calls.data(), m_used}; }
    int quads() const { return m_quads; }

private:
    static constexpr int kColumns = 64, kRows = 48;

    std::size_t callFor(const Brush& brush, std::size_t earliest);

    std::vector<Call> m_calls; // those beyond the used ones keep their memory for the next frame
    std::size_t m_used = 0;
    int m_quads = 0;
    /// For each cell of the target, the last call that draws there.
    std::array<std::array<std::uint16_t, kColumns>, kRows> m_lastCalls{};
};

} // namespace engine
