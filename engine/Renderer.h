// Takes quads in drawing order and sends them to the graphics card in few draw calls: see DrawCalls.h.
#pragma once

#include "engine/Geometry.h"
#include "engine/Shader.h"
#include "engine/Texture.h"

#include <functional>
#include <memory>

namespace engine {

struct Vertex
{
    float x, y; ///< world points
    float u, v; ///< 0 to 1 over the texture, from the upper left
    Color color;
};

class Renderer
{
public:
    static Renderer& instance();

    /// The corners run around a parallelogram that shows an upright part of the texture, or a plain colour
    /// without one. What cannot be seen is left out.
    void quad(Texture* texture, const Vertex (&corners)[4], Blend blend = {},
              ShaderProgram* program = nullptr);
    /// A part of the texture, in shares of it from the upper left, in a rectangle of a node's own space.
    void box(Texture* texture, const Rect& place, const Transform& toWorld, Color color,
             const Rect& part = {0, 0, 1, 1}, Blend blend = {}, ShaderProgram* program = nullptr);
    void line(Point from, Point to, Color color, float width = 1);
    /// Sends what is waiting, then lets the function speak to the graphics library itself.
    void custom(const std::function<void()>& draw);
    /// For frames in which a hitch does not show: hands the graphics card some of the pictures that would
    /// otherwise go there when they first come into sight.
    void uploadAhead();

    /// The part of the world that can be seen at present.
    const Rect& seen() const;
    /// Whether any of this world rectangle can be seen.
    bool isSeen(const Rect& world) const;
    /// Whether pictures in this space come out so small that half their pixels would do.
    bool isFromAfar(const Transform& toWorld) const;
    /// Until popClip(), only this rectangle of the world is drawn. Clips nest.
    void pushClip(const Rect& world);
    void popClip();

    /// What is drawn on.
    struct Target
    {
        Rect world; ///< the part of the world that fills it
        Size pixels;
        unsigned framebuffer = 0; ///< 0: the window. All others have their upper row first, as pictures do.
    };
    /// Until end(), everything goes there. Targets nest: a picture can be made while another one is drawn.
    void begin(const Target& target);
    void clear(Color color);
    /// Sends what is waiting.
    void flush();
    void end();
    /// Of the present target, which need not be as fine as the frame: a window can be enlarged.
    Point pixelsPerPoint() const;
    /// The corner of its pixels that is next to this place.
    Point toWholePixel(Point world) const;
    /// Whether the last picture had another size.
    bool isResizing() const;

    struct Statistics
    {
        int quads = 0;
        int drawCalls = 0;
    };
    /// Of the last picture that was drawn.
    const Statistics& statistics() const;

private:
    Renderer();
    ~Renderer();
    struct State;
    std::unique_ptr<State> m_state;
};

} // namespace engine
