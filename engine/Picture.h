// Nodes that show pictures: a picture, a panel that stretches by its borders, and a plain coloured area.
#pragma once

#include "engine/Layer.h"
#include "engine/Shader.h"
#include "engine/Texture.h"

namespace engine {

/// What pictures and panels have in common.
class Drawable : public Node
{
public:
    Blend blend() const { return m_blend; }
    void setBlend(Blend blend) { m_blend = blend; }
    /// Null: the standard one.
    ShaderProgram* program() const { return m_program; }
    void setProgram(ShaderProgram* program) { m_program = program; }

protected:
    /// Some pixels of the shown picture, from its upper left, in a rectangle of the node.
    void drawPart(Renderer& renderer, const DrawState& state, const Frame& frame, const Rect& pixels,
                  const Rect& place) const;

private:
    Blend m_blend;
    Ref<ShaderProgram> m_program;
};

class Picture : public Drawable
{
public:
    Picture();
    explicit Picture(const std::string& file);
    explicit Picture(Ref<Texture> texture);
    explicit Picture(Frame frame);

    /// Shows the whole picture at its natural size. An unknown file leaves the old one and answers false.
    bool showPicture(const std::string& file);
    void showPicture(Ref<Texture> texture);
    void showFrame(Frame frame);
    /// Another picture in the same place: size and cut-out stay. A cut-out that covered the whole old picture
    /// covers the whole new one, so icons of any size fill the place that the layout gave them.
    bool swapPicture(const std::string& file);
    void swapPicture(Ref<Texture> texture);
    void clearPicture();

    Texture* texture() const { return m_frame.texture; }
    const Frame& frame() const { return m_frame; }
    /// Shows only these pixels of the texture, at their natural size.
    void setTextureRect(const Rect& pixels);
    void setMirrored(bool x, bool y);
    bool isMirroredX() const { return m_mirroredX; }

    /// Whether the picture has a pixel there that is not wholly transparent.
    bool hitsPixel(Point world) const;

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    /// Where the picture without its trimmed border stands in the node.
    Rect shownPlace() const;

    Frame m_frame;
    bool m_mirroredX = false;
    bool m_mirroredY = false;
};

/// A group of pictures, as objects on the map are built. A program or blend of its own counts for all of
/// them.
class PictureBatch : public Drawable
{
public:
    explicit PictureBatch(const std::string& file = {});
    Texture* texture() const { return m_texture; }
    /// Moves the pictures among a node's children in here, with their place, actions and sequences.
    void takePictures(Node* from);

protected:
    void visit(Renderer& renderer, const DrawState& parent) override;

private:
    Ref<Texture> m_texture;
};

/// The borders keep their size while the middle stretches. Narrower than its borders, it shrinks them.
/// It starts at the size of its picture; another picture changes nothing but the look.
class Panel : public Drawable
{
public:
    struct Borders
    {
        float left = 0, right = 0, top = 0, bottom = 0; ///< points
    };

    Panel();
    Panel(const std::string& file, Borders borders);

    bool showPicture(const std::string& file);
    void showPicture(const std::string& file, Borders borders);
    void setBorders(Borders borders) { m_borders = borders; }
    void setWidth(float width) { setSize({width, size().height}); }
    Texture* texture() const { return m_frame.texture; }
    const Frame& frame() const { return m_frame; }

protected:
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    Frame m_frame;
    Borders m_borders;
};

class ColorLayer : public Layer
{
public:
    /// Without a size it covers the design area.
    explicit ColorLayer(Color color = {0, 0, 0, 255}, Size size = {});

protected:
    void draw(Renderer& renderer, const DrawState& state) override;
};

} // namespace engine
