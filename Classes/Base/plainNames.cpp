/*
 * Two yes-or-no checks on text, byte by byte, that change nothing. Bytes are taken as unsigned, so
 * those of UTF-8 letters do not count as control characters.
 */
#include "Base/plainNames.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr std::size_t kLongestName = 200;

bool hasControls(std::string_view text)
{
    return std::ranges::any_of(text, [](unsigned char letter) { return letter < ' ' || letter == 0x7f; });
}

} // namespace

bool isPlainFileName(std::string_view name)
{
    // The length is in bytes. Refusing a leading dot also rules out "." and "..".
    return !name.empty() && name.size() <= kLongestName && name.front() != '.' &&
           name.find_first_of("/\\") == std::string_view::npos && !hasControls(name);
}

bool isWebAddress(std::string_view address)
{
    if (hasControls(address) || address.find(' ') != std::string_view::npos)
        return false;
    const auto isSame = [](unsigned char letter, char lower) { return std::tolower(letter) == lower; };
    for (const std::string_view scheme : {"http://", "https://"})
        if (address.size() > scheme.size() &&
            std::ranges::equal(address.substr(0, scheme.size()), scheme, isSame))
            return address[scheme.size()] != '/';
    return false;
}
