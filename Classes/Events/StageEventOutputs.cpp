// The stage: what events give. What is credited here is credited before anything is shown.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "EventBuilding/EventBuildingShop.h"
#include "Events/EventCurrency.h"
#include "Events/EventInventoryGauge.h"
#include "Events/EventMgr.h"
#include "Events/flyEventMoney.h"
#include "House/Rooms/House.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "MiniEvents/ComposeUI.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "Modes/Flight.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Progress/Level.h"
#include "Retention/LoginStampUI.h"
#include "Shops/LimitedShop.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Log.h"
#include "engine/View.h"

namespace {

constexpr float kCurrencySeconds = 0.6f;
constexpr float kBetweenPiecesSeconds = 1;
constexpr const char* kUnknownCurrency = "Unknown Event Currency Type.";

bool isMixItem(std::int64_t id)
{
    return id >= EVENT_MIX_GACHA_ORDER_MASS && id <= EVENT_MIX_GACHA_ORDER_NPC;
}

bool isPuzzlePiece(std::int64_t id)
{
    return id >= EVENT_PUZZLE_1 && id <= EVENT_PUZZLE_9;
}

bool isEventCurrency(int id)
{
    return isMixItem(id) || id == EVENT_LIMITED_SHOP_NORMAL || id == EVENT_LIMITED_SHOP_RARE ||
           (id >= EVENT_BUILDING_1 && id <= EVENT_BUILDING_5) || isPuzzlePiece(id);
}

bool isShareData(int id)
{
    return id >= EVENT_SHARE_DATA_1 && id <= EVENT_SHARE_DATA_5;
}

Point portraitOn(const Stage& stage, Point otherwise)
{
    return stage.levelPanel() ? stage.toLocal(stage.levelPanel()->getPortraitIconWorldPos()) : otherwise;
}

/// Of the screen that is open now, if it still is by then.
template <class Screen>
Action refreshOf(const Stage& stage)
{
    return call([screen = Weak<Screen>(stage.shown<Screen>())] {
        if (screen && screen->isOpen())
            screen->refresh();
    });
}

/// The event currency has grown to this total: shows the pieces that it has earned, one after the other.
void settlePuzzle(StageInterface& stage, int total, float wait)
{
    PuzzleEvent* puzzle = EventMgr::instance()->getValidPuzzleEvent();
    if (!puzzle || !puzzle->check())
        return;
    const Point middle = Point{View::designSize().width, View::designSize().height} / 2;
    for (const auto& [threshold, rewards] : puzzle->countRewards) {
        if (threshold <= puzzle->claimedCount || threshold > total)
            continue;
        for (const Reward& reward : rewards)
            if (reward.type == "EVENT_CURRENCY" && isPuzzlePiece(reward.id))
                stage.showEventItemOutput(middle, reward.type, static_cast<int>(reward.id), reward.value,
                                          wait += kBetweenPiecesSeconds);
    }
    puzzle->setClaimed(total);
    stage.showEventBoardNotice("USER_CURRENCY_PUZZLE");
}

/// Also chooses the gauge. False when nothing is to fly.
bool creditOutput(StageInterface& stage, const std::string& type, int id, int count, float wait)
{
    EventGauges& gauges = stage.sessionState<EventGauges>();
    if (type == "EVENT_SHARE_DATA") {
        if (!isShareData(id))
            return ScreenLog::instance()->trace("Unknown EventShareData Type."), false;
        InventoryMgr::instance()->addEventShareData(static_cast<EVENT_SHARE_DATA_TYPE>(id), count);
        gauges.current = gauges.compose;
    } else if (type == "EVENT_CURRENCY") {
        if (!isEventCurrency(id))
            return ScreenLog::instance()->trace(kUnknownCurrency), false;
        if (!isPuzzlePiece(id))
            return true;
        if (PuzzleEvent* puzzle = EventMgr::instance()->getValidPuzzleEvent())
            puzzle->addCurrency(static_cast<EVENT_CURRENCY_TYPE>(id), count);
        gauges.current = gauges.puzzle;
    } else if (type == "CURRENCY") {
        const int total = InventoryMgr::instance()->addCurrency(static_cast<CURRENCY_TYPE>(id), count);
        if (id != CURRENCY_EVENT)
            return false;
        if (stage.shown<LoginStampUI>())
            return true;
        settlePuzzle(stage, total, wait);
        gauges.current = gauges.puzzle;
    }
    return true;
}

void showGauge(StageInterface& stage)
{
    EventInventoryGauge* gauge = stage.sessionState<EventGauges>().current;
    if (!gauge)
        return;
    gauge->run();
    if (gauge->uiFileName() == EventInventoryGauge::kLaboratoryFile)
        ComposeEventMgr::instance()->showNPCNotice();
}

/// To the gauge that was chosen last.
void flyToGauge(StageInterface& stage, Point at, const std::string& type, int id, int count, float wait,
                int z = stageZ::kFlyingItem)
{
    const EventInventoryGauge* gauge = stage.sessionState<EventGauges>().current;
    Flight{.icon = IconUtil::getFromType(type, id, nullptr, false),
           .count = count,
           .from = at,
           .to = Flight::target(&stage, gauge ? gauge->getIconWorldPos() : Point{}),
           .wait = wait,
           .z = z,
           .onTheWay = call([&stage] { showGauge(stage); })}
        .start(&stage);
    SoundMgr::instance()->playEff("common_output_item_touch.mp3");
}

} // namespace

void uncoverPieces(StageInterface& stage, float wait)
{
    settlePuzzle(stage, InventoryMgr::instance()->getCurrency(CURRENCY_EVENT), wait);
}

void flyEventMoney(Stage& stage, Point at, int count, float wait)
{
    uncoverPieces(stage, wait);
    EventGauges& gauges = stage.sessionState<EventGauges>();
    gauges.current = gauges.puzzle;
    flyToGauge(stage, at, "CURRENCY", CURRENCY_EVENT, count, wait);
}

void flyLaboratoryPart(Stage& stage, Point at, int id, int count, float wait)
{
    EventGauges& gauges = stage.sessionState<EventGauges>();
    gauges.current = gauges.compose;
    flyToGauge(stage, at, "EVENT_SHARE_DATA", id, count, wait);
}

bool flyEventItem(StageInterface& stage, Point at, const std::string& type, int id, int count, float wait,
                  int z)
{
    if (!creditOutput(stage, type, id, count, wait))
        return false;
    flyToGauge(stage, at, type, id, count, wait, z);
    return true;
}

void Stage::showEventItemOutput(Point at, const std::string& type, int id, int count, float wait)
{
    if (!flyEventItem(*this, at, type, id, count, wait, stageZ::kFlyingItem))
        return;
    if (House* house = type == "HOUSE_OBJECT" ? House::onFarm() : nullptr)
        house->showNewMark(true);
}

void Stage::showEventInventoryGauge()
{
    showGauge(*this);
}

void Stage::showEventItemEffect(Point at, const std::string& type, std::int64_t id, int count, float wait)
{
    if (type != "EVENT_CURRENCY")
        return; // nothing else has an icon or a place to go
    if (!isMixItem(id))
        return logAssert(kUnknownCurrency);
    GachaItemMixEventMgr::instance()->addItem(static_cast<GachaItemMixEventMgr::ITEM_RANK>(id), count);
    Flight::plain(IconUtil::getFromType(type, id, nullptr, false), count, at, portraitOn(*this, {}), wait)
        .start(this);
}

void Stage::showEventCurrencyEffect(Point at, Point target, int eventCurrency, int amount, float wait)
{
    if (!isEventCurrency(eventCurrency))
        return logAssert(kUnknownCurrency);
    Flight flight = Flight::plain(IconUtil::getEventCurrency(eventCurrency, false), amount, at,
                                  isMixItem(eventCurrency) ? portraitOn(*this, target) : target, wait);
    flight.seconds = kCurrencySeconds;
    flight.onArrival = refreshOf<LimitedShop>(*this);
    flight.atLast = sequence({refreshOf<EventBuildingShop>(*this), refreshOf<PuzzleEventUI>(*this)});
    flight.start(this);
}

void Stage::showEventShareDataEffect(Point at, Point target, EVENT_SHARE_DATA_TYPE type, int amount,
                                     float wait)
{
    if (!isShareData(type))
        return logAssert("Unknown Event ShareData Type.");
    Flight flight =
        Flight::plain(IconUtil::getEventShareData(type, nullptr, false), amount, at, target, wait);
    flight.seconds = kCurrencySeconds;
    if (ComposeUI* laboratory = shown<ComposeUI>()) {
        flight.onArrival = call([screen = Weak<ComposeUI>(laboratory)] {
            if (screen)
                screen->refreshResultItem();
        });
        SimpleTimer::instance()->addTimer(
            laboratory, kCurrencySeconds, [laboratory] { laboratory->resetLock(); }, "COMPOSE_UI_CLOSE_LOCK");
    }
    flight.start(this);
}
