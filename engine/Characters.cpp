#include "engine/Characters.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <span>

namespace engine {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

struct Range
{
    char32_t first, last;
};

constexpr Range kInvisible[] = {
    {0x00, 0x08},     {0x0A, 0x1F},       {0x7F, 0x9F},       {0xAD, 0xAD},
    {0x200B, 0x200F}, {0x2028, 0x202E},   {0x2060, 0x206F},   {0xFE00, 0xFE0F},
    {0xFEFF, 0xFEFF}, {0x1F3FB, 0x1F3FF}, {0xE0000, 0xE01EF},
};
/// Chinese, Japanese and emoji. Korean has spaces between its words.
constexpr Range kBreakable[] = {
    {0x2E80, 0xA4CF}, {0xF900, 0xFAFF},   {0xFE30, 0xFE4F},
    {0xFF00, 0xFFEF}, {0x1F300, 0x1FAFF}, {0x20000, 0x3FFFF},
};
constexpr std::u32string_view kNeverFirst =
    U"、。，．！？：；）］｝」』】》〉〕ー～々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
constexpr std::u32string_view kNeverLast = U"（［｛「『【《〈〔";

bool isIn(std::span<const Range> ranges, char32_t character)
{
    return std::any_of(ranges.begin(), ranges.end(), [character](Range range) {
        return character >= range.first && character <= range.last;
    });
}

bool isIn(std::u32string_view set, char32_t character)
{
    return set.find(character) != set.npos;
}

char32_t takeCharacter(std::string_view& text)
{
    constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000}; // that needs so many bytes
    const auto lead = static_cast<std::uint8_t>(text.front());
    text.remove_prefix(1);
    const int bytes = std::countl_one(lead);
    if (bytes == 0)
        return lead;
    if (bytes == 1 || bytes > 4)
        return kReplacement;

    char32_t character = lead & (0x7F >> bytes);
    for (int i = 1; i < bytes; ++i) {
        if (text.empty() || (text.front() & 0xC0) != 0x80)
            return kReplacement;
        character = character << 6 | (text.front() & 0x3F);
        text.remove_prefix(1);
    }
    const bool isHalfPair = character >= 0xD800 && character <= 0xDFFF;
    return character < kSmallest[bytes] || isHalfPair || character > 0x10FFFF ? kReplacement : character;
}

} // namespace

std::u32string decodeUtf8(std::string_view text)
{
    std::u32string characters;
    characters.reserve(text.size());
    while (!text.empty())
        characters += takeCharacter(text);
    return characters;
}

bool isInvisible(char32_t character)
{
    return isIn(kInvisible, character);
}

bool isBlank(char32_t character)
{
    return character == ' ' || character == '\t' || character == 0x3000;
}

bool mayBreakBetween(char32_t before, char32_t after)
{
    if (isBlank(before) || isBlank(after))
        return !isBlank(after);
    return isIn(kBreakable, before) && isIn(kBreakable, after) && !isIn(kNeverLast, before) &&
           !isIn(kNeverFirst, after);
}

} // namespace engine
