// The master data of levels, rods, accessories and boosts, and the numbers of fishing.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/findById.h"
#include "engine/Durations.h"
#include "engine/Json.h"

#include <cstdlib>

using namespace engine;

namespace {

// Turns whole percents from the data into shares: 25 becomes 0.25.
constexpr float kPercent = 0.01f;

// Pairs each key of the section with the member that takes it, so that setFactors() can fill them
// in one loop. A further whole-number factor needs just a row here. The worn-out rod's percentage
// is a float and has to be converted, so it is read apart from the table.
constexpr struct
{
    const char* name;
    int TsuriFactors::*field;
} kFactors[] = {
    {"EXCHANGE_RATE_GEM_FISH_COIN", &TsuriFactors::exchangeRateGemFishCoin},
    {"EXCHANGE_RATE_GEM_PER_ROD_REPAIR_TOOL", &TsuriFactors::exchangeRateGemPerRodRepairTool},
    {"EXCHANGE_RATE_GEM_PER_ACCESSORY_REPAIR_TOOL", &TsuriFactors::exchangeRateGemPerAccessoryRepairTool},
    {"TSURI_MAX_LEVEL", &TsuriFactors::tsuriMaxLevel},
    {"TSURI_CAST_FISH_TIME", &TsuriFactors::tsuriCastFishTime},
    {"ROD_MAX_COUNT", &TsuriFactors::rodMaxCount},
    {"ROD_COMPOSE_DEFAULT_PRICE", &TsuriFactors::rodComposeDefaultPrice},
    {"TSURI_RETRY_FISH_GEM", &TsuriFactors::tsuriRetryFishGem},
    {"INFINITY_BAIT_ID", &TsuriFactors::infinityBaitId},
    {"TSURI_FISH_DROP_LEVEL_LIMIT", &TsuriFactors::tsuriFishDropLevelLimit},
    {"TSURI_SHOP_UNLOCK_LEVEL", &TsuriFactors::tsuriShopUnlockLevel},
    {"TSURI_GACHA_UNLOCK_LEVEL", &TsuriFactors::tsuriGachaUnlockLevel},
    {"TSURI_BOOST_UNLOCK_LEVEL", &TsuriFactors::tsuriBoostUnlockLevel},
    {"ACCESSORY_ZERO_DURABILITY_SELL_PRICE", &TsuriFactors::accessoryZeroDurabilitySellPrice},
    {"TSURI_FISH_ITEM_DROP_LEVEL_LIMIT", &TsuriFactors::tsuriFishItemDropLevelLimit},
    {"CURRENCY_FISH_COIN_PROB_UNLOCK_LEVEL", &TsuriFactors::currencyFishCoinProbUnlockLevel},
    {"CURRENCY_FISH_BALL_PROB_UNLOCK_LEVEL", &TsuriFactors::currencyFishBallProbUnlockLevel},
    {"CURRENCY_GACHA_TICKET_PROB_UNLOCK_LEVEL", &TsuriFactors::currencyGachaTicketProbUnlockLevel},
};

// A name that is not listed becomes NONE rather than an error, so the accessory still loads, with
// that condition kept in its list.
int conditionType(const std::string& name)
{
    using Condition = TsuriAccessoryInfoCondition;
    return name == "AREA"        ? Condition::AREA
           : name == "SPOT"      ? Condition::SPOT
           : name == "FISH_TYPE" ? Condition::FISH_TYPE
           : name == "COLOR"     ? Condition::COLOR
                                 : Condition::NONE;
}

/// As the server counts them.
std::int64_t today()
{
    // The division cuts off the time of day. Two moments give the same number exactly when they
    // lie in the same server day, which is all that the profile needs to compare.
    return EnvMgr::instance()->serverNow() / kDay;
}

// For rods and accessories. Only a CURRENCY price is read; with another type the assertion is
// logged and the price stays as it is by default.
TsuriPrice priceOfGear(const Json::Value& value)
{
    TsuriPrice price;
    if (json::text(value, "type") == "CURRENCY")
        price.setFromJson(value);
    else
        logAssert("Price type is not implemented");
    return price;
}

// Boosts write their prices with keys of their own (prdType, prdId, prdValue), so setFromJson()
// cannot read them. A price that is no currency keeps its amount but gets the id 0.
TsuriPrice priceOfBoost(const Json::Value& value)
{
    const bool isCurrency = json::text(value, "prdType") == "CURRENCY";
    return {isCurrency ? Price::Currency : Price::Other, isCurrency ? json::number(value, "prdId") : 0,
            json::number(value, "prdValue")};
}

} // namespace

// Overwrites the price for CURRENCY alone. ITEM and OBJECT are logged, a kind unknown here is
// passed over silently, and in these cases the price keeps what it held before.
void TsuriPrice::setFromJson(const Json::Value& price)
{
    const std::string kind = json::text(price, "type");
    if (kind == "ITEM" || kind == "OBJECT")
        return logAssert("not implemented");
    if (kind == "CURRENCY")
        *this = {Price::Currency, json::number(price, "id"), json::number(price, "value")};
}

void TsuriMgr::setFactors(const Json::Value& section)
{
    for (const auto& [name, field] : kFactors)
        m_factors.*field = json::number(section, name);
    // A percentage in the data, a share in the factors: 30 becomes 0.3. termsOfFight() hands it on
    // as it is.
    m_factors.rodDurabilityZeroAttackPercent =
        static_cast<float>(json::number(section, "ROD_DURABILITY_ZERO_ATTACK_PERCENT")) * kPercent;
}

// --- Levels ------------------------------------------------------------------------------------------------

void TsuriMgr::setExpList(const Json::Value& list)
{
    // The level is not read from the entries but follows from their order: the first is level 1,
    // the second level 2. The server's list must therefore be sorted and without gaps.
    m_expList.clear();
    for (const Json::Value& level : list)
        m_expList.push_back(json::number(level, "exp"));
}

int TsuriMgr::getNeedExp(int level) const
{
    // The last entry counts as a level but has nothing after it. With three entries, levels 1 and
    // 2 give the entries at 0 and 1, while level 3, like 0 or 4, gives 0.
    const bool hasNext = level >= 1 && level < static_cast<int>(m_expList.size());
    return hasNext ? m_expList[static_cast<std::size_t>(level - 1)] : 0;
}

void TsuriMgr::setLevelRewards(const Json::Value& list)
{
    // The rewards of all levels go into one flat list. Each carries its level in context, which is
    // what getLevelRewards() looks for.
    m_levelRewards.clear();
    for (const Json::Value& level : list)
        for (const Json::Value& value : json::list(level, "reward_list")) {
            m_levelRewards.push_back(Reward::read(value));
            m_levelRewards.back().context = json::number(level, "user_level");
        }
}

// What was in out before is dropped. The pointers lead into m_levelRewards, so they hold only
// until setLevelRewards() fills it again.
bool TsuriMgr::getLevelRewards(int level, std::vector<const Reward*>& out) const
{
    out.clear();
    for (const Reward& reward : m_levelRewards)
        if (reward.context == level)
            out.push_back(&reward);
    return !out.empty();
}

int TsuriMgr::getCurrencyUnlockLevel(CURRENCY_TYPE currency) const
{
    switch (currency) {
    // Gems are not peculiar to fishing, so their level comes from the general data; the other
    // cases are answered from the fishing factors or a constant.
    case CURRENCY_GEM:
        return DataMgr::instance()->getCurrencyUnlockLevel(currency);
    case CURRENCY_FISH_COIN:
        return m_factors.currencyFishCoinProbUnlockLevel;
    case CURRENCY_FISH_BALL:
        return m_factors.tsuriFishDropLevelLimit;
    case CURRENCY_RIVER_GACHA_TICKET:
    case CURRENCY_SEA_GACHA_TICKET:
        return m_factors.currencyGachaTicketProbUnlockLevel;
    case CURRENCY_ROD_REPAIR_TOOL:
    case CURRENCY_ACCESSORY_REPAIR_TOOL:
        return 1;
    // A currency that fishing does not deal with is logged and gives 0, which is below the 1 given
    // for the repair tools.
    default:
        logAssert("getCurrencyUnlockLevel : Invalid currencyType");
        return 0;
    }
}

// --- Rods --------------------------------------------------------------------------------------------------

void TsuriMgr::setRods(const Json::Value& list)
{
    m_rods.clear();
    for (const Json::Value& value : list) {
        RodInfo& rod = m_rods.emplace_back();
        rod.rod_id = json::number(value, "rod_id");
        rod.area_code = json::number(value, "area_code");
        rod.rank_id = json::number(value, "rank_id");
        rod.color_id = json::number(value, "color_id");
        rod.durability = json::number(value, "durability");
        rod.default_attack = json::number(value, "default_attack");
        rod.increase_attack = json::number(value, "increase_attack");
        rod.default_critical = json::number(value, "default_critical");
        // A critical value of 0 means that the data gives none, and twice the attack takes its
        // place: an attack of 40 gives 80. This must come after default_attack has been read.
        if (rod.default_critical == 0)
            rod.default_critical = 2 * rod.default_attack;
        rod.increase_critical = 2 * rod.increase_attack; // whatever the file says
        rod.slot_num = json::number(value, "slot_num");
        rod.repair_conf = priceOfGear(json::member(value, "repair_conf"));
    }
}

void TsuriMgr::setRodRanks(const Json::Value& list)
{
    m_rodRanks.clear();
    // The values are matched to the members of RodRankInfo by position, so their order here has to
    // follow the declaration there.
    for (const Json::Value& value : list)
        m_rodRanks.push_back({json::number(value, "rank_id"), json::number(value, "rank_code"),
                              json::number(value, "exp_id"), json::number(value, "compose_exp")});
}

void TsuriMgr::setRodExpMap(const Json::Value& map)
{
    m_rodExpInfos.clear();
    // Asking for member names is allowed for objects only. Anything else, such as an array, leaves
    // the tables empty.
    if (!map.isObject())
        return;
    for (const std::string& name : map.getMemberNames()) {
        RodExpInfo& table = m_rodExpInfos.emplace_back();
        // The id of a table is the key it stands under, not a value inside it: "7" becomes 7. A
        // key that does not begin with a number would become 0.
        table.exp_id = std::atoi(name.c_str());
        // The steps stay in the order of the data, and the last one is taken for the highest
        // level.
        for (const Json::Value& level : json::list(map, name))
            table.levels.emplace_back(json::number(level, "level"), json::number(level, "exp"));
    }
}

const RodInfo* TsuriMgr::getRodInfo(int rodId) const
{
    return findById(m_rods, &RodInfo::rod_id, rodId);
}

// The rarity is the rank_id of the rod, the same number that rodExpInfo() and getRodComposeExp()
// expect. An unknown rod gives 0.
int TsuriMgr::getRodRarity(int rodId) const
{
    const RodInfo* rod = getRodInfo(rodId);
    return rod ? rod->rank_id : 0;
}

// Goes from the rarity to its rank, and by the rank's exp_id to the table: a rank 3 with exp_id 7
// uses table 7, and several ranks may share one. Tables without levels are passed over, so a
// caller that gets a table may use its last step unchecked.
const RodExpInfo* TsuriMgr::rodExpInfo(int rarity) const
{
    for (const RodRankInfo& rank : m_rodRanks)
        for (const RodExpInfo& table : m_rodExpInfos)
            if (rank.rank_id == rarity && table.exp_id == rank.exp_id && !table.levels.empty())
                return &table;
    logAssert("Invalid rod rarity or level");
    return nullptr;
}

int TsuriMgr::getRodNeedExp(int rarity, int level) const
{
    const RodExpInfo* table = rodExpInfo(rarity);
    if (!table)
        return 0;
    for (const auto& step : table->levels) {
        // The last level has no next one, so its experience is not given out. With the steps {1,
        // 100}, {2, 250}, {3, 0}, level 2 gives 250, while level 3 ends the loop here and gives 0.
        if (step == table->levels.back())
            break;
        if (step.first == level)
            return step.second;
    }
    return 0;
}

int TsuriMgr::getRodMaxLevel(int rarity) const
{
    const RodExpInfo* table = rodExpInfo(rarity);
    // Counts the steps instead of reading the last level's number; the two agree as long as levels
    // run from 1 without gaps.
    return table ? static_cast<int>(table->levels.size()) : 0;
}

int TsuriMgr::getRodComposeExp(int rarity) const
{
    const RodRankInfo* rank = findById(m_rodRanks, &RodRankInfo::rank_id, rarity);
    if (!rank)
        logAssert("Invalid rod rarity");
    return rank ? rank->compose_exp : 0;
}

// --- Accessories and boosts --------------------------------------------------------------------------------

void TsuriMgr::setAccessories(const Json::Value& list)
{
    ScreenLog::instance()->trace("setAccessory : %s", json::indented(list).c_str());
    m_accessories.clear();
    for (const Json::Value& value : list) {
        TsuriAccessoryInfo& accessory = m_accessories.emplace_back();
        accessory.accessory_id = json::number(value, "accessory_id");
        accessory.rare_id = json::number(value, "rare_id");
        accessory.durability = json::number(value, "durability");
        for (const Json::Value& condition : json::list(value, "condition_conf"))
            accessory.conditions.push_back({conditionType(json::text(condition, "condition_type")),
                                            json::number(condition, "condition_value")});
        using Spec = TsuriAccessoryInfoSpec;
        // Two-way choices: what is not SPEED counts as DAMAGE, and what is not NUMERAL counts as
        // PERCENT. A new type in the data needs a case here, or it would work as one of these.
        for (const Json::Value& spec : json::list(value, "spec_conf"))
            accessory.specs.push_back(
                {json::text(spec, "spec_type") == "SPEED" ? Spec::SPEED : Spec::DAMAGE,
                 json::text(spec, "numeral_type") == "NUMERAL" ? Spec::NUMERAL : Spec::PERCENT,
                 json::number(spec, "spec_value")});
        accessory.repair_conf = priceOfGear(json::member(value, "repair_conf"));
        accessory.sell_conf = priceOfGear(json::member(value, "sell_conf"));
    }
    // The highest rare_id comes first, and accessories of equal rarity keep the order of the data.
    // Sorting moves the elements, so it has to be done before pointers to them are given out.
    std::ranges::stable_sort(m_accessories, std::greater(), &TsuriAccessoryInfo::rare_id);
}

const TsuriAccessoryInfo* TsuriMgr::getAccessoryInfo(int accessoryId) const
{
    return findById(m_accessories, &TsuriAccessoryInfo::accessory_id, accessoryId);
}

void TsuriMgr::setBoosts(const Json::Value& list)
{
    m_boosts.clear();
    for (const Json::Value& value : list) {
        // Of the details, and of the rewards in them, only the first is used; others in the data
        // have no effect.
        const Json::Value& detail = json::element(json::list(value, "boost_detail"), 0);
        const Json::Value& condition = json::member(detail, "condition");
        const Json::Value& reward = json::element(json::list(detail, "reward"), 0);
        TsuriBoostInfo& boost = m_boosts.emplace_back();
        boost.boost_id = json::number(value, "boost_id");
        boost.boost_type = json::text(value, "boost_type");
        boost.start_time = readTime(value, "start_time");
        boost.end_time = readTime(value, "end_time");
        boost.open_period = json::integer(condition, "open_period");
        boost.price_info = priceOfBoost(json::member(condition, "price_info"));
        boost.reward.type = json::text(reward, "type");
        boost.reward.id = json::integer(reward, "id");
        // The data holds the extra percentage, the rate is the whole multiplier: 50 becomes 1.5,
        // and 0 becomes 1, which changes nothing.
        boost.rate = static_cast<float>(json::number(reward, "value")) * kPercent + 1;
        // Marks the boost for fishing experience, so that getExpBoostInfo() finds it by its kind
        // and need not know its id.
        if (boost.reward.type == "ETC" && boost.reward.id == EXPERIENCE_FISHING)
            boost.kind = TsuriBoostInfo::kExperience;
    }
}

const TsuriBoostInfo* TsuriMgr::getBoostInfo(int boostId) const
{
    return findById(m_boosts, &TsuriBoostInfo::boost_id, boostId);
}

const TsuriBoostInfo* TsuriMgr::getExpBoostInfo() const
{
    return findById(m_boosts, &TsuriBoostInfo::kind, TsuriBoostInfo::kExperience);
}

float TsuriMgr::getRewardUpExpBoostRate() const
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    // Without a running boost, or when its id is not in the master data, the rate is 1, so callers
    // can multiply without asking first.
    const TsuriBoost* running = player->isExpBoostRunning() ? player->getTsuriExpBoost() : nullptr;
    const TsuriBoostInfo* boost = running ? getBoostInfo(running->boost_id) : nullptr;
    return boost ? boost->rate : 1;
}

// --- What the player has caught ----------------------------------------------------------------------------

void TsuriMgr::setProfile(const Json::Value& profile)
{
    // Remembers the day to which catch_count_today belongs; getProfile() needs it to tell when
    // that number is out of date.
    m_profileDay = today();
    m_profile = {json::number(profile, "catch_count_total"), json::number(profile, "catch_count_today"),
                 json::number(profile, "best_big_fish_id"), json::number(profile, "best_big_fish_length"),
                 json::text(profile, "best_big_fish_catch_date")};
}

TsuriProfile TsuriMgr::getProfile() const
{
    // Works on a copy, so the stored count stays until the next catch or the next profile from the
    // server.
    TsuriProfile profile = m_profile;
    if (m_profileDay != today())
        profile.catch_count_today = 0;
    return profile;
}

void TsuriMgr::updateProfile(int fishId, int length)
{
    // Has to come before the day is set, since getProfile() compares with the old one. After 12
    // catches yesterday, the first today counts as 1; the other way round it would be 13.
    m_profile = getProfile();
    m_profileDay = today();
    ++m_profile.catch_count_total;
    ++m_profile.catch_count_today;
    // Only a longer fish takes the record; one of equal length leaves the earlier catch in place.
    if (length > m_profile.best_big_fish_length) {
        m_profile.best_big_fish_id = fishId;
        m_profile.best_big_fish_length = length;
        m_profile.best_big_fish_catch_date.clear(); // that of the one before; the server tells the new one
    }
}

int TsuriMgr::getTimelineRewardGem() const
{
    return DataMgr::factors().timelineRewardGem;
}
