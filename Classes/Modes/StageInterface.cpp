// Any stage: its loading screen and messages, and the road from the login to the mode.
#include "Modes/StageInterface.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/DdrMgr.h"
#include "Data/FileMgr.h"
#include "Events/followEvent.h"
#include "Modes/ModeJourney.h"
#include "Shell/DownloadPopup.h"
#include "Shell/LoadingLayer.h"
#include "Toolkit/InfoMsg.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/PacketLoadingLayer.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/UILayer.h"
#include "engine/Clock.h"
#include "engine/Scene.h"
#include "engine/Texture.h"

#include <algorithm>
#include <utility>

namespace {

// finishLoading() schedules under these two names and showLoading() cancels by them, so they have
// to match.
constexpr const char* kFull = "isLoaded";
constexpr const char* kFinish = "finishLoading";
constexpr float kUntilFullSeconds = 0.33f;
constexpr float kFullSeconds = 2;
constexpr const char* kOverlayWatch = "watchRequests";
constexpr float kOverlayGraceSeconds = 0.5f; // one reply may lead to the next request a moment later
constexpr float kDataPollSeconds = 1;
constexpr float kPackPollSeconds = 0.33f;

} // namespace

StageInterface* StageInterface::m_instance = nullptr;

StageInterface::StageInterface()
{
    // The newest stage is the one shown, even while an older one still exists.
    m_instance = this;
    becomeCurrent();
}

StageInterface::~StageInterface()
{
    // A later stage may have taken the place already; its pointer has to survive the end of this
    // one.
    if (m_instance == this)
        m_instance = nullptr;
}

bool StageInterface::init()
{
    if (!LayerTouchDispatcher::init())
        return false;
    setKeysEnabled(true);
    // Both singletons follow the newest stage, but only after the base has come up; a failed init
    // leaves them where they were.
    Comm::instance()->moveInto(this);
    SimpleTimer::instance()->moveInto(this);
    return true;
}

// --- Loading screen and waiting overlay --------------------------------------------------------------------

void StageInterface::showLoading(bool keepResident)
{
    // They belong to the journey before this one.
    unschedule(kFull);
    unschedule(kFinish);
    // The layer is kept between journeys and made again only after hideLoading() has dropped it.
    if (!m_loadingLayer) {
        m_loadingLayer = makeLoadingLayer();
        if (!m_loadingLayer) {
            logAssert("Failed to create LoadingLayer.");
            return;
        }
        addChild(m_loadingLayer, stageZ::kOverlay);
        // Starting hidden lets the check below treat a new layer like one that was put away, so
        // its tip is refreshed too.
        m_loadingLayer->setVisible(false);
        m_loadingLayer->setShowsResident(true);
    }
    // A screen that is already up keeps its tip when the next journey takes it over.
    if (!m_loadingLayer->isVisible())
        m_loadingLayer->refreshTip();
    m_loadingLayer->setVisible(true);
    if (keepResident) {
        LoadingLayer::g_residentUiNameSaved = m_loadingLayer->residentName();
        m_loadingLayer->removeTitle();
    }
}

Ref<LoadingLayer> StageInterface::makeLoadingLayer()
{
    return LoadingLayer::createFromUIFile();
}

void StageInterface::setLoadingTitle(const std::string& text)
{
    if (m_loadingLayer)
        m_loadingLayer->setTitle(text);
}

void StageInterface::setLoadingPercent(int percent)
{
    if (m_loadingLayer)
        m_loadingLayer->setPercent(percent, false);
}

void StageInterface::hideLoading(bool destroy)
{
    if (m_loadingLayer)
        m_loadingLayer->setVisible(false);
    // The exchange stands first so that the flag is reset even when destroy is true. In the other
    // order it would stay set, and the next layer, built from the new files, would be thrown away
    // as well.
    if (!std::exchange(m_refreshLoadingLayer, false) && !destroy)
        return;
    if (const auto layer = std::exchange(m_loadingLayer, nullptr))
        layer->removeFromParent();
}

// Shows 100 percent after 0.33 seconds and hides the screen once the rest of 2 seconds has passed.
// A journey begun 0.5 seconds ago leaves 1.5, so the screen goes after 1.83 seconds; one begun 3
// seconds ago leaves 0, so it goes after 0.33. Without a start time the full 2.33 apply.
void StageInterface::finishLoading()
{
    // Taking the start time also sets it to 0, and onLangSelected() reads anything else as a
    // journey under way.
    const std::int64_t beganAt = std::exchange(stageState<ModeJourney>().beganAt, 0);
    const double seen = beganAt != 0 ? (Clock::monotonicNanoseconds() - beganAt) / 1e9 : 0;
    const float full = std::max(kFullSeconds - static_cast<float>(seen), 0.f);
    schedule(kFull, after(kUntilFullSeconds), [this](float) { setLoadingPercent(100); });
    schedule(kFinish, after(kUntilFullSeconds + full), [this](float) { hideLoading(false); });
    askWhenEventsBegin(this);
}

bool StageInterface::isLoading()
{
    return m_loadingLayer && m_loadingLayer->isVisible();
}

void StageInterface::showPacketLoading()
{
    // An overlay that is up stays as it is, so one that holdPacketLoading() has freed from its
    // watch does not get it back here.
    if (m_packetLoadingLayer)
        return;
    m_packetLoadingLayer = PacketLoadingLayer::createFromUIFile();
    if (!m_packetLoadingLayer) {
        logAssert("Failed to create PacketLoadingLayer.");
        return;
    }
    m_packetLoadingLayer->setVisible(true);
    addChild(m_packetLoadingLayer, stageZ::kOverlay);
    // The idle time adds up frame by frame and falls back to 0 as soon as a request is under way.
    // After 0.3 idle seconds a new request starts the count again; only 0.5 in a row take the
    // overlay away. The watch is scheduled on the overlay itself.
    m_packetLoadingLayer->schedule(kOverlayWatch, everyFrame(), [this, idle = 0.f](float seconds) mutable {
        idle = Comm::instance()->isIdle() ? idle + seconds : 0;
        if (idle >= kOverlayGraceSeconds)
            hidePacketLoading();
    });
}

void StageInterface::holdPacketLoading()
{
    showPacketLoading();
    if (m_packetLoadingLayer)
        m_packetLoadingLayer->unschedule(kOverlayWatch);
}

void StageInterface::hidePacketLoading()
{
    // The member is emptied first while the local reference holds the layer through its removal,
    // which may be called from the layer's own timer. Without an overlay nothing happens.
    if (const auto layer = std::exchange(m_packetLoadingLayer, nullptr))
        layer->removeFromParent();
}

void StageInterface::showMessage(const std::string& text, int type, float fontSize)
{
    // The cast is unchecked, so callers have to pass a value of MsgBox::TYPE.
    const auto box = MsgBox::createWithFormat(text, static_cast<MsgBox::TYPE>(type));
    if (!box)
        return;
    if (fontSize != 0)
        box->setFontSize(fontSize);
    addChild(box, kHighestZ);
}

void StageInterface::showInfoMessage(const std::string& text)
{
    if (const auto message = InfoMsg::createFromUIFile(text)) {
        addChild(message, stageZ::kOverlay);
        message->open();
    }
}

void StageInterface::showDownloadSize()
{
    // Nobody could answer a popup that is not there.
    if (const auto popup = DownloadPopup::createFromUIFile())
        addChild(popup, kHighestZ);
    else
        continueWith(&StageInterface::onDdrInitialized);
}

// --- From the login to the mode ----------------------------------------------------------------------------

bool StageInterface::onUserLoggedIn()
{
    // Until the data is ready this step queues itself again every second, provided a scene is
    // running. The requests below are therefore sent only once it has succeeded.
    if (!DataMgr::instance()->initialize()) {
        if (Scene::running())
            continueWith(&StageInterface::onUserLoggedIn, kDataPollSeconds);
        else
            logError("RunningScene is nullptr in GameApp::launch.");
        return false;
    }
    Comm::instance()->userPushDeviceSet();
    Comm::instance()->userAdSet();
    continueWith(&StageInterface::onLangSelected);
    return true;
}

bool StageInterface::onLangSelected()
{
    // A journey under way skips the pack setup and the question about the download size, but still
    // passes through downloadDdrs().
    if (stageState<ModeJourney>().beganAt != 0) { // the first mode has seen to the packs
        continueWith(&StageInterface::onDdrInitialized);
        return true;
    }
    DdrMgr* packs = DdrMgr::instance();
    if (!packs->initialize()) {
        // When no retry is possible, no step is queued and the road ends here.
        if (packs->canRetry())
            continueWith(&StageInterface::onLangSelected, kPackPollSeconds);
        return false;
    }
    // A size of 0 goes on without asking; from 1 upwards the player sees the popup first.
    if (packs->getTotalDownloadSize() < 1)
        continueWith(&StageInterface::onDdrInitialized);
    else
        continueWith(&StageInterface::showDownloadSize);
    return true;
}

bool StageInterface::onDdrInitialized()
{
    // Called anew at each poll, about three times a second, until it answers true.
    const bool isDone = DdrMgr::instance()->downloadDdrs();
    if (isDone)
        continueWith(&StageInterface::onDdrDownloaded);
    else
        continueWith(&StageInterface::onDdrInitialized, kPackPollSeconds);
    return isDone;
}

bool StageInterface::onDdrDownloaded()
{
    if (!DdrMgr::instance()->extractDdrs()) {
        // Remembered for useExtractedFiles(), which then also drops the UI files and marks the
        // loading screen as outdated.
        m_ddrExtractPending = true;
        continueWith(&StageInterface::onDdrDownloaded, kPackPollSeconds);
        return false;
    }
    // Has to come before the next step, so that the mode builds its place from the extracted
    // files.
    useExtractedFiles();
    continueWith(&StageInterface::onDdrExtracted);
    return true;
}

void StageInterface::useExtractedFiles()
{
    // Cached frames and textures may stem from before the extraction. Once they are dropped, what
    // is needed next is loaded anew.
    Frames::clear();
    Textures::dropAll();
    DataMgr::instance()->setSearchPath();
    // The loading screen may still be showing, so it is only marked here; hideLoading() removes it
    // when it goes.
    if (std::exchange(m_ddrExtractPending, false)) {
        UIFile::forgetAll();
        m_refreshLoadingLayer = true;
    }

    // One flag is set by locale and one by the chosen voice, and neither is ever set to false
    // here. Locale "ja" with another voice than "ja" marks both; locale "zh-tw" with voice "ja"
    // marks only the Japanese one.
    const bool readsJapaneseVoices = STR::g_locale == "zh-tw" || STR::g_locale == "ja";
    (readsJapaneseVoices ? SoundMgr::g_voiceJPdownloaded : SoundMgr::g_voiceENdownloaded) = true;
    (SoundMgr::g_voice == "ja" ? SoundMgr::g_voiceJPdownloaded : SoundMgr::g_voiceENdownloaded) = true;
    FileMgr::instance()->saveVoiceDownloaded();
}
