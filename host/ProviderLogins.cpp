/*
 * Stands in for the activity's sign-in with other providers: a page asks the player, and the
 * answer reaches the game through its own Java callbacks. Defaults holds what the functions share,
 * namely the provider now signed in and one made-up account for each provider. Signing in sets the
 * first, repeating reads it, and signing out removes it.
 */
#include "host/ProviderLogins.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_guid.h"
#include "Shell/AppCallback.h"
#include "engine/Files.h"
#include "engine/MainThread.h"
#include "host/PhonePage.h"

#include <algorithm>
#include <iterator>
#include <string>

namespace host {

using namespace engine;

namespace {

constexpr const char* kSignedInKey = "Provider"; ///< with which of them the player is signed in
const std::string kAccountKey = "Account at ";

struct Provider
{
    std::string name;
    void (*signedIn)(JNIEnv*, jclass, jstring type, jstring providerType, jstring providerToken);
    void (*cancelled)(JNIEnv*, jclass) = nullptr; ///< null: the game need not know
};

// providerLogins() picks these by index, so their order must stay in step with it.
const Provider kProviders[] = {
    {"Google", Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_GoogleLogin},
    {"Facebook", Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_FaceBookLogin,
     Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_FaceBookLoginCancel},
    {"Pelzo", Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_PelzoLogin},
};

std::string accountAt(const std::string& provider)
{
    const std::string key = kAccountKey + provider;
    // The account is made at the first request and kept under a key such as "Account at Google".
    // Signing out leaves it there, so the next sign-in leads to the same account.
    if (Defaults::get(key).empty())
        Defaults::set(key, make_guid::getGuid());
    return Defaults::get(key);
}

void tellSignedIn(JavaMachine& java, const Provider& provider)
{
    // Posted, so that the game gets its answer later and not inside its own request. The machine
    // is held by reference and must still exist then.
    MainThread::post([&java, &provider] {
        java.call(provider.signedIn, provider.name, provider.name, accountAt(provider.name));
    });
}

void signIn(JavaMachine& java, const Provider& provider)
{
    const PhoneText question{.title = provider.name,
                             .text = fillText(STR::get("PROVIDER_QUESTION"), {provider.name}),
                             .yes = STR::get("PROVIDER_YES"),
                             .no = STR::get("PROVIDER_NO")};
    PhonePage::show(question, [&java, &provider](bool yes) {
        if (!yes)
            return provider.cancelled ? java.call(provider.cancelled) : void();
        // Stored before the callback is posted, so requestIsAccessToken already says yes when the
        // game hears of it. After a no, nothing is stored.
        Defaults::set(kSignedInKey, provider.name);
        tellSignedIn(java, provider);
    });
}

bool repeatSignIn(JavaMachine& java)
{
    const auto provider = std::ranges::find(kProviders, Defaults::get(kSignedInKey), &Provider::name);
    // Nobody signed in, or a name that is not in the table: the game gets false and no callback
    // follows.
    if (provider == std::end(kProviders))
        return false;
    tellSignedIn(java, *provider);
    return true;
}

void signOut(JavaMachine& java)
{
    Defaults::remove(kSignedInKey);
    MainThread::post(
        [&java] { java.call(Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_LogoutSuccess); });
}

} // namespace

std::string signInAtProvider(const std::string& name)
{
    // The name must be spelled as in the table, because repeatSignIn() looks it up there. The game
    // is not called; the token goes to the caller alone.
    Defaults::set(kSignedInKey, name);
    return accountAt(name);
}

std::vector<JavaMachine::Method> providerLogins(JavaMachine& java)
{
    return {{"requestGoogleLogin", [&java] { signIn(java, kProviders[0]); }},
            {"requestFaceBookLogin", [&java] { signIn(java, kProviders[1]); }},
            {"requestPelzoLogin", [&java] { signIn(java, kProviders[2]); }},
            {"request3rdPartyLogin", [&java] { return repeatSignIn(java); }},
            {"requestIsAccessToken", [] { return !Defaults::get(kSignedInKey).empty(); }},
            {"request3rdPartyLogout", [&java] { signOut(java); }}};
}

} // namespace host
