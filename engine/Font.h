// The measures and shapes of characters, for labels. A font falls back on others for the characters it lacks.
#pragma once

#include "engine/Texture.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

/// A picture of text at one size. Lengths are pixels of the screen.
struct GlyphPicture
{
    Ref<Texture> texture;   ///< null: nothing to draw
    int left = 0;           ///< from the pen to the left edge
    int top = 0;            ///< from the baseline up to the upper edge
    bool isColored = false; ///< emoji keep their own colours
};

class Typeface;

/// A shape of a font file.
struct Glyph
{
    std::shared_ptr<Typeface> typeface; ///< null: never seen
    unsigned index = 0;
    float advance = 0; ///< to the next pen, as a share of the font size
    Point place{};     ///< from the pen, likewise
};

/// One of a text. Lengths are shares of the font size.
struct ShapedGlyph
{
    const Glyph* glyph; ///< lives as long as its font
    std::size_t character;
    float advance;
    Point place; ///< from the pen
};

struct PlacedGlyph
{
    const Glyph* glyph;
    int x, y; ///< the pen, in pixels, y upwards
};

class Font : public RefCounted
{
public:
    /// By the name of a packaged file, with or without its ending, or of a system font. The standard font for
    /// an empty or unknown name.
    static Ref<Font> named(const std::string& name);
    /// Fonts are looked up anew. Labels keep theirs.
    static void forgetAll();
    /// Chinese and Japanese draw many signs differently, and "…" stands on the line or in its middle: from
    /// now on as readers of this language know them.
    static void setLanguage(const std::string& code);

    explicit Font(std::shared_ptr<Typeface> typeface);
    ~Font() override;

    // Measures are shares of the font size, and asking for them draws nothing.
    /// Most characters have one glyph. The marks of Thai belong to the character that they stand on.
    /// Answers how high each line of the text is.
    float shape(const std::u32string& text, std::vector<ShapedGlyph>& glyphs);
    const Glyph& glyph(char32_t character);
    /// From the baseline to the upper edge of the line, so that capitals and digits stand in the line's
    /// middle.
    float ascent(float lineHeight) const;

    static GlyphPicture picture(const Glyph& glyph, float pixels);
    /// One picture for the whole text, without the characters themselves: they are drawn above it, and both
    /// fade as one.
    static GlyphPicture outline(const std::vector<PlacedGlyph>& text, float pixels, float width);

private:
    Glyph search(char32_t character) const;
    void shapeThai(std::u32string_view run, std::size_t begin, std::vector<ShapedGlyph>& glyphs);

    std::shared_ptr<Typeface> m_typeface;
    std::unordered_map<char32_t, Glyph> m_glyphs;
    std::unordered_map<unsigned, Glyph> m_thai; ///< by their index
};

} // namespace engine
