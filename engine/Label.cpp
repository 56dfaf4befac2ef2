#include "engine/Label.h"

#include "engine/Characters.h"
#include "engine/Engine.h"
#include "engine/Font.h"
#include "engine/Renderer.h"
#include "engine/View.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr float kRoundingError = 0.01f;  // a text fits a width that was measured from it
constexpr float kSmallestScale = 0.125f; // of the glyphs
constexpr float kLargestScale = 4;
constexpr float kScaleStep = 1.0f / 1024; // finer differences come from rounding while a text turns
constexpr float kSizesPerDoubling = 4;    // glyphs are made in so few sizes that a zoom meets them again
constexpr std::size_t kRenewalsPerFrame = 64; // characters
constexpr std::size_t kOutlineCost = 4;       // characters

struct Line
{
    std::size_t begin = 0, end = 0; // characters
    float width = 0;                // as a share of the font size
};

void dropLastBlanks(Line& line, const std::u32string& text, Font& font)
{
    while (line.end > line.begin && isBlank(text[line.end - 1]))
        line.width -= font.advance(text[--line.end]);
}

std::vector<Line> splitLines(const std::u32string& text, Font& font)
{
    std::vector<Line> lines(1);
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n') {
            lines.push_back({i + 1, i + 1});
            continue;
        }
        lines.back().width += font.advance(text[i]);
        lines.back().end = i + 1;
    }
    return lines;
}

std::vector<Line> wrapLines(const std::u32string& text, Font& font, float mostWidth)
{
    const LineBreaks breaks(text);
    std::vector<Line> lines;
    for (const Line& rest : splitLines(text, font)) {
        Line line{rest.begin, rest.begin};
        Line breakable = line; // as far as the last place where it may be broken
        while (line.end < rest.end) {
            const char32_t next = text[line.end];
            if (line.end > line.begin && breaks.isBefore(line.end))
                breakable = line;
            const float width = line.width + font.advance(next);
            if (width <= mostWidth || isBlank(next) || line.end == line.begin) {
                line.width = width;
                ++line.end;
                continue;
            }
            if (breakable.end > line.begin)
                line = breakable;
            lines.push_back(line);
            line = breakable = {line.end, line.end};
        }
        lines.push_back(line);
    }
    for (Line& line : lines)
        dropLastBlanks(line, text, font);
    return lines;
}

/// How far along the free room something stands: 0, half or all of it.
template <class Align>
float share(Align align)
{
    return static_cast<float>(align) / 2;
}

float scaleOf(const Transform& toWorld)
{
    return std::round(std::hypot(toWorld.c, toWorld.d) / kScaleStep) * kScaleStep;
}

/// The next larger size: shrunk glyphs stay sharper than grown ones.
float glyphScale(float scale)
{
    const float steps = std::log2(std::clamp(scale, kSmallestScale, kLargestScale)) * kSizesPerDoubling;
    return std::exp2(std::ceil(steps - kRoundingError) / kSizesPerDoubling);
}

/// When a zoom rests, all its labels want new glyphs at once. They take turns, at least one a frame.
bool mayRenew(std::size_t cost)
{
    static std::uint64_t frame = 0;
    static std::size_t spent = 0;
    if (std::exchange(frame, Engine::frameCount()) != Engine::frameCount())
        spent = 0;
    if (spent >= kRenewalsPerFrame)
        return false;
    spent += cost;
    return true;
}

/// Upright and not mirrored: then whole pixels of the text can lie on whole pixels of the screen.
bool isUpright(const Transform& t)
{
    return t.b == 0 && t.c == 0 && t.a > 0 && t.d > 0;
}

void moveToWholePixel(Transform& toWorld)
{
    const Point pixel = View::toFrame({toWorld.tx, toWorld.ty});
    const Point corner = View::fromFrame({std::round(pixel.x), std::round(pixel.y)});
    toWorld.tx = corner.x;
    toWorld.ty = corner.y;
}

} // namespace

Label::Label() : Label("") {}

Label::Label(const std::string& text, const std::string& font, float fontSize)
    : m_fontName(font), m_font(Font::named(font)), m_fontSize(fontSize)
{
    setAnchor({0.5f, 0.5f});
    Label::setString(text);
}

Label::~Label() = default;

// --- Settings ---------------------------------------------------------------------------------------------

void Label::setString(const std::string& text)
{
    m_characterColors.clear();
    m_text = text;
    m_characters = decodeUtf8(text);
    layOut();
}

void Label::setFont(const std::string& font)
{
    m_fontName = font;
    m_font = Font::named(font);
    layOut();
}

void Label::setFontSize(float points)
{
    m_fontSize = points;
    layOut();
}

void Label::setTextColor(Color color)
{
    m_textColor = color;
    m_characterColors.clear();
    m_quads.clear();
}

void Label::setDimensions(Size size)
{
    m_dimensions = size;
    layOut();
}

void Label::setAlignment(AlignX x, AlignY y)
{
    m_alignX = x;
    m_alignY = y;
    layOut();
}

void Label::setOutline(Color color, float width)
{
    m_outline = {width, color};
    m_quads.clear();
}

void Label::removeEffects()
{
    setOutline({}, 0);
}

int Label::characterCount() const
{
    return static_cast<int>(m_characters.size());
}

void Label::setCharacterColor(int index, Color color)
{
    if (index < 0 || index >= characterCount())
        return;
    m_characterColors.resize(m_characters.size(), m_textColor);
    m_characterColors[static_cast<std::size_t>(index)] = color;
    m_quads.clear();
}

// --- Layout -----------------------------------------------------------------------------------------------

void Label::layOut()
{
    m_glyphs.clear();
    m_quads.clear();
    const auto lines = m_dimensions.width > 0 ? wrapLines(m_characters, *m_font,
                                                          m_dimensions.width / m_fontSize + kRoundingError)
                                              : splitLines(m_characters, *m_font);

    Size text{0, static_cast<float>(lines.size()) * m_font->lineHeight() * m_fontSize};
    for (const Line& line : lines)
        text.width = std::max(text.width, line.width * m_fontSize);
    const Size size{m_dimensions.width > 0 ? m_dimensions.width : text.width,
                    m_dimensions.height > 0 ? m_dimensions.height : text.height};
    const Point corner{(size.width - text.width) * share(m_alignX),
                       (size.height - text.height) * (1 - share(m_alignY))};
    m_area = {corner.x - m_fontSize, corner.y - m_fontSize, text.width + 2 * m_fontSize,
              text.height + 2 * m_fontSize};

    float top = corner.y + text.height;
    for (const Line& line : lines) {
        Point pen{(size.width - line.width * m_fontSize) * share(m_alignX),
                  top - m_font->ascent() * m_fontSize};
        for (std::size_t i = line.begin; i < line.end; ++i) {
            m_glyphs.push_back({i, pen});
            pen.x += m_font->advance(m_characters[i]) * m_fontSize;
        }
        top -= m_font->lineHeight() * m_fontSize;
    }
    Node::setSize(size);
}

// --- Drawing ----------------------------------------------------------------------------------------------

void Label::draw(Renderer& renderer, const DrawState& state)
{
    if (m_glyphs.empty() || !renderer.isSeen(state.toWorld.apply(m_area)))
        return;

    // A text that grows or shrinks keeps its glyphs until it rests: then it gets sharp ones of its final
    // size.
    Transform toWorld = state.toWorld;
    const float scale = scaleOf(toWorld);
    const bool rests = scale == std::exchange(m_lastScale, scale);
    if (rests) {
        const float wanted = glyphScale(scale);
        const std::size_t cost = m_glyphs.size() * (m_outline.width > 0 ? kOutlineCost : 1);
        if (wanted != m_quadScale && (m_quads.empty() || mayRenew(cost)))
            m_quadScale = wanted;
        if (isUpright(toWorld))
            moveToWholePixel(toWorld);
    }
    const Point density = View::pixelsPerPoint() * m_quadScale;
    if (m_quads.empty() || density != m_density)
        makeQuads(density);

    const Transform place = Transform{1 / density.x, 0, 0, 1 / density.y, 0, 0}.within(toWorld);
    for (const Quad& quad : m_quads) {
        const Color own = quad.isTinted ? quad.color.tinted(color()) : quad.color;
        renderer.box(quad.texture, quad.pixels, place, own.faded(state.opacity));
    }
}

void Label::makeQuads(Point density)
{
    m_density = density;
    m_quads.clear();
    const float pixels = m_fontSize * density.y;
    const auto add = [this](GlyphPicture picture, int x, int y, Color color, bool isTinted) {
        if (!picture.texture)
            return;
        const int height = picture.texture->height();
        const Rect area(static_cast<float>(x + picture.left), static_cast<float>(y + picture.top - height),
                        static_cast<float>(picture.texture->width()), static_cast<float>(height));
        m_quads.push_back({std::move(picture.texture), area, color, isTinted});
    };

    std::vector<PlacedCharacter> text;
    for (const Glyph& glyph : m_glyphs)
        text.push_back({m_characters[glyph.character], static_cast<int>(std::lround(glyph.pen.x * density.x)),
                        static_cast<int>(std::lround(glyph.pen.y * density.y))});
    if (m_outline.width > 0)
        add(m_font->outline(text, pixels, m_outline.width * density.y), 0, 0,
            m_outline.color.faded(static_cast<float>(m_textColor.a) / 255), false);
    for (std::size_t i = 0; i < text.size(); ++i) {
        const Color color =
            m_characterColors.empty() ? m_textColor : m_characterColors[m_glyphs[i].character];
        GlyphPicture picture = m_font->picture(text[i].character, pixels);
        const bool isColored = picture.isColored;
        add(std::move(picture), text[i].x, text[i].y, isColored ? Color{255, 255, 255, color.a} : color,
            !isColored);
    }
}

} // namespace engine
