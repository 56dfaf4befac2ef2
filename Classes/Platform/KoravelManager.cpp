#include "Platform/KoravelManager.h"

#include "engine/Device.h"
#include "engine/Log.h"

// The platform itself is still to come.

KoravelManager* KoravelManager::instance()
{
    static KoravelManager manager;
    return &manager;
}

#define AWAITS(result, operation, ...)                                                                       \
    operation                                                                                                \
    {                                                                                                        \
        PENDING("platform: " #operation);                                                                    \
        return result;                                                                                       \
    }

using Text = const std::string&;

std::string KoravelManager::koravelGetUILanguageCode() const
{
    return Device::language();
}

AWAITS(, void KoravelManager::koravelInitialize())
AWAITS(false, bool KoravelManager::koravelSetUILanguageByString(Text))
AWAITS(false, bool KoravelManager::koravelIsWhiteListUser() const)
AWAITS({}, std::string KoravelManager::getUuid() const)
AWAITS(true, bool KoravelManager::isLanNotice())
AWAITS(, void KoravelManager::koravelAuth(KORAVEL_AUTH))
AWAITS(, void KoravelManager::koravelAuthRefresh())
AWAITS(, void KoravelManager::koravelAuthGuestLogin())
AWAITS(, void KoravelManager::koravelAuthGenericLogin())
AWAITS(, void KoravelManager::showTermview(KORAVEL_LOGIN_TYPE))
AWAITS(, void KoravelManager::receiveGnericAuth(Text, Text))
AWAITS(, void KoravelManager::loginFailed(int, Text))
AWAITS(, void KoravelManager::showLoginFailedMessage())
AWAITS({}, std::string KoravelManager::getAccessToken(bool))
AWAITS({}, std::string KoravelManager::getUserKey(KORAVEL_AUTH_MODE) const)
AWAITS({}, std::string KoravelManager::getProviderID() const)
AWAITS(, void KoravelManager::logOut())
AWAITS(, void KoravelManager::koravelLogout())
AWAITS(, void KoravelManager::migrationLogin(bool))
AWAITS(, void KoravelManager::showLanNotice())
AWAITS(, void KoravelManager::koravelNoticeGetInfo(std::function<void(bool)>))
AWAITS(, void KoravelManager::showHelpBoard())
AWAITS({}, std::string KoravelManager::getDeviceToken() const)
AWAITS(, void KoravelManager::koravelPushSetStatus(bool))
AWAITS(false, bool KoravelManager::koravelTeskSendLog(int, Text, Text, Text, Text))
AWAITS(false, bool KoravelManager::koravelBillingGetProductInfo(const std::vector<std::string>&))
