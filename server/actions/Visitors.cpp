// The three customers who come on foot, each for one kind of goods. When the last of them has had his answer,
// the next three are on their way.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/History.h"
#include "server/Orders.h"
#include "server/Social.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kFirstSlot = 101, kSlots = 3;
constexpr Time kFirstWait = 15, kWaitForNextThree = 120, kBetweenVisitors = 20;
constexpr int kLeastCoinPercent = 110, kCoinPercentSpread = 41;

struct Visits
{
    static constexpr const char* kTopic = "visitors";

    std::vector<CustomerOrder> open;
    int rounds = 0;

    void fields(auto&& field)
    {
        field("order_list", open);
        field("rounds", rounds);
    }
};

void inviteThree(Player host)
{
    World& world = host.world();
    Visits& visits = host.state<Visits>();
    const std::vector<int> items = orderableItems(host);
    Lots& lots = world.lots("customers");
    const Time first = world.now() + (visits.rounds++ == 0 ? kFirstWait : kWaitForNextThree);
    for (int index = 0; index < kSlots; ++index) {
        CustomerOrder visit{.slot = kFirstSlot + index,
                            .id = host.newServerId(),
                            .dueAt = first + index * kBetweenVisitors,
                            .customer = anyCustomer(world, lots, visits.open),
                            .goods = chooseGoods(world, lots, items, 1, 20 + 6 * host.level())};
        visit.rewards = rewardsFor(world, visit.goods, kLeastCoinPercent + lots.below(kCoinPercentSpread));
        // The game shows a visitor's rewards as they come, so what raises them is in them already.
        for (OrderReward& reward : visit.rewards)
            reward.value = static_cast<std::int64_t>(rewardUpRate(world, "ORDER_NPC", reward.id) *
                                                     static_cast<float>(reward.value));
        if (const auto item = laboratoryItem(host, visit.id))
            visit.rewards.front() = *item; // in place of the coins: the game shows only the first
        visits.open.push_back(visit);
    }
}

Json::Value getVisit(const Call& call)
{
    const int slot = call.number("slot");
    require(slot >= kFirstSlot && slot < kFirstSlot + kSlots, kUnknown, "No visitor has that slot.");
    const Player host = call.world.player(call.integer("user_id"));
    std::vector<CustomerOrder>& open = host.state<Visits>().open;
    // Who looks at another player's farm sees those who are there, and sets nobody on his way.
    const bool mayInvite = host.id() == call.player.id() || isSampleNeighbour(host);
    if (open.empty() && mayInvite)
        inviteThree(host);
    const auto visit = std::ranges::find(open, slot, &CustomerOrder::slot);
    if (visit == open.end() || (visit->id == 0 && !mayInvite))
        return record({{"slot", slot}});
    if (visit->id == 0) { // a sample player has brought it along; its time counts from now
        visit->id = host.newServerId();
        visit->dueAt += call.world.now();
    }
    return toJson(*visit);
}

CustomerOrder closeVisit(const Call& call)
{
    std::vector<CustomerOrder>& open = call.player.state<Visits>().open;
    const auto found = std::ranges::find(open, json::number(call.data), &CustomerOrder::slot);
    require(found != open.end() && call.world.hasCome(found->dueAt), kNotNow, "No visitor stands there.");
    const CustomerOrder visit = *found;
    open.erase(found);
    return visit;
}

void serve(const Call& call)
{
    CustomerOrder visit = closeVisit(call);
    call.player.pay(pricesOf(visit.goods), call.shortfall());
    for (const char* type : {"ORDER_NPC_DELIVER_COUNT", "ORDER_NPC_DELIVER_COUNT_NPC_ID"})
        countDeed(call.player, {type, 1, {std::to_string(visit.customer)}});
    countInHistory(call.player, Tally::CustomersServed);
    if (payEventItem(call.player, "order_npc_reward")) // and nothing else then
        return;
    for (OrderReward& reward : visit.rewards)
        if (reward.type == "ETC" || (reward.type == "CURRENCY" && Currency{reward.id} == Currency::Coin))
            reward.value += productBonus(call.world, "ORDER_NPC", visit.goods.at(0).item, reward.value);
    call.player.credit(payoutOf(visit.rewards));
}

void sendAway(const Call& call)
{
    closeVisit(call);
}

const AddActions kActions{
    each("order_npc_get", "slot_list", getVisit, "order_list"), each("order_npc_deliver", "slot_list", serve),
    each("order_npc_deliver_cost", "slot_list", serve), each("order_npc_delete", "slot_list", sendAway)};

} // namespace
} // namespace server
