// The stage: levels, mastery, achievements and missions.
#include "Farm/Stage.h"

#include "Map/MapLayer.h"
#include "MiniEvents/Roulette.h"
#include "engine/Log.h"

bool Stage::refreshLevelByExp()
{
    PENDING("levels: Stage::refreshLevelByExp");
    return false;
}

void Stage::showLevelupNoticeByTest()
{
    PENDING("levels: Stage::showLevelupNoticeByTest");
}

void Stage::openMasteryUI(Building*)
{
    PENDING("mastery: Stage::openMasteryUI");
}

void Stage::openMasteryNoticeUI(MapObject*)
{
    PENDING("mastery: Stage::openMasteryNoticeUI");
}

void Stage::openMasteryBonusUI(MapObject*)
{
    PENDING("mastery: Stage::openMasteryBonusUI");
}

void Stage::openMasterySpUI(MapObject*)
{
    PENDING("mastery: Stage::openMasterySpUI");
}

void Stage::openMasteryRibbonUI(int, int)
{
    PENDING("mastery: Stage::openMasteryRibbonUI");
}

void Stage::showRibbonOutput(Point, int, int, float)
{
    PENDING("mastery: Stage::showRibbonOutput");
}

void Stage::showRibbonGauge(int, int, int, float)
{
    PENDING("mastery: Stage::showRibbonGauge");
}

void Stage::onRibbonOutputEnd(int)
{
    PENDING("mastery: Stage::onRibbonOutputEnd");
}

void Stage::openAchieveUI()
{
    PENDING("missions: Stage::openAchieveUI");
}

void Stage::showAchieveNotice(AchieveInfo*, int)
{
    PENDING("missions: Stage::showAchieveNotice");
}

void Stage::onEndAchieveNotice(AchieveInfo*)
{
    PENDING("missions: Stage::onEndAchieveNotice");
}

void Stage::showAchieveNew(bool)
{
    PENDING("missions: Stage::showAchieveNew");
}

void Stage::openDailyMissionUI()
{
    PENDING("missions: Stage::openDailyMissionUI");
}

void Stage::showRouletteNotice()
{
    const MapLayer* map = expectMap();
    if (auto* roulette = map ? dynamic_cast<Roulette*>(map->m_roulette) : nullptr;
        roulette && roulette->isVisible())
        roulette->showNotice();
}
