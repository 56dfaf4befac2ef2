// What the activity's Java classes call: their native methods, under the names that Java looks for. Main
// thread only. Before the game is loaded they do nothing.
#pragma once

#include <jni.h>

#define APP_CALLBACK(method) JNIEXPORT void JNICALL Java_com_velmorax_PTOVIANE_AppCallback_##method
#define LOGIN_CALLBACK(method)                                                                               \
    JNIEXPORT void JNICALL Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_##method

extern "C" {

// --- AppCallback -------------------------------------------------------------------------------------------

/// Address of the game server and of the downloads, user key, sender name, extra text, country and language.
APP_CALLBACK(loggedIn)
(JNIEnv*, jclass, jstring, jstring, jstring, jstring, jstring, jstring, jstring);
APP_CALLBACK(relogin)(JNIEnv*, jclass);
APP_CALLBACK(refreshLogin)(JNIEnv*, jclass);
APP_CALLBACK(shopProductList)(JNIEnv*, jclass);
APP_CALLBACK(shopProductPurchased)(JNIEnv*, jclass, jboolean success, jstring productId);
APP_CALLBACK(msgFromNative)(JNIEnv*, jclass, jstring text, jboolean restart);
APP_CALLBACK(logFromNative)(JNIEnv*, jclass, jstring text);
APP_CALLBACK(restart)(JNIEnv*, jclass);
APP_CALLBACK(quit)(JNIEnv*, jclass);
APP_CALLBACK(showPermissionNeed)(JNIEnv*, jclass, jboolean permanent);
APP_CALLBACK(setPermissionAllGranted)(JNIEnv*, jclass);
APP_CALLBACK(onAppLinks)(JNIEnv*, jclass, jstring url);

// --- Koravel3rdPartyLoginCallback --------------------------------------------------------------------------

LOGIN_CALLBACK(GenericLogin)(JNIEnv*, jclass);
LOGIN_CALLBACK(FaceBookLogin)(JNIEnv*, jclass, jstring type, jstring providerType, jstring providerToken);
LOGIN_CALLBACK(FaceBookLoginCancel)(JNIEnv*, jclass);
LOGIN_CALLBACK(FaceBookLoginError)(JNIEnv*, jclass, jstring error);
LOGIN_CALLBACK(PelzoLogin)(JNIEnv*, jclass, jstring type, jstring providerType, jstring providerToken);
LOGIN_CALLBACK(PelzokLoginError)(JNIEnv*, jclass, jstring error);
LOGIN_CALLBACK(GoogleLogin)(JNIEnv*, jclass, jstring type, jstring providerType, jstring providerToken);
LOGIN_CALLBACK(GoogleLoginError)(JNIEnv*, jclass, jstring error);
LOGIN_CALLBACK(LogoutSuccess)(JNIEnv*, jclass);
LOGIN_CALLBACK(ShowLanNotice)(JNIEnv*, jclass);

} // extern "C"
