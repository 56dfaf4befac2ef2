/*
 * Keeps a picture as rows of RGBA pixels, fills it from encoded bytes and saves it as PNG or JPEG.
 * Both savers encode into memory first and hand the finished bytes to write(), so a failed
 * encoding never touches the file. The grey mark that decode() sets makes saveJpeg() store one
 * channel instead of three.
 */
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Texture.h"

#include <cstdio>
#include <cstdlib>

#include <jpeglib.h>
#include <stb_image.h>
#include <stb_image_write.h>

namespace engine {
namespace {

constexpr int kChannels = 4;
constexpr std::int64_t kMostPixels = 4096 * 4096; // a small file from elsewhere may unpack to gigabytes

/// Replaces the file at once, so that no half picture is ever found there.
bool write(const std::string& path, const std::string& content)
{
    // Empty content means that nothing was encoded; an existing file then stays as it is.
    return !content.empty() && Files::write(path, content);
}

} // namespace

Image::Image(int width, int height, Color color)
    : width(width), height(height), pixels(static_cast<std::size_t>(width) * height * kChannels)
{
    // The vector already starts with zeros, which is this very colour.
    if (color == Color{0, 0, 0, 0})
        return;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            set(x, y, color);
}

Color Image::at(int x, int y) const
{
    // The caller keeps x and y inside the picture. With a width of 10, pixel (2, 1) starts at byte
    // (10 + 2) * 4 = 48.
    const std::uint8_t* p = &pixels[(static_cast<std::size_t>(y) * width + x) * kChannels];
    return {p[0], p[1], p[2], p[3]};
}

void Image::set(int x, int y, Color color)
{
    std::uint8_t* p = &pixels[(static_cast<std::size_t>(y) * width + x) * kChannels];
    p[0] = color.r;
    p[1] = color.g;
    p[2] = color.b;
    p[3] = color.a;
}

Image Image::decode(std::string_view bytes)
{
    Image image;
    int channels = 0;
    const auto* const data = reinterpret_cast<const stbi_uc*>(bytes.data());
    const int size = static_cast<int>(bytes.size());
    // Only the header is read here, so the limit applies before memory for the pixels is taken.
    // The product is formed in 64 bits because two large sides can overflow an int.
    if (!stbi_info_from_memory(data, size, &image.width, &image.height, &channels) ||
        std::int64_t{image.width} * image.height > kMostPixels)
        return {};
    // Asks for four channels whatever the file has, while channels still reports the file's own
    // number.
    const std::unique_ptr<stbi_uc, decltype(&std::free)> pixels(
        stbi_load_from_memory(data, size, &image.width, &image.height, &channels, kChannels), &std::free);
    if (!pixels)
        return {};
    image.grey = channels == 1;
    image.pixels.assign(pixels.get(),
                        pixels.get() + static_cast<std::size_t>(image.width) * image.height * kChannels);
    return image;
}

bool Image::savePng(const std::string& path) const
{
    std::string content;
    // The encoder delivers its output in pieces. The lambda captures nothing, so that it converts
    // to a C callback, and gets the string through the context pointer.
    const auto append = [](void* content, void* data, int size) {
        static_cast<std::string*>(content)->append(static_cast<char*>(data), static_cast<std::size_t>(size));
    };
    if (!isEmpty())
        stbi_write_png_to_func(append, &content, width, height, kChannels, pixels.data(), width * kChannels);
    return write(path, content);
}

bool Image::saveJpeg(const std::string& path, int quality) const
{
    if (isEmpty())
        return false;
    jpeg_compress_struct job{};
    jpeg_error_mgr faults{};
    // The error handler must stand before the compressor is created, as that step can already
    // report faults.
    job.err = jpeg_std_error(&faults);
    jpeg_create_compress(&job);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&job, &bytes, &size);

    job.image_width = static_cast<JDIMENSION>(width);
    job.image_height = static_cast<JDIMENSION>(height);
    job.input_components = grey ? 1 : 3;
    job.in_color_space = grey ? JCS_GRAYSCALE : JCS_RGB;
    // The defaults depend on the colour space set above and bring their own quality, so this call
    // belongs between the two.
    jpeg_set_defaults(&job); // halves the colours in both directions
    jpeg_set_quality(&job, quality, TRUE);
    jpeg_start_compress(&job, TRUE);
    std::vector<JSAMPLE> line(static_cast<std::size_t>(width * job.input_components));
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* from = &pixels[static_cast<std::size_t>(y) * width * kChannels];
        JSAMPLE* to = line.data();
        // JPEG has no alpha, so the picture is laid over black: 200 at alpha 128 becomes 200 * 128
        // / 255 = 100. A grey picture takes only the first channel.
        for (int x = 0; x < width; ++x, from += kChannels)
            for (int i = 0; i < job.input_components; ++i)
                *to++ = static_cast<JSAMPLE>(from[i] * from[3] / 255);
        JSAMPROW row = line.data();
        jpeg_write_scanlines(&job, &row, 1);
    }
    // Finishing flushes the rest and sets bytes and size. The buffer belongs to the caller,
    // outlives the compressor and is freed after the copy.
    jpeg_finish_compress(&job);
    jpeg_destroy_compress(&job);
    const std::string content(reinterpret_cast<char*>(bytes), size);
    std::free(bytes);
    return write(path, content);
}

} // namespace engine
