// A picture on the graphics card that can be drawn on.
#pragma once

#include "engine/Texture.h"

namespace engine {

class Framebuffer
{
public:
    /// Draws on a texture of the graphics card, which must outlive it.
    Framebuffer(unsigned texture, int width, int height);
    ~Framebuffer();
    Framebuffer(const Framebuffer&) = delete;

    unsigned id() const { return m_id; }
    Image read() const;

private:
    unsigned m_id = 0;
    int m_width;
    int m_height;
};

} // namespace engine
