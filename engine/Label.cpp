/*
 * Lays out a text and draws it as textured boxes. Setters that affect places run layOut(), which
 * shapes the characters, lets LineSplitter find the lines and puts each line's glyphs at their
 * points; colours and outlines merely clear m_quads. Empty quads tell draw() to call makeQuads(),
 * which renders the glyphs at a pixel density and remembers it in m_density. Widths and advances
 * are shares of the font size until layOut() multiplies them. Colours of single characters are
 * indexed by character, not by glyph, as one character may have several glyphs.
 */
#include "engine/Label.h"

#include "engine/Characters.h"
#include "engine/Engine.h"
#include "engine/Font.h"
#include "engine/Renderer.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>
#include <string_view>
#include <utility>

namespace engine {
namespace {

constexpr std::u32string_view kSentenceEnds = U"。！？"; // of Chinese and Japanese

constexpr float kRoundingError = 0.01f;  // a text fits a width that was measured from it
constexpr std::size_t kFewSigns = 3;     // would look lost on a line of their own
constexpr std::size_t kFewThaiSigns = 6; // its vowels are signs, too
constexpr float kLeastFill = 0.25f;      // of a line that ends with a Thai phrase
constexpr float kSmallestScale = 0.125f; // of the glyphs
constexpr float kLargestScale = 4;
constexpr float kScaleStep = 1.0f / 1024;     // finer differences come from rounding while a text turns
constexpr float kSizesPerDoubling = 4;        // glyphs are made in so few sizes that a zoom meets them again
constexpr std::size_t kRenewalsPerFrame = 64; // characters
constexpr std::size_t kOutlineCost = 4;       // characters

// The range is half open. A line feed lies between two lines and belongs to neither.
struct Line
{
    std::size_t begin = 0, end = 0; // glyphs
    float width = 0;                // as a share of the font size
};

/// Splits a text into lines.
class LineSplitter
{
public:
    LineSplitter(const std::u32string& text, const std::vector<ShapedGlyph>& glyphs)
        : m_text(text), m_glyphs(glyphs)
    {
    }

    std::vector<Line> split() const
    {
        // Starting with one line gives an empty text the height of a line. "ab", a line feed and
        // "cd" become 0 to 2 and 3 to 5, given one glyph a character; a final line feed adds an
        // empty line.
        std::vector<Line> lines(1);
        for (std::size_t i = 0; i < m_glyphs.size(); ++i) {
            if (character(i) == '\n') {
                lines.push_back({i + 1, i + 1});
                continue;
            }
            lines.back().width += m_glyphs[i].advance;
            lines.back().end = i + 1;
        }
        return lines;
    }

    // The width is a share of the font size, like the advances. Each paragraph is wrapped by
    // itself, so line feeds always break.
    std::vector<Line> wrap(float mostWidth) const
    {
        const LineBreaks breaks(m_text);
        Anywhere anywhere;
        std::vector<Line> lines;
        for (const Line& paragraph : split())
            std::ranges::copy(breaks.keepsPhrases() ? wrapSentences(paragraph, mostWidth, breaks, anywhere)
                                                    : wrap(paragraph, mostWidth, breaks),
                              std::back_inserter(lines));
        // Blanks go last: until here neighbouring lines must join without gaps, and their widths
        // must include the blanks, because fill() moves glyphs and their widths from one line to
        // the next.
        for (Line& line : lines)
            dropLastBlanks(line);
        return lines;
    }

private:
    /// The dictionary is asked again only for a text that needs more than one line.
    using Anywhere = std::optional<LineBreaks>;

    /// Chinese and Japanese. A line ends with a sentence where those below have room for what follows.
    std::vector<Line> wrapSentences(const Line& paragraph, float mostWidth, const LineBreaks& breaks,
                                    Anywhere& anywhere) const
    {
        std::vector<Line> lines = wrapPhrases(paragraph, mostWidth, breaks, anywhere);
        for (std::size_t i = 0; i + 1 < lines.size(); ++i) {
            Line sentence = lines[i];
            // Steps back glyph by glyph to the last sentence end in the line, taking each advance
            // off the width.
            while (sentence.end > sentence.begin && !isSentenceEnd(sentence.end, breaks))
                sentence.width -= m_glyphs[--sentence.end].advance;
            // A line without a sentence end has shrunk to nothing here, which counts as few signs,
            // so it stays as it was.
            if (sentence.end == lines[i].end || hasFewSigns(sentence))
                continue;
            const std::vector<Line> rest =
                wrapPhrases({sentence.end, paragraph.end}, mostWidth, breaks, anywhere);
            // The earlier break must not cost a line. With three lines and i = 0, a rest of two is
            // taken (1 + 2 = 3), a rest of three is not.
            if (i + 1 + rest.size() > lines.size())
                continue;
            // This line and all below are replaced. The loop then goes on with the new lines,
            // which may end with sentences of their own.
            lines.resize(i);
            lines.push_back(sentence);
            std::ranges::copy(rest, std::back_inserter(lines));
        }
        return lines;
    }

    std::vector<Line> wrapPhrases(const Line& paragraph, float mostWidth, const LineBreaks& breaks,
                                  Anywhere& anywhere) const
    {
        const std::vector<Line> lines = wrap(paragraph, mostWidth, breaks);
        if (lines.size() < 2)
            return lines;
        // Whole phrases are no reason for one more line, which might have no room, nor for a lost sign.
        if (!anywhere)
            anywhere.emplace(m_text, LineBreaks::Phrases::Broken);
        // The same paragraph with breaks inside phrases too. It wins only if it saves a line or if
        // its last line no longer looks lost; otherwise phrases stay whole.
        const std::vector<Line> fullest = wrap(paragraph, mostWidth, *anywhere);
        const bool losesSigns = looksLost(lines.back(), breaks) && !looksLost(fullest.back(), *anywhere);
        return fullest.size() < lines.size() || losesSigns ? fullest : lines;
    }

    // Fills lines greedily. While line grows, breakable and phrases remember its state at the last
    // places where it could end, so that it can fall back to one of them when a glyph no longer
    // fits.
    std::vector<Line> wrap(const Line& paragraph, float mostWidth, const LineBreaks& breaks) const
    {
        std::vector<Line> lines;
        Line line{paragraph.begin, paragraph.begin};
        Line breakable = line; // as far as the last place where it may be broken
        Line phrases = line;   // as far as the last Thai phrase ends
        while (line.end < paragraph.end) {
            if (line.end > line.begin && mayBreakBefore(line.end, breaks)) {
                breakable = line;
                if (breaks.isBetweenThaiPhrases(m_glyphs[line.end].character))
                    phrases = line;
            }
            const float advance = m_glyphs[line.end].advance;
            // Marks without an advance stay with their letter, and blanks may hang over the edge;
            // wrap() for the whole text cuts final blanks off later.
            const bool takesNoRoom = advance == 0 || isBlank(character(line.end));
            // The first glyph of a line is taken even if it is too wide. Without that the loop
            // would never advance in a very narrow label.
            if (line.width + advance <= mostWidth || takesNoRoom || line.end == line.begin) {
                line.width += advance;
                ++line.end;
                continue;
            }
            // A Thai phrase end is preferred if it leaves the line more than a quarter full: at a
            // width of 10, beyond 2.5. Next comes any allowed break; with neither, the line ends
            // right before the glyph that did not fit.
            if (phrases.width > kLeastFill * mostWidth)
                line = phrases;
            else if (breakable.end > line.begin)
                line = breakable;
            lines.push_back(line);
            // After a fallback this lies before the glyph just tested, so the glyphs in between
            // are measured again for the new line.
            line = breakable = phrases = {line.end, line.end};
        }
        if (!lines.empty() && looksLost(line, breaks))
            fill(line, lines.back(), breaks, mostWidth);
        // Also reached for an empty paragraph, which so keeps its blank line.
        lines.push_back(line);
        return lines;
    }

    char32_t character(std::size_t glyph) const { return m_text[m_glyphs[glyph].character]; }

    // Glyphs of one character are never parted. Looks at the glyph before, so the index must be
    // above 0.
    bool mayBreakBefore(std::size_t glyph, const LineBreaks& breaks) const
    {
        const std::size_t character = m_glyphs[glyph].character;
        return character != m_glyphs[glyph - 1].character && breaks.isBefore(character);
    }

    // Takes the index behind the mark, not that of the mark itself.
    bool isSentenceEnd(std::size_t glyph, const LineBreaks& breaks) const
    {
        return kSentenceEnds.find(character(glyph - 1)) != std::u32string_view::npos &&
               mayBreakBefore(glyph, breaks);
    }

    /// Marks above and below their letters do not count.
    bool hasFewSigns(const Line& line) const
    {
        // Blanks and closing marks at the end are left out of the count.
        std::size_t end = line.end;
        while (end > line.begin && (isBlank(character(end - 1)) || isClosingMark(character(end - 1))))
            --end;
        std::size_t signs = 0;
        for (std::size_t i = line.begin; i < end; ++i)
            signs += m_glyphs[i].advance > 0;
        // With no signs the line may be empty, so its last character is read only when signs is
        // above 0.
        return signs <= (signs > 0 && isThai(character(end - 1)) ? kFewThaiSigns : kFewSigns);
    }

    /// On the last line: a few signs that are no phrase of their own.
    bool looksLost(const Line& line, const LineBreaks& breaks) const
    {
        const bool isThaiPhrase =
            line.end > line.begin && breaks.isBetweenThaiPhrases(m_glyphs[line.begin].character);
        return !isThaiPhrase && hasFewSigns(line);
    }

    /// What stands before the few signs of a last line comes down to them.
    void fill(Line& last, Line& before, const LineBreaks& breaks, float mostWidth) const
    {
        const float width = last.width;
        // filled takes glyph after glyph from the line before, but last follows only at allowed
        // breaks. It stops once last has enough signs, would grow too wide, or would leave no more
        // than kFewSigns glyphs above. If no break turns up, both lines stay unchanged.
        for (Line filled = last; hasFewSigns(last);) {
            filled.width += m_glyphs[--filled.begin].advance;
            if (filled.width > mostWidth || filled.begin <= before.begin + kFewSigns)
                break;
            if (mayBreakBefore(filled.begin, breaks))
                last = filled;
        }
        before.end = last.begin;
        // The line above loses exactly what the last one gained: if that grew from 2 to 5, it gets
        // 3 narrower.
        before.width -= last.width - width;
    }

    void dropLastBlanks(Line& line) const
    {
        while (line.end > line.begin && isBlank(character(line.end - 1)))
            line.width -= m_glyphs[--line.end].advance;
    }

    // Both are only referred to and must outlive the splitter. Each glyph's character is an index
    // into the text.
    const std::u32string& m_text;
    const std::vector<ShapedGlyph>& m_glyphs;
};

/// How far along the free room something stands: 0, half or all of it.
template <class Align>
float share(Align align)
{
    return static_cast<float>(align) / 2;
}

// The length of the mapped upward unit vector, which turning does not change. Rounding to steps of
// 1/1024 lets draw() compare scales with ==: 0.5001 becomes 512/1024 = 0.5.
float scaleOf(const Transform& toWorld)
{
    return std::round(std::hypot(toWorld.c, toWorld.d) / kScaleStep) * kScaleStep;
}

/// The next larger size: shrunk glyphs stay sharper than grown ones.
float glyphScale(float scale)
{
    // Counts in quarters of a doubling: 1.1 is 0.55 steps, rounded up to 1, which gives 2^(1/4),
    // about 1.19. The small allowance keeps a scale a hair above a size, such as 1.001, from
    // jumping to the next one.
    const float steps = std::log2(std::clamp(scale, kSmallestScale, kLargestScale)) * kSizesPerDoubling;
    return std::exp2(std::ceil(steps - kRoundingError) / kSizesPerDoubling);
}

/// When a zoom rests, all its labels want new glyphs at once. They take turns, at least one a frame.
bool mayRenew(std::size_t cost)
{
    // Shared by all labels; the first request in a new frame sets the sum back to 0.
    static std::uint64_t frame = 0;
    static std::size_t spent = 0;
    if (std::exchange(frame, Engine::frameCount()) != Engine::frameCount())
        spent = 0;
    // Checked before the cost is added, so a label dearer than the whole budget still gets its
    // turn: 20 outlined glyphs cost 80, and the next label waits for another frame.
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
    // The colours belong to positions in the old text.
    m_characterColors.clear();
    m_text = text;
    m_characters = decodeUtf8(text);
    layOut();
}

void Label::setBeginning(const std::string& beginning, const std::string& whole)
{
    // Lays out the whole text and then removes the glyphs behind the beginning, so the visible
    // ones already stand where they will be in the full text. The beginning must be a prefix of
    // the whole. Size, area and characterCount() are those of the whole.
    m_text = beginning;
    m_characters = decodeUtf8(whole);
    layOut();
    std::erase_if(m_glyphs, [end = decodeUtf8(beginning).size()](const ShapedGlyph& glyph) {
        return glyph.character >= end;
    });
}

void Label::setFont(const std::string& font)
{
    m_fontName = font;
    m_font = Font::named(font);
    layOut();
}

void Label::setFontSize(float points)
{
    m_fontSize = std::max(points, 0.0f);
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
    // A width of 0 means no outline to makeQuads() and draw().
    setOutline({}, 0);
}

Rect Label::textArea() const
{
    return m_area;
}

Rect Label::textArea(const std::string& other) const
{
    // A second label with the same font and box measures the other text, and this one stays
    // untouched.
    const auto twin = make<Label>(other, m_fontName, m_fontSize);
    twin->setDimensions(m_dimensions);
    twin->setAlignment(m_alignX, m_alignY);
    // Keeps the anchor in place while the size differs: with an anchor of 0.5 and widths of 100
    // and 60, the area moves 20 to the right.
    const Point shift{anchor().x * (size().width - twin->size().width),
                      anchor().y * (size().height - twin->size().height)};
    return {twin->m_area.origin + shift, twin->m_area.size};
}

int Label::characterCount() const
{
    return static_cast<int>(m_characters.size());
}

void Label::setCharacterColor(int index, Color color)
{
    if (index < 0 || index >= characterCount())
        return;
    // The first single colour gives all characters the text colour; later calls find the size
    // right and change just one entry. An empty list means no single colours.
    m_characterColors.resize(m_characters.size(), m_textColor);
    m_characterColors[static_cast<std::size_t>(index)] = color;
    m_quads.clear();
}

// --- Layout -----------------------------------------------------------------------------------------------

void Label::layOut()
{
    m_quads.clear();
    const float lineHeight = m_font->shape(m_characters, m_glyphs);
    const LineSplitter splitter(m_characters, m_glyphs);
    // The width is converted to a share of the font size: 200 points at size 20 allow 10.01.
    // Without a width, only line feeds break.
    const auto lines = m_dimensions.width > 0
                           ? splitter.wrap(m_dimensions.width / m_fontSize + kRoundingError)
                           : splitter.split();

    Size text{0, static_cast<float>(lines.size()) * lineHeight * m_fontSize};
    for (const Line& line : lines)
        text.width = std::max(text.width, line.width * m_fontSize);
    const Size size{m_dimensions.width > 0 ? m_dimensions.width : text.width,
                    m_dimensions.height > 0 ? m_dimensions.height : text.height};
    // The y axis points up, so a vertical share of 0 puts all free room below the text: a height
    // of 100 with 40 of text gives a corner at 60. Text larger than its box makes the corner 0 or
    // negative.
    const Point corner{(size.width - text.width) * share(m_alignX),
                       (size.height - text.height) * (1 - share(m_alignY))};
    m_area = {corner, text};

    float baseline = corner.y + text.height - m_font->ascent(lineHeight) * m_fontSize;
    for (const Line& line : lines) {
        Point pen{(size.width - line.width * m_fontSize) * share(m_alignX), baseline};
        for (std::size_t i = line.begin; i < line.end; ++i) {
            // Turns the shaped offset into a place in points within the label. It overwrites its
            // own input, so the glyphs must be shaped anew before each layout.
            m_glyphs[i].place = pen + m_glyphs[i].place * m_fontSize;
            pen.x += m_glyphs[i].advance * m_fontSize;
        }
        baseline -= lineHeight * m_fontSize;
    }
    Node::setSize(size);
}

// --- Drawing ----------------------------------------------------------------------------------------------

void Label::draw(Renderer& renderer, const DrawState& state)
{
    const Rect withOutline(m_area.minX() - m_fontSize, m_area.minY() - m_fontSize,
                           m_area.size.width + 2 * m_fontSize, m_area.size.height + 2 * m_fontSize);
    if (m_glyphs.empty() || !renderer.isSeen(state.toWorld.apply(withOutline)))
        return;

    // A text that grows or shrinks, by itself or with the window, keeps its glyphs until it rests: then it
    // gets sharp ones of its final size.
    Transform toWorld = state.toWorld;
    const float scale = scaleOf(toWorld);
    // Stores the new scale and compares it with that of the previous draw that got this far.
    const bool rests = scale == std::exchange(m_lastScale, scale);
    if (rests) {
        m_quadScale = glyphScale(scale);
        if (isUpright(toWorld)) {
            const Point corner = renderer.toWholePixel({toWorld.tx, toWorld.ty});
            toWorld.tx = corner.x;
            toWorld.ty = corner.y;
        }
    }
    // Pixels in the glyph pictures for each point of the label; m_quadScale keeps its last value
    // while the scale changes.
    const Point density = renderer.pixelsPerPoint() * m_quadScale;
    const bool isBlurred = rests && !renderer.isResizing() && density != m_density;
    const std::size_t cost = m_glyphs.size() * (m_outline.width > 0 ? kOutlineCost : 1);
    // Missing quads are made at once, since there is nothing else to show. Only a mere sharpening
    // asks mayRenew() and uses up its budget.
    if (m_quads.empty() || (isBlurred && mayRenew(cost)))
        makeQuads(density);

    // Quads are measured in glyph pixels. Dividing by the density they were made with, not the one
    // wanted now, keeps old glyphs at the right size: at density 2, pixel 30 is point 15.
    const Transform place = Transform{1 / m_density.x, 0, 0, 1 / m_density.y, 0, 0}.within(toWorld);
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
        // The picture's top is counted upwards from the baseline, but a box starts at its bottom:
        // with y = 100, top 12 and height 16 it starts at 96. All sizes are read before the
        // texture is moved away below.
        const Rect area(static_cast<float>(x + picture.left), static_cast<float>(y + picture.top - height),
                        static_cast<float>(picture.texture->width()), static_cast<float>(height));
        m_quads.push_back({std::move(picture.texture), area, color, isTinted});
    };

    std::vector<PlacedGlyph> text;
    // Whole pixels keep the glyph pictures on the pixel grid. The entries match m_glyphs one to
    // one, which the colour lookup below relies on.
    for (const ShapedGlyph& glyph : m_glyphs)
        text.push_back({glyph.glyph, static_cast<int>(std::lround(glyph.place.x * density.x)),
                        static_cast<int>(std::lround(glyph.place.y * density.y))});
    // One picture for the whole text, added first so that the letters are drawn over it. It fades
    // with the text colour's alpha.
    if (m_outline.width > 0)
        add(Font::outline(text, pixels, m_outline.width * density.y), 0, 0,
            m_outline.color.faded(static_cast<float>(m_textColor.a) / 255), false);
    for (std::size_t i = 0; i < text.size(); ++i) {
        const Color color =
            m_characterColors.empty() ? m_textColor : m_characterColors[m_glyphs[i].character];
        GlyphPicture picture = Font::picture(*text[i].glyph, pixels);
        // Read before the picture is moved. Coloured glyphs keep their own colours and take only
        // the alpha; they are not tinted either.
        const bool isColored = picture.isColored;
        add(std::move(picture), text[i].x, text[i].y, isColored ? Color{255, 255, 255, color.a} : color,
            !isColored);
    }
}

} // namespace engine
