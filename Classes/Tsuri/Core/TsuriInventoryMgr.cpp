// Level, money, catches and the fish book. The gear stands in TsuriGear.cpp.
#include "Tsuri/Core/TsuriInventoryMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Data/Experience.h"
#include "Data/Reward.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/findById.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// Keeps the player's fishing level, experience, money, fish book and spot progress. The set
// functions take over the server's answer, and the other calls change the same state at once as he
// fishes. A cast goes through processCast(), which takes the bait; the end of the fight goes
// through processFinish(), which wears the rod and moves the spot between normal and boss mode.
// Gains are also reported to achievements and daily missions. Whether a spot is full is judged by
// holding the book against the fish that TsuriMgr lists for it.
constexpr const char* kBossIsNear = "TSURI_START_BOSS_READY";

} // namespace

void TsuriInventoryMgr::clear()
{
    resetNewItem();
    m_level = 0;
    m_exp = 0;
    m_purse.clear();
    m_purse.forgetTotals();
    m_rods.clear();
    m_baits.clear();
    m_accessories.clear();
    m_book.clear();
    m_boosts.clear();
    m_activeBoostBits = 0;
    m_spots.clear();
    m_nextFish = {};
}

// --- Level -------------------------------------------------------------------------------------------------

void TsuriInventoryMgr::setTsuriStatus(const Json::Value& status)
{
    traceReply(__func__, status);
    const std::int64_t userId = json::integer(status, "user_id");
    if (userId == 0)
        return logAssert("user_id is empty in TsuriInventoryMgr::setTsuriStatus.");
    // Status for another user is refused before anything is set, so level and experience stay as
    // they were.
    if (userId != EnvMgr::instance()->userId)
        return logError("user_id is wrong in TsuriInventoryMgr::setTsuriStatus.");
    setLevel(json::number(status, "level"));
    setExp(json::integer(status, "exp"));
}

// The sum is kept aside because checkLevelUp() takes the cost of each level out of m_exp. With 90
// held, 30 added and 100 needed, it returns 120 while m_exp goes down to 20.
std::int64_t TsuriInventoryMgr::addExp(std::int64_t amount, bool checkLevel)
{
    const std::int64_t total = m_exp + amount;
    m_exp = total;
    if (checkLevel)
        checkLevelUp();
    TsuriDailyMissionMgr::instance()->onTsuriExpGather(static_cast<int>(amount));
    return total;
}

bool TsuriInventoryMgr::checkLevelUp()
{
    const TsuriMgr* data = TsuriMgr::instance();
    if (data->getNeedExp(m_level) == 0) // each refresh of the HUD takes a step of its counters
        return false;
    bool hasRisen = false;
    // The need is asked anew after each step, as it belongs to the level just reached. At level 3
    // with 250, needs of 100 and then 120 lead to level 5 with 30 left. A need of 0 ends the
    // climb; without that test the loop would go on there, since 30 >= 0 holds.
    for (int need = data->getNeedExp(m_level); need > 0 && m_exp >= need; need = data->getNeedExp(m_level)) {
        m_level = m_level + 1;
        m_exp = m_exp - need;
        hasRisen = true;
        TsuriAchieveMgr::instance()->onLevelup();
        TsuriDailyMissionMgr::instance()->onLevelup();
    }
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshHUD(false);
    if (hasRisen)
        TsuriTutorialMgr::instance()->readyTutorial("TSURI_SPOT");
    return hasRisen;
}

// --- Money -------------------------------------------------------------------------------------------------

int TsuriInventoryMgr::getCurrency(CURRENCY_TYPE type) const
{
    return type == CURRENCY_GEM ? InventoryMgr::instance()->getCurrency(type) : m_purse.get(type);
}

void TsuriInventoryMgr::setCurrency(CURRENCY_TYPE type, int amount)
{
    if (!m_purse.keeps(type))
        return logAssert("Unknown currency type.");
    m_purse.set(type, amount);
}

void TsuriInventoryMgr::setTsuriCurrency(const Json::Value& currency)
{
    traceReply(__func__, currency);
    for (const CurrencyInfo& info : CurrencyInfo::all())
        if (m_purse.keeps(info.type))
            setCurrency(info.type, json::number(currency, info.key));
}

int TsuriInventoryMgr::addCurrency(CURRENCY_TYPE type, int amount, int paid, bool silent)
{
    if (type == CURRENCY_GEM)
        return InventoryMgr::instance()->addCurrency(type, amount, paid);
    // Only a gain is reported, with both parts together: 50 and 10 paid count as 60. Spending
    // gives a negative sum and goes straight to the purse.
    if (const int gained = amount + paid; gained > 0 && !silent) {
        if (type == CURRENCY_FISH_COIN) {
            TsuriAchieveMgr::instance()->onFishCoinGet(gained);
            TsuriDailyMissionMgr::instance()->onFishCoinGather(gained);
        } else if (type == CURRENCY_FISH_BALL) {
            TsuriAchieveMgr::instance()->onFishballGain(gained);
        }
    }
    return m_purse.add(type, amount, paid);
}

void TsuriInventoryMgr::addReward(const Reward& reward)
{
    if (reward.type == "ETC" && reward.id == EXPERIENCE_FISHING)
        addExp(reward.value, true);
    else if (reward.type == "CURRENCY")
        addCurrency(static_cast<CURRENCY_TYPE>(reward.id), reward.value);
}

// --- Catching ----------------------------------------------------------------------------------------------

void TsuriInventoryMgr::processCast()
{
    // Set before the returns below, so that wear is also due for a cast with the infinite bait or
    // with none.
    m_isWearDue = true;
    const auto bait = std::ranges::find(m_baits, true, &TsuriBait::is_equipped);
    if (bait == m_baits.end() || bait->bait_id == TsuriMgr::factors().infinityBaitId)
        return;
    if (bait->total_count <= 0)
        logAssert("Invalid bait count");
    // The last one takes the whole entry with it, and its equipped mark too. The erase moves the
    // baits behind it, so pointers to them no longer hold.
    if (--bait->total_count <= 0)
        m_baits.erase(bait);
}

void TsuriInventoryMgr::processFinish(bool success)
{
    // Basic rods do not wear, and a worn-out rod goes no further. This comes before the spot is
    // looked up, so the rod also wears at a spot without data.
    if (const auto rod = std::ranges::find(m_rods, true, &TsuriRod::is_equipped);
        rod != m_rods.end() && !TsuriMgr::isBasicRod(rod->rod_id) && !isWornOut(*rod))
        ++rod->spend_durability;

    const int spotId = EnvMgr::instance()->tsuriSpotId;
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(spotId);
    if (!spot)
        return;
    TsuriSpotStatus& status = spotStatus(spotId);
    const auto turn = [&status](bool isBossMode) {
        status.is_boss_mode = isBossMode;
        status.normal_mode_catch_count = status.boss_mode_cast_count = 0;
    };
    // In boss mode each fight counts, won or lost, and a win does not end it early. In normal mode
    // only a catch counts, and a miss leaves the count as it is. With a need of 10 and a stay of
    // 5, the tenth catch brings the boss and the fifth fight after it sends him away.
    if (status.is_boss_mode) {
        if (++status.boss_mode_cast_count >= spot->boss_mode_count)
            turn(false);
    } else if (success && ++status.normal_mode_catch_count >= spot->boss_mode_need_count) {
        turn(true);
        TsuriTutorialMgr::instance()->setFlag(kBossIsNear);
    }
}

void TsuriInventoryMgr::setNextFish(int fishId, int length, const std::string& timelineObsOid)
{
    m_nextFish = {fishId, length, timelineObsOid};
}

// --- Fish book and spots -----------------------------------------------------------------------------------

void TsuriInventoryMgr::setTsuriBookList(const Json::Value& list)
{
    traceReply(__func__, list);
    m_book.clear();
    for (const Json::Value& page : list)
        m_book.push_back({json::number(page, "fish_id"), json::number(page, "length_min"),
                          json::number(page, "length_max"), json::number(page, "catch_count")});
}

void TsuriInventoryMgr::updateTsuriBook(int fishId, int length)
{
    ScreenLog::instance()->trace("FISH CATCH %d, %d", fishId, length);
    TsuriBook* page = findById(m_book, &TsuriBook::fish_id, fishId);
    // A new page starts with this length at both ends and a count of 0, so the lines below serve
    // it like an old one: a first catch of 42 gives 42 to 42, caught once.
    if (!page)
        page = &m_book.emplace_back(fishId, length, length, 0);
    ++page->catch_count;
    page->length_min = std::min(page->length_min, length);
    page->length_max = std::max(page->length_max, length);
}

// Ask before updateTsuriBook(), which raises length_max to the catch; after it the answer is
// false. An equal length is no record, but a first catch is one.
bool TsuriInventoryMgr::isBestLength(int fishId, int length) const
{
    const TsuriBook* page = getFishInfo(fishId);
    return !page || length > page->length_max;
}

const TsuriBook* TsuriInventoryMgr::getFishInfo(int fishId) const
{
    return findById(m_book, &TsuriBook::fish_id, fishId);
}

bool TsuriInventoryMgr::isSpotComplete(int spotId) const
{
    const std::vector<FishInfo>& residents = TsuriMgr::instance()->getSpotFishInfos(spotId);
    if (residents.empty())
        logAssert("spot is empty.");
    // none_of is true for an empty list, so without the first test a spot with no fish would count
    // as full.
    return !residents.empty() &&
           std::ranges::none_of(residents, [this](const FishInfo& fish) { return isNewFish(fish.fish_id); });
}

void TsuriInventoryMgr::setSpotStatus(const Json::Value& list)
{
    traceReply(__func__, list);
    m_spots.clear();
    for (const Json::Value& spot : list) {
        m_spots.push_back({json::number(spot, "spot_id"), json::flag(spot, "is_complete_reward"),
                           json::number(spot, "normal_mode_catch_count"),
                           json::number(spot, "boss_mode_cast_count"), json::flag(spot, "is_boss_mode")});
        // A boss who was already there when the data came has not passed through processFinish(),
        // so the flag is raised here as well.
        if (m_spots.back().is_boss_mode)
            TsuriTutorialMgr::instance()->setFlag(kBossIsNear);
    }
}

// Makes an entry with zero counts when the spot has none yet, which is why getSpotStatus() is not
// const.
TsuriSpotStatus& TsuriInventoryMgr::spotStatus(int spotId)
{
    TsuriSpotStatus* status = findById(m_spots, &TsuriSpotStatus::spot_id, spotId);
    return status ? *status : m_spots.emplace_back(TsuriSpotStatus{.spot_id = spotId});
}

const TsuriSpotStatus& TsuriInventoryMgr::getSpotStatus(int spotId)
{
    return spotStatus(spotId);
}
