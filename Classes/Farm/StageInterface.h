// What the scenes of the three modes have in common: the services that tick in every scene, the loading
// screen, the waiting overlay, and the road from the login at the game server to the mode's own first
// request.
#pragma once

#include "Toolkit/LayerTouchDispatcher.h"
#include "Toolkit/ScreenHost.h"

#include <string>

class LoadingLayer;
class PacketLoadingLayer;
class UILayer;

class StageInterface : public LayerTouchDispatcher, public ScreenHost
{
public:
    /// The running stage; null before the first.
    static StageInterface* m_instance;

    StageInterface();
    ~StageInterface() override;
    bool init() override;
    Layer* hostLayer() override { return this; }

    // --- Loading screen and waiting overlay ----------------------------------------------------------------
    /// With keepResident, the next loading screen shows the same resident, and this one loses its title.
    virtual void showLoading(bool keepResident);
    virtual void setLoadingTitle(const std::string& text);
    virtual void setLoadingPercent(int percent);
    virtual void hideLoading(bool destroy);
    virtual bool isLoading();
    /// For a request to the game server. Whatever becomes of that, the overlay goes once none is under way.
    virtual void showPacketLoading();
    /// For a wait on somebody else, such as the platform. It stays until it is hidden.
    void holdPacketLoading();
    virtual void hidePacketLoading();
    virtual bool isPacketLoadingVisible() { return m_packetLoadingLayer; }
    /// A font size of 0 leaves the box its own.
    virtual void showMessage(const std::string& text, int type, float fontSize);
    virtual void showDownloadSize();

    // --- From the login to the mode, each step polled until its work is done -------------------------------
    virtual bool onUserLoggedIn();
    virtual bool onLangSelected();
    virtual bool onDdrInitialized();
    virtual bool onDdrDownloaded();
    /// Here the mode goes on by itself.
    virtual void onDdrExtracted() {}
    virtual void onGetTutorial() {}

    // --- What each mode supplies ---------------------------------------------------------------------------
    virtual void refreshGemShopUI(bool loaded) = 0;
    virtual void openInsufficientDiaUI() = 0;
    virtual void logAndRestart(const std::string& clientMessage, const std::string& serverMessage) = 0;
    virtual void refreshHUD(bool skipCounting) = 0;
    virtual void refreshShop(bool refreshList) = 0;
    virtual void refreshBanner() = 0;
    virtual void shutDown() = 0;
    virtual void clear() = 0;

    virtual void closeCurUI() {}
    virtual bool closeAllUI() { return true; }
    virtual void lockAllTouch() {}
    virtual void unlockAllTouch() {}
    virtual void showGuestBookNew(bool) {}
    virtual void showEventItemOutput(Point, const std::string&, int, int, float) {}
    virtual void showEventBoardNotice(const std::string&) {}
    UILayer* getCurUI() override { return m_curUI; }

    // --- Developer login, reports, effects -----------------------------------------------------------------
    virtual void openLoginUI();
    virtual void closeLoginUI();
    virtual void sendUserInfo();
    virtual void flushCustomEvent();
    /// An icon pops up and flies to where the thing is counted; extra runs on the way.
    virtual void showAcquisition(Point from, Point to, int z, const std::string& icon, int count,
                                 Action extra, float wait);

protected:
    LoadingLayer* loadingLayer() const { return m_loadingLayer; }
    /// Calls the step in the next frame, or after a while; modes may have overridden it.
    template <class Mode, class Answer>
    void continueWith(Answer (Mode::*step)(), float seconds = 0)
    {
        run(sequence({delay(seconds), call([this, step] { (static_cast<Mode*>(this)->*step)(); })}));
    }

    Ref<UILayer> m_curUI;

private:
    void useExtractedFiles();

    Ref<LoadingLayer> m_loadingLayer;
    Ref<PacketLoadingLayer> m_packetLoadingLayer;
    bool m_ddrExtractPending = false;   ///< the extraction took longer than one look
    bool m_refreshLoadingLayer = false; ///< the loading screen is older than the files it was built from
};
