#include "Base/make_string.h"

#include "engine/Label.h"

#include <cstdarg>
#include <cstdio>

namespace {

constexpr std::size_t kGroup = 3;
constexpr const char* kEllipsis = "…";

bool isInsideCharacter(char byte)
{
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

} // namespace

std::string make_string::format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    va_list measured;
    va_copy(measured, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, measured);
    va_end(measured);

    std::string text;
    if (length > 0) {
        text.resize(static_cast<std::size_t>(length));
        std::vsnprintf(text.data(), text.size() + 1, format, arguments);
    }
    va_end(arguments);
    return text;
}

std::string make_string::formatNumber(int value)
{
    std::string text = std::to_string(value);
    const std::size_t first = value < 0 ? 1 : 0;
    for (std::size_t end = text.size(); end > first + kGroup; end -= kGroup)
        text.insert(end - kGroup, 1, ',');
    return text;
}

void make_string::trunc(Label* label, const std::string& text, int maxWidth)
{
    if (!label || maxWidth == 0)
        return;
    label->setString(text);
    if (static_cast<int>(label->size().width) <= maxWidth)
        return;

    std::size_t kept = 0;
    while (kept < text.size()) {
        std::size_t next = kept + 1;
        while (next < text.size() && isInsideCharacter(text[next]))
            ++next;
        label->setString(text.substr(0, next) + kEllipsis);
        if (label->size().width > static_cast<float>(maxWidth))
            break;
        kept = next;
    }
    label->setString(text.substr(0, kept) + kEllipsis);
}
