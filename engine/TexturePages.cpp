#include "engine/TexturePages.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <memory>
#include <optional>

namespace engine {
namespace {

constexpr int kPageSize = 2048;
constexpr int kLargestShared = 512;
constexpr int kBorder = 1; // repeats the edge, so that no neighbour shines through it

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

void giveBack(TexturePage& page, Cell cell, int width)
{
    auto shelf = std::find_if(page.shelves.begin(), page.shelves.end(),
                              [&](const TexturePage::Shelf& shelf) { return shelf.y == cell.y; });
    auto& free = shelf->free;
    auto span = free.insert(std::find_if(free.begin(), free.end(),
                                         [&](const TexturePage::Span& span) { return span.x > cell.x; }),
                            {cell.x, width});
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
    while (!page.shelves.empty() && isEmpty(page.shelves.back()))
        page.shelves.pop_back();
}

/// With the alpha multiplied in, so that blending neighbours gives no dark rims, and with its edges repeated.
std::vector<std::uint8_t> forUpload(const Image& image, int border)
{
    const int width = image.width + 2 * border;
    const int height = image.height + 2 * border;
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * height * 4);
    std::uint8_t* to = pixels.data();
    for (int row = 0; row < height; ++row) {
        const int y = std::clamp(row - border, 0, image.height - 1);
        const std::uint8_t* line = image.pixels.data() + static_cast<std::size_t>(y) * image.width * 4;
        for (int column = 0; column < width; ++column, to += 4) {
            const std::uint8_t* from = line + std::clamp(column - border, 0, image.width - 1) * 4;
            const unsigned alpha = from[3];
            for (int i = 0; i < 3; ++i)
                to[i] = static_cast<std::uint8_t>((from[i] * alpha + 127) / 255);
            to[3] = from[3];
        }
    }
    return pixels;
}

void upload(const TexturePage& page, Cell cell, const Image& image, int border)
{
    const auto pixels = forUpload(image, border);
    glBindTexture(GL_TEXTURE_2D, page.id);
    glTexSubImage2D(GL_TEXTURE_2D, 0, cell.x, cell.y, image.width + 2 * border, image.height + 2 * border,
                    GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
}

TexturePage& addSharedPage()
{
    auto page = std::make_unique<TexturePage>(kPageSize, kPageSize);
    const Image white(1, 1, {255, 255, 255, 255});
    const Cell cell = *take(*page, 1 + 2 * kBorder, 1 + 2 * kBorder);
    upload(*page, cell, white, kBorder);
    page->white = {(static_cast<float>(cell.x + kBorder) + 0.5f) / kPageSize,
                   (static_cast<float>(cell.y + kBorder) + 0.5f) / kPageSize};
    return *sharedPages().emplace_back(std::move(page));
}

bool isShared(const TexturePage& page)
{
    return !page.shelves.empty();
}

} // namespace

TexturePage::TexturePage(int width, int height) : width(width), height(height)
{
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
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

void TexturePages::place(Texture& texture)
{
    const Image image = std::exchange(texture.m_waiting, {});
    if (std::max(image.width, image.height) > kLargestShared) {
        texture.m_page = new TexturePage(image.width, image.height);
        texture.m_place = {0, 0, 1, 1};
        upload(*texture.m_page, {0, 0}, image, 0);
        return;
    }

    const int width = image.width + 2 * kBorder;
    const int height = image.height + 2 * kBorder;
    std::optional<Cell> cell;
    for (const auto& page : sharedPages()) {
        texture.m_page = page.get();
        cell = take(*page, width, height);
        if (cell)
            break;
    }
    if (!cell) {
        texture.m_page = &addSharedPage();
        cell = take(*texture.m_page, width, height);
    }
    upload(*texture.m_page, *cell, image, kBorder);
    constexpr float kShare = 1.0f / kPageSize;
    texture.m_place = {static_cast<float>(cell->x + kBorder) * kShare,
                       static_cast<float>(cell->y + kBorder) * kShare,
                       static_cast<float>(image.width) * kShare, static_cast<float>(image.height) * kShare};
}

bool TexturePages::refill(const Texture& texture, const Image& image)
{
    const TexturePage& page = *texture.m_page;
    if (isShared(page) || page.width != image.width || page.height != image.height)
        return false;
    upload(page, {0, 0}, image, 0);
    return true;
}

TexturePage& TexturePages::makeDrawable(Texture& texture)
{
    release(texture);
    texture.m_waiting = {};
    texture.m_page = new TexturePage(texture.m_width, texture.m_height);
    texture.m_place = {0, 0, 1, 1};
    return *texture.m_page;
}

void TexturePages::release(Texture& texture)
{
    TexturePage* const page = std::exchange(texture.m_page, nullptr);
    if (!page)
        return;
    if (!isShared(*page)) {
        delete page;
        return;
    }
    const Cell cell{static_cast<int>(texture.m_place.minX() * kPageSize) - kBorder,
                    static_cast<int>(texture.m_place.minY() * kPageSize) - kBorder};
    giveBack(*page, cell, texture.m_width + 2 * kBorder);
}

TexturePage& TexturePages::any()
{
    return sharedPages().empty() ? addSharedPage() : *sharedPages().front();
}

} // namespace engine
