// The addresses of the game server. Each call looks at the session anew, so that a sign-in at another server
// counts from the next request on.
#pragma once

#include <string>

class zunoDefaults
{
public:
    /// As sign-in gave it: a host, or a full address with its scheme.
    static std::string ZUNOCURL_DOMAIN();
    /// Scheme and host without a final slash. Callers may append paths of their own.
    static std::string ZUNOCURL_BASE_URL();

    static std::string ZUNOCURL_LOGIN_URL();
    static std::string ZUNOCURL_LOGIN_GUEST_URL();
    static std::string ZUNOCURL_LOGIN_ZUNO_URL();
    static std::string ZUNOCURL_ACTION_URL();
    static std::string ZUNOCURL_TSURI_ACTION_URL();
    static std::string ZUNOCURL_HOUSE_ACTION_URL();
    static std::string ZUNOCURL_ACCOUNT_CHECK_URL();
    static std::string ZUNOCURL_ACCOUNT_RESTORE_URL();
    static std::string ZUNOCURL_BILLING_SERVICE_URL();
    static std::string ZUNOCURL_BILLING_PACKAGE_SERVICE_URL();

    /// The development web server.
    static std::string ZUNOCURL_DEV_URL();
};
