// The object shop: the marks on what a level has brought, and on decorations that the master data calls new.
#include "Shops/Shop.h"

#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Progress/LevelUpNotice.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

/// Lives from a new level until the shop is seen.
const std::string kUnlockFile = "shop_new_obj";
constexpr int kMineLevel = 24;
constexpr const char* kMineScene = "unlock_cutscene/unlock_mine_%s.json";

int playerLevel()
{
    return InventoryMgr::instance()->getLevel();
}

// Ids without an object are passed over.
void mark(int objectId, bool isNew)
{
    if (Object* object = DataMgr::instance()->getObject(objectId))
        object->isNewOnShop = isNew;
}

/// Each is announced once in a player's life.
void markAnnouncedDecorations()
{
    DataMgr* data = DataMgr::instance();
    bool anyMarked = false;
    for (Object* object : data->m_shopList) {
        // A decoration still locked at this level stays in the set, so a later level can announce
        // it.
        if (!data->m_shopNewObjectIds.contains(object->id) ||
            !data->isUnlockedObject(object->id, playerLevel()))
            continue;
        object->isNewOnShop = true;
        // Noting the id as checked and taking it out of the set keeps the next refresh from
        // marking it again, also the one at the end of clearNewMarks.
        data->addCheckedNewMarkList(object->id);
        data->m_shopNewObjectIds.erase(object->id);
        anyMarked = true;
    }
    // Saved once after the loop, and only when something was announced.
    if (anyMarked)
        data->saveNewMarkList();
}

} // namespace

void Shop::refreshOnLevelup()
{
    // He may not have looked since the last one: what that brought stays marked.
    for (const auto& [object, count] : DataMgr::instance()->getUnlockedObjects(playerLevel()))
        if (object->type != "FIXED_BUILDING" && // it stands on the land already, and is not in the shop
            std::ranges::find(m_unlocked, object->id, &Unlocked::objectId) == m_unlocked.end())
            m_unlocked.push_back({object->id, count});
    // Marks come before saving, because saveUnlockObjectInfo writes only kinds that are marked. If
    // level 5 brought one kind and level 6 another with no look between, both are saved under
    // level 6.
    refreshNewMark();
    reloadAllTableData();
    saveUnlockObjectInfo();
}

void Shop::showUnlockCutscene(int level)
{
    if (level != kMineLevel)
        return;
    // Away from home the scene is queued instead of played at once.
    if (EnvMgr::instance()->isOwnHome())
        TutorialMgr::playCutscene("UNLOCK_MINE", kMineScene);
    else
        LevelUpNotice::queueLevelUpCutscene(kMineLevel, kMineScene);
}

// Sets marks but removes none. The number for the stage counts marked kinds in the shop list, so a
// kind that is both unlocked and announced counts once.
void Shop::refreshNewMark()
{
    for (const Unlocked& unlocked : m_unlocked)
        mark(unlocked.objectId, true);
    markAnnouncedDecorations();
    const auto marked = std::ranges::count_if(DataMgr::instance()->m_shopList, &Object::isNewOnShop);
    Stage::g_stage->setShopNewMark(0);
    Stage::g_stage->setShopNewMark(static_cast<int>(marked));
}

void Shop::clearUnlocked()
{
    for (const Unlocked& unlocked : m_unlocked)
        mark(unlocked.objectId, false);
    m_unlocked.clear();
}

// The unlocked list must be empty before the refresh, which would otherwise mark its kinds again.
// clearUnlocked also resets kinds that are not in the shop list and so escape the loop.
void Shop::clearNewMarks()
{
    for (Object* object : DataMgr::instance()->m_shopList)
        object->isNewOnShop = false;
    clearUnlocked();
    refreshNewMark();
}

// --- Across a restart --------------------------------------------------------------------------------------

void Shop::loadUnlockObjectInfo()
{
    Json::Value saved;
    // A list saved at another level is out of date: one from level 7 is thrown away at level 8, as
    // is a file that cannot be read.
    if (!json::parse(FileMgr::instance()->loadFile(kUnlockFile), saved) ||
        json::number(saved, "level") != playerLevel())
        return removeUnlockObjectInfo();
    // Entries whose kind no longer exists are dropped.
    for (const Json::Value& entry : json::list(saved, "data"))
        if (const Object* object = DataMgr::instance()->getObject(json::number(entry, "id")))
            m_unlocked.push_back({object->id, json::number(entry, "count")});
}

void Shop::saveUnlockObjectInfo() const
{
    Json::Value saved;
    saved["level"] = playerLevel();
    for (const auto& [objectId, count] : m_unlocked) {
        if (const Object* object = DataMgr::instance()->getObject(objectId); object && object->isNewOnShop) {
            Json::Value& entry = saved["data"].append(Json::Value());
            entry["id"] = objectId;
            entry["count"] = count;
        }
    }
    // The data member appears with the first entry, so with nothing marked no file is written.
    if (saved.isMember("data"))
        FileMgr::instance()->saveFile(kUnlockFile, json::indented(saved));
}

void Shop::removeUnlockObjectInfo()
{
    FileMgr::instance()->removeFile(kUnlockFile);
}
