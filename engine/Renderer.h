// Takes quads in drawing order and sends them to the graphics card in as few draw calls as the order allows.
#pragma once

#include "engine/Geometry.h"
#include "engine/Node.h"
#include "engine/Shader.h"
#include "engine/Texture.h"

#include <functional>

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

    /// The corners run around the quad. Without a texture it is a plain colour.
    void quad(Texture* texture, const Vertex (&corners)[4], Blend blend = {}, ShaderProgram* program = nullptr);
    void line(Point from, Point to, Color color);
    /// Sends what is waiting, then lets the function speak to the graphics library itself.
    void custom(const std::function<void()>& draw);

    /// Whether any of this world rectangle can be seen. Nodes ask before they build quads.
    bool isSeen(const Rect& world) const;
    /// Until popClip(), only this rectangle of the world is drawn. Clips nest.
    void pushClip(const Rect& world);
    void popClip();

    void begin(Size world, Point origin, Size pixels);
    void flush();
    void end();

    struct Statistics
    {
        int quads = 0;
        int drawCalls = 0;
    };
    const Statistics& lastFrame() const;

private:
    Renderer();
    ~Renderer();
    struct State;
    std::unique_ptr<State> m_state;
};

} // namespace engine
