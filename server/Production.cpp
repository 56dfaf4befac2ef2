/*
 * Works out when queue entries start and end, at the moment somebody asks and without a timer. An
 * entry with startsAt 0 still waits; settleQueue gives it its times, and both enqueue and
 * requireFreeSlot rely on that. Ask requireFreeSlot before enqueue, which does not look for room
 * itself.
 */
#include "server/Production.h"

#include "server/Mastery.h"
#include "server/Refusal.h"
#include "server/Workers.h"
#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

/// Rounded up, as the game does.
std::int64_t percentOf(std::int64_t seconds, int percent)
{
    // The 99 does the rounding up, for values that are not negative: 15 % of 10 seconds is 249 /
    // 100, so 2.
    return (seconds * percent + 99) / 100;
}

} // namespace

bool isUsedThere(const PlacedObject& maker, const ItemKind& item)
{
    return item.useTime > 0 && item.madeBy != maker.kind;
}

std::int64_t makeTimeOf(Player owner, const PlacedObject& maker, const ItemKind& item)
{
    // The bonus is added to 100, so a shorter time needs a negative one: -10 makes 54 seconds of
    // 60. Use times ignore mastery.
    return isUsedThere(maker, item)
               ? item.useTime
               : percentOf(item.makeTime, 100 + masteryBonus(owner, maker.kind, "ITEM_MAKE_TIME"));
}

void settleQueue(Player owner, PlacedObject& maker, Time until)
{
    const MasterData& data = owner.world().data();
    // Carries the end of one entry to the next. With 100 here, an entry of 60 seconds queued at 50
    // runs from 100 to 160; the next, queued at 200, starts at 200.
    Time freeAt = maker.busyUntil;
    for (QueueEntry& entry : maker.queue) {
        if (entry.startsAt == 0) {
            // What the master data has dropped waits for it to come back.
            if (freeAt > until || data.rows("base/item", "item_id", entry.item).empty())
                return;
            const std::int64_t seconds = makeTimeOf(owner, maker, data.item(entry.item));
            entry.startsAt = std::max(freeAt, entry.queuedAt);
            // The saving is rounded up, not the rest: 15 % off 50 seconds saves 8 and leaves 42.
            entry.endsAt = entry.startsAt + seconds - percentOf(seconds, timeDecreaseRate(owner, maker));
        }
        freeAt = entry.endsAt;
    }
}

void enqueue(Player owner, PlacedObject& maker, Id id, int item, Time at)
{
    require(std::ranges::count(maker.queue, id, &QueueEntry::id) == 0, kNotNow, "Another entry has this id.");
    owner.noteClientId(id);
    // The game says when it was queued, but cannot date it back to before there was a place for it.
    const Time queuedAt = std::max({at, maker.placedAt, maker.openedAt});
    maker.queue.push_back({.id = id, .object = maker.id, .item = item, .queuedAt = queuedAt});
    // Reaching to busyUntil lets the first entry in the queue get its times at once, even if the
    // maker is still busy.
    settleQueue(owner, maker, std::max(queuedAt, maker.busyUntil));
}

void requireFreeSlot(Player owner, PlacedObject& maker, Time at)
{
    const MasterData& data = owner.world().data();
    // Without slots there is one job at a time, so even a finished entry blocks until it has left
    // the queue.
    if (data.object(maker.kind).mostSlots == 0 && maker.slots == 0)
        return require(maker.queue.empty(), kNotNow, "It is busy with something else.");

    require(maker.isOpen, kNotNow, "The building is not open.");
    const Time latest = at + World::kClockTolerance;
    settleQueue(owner, maker, latest);
    // What ends within the tolerance counts as done, so that a game whose clock runs slightly
    // ahead is not refused.
    const auto working = std::ranges::count_if(
        maker.queue, [=](const QueueEntry& entry) { return entry.startsAt == 0 || entry.endsAt > latest; });
    require(working < maker.slots, kNotNow, "Every slot is in use.");
    // Finished entries stay in the queue until gathered: with 3 slots and an excess of 5, the
    // eighth entry is the last.
    require(std::ssize(maker.queue) < maker.slots + data.factor("PRODUCT_EXCESS_MAX_COUNT"), kNotNow,
            "Too many products wait to be gathered.");
}

bool isUnlocked(Player player, int item)
{
    // An item without a row is free from the start; with several rows, the highest level decides.
    return std::ranges::none_of(
        player.world().data().rows("base/unlock_user_level", "target_id", item), [&](const Json::Value& row) {
            return json::text(row, "type") == "ITEM" && json::number(row, "user_level") > player.level();
        });
}

} // namespace server
