// The house: the score of the room, and what a visit brings. Each change flies into the gauge that counts it.
#include "House/Rooms/StageHouse.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseScoreGauge.h"
#include "House/Visits/HouseVisitRewardGauge.h"
#include "Hud/IconUtil.h"
#include "Modes/Flight.h"
#include "Toolkit/InfoUI.h"
#include "engine/View.h"

#include <algorithm>
#include <optional>

namespace {

// Shows changes of the room score and leaves from visits as icons that fly into their gauges.
// showHouseScoreAction compares the present score and bonus with those last kept in HouseMgr,
// starts up to two flights and keeps the new numbers at once. The gauges count while the icon is
// on its way, through callbacks that run later. What those callbacks touch may be gone by then, so
// it is looked up again or held weakly.
constexpr float kBonusFollowsAfter = 0.8f;
constexpr float kCountSeconds = 0.25f;
constexpr float kUntilIconArrives = 0.5f;
constexpr Color kLoss{255, 53, 53};

/// From where a change of the score sets out. None while nothing has been placed.
std::optional<Point> originOf(const HouseMapLayer* room, bool centered)
{
    // The middle of the screen needs neither a room nor a placed object, so this case comes first.
    if (centered)
        return Point(View::designSize().width / 2, View::designSize().height / 2);
    const HouseMapObject* placed = HouseMgr::instance()->m_lastPlacedObject;
    return room && placed ? std::optional(room->getObjectPosOnLayer(placed)) : std::nullopt;
}

void countScore(StageHouse& stage, int from, int to, bool isBonus)
{
    // The gauge is looked up when the flight calls, since it may have left the stage after the
    // start.
    auto* gauge = stage.firstChild<HouseScoreGauge>();
    if (!gauge)
        return;
    HouseMgr* house = HouseMgr::instance();
    if (house->hasRoomScorePenalty())
        if (const auto warning = InfoUI::createFromUIFile(false)) {
            warning->setTextColor(kLoss);
            warning->show(stage.toLocal(gauge->penaltyTextWorldPos()), STR::get("ROOM_DECO_PENALTY_TEXT"),
                          true);
        }
    // The next change must not set out from this object again. A bonus flight still waiting is not
    // harmed, for it was given its origin when it was made.
    house->m_lastPlacedObject = {};
    gauge->open();
    gauge->addGaugeAnimation(from, to, kUntilIconArrives, kCountSeconds, isBonus);
}

} // namespace

void StageHouse::showHouseScoreAction(bool centered)
{
    HouseMgr* house = HouseMgr::instance();
    // It is read once for both flights, before any callback can clear the last placed object.
    const std::optional<Point> origin = originOf(mapLayer(), centered);
    // The lambda may refer to locals because it is called only within this method. The callbacks
    // inside it outlive the method and therefore copy their numbers.
    const auto fly = [&](int from, int to, float wait, bool isBonus) {
        if (!origin || from == to)
            return;
        // Without a gauge the icon leaves over the top and countScore finds nothing to count. For
        // a loss the count is negative.
        const auto* gauge = firstChild<HouseScoreGauge>();
        Flight{.icon = "house_interior_point_icon.png",
               .count = to - from,
               .from = *origin,
               .to = gauge ? Flight::target(this, gauge->getIconWorldPos()) : Flight::overTheTop(),
               .wait = wait,
               .z = houseZ::kScore,
               .onTheWay = call([=, this] { countScore(*this, from, to, isBonus); }),
               .onArrival = call([] { SoundMgr::instance()->playEff("ui_fx_ranking_scored.mp3"); })}
            .start(this);
    };

    const int score = house->getRoomScore(true);
    const int bonus = house->getRoomBonusScore();
    if (origin)
        HouseAchieveMgr::instance()->onInteriorPoint(score + bonus); // now: he may leave during the flight
    // The new score with the old bonus separates the two changes. Say 100 was last shown, 10 of it
    // bonus, and now the score is 120 and the bonus 15. Then total is 130, so the first flight
    // counts from 100 to 130 and the second from 130 to 135.
    const int total = score + house->m_lastBonusScore;
    // The bonus waits 0.8 seconds only when there is a change of score to follow.
    const bool hasChanged = total != house->m_lastRoomScore;
    fly(house->m_lastRoomScore, total, 0, false);
    fly(total, score + bonus, hasChanged ? kBonusFollowsAfter : 0, true);
    // Both are kept even when no origin was found and nothing flew, so that the next change is
    // counted from here.
    house->m_lastBonusScore = bonus;
    house->m_lastRoomScore = score + bonus;
}

// --- Leaves for a visit ------------------------------------------------------------------------------------

void StageHouse::showHouseVisitRewardOutput(Point from, int count, float wait)
{
    // It is read now and not on landing, and must not include these leaves yet: with 3 today and a
    // count of 2 the gauge runs from 3 to 5. A negative number counts as 0.
    const int before = std::max(HouseResidentMgr::instance()->visitRewardToday(), 0);
    auto* gauge = firstChild<HouseVisitRewardGauge>();
    // The weak reference becomes null if the gauge goes during the flight, and then nothing is
    // counted.
    const auto countLeaves = [=, gauge = Weak(gauge)] {
        if (!gauge)
            return;
        gauge->open();
        gauge->addGaugeAnimation(before, before + count, 0);
    };
    const auto landInPurse = [=, this] {
        if (HouseMoneyHUD* money = moneyHUD())
            money->onLeafEffect(count);
    };
    // Whether the day's rewards are used up is asked at the end of the flight, so the message does
    // not come before the leaves have landed.
    const auto endAtLimit = [this] {
        HouseResidentMgr* lodgers = HouseResidentMgr::instance();
        if (!lodgers->hasAllVisitRewards())
            return;
        lodgers->hideAllVisitReward();
        showMessage(STR::get("VISIT_REWARD_ALL_COMPLETE"), 0, 0);
    };
    Flight{.icon = IconUtil::get(CURRENCY_LEAF, false),
           .count = count,
           .from = from,
           .to = gauge ? Flight::target(this, gauge->getIconWorldPos()) : Flight::overTheTop(),
           .wait = wait,
           .z = houseZ::kFlight,
           .onShow = call([] { SoundMgr::instance()->playEff("common_output_item_touch.mp3"); }),
           .onTheWay = call(countLeaves),
           .onArrival = call(landInPurse),
           .atLast = call(endAtLimit)}
        .start(this);
}
