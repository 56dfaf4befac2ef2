// What customers ask of a player and what they pay him: the same for the board, for visitors and for the
// train.
#pragma once

#include "server/Lots.h"
#include "server/Player.h"

#include <optional>

namespace server {

/// As the game reads it in "order_items".
struct OrderLine
{
    int item = 0;
    int count = 0;

    void fields(auto&& field)
    {
        field("item_id", item);
        field("item_count", count);
    }
};

/// As the game reads it in "rewards", where experience is "ETC" 1.
struct OrderReward
{
    std::string type;
    int id = 0;
    std::int64_t value = 0;
    bool isBonus = false;

    void fields(auto&& field)
    {
        field("type", type);
        field("id", id);
        field("value", value);
        field("is_bonus", isBonus);
    }
};

using OrderLines = std::vector<OrderLine>;
using OrderRewards = std::vector<OrderReward>;

/// On the board, or of a visitor.
struct CustomerOrder
{
    int slot = 0;
    Id id = 0;
    Time dueAt = 0;
    std::string status = "REGISTERED"; ///< or "DELIVERED"
    int customer = 0;
    OrderLines goods = {};
    OrderRewards rewards = {};

    void fields(auto&& field)
    {
        field("slot", slot);
        field("server_action_id", id);
        field("reg_time", dueAt);
        field("status", status);
        field("npc", customer);
        field("order_items", goods);
        field("rewards", rewards);
    }
};

/// What he can make on his farm at his level, ingredients included. Never empty.
std::vector<int> orderableItems(Player player);
/// So many different ones of these, or all there are. Of each about that many coins' worth, from 1 to `most`.
OrderLines chooseGoods(World& world, Lots& lots, std::vector<int> items, int kinds, int worthEach,
                       int most = 10);
/// One of the people of the moor, for "npc". Nobody asks twice at the same place while others are free.
int anyCustomer(World& world, Lots& lots, const std::vector<CustomerOrder>& othersThere);
/// At the market.
std::int64_t worthOf(const World& world, const OrderLine& line);
/// Coins first, then experience: so many percent of what the goods are worth at the market.
OrderRewards rewardsFor(World& world, const OrderLines& goods, int coinPercent, int expPercent = 100);

/// By what the running event multiplies a reward of such an order ("ORDER", "ORDER_NPC", "ORDER_MASS"): 1 is
/// experience, 2 coins, 3 marbles. In single precision, as the game reckons. See also productBonus().
float rewardUpRate(World& world, std::string_view orderKind, int product, std::optional<Time> earnedAt = {});

/// How many he has for the running item mix, of one of its kinds 1 to 4. Null when there is none.
Json::Value* heldForMixing(Player player, int kind);

/// What the order brings for the laboratory while the event for that runs: every other one does. Always the
/// same for one order.
std::optional<OrderReward> laboratoryItem(Player player, Id orderId);
bool isLaboratoryItem(const OrderReward& reward);

/// Gives what an event has for each order of a kind, which it lists as "order_npc_reward" or
/// "order_mass_reward": items for mixing, else its currency. False when no such event runs for him.
bool payEventItem(Player player, const char* rewardName);

/// For Player::pay() and Player::credit().
Prices pricesOf(const OrderLines& goods);
Rewards payoutOf(const OrderRewards& rewards);

} // namespace server
