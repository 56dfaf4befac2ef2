/*
 * Pins down what regex_search() finds and how it behaves on hard input. It returns a pointer into
 * the text, or null, and writes the length of the match through its last argument. Each case in
 * the table runs through the same loop; the second test adds long texts and patterns.
 */
#include "Base/tCompiledRegex.h"

#include <gtest/gtest.h>

namespace {

TEST(RegexTest, TheLongestMatchFromTheFirstPlaceIsFound)
{
    const struct
    {
        const char* pattern;
        const char* text;
        // Place and length count bytes, so the two-byte letter after "caf" is found at 3 with
        // length 2. Both are -1 where nothing matches or the pattern is broken, like a lone
        // bracket.
        int at;
        int length;
    } cases[] = {
        {"ab+", "xabbbc", 1, 4},
        {"^b", "ab", -1, -1},
        {"b", "ab", 1, 1},
        {"(cat|dog)s?", "dogs", 0, 4},
        {"\\d{2,3}", "a12345", 1, 3},
        {"x*", "abc", 3, 0},
        {"", "abc", 0, 0},
        {"[^a-c]+", "abcxyz", 3, 3},
        {"a.c", "abc", 0, 3},
        {"\\.", "a.b", 1, 1},
        {"(a|ab)(c|bcd)", "abcd", 0, 4},
        {"a{2}", "aaa", 0, 2},
        {"\\u\\l+", "my Farm", 3, 4},
        {"(", "(", -1, -1},
        {"[\\d_]+", "a1_2", 1, 3},
        {"\xC3\xA9", "caf\xC3\xA9", 3, 2},
        {"cat|dog", "a dog", 2, 3},
        {"a{2", "xa{2", 1, 3},
    };
    for (const auto& [pattern, text, at, expected] : cases) {
        SCOPED_TRACE(pattern);
        int length = 0;
        const char* found = regex_search(pattern, text, &length);
        EXPECT_EQ(found ? found - text : -1, at);
        EXPECT_EQ(length, expected);
    }
}

TEST(RegexTest, NoPatternHangsTheGame)
{
    // The nested repeats would take a backtracking search exponential time on this text, since the
    // match can only fail at its end.
    int length = 0;
    const std::string many(100'000, 'a');
    EXPECT_FALSE(regex_search("(a+)+(a+)+b", many.c_str(), &length));
    EXPECT_FALSE(regex_search("(a|aa)+$", many.c_str(), &length));
    EXPECT_EQ(regex_search("a*", many.c_str(), &length), many.c_str());
    EXPECT_EQ(length, 100'000);
    EXPECT_FALSE(regex_search("a{100001}", many.c_str(), &length));
    EXPECT_FALSE(regex_search("a*", std::string(2'000'000, 'a').c_str(), &length)) << "no part of a match";
    // The text has letters enough for this one, so it is the pattern's own length that is refused.
    EXPECT_FALSE(regex_search(std::string(257, 'a').c_str(), many.c_str(), &length));
}

} // namespace
