/*
 * Keeps what the player owns: items by store, objects, level and experience, currencies, counters
 * and the mystery box, and a little about the farmer he visits. Replies of the server come in
 * through deserialize and the set methods, while the game changes the same data through
 * increaseCount, adjustObjectCount and addExp. Item and object rows of a reply fill gaps but do
 * not replace what is counted here already, until clear empties it. Experience is gathered by
 * addExp and turned into levels by checkLevelUp, which gives out the objects and rewards of every
 * level passed.
 */
#include "Inventory/InventoryMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Buildings/Storage.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "Progress/newLevels.h"
#include "Social/SocialMgr.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"
#include "engine/Scene.h"

#include <algorithm>
#include <utility>

namespace {

// A key that is there with a null value counts as missing too.
bool hasAll(const Json::Value& entry, std::initializer_list<const char*> keys)
{
    return std::all_of(keys.begin(), keys.end(),
                       [&](const char* key) { return !json::member(entry, key).isNull(); });
}

// Gives 0 for an unknown id without adding an entry, as operator[] would. The conversion to int
// also unwraps a Guarded number.
template <class Id, class Count>
int valueOf(const std::map<Id, Count>& counts, Id id)
{
    const auto found = counts.find(id);
    return found != counts.end() ? int{found->second} : 0;
}

bool isEventShareData(EVENT_SHARE_DATA_TYPE type)
{
    return type >= EVENT_SHARE_DATA_1 && type <= EVENT_SHARE_DATA_6;
}

/// Gives the new value. What would fall below 0 stays as it was and gives 0.
int addToCounter(Guarded<int>& counter, int change, const std::string& name)
{
    // A counter of 3 changed by -5 stays 3. Changed by -3 it gives 0 as well, so the result alone
    // does not tell a refusal from an emptied counter.
    if (counter + change < 0) {
        logAssert(name + " is smaller than 0");
        return 0;
    }
    counter = counter + change;
    return counter;
}

void showWhatCanBeDelivered()
{
    if (Stage* farm = Stage::g_stage) {
        farm->refreshOrderBoard();
        farm->refreshMassOrderFillableNotice();
    }
}

void showHowFull(Item::INVENTORY_TYPE store)
{
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    if (!map || !EnvMgr::instance()->isOwnHome())
        return;
    // Any store but the silo is taken for the barn. The cast relies on both members of the map
    // being storage buildings.
    if (MapObject* building = store == Item::SILO ? map->m_silo : map->m_barn)
        static_cast<StorageBuilding*>(building)->showCurrentStatus();
}

} // namespace

// --- What the server tells ---------------------------------------------------------------------------------

void InventoryMgr::clear()
{
    m_own = {};
    m_neighbor = {};
    m_purse.clear();
    // The purse is empty now, so the next reply must be taken without comparing it.
    m_checkCurrency = false;
}

void InventoryMgr::deserialize(const Json::Value& entry)
{
    // A row does not say what it is: the keys it has decide, and the first set that is complete
    // wins.
    if (hasAll(entry, {"object_id", "mapped_count", "mappable_count", "max_count"}))
        setObjectCount(json::number(entry, "object_id"), {.mapped = json::number(entry, "mapped_count"),
                                                          .mappable = json::number(entry, "mappable_count"),
                                                          .max = json::number(entry, "max_count")});
    else if (hasAll(entry, {"item_id", "item_count"}))
        setCount(json::number(entry, "item_id"), json::number(entry, "item_count"));
    else if (hasAll(entry, {"type", "grade", "used_count"}))
        setInventory(json::text(entry, "type"), json::number(entry, "grade"),
                     json::number(entry, "used_count"));
    else
        logAssert("Invalid inventory data.");
}

void InventoryMgr::setUserInfo(const Json::Value& info)
{
    const std::int64_t userId = json::integer(info, "user_id");
    if (userId == 0) {
        logAssert("user_id is empty in InventoryMgr::setUserInfo.");
        return;
    }
    // Any id but the player's own is taken for the farmer he visits.
    Farmer& farmer = userId == EnvMgr::instance()->userId ? m_own : m_neighbor;
    farmer.unlockSet = json::integer(info, "unlock_set");

    // The answer comes back here, so this goes on while the player stays at home.
    if (Scene* scene = Scene::running(); scene && EnvMgr::instance()->isOwnHome())
        scene->schedule("getUserInfo", after(static_cast<float>(DataMgr::factors().userInfoRefreshTime)),
                        [](float) { Comm::instance()->getUserInfo(); });
}

void InventoryMgr::setUserStatus(const Json::Value& status)
{
    const std::int64_t userId = json::integer(status, "user_id");
    if (userId == 0) {
        logAssert("user_id is empty in InventoryMgr::setUserStatus.");
        return;
    }
    const int level = json::number(status, "level");
    const std::int64_t exp = json::integer(status, "exp");
    // A neighbour's status is just noted, and his level passed on to the list of people; it must
    // not reach the objects and level changes below, which are the player's.
    if (userId != EnvMgr::instance()->userId) {
        m_neighbor.level = level;
        m_neighbor.exp = exp;
        SocialMgr::instance()->updatePersonLevel(userId, level);
        return;
    }
    // One that comes in the middle of the game must not take back what was placed and bought since.
    const int counted = m_own.max.empty() ? 0 : getLevel();
    m_own.level = level;
    m_own.exp = exp;
    beginNewLevelsAfter(level);
    m_own.levelChanged |= level > counted; // else his next experience would be celebrated as a new level
    // While no maximum is known, counted is 0: a start at level 3 adds the objects of 1, 2 and 3,
    // and a later status of 5 adds those of 4 and 5. The rewards of these levels are not given
    // here; checkLevelUp does that for levels reached in play.
    for (int reached = counted + 1; reached <= level; ++reached)
        refreshObjects(reached);
    DataMgr::instance()->preloadUnlockedIcons(level + 1);
}

void InventoryMgr::setUserCurrency(const Json::Value& currency)
{
    if (json::integer(currency, "user_id") != EnvMgr::instance()->userId)
        return;
    // The first reply after clear just sets the flag. From the second on the amounts are compared,
    // and that has to happen before the loop below overwrites them.
    if (std::exchange(m_checkCurrency, true))
        checkUserCurrency(currency);

    for (const CurrencyInfo& info : CurrencyInfo::all()) {
        const int amount = json::number(currency, info.key);
        if (m_purse.keeps(info.type))
            setCurrency(info.type, amount, json::number(currency, "paid_gem"));
        else if (!json::member(currency, info.key).isNull()) // fishing has a reply of its own for the others
            TsuriInventoryMgr::instance()->setCurrency(info.type, amount);
    }
}

/// The game and the server count apart from each other.
void InventoryMgr::checkUserCurrency(const Json::Value& currency) const
{
    // A difference is logged and nothing more; setUserCurrency goes on to use the amounts of the
    // reply.
    const std::pair<const char*, int> counted[] = {
        {"coin", getCurrency(CURRENCY_COIN)}, {"free_gem", getFreeGem()}, {"paid_gem", getPaidGem()}};
    for (const auto& [key, amount] : counted)
        if (const int told = json::number(currency, key); told != amount)
            logAssert(make_string::format("%s count mismatch. client : %d, server : %d", key, amount, told));
}

void InventoryMgr::setInventory(const std::string& name, int grade, int usedCount)
{
    const Item::INVENTORY_TYPE type = Item::toInventoryType(name);
    if (type == Item::NO_INVENTORY) {
        logAssert("Unknown inventory in setInventory.");
        return;
    }
    // The grade is taken over, but the used count is just compared with the sum of the items here.
    // The items therefore have to be in before their store's row, or a mismatch is logged.
    m_own.stores[type].grade = grade;
    if (const int count = getStoreCount(type); count != usedCount)
        logAssert(make_string::format("%s's used count mismatch! client:%d server:%d", name.c_str(), count,
                                      usedCount));
}

// --- Items -------------------------------------------------------------------------------------------------

const InventoryMgr::Store& InventoryMgr::storeOf(Item::INVENTORY_TYPE type) const
{
    // A store without an entry reads as this empty one. It is static because a reference to it is
    // handed out, and the const method adds nothing to the map.
    static const Store none;
    const auto store = m_own.stores.find(type);
    return store != m_own.stores.end() ? store->second : none;
}

int InventoryMgr::getCount(int itemId) const
{
    // An item lies in the one store that its data names, and an empty entry is erased, so 0 from
    // the silo means that the barn has to be asked.
    const int count = valueOf(getStoreItems(Item::SILO), itemId);
    return count != 0 ? count : valueOf(getStoreItems(Item::BARN), itemId);
}

int InventoryMgr::getCount(const std::string& itemCode) const
{
    const Item* item = DataMgr::instance()->getItem(itemCode);
    if (!item)
        logAssert("itemCode is not found in getCount.");
    return item ? getCount(item->id) : 0;
}

bool InventoryMgr::isEnough(int itemId, int count) const
{
    const int held = getCount(itemId);
    // An item of which none is held is not enough even for a count of 0.
    return held != 0 && held >= count;
}

// Gives the new count, 0 for an unknown item and -1 for one that belongs to no store. A negative
// change takes items away.
int InventoryMgr::increaseCount(int itemId, int change)
{
    const Item* item = DataMgr::instance()->getItem(itemId);
    if (!item)
        return 0;
    // The tutorial is told before the stock changes, so a getCount made from there still sees the
    // old number.
    if (change != 0)
        TutorialMgr::checkTutorialConditions({.itemId = itemId, .itemAddCount = change});
    if (item->inventoryType == Item::NO_INVENTORY) {
        logAssert("Non-existing inventory type!!!");
        return -1;
    }

    std::map<int, int>& items = m_own.stores[item->inventoryType].items;
    const int count = valueOf(items, itemId) + change;
    // Taking too many is logged but goes through: 5 taken from 3 removes the entry and gives 0.
    if (count < 0)
        logAssert("More items taken than there are.");
    if (count > 0)
        items[itemId] = count;
    else
        items.erase(itemId);

    // Comes after the map is changed, because the order board and the building look at the new
    // stock.
    showWhatCanBeDelivered();
    showHowFull(item->inventoryType);
    return std::max(count, 0);
}

void InventoryMgr::setCount(int itemId, int count)
{
    const Item* item = DataMgr::instance()->getItem(itemId);
    if (!item || item->inventoryType == Item::NO_INVENTORY)
        logAssert("Non-existing inventory type!!!");
    else if (count > 0)
        m_own.stores[item->inventoryType].items.try_emplace(itemId, count);
    showWhatCanBeDelivered();
}

int InventoryMgr::getStoreCount(Item::INVENTORY_TYPE store) const
{
    int sum = 0;
    for (const auto& [item, count] : getStoreItems(store))
        sum += count;
    return sum;
}

int InventoryMgr::getStoreMaxCount(Item::INVENTORY_TYPE store) const
{
    return DataMgr::instance()->getInventoryMaxCount(store, getStoreGrade(store));
}

bool InventoryMgr::isInventoryFull(const Item* item, int adding) const
{
    // No item, or one without a store, counts as full, so that a caller does not try to put it
    // away.
    if (!item) {
        logAssert("item is NULL.");
        return true;
    }
    if (item->inventoryType == Item::NO_INVENTORY) {
        logAssert("Unknown inventory type in isInventoryFull().");
        return true;
    }
    // Filling the store exactly is allowed: with 48 of 50, adding 2 still fits and adding 3 does
    // not.
    return getStoreCount(item->inventoryType) + adding > getStoreMaxCount(item->inventoryType);
}

// --- Objects -----------------------------------------------------------------------------------------------

ObjectCount InventoryMgr::getObjectCount(int objectId) const
{
    const ObjectCount count{valueOf(m_own.mapped, objectId), valueOf(m_own.mappable, objectId),
                            valueOf(m_own.max, objectId)};
    if (count.mapped < 0 || count.mappable < 0)
        logAssert("object count error.");
    return count;
}

bool InventoryMgr::setObjectCount(int objectId, const ObjectCount& count)
{
    Object* object = DataMgr::instance()->getObject(objectId);
    if (!object) {
        logAssert("Object not found.");
        return false;
    }
    // As with items, numbers that are already counted stay. Each map is filled by itself, so one
    // may take the new value while another keeps its own.
    m_own.mapped.try_emplace(objectId, count.mapped);
    m_own.mappable.try_emplace(objectId, count.mappable);
    m_own.max.try_emplace(objectId, count.max);
    // Reads the number back instead of using the one passed in, since an older entry may have
    // stood.
    DataMgr::instance()->arrangeInvisibleObject(object, getObjectCount(objectId).mappable);
    return true;
}

bool InventoryMgr::adjustObjectCount(int objectId, const ObjectCount& change)
{
    Object* object = DataMgr::instance()->getObject(objectId);
    if (!object) {
        logAssert("Object not found.");
        return false;
    }
    // Changes of 0 are skipped, so they add no entries. For the maxima this matters beyond
    // tidiness: setUserStatus takes an empty map as the sign that no level is counted yet.
    if (change.mapped != 0) {
        TutorialMgr::checkTutorialConditions({.objectId = objectId, .objectAddCount = change.mapped});
        m_own.mapped[objectId] += change.mapped;
    }
    if (change.max != 0)
        m_own.max[objectId] += change.max;
    if (change.mappable != 0) {
        m_own.mappable[objectId] += change.mappable;
        DataMgr::instance()->arrangeInvisibleObject(object, m_own.mappable[objectId]);
    }
    return true;
}

void InventoryMgr::countAsPlaced(int objectId)
{
    // With 4 left to place, one more is placed and 3 are left. With none left, the placed count
    // still rises and the other stays 0.
    adjustObjectCount(objectId, {.mapped = 1, .mappable = -std::min(getObjectCountMappable(objectId), 1)});
}

void InventoryMgr::refreshObjects(int level)
{
    // A new level raises both what may still be placed and the limit, by the same number.
    for (const auto& [object, count] : DataMgr::instance()->getUnlockedObjects(level))
        adjustObjectCount(object->id, {.mappable = count, .max = count});
}

// --- Level -------------------------------------------------------------------------------------------------

std::int64_t InventoryMgr::addExp(std::int64_t gained)
{
    // The level does not rise here, even when there is enough experience for it; that waits for
    // checkLevelUp().
    m_own.exp = m_own.exp + gained;
    if (checkLevelUp(0))
        keepForNextStart(getLevel() + 1); // its star is in flight, and he may leave
    return m_own.exp;
}

bool InventoryMgr::checkLevelUp(int gained) const
{
    // A need of 0 means that there is no next level. The gain lets a caller ask ahead: with 90 of
    // 100, a gain of 10 already gives true.
    const int need = DataMgr::instance()->getNeedExp(getLevel());
    return need > 0 && getLevel() < DataMgr::factors().userMaxLevel && getExp() + gained >= need;
}

bool InventoryMgr::checkLevelUp()
{
    const int before = getLevel();
    // One gain can pass several levels. At level 4 with 250, and needs of 100 and then 120, it
    // ends at level 6 with 30 left, if 6 needs more than that. The need belongs to the old level,
    // so it is taken off before the level rises.
    while (checkLevelUp(0)) {
        m_own.exp = getExp() - DataMgr::instance()->getNeedExp(getLevel());
        m_own.level = getLevel() + 1;
        refreshObjects(getLevel());
        refreshItems(getLevel());
    }
    if (getLevel() == before)
        return false;
    // Set once, however many levels were passed; takeLevelChange gives it out.
    m_own.levelChanged = true;
    DataMgr::instance()->preloadUnlockedIcons(getLevel() + 1);
    TutorialMgr::checkTutorialConditions({.userLevel = getLevel()});
    return true;
}

void InventoryMgr::refreshItems(int level)
{
    for (const Reward* reward : DataMgr::instance()->getLevelRewards(level)) {
        if (reward->type == "CURRENCY" || reward->type == "OBJECT" || reward->type == "ITEM")
            payment::credit(*reward);
        else
            logAssert("Unknown reward type.");
    }
}

bool InventoryMgr::takeLevelChange()
{
    // Asking also clears the flag, so a level change is reported to one caller.
    return std::exchange(m_own.levelChanged, false);
}

bool InventoryMgr::isNpcOrderUnlocked() const
{
    // On a visit the unlocks of the neighbour count, not the player's.
    const Farmer& farmer = EnvMgr::instance()->isOwnHome() ? m_own : m_neighbor;
    return (farmer.unlockSet & UNLOCK_ORDER_NPC) != 0;
}

// --- Mystery box -------------------------------------------------------------------------------------------

void InventoryMgr::setMysteryBox(const Json::Value& box)
{
    // Emptied first, so that a reply without its keys leaves no rewards of the previous box.
    m_mysteryBox = {};
    if (!hasAll(box, {"is_lock", "user_id", "server_action_id"})) {
        logError("Mystery box's info is missing.");
        return;
    }
    m_mysteryBox.serverActionId = json::integer(box, "server_action_id");
    m_mysteryBox.isLocked = json::flag(box, "is_lock");
    for (const Json::Value& row : json::list(box, "reward_list")) {
        // A row that cannot be read ends the reading; the rewards before it stay in the list.
        if (!hasAll(row, {"type", "id", "value"})) {
            logError("Mystery box's reward info is missing.");
            return;
        }
        const std::string type = json::text(row, "type");
        // A row of this type with id 0 holds no reward and is passed over; without this test it
        // would go on to the check of kinds below.
        if (type == "ETC" && json::number(row, "id") == 0)
            continue;
        const Price reward = Price::read(row);
        if (reward.kind != Price::Currency && reward.kind != Price::Item) {
            logError("Mystery box's reward type is missing. (" + type + ")");
            return;
        }
        m_mysteryBox.rewards.push_back(reward);
    }
}

// --- Collected items, counters -----------------------------------------------------------------------------

void InventoryMgr::addCollectionMap(int itemId, int count, std::int64_t time)
{
    // The time is the key, which keeps the finds in order for getCollectionItem. A second find
    // with the same time is dropped.
    m_own.collection.try_emplace(time, CollectionInfo{itemId, count, time});
}

std::optional<CollectionInfo> InventoryMgr::getCollectionItem()
{
    if (m_own.collection.empty())
        return {};
    // A copy, because the entry is erased before it is returned.
    const CollectionInfo oldest = m_own.collection.begin()->second;
    m_own.collection.erase(m_own.collection.begin());
    return oldest;
}

void InventoryMgr::setUserEventShareData(const Json::Value& list)
{
    for (const Json::Value& row : list) {
        const auto type = static_cast<EVENT_SHARE_DATA_TYPE>(json::number(row, "share_data_id"));
        // Rows of other users and unknown types are left out before operator[] could add an entry
        // for them. A known one replaces the old value.
        if (json::integer(row, "user_id") == EnvMgr::instance()->userId && isEventShareData(type))
            m_own.eventShareData[type] = json::number(row, "share_data_val");
    }
}

int InventoryMgr::getEventShareData(EVENT_SHARE_DATA_TYPE type) const
{
    if (!isEventShareData(type))
        logAssert("Unknown EventShareData type.");
    const int value = valueOf(m_own.eventShareData, type);
    if (value < 0)
        logAssert("EventShareData is under zero.");
    // Held between 0 and the maximum for reading alone: with a maximum of 50, a stored 70 reads as
    // 50, while addEventShareData goes on from 70.
    return std::max(std::min(value, DataMgr::factors().userMaxShareData), 0);
}

int InventoryMgr::addEventShareData(EVENT_SHARE_DATA_TYPE type, int change)
{
    if (!isEventShareData(type)) {
        logAssert("Unknown EventShareData type.");
        return 0;
    }
    return addToCounter(m_own.eventShareData[type], change, "EventShareData");
}

EVENT_SHARE_DATA_TYPE InventoryMgr::getStringToShareData(const std::string& name)
{
    // The number in the name is the distance from EVENT_SHARE_DATA_NONE, and the whole name has to
    // match.
    for (int type = EVENT_SHARE_DATA_1; type <= EVENT_SHARE_DATA_6; ++type)
        if (name == make_string::format("EVENT_SHARE_DATA_%d", type - EVENT_SHARE_DATA_NONE))
            return static_cast<EVENT_SHARE_DATA_TYPE>(type);
    logAssert("Unknown EventShareData type");
    return EVENT_SHARE_DATA_NONE;
}

void InventoryMgr::setUserHouseShareData(const Json::Value& data)
{
    // Unlike items, a value told again replaces the one here.
    for (const Json::Value& row : json::list(data, "GACHA_HOUSE_RESIDENT_TICKET"))
        m_own.houseShareData[json::number(row, "share_data_id")] = json::number(row, "share_data_val");
}

int InventoryMgr::getUserHouseShareData(int id) const
{
    return valueOf(m_own.houseShareData, id);
}

std::vector<std::pair<int, int>> InventoryMgr::getUserHouseShareData() const
{
    // A copy sorted by id, with plain numbers in place of the kept ones.
    return {m_own.houseShareData.begin(), m_own.houseShareData.end()};
}

int InventoryMgr::addUserHouseShareData(int id, int change)
{
    // An id not seen before starts at 0, so a first change below 0 is refused and leaves an entry
    // of 0.
    return addToCounter(m_own.houseShareData[id], change, "HouseShareData");
}
