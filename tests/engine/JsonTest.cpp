/*
 * Reads, queries and writes JSON through the helpers in json. Accessors never fail: a missing
 * member or a wrong type gives 0, false, an empty text or an empty list. Parsing is strict and
 * refuses whatever is not one whole object or array, while the relaxed kind also takes comments.
 * Writing is stable, with sorted members and a line break at the end.
 */
#include "engine/Json.h"

#include <gtest/gtest.h>

#include <limits>

using namespace engine;

namespace {

Json::Value parsed(std::string_view text)
{
    Json::Value value;
    std::string fault;
    EXPECT_TRUE(json::parse(text, value, &fault)) << text << ": " << fault;
    return value;
}

} // namespace

// Fractions are cut towards zero, so -2.9 gives -2, and numbers beyond 64 bits stop at the nearest
// limit. 9007199254740993 is 2^53 + 1, exact as an integer but one less as a double. A flag looks
// at the number itself: 0.5 is true although its integer is 0. Nothing is converted between texts,
// booleans and numbers.
TEST(JsonTest, AccessorsTakeAnything)
{
    constexpr auto kMost = std::numeric_limits<std::int64_t>::max();
    constexpr auto kLeast = std::numeric_limits<std::int64_t>::min();
    const struct
    {
        const char* json;
        std::int64_t integer;
        double real;
        bool flag;
        const char* text;
    } cases[] = {
        {"7", 7, 7, true, ""},
        {"-2.9", -2, -2.9, true, ""},
        {"9007199254740993", 9007199254740993, 9007199254740992.0, true, ""},
        {"9223372036854775808", kMost, 9223372036854775808.0, true, ""},
        {"-1e300", kLeast, -1e300, true, ""},
        {"0", 0, 0, false, ""},
        {"0.5", 0, 0.5, true, ""},
        {"true", 0, 0, true, ""},
        {"false", 0, 0, false, ""},
        {"null", 0, 0, false, ""},
        {"\"12\"", 0, 0, false, "12"},
        {"[1]", 0, 0, false, ""},
        {"{\"a\": 1}", 0, 0, false, ""},
    };
    for (const auto& [text, integer, real, flag, string] : cases) {
        const Json::Value object = parsed(std::string("{\"key\": ") + text + "}");
        EXPECT_EQ(json::integer(object, "key"), integer) << text;
        EXPECT_EQ(json::real(object, "key"), real) << text;
        EXPECT_EQ(json::flag(object, "key"), flag) << text;
        EXPECT_EQ(json::text(object, "key"), string) << text;
    }
}

TEST(JsonTest, MissingMembersAndElementsAreNull)
{
    const Json::Value value = parsed(R"({"list": [1, [2]], "text": "x"})");
    EXPECT_EQ(json::integer(json::element(json::list(value, "list"), 0)), 1);
    EXPECT_TRUE(json::element(json::list(value, "list"), 2).isNull());
    EXPECT_TRUE(json::element(value, 0).isNull());
    EXPECT_TRUE(json::member(value, "absent").isNull());
    EXPECT_TRUE(json::member(json::list(value, "list"), "text").isNull());
    // A list is an empty array and not null even where a text stands, so callers can loop over it
    // without asking.
    for (const char* key : {"text", "absent"})
        EXPECT_EQ(json::list(value, key), Json::Value(Json::arrayValue)) << key;
}

TEST(JsonTest, OnlyWholeTextsAreRead)
{
    using namespace std::string_view_literals;
    // Far too deep for a parser that calls itself once per bracket; it has to be refused as a
    // fault and must not use up the stack.
    const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    const std::string_view broken[] = {"",         "7",       "\"text\"", "{",        "{\"a\": 1,}",
                                       "{'a': 1}", "[1] [2]", "{} x",     "{}\0{}"sv, "[1, // one\n 2]",
                                       "/* */ {}", "[NaN]",   "[,1]",     deep};
    for (const std::string_view text : broken) {
        // Starts with a value, so the check below shows that a failed parse clears what was there.
        Json::Value value = 5;
        std::string fault;
        EXPECT_FALSE(json::parse(text, value, &fault)) << text.substr(0, 20);
        EXPECT_TRUE(value.isNull());
        EXPECT_NE(fault, "");
        EXPECT_EQ(fault.find('\n'), std::string::npos) << "a fault has to fit into a log line";
    }
}

TEST(JsonTest, RelaxedTextsMayHaveComments)
{
    Json::Value value;
    EXPECT_TRUE(json::parseRelaxed("// hens\n{\"hens\": 3 /* white */}\n// end\n", value));
    EXPECT_EQ(json::integer(value, "hens"), 3);
    EXPECT_EQ(json::compact(value), "{\"hens\":3}\n") << "comments are not kept";
    EXPECT_FALSE(json::parseRelaxed("{} {}", value));
}

// Capitals sort before small letters, and a10 before a2 because 1 is less than 2; the digits are
// not read as numbers. Korean stays as it is, while the line break in it is escaped.
TEST(JsonTest, WritesMembersInByteOrder)
{
    const Json::Value value =
        parsed(R"({"b": 9007199254740993, "a10": "농장\n", "a2": [], "B": {"x": 0.5}})");
    EXPECT_EQ(json::compact(value),
              "{\"B\":{\"x\":0.5},\"a10\":\"농장\\n\",\"a2\":[],\"b\":9007199254740993}\n");
    EXPECT_EQ(json::indented(value), R"({
    "B" : 
    {
        "x" : 0.5
    },
    "a10" : "농장\n",
    "a2" : [],
    "b" : 9007199254740993
}
)");
    EXPECT_EQ(parsed(json::indented(value)), value);
}
