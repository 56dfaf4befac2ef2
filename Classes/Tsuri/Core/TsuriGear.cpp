// What the player owns for fishing: rods, baits, accessories and boosts.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/CommReply.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/findById.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "engine/Json.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace {

constexpr int kRodAfterLevelOne = 10004;

int fishTypeOf(const TsuriBait& bait)
{
    const BaitInfo* info = TsuriMgr::instance()->getBaitInfo(bait.bait_id);
    return info ? info->use_fish_type : -1;
}

void putAside(TsuriAccessory& accessory)
{
    accessory.is_equipped = false;
    accessory.equip_rod_instance_id = 0;
    accessory.slot_no = 0;
}

template <class Records, class Key, class Id>
void select(Records& records, Key key, Id id)
{
    for (auto& record : records)
        record.is_equipped = record.*key == id;
}

} // namespace

void TsuriInventoryMgr::markNew(TSURI_ITEM_TYPE type)
{
    newItemType = type;
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showToolboxNew(true);
}

void TsuriInventoryMgr::resetNewItem()
{
    newItemType = TSURI_ITEM_NONE;
    for (TsuriRod& rod : m_rods)
        rod.is_new = false;
    for (TsuriBait& bait : m_baits)
        bait.is_new = false;
    for (const Accessory& accessory : m_accessories)
        accessory->is_new = false;
}

// --- Rods --------------------------------------------------------------------------------------------------

void TsuriInventoryMgr::setRodInventory(const Json::Value& list)
{
    traceReply(__func__, list);
    m_rods.clear();
    for (const Json::Value& value : list)
        m_rods.push_back({.level = json::number(value, "level"),
                          .exp = json::number(value, "exp"),
                          .instance_id = json::number(value, "instance_id"),
                          .rod_id = json::number(value, "rod_id"),
                          .spend_durability = json::number(value, "spend_durability"),
                          .is_equipped = json::flag(value, "is_equipped"),
                          .create_time = json::number(value, "create_time")});
}

std::vector<TsuriRod> TsuriInventoryMgr::getRodItems() const
{
    std::vector<TsuriRod> rods = m_rods;
    if (getLevel() <= 1)
        std::erase_if(rods, [](const TsuriRod& rod) { return rod.rod_id == kRodAfterLevelOne; });
    return rods;
}

bool TsuriInventoryMgr::hasRoomForRod(int count) const
{
    return std::ssize(m_rods) + count <= TsuriMgr::factors().rodMaxCount;
}

void TsuriInventoryMgr::addRod(const TsuriRod& rod)
{
    if (rod.rod_id < 1 || rod.instance_id < 1)
        logAssert("Invalid rod info.");
    if (getRodByInstanceId(rod.instance_id))
        return;
    m_rods.push_back(rod);
    m_rods.back().is_new = true;
    markNew(TSURI_ITEM_ROD);
    TsuriAchieveMgr::instance()->onRodGet(rod.instance_id);
}

void TsuriInventoryMgr::selectRod(int instanceId)
{
    select(m_rods, &TsuriRod::instance_id, instanceId);
}

void TsuriInventoryMgr::repairRod(int instanceId)
{
    if (TsuriRod* owned = rod(instanceId))
        owned->spend_durability = 0;
}

void TsuriInventoryMgr::removeRod(int instanceId)
{
    if (!rod(instanceId))
        return logAssert("Not found valid rod");
    for (const Accessory& accessory : m_accessories)
        if (accessory->equip_rod_instance_id == instanceId)
            putAside(*accessory);
    std::erase_if(m_rods, [=](const TsuriRod& owned) { return owned.instance_id == instanceId; });
}

bool TsuriInventoryMgr::addRodExp(int instanceId, int amount)
{
    TsuriRod* owned = rod(instanceId);
    return owned && teach(*owned, amount);
}

bool TsuriInventoryMgr::teach(TsuriRod& rod, int exp)
{
    const TsuriMgr* data = TsuriMgr::instance();
    const int rarity = data->getRodRarity(rod.rod_id);
    const int before = rod.level;
    while (exp > 0) {
        const int need = data->getRodNeedExp(rarity, rod.level);
        if (need == 0)
            break;
        if (exp < need - rod.exp) {
            rod.exp += exp;
            break;
        }
        exp -= need - rod.exp;
        rod.exp = 0;
        ++rod.level;
    }
    return rod.level != before;
}

int TsuriInventoryMgr::getRodNeedExp(int instanceId) const
{
    const TsuriRod* owned = getRodByInstanceId(instanceId);
    const TsuriMgr* data = TsuriMgr::instance();
    return owned ? data->getRodNeedExp(data->getRodRarity(owned->rod_id), owned->level) : 0;
}

TsuriRod* TsuriInventoryMgr::rod(int instanceId)
{
    return findById(m_rods, &TsuriRod::instance_id, instanceId);
}

const TsuriRod* TsuriInventoryMgr::getRodByInstanceId(int instanceId) const
{
    return findById(m_rods, &TsuriRod::instance_id, instanceId);
}

const TsuriRod* TsuriInventoryMgr::getSelectedRod() const
{
    return findById(m_rods, &TsuriRod::is_equipped, true);
}

bool TsuriInventoryMgr::isWornOut(const TsuriRod& rod)
{
    const RodInfo* info = TsuriMgr::instance()->getRodInfo(rod.rod_id);
    return info && !TsuriMgr::isBasicRod(rod.rod_id) && rod.spend_durability >= info->durability;
}

// --- Baits -------------------------------------------------------------------------------------------------

void TsuriInventoryMgr::setBaitInventory(const Json::Value& list)
{
    traceReply(__func__, list);
    m_baits.clear();
    for (const Json::Value& value : list)
        if (const int count = json::number(value, "total_count"); count != 0)
            m_baits.push_back({.bait_id = json::number(value, "bait_id"),
                               .total_count = count,
                               .is_equipped = json::flag(value, "is_equipped")});
}

std::vector<TsuriBait> TsuriInventoryMgr::getBaitItems(int fishType) const
{
    std::vector<TsuriBait> baits = m_baits;
    if (fishType != -1)
        std::erase_if(baits, [=](const TsuriBait& bait) {
            const int type = fishTypeOf(bait);
            return type == -1 || type == fishType;
        });
    return baits;
}

void TsuriInventoryMgr::addBait(int baitId, int count, bool silent)
{
    if (baitId < 1 || count < 1)
        logAssert("Invalid bait info.");
    if (TsuriBait* owned = findById(m_baits, &TsuriBait::bait_id, baitId)) {
        owned->total_count += count;
        return;
    }
    m_baits.push_back({.bait_id = baitId, .total_count = count, .is_new = true});
    if (!silent)
        markNew(TSURI_ITEM_BAIT);
}

void TsuriInventoryMgr::selectBait(int baitId)
{
    select(m_baits, &TsuriBait::bait_id, baitId);
}

void TsuriInventoryMgr::selectInfiniteBait()
{
    selectBait(TsuriMgr::factors().infinityBaitId);
}

const TsuriBait* TsuriInventoryMgr::getSelectedBait() const
{
    return findById(m_baits, &TsuriBait::is_equipped, true);
}

const TsuriBait* TsuriInventoryMgr::getBaitByInstanceId(int baitId) const
{
    return findById(m_baits, &TsuriBait::bait_id, baitId);
}

bool TsuriInventoryMgr::isBossBaitEmpty() const
{
    return std::ranges::count(m_baits, int{BAIT_FISH_BOSS}, fishTypeOf) == 0;
}

int TsuriInventoryMgr::getBigBaitCount() const
{
    return static_cast<int>(std::ranges::count(m_baits, int{BAIT_FISH_BIG}, fishTypeOf));
}

// --- Accessories -------------------------------------------------------------------------------------------

void TsuriInventoryMgr::setAccessoryInventory(const Json::Value& list)
{
    traceReply("setTsuriAccessoryItemInventory", list);
    m_isWearDue = false;
    m_accessories.clear();
    for (const Json::Value& value : list) {
        const auto made = std::make_shared<TsuriAccessory>();
        made->client_action_id = json::integer(value, "client_action_id");
        made->accessory_id = json::number(value, "accessory_id");
        made->spend_durability = json::number(value, "spend_durability");
        made->equip_rod_instance_id = json::number(value, "equip_rod_instance_id");
        made->is_equipped = made->equip_rod_instance_id > 0;
        made->slot_no = json::number(value, "slot_no");
        made->create_time = readTime(value, "create_time");
        m_accessories.push_back(made);
        if (!made->is_equipped)
            continue;
        if (TsuriRod* owner = rod(made->equip_rod_instance_id))
            owner->accessories.push_back(made);
        else
            logAssert("Accessory have not owner");
    }
    sortAccessories();
}

void TsuriInventoryMgr::sortAccessories()
{
    std::ranges::stable_sort(m_accessories, std::greater(),
                             [](const Accessory& accessory) { return accessory->create_time; });
}

std::vector<TsuriAccessoryRef> TsuriInventoryMgr::getAccessoryItems() const
{
    return {m_accessories.begin(), m_accessories.end()};
}

void TsuriInventoryMgr::addAccessory(int accessoryId)
{
    if (!TsuriMgr::instance()->getAccessoryInfo(accessoryId))
        return logAssert("TsuriAccessoryInfo is none");
    EnvMgr* env = EnvMgr::instance();
    const auto made = std::make_shared<TsuriAccessory>();
    made->client_action_id = env->tsuriClientActionId++;
    made->accessory_id = accessoryId;
    made->is_new = true;
    made->create_time = env->serverNow();
    m_accessories.push_back(made);
    sortAccessories();
    markNew(TSURI_ITEM_ACCESSORY);
}

void TsuriInventoryMgr::removeAccessory(std::int64_t clientActionId)
{
    const Accessory sold = accessory(clientActionId);
    if (!sold)
        return;
    takeOut(*sold, sold->equip_rod_instance_id);
    std::erase(m_accessories, sold);
}

void TsuriInventoryMgr::takeOut(TsuriAccessory& accessory, int rodInstanceId)
{
    if (TsuriRod* owner = rod(rodInstanceId))
        std::erase_if(owner->accessories,
                      [&](const TsuriAccessoryRef& inSlot) { return inSlot.get() == &accessory; });
    putAside(accessory);
}

void TsuriInventoryMgr::setAccessoryEquip(std::int64_t clientActionId, int rodBefore, int rodInstanceId,
                                          int slot)
{
    const Accessory moved = accessory(clientActionId);
    if (!moved)
        return;
    takeOut(*moved, rodBefore);
    if (TsuriRod* owner = rod(rodInstanceId)) {
        const auto inSlot = std::ranges::find(owner->accessories, slot, &TsuriAccessory::slot_no);
        if (inSlot != owner->accessories.end())
            takeOut(*accessory((*inSlot)->client_action_id), rodInstanceId);
        owner->accessories.push_back(moved);
    }
    moved->equip_rod_instance_id = rodInstanceId;
    moved->is_equipped = true;
    moved->slot_no = slot;
}

void TsuriInventoryMgr::setAccessoryUnEquip(std::int64_t clientActionId, int rodInstanceId)
{
    if (const Accessory moved = accessory(clientActionId))
        takeOut(*moved, rodInstanceId);
}

TsuriInventoryMgr::Accessory TsuriInventoryMgr::accessory(std::int64_t clientActionId) const
{
    const auto found = std::ranges::find(m_accessories, clientActionId,
                                         [](const Accessory& owned) { return owned->client_action_id; });
    return found == m_accessories.end() ? nullptr : *found;
}

TsuriAccessoryRef TsuriInventoryMgr::getAccessoryByClientActionId(std::int64_t clientActionId) const
{
    return accessory(clientActionId);
}

void TsuriInventoryMgr::repairAcc(std::int64_t clientActionId)
{
    if (const Accessory owned = accessory(clientActionId))
        owned->spend_durability = 0;
}

void TsuriInventoryMgr::wearAccessories(int rodInstanceId)
{
    if (!std::exchange(m_isWearDue, false))
        return;
    for (const Accessory& owned : m_accessories) {
        const TsuriAccessoryInfo* info = TsuriMgr::instance()->getAccessoryInfo(owned->accessory_id);
        if (owned->equip_rod_instance_id == rodInstanceId && info &&
            owned->spend_durability < info->durability)
            ++owned->spend_durability;
    }
}

// --- Boosts ------------------------------------------------------------------------------------------------

void TsuriInventoryMgr::setTsuriBoost(const Json::Value& list)
{
    traceReply(__func__, list);
    m_boosts.clear();
    m_activeBoostBits = 0;
    for (const Json::Value& boost : list)
        addBoost(json::number(boost, "boost_id"), json::number(boost, "total_count"),
                 readTime(boost, "start_time"));
}

void TsuriInventoryMgr::addBoost(int boostId, int count, std::int64_t startTime)
{
    if (TsuriBoost* owned = findById(m_boosts, &TsuriBoost::boost_id, boostId)) {
        owned->total_count += count;
        if (startTime != 0 && startTime != owned->start_time)
            logAssert("Boost start time is not sync!!!");
        return;
    }
    TsuriBoost& boost =
        m_boosts.emplace_back(TsuriBoost{.boost_id = boostId, .total_count = count, .start_time = startTime});
    const TsuriBoostInfo* info = TsuriMgr::instance()->getBoostInfo(boostId);
    if (!info)
        return;
    boost.kind = info->kind;
    if (startTime == 0 || EnvMgr::instance()->serverNow() >= startTime + info->open_period)
        return;
    m_activeBoostBits |= boost.kind;
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->restartBoost(boost);
}

const TsuriBoost* TsuriInventoryMgr::getTsuriBoost(int boostId) const
{
    return findById(m_boosts, &TsuriBoost::boost_id, boostId);
}

const TsuriBoost* TsuriInventoryMgr::getTsuriExpBoost() const
{
    return findById(m_boosts, &TsuriBoost::kind, TsuriBoostInfo::kExperience);
}

void TsuriInventoryMgr::useBoost(int boostId)
{
    TsuriBoost* boost = findById(m_boosts, &TsuriBoost::boost_id, boostId);
    if (!boost)
        return;
    boost->start_time = EnvMgr::instance()->serverNow();
    --boost->total_count;
    m_activeBoostBits |= boost->kind;
}

void TsuriInventoryMgr::endBoost(int boostId)
{
    if (const TsuriBoost* boost = getTsuriBoost(boostId))
        m_activeBoostBits &= ~boost->kind;
}

bool TsuriInventoryMgr::isExpBoostRunning() const
{
    const TsuriBoost* boost = m_activeBoostBits & TsuriBoostInfo::kExperience ? getTsuriExpBoost() : nullptr;
    const TsuriBoostInfo* info = boost ? TsuriMgr::instance()->getBoostInfo(boost->boost_id) : nullptr;
    // The HUD ends a boost, but not while a fight hides it.
    return info && EnvMgr::instance()->serverNow() < boost->start_time + info->open_period;
}
