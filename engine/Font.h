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

struct PlacedCharacter
{
    char32_t character;
    int x, y; ///< the pen, in pixels, y upwards
};

class Typeface;

class Font : public RefCounted
{
public:
    /// By the name of a packaged file, with or without its ending, or of a system font. The standard font for
    /// an empty or unknown name.
    static Ref<Font> named(const std::string& name);
    /// Fonts are looked up anew. Labels keep theirs.
    static void forgetAll();
    /// Chinese and Japanese draw many signs differently: from now on as readers of this language know them.
    static void setLanguage(const std::string& code);

    explicit Font(std::shared_ptr<Typeface> typeface);
    ~Font() override;

    // Measures are shares of the font size, and asking for them draws nothing.
    float lineHeight() const;
    /// From the baseline to the upper edge of the line, so that capitals and digits stand in the line's
    /// middle.
    float ascent() const;
    float advance(char32_t character) { return find(character).advance; }

    GlyphPicture picture(char32_t character, float pixels);
    /// One picture for the whole text, without the characters themselves: they are drawn above it, and both
    /// fade as one.
    GlyphPicture outline(const std::vector<PlacedCharacter>& text, float pixels, float width);

private:
    struct Glyph
    {
        std::shared_ptr<Typeface> typeface; // null: the character is never seen
        unsigned index = 0;
        float advance = 0;
    };
    const Glyph& find(char32_t character);
    Glyph search(char32_t character) const;

    std::shared_ptr<Typeface> m_typeface;
    std::unordered_map<char32_t, Glyph> m_glyphs;
};

} // namespace engine
