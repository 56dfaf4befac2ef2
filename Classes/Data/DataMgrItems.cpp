// Items, and the tables that hang on the player's level.
#include "Data/DataMgr.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// Counts the instant first step too, so the making time is spread over one step fewer.
constexpr int kGrowthSteps = 4;
constexpr int kLevelsAhead = 3; ///< whose recipes a producer shows as well
constexpr int kFirstLevelWithOrders = 3;
constexpr int kMostOrders = 9;

// The first step takes no time and the other three share the making time equally. The division
// drops the remainder: a time of 100 gives 0, 33, 33 and 33, which add up to 99.
std::vector<std::pair<std::string, int>> growthSteps(int makeTime)
{
    std::vector<std::pair<std::string, int>> steps = {{"step_time_0_1", 0}};
    for (int i = 1; i < kGrowthSteps; ++i)
        steps.emplace_back(make_string::format("step_time_%d_%d", i, i + 1), makeTime / (kGrowthSteps - 1));
    return steps;
}

Item readItem(const Json::Value& row)
{
    Item item;
    item.id = json::number(row, "item_id");
    item.code = json::text(row, "item_code");
    item.name = json::text(row, "item_name");
    item.inventoryType = Item::toInventoryType(json::text(row, "inventory_type"));
    item.type = Item::toType(json::text(row, "type"));
    item.makeObjectId = json::number(row, "make_object_id");
    // baseMakeTime keeps the value of the table, so that resetMakeTimeOnMastery can work out
    // makeTime afresh each time.
    item.baseMakeTime = item.makeTime = json::number(row, "make_time");
    item.makeExp = json::number(row, "make_exp");
    item.makeCoin = json::number(row, "make_coin");
    item.makeCount = json::number(row, "make_count");
    item.useTime = json::number(row, "use_time");
    item.flashGem = json::number(row, "flash_gem");
    item.marketPriceDefault = json::number(row, "market_price_default");
    item.marketPriceMax = json::number(row, "market_price_max");
    item.priceGem = json::number(row, "price_gem");
    item.stepCount = kGrowthSteps;
    item.stepTimes = growthSteps(item.makeTime);
    // Ingredients and the unlock level are not part of this row and still have their defaults
    // here; setItemIngredients adds the former.
    return item;
}

/// The numbered pairs "item_id1", "item_count1", "item_id2" … up to the first that is missing.
std::vector<ItemCount> readUnlockItems(const Json::Value& row)
{
    std::vector<ItemCount> items;
    for (int n = 1;; ++n) {
        const Json::Value& id = json::member(row, "item_id" + std::to_string(n));
        const Json::Value& count = json::member(row, "item_count" + std::to_string(n));
        // Either half missing ends the list, so a gap hides what follows: with pairs 1 and 3 but
        // no 2, only the first is read. A count of 0 is not empty and is kept.
        if (id.empty() || count.empty())
            return items;
        items.push_back({json::number(id), json::number(count)});
    }
}

} // namespace

// --- Levels ------------------------------------------------------------------------------------------------

void DataMgr::setLevels(const Json::Value& section)
{
    // The leading 0 makes the index equal to the level. Rows of 10 and 30 give {0, 10, 30}, so
    // level 1 needs 10. The rows must arrive in order of level from 1 on, as only their exp is
    // read.
    m_needExps = {0};
    for (const Json::Value& row : section)
        m_needExps.push_back(json::number(row, "exp"));
}

int DataMgr::getNeedExp(int level) const
{
    // The cast turns a negative level into a huge number, so one comparison catches both ends of
    // the range and gives 0.
    const auto place = static_cast<std::size_t>(level);
    return place < m_needExps.size() ? m_needExps[place] : 0;
}

int DataMgr::getLevel(std::int64_t exp) const
{
    // The table size must bound the loop as well, because getNeedExp returns 0 past the end and
    // any exp would pass that test.
    const int highest = std::min(m_factors.userMaxLevel, static_cast<int>(m_needExps.size()));
    int level = 1;
    // The thresholds are totals and not amounts per level. With {0, 10, 30}, an exp of 9 is level
    // 1, 10 is level 2 and 30 is level 3, where the table stops the climb. The result is at least
    // 1, even while userMaxLevel is still 0.
    while (level < highest && getNeedExp(level) <= exp)
        ++level;
    return level;
}

void DataMgr::setLevelRewards(const Json::Value& section)
{
    m_levelRewards.clear();
    for (const Json::Value& row : section) {
        Reward& reward = m_levelRewards.emplace_back(Reward::read(row));
        // The context of a reward holds the user level here, and getLevelRewards selects by it.
        reward.context = json::number(row, "user_level");
    }
}

// The pointers lead into m_levelRewards and hold only until setLevelRewards fills it again.
std::vector<const Reward*> DataMgr::getLevelRewards(int level) const
{
    std::vector<const Reward*> rewards;
    for (const Reward& reward : m_levelRewards)
        if (reward.context == level)
            rewards.push_back(&reward);
    return rewards;
}

int DataMgr::getLevelOrderCount(int level) const
{
    if (level < kFirstLevelWithOrders)
        return 0;
    // Each entry adds to the ones before it: with 2 orders from level 3 and 1 more from level 5,
    // level 4 has 2 and level 5 has 3. A sum above the limit is reported and cut to 9.
    int orders = 0;
    for (const auto& [fromLevel, more] : m_orderCounts)
        if (fromLevel <= level)
            orders += more;
    if (orders > kMostOrders)
        logAssert("orderCount error.");
    return std::min(orders, kMostOrders);
}

int DataMgr::getCurrencyUnlockLevel(CURRENCY_TYPE currency) const
{
    // The map stores member pointers and not levels. It is built once, yet each call reads the
    // present factors, so a reload of the master data takes effect.
    static const std::map<CURRENCY_TYPE, int Factors::*> levels = {
        {CURRENCY_GEM, &Factors::currencyGemProbUnlockLevel},
        {CURRENCY_COIN, &Factors::currencyCoinProbUnlockLevel},
        {CURRENCY_BLUE_MARBLE, &Factors::currencyBlueMarbleProbUnlockLevel},
        {CURRENCY_FRIENDSHIP_POINT, &Factors::currencyFriendshipPointProbUnlockLevel},
        {CURRENCY_GACHA_RESIDENT_TICKET, &Factors::currencyGachaResidentTicketProbUnlockLevel},
        {CURRENCY_DAILY_MISSION_POINT, &Factors::currencyDailyMissionPointProbUnlockLevel},
        {CURRENCY_TRAIN_COUPON, &Factors::currencyTrainCouponProbUnlockLevel},
    };
    // These two have no unlock factor and count as open from the start. They are answered before
    // the lookup, which would report them as invalid.
    if (currency == CURRENCY_LEAF || currency == CURRENCY_ROOM_COIN)
        return 0;
    const auto level = levels.find(currency);
    if (level != levels.end())
        return m_factors.*level->second;
    logAssert("getCurrencyUnlockLevel : Invalid currencyType");
    return 0;
}

int DataMgr::getHouseShareDataUnlockLevel(HOUSE_SHARE_DATA_TYPE type) const
{
    if (type == HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET)
        return m_factors.gachaHouseResidentTicketProbUnlockLevel;
    logAssert("getHouseShareDataUnlockLevel : Invalid ShareDataType");
    return 0;
}

// --- Silo and barn -----------------------------------------------------------------------------------------

void DataMgr::setInventoryExpandInfo(const Json::Value& section)
{
    m_inventoryExpands.clear();
    for (const Json::Value& row : section) {
        const Item::INVENTORY_TYPE type = Item::toInventoryType(json::text(row, "type"));
        // A row with an unknown type is reported and left out, and the rest of the table is still
        // read.
        if (type == Item::NO_INVENTORY) {
            logAssert("Unknown inventory type.");
            continue;
        }
        m_inventoryExpands.push_back(
            {type, readUnlockItems(row), json::number(row, "count"), json::number(row, "grade")});
    }
}

const InventoryExpand* DataMgr::getInventoryExpand(Item::INVENTORY_TYPE type, int grade) const
{
    for (const InventoryExpand& expand : m_inventoryExpands)
        if (expand.type == type && expand.grade == grade)
            return &expand;
    return nullptr;
}

int DataMgr::getInventoryMaxCount(Item::INVENTORY_TYPE type, int grade) const
{
    if (const InventoryExpand* expand = getInventoryExpand(type, grade))
        return expand->count;
    ScreenLog::instance()->log(kLogTrace, "Inventory not found.");
    return 0;
}

// Returns the row of the grade after the present one, whose items are the price of the expansion.
// Null means either an invalid type, which is reported as an error, or that the highest grade has
// been reached, which is only traced.
const InventoryExpand* DataMgr::getInventoryUnlockItems(Item::INVENTORY_TYPE type) const
{
    if (type != Item::SILO && type != Item::BARN) {
        logAssert("Invalid inventory type.");
        return nullptr;
    }
    const InventoryExpand* next = getInventoryExpand(type, InventoryMgr::instance()->getStoreGrade(type) + 1);
    if (!next)
        ScreenLog::instance()->log(kLogTrace, "Inventory unlock full completed");
    return next;
}

// --- Items -------------------------------------------------------------------------------------------------

void DataMgr::setItems(const Json::Value& section)
{
    // The objects hold plain pointers to items, and m_items.clear() below destroys those items.
    // Their lists and both indexes are therefore emptied first. Any Item pointer kept from before
    // this call is invalid afterwards.
    for (const auto& [code, object] : m_objectMap)
        object->madeItems.clear();
    m_itemsById.clear();
    m_itemsByCode.clear();
    m_items.clear();

    for (const Json::Value& row : section) {
        Item* item = m_items.emplace_back(std::make_unique<Item>(readItem(row))).get();
        // With a repeated id or code the index keeps the first item, though the later one still
        // stands in m_items.
        m_itemsById.emplace(item->id, item);
        m_itemsByCode.emplace(item->code, item);
        // The objects must have been read before the items, or no maker is found. An id of 0 or
        // less means that the item has no maker and is not an error.
        if (Object* maker = getObject(item->makeObjectId))
            maker->madeItems.push_back(item);
        else if (item->makeObjectId > 0)
            logAssert("make_object_id mapping failure");
    }
}

void DataMgr::setItemIngredients(const Json::Value& section)
{
    // Rows are appended below, so reading the section twice without this would double each recipe.
    for (const auto& item : m_items)
        item->ingredients.clear();
    for (const Json::Value& row : section) {
        if (Item* item = getItem(json::number(row, "item_id")))
            item->ingredients.push_back(
                {json::number(row, "ing_item_id"), json::number(row, "ing_item_count")});
        else
            logAssert("Invalid ingredients data.");
    }
}

Item* DataMgr::getItem(int id) const
{
    if (const auto found = m_itemsById.find(id); found != m_itemsById.end())
        return found->second;
    logError("Item '" + std::to_string(id) + "' not found.");
    return nullptr;
}

Item* DataMgr::getItem(const std::string& code) const
{
    if (const auto found = m_itemsByCode.find(code); found != m_itemsByCode.end())
        return found->second;
    logError("Item '" + code + "' not found.");
    return nullptr;
}

std::vector<Item*> DataMgr::getItemList(Item::INVENTORY_TYPE type) const
{
    if (type == Item::NO_INVENTORY)
        logAssert("Invalid inventory type");
    std::vector<Item*> items;
    for (const auto& item : m_items)
        if (item->inventoryType == type)
            items.push_back(item.get());
    return items;
}

// Searches the index directly, as getItem would log an error for an unknown id. Such an item
// counts as locked here, while getItemUnlockLevel gives 1 for it.
bool DataMgr::isUnlockedItem(int id, int level) const
{
    const auto item = m_itemsById.find(id);
    return item != m_itemsById.end() && item->second->unlockLevel <= level;
}

int DataMgr::getItemUnlockLevel(int id) const
{
    const auto item = m_itemsById.find(id);
    return item != m_itemsById.end() ? item->second->unlockLevel : 1;
}

// Lists what is unlocked exactly at this level, without the items of lower ones.
std::vector<Item*> DataMgr::getUnlockedItems(int level) const
{
    std::vector<Item*> items;
    for (const auto& item : m_items)
        if (item->unlockLevel == level)
            items.push_back(item.get());
    return items;
}

int DataMgr::getProducibleItemCount(int objectId, int level) const
{
    const Object* maker = getObject(objectId);
    if (!maker)
        return 0;
    return static_cast<int>(std::count_if(maker->madeItems.begin(), maker->madeItems.end(), [&](Item* item) {
        // At level 5 this counts the recipes up to level 8.
        return item->unlockLevel <= level + kLevelsAhead;
    }));
}

void DataMgr::resetMakeTime(int objectId)
{
    // A bonus of 0 restores the time of the table exactly, as the rounding adds nothing to a whole
    // number.
    resetMakeTimeOnMastery(objectId, 0);
}

void DataMgr::resetMakeTimeOnMastery(int objectId, int bonusPercent)
{
    const Object* maker = getObject(objectId);
    if (!maker)
        return;
    for (Item* item : maker->madeItems) {
        // Starts from baseMakeTime, so repeated calls do not pile up. The percentage is added, so
        // a negative one shortens the time: -15 on 90 gives 7650 hundredths, which round up to 77.
        // The product needs 64 bits once the base passes about 21 million.
        const std::int64_t hundredths = std::int64_t{100 + bonusPercent} * item->baseMakeTime;
        item->makeTime = static_cast<int>((hundredths + 99) / 100);
    }
}
