/*
 * Formats values into strings and shortens texts to fit a label. Both ways of shortening end in
 * showCut(), which measures by really setting the label's text, so the label changes with every
 * try.
 */
#include "Base/make_string.h"

#include "engine/Label.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>

namespace {

constexpr std::size_t kGroup = 3;
constexpr std::size_t kMostBytes = 512; // more than any name or letter of a screen holds
constexpr const char* kEllipsis = "…";

bool isInsideCharacter(char byte)
{
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

void showCut(Label* label, const std::string& text, float Size::*side, int most)
{
    const std::string start = text.substr(0, kMostBytes);
    const auto fits = [&](const std::string& shown) {
        label->setString(shown);
        return static_cast<int>(label->size().*side) <= most;
    };
    // The length is asked first, so that a text beyond the limit is cut even if its start fits.
    if (text.size() <= kMostBytes && fits(start))
        return;

    std::vector<std::size_t> cuts{0};
    // Cuts lie only where a UTF-8 character begins, so none is split, not even one broken by the
    // byte limit.
    for (std::size_t i = 1; i < start.size(); ++i)
        if (!isInsideCharacter(start[i]))
            cuts.push_back(i);
    const auto cutAt = [&](std::size_t end) { return start.substr(0, end) + kEllipsis; };
    // A binary search, which needs longer starts to measure no smaller. It skips the cut at 0, so
    // there is one to step back to, and in the worst case only "…" remains.
    const auto tooLong =
        std::partition_point(cuts.begin() + 1, cuts.end(), [&](std::size_t end) { return fits(cutAt(end)); });
    // The search may have left a longer try in the label.
    label->setString(cutAt(*(tooLong - 1)));
}

} // namespace

std::string make_string::format(const char* format, ...)
{
    va_list arguments;
    va_start(arguments, format);
    va_list measured;
    // Measuring uses up a va_list, and the second pass needs one of its own.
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
    // Counted from the right, the sign left out: -1234567 gets its commas at 5 and then 2, while
    // -123 gets none.
    for (std::size_t end = text.size(); end > first + kGroup; end -= kGroup)
        text.insert(end - kGroup, 1, ',');
    return text;
}

void make_string::trunc(Label* label, const std::string& text, int maxWidth)
{
    if (!label || maxWidth == 0)
        return;
    // The one byte more lets showCut() see that the text was too long.
    std::string line = text.substr(0, kMostBytes + 1);
    std::ranges::replace(line, '\n', ' ');
    showCut(label, line, &Size::width, maxWidth);
}

void make_string::truncLines(Label* label, const std::string& text, int maxHeight)
{
    showCut(label, text, &Size::height, maxHeight);
}
