// Areas, spots, fish and baits. The gear stands in TsuriMgrGear.cpp.
#include "Tsuri/Core/TsuriMgr.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/findById.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "engine/Json.h"

#include <algorithm>
#include <limits>

using namespace engine;

namespace {

// Reads the master data of fishing from JSON into tables and answers questions about spots, fish
// and baits from them. initInfo() hands the sections to setters; those for spots, baits, fish and
// swim patterns empty their tables first, so a second read replaces the first. Getters give
// pointers and references into the tables, which hold until the next read or clear(). The unlock
// state of a spot follows the player instead: updateSpotUnlockData() works it out from his level
// and fish book, and has to run after a read, because new spots start locked.
constexpr int kEasiest = 1;
constexpr int kHardest = 6;

float whole(const Json::Value& value, const char* key)
{
    return static_cast<float>(json::number(value, key));
}

float decimal(const Json::Value& value, const char* key)
{
    return static_cast<float>(json::real(value, key));
}

std::string difficultyName(int difficulty)
{
    return STR::get(make_string::format("TSURI_DIFFICULTY_%d", difficulty));
}

} // namespace

// --- The file ----------------------------------------------------------------------------------------------

bool TsuriMgr::initInfo(const Json::Value& root)
{
    setExpList(json::list(root, "exp_list"));
    setSpots(json::list(root, "spot_list"));
    setBaits(json::list(root, "bait_list"));
    setFish(json::list(root, "fish_list"));
    setRodExpMap(json::member(root, "rod_exp_map"));
    setRodRanks(json::list(root, "rod_rank_list"));
    setRods(json::list(root, "rod_list"));
    setGachas(json::list(root, "tsuri_gacha_list"));
    setFactors(json::member(root, "factor_list"));
    setLevelRewards(json::list(root, "levelup_reward_list"));
    setFishMovePatterns(json::list(root, "fish_pattern_list"));
    setBoosts(json::list(root, "boost_list"));
    setAccessories(json::list(root, "slot_accessory_list"));
    TsuriAchieveMgr::instance()->setAchieveInfo(json::list(root, "achieve_list"));
    TsuriSpotQuestMgr::instance()->setQuestInfo(json::list(root, "spot_quest_list"));
    TsuriDailyMissionMgr::instance()->setMissionInfo(json::list(root, "mission_list"));
    return true;
}

void TsuriMgr::clear()
{
    const Json::Value none;
    // Each setter is run on a null value, which has no elements, so its table is emptied by the
    // same code that fills it. The list needs one common type: a setter added here must also take
    // a const Json::Value& and return nothing. setFactors() is not in the list, so the factors
    // stay as last read.
    for (const auto set : {&TsuriMgr::setExpList, &TsuriMgr::setSpots, &TsuriMgr::setBaits,
                           &TsuriMgr::setFish, &TsuriMgr::setRodExpMap, &TsuriMgr::setRodRanks,
                           &TsuriMgr::setRods, &TsuriMgr::setLevelRewards, &TsuriMgr::setFishMovePatterns,
                           &TsuriMgr::setBoosts, &TsuriMgr::setAccessories, &TsuriMgr::setGachas})
        (this->*set)(none);
    m_shopItems.clear();
    m_fishBallInfos.clear();
}

void TsuriMgr::setSpots(const Json::Value& list)
{
    m_spots.clear();
    m_areas.clear();
    for (const Json::Value& value : list) {
        SpotInfo& spot = m_spots.emplace_back();
        spot.spot_id = json::number(value, "spot_id");
        spot.area_id = json::number(value, "area_id");
        spot.spot_code = json::number(value, "spot_code");
        spot.difficulty_code = json::number(value, "difficulty_code");
        spot.unlock_level = json::number(value, "unlock_level");
        const Json::Value& unlock = json::member(value, "unlock_conf");
        spot.unlock_type = json::text(unlock, "unlock_type");
        spot.unlock_value = json::number(unlock, "unlock_value");
        spot.boss_fish_id = json::number(value, "boss_fish_id");
        for (const Json::Value& reward : json::list(value, "clear_reward"))
            spot.clear_reward.push_back(Reward::read(reward));
        spot.boss_mode_need_count = json::number(value, "boss_mode_need_count");
        spot.boss_mode_count = json::number(value, "boss_mode_count");
    }
    // The order by id gives getSpotInfo() its index and puts equal ids side by side. That is why
    // comparing with the last id is enough to keep an area's list free of repeats: 12, 11, 12 in
    // one area become 11, 12. m_spots itself keeps both entries.
    std::ranges::stable_sort(m_spots, {}, &SpotInfo::spot_id);
    for (const SpotInfo& spot : m_spots)
        if (std::vector<int>& ids = m_areas[spot.area_id]; ids.empty() || ids.back() != spot.spot_id)
            ids.push_back(spot.spot_id);
}

void TsuriMgr::setBaits(const Json::Value& list)
{
    m_baits.clear();
    for (const Json::Value& value : list) {
        BaitInfo& bait = m_baits.emplace_back();
        bait.bait_id = json::number(value, "bait_id");
        bait.rare_id = json::number(value, "rare_id");
        for (const Json::Value& spot : json::list(value, "spot_list"))
            bait.spot_list.push_back(json::number(spot));
        bait.use_fish_type = json::number(value, "use_fish_type");
    }
}

void TsuriMgr::setFish(const Json::Value& list)
{
    m_fish.clear();
    m_spotFish.clear();
    for (const Json::Value& value : list) {
        FishInfo& fish = m_fish.emplace_back();
        fish.fish_id = json::number(value, "fish_id");
        fish.fish_type = json::number(value, "fish_type");
        fish.spot_id = json::number(value, "spot_id");
        fish.rare_id = json::number(value, "rare_id");
        fish.color_id = json::number(value, "color_id");
        fish.shadow_id = json::text(value, "shadow_id");
        fish.pattern_id = json::number(value, "pattern_id");
        fish.length_min = json::number(value, "length_min");
        fish.length_max = json::number(value, "length_max");
        fish.hp = json::number(value, "hp");
        fish.miss_hp_up = json::number(value, "miss_hp_up");
        fish.miss_time_down = json::number(value, "miss_time_down");
        fish.defence = json::number(value, "defence");
        fish.tsuri_exp = json::number(value, "tsuri_exp");
        fish.rod_exp = json::number(value, "rod_exp");
        fish.tsuri_coin = json::number(value, "tsuri_coin");
        // This stores a copy, so it has to come after the last field is read. m_fish keeps the
        // order of the file, while the copies are sorted for each spot below.
        m_spotFish[fish.spot_id].push_back(fish);
    }
    for (auto& [spot, residents] : m_spotFish)
        std::ranges::stable_sort(residents, {}, [](const FishInfo& fish) {
            // Rarity comes first and the id decides between equals: (2, 5), (1, 9), (1, 7) become
            // (1, 7), (1, 9), (2, 5).
            return std::pair{fish.rare_id, fish.fish_id};
        });
}

void TsuriMgr::setFishMovePatterns(const Json::Value& list)
{
    m_fishMovePatterns.clear();
    for (const Json::Value& value : list) {
        const Json::Value& detail = json::member(value, "pattern_detail");
        // The names must stay in the order in which FishMovePattern declares them, or this does
        // not compile. As each field is given a value here, the defaults in the struct play no
        // part for patterns that are read.
        m_fishMovePatterns.push_back({
            .pattern_id = json::number(value, "pattern_id"),
            .acceleration = whole(detail, "FISH_ACCELERATION"),
            .velocity = whole(detail, "FISH_VELOCITY"),
            .angleVelocity = whole(detail, "FISH_ANGLE_VELOCITY"),
            .knockBackRate = json::number(detail, "KNOCK_BACK_RATE"),
            .randomStopRate = json::number(detail, "RANDOM_STOP_RATE"),
            .knockBackVelocity = decimal(detail, "KNOCK_BACK_VELOCITY"),
            .knockBackAcceleration = decimal(detail, "KNOCK_BACK_ACCELERATION"),
            .knockBackDist = decimal(detail, "KNOCK_BACK_DIST"),
            .randomSlowMoveTime = decimal(detail, "RANDOM_SLOW_MOVE_TIME"),
            .randomSlowOnRotateRate = json::number(detail, "RANDOM_SLOW_ON_ROTATE_RATE"),
        });
    }
}

// --- Areas and spots ---------------------------------------------------------------------------------------

int TsuriMgr::getAreaId(int index) const
{
    // The range is tested first because std::next() must not step past the end. An index outside
    // it gives 0.
    return index >= 0 && index < getAreaCnt() ? std::next(m_areas.begin(), index)->first : 0;
}

const std::vector<int>& TsuriMgr::getSpotIds(int areaId) const
{
    // Static, so that the reference returned for an unknown area stays valid after the call.
    static const std::vector<int> kNone;
    const auto area = m_areas.find(areaId);
    return area == m_areas.end() ? kNone : area->second;
}

const SpotInfo* TsuriMgr::getSpotInfo(int areaId, int index) const
{
    // The index goes down only at spots of the wanted area, since && stops before it at the
    // others. For index 1, the first match takes it to 0 and the second is returned. A negative
    // index never meets 0 and ends in null.
    for (const SpotInfo& spot : m_spots)
        if (spot.area_id == areaId && index-- == 0)
            return &spot;
    return nullptr;
}

const SpotInfo* TsuriMgr::getSpotInfoBySpotId(int spotId) const
{
    return findById(m_spots, &SpotInfo::spot_id, spotId);
}

int TsuriMgr::getAreaIdBySpotId(int spotId) const
{
    const auto area = std::ranges::find_if(
        m_areas, [=](const auto& entry) { return std::ranges::count(entry.second, spotId) > 0; });
    return area == m_areas.end() ? 0 : area->first;
}

// Gives the kind of water, not the area_id. An unknown spot gives 0, the same as TSURI_WATER_ANY.
int TsuriMgr::getSpotAreaCode(int spotId) const
{
    const SpotInfo* spot = getSpotInfoBySpotId(spotId);
    return spot ? spot->spot_code : 0;
}

// Returns true only when this call has marked a spot as new. A quiet call opens and locks spots
// without marking them; it suits the first run after a read, when all spots start locked and those
// already open would otherwise be reported as new. Marks set earlier stay until clearNewUnlock()
// or until the spot is locked again.
bool TsuriMgr::updateSpotUnlockData(bool quiet)
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    const auto isCaught = [=](int fishId) { return !player->isNewFish(fishId); };
    bool hasNew = false;
    for (SpotInfo& spot : m_spots) {
        const bool wasUnlocked = spot.is_unlocked;
        // The level comes before the other condition. A spot for level 5 that also wants a certain
        // fish stays locked at level 4 even when the fish is caught; it opens at level 5 and is
        // then marked, as its type is not "NONE". An unlock type not listed here leaves the state
        // as it was.
        if (player->getLevel() < spot.unlock_level)
            spot.is_unlocked = false;
        else if (spot.unlock_type == "NONE")
            spot.is_unlocked = true;
        else if (spot.unlock_type == "FISH_GATHER")
            spot.is_unlocked = isCaught(spot.unlock_value);
        else if (spot.unlock_type == "SPOT_COMPLETE")
            spot.is_unlocked =
                std::ranges::all_of(getSpotFishInfos(spot.unlock_value), isCaught, &FishInfo::fish_id);
        // What a level alone opens is told by the new level.
        if (!quiet && spot.is_unlocked && !wasUnlocked && spot.unlock_type != "NONE")
            spot.is_new_unlock = hasNew = true;
        spot.is_new_unlock &= spot.is_unlocked; // or a catch that was taken back leaves its mark
    }
    return hasNew;
}

// The spot stays open. The mark can return only after it has been locked and opens again.
void TsuriMgr::clearNewUnlock(int spotId)
{
    for (SpotInfo& spot : m_spots)
        if (spot.spot_id == spotId)
            spot.is_new_unlock = false;
}

const std::string& SpotInfo::getName() const
{
    return STR::getTsuriSpot(spot_id).name;
}

// --- Fish and baits ----------------------------------------------------------------------------------------

const FishInfo* TsuriMgr::getFishInfo(int fishId) const
{
    return findById(m_fish, &FishInfo::fish_id, fishId);
}

const std::vector<FishInfo>& TsuriMgr::getSpotFishInfos(int spotId) const
{
    static const std::vector<FishInfo> kNone;
    const auto spot = m_spotFish.find(spotId);
    return spot == m_spotFish.end() ? kNone : spot->second;
}

const FishMovePattern* TsuriMgr::getFishMovePattern(int patternId) const
{
    return findById(m_fishMovePatterns, &FishMovePattern::pattern_id, patternId);
}

const BaitInfo* TsuriMgr::getBaitInfo(int baitId) const
{
    return findById(m_baits, &BaitInfo::bait_id, baitId);
}

// Baits take their names from the same table by bait_id, so a fish and a bait with equal ids would
// show the same name.
const std::string& FishInfo::getName() const
{
    return STR::getTsuri(fish_id);
}

bool BaitInfo::isEnable(int spotId) const
{
    // A bait without a list works everywhere, so a missing or empty spot_list in the data opens it
    // to all spots.
    return spot_list.empty() || std::ranges::count(spot_list, spotId) > 0;
}

bool BaitInfo::isInfiniteBait() const
{
    // Depends on the factors having been read. processCast() compares with the same id when it
    // spares this bait.
    return bait_id == TsuriMgr::factors().infinityBaitId;
}

const std::string& BaitInfo::getName() const
{
    return STR::getTsuri(bait_id);
}

const std::string& BaitInfo::getDescription() const
{
    return STR::getTsuriDescription(bait_id);
}

std::string BaitInfo::getAreaDescription() const
{
    int easiest = std::numeric_limits<int>::max();
    int hardest = 0;
    for (const int id : spot_list)
        if (const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(id)) {
            easiest = std::min(easiest, spot->difficulty_code);
            hardest = std::max(hardest, spot->difficulty_code);
        }
    // Still 0 when the list is empty or none of its spots is known; the full range is shown then.
    // Without this, easiest would still be the largest int and give a text key that means nothing.
    // Spots of difficulty 2 and 4 give both names with the dash between them, spots that are all 3
    // give one name, and an empty list gives 1 to 6.
    if (hardest == 0) {
        easiest = kEasiest;
        hardest = kHardest;
    }
    return easiest == hardest ? difficultyName(easiest)
                              : difficultyName(easiest) + STR::get("SWUNG_DASH") + difficultyName(hardest);
}

int BaitInfo::getAreaCode() const
{
    if (spot_list.empty())
        return TSURI_WATER_ANY;
    const TsuriMgr* data = TsuriMgr::instance();
    // The first spot sets the code that the others must match, and front() needs the test for an
    // empty list above. Two river spots give 1, a river and a sea spot give 0. An unknown spot
    // counts as 0, so next to a river spot it also makes the result 0.
    const int code = data->getSpotAreaCode(spot_list.front());
    const bool isShared =
        std::ranges::all_of(spot_list, [=](int spot) { return data->getSpotAreaCode(spot) == code; });
    return isShared ? code : TSURI_WATER_ANY;
}
