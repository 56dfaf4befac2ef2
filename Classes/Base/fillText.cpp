/*
 * Fills a text in one pass: placeholderAt() reads each percent sign, written() formats numbers,
 * and filled() takes the values in order. The first placeholder that doesn't fit its value gives
 * up the whole text, and fillText() then returns it unfilled rather than half done.
 */
#include "Base/fillText.h"

#include <algorithm>
#include <cctype>
#include <optional>

namespace {

constexpr std::size_t kWidestNumber = 20;

struct Placeholder
{
    std::size_t end = 0; ///< behind it
    char kind = 0;       ///< 'd', 's' or '%'; 0: none of ours
    bool zeros = false;
    std::size_t width = 0;
};

bool isDigit(char c)
{
    return std::isdigit(static_cast<unsigned char>(c)) != 0;
}

Placeholder placeholderAt(const std::string& text, std::size_t at)
{
    Placeholder found;
    std::size_t i = at + 1;
    if (i < text.size() && text[i] == '0') {
        found.zeros = true;
        ++i;
    }
    // Stops as soon as the width passes the limit, so a long row of digits cannot overflow it.
    for (; i < text.size() && isDigit(text[i]) && found.width <= kWidestNumber; ++i)
        found.width = found.width * 10 + static_cast<std::size_t>(text[i] - '0');
    // Only numbers may have a zero, a width or an "l"; "%5s" and "%ls" are refused. So is "%1$s",
    // as "$" is no kind.
    const bool isPlain = i == at + 1;
    const std::size_t size = i;
    while (i < text.size() && text[i] == 'l' && i - size < 2)
        ++i;
    if (i >= text.size() || found.width > kWidestNumber)
        return found;
    found.end = i + 1;
    if (text[i] == 'd' || text[i] == 'i' || text[i] == 'u')
        found.kind = 'd';
    else if (isPlain && i == size && (text[i] == 's' || text[i] == '%'))
        found.kind = text[i];
    return found;
}

std::string written(long long number, const Placeholder& placeholder)
{
    std::string digits = std::to_string(number);
    // The smaller of the two is subtracted because an unsigned difference below 0 would wrap to a
    // huge count.
    const std::size_t missing = placeholder.width - std::min(placeholder.width, digits.size());
    // Zeros go behind the minus: -5 for "%03d" becomes "-05", while spaces would go in front of
    // it.
    const std::size_t sign = placeholder.zeros && number < 0 ? 1 : 0;
    return digits.insert(sign, missing, placeholder.zeros ? '0' : ' ');
}

std::optional<std::string> filled(const std::string& text, const std::vector<TextValue>& values)
{
    std::string result;
    std::size_t next = 0;
    for (std::size_t i = 0; i < text.size();) {
        if (text[i] != '%') {
            result += text[i++];
            continue;
        }
        const Placeholder placeholder = placeholderAt(text, i);
        // For an unfinished placeholder this is 0, but its kind is 0 as well, so the loop is left
        // below and does not start over.
        i = placeholder.end;
        if (placeholder.kind == '%') {
            result += '%';
            continue;
        }
        const TextValue* value = next < values.size() ? &values[next++] : nullptr;
        const auto* number = value ? std::get_if<long long>(value) : nullptr;
        const auto* words = value ? std::get_if<std::string>(value) : nullptr;
        if (placeholder.kind == 'd' && number)
            result += written(*number, placeholder);
        else if (placeholder.kind == 's' && words)
            result += *words;
        else
            return std::nullopt;
    }
    return result;
}

} // namespace

std::string fillText(const std::string& text, const std::vector<TextValue>& values)
{
    return filled(text, values).value_or(text);
}

std::string withNumberInFront(const std::string& text, long long number)
{
    // A text whose only percent sign is "%%" goes to fillText() too and shows no number.
    return text.find('%') == std::string::npos ? std::to_string(number) + text : fillText(text, {number});
}

std::string withNumberBehind(const std::string& text, long long number)
{
    return text.find('%') == std::string::npos ? text + " : " + std::to_string(number)
                                               : fillText(text, {number});
}
