// Operations whose features are still to come. Each line leaves with the arrival of its feature.
#include "Shell/GameApp.h"
#include "engine/Log.h"

#define AWAITS(feature, operation, ...)                                                                      \
    void GameApp::operation(__VA_ARGS__)                                                                     \
    {                                                                                                        \
        PENDING(feature ": GameApp::" #operation);                                                           \
    }

using Text = const std::string&;

AWAITS("login", login)
AWAITS("login", loggedIn, Text, Text, Text, Text, Text, Text, Text)
AWAITS("login", launch)
AWAITS("login", relogin)
AWAITS("login", refreshLogin)
AWAITS("login", reloginWithReplaceScene)
AWAITS("login", restart)
AWAITS("login", restartWithMsg, Text)
AWAITS("login", asyncRestart)
AWAITS("login", asyncNotifyDisconnected)
AWAITS("login", msgFromNative, Text, bool)

AWAITS("login", aosGenericLogin)
AWAITS("login", facebookLogin, Text, Text, Text)
AWAITS("login", facebookLoginCancel)
AWAITS("login", facebookLoginError, Text)
AWAITS("login", pelzoLogin, Text, Text, Text)
AWAITS("login", pelzoLoginError, Text)
AWAITS("login", googleLogin, Text, Text, Text)
AWAITS("login", googleLoginError, Text)
AWAITS("login", koravel3rdPartyLogout)
AWAITS("login", koravelShowLanNotice)

AWAITS("background", enableZunoPush)
AWAITS("background", syncServerTime)

AWAITS("farm", gotoFarm)
AWAITS("farm", resetScene)
AWAITS("farm", showLoading)
AWAITS("farm", hideLoading)
AWAITS("fishing", gotoTsuri)
AWAITS("house", gotoHouse)

AWAITS("store", shopProductList)
AWAITS("store", shopProductPurchased, bool, Text)
