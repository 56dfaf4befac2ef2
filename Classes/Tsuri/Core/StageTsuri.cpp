#include "Tsuri/Core/StageTsuri.h"

#include "Shell/LoadingLayer.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/TsuriAreaTableLayer.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "engine/Log.h"
#include "engine/Scene.h"

StageTsuri* StageTsuri::g_stageTsuri = nullptr;

StageTsuri::StageTsuri() : m_areaTableLayer(this, "TsuriAreaTableLayer") {}
StageTsuri::~StageTsuri() {}
Ref<Scene> StageTsuri::scene()
{
    return PENDING("fishing: StageTsuri::scene"), nullptr;
}
bool StageTsuri::initUI()
{
    return StageExFarm::initUI();
}
void StageTsuri::onDdrExtracted() {}
void StageTsuri::onGetUserTsuri() {}
void StageTsuri::onGetTsuriAchieve() {}
void StageTsuri::hideLoading(bool destroy)
{
    StageExFarm::hideLoading(destroy);
}
void StageTsuri::startTutorial() {}
void StageTsuri::startTsuriBgm() {}
void StageTsuri::enterSpot(int) {}
void StageTsuri::showSpotMoveEffect(bool, int) {}
void StageTsuri::goToTsuriSpot() {}
void StageTsuri::goToTsuriStage() {}
void StageTsuri::refreshArea() {}
TsuriSpot* StageTsuri::getSpot() const
{
    return nullptr;
}
void StageTsuri::startTsuri() {}
void StageTsuri::processTsuriFishCast(const Json::Value&) {}
void StageTsuri::refreshHUD(bool) {}
void StageTsuri::addRefreshGemListener(MsgBox*) {}
void StageTsuri::removeRefreshGemListener(MsgBox*) {}
void StageTsuri::showEffect(Point, const std::string&, std::int64_t, int, bool, float) {}
void StageTsuri::startBoost(int) {}
void StageTsuri::restartBoost(const TsuriBoost&) {}
void StageTsuri::stopBoost(int) {}
void StageTsuri::openGemShopUI() {}
void StageTsuri::refreshGemShopUI(bool) {}
void StageTsuri::openInsufficientDiaUI() {}
void StageTsuri::openDailyMissionUI() {}
void StageTsuri::openMailUI() {}
void StageTsuri::openShop(TSURI_SHOP_TYPE) {}
void StageTsuri::refreshShop(bool) {}
void StageTsuri::showShopMessage(bool, const std::string&, int, const std::string&, const std::string&,
                                 std::function<void()>)
{
}
void StageTsuri::openTsuriGachaOpenUI(const Reward&, int) {}
void StageTsuri::openTsuriFishballGachaOpenUI(const Reward&) {}
void StageTsuri::refreshGachaShop() {}
TsuriToolBox* StageTsuri::getToolbox() const
{
    return nullptr;
}
void StageTsuri::refreshBanner() {}
Point StageTsuri::getToolBoxBtnPos() const
{
    return {};
}
Point StageTsuri::getBoostBtnPos() const
{
    return {};
}
Point StageTsuri::getShopSelectedItemWorldPos() const
{
    return {};
}
void StageTsuri::activateIndicator(const std::string&, int) {}
void StageTsuri::deactivateIndicator(const std::string&) {}
void StageTsuri::onExit()
{
    StageExFarm::onExit();
}
void StageTsuri::forget() {}
Ref<LoadingLayer> StageTsuri::makeLoadingLayer()
{
    return StageExFarm::makeLoadingLayer();
}
TsuriHUD* StageTsuri::expectHud() const
{
    return m_tsuriHUD;
}
void StageTsuri::playSpotBgm(int) {}
