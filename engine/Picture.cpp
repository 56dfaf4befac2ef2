#include "engine/Picture.h"

#include "engine/Renderer.h"
#include "engine/View.h"

#include <cmath>

namespace engine {
namespace {

Size inPoints(Size pixels)
{
    const auto factor = static_cast<float>(View::pixelFactor());
    return {pixels.width / factor, pixels.height / factor};
}

Color shownColor(Color color, const DrawState& state)
{
    color.a = static_cast<std::uint8_t>(std::lround(static_cast<float>(color.a) * state.opacity));
    return color;
}

/// The cuts of a panel along one side: its ends and both inner edges of its borders.
struct Cuts
{
    float at[4];

    Cuts(float length, float first, float last)
    {
        const float borders = first + last;
        const float share = borders > length ? length / borders : 1;
        at[0] = 0;
        at[1] = first * share;
        at[2] = length - last * share;
        at[3] = length;
    }
};

} // namespace

// --- Drawable ----------------------------------------------------------------------------------------------

void Drawable::drawPart(Renderer& renderer, const DrawState& state, const Frame& frame, const Rect& pixels,
                        const Rect& place) const
{
    const Color color = shownColor(this->color(), state);
    if (!frame || color.a == 0)
        return;
    const auto corner = [&, texture = frame.texture.get()](Point local, Point pixel) {
        const Point world = state.toWorld.apply(local);
        const Point inTexture = frame.inTexture(pixel);
        return Vertex{world.x, world.y, inTexture.x / static_cast<float>(texture->width()),
                      inTexture.y / static_cast<float>(texture->height()), color};
    };
    const bool isGrouped = state.group != nullptr;
    renderer.quad(frame.texture,
                  {corner({place.minX(), place.maxY()}, {pixels.minX(), pixels.minY()}),
                   corner({place.maxX(), place.maxY()}, {pixels.maxX(), pixels.minY()}),
                   corner({place.maxX(), place.minY()}, {pixels.maxX(), pixels.maxY()}),
                   corner({place.minX(), place.minY()}, {pixels.minX(), pixels.maxY()})},
                  isGrouped && state.group->blend() != Blend::normal() ? state.group->blend() : m_blend,
                  isGrouped && state.group->program() ? state.group->program() : program());
}

// --- Picture -----------------------------------------------------------------------------------------------

Picture::Picture()
{
    setAnchor({0.5f, 0.5f});
}

Picture::Picture(const std::string& file) : Picture()
{
    showPicture(file);
}

Picture::Picture(Ref<Texture> texture) : Picture()
{
    showPicture(std::move(texture));
}

Picture::Picture(Frame frame) : Picture()
{
    showFrame(std::move(frame));
}

bool Picture::showPicture(const std::string& file)
{
    const Ref<Texture> texture = Textures::load(file);
    if (texture)
        showPicture(texture);
    return texture;
}

void Picture::showPicture(Ref<Texture> texture)
{
    showFrame(Frame::whole(std::move(texture)));
}

void Picture::showFrame(Frame frame)
{
    m_frame = std::move(frame);
    setSize(inPoints(m_frame.fullSize));
}

bool Picture::swapPicture(const std::string& file)
{
    const Ref<Texture> texture = Textures::load(file);
    if (texture)
        swapPicture(texture);
    return texture;
}

void Picture::swapPicture(Ref<Texture> texture)
{
    const bool wasWhole = !m_frame || m_frame.rect == Frame::whole(m_frame.texture).rect;
    if (size().isEmpty())
        showPicture(std::move(texture));
    else if (wasWhole)
        m_frame = Frame::whole(std::move(texture));
    else
        m_frame.texture = std::move(texture);
}

void Picture::clearPicture()
{
    m_frame = {};
}

void Picture::setTextureRect(const Rect& pixels)
{
    showFrame({m_frame.texture, pixels, false, pixels.size, {}});
}

void Picture::setMirrored(bool x, bool y)
{
    m_mirroredX = x;
    m_mirroredY = y;
}

Rect Picture::shownPlace() const
{
    const Size full = m_frame.fullSize;
    const float scaleX = size().width / full.width;
    const float scaleY = size().height / full.height;
    const Size shown{m_frame.rect.size.width * scaleX, m_frame.rect.size.height * scaleY};
    const Point offset{m_frame.trimOffset.x * (m_mirroredX ? -scaleX : scaleX),
                       m_frame.trimOffset.y * (m_mirroredY ? -scaleY : scaleY)};
    return {(size().width - shown.width) / 2 + offset.x, (size().height - shown.height) / 2 + offset.y,
            shown.width, shown.height};
}

bool Picture::hitsPixel(Point world) const
{
    const Transform toWorld = toWorldTransform();
    if (!m_frame || size().isEmpty() || toWorld.a * toWorld.d == toWorld.b * toWorld.c)
        return false;
    const Point local = toWorld.inverted().apply(world);
    const Rect place = shownPlace();
    if (!place.contains(local))
        return false;
    const float shareX = (local.x - place.minX()) / place.size.width;
    const float shareY = (place.maxY() - local.y) / place.size.height;
    const Point pixel = m_frame.inTexture({(m_mirroredX ? 1 - shareX : shareX) * m_frame.rect.size.width,
                                           (m_mirroredY ? 1 - shareY : shareY) * m_frame.rect.size.height});
    return m_frame.texture->isOpaqueAt(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
}

void Picture::draw(Renderer& renderer, const DrawState& state)
{
    if (!m_frame)
        return;
    Rect pixels{{}, m_frame.rect.size};
    if (m_mirroredX)
        pixels = {pixels.maxX(), pixels.minY(), -pixels.size.width, pixels.size.height};
    if (m_mirroredY)
        pixels = {pixels.minX(), pixels.maxY(), pixels.size.width, -pixels.size.height};
    drawPart(renderer, state, m_frame, pixels, shownPlace());
}

// --- PictureBatch ------------------------------------------------------------------------------------------

PictureBatch::PictureBatch(const std::string& file) : m_texture(Textures::load(file)) {}

void PictureBatch::takePictures(Node* from)
{
    for (const Ref<Node>& child : from->heldChildren())
        if (dynamic_cast<Picture*>(child.get()))
            child->moveInto(this);
}

void PictureBatch::visit(Renderer& renderer, const DrawState& parent)
{
    DrawState grouped = parent;
    grouped.group = this;
    Node::visit(renderer, grouped);
}

// --- Panel -------------------------------------------------------------------------------------------------

Panel::Panel()
{
    setAnchor({0.5f, 0.5f});
}

Panel::Panel(const std::string& file, Borders borders) : Panel()
{
    showPicture(file, borders);
}

bool Panel::showPicture(const std::string& file)
{
    const Ref<Texture> texture = Textures::load(file);
    if (!texture)
        return false;
    const bool isFirst = !m_frame;
    m_frame = Frame::whole(texture);
    if (isFirst && size().isEmpty())
        setSize(inPoints(m_frame.fullSize));
    return true;
}

void Panel::showPicture(const std::string& file, Borders borders)
{
    if (showPicture(file))
        m_borders = borders;
}

void Panel::draw(Renderer& renderer, const DrawState& state)
{
    if (!m_frame || size().isEmpty())
        return;
    const auto factor = static_cast<float>(View::pixelFactor());
    const Size picture = m_frame.rect.size;
    const Cuts x(size().width, m_borders.left, m_borders.right);
    const Cuts y(size().height, m_borders.top, m_borders.bottom);
    const Cuts pixelX(picture.width, m_borders.left * factor, m_borders.right * factor);
    const Cuts pixelY(picture.height, m_borders.top * factor, m_borders.bottom * factor);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect place{x.at[column], size().height - y.at[row + 1], x.at[column + 1] - x.at[column],
                             y.at[row + 1] - y.at[row]};
            const Rect pixels{pixelX.at[column], pixelY.at[row], pixelX.at[column + 1] - pixelX.at[column],
                              pixelY.at[row + 1] - pixelY.at[row]};
            if (!place.size.isEmpty())
                drawPart(renderer, state, m_frame, pixels, place);
        }
    }
}

// --- ColorLayer --------------------------------------------------------------------------------------------

ColorLayer::ColorLayer(Color color, Size size)
{
    setColor(color);
    setSize(size.isEmpty() ? View::designSize() : size);
}

void ColorLayer::draw(Renderer& renderer, const DrawState& state)
{
    renderer.box(nullptr, {{}, size()}, state.toWorld, shownColor(color(), state));
}

} // namespace engine
