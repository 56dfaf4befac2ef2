/*
 * Signs HTTP requests with OAuth 1.0 and HMAC-SHA1. getOAuthHeader() gathers the protocol's own
 * parameters with those of the body and the query, has getSignature() sign them all, and puts only
 * its own and the signature into the header. Token, secret and screen name come from a server's
 * reply through extractOAuthTokenKeySecret() and enter the headers made after it.
 */
#include "Net/oAuth.h"

#include "Base/base64.h"
#include "Base/make_string.h"
#include "Base/urlencode.h"
#include "Engine.h"
#include "engine/Clock.h"

#include <algorithm>

#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace {

// Indexed by RequestType, so both must keep the same order.
constexpr const char* kMethods[] = {"GET", "POST", "DELETE"};
constexpr unsigned kNonceTails = 1000;

oAuth::Parameters formValues(std::string_view form)
{
    oAuth::Parameters values;
    while (!form.empty()) {
        const std::string_view pair = form.substr(0, form.find('&'));
        const std::size_t equals = pair.find('=');
        // Splits at the first equals sign, so a value may contain more of them. A pair without one
        // is dropped, and values stay encoded as they came.
        if (equals != std::string_view::npos)
            values.emplace(pair.substr(0, equals), pair.substr(equals + 1));
        // The last pair has no '&' after it, and the minimum keeps the step within the text.
        form.remove_prefix(std::min(pair.size() + 1, form.size()));
    }
    return values;
}

std::string joined(const oAuth::Parameters& parameters, const char* separator, const char* quote)
{
    std::string text;
    // Gives a="1",b="2" for the header and a=1&b=2 for signing, in the order of Parameters, on
    // which the signature depends.
    for (const auto& [name, value] : parameters)
        text += (text.empty() ? "" : separator) + name + "=" + quote + value + quote;
    return text;
}

std::string hmacSha1(const std::string& key, const std::string& text)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!HMAC(EVP_sha1(), key.data(), static_cast<int>(key.size()),
              reinterpret_cast<const unsigned char*>(text.data()), text.size(), digest, &size))
        return {};
    return {digest, digest + size};
}

} // namespace

std::string oAuth::getOAuthHeader(RequestType type, const std::string& url, std::string_view body,
                                  bool includePin) const
{
    const std::size_t question = url.find('?');
    Parameters own = ownParameters(includePin);
    Parameters all = own;
    // merge() leaves names that are already there, so a body value cannot replace one of the
    // protocol's own.
    all.merge(formValues(body));
    if (question != std::string::npos)
        for (const auto& [name, value] : formValues(url.substr(question + 1)))
            all.emplace(name, urlencode(value));

    // Without a '?' question is npos and the whole address is taken.
    const std::string signature = getSignature(type, url.substr(0, question), all);
    if (signature.empty())
        return {};
    // Added after signing, since the signature cannot cover itself.
    own["oauth_signature"] = signature;
    return "Authorization: OAuth " + joined(own, ",", "\"");
}

oAuth::Parameters oAuth::ownParameters(bool includePin) const
{
    // Read once, so that nonce and timestamp carry the same second.
    const std::string now = std::to_string(Clock::seconds());
    Parameters parameters{
        {"oauth_consumer_key", consumerKey},
        {"oauth_nonce", now + make_string::format("%x", Random::below(kNonceTails))},
        {"oauth_signature_method", "HMAC-SHA1"},
        {"oauth_timestamp", now},
        {"oauth_version", "1.0"},
    };
    // Before a token has been obtained, the parameter is left out of both header and signature.
    if (!tokenKey.empty())
        parameters["oauth_token"] = tokenKey;
    if (includePin && !pin.empty())
        parameters["oauth_verifier"] = pin;
    return parameters;
}

std::string oAuth::getSignature(RequestType type, const std::string& url, const Parameters& parameters) const
{
    const std::string text =
        std::string(kMethods[type]) + "&" + urlencode(url) + "&" + urlencode(joined(parameters, "&", ""));
    // The '&' in the key stays even while tokenSecret is empty. Base64 can contain '+', '/' and
    // '=', hence the encoding.
    return urlencode(base64_encode(hmacSha1(consumerSecret + "&" + tokenSecret, text)));
}

bool oAuth::extractOAuthTokenKeySecret(std::string_view reply)
{
    // Fields that the reply lacks keep their old values. The result tells whether there was a
    // reply, not whether it held a token.
    const Parameters values = formValues(reply);
    const auto take = [&](const char* name, std::string& field) {
        if (const auto found = values.find(name); found != values.end())
            field = found->second;
    };
    take("oauth_token", tokenKey);
    take("oauth_token_secret", tokenSecret);
    take("screen_name", screenName);
    return !reply.empty();
}
