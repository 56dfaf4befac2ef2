/*
 * Saves a picture as JPEG, then reads the written file back and compares it with the source pixel
 * by pixel. A false result can therefore come after the target has been written.
 */
#include "Toolkit/jpeg_compress.h"

#include "Engine.h"
#include "engine/Files.h"
#include "engine/Texture.h"

#include <cmath>

namespace {

// A difference of 20 in all three channels gives about 34.6 and passes; 25 gives about 43.3 and
// fails.
constexpr double kLargestError = 40;

int luma(Color color)
{
    // The weights add up to 65536, so white stays 255; the 32768 rounds to the nearest.
    return (19595 * color.r + 38470 * color.g + 7471 * color.b + 32768) / 65536;
}

int squaredDifference(Color a, Color b, bool grey)
{
    const auto square = [](int difference) { return difference * difference; };
    // Tripled to match the three channels of a colour: a difference of 10 gives 300 either way.
    if (grey)
        return 3 * square(luma(a) - luma(b));
    return square(a.r - b.r) + square(a.g - b.g) + square(a.b - b.b);
}

/// The root of the mean of the squares.
double error(const Image& a, const Image& b)
{
    const bool grey = a.grey || b.grey;
    double sum = 0;
    for (int y = 0; y < a.height; ++y)
        for (int x = 0; x < a.width; ++x)
            sum += squaredDifference(a.at(x, y), b.at(x, y), grey);
    return std::sqrt(sum / a.width / a.height);
}

} // namespace

bool jpeg_compress(float quality, const std::string& source, const std::string& target)
{
    // Written as a negation so that NaN is refused too.
    if (!(quality >= 1 && quality <= 100))
        return false;
    const Image original = Image::decode(Files::read(source));
    if (!original.saveJpeg(target, static_cast<int>(quality)))
        return false;
    const Image written = Image::decode(Files::read(target));
    return written.width == original.width && written.height == original.height &&
           error(original, written) <= kLargestError;
}
