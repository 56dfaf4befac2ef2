// The lodgers of the house: their doors, what they bring, and the decorations that they give for leaves.
#include "server/Lodgers.h"

#include "server/Deeds.h"
#include "server/House.h"
#include "server/Residents.h"
#include "server/Social.h"

#include <algorithm>

namespace server {
namespace {

// Keeps the player's lodgers in one list in his state and answers what he does with them: giving
// them a door or taking it away, gathering what they bring, and trading leaves for decorations.
// What a lodger is comes from the data by his id; what he has become is in the list. Changes of
// room or grade end in countRoom, which counts the house anew. A visit is in two steps:
// offerVisitRewards notes the host and his offers, and takeVisitReward uses them up. The gacha and
// the mailbox ask lodgerWorth first and then grantLodger.
constexpr const char* kLodgers = "house/house_resident_list";
constexpr const char* kDoors = "house/house_resident_slot_list";
constexpr const char* kList = "house_resident_list";
constexpr const char* kExchanges = "house_resident_deco_list";
constexpr EventList kOfLodgerEvent{"USER_CURRENCY_RESIDENT", "room_resident_list", "user_room_resident_list"};

struct Lodgers
{
    static constexpr const char* kTopic = "lodgers";

    // lodgersOf, lodgerOf and grantLodger give references into this vector. Adding a lodger can
    // move its elements, so look him up again by id after that.
    std::vector<Lodger> list;

    void fields(auto&& field) { field("house_resident_list", list); }
};

/// A decoration that he has had from one of them.
struct Exchange
{
    int lodger = 0;
    int id = 0;

    void fields(auto&& field)
    {
        field("house_resident_id", lodger);
        field("exchange_id", id);
    }
    // Both numbers must agree: the same exchange id from another lodger is another exchange.
    bool operator==(const Exchange&) const = default;
};

struct Exchanges
{
    static constexpr const char* kTopic = "lodger_exchanges";

    std::vector<Exchange> made;

    void fields(auto&& field) { field("made", made); }
};

// Two things with different lives: the day and its leaves belong to the base, while host and
// offers describe the last visit and are overwritten by the next.
struct HouseVisitRewards : VisitGifts
{
    static constexpr const char* kTopic = "house_visit_rewards";

    Id host = 0;    ///< whose house he looks at
    int offers = 0; ///< that its lodgers still have for him

    void fields(auto&& field)
    {
        // The base's fields are listed here too, its amount under the name "leaves".
        field("day", day);
        field("leaves", amount);
        field("host", host);
        field("offers", offers);
    }
};

const Json::Value& kindOf(Player player, const Lodger& lodger)
{
    return lodgerKind(player.world(), lodger.id);
}

int houseFactor(const World& world, const char* name)
{
    return json::number(world.data().section("house/house_factor_list"), name);
}

// The same leaves count for two deeds. Gathering at home and taking from a neighbour's lodgers
// both come through here, so the two stay in step.
void countLeaves(Player player, std::int64_t leaves)
{
    countDeed(player, {"HOUSE_GET_LEAF", leaves});
    countDeed(player, {"HOUSE_RESIDENT_REWARD_COUNT", leaves});
}

// --- Doors -------------------------------------------------------------------------------------------------

Json::Value moveIn(const Call& call)
{
    Lodger& lodger = lodgerOf(call.player, call.number("house_resident_id"));
    House& house = houseOf(call.player);
    // The number of doors comes from the row for the house's present grade, the one that addDoor
    // raises.
    takePlace(call, lodgersOf(call.player), lodger, kindOf(call.player, lodger),
              json::number(call.world.data().row(kDoors, "grade", house.residentGrade), "slot_count"));
    // The room must be set before countRoom, which counts as housed those lodgers whose house is
    // not zero.
    lodger.house = roomOf(house, call.number("house_id")).house;
    countRoom(call.player);
    return withLodger({}, call.player, lodger.id);
}

void moveOut(const Call& call)
{
    Lodger& lodger = lodgerOf(call.player, call.number("house_resident_id"));
    leavePlace(call, lodger);
    // Zero is what takes him out of the number of housed lodgers, so it too comes before
    // countRoom.
    lodger.house = 0;
    countRoom(call.player);
}

void addDoor(const Call& call)
{
    House& house = houseOf(call.player);
    // Level and price are those of the grade to be reached: at grade 2 the row of grade 3 is
    // asked. The grade rises after the payment.
    const int grade = house.residentGrade + 1;
    const Json::Value& doors = call.world.data().row(kDoors, "grade", grade);
    require(levelInHouse(call.world, "HOUSE", grade) <= call.player.level(), kNotNow,
            "The level allows no further door.");
    call.player.pay({Goods::read(json::member(doors, "price"))}, call.shortfall());
    house.residentGrade = grade;
}

// --- What they bring ---------------------------------------------------------------------------------------

Json::Value gather(const Call& call)
{
    Lodger& lodger = lodgerOf(call.player, call.number("house_resident_id"));
    // The time returned here is the one from which the next wait begins.
    const Time when = requireDue(call, lodger, lodger.rewardAt);
    const Json::Value& kind = kindOf(call.player, lodger);
    // The reward is worked out before he grows, so it is that of the grade in which he waited. If
    // this gathering lifts him from 2 to 3, he still brings what grade 2 brings, and the new wait
    // begins with him at 3.
    const Goods reward = rewardOf(kind, lodger);
    const int grade = lodger.grade;
    grow(kind, lodger);
    if (lodger.grade > grade)
        countRise(call.player, lodger);
    startWait(kind, lodger, when);
    call.player.credit({reward});
    // Comparing with leaves of the same amount asks whether the reward is leaves at all; other
    // rewards are not counted as such.
    if (reward == Goods::of(Currency::Leaf, reward.amount))
        countLeaves(call.player, reward.amount);
    return withLodger({}, call.player, lodger.id);
}

/// Those of the house and of the farm have ids of their own, so that either kind of event may list them.
Json::Value gatherOfEvent(const Call& call)
{
    Lodger& lodger = lodgerOf(call.player, call.number("resident_id"));
    return gatherForEvent(call, lodger, {kOfLodgerEvent, kOfLimitedShop});
}

Json::Value takeVisitReward(const Call& call)
{
    const Id host = call.integer("user_id");
    HouseVisitRewards& visits = call.player.state<HouseVisitRewards>();
    // The host must be the one whose house he looked at last. With 2 offers he can take twice; the
    // third time is refused until another visit sets them anew.
    require(host == visits.host && visits.offers > 0, kForbidden, "Nobody there has anything for him.");
    const int leaves = houseFactor(call.world, "HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_LEAF");
    // The last number is the bound on leaves that goes with the sum of the day, apart from the
    // offers of this one visit.
    visits.add(call, Currency::Leaf, leaves,
               houseFactor(call.world, "HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_MAX_LEAF"));
    --visits.offers;
    countLeaves(call.player, leaves);
    return record({{"daily_house_visit_resident_reward", visitLeavesToday(call.player)}});
}

// --- Decorations -------------------------------------------------------------------------------------------

const Json::Value& decorationOf(const World& world, const Exchange& exchange)
{
    // The key in the data is the exchange id as text. Callers take a null result to mean that the
    // lodger has no such decoration.
    return json::member(json::member(lodgerKind(world, exchange.lodger), "deco_list_conf"),
                        std::to_string(exchange.id));
}

void exchange(const Call& call)
{
    // Going through lodgerOf refuses a lodger whom the player does not have.
    const Exchange wanted{lodgerOf(call.player, call.number("house_resident_id")).id, call.number("deco_id")};
    const Json::Value& offer = decorationOf(call.world, wanted);
    require(!offer.isNull(), kUnknown, "He has no such decoration.");
    std::vector<Exchange>& made = call.player.state<Exchanges>().made;
    // A lodger gives a piece once. This stands before the payment, so asking again costs no
    // leaves.
    require(std::ranges::count(made, wanted) == 0, kNotNow, "He has given this already.");
    const Goods piece = Goods::read(json::member(offer, "reward"));
    // Asked for before the payment, so that a player without a house is turned away with his
    // leaves untouched.
    House& house = houseOf(call.player);
    call.player.pay({Goods::of(Currency::Leaf, json::number(offer, "price"))}, call.shortfall());
    storeFurniture(house, furnitureKind(call.world, piece.id).id, 1);
    made.push_back(wanted);
    countDeed(call.player, {"HOUSE_GET_DECO_LEAF", piece.amount});
}

const AddActions kActions{each("house_resident_poll", kList, moveIn),
                          each("house_resident_keep", kList, moveOut),
                          each("house_resident_autogen_gather", kList, gather),
                          each("resident_event_autogen_gather_house", "resident_list", gatherOfEvent),
                          once("house_resident_slot_upgrade", addDoor),
                          once("house_resident_slot_upgrade_cost", addDoor),
                          each("house_resident_deco_exchange", kExchanges, exchange),
                          each("house_resident_deco_exchange_cost", kExchanges, exchange),
                          once("house_social_visit_resident_reward", takeVisitReward)};

// Lets callers pass over a lodger whose id the data does not list, before they ask for his row.
bool isKnown(const World& world, const Lodger& lodger)
{
    return !world.data().rows(kLodgers, "house_resident_id", lodger.id).empty();
}

} // namespace

// --- For other features ------------------------------------------------------------------------------------

std::vector<Lodger>& lodgersOf(Player player)
{
    return player.state<Lodgers>().list;
}

// For lodgers who must be there. Where he may be unknown, as in grantLodger and lodgerWorth, find
// is used and its null is tested.
Lodger& lodgerOf(Player player, int id)
{
    Lodger* found = find(lodgersOf(player), id);
    require(found, kUnknown, "He has no such lodger.");
    return *found;
}

const Json::Value& lodgerKind(const World& world, int id)
{
    return world.data().row(kLodgers, "house_resident_id", id);
}

// One whom the player has already grows instead of coming twice, so an id stays single in the
// list. A newcomer has no room yet; moveIn gives him one. No rise is counted here: a caller who
// wants that compares the grade before and after.
Lodger& grantLodger(Player player, int id)
{
    const Json::Value& kind = lodgerKind(player.world(), id);
    std::vector<Lodger>& all = lodgersOf(player);
    if (Lodger* known = find(all, id)) {
        grow(kind, *known);
        return *known;
    }
    Lodger& came = all.emplace_back();
    came.id = id;
    came.cameAt = player.world().now();
    return came;
}

// To be called after he has grown, since canRise is asked about the new grade. A rise that leaves
// nothing further to reach counts for both deeds, an earlier one for the first alone.
void countRise(Player player, const Lodger& lodger)
{
    countDeed(player, {"HOUSE_RESIDENT_LEVEL_UP"});
    if (!canRise(kindOf(player, lodger), lodger))
        countDeed(player, {"HOUSE_RESIDENT_MAX_LEVEL"});
    countRoom(player); // a higher grade is worth more
}

// Goods come back unchanged if they are no lodger, a lodger he does not have, or one who can still
// rise. Otherwise the replacement comes back. Callers compare the result with what they gave to
// learn which it was.
Goods lodgerWorth(Player player, const Goods& goods)
{
    if (goods.type != "HOUSE_RESIDENT")
        return goods;
    const Lodger* known = find(lodgersOf(player), goods.id);
    return !known || canRise(kindOf(player, *known), *known) ? goods : replacementOfResident(player.world());
}

// He is looked up afresh and his record is made here, so call this after the changes that the game
// should see.
Json::Value withLodger(Json::Value result, Player player, int id, const Json::Value& more)
{
    const Lodger& lodger = lodgerOf(player, id);
    return followedByRecord(std::move(result), "house_resident_get",
                            dwellerRecord(kindOf(player, lodger), lodger), more);
}

Json::Value allLodgers(Player owner, Player visitor)
{
    const bool isOwn = owner.id() == visitor.id();
    Json::Value list(Json::arrayValue);
    for (Lodger& lodger : lodgersOf(owner)) {
        // A visitor does not see those in the store; the owner does.
        if (!isKnown(owner.world(), lodger) || (!isOwn && lodger.isInStore()))
            continue;
        list.append(dwellerRecord(kindOf(owner, lodger), lodger));
        // Cleared after the record is made, so the owner is shown him as new once. A visitor's
        // look leaves the mark alone.
        if (isOwn)
            lodger.isNew = false;
    }
    const Json::Value result = record({{"result", true}, {kList, list}});
    return record({{"result_list", toJson(std::vector{result})}});
}

bool isLodgerDue(Player player)
{
    const Time now = player.world().now();
    return std::ranges::any_of(lodgersOf(player), [now](const Lodger& lodger) {
        // The very moment of rewardAt counts as due.
        return !lodger.isInStore() && lodger.rewardAt <= now;
    });
}

Json::Value exchangedDecorations(Player player)
{
    Json::Value list(Json::arrayValue);
    // An exchange whose lodger the data does not list is left out, since its reward could not be
    // looked up.
    for (const Exchange& made : player.state<Exchanges>().made)
        if (!player.world().data().rows(kLodgers, "house_resident_id", made.lodger).empty()) {
            Json::Value& entry = list.append(toJson(made));
            entry["reward"] = json::member(decorationOf(player.world(), made), "reward");
        }
    return list;
}

void offerVisitRewards(Player visitor, Player host)
{
    const std::vector<Lodger>& hosts = lodgersOf(host);
    // Those with a door are the whole list less those without a slot: of 5 lodgers with 2 in no
    // slot, 3 are at home. If the data allows 2 at most, 2 offers are made.
    const auto atHome = hosts.size() - std::ranges::count(hosts, Lodger::kNoSlot, &Lodger::slot);
    HouseVisitRewards& visits = visitor.state<HouseVisitRewards>();
    // Written at each visit, his own house included, so offers left over from the house before are
    // gone.
    visits.host = host.id();
    visits.offers = host.id() == visitor.id() || host.id() == kUncle
                        ? 0
                        : std::min(static_cast<int>(atHome),
                                   houseFactor(host.world(), "HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_MAX"));
}

std::int64_t visitLeavesToday(Player player)
{
    return player.state<HouseVisitRewards>().today(player);
}

void addEventLodgers(Player player, const Event& event, Json::Value& state)
{
    addEventStates(lodgersOf(player), event, {kOfLodgerEvent, kOfLimitedShop}, state);
}

void settleSampleLodgers(Player player, int house, const Json::Value& lines)
{
    const Time now = player.world().now();
    for (const Json::Value& line : lines) {
        // The reference holds for this round alone, because the next line of the sample adds to
        // the same vector.
        Lodger& lodger = lodgersOf(player).emplace_back(fromJson<Lodger>(line));
        lodger.cameAt = now;
        // One in the store gets neither a room nor a time for his reward.
        if (lodger.isInStore())
            continue;
        lodger.house = house;
        settleRewards(kindOf(player, lodger), lodger, now);
    }
}

// The score is a product: a grade worth 2 and a rank worth 1.5 give 3. A lodger whom the data does
// not list is worth nothing, and is sorted out before his row is asked for.
float lodgerScore(const World& world, const Lodger& lodger)
{
    if (!isKnown(world, lodger))
        return 0;
    const Json::Value& values = world.data().section("house/house_json_factor_list");
    const auto valueOf = [&](const char* table, const std::string& key) {
        return static_cast<float>(json::real(json::member(values, table), key));
    };
    return valueOf("HOUSE_RESIDENT_LEVEL_VALUE", std::to_string(lodger.grade)) *
           valueOf("HOUSE_RESIDENT_GRADE_VALUE", json::text(lodgerKind(world, lodger.id), "rank"));
}

} // namespace server
