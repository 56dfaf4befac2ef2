// Texts as parts of web addresses.
#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Two hexadecimal digits, in capitals.
std::string char2hex(char byte);
/// Everything but letters, digits and "-._~" becomes %XX.
std::string urlencode(std::string_view text);
/// Also reads "+" as a space. A "%" takes the two characters behind it along, whatever they are.
std::string urlDecode(std::string_view text);
/// Of the first pair with that key behind the "?", or in the whole text if it has none. Decoded.
std::optional<std::string> queryValue(std::string_view address, std::string_view key);
