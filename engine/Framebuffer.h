// A picture on the graphics card that can be drawn on.
#pragma once

#include "engine/Texture.h"

namespace engine {

class Framebuffer
{
public:
    /// The page must outlive it.
    explicit Framebuffer(const TexturePage& page);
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
