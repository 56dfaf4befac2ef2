/*
 * Turns the house's master data, one JSON document, into tables of records and answers lookups in
 * them. initInfo hands each list to a setter: some fill a table of their own, others write prices
 * and unlock levels into records that earlier setters made, so the order of the calls matters. The
 * objects live in one map by code, while the index by id and the decoration sets hold pointers
 * into it and are rebuilt together with it. Lookups of records hand out pointers into the tables,
 * which must not be kept across a refill. moveStage stands apart: it picks from its argument and
 * the session whose house or farm is opened.
 */
#include "House/Rooms/HouseMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Base/plainNames.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Visits/HouseSocialMgr.h"
#include "Shell/GameApp.h"
#include "engine/Clock.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

namespace {

// setResidents reads grades 1 to 5 for every resident, whatever his max_grade says.
constexpr int kHighestGrade = 5;

// Pairs a name in the master data with the field it fills. setFactors walks this table, so a new
// factor needs a line here besides its field in HouseFactors.
constexpr std::pair<const char*, int HouseFactors::*> kFactors[] = {
    {"HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_MIN", &HouseFactors::socialVisitResidentRewardMin},
    {"HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_MAX", &HouseFactors::socialVisitResidentRewardMax},
    {"HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_LEAF", &HouseFactors::socialVisitResidentRewardLeaf},
    {"HOUSE_SOCIAL_VISIT_RESIDENT_REWARD_MAX_LEAF", &HouseFactors::socialVisitResidentRewardMaxLeaf},
    {"HOUSE_RECOMMEND_USER_REFRESH_TIME", &HouseFactors::recommendUserRefreshTime},
    {"HOUSE_ROOM_SCORE_SET_ITEM_COUNT", &HouseFactors::roomScoreSetItemCount},
    {"HOUSE_TIMELINE_REWARD_GEM", &HouseFactors::timelineRewardGem}};

// Linear search that gives the first record whose field equals the value, or null. The result
// points into the container itself, so it is const when the container is, and it ends with the
// next refill.
template <class Records, class Field>
auto* firstWith(Records& records, Field field, int value)
{
    const auto found = std::ranges::find(records, value, field);
    return found == records.end() ? nullptr : &*found;
}

/// Pictures and UI files are found by it, so it must not lead out of the game's folders.
std::string baseName(const Json::Value& row, const char* key)
{
    const std::string name = json::text(row, key);
    // A name that is not a plain file name becomes empty instead of rejecting the whole row.
    return isPlainFileName(name) ? name : std::string();
}

HouseObject readObject(const Json::Value& row)
{
    HouseObject object;
    object.id = json::number(row, "object_id");
    object.code = baseName(row, "object_code");
    object.uiFile = baseName(row, "uif");
    object.type = json::text(row, "object_type");
    object.rankType = json::text(row, "rank_type");
    object.parentObjectId = json::number(row, "parent_object_id");
    object.visible = json::flag(row, "is_visible");
    object.makePriceRule = Object::toPriceRule(json::text(row, "price_make_type"));
    object.deletePriceRule = Object::toPriceRule(json::text(row, "price_delete_type"));
    object.layerSeq = json::number(row, "layer_seq");
    object.decoType = json::text(row, "deco_type");
    object.decoPurchaseType = json::text(row, "deco_purchase_type");
    object.decoSize = json::number(row, "deco_size");
    object.decoSetId = json::number(row, "deco_set_id");
    object.decoPoint = json::number(row, "deco_point");
    return object;
}

// Joins the two halves of a tile: the key "rugPos" reads "rugPosX" and "rugPosY".
Point readTile(const Json::Value& row, const std::string& key)
{
    return Point(json::number(row, key + "X"), json::number(row, key + "Y"));
}

HouseRoomInfo readRoom(const Json::Value& row)
{
    // The JSON reader's real numbers are narrowed to float here once, so that the zoom lines below
    // need no casts.
    const auto real = [&](const char* key) { return static_cast<float>(json::real(row, key)); };
    HouseRoomInfo room;
    room.houseId = json::number(row, "houseId");
    room.expandId = json::number(row, "expandId");
    room.outfield = {json::number(row, "outfieldDefObjectId"), readTile(row, "outfieldDefPos")};
    room.outfieldTheme = {json::number(row, "outfieldThemeObjectId"), readTile(row, "outfieldThemePos")};
    room.rug = {json::number(row, "rugObjectId"), readTile(row, "rugPos")};
    room.tileObjectId = json::number(row, "tileObjectId");
    room.initPos = readTile(row, "initPos");
    room.frontDoorPos = readTile(row, "frontDoorPos");
    room.purchasePos = readTile(row, "purchasePos");
    room.residentPos = readTile(row, "residentPos");
    room.minZoom = real("minZoom");
    room.maxZoom = real("maxZoom");
    room.defaultZoom = real("defaultZoom");
    room.minCushionZoom = real("minCushionZoom");
    room.maxCushionZoom = real("maxCushionZoom");
    room.mapHouse = baseName(row, "mapHouse");
    room.mapHouseShowRoom = baseName(row, "mapHouseShowRoom");
    room.expandSize = json::number(row, "expandSize");
    // A price of another kind is not taken over; the room then keeps the default Price.
    if (Price::kindOf(json::text(row, "prdType")) == Price::Currency)
        room.price = {Price::Currency, json::number(row, "prdId"), json::number(row, "prdValue")};
    room.unlockLevel = json::number(row, "unlockLevel");
    room.limitBuildingTileDeco = json::number(row, "limitBuildingTileDeco");
    for (const Json::Value& band : json::list(row, "penalty"))
        room.penalties.push_back({json::number(band, "min"), json::number(band, "max"),
                                  static_cast<float>(json::real(band, "penalty"))});
    // Compared as unsigned, a negative min sorts behind all others: −1 counts as 4294967295, so
    // mins of −1, 0 and 50 end up as 0, 50, −1. Bands with the same min keep the order of the
    // file.
    std::ranges::stable_sort(room.penalties, {},
                             [](const auto& band) { return static_cast<unsigned>(band.min); });
    return room;
}

/// What an early level unlocks comes first, and what is no item last.
HouseResidentBonusReward readBonusReward(const Json::Value& row)
{
    // The multimap does the sorting: its keys are unlock levels, and rewards of equal level stay
    // in the order in which they were read.
    std::multimap<int, Reward> byLevel;
    for (const Json::Value& entry : json::member(row, "bonus_reward")) {
        // The level is looked up now and not again later, so the items must already be in DataMgr
        // when the house's data are read. An id without an item gets the highest int as its level,
        // which puts it at the end.
        const Item* item = DataMgr::instance()->getItem(json::number(entry, "id"));
        byLevel.emplace(item ? item->unlockLevel : std::numeric_limits<int>::max(), Reward::read(entry));
    }
    HouseResidentBonusReward bonus{json::number(row, "bonus_grade"), {}};
    for (const auto& [level, reward] : byLevel)
        bonus.rewards.push_back(reward);
    return bonus;
}

} // namespace

// The objects must come before their prices, and objects and resident slots before the unlock
// levels, because those setters look up existing records and pass over rows whose target they
// cannot find.
bool HouseMgr::initInfo(const Json::Value& root)
{
    setObjects(json::list(root, "house_object_list"));
    setObjectPrices(json::list(root, "house_object_price_make"), false);
    setResidentSlotList(json::list(root, "house_resident_slot_list"));
    setObjectUnlockLevel(json::list(root, "house_unlock_user_level")); // points into objects and slots
    setFactors(json::member(root, "house_factor_list"));
    setJsonFactors(json::member(root, "house_json_factor_list"));
    setResidents(json::list(root, "house_resident_list"));
    setShopItems(json::list(root, "house_shop_list"));
    setGachaList(json::list(root, "house_gacha_list"));
    setHouseInfo(json::list(root, "houseinfo_list"));
    setBuildingDecoReward(json::list(root, "house_building_deco_list"));
    HouseAchieveMgr::instance()->setAchieveInfo(json::list(root, "house_achieve_list"));
    HouseDailyMissionMgr::instance()->setMissionInfo(json::list(root, "house_daily_mission_list"));
    return true;
}

void HouseMgr::clear()
{
    m_gachas.clear();
    m_rooms.clear();
    m_houseResientSlot.clear();
    // An empty array clears the objects together with the index and the sets that point to them.
    setObjects(Json::arrayValue);
    forgetNewIds();
    forgetRoomScore();
    HouseSocialMgr::instance()->clear();
    m_shopScrollOffset = kNoOffset;
    m_lastPlacedObject = {};
}

// Both notes that screens leave, the pending user and the return to the farm, are used up by each
// call, even when userId is given and the pending user is not needed. With userId 0 and 42
// pending, the target is 42; a second call with 0 goes to the player himself.
void HouseMgr::moveStage(std::int64_t userId)
{
    EnvMgr* session = EnvMgr::instance();
    const std::int64_t pending = std::exchange(m_pendingUserId, 0);
    const std::int64_t target = userId != 0 ? userId : pending != 0 ? pending : session->userId;
    if (std::exchange(m_returnToFarm, false)) {
        // The farm is told through the session whom to show; no house is requested on this way.
        session->pendingHomeUserId = target;
        return GameApp::instance()->gotoFarm();
    }
    // Only the player's own id is noted here as the home. For another user's house homeUserId
    // stays as it was.
    if (target == session->userId)
        session->homeUserId = target;
    GameApp::instance()->gotoHouse();
    Comm::instance()->getUserHouse(target);
}

// --- Objects -----------------------------------------------------------------------------------------------

void HouseMgr::setObjects(const Json::Value& list)
{
    // The sets and the index go first, since they hold pointers into m_objects. A std::map does
    // not move its entries, so the pointers made below stay good while the map is filled.
    m_decoSets.clear();
    m_objectsById.clear();
    m_objects.clear();
    for (const Json::Value& row : list)
        m_objects.try_emplace(json::text(row, "object_code"), readObject(row));
    for (auto& [code, object] : m_objects)
        m_objectsById.try_emplace(object.id, &object);
    setSetObjectList();
}

// Only appends, so m_decoSets must be empty at the start, as setObjects leaves it. Objects with
// set id 0 are gathered under 0 like any other set.
void HouseMgr::setSetObjectList()
{
    for (const auto& [code, object] : m_objects)
        m_decoSets[object.decoSetId].push_back(&object);
    for (auto& [id, objects] : m_decoSets)
        std::ranges::stable_sort(objects, std::greater(), &HouseObject::getRankToInt);
}

// Adds to the prices that an object already has. They start empty because setObjects has just made
// the objects anew; a second call with the same list would double them.
void HouseMgr::setObjectPrices(const Json::Value& list, bool deleteList)
{
    for (const Json::Value& row : list) {
        const int id = json::number(row, "object_id");
        if (HouseObject* object = findObject(id))
            (deleteList ? object->deletePrices : object->makePrices).push_back(readObjectPrice(row));
        else
            logError("Unknown object_price id:" + std::to_string(id));
    }
}

// For "HOUSE" the target is a grade of the resident slots, for "HOUSE_OBJECT" an object id; rows
// of other types are passed over.
void HouseMgr::setObjectUnlockLevel(const Json::Value& list)
{
    for (const Json::Value& row : list) {
        const std::string type = json::text(row, "type");
        const int target = json::number(row, "target_id");
        const ObjectUnlock unlock{json::number(row, "user_level"), json::number(row, "count")};
        if (type == "HOUSE") {
            if (HouseGradeInfo* slot = firstWith(m_houseResientSlot, &HouseGradeInfo::grade, target))
                slot->unlockLevel = unlock.level;
        } else if (type != "HOUSE_OBJECT") {
            continue;
        } else if (HouseObject* object = findObject(target)) {
            object->unlockLevel = unlock.level;
            // An object can have several rows, each with a level and a count. Inserting at the
            // upper bound keeps unlocks sorted at all times, with equal entries in the order of
            // the file.
            object->unlocks.insert(std::ranges::upper_bound(object->unlocks, unlock), unlock);
        } else {
            ScreenLog::instance()->trace("Object not found.");
        }
    }
}

void HouseMgr::setBuildingDecoReward(const Json::Value& list)
{
    m_buildingDecoRewards.clear();
    for (const Json::Value& row : list) {
        // The reference holds only until the next emplace_back, which may move the vector's
        // records; it is not used beyond this turn of the loop.
        HouseBuilingDecoReward& yield = m_buildingDecoRewards.emplace_back();
        yield.houseObjectId = json::number(row, "house_object_id");
        yield.time = json::number(row, "autogen_time");
        yield.unlockLevel = json::number(row, "unlock_level");
        for (const Json::Value& reward : json::list(row, "reward_list"))
            yield.rewardList.push_back(Reward::read(reward));
    }
}

// The one place that gives out a changeable object. The setters use it to complete records, while
// the public getObject passes the same pointer on as const.
HouseObject* HouseMgr::findObject(int objectId) const
{
    const auto found = m_objectsById.find(objectId);
    return found == m_objectsById.end() ? nullptr : found->second;
}

const HouseObject* HouseMgr::getObject(int objectId) const
{
    return findObject(objectId);
}

const HouseObject* HouseMgr::getObject(const std::string& objectCode) const
{
    const auto found = m_objects.find(objectCode);
    return found == m_objects.end() ? nullptr : &found->second;
}

// Not const, because the record also carries the state of a running yield, such as currentIndex. A
// refill of the table loses that state.
HouseBuilingDecoReward* HouseMgr::getBuildingDecoReward(int houseObjectId)
{
    return firstWith(m_buildingDecoRewards, &HouseBuilingDecoReward::houseObjectId, houseObjectId);
}

// --- Rooms -------------------------------------------------------------------------------------------------

const std::string& HouseRoomInfo::getName() const
{
    // The size is written twice without a separator: an expandSize of 4 gives the key
    // "ROOM_SIZE_44".
    return STR::get(make_string::format("ROOM_SIZE_%d%d", expandSize, expandSize));
}

std::string HouseRoomInfo::pictureFile() const
{
    return make_string::format("item_house_room_%dx%d.png", expandSize, expandSize);
}

void HouseMgr::setHouseInfo(const Json::Value& list)
{
    m_rooms.clear();
    for (const Json::Value& row : list)
        m_rooms.push_back(readRoom(row));
}

const HouseRoomInfo* HouseMgr::getHouseRoomInfo(int houseId, int expandId) const
{
    const auto found = std::ranges::find_if(m_rooms, [=](const HouseRoomInfo& room) {
        return room.houseId == houseId && room.expandId == expandId;
    });
    return found == m_rooms.end() ? nullptr : &*found;
}

// The index counts only the rooms of this house, in the order of the table, from 0 to
// getHouseRoomInfoSize − 1. Outside that range, below 0 too, the result is null.
const HouseRoomInfo* HouseMgr::getHouseRoomInfoByIndex(int houseId, int index) const
{
    for (const HouseRoomInfo& room : m_rooms)
        if (room.houseId == houseId && index-- == 0)
            return &room;
    return nullptr;
}

int HouseMgr::getHouseRoomInfoSize(int houseId) const
{
    return static_cast<int>(std::ranges::count(m_rooms, houseId, &HouseRoomInfo::houseId));
}

// Null when the session names a house and size that the table does not have.
const HouseRoomInfo* HouseMgr::getCurrentRoomInfo() const
{
    const EnvMgr* session = EnvMgr::instance();
    return getHouseRoomInfo(session->currentHouseId, session->currentHouseExpand);
}

// --- Factors -----------------------------------------------------------------------------------------------

void HouseMgr::setFactors(const Json::Value& factors)
{
    for (const auto& [name, field] : kFactors)
        m_factors.*field = json::number(factors, name);
}

void HouseMgr::setJsonFactors(const Json::Value& factors)
{
    setScoreValues(factors);
    // Without a reward in the file the earlier one is kept.
    if (const auto& reward = json::member(factors, "HOUSE_DAILY_MISSION_ALL_COMPLETE_REWARD");
        !reward.empty())
        m_allCompleteReward = Reward::read(reward);
    // The ids are added to those already there; initInfo does not empty the set first.
    for (const Json::Value& id : json::list(factors, "HOUSE_SHOP_DECO_OBJECT_NEW_LIST"))
        m_newIds.insert(json::number(id));
}

// Returns a copy of the list, empty for an unknown set. The objects themselves are not copied, so
// the pointers last only until the objects are loaded again.
std::vector<const HouseObject*> HouseMgr::getDecoSet(int setId) const
{
    const auto found = m_decoSets.find(setId);
    return found == m_decoSets.end() ? std::vector<const HouseObject*>() : found->second;
}

// --- Residents ---------------------------------------------------------------------------------------------

void HouseMgr::setResidents(const Json::Value& list)
{
    m_residents.clear();
    for (const Json::Value& row : list) {
        HouseResidentInfo& resident = m_residents.emplace_back();
        resident.houseResidentId = json::number(row, "house_resident_id");
        resident.maxGrade = json::number(row, "max_grade");
        resident.rank = json::text(row, "rank");
        resident.name = json::text(row, "name");
        resident.uiFile = baseName(row, "uif");
        resident.isInGacha = json::flag(row, "is_in_gacha");

        // Without bonus_conf the map of bonuses stays empty; with it, each grade gets an entry,
        // even one without rewards.
        const Json::Value& bonuses = json::member(row, "bonus_conf");
        for (int grade = 1; grade <= kHighestGrade; ++grade) {
            const std::string key = std::to_string(grade);
            const Json::Value& yield = json::member(json::member(row, "autogen_conf"), key);
            AutoGenReward& reward = resident.autoGenRewards[grade];
            // Assigns only the Reward part of the AutoGenReward; its time is read from beside the
            // reward and set separately.
            static_cast<Reward&>(reward) = Reward::read(json::member(yield, "reward"));
            reward.time = json::number(yield, "time");
            if (!bonuses.isNull())
                resident.bonusRewards[grade] = readBonusReward(json::member(bonuses, key));
            // Nothing lies above the highest grade, so there are four steps for five grades: index
            // 0 holds the experience listed under "1", index 3 that under "4".
            if (grade < kHighestGrade)
                resident.levelUpExps.push_back(json::number(json::member(row, "levelup_exp"), key));
        }
        setResidentDecoList(json::member(row, "deco_list_conf"), resident);
    }
}

void HouseMgr::setResidentDecoList(const Json::Value& decoList, HouseResidentInfo& resident)
{
    // An iterator instead of a range loop, because the exchange id is the member's name and not a
    // field of the row: under "3" lies the decoration with exchangeId 3. JsonCpp walks members in
    // the order of their names as text, so "10" comes before "2"; orderSeq plays no part in the
    // order here.
    for (auto entry = decoList.begin(); entry != decoList.end(); ++entry) {
        const Json::Value& row = *entry;
        resident.decoList.push_back({.houseResidentId = resident.houseResidentId,
                                     .exchangeId = std::atoi(entry.name().c_str()),
                                     .price = json::number(row, "price"),
                                     .level = json::number(row, "level"),
                                     .orderSeq = json::number(row, "order_seq"),
                                     .rewards = {Reward::read(json::member(row, "reward"))}});
    }
}

// The list is taken as the full state: all marks are removed first and then set again for its
// rows. A row whose resident or exchange id is unknown is logged and skipped.
void HouseMgr::setResidentDecoStatus(const Json::Value& list)
{
    for (HouseResidentInfo& resident : m_residents)
        for (HouseResidentDeco& deco : resident.decoList)
            deco.exchanged = false; // also what the server has refused
    for (const Json::Value& row : list) {
        HouseResidentInfo* resident = getHouseResidentInfo(json::number(row, "house_resident_id"));
        if (!resident) {
            logAssert("HouseResidentInfo fault.");
            continue;
        }
        HouseResidentDeco* deco =
            firstWith(resident->decoList, &HouseResidentDeco::exchangeId, json::number(row, "exchange_id"));
        if (!deco) {
            logAssert("Couldn't find HouseResidentDeco.");
            continue;
        }
        deco->exchanged = true;
        // Compares only the id of the reward. The mark is already set by then, so a difference is
        // logged but does not undo it.
        if (deco->rewards.front().id != json::integer(json::member(row, "reward"), "id"))
            logAssert("HouseResidentDeco mismatch.");
    }
}

void HouseMgr::setResidentSlotList(const Json::Value& list)
{
    // clear() empties the slots, so contents at this point mean a second load without it. They are
    // replaced, not added to, and their unlock levels must then be set again by
    // setObjectUnlockLevel.
    if (!m_houseResientSlot.empty())
        ScreenLog::instance()->trace("m_houseResientSlot already having contents.");
    m_houseResientSlot.clear();
    for (const Json::Value& row : list)
        m_houseResientSlot.push_back({.grade = json::number(row, "grade"),
                                      .price = Price::read(json::member(row, "price")),
                                      .slotCount = json::number(row, "slot_count")});
}

HouseResidentInfo* HouseMgr::getHouseResidentInfo(int residentId)
{
    return firstWith(m_residents, &HouseResidentInfo::houseResidentId, residentId);
}

const HouseResidentInfo* HouseMgr::getRandHouseResidentInfo() const
{
    // Needed for the loop below, which would otherwise never end, or divide by zero when there are
    // no residents: none_of is true for an empty table as well.
    if (std::ranges::none_of(m_residents, &HouseResidentInfo::isInGacha))
        return nullptr;
    // Draws from all residents and throws away those that are not in the gacha. If 2 of 10 are,
    // that takes about five draws.
    for (;;)
        if (const HouseResidentInfo& drawn = m_residents[Random::next() % m_residents.size()];
            drawn.isInGacha)
            return &drawn;
}

const HouseGradeInfo* HouseMgr::getResidentSlot(int grade) const
{
    return firstWith(m_houseResientSlot, &HouseGradeInfo::grade, grade);
}

// Compares with the number of slots, which rests on the grades running from 1 upwards without
// gaps: with 5 slots, grade 5 is the last.
bool HouseMgr::isMaxResidentSlotGrade(int grade) const
{
    return grade == std::ssize(m_houseResientSlot);
}
