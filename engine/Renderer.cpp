/*
 * Gathers quads in world points and draws them in batches with OpenGL. A quad that the present
 * clip hides is dropped; the others lose their transparent rim, get a spot on a texture page and
 * wait until flush() sends all their corners in one vertex buffer. Targets form a stack of passes,
 * each with its own stack of clips. Whatever changes the target or speaks to GL directly flushes
 * first, while a change of clip does not, as each brush carries its clip.
 */
#include "engine/Renderer.h"

#include "engine/DrawCalls.h"
#include "engine/TexturePages.h"
#include "engine/View.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>

namespace engine {
namespace {

constexpr int kMostQuads = 16384;     // their corners can be counted in 16 bits
constexpr float kSmallScale = 0.375f; // below it, a picture of half the size is the better one

/// What can be seen, in points and in pixels.
struct Clip
{
    Rect world;
    Scissor pixels;
};

struct Pass
{
    Renderer::Target target;
    std::vector<Clip> clips; // the first is the whole target
    Point pixelsPerPoint{target.pixels.width / target.world.size.width,
                         target.pixels.height / target.world.size.height};

    Rect sharesOf(const Rect& world) const
    {
        const Rect& whole = target.world;
        return {(world.minX() - whole.minX()) / whole.size.width,
                (world.minY() - whole.minY()) / whole.size.height, world.size.width / whole.size.width,
                world.size.height / whole.size.height};
    }
    bool isUpperRowFirst() const { return target.framebuffer != 0; }
};

GLenum factor(BlendFactor factor)
{
    switch (factor) {
    case BlendFactor::Zero:
        return GL_ZERO;
    case BlendFactor::One:
    case BlendFactor::SourceAlpha: // it is multiplied in already
        return GL_ONE;
    case BlendFactor::OneMinusSourceAlpha:
        return GL_ONE_MINUS_SRC_ALPHA;
    case BlendFactor::DestinationAlpha:
        return GL_DST_ALPHA;
    case BlendFactor::OneMinusDestinationAlpha:
        return GL_ONE_MINUS_DST_ALPHA;
    case BlendFactor::SourceColor:
        return GL_SRC_COLOR;
    case BlendFactor::DestinationColor:
        return GL_DST_COLOR;
    case BlendFactor::OneMinusSourceColor:
        return GL_ONE_MINUS_SRC_COLOR;
    case BlendFactor::OneMinusDestinationColor:
        return GL_ONE_MINUS_DST_COLOR;
    }
    return GL_ONE;
}

void apply(Blend blend)
{
    const GLenum source = factor(blend.source);
    const GLenum destination = factor(blend.destination);
    // Light that is added covers nothing of what is behind an off-screen picture.
    const bool isLight = blend.destination == BlendFactor::One;
    glBlendFuncSeparate(source, destination, isLight ? GL_ZERO : source, isLight ? GL_ONE : destination);
}

// Rounds the edges and takes the size from them, so rectangles that meet leave no gap: at one
// pixel per point, 0 to 10.4 becomes 0 to 10, and 10.4 to 20 becomes 10 to 20.
Scissor toPixels(const Pass& pass, const Rect& world)
{
    const Rect& whole = pass.target.world;
    const auto [scaleX, scaleY] = pass.pixelsPerPoint;
    // Counted from the row that comes first in the target. In a world 100 high, a rectangle from
    // 70 to 90 starts at 70 in the window, but at 10 off-screen.
    const float firstY = pass.isUpperRowFirst() ? whole.maxY() - world.maxY() : world.minY() - whole.minY();
    const auto pixel = [](float value) { return static_cast<int>(std::lround(value)); };
    const int x = pixel((world.minX() - whole.minX()) * scaleX);
    const int y = pixel(firstY * scaleY);
    return {x, y, pixel((world.maxX() - whole.minX()) * scaleX) - x,
            pixel((firstY + world.size.height) * scaleY) - y};
}

/// Below all targets: who draws while there is none is not seen.
const Pass kNowhere{{{0, 0, 1, 1}, {0, 0}, 0}, {{}}};

/// Without branches, which the corners of turned and mirrored pictures would mislead.
Rect boundsOf(const Vertex (&corners)[4])
{
    const auto& [a, b, c, d] = corners;
    const float left = std::min(std::min(a.x, b.x), std::min(c.x, d.x));
    const float right = std::max(std::max(a.x, b.x), std::max(c.x, d.x));
    const float bottom = std::min(std::min(a.y, b.y), std::min(c.y, d.y));
    const float top = std::max(std::max(a.y, b.y), std::max(c.y, d.y));
    return {left, bottom, right - left, top - bottom};
}

Color withAlphaMultipliedIn(Color c)
{
    if (c.a == 255)
        return c;
    // Adding 127 rounds to the nearest value: 200 at alpha 127 gives 25527 / 255, so 100 and not
    // 99.
    const auto scaled = [&](unsigned value) { return static_cast<std::uint8_t>((value * c.a + 127) / 255); };
    return {scaled(c.r), scaled(c.g), scaled(c.b), c.a};
}

// With alpha multiplied in, a transparent pixel is 0 in all channels and adds nothing, and both of
// these destination factors are then 1. Other blends may change the target even there, so quad()
// does not trim for them.
bool leavesTransparentAlone(Blend blend)
{
    return blend.destination == BlendFactor::OneMinusSourceAlpha || blend.destination == BlendFactor::One;
}

/// Leaves out the transparent rim of a picture, for filling it takes time too. False when nothing is left.
bool trim(Vertex (&corners)[4], const Rect& opaque)
{
    const Vertex first = corners[0], second = corners[1], last = corners[3];
    // When the first edge runs along v, the picture lies turned in its texture, and u and v swap
    // their parts below.
    const bool isTurned = first.u == second.u;
    // Without any extent in u or v, a division below would be by zero, so such a quad stays as it
    // is.
    if (isTurned ? first.v == second.v || first.u == last.u : first.v == last.v)
        return true; // drawn from a line of pixels
    for (Vertex& corner : corners) {
        const float u = std::clamp(corner.u, opaque.minX(), opaque.maxX());
        const float v = std::clamp(corner.v, opaque.minY(), opaque.maxY());
        if (u == corner.u && v == corner.v)
            continue;
        // The share of the first edge at which the clamped corner lies; its position moves by the
        // same share. With u from 0 to 1, x from 100 to 300 and opaque pixels from u 0.25 on, the
        // left corners move to x 150.
        const float along =
            isTurned ? (v - first.v) / (second.v - first.v) : (u - first.u) / (second.u - first.u);
        const float down = isTurned ? (u - first.u) / (last.u - first.u) : (v - first.v) / (last.v - first.v);
        corner.x = first.x + (second.x - first.x) * along + (last.x - first.x) * down;
        corner.y = first.y + (second.y - first.y) * along + (last.y - first.y) * down;
        corner.u = u;
        corner.v = v;
    }
    // Opposite corners with the same u or v have no area between them: a part from u 0 to 0.2,
    // with opaque pixels from 0.25 on, is clamped to 0.25 on both sides.
    return corners[0].u != corners[2].u && corners[0].v != corners[2].v;
}

} // namespace

// The GL buffers, the waiting quads and the stack of passes. The constructor already calls GL, so
// a context must be current when Renderer::instance() is first used.
struct Renderer::State
{
    State()
    {
        std::vector<std::uint16_t> indices;
        indices.reserve(kMostQuads * 6);
        // Each quad becomes two triangles, 0, 1, 2 and 0, 2, 3, then 4, 5, 6 and 4, 6, 7. The last
        // quad ends at 65535, the highest value of 16 bits.
        for (int corner = 0; corner < kMostQuads * 4; corner += 4)
            for (const int step : {0, 1, 2, 0, 2, 3})
                indices.push_back(static_cast<std::uint16_t>(corner + step));
        glGenBuffers(1, &vertexBuffer);
        glGenBuffers(1, &indexBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof indices[0]),
                     indices.data(), GL_STATIC_DRAW);
        glGetIntegerv(GL_MAX_VIEWPORT_DIMS, largestViewport);
    }

    const Clip& clip() const { return passes.back().clips.back(); }
    /// Whether so many pixels of the texture fall on one of the target that most would be passed over.
    bool isDrawnSmall(const Texture& texture, const Vertex (&corners)[4]) const;
    /// How many times the viewport is as wide and as high as the target in its middle. A quad that crosses
    /// its edge has to be cut, and a software driver then takes a slow way with all the quads around it.
    int viewportSpans() const;
    void bindTarget() const;
    void clipTo(const Scissor& clip) const;

    ShaderProgram* standard = ShaderProgram::standard();
    DrawCalls waiting;
    TexturePage* lastPage = nullptr; // of the last quad that waits
    std::vector<Vertex> vertices;    // of all calls, while they are sent
    // kNowhere stays at the bottom, so back() has something to answer between pictures, and a size
    // of 1 means that no target is begun.
    std::vector<Pass> passes{kNowhere};
    Statistics counting;
    Statistics last;
    unsigned vertexBuffer = 0;
    unsigned indexBuffer = 0;
    int largestViewport[2] = {};
    Size lastSize; // of the picture that is drawn, or was last
    bool isResizing = false;
};

bool Renderer::State::isDrawnSmall(const Texture& texture, const Vertex (&corners)[4]) const
{
    // Turns the limit from pixels into points. At 2 pixels per point, an edge that shows 100
    // texels is small below 0.375 / 2 * 100 = 18.75 points, which is 37.5 pixels.
    const float scale = kSmallScale / passes.back().pixelsPerPoint.x;
    const auto isSmall = [&](const Vertex& from, const Vertex& to) {
        const float limit = scale * (std::abs(to.u - from.u) * static_cast<float>(texture.width()) +
                                     std::abs(to.v - from.v) * static_cast<float>(texture.height()));
        const Point side{to.x - from.x, to.y - from.y};
        return side.x * side.x + side.y * side.y < limit * limit;
    };
    return !texture.isNearest() && isSmall(corners[0], corners[1]) && isSmall(corners[0], corners[3]);
}

int Renderer::State::viewportSpans() const
{
    constexpr int kSpans = 3;
    const Size pixels = passes.back().target.pixels;
    return kSpans * pixels.width <= static_cast<float>(largestViewport[0]) &&
                   kSpans * pixels.height <= static_cast<float>(largestViewport[1])
               ? kSpans
               : 1;
}

void Renderer::State::bindTarget() const
{
    const Target& target = passes.back().target;
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    const int width = static_cast<int>(target.pixels.width), height = static_cast<int>(target.pixels.height);
    const int spans = viewportSpans();
    // These are whole numbers: -3 / 2 gives -1, so the viewport starts one target before the
    // origin and the target is the middle of three. With one span, -1 / 2 gives 0. flush() has to
    // scale by the same spans.
    glViewport(-spans / 2 * width, -spans / 2 * height, spans * width, spans * height);
}

void Renderer::State::clipTo(const Scissor& clip) const
{
    if (clip == passes.back().clips.front().pixels) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    glEnable(GL_SCISSOR_TEST);
    glScissor(clip.x, clip.y, clip.width, clip.height);
}

Renderer::Renderer() : m_state(std::make_unique<State>()) {}

Renderer::~Renderer() = default;

Renderer& Renderer::instance()
{
    static auto* renderer = new Renderer; // GL may be gone before statics are
    return *renderer;
}

// --- Where it goes -----------------------------------------------------------------------------------------

void Renderer::begin(const Target& target)
{
    State& state = *m_state;
    flush();
    // Only kNowhere is there, so a new picture starts. Nested targets add to its count and leave
    // the remembered size alone.
    if (state.passes.size() == 1) {
        state.counting = {};
        state.isResizing = target.pixels != std::exchange(state.lastSize, target.pixels);
    }
    Pass& pass = state.passes.emplace_back(Pass{target, {}});
    pass.clips.push_back({target.world, toPixels(pass, target.world)});
}

void Renderer::clear(Color color)
{
    // Quads asked for earlier must land before the clearing. glClear() obeys the scissor test, so
    // only the present clip is cleared.
    flush();
    m_state->bindTarget();
    m_state->clipTo(m_state->clip().pixels);
    const auto share = [&](int value) { return static_cast<float>(value * color.a) / (255.0f * 255.0f); };
    glClearColor(share(color.r), share(color.g), share(color.b), share(255));
    glClear(GL_COLOR_BUFFER_BIT);
}

void Renderer::end()
{
    // flush() draws into the last pass, so it has to run before that one goes. GL stays bound to
    // the finished target; flush(), clear() and custom() each bind theirs again.
    flush();
    m_state->passes.pop_back();
    if (m_state->passes.size() == 1)
        m_state->last = m_state->counting;
}

Point Renderer::pixelsPerPoint() const
{
    return m_state->passes.back().pixelsPerPoint;
}

Point Renderer::toWholePixel(Point world) const
{
    const Point corner = m_state->passes.back().target.world.origin;
    const Point pixels = pixelsPerPoint();
    const Point way = world - corner;
    return corner + Point{std::round(way.x * pixels.x) / pixels.x, std::round(way.y * pixels.y) / pixels.y};
}

bool Renderer::isResizing() const
{
    return m_state->isResizing;
}

const Renderer::Statistics& Renderer::statistics() const
{
    return m_state->last;
}

// --- Clips -------------------------------------------------------------------------------------------------

const Rect& Renderer::seen() const
{
    // The reference points into the stack of clips, so it holds only until the next pushClip(),
    // popClip(), begin() or end().
    return m_state->clip().world;
}

bool Renderer::isSeen(const Rect& world) const
{
    return !seen().size.isEmpty() && seen().intersects(world);
}

bool Renderer::isFromAfar(const Transform& toWorld) const
{
    const float pointsPerOwnPixel =
        std::hypot(toWorld.a, toWorld.b) / static_cast<float>(View::pixelFactor());
    return pointsPerOwnPixel * pixelsPerPoint().x < kSmallScale;
}

void Renderer::pushClip(const Rect& world)
{
    Pass& pass = m_state->passes.back();
    // Cut with the clip around it, so a nested clip never shows more than its outer one. Quads
    // that wait already keep the pixels of the clip they were added with.
    const Rect seen = pass.clips.back().world.intersectedWith(world);
    pass.clips.push_back({seen, toPixels(pass, seen)});
}

void Renderer::popClip()
{
    m_state->passes.back().clips.pop_back();
}

// --- What is drawn -----------------------------------------------------------------------------------------

void Renderer::quad(Texture* texture, const Vertex (&corners)[4], Blend blend, ShaderProgram* program)
{
    if (!isSeen(boundsOf(corners)) || (texture && texture->width() == 0))
        return;
    Vertex shown[4] = {corners[0], corners[1], corners[2], corners[3]};
    // A program of the caller's may paint where the texture is transparent, so only quads of the
    // standard one are trimmed.
    const bool showsOnlyOpaque = texture && !program && leavesTransparentAlone(blend);
    if (showsOnlyOpaque && !trim(shown, texture->opaqueArea()))
        return;
    const Rect covered = boundsOf(shown);
    if (!isSeen(covered))
        return;

    State& state = *m_state;
    // One more quad would need corners beyond the 16-bit indices. This comes before the page is
    // chosen, because flush() resets lastPage.
    if (state.waiting.quads() == kMostQuads)
        flush();
    TexturePage*& page = state.lastPage;
    Rect share;
    if (texture) {
        const auto& spot = TexturePages::find(*texture, state.isDrawnSmall(*texture, shown));
        page = spot.page;
        share = spot.share;
    } else { // any page with a white pixel will do
        // Staying on the page of the last quad lets a plain one share its draw call.
        page = page && page->white != Point() ? page : &TexturePages::any();
        share.origin = page->white;
    }
    const Brush brush{page, program ? program : state.standard, blend, texture && texture->isNearest(),
                      state.clip().pixels};
    for (Vertex& corner : shown) {
        // Turns shares of the texture into shares of its page: with a spot that starts at 0.5 and
        // is 0.25 wide, u 0.4 becomes 0.6.
        corner.u = share.origin.x + corner.u * share.size.width;
        corner.v = share.origin.y + corner.v * share.size.height;
        corner.color = withAlphaMultipliedIn(corner.color);
    }
    state.waiting.addQuad(brush, state.passes.back().sharesOf(covered), shown);
}

void Renderer::box(Texture* texture, const Rect& place, const Transform& toWorld, Color color,
                   const Rect& part, Blend blend, ShaderProgram* program)
{
    // World y grows upward and v downward, so the corners at maxY() get part.minY(). trim() counts
    // on this order around the edge.
    const Point a = toWorld.apply(Point{place.minX(), place.maxY()});
    const Point b = toWorld.apply(Point{place.maxX(), place.maxY()});
    const Point c = toWorld.apply(Point{place.maxX(), place.minY()});
    const Point d = toWorld.apply(place.origin);
    quad(texture,
         {{a.x, a.y, part.minX(), part.minY(), color},
          {b.x, b.y, part.maxX(), part.minY(), color},
          {c.x, c.y, part.maxX(), part.maxY(), color},
          {d.x, d.y, part.minX(), part.maxY(), color}},
         blend, program);
}

void Renderer::line(Point from, Point to, Color color, float width)
{
    const float length = from.distanceTo(to);
    if (length == 0)
        return;
    const Point along = (to - from) / length;
    // The x axis lies along the line and the origin at its start, so the box runs from 0 to
    // length, with half the width on either side.
    const Transform toWorld{along.x, along.y, -along.y, along.x, from.x, from.y};
    box(nullptr, {0, -width / 2, length, width}, toWorld, color);
}

void Renderer::custom(const std::function<void()>& draw)
{
    // Keeps the drawing order. The function finds the target and clip set, with the viewport of
    // bindTarget(), which may be three times the target. It may change program, blending, texture
    // binding and scissor, since flush() sets these anew for its first call.
    flush();
    m_state->bindTarget();
    m_state->clipTo(m_state->clip().pixels);
    draw();
}

void Renderer::uploadAhead()
{
    TexturePages::uploadAhead();
}

void Renderer::flush()
{
    State& state = *m_state;
    if (state.waiting.quads() == 0)
        return;
    const Pass& pass = state.passes.back();
    const Rect& world = pass.target.world;
    const auto spans = static_cast<float>(state.viewportSpans());
    // Screen coordinates run from -1 to 1 over the whole viewport. For a world from 0 to 480 and
    // three spans, 0 lands at -1/3 and 480 at 1/3. Off-screen, y is turned over to put the upper
    // edge into the first row.
    const float scaleX = 2 / (spans * world.size.width);
    const float scaleY = (pass.isUpperRowFirst() ? -2 : 2) / (spans * world.size.height);
    const float worldToScreen[] = {scaleX, scaleY, -world.center().x * scaleX, -world.center().y * scaleY};

    state.vertices.clear();
    for (const DrawCalls::Call& call : state.waiting.calls())
        state.vertices.insert(state.vertices.end(), call.corners.begin(), call.corners.end());

    state.bindTarget();
    glBindBuffer(GL_ARRAY_BUFFER, state.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(state.vertices.size() * sizeof(Vertex)),
                 state.vertices.data(), GL_STREAM_DRAW);
    const auto attribute = [](unsigned index, int count, GLenum type, bool normalised, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, normalised, sizeof(Vertex),
                              reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, x));
    attribute(1, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    attribute(2, 2, GL_FLOAT, false, offsetof(Vertex, u));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexBuffer);
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_BLEND);

    const Brush* before = nullptr;
    std::size_t firstIndex = 0;
    for (const auto& [brush, corners] : state.waiting.calls()) {
        if (!before || brush.program != before->program)
            brush.program->use(worldToScreen);
        if (!before || brush.blend != before->blend)
            apply(brush.blend);
        if (!before || brush.clip != before->clip)
            state.clipTo(brush.clip);
        if (!before || brush.page != before->page)
            glBindTexture(GL_TEXTURE_2D, brush.page->id);
        // The filter belongs to the texture and outlasts the flush, so it is compared with what
        // the page remembers, not with the call before. It must follow the binding, as
        // glTexParameteri() changes the bound texture.
        if (brush.nearest != brush.page->nearest) {
            brush.page->nearest = brush.nearest;
            const int filter = brush.nearest ? GL_NEAREST : GL_LINEAR;
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
        }
        // Four corners take six indices. A call of 3 quads uses 18, and the next one starts at
        // index 18, which is byte 36.
        const std::size_t indices = corners.size() / 4 * 6;
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices), GL_UNSIGNED_SHORT,
                       reinterpret_cast<void*>(firstIndex * sizeof(std::uint16_t)));
        firstIndex += indices;
        before = &brush;
    }
    state.counting.quads += state.waiting.quads();
    state.counting.drawCalls += static_cast<int>(state.waiting.calls().size());
    state.waiting.clear();
    state.lastPage = nullptr;
}

} // namespace engine
