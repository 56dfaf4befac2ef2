// The stage: from the login to the player's farm, and from one farm to the next.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/DdrMgr.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/SocialBtn.h"
#include "Farm/StageLayout.h"
#include "House/Rooms/House.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/GuestBookMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Market/RoadsideShop.h"
#include "Market/RoadsideShopUI.h"
#include "Options/NoticeMgr.h"
#include "Orders/OrderMgr.h"
#include "Orders/orderRequests.h"
#include "Platform/KoravelManager.h"
#include "Platform/PelzoQuarlListener.h"
#include "Progress/DailyMissionMgr.h"
#include "Progress/Level.h"
#include "Progress/newLevels.h"
#include "Residents/ResidentMgr.h"
#include "Retention/loginChain.h"
#include "Shell/LoadingLayer.h"
#include "Shell/TitleAniLayer.h"
#include "Social/SocialList.h"
#include "Social/SocialMgr.h"
#include "Toolkit/NodeIndicator.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>
#include <utility>

namespace {

// How often downloadGuestBookIcons asks again while the icons are not there yet.
constexpr float kIconPollSeconds = 0.33f;
constexpr float kPortraitSeconds = 1;
constexpr float kFirstReportSeconds = 5;
constexpr float kUserReportSeconds = 300;
constexpr float kEventReportSeconds = 60;

constexpr int kNoticeLevel = 8; // before it, the tutorial has the word

} // namespace

// --- Master data and resource packs ------------------------------------------------------------------------

void Stage::showLogo()
{
    const auto logo = TitleAniLayer::createFromUIFile();
    if (!logo) {
        logError("Failed to create TitleAniLayer.");
        return;
    }
    // The tag is how hideLogo finds the logo again; no pointer to it is kept.
    addChild(logo, stageZ::kOverlay, stageTag::kLogo);
    logo->doLoginAnimation();
}

void Stage::hideLogo()
{
    removeChildByTag(stageTag::kLogo);
}

bool Stage::onUserLoggedIn()
{
    // If the base class refuses, logo and loading screen stay as they are.
    if (!StageInterface::onUserLoggedIn())
        return false;
    hideLogo();
    showLoading(false);
    return true;
}

bool Stage::onDdrInitialized()
{
    // Shown before the base class is asked, so the player sees the progress even when the download
    // is not done yet.
    showProgress(DdrMgr::DOWNLOADING, "DDR_DOWNLOAD", "downloading");
    const bool isDone = StageInterface::onDdrInitialized();
    if (isDone && loadingLayer())
        loadingLayer()->refreshTip();
    return isDone;
}

bool Stage::onDdrDownloaded()
{
    showProgress(DdrMgr::EXTRACTING, "DDR_EXTRACT", "extracting");
    // Map and UI are built only once the base class reports the step as done. Until then false is
    // returned and only the progress has changed.
    if (!StageInterface::onDdrDownloaded())
        return false;
    initMap();
    initUI();
    return true;
}

void Stage::showProgress(int phase, const char* textKey, const char* plainTitle)
{
    const auto status = DdrMgr::instance()->getUpdateStatus();
    // The manager may already be in another phase. Title and bar are then left alone, so they do
    // not show one phase's numbers under the other's name.
    if (status.phase != phase)
        return;
    const std::string title = fillText(STR::get(textKey), {status.pack, status.packCount});
    // The plain English title steps in when the text comes out empty.
    setLoadingTitle(title.empty() ? plainTitle : title);
    if (phase == DdrMgr::DOWNLOADING && loadingLayer())
        loadingLayer()->setTip(STR::get("DOWNLOAD_TIP"));
    // Multiplied before dividing, so whole numbers do not round down to 0: 30 of 200 gives 3000 /
    // 200 = 15. A total of 0 shows 0 and avoids the division.
    setLoadingPercent(status.total > 0 ? static_cast<int>(status.current * 100 / status.total) : 0);
}

void Stage::onDdrExtracted()
{
    FileMgr::instance()->removeZeroFilesInFolder("ddr/");
    if (GuestBookMgr::instance()->checkIconFiles())
        onGuestBookIconDownloaded();
    else
        downloadGuestBookIcons();
}

// Repeats itself every 0.33 seconds until downloadIcons returns true. The login goes on only then,
// through onGuestBookIconDownloaded.
void Stage::downloadGuestBookIcons()
{
    if (GuestBookMgr::instance()->downloadIcons())
        onGuestBookIconDownloaded();
    else
        continueWith(&Stage::downloadGuestBookIcons, kIconPollSeconds);
}

void Stage::onGuestBookIconDownloaded()
{
    initTutorial();
    SocialList::load();
    onGetSocial();
}

// --- The first farm is asked for ---------------------------------------------------------------------------

void Stage::onGetSocial()
{
    Comm* comm = Comm::instance();
    EnvMgr* env = EnvMgr::instance();
    // Taken and cleared in one step, so a farm that was asked for is visited once and the next
    // login leads home. 0 means that none was asked for.
    const std::int64_t wanted = std::exchange(env->pendingHomeUserId, 0);
    const std::int64_t owner = wanted != 0 ? wanted : env->userId;
    comm->getUserProfileURL();
    comm->profileImageList();
    if (env->justLoggedIn || owner != env->userId) // else the welcome back home asks for them
        requestPeople();
    comm->tutorialGet();
    comm->getAchieve();
    comm->userEventAllGet();

    if (wanted != 0)
        comm->getUserStatus(); // another's home does not bring the player's own level
    comm->getUserHome(owner, false);
    comm->req_user_home_data_get();
    KoravelManager::instance()->koravelBillingInitialize();
}

void Stage::requestPeople()
{
    Comm* comm = Comm::instance();
    comm->followingGet();
    comm->followerGet();
    comm->helperGet();
    comm->visitorGet();
}

// --- A farm has come ---------------------------------------------------------------------------------------

void Stage::onGetUserHome()
{
    const EnvMgr* env = EnvMgr::instance();
    const bool isOwn = env->isOwnHome();
    if (isOwn)
        prepareOwnFarm();
    else
        prepareVisit();
    // The lock shows below the unlock level and disappears on reaching it. The player's own level
    // counts, even on a visit.
    m_socialLock->setVisible(InventoryMgr::instance()->getLevel() < SocialBtn::kUnlockLevel);
    m_socialBtn->refreshNewMark(); // at the login, the lists came before the level
    if (House* house = House::onFarm())
        house->refresh();
    if (m_moneyHUD)
        m_moneyHUD->setIconEffect();

    showMysteryBox();
    if (MapLayer* map = expectMap())
        map->makeTerrain();
    addTruck();
    // Someone who came for the roadside shop sees it at once. Otherwise the map is placed at the
    // house.
    if (RoadsideShopUI::g_openAfterGetUserHome) {
        centerMapPos(RoadsideShop::kObjectId, {}, 0);
        openRoadsideShopUI();
    } else if (m_mapLayer)
        m_mapLayer->setMapPosToHouse();

    loadTutorials();
    deactivateIndicator("SOCIAL");
    NodeIndicator::hideWithGlobalKey("SOCIAL");
    NodeIndicator::hideWithGlobalKey("HOME");

    finishLoading();
    startBgm();
    // justLoggedIn still holds here: hideLoading starts the zoom, which clears the flag, on visits
    // only. At home the flag is cleared by animateDefaultZooming, which the welcome leads to.
    if (isOwn && env->justLoggedIn)
        welcomeAfterLogin();
    else if (isOwn)
        welcomeBackHome();
    tellOfNewLevels(*this);

    if (m_moneyHUD)
        m_moneyHUD->refreshEventBanner();
    refreshEvents();
    if (isOwn)
        refreshMassOrderBonus();

    schedule("updatePortrait", every(kPortraitSeconds), [this](float) { updatePortrait(); });
    // Leaves before the two report timers are set up, so edit mode does not start them. The
    // portrait timer above runs in both cases.
    if (env->isEditMode())
        return onEditMode();
    // First after 5 seconds, then every 300. The custom events below also begin after 5 seconds
    // but repeat every 60.
    schedule("sendUserInfo", every(kUserReportSeconds).startingAfter(kFirstReportSeconds),
             [this](float) { sendUserInfo(); });
    schedule("flushCustomEvent", every(kEventReportSeconds).startingAfter(kFirstReportSeconds),
             [this](float) { flushCustomEvent(); });
}

void Stage::prepareOwnFarm()
{
    Comm* comm = Comm::instance();
    DataMgr::instance()->setShopList();
    loadShop();
    if (m_level)
        m_level->refreshGachaNewMark();
    guestBookGet();
    comm->userTargetGroupGet();
    comm->mailGet();
    showHudMode(true);

    // Cleared before refreshLevel, which on a level change asks for visitor and mass orders only
    // while these flags are false.
    OrderMgr::g_orderNpcStarted = false;
    OrderMgr::g_orderMassStarted = false;
    refreshLevel();
    refreshHUD(false);
    const int level = InventoryMgr::instance()->getLevel();
    requestBoardOrders(level);
    if (level >= DataMgr::factors().dailyMissionUnlockLevel)
        comm->dailyMissionGet();
}

void Stage::prepareVisit()
{
    const EnvMgr* env = EnvMgr::instance();
    // In edit mode another's farm gets the home buttons too, shop included.
    showHudMode(env->isEditMode());
    // The orders depend on the host's level, so a host who is not among the known people gets no
    // request.
    if (const Person* host = SocialMgr::instance()->getPersonById(env->homeUserId))
        requestVisitorOrders(host->level);
    // Both are needed: the neighbor's level must reach the train's, and the station must be open
    // on this farm.
    if (InventoryMgr::instance()->getNeighborLevel() >= kTrainLevel && isTrainStationOpened())
        Comm::instance()->getOrderMass({env->homeUserId});
    DailyMissionMgr::instance()->watchEndOfDay(DailyMissionMgr::kDayTimer); // the journey has dropped it
    if (m_level)
        m_level->refreshFollow();
    refreshLevel();
}

void Stage::showHudMode(bool atHome)
{
    m_shopBtn->setVisible(atHome);
    if (m_level && atHome)
        m_level->loadHomeMode();
    else if (m_level)
        m_level->loadNeighborMode();
}

void Stage::welcomeAfterLogin()
{
    EnvMgr* env = EnvMgr::instance();
    env->startupNoticesDone = false;
    // The first farm greeted after a login is the player's own, so the name of this home is also
    // his.
    env->myNickname = env->homeNickname;
    refreshAbnormalObject();
    if (EventMgr::instance()->gameCenterEventActive)
        Comm::instance()->itemGetEvent("PTOVIANE_PLAY", 0);

    const InventoryMgr* wallet = InventoryMgr::instance();
    // Below level 8 the camera zooms straight in. From 8 on, the tutorial is switched off and the
    // notices are opened instead.
    if (wallet->getLevel() < kNoticeLevel) {
        animateDefaultZooming();
    } else {
        TutorialMgr::g_tutorialOn = false;
        if (!wallet->isNpcOrderUnlocked()) {
            // The unlock is sent before the orders are asked for, since they depend on it.
            Comm::instance()->userUnlock("ORDER_NPC");
            requestVisitorOrders(wallet->getLevel()); // the farm's own request came too early for it
        }
        NoticeMgr::instance()->load();
        NoticeMgr::instance()->rewind();
        openNoticeUI(true);
    }
}

void Stage::welcomeBackHome()
{
    requestPeople();
    // Until the introduction is finished, coming home brings only the zoom, without notices or the
    // daily login steps.
    if (!TutorialMgr::isFlagSet("INTRO_END"))
        return animateDefaultZooming();
    NoticeMgr::instance()->rewind();
    openNoticeUI(false);
    loginChain::beginNextDay(*this);
}

// Called on visits as well as at home, after either kind of farm has been prepared. An event that
// needs a refresh on arrival belongs in this list.
void Stage::refreshEvents()
{
    refreshBillboardEvent();
    refreshContributionEvent();
    refreshBingoEvent();
    refreshGachaItemMixEvent();
    refreshSecretShopEvent();
    refreshLimitedShopEvent();
    refreshEventBuildingEvent();
    refreshTargetPackageEvent();
    refreshMysteryObjectEvent(true);
    refreshMysteryPayObjectEvent(true);
    refreshPuzzleEvent();
    refreshResidentEventReward();
    refreshLoginStampEvent();
    BattleCombatMgr::instance()->refreshEvent(true);
    refreshComposEvent();
    refreshOrderRewardEvent();
    refreshWelcomeMissionEvent();
}

// --- The curtain rises -------------------------------------------------------------------------------------

void Stage::hideLoading(bool destroy)
{
    // The base class goes first, then the menus are enabled, so they answer only from the moment
    // the curtain is raised.
    StageInterface::hideLoading(destroy);
    m_socialBtnMenu->setEnabled(true);
    m_shopBtnMenu->setEnabled(true);
    refreshBanner();
    // A visit has no welcome, so its zoom starts here. At home the zoom is left to the welcome,
    // which may open notices first.
    if (!EnvMgr::instance()->isOwnHome())
        animateDefaultZooming();
}

void Stage::animateDefaultZooming()
{
    if (MapLayer* map = expectMap())
        map->animateDefaultZooming();
    processAppLinks(true);
    EnvMgr* env = EnvMgr::instance();
    // The home test comes first, so on a visit the flag is not touched and still stands when the
    // player gets home. At home it is cleared as it is read, and what follows happens once per
    // login.
    if (!env->isOwnHome() || !std::exchange(env->justLoggedIn, false))
        return;
    run(call(this, &Stage::moveEventCamera)); // a scene that waits for home begins first
    ResidentMgr::instance()->introduceResidents(false);
    // Set before openQuarl, so that the listener is in place for whatever opening it reports.
    quarl::QuarlSdk::setQuarlListener(PelzoQuarlListener::getInstance());
    openQuarl();
}

// Returns whether the object was found. False means that there is no map or that no object with
// this id is on it, and then the map does not move.
bool Stage::centerMapPos(int objectId, Point offset, float seconds)
{
    if (!m_mapLayer) {
        logAssert("centerMapPos fault.");
        return false;
    }
    MapObject* object = m_mapLayer->getMapObjectByObjectId(objectId);
    if (object)
        centerMapPos(object, offset, seconds);
    return object;
}

// --- The level ---------------------------------------------------------------------------------------------

bool Stage::refreshLevel()
{
    InventoryMgr* wallet = InventoryMgr::instance();
    const EnvMgr* env = EnvMgr::instance();
    // Must precede the display's refresh and the question about the change, so that both see a
    // level just reached.
    wallet->checkLevelUp();
    if (m_level)
        m_level->refresh();
    const bool hasChanged = wallet->takeLevelChange();
    if (!env->isOwnHome())
        return hasChanged;
    // The shop is refreshed even without a level change, and is told which of the two it is. The
    // steps below are for a change only.
    refreshShop(hasChanged);
    if (!hasChanged)
        return false;

    refreshBanner();
    const int level = wallet->getLevel();
    // The flags keep orders already under way from being asked for a second time. prepareOwnFarm
    // clears them on each return home.
    if (!OrderMgr::g_orderNpcStarted)
        requestVisitorOrders(level);
    if (!OrderMgr::g_orderMassStarted && level >= kTrainLevel && isTrainStationOpened())
        Comm::instance()->getOrderMass({env->userId});
    // Asked for at each level change from the unlock level on, not just on the level that unlocks
    // it.
    if (level >= DataMgr::factors().deliveryUnlockLevel)
        Comm::instance()->deliveryGet();
    if (House* house = House::onFarm())
        house->refreshUnlockUI();
    return true;
}
