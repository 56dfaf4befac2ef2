#include "engine/Characters.h"

#include <algorithm>
#include <bit>
#include <cctype>
#include <cstdint>
#include <memory>
#include <span>
#include <utility>

#include <unicode/ubrk.h>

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
/// Signs, their radicals and the Japanese syllables; not what stands for Korean among them.
constexpr Range kHan[] = {{0x2E80, 0x312F}, {0x31C0, 0x31FF}, {0x3400, 0x4DBF},  {0x4E00, 0x9FFF},
                          {0xF900, 0xFAFF}, {0xFF00, 0xFF9F}, {0x20000, 0x3FFFF}};
constexpr std::u32string_view kNeverFirst =
    U"、。，．！？：；）］｝」』】》〉〕ー～々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
constexpr std::u32string_view kClosingMarks = U".,!?:;)…、。，．！？：；）］｝」』】》〉〕";
constexpr std::u32string_view kNeverLast = U"（［｛「『【《〈〔";
/// Behind them, numbers and Latin words may begin a line as well.
constexpr std::u32string_view kPauses = U"、。，！？";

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

bool isClosingMark(char32_t character)
{
    return isIn(kClosingMarks, character);
}

bool isHan(char32_t character)
{
    return isIn(kHan, character);
}

namespace {

struct CloseIterator
{
    void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
};
using Iterator = std::unique_ptr<UBreakIterator, CloseIterator>;

/// Null when the machine lacks the dictionary.
Iterator openIterator(UBreakIteratorType type, const char* locale)
{
    UErrorCode fault = U_ZERO_ERROR;
    UBreakIterator* opened = ubrk_open(type, locale, nullptr, 0, &fault);
    return Iterator(U_SUCCESS(fault) ? opened : nullptr);
}

UBreakIterator* thaiWords()
{
    thread_local const Iterator words = openIterator(UBRK_WORD, "th");
    return words.get();
}

/// Words that the dictionary takes apart; what holds another one comes after it.
constexpr std::u32string_view kThaiWords[] = {
    U"ออเดอร์", U"สติกเกอร์", U"แพ็กเกจ", U"คริติคอล", U"หายาก",    U"หุ่นยนต์",  U"มะเขือเทศ", U"สตรอว์เบอร์รี",
    U"เชอร์รี",  U"จ่าฝูง",    U"กินเบ็ด",  U"นิดหน่อย", U"เข้าสู่ระบบ", U"ตัวเรียก", U"ตกปลา",    U"แหล่งตกปลา"};

/// They lead to what follows: and, or, in, of, at, from, to.
constexpr std::u32string_view kThaiLeadingWords[] = {U"และ", U"หรือ", U"ใน", U"ของ", U"ที่", U"จาก", U"ให้"};

/// No line ends with a word that leads to the next one.
void joinLeadingWords(std::u32string_view text, std::vector<std::size_t>& starts)
{
    std::vector<std::size_t> joined;
    std::size_t begin = 0;
    for (const std::size_t start : starts) {
        std::u32string_view word = text.substr(begin, start - begin);
        word.remove_prefix(std::min(word.find_first_not_of(U' '), word.size()));
        if (std::ranges::find(kThaiLeadingWords, word) != std::end(kThaiLeadingWords))
            continue;
        joined.push_back(start);
        begin = start;
    }
    starts = std::move(joined);
}

/// The dictionary may also have given the first letter of such a word to the word before.
void keepWhole(std::u32string_view word, const std::u32string& text, std::vector<std::size_t>& starts)
{
    for (std::size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
        std::erase_if(starts, [&](std::size_t start) { return start >= at && start < at + word.size(); });
        starts.insert(std::ranges::lower_bound(starts, at), at);
    }
}

/// Words with the particles and endings that belong to them.
UBreakIterator* japanesePhrases()
{
    thread_local const Iterator phrases = openIterator(UBRK_LINE, "ja@lw=phrase");
    return phrases.get();
}

UBreakIterator* chineseWords()
{
    thread_local const Iterator words = openIterator(UBRK_WORD, "zh");
    return words.get();
}

/// They end a Chinese phrase, and never begin one.
constexpr std::u32string_view kParticles = U"的了著過嗎呢吧啊喔們裡上";

constexpr int kMostSingleSigns = 3; // of Chinese words that hold on to what follows

/// Chinese particles belong to the word before; other words of one sign, to what follows. So do the signs of
/// what the dictionary lacks: names that go by their sound, and words of today.
void joinSingleSigns(const std::u32string& text, std::vector<std::size_t>& starts)
{
    std::vector<std::size_t> phrases;
    int singles = 0;
    for (std::size_t i = 0; i < starts.size(); ++i) {
        const std::size_t start = starts[i];
        const bool isSingle =
            i + 1 < starts.size() && starts[i + 1] == start + 1 && !isClosingMark(text[start]);
        const bool isParticle = isSingle && isIn(kParticles, text[start]);
        if (!isParticle && (singles == 0 || (!isSingle && singles >= kMostSingleSigns)))
            phrases.push_back(start);
        singles = isSingle && !isParticle ? singles + 1 : 0;
    }
    starts = std::move(phrases);
}

bool isKana(char32_t character)
{
    return character >= 0x3040 && character <= 0x30FF;
}

/// A verb's ending, which the dictionary sometimes takes for a word of its own.
bool isEnding(char32_t before, char32_t after)
{
    return before >= 0x4E00 && before <= 0x9FFF && after >= 0x3041 && after <= 0x309F;
}

/// Chinese or Japanese.
bool isInPhrase(char32_t character)
{
    return character <= 0xFFFF && isHan(character);
}

/// In runs of the characters that belong to the script, each of which is one unit of UTF-16.
std::vector<std::size_t> wordStarts(const std::u32string& text, bool (*belongs)(char32_t),
                                    UBreakIterator* words)
{
    std::vector<std::size_t> starts;
    for (auto run = std::ranges::find_if(text, belongs); run != text.end();) {
        const auto end = std::find_if_not(run, text.end(), belongs);
        const std::u16string units(run, end);
        UErrorCode fault = U_ZERO_ERROR;
        ubrk_setText(words, units.data(), static_cast<std::int32_t>(units.size()), &fault);
        if (U_SUCCESS(fault))
            for (std::int32_t at = ubrk_first(words); at != UBRK_DONE; at = ubrk_next(words))
                starts.push_back(static_cast<std::size_t>(run - text.begin() + at));
        run = std::find_if(end, text.end(), belongs);
    }
    return starts;
}

} // namespace

LineBreaks::LineBreaks(const std::u32string& text, Phrases phrases) : m_text(text)
{
    const bool hasThai = std::ranges::any_of(text, isThai);
    if (hasThai && thaiWords()) {
        m_thaiWords = wordStarts(text, isThai, thaiWords());
        for (const std::u32string_view word : kThaiWords)
            keepWhole(word, text, m_thaiWords);
    }
    if (phrases == Phrases::Broken)
        return;
    joinLeadingWords(text, m_thaiWords);
    m_keepsThai = hasThai;
    if (std::ranges::none_of(text, isHan))
        return;
    const bool isJapanese = std::ranges::any_of(text, isKana);
    if (UBreakIterator* words = isJapanese ? japanesePhrases() : chineseWords())
        m_phrases = wordStarts(text, isInPhrase, words);
    if (!isJapanese)
        joinSingleSigns(text, m_phrases);
}

/// Chinese has a blank between a number and what it counts.
bool LineBreaks::isCounted(std::size_t place) const
{
    return keepsPhrases() && place >= 2 && isIn(U"0123456789", m_text[place - 2]) &&
           isInPhrase(m_text[place]);
}

bool LineBreaks::isBefore(std::size_t place) const
{
    if (place == 0 || place >= m_text.size())
        return false;
    const char32_t before = m_text[place - 1];
    const char32_t after = m_text[place];
    if (isBlank(before) || isBlank(after))
        return !isBlank(after) && !isCounted(place);
    if (isThai(before) && isThai(after))
        return std::ranges::binary_search(m_thaiWords, place);
    if (!m_phrases.empty() && isInPhrase(before) && isInPhrase(after) &&
        (isEnding(before, after) || !std::ranges::binary_search(m_phrases, place)))
        return false;
    if (isIn(kPauses, before) && !isClosingMark(after))
        return true;
    return isIn(kBreakable, before) && isIn(kBreakable, after) && !isIn(kNeverLast, before) &&
           !isIn(kNeverFirst, after);
}

bool LineBreaks::isBetweenThaiPhrases(std::size_t place) const
{
    if (!m_keepsThai || place < 2 || !isBlank(m_text[place - 1]) || !isThai(m_text[place]))
        return false;
    // Blanks also set off numbers and foreign names, and follow the sign that repeats a word.
    const char32_t before = m_text[place - 2];
    return before != U'ๆ' && !(before < 0x80 && std::isalnum(static_cast<int>(before)));
}

} // namespace engine
