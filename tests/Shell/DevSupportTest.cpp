/*
 * Checks how DevServer::parse splits an address into scheme and host, and that it yields nothing
 * for one without a scheme or leading slashes.
 */
#include "Shell/DevSupport.h"

#include "tests/EngineTest.h"

namespace {

using DevSupportTest = EngineTest;

} // namespace

TEST_F(DevSupportTest, AServerIsASchemeAndAHost)
{
    // A path is cut off, a port stays with the host, and an address that begins with two slashes
    // gets https.
    const struct
    {
        const char *url, *scheme, *host;
    } cases[] = {{"https://farm.test/path/x", "https://", "farm.test"},
                 {"http://farm.test:8080", "http://", "farm.test:8080"},
                 {"//farm.test/", "https://", "farm.test"}};
    for (const auto& each : cases) {
        const auto server = DevServer::parse("dev_KR", each.url);
        ASSERT_TRUE(server) << each.url;
        EXPECT_EQ(server->scheme, each.scheme);
        EXPECT_EQ(server->host, each.host);
    }
    EXPECT_FALSE(DevServer::parse("dev_KR", "farm.test"));
}
