/*
 * Keeps what a player has for fishing: rods, bait, boosts, accessories, his level and the state of
 * each spot. Nearly every action starts with fisherOf, which fills in a new fisher and returns the
 * stored record, so changes to it last. Gains come in through creditForFishing, and endCast closes
 * a cast by wearing the rod and moving the spot towards or out of its boss time. Along the way
 * deeds are counted under names with a common prefix. The lookups return references into vectors,
 * which do not outlive an addition to the same vector.
 */
#include "server/Fishing.h"

#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Experience.h"
#include "server/Mail.h"
#include "server/Refusal.h"
#include "server/World.h"

#include <set>
#include <utility>

namespace server {
namespace {

constexpr int kBasicRod = 10001;
constexpr int kMostOfAStack = 1'000'000;
constexpr const char* kRod = "TSURI_ROD";
constexpr const char* kBait = "TSURI_BAIT";
constexpr const char* kBoost = "TSURI_BOOST";
constexpr const char* kAccessory = "TSURI_ACCESSORY";

// One search for rods, bait and accessories: the member pointer says which field to compare, and
// the text is what the refusal tells.
template <class Owned, class Key>
Owned& owned(std::vector<Owned>& all, Key Owned::*key, Key wanted, const char* otherwise)
{
    const auto found = std::ranges::find(all, wanted, key);
    require(found != all.end(), kUnknown, otherwise);
    return *found;
}

// What it takes to leave this level, where level 1 reads the first row. With 50 rows level 49
// reads the 49th, and level 50 gives 0, which callers take as the top.
std::int64_t expNeeded(const World& world, int level)
{
    const Json::Value& table = world.data().section("tsuri/exp_list");
    if (level < 1 || level >= static_cast<int>(table.size()))
        return 0;
    return json::integer(table[level - 1], "exp");
}

template <class Stack>
void addToStack(std::vector<Stack>& stacks, int kind, std::int64_t amount)
{
    auto stack = std::ranges::find(stacks, kind, &Stack::kind);
    if (stack == stacks.end()) {
        stacks.push_back(Stack{.kind = kind});
        // The iterator is taken anew, since push_back may have moved the stacks.
        stack = std::prev(stacks.end());
    }
    // The sum is made in 64 bits and capped before it is narrowed: 999,990 and 20 more give
    // 1,000,000, and the rest is lost.
    stack->count = static_cast<int>(std::min<std::int64_t>(stack->count + amount, kMostOfAStack));
}

} // namespace

// --- What he has -------------------------------------------------------------------------------------------

Fisher& fisherOf(Player player)
{
    // Beginning tackle and purse are given on the first call that finds them missing. The purse is
    // marked as given before it is credited, because crediting fishing goods leads back here and
    // would give it again. From the unlock level on it is neither given nor marked.
    Fisher& fisher = player.state<Fisher>();
    const Json::Value& tackle = player.world().data().section("first_tackle");
    // No rods means a new fisher, and the whole record is replaced by the first tackle.
    if (fisher.rods.empty())
        fisher = fromJson<Fisher>(tackle);
    // Older worlds have fishers without it. It is for the first draw.
    if (fisher.level < fishingFactor(player.world(), "TSURI_GACHA_UNLOCK_LEVEL") &&
        !std::exchange(fisher.hasPurse, true))
        player.credit(fromJson<Rewards>(json::list(tackle, "purse")));
    // Raised to the highest id in use, as grantRod numbers the next rod from it: rods 1 and 3 make
    // the next one 4.
    for (const fishing::Rod& rod : fisher.rods)
        fisher.lastRod = std::max(fisher.lastRod, rod.id);
    return fisher;
}

// Rods and accessories are found by their own id, since he may have several of a kind; bait lies
// in one stack for each kind.
fishing::Rod& rodOf(Fisher& fisher, int id)
{
    return owned(fisher.rods, &fishing::Rod::id, id, "He has no such rod.");
}

fishing::Bait& baitOf(Fisher& fisher, int kind)
{
    return owned(fisher.baits, &fishing::Bait::kind, kind, "He has none of this bait.");
}

fishing::Accessory& accessoryOf(Fisher& fisher, Id id)
{
    return owned(fisher.accessories, &fishing::Accessory::id, id, "He has no such accessory.");
}

fishing::Spot& spotOf(Fisher& fisher, int id)
{
    const auto found = std::ranges::find(fisher.spots, id, &fishing::Spot::id);
    // A spot gets its record when it is first asked for, so this does not tell whether the spot is
    // open.
    return found != fisher.spots.end() ? *found : fisher.spots.emplace_back(fishing::Spot{.id = id});
}

// --- Master data -------------------------------------------------------------------------------------------

const Json::Value& fishKind(const World& world, int id)
{
    return world.data().row("tsuri/fish_list", "fish_id", id);
}

const Json::Value& rodKind(const World& world, int id)
{
    return world.data().row("tsuri/rod_list", "rod_id", id);
}

const Json::Value& baitKind(const World& world, int id)
{
    return world.data().row("tsuri/bait_list", "bait_id", id);
}

const Json::Value& accessoryKind(const World& world, int id)
{
    return world.data().row("tsuri/slot_accessory_list", "accessory_id", id);
}

const Json::Value& spotKind(const World& world, int id)
{
    return world.data().row("tsuri/spot_list", "spot_id", id);
}

std::int64_t fishingFactor(const World& world, const char* name)
{
    return json::integer(world.data().section("tsuri/factor_list"), name);
}

bool isInBook(const Fisher& fisher, int fish)
{
    return std::ranges::count(fisher.book, fish, &fishing::Page::fish) > 0;
}

bool isBookFull(const World& world, const Fisher& fisher, int spot)
{
    const MasterData::Rows& residents = world.data().rows("tsuri/fish_list", "spot_id", spot);
    // A spot without any fish in the list counts as full.
    return std::ranges::all_of(
        residents, [&](const Json::Value& fish) { return isInBook(fisher, json::number(fish, "fish_id")); });
}

// Level and condition must both hold. The value is a fish for "FISH_GATHER" and another spot for
// "SPOT_COMPLETE"; a type not named here keeps the spot closed.
bool isSpotOpen(const World& world, const Fisher& fisher, int spot)
{
    const Json::Value& kind = spotKind(world, spot);
    if (fisher.level < json::number(kind, "unlock_level"))
        return false;
    const Json::Value& unlock = json::member(kind, "unlock_conf");
    const std::string type = json::text(unlock, "unlock_type");
    const int value = json::number(unlock, "unlock_value");
    if (type == "FISH_GATHER")
        return isInBook(fisher, value);
    return type == "SPOT_COMPLETE" ? isBookFull(world, fisher, value) : type == "NONE";
}

bool isWornOut(const World& world, const fishing::Rod& rod)
{
    // The basic rod does not wear out. Others are worn out on reaching their durability: with 30,
    // a wear of 29 still fishes and 30 does not.
    return rod.kind != kBasicRod && rod.wear >= json::number(rodKind(world, rod.kind), "durability");
}

// Lists only spots that had to be earned; those with the condition "NONE" are left out even when
// the level opens them.
std::vector<int> openSpots(const World& world, const Fisher& fisher)
{
    std::vector<int> open;
    for (const Json::Value& spot : world.data().section("tsuri/spot_list"))
        if (const int id = json::number(spot, "spot_id");
            json::text(json::member(spot, "unlock_conf"), "unlock_type") != "NONE" &&
            isSpotOpen(world, fisher, id))
            open.push_back(id);
    return open;
}

void endCast(Player player, bool isCaught)
{
    Fisher& fisher = fisherOf(player);
    // Taken out and cleared at once, so a second call for the same cast finds a time of 0 and
    // counts nothing.
    const fishing::Cast cast = std::exchange(fisher.cast, {});
    if (cast.at == 0)
        return;
    const World& world = player.world();
    // The rod may be gone since the cast began, in which case nothing wears and the rest still
    // counts.
    if (const auto rod = std::ranges::find(fisher.rods, cast.rod, &fishing::Rod::id);
        rod != fisher.rods.end() && rod->kind != kBasicRod && !isWornOut(world, *rod))
        ++rod->wear;

    fishing::Spot& spot = spotOf(fisher, cast.spot);
    const Json::Value& kind = spotKind(world, cast.spot);
    // Without the boss only catches count, with it every cast does. If the spot needs 10 catches
    // and the boss stays for 5 casts, the tenth catch brings it and the fifth cast after that,
    // caught or not, sends it away.
    if (spot.isBossThere ? ++spot.bossCasts >= json::number(kind, "boss_mode_count")
                         : isCaught && ++spot.catches >= json::number(kind, "boss_mode_need_count")) {
        spot.isBossThere = !spot.isBossThere;
        // Both start from zero, so nothing carries over into the next round.
        spot.catches = spot.bossCasts = 0;
    }
    countDeed(player, {fishingDeed("FISHING_COUNT")});
}

// --- What he gains -----------------------------------------------------------------------------------------

void gainFishingExp(Player player, std::int64_t amount)
{
    const World& world = player.world();
    Fisher& fisher = fisherOf(player);
    fisher.exp += amount;
    countDeed(player, {fishingDeed("EXP_GATHER"), amount});
    // One gain may raise several levels. If they need 100 and 150, a gain of 260 at level 1 leads
    // to level 3 with 10 left. At the top the need is 0 and the loop ends, while experience goes
    // on adding up.
    for (std::int64_t need; (need = expNeeded(world, fisher.level)) > 0 && fisher.exp >= need;) {
        fisher.exp -= need;
        // Raised before the rewards are looked up, as these are listed under the level just
        // reached.
        ++fisher.level;
        countDeed(player, {fishingDeed("LEVEL_UP")});
        for (const Json::Value& level :
             world.data().rows("tsuri/levelup_reward_list", "user_level", fisher.level))
            for (const Json::Value& reward : json::list(level, "reward_list"))
                sendFishingMail(player, MailText::FishingLevel, Goods::read(reward));
    }
}

void requireRoomForRod(Player player)
{
    require(std::ssize(fisherOf(player).rods) < fishingFactor(player.world(), "ROD_MAX_COUNT"), kNoRoom,
            "He has no room for another rod.");
}

fishing::Rod& grantRod(Player player, int kind)
{
    // Comes first, so that a refusal leaves no deed counted and no number used.
    requireRoomForRod(player);
    Fisher& fisher = fisherOf(player);
    const std::string rank = std::to_string(json::number(rodKind(player.world(), kind), "rank_id"));
    countDeed(player, {fishingDeed("ROD_GAIN")});
    countDeed(player, {fishingDeed("ROD_GAIN_BY_RARITY_ID"), 1, {rank}});
    return fisher.rods.emplace_back(
        fishing::Rod{.id = ++fisher.lastRod, .kind = kind, .cameAt = player.world().now()});
}

// Experience needed depends on the rank of the rod: the rank names a table, and its row for a
// level holds what the step to the next one takes. Returns whether the rod has risen by at least
// one level.
bool teach(Player player, fishing::Rod& rod, int exp)
{
    const MasterData& data = player.world().data();
    const int rank = json::number(rodKind(player.world(), rod.kind), "rank_id");
    const int table = json::number(data.row("tsuri/rod_rank_list", "rank_id", rank), "exp_id");
    const Json::Value& levels = json::list(data.section("tsuri/rod_exp_map"), std::to_string(table));
    const int before = rod.level;
    while (exp > 0 && rod.level < static_cast<int>(levels.size())) {
        // With 30 of 100 at level 1, a gain of 90 fills the missing 70 and leaves 20 for level 2.
        // An exact fit rises too, and begins the new level at 0.
        const int missing = json::number(levels[rod.level - 1], "exp") - rod.exp;
        if (exp < missing) {
            rod.exp += exp;
            break;
        }
        exp -= missing;
        rod.exp = 0;
        // At the last level the loop ends and what remains of the gain is dropped, unlike the
        // experience of the fisher himself.
        ++rod.level;
    }
    const bool hasRisen = rod.level != before;
    // Counted only on the rise that reaches the top, not when a rod already there is taught again.
    if (hasRisen && rod.level == static_cast<int>(levels.size()))
        countDeed(player, {fishingDeed("ROD_LEVEL_MAX_COUNT")});
    return hasRisen;
}

bool isForFishing(const Goods& goods)
{
    static const std::set<std::string> kGear{kRod, kBait, kBoost, kAccessory};
    // The range relies on the order of the enum: whatever stands between these two currencies
    // counts as fishing money.
    return kGear.contains(goods.type) || (goods.type == "ETC" && goods.id == kFishingExperience) ||
           (goods.type == "CURRENCY" && Currency{goods.id} >= Currency::FishCoin &&
            Currency{goods.id} <= Currency::AccessoryRepairTool);
}

// Whatever is not tackle is taken as experience. The currencies that isForFishing also accepts
// must therefore be credited elsewhere.
void creditForFishing(Player player, const Goods& goods)
{
    Fisher& fisher = fisherOf(player);
    const World& world = player.world();
    if (goods.type == kRod) {
        grantRod(player, goods.id);
    } else if (goods.type == kBait) {
        // The result is not used; the lookup comes before a stack is made for the kind.
        baitKind(world, goods.id);
        addToStack(fisher.baits, goods.id, goods.amount);
    } else if (goods.type == kBoost) {
        world.data().row("tsuri/boost_list", "boost_id", goods.id);
        addToStack(fisher.boosts, goods.id, goods.amount);
    } else if (goods.type == kAccessory) { // the game numbers each of them, too
        accessoryKind(world, goods.id);
        // Accessories do not stack: an amount of 3 makes three, each with the next client id.
        for (std::int64_t i = 0; i < goods.amount; ++i)
            fisher.accessories.push_back(
                {.id = fisher.nextClientId++, .kind = goods.id, .cameAt = player.world().now()});
    } else {
        gainFishingExp(player, goods.amount);
    }
}

void countFishingMoney(Player player, const Goods& goods)
{
    // The amount is put into both sides, so the comparison decides only by type and currency. One
    // gain of fish coins counts for two deeds.
    if (goods == Goods::of(Currency::FishCoin, goods.amount))
        for (const char* type : {"FISH_COIN_GAIN", "FISH_COIN_GATHER"})
            countDeed(player, {fishingDeed(type), goods.amount});
    else if (goods == Goods::of(Currency::FishBall, goods.amount))
        countDeed(player, {fishingDeed("FISHBALL_GAIN"), goods.amount});
}

Json::Value withRods(Json::Value result, const std::vector<fishing::Rod>& rods)
{
    // Without new rods the result goes back as it came, with no further message attached.
    if (rods.empty())
        return result;
    Json::Value told;
    // The names differ from ours: "rod_id" carries the kind, and the rod's own number goes as
    // "instance_id".
    for (const fishing::Rod& rod : rods)
        told["rod_info"].append(record({{"rod_id", rod.kind},
                                        {"instance_id", rod.id},
                                        {"level", rod.level},
                                        {"exp", rod.exp},
                                        {"spend_durablity", rod.wear}, // so the game reads it
                                        {"is_epuipped", rod.isChosen},
                                        {"create_time", rod.cameAt}}));
    return followedBy(std::move(result), "tsuri_rod_get", std::move(told));
}

Json::Value handOver(Player player, const Goods& goods, Json::Value result)
{
    // A count and not an iterator, which would not survive the growth of the vector. Asking
    // fisherOf first also puts the beginning rods in place, so they are not taken for new ones.
    const auto before = std::ssize(fisherOf(player).rods);
    player.credit({goods});
    const std::vector<fishing::Rod>& rods = fisherOf(player).rods;
    // Relies on new rods being added at the end: with 2 before and 3 after, just the third is
    // told.
    return withRods(std::move(result), {rods.begin() + before, rods.end()});
}

std::string fishingDeed(const std::string& type)
{
    // "LEVEL_UP" becomes "TSURI LEVEL_UP", which keeps it apart from a deed of the same name
    // outside fishing.
    return "TSURI " + type;
}

} // namespace server
