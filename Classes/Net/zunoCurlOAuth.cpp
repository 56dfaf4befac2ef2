#include "Base/urlencode.h"
#include "Net/zunoCurl.h"

#include <curl/curl.h>

#include <optional>
#include <string_view>
#include <utility>

namespace {

constexpr std::string_view kBeforeAuthenticityToken = R"(authenticity_token" type="hidden" value=")";
constexpr std::string_view kBeforeToken = R"(oauth_token" type="hidden" value=")";
constexpr std::string_view kAfterToken = R"(" />)";
constexpr std::string_view kBeforePin = "code-desc\"><code>";
constexpr std::string_view kAfterPin = "</code>";

std::optional<std::string> between(std::string_view page, std::string_view before, std::string_view after)
{
    const std::size_t found = page.find(before);
    if (found == page.npos)
        return std::nullopt;
    page.remove_prefix(found + before.size());
    const std::size_t end = page.find(after);
    return end == page.npos ? std::nullopt : std::optional<std::string>(page.substr(0, end));
}

} // namespace

void zunoCurl::setOAuthProvider(const std::string& host)
{
    m_provider = (host.find("//") == host.npos ? "https://" : "") + host;
}

bool zunoCurl::performGetInternal(const std::string& url, const std::string& header)
{
    if (!m_handle)
        return false;
    prepareStandardParams(url);
    return perform({header}) == CURLE_OK;
}

bool zunoCurl::oAuthRequestToken(std::string& authorizeUrl)
{
    const std::string url = m_provider + "/oauth/request_token";
    if (!performGetInternal(url, m_signer.getOAuthHeader(oAuth::GET, url, {}, false)) ||
        !m_signer.extractOAuthTokenKeySecret(m_response))
        return false;
    authorizeUrl = m_provider + "/oauth/authorize?oauth_token=" + m_signer.tokenKey;
    return true;
}

bool zunoCurl::oAuthHandlePIN(const std::string& authorizeUrl)
{
    if (!performGetInternal(authorizeUrl, m_signer.getOAuthHeader(oAuth::GET, authorizeUrl, {}, false)))
        return false;
    const auto authenticity = between(m_response, kBeforeAuthenticityToken, kAfterToken);
    const auto token = between(m_response, kBeforeToken, kAfterToken);
    if (!authenticity || !token)
        return false;

    // Encoded, or an "&" in a password would be another field.
    const std::string form = "oauth_token=" + urlencode(*token) +
                             "&authenticity_token=" + urlencode(*authenticity) +
                             "&session[username_or_email]=" + urlencode(m_settings.user) +
                             "&session[password]=" + urlencode(m_settings.password);
    // The page's form is good only for whom it was given to.
    const Cookies before = std::exchange(m_cookies, receivedCookies());
    prepareStandardParams(authorizeUrl);
    m_cookies = before;
    curl_easy_setopt(m_handle, CURLOPT_POST, 1L);
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(form.size()));
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDS, form.data());
    if (perform({m_signer.getOAuthHeader(oAuth::POST, authorizeUrl, form, false)}) != CURLE_OK)
        return false;
    const auto pin = between(m_response, kBeforePin, kAfterPin);
    m_signer.pin = pin.value_or(m_signer.pin);
    return pin.has_value();
}

bool zunoCurl::oAuthAccessToken()
{
    const std::string url = m_provider + "/oauth/access_token";
    return performGetInternal(url, m_signer.getOAuthHeader(oAuth::GET, url, {}, true)) &&
           m_signer.extractOAuthTokenKeySecret(m_response);
}
