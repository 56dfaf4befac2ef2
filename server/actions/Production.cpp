// What buildings, fields, animals, mine and fisher make: it is queued, finished and gathered.
#include "server/Production.h"

#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/EventBuilding.h"
#include "server/Finds.h"
#include "server/History.h"
#include "server/Session.h"
#include "server/Trees.h"

#include <algorithm>

namespace server {
namespace {

using Entry = std::vector<QueueEntry>::iterator;

// Runs the queues of everything that makes goods, from payment to the store. make and useTool pay
// and enqueue, finish and finishForGems mark an entry as finished, and gather credits the product
// and takes it out. settleQueue brings the times up to date before they are judged; a start of 0
// means that work on the entry has not begun. Mine and fisher queue a tool with its finds behind
// it, which nextFinds has drawn beforehand. Entries are iterators into the queue, so nothing may
// be added or removed while one is in use.
PlacedObject& makerOf(const Call& call)
{
    return call.player.farm().object(call.integer("map_object_client_action_id"));
}

Entry entryOf(const Call& call, PlacedObject& maker)
{
    const Entry entry = std::ranges::find(maker.queue, call.integer("client_action_id"), &QueueEntry::id);
    require(entry != maker.queue.end(), kUnknown, "There is no such entry in the queue.");
    return entry;
}

/// By the server's own clock, whether the game has reported that or not.
Entry completedEntryOf(const Call& call, PlacedObject& maker)
{
    const Entry entry = entryOf(call, maker);
    // The entry was found before this call and is read after it, so settling may change times but
    // must not add or remove entries.
    settleQueue(call.player, maker, call.world.now() + World::kClockTolerance);
    // The start has to be tested too: a waiting entry can have an end of 0, which would pass for
    // long finished.
    require(entry->startsAt != 0 && call.world.hasCome(entry->endsAt), kNotNow, "It is not finished yet.");
    return entry;
}

// --- Making ------------------------------------------------------------------------------------------------

void make(const Call& call)
{
    beginBuildingEvent(call.player);
    PlacedObject& maker = makerOf(call);
    const ItemKind item = call.world.data().item(call.number("item_id"));
    // An item without a make time is refused even in the right building.
    require(item.madeBy == maker.kind && item.makeTime > 0, kNotNow, "This is not made there.");
    require(isUnlocked(call.player, item.id), kNotNow, "The level does not allow this yet.");
    const Time at = call.startTime("reg_time");
    if (maker.kind == kEventBuilding) {
        requireEventBuilding(call.player);
        const auto event = buildingEvent(call.player);
        // The start time decides, not the arrival of the request: what was begun before the end
        // still counts when it is reported late.
        require(event && at < event->end, kNotNow, "The event is over.");
    }
    requireFreeSlot(call.player, maker, at);
    trees::beginFruit(call.world.data(), maker);
    call.player.pay(ingredientsAt(call.player, maker, item.id), call.shortfall());
    enqueue(call.player, maker, call.integer("client_action_id"), item.id, at);
    countMaking(call.player, maker);
}

// --- Finishing ---------------------------------------------------------------------------------------------

void finish(const Call& call)
{
    // Only the status changes. The entry keeps its place in the queue until gather takes it out.
    completedEntryOf(call, makerOf(call))->status = kFinished;
}

/// It falls evenly over the make time, and never below one gem.
std::int64_t finishPrice(const ItemKind& item, std::int64_t makeTime, std::int64_t elapsed)
{
    // With 10 gems, a make time of 600 and 150 elapsed, 10 * 150 / 600 saves 2, so the price is 8.
    // At 600 all 10 are saved and the floor of 1 applies. A negative elapsed time counts as none,
    // and a make time of 0 saves nothing instead of dividing by zero.
    const std::int64_t saved = makeTime == 0 ? 0 : item.flashGem * std::max<Time>(elapsed, 0) / makeTime;
    return std::max<std::int64_t>(item.flashGem - saved, 1);
}

void finishForGems(const Call& call)
{
    constexpr Time kLeeway = World::kClockTolerance;
    PlacedObject& maker = makerOf(call);
    const Entry entry = entryOf(call, maker);
    const Time at = call.startTime("end_time");
    settleQueue(call.player, maker, at + kLeeway);
    require(entry->startsAt != 0 && entry->startsAt <= at + kLeeway, kNotNow, "It is not being made yet.");
    require(entry->status != kFinished && at <= entry->endsAt + kLeeway, kNotNow, "It is finished already.");

    // The price may have stepped down between the two clocks: what the player saw is what he pays.
    const ItemKind item = call.world.data().item(entry->item);
    const std::int64_t makeTime = makeTimeOf(call.player, maker, item);
    // Residents shorten the planned span, and the difference counts as time already elapsed. If
    // 600 became 480, the 120 saved are added, so 100 after the start the price is that of 220. At
    // the planned end it has thus fallen all the way.
    const std::int64_t savedByWorkers =
        maker.residentSlots > 0 ? makeTime - (entry->endsAt - entry->startsAt) : 0;
    const std::int64_t elapsed = at - entry->startsAt + savedByWorkers;
    const int gems = call.number("finish_gem");
    // The price falls with time, so the later moment gives the lower bound and the earlier one the
    // upper.
    require(gems >= finishPrice(item, makeTime, elapsed + kLeeway) &&
                gems <= finishPrice(item, makeTime, elapsed - kLeeway),
            kNotNow, "That is not the price of finishing it.");
    call.player.pay({Goods::of(Currency::Gem, gems)});
    countDeed(call.player, {"ITEM_FINISH_COST_COUNT"});

    entry->status = kFinished;
    // The end moves forward to the moment of payment, but not before the start nor past the
    // planned end. The inner max keeps the bounds in order, which std::clamp requires.
    entry->endsAt = std::clamp(at, entry->startsAt, std::max(entry->startsAt, entry->endsAt));
    // A request that comes late may find them started by the end that was planned.
    for (Entry behind = entry + 1; behind != maker.queue.end(); ++behind)
        behind->startsAt = behind->endsAt = 0;
    // With their times cleared, the entries behind can be dated anew from the earlier end.
    settleQueue(call.player, maker, entry->endsAt);
}

// --- Gathering ---------------------------------------------------------------------------------------------

/// What a level that comes with the item puts into the same store must fit as well.
bool hasRoomToGather(Player player, const ItemKind& item)
{
    const MasterData& data = player.world().data();
    // With 95 experience, 10 from the item and 100 needed, the gifts of the next level count as
    // well: 3 made and 2 given into the same store need room for 5. Only one level is looked
    // ahead, and a need of 0 skips the check.
    std::int64_t adding = item.makeCount;
    if (const std::int64_t need = data.expNeeded(player.level());
        need > 0 && player.exp() + item.makeExp >= need)
        for (const Goods& gift : data.levelRewards(player.level() + 1))
            if (gift.type == "ITEM" && data.item(gift.id).store == item.store)
                adding += gift.amount;
    return player.stores().hasRoomFor(item.id, adding);
}

/// Takes all before that place out of the queue.
void dequeue(PlacedObject& maker, Entry end)
{
    // The end is read before the erasing destroys the entry. The range must hold at least one
    // entry, which gather ensures by passing the place after its own.
    maker.busyUntil = (end - 1)->endsAt;
    maker.queue.erase(maker.queue.begin(), end);
}

void gather(const Call& call)
{
    const MasterData& data = call.world.data();
    PlacedObject& maker = makerOf(call);
    const Entry entry = completedEntryOf(call, maker);
    // In a queue of tool, find, find, the first find passes because only the tool stands before
    // it, and both leave together. The second has to wait until the first is gone.
    const auto isTool = [&](const QueueEntry& each) { return isUsedThere(maker, data.item(each.item)); };
    require(!isTool(*entry), kNotNow, "A tool is no product.");
    // The tool that has brought it leaves with it, unreported.
    require(std::all_of(maker.queue.begin(), entry, isTool), kNotNow, "An older product comes first.");

    const ItemKind item = data.item(entry->item);
    if (maker.kind == kEventBuilding) {
        creditEventGoods(call.player, maker, item);
    } else {
        // The room is checked before anything is credited. Event goods take the other branch and
        // skip this check.
        require(hasRoomToGather(call.player, item), kNoRoom, "The store is full.");
        call.player.credit({Goods::item(item.id, item.makeCount)});
    }
    call.player.credit({Goods::exp(item.makeExp)});
    // Nothing that is made of it can be dated to before it was there.
    noteDeed(call.player, std::min(entry->endsAt, call.world.now()));
    // From here on the entry is invalid, which is why the item was copied and the end was read
    // above.
    dequeue(maker, entry + 1);
    noteGathering(call.player);
    countGathering(call.player, maker, item);
    trees::countHarvest(data, maker);
    countInHistory(call.player, Tally::GoodsGathered, item.makeCount);
}

// --- Mine and fisher ---------------------------------------------------------------------------------------

/// What one tool or bait brings next. The game knows it beforehand, and queues it with the tool.
struct NextFinds
{
    static constexpr const char* kTopic = "next_digs"; // by tool
    Rewards finds;

    void fields(auto&& field) { field("finds", finds); }
};

/// Drawn once: neither a restart nor asking again brings better luck.
const Rewards& nextFinds(Player player, const Json::Value& tool)
{
    const Id toolId = json::integer(tool, "ing_item_id");
    // Finds stay on record by tool until useTool erases them, so every request before that gets
    // the same answer.
    if (const NextFinds* known = player.records<NextFinds>().find(toolId))
        return known->finds;
    Lots& lots = player.world().lots("finds");
    NextFinds next;
    // Each find is a separate weighted draw of one piece, so the same item can come up more than
    // once.
    for (int left = json::number(tool, "count"); left > 0; --left)
        next.finds.push_back(
            Goods::item(json::number(lots.rowByWeight(json::list(tool, "brings")), "item_id"), 1));
    return player.records<NextFinds>().put(toolId, std::move(next)).finds;
}

Json::Value predictionOf(Player player, const Json::Value& tool)
{
    return record({{"result", true},
                   {"ing_item_id", tool["ing_item_id"]},
                   {"result_list", toJson(nextFinds(player, tool))}});
}

/// For each row of that section.
Action tellFinds(const char* tools, const char* list)
{
    return [=](const Call& call) {
        Json::Value predictions(Json::arrayValue);
        // Asking for a prediction draws the finds of any tool that has none on record, so the
        // first telling fixes them all.
        for (const Json::Value& tool : call.world.data().section(tools))
            predictions.append(predictionOf(call.player, tool));
        return record({{list, predictions}});
    };
}

Json::Value useTool(const Call& call, const char* tools)
{
    const MasterData& data = call.world.data();
    PlacedObject& maker = makerOf(call);
    const int toolId = call.number("item_id");
    const Json::Value& tool = data.row(tools, "ing_item_id", toolId);
    // This must be a copy: nextFinds returns a reference into the record that is erased further
    // down.
    const Rewards finds = nextFinds(call.player, tool);
    require(std::ranges::all_of(finds,
                                [&](const Goods& find) { return data.item(find.id).madeBy == maker.kind; }),
            kNotNow, "It is of no use there.");

    const Time at = call.startTime("reg_time");
    requireFreeSlot(call.player, maker, at);
    // Finished products may still lie in the queue, but the last entry must have started and ended
    // before a new tool goes in.
    require(maker.queue.empty() ||
                (maker.queue.back().startsAt != 0 && call.world.hasCome(maker.queue.back().endsAt)),
            kNotNow, "Work is under way.");
    if (!json::flag(tool, "is_free"))
        call.player.pay({Goods::item(toolId, 1)}, call.shortfall());

    enqueue(call.player, maker, call.integer("client_action_id"), toolId, at);
    // The game names an id for each find. Number, items and order must match the stored draw, so
    // it cannot report better finds than it was told.
    const Json::Value& told = json::list(call.data, "result_item_list");
    require(told.size() == finds.size(), kNotNow, "That is not what it brings.");
    for (Json::ArrayIndex i = 0; i < told.size(); ++i) {
        require(json::number(told[i], "item_id") == finds[i].id, kNotNow, "That is not what it brings.");
        enqueue(call.player, maker, json::integer(told[i], "client_action_id"), finds[i].id, at);
    }

    countMaking(call.player, maker);
    // The erasing has to come before the prediction below, which then draws the next finds. The
    // other way round, the game would be told the used ones again.
    call.player.records<NextFinds>().erase(toolId);
    return predictionOf(call.player, tool);
}

Json::Value dig(const Call& call)
{
    return useTool(call, "mine");
}

Json::Value fish(const Call& call)
{
    return useTool(call, "fisher");
}

// Mine and fisher differ from the buildings only in how work is begun; finishing and gathering run
// the same functions for all.
const AddActions kActions{each("item_make", "item_list", make),
                          each("item_make_cost", "item_list", make),
                          each("item_finish", "item_list", finish),
                          each("item_finish_cost", "item_list", finishForGems),
                          each("item_gather", "item_list", gather),
                          unasked("mine_get", "user_home_get", tellFinds("mine", "predict_mine_list")),
                          each("mine_make", "item_list", dig),
                          each("mine_make_cost", "item_list", dig),
                          each("mine_finish", "item_list", finish),
                          each("mine_finish_cost", "item_list", finishForGems),
                          each("mine_gather", "item_list", gather),
                          unasked("fish_get", "user_home_get", tellFinds("fisher", "predict_fish_list")),
                          each("fish_make", "item_list", fish),
                          each("fish_make_cost", "item_list", fish),
                          each("fish_finish", "item_list", finish),
                          each("fish_finish_cost", "item_list", finishForGems),
                          each("fish_gather", "item_list", gather)};

} // namespace
} // namespace server
