#include "Net/zunoCurl.h"

#include <curl/curl.h>

#include <filesystem>
#include <fstream>
#include <sstream>
#include <utility>

namespace {

constexpr int kFirstConnectSeconds = 5;
constexpr int kMoreConnectSeconds = 5;
constexpr long kTransferSeconds = 300;
constexpr long kFetchConnectSeconds = 10;
constexpr std::int64_t kLargestDownload = 1 << 30;
constexpr long kMostRedirects = 5;
constexpr const char* kJsonHeader = "content-type:application/json;";
constexpr const char* kGzipHeader = "Content-Encoding: gzip";
constexpr const char* kForgetAllCookies = "ALL";

std::string joined(const std::string& first, const std::string& second)
{
    return first + ":" + second;
}

struct OpenDownload
{
    std::ofstream file;
    std::atomic<std::int64_t>& received;
};

std::size_t writeDownload(const char* data, std::size_t size, std::size_t count, void* target)
{
    auto& [file, received] = *static_cast<OpenDownload*>(target);
    received += static_cast<std::int64_t>(size * count);
    const bool isTaken = received <= kLargestDownload && file.write(data, static_cast<long>(size * count));
    return isTaken ? size * count : 0;
}

CURL* newHandle()
{
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    return isReady == CURLE_OK ? curl_easy_init() : nullptr;
}

/// A line of a cookie file: domain, subdomains, path, secure, expiry, name, value.
void readCookieLine(const char* line, Cookies& cookies)
{
    std::istringstream fields(line);
    std::string field, name, value;
    for (int i = 0; i < 5; ++i)
        std::getline(fields, field, '\t');
    if (std::getline(fields, name, '\t') && !name.empty()) {
        std::getline(fields, value, '\t');
        cookies[name] = value;
    }
}

} // namespace

std::string cookieText(const Cookies& cookies)
{
    std::string text;
    for (const auto& [name, value] : cookies)
        text += (text.empty() ? "" : "; ") + name + "=" + value;
    return text;
}

zunoCurl::zunoCurl()
    : m_handle(newHandle()),
      m_error(std::make_unique<char[]>(CURL_ERROR_SIZE)),
      m_connectSeconds(kFirstConnectSeconds)
{
    if (m_handle)
        curl_easy_setopt(m_handle, CURLOPT_COOKIEFILE, ""); // no file, but cookies are read
}

zunoCurl::~zunoCurl()
{
    if (m_handle)
        curl_easy_cleanup(m_handle);
}

std::unique_ptr<zunoCurl> zunoCurl::clone() const
{
    auto copy = std::make_unique<zunoCurl>();
    copy->m_settings = m_settings;
    copy->m_authorities = m_authorities;
    copy->m_signer = m_signer;
    copy->m_provider = m_provider;
    return copy;
}

// --- Requests ----------------------------------------------------------------------------------------------

void zunoCurl::prepareStandardParams(const std::string& url)
{
    m_response.clear();
    m_error[0] = 0;
    m_sentCookies = cookieText(m_cookies);

    curl_easy_setopt(m_handle, CURLOPT_URL, url.c_str());
    curl_easy_setopt(m_handle, CURLOPT_CUSTOMREQUEST, nullptr);
    curl_easy_setopt(m_handle, CURLOPT_HTTPGET, 1L);
    curl_easy_setopt(m_handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(m_handle, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(m_handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(m_handle, CURLOPT_SSL_VERIFYPEER, 1L);
    curl_easy_setopt(m_handle, CURLOPT_SSL_VERIFYHOST, 2L);
    if (!m_authorities.empty())
        curl_easy_setopt(m_handle, CURLOPT_CAINFO, m_authorities.c_str());

    // The library reads the cookies of the reply; what is sent is ours alone, so that none travels twice.
    curl_easy_setopt(m_handle, CURLOPT_COOKIELIST, kForgetAllCookies);
    curl_easy_setopt(m_handle, CURLOPT_COOKIE, m_sentCookies.empty() ? nullptr : m_sentCookies.c_str());

    curl_easy_setopt(m_handle, CURLOPT_CONNECTTIMEOUT, static_cast<long>(m_connectSeconds));
    curl_easy_setopt(m_handle, CURLOPT_TIMEOUT, kTransferSeconds);
    curl_easy_setopt(m_handle, CURLOPT_ERRORBUFFER, m_error.get());
    curl_easy_setopt(m_handle, CURLOPT_WRITEFUNCTION, &zunoCurl::curlCallback);
    curl_easy_setopt(m_handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(m_handle, CURLOPT_FAILONERROR, 0L);
    curl_easy_setopt(m_handle, CURLOPT_FRESH_CONNECT, 0L);
    curl_easy_setopt(m_handle, CURLOPT_FORBID_REUSE, 0L);
    curl_easy_setopt(m_handle, CURLOPT_NOPROGRESS, 0L);
    const curl_xferinfo_callback watch = [](void* client, curl_off_t, curl_off_t down, curl_off_t,
                                            curl_off_t up) {
        return static_cast<zunoCurl*>(client)->goesOn(down + up) ? 0 : 1;
    };
    curl_easy_setopt(m_handle, CURLOPT_XFERINFOFUNCTION, watch);
    curl_easy_setopt(m_handle, CURLOPT_XFERINFODATA, this);
    prepareCurlProxy();
    prepareCurlUserPass();
}

void zunoCurl::prepareFetch(const std::string& url, double mostSeconds)
{
    prepareStandardParams(url);
    curl_easy_setopt(m_handle, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(m_handle, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(m_handle, CURLOPT_FORBID_REUSE, 1L);
    curl_easy_setopt(m_handle, CURLOPT_CONNECTTIMEOUT, kFetchConnectSeconds);
    curl_easy_setopt(m_handle, CURLOPT_TIMEOUT_MS, static_cast<long>(mostSeconds * 1000));
}

void zunoCurl::prepareCurlProxy()
{
    // An empty text also switches off a proxy that the environment names.
    const std::string server =
        m_settings.proxyIp.empty() ? std::string() : joined(m_settings.proxyIp, m_settings.proxyPort);
    curl_easy_setopt(m_handle, CURLOPT_PROXY, server.c_str());
    if (m_settings.proxyUser.empty() || m_settings.proxyPassword.empty())
        return;
    curl_easy_setopt(m_handle, CURLOPT_PROXYAUTH, CURLAUTH_ANY);
    curl_easy_setopt(m_handle, CURLOPT_PROXYUSERPWD,
                     joined(m_settings.proxyUser, m_settings.proxyPassword).c_str());
}

void zunoCurl::prepareCurlUserPass()
{
    if (!m_settings.user.empty())
        curl_easy_setopt(m_handle, CURLOPT_USERPWD, joined(m_settings.user, m_settings.password).c_str());
}

/// Asked about once a second, and whenever something moves.
bool zunoCurl::goesOn(std::int64_t moved)
{
    const auto now = std::chrono::steady_clock::now();
    if (std::exchange(m_moved, moved) != moved)
        m_lastMove = now;
    const std::chrono::duration<double> still = now - m_lastMove;
    return still.count() <= m_mostStillSeconds && !(m_isAbandoned && m_isAbandoned());
}

int zunoCurl::perform(const std::vector<std::string>& headers)
{
    m_moved = 0;
    m_lastMove = std::chrono::steady_clock::now();
    curl_slist* list = nullptr;
    for (const std::string& header : headers)
        list = curl_slist_append(list, header.c_str());
    curl_easy_setopt(m_handle, CURLOPT_HTTPHEADER, list);
    const CURLcode result = curl_easy_perform(m_handle);
    m_distrusted = result == CURLE_PEER_FAILED_VERIFICATION || result == CURLE_SSL_CACERT_BADFILE;
    curl_easy_setopt(m_handle, CURLOPT_HTTPHEADER, nullptr);
    curl_slist_free_all(list);
    return result;
}

int zunoCurl::performPost(const std::string& url, const std::string& body, bool gzip)
{
    if (!m_handle)
        return 1;
    prepareStandardParams(url);
    std::vector<std::string> headers{kJsonHeader};
    if (gzip) {
        headers.emplace_back(kGzipHeader);
        curl_easy_setopt(m_handle, CURLOPT_ACCEPT_ENCODING, "gzip");
    }
    curl_easy_setopt(m_handle, CURLOPT_POST, 1L);
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
    curl_easy_setopt(m_handle, CURLOPT_POSTFIELDS, body.data());
    return perform(headers);
}

bool zunoCurl::performGet(const std::string& url)
{
    if (!m_handle)
        return false;
    prepareStandardParams(url);
    return perform({}) == CURLE_OK;
}

bool zunoCurl::performDelete(const std::string& url)
{
    if (!m_handle)
        return false;
    prepareStandardParams(url);
    curl_easy_setopt(m_handle, CURLOPT_CUSTOMREQUEST, "DELETE");
    return perform({}) == CURLE_OK;
}

bool zunoCurl::performFetch(const std::string& url, double mostSeconds)
{
    if (!m_handle)
        return false;
    prepareFetch(url, mostSeconds);
    return perform({}) == CURLE_OK;
}

bool zunoCurl::performDownload(const std::string& url, const std::string& file, const char* ending)
{
    if (!m_handle)
        return false;
    const std::string part = file + ending;
    resetReceived();
    OpenDownload target{std::ofstream(part, std::ios::binary), m_received};

    prepareFetch(url, 0);
    curl_easy_setopt(m_handle, CURLOPT_WRITEFUNCTION, &writeDownload);
    curl_easy_setopt(m_handle, CURLOPT_WRITEDATA, &target);
    const bool hasArrived = target.file && perform({}) == CURLE_OK;
    target.file.close();

    std::error_code fault;
    if (hasArrived && target.file)
        std::filesystem::rename(part, file, fault);
    const bool isThere = hasArrived && target.file && !fault;
    if (!isThere)
        std::filesystem::remove(part, fault);
    return isThere;
}

std::size_t zunoCurl::curlCallback(const char* data, std::size_t size, std::size_t count, void* client)
{
    zunoCurl& self = *static_cast<zunoCurl*>(client);
    if (self.m_response.size() + size * count > self.m_largestResponse)
        return 0; // ends the transfer
    self.m_response.append(data, size * count);
    return size * count;
}

std::string zunoCurl::getLastCurlError() const
{
    return m_error.get();
}

Cookies zunoCurl::receivedCookies() const
{
    Cookies cookies;
    curl_slist* lines = nullptr;
    if (!m_handle || curl_easy_getinfo(m_handle, CURLINFO_COOKIELIST, &lines) != CURLE_OK)
        return cookies;
    for (const curl_slist* line = lines; line; line = line->next)
        readCookieLine(line->data, cookies);
    curl_slist_free_all(lines);
    return cookies;
}

// --- Settings ----------------------------------------------------------------------------------------------

void zunoCurl::followRedirects()
{
    curl_easy_setopt(m_handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(m_handle, CURLOPT_MAXREDIRS, kMostRedirects);
    curl_easy_setopt(m_handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
}

void zunoCurl::increaseTimeOut()
{
    m_connectSeconds += kMoreConnectSeconds;
}

void zunoCurl::resetTimeOut()
{
    m_connectSeconds = kFirstConnectSeconds;
}

namespace {

void setIfGiven(std::string& setting, const std::string& value)
{
    if (!value.empty())
        setting = value;
}

} // namespace

void zunoCurl::setProxyServerIp(const std::string& ip)
{
    setIfGiven(m_settings.proxyIp, ip);
}

void zunoCurl::setProxyServerPort(const std::string& port)
{
    setIfGiven(m_settings.proxyPort, port);
}

void zunoCurl::setProxyUserName(const std::string& name)
{
    setIfGiven(m_settings.proxyUser, name);
}

void zunoCurl::setProxyPassword(const std::string& password)
{
    setIfGiven(m_settings.proxyPassword, password);
}

void zunoCurl::setZunoUsername(const std::string& name)
{
    setIfGiven(m_settings.user, name);
}

void zunoCurl::setZunoPassword(const std::string& password)
{
    setIfGiven(m_settings.password, password);
}
