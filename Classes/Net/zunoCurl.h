// An HTTP client around one transfer handle, for one thread at a time. It keeps its connection for the next
// request and always checks the server's certificate and name.
#pragma once

#include "Net/oAuth.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// Cookies by name, as one server knows the player.
using Cookies = std::map<std::string, std::string>;
/// "name=value; name=value", as a request carries them.
std::string cookieText(const Cookies& cookies);

class zunoCurl
{
public:
    zunoCurl();
    ~zunoCurl();
    /// A new client with the same settings.
    std::unique_ptr<zunoCurl> clone() const;

    bool isCurlInit() const { return m_handle != nullptr; }

    /// 0 on success, else the transfer library's code. The status of the reply does not matter here.
    int performPost(const std::string& url, const std::string& body, bool gzip);
    bool performGet(const std::string& url);
    bool performDelete(const std::string& url);
    const std::string& getLastWebResponse() const { return m_response; }
    /// A GET beside the queue of actions: on a fresh connection, and a status from 400 on is a failure. It
    /// must be over within the seconds, unless they are 0.
    bool performFetch(const std::string& url, double mostSeconds = 0);
    /// The same into a file, however long it takes. The file is there only when all of it has arrived;
    /// until then its name has the ending.
    bool performDownload(const std::string& url, const std::string& file, const char* ending = ".part");
    /// Bytes of the download so far. Any thread may ask.
    std::int64_t received() const { return m_received; }
    void resetReceived() { m_received = 0; }
    /// What the library says of the last failure; empty after a success.
    std::string getLastCurlError() const;
    /// Whether the last transfer failed because the server could not prove who it is.
    bool isServerDistrusted() const { return m_distrusted; }

    /// Sent with every request from now on.
    void setCookies(Cookies cookies) { m_cookies = std::move(cookies); }
    /// What the last reply has set.
    Cookies receivedCookies() const;

    /// Seconds to connect: 5 at first, 5 more after each failed try.
    void increaseTimeOut();
    void resetTimeOut();

    /// A file with the certificate authorities to trust; empty: those of the machine.
    void setAuthorities(const std::string& file) { m_authorities = file; }
    /// Asked during a transfer; true ends it at once.
    void setAbandoned(std::function<bool()> isAbandoned) { m_isAbandoned = std::move(isAbandoned); }
    /// A transfer that stands still for longer ends.
    void setStillSeconds(double seconds) { m_mostStillSeconds = seconds; }
    /// A longer response, once unpacked, fails its transfer.
    void setLargestResponse(std::size_t bytes) { m_largestResponse = bytes; }
    /// A few, and only to web addresses.
    void followRedirects();

    // Empty values change nothing.
    void setProxyServerIp(const std::string& ip);
    void setProxyServerPort(const std::string& port);
    void setProxyUserName(const std::string& name);
    void setProxyPassword(const std::string& password);
    void setZunoUsername(const std::string& name);
    void setZunoPassword(const std::string& password);

    // --- Tokens of an OAuth 1.0 provider, in this order (zunoCurlOAuth.cpp) --------------------------------
    // They end up in the signer. False when the provider's answer lacks what the step is for.

    /// The signer's consumer key and secret are those that this provider has given.
    oAuth& getOAuth() { return m_signer; }
    /// Over HTTPS, unless the host comes with its scheme.
    void setOAuthProvider(const std::string& host);
    bool oAuthRequestToken(std::string& authorizeUrl);
    /// Agrees in the user's name, with his name and password as set above.
    bool oAuthHandlePIN(const std::string& authorizeUrl);
    bool oAuthAccessToken();

private:
    struct Settings
    {
        std::string proxyIp, proxyPort, proxyUser, proxyPassword, user, password;
    };

    void prepareStandardParams(const std::string& url);
    void prepareFetch(const std::string& url, double mostSeconds);
    void prepareCurlProxy();
    void prepareCurlUserPass();
    bool performGetInternal(const std::string& url, const std::string& header);
    int perform(const std::vector<std::string>& headers);
    bool goesOn(std::int64_t moved);
    static std::size_t curlCallback(const char* data, std::size_t size, std::size_t count, void* client);

    void* m_handle = nullptr;
    std::unique_ptr<char[]> m_error;
    std::string m_response;
    std::string m_sentCookies;
    Cookies m_cookies;
    Settings m_settings;
    oAuth m_signer;
    std::string m_provider;
    std::string m_authorities;
    bool m_distrusted = false;
    std::function<bool()> m_isAbandoned;
    std::atomic<std::int64_t> m_received = 0;
    std::int64_t m_moved = 0; ///< bytes in both directions
    std::chrono::steady_clock::time_point m_lastMove;
    double m_mostStillSeconds = std::numeric_limits<double>::infinity();
    std::size_t m_largestResponse = 32 << 20;
    int m_connectSeconds;
};
