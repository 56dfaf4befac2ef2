#include "Shell/AppCallback.h"

#include "Platform/AppActivity.h"
#include "Shell/GameApp.h"
#include "engine/Log.h"

#include <memory>

namespace {

std::unique_ptr<GameApp> g_game;

/// Calls a method of the game. The texts are read in any case, and handed back at once.
template <class... Parameters, class... Values>
void enter(const std::string& line, void (GameApp::*method)(Parameters...), const Values&... values)
{
    Log::write(line);
    if (GameApp* game = GameApp::instance())
        (game->*method)(values...);
}

bool isSet(jboolean flag)
{
    return flag == JNI_TRUE;
}

} // namespace

// --- The library -------------------------------------------------------------------------------------------

jint JNI_OnLoad(JavaVM* machine, void*)
{
    AppActivity::connect(machine);
    g_game = std::make_unique<GameApp>();
    return JNI_VERSION_1_6;
}

void JNI_OnUnload(JavaVM*, void*)
{
    g_game.reset();
    AppActivity::connect(nullptr);
}

// --- AppCallback -------------------------------------------------------------------------------------------

APP_CALLBACK(loggedIn)
(JNIEnv* java, jclass, jstring serverUrl, jstring cdnUrl, jstring userKey, jstring senderName,
 jstring extraText, jstring countryCode, jstring uiLanguage)
{
    enter("loggedIn called.", &GameApp::loggedIn, javaText(java, serverUrl), javaText(java, cdnUrl),
          javaText(java, userKey), javaText(java, senderName), javaText(java, extraText),
          javaText(java, countryCode), javaText(java, uiLanguage));
}

APP_CALLBACK(relogin)(JNIEnv*, jclass)
{
    enter("relogin called.", &GameApp::relogin);
}

APP_CALLBACK(refreshLogin)(JNIEnv*, jclass)
{
    enter("refreshLogin called.", &GameApp::refreshLogin);
}

APP_CALLBACK(shopProductList)(JNIEnv*, jclass)
{
    enter("shopProductList called.", &GameApp::shopProductList);
}

APP_CALLBACK(shopProductPurchased)(JNIEnv* java, jclass, jboolean success, jstring productId)
{
    enter("shopProductPurchased called.", &GameApp::shopProductPurchased, isSet(success),
          javaText(java, productId));
}

APP_CALLBACK(msgFromNative)(JNIEnv* java, jclass, jstring text, jboolean restart)
{
    enter("msgFromNative called.", &GameApp::msgFromNative, javaText(java, text), isSet(restart));
}

APP_CALLBACK(logFromNative)(JNIEnv* java, jclass, jstring text)
{
    enter("logFromNative called.", &GameApp::logFromNative, javaText(java, text));
}

APP_CALLBACK(restart)(JNIEnv*, jclass)
{
    enter("restart called.", &GameApp::restart);
}

APP_CALLBACK(quit)(JNIEnv*, jclass)
{
    enter("quit called.", &GameApp::quit);
}

APP_CALLBACK(showPermissionNeed)(JNIEnv*, jclass, jboolean permanent)
{
    enter("showPermissionNeed called.", &GameApp::showPermissionNeed, isSet(permanent));
}

APP_CALLBACK(setPermissionAllGranted)(JNIEnv*, jclass)
{
    enter("setPermissionAllGranted called.", &GameApp::setPermissionAllGranted);
}

APP_CALLBACK(onAppLinks)(JNIEnv* java, jclass, jstring url)
{
    enter("onAppLinks called.", &GameApp::appLinks, javaText(java, url));
}

// --- Koravel3rdPartyLoginCallback --------------------------------------------------------------------------

LOGIN_CALLBACK(GenericLogin)(JNIEnv*, jclass)
{
    if (GameApp* game = GameApp::instance())
        game->aosGenericLogin();
}

LOGIN_CALLBACK(FaceBookLogin)
(JNIEnv* java, jclass, jstring type, jstring providerType, jstring providerToken)
{
    enter(__func__ + std::string(" loggedIn called."), &GameApp::facebookLogin, javaText(java, type),
          javaText(java, providerType), javaText(java, providerToken));
}

LOGIN_CALLBACK(FaceBookLoginCancel)(JNIEnv*, jclass)
{
    enter(__func__ + std::string(" loggedIn cancel."), &GameApp::facebookLoginCancel);
}

LOGIN_CALLBACK(FaceBookLoginError)(JNIEnv* java, jclass, jstring error)
{
    enter(__func__ + std::string(" called."), &GameApp::facebookLoginError, javaText(java, error));
}

LOGIN_CALLBACK(PelzoLogin)(JNIEnv* java, jclass, jstring type, jstring providerType, jstring providerToken)
{
    enter(__func__ + std::string(" loggedIn called."), &GameApp::pelzoLogin, javaText(java, type),
          javaText(java, providerType), javaText(java, providerToken));
}

LOGIN_CALLBACK(PelzokLoginError)(JNIEnv* java, jclass, jstring error)
{
    enter(__func__ + std::string(" called."), &GameApp::pelzoLoginError, javaText(java, error));
}

LOGIN_CALLBACK(GoogleLogin)(JNIEnv* java, jclass, jstring type, jstring providerType, jstring providerToken)
{
    enter(__func__ + std::string(" loggedIn called."), &GameApp::googleLogin, javaText(java, type),
          javaText(java, providerType), javaText(java, providerToken));
}

LOGIN_CALLBACK(GoogleLoginError)(JNIEnv* java, jclass, jstring error)
{
    enter(__func__ + std::string(" called."), &GameApp::googleLoginError, javaText(java, error));
}

LOGIN_CALLBACK(LogoutSuccess)(JNIEnv*, jclass)
{
    enter(__func__ + std::string(" logout."), &GameApp::koravel3rdPartyLogout);
}

LOGIN_CALLBACK(ShowLanNotice)(JNIEnv*, jclass)
{
    enter(__func__ + std::string(" called."), &GameApp::koravelShowLanNotice);
}
