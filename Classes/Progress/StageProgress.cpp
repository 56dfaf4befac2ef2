// The stage: levels, mastery, achievements and missions.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Farm/StageLayout.h"
#include "GemShop/GemPackageEvents.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/Roulette.h"
#include "Orders/DeliveryMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveNotice.h"
#include "Progress/AchieveUI.h"
#include "Progress/DailyMissionUI.h"
#include "Progress/Level.h"
#include "Progress/LevelUpNotice.h"
#include "Progress/MasteryNoticeUI.h"
#include "Progress/MasteryRibbonUI.h"
#include "Progress/MasteryUI.h"
#include "Progress/PendingLevelUp.h"
#include "Progress/RibbonGauge.h"
#include "Shops/Shop.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"

namespace {

bool hasMastery(const MapObject* building)
{
    const Object* kind = building ? building->object() : nullptr;
    if (kind && kind->masteryId <= 0)
        ScreenLog::instance()->trace("Mastery disabled : %s", kind->getName().c_str());
    return kind && kind->masteryId > 0;
}

/// One of the popups that follow each other after a new grade. False when it does not come.
template <class Popup>
bool tellOfNewGrade(Stage& stage, MapObject* building)
{
    const auto popup = hasMastery(building) ? Popup::createFromUIFile() : nullptr;
    if (!popup)
        return false;
    popup->setMapObject(building);
    stage.present(popup, stageZ::kDialog);
    return true;
}

/// The steps of a newcomer's way into the game, by the level that ends them.
const std::map<int, const char*> kInflowSteps = {{2, "TUTORIAL_01"}, {3, "TUTORIAL_03"}, {4, "TUTORIAL_08"},
                                                 {5, "TUTORIAL_11"}, {6, "TUTORIAL_13"}, {7, "TUTORIAL_16"},
                                                 {8, "TUTORIAL_19"}, {9, "TUTORIAL_23"}, {10, "TUTORIAL_24"}};

void showLevelUpNotice(Stage& stage)
{
    const auto notice = LevelUpNotice::createFromUIFile();
    if (!notice)
        stage.farmState<PendingLevelUp>().isSet = false; // nobody else would
    stage.present(notice, stageZ::kLevelUp);
}

void requestPackagesOf(int level)
{
    for (const EventList list :
         {EventList::SHOP_PACKAGE, EventList::SHOP_PACKAGE_TARGET_PRODUCT, EventList::SHOP_STEP_UP_PACKAGE})
        for (const GemPackageEvent* package : EventMgr::instance()->records<GemPackageEvent>(list))
            if (package->m_needLevel == level)
                Comm::instance()->userEventGet(package->eventId);
}

void reportLevel(int level)
{
    for (const Reward* reward : DataMgr::instance()->getLevelRewards(level)) {
        PlumvexCaller::MONEY_TAG tag{};
        int paidAfter = 0;
        int freeAfter = 0;
        if (StatisticsMgr::plumvex_MakeTagAndValue(*reward, tag, paidAfter, freeAfter, 0))
            PlumvexCaller::MONEY_G_LEVEL_UP_REWARD_LevelUpReward(level, tag, std::to_string(level), "", 0,
                                                                 paidAfter, reward->value, freeAfter);
    }
    if (const auto step = kInflowSteps.find(level); step != kInflowSteps.end())
        PlumvexCaller::getInstance()->INFLOW_TRACE(step->second);
    AdjustCaller::Instance()->sendLevelAchieved(level);
}

} // namespace

bool Stage::refreshLevelByExp()
{
    if (!refreshLevel())
        return false;
    const int level = InventoryMgr::instance()->getLevel();
    showLevelUpNotice(*this);
    DataMgr::instance()->setShopList();
    if (Shop* objectShop = shop())
        objectShop->refreshOnLevelup();
    if (const EnvMgr* env = EnvMgr::instance(); env->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
    else if (env->isUnclesHome())
        TutorialMgr::readyTutorial("STAGE_UNCLE");
    AchieveMgr::instance()->onLevelup();
    DeliveryMgr::instance()->refreshItemList();

    requestPackagesOf(level);
    refreshLoginStampEvent();
    refreshResidentEventReward();
    refreshOrderRewardEvent();
    reportLevel(level);
    return true;
}

void Stage::showLevelupNoticeByTest()
{
    showLevelUpNotice(*this);
}

void Stage::openMasteryUI(Building* building)
{
    if (const auto screen = hasMastery(building) ? MasteryUI::createFromUIFile() : nullptr) {
        addChild(screen);
        screen->setBuilding(building);
        openUI(screen);
    }
}

void Stage::openMasteryNoticeUI(MapObject* building)
{
    if (!tellOfNewGrade<MasteryNoticeUI>(*this, building))
        return;
    if (auto* gauge = shown<RibbonGauge>())
        gauge->forceClose();
}

void Stage::openMasteryBonusUI(MapObject* building)
{
    tellOfNewGrade<MasteryBonusUI>(*this, building);
}

void Stage::openMasterySpUI(MapObject* building)
{
    tellOfNewGrade<MasterySpUI>(*this, building);
}

void Stage::openMasteryRibbonUI(int objectId, int count)
{
    if (const auto popup = MasteryRibbonUI::createFromUIFile()) {
        popup->setMapObject(objectId, count);
        present(popup);
    }
}

void Stage::openAchieveUI()
{
    if (!shown<AchieveUI>())
        present(AchieveUI::createFromUIFile());
}

void Stage::showAchieveNotice(AchieveInfo* achievement, int count)
{
    auto& banners = farmState<AchieveBannerQueue>();
    if (banners.holdBack({achievement->achieveId, count}))
        return;
    showAchieveNew(true);
    const auto notice = AchieveNotice::createFromUIFile();
    if (!notice)
        return onEndAchieveNotice(achievement);
    notice->setAchieveInfo(achievement, count);
    banners.show(notice, *this, stageZ::kEventNotice);
}

void Stage::onEndAchieveNotice(AchieveInfo*)
{
    while (const auto reached = farmState<AchieveBannerQueue>().next())
        if (AchieveInfo* next = AchieveMgr::instance()->getAchieveInfo(reached->achieveId))
            return showAchieveNotice(next, reached->step);
}

void Stage::showAchieveNew(bool show)
{
    if (m_level)
        m_level->showAchieveNewMark(show);
}

void Stage::openDailyMissionUI()
{
    present(DailyMissionUI::createFromUIFile());
}

void Stage::showRouletteNotice()
{
    const MapLayer* map = expectMap();
    if (auto* roulette = map ? dynamic_cast<Roulette*>(map->m_roulette) : nullptr;
        roulette && roulette->isVisible())
        roulette->showNotice();
}
