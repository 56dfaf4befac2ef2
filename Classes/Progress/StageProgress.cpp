// The stage: levels, mastery, achievements and missions.
#include "Farm/Stage.h"

#include "Map/MapLayer.h"
#include "MiniEvents/Roulette.h"
#include "Progress/AchieveNotice.h"
#include "Progress/Level.h"
#include "engine/Log.h"

#include <queue>

namespace {

/// They are shown one at a time.
struct AchieveNotices
{
    Weak<AchieveNotice> current;
    std::queue<std::pair<AchieveInfo*, int>> waiting;
};

} // namespace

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

void Stage::showAchieveNotice(AchieveInfo* achievement, int count)
{
    auto& notices = farmState<AchieveNotices>();
    if (notices.current && notices.current->parent()) {
        notices.waiting.emplace(achievement, count);
        return;
    }
    showAchieveNew(true);
    const auto notice = AchieveNotice::createFromUIFile();
    if (!notice)
        return onEndAchieveNotice(achievement);
    notices.current = notice.get();
    notice->setAchieveInfo(achievement, count);
    addChild(notice);
    notice->run();
}

void Stage::onEndAchieveNotice(AchieveInfo*)
{
    auto& notices = farmState<AchieveNotices>();
    notices.current = nullptr;
    if (notices.waiting.empty())
        return;
    const auto [achievement, count] = notices.waiting.front();
    notices.waiting.pop();
    showAchieveNotice(achievement, count);
}

void Stage::showAchieveNew(bool show)
{
    if (m_level)
        m_level->showAchieveNewMark(show);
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
