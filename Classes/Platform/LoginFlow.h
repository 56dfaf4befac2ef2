// The steps of a login that the game itself takes. The platform calls them as its part is done.
#pragma once

#include "Engine.h"

#include <string>

class LoginFlow
{
public:
    /// Goes on with a login that waited for notices.
    virtual void login() = 0;
    /// Starts again from a clean scene.
    virtual void relogin() = 0;
    virtual void loggedIn(const std::string& serverUrl, const std::string& cdnUrl, const std::string& userKey,
                          const std::string& senderName, const std::string& extraText,
                          const std::string& countryCode, const std::string& uiLanguage) = 0;
    virtual void showSplash(bool replaceRunning) = 0;

protected:
    ~LoginFlow() = default;
};
