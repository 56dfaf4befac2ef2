// The fight for a fish. The game plays it alone; here is drawn what bites, and here is checked whether the
// player can have caught it with his gear in that time.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Experience.h"
#include "server/Fishing.h"
#include "server/FishingProgress.h"
#include "server/Mail.h"
#include "server/Orders.h"
#include "server/Texts.h"

#include <cmath>

namespace server {
namespace {

using namespace fishing;

// Draws a fish with its length and drops when the line is cast, keeps them in the fisher's one
// open cast, and at the end checks the reported taps against the rod's strength and the clock
// before it pays out. castLine must come first; retry lengthens the time allowed for the open
// cast, and finish closes it, as caught or as lost. What a hit may take is fixed at the cast, so
// later changes to rod or gear don't alter a fight under way. The time used is carried from one
// fight to the next in foughtUntil.
enum Lure
{
    ForAll = 0,
    ForBoss = 1,
    ForBig = 2
};

constexpr int kBoss = 999;
// Types 996 to 998 are big fish. The boss at 999 is not one of them, so code that means both has
// to ask isBig and isBoss.
constexpr int kSmallestBig = 996;
// At most 20 taps count for one second, whether they hit or miss.
constexpr std::int64_t kMillisecondsOfATap = 50;
constexpr std::int64_t kMillisecondsToTheFight = 4000; // the game shows bite, hook and start for longer
constexpr float kWrongWater = 0.1f;
constexpr int kExactly = 1000; // damage is kept in thousandths

const Json::Value& rules(const World& world)
{
    return world.data().section("catches");
}

bool isBig(const Json::Value& fish)
{
    const int type = json::number(fish, "fish_type");
    return type >= kSmallestBig && type < kBoss;
}

bool isBoss(const Json::Value& fish)
{
    return json::number(fish, "fish_type") == kBoss;
}

// --- The cast ----------------------------------------------------------------------------------------------

/// The other fish of the spot. Better bait makes the rare ones likelier.
int drawAny(World& world, int spot, const Json::Value& bait, bool onlyBig)
{
    const Json::Value& byRarity = json::list(rules(world), "weight_by_rarity");
    Json::Value lots(Json::arrayValue);
    for (const Json::Value& fish : world.data().rows("tsuri/fish_list", "spot_id", spot)) {
        if (isBoss(fish) || (onlyBig && !isBig(fish)))
            continue;
        // Rarities count from 1; less one, the rarity is also the index into weight_by_rarity.
        const int rarity = json::number(fish, "rare_id") - 1;
        const int help = 4 + (json::number(bait, "rare_id") - 1) * rarity;
        lots.append(record(
            {{"fish_id", fish["fish_id"]},
             {"weight", json::number(json::element(byRarity, static_cast<std::size_t>(rarity))) * help}}));
    }
    // A spot without big fish falls back to all its fish but the boss. The second call passes
    // false, so it goes no deeper.
    return onlyBig && lots.empty() ? drawAny(world, spot, bait, false)
                                   : json::number(world.lots("fishing").rowByWeight(lots), "fish_id");
}

// The order decides: a bite already waiting for this spot comes first, then the boss if he is
// there and the chance comes true, then the common draw. The chance for the boss is tried with any
// bait, only with another percentage.
int drawFish(World& world, Fisher& fisher, const Json::Value& bait)
{
    const auto isHere = [&](int fish) {
        return json::number(fishKind(world, fish), "spot_id") == fisher.spot;
    };
    // The bite is not taken off the list here but in land, so a fish that gets away bites again at
    // the next cast.
    if (const auto next = std::ranges::find_if(fisher.bites, isHere); next != fisher.bites.end())
        return *next;
    const int lure = json::number(bait, "use_fish_type");
    const auto comesTrue = [&](const char* percent) {
        return world.lots("fishing").below(100) < json::number(rules(world), percent);
    };
    if (spotOf(fisher, fisher.spot).isBossThere &&
        comesTrue(lure == ForBoss ? "boss_by_bait" : "boss_by_chance"))
        return json::number(spotKind(world, fisher.spot), "boss_fish_id");
    return drawAny(world, fisher.spot, bait, lure == ForBig && comesTrue("big_by_bait"));
}

/// Middling ones are the most common.
int drawLength(World& world, const Json::Value& fish)
{
    const int shortest = json::number(fish, "length_min");
    const int lengths = json::number(fish, "length_max") - shortest + 1;
    Lots& lots = world.lots("fishing");
    return shortest + (lots.below(lengths) + lots.below(lengths)) / 2;
}

Rewards drawDrops(World& world, int level, const Json::Value& fish)
{
    Json::Value lots(Json::arrayValue);
    for (const Json::Value& drop : json::list(rules(world), "drops"))
        if (level >= json::number(drop, "from_level"))
            lots.append(drop);
    Rewards drops;
    // Index into "draws": that list must hold the number of draws for common fish, big fish and
    // the boss, in this order.
    const int size = isBoss(fish) ? 2 : isBig(fish) ? 1 : 0;
    // Nothing is taken out between draws, so the same drop may come more than once. A row without
    // a reward is a blank that uses up its draw.
    for (int left = json::number(json::list(rules(world), "draws")[size]); left > 0; --left)
        if (const Json::Value& reward = json::member(world.lots("fishing").rowByWeight(lots), "reward");
            !reward.isNull())
            drops.push_back(Goods::read(reward));
    return drops;
}

// An unknown type of condition counts as met. For AREA the value 0 stands for all waters.
bool worksOn(const Json::Value& condition, const Json::Value& fish, const Json::Value& spot)
{
    const std::string type = json::text(condition, "condition_type");
    const int value = json::number(condition, "condition_value");
    if (type == "AREA")
        return value == 0 || value == json::number(spot, "spot_code");
    if (type == "SPOT")
        return value == json::number(spot, "spot_id");
    if (type == "COLOR")
        return value == json::number(fish, "color_id");
    // Any big type in the condition covers every big fish: one for 996 also works on 998. Common
    // fish and the boss need their exact type.
    if (type == "FISH_TYPE")
        return value == json::number(fish, "fish_type") ||
               (isBig(fish) && value >= kSmallestBig && value < kBoss);
    return true;
}

/// What the gear on the rod adds to a hit: so much, and so many percent. The fish that is drawn here bites in
/// any case, and each bite wears the gear.
std::pair<int, int> useAccessories(World& world, Fisher& fisher, const Rod& rod, const Json::Value& fish)
{
    std::pair<int, int> help;
    const Json::Value& spot = spotKind(world, fisher.spot);
    for (Accessory& accessory : fisher.accessories) {
        const Json::Value& kind = accessoryKind(world, accessory.kind);
        // Gear on other rods and gear that is worn out neither helps nor wears further.
        if (accessory.rod != rod.id || accessory.wear >= json::number(kind, "durability"))
            continue;
        ++accessory.wear;
        // One condition that is met is enough. An empty list of conditions meets none, so such
        // gear would wear without adding anything.
        if (!std::ranges::any_of(json::list(kind, "condition_conf"), [&](const Json::Value& condition) {
                return worksOn(condition, fish, spot);
            }))
            continue;
        // SPEED says nothing about damage and is left out; NUMERAL values add to the fixed part,
        // all others to the percentage.
        for (const Json::Value& spec : json::list(kind, "spec_conf"))
            if (json::text(spec, "spec_type") != "SPEED")
                (json::text(spec, "numeral_type") == "NUMERAL" ? help.first : help.second) +=
                    json::number(spec, "spec_value");
    }
    return help;
}

/// What a tap can take from the fish, as the game works it out.
void weigh(World& world, Fisher& fisher, const Rod& rod, const Json::Value& fish, Cast& cast)
{
    const Json::Value& kind = rodKind(world, rod.kind);
    const int attack = json::number(kind, "default_attack");
    const int growth = json::number(kind, "increase_attack") * (rod.level - 1);
    const int critical = json::number(kind, "default_critical");
    const auto [more, percent] = useAccessories(world, fisher, rod, fish);
    // Defence counts as at least 1, which also keeps a fish with none from dividing by zero.
    const auto hit = (static_cast<float>(attack + growth) * (1 + static_cast<float>(percent) * 0.01f) +
                      static_cast<float>(more)) /
                     static_cast<float>(std::max(json::number(fish, "defence"), 1));
    const int water = json::number(kind, "area_code");
    const bool isForOther = water != 0 && water != json::number(spotKind(world, fisher.spot), "spot_code");
    const float left = static_cast<float>(fishingFactor(world, "ROD_DURABILITY_ZERO_ATTACK_PERCENT")) * 0.01f;
    // The wrong water comes before the wear, and the order matters because wear cuts down to whole
    // points. Damage 24 becomes 2.4 in the wrong water; a worn rod that keeps 50 percent makes 1.2
    // of it, cut to 1. A worn rod still takes at least 1.
    const auto taken = [&](float damage) {
        if (isForOther)
            damage *= kWrongWater;
        if (isWornOut(world, rod))
            damage = std::max(std::floor(damage * left), 1.f);
        return static_cast<int>(std::ceil(damage * kExactly));
    };
    cast.hit = taken(hit);
    cast.critical = taken(static_cast<float>((critical != 0 ? critical : 2 * attack) + 2 * growth));
}

Json::Value castLine(const Call& call)
{
    World& world = call.world;
    endCast(call.player, false); // he never told how the last one ended
    Fisher& fisher = fisherOf(call.player);
    require(fisher.spot != 0 && isSpotOpen(world, fisher, fisher.spot), kNotNow, "He is at no spot.");
    const Rod& rod = rodOf(fisher, call.number("rod_instance_id"));
    Bait& bait = baitOf(fisher, call.number("bait_id"));
    const Json::Value& baitInfo = baitKind(world, bait.kind);
    const Json::Value& spots = json::list(baitInfo, "spot_list");
    // A bait without a list of spots may be used at all of them.
    require(spots.empty() ||
                std::ranges::count(spots, fisher.spot,
                                   [](const Json::Value& spot) { return json::number(spot); }) > 0,
            kNotNow, "This bait is of no use here.");
    require(json::number(baitInfo, "use_fish_type") != ForBoss || spotOf(fisher, fisher.spot).isBossThere,
            kNotNow, "The boss is not there.");

    // Reached only after all refusals above, so a refused cast draws no fish, wears no gear and
    // uses up no bait.
    Cast cast{
        .at = world.now(), .spot = fisher.spot, .fish = drawFish(world, fisher, baitInfo), .rod = rod.id};
    const Json::Value& fish = fishKind(world, cast.fish);
    cast.length = drawLength(world, fish);
    cast.drops = drawDrops(world, fisher.level, fish);
    weigh(world, fisher, rod, fish, cast);
    // Stored only once weigh has filled in the damage; finish later judges the fight by this copy.
    fisher.cast = cast;

    countDeed(call.player, {fishingDeed("USE_BAIT"), 1, {std::to_string(bait.kind)}});
    if (std::ranges::count(fisher.accessories, rod.id, &Accessory::rod) > 0)
        countDeed(call.player, {fishingDeed("ACCESSORY_USE_COUNT")});
    // Stands after the deed that reads bait.kind, because erasing the empty stack leaves the
    // reference to it dangling. The endless bait is never counted down, since the test for its
    // kind comes first.
    if (bait.kind != fishingFactor(world, "INFINITY_BAIT_ID") && --bait.count <= 0)
        std::erase_if(fisher.baits, [](const Bait& stack) { return stack.count <= 0; });
    return record(
        {{"fish_id", cast.fish},
         {"length", cast.length},
         {"timeline_obs_oid", isBig(fish) || isBoss(fish) ? "fish-" + std::to_string(cast.fish) : ""},
         {"drop_reward_list", toJson(cast.drops)}});
}

// --- The end -----------------------------------------------------------------------------------------------

/// One fight comes after the other, so that what is allowed for the clocks is not allowed again at each cast.
void requireTimeFor(const Call& call, const Cast& cast, std::int64_t taps)
{
    constexpr std::int64_t kSecond = 1000;
    const std::int64_t fight = taps * kMillisecondsOfATap;
    std::int64_t& until = fisherOf(call.player).foughtUntil;
    until = std::clamp(until, cast.at * kSecond, (cast.at + World::kClockTolerance) * kSecond) +
            kMillisecondsToTheFight + fight;
    // Each paid retry adds the full time once more: with a factor of 60 and one retry, 120 seconds
    // or 2400 taps are allowed.
    const Time allowed = fishingFactor(call.world, "TSURI_CAST_FISH_TIME") * (1 + cast.retries);
    require(fight <= allowed * kSecond && call.world.hasCome(until / kSecond), kNotNow, "That was too fast.");
}

// With 20 hp, 2 misses and 5 regained the fish has to lose 20 + 5 - 2 = 23 points, that is 23000.
// Hits of 6000 then need four, as three make only 18000. One point is let off for each miss, since
// a fraction may be lost each time.
void requireFairFight(const Call& call, const Cast& cast)
{
    const Json::Value& fish = fishKind(call.world, cast.fish);
    const std::int64_t hits = call.number("hit_count");
    const std::int64_t criticals = call.number("critical_count");
    const std::int64_t misses = call.number("miss_count");
    const std::int64_t regained = call.number("miss_hp_up");
    // Negative counts are refused first, as they could lower the time or the damage asked for
    // below.
    require(std::min({hits, criticals, misses, regained}) >= 0 &&
                regained <= misses * json::number(fish, "miss_hp_up"),
            kMalformed, "Nobody fights like that.");

    requireTimeFor(call, cast, hits + criticals + misses);
    require(hits * cast.hit + criticals * cast.critical >= (json::number(fish, "hp") + regained - misses) *
                                                               kExactly, // the game cuts off what is regained
            kNotNow, "His rod is not that strong.");
}

/// As the game rounds what a boost or an event adds.
std::int64_t share(float rate, int amount)
{
    return static_cast<std::int64_t>((rate - 1) * static_cast<float>(amount) + 0.9f);
}

// Gives 1, which adds nothing, when no boost is asked for, when the player doesn't have it, or
// when it is not running. A value of 50 becomes 1.5. The last second of the period still counts.
float boostRate(const Call& call, const Fisher& fisher, Time landed)
{
    const int wanted = call.number("boost_id");
    const auto boost = std::ranges::find(fisher.boosts, wanted, &Boost::kind);
    if (wanted == 0 || boost == fisher.boosts.end())
        return 1;
    const Json::Value& kind = call.world.data().row("tsuri/boost_list", "boost_id", wanted);
    const Json::Value& detail = json::element(json::list(kind, "boost_detail"), 0);
    const Time period = json::integer(json::member(detail, "condition"), "open_period");
    const Json::Value& reward = json::element(json::list(detail, "reward"), 0);
    const bool runs = boost->startedAt != 0 && landed <= boost->startedAt + period;
    return runs ? static_cast<float>(json::number(reward, "value")) * 0.01f + 1 : 1;
}

void enterInBook(Player player, const Cast& cast)
{
    Fisher& fisher = fisherOf(player);
    auto page = std::ranges::find(fisher.book, cast.fish, &Page::fish);
    // A new page starts with this length as both shortest and longest, so the min and max below
    // hold from the first catch on.
    if (page == fisher.book.end())
        page = fisher.book.insert(page, {.fish = cast.fish, .shortest = cast.length, .longest = cast.length});
    ++page->caught;
    page->shortest = std::min(page->shortest, cast.length);
    page->longest = std::max(page->longest, cast.length);

    Record& record = fisher.record;
    const Time today = player.world().now() / kDay;
    // Days are counted whole since the clock's zero; the first catch of another day starts again
    // at 1.
    record.today = record.day == today ? record.today + 1 : 1;
    record.day = today;
    ++record.total;
    // An equal length doesn't replace the best one, so the earlier fish and its date stay.
    if (cast.length > record.bestLength) {
        record.bestFish = cast.fish;
        record.bestLength = cast.length;
        record.bestDate = dateOf(player.world().now());
    }
}

// Each deed counts one catch under the fish's value in the named column; only the total length
// goes up by the length instead.
void countCatch(Player player, const Cast& cast, const Json::Value& fish)
{
    const auto count = [&](const char* type, const char* about) {
        countDeed(player, {fishingDeed(type), 1, {std::to_string(json::number(fish, about))}});
    };
    count("FISH_CATCH_COUNT", "fish_id");
    count("FISH_CATCH_COUNT_BY_SPOT_ID", "spot_id");
    count("FISH_CATCH_COUNT_BY_COLOR_ID", "color_id");
    count("FISH_CATCH_COUNT_BY_RARITY_ID", "rare_id");
    count("FISH_GATHER_COUNT", "fish_id");
    count("FISH_GATHER_COUNT_BY_RARITY", "rare_id");
    count("FISH_GATHER_COUNT_BY_ID", "fish_id");
    countDeed(player, {fishingDeed("FISH_TOTAL_LENGTH"), cast.length});
    countForQuests(player, cast.spot, cast.fish, cast.length);
}

/// Money and experience of a full book are there at once; all else waits in the mail. True when it is full
/// now.
bool rewardFullBook(Player player, int spotId)
{
    World& world = player.world();
    Fisher& fisher = fisherOf(player);
    Spot& spot = spotOf(fisher, spotId);
    // isComplete lets the reward out only once for each spot. The catch must be in the book before
    // this is called, or the fish that fills it would go unnoticed.
    if (spot.isComplete || !isBookFull(world, fisher, spotId))
        return false;
    spot.isComplete = true;
    for (const Json::Value& value : json::list(spotKind(world, spotId), "clear_reward")) {
        const Goods reward = Goods::read(value);
        if (reward.type == "CURRENCY" || (reward.type == "ETC" && reward.id == kFishingExperience))
            player.credit({reward});
        else
            sendFishingMail(player, MailText::FishBook, reward);
    }
    countDeed(player, {fishingDeed("SPOT_FISH_BOOK_COMPLETE")});
    countFullBook(player, spotId);
    return true;
}

// Compares the spots open now with the list of last time and then keeps the new one. Several spots
// opened by one catch count as a single deed.
void tellNewSpots(Player player)
{
    Fisher& fisher = fisherOf(player);
    std::vector<int> open = openSpots(player.world(), fisher);
    if (std::ranges::any_of(open, [&](int spot) { return std::ranges::count(fisher.openSpots, spot) == 0; }))
        countDeed(player, {fishingDeed("SPOT_UNLOCK")});
    fisher.openSpots = std::move(open);
}

Json::Value listOf(const Json::Value& result)
{
    Json::Value data;
    data["result_list"].append(result);
    return data;
}

// Experience and the book come before tellNewSpots and rewardFullBook, so that both already see
// this catch.
Json::Value land(const Call& call, const Cast& cast)
{
    const Player player = call.player;
    Fisher& fisher = fisherOf(player);
    const Json::Value& fish = fishKind(call.world, cast.fish);
    // The time the game gives decides which boosts and events apply, but it never counts as
    // earlier than the cast.
    const Time landed = std::max(call.time("finish_time"), cast.at);
    const auto raisedBy = [&](int product) {
        return rewardUpRate(call.world, "TSURI_FISH_FINISH", product, landed);
    };
    // Takes off one bite only; if the same fish waits twice, it has to be landed twice.
    if (const auto bite = std::ranges::find(fisher.bites, cast.fish); bite != fisher.bites.end())
        fisher.bites.erase(bite);
    const int exp = json::number(fish, "tsuri_exp");
    const int coins = json::number(fish, "tsuri_coin");
    const float coinRate = raisedBy(static_cast<int>(Currency::FishCoin));
    const float expRate = raisedBy(kFishingExperience);
    const float boost = boostRate(call, fisher, landed);

    // Used only for a rate above 1; a lower one doesn't reduce the coins. 10 coins at 1.25 make
    // 12.5 + 0.9, cut to 13.
    const auto raised = static_cast<std::int64_t>(coinRate * static_cast<float>(coins) + 0.9f);
    player.credit({Goods::of(Currency::FishCoin, coinRate > 1 ? raised : coins)});
    // Boost and event each work on the plain experience and are added, not multiplied: 100 with
    // 1.5 and 1.2 gives 100 + 50 + 20 = 170, not 180.
    gainFishingExp(player, exp + (boost > 1 || expRate > 1 ? share(boost, exp) + share(expRate, exp) : 0));
    // Looked up anew by its id; if the rod is no longer there, nothing is taught and the rest of
    // the catch still counts.
    if (const auto rod = std::ranges::find(fisher.rods, cast.rod, &Rod::id);
        rod != fisher.rods.end() && teach(player, *rod, json::number(fish, "rod_exp")))
        countDeed(player, {fishingDeed("ROD_LEVEL_UP")}); // composing does not count for this
    for (const Goods& drop : cast.drops)
        sendFishingMail(player, MailText::Catch, drop);
    enterInBook(player, cast);
    countCatch(player, cast, fish);
    tellNewSpots(player);
    const Json::Value none(Json::objectValue);
    return rewardFullBook(player, cast.spot)
               ? followedBy(none, "tsuri_spot_complete_reward", listOf(record({{"result", true}})))
               : none;
}

Json::Value finish(const Call& call)
{
    // A copy, because endCast runs before land, which still needs the fish, the rod and the drops.
    const Cast cast = fisherOf(call.player).cast;
    require(cast.at != 0, kNotNow, "He has nothing on his line.");
    require(cast.fish == call.number("fish_id"), kUnknown, "There is another fish on his line.");
    // A lost fish needs no proof; only a catch is checked.
    const bool isCaught = call.flag("is_success");
    if (isCaught)
        requireFairFight(call, cast);
    endCast(call.player, isCaught);
    return isCaught ? land(call, cast) : Json::Value(Json::objectValue);
}

/// The time is up, and the player pays for another try.
void retry(const Call& call)
{
    // A reference this time, so that the added try stays in the open cast. The time of the cast is
    // not moved; only the limit in requireTimeFor grows.
    Cast& cast = fisherOf(call.player).cast;
    require(cast.at != 0, kNotNow, "He has nothing on his line.");
    call.player.pay({Goods::of(Currency::Gem, fishingFactor(call.world, "TSURI_RETRY_FISH_GEM"))});
    ++cast.retries;
}

NamedAction finishing()
{
    NamedAction action = once("tsuri_fish_finish", within("finish_info", finish));
    // A refused finish also closes the cast as lost, rather than leaving it open for another claim
    // with other counts.
    action.whenRefused = [](const Call& call) { endCast(call.player, false); };
    return action;
}

const AddActions kActions{once("tsuri_fish_cast", within("cast_info", castLine)), finishing(),
                          once("tsuri_fish_retry_cost", retry)};

} // namespace
} // namespace server
