// The quads of one real frame with nothing around them: one call, from one great texture. That is the least
// which the graphics library asks for, and so the measure of a whole frame.
//
// It learns the quads by listening to the renderer: the linker leads two calls of the library through here.
#pragma once

#include "engine/Framebuffer.h"
#include "engine/Renderer.h"
#include "engine/Surface.h"
#include "engine/TexturePages.h"

#include <vector>

class BareLoop
{
public:
    /// Of what the surface shows now.
    explicit BareLoop(engine::Surface& surface);

    void draw() const;
    int quads() const { return static_cast<int>(m_vertices.size() / 4); }
    /// Between its picture and the real one: the mean over all channels, from 0 to 255.
    double difference() const;

private:
    void takeQuadsOf(engine::Surface& surface);

    engine::Image m_real;
    engine::TexturePage m_atlas;
    engine::TexturePage m_canvas;
    engine::Framebuffer m_framebuffer{m_canvas};
    std::vector<engine::Vertex> m_vertices;
};
