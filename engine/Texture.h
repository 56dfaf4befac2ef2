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

/// Decoded pixels, four bytes each, upper row first, straight alpha. Safe to use on any thread.
struct Image
{
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;

    bool isEmpty() const { return pixels.empty(); }
    /// Any usual format; empty when it is none.
    static Image decode(std::string_view bytes);
    bool savePng(const std::string& path) const;
    /// Quality 1 to 100.
    bool saveJpeg(const std::string& path, int quality) const;
};

/// What the renderer draws from. Small textures share a page, so that their quads go out in one draw call.
class Texture : public RefCounted
{
public:
    explicit Texture(Image image, std::string name = {});
    ~Texture() override;

    int width() const { return m_width; }
    int height() const { return m_height; }
    /// At the present pixel factor.
    Size sizeInPoints() const;
    const std::string& name() const { return m_name; }

    /// Whether the pixel (from the upper left) is not wholly transparent. Needs no graphics.
    bool isOpaqueAt(int x, int y) const;
    /// Replaces the picture; every node that shows the texture follows.
    void setImage(Image image);
    /// Samples the nearest pixel instead of blending four.
    void setNearest(bool nearest) { m_nearest = nearest; }
    bool isNearest() const { return m_nearest; }

protected:
    friend class Renderer;
    friend class Canvas;
    friend class TexturePages;

    std::string m_name;
    int m_width = 0;
    int m_height = 0;
    bool m_nearest = false;
    bool m_premultiplied = false;          // off-screen pictures are
    Image m_waiting;                       // pixels not uploaded yet: without a surface, they stay here
    std::vector<std::uint8_t> m_opaque;    // one bit a pixel
    std::uint32_t m_page = 0;              // GL texture; 0 before the upload
    int m_pageX = 0, m_pageY = 0;          // where in the page it lies
    int m_pageWidth = 0, m_pageHeight = 0; // size of the whole page
};

class Textures
{
public:
    /// By name through the search paths, or by absolute path. Null for an empty or unknown name: that is normal.
    static Ref<Texture> load(const std::string& name);
    /// Decodes in the background; the completion runs on the main thread and may get null.
    static void loadLater(const std::string& name, std::function<void(Ref<Texture>)> done);
    static Ref<Texture> fromBytes(std::string_view bytes);

    /// Frees what no node holds. Quick: it runs at nearly every opening of a screen.
    static void dropUnused();
    /// Forgets everything, so that each name is read anew.
    static void dropAll();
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
    static Frame whole(Ref<Texture> texture);
};

/// Named pictures of sheets. A sheet is a JSON file beside its picture.
class Frames
{
public:
    static bool addSheet(const std::string& file);
    static Frame find(const std::string& name);
    static void dropUnused();
    static void clear();
};

} // namespace engine
