/*
 * Shows the farm's missions as a list with the player's points, the time left and the way to the
 * roulette. open() first gives way to a cutscene, then starts the countdown and gives up if there
 * is nothing to show; refresh() fills a cell for each mission. When the day ends, the screen marks
 * itself as awaited, asks for the next missions and closes, but it waits while the wheel is still
 * playing.
 */
#include "Progress/DailyMissionUI.h"

#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/RouletteUI.h"
#include "Progress/DailyMissionMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr int kMostPointsShown = 9999;
constexpr int kRouletteTag = 2;
constexpr int kDividerTag = 0;

/// True when a cutscene has begun.
bool introduceOnce()
{
    const std::string tag = std::to_string(DailyMissionMgr::instance()->server_action_id);
    if (FileMgr::instance()->loadDailyMissionTag() == tag)
        return false;
    // Saved before the cutscene is tried, so the same server_action_id does not bring it up again
    // even when it could not begin.
    FileMgr::instance()->saveDailyMissionTag(tag);
    return TutorialMgr::playCutscene("UNLOCK_DAILYMISSION", "unlock_cutscene/unlock_dailymission_%s.json",
                                     true);
}

} // namespace

std::string missionPointsText()
{
    return std::to_string(
        std::min(InventoryMgr::instance()->getCurrency(CURRENCY_DAILY_MISSION_POINT), kMostPointsShown));
}

Ref<DailyMissionUI> DailyMissionUI::createFromUIFile()
{
    return readUI<DailyMissionUI>("dailymission_ui");
}

void DailyMissionUI::onUILoaded()
{
    DailyMissionScreen::onUILoaded();
    on("on_roulette", [this] { onRoulette(); });
    m_rows = make<ItemList<DailyMissionCell>>(m_tableLayer, ListLayout{.item = "dailymission_cell"});
}

bool DailyMissionUI::open()
{
    if (!UILayerModal::open())
        return false;
    if (introduceOnce()) {
        close();
        return true;
    }
    const DailyMissionMgr* missions = DailyMissionMgr::instance();
    startCountdown(*missions);
    // The first tick of startCountdown() may already have closed the screen through onDayOver(),
    // which is why isOpen() is asked here.
    if (!isOpen() || missions->missions().empty()) {
        close();
        return false;
    }
    player()->run("open");
    addTimerByEvent(REWARD_UP_DAILY_MISSION);
    const auto showSale = [this](float = 0) {
        m_saleBadge->setVisible(EventMgr::instance()->getValidRouletteSaleEvent());
    };
    showSale();
    schedule("sale", every(1), showSale);
    return true;
}

void DailyMissionUI::refresh()
{
    m_points->setString(missionPointsText());
    const std::vector<DailyMission>& missions = DailyMissionMgr::instance()->missions();
    // With 5 missions last is 4, so the fifth row goes without its divider.
    m_rows->show(missions.size(), [last = std::ssize(missions) - 1](DailyMissionCell& row, int index) {
        if (DailyMissionMgr::instance()->secondsLeft() > 0) // else the screen is about to close
            row.setMission(DailyMissionMgr::instance()->getMissionByIndex(index));
        if (Node* divider = row.childByTag(kDividerTag))
            divider->setVisible(index != last);
    });
}

bool DailyMissionUI::close()
{
    if (RouletteUI* wheel = roulette())
        wheel->close();
    if (Stage::g_stage)
        Stage::g_stage->showRouletteNotice();
    return DailyMissionScreen::close();
}

void DailyMissionUI::onDayOver()
{
    // onDayOver() comes again each second, so returning here only puts the end off until the wheel
    // has stopped.
    if (const RouletteUI* wheel = roulette(); wheel && wheel->isPlaying())
        return;
    Stage::g_stage->showPacketLoading();
    // Set before the request, so that the answer cannot arrive and find it unset.
    DailyMissionMgr::instance()->isAwaitedByScreen = true;
    Comm::instance()->dailyMissionGet();
    close();
}

void DailyMissionUI::onRoulette()
{
    // A wheel that is already there, found by its tag, keeps a second tap from opening another.
    if (const auto wheel = roulette() ? nullptr : RouletteUI::createFromUIFile()) {
        addChild(wheel, 0, kRouletteTag);
        wheel->open();
    }
}

RouletteUI* DailyMissionUI::roulette() const
{
    return dynamic_cast<RouletteUI*>(childByTag(kRouletteTag));
}
