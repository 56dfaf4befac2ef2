// A building's way from the locked ruin or the building site to more slots and a higher mastery.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Mail.h"
#include "server/Mastery.h"
#include "server/Production.h"
#include "server/Session.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kHighestGrade = 5;
constexpr const char* kList = "object_list";
constexpr int kFishingBoat = 500067;
/// The game has these levels built in: fisher, station, fisher's house and boat.
const std::map<int, int> kUnlockLevels = {{500037, 22}, {500049, 17}, {500064, 22}, {kFishingBoat, 30}};

PlacedObject& buildingOf(const Call& call)
{
    return call.player.farm().object(call.integer("client_action_id"));
}

PlacedObject& siteOf(const Call& call)
{
    PlacedObject& site = buildingOf(call);
    require(!site.isOpen && site.openableAt != 0, kNotNow, "This is no building site.");
    return site;
}

/// Repairs what belongs to the land, for the price of a new one.
void unlock(const Call& call)
{
    const Farm farm = call.player.farm();
    PlacedObject& ruin = buildingOf(call);
    const ObjectKind kind = call.world.data().object(ruin.kind);
    const auto level = kUnlockLevels.find(kind.id);
    require(level != kUnlockLevels.end() || kind.type == "FIXED_BUILDING", kForbidden,
            "This is never locked.");
    require(!ruin.isOpen && ruin.openableAt == 0, kNotNow, "This is unlocked already.");
    require(level != kUnlockLevels.end() ? call.player.level() >= level->second : farm.isUnlocked(kind.id),
            kNotNow, "The level does not allow this yet.");
    call.player.pay(call.world.data().makePrices(kind, farm.placed(kind.id)), call.shortfallOfObject());
    ruin.openableAt = call.startTime("unlock_time") + kind.buildTime;
}

/// The price falls as the work goes on.
std::int64_t gemsToFinish(const ObjectKind& kind, Time remaining)
{
    if (kind.buildTime <= 0)
        return kind.flashGem;
    const Time elapsed = kind.buildTime - std::clamp<Time>(remaining, 0, kind.buildTime);
    return kind.flashGem - kind.flashGem * elapsed / kind.buildTime;
}

/// He pays what he was shown, if a clock that is a moment off can have shown it.
void finishForGems(const Call& call)
{
    PlacedObject& site = siteOf(call);
    const ObjectKind kind = call.world.data().object(site.kind);
    const Time when = call.time("openable_time");
    const Time remaining = site.openableAt - when;
    const int gems = call.number("build_gem");
    require(gems >= gemsToFinish(kind, remaining - World::kClockTolerance) &&
                gems <= std::max<std::int64_t>(gemsToFinish(kind, remaining + World::kClockTolerance), 1),
            kNotNow, "Finishing has another price.");
    call.player.pay({Goods::of(Currency::Gem, gems)});
    site.openableAt = std::min(site.openableAt, when);
}

void open(const Call& call)
{
    PlacedObject& site = siteOf(call);
    require(call.world.hasCome(site.openableAt), kNotNow, "The work is not done yet.");
    site.isOpen = true;
    site.openedAt = std::max(call.time("opened_time"), std::min(site.openableAt, call.world.now()));
    if (site.kind != kFishingBoat)
        call.player.credit({Goods::exp(call.world.data().object(site.kind).openExp)});
}

void addSlot(const Call& call)
{
    PlacedObject& building = buildingOf(call);
    const ObjectKind kind = call.world.data().object(building.kind);
    require(building.isOpen, kNotNow, "The building is not open.");
    require(building.slots > 0 && building.slots < kind.mostSlots, kNoRoom, "It can have no more slots.");
    const Json::Value& prices =
        call.world.data().row("base/object_price_slot", "price_slot_id", kind.slotPrices);
    const Json::Value& price = json::member(prices, "slot" + std::to_string(++building.slots));
    require(!price.isNull(), kForbidden, "This slot has no price.");
    call.player.pay({Goods::of(Currency::Gem, json::integer(price))});
}

/// The request does not tell when the player tapped, but the game has just reported all that was finished by
/// then. So the first of the rest had begun and keeps its time; those behind it get the new one, unless
/// they began before the request can have set out: reports that are held back win nothing.
void keepTimeOfWorkingEntry(const Call& call, PlacedObject& maker)
{
    settleQueue(call.player, maker, call.world.now());
    auto entry = std::ranges::find_if(maker.queue, [](const QueueEntry& e) { return e.status != kFinished; });
    if (entry != maker.queue.end())
        while (++entry != maker.queue.end())
            if (entry->startsAt >= call.world.now() - kTimeInTransit)
                entry->startsAt = entry->endsAt = 0;
}

/// Grade and ribbons belong to the kind: each building of it has the same.
void raiseMastery(const Call& call)
{
    const Farm farm = call.player.farm();
    const PlacedObject& building = buildingOf(call);
    const int grade = building.masteryGrade + 1;
    require(building.isOpen && call.number("grade") == grade, kNotNow, "This is not the next grade.");
    const Json::Value& step = nextMasteryGrade(call.player, building.kind);
    require(!step.isNull(), kNotNow, "There is no higher grade.");
    require(building.ribbons >= json::number(step, "need_ribon_count"), kTooPoor,
            "There are not enough ribbons.");
    const std::vector<Id> ofTheKind = farm.objects().idsWith("object_id", building.kind);
    for (const Id id : ofTheKind)
        keepTimeOfWorkingEntry(call, farm.object(id));
    for (const Id id : ofTheKind) {
        farm.object(id).masteryGrade = grade;
        farm.object(id).ribbons = 0;
    }
    if (grade == kHighestGrade)
        countDeed(call.player, {"MASTERY_MAX_COUNT"});
    for (const Json::Value& reward : json::list(step, "reward"))
        sendMail(call.player, MailText::MasteryReward, Goods::read(reward));
}

const AddActions kActions{each("object_unlock", kList, unlock),
                          each("object_unlock_cost", kList, unlock),
                          each("object_build_cost", kList, finishForGems),
                          each("object_open", kList, open),
                          each("object_slot_expand_cost", kList, addSlot),
                          each("object_mastery_upgrade", kList, raiseMastery)};

} // namespace
} // namespace server
