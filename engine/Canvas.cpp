/*
 * Gives nodes a renderer pass whose target is a texture instead of the screen. Between begin and
 * end each drawn node is visited in that pass; afterwards the pixels can be read back or written
 * to a file. The framebuffer is made at the first begin and serves later ones too.
 */
#include "engine/Canvas.h"

#include "engine/Background.h"
#include "engine/Files.h"
#include "engine/Node.h"
#include "engine/Renderer.h"
#include "engine/Surface.h"
#include "engine/TexturePages.h"
#include "engine/View.h"

namespace engine {
namespace {

constexpr int kJpegQuality = 90;

int wholePixels(float points)
{
    constexpr float kTolerance = 0.001f; // 72 points may come as 71.99999
    // The cast cuts off the fraction, so at a factor of 2 those 71.99999 points would give 143
    // pixels; with the tolerance they give 144. An empty size still gets one pixel.
    return std::max(1, static_cast<int>(points * static_cast<float>(View::pixelFactor()) + kTolerance));
}

bool write(const Image& image, const std::string& path, Canvas::Format format)
{
    return format == Canvas::Format::Png ? image.savePng(path) : image.saveJpeg(path, kJpegQuality);
}

} // namespace

Canvas::Canvas(Size size) : m_texture(make<Texture>(Image(wholePixels(size.width), wholePixels(size.height))))
{
}

Canvas::~Canvas()
{
    end();
}

bool Canvas::begin()
{
    if (m_drawing || !Surface::makeAnyCurrent())
        return false;
    if (!m_framebuffer)
        m_framebuffer = std::make_unique<Framebuffer>(TexturePages::makeDrawable(*m_texture));
    const Size pixels{static_cast<float>(m_texture->width()), static_cast<float>(m_texture->height())};
    Renderer::instance().begin({{{}, m_texture->sizeInPoints()}, pixels, m_framebuffer->id()});
    Renderer::instance().clear({0, 0, 0, 0});
    m_drawing = true;
    return true;
}

void Canvas::draw(Node* node)
{
    if (m_drawing && node)
        node->visit(Renderer::instance(), {});
}

void Canvas::end()
{
    // Makes a second call harmless, which the destructor relies on.
    if (!std::exchange(m_drawing, false))
        return;
    Renderer::instance().end();
    m_texture->forgetShape();
}

Image Canvas::image() const
{
    return m_framebuffer ? m_framebuffer->read() : Image(m_texture->width(), m_texture->height());
}

bool Canvas::save(const std::string& fileName, Format format,
                  std::function<void(const std::string& path)> done)
{
    const std::string path = Files::writablePath() + fileName;
    if (m_drawing || fileName.empty())
        return false;
    if (!done)
        return write(image(), path, format);
    // The pixels are read here, before the thread starts its work, so the canvas may be drawn into
    // again or go away meanwhile.
    Background::run([image = image(), path, format] { write(image, path, format); },
                    [path, done = std::move(done)] { done(path); });
    return true;
}

} // namespace engine
