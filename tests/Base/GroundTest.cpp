// The ground that all features stand on.
#include "Base/Singleton.h"
#include "Base/plainNames.h"
#include "Base/readTime.h"
#include "tests/EngineTest.h"
#include "tests/Folders.h"

#include <filesystem>
#include <fstream>
#include <regex>

namespace {

using GroundTest = EngineTest;

// The folders are taken from the lowest to the highest. Each may include itself, those before it
// and the engine, but none that comes later.
TEST_F(GroundTest, NoFolderIncludesUpwards)
{
    namespace fs = std::filesystem;
    // Captures what stands between the opening quote and the first slash or closing quote:
    // "Net/a.h" gives Net, "Engine.h" gives the whole name. Includes in angle brackets do not
    // match and are passed over.
    const std::regex include(R"(\s*#\s*include\s*"([^"/]*).*)");
    std::set<std::string> allowed{"Engine.h", "engine"};
    for (const char* folder : {"Base", "Net", "Toolkit"}) {
        // Added before its files are read, so a folder may include itself. Net is still absent
        // while Base is read.
        allowed.insert(folder);
        int seen = 0;
        for (const auto& file :
             fs::recursive_directory_iterator(fs::path(resourcesFolder()) / "../Classes" / folder)) {
            std::ifstream source(file.path());
            std::smatch found;
            for (std::string line; std::getline(source, line);) {
                if (!std::regex_match(line, found, include))
                    continue;
                ++seen;
                EXPECT_TRUE(allowed.contains(found[1])) << file.path().lexically_normal() << ": " << line;
            }
        }
        // If nothing was matched, the checks above would have passed without testing anything.
        EXPECT_GT(seen, 0) << folder;
    }
}

TEST_F(GroundTest, NoTimeOfTheServerIsReadUnbounded)
{
    namespace fs = std::filesystem;
    // Finds a direct read such as json::integer(row, "end_time"). The plain search for the ending
    // below comes first and spares most lines the slower expression.
    const std::regex unbounded(R"(json::integer\([^()]*_time"\))");
    for (const auto& file : fs::recursive_directory_iterator(fs::path(resourcesFolder()) / "../Classes")) {
        std::ifstream source(file.path());
        for (std::string line; file.is_regular_file() && std::getline(source, line);)
            EXPECT_FALSE(line.find("_time\"") != std::string::npos && std::regex_search(line, unbounded))
                << file.path().lexically_normal() << " should call readTime(): " << line;
    }

    Json::Value times;
    // One ordinary time and two extremes: 1e300 fits no 64-bit integer, and the last is the
    // smallest there is.
    json::parse(R"({"now": 1800000000, "never": 1e300, "ever": -9223372036854775808})", times);
    EXPECT_EQ(readTime(times, "now"), 1'800'000'000);
    // The bounds must lie close enough together that their difference can be multiplied by a
    // million without overflow.
    EXPECT_LT(readTime(times, "never") - readTime(times, "ever"), INT64_MAX / 1'000'000);
    EXPECT_GT(readTime(times, "never"), INT32_MAX);
    EXPECT_LT(readTime(times, "ever"), 0);
}

struct Older : Singleton<Older>
{
    int value = 1;
    static inline std::string& g_story = classWide<std::string>("first");
};

// Its destructor asks for the older singleton, which shows whether that one is still there during
// the reset. The result is an ordinary static, so it outlives both.
struct Younger : RefCounted, Singleton<Younger>
{
    ~Younger() override { seenAtTheEnd = Older::instance()->value; }
    static inline int seenAtTheEnd = 0;
};

TEST_F(GroundTest, OneCallResetsAllManagers)
{
    Older::instance()->value = 2;
    Older::g_story = "changed";
    // A weak reference, so the test itself does not keep the object alive.
    const Weak<Younger> younger = Younger::instance();
    frames(1);
    EXPECT_TRUE(younger);

    resetSingletons();
    EXPECT_FALSE(younger);
    // The 2 set above proves that the younger went first. A new Older made during the reset would
    // have shown 1.
    EXPECT_EQ(Younger::seenAtTheEnd, 2);
    EXPECT_EQ(Older::instance()->value, 1);
    EXPECT_EQ(Older::g_story, "first");
}

TEST_F(GroundTest, DownloadedNamesLeadNowhereElse)
{
    using namespace std::string_literals;
    for (const std::string& name : {"pack_01.zip"s, "가을 1"s})
        EXPECT_TRUE(isPlainFileName(name)) << name;
    // The suffix makes these real strings: "a\0.png" keeps its zero byte and what follows, where a
    // bare pointer would end after the harmless "a".
    for (const std::string& name :
         {""s, ".."s, ".hidden"s, "a/b"s, "/a"s, "a\\b"s, "a\0.png"s, "a\n"s, std::string(300, 'a')})
        EXPECT_FALSE(isPlainFileName(name)) << name;

    // The scheme may be in capitals, but a host must follow it, and spaces or line breaks are
    // refused.
    for (const char* address : {"http://a.test", "HTTPS://a.test/b?c=%20"})
        EXPECT_TRUE(isWebAddress(address)) << address;
    for (const char* address : {"", "https://", "http:///etc", "file:///etc", "httpx://a",
                                "javascript:http://a", "http://a b", "http://a\r\nb"})
        EXPECT_FALSE(isWebAddress(address)) << address;
}

} // namespace
