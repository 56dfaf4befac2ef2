// What labels must know about characters: how UTF-8 holds them, which are never seen, and where lines may
// break.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Broken bytes give U+FFFD.
std::u32string decodeUtf8(std::string_view text);

/// Control characters, joiners, and the signs that vary the emoji before them.
bool isInvisible(char32_t character);
bool isBlank(char32_t character);
/// A full stop, a question mark and their like.
bool isClosingMark(char32_t character);
/// What Chinese and Japanese share; each draws some of it in its own way.
bool isHan(char32_t character);
/// Its letters and marks; not the sign for money, which other fonts have too.
constexpr bool isThai(char32_t character)
{
    return character >= 0x0E01 && character <= 0x0E5B && character != U'฿';
}

/// Where the lines of a text may break: behind blanks, between characters of scripts whose words may be
/// broken anywhere, and between the words of Thai, which only a dictionary can tell apart. Chinese, Japanese
/// and Thai read better when their words and phrases stay whole.
class LineBreaks
{
public:
    enum class Phrases
    {
        Whole,
        Broken
    };

    explicit LineBreaks(const std::u32string& text, Phrases phrases = Phrases::Whole);
    bool isBefore(std::size_t place) const;
    /// The better places in Thai, which has blanks between its phrases, not between its words.
    bool isBetweenThaiPhrases(std::size_t place) const;
    bool keepsPhrases() const { return m_keepsThai || !m_phrases.empty(); }

private:
    bool isCounted(std::size_t place) const;

    const std::u32string& m_text;
    std::vector<std::size_t> m_thaiWords; ///< where they begin, in order
    std::vector<std::size_t> m_phrases;   ///< of Chinese or Japanese, likewise
    bool m_keepsThai = false;
};

} // namespace engine
