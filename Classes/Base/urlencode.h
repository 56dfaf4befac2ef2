// Texts as parts of web addresses.
#pragma once

#include <string>
#include <string_view>

/// Two hexadecimal digits, in capitals.
std::string char2hex(char byte);
/// Everything but letters, digits and "-._~" becomes %XX.
std::string urlencode(std::string_view text);
/// Also reads "+" as a space. A "%" takes the two characters behind it along, whatever they are.
std::string urlDecode(std::string_view text);
