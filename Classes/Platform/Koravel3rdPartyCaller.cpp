/*
 * Passes the platform's requests on to static methods of the activity, by name. The calls without
 * a result drop the one that tells whether the method exists.
 */
#include "Platform/Koravel3rdPartyCaller.h"

#include "Platform/AppActivity.h"
#include "Platform/KoravelManager.h"

void Koravel3rdPartyCaller::FaceBookLogin()
{
    AppActivity::call("requestFaceBookLogin");
}

void Koravel3rdPartyCaller::PelzoLogin()
{
    AppActivity::call("requestPelzoLogin");
}

void Koravel3rdPartyCaller::GoogleLogin()
{
    AppActivity::call("requestGoogleLogin");
}

bool Koravel3rdPartyCaller::Login3rdParty()
{
    return AppActivity::flag("request3rdPartyLogin");
}

bool Koravel3rdPartyCaller::is3rdPartyAccessToken()
{
    return AppActivity::flag("requestIsAccessToken");
}

void Koravel3rdPartyCaller::Koravel3rdPartyLogout()
{
    AppActivity::call("request3rdPartyLogout");
}

void Koravel3rdPartyCaller::setUserKey(const std::string& userKey)
{
    AppActivity::call("setKoravelUserKey", {userKey});
}

bool Koravel3rdPartyCaller::showLanNotice(const velmorax::koravel::NotificationInfo& notice)
{
    const bool isWhiteListUser = KoravelManager::instance()->koravelIsWhiteListUser();
    // The order and types of these values form the Java signature. The notice's type is cast
    // because Arguments holds only bool, int and text.
    return AppActivity::call("showLanNotice", {notice.title, notice.content, notice.link,
                                               static_cast<int>(notice.type), isWhiteListUser});
}
