// When an event next starts or ends, so that nobody has to keep looking.
#include "Events/EventMgr.h"

#include "Base/EnvMgr.h"
#include "Battle/BattleCombatEvent.h"
#include "Events/BonusEvents.h"
#include "Events/OrderEvents.h"
#include "GemShop/GemPackageEvents.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/ComposeEvent.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Retention/LoginStampEvent.h"
#include "Shops/LimitedShopEvent.h"

using enum EventList;

namespace {

// Negative once that time is past. It goes by the server's clock, not the device's.
std::int64_t secondsUntil(std::int64_t time)
{
    return time - EnvMgr::instance()->serverNow();
}

/// Keeps the least of those that lie ahead.
struct Soonest
{
    // Zero and past times are dropped, so callers may offer the times of events that are long
    // over. Of 300, -20 and 120 it keeps 120.
    void consider(std::int64_t ahead)
    {
        if (ahead > 0 && (seconds < 0 || ahead < seconds))
            seconds = ahead;
    }

    // -1 stands for nothing ahead, and is itself dropped when offered to another Soonest.
    std::int64_t seconds = -1;
};

// A running event counts by its end, another by its start. One that is over has its start in the
// past and so drops out. With 600 seconds left on one event and 200 until another starts, the
// answer is 200; it is -1 when no record has a change ahead.
std::int64_t nextChange(const EventMgr& events, std::initializer_list<EventList> lists)
{
    Soonest next;
    for (const EventList list : lists)
        for (const EventInfo* event : events.records(list))
            next.consider(event->isEnable() ? event->getRemainTime() : secondsUntil(event->startTime));
    return next.seconds;
}

/// The end of an event above the player's level changes nothing for him. By its start he may have the level.
template <class Record>
std::int64_t nextChangeAtLevel(const EventMgr& events, EventList list)
{
    Soonest next;
    for (const Record* event : events.records<Record>(list)) {
        const bool runsForHim =
            event->isEnable() && InventoryMgr::instance()->getLevel() >= event->conditionLevel;
        // If the event has begun but he is below its level, the start lies in the past and the
        // record drops out.
        next.consider(runsForHim ? event->getRemainTime() : secondsUntil(event->startTime));
    }
    return next.seconds;
}

// Goes by start and end alone and pays no heed to the level. Null when everything is over; of two
// changes equally near, the later record in the list wins.
template <class Record>
Record* nextToChange(const std::vector<Record*>& events)
{
    Soonest next;
    Record* found = nullptr;
    for (Record* event : events) {
        const std::int64_t untilStart = secondsUntil(event->startTime);
        const std::int64_t ahead = untilStart > 0 ? untilStart : secondsUntil(event->endTime);
        next.consider(ahead);
        // Equal only if this record was just taken or ties with the one that was. The test for
        // more than 0 is needed: an event that ended one second ago gives -1, the same as a
        // Soonest that has found nothing.
        if (ahead > 0 && ahead == next.seconds)
            found = event;
    }
    return found;
}

} // namespace

// --- The record that changes next --------------------------------------------------------------------------

RewardUpEvent* EventMgr::getRefreshNeedRewardUpEvent(int kind) const
{
    auto ofKind = records<RewardUpEvent>(EVENT_REWARD_UP);
    // Only this copy of the list of pointers is thinned out; the manager keeps all its records.
    std::erase_if(ofKind, [=](const RewardUpEvent* event) { return event->kind != kind; });
    return nextToChange(ofKind);
}

ProductBonusEvent* EventMgr::getRefreshNeedProductBonusEvent() const
{
    return nextToChange(records<ProductBonusEvent>(PRODUCT_BONUS_UP));
}

GachaItemMixEvent* EventMgr::getRefreshNeedGachaItemMixEvent() const
{
    return nextToChange(records<GachaItemMixEvent>(GACHA_ITEM_MIX));
}

// No level is asked for, so this may be a record whose end getOrderBonusEventRefreshTime leaves
// out because the player is below its level.
OrderBonusEvent* EventMgr::getRefreshOrderBonusEvent() const
{
    return nextToChange(records<OrderBonusEvent>(USER_CURRENCY_ORDER));
}

OrderRewardEvent* EventMgr::getRefreshNeedOrderRewardEvent() const
{
    return nextToChange(records<OrderRewardEvent>(ORDER_REWARD));
}

// --- The time until then -----------------------------------------------------------------------------------

std::int64_t EventMgr::getMassOrderBonusEventRefreshTime() const
{
    return nextChange(*this, {ORDER_MASS_BONUS});
}

std::int64_t EventMgr::getSecretShopEventRefreshTime() const
{
    return nextChange(*this, {SECRET_SHOP});
}

std::int64_t EventMgr::getEventBuildingEventRefreshTime() const
{
    return nextChange(*this, {EVENT_BUILDING});
}

std::int64_t EventMgr::getHouseScoreBonusEventRefreshTime() const
{
    return nextChange(*this, {INTERIOR_SCORE_BONUS});
}

std::int64_t EventMgr::getMysteryObjectEventRefreshTime() const
{
    return nextChange(*this, {USER_CURRENCY_MYSTERY_OBJECT});
}

std::int64_t EventMgr::getMysteryPayObjectEventRefreshTime() const
{
    return nextChange(*this, {MYSTERY_PAY_OBJECT});
}

std::int64_t EventMgr::getPuzzleEventRefreshTime() const
{
    return nextChange(*this, {USER_CURRENCY_PUZZLE});
}

std::int64_t EventMgr::getWelcomeMissionEventRefreshTime() const
{
    return nextChange(*this, {WELCOME_MISSION});
}

std::int64_t EventMgr::getBingoEventRefreshTime() const
{
    return nextChange(*this, {BINGO_MISSION});
}

std::int64_t EventMgr::getGachaItemMixEventRefreshTime() const
{
    return nextChange(*this, {GACHA_ITEM_MIX});
}

// The ranking and its view are separate lists, so the sooner change in either one counts.
std::int64_t EventMgr::getRankingEventRefreshTime() const
{
    return nextChange(*this, {RANKING_ORDER_MASS, RANKING_ORDER_MASS_VIEW});
}

std::int64_t EventMgr::getContributionEventRefreshTime() const
{
    return nextChange(*this, {ORDER_EVERY_COUNT, ORDER_EVERY_COUNT_VIEW});
}

std::int64_t EventMgr::getBattleRankingEventRefreshTime() const
{
    return nextChange(*this, {BATTLE_RANKING, BATTLE_RANKING_VIEW});
}

std::int64_t EventMgr::getLimitedShopEventRefreshTime() const
{
    return nextChangeAtLevel<LimitedShopEvent>(*this, LIMITED_SHOP);
}

std::int64_t EventMgr::getResidentRewardEventRefreshTime() const
{
    Soonest next;
    next.consider(nextChangeAtLevel<ResidentRewardEvent>(*this, USER_CURRENCY_RESIDENT));
    next.consider(getLimitedShopEventRefreshTime()); // while that runs, they bring its medals
    return next.seconds;
}

std::int64_t EventMgr::getOrderBonusEventRefreshTime() const
{
    return nextChangeAtLevel<OrderBonusEvent>(*this, USER_CURRENCY_ORDER);
}

std::int64_t EventMgr::getLoginStampEventRefreshTime() const
{
    return nextChangeAtLevel<LoginStampEvent>(*this, USER_CURRENCY_LOGIN);
}

std::int64_t EventMgr::getComposeEventRefreshTime() const
{
    return nextChangeAtLevel<ComposeEvent>(*this, COMPOSE);
}

std::int64_t EventMgr::getOrderRewardEventRefreshTime() const
{
    return nextChangeAtLevel<OrderRewardEvent>(*this, ORDER_REWARD);
}

std::int64_t EventMgr::getOrderCountEventRefreshTime() const
{
    // Without a record of either order count the answer is -1, even if the view list, which is
    // read below, has a change ahead.
    if (records(ORDER_COUNT).empty() && records(ORDER_MASS_COUNT).empty())
        return -1;
    return nextChange(*this, {ORDER_COUNT, ORDER_MASS_COUNT, ORDER_EVERY_COUNT_VIEW});
}

std::int64_t EventMgr::getBattleCombatEventRefreshTime() const
{
    // Begins with the event's own next change, then looks for a nearer one within it. With 5000
    // seconds to the event's end, a landing 100 seconds ago and 400 until the raid disappears, the
    // answer is 400.
    Soonest next{nextChange(*this, {BATTLE_COMBAT})};
    if (const BattleCombatEvent* raid = getValidBattleCombatEvent()) {
        const std::int64_t untilLanding = secondsUntil(raid->appearance.appearTime);
        next.consider(untilLanding > 0 ? untilLanding : secondsUntil(raid->appearance.disappearTime));
    }
    return next.seconds;
}

std::int64_t EventMgr::getTargetPackageEventRefreshTime() const
{
    Soonest next;
    TargetPackageEvent* present = nullptr;
    for (TargetPackageEvent* event : records<TargetPackageEvent>(SHOP_PACKAGE_TARGET_PRODUCT)) {
        // Each start is offered, so a package yet to come can shorten the wait set by the present
        // one.
        next.consider(secondsUntil(event->startTime));
        // The qualified name picks the base class's check. If several records pass, the last one
        // is kept.
        if (event->EventInfo::isEnable()) // also in a pause between two offers
            present = event;
    }
    if (present) {
        present->setInheritanceData();
        // A phase may outlast the event, so the nearer end counts: 500 left in the phase and 300
        // in the event give 300.
        if (const std::int64_t phaseLeft = present->getRemainTime(); phaseLeft > 0)
            next.consider(std::min(phaseLeft, secondsUntil(present->endTime)));
    }
    return next.seconds;
}
