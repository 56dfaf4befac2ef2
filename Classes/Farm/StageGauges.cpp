// The stage: what flies into the gauges that count no store. It only shows; the caller books it.
#include "Farm/Stage.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Buildings/Building.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Map/MapLayer.h"
#include "Modes/Flight.h"
#include "Progress/RibbonGauge.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Ranking/ScoreGauges.h"
#include "Residents/ResidentMgr.h"
#include "Social/VisitRewardGauge.h"

namespace {

constexpr float kCountSeconds = 0.25f;
constexpr float kBeforeScoreCounts = 0.5f;
constexpr const char* kStartSound = "common_output_item_touch.mp3";

// Prepares a flight from a point to the icon of the given gauge. The caller adds the actions it
// wants and then starts it. If the stage has no such gauge, the world origin is used as the
// target.
template <class Gauge>
Flight flightTo(const Stage& stage, std::string icon, int count, Point from, float wait)
{
    const Gauge* gauge = stage.firstChild<Gauge>();
    return {.icon = std::move(icon),
            .count = count,
            .from = from,
            .to = Flight::target(&stage, gauge ? gauge->getIconWorldPos() : Point{}),
            .wait = wait};
}

// Opens the gauge and lets it count. The leading arguments differ by gauge: the ribbon gauge takes
// an object id first, the others begin with the two numbers. The counting time is added as the
// last one.
template <class Gauge, class... Count>
void countUp(const Stage& stage, Count... count)
{
    if (Gauge* gauge = stage.firstChild<Gauge>()) {
        gauge->open();
        gauge->addGaugeAnimation(count..., kCountSeconds);
    }
}

// The pointer is kept until the action runs, so the name must live that long; a string literal
// does.
Action sound(const char* file)
{
    return call([file] { SoundMgr::instance()->playEff(file); });
}

} // namespace

// --- Ribbons -----------------------------------------------------------------------------------------------

void Stage::showRibbonOutput(Point at, int objectId, int count, float wait)
{
    const Object* kind = DataMgr::instance()->getObject(objectId);
    // The start of the count is found by subtraction: with a ribbonCount of 12 and 3 in flight,
    // the gauge runs from 9 to 12. It never starts below 0.
    const int total = kind ? kind->ribbonCount : 0; // with these
    Flight flight = flightTo<RibbonGauge>(*this, "ribbon_icon.png", count, at, wait);
    // Both numbers are fixed at the start, so ribbons booked while this flight is in the air don't
    // change what it shows.
    flight.onTheWay = call([=, this] { showRibbonGauge(objectId, std::max(total - count, 0), total, 0); });
    flight.atLast = call([=, this] { onRibbonOutputEnd(objectId); });
    flight.start(this);
    SoundMgr::instance()->playEff(kStartSound);
}

void Stage::showRibbonGauge(int objectId, int from, int to, float wait)
{
    countUp<RibbonGauge>(*this, objectId, from, to, wait);
}

void Stage::onRibbonOutputEnd(int objectId)
{
    MapLayer* map = expectMap();
    // A cast of null gives null, so a missing map, a missing object and an object that is no
    // building all end at the same test.
    auto* building = dynamic_cast<Building*>(map ? map->getMapObjectByObjectId(objectId) : nullptr);
    if (!building || !building->checkEnableUpgradeMastery())
        return;
    map->stopDefaultZooming(false);
    map->centerToNode(building->parent()->toWorld(building->position()), {}, 0, 0);
    building->showMasteryUpgradeEffect();
}

// --- Hearts of a visit -------------------------------------------------------------------------------------

void Stage::showVisitRewardOutput(Point at, int count, float wait)
{
    // Unlike the ribbons, these are not yet counted in: with 8 hearts today and 2 in flight, the
    // gauge runs from 8 to 10.
    const int before = ResidentMgr::instance()->visitRewardToday();
    Flight flight = flightTo<VisitRewardGauge>(*this, "friendship_point_icon.png", count, at, wait);
    flight.onTheWay = call([=, this] { showVisitRewardGauge(std::max(before, 0), before + count, 0); });
    flight.onArrival = call([this] { refreshHUD(false); });
    // Several may be in the air when the day's last is taken; the player is told once.
    if (before + count >= DataMgr::factors().socialVisitResidentRewardMaxFriendPoint)
        flight.atLast = call([this] { onVisitRewardOutputEnd(); });
    flight.start(this);
    SoundMgr::instance()->playEff(kStartSound);
}

void Stage::onVisitRewardOutputEnd()
{
    // Asked again on landing, because the flight judged by its count alone, and what the residents
    // still hold may say otherwise.
    if (!ResidentMgr::instance()->hasAllVisitRewards())
        return;
    ResidentMgr::instance()->hideAllVisitReward();
    showMessage(STR::get("VISIT_REWARD_ALL_COMPLETE"), 0, 0);
}

// --- Scores of events --------------------------------------------------------------------------------------

void Stage::showRankScoreOutput(Point at, int count, float wait)
{
    // A score without a running event is a mistake of the caller, so it is asserted and nothing
    // flies.
    const RankingEvent* event = EventMgr::instance()->getValidRankingEvent();
    if (!event)
        return logAssert("showRankScoreOutput is called without event.");
    Flight flight = flightTo<RankScoreGauge>(*this, "ranking_point_icon.png", count, at, wait);
    // The score is copied at the start, so the action does not need the event to live on. A score
    // of 120 with 5 more counts from 120 to 125. A score of -1 would begin at 0 and end at 4.
    flight.onTheWay = call([this, count, before = event->score] {
        showRankScoreGauge(std::max(before, 0), before + count, kBeforeScoreCounts);
    });
    flight.onArrival = sound("ui_fx_ranking_scored.mp3");
    flight.start(this);
}

void Stage::showRankScoreGauge(int from, int to, float wait)
{
    countUp<RankScoreGauge>(*this, from, to, wait);
}

void Stage::showContributionOutput(Point at, int count, float wait)
{
    const ContributionEvent* event = EventMgr::instance()->getValidContributionEvent();
    if (!event)
        return logAssert("showContributionOutput is called without event.");
    // The icon follows the event's item code, so each contribution event can show its own item
    // without a change here.
    Flight flight = flightTo<ContributionGauge>(*this, event->itemCode + "_icon.png", count, at, wait);
    // As with the ranking score, the value from the start of the flight is used, and the gauge
    // waits half a second before it counts.
    flight.onTheWay = call([this, count, before = event->score] {
        showContributionGauge(std::max(before, 0), before + count, kBeforeScoreCounts);
    });
    flight.onArrival = sound("ui_fx_contribution_scored.mp3");
    flight.start(this);
}

void Stage::showContributionGauge(int from, int to, float wait)
{
    countUp<ContributionGauge>(*this, from, to, wait);
}
