// What labels must know about characters: how UTF-8 holds them, which are never seen, and where lines may
// break.
#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Broken bytes give U+FFFD.
std::u32string decodeUtf8(std::string_view text);

/// Control characters, joiners, and the signs that vary the emoji before them.
bool isInvisible(char32_t character);
bool isBlank(char32_t character);
/// Behind blanks, and between characters of scripts whose words may be broken anywhere.
bool mayBreakBetween(char32_t before, char32_t after);

} // namespace engine
