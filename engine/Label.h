// A text on the screen. Its size is right as soon as the text is set, in a scene or not.
#pragma once

#include "engine/Node.h"
#include "engine/Texture.h"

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

class Font;
struct ShapedGlyph;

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
    const std::string& font() const { return m_fontName; }
    void setFontSize(float points);
    float fontSize() const { return m_fontSize; }
    /// Of all characters.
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

    /// What the text covers, in the label's own space; and what another one would cover in its place. It may
    /// stand over the label's size.
    Rect textArea() const;
    Rect textArea(const std::string& other) const;

    /// Characters count from 0, line breaks included.
    int characterCount() const;
    void setCharacterColor(int index, Color color);

protected:
    void draw(Renderer& renderer, const DrawState& state) override;
    /// Only the beginning is seen, where it will stand in the whole text, until the layout changes.
    void setBeginning(const std::string& beginning, const std::string& whole);
    /// Works the layout out anew, also inside the draw pass.
    void layOut();

private:
    /// A glyph or its outline, ready for the renderer.
    struct Quad
    {
        Ref<Texture> texture;
        Rect pixels; // from the lower left of the label
        Color color;
        bool isTinted; // by the colour of the node
    };
    void makeQuads(Point density);

    std::string m_text;
    std::u32string m_characters;
    std::string m_fontName;
    Ref<Font> m_font;
    float m_fontSize;
    Color m_textColor;
    Size m_dimensions;
    AlignX m_alignX = AlignX::Center;
    AlignY m_alignY = AlignY::Middle;
    Outline m_outline;
    std::vector<Color> m_characterColors; // empty while all have the text colour

    std::vector<ShapedGlyph> m_glyphs; // that are seen, placed from the lower left of the label
    Rect m_area;                       // of the text
    std::vector<Quad> m_quads;         // empty: to be made when drawing
    Point m_density;                   // of the quads, in pixels a point
    float m_quadScale = 1;
    float m_lastScale = 1;
};

} // namespace engine
