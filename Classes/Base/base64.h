// Bytes written as Base64 text, as in RFC 4648, and read back.
#pragma once

#include <string>
#include <string_view>

std::string base64_encode(std::string_view bytes);
/// Ends at the first character that is none of Base64, white space included.
std::string base64_decode(std::string_view text);
