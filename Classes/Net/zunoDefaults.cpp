#include "Net/zunoDefaults.h"

#include "Base/DeveloperSettings.h"
#include "Base/EnvMgr.h"

namespace {

const std::string kInternalPort = ":8040";

std::string api(const char* path)
{
    return zunoDefaults::ZUNOCURL_BASE_URL() + "/farm_vlumo/api/" + path;
}

} // namespace

std::string zunoDefaults::ZUNOCURL_DOMAIN()
{
    return EnvMgr::instance()->serverDomain;
}

std::string zunoDefaults::ZUNOCURL_BASE_URL()
{
    const std::string address = ZUNOCURL_DOMAIN();
    if (address.starts_with("http://") || address.starts_with("https://"))
        return address;

    const DeveloperSettings& developer = *DeveloperSettings::instance();
    if (!developer.network.empty() && address.starts_with(developer.network))
        return "http://" + address + kInternalPort;
    const bool isDevelopment = !address.empty() && address == developer.host;
    return (isDevelopment ? "http://" : "https://") + address;
}

std::string zunoDefaults::ZUNOCURL_LOGIN_URL()
{
    return api("login");
}

std::string zunoDefaults::ZUNOCURL_LOGIN_GUEST_URL()
{
    return api("login_guest_new");
}

std::string zunoDefaults::ZUNOCURL_LOGIN_ZUNO_URL()
{
    return api("login_koravel");
}

std::string zunoDefaults::ZUNOCURL_ACTION_URL()
{
    return api("actions");
}

std::string zunoDefaults::ZUNOCURL_TSURI_ACTION_URL()
{
    return api("tsuri_actions");
}

std::string zunoDefaults::ZUNOCURL_HOUSE_ACTION_URL()
{
    return api("house_actions");
}

std::string zunoDefaults::ZUNOCURL_ACCOUNT_CHECK_URL()
{
    return api("user_account_check");
}

std::string zunoDefaults::ZUNOCURL_ACCOUNT_RESTORE_URL()
{
    return api("user_restore_account");
}

std::string zunoDefaults::ZUNOCURL_BILLING_SERVICE_URL()
{
    return api("billing/koravel_callback");
}

std::string zunoDefaults::ZUNOCURL_BILLING_PACKAGE_SERVICE_URL()
{
    return api("billing/koravel_package_callback");
}

std::string zunoDefaults::ZUNOCURL_DEV_URL()
{
    return DeveloperSettings::instance()->web;
}
