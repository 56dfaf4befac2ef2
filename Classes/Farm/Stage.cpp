#include "Farm/Stage.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Data/DdrMgr.h"
#include "Farm/SocialBtn.h"
#include "Hud/HudIcon.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Shell/GameApp.h"
#include "Shell/LoadingLayer.h"
#include "Shell/TitleAniLayer.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/UILayer.h"
#include "Toolkit/readUI.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/TileMap.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr int kQuitTag = 0;
constexpr int kLogoTag = 5;
constexpr int kMapTag = 10005;
constexpr int kMoneyTag = 10007;

constexpr int kMapZ = -2;
constexpr int kMoneyZ = 4;
constexpr int kOverlayZ = 99;

constexpr float kMapZoom = 1.1f; // 1 shows all of it, with its ragged edges
constexpr float kUntilFullSeconds = 0.33f;
constexpr float kFullSeconds = 2;

} // namespace

Stage* Stage::g_stage = nullptr;

Ref<Scene> Stage::scene()
{
    const auto scene = readUI<Scene>("stage", ClassTable().add<Stage>("Stage").add<HudIcon>("hud_icon"));
    g_stage = scene ? scene->firstChild<Stage>() : nullptr;
    if (!g_stage) {
        logAssert("Stage creation failure!");
        return nullptr;
    }
    return scene;
}

Stage::Stage() = default;

Stage::~Stage()
{
    if (g_stage == this)
        g_stage = nullptr;
}

bool Stage::init()
{
    if (!StageInterface::init())
        return false;
    SslComm::instance()->moveInto(this);
    return true;
}

// --- From the login to the farm ----------------------------------------------------------------------------

void Stage::showLogo()
{
    const auto logo = TitleAniLayer::createFromUIFile();
    if (!logo) {
        logError("Failed to create TitleAniLayer.");
        return;
    }
    addChild(logo, kOverlayZ, kLogoTag);
    logo->doLoginAnimation();
}

void Stage::hideLogo()
{
    removeChildByTag(kLogoTag);
}

bool Stage::onUserLoggedIn()
{
    if (!StageInterface::onUserLoggedIn())
        return false;
    hideLogo();
    showLoading(false);
    return true;
}

bool Stage::onDdrInitialized()
{
    showProgress(DdrMgr::DOWNLOADING, "DDR_DOWNLOAD");
    const bool isDone = StageInterface::onDdrInitialized();
    if (isDone && loadingLayer())
        loadingLayer()->refreshTip();
    return isDone;
}

bool Stage::onDdrDownloaded()
{
    showProgress(DdrMgr::EXTRACTING, "DDR_EXTRACT");
    if (!StageInterface::onDdrDownloaded())
        return false;
    initMap();
    initUI();
    return true;
}

void Stage::showProgress(int phase, const char* textKey)
{
    const auto status = DdrMgr::instance()->getUpdateStatus();
    if (status.phase != phase)
        return;
    setLoadingTitle(fillText(STR::get(textKey), {status.pack, status.packCount}));
    if (phase == DdrMgr::DOWNLOADING && loadingLayer())
        loadingLayer()->setTip(STR::get("DOWNLOAD_TIP"));
    setLoadingPercent(status.total > 0 ? static_cast<int>(status.current * 100 / status.total) : 0);
}

void Stage::onDdrExtracted()
{
    PENDING("farm: the home of the player");
    setLoadingTitle("");
    Comm::instance()->getUserCurrency();
    Comm::instance()->getUserStatus(); // its reply shows both
    run(sequence({delay(kUntilFullSeconds), call([this] { setLoadingPercent(100); }), delay(kFullSeconds),
                  call([this] { hideLoading(false); })}));
}

void Stage::initMap()
{
    removeChildByTag(kMapTag);
    const auto map = TileMap::load(View::pixelFactor() == 2 ? "map/map_003.tmx" : "map/map_003_sd.tmx");
    if (!map)
        return;
    const Size view = View::designSize();
    map->setAnchor({0.5f, 0.5f});
    map->setPosition(view.width / 2, view.height / 2);
    map->setScale(kMapZoom * std::max(view.width / map->size().width, view.height / map->size().height));
    addChild(map, kMapZ, kMapTag);
}

void Stage::initUI()
{
    removeChildByTag(kMoneyTag);
    m_moneyHUD = MoneyHUD::createFromUIFile();
    if (m_moneyHUD)
        addChild(m_moneyHUD, kMoneyZ, kMoneyTag);
    if (auto* icon = firstChild<HudIcon>())
        icon->setVisible(true);
    refreshHUD(true);
}

// --- Away and back -----------------------------------------------------------------------------------------

void Stage::onEnterBackground()
{
    PENDING("train orders: their screen closes");
}

void Stage::onEnterForeground(double)
{
    PENDING("farm: what happened while the player was away");
}

// --- The end -----------------------------------------------------------------------------------------------

void Stage::onKeyReleased(Key key)
{
    if (key != Key::Back || childByTag(kQuitTag))
        return;
    ScreenLog::instance()->log(kLogTrace, "back key released");
    const auto question = MsgBox::createWithFormat(STR::get("QUIT_CONFIRM"), MsgBox::OK_CANCEL);
    if (!question)
        return;
    question->setSelector([this] { shutDown(); });
    addChild(question, kOverlayZ, kQuitTag);
}

void Stage::shutDown()
{
    ScreenLog::instance()->log(kLogTrace, "Stage::shutDown called.");
    clear();
    TutorialMgr::globalClear();
    removeFromParent();
    SslComm::instance()->uninit();
    Comm::instance()->uninit();
    Engine::end();
}

void Stage::msgAndRestart(const std::string& message, const std::string& log)
{
    logError("ERRMSG:" + message);
    logError("ERRLOG:" + log);
    restart(message);
}

void Stage::logAndRestart(const std::string& clientMessage, const std::string& serverMessage)
{
    logError("ERRMSG CLIENT:" + clientMessage);
    logError("ERRMSG SERVER:" + serverMessage);
    restart(STR::get("SERVER_UNAVAILABLE_RESTART"));
}

void Stage::restart(const std::string& message)
{
    clear();
    PENDING("events: an end to what the player has done in them");
    Comm::instance()->m_ribbonCostRequested = false;
    Comm::instance()->m_firstUserHome = true;
    disableTouch();
    TutorialMgr::globalClear();
    if (GameApp* game = GameApp::instance())
        game->restartWithMsg(message);
}

void Stage::clear()
{
    ScreenLog::instance()->log(kLogTrace, "Stage::clear START");
    SoundMgr::instance()->stopAllEff();
    PENDING("tutorials: saved");
    stopActions();
    unscheduleAll();
    SimpleTimer::instance()->cleanUp();
    hidePacketLoading();
    m_curUI = nullptr;
    ScreenLog::instance()->log(kLogTrace, "Stage::clear END");
}

// --- What the wallet asks for ------------------------------------------------------------------------------

void Stage::refreshHUD(bool skipCounting)
{
    if (m_moneyHUD)
        m_moneyHUD->refresh(skipCounting);
    if (auto* icon = firstChild<HudIcon>())
        icon->setLevel(InventoryMgr::instance()->getLevel());
}

void Stage::onCloseUI(UILayer* screen)
{
    if (screen == m_curUI)
        m_curUI = nullptr;
}

void Stage::addChild(Node* child)
{
    addChild(child, 6);
}

void Stage::hideLoading(bool destroy)
{
    StageInterface::hideLoading(destroy);
}

bool Stage::onTouchBegan(Touch*, TouchEvent*)
{
    return false;
}

bool Stage::enableMapZoom(bool)
{
    PENDING("farm: Stage::enableMapZoom");
    return false;
}

bool Stage::refreshLevel()
{
    PENDING("farm: Stage::refreshLevel");
    return false;
}

bool Stage::centerMapPos(int, Point, float)
{
    PENDING("farm: Stage::centerMapPos");
    return false;
}

bool Stage::closeAllUI()
{
    PENDING("farm: Stage::closeAllUI");
    return true;
}

bool Stage::closeUIByCamera()
{
    PENDING("farm: Stage::closeUIByCamera");
    return true;
}

LayerTouch* Stage::routedMap()
{
    PENDING("farm: Stage::routedMap");
    return nullptr;
}

void Stage::onUILoaded()
{
    PENDING("farm: Stage::onUILoaded");
}

void Stage::onZoom(Touch*, Touch*)
{
    PENDING("farm: Stage::onZoom");
}

void Stage::onZoomEnd()
{
    PENDING("farm: Stage::onZoomEnd");
}

void Stage::onGetUserHome()
{
    PENDING("farm: Stage::onGetUserHome");
}

void Stage::animateDefaultZooming()
{
    PENDING("farm: Stage::animateDefaultZooming");
}

void Stage::openUI(UILayer*)
{
    PENDING("farm: Stage::openUI");
}

void Stage::closeCurUI()
{
    PENDING("farm: Stage::closeCurUI");
}

void Stage::closeModaless()
{
    PENDING("farm: Stage::closeModaless");
}

void Stage::refreshCurUI()
{
    PENDING("farm: Stage::refreshCurUI");
}

void Stage::onUIShown()
{
    PENDING("farm: Stage::onUIShown");
}

void Stage::onUIHidden()
{
    PENDING("farm: Stage::onUIHidden");
}

void Stage::showMainUI(bool)
{
    PENDING("farm: Stage::showMainUI");
}

void Stage::disableMenu()
{
    PENDING("farm: Stage::disableMenu");
}

void Stage::enableMenu()
{
    PENDING("farm: Stage::enableMenu");
}

void Stage::refreshSyncObject()
{
    PENDING("farm: Stage::refreshSyncObject");
}

void Stage::clearOnRelogin()
{
    PENDING("farm: Stage::clearOnRelogin");
}
