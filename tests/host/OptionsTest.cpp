/*
 * Checks how command-line words become options: values that land in their fields, nonsense that is
 * refused with a fault text, and a language that falls back on the locale of the machine. The
 * tests pass bare words to a helper, which completes them to an argument list and returns an empty
 * optional when they are refused. The last test works through environment variables, which belong
 * to the whole process, so it has to tidy up after itself.
 */
#include "host/Options.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

using host::Options;

std::optional<Options> read(std::vector<const char*> words, std::string* fault = nullptr)
{
    // The first entry of an argument list is the program's own name, so {"--size", "big"} arrives
    // as three words.
    words.insert(words.begin(), "tobbinmoor");
    std::string ignored;
    return Options::read(static_cast<int>(words.size()), words.data(), fault ? *fault : ignored);
}

TEST(OptionsTest, ValuesGoWhereTheyBelong)
{
    const auto options = read({"--size", "2048x1536", "--gallery", "--play", "a.play", "--lang", "ko"});
    ASSERT_TRUE(options);
    EXPECT_EQ(options->frame, (engine::Size{2048, 1536}));
    EXPECT_TRUE(options->gallery);
    // The word after --gallery is --play, which is an option and not a page, so the page stays
    // empty.
    EXPECT_EQ(options->galleryPage, "");
    EXPECT_EQ(options->script, "a.play");
    EXPECT_EQ(options->language, "ko");
    EXPECT_EQ(read({"--gallery", "map"})->galleryPage, "map");
}

TEST(OptionsTest, NonsenseIsNamed)
{
    for (const auto& words :
         std::vector<std::vector<const char*>>{{"--size"},
                                               {"--size", "big"},
                                               {"--size", "800"},
                                               {"--size", "800x"},
                                               {"--size", "8x6"},
                                               {"--size", "800x600x"},
                                               {"--play"},
                                               {"--play", "--gallery"},
                                               {"--permission", "maybe"},
                                               {"--platform", "refused,sunny"},
                                               {"--farm", "grown", "--server", "https://a.test"},
                                               {"--fly"},
                                               {"a.play"}}) {
        std::string fault;
        EXPECT_FALSE(read(words, &fault)) << words[0];
        // The fault has to name the first word of the row, also where two options only clash with
        // each other, as --farm and --server do.
        EXPECT_NE(fault.find(words[0]), std::string::npos) << fault;
    }
}

TEST(OptionsTest, ThePlayerGetsTheLanguageOfHisMachine)
{
    // Unset so that the shell in which the tests run has no say in the result.
    unsetenv("LANGUAGE");
    for (const auto& [locale, language] :
         {std::pair{"ko_KR.UTF-8", "ko-kr"}, {"zh_TW", "zh-tw"}, {"ja", "ja"}, {"C.UTF-8", "c"}}) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(read({})->language, language) << locale;
    }
    setenv("LC_ALL", "ko_KR", 1);
    EXPECT_EQ(read({"--lang", "en"})->language, "en");
    // A script fixes the language to English, although the locale is still Korean here.
    EXPECT_EQ(read({"--play", "a.txt"})->language, "en");
    // Left in place, it would reach later tests of the same process.
    unsetenv("LC_ALL");
}

} // namespace
