// The stage: what events give. What is credited here is credited before anything is shown.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "EventBuilding/EventBuildingShop.h"
#include "Events/EventCurrency.h"
#include "Events/EventInventoryGauge.h"
#include "Events/EventMgr.h"
#include "Events/eventOutputs.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "MiniEvents/ComposeUI.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "Modes/Flight.h"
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

// Takes the ids between the two named ones as one unbroken range, so the order of the enum
// matters. The same goes for the ranges below.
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

// Without a level panel the fallback is answered as it is, so it must already be in the stage's
// coordinates.
Point portraitOn(const Stage& stage, Point otherwise)
{
    return stage.levelPanel() ? stage.toLocal(stage.levelPanel()->getPortraitIconWorldPos()) : otherwise;
}

/// Of the screen that is open now, if it still is by then.
template <class Screen>
Action refreshOf(const Stage& stage)
{
    // The pointer is null from the start when no such screen is shown, and the action then does
    // nothing.
    return call([screen = Weak<Screen>(stage.shown<Screen>())] {
        if (screen && screen->isOpen())
            screen->refresh();
    });
}

void showGauge(EventInventoryGauge& gauge)
{
    gauge.run();
    if (gauge.uiFileName() == EventInventoryGauge::kLaboratoryFile)
        ComposeEventMgr::instance()->showNPCNotice();
}

} // namespace

// Awards the puzzle pieces whose thresholds have been reached since the last claim, one after
// another. Other rewards of those thresholds are passed over here.
void uncoverPieces(StageInterface& stage, float wait)
{
    PuzzleEvent* puzzle = EventMgr::instance()->getValidPuzzleEvent();
    // check() comes last, so it is not called while the login stamps are shown.
    if (!puzzle || stage.shown<LoginStampUI>() || !puzzle->check())
        return;
    const int total = InventoryMgr::instance()->getCurrency(CURRENCY_EVENT);
    const Point middle = Point{View::designSize().width, View::designSize().height} / 2;
    for (const auto& [threshold, rewards] : puzzle->countRewards) {
        // With 10 claimed and a total of 30, the thresholds 20 and 30 count, while 10 and 40 do
        // not.
        if (threshold <= puzzle->claimedCount || threshold > total)
            continue;
        for (const Reward& reward : rewards)
            if (reward.type == "EVENT_CURRENCY" && isPuzzlePiece(reward.id))
                award(reward, {.from = middle, .wait = wait += kBetweenPiecesSeconds});
    }
    // Follows the loop, which still needs the old claimedCount to tell new thresholds from claimed
    // ones.
    puzzle->setClaimed(total);
    stage.showEventBoardNotice("USER_CURRENCY_PUZZLE");
}

// Picks the target by the kind of prize: mix items go to the player's portrait, shared data to the
// compose gauge, currency and puzzle pieces to the puzzle gauge.
Flight wayToEvent(StageInterface& stage, const Reward& prize)
{
    if (Stage::g_stage && prize.type == "EVENT_CURRENCY" && isMixItem(prize.id))
        return Flight::plain(portraitOn(*Stage::g_stage, {}));
    const EventGauges& gauges = stage.stageState<EventGauges>();
    Weak<EventInventoryGauge> gauge = prize.type == "EVENT_SHARE_DATA"                      ? gauges.compose
                                      : prize.type == "CURRENCY" || isPuzzlePiece(prize.id) ? gauges.puzzle
                                                                                            : nullptr;
    // Other prizes, and those whose own gauge is not open, take the first gauge on the stage. If
    // there is none either, the target is made from the zero point.
    if (!gauge)
        gauge = stage.firstChild<EventInventoryGauge>();
    return {.to = Flight::target(&stage, gauge ? gauge->getIconWorldPos() : Point{}),
            .sound = kOutputSound,
            .onTheWay = call([gauge] {
                // Tested again, because the gauge may have closed while the prize was on its way.
                if (gauge)
                    showGauge(*gauge);
            })};
}

// Takes mix items alone. Another currency is reported and shows nothing.
void Stage::showEventItemEffect(Point at, const std::string& type, std::int64_t id, int count, float wait)
{
    if (type != "EVENT_CURRENCY")
        return; // nothing else has an icon or a place to go
    if (!isMixItem(id))
        return logAssert(kUnknownCurrency);
    // The id can be narrowed to int here because it has passed the range test above.
    showEventItemOutput(at, type, static_cast<int>(id), count, wait);
}

void Stage::showEventCurrencyEffect(Point at, Point target, int eventCurrency, int amount, float wait)
{
    if (!isEventCurrency(eventCurrency))
        return logAssert(kUnknownCurrency);
    // Mix items fly to the portrait whatever target the caller names; the target then serves only
    // when there is no level panel.
    Flight flight = Flight::plain(isMixItem(eventCurrency) ? portraitOn(*this, target) : target);
    flight.seconds = kCurrencySeconds;
    flight.onArrival = refreshOf<LimitedShop>(*this);
    // Both refreshes are bound to the screens shown now, so a screen opened during the flight is
    // left alone.
    flight.atLast = sequence({refreshOf<EventBuildingShop>(*this), refreshOf<PuzzleEventUI>(*this)});
    flight.bring(this, {.type = "EVENT_CURRENCY", .id = eventCurrency, .value = amount}, at, wait);
}

// Flies shared event data to the target. An open laboratory also gets its result item refreshed
// and its lock lifted.
void Stage::showEventShareDataEffect(Point at, Point target, EVENT_SHARE_DATA_TYPE type, int amount,
                                     float wait)
{
    if (!isShareData(type))
        return logAssert("Unknown Event ShareData Type.");
    Flight flight = Flight::plain(target);
    flight.seconds = kCurrencySeconds;
    if (ComposeUI* laboratory = shown<ComposeUI>()) {
        // Held weakly, since the player may close the laboratory before the flight arrives.
        flight.onArrival = call([screen = Weak<ComposeUI>(laboratory)] {
            if (screen)
                screen->refreshResultItem();
        });
        // The lock gets the same 0.6 seconds as the flight itself, so the two constants must stay
        // together.
        SimpleTimer::instance()->addTimer(
            laboratory, kCurrencySeconds, [laboratory] { laboratory->resetLock(); }, "COMPOSE_UI_CLOSE_LOCK");
    }
    flight.bring(this, {.type = "EVENT_SHARE_DATA", .id = type, .value = amount}, at, wait);
}
