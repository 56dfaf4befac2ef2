/*
 * Checks three text helpers: printf-like formatting that copes with 20,000 characters, random
 * GUIDs, and timestamps with random digits at their end.
 */
#include "Base/make_guid.h"
#include "Base/make_string.h"
#include "Shell/ApiUtil.h"

#include "tests/EngineTest.h"

#include <regex>

TEST(TextHelpers, FormatsTextsOfAnyLength)
{
    EXPECT_EQ(make_string::format("%05d %s", 42, "farm"), "00042 farm");
    EXPECT_EQ(make_string::format("%s", ""), "");
    EXPECT_EQ(make_string::format("%20000d", 1), std::string(19'999, ' ') + "1");
}

TEST(TextHelpers, GuidsAreRandom)
{
    const std::string guid = make_guid::getGuid();
    // The fixed 4 and the [89ab] are the version and variant digits of a random UUID.
    EXPECT_TRUE(std::regex_match(
        guid, std::regex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}")))
        << guid;
    EXPECT_NE(guid, make_guid::getGuid());
}

using TimestampTest = EngineTest;

TEST_F(TimestampTest, EndsInFiveDigits)
{
    std::set<std::string> stamps;
    for (int i = 0; i < 100; ++i) {
        const std::string stamp = ApiUtil::generateTimestampWithRandomPostfix();
        EXPECT_TRUE(std::regex_match(stamp, std::regex("1700000000[0-9]{5}"))) << stamp;
        stamps.insert(stamp);
    }
    // A hundred draws from 100,000 endings may repeat now and then, so a few doubles are allowed.
    EXPECT_GT(stamps.size(), 90u);
}
