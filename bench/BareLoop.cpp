/*
 * Records the quads of one rendered frame and replays them in a single draw call. While g_heard is
 * set, the wrapped library calls note vertices and textures as the surface draws its picture.
 * takeQuadsOf then packs the textures into one atlas and moves the texture coordinates there.
 * After that draw can run any number of times, and difference compares its result with the
 * recorded picture.
 */
#include "bench/BareLoop.h"

#include <GLES3/gl31.h>

#include <cstddef>
#include <cstdlib>
#include <map>

using namespace engine;

namespace {

constexpr int kAtlasSide = 8192;
// Rows are this far apart whatever they hold, so four of them fill the atlas.
constexpr int kRowHeight = 2048; // of the highest page

struct Heard
{
    std::vector<Vertex> buffer;
    std::map<GLuint, Rect> pages; ///< by texture; the sizes are known, the places still to be given
    std::vector<std::pair<GLuint, Vertex>> corners;
};
// Null except while takeQuadsOf listens; the wrappers then only pass their calls on.
Heard* g_heard = nullptr;

GLuint boundTexture()
{
    GLint texture = 0;
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &texture);
    return static_cast<GLuint>(texture);
}

float sideOfBoundTexture(GLenum side)
{
    float pixels = 0;
    glGetTexLevelParameterfv(GL_TEXTURE_2D, 0, side, &pixels);
    return pixels;
}

// The copy reads from the bound framebuffer, so the page is attached to a passing one. Deleting
// that leaves the default framebuffer bound, and the atlas stays the bound texture.
void copy(GLuint page, const Rect& place, GLuint atlas)
{
    GLuint reader = 0;
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_FRAMEBUFFER, reader);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, page, 0);
    glBindTexture(GL_TEXTURE_2D, atlas);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, static_cast<int>(place.minX()), static_cast<int>(place.minY()), 0,
                        0, static_cast<int>(place.size.width), static_cast<int>(place.size.height));
    glDeleteFramebuffers(1, &reader);
}

} // namespace

extern "C" {

decltype(glBufferData) __real_glBufferData;
decltype(glDrawElements) __real_glDrawElements;

void __wrap_glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage)
{
    if (g_heard && target == GL_ARRAY_BUFFER) {
        const auto* first = static_cast<const Vertex*>(data);
        // An upload replaces the whole buffer, as in the library, so a draw finds the vertices
        // sent last.
        g_heard->buffer.assign(first, first + static_cast<std::size_t>(size) / sizeof(Vertex));
    }
    __real_glBufferData(target, size, data, usage);
}

void __wrap_glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* offset)
{
    if (g_heard) {
        const GLuint page = boundTexture();
        g_heard->pages[page].size = {sideOfBoundTexture(GL_TEXTURE_WIDTH),
                                     sideOfBoundTexture(GL_TEXTURE_HEIGHT)};
        // From bytes to indices, to quads, to corners: offset 24 is index 12, quad 2, vertex 8.
        // This holds because each quad has six indices and four vertices, in order.
        const std::size_t first = reinterpret_cast<std::size_t>(offset) / sizeof(std::uint16_t) / 6 * 4;
        for (std::size_t corner = 0; corner < static_cast<std::size_t>(count / 6 * 4); ++corner)
            g_heard->corners.emplace_back(page, g_heard->buffer[first + corner]);
    }
    __real_glDrawElements(mode, count, type, offset);
}
}

BareLoop::BareLoop(Surface& surface)
    : m_atlas(kAtlasSide, kAtlasSide),
      m_canvas(static_cast<int>(surface.pixels().width), static_cast<int>(surface.pixels().height))
{
    takeQuadsOf(surface);
}

void BareLoop::takeQuadsOf(Surface& surface)
{
    Heard heard;
    g_heard = &heard;
    m_real = surface.picture();
    g_heard = nullptr;

    Point next;
    for (auto& [page, place] : heard.pages) {
        // Two pages 4096 wide fill a row exactly; a third starts at (0, 2048).
        if (next.x + place.size.width > kAtlasSide)
            next = {0, next.y + kRowHeight};
        place.origin = next;
        next.x += place.size.width;
        copy(page, place, m_atlas.id);
    }
    for (auto [page, corner] : heard.corners) {
        const Rect& place = heard.pages[page];
        // For u = 0.5 on a page 2048 wide that lies at x = 4096, this gives (4096 + 1024) / 8192 =
        // 0.625.
        corner.u = (place.minX() + corner.u * place.size.width) / kAtlasSide;
        corner.v = (place.minY() + corner.v * place.size.height) / kAtlasSide;
        m_vertices.push_back(corner);
    }
}

void BareLoop::draw() const
{
    // Program, blend, buffers and view are as the renderer leaves them after a frame of the farm.
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer.id());
    glBindTexture(GL_TEXTURE_2D, m_atlas.id);
    glClear(GL_COLOR_BUFFER_BIT);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vertices.size() * sizeof(Vertex)),
                 m_vertices.data(), GL_STREAM_DRAW);
    // The indices are those of the renderer's buffer, which is still bound. Being 16 bits wide,
    // they reach 65536 vertices, or 16384 quads.
    glDrawElements(GL_TRIANGLES, quads() * 6, GL_UNSIGNED_SHORT, nullptr);
    // Waits until the drawing is done, so that a clock around this call measures more than handing
    // over the commands.
    glFinish();
}

double BareLoop::difference() const
{
    const Image own = m_framebuffer.read();
    double sum = 0;
    for (std::size_t i = 0; i < own.pixels.size(); ++i)
        sum += std::abs(own.pixels[i] - m_real.pixels[i]);
    return sum / static_cast<double>(own.pixels.size());
}
