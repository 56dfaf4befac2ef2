/*
 * Lets drawing land in a texture page, and reads the page back as an Image with straight alpha.
 * The constructor and read() leave this framebuffer bound, so whoever draws next must bind its own
 * target.
 */
#include "engine/Framebuffer.h"

#include "engine/TexturePages.h"

#include <GLES2/gl2.h>

#include <algorithm>

namespace engine {

Framebuffer::Framebuffer(const TexturePage& page) : m_width(page.width), m_height(page.height)
{
    glGenFramebuffers(1, &m_id);
    glBindFramebuffer(GL_FRAMEBUFFER, m_id);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, page.id, 0);
}

Framebuffer::~Framebuffer()
{
    glDeleteFramebuffers(1, &m_id);
}

Image Framebuffer::read() const
{
    Image image(m_width, m_height);
    glBindFramebuffer(GL_FRAMEBUFFER, m_id);
    glReadPixels(0, 0, m_width, m_height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        std::uint8_t* p = &image.pixels[i];
        const int alpha = p[3];
        // Takes the multiplied alpha out again, rounded: 64 at alpha 128 becomes (16320 + 64) /
        // 128 = 128. At 0 and 255 there is nothing to divide.
        if (alpha != 0 && alpha != 255)
            std::transform(p, p + 3, p, [&](int value) {
                return static_cast<std::uint8_t>(std::min(255, (value * 255 + alpha / 2) / alpha));
            });
    }
    return image;
}

} // namespace engine
