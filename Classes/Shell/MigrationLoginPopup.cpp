/*
 * Starts a sign-in at another provider and keeps the platform manager informed that it is a
 * migration. The Google, Facebook and Pelzo buttons share signIn() and differ only in the provider
 * call they pass to it. onCancel() takes the mark back before the popup leaves.
 */
#include "Shell/MigrationLoginPopup.h"

#include "Base/STR.h"
#include "Options/MessageWishes.h"
#include "Platform/Koravel3rdPartyCaller.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

namespace {

constexpr long kFirstWithApple = 13;

Koravel3rdPartyCaller* providers()
{
    return Koravel3rdPartyCaller::getInstance();
}

} // namespace

Ref<MigrationLoginPopup> MigrationLoginPopup::createFromUIFile()
{
    auto popup = readUI<MigrationLoginPopup>("migration_login_popup");
    if (popup)
        Player::of(popup)->run("ios");
    return popup;
}

void MigrationLoginPopup::onUILoaded()
{
    // The base connects onOk and onCancel; without this call the cancel button would not reach
    // onCancel().
    QuestionPopup::onUILoaded();
    on("onGoogleLogin", [this] { signIn([] { providers()->GoogleLogin(); }); });
    on("onFaceBookLogin", [this] { signIn([] { providers()->FaceBookLogin(); }); });
    on("onPelzoLogin", [this] { signIn([] { providers()->PelzoLogin(); }); });
    on("onAppleLogin", [] { // not on this kind of device
        if (!ApiCaller::getInstance()->osVersionGreaterThan(kFirstWithApple, 0))
            MsgBox::show(STR::get("APPLE_LOGIN_UNDER_IOS13"));
    });
}

// The migration mark is set before the two sign-in calls, so that whatever they trigger already
// finds it. The parameter is a plain function pointer, so the lambdas passed in can't capture
// anything.
void MigrationLoginPopup::signIn(void (*atProvider)())
{
    MessageWishes::sendChanges();
    KoravelManager::instance()->setMigrationLogin(true);
    KoravelManager::instance()->koravelAuth(KoravelManager::AUTH_GENERIC);
    atProvider();
}

void MigrationLoginPopup::onCancel()
{
    KoravelManager::instance()->setMigrationLogin(false);
    leave();
}
