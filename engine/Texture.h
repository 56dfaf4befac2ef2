// Pictures in memory, and the cache that shares them. Sizes here are pixels unless a name says points.
#pragma once

#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TexturePage;

/// Decoded pixels, four bytes each, upper row first, straight alpha. Safe to use on any thread.
struct Image
{
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
    bool grey = false; ///< the file had one value a pixel; a JPEG made from it has, too

    Image() = default;
    Image(int width, int height, Color color = {0, 0, 0, 0});

    bool isEmpty() const { return pixels.empty(); }
    Color at(int x, int y) const;
    void set(int x, int y, Color color);

    /// Any usual format; empty when it is none.
    static Image decode(std::string_view bytes);
    bool savePng(const std::string& path) const;
    /// Quality 1 to 100. What is transparent turns black.
    bool saveJpeg(const std::string& path, int quality) const;
};

/// What the renderer draws from. It needs no graphics until then: its pixels wait here for the first drawing.
/// Small textures share a page, so that their quads go out in one draw call; make as many as you like.
class Texture : public RefCounted
{
public:
    explicit Texture(Image image, std::string name = {});
    ~Texture() override;

    int width() const { return m_width; }
    int height() const { return m_height; }
    /// At the present pixel factor.
    Size sizeInPoints() const;
    /// The file that it came from, if any.
    const std::string& name() const { return m_name; }

    /// Whether the pixel (from the upper left) is not wholly transparent.
    bool isOpaqueAt(int x, int y) const;
    /// Nothing can be seen outside of it. In shares of the texture from its upper left.
    const Rect& opaqueArea() const { return m_opaqueArea; }
    /// Replaces the picture; every node that shows the texture follows.
    void setImage(Image image);
    /// Samples the nearest pixel instead of blending four.
    void setNearest(bool nearest) { m_nearest = nearest; }
    bool isNearest() const { return m_nearest; }

private:
    friend class Canvas;
    friend class TexturePages;

    /// Where the graphics card has it.
    struct Spot
    {
        TexturePage* page = nullptr;             ///< null before the first drawing
        Rect share;                              ///< of the page
        int cellX = 0, cellY = 0, cellWidth = 0; ///< on a shared page, border included
    };
    void noteShape(const Image& image) const;
    void forgetShape();

    std::string m_name;
    int m_width = 0;
    int m_height = 0;
    bool m_nearest = false;
    mutable std::vector<std::uint64_t> m_opaque; // one bit a pixel
    mutable Rect m_opaqueArea;
    mutable bool m_shapeUnknown = false; // it was drawn on
    Image m_waiting;                     // for the first drawing
    Spot m_spot;
    Spot m_halfSpot; // a copy of half the size, for drawing it small
};

class Textures
{
public:
    /// By name through the search paths, or by absolute path. Null for an empty or unknown name: that is
    /// normal. A file given by its absolute path is read anew when it has changed.
    static Ref<Texture> load(const std::string& name);
    /// Decodes in the background; the completion runs on the main thread and may get null. Many at once are
    /// spread over frames.
    static void loadLater(const std::string& name, std::function<void(Ref<Texture>)> done);
    static Ref<Texture> fromBytes(std::string_view bytes);

    /// At the end of this frame, frees what nothing holds any more, but for those used last. Quick: it runs
    /// at nearly every opening of a screen.
    static void dropUnused();
    /// Forgets everything, so that each name is read anew.
    static void dropAll();

    /// The frame loop does this.
    static void endFrame();
};

/// A cut-out of a texture: a whole file, or one named picture of a sheet.
struct Frame
{
    Ref<Texture> texture;
    Rect rect;            ///< pixels in the texture, from the upper left, as if not rotated
    bool rotated = false; ///< stored turned clockwise by 90 degrees
    Size fullSize;        ///< pixels before the transparent border was trimmed
    Point trimOffset;     ///< from the centre of the full picture to the centre of the trimmed one, y upwards

    explicit operator bool() const { return texture; }
    /// From a place in the shown picture to one in the texture, both in pixels from the upper left.
    Point inTexture(Point shown) const
    {
        return rect.origin + (rotated ? Point{rect.size.height - shown.y, shown.x} : shown);
    }
    static Frame whole(Ref<Texture> texture);
};

/// Named pictures of sheets. A sheet is a JSON file beside its picture; its texture is loaded when one is
/// asked for.
///
///     { "picture": "trees.png",
///       "frames": { "oak": { "rect": [left, top, width, height], "rotated": true,
///                            "full": [width, height], "at": [left, top] } } }
///
/// "full" and "at" tell what the picture measured before its border was trimmed, and where the rest lay in
/// it.
class Frames
{
public:
    static bool addSheet(const std::string& file);
    /// None for an unknown name.
    static Frame find(const std::string& name);
    static void clear();
};

} // namespace engine
