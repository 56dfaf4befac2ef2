/*
 * Decides what customers may ask for, how much of it and what they pay, and what running events
 * add to that. Orders are drawn from the items that the player can make, and priced by the market
 * value in the master data. Event bonuses are looked up in the calendar at each call, so they hold
 * only while their event runs. The last functions turn order lines and rewards into the goods that
 * a player pays or receives.
 */
#include "server/Orders.h"

#include "server/Events.h"
#include "server/Experience.h"
#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

constexpr const char* kLaboratoryItem = "EVENT_SHARE_DATA";
constexpr std::string_view kWantedTypes[] = {"CROP", "FRUIT", "FOOD", "ORE", "METAL", "JEWEL"};

const Json::Value& itemRow(const World& world, int item)
{
    return world.data().row("base/item", "item_id", item);
}

/// Remembers its answers: many recipes share their ingredients.
class Abilities
{
public:
    explicit Abilities(Player player) : m_player(player), m_data(player.world().data()) {}

    bool canMake(int item)
    {
        // The item counts as possible while its own ingredients are looked at. Without that entry,
        // a crop that needs itself would recurse without end.
        if (const auto [known, isNew] = m_items.emplace(item, true); !isNew)
            return known->second; // a crop is its own ingredient
        // The cheap tests come first, and the recipe is followed only when both hold. The result
        // then replaces the provisional answer.
        return m_items[item] = isUnlocked(item) && hasMaker(m_data.item(item).madeBy) &&
                               std::ranges::all_of(m_data.ingredients(item),
                                                   [this](const Goods& part) { return canMake(part.id); });
    }

private:
    bool isUnlocked(int item) const
    {
        // An item without a row here is open from the start, since all_of is true for an empty
        // range. With several rows, the highest level counts.
        return std::ranges::all_of(
            m_data.rows("base/unlock_user_level", "target_id", item),
            [this](const Json::Value& row) { return json::number(row, "user_level") <= m_player.level(); });
    }

    bool hasMaker(int kind)
    {
        // Stays false for kind 0, so an item that names no maker cannot be made.
        const auto [known, isNew] = m_makers.emplace(kind, false);
        if (isNew && kind != 0) {
            const Farm farm = m_player.farm();
            known->second = std::ranges::any_of(farm.objects().idsWith("object_id", kind), [&](Id id) {
                // A kind that takes no time to build counts as soon as one stands there; of the
                // others, at least one must have been opened.
                return m_data.object(kind).buildTime == 0 || farm.object(id).isOpen;
            });
        }
        return known->second;
    }

    Player m_player;
    const MasterData& m_data;
    std::map<int, bool> m_items;
    std::map<int, bool> m_makers;
};

} // namespace

std::vector<int> orderableItems(Player player)
{
    Abilities abilities(player);
    const Json::Value& all = player.world().data().section("base/item");
    std::vector<int> items;
    for (const Json::Value& row : all) {
        const int item = json::number(row, "item_id");
        // Feed is told apart by the end of its code, whatever its type.
        const bool isWanted = std::ranges::count(kWantedTypes, json::text(row, "type")) > 0 &&
                              !json::text(row, "item_code").ends_with("_feed");
        if (isWanted && abilities.canMake(item))
            items.push_back(item);
    }
    if (items.empty()) // the first crop, for which a field is soon bought
        items.push_back(json::number(json::element(all, 0), "item_id"));
    return items;
}

// The items come by value because each chosen one is struck from the list, which keeps an order
// from asking twice for the same thing.
OrderLines chooseGoods(World& world, Lots& lots, std::vector<int> items, int kinds, int worthEach, int most)
{
    OrderLines goods;
    while (std::ssize(goods) < kinds && !items.empty()) {
        const auto chosen = items.begin() + lots.below(items.size());
        // At least 1, as the next line divides by it.
        const int price = std::max(1, json::number(itemRow(world, *chosen), "market_price_default"));
        const int fullCount = std::clamp(worthEach / price, 1, most);
        // Takes off less than half at random. For a worth of 100 at a price of 30 the full count
        // is 3, and 0 or 1 is taken off, so 3 or 2 are asked for. A full count of 1 stays 1.
        goods.push_back({*chosen, fullCount - lots.below((fullCount + 1) / 2)});
        items.erase(chosen);
    }
    return goods;
}

int anyCustomer(World& world, Lots& lots, const std::vector<CustomerOrder>& othersThere)
{
    std::vector<int> everybody, free;
    for (const Json::Value& person : world.data().section("lang/en/characters")) {
        everybody.push_back(std::atoi(json::text(person, "id").c_str()));
        if (std::ranges::count(othersThere, everybody.back(), &CustomerOrder::customer) == 0)
            free.push_back(everybody.back());
    }
    // When everybody already waits there, somebody has to come a second time.
    const std::vector<int>& people = free.empty() ? everybody : free;
    return lots.anyOf(people);
}

std::int64_t worthOf(const World& world, const OrderLine& line)
{
    return json::integer(itemRow(world, line.item), "market_price_default") * line.count;
}

OrderRewards rewardsFor(World& world, const OrderLines& goods, int coinPercent, int expPercent)
{
    constexpr int kCoinsPerExp = 3;
    std::int64_t worth = 0;
    for (const OrderLine& line : goods)
        worth += worthOf(world, line);
    // Goods worth 300 at 50 percent bring 150 coins, and at 100 percent 30000 / 300 = 100
    // experience. Multiplying before dividing keeps the fractions small, and even the cheapest
    // order brings 1 of each.
    return {
        {"CURRENCY", static_cast<int>(Currency::Coin), std::max<std::int64_t>(1, worth * coinPercent / 100)},
        {"ETC", kFarmExperience, std::max<std::int64_t>(1, worth * expPercent / (100 * kCoinsPerExp))}};
}

float rewardUpRate(World& world, std::string_view orderKind, int product, std::optional<Time> earnedAt)
{
    for (const Event& event : Calendar(world).running("EVENT_REWARD_UP", earnedAt)) {
        const Json::Value& detail = json::element(event.details(), 0);
        const Json::Value& condition = json::member(detail, "condition");
        const std::string type = json::text(condition, "prd_type");
        // An event for "ITEM" raises every product of the order kind; one for currency or
        // experience raises just the product that it names.
        const bool isRaised = type == "ITEM" || ((type == "CURRENCY" || type == "ETC") &&
                                                 json::number(condition, "prd_id") == product);
        // The first event that fits decides, and others are not added to it: 50 percent gives 1.5.
        if (isRaised && json::text(condition, "reward_up_type") == orderKind)
            return static_cast<float>(json::real(json::member(detail, "reward"), "bonus_percent")) * 0.01f +
                   1;
    }
    return 1;
}

Json::Value* heldForMixing(Player player, int kind)
{
    static const std::map<int, const char*> kKeys{{1, "EVENT_MIX_GACHA_ORDER_MASS"},
                                                  {2, "EVENT_MIX_GACHA_ORDER_A"},
                                                  {3, "EVENT_MIX_GACHA_ORDER_B"},
                                                  {4, "EVENT_MIX_GACHA_ORDER_NPC"}};
    const auto running = Calendar(player.world()).running("GACHA_ITEM_MIX");
    const auto key = kKeys.find(kind);
    // Points into the player's state for that event, so what a caller writes there is kept with
    // him.
    return running.empty() || key == kKeys.end() ? nullptr
                                                 : &eventState(player, running.front())[key->second];
}

std::optional<OrderReward> laboratoryItem(Player player, Id orderId)
{
    constexpr int kFirst = 10001, kKinds = 4;
    const auto running = Calendar(player.world()).running("ORDER_REWARD");
    if (running.empty() || orderId % 2 != 0)
        return {};
    const Json::Value& terms = json::member(json::element(running.front().details(), 0), "condition");
    if (player.level() < json::number(terms, "level"))
        return {};
    // Worked out from the id without a draw, so asking again gives the same answer. Order 14 gives
    // 7 % 4 = 3 and item 10004, order 16 gives item 10001, and odd ids give nothing.
    return OrderReward{kLaboratoryItem, kFirst + static_cast<int>(orderId / 2 % kKinds), 1};
}

bool isLaboratoryItem(const OrderReward& reward)
{
    return reward.type == kLaboratoryItem;
}

bool payEventItem(Player player, const char* rewardName)
{
    // An event may list several details; both the terms and the reward are read from the last one.
    const auto lastOf = [](const Event& event, const char* part) -> const Json::Value& {
        return json::member(json::element(event.details(), event.details().size() - 1), part);
    };
    const auto rewardOf = [&](const Event& event) {
        return Goods::read(json::member(lastOf(event, "reward"), rewardName));
    };
    const Calendar calendar(player.world());
    if (const auto mixing = calendar.running("GACHA_ITEM_MIX"); !mixing.empty()) {
        const Goods reward = rewardOf(mixing.front());
        // Here the id of the reward is the kind for mixing, 1 to 4, and not an item.
        if (Json::Value* held = heldForMixing(player, reward.id))
            *held = json::integer(*held) + reward.amount;
        // A running mix takes precedence: the currency events below are then not tried.
        return true;
    }
    for (const Event& event : calendar.running("USER_CURRENCY_ORDER"))
        if (player.level() >= json::number(lastOf(event, "condition"), "level")) {
            // Only the first event whose level he has reached pays, so one order never brings two
            // currencies.
            player.credit({rewardOf(event)});
            return true;
        }
    return false;
}

Prices pricesOf(const OrderLines& goods)
{
    Prices prices;
    for (const auto& [item, count] : goods)
        prices.push_back(Goods::item(item, count));
    return prices;
}

Rewards payoutOf(const OrderRewards& rewards)
{
    Rewards payout;
    for (const OrderReward& reward : rewards)
        payout.push_back(reward.type == "ETC" ? Goods::exp(reward.value)
                                              : Goods{reward.type, reward.id, reward.value});
    return payout;
}

} // namespace server
