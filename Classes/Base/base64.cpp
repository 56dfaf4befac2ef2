/*
 * Both directions push bits into a 32-bit buffer and take them out in groups of another size, 8 to
 * 6 or 6 to 8. Bits already used drift out at the top, so only the lowest ones, as counted,
 * matter.
 */
#include "Base/base64.h"

#include <cstdint>

namespace {

constexpr std::string_view kAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int kBits = 6;

} // namespace

std::string base64_encode(std::string_view bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    std::uint32_t waiting = 0;
    int bits = 0;
    for (const char byte : bytes) {
        waiting = waiting << 8 | static_cast<std::uint8_t>(byte);
        for (bits += 8; bits >= kBits; bits -= kBits)
            text += kAlphabet[waiting >> (bits - kBits) & 63];
    }
    // "M" is 01001101: 010011 gives T, the left-over 01 is filled up to 010000 for Q, and padding
    // makes "TQ==".
    if (bits > 0)
        text += kAlphabet[waiting << (kBits - bits) & 63];
    text.resize((text.size() + 3) / 4 * 4, '=');
    return text;
}

std::string base64_decode(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t waiting = 0;
    int bits = 0;
    for (const char letter : text) {
        const std::size_t value = kAlphabet.find(letter);
        // Padding ends the loop here too; left-over bits, four after "TQ", are dropped.
        if (value == std::string_view::npos)
            break;
        waiting = waiting << kBits | static_cast<std::uint32_t>(value);
        bits += kBits;
        if (bits >= 8) {
            bits -= 8;
            bytes += static_cast<char>(waiting >> bits);
        }
    }
    return bytes;
}
