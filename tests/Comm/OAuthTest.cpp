/*
 * Checks OAuth signing and the sign-in that rests on it. The first three tests give fixed keys to
 * a bare signer and compare its signature, its header and the tokens it reads with expected text.
 * The last one runs a client against an HTTP server within the test, where each step feeds the
 * next: the request token leads to an address, the form found there is posted and yields a PIN,
 * and the PIN goes into the header that asks for the final token.
 */
#include "Net/zunoCurl.h"
#include "tests/EngineTest.h"

#include <httplib.h>

#include <thread>

namespace {

class OAuthTest : public EngineTest
{
protected:
    OAuthTest()
    {
        signer.consumerKey = "dpf43f3p2l4k3l03";
        signer.consumerSecret = "kd24iq12o263ja94";
    }

    oAuth signer;
};

} // namespace

TEST_F(OAuthTest, SignsAsTheStandardsExampleDoes)
{
    signer.tokenSecret = "pfsferu6ol9j7j98";
    const oAuth::Parameters parameters{
        {"file", "vacation.jpg"},
        {"size", "original"},
        {"oauth_consumer_key", "dpf43f3p2l4k3l03"},
        {"oauth_token", "nnpp935s01sl7vtp"},
        {"oauth_nonce", "kllo9940pd9333jh"},
        {"oauth_timestamp", "1191242096"},
        {"oauth_signature_method", "HMAC-SHA1"},
        {"oauth_version", "1.0"},
    };
    // The signature comes back percent-encoded, ready for a header: %2B, %2F and %3D stand for the
    // +, / and = of Base64.
    EXPECT_EQ(signer.getSignature(oAuth::GET, "http://photos.example.net/photos", parameters),
              "tR3%2BTy81lMeYAr%2FFid0kMTYa%2FWM%3D");
}

TEST_F(OAuthTest, HeaderNamesOnlyItsOwnParameters)
{
    // The PIN is set for all the headers below, so its absence from the plain one shows that
    // includePin decides, not an empty pin.
    signer.pin = "77";
    const auto header = [this](const std::string& url, const char* body, bool includePin) {
        Random::seed(1); // the same nonce for all
        return signer.getOAuthHeader(oAuth::POST, url, body, includePin);
    };
    const std::string plain = header("https://a.test/x", "", false);
    // The text stops inside the nonce, so whatever follows its first ten digits is accepted.
    const std::string start =
        R"(Authorization: OAuth oauth_consumer_key="dpf43f3p2l4k3l03",oauth_nonce="1700000000)";
    EXPECT_TRUE(plain.starts_with(start)) << plain;
    // No token has been set, and the header then leaves the parameter out instead of naming it
    // with an empty value.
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

TEST_F(OAuthTest, AUserAgreesAndTheClientHasItsToken)
{
    httplib::Server provider;
    // The handlers fill these on the server's thread before they reply, so they are complete once
    // the client's calls have returned.
    httplib::Params sent;
    std::string cookie, signedWith;
    provider.Get("/oauth/request_token", [](const auto&, httplib::Response& reply) {
        reply.set_content("oauth_token=first&oauth_token_secret=s1&ok=1", "text/plain");
    });
    provider.Get("/oauth/authorize", [](const auto&, httplib::Response& reply) {
        reply.set_header("Set-Cookie", "visit=9");
        reply.set_content(R"(<input name="authenticity_token" type="hidden" value="a+b" />)"
                          R"(<input name="oauth_token" type="hidden" value="first" />)",
                          "text/html");
    });
    provider.Post("/oauth/authorize", [&](const httplib::Request& request, httplib::Response& reply) {
        sent = request.params;
        cookie = request.get_header_value("Cookie");
        reply.set_content("<kbd class=\"code-desc\"><code>7788</code>", "text/html");
    });
    provider.Get("/oauth/access_token", [&](const httplib::Request& request, httplib::Response& reply) {
        signedWith = request.get_header_value("Authorization");
        reply.set_content("oauth_token=last&oauth_token_secret=s2&screen_name=ann", "text/plain");
    });
    const int port = provider.bind_to_any_port("127.0.0.1");
    std::jthread serving([&] { provider.listen_after_bind(); });

    zunoCurl client;
    client.setOAuthProvider("http://127.0.0.1:" + std::to_string(port));
    client.setZunoUsername("ann");
    client.setZunoPassword("a&b=c");
    std::string address;
    EXPECT_TRUE(client.oAuthRequestToken(address));
    EXPECT_TRUE(client.oAuthHandlePIN(address));
    EXPECT_TRUE(client.oAuthAccessToken());
    // The thread is joined when the test ends, before the provider is destroyed. Without the stop
    // that join would wait for ever.
    provider.stop();

    // Params is a multimap, so the token of the address and that of the hidden field both remain.
    // The values a+b and a&b=c arrive whole only if the client has escaped them: a bare + would be
    // read as a space, and a bare & would split the password.
    EXPECT_EQ(sent, (httplib::Params{{"authenticity_token", "a+b"},
                                     {"oauth_token", "first"}, // of the address
                                     {"oauth_token", "first"},
                                     {"session[password]", "a&b=c"},
                                     {"session[username_or_email]", "ann"}}));
    EXPECT_EQ(cookie, "visit=9");
    EXPECT_NE(signedWith.find("oauth_verifier=\"7788\""), std::string::npos);
    EXPECT_EQ(client.getOAuth().tokenKey, "last");
    EXPECT_EQ(client.getOAuth().screenName, "ann");
}
