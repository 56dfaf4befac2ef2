// Any stage: the player goes away and comes back, a place is cleared, the game restarts or ends.
#include "Modes/StageInterface.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Events/EventMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/UILayer.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Engine.h"

// --- Away and back -----------------------------------------------------------------------------------------

void StageInterface::onEnterForeground(double)
{
    // Hidden screens are passed over; only those the player can see ask for news.
    for (const Ref<Node>& child : heldChildren())
        if (auto* screen = dynamic_cast<UILayer*>(child.get()); screen && screen->isVisible())
            screen->askForNews();
}

// --- An empty stage ----------------------------------------------------------------------------------------

void StageInterface::clear()
{
    // Empties the place but not the stage: what stageState() holds stays, and so does a visible
    // loading screen.
    SoundMgr::instance()->stopAllEff();
    setFocusedLayer(nullptr);
    hideMapObjectEditProgress();
    // Screens may set timers and start actions while they close.
    takeDownScreens();
    // This also drops the steps that continueWith() has queued and closes still waiting from
    // closeSoon(). The next line takes the timers of finishLoading() and the reports with it.
    stopActions();
    unscheduleAll();
    forget();

    hidePacketLoading();
    m_curUI = nullptr;
    m_touchLocks.clear(); // what would have let go is gone
    // Comes after the screens have closed, since farmState() would make a dropped state anew for
    // one that still asks for it.
    m_placeStates.clear();
}

void StageInterface::clearOnRelogin()
{
    clear();
    disableTouch();
    TutorialMgr::globalClear();
}

// --- The end -----------------------------------------------------------------------------------------------

void StageInterface::onKeyReleased(Key key)
{
    // The tag keeps a second press from stacking another question over the first.
    if (key != Key::Back || childByTag(stageTag::kQuitQuestion))
        return;
    ScreenLog::instance()->log(kLogTrace, "back key released");
    const auto question = MsgBox::createWithFormat(STR::get("QUIT_CONFIRM"), MsgBox::OK_CANCEL);
    if (!question)
        return;
    question->setSelector([this] { shutDown(); });
    addChild(question, kHighestZ, stageTag::kQuitQuestion); // also over a message
}

void StageInterface::shutDown()
{
    ScreenLog::instance()->log(kLogTrace, "%s::shutDown called.", className(*this).c_str());
    // Clearing comes first, while the connections that closing screens may use are still up.
    clear();
    uninitTutorial();
    // The parent may hold the last reference to this stage, so nothing below may touch its
    // members.
    removeFromParent();
    SslComm::instance()->uninit();
    Comm::instance()->uninit();
    Engine::end();
}

void StageInterface::msgAndRestart(const std::string& message, const std::string& log)
{
    // The player is shown the message only; the second text goes to the log.
    logError("ERRMSG:" + message);
    logError("ERRLOG:" + log);
    restart(message);
}

void StageInterface::logAndRestart(const std::string& clientMessage, const std::string& serverMessage)
{
    logError("ERRMSG CLIENT:" + clientMessage);
    logError("ERRMSG SERVER:" + serverMessage);
    // Both texts stay in the log, and the player reads a general notice in his own language.
    restart(STR::get("SERVER_UNAVAILABLE_RESTART"));
}

void StageInterface::restart(const std::string& message)
{
    // The place is emptied before the user data goes, so no open screen is left showing it.
    // Without a GameApp it ends with the clearing.
    clearOnRelogin();
    EventMgr::instance()->clearUserData();
    if (GameApp* game = GameApp::instance())
        game->restartWithMsg(message);
}
