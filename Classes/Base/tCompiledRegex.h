// A small matcher for patterns of up to 256 characters: ( | ) [ ^ ] { } * + ? . \ and a leading ^. Besides
// \d, \w and \s it knows \a (letters), \h (letters and digits), \l, \u and \x; capitals mean all but these.
// It takes the longest match from the first place where there is one, and gives up what would take too many
// steps.
//
//     int length = 0;
//     const char* found = regex_search("ab+", text, &length);
#pragma once

#include <string>

class tCompiledRegex
{
public:
    static constexpr std::size_t kLongest = 256;

    /// The end of the pattern; null for one that is too long.
    const char* compile(const char* pattern);
    /// Where the first match begins; null, and a length of −1, when there is none. An empty one is only found
    /// at the end of the text.
    const char* search(const char* text, int* length) const;

private:
    std::string m_pattern;
    bool m_isGood = false;
};

const char* regex_search(const char* pattern, const char* text, int* length);
