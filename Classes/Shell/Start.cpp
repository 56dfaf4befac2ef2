/*
 * Shows a message left by the last session, then offers either the sign-in buttons or a plain
 * start, depending on whether the platform holds an access token. onEnter() does both, each time
 * the layer enters a scene. The buttons lead to the platform's terms view, to the guest alarm or
 * to doStart(). Two child tags serve as state: one marks the waiting layer, the other the quit
 * question, and onStart() and onKeyReleased() look for them to ignore repeated input.
 */
#include "Shell/Start.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Shell/GuestLoginAlarm.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/PacketLoadingLayer.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/View.h"

namespace {

constexpr int kQuitTag = 1;
constexpr int kWaitingTag = 2;
constexpr int kBanned = 11008;
constexpr int kFirstAppleSystem = 13;

KoravelManager* platform()
{
    return KoravelManager::instance();
}

} // namespace

Ref<Scene> Start::scene(const std::string& message)
{
    auto scene = make<Scene>();
    if (const auto start = readUI<Start>("title_start")) {
        // Must be set before the scene is entered, because onEnter() shows it.
        start->m_message = message;
        scene->addChild(start);
    }
    return scene;
}

void Start::onUILoaded()
{
    on("onStart", [this] { onStart(); });
    on("onGoogleLogin", [this] { onGoogleLogin(); });
    on("onFaceBookLogin", [this] { onFaceBookLogin(); });
    on("onPelzoLogin", [this] { onPelzoLogin(); });
    on("onAppleLogin", [this] { onAppleLogin(); });
    on("onGuestLogin", [this] { onGuestLogin(); });
    // Both pictures are fitted to the visible width, so one 500 wide on a view 750 wide is scaled
    // by 1.5. An empty one is left alone, as its width would be the divisor.
    for (Picture* art : {m_bg.get(), m_flower.get()})
        if (!art->size().isEmpty())
            art->setScale(View::visibleSize().width / art->size().width);
    setKeysEnabled(true);
}

void Start::onEnter()
{
    Layer::onEnter();
    showMessage();
    offerLogin();
}

void Start::showMessage()
{
    // Taking the message out also clears it, so entering the scene again does not repeat it.
    const std::string message = std::exchange(m_message, "");
    if (message.empty())
        return;
    const NamedText banned = STR::getError(kBanned);
    // A ban is recognised by its text alone: the message must equal the description of kBanned to
    // the letter. A changed wording on the way here would bring up the ordinary box, which starts
    // the login again instead of showing the help board.
    const bool isBanned = message == banned.description;
    const auto box = isBanned ? MsgBox::createWithFormat(message, MsgBox::OK, banned.name)
                              : MsgBox::createWithFormat(message, MsgBox::OK_CANCEL);
    if (!box)
        return;
    if (isBanned)
        box->setSelector([] { platform()->showHelpBoard(); });
    else
        box->setSelector([this] { doStart(); });
    addChild(box);
}

void Start::offerLogin()
{
    hidePacketLoading();
    // With no token the player has to choose a provider; with one, the start sequence is enough.
    if (Player* player = Player::of(this))
        player->run(platform()->getAccessToken().empty() ? "multi_login_aos" : "start");
}

// --- The buttons -------------------------------------------------------------------------------------------

void Start::onStart()
{
    // A waiting layer means that a login is already under way.
    if (!childByTag(kWaitingTag))
        doStart();
}

void Start::doStart()
{
    GameApp::instance()->reloginWithReplaceScene();
    // showMessage() comes to doStart() without the check in onStart(), so an earlier waiting layer
    // is removed first. Otherwise two could carry the same tag, and hidePacketLoading() looks for
    // the tag only once.
    hidePacketLoading();
    if (const auto waiting = PacketLoadingLayer::createFromUIFile())
        addChild(waiting, 0, kWaitingTag);
}

void Start::hidePacketLoading()
{
    removeChildByTag(kWaitingTag);
}

void Start::onGoogleLogin()
{
    platform()->showTermview(KoravelManager::LOGIN_GOOGLE);
}

void Start::onFaceBookLogin()
{
    platform()->showTermview(KoravelManager::LOGIN_FACEBOOK);
}

void Start::onPelzoLogin()
{
    platform()->showTermview(KoravelManager::LOGIN_PELZO);
}

void Start::onAppleLogin()
{
    if (ApiCaller::getInstance()->osVersionGreaterThan(kFirstAppleSystem, 0))
        platform()->showTermview(KoravelManager::LOGIN_APPLE);
    else
        MsgBox::show(STR::get("APPLE_LOGIN_UNDER_IOS13"));
}

void Start::onGuestLogin()
{
    if (const auto alarm = GuestLoginAlarm::createFromUIFile())
        addChild(alarm);
}

// --- The end -----------------------------------------------------------------------------------------------

void Start::onKeyReleased(Key key)
{
    if (key != Key::Back || childByTag(kQuitTag))
        return;
    ScreenLog::instance()->log(kLogTrace, "Start::onKeyReleased");
    const auto question = MsgBox::createWithFormat(STR::get("QUIT_CONFIRM"), MsgBox::OK_CANCEL);
    if (!question)
        return;
    question->setSelector([this] { shutDown(); });
    addChild(question, kHighestZ, kQuitTag);
}

void Start::shutDown()
{
    ScreenLog::instance()->log(kLogTrace, "Start::shutDown called.");
    unscheduleAll();
    // The layer may be destroyed by this, so what follows must not touch its members.
    removeFromParent();
    Engine::end();
}
