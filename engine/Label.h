// A text on the screen. Its size is right as soon as the text is set, in a scene or not.
#pragma once

#include "engine/Node.h"

#include <string>
#include <vector>

namespace engine {

enum class AlignX
{
    Left,
    Center,
    Right
};

enum class AlignY
{
    Top,
    Middle,
    Bottom
};

class Label : public Node
{
public:
    Label();
    explicit Label(const std::string& text, const std::string& font = {}, float fontSize = 14);
    ~Label() override;

    const std::string& text() const { return m_text; }
    /// UTF-8, with line breaks. Ends the colours of single characters.
    virtual void setString(const std::string& text);

    /// A packaged font file or the name of a system font; empty: the standard font.
    void setFont(const std::string& font);
    const std::string& font() const { return m_font; }
    void setFontSize(float points);
    float fontSize() const { return m_fontSize; }
    void setTextColor(Color color);
    Color textColor() const { return m_textColor; }

    /// 0 leaves a side free. A fixed width wraps the text.
    void setDimensions(Size size);
    Size dimensions() const { return m_dimensions; }
    void setAlignment(AlignX x, AlignY y);

    struct Outline
    {
        float width = 0; ///< 0: none
        Color color{0, 0, 0, 255};
    };
    void setOutline(Color color, float width = 1);
    const Outline& outline() const { return m_outline; }
    void removeEffects();

    /// Characters count from 0, line breaks included.
    int characterCount() const;
    void setCharacterColor(int index, Color color);

protected:
    void draw(Renderer& renderer, const DrawState& state) override;
    /// Works the layout out anew, also inside the draw pass.
    void layOut();

private:
    struct Glyph
    {
        int character; // index into the text
        char32_t code;
        Point position; // left end of the baseline, from the lower left of the label
    };

    std::string m_text;
    std::u32string m_characters;
    std::string m_font;
    float m_fontSize = 14;
    Color m_textColor{0, 0, 0, 255};
    Size m_dimensions;
    AlignX m_alignX = AlignX::Center;
    AlignY m_alignY = AlignY::Middle;
    Outline m_outline;
    std::vector<Color> m_characterColors;
    std::vector<Glyph> m_glyphs;
};

} // namespace engine
