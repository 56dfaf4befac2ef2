/*
 * Percent-encodes text byte by byte, decodes it again, and looks up one key in a query string.
 * queryValue() cuts the address into pairs and decodes both halves, so keys are compared decoded
 * and may be stored encoded.
 */
#include "Base/urlencode.h"

#include <ranges>

#include <charconv>
#include <cstdint>

namespace {

constexpr std::string_view kUnreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";

} // namespace

std::string char2hex(char byte)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    // Unsigned first, since a negative char would shift to a negative index. Byte 0xE9 gives 14
    // and 9, so "E9".
    const auto value = static_cast<std::uint8_t>(byte);
    return {digits[value >> 4], digits[value & 15]};
}

std::string urlencode(std::string_view text)
{
    std::string encoded;
    for (const char letter : text) {
        if (kUnreserved.find(letter) != std::string_view::npos)
            encoded += letter;
        else
            encoded += "%" + char2hex(letter);
    }
    return encoded;
}

std::string urlDecode(std::string_view text)
{
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            decoded += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        const std::string_view digits = text.substr(i + 1, 2);
        // from_chars leaves this untouched when no hexadecimal digit comes first, so "%zz" decodes
        // to a lone "%", while "%4g" gives byte 4.
        std::uint8_t byte = '%';
        std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
        decoded += static_cast<char>(byte);
        i += digits.size();
    }
    return decoded;
}

std::optional<std::string> queryValue(std::string_view address, std::string_view key)
{
    // Without a "?" or "=", npos + 1 is the start.
    for (const auto piece : std::views::split(address.substr(address.find('?') + 1), '&')) {
        const std::string_view pair(piece.begin(), piece.end());
        const auto equals = pair.find('=');
        if (urlDecode(pair.substr(0, equals)) == key)
            return urlDecode(pair.substr(equals + 1));
    }
    return std::nullopt;
}
