// The order board. Every open slot holds an order, which may still be to come. The game does not ask for the
// successor of one that it has shipped, deleted or hurried: it comes with the result.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/History.h"
#include "server/Mastery.h"
#include "server/Orders.h"

#include <algorithm>

namespace server {
namespace {

// Fills a player's open slots with generated orders, ships them against goods and pays their
// reward in a second step. An order starts in makePlainOrder; makeOrder adds at most one extra and
// lets followEvents adjust it, which getOrder repeats whenever the order is fetched. ship copies
// the order into Board::delivered, puts a successor into its slot and returns that as news. Until
// claim has emptied delivered, no other order can be shipped. References to orders point into the
// board's vector, so nothing may be added to it while one is held.
constexpr int kSlotClosed = 40004;
constexpr int kSlots = 9, kMostKinds = 6;
constexpr Time kWaitAfterShipping = 10, kWaitAfterDeleting = 300;
constexpr Time kRounding = 5; // by which the game may shorten or lengthen the wait after deleting
constexpr int kMarbleLevel = 8, kOneMarbleIn = 6;
constexpr int kOneRibbonIn = 3;
constexpr const char* kMixItem = "EVENT_CURRENCY";
constexpr int kFirstMixItem = 2; // of the two kinds that only the board gives
constexpr int kMostOfEach = 10, kMostOfEachWhenBought = 4;

struct Board
{
    static constexpr const char* kTopic = "order_board";

    std::vector<CustomerOrder> orders;
    // An id of 0 means that no reward waits. ship refuses to run unless it is 0, and claim sets it
    // back by putting in a default order.
    CustomerOrder delivered; ///< until its reward is claimed
    std::int64_t shipments = 0;

    void fields(auto&& field)
    {
        field("order_list", orders);
        field("delivered", delivered);
        field("cumulation_order_count", shipments);
    }
};

int openSlots(Player player)
{
    int count = 0;
    for (const Json::Value& row : player.world().data().rows("base/unlock_user_level", "type", "ORDER_COUNT"))
        if (json::number(row, "user_level") <= player.level())
            count += json::number(row, "count");
    // The rows of all levels reached are added up, so rows of 3 and 2 slots give 5. The cap holds
    // whatever the table says.
    return std::min(count, kSlots);
}

int makerOf(World& world, int item)
{
    return world.data().item(item).madeBy;
}

/// The goods of a mastered building raise their share of the coins, or of the experience.
void raiseByMastery(Player player, CustomerOrder& order)
{
    World& world = player.world();
    for (OrderReward& reward : order.rewards) {
        // Whatever is not "ETC" counts as coins here. That is why this has to run before marbles,
        // ribbons or event items join the rewards.
        const char* type = reward.type == "ETC" ? "ORDER_EXP" : "ORDER_COIN";
        std::int64_t worth = 0, raised = 0;
        for (const OrderLine& line : order.goods) {
            const std::int64_t share = worthOf(world, line);
            worth += share;
            raised += share * masteryBonus(player, makerOf(world, line.item), type);
        }
        // The bonus is a mean of percentages, weighted by worth. Goods worth 300 and 100 with
        // bonuses of 10 and 0 give raised = 3000, so a reward of 200 grows by 200 * 3000 / (100 *
        // 400) = 15. Fractions are dropped, and goods without worth leave the reward alone instead
        // of dividing by zero.
        if (worth > 0)
            reward.value += reward.value * raised / (100 * worth);
    }
}

bool paysRibbons(const CustomerOrder& order)
{
    return std::ranges::count(order.rewards, "RIBON", &OrderReward::type) > 0;
}

// Orders grow with the player: more kinds, more of each. Some pay in coins what others pay in experience.
CustomerOrder makePlainOrder(Player player, const std::vector<int>& items, int slot, Time wait,
                             int mostOfEach)
{
    World& world = player.world();
    const int level = player.level();
    Lots& lots = world.lots("orders");
    // At level 8 this allows one to three kinds. From level 32 on, 2 + 32 / 8 reaches the cap of
    // six.
    const int kinds = 1 + lots.below(std::min(2 + level / 8, kMostKinds));
    // Each point more for coins costs two on the other side: the shares run from 130 and 210 to
    // 190 and 90.
    const int forCoins = lots.below(61);
    // Initialisers run in the order written, so the customer is drawn from the lots before the
    // goods. When an order is being replaced, it is still among those handed to anyCustomer.
    CustomerOrder order{.slot = slot,
                        .id = player.newServerId(),
                        .dueAt = world.now() + wait,
                        .customer = anyCustomer(world, lots, player.state<Board>().orders),
                        .goods = chooseGoods(world, lots, items, kinds, 20 + 6 * level, mostOfEach)};
    order.rewards = rewardsFor(world, order.goods, 130 + forCoins, 210 - 2 * forCoins);
    raiseByMastery(player, order);
    return order;
}

/// What only an event takes goes with it. For the laboratory, the game asks for the board anew when that
/// event begins, and when it ends.
void followEvents(Player player, CustomerOrder& order)
{
    constexpr std::size_t kPlainRewards = 2; // coins and experience
    if (!heldForMixing(player, kFirstMixItem))
        std::erase_if(order.rewards, [](const OrderReward& reward) { return reward.type == kMixItem; });
    // The old item goes before the rewards are counted, so running this again never piles up a
    // second one. Coins, experience and an old item shrink to two rewards and may get a new item;
    // with a marble there are three, and nothing is added.
    std::erase_if(order.rewards, isLaboratoryItem);
    if (const auto item = laboratoryItem(player, order.id); item && order.rewards.size() == kPlainRewards)
        order.rewards.push_back(*item);
}

/// Now and then with a marble, or with a ribbon for who makes the first of its goods: one such at a time.
CustomerOrder makeOrder(Player player, const std::vector<int>& items, int slot, Time wait)
{
    World& world = player.world();
    CustomerOrder order = makePlainOrder(player, items, slot, wait, kMostOfEach);
    const int maker = makerOf(world, order.goods.front().item);
    Lots& lots = world.lots("extras of orders");
    // The chain gives one extra at most, and a failed draw falls through to the next branch. The
    // order being replaced still hangs on the board here, so one that pays a ribbon is not
    // directly followed by another that does.
    if (player.level() >= kMarbleLevel && lots.below(kOneMarbleIn) == 0)
        order.rewards.push_back({"CURRENCY", static_cast<int>(Currency::BlueMarble), 1});
    else if (wantsRibbons(player, maker) && std::ranges::none_of(player.state<Board>().orders, paysRibbons) &&
             lots.below(kOneRibbonIn) == 0)
        order.rewards.push_back({"RIBON", maker, 1});
    else if (heldForMixing(player, kFirstMixItem))
        order.rewards.push_back({kMixItem, kFirstMixItem + lots.below(2), 1});
    // This must come last, because a laboratory item is added only if none of the extras above
    // was.
    followEvents(player, order);
    return order;
}

CustomerOrder& orderIn(Player player, int slot)
{
    std::vector<CustomerOrder>& orders = player.state<Board>().orders;
    const auto found = std::ranges::find(orders, slot, &CustomerOrder::slot);
    // An open slot that has not been filled yet fails just like a closed one. Callers that may
    // meet such a slot run fillOpenSlots first.
    require(found != orders.end(), kSlotClosed, "No order hangs there.");
    return *found;
}

CustomerOrder& dueOrder(const Call& call)
{
    CustomerOrder& order = orderIn(call.player, json::number(call.data));
    // An order due at 1000 is tested as if it were due at 995, so a game that rounded the wait
    // down is not turned away.
    require(call.world.hasCome(order.dueAt - kRounding), kNotNow, "This order is still to come.");
    return order;
}

Json::Value shown(const CustomerOrder& order)
{
    Json::Value entry = toJson(order);
    entry["result"] = true;
    return entry;
}

Json::Value withNewsOf(const CustomerOrder& order, Json::Value result = {})
{
    return followedBy(std::move(result), "order_get",
                      record({{"order_list", toJson(std::vector{shown(order)})}}));
}

void fillOpenSlots(Player player)
{
    const int count = openSlots(player);
    std::vector<CustomerOrder>& orders = player.state<Board>().orders;
    std::vector<int> items;
    // Slots count from 1. Each new order is on the board before the next is made, so a single
    // filling cannot hang out two ribbon orders.
    for (int open = 1; open <= count; ++open) {
        if (std::ranges::count(orders, open, &CustomerOrder::slot) > 0)
            continue;
        // The items are looked up at the first gap, which spares a full board the work.
        if (items.empty())
            items = orderableItems(player);
        orders.push_back(makeOrder(player, items, open, 0));
    }
}

Json::Value getOrder(const Call& call)
{
    fillOpenSlots(call.player);
    CustomerOrder& order = orderIn(call.player, json::number(call.data));
    if (order.id == 0) { // a sample player has brought it along
        order.id = call.player.newServerId();
        order.dueAt = call.world.now();
    }
    // The id must be set by now, since the laboratory item is looked up by it. The stored order
    // itself is changed, so what the game is shown is also what shipping will pay.
    followEvents(call.player, order);
    return toJson(order);
}

Json::Value getDelivered(const Call& call)
{
    Json::Value list(Json::arrayValue);
    if (const CustomerOrder& delivered = call.player.state<Board>().delivered; delivered.id != 0)
        list.append(shown(delivered));
    return record({{"order_list", list}});
}

// What runs at the shipment counts, however late the reward is claimed.
void addBonuses(World& world, CustomerOrder& order)
{
    // The loop runs over a copy, because the bonuses are appended to the very list they are
    // derived from.
    for (OrderReward bonus : OrderRewards(order.rewards)) {
        if (bonus.type == "RIBON" || bonus.type == kMixItem || isLaboratoryItem(bonus))
            continue;
        const std::int64_t plain = bonus.value;
        const bool isMarble = bonus.type == "CURRENCY" && bonus.id == static_cast<int>(Currency::BlueMarble);
        // The first of the goods that yields a product bonus decides it, and later ones are not
        // asked. Marbles get none, though the rate below still applies to them.
        std::int64_t forProduct = 0;
        for (const OrderLine& line : order.goods)
            if (forProduct == 0 && !isMarble)
                forProduct = productBonus(world, "ORDER", line.item, plain);
        const float rate = std::max(1.f, rewardUpRate(world, "ORDER", bonus.id));
        // The bonus is a reward of its own beside the plain one. A plain 200 at rate 1.5 with 20
        // for the product gives 100 + 20 = 120. One marble at rate 1.5 gives 0.5, which is cut to
        // 0 and not added.
        bonus.value = static_cast<std::int64_t>((rate - 1) * static_cast<float>(plain)) + forProduct;
        bonus.isBonus = true;
        if (bonus.value > 0)
            order.rewards.push_back(bonus);
    }
}

void countShipment(Player player, const OrderLines& goods)
{
    std::vector<std::string> types;
    for (const OrderLine& line : goods)
        types.push_back(json::text(player.world().data().row("base/item", "item_id", line.item), "type"));
    countDeed(player, {"ORDER_DELIVER_COUNT"});
    // This deed is a series, which discard breaks.
    countDeed(player, {"ORDER_DELIVER_ALL_ORDER_SHEET_COUNT"});
    countDeed(player, {"ORDER_DELIVER_COUNT_ITEM_TYPE", 1, {"ALL"}});
    countDeed(player, {"ORDER_DELIVER_COUNT_ITEM_TYPE", 1, types});
}

Json::Value ship(const Call& call)
{
    Board& board = call.player.state<Board>();
    CustomerOrder& order = dueOrder(call);
    // There is room for one delivered order, so a second shipment would overwrite a reward not yet
    // claimed.
    require(board.delivered.id == 0, kNotNow, "The last reward has not been claimed.");
    call.player.pay(pricesOf(order.goods), call.shortfall());
    // The copy has to be taken before the slot is overwritten below. Bonuses go to the copy alone.
    board.delivered = order;
    board.delivered.status = "DELIVERED";
    addBonuses(call.world, board.delivered);
    for (const char* event : {"ORDER_COUNT", "MISSION_STICKER"})
        countForEvents(call.player, event);
    countShipment(call.player, order.goods);
    countInHistory(call.player, Tally::TruckDeliveries);
    // The reference stays on the slot, so from here on order means the successor. Whatever needs
    // the shipped goods has to come before this line.
    order = makeOrder(call.player, orderableItems(call.player), order.slot, kWaitAfterShipping);
    return withNewsOf(order, record({{"cumulation_order_count", ++board.shipments}}));
}

void claim(const Call& call)
{
    const CustomerOrder delivered = std::exchange(call.player.state<Board>().delivered, {});
    require(delivered.id != 0 && delivered.slot == json::number(call.data), kNotNow, "No such reward waits.");
    OrderRewards rewards = delivered.rewards;
    // Mix items are added to the event's own count instead of being credited. They leave the list
    // in either case, so payoutOf never sees them.
    std::erase_if(rewards, [&](const OrderReward& reward) {
        if (reward.type != kMixItem)
            return false;
        if (Json::Value* held = heldForMixing(call.player, reward.id)) // else the event is over
            *held = json::integer(*held) + reward.value;
        return true;
    });
    if (Calendar(call.world).running("ORDER_REWARD").empty()) // the game takes none then
        std::erase_if(rewards, isLaboratoryItem);
    call.player.credit(payoutOf(rewards));
}

Json::Value discard(const Call& call)
{
    // An order still to come cannot be deleted, so the longer wait set below has to pass before
    // the slot can be cleared again.
    CustomerOrder& order = dueOrder(call);
    order = makeOrder(call.player, orderableItems(call.player), order.slot, kWaitAfterDeleting);
    breakSeries(call.player, "ORDER_DELIVER_ALL_ORDER_SHEET_COUNT");
    return withNewsOf(order);
}

Json::Value hurry(const Call& call)
{
    CustomerOrder& order = orderIn(call.player, call.number("slot"));
    const std::int64_t gems = call.world.data().factor("ORDER_REGENERATE_GEM");
    require(gems > 0 && call.integer("gem_count") == gems, kMalformed, "That is not the price.");
    // The game may still show a wait that is over by the server's clock. An order therefore counts
    // as still to come until the rounding and the clock tolerance have both passed since it was
    // due.
    const Time earliestDue = call.world.now() - kRounding - World::kClockTolerance;
    require(order.dueAt >= earliestDue, kNotNow, "This order has come already.");
    call.player.pay({Goods::of(Currency::Gem, gems)});
    order.dueAt = earliestDue - 1; // so long ago that it cannot be paid for again
    return withNewsOf(order);
}

/// It asks for what that building makes, once he can make any of it.
Json::Value sellRibbonOrder(const Call& call)
{
    const PlacedObject& building = call.player.farm().object(call.integer("object_client_action_id"));
    require(building.isOpen && wantsRibbons(call.player, building.kind), kNotNow,
            "This building needs no ribbon now.");
    call.player.pay({Goods::of(Currency::Gem, call.world.data().factor("ORDER_MAKE_RIBON_GEM"))});

    const std::vector<int> all = orderableItems(call.player);
    std::vector<int> own = all;
    std::erase_if(own, [&](int item) { return makerOf(call.world, item) != building.kind; });
    // Filling comes before the lookup for two reasons: the slot must hold an order, and adding
    // orders could move the vector and leave the reference dangling.
    fillOpenSlots(call.player);
    CustomerOrder& order = orderIn(call.player, call.number("slot"));
    // The order in the slot is replaced whether it is due or not, and the new one is due at once.
    // Going round makeOrder avoids its draws, so the ribbon below is certain and no other extra
    // joins it.
    order = makePlainOrder(call.player, own.empty() ? all : own, order.slot, 0, kMostOfEachWhenBought);
    order.rewards.push_back({"RIBON", building.kind, 1});
    return withNewsOf(order);
}

const AddActions kActions{each("order_get", "slot_list", getOrder, "order_list"),
                          {.name = "order_delivered_get", .carryOut = getDelivered, .follows = {"order_get"}},
                          {"order_delivered_reward_get", getDelivered},
                          each("order_deliver", "slot_list", ship),
                          each("order_deliver_cost", "slot_list", ship),
                          each("order_reward", "slot_list", claim),
                          each("order_delete", "slot_list", discard),
                          each("order_make_ribon_cost", "order_list", sellRibbonOrder),
                          each("order_regenerate_cost", "order_list", hurry)};

} // namespace
} // namespace server
