// The stage: levels, mastery, achievements and missions.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Buildings/Building.h"
#include "Data/Object.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/Roulette.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveNotice.h"
#include "Progress/AchieveUI.h"
#include "Progress/DailyMissionUI.h"
#include "Progress/Level.h"
#include "Progress/LevelUpNotice.h"
#include "Progress/MasteryNoticeUI.h"
#include "Progress/MasteryRibbonUI.h"
#include "Progress/MasteryUI.h"
#include "Progress/RibbonGauge.h"
#include "Progress/newLevels.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"

namespace {

// False for no building, for one without a kind and for a kind whose masteryId is not positive;
// only the last is traced.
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
    // The building is set first, because the popup may need its kind as soon as it is presented.
    popup->setMapObject(building);
    stage.present(popup, stageZ::kDialog);
    return true;
}

} // namespace

bool Stage::refreshLevelByExp()
{
    const bool hasRisen = refreshLevel();
    // Called even when the level has not risen: tellOfNewLevels() compares the level with what was
    // told before, and may still owe a notice.
    tellOfNewLevels(*this);
    return hasRisen;
}

void Stage::showLevelupNoticeByTest()
{
    present(LevelUpNotice::createFromUIFile(InventoryMgr::instance()->getLevel()), stageZ::kLevelUp);
}

void Stage::openMasteryUI(Building* building)
{
    if (const auto screen = hasMastery(building) ? MasteryUI::createFromUIFile() : nullptr) {
        addChild(screen);
        // This must come before openUI(), because MasteryUI::open() closes the screen again when
        // it finds no kind.
        screen->setBuilding(building);
        openUI(screen);
    }
}

void Stage::openMasteryNoticeUI(MapObject* building)
{
    // The gauge is shut only when the notice does come; otherwise it may go on counting.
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
        // Set before the popup is presented, for close() needs both values to let the ribbons fly.
        popup->setMapObject(objectId, count);
        present(popup, stageZ::kDialog); // over the coins and stars of the same order
    }
}

void Stage::openAchieveUI()
{
    // A call while the screen is shown does nothing, so it is not stacked twice.
    if (!shown<AchieveUI>())
        present(AchieveUI::createFromUIFile());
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
    // The pointer is null without a map, and also when m_roulette is empty or holds something
    // other than a Roulette. A hidden one gives no notice either.
    if (auto* roulette = map ? dynamic_cast<Roulette*>(map->m_roulette) : nullptr;
        roulette && roulette->isVisible())
        roulette->showNotice();
}
