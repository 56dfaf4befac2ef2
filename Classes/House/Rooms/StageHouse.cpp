// The house: the scene, the way into a house, and out of it.
#include "House/Rooms/StageHouse.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventInventoryGauge.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseProductProgress.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseLoadingLayer.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapMgr.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseScoreGauge.h"
#include "House/Visits/HouseVisitRewardGauge.h"
#include "House/Visits/HouseVisitorList.h"
#include "Inventory/InventoryGauge.h"
#include "Mail/GuestBookMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/Curtain.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/readUI.h"
#include "engine/Label.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kPortraitSeconds = 1;
constexpr float kScoreBelowTop = 114;
// Links the timer set at the end of onGetUserHouse with its removal in onGetHouseAchieve, so both
// have to use this one key.
constexpr const char* kAnswerWatch = "awaitAchievements";
// Loading ends after 8 seconds at the latest, even if the answer about the achievements has not
// come by then.
constexpr float kLongestWaitSeconds = 8;

/// Whose house it is, and what it is worth.
class VisitTitle : public Layer
{
public:
    void setInfo(const EnvMgr& session)
    {
        m_name->setString(session.isUnclesHome() ? STR::get("UNCLE") : session.homeNickname);
        // The bonus is part of the sum: 1200 points with a bonus of 300 are passed on as 1500.
        m_score->setString(make_string::formatNumber(session.homeRoomPoint + session.homeBonusRoomPoint));
    }

private:
    Named<Label> m_name{this, "name"};
    Named<Label> m_score{this, "score"};
};

} // namespace

// --- The scene ---------------------------------------------------------------------------------------------

StageHouse* StageHouse::g_stageHouse = nullptr;

// The pointer is set before the scene is returned, so code that runs as the scene starts already
// finds the new stage. On failure it is null, and isRunning() is false.
Ref<Scene> StageHouse::scene()
{
    const auto scene = readUI<Scene>("stage_house", ClassTable().add<StageHouse>("Stage"));
    g_stageHouse = scene ? scene->firstChild<StageHouse>() : nullptr;
    if (!g_stageHouse) {
        logAssert("StageHouse creation failure!");
        return nullptr;
    }
    return scene;
}

StageHouse::StageHouse() = default;

StageHouse::~StageHouse()
{
    // A new stage may be built by scene() while the old one still lives. The pointer then belongs
    // to the new one, and the end of the old one must not clear it.
    if (g_stageHouse == this)
        g_stageHouse = nullptr;
}

bool StageHouse::initUI()
{
    if (!StageExFarm::initUI())
        return false;
    HouseInventoryMgr::instance()->clear();

    addPopup(HouseMapObjectEditUI::createFromUIFile(), houseZ::kEditBar, "Failed to load MapObjectEditUI.");
    addPopup(HouseProductProgress::createFromUIFile(), houseZ::kPopup, "Failed to load ProgressUI");
    addPopup(HouseBuildingProgress::createFromUIFile(), houseZ::kPopup,
             "Failed to load m_houseBuildingProgressUI");
    addGauge(InventoryGauge::createFromUIFile(), "Failed to load InventoryGauge");
    addGauge(EventInventoryGauge::createFromUIFile(EventInventoryGauge::kSeasonFile),
             "Failed to load EventInventoryGauge");
    // A thing that is set down may move the other gauges as well, so the score stands lower. There it may
    // meet the bar of the next thing, and stays under it.
    const auto score = HouseScoreGauge::createFromUIFile();
    addPopup(score, houseZ::kPopup, "Failed to load HouseScoreGauge");
    if (score)
        score->setPosition(View::designSize().width / 2, View::designSize().height - kScoreBelowTop);
    addGauge(HouseVisitRewardGauge::createFromUIFile(), "Failed to load HouseVisitRewardGauge");

    const auto money = HouseMoneyHUD::createFromUIFile();
    // Without a money HUD the stage still starts. The pointer then stays null, which is why the
    // methods here test it before each use.
    m_houseMoneyHUD = money;
    if (money)
        addChild(money, houseZ::kMoney);
    return true;
}

// For callers that cannot do their work without a room. Where having no room is an ordinary state,
// m_mapLayer is tested directly and nothing is logged.
HouseMapLayer* StageHouse::expectMap() const
{
    if (!m_mapLayer)
        logAssert("m_mapLayer is nullptr.");
    return m_mapLayer;
}

LayerTouch* StageHouse::routedMap()
{
    return m_mapLayer;
}

bool StageHouse::isOwnHouse()
{
    return EnvMgr::instance()->isOwnHome();
}

// --- The way in --------------------------------------------------------------------------------------------

void StageHouse::onDdrExtracted()
{
    catchUpAfterLogin();
    // Asks for the house of the player himself (userId), while guestBookGet follows the house on
    // show (homeUserId).
    Comm::instance()->getUserHouse(EnvMgr::instance()->userId);
}

// Runs for each house that is loaded into this stage, so it first clears what the last one left
// and then builds anew. The order matters: old room and residents go, the new room is set, and
// only then do the requests go out whose answers need it.
void StageHouse::onGetUserHouse(const Json::Value& result)
{
    startHouseBgm();
    setLoadingPercent(100);
    HouseMapMgr* rooms = HouseMapMgr::instance();
    // Comes before the old room is cleared, while what is being moved still has a room to belong
    // to.
    cancelMove();
    rooms->clearMapLayer(); // the same house may be asked for twice
    HouseResidentMgr::instance()->clearAll();
    // The current layer is only asked for once initMap has succeeded. If either fails, m_mapLayer
    // is not set and no further request is sent.
    if (!rooms->initMap(result) || !rooms->currentLayer()) {
        GameApp::instance()->startAtFarm(); // the same house would fail again
        return logAndRestart("house map create failure.", "");
    }
    // Has to be set before houseGetAchieve is sent: onGetHouseAchieve drops its answer while there
    // is no room, and loading would then last until the timer ends it.
    m_mapLayer = rooms->currentLayer();

    Comm* server = Comm::instance();
    server->tutorialGet();
    server->houseGetAchieve();
    server->houseDailyMissionGet(false);
    HouseSocialMgr::instance()->clear();
    // While time is left until the next refresh, no new recommendations are requested.
    if (HouseSocialMgr::instance()->getRecommendRefreshTime() <= 0)
        HouseVisitorList::requestRecommended();
    server->houseVisitorListGet(1);
    server->houseFollowingGet();
    server->houseFollowerGet();
    server->houseShopRoomCoinGet();
    guestBookGet();

    // The stage outlives a single house, so a second load would otherwise put a second HUD over
    // the first.
    if (m_houseHUD)
        m_houseHUD->removeFromParent();
    const auto hud = HouseHUD::createFromUIFile();
    m_houseHUD = hud;
    if (hud) {
        addChild(hud, houseZ::kHud);
        hud->refreshGachaNewMark();
    }
    refreshHUD(false);
    HouseMgr::instance()->checkNewMarkList();

    refreshScoreBonusEvent();
    refreshResidentEventReward();
    schedule("updatePortrait", every(kPortraitSeconds), [this](float) { updatePortrait(); });
    scheduleReports();
    // Stands in for an answer that never comes, by calling the same method that the answer would.
    schedule(kAnswerWatch, after(kLongestWaitSeconds), [this](float) { onGetHouseAchieve(); });
}

// Called by the answer or by the timer, whichever is first. The first call removes the timer and
// ends loading; a later one finds isLoading() false and changes nothing.
void StageHouse::onGetHouseAchieve()
{
    if (!m_mapLayer)
        return; // it was asked for in the last house
    unschedule(kAnswerWatch);
    if (isLoading())
        finishLoading();
}

Ref<LoadingLayer> StageHouse::makeLoadingLayer()
{
    return HouseLoadingLayer::createFromUIFile();
}

void StageHouse::hideLoading(bool destroy)
{
    // Read before the base class hides the layer, since afterwards it could no longer be told
    // whether a loading screen was up. What follows is the entry into the house, and must not run
    // when nothing was loading or no room is there.
    const bool wasLoading = isLoading();
    StageExFarm::hideLoading(destroy);
    if (!wasLoading || !m_mapLayer)
        return;
    setHUDVisible(true);
    if (const auto curtain = readUI<Curtain>("house_screen_effect")) {
        addChild(curtain, houseZ::kCurtain);
        Player::of(curtain)->removeAtEnd(curtain);
        Player::of(curtain)->run("in");
    }
    if (m_houseHUD)
        m_houseHUD->setVisitorCount(isOwnHouse());
    if (isOwnHouse()) {
        // The score at entry becomes the one shown last, so only later changes are shown as gains
        // or losses.
        HouseMgr::instance()->takeScoreAsShown();
    } else {
        // On a visit the HUD makes way for the title. endVisiteTitle brings it back, so each way
        // out of showFarmname has to lead there.
        setHUDVisible(false);
        showFarmname();
    }
    SoundMgr::instance()->setHouseBgm(SoundMgr::instance()->isBgmOn(), false);
    if (HouseResidentMgr::instance()->awaitsLoginGreeting())
        HouseResidentMgr::instance()->introduceHouseResidents(false);
    startTutorial();
}

void StageHouse::startHouseBgm()
{
    SoundMgr::instance()->setHouseBgm(SoundMgr::instance()->isBgmOn(), true);
}

// Keeps itself going: each call asks once and sets a timer that calls it again. The visitor list
// is renewed on the same beat, its first request having come from onGetUserHouse. The delay comes
// from the factors and is at least one second: 60 gives 60, while 0 gives 1 and so cannot turn
// this into a stream of requests.
void StageHouse::guestBookGet()
{
    Comm::instance()->guestBookGet(EnvMgr::instance()->homeUserId, 0);
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(std::max(DataMgr::factors().guestBookGetDelaytime, 1)),
        [this] {
            guestBookGet();
            Comm::instance()->houseVisitorListGet(1);
        },
        "houseGuestBookGet");
}

// --- The title of a visit ----------------------------------------------------------------------------------

void StageHouse::showFarmname()
{
    const auto title = readUI<VisitTitle>("house_visit_title");
    m_visitTitle = title.get();
    if (!title) {
        logAssert("Failed to load house_visit_title.");
        // Without a title there is no animation whose end could bring the HUD back, so it is done
        // at once.
        return endVisiteTitle();
    }
    title->setInfo(*EnvMgr::instance());
    addChild(title, houseZ::kVisitTitle);
    // Set before the animation runs, so that its end cannot be missed.
    Player::of(title)->onEnd([this] { endVisiteTitle(); });
    Player::of(title)->run("open");
}

// Also works without a title: m_visitTitle is then null, and only the HUD is restored.
void StageHouse::endVisiteTitle()
{
    if (m_visitTitle)
        m_visitTitle->removeFromParent();
    setHUDVisible(true);
    if (m_houseMoneyHUD)
        m_houseMoneyHUD->setMode(HouseMoneyHUD::MAIN_SHOW);
}

// --- The way out -------------------------------------------------------------------------------------------

void StageHouse::goToFarm(std::int64_t userId)
{
    // Set before moveStage, so that it already holds when the move begins.
    HouseMgr::instance()->m_returnToFarm = true;
    HouseMgr::instance()->moveStage(userId);
}

// The stage lets go of its room before HouseMapMgr clears it. From then on a late answer about the
// achievements finds m_mapLayer null and is ignored.
void StageHouse::forget()
{
    HouseTutorialMgr::instance()->globalClear();
    m_mapLayer = {};
    HouseMapMgr::instance()->clearMapLayer();
    HouseMgr::instance()->m_shopScrollOffset = HouseMgr::kNoOffset;
    HouseResidentMgr::instance()->clearAll();
    GuestBookMgr::instance()->clear();
}
