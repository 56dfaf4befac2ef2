// What the activity around the game can ask of it.
#pragma once

#include "Engine.h"

#include <string>

class ApiDelegate
{
public:
    /// Signs in again from a clean scene.
    virtual void relogin() = 0;
    /// Waits for a pending sign-in first.
    virtual void refreshLogin() = 0;
    virtual void loggedIn(const std::string& serverUrl, const std::string& cdnUrl, const std::string& userKey,
                          const std::string& senderName, const std::string& extraText,
                          const std::string& countryCode, const std::string& uiLanguage) = 0;
    virtual void shopProductList() = 0;
    virtual void shopProductPurchased(bool success, const std::string& productId) = 0;
    virtual void msgFromNative(const std::string& text, bool restart) = 0;
    virtual void logFromNative(const std::string& text) = 0;
    /// The overlay that keeps touches away while the player waits.
    virtual void showLoading() = 0;
    virtual void hideLoading() = 0;
    virtual void restart() = 0;
    virtual void quit() = 0;

protected:
    ~ApiDelegate() = default;
};
