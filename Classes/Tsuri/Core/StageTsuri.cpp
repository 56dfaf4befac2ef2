// The fishing grounds: the scene, the way there, and the way into a spot and back.
#include "Tsuri/Core/StageTsuri.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Shell/LoadingLayer.h"
#include "Toolkit/Curtain.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/TsuriAreaTableLayer.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Core/TsuriSpotListUI.h"
#include "Tsuri/Gear/TsuriGearPopup.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "engine/Scene.h"
#include "engine/Texture.h"

namespace {

constexpr const char* kLessons = "STAGE_TSURI";
constexpr int kLastLevelWithLessons = 5;

/// At whose list of the tool box a lesson points.
TSURI_ITEM_TYPE gearOf(const std::string& category)
{
    // The callers use the result as a condition, so TSURI_ITEM_NONE has to be zero for other
    // categories to fall through.
    return category == "TSURI_SPOT_TOOL_ROD"    ? TSURI_ITEM_ROD
           : category == "TSURI_SPOT_TOOL_BAIT" ? TSURI_ITEM_BAIT
                                                : TSURI_ITEM_NONE;
}

} // namespace

// --- The scene ---------------------------------------------------------------------------------------------

StageTsuri* StageTsuri::g_stageTsuri = nullptr;

Ref<Scene> StageTsuri::scene()
{
    const auto scene = readUI<Scene>(
        "stage_tsuri", ClassTable().add<StageTsuri>("Stage").add<TsuriAreaTableLayer>("TsuriAreaTableLayer"));
    // A plain pointer that owns nothing: the stage lives as a child of the scene, and its
    // destructor clears the pointer.
    g_stageTsuri = scene ? scene->firstChild<StageTsuri>() : nullptr;
    if (!g_stageTsuri) {
        logAssert("StageTsuri creation failure!");
        return nullptr;
    }
    return scene;
}

StageTsuri::StageTsuri() : m_bay(this, "bay"), m_areaTableLayer(this, "TsuriAreaTableLayer") {}

StageTsuri::~StageTsuri()
{
    // A newer stage may have taken the pointer before this one is destroyed; clearing it
    // regardless would lose the current stage.
    if (g_stageTsuri == this)
        g_stageTsuri = nullptr;
}

bool StageTsuri::initUI()
{
    if (!StageExFarm::initUI())
        return false;
    TsuriMailMgr::instance()->forget(); // another player may have come
    const auto hud = TsuriHUD::createFromUIFile();
    // The member is only a weak reference; the HUD stays alive as a child of the stage.
    m_tsuriHUD = hud;
    if (!hud)
        return false;
    // Hidden while the loading screen is up; hideLoading calls restore() on it afterwards.
    hud->setVisible(false);
    addChild(hud, tsuriZ::kHud);
    return true;
}

void StageTsuri::onUILoaded()
{
    m_bay->setZ(stageZ::kMap);
    m_areaTableLayer->setZ(0);
}

void StageTsuri::forget()
{
    // Spot 0 means that the player is at no spot.
    EnvMgr::instance()->tsuriSpotId = 0;
    m_gemListeners.clear();
}

void StageTsuri::onExit()
{
    TsuriTutorialMgr::instance()->saveTutorial(kLessons);
    TsuriTutorialMgr::instance()->resetTutorial(kLessons);
    StageExFarm::onExit();
}

// --- The way there -----------------------------------------------------------------------------------------

Ref<LoadingLayer> StageTsuri::makeLoadingLayer()
{
    return readUI<LoadingLayer>("loading_tsuri");
}

void StageTsuri::hideLoading(bool destroy)
{
    // Has to be read before the base call, which ends the loading. A call when nothing was loading
    // then neither restores the HUD nor starts the lessons again.
    const bool wasLoading = isLoading();
    StageExFarm::hideLoading(destroy);
    if (!wasLoading)
        return;
    if (m_tsuriHUD)
        m_tsuriHUD->restore();
    // Not set if the loading ends before the player's fishing data has come; then no lesson
    // starts.
    if (m_isStarted)
        startTutorial();
}

void StageTsuri::onDdrExtracted()
{
    catchUpAfterLogin();
    // The answer arrives in onGetUserTsuri, which carries the start further.
    Comm::instance()->getUserTsuri();
}

void StageTsuri::onGetUserTsuri()
{
    // Level 5 still has lessons, level 6 no longer does.
    TsuriTutorialMgr::g_tutorialOn = TsuriInventoryMgr::instance()->getLevel() <= kLastLevelWithLessons;
    refreshHUD(m_isStarted);
    refreshArea();
    // The exchange sets the flag and yields its old value: false on the first answer, which goes
    // on to the requests below, and true on later ones, which end here. So the requests and
    // reports of the start leave once per stage.
    if (std::exchange(m_isStarted, true)) {
        refreshGear();
        return;
    }

    refreshBanner();
    startTsuriBgm();
    setLoadingPercent(100);
    Comm* server = Comm::instance();
    server->tsuriStatusGet();
    server->tsuriDailyMissionGet(false);
    server->tutorialGet();
    // Its answer leads to onGetTsuriAchieve, which ends the loading.
    server->tsuriGetAchieve();
    if (m_tsuriHUD)
        m_tsuriHUD->refreshGachaNewMark();
    scheduleReports();
}

void StageTsuri::onGetTsuriAchieve()
{
    // The same answer can come again during play, when there is no loading to finish.
    if (isLoading())
        finishLoading();
}

void StageTsuri::startTutorial()
{
    TsuriTutorialMgr::instance()->start(kLessons, "tsuri_tutorial", false);
}

// --- Music -------------------------------------------------------------------------------------------------

void StageTsuri::startTsuriBgm()
{
    // Spot 0 stands for the list of areas.
    playSpotBgm(0);
}

void StageTsuri::playSpotBgm(int spotId)
{
    const TsuriMgr* data = TsuriMgr::instance();
    SoundMgr* sound = SoundMgr::instance();
    sound->setTsuriBgm(sound->isBgmOn(), false, data->getAreaIdBySpotId(spotId), spotId,
                       data->getSpotAreaCode(spotId), true);
}

// --- Into a spot and out of it -----------------------------------------------------------------------------

void StageTsuri::enterSpot(int spotId)
{
    TsuriInventoryMgr* gear = TsuriInventoryMgr::instance();
    // The rod is checked before the bait, so a player who lacks both hears of the rod first. OK
    // leads to the tool box, and he has to choose the spot again afterwards.
    if (!gear->getSelectedRod()) {
        MsgBox::show(STR::get("TSURI_NOT_EQUIP_ROD"), MsgBox::OK_CANCEL, [this] {
            if (m_tsuriHUD)
                m_tsuriHUD->openToolBox(true);
        });
        return;
    }
    if (gear->getSelectedBait())
        return showSpotMoveEffect(true, spotId);

    // No bait is chosen, so the infinite one is tried. Asking for the selection again shows
    // whether the player had one; if not, the box leads to the shop.
    gear->selectInfiniteBait();
    const TsuriBait* bait = gear->getSelectedBait();
    if (!bait) {
        MsgBox::show(STR::get("TSURI_NOT_EQUIP_BAIT_SHOP"), MsgBox::OK_CANCEL,
                     [this] { openShop(TSURI_SHOP_BAIT); });
        return;
    }
    // The server learns of the new bait at once, not when the box is closed. The way into the spot
    // starts from the box's callback.
    Comm::instance()->tsuriBaitEquip(bait->bait_id);
    MsgBox::show(STR::get("TSURI_EQUIP_STANDARD_BAIT_ENTER"), MsgBox::OK,
                 [this, spotId] { showSpotMoveEffect(true, spotId); });
}

void StageTsuri::showSpotMoveEffect(bool enter, int spotId)
{
    // Only entering needs an id; on the way back spotId is not used.
    if (enter && spotId == 0)
        return logAssert("must have spot id");
    // A second tap while the curtain closes would otherwise bring another curtain and call
    // goToTsuriStage twice.
    if (m_spotMoveEffect && Player::of(m_spotMoveEffect)->running() == "out")
        return; // he is leaving already
    const auto waves = readUI<Curtain>("screen_effect_01");
    if (!waves)
        return logAssert("Failed to load screen_effect_01");
    m_spotMoveEffect = waves.get();
    // Entering swaps the view first and then plays "in" over the new spot. Leaving plays "out"
    // first, and the view changes when that ends.
    if (enter) {
        // Has to be set before the call, since goToTsuriSpot takes the spot from this member.
        m_targetSpotId = spotId;
        goToTsuriSpot();
    }
    addChild(waves, stageZ::kOverlay);
    Player* player = Player::of(waves);
    // On entering, the curtain goes when its animation ends. On leaving it must stay, because
    // goToTsuriStage still plays "in_fade" on it and removes it after that.
    if (enter)
        player->removeAtEnd(waves);
    else
        player->onEnd([this] { goToTsuriStage(); });
    player->run(enter ? "in" : "out");
}

void StageTsuri::goToTsuriSpot()
{
    EnvMgr* env = EnvMgr::instance();
    // Set before the spot is built, and put back to 0 if building fails.
    env->tsuriSpotId = m_targetSpotId;
    const auto spot = TsuriSpot::createFromUIFile();
    if (!spot) {
        env->tsuriSpotId = 0;
        return;
    }
    // The former spot goes before the new one is added: getSpot returns the first child of this
    // type, so with two of them it would find the old one.
    if (TsuriSpot* former = getSpot())
        former->removeFromParent();
    addChild(spot, tsuriZ::kSpot);
    m_areaTableLayer->setVisible(false); // or a tap on the water would open an area

    const TsuriBait* bait = TsuriInventoryMgr::instance()->getSelectedBait();
    // Bait 0 tells the server that none is selected.
    Comm::instance()->tsuriSpotEnter(m_targetSpotId, bait ? bait->bait_id : 0, env->serverNow());
    playSpotBgm(m_targetSpotId);
    if (m_tsuriHUD)
        m_tsuriHUD->show(TsuriHUD::SPOT);
}

void StageTsuri::goToTsuriStage()
{
    EnvMgr::instance()->tsuriSpotId = 0;
    // Undoes what goToTsuriSpot hid, so that areas can be tapped again.
    m_areaTableLayer->setVisible(true);
    if (m_tsuriHUD)
        m_tsuriHUD->show(TsuriHUD::ALL);
    if (TsuriSpot* spot = getSpot())
        spot->removeFromParent();
    // The curtain from showSpotMoveEffect still lies over the scene here, so the spot is exchanged
    // for the list before "in_fade" uncovers it.
    if (m_spotMoveEffect) {
        Player* player = Player::of(m_spotMoveEffect);
        player->removeAtEnd(m_spotMoveEffect);
        player->run("in_fade");
    }
    startTsuriBgm();
    run(call([] {
        Textures::dropUnused(); // the spot is gone by now
        TsuriTutorialMgr::instance()->readyTutorial(kLessons);
    }));
}

void StageTsuri::refreshArea()
{
    m_areaTableLayer->reload();
}

TsuriSpot* StageTsuri::getSpot() const
{
    // No member holds the spot. It is looked up among the children, so removing it from the stage
    // is enough to make this null.
    return firstChild<TsuriSpot>();
}

void StageTsuri::startTsuri()
{
    if (TsuriSpot* spot = getSpot())
        spot->startTsuri();
}

void StageTsuri::processTsuriFishCast(const Json::Value& dropList)
{
    TsuriSpot* spot = getSpot();
    // The answer may come after the player has left the spot; then it is dropped.
    if (!spot)
        return;
    // The drops are set before taps are enabled, so that the first hit finds them there.
    spot->setDropInfo(dropList);
    spot->enableHit();
}

// --- Lessons -----------------------------------------------------------------------------------------------

void StageTsuri::activateIndicator(const std::string& category, int index)
{
    if (category == "TSURI_AREA")
        return m_areaTableLayer->activateIndicator(index);
    if (category == "TSURI_SPOTLIST") {
        // With the list of spots closed nothing is marked. The return still keeps this known
        // category from reaching the assert below.
        if (TsuriSpotListUI* spots = TsuriSpotListUI::g_tsuriSpotListUI)
            spots->activateIndicator(index);
        return;
    }
    if (const TSURI_ITEM_TYPE gear = gearOf(category)) {
        if (TsuriToolBox* box = getToolbox())
            box->activateIndicator(gear, index);
        return;
    }
    logAssert("Unknown indicator category.");
}

void StageTsuri::deactivateIndicator(const std::string& category)
{
    // No early returns are needed here: a category matches at most one of the three branches, and
    // an unknown one passes without a log.
    if (category == "TSURI_AREA")
        m_areaTableLayer->deactivateIndicator();
    if (TsuriSpotListUI* spots = TsuriSpotListUI::g_tsuriSpotListUI; spots && category == "TSURI_SPOTLIST")
        spots->deactivateIndicator();
    if (const TSURI_ITEM_TYPE gear = gearOf(category); gear && getToolbox())
        getToolbox()->deactivateIndicator(gear);
}
