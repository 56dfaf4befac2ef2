// The stage: the player goes away and comes back, the farm is cleared, the game restarts or ends.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/ScreenKinds.h"
#include "Farm/StageLayout.h"
#include "GemShop/GemShopMgr.h"
#include "Growing/Field.h"
#include "Growing/FruitTree.h"
#include "Mail/GuestBookMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderMgr.h"
#include "Orders/Truck.h"
#include "Progress/MasteryNoticeUI.h"
#include "Ranking/ContributionMgr.h"
#include "Residents/ResidentMgr.h"
#include "Shell/GameApp.h"
#include "Shops/SecretShopMgr.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/UILayer.h"
#include "Toolkit/UILayerModaless.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Engine.h"
#include "host/DeveloperKey.h"

using namespace screenKinds;

namespace {

constexpr double kTruckGivesUpSeconds = 10;

void resetFeatures()
{
    ResidentMgr::instance()->clearAll();
    SimpleTimer::instance()->cleanUp();
    DeliveryMgr::instance()->clear();
    GuestBookMgr::instance()->clear();
    ContributionMgr::instance()->reset();
    BingoEventMgr::instance()->reset();
    GachaItemMixEventMgr::instance()->reset();
    SecretShopMgr::instance()->reset();
    ComposeEventMgr::instance()->reset();
    GemShopMgr::instance()->m_purchaseInfo = {};
}

/// Only the notices that wait for an answer outlast a farm.
void takeDownScreens(const Stage& stage)
{
    for (const Ref<Node>& child : stage.heldChildren()) {
        auto* screen = dynamic_cast<UILayer*>(child.get());
        if (auto* popup = dynamic_cast<UILayerModaless*>(screen))
            popup->revertSelectedIcon();
        if (isHelpPopup(child) || dynamic_cast<MasteryPopup*>(screen)) // closed, it would open the next
            child->removeFromParent();
        else if (screen && !isBlockingNotice(screen))
            screen->close();
        if (child->tag() == stageTag::kGauge)
            child->setVisible(false);
    }
}

} // namespace

// --- Away and back -----------------------------------------------------------------------------------------

void Stage::onEnterBackground()
{
    closeMassOrderUI();
}

void Stage::onEnterForeground(double secondsAway)
{
    if (EnvMgr::instance()->isOwnHome()) {
        if (secondsAway > kTruckGivesUpSeconds && truck())
            truck()->reset();
        OrderMgr::instance()->checkOrderMass();
    }
    refreshSyncObject();
    if (DataMgr::factors().houseingOpenFlagKr != 0)
        Comm::instance()->houseAlarmGet();
}

void Stage::refreshSyncObject()
{
    if (mapLayer())
        for (MapObject* object : mapLayer()->getMapObjects())
            if (const auto* tree = dynamic_cast<FruitTree*>(object); tree && tree->isWaitingForHelp())
                Comm::instance()->objectGet(tree->clientActionId());
    for (const Ref<Node>& child : children()) {
        if (!child->isVisible())
            continue;
        if (isOneOf(child, {"RoadsideShopUI"}))
            Comm::instance()->roadshopGet();
        else if (isOneOf(child, {"MassOrderUI"}))
            Comm::instance()->getOrderMass({EnvMgr::instance()->homeUserId});
    }
}

// --- An empty farm -----------------------------------------------------------------------------------------

void Stage::clear()
{
    ScreenLog::instance()->log(kLogTrace, "Stage::clear START");
    SoundMgr::instance()->stopAllEff();
    m_shopBtn->destroyIndicator();
    saveTutorials();
    OrderMgr::instance()->clear();
    setFocusedLayer(nullptr);
    hideMapObjectEditProgress(nullptr);
    Field::clearStackedItems();
    // Screens may set timers and start actions while they close.
    takeDownScreens(*this);
    stopActions();
    unscheduleAll();
    resetFeatures();
    BattleCombatMgr::instance()->clear();

    if (m_mapLayer)
        m_mapLayer->removeAllObject();
    hidePacketLoading();
    m_curUI = nullptr;
    unlockAllTouch(); // the effect that would have done it is gone
    enableMenu();
    m_farmStates.clear();
    ScreenLog::instance()->log(kLogTrace, "Stage::clear END");
}

void Stage::clearOnRelogin()
{
    clear();
    disableTouch();
    TutorialMgr::globalClear();
}

// --- The end -----------------------------------------------------------------------------------------------

void Stage::onKeyReleased(Key key)
{
    // The short way to another farm for developers and scripts, at any level.
    if (key == host::kDeveloperKey && m_mapLayer && !isLoading()) {
        Comm::instance()->getUserHome(EnvMgr::kUncleId, false);
        Comm::instance()->req_user_home_data_get();
    }
    if (key != Key::Back || childByTag(stageTag::kQuitQuestion))
        return;
    ScreenLog::instance()->log(kLogTrace, "back key released");
    const auto question = MsgBox::createWithFormat(STR::get("QUIT_CONFIRM"), MsgBox::OK_CANCEL);
    if (!question)
        return;
    question->setSelector([this] { shutDown(); });
    addChild(question, stageZ::kOverlay, stageTag::kQuitQuestion);
}

void Stage::shutDown()
{
    ScreenLog::instance()->log(kLogTrace, "Stage::shutDown called.");
    clear();
    uninitTutorial();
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
    clearOnRelogin();
    EventMgr::instance()->clearUserData();
    Comm::instance()->m_ribbonCostRequested = false;
    Comm::instance()->m_firstUserHome = true;
    if (GameApp* game = GameApp::instance())
        game->restartWithMsg(message);
}
