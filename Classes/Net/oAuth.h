// Signs requests to an OAuth 1.0 provider with HMAC-SHA1.
#pragma once

#include <map>
#include <string>
#include <string_view>

class oAuth
{
public:
    enum RequestType
    {
        GET,
        POST,
        DELETE
    };
    using Parameters = std::map<std::string, std::string>;

    std::string consumerKey;
    std::string consumerSecret;
    std::string tokenKey;
    std::string tokenSecret;
    std::string pin; ///< the provider's proof that the user agreed
    std::string screenName;

    /// The whole header line. The body is a form whose values are encoded already. Empty when signing failed.
    std::string getOAuthHeader(RequestType type, const std::string& url, std::string_view body,
                               bool includePin) const;
    /// Takes the token, its secret and the user's name from a provider's reply. False when it is empty.
    bool extractOAuthTokenKeySecret(std::string_view reply);

    /// Of all parameters, for an address without any. Encoded; empty when signing failed.
    std::string getSignature(RequestType type, const std::string& url, const Parameters& parameters) const;

private:
    Parameters ownParameters(bool includePin) const;
};
