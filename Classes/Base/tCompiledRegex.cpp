/*
 * A backtracking matcher that works straight on the pattern's text; compile() only checks the
 * length and keeps it. For each start, search() calls anyOf(), which splits alternatives;
 * sequence() takes one atom with its quantifier and tries the rest of the pattern behind it. What
 * follows a group is passed along as a function, so an inner choice counts only if everything
 * after it matches too. One Match serves a whole search and holds its budget of steps.
 */
#include "Base/tCompiledRegex.h"

#include <cstring>
#include <functional>
#include <string_view>
#include <utility>

namespace {

constexpr int kMostSteps = 1'000'000;
constexpr int kDeepest = 1'000;
constexpr int kMostRepeats = 1 << 30;

/// What a class like \d stands for; empty for a plain character.
std::string_view namedClass(char name)
{
    switch (name) {
    case 'd':
        return "0-9";
    case 'w':
        return "0-9A-Za-z_";
    case 's':
        return " \t\r\n\v\f";
    case 'a':
        return "A-Za-z";
    case 'h':
        return "0-9A-Za-z";
    case 'l':
        return "a-z";
    case 'u':
        return "A-Z";
    case 'x':
        return "0-9A-Fa-f";
    default:
        return {};
    }
}

// Declared ahead because the two call each other. It ends there: the sets of namedClass() hold no
// backslash.
bool contains(std::string_view set, char c);

bool matchesEscaped(char name, char c)
{
    const bool isNegated = name >= 'A' && name <= 'Z';
    const std::string_view set = namedClass(isNegated ? static_cast<char>(name - 'A' + 'a') : name);
    // A letter without a class stands for itself, capitals included, as does an escaped sign such
    // as "\.".
    return set.empty() ? c == name : contains(set, c) != isNegated;
}

/// Of single characters, ranges and escaped ones.
bool contains(std::string_view set, char c)
{
    for (std::size_t i = 0; i < set.size(); ++i) {
        if (set[i] == '\\' && i + 1 < set.size()) {
            if (matchesEscaped(set[++i], c))
                return true;
        } else if (i + 2 < set.size() && set[i + 1] == '-') {
            const auto code = static_cast<unsigned char>(c);
            // Compared as unsigned, or bytes from 0x80 on would sort below the ASCII ones.
            if (static_cast<unsigned char>(set[i]) <= code && code <= static_cast<unsigned char>(set[i + 2]))
                return true;
            i += 2;
        } else if (set[i] == c) {
            return true;
        }
    }
    return false;
}

/// Up to its closing bracket; 0 when there is none.
std::size_t bracketed(std::string_view pattern, char close)
{
    // The opening bracket itself raises this to 1, so "(a(b)c)d" gives 7 and not the inner end.
    int depth = 0;
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] == '\\')
            ++i;
        else if (pattern[i] == pattern.front())
            ++depth;
        else if (pattern[i] == close && --depth == 0)
            return i + 1;
    }
    return 0;
}

// Bytes of the first atom without its quantifier; 0 when a bracket is not closed or a backslash
// ends the pattern. The pattern must not be empty.
std::size_t atomLength(std::string_view pattern)
{
    switch (pattern.front()) {
    case '(':
        return bracketed(pattern, ')');
    case '[':
        return bracketed(pattern, ']');
    case '\\':
        return pattern.size() > 1 ? 2 : 0;
    default:
        return 1;
    }
}

struct Repeats
{
    int least = 1;
    int most = 1;
    std::size_t length = 0; ///< of the quantifier
};

Repeats readRepeats(std::string_view pattern)
{
    if (pattern.empty())
        return {};
    switch (pattern.front()) {
    case '*':
        return {0, kMostRepeats, 1};
    case '+':
        return {1, kMostRepeats, 1};
    case '?':
        return {0, 1, 1};
    case '{':
        break;
    default:
        return {};
    }
    const std::size_t length = bracketed(pattern, '}');
    // An unclosed brace is no quantifier, and the next atom is then a plain "{".
    if (length == 0)
        return {};
    const std::string counts(pattern.substr(1, length - 2));
    char* end = nullptr;
    const auto read = [&end](const char* from) {
        // Limited before the cast, so that a huge number still fits an int.
        return static_cast<int>(std::min<unsigned long>(std::strtoul(from, &end, 10), kMostRepeats));
    };
    const int least = read(counts.c_str());
    // Worked out before the second read, which moves end. "{3}" gives 3 to 3, "{3,}" is open,
    // "{2,5}" gives 2 to 5.
    const bool isOpen = *end == ',' && end[1] == '\0';
    return {least, isOpen ? kMostRepeats : *end == ',' ? read(end + 1) : least, length};
}

class Match
{
public:
    using Then = std::function<const char*(const char*)>;

    explicit Match(const char* textEnd) : m_textEnd(textEnd) {}

    /// The end of the match, or null. The alternatives are tried in their order.
    const char* anyOf(std::string_view alternatives, const char* at, const Then& then)
    {
        std::size_t begin = 0;
        // Runs up to the size itself, so the last alternative is tried too, even an empty one.
        for (std::size_t i = 0; i <= alternatives.size();) {
            if (i == alternatives.size() || alternatives[i] == '|') {
                if (const char* end = sequence(alternatives.substr(begin, i - begin), at, then))
                    return end;
                begin = ++i;
            } else {
                // Groups and classes are stepped over whole, so a "|" inside them does not split
                // here. At least 1, or a broken atom would hold the loop in place.
                i += std::max<std::size_t>(atomLength(alternatives.substr(i)), 1);
            }
        }
        return nullptr;
    }
    bool hasGivenUp() const { return m_steps > kMostSteps; }

private:
    const char* sequence(std::string_view pattern, const char* at, const Then& then)
    {
        // The depth limit protects the stack, the step limit the time. Raising the steps past
        // their limit makes giving up final: every later call fails at once.
        if (++m_steps > kMostSteps || m_depth > kDeepest)
            return m_steps = kMostSteps + 1, nullptr;
        if (pattern.empty())
            return then(at);
        const std::size_t length = atomLength(pattern);
        if (length == 0)
            return nullptr;
        const std::string_view atom = pattern.substr(0, length);
        const Repeats repeats = readRepeats(pattern.substr(length));
        // For "a+b" the atom is "a", the quantifier "+" and the rest "b".
        const std::string_view rest = pattern.substr(length + repeats.length);
        ++m_depth;
        const char* end = atom.front() == '('
                              ? repeatGroup(atom.substr(1, length - 2), repeats, 0, at, rest, then)
                              : repeatCharacter(atom, repeats, at, rest, then);
        --m_depth;
        return end;
    }

    /// The longest match among all numbers of repeats.
    const char* repeatCharacter(std::string_view atom, const Repeats& repeats, const char* at,
                                std::string_view rest, const Then& then)
    {
        const char* longest = nullptr;
        for (int count = 0; ++m_steps <= kMostSteps; ++count, ++at) {
            // The rest is tried at every permitted count, before the next character is read, so it
            // can also match at the end of the text. "a*ab" on "aab" fails with 0 and 2 repeats
            // and matches with 1.
            if (count >= repeats.least)
                if (const char* end = sequence(rest, at, then); end > longest)
                    longest = end;
            if (count >= repeats.most || at == m_textEnd || !matches(atom, *at))
                break;
        }
        return longest;
    }

    const char* repeatGroup(std::string_view group, const Repeats& repeats, int count, const char* at,
                            std::string_view rest, const Then& then)
    {
        // Stopping here is weighed against another round, and the longer match wins: "(ab)+" on
        // "ababx" could end at 2 but ends at 4.
        const char* longest = count >= repeats.least ? sequence(rest, at, then) : nullptr;
        if (count >= repeats.most)
            return longest;
        const char* more = anyOf(group, at, [&](const char* next) -> const char* {
            // A round that consumed nothing is refused, since "(a*)*" would otherwise repeat it at
            // the same place for ever.
            return next == at ? nullptr : repeatGroup(group, repeats, count + 1, next, rest, then);
        });
        return more > longest ? more : longest;
    }

    static bool matches(std::string_view atom, char c)
    {
        switch (atom.front()) {
        case '.':
            return true;
        case '\\':
            return matchesEscaped(atom[1], c);
        case '[': {
            const bool isNegated = atom.size() > 2 && atom[1] == '^';
            // Cuts off the brackets and the "^": "[^abc]" leaves "abc".
            return contains(atom.substr(isNegated ? 2 : 1, atom.size() - (isNegated ? 3 : 2)), c) !=
                   isNegated;
        }
        default:
            return atom.front() == c;
        }
    }

    const char* m_textEnd;
    int m_steps = 0;
    int m_depth = 0;
};

} // namespace

const char* tCompiledRegex::compile(const char* pattern)
{
    const std::size_t length = std::strlen(pattern);
    m_isGood = length <= kLongest;
    m_pattern = m_isGood ? pattern : "";
    // The end of the pattern on success, null when it is too long. A malformed pattern passes;
    // matching fails where it reaches the broken part.
    return m_isGood ? pattern + length : nullptr;
}

const char* tCompiledRegex::search(const char* text, int* length) const
{
    *length = -1;
    if (!m_isGood)
        return nullptr;
    // The "^" is taken off here, so it holds for all alternatives: "^a|b" looks for both at the
    // start only.
    const bool isAnchored = m_pattern.starts_with('^');
    const std::string_view pattern = std::string_view(m_pattern).substr(isAnchored);
    const char* textEnd = text + std::strlen(text);
    if (pattern.empty())
        return *length = 0, text;

    // Shared by all starts, so the step limit covers the search as a whole.
    Match match(textEnd);
    const auto whole = [](const char* end) { return end; };
    for (const char* start = text; start < textEnd && !match.hasGivenUp(); ++start) {
        const char* end = match.anyOf(pattern, start, whole);
        // Empty matches are passed over in favour of a later one with characters: "a*" on "bab"
        // finds the "a". A match found after giving up may not be the longest and is dropped.
        if (end > start && !match.hasGivenUp())
            return *length = static_cast<int>(end - start), start;
        if (isAnchored)
            break;
    }
    // Last comes an empty match at the very end: "x*" on "ab" gives length 0 there. An anchored
    // pattern gets this only in an empty text.
    if (!match.hasGivenUp() && (!isAnchored || text == textEnd) && match.anyOf(pattern, textEnd, whole))
        return *length = 0, textEnd;
    return nullptr;
}

const char* regex_search(const char* pattern, const char* text, int* length)
{
    tCompiledRegex regex;
    // The result needs no check, as search() finds nothing after a failed compile() and sets the
    // length to -1.
    regex.compile(pattern);
    return regex.search(text, length);
}
