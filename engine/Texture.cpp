/*
 * Loads pictures, keeps them in a cache by path, and hands their pixels over for upload. A
 * packaged picture first becomes a Texture that knows only its size; takePixels() or isOpaqueAt()
 * fetches its pixels later through pixelsLeftInFile(), which prefers what a background thread has
 * already decoded. Other pictures are decoded at once and wait in m_waiting. The cache holds a
 * reference to each texture, so a holder count of 1 means that nobody else uses it.
 * Textures::endFrame() must run each frame, as it renews the allowance for arriving pictures and
 * carries out a requested clean-up. Frames adds named cut-outs, which find their picture through
 * the same cache.
 */
#include "engine/Texture.h"

#include "engine/Background.h"
#include "engine/Faults.h"
#include "engine/Files.h"
#include "engine/Framebuffer.h"
#include "engine/Json.h"
#include "engine/MainThread.h"
#include "engine/Renderer.h"
#include "engine/Surface.h"
#include "engine/TexturePages.h"
#include "engine/View.h"
#include "engine/Warnings.h"

#include <stb_image.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <mutex>
#include <unordered_map>

namespace engine {
namespace {

/// Of pictures that nobody holds. Decoding one again costs more than keeping it.
constexpr std::size_t kSpareBytes = 48 << 20;
// Both limits are checked against what is already done, so a single picture larger than the limit
// still gets through, alone or as the last of its frame.
constexpr int kPixelsAheadPerFrame = 500'000;
constexpr int kPixelsArrivingPerFrame = 150'000;

struct FileState
{
    std::uintmax_t size;
    std::filesystem::file_time_type written;

    bool operator==(const FileState&) const = default;
};

/// Read on another thread, or by the first drawing when that comes before.
struct PixelsAhead
{
    std::once_flag once;
    Image image;

    Image& read(const std::string& path)
    {
        // Whichever thread comes first decodes; the other waits here until the image is complete.
        // Later calls return at once.
        std::call_once(once, [&] { image = Image::decode(Files::read(path)); });
        return image;
    }
};

struct CachedFile
{
    Ref<Texture> texture; // null for a broken file, so that it is read only once
    FileState state;
    std::uint64_t lastUse;                         // larger is later
    std::shared_ptr<PixelsAhead> pixels = nullptr; // until they are drawn
};

bool g_dropsUnused = false;
std::uint64_t g_uses = 0;
int g_pixelsArrived = 0; // in this frame

std::unordered_map<std::string, CachedFile>& cache()
{
    static auto* files = new std::unordered_map<std::string, CachedFile>; // GL may be gone before statics are
    return *files;
}

FileState stateOf(const std::string& path)
{
    // With an error code, a missing file gives fixed values instead of an exception.
    std::error_code fault;
    return {std::filesystem::file_size(path, fault), std::filesystem::last_write_time(path, fault)};
}

/// Packaged files never change; one named by its absolute path may have been downloaded anew.
const CachedFile* upToDate(const std::string& path, const std::string& name)
{
    const auto found = cache().find(path);
    // Null means that the file must be read. A known broken file gives an entry whose texture is
    // null, so callers must test the entry, not the texture.
    if (found == cache().end() || (name.starts_with('/') && found->second.state != stateOf(path)))
        return nullptr;
    found->second.lastUse = ++g_uses;
    return &found->second;
}

/// A packaged picture gets only its size, and its pixels stay in the file until they are asked for. Files
/// from elsewhere may change, or be damaged.
Image asMuchAsNeeded(const std::string& path)
{
    Image head;
    // Reads only the header. An image with a width but no pixels is the sign, here and in
    // setImage(), that the pixels are still in the file.
    if (path.starts_with(Files::packagePath()) && stbi_info(path.c_str(), &head.width, &head.height, nullptr))
        return head;
    return Image::decode(Files::read(path));
}

/// A screen asks for dozens of pictures before it draws the first.
void readAhead(const std::string& path)
{
    // The task shares ownership, so the cache entry may go away while it still decodes. Its
    // finishing callback is empty because pixelsLeftInFile() collects the result from the cache.
    const auto pixels = cache()[path].pixels = std::make_shared<PixelsAhead>();
    Background::run([pixels, path] { pixels->read(path); }, [] {});
}

Ref<Texture> keep(const std::string& path, FileState state, Image image)
{
    Ref<Texture> texture;
    if (image.width == 0)
        warn("Not a picture: " + path);
    else
        texture = make<Texture>(std::move(image), path);
    // Replaces the whole entry, including pixels read ahead. Those who hold the former texture
    // keep it.
    cache()[path] = {texture, state, ++g_uses};
    return texture;
}

/// Pictures that were decoded together arrive over several frames, for their first drawing takes time too.
void letArrive(int pixels, const std::function<void()>& arrive)
{
    // With 100,000 pixels each, the first picture passes at 0 and the second at 100,000; the third
    // finds 200,000 and is posted again, until endFrame() has reset the count.
    if (g_pixelsArrived >= kPixelsArrivingPerFrame)
        return MainThread::post([=] { letArrive(pixels, arrive); });
    g_pixelsArrived += pixels;
    arrive();
}

void dropBeyondBudget()
{
    std::vector<CachedFile*> spare;
    for (auto& [path, file] : cache()) {
        // Only the cache holds this one. Pictures in use get a fresh lastUse instead, so that they
        // count as recent once they are let go.
        if (file.texture && file.texture->holders() == 1)
            spare.push_back(&file);
        else
            file.lastUse = ++g_uses;
    }
    // Newest first, so the budget goes to the latest used. A 2048 × 2048 picture takes 16 MB:
    // three fill the 48 MB exactly and stay, the fourth and all older ones go.
    std::ranges::sort(spare, std::greater(), &CachedFile::lastUse);
    std::size_t bytes = 0;
    for (CachedFile* file : spare) {
        bytes += std::size_t{4} * file->texture->width() * file->texture->height();
        if (bytes > kSpareBytes)
            file->texture = nullptr;
    }
    // Erasing waits until here because spare points into the map. Entries of broken files go as
    // well, so their next load tries the file again.
    std::erase_if(cache(), [](const auto& entry) { return !entry.second.texture; });
}

struct SheetFrame
{
    std::string picture;
    Frame frame; // its texture stays in the cache, which may drop it
};

std::unordered_map<std::string, SheetFrame>& sheetFrames()
{
    static std::unordered_map<std::string, SheetFrame> frames;
    return frames;
}

Image pixelsLeftInFile(const Texture& texture)
{
    const auto cached = cache().find(texture.name());
    // Taken out of the entry, so the decoded copy is freed after this use. If the background task
    // has not begun, read() decodes here and the task finds nothing left to do.
    const auto ahead = cached == cache().end() ? nullptr : std::exchange(cached->second.pixels, nullptr);
    Image image = ahead ? std::move(ahead->read(texture.name())) : Image::decode(Files::read(texture.name()));
    if (image.width == texture.width() && image.height == texture.height())
        return image;
    Faults::report("Not a picture: " + texture.name());
    // A blank picture of the promised size, so that the sizes and the shape already handed out
    // still hold.
    return Image(texture.width(), texture.height());
}

} // namespace

Texture::Texture(Image image, std::string name) : m_name(std::move(name))
{
    setImage(std::move(image));
}

Texture::~Texture()
{
    TexturePages::release(*this);
}

Size Texture::sizeInPoints() const
{
    const auto factor = static_cast<float>(View::pixelFactor());
    return {static_cast<float>(m_width) / factor, static_cast<float>(m_height) / factor};
}

bool Texture::isOpaqueAt(int x, int y) const
{
    if (x < 0 || y < 0 || x >= m_width || y >= m_height)
        return false;
    // Pixels fetched only for the shape are not kept; the drawing fetches them again.
    if (m_shapeUnknown)
        noteShape(m_spot.page ? Framebuffer(*m_spot.page).read() : pixelsLeftInFile(*this));
    const auto pixel = static_cast<std::size_t>(y) * m_width + x;
    // One bit for each pixel, row by row. In a picture 100 wide, (5, 2) is pixel 205: word 3, bit
    // 13.
    return m_opaque[pixel / 64] >> pixel % 64 & 1;
}

void Texture::setImage(Image image)
{
    m_width = image.width;
    m_height = image.height;
    if (image.isEmpty() && m_width > 0) // its pixels were left in the file
        forgetShape();
    else
        noteShape(image);
    if (m_spot.page) {
        Renderer::instance().flush(); // quads that wait still show the old picture
        // Where the new picture cannot take the old place, that place is released and the pixels
        // wait for a new upload.
        if (TexturePages::refill(*this, image))
            return;
        TexturePages::release(*this);
    }
    m_waiting = std::move(image);
}

void Texture::noteShape(const Image& image) const
{
    m_shapeUnknown = false;
    // The extra word covers a count that 64 does not divide: 100 pixels need two words.
    m_opaque.assign(image.pixels.size() / 4 / 64 + 1, 0);
    // These start inside out, so the first visible pixel sets all four. right and bottom lie one
    // past the last such pixel, and right == 0 means that there was none.
    int left = m_width, right = 0, top = m_height, bottom = 0;
    const std::uint8_t* alpha = image.pixels.data() + 3;
    std::size_t pixel = 0;
    for (int y = 0; y < m_height; ++y) {
        for (int x = 0; x < m_width; ++x, ++pixel, alpha += 4) {
            if (*alpha == 0)
                continue;
            m_opaque[pixel / 64] |= std::uint64_t{1} << pixel % 64;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    if (right == 0) {
        m_opaqueArea = {};
        return;
    }
    // The rim shows when neighbouring pixels are blended.
    const auto share = [](int pixel, int count) {
        // Edges as shares of the picture, one pixel wider on each side and clamped to it. With a
        // width of 100 and columns 10 to 19 visible, left is 0.09 and right 0.21. A count of zero
        // does not get here, as an empty picture has returned above.
        return static_cast<float>(std::clamp(pixel, 0, count)) / static_cast<float>(count);
    };
    m_opaqueArea.origin = {share(left - 1, m_width), share(top - 1, m_height)};
    m_opaqueArea.size = {share(right + 1, m_width) - m_opaqueArea.minX(),
                         share(bottom + 1, m_height) - m_opaqueArea.minY()};
}

void Texture::forgetShape()
{
    m_shapeUnknown = true;
    // Until the pixels are known, the whole picture counts as the opaque area.
    m_opaqueArea = {0, 0, 1, 1};
}

// --- The cache ---------------------------------------------------------------------------------------------

Ref<Texture> Textures::load(const std::string& name)
{
    const std::string path = Files::find(name);
    if (path.empty())
        return nullptr;
    if (const CachedFile* known = upToDate(path, name))
        return known->texture;
    // Taken before the reading: if the file changes in between, the noted state is the older one
    // and the next load by absolute path reads it again.
    const FileState state = stateOf(path);
    Image image = asMuchAsNeeded(path);
    const bool isInFile = image.isEmpty() && image.width > 0;
    const Ref<Texture> texture = keep(path, state, std::move(image));
    // Must follow keep(), which would overwrite the entry that readAhead() adds its pixels to.
    if (isInFile && Surface::attached()) // else most pixels are never asked for
        readAhead(path);
    return texture;
}

void Textures::loadLater(const std::string& name, std::function<void(Ref<Texture>)> done)
{
    const std::string path = Files::find(name);
    const CachedFile* known = path.empty() ? nullptr : upToDate(path, name);
    if (path.empty() || known) {
        // Known and missing pictures are answered through the main thread's queue too, with null
        // for a missing one.
        MainThread::post(
            [texture = known ? known->texture : nullptr, done = std::move(done)] { done(texture); });
        return;
    }
    const auto image = std::make_shared<Image>();
    const auto arrive = [path, name, image, state = stateOf(path), done = std::move(done)] {
        // If another load has cached the file meanwhile, its texture is used, so that both callers
        // share one and this decoded image is discarded.
        const CachedFile* known = upToDate(path, name); // by another load meanwhile
        done(known ? known->texture : keep(path, state, std::move(*image)));
    };
    // The size is read only in the second callback, once the decoding has filled the image. A
    // broken picture counts as 0 pixels.
    Background::run([path, image] { *image = Image::decode(Files::read(path)); },
                    [image, arrive] { letArrive(image->width * image->height, arrive); });
}

Ref<Texture> Textures::fromBytes(std::string_view bytes)
{
    Image image = Image::decode(bytes);
    return image.isEmpty() ? nullptr : make<Texture>(std::move(image));
}

void Textures::dropUnused()
{
    // Only a request. endFrame() acts on it, so a picture let go and taken up again within the
    // frame counts as in use.
    g_dropsUnused = true;
}

void Textures::endFrame()
{
    g_pixelsArrived = 0;
    if (std::exchange(g_dropsUnused, false))
        dropBeyondBudget();
    // Comes after the dropping, since destroyed textures release their places on the pages.
    TexturePages::dropEmpty();
}

void Textures::dropAll()
{
    g_pixelsArrived = 0;
    cache().clear();
}

Image TexturePages::takePixels(Texture& texture)
{
    // A texture without a name has no file to go back to, so it gives what is waiting, even if
    // that is empty.
    if (!texture.m_waiting.isEmpty() || texture.name().empty())
        return std::exchange(texture.m_waiting, {});
    Image image = pixelsLeftInFile(texture);
    // The shape is noted while the pixels are at hand, which spares isOpaqueAt() a second reading.
    texture.noteShape(image);
    return image;
}

void TexturePages::uploadAhead()
{
    int pixels = 0;
    for (const auto& [path, file] : cache()) {
        Texture* texture = file.texture;
        // Skips broken files, pictures already on a page, and those that only the cache holds.
        if (!texture || texture->m_spot.page || texture->holders() == 1)
            continue;
        upload(*texture, Hurry::No);
        pixels += texture->width() * texture->height();
        if (pixels >= kPixelsAheadPerFrame)
            return;
    }
}

// --- Cut-outs ----------------------------------------------------------------------------------------------

Frame Frame::whole(Ref<Texture> texture)
{
    if (!texture)
        return {};
    const Size size{static_cast<float>(texture->width()), static_cast<float>(texture->height())};
    return {texture, Rect{{}, size}, false, size, {}};
}

bool Frames::addSheet(const std::string& file)
{
    Json::Value sheet;
    std::string fault;
    if (!json::parseRelaxed(Files::read(file), sheet, &fault)) {
        warn("Broken picture sheet " + file + ": " + fault);
        return false;
    }
    // The picture's path is relative to the sheet: "ui/a.json" gives "ui/". Without a slash, npos
    // + 1 wraps to 0 and the folder is empty.
    const std::string picture = file.substr(0, file.rfind('/') + 1) + json::text(sheet, "picture");
    const Json::Value& frames = json::member(sheet, "frames");
    for (const std::string& name : frames.getMemberNames()) {
        const Json::Value& entry = frames[name];
        const auto number = [&](const char* list, unsigned index) {
            return static_cast<float>(json::real(json::element(json::member(entry, list), index)));
        };
        Frame frame;
        frame.rect = {number("rect", 0), number("rect", 1), number("rect", 2), number("rect", 3)};
        frame.rotated = json::flag(entry, "rotated");
        frame.fullSize = frame.rect.size;
        if (entry.isMember("full")) {
            frame.fullSize = {number("full", 0), number("full", 1)};
            // From the centre of the full picture to that of the cut-out, with y upwards. A 40 ×
            // 20 cut-out at (10, 5) in 100 × 80 gives x = 10 - 30 = -20 and y = 30 - 5 = 25.
            frame.trimOffset = {number("at", 0) + (frame.rect.size.width - frame.fullSize.width) / 2,
                                (frame.fullSize.height - frame.rect.size.height) / 2 - number("at", 1)};
        }
        // Names are shared by all sheets; a later sheet replaces a frame of the same name.
        sheetFrames()[name] = {picture, frame};
    }
    return true;
}

Frame Frames::find(const std::string& name)
{
    const auto found = sheetFrames().find(name);
    if (found == sheetFrames().end())
        return {};
    Frame frame = found->second.frame;
    // Loaded at each call, so that a sheet alone keeps no picture in memory. The texture is null
    // if the picture is missing or broken.
    frame.texture = Textures::load(found->second.picture);
    return frame;
}

void Frames::clear()
{
    sheetFrames().clear();
}

} // namespace engine
