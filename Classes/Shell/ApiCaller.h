// Where the game asks for what the device and the player's account offer. Main thread only.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <string>
#include <vector>

class ApiDelegate;
namespace velmorax::koravel {
struct BillingProductInfo;
}
using BillingProductInfo = velmorax::koravel::BillingProductInfo;

class ApiCaller : public Singleton<ApiCaller>
{
public:
    static ApiCaller* getInstance() { return instance(); }
    void initialize(ApiDelegate* delegate) { m_delegate = delegate; }

    // --- The device ----------------------------------------------------------------------------------------
    /// Such as "Europe/Berlin"; empty when the device does not tell.
    std::string getTimeZone();
    bool osVersionGreaterThan(long major, long minor);
    /// The answer comes as GameApp::setPermissionAllGranted() or showPermissionNeed().
    void requestPermission();
    /// A link that started the game comes as GameApp::appLinks().
    void checkAppLinks();
    void checkUpdate();
    /// Of the game, such as "1.0.0".
    std::string getVersionName();
    /// For advertisements; may be empty.
    std::string getADId();
    /// False when the activity has not taken it.
    bool sendToPasteBoard(const std::string& text);
    void showCSCenter(const std::string& category);
    /// The home of the players' community.
    void startQuarlHome();
    /// The same for a player who has not asked for it; a phone may leave it at a greeting.
    void greetFromQuarl();
    bool isQuarlToGreet() const { return m_isQuarlToGreet; }

    // --- The account ---------------------------------------------------------------------------------------
    void login(bool) {}
    void logout();
    /// The platform has one language for this game, whichever is asked for.
    void setUILanguage(const std::string& language);
    std::string getGuestMid();
    std::string getMid();
    std::string getAccessToken();
    std::string getDeviceToken();
    std::string getVerifyToken();
    std::string getUuid();
    void getAggregatedInfo() {}
    bool sendTeskLog(const std::string& kind, const std::string& text);

    // --- The store -----------------------------------------------------------------------------------------
    /// Asks for the prices of these products.
    bool getProducts(const std::vector<std::string>& productIds);
    /// Of those that the store has told; null beyond them.
    const BillingProductInfo* getProductInfo(int index);

private:
    ApiDelegate* m_delegate = nullptr;
    bool m_isQuarlToGreet = false;
};
