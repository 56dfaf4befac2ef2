#include "Net/oAuth.h"

#include "tests/EngineTest.h"

namespace {

class OAuthTest : public EngineTest
{
protected:
    OAuthTest()
    {
        signer.consumerKey = "dpf43f3p2l4k3l03";
        signer.consumerSecret = "kd94hf93k423kf44";
    }

    oAuth signer;
};

} // namespace

TEST_F(OAuthTest, SignsAsTheStandardsExampleDoes)
{
    signer.tokenSecret = "pfkkdhi9sl3r4s00";
    const oAuth::Parameters parameters{
        {"file", "vacation.jpg"},
        {"size", "original"},
        {"oauth_consumer_key", "dpf43f3p2l4k3l03"},
        {"oauth_token", "nnch734d00sl2jdk"},
        {"oauth_nonce", "kllo9940pd9333jh"},
        {"oauth_timestamp", "1191242096"},
        {"oauth_signature_method", "HMAC-SHA1"},
        {"oauth_version", "1.0"},
    };
    EXPECT_EQ(signer.getSignature(oAuth::GET, "http://photos.example.net/photos", parameters),
              "tR3%2BTy81lMeYAr%2FFid0kMTYa%2FWM%3D");
}

TEST_F(OAuthTest, HeaderNamesOnlyItsOwnParameters)
{
    signer.pin = "77";
    const auto header = [this](const std::string& url, const char* body, bool includePin) {
        Random::seed(1); // the same nonce for all
        return signer.getOAuthHeader(oAuth::POST, url, body, includePin);
    };
    const std::string plain = header("https://a.test/x", "", false);
    const std::string start =
        R"(Authorization: OAuth oauth_consumer_key="dpf43f3p2l4k3l03",oauth_nonce="1700000000)";
    EXPECT_TRUE(plain.starts_with(start)) << plain;
    EXPECT_EQ(plain.find("oauth_token"), std::string::npos);
    EXPECT_EQ(plain.find("oauth_verifier"), std::string::npos);
    EXPECT_NE(header("https://a.test/x", "", true).find(R"(oauth_verifier="77")"), std::string::npos);

    const std::string query = header("https://a.test/x?size=big", "", false);
    EXPECT_EQ(query.find("size"), std::string::npos);
    EXPECT_NE(query, plain) << "the query is signed";
    EXPECT_EQ(query, header("https://a.test/x", "size=big", false)) << "as a form is";
}

TEST_F(OAuthTest, TokensComeFromTheReply)
{
    EXPECT_FALSE(signer.extractOAuthTokenKeySecret(""));
    EXPECT_TRUE(
        signer.extractOAuthTokenKeySecret("oauth_token=key&oauth_token_secret=secret&screen_name=ann"));
    EXPECT_EQ(signer.tokenKey, "key");
    EXPECT_EQ(signer.tokenSecret, "secret");
    EXPECT_EQ(signer.screenName, "ann");
}
