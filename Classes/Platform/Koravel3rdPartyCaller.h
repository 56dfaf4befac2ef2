// What the platform needs of the activity: signing in with another provider, and showing a notice. The
// answers come through GameApp.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "koravel/KoravelSDK.h"

#include <string>

class Koravel3rdPartyCaller : public Singleton<Koravel3rdPartyCaller>
{
public:
    static Koravel3rdPartyCaller* getInstance() { return instance(); }

    void FaceBookLogin();
    void PelzoLogin();
    void GoogleLogin();
    /// Asks the provider again for its word. False when the player is not signed in with one.
    bool Login3rdParty();
    bool is3rdPartyAccessToken();
    void Koravel3rdPartyLogout();

    void setUserKey(const std::string& userKey);
    /// False when nothing can be shown, and so nobody will close it.
    bool showLanNotice(const velmorax::koravel::NotificationInfo& notice);
};
