/*
 * Finds places on the graphics card for textures. A texture's first drawing goes through find to
 * upload, which multiplies alpha into the waiting pixels and lets put choose a place for the
 * picture and another for its smaller copy. put gives a large picture a page of its own and packs
 * the others, with a border, into the shelves of shared pages, which sharedPages holds for the
 * whole program. Having shelves is what makes a page shared, and release goes by that to either
 * give back a cell or delete the page. The graphics context must be current for nearly all of
 * this.
 */
#include "engine/TexturePages.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <memory>
#include <optional>

namespace engine {
namespace {

constexpr int kPageSize = 2048;
constexpr int kLargestShared = 512;
constexpr int kMostPixelsOfSmall = 160 * 160;
constexpr int kSmallestHalved = 32;
constexpr int kBorder = 1; // repeats the edge, so that no neighbour shines through it
// The white pixel's cell takes 3 rows and the largest picture with its border 514, so 517 of the
// 520 are needed. If kLargestShared or kBorder grows, this must grow too, for put relies on
// finding room on a new page.
constexpr int kHurriedWidth = 1024,
              kHurriedHeight = 520; // the largest shared picture fits below the white pixel

using Sort = TexturePage::Sort;

struct Cell
{
    int x, y;
};

std::vector<std::unique_ptr<TexturePage>>& sharedPages()
{
    static auto* pages =
        new std::vector<std::unique_ptr<TexturePage>>; // statics still release textures at exit
    return *pages;
}

// Cuts the cell from the left of the first free span that is wide enough. A span that is used up
// is erased, so that none of width zero stays behind.
std::optional<Cell> takeFrom(TexturePage::Shelf& shelf, int width)
{
    const auto span = std::find_if(shelf.free.begin(), shelf.free.end(),
                                   [&](const TexturePage::Span& span) { return span.width >= width; });
    if (span == shelf.free.end())
        return {};
    const Cell cell{span->x, shelf.y};
    span->x += width;
    span->width -= width;
    if (span->width == 0)
        shelf.free.erase(span);
    return cell;
}

std::optional<Cell> take(TexturePage& page, int width, int height)
{
    // Shelves of about the height first, then a new one, then any that is high enough.
    for (const int mostWasted : {height / 4, kPageSize}) {
        // The first round allows a quarter of the height as waste: a cell 40 high goes on shelves
        // 40 to 50 high. The second round takes any higher shelf, but only after a new one found
        // no room.
        for (TexturePage::Shelf& shelf : page.shelves)
            if (shelf.height >= height && shelf.height - height <= mostWasted)
                if (const auto cell = takeFrom(shelf, width))
                    return cell;
        const int top = page.shelves.empty() ? 0 : page.shelves.back().y + page.shelves.back().height;
        if (top + height <= page.height) {
            page.shelves.push_back({top, height, {{0, page.width}}});
            return takeFrom(page.shelves.back(), width);
        }
    }
    return {};
}

// The width must be the one that was taken, border included. The span goes back in order of x and
// is joined with its neighbours; otherwise a shelf would never again show one span of full width
// and count as empty.
void giveBack(TexturePage& page, Cell cell, int width)
{
    auto shelf = std::find_if(page.shelves.begin(), page.shelves.end(),
                              [&](const TexturePage::Shelf& shelf) { return shelf.y == cell.y; });
    auto& free = shelf->free;
    auto span = free.insert(std::find_if(free.begin(), free.end(),
                                         [&](const TexturePage::Span& span) { return span.x > cell.x; }),
                            {cell.x, width});
    // The right neighbour comes first, because erasing behind span keeps span valid for the look
    // to the left.
    if (const auto next = span + 1; next != free.end() && span->x + span->width == next->x) {
        span->width += next->width;
        free.erase(next);
    }
    if (span != free.begin() && (span - 1)->x + (span - 1)->width == span->x) {
        (span - 1)->width += span->width;
        free.erase(span);
    }
    const auto isEmpty = [&](const TexturePage::Shelf& shelf) {
        return !shelf.free.empty() && shelf.free[0].width == page.width;
    };
    // Only shelves at the end can go, since take reckons the free part of the page from the last
    // one. An empty shelf further up keeps its height and waits for cells that fit. The white
    // pixel's cell is never given back, so a shared page keeps its first shelf.
    while (!page.shelves.empty() && isEmpty(page.shelves.back()))
        page.shelves.pop_back();
}

/// Blending the neighbours of a pixel needs it like this, or edges get a dark rim.
void multiplyAlphaIn(Image& image)
{
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        std::uint8_t* p = &image.pixels[i];
        // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100. At alpha 255
        // the channel keeps its value.
        for (int channel = 0; channel < 3; ++channel)
            p[channel] = static_cast<std::uint8_t>((p[channel] * p[3] + 127) / 255);
    }
}

// Averages squares of two by two pixels. Alpha must be multiplied in already, so that transparent
// pixels add no colour. An odd side is rounded up and its last pixel counts twice: 5 columns
// become 3, the last made from the fifth alone.
Image halved(const Image& image)
{
    Image half((image.width + 1) / 2, (image.height + 1) / 2);
    std::uint8_t* to = half.pixels.data();
    for (int y = 0; y < half.height; ++y) {
        const std::size_t line = static_cast<std::size_t>(image.width) * 4;
        const std::uint8_t* upper = &image.pixels[2 * static_cast<std::size_t>(y) * line];
        const std::uint8_t* lower = 2 * y + 1 < image.height ? upper + line : upper;
        for (int x = 0; x < half.width; ++x, to += 4) {
            const int left = 8 * x;
            const int right = 2 * x + 1 < image.width ? left + 4 : left;
            for (int i = 0; i < 4; ++i)
                to[i] = static_cast<std::uint8_t>(
                    (upper[left + i] + upper[right + i] + lower[left + i] + lower[right + i] + 2) / 4);
        }
    }
    return half;
}

/// With its edges repeated all around.
Image bordered(const Image& image)
{
    Image result(image.width + 2 * kBorder, image.height + 2 * kBorder);
    const std::size_t line = static_cast<std::size_t>(image.width) * 4;
    std::uint8_t* to = result.pixels.data();
    for (int row = 0; row < result.height; ++row) {
        const int y = std::clamp(row - kBorder, 0, image.height - 1);
        const std::uint8_t* from = &image.pixels[static_cast<std::size_t>(y) * line];
        // This repeats the edge pixel only because the border is one pixel wide; with a wider one
        // it would copy the pixels beside the edge as well.
        to = std::copy_n(from, 4 * kBorder, to);
        to = std::copy_n(from, line, to);
        to = std::copy_n(from + line - 4 * kBorder, 4 * kBorder, to);
    }
    return result;
}

void copyTo(const TexturePage& page, Cell cell, const Image& image)
{
    glBindTexture(GL_TEXTURE_2D, page.id);
    glTexSubImage2D(GL_TEXTURE_2D, 0, cell.x, cell.y, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    image.pixels.data());
}

TexturePage& addSharedPage(Sort sort, bool isHurried)
{
    // The first of each sort is made while the game starts.
    const bool isFirst =
        std::ranges::none_of(sharedPages(), [=](const auto& page) { return page->sort == sort; });
    // A hurried page has about an eighth of the pixels of a full one: 532480 instead of 4194304.
    auto page = isHurried && !isFirst ? std::make_unique<TexturePage>(kHurriedWidth, kHurriedHeight)
                                      : std::make_unique<TexturePage>(kPageSize, kPageSize);
    page->sort = sort;
    const Image white = bordered(Image(1, 1, {255, 255, 255, 255}));
    // On the empty page this opens the first shelf, 3 high, and takes its left end. From here on
    // the page counts as shared.
    const Cell cell = *take(*page, white.width, white.height);
    copyTo(*page, cell, white);
    // The centre of the white pixel. Its border is white too, so blending brings in no other
    // colour.
    page->white = {(static_cast<float>(cell.x + kBorder) + 0.5f) / static_cast<float>(page->width),
                   (static_cast<float>(cell.y + kBorder) + 0.5f) / static_cast<float>(page->height)};
    return *sharedPages().emplace_back(std::move(page));
}

bool isShared(const TexturePage& page)
{
    return !page.shelves.empty();
}

/// But for its white pixel.
bool isEmpty(const std::unique_ptr<TexturePage>& page)
{
    // A picture one pixel high can lie on the white pixel's shelf, so a single shelf proves
    // nothing yet. The rest of it must be free in one piece, 2045 pixels on a full page.
    const auto& free = page->shelves.front().free;
    return page->shelves.size() == 1 && free.size() == 1 && free[0].width == page->width - 1 - 2 * kBorder;
}

} // namespace

TexturePage::TexturePage(int width, int height) : width(width), height(height)
{
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    // OpenGL ES 2 wants a filter without mipmaps and clamped edges where a side is no power of
    // two, as on hurried pages and many single ones; without them such a page would be drawn
    // black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

TexturePage::~TexturePage()
{
    glDeleteTextures(1, &id);
}

const Texture::Spot& TexturePages::find(Texture& texture, bool isDrawnSmall)
{
    if (!texture.m_spot.page)
        upload(texture, Hurry::Yes);
    return isDrawnSmall && texture.m_halfSpot.page ? texture.m_halfSpot : texture.m_spot;
}

// Overwrites both spots without giving anything back, so they must be empty before.
void TexturePages::upload(Texture& texture, Hurry hurry)
{
    Image image = takePixels(texture);
    multiplyAlphaIn(image);
    const Size size{static_cast<float>(image.width), static_cast<float>(image.height)};
    const Sort sort = image.width * image.height <= kMostPixelsOfSmall ? Sort::Small : Sort::Large;
    texture.m_spot = put(image, size, sort, hurry);
    // A side of 33 pixels is halved to 17, of which 16.5 are covered, so that the half shows the
    // same area as the whole.
    if (std::min(image.width, image.height) >= kSmallestHalved)
        texture.m_halfSpot = put(halved(image), {size.width / 2, size.height / 2}, Sort::Halved, hurry);
    else if (isShared(*texture.m_spot.page)) // too small to halve, but drawn among the halves
        texture.m_halfSpot = put(image, size, Sort::Halved, hurry);
}

Texture::Spot TexturePages::put(const Image& image, Size covered, Sort sort, Hurry hurry)
{
    Texture::Spot spot;
    if (std::max(image.width, image.height) > kLargestShared) {
        spot.page = new TexturePage(image.width, image.height);
        copyTo(*spot.page, {0, 0}, image);
    } else {
        const Image cell = bordered(image);
        std::optional<Cell> place;
        for (const auto& page : sharedPages()) {
            if (page->sort != sort)
                continue;
            spot.page = page.get();
            place = take(*page, cell.width, cell.height);
            if (place)
                break;
        }
        // By now spot.page may point to a page without room; the new page replaces it.
        if (!place) {
            spot.page = &addSharedPage(sort, hurry == Hurry::Yes);
            place = take(*spot.page, cell.width, cell.height);
        }
        copyTo(*spot.page, *place, cell);
        spot.cellX = place->x;
        spot.cellY = place->y;
        spot.cellWidth = cell.width;
        // Still in pixels and inside the border. Below it becomes a share: a cell at x 100 of a
        // full page begins at 101 / 2048.
        spot.share.origin = {static_cast<float>(place->x + kBorder), static_cast<float>(place->y + kBorder)};
    }
    const auto width = static_cast<float>(spot.page->width);
    const auto height = static_cast<float>(spot.page->height);
    spot.share = {spot.share.minX() / width, spot.share.minY() / height, covered.width / width,
                  covered.height / height};
    return spot;
}

// Needs a texture that has its page already. Only a page of its own, of just this size, can be
// overwritten. On false the image is untouched, its alpha not multiplied in, so that it can still
// go the usual way.
bool TexturePages::refill(Texture& texture, Image& image)
{
    const TexturePage& page = *texture.m_spot.page;
    if (isShared(page) || page.width != image.width || page.height != image.height)
        return false;
    multiplyAlphaIn(image);
    copyTo(page, {0, 0}, image);
    release(texture.m_halfSpot); // it shows the old picture
    return true;
}

TexturePage& TexturePages::makeDrawable(Texture& texture)
{
    // This must come before m_spot is overwritten, or the old cell would stay taken for good.
    release(texture);
    texture.m_waiting = {};
    texture.m_spot = {new TexturePage(texture.m_width, texture.m_height), {0, 0, 1, 1}, 0, 0, 0};
    return *texture.m_spot.page;
}

void TexturePages::release(Texture& texture)
{
    release(texture.m_spot);
    release(texture.m_halfSpot);
}

void TexturePages::release(Texture::Spot& spot)
{
    if (spot.page && isShared(*spot.page))
        giveBack(*spot.page, {spot.cellX, spot.cellY}, spot.cellWidth);
    else
        delete spot.page;
    // Once emptied, a second release does nothing, and find uploads the texture again.
    spot = {};
}

TexturePage& TexturePages::any()
{
    return sharedPages().empty() ? addSharedPage(Sort::Small, false) : *sharedPages().front();
}

void TexturePages::dropEmpty()
{
    auto& pages = sharedPages();
    // Erasing moves only the pointers, not the pages, so spots on the remaining pages stay valid.
    if (!pages.empty())
        pages.erase(std::remove_if(pages.begin() + 1, pages.end(), isEmpty), pages.end());
}

std::size_t TexturePages::sharedCount()
{
    return sharedPages().size();
}

} // namespace engine
