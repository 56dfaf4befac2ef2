/*
 * Works out which pixels of a texture land on which points of a node and hands them to the
 * renderer. Pictures and panels keep a Frame when a file or texture is shown, and later draw from
 * it through drawPart, which builds a world-space quad. A batch reaches that method as the group
 * in the DrawState, so its blend and program can replace a picture's own. Nodes measure in points
 * and frames in pixels, with View::pixelFactor() between them. Pixel rows count downwards but node
 * heights upwards, so the vertical axis flips where the two meet.
 */
#include "engine/Picture.h"

#include "engine/Faults.h"
#include "engine/Renderer.h"
#include "engine/View.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

/// Whoever only tries a file asks Textures or Files.
Ref<Texture> loadWanted(const std::string& file)
{
    // A missing file is reported here but still comes back as null, so the show and swap methods
    // test the result before they touch their frame.
    Ref<Texture> texture = Textures::load(file);
    if (!texture)
        Faults::report("No picture \"" + file + "\"");
    return texture;
}

// With a pixel factor of 2, a picture of 200 x 100 pixels takes 100 x 50 points.
Size inPoints(Size pixels)
{
    const auto factor = static_cast<float>(View::pixelFactor());
    return {pixels.width / factor, pixels.height / factor};
}

/// Where a part of a panel begins along one side, and how long it is there.
struct Slice
{
    float place, placeLength; ///< points in the node
    float pixel, pixelLength; ///< in the picture
};

/// The first border, the middle and the last border.
std::array<Slice, 3> slicesOf(float length, float pixels, float first, float last)
{
    // With length 100, 64 pixels, borders of 10 and a factor of 2, the middle is 80 points long
    // and has 24 pixels. It is stretched, so the rim is 0.5 and the slices read pixels 0 to 20,
    // 20.5 to 43.5 and 44 to 64.
    const auto factor = static_cast<float>(View::pixelFactor());
    // Borders that do not fit shrink by one common share: 10 and 30 points in a length of 10
    // become 2.5 and 7.5, and the middle gets nothing. Their pixels are not cut, so the whole
    // border is still seen, only smaller.
    const float shrunk = first + last > length ? length / (first + last) : 1;
    const float middle = length - (first + last) * shrunk;
    const float middlePixels = pixels - (first + last) * factor;
    // Stretched as far as its edge, the middle would show the colours of the borders as a wide rim.
    const float rim = middle * factor > middlePixels ? std::min(0.5f, middlePixels / 2) : 0;
    return {{{0, first * shrunk, 0, first * factor},
             {first * shrunk, middle, first * factor + rim, middlePixels - 2 * rim},
             {length - last * shrunk, last * shrunk, pixels - last * factor, last * factor}}};
}

} // namespace

// --- Drawable ----------------------------------------------------------------------------------------------

void Drawable::drawPart(Renderer& renderer, const DrawState& state, const Frame& frame, const Rect& pixels,
                        const Rect& place) const
{
    const Color color = this->color().faded(state.opacity);
    if (!frame || color.a == 0)
        return;
    // The quad goes out in world coordinates, and its texture coordinates are shares of the
    // texture's full width and height, not of the frame.
    const auto corner = [&, texture = frame.texture.get()](Point local, Point pixel) {
        const Point world = state.toWorld.apply(local);
        const Point inTexture = frame.inTexture(pixel);
        return Vertex{world.x, world.y, inTexture.x / static_cast<float>(texture->width()),
                      inTexture.y / static_cast<float>(texture->height()), color};
    };
    // The group wins only where it has something of its own to say: a blend other than normal, or
    // a program that is not null. Otherwise the node's own setting counts.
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
    const Ref<Texture> texture = loadWanted(file);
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
    // The argument has been moved from after this line, so the size must be read from m_frame.
    m_frame = std::move(frame);
    setSize(inPoints(m_frame.fullSize));
}

bool Picture::swapPicture(const std::string& file)
{
    const Ref<Texture> texture = loadWanted(file);
    if (texture)
        swapPicture(texture);
    return texture;
}

void Picture::swapPicture(Ref<Texture> texture)
{
    // Has to be settled before the frame is replaced. An empty frame counts as whole, and testing
    // it first keeps Frame::whole() from being asked about a null texture.
    const bool wasWhole = !m_frame || m_frame.rect == Frame::whole(m_frame.texture).rect;
    // A node without a size has no place to fill, so it takes the natural size of the new picture.
    // In the other two cases the size stays and shownPlace() scales the frame to it.
    if (size().isEmpty())
        showPicture(std::move(texture));
    else if (wasWhole)
        m_frame = Frame::whole(std::move(texture));
    else
        m_frame.texture = std::move(texture);
}

void Picture::clearPicture()
{
    // The size is kept, so a later swapPicture() fits its picture into the same place.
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
    // The scales are points per pixel of the untrimmed picture. In a node 100 wide, with a full
    // width of 200, 80 pixels left and a trim offset of 30, the part is 40 wide and begins at 30 +
    // 15 = 45. Mirrored, the offset changes sign and it begins at 15. The full size is a divisor,
    // so callers rule out an empty frame first.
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
    // A transform whose determinant is zero, such as one with a scale of 0, has no inverse to
    // bring the point back into the node.
    if (!m_frame || size().isEmpty() || toWorld.a * toWorld.d == toWorld.b * toWorld.c)
        return false;
    const Point local = toWorld.inverted().apply(world);
    const Rect place = shownPlace();
    if (!place.contains(local))
        return false;
    // Both shares run from 0 to 1 across the shown part, the vertical one from the top. Mirroring
    // reads the opposite share, so 0.25 looks at 0.75 of the picture, just as draw() shows it.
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
    // Mirroring starts at the far edge and gives the rectangle a negative length: 40 pixels become
    // a start of 40 and a width of -40, so the left corners read pixel 40 and the right ones pixel
    // 0. The place on the node stays as it is.
    Rect pixels{{}, m_frame.rect.size};
    if (m_mirroredX)
        pixels = {pixels.maxX(), pixels.minY(), -pixels.size.width, pixels.size.height};
    if (m_mirroredY)
        pixels = {pixels.minX(), pixels.maxY(), pixels.size.width, -pixels.size.height};
    drawPart(renderer, state, m_frame, pixels, shownPlace());
}

// --- PictureBatch ------------------------------------------------------------------------------------------

PictureBatch::PictureBatch(const std::string& file) : m_texture(loadWanted(file)) {}

// Looks at direct children only; other kinds of node stay where they are, along with whatever
// hangs below them.
void PictureBatch::takePictures(Node* from)
{
    for (const Ref<Node>& child : from->heldChildren())
        if (dynamic_cast<Picture*>(child.get()))
            child->moveInto(this);
}

void PictureBatch::visit(Renderer& renderer, const DrawState& parent)
{
    // Works on a copy, so the group holds for this subtree and not for what the caller visits
    // next. A batch inside another one replaces the outer group for its own pictures.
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
    const Ref<Texture> texture = loadWanted(file);
    if (!texture)
        return false;
    // Must be read before the frame is assigned. Only a first picture may set the size, and only
    // if nobody has set one, so a layout's size survives.
    const bool isFirst = !m_frame;
    m_frame = Frame::whole(texture);
    if (isFirst && size().isEmpty())
        setSize(inPoints(m_frame.fullSize));
    return true;
}

// The borders belong to the picture: if the file is missing, the old picture keeps the old
// borders.
void Panel::showPicture(const std::string& file, Borders borders)
{
    if (showPicture(file))
        m_borders = borders;
}

void Panel::draw(Renderer& renderer, const DrawState& state)
{
    if (!m_frame || size().isEmpty())
        return;
    const Size pixels = m_frame.rect.size;
    // Rows come from the top, as pixels do, so the place is turned over for the node: in a height
    // of 100, a top border of 10 lies at 100 - 0 - 10 = 90. Slices without an area, such as the
    // middle of a panel narrower than its borders, are left out.
    const auto rows = slicesOf(size().height, pixels.height, m_borders.top, m_borders.bottom);
    const auto columns = slicesOf(size().width, pixels.width, m_borders.left, m_borders.right);
    for (const Slice& y : rows) {
        for (const Slice& x : columns) {
            const Rect place{x.place, size().height - y.place - y.placeLength, x.placeLength, y.placeLength};
            if (!place.size.isEmpty())
                drawPart(renderer, state, m_frame, {x.pixel, y.pixel, x.pixelLength, y.pixelLength}, place);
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
    renderer.box(nullptr, {{}, size()}, state.toWorld, color().faded(state.opacity));
}

} // namespace engine
