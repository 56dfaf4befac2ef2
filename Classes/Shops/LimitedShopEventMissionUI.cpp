/*
 * Shows the missions of the limited shop as a list, lets the player collect a waiting reward from
 * its row, and leads on to the shop. On refresh the list takes its size and rows from the running
 * event. Collecting claims the mission, tells the server, adds the currency to the local balance
 * and then redraws the row. When no event runs, opening fails and the shop's button is refreshed.
 */
#include "Shops/LimitedShopEventMissionUI.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Inventory/ItemInfo.h"
#include "Progress/Level.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopMissionMgr.h"

namespace {

constexpr float kFlightWait = 0.1f;

LimitedShopEvent* running()
{
    return EventMgr::instance()->getValidLimitedShopEvent();
}

LimitedShopMissionMgr* missions()
{
    return LimitedShopMissionMgr::instance();
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

void LimitedShopEventMissionCell::setInfo(const LimitedShopEventMission* mission)
{
    if (!mission)
        return logAssert("info is nullptr or not ready state.");
    // The id is kept and not the pointer, because the event's setInfo rebuilds the vector that
    // holds the missions.
    m_missionId = mission->missionId;
    show(*mission, missions()->getIconPath(*mission), missions()->getText(*mission),
         IconUtil::getEventCurrency(static_cast<int>(mission->reward.id), true));
}

const EventMission* LimitedShopEventMissionCell::mission() const
{
    return missions()->getMission(m_missionId);
}

bool LimitedShopEventMissionCell::namesGoods(const EventMission& mission) const
{
    return mission.maxRepeat == 0 && mission.missionType == "ITEM_GATHER_COUNT_ITEM_ID";
}

void LimitedShopEventMissionCell::onRewardBtn()
{
    LimitedShopEventMission* mission = missions()->getMission(m_missionId);
    Stage* stage = Stage::g_stage;
    // The mission may have been claimed, or the event may have ended, since the row was drawn, so
    // its state is tested again. Past this test the event is there, for the mission was found in
    // it.
    if (!mission || !mission->isRewardWaiting() || !stage)
        return;
    const auto currency = static_cast<EVENT_CURRENCY_TYPE>(mission->reward.id);
    mission->claim();
    Comm::instance()->limitedShopMissionReward(m_missionId);
    running()->addCurrency(currency, mission->reward.value);

    const Point from = rewardPosition();
    if (Level* panel = stage->levelPanel()) {
        stage->showEventCurrencyEffect(from, panel->getLimitedShopButton(), currency, mission->reward.value,
                                       kFlightWait);
        // Asked after the claim, so the mark stays lit only if another reward waits or this
        // mission has one waiting again.
        panel->showLimitedShopNewMark(missions()->isMissionComplete());
    }
    setInfo(mission);
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<LimitedShopEventMissionUI> LimitedShopEventMissionUI::createFromUIFile()
{
    return readUI<LimitedShopEventMissionUI>("limit_mission_ui");
}

void LimitedShopEventMissionUI::onUILoaded()
{
    on("close", [this] { close(); });
    on("onShop", [] { Stage::g_stage->openLimitedShopUI(true); });
    m_rows =
        make<ItemList<LimitedShopEventMissionCell>>(m_tableLayer, ListLayout{.item = "limit_mission_cell"});
    m_rows->onPress([this](LimitedShopEventMissionCell& row, bool isDown) {
        if (isDown)
            row.showItemInfo(m_rows->lastTouch());
        else if (Stage::g_stage)
            ItemInfo::hide(Stage::g_stage);
    });
}

bool LimitedShopEventMissionUI::open()
{
    if (!UILayerModal::open())
        return false;
    const LimitedShopEvent* event = running();
    if (!event) {
        tellEventIsOver();
        Stage::g_stage->levelPanel()->refreshLimiteShopBtn();
        return false;
    }
    // This is a row, counted from 0, and not the id of a mission.
    m_rows->scrollTo(missions()->getFirstMissionId());
    showTimeLeft(*m_timeLeft, event->getRemainTime());
    Stage::g_stage->levelPanel()->showLimitedShopNewMark(missions()->isMissionComplete());
    return true;
}

void LimitedShopEventMissionUI::refresh()
{
    LimitedShopEvent* event = running();
    m_rows->show(event ? event->missions.size() : 0, [](LimitedShopEventMissionCell& row, int index) {
        // The event is asked for again, so that filling a row does not depend on the pointer taken
        // above.
        if (LimitedShopEvent* shop = running())
            row.setInfo(shop->getMission(index));
    });
    // The notice shows until the shop has been opened once, which raises the step to 201. Without
    // an event it is hidden.
    m_notice->setVisible(event && event->getTutorialStep() < LimitedShopEvent::kVisited);
}
