// The read-only master data of the game: every feature looks up here what an item costs, what a building
// makes, who lives on the moor. The tables are filled from the files that the server announces; a record
// keeps its address until its table is filled anew. Main thread only, except where it says otherwise.
#pragma once

#include "Base/Singleton.h"
#include "Data/ADRewardInfo.h"
#include "Data/Currency.h"
#include "Data/Factors.h"
#include "Data/Item.h"
#include "Engine.h"
#include "engine/Log.h"
#include "engine/Ref.h"

#include <array>
#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

template <class Result>
class BackgroundTask;
class Character;
class GachaInfo;
class GachaTicketListInfo;
class MasteryTemplate;
class Object;
class ResidentInfo;
struct HouseGradeInfo;
struct InfoFile;
struct SignInfo;
struct WorkerInfo;

template <class Record>
using Table = std::vector<std::unique_ptr<Record>>;

class DataMgr : public Singleton<DataMgr>
{
public:
    // --- Loading -------------------------------------------------------------------------------------------

    enum INFO_FILE
    {
        BASE_INFO,
        LANG_INFO,
        NOTICE_INFO,
        EVENT_INFO,
        TSURI_INFO,
        HOUSE_INFO,
        INFO_FILE_COUNT
    };

    /// The version whose content is in use; −1: none. Any thread may ask.
    int loadedVersion(INFO_FILE file) const { return m_infos[file].loadedVersion; }
    /// Forgets which files are loaded, so that initialize() applies them again. The tables stay as they are.
    void reset();

    /// One step of loading. Called once a second until it answers true.
    bool initialize();
    /// The data that is packaged with the game.
    Json::Value getLocalData() const;
    /// Back to the title, because the server cannot be reached.
    void shutDown();
    /// Loads what depends on the language again, by way of a new login.
    void changeLang();
    /// Where files are found, by language, voice and screen: downloaded packs before the package.
    void setSearchPath();

    // --- Levels and stores ---------------------------------------------------------------------------------

    void setLevels(const Json::Value& section);
    void setLevelRewards(const Json::Value& section);
    void setInventoryExpandInfo(const Json::Value& section);

    /// The experience that leads from this level to the next; 0 when there is no next one.
    int getNeedExp(int level) const;
    /// The first level that needs more than this.
    int getLevel(std::int64_t exp) const;
    std::vector<const Reward*> getLevelRewards(int level) const;
    /// How many orders the board holds.
    int getLevelOrderCount(int level) const;
    int getInventoryMaxCount(Item::INVENTORY_TYPE type, int grade) const;
    /// The next grade of the player's store; null at the last one.
    const InventoryExpand* getInventoryUnlockItems(Item::INVENTORY_TYPE type) const;
    int getCurrencyUnlockLevel(CURRENCY_TYPE currency) const;
    int getHouseShareDataUnlockLevel(HOUSE_SHARE_DATA_TYPE type) const;

    // --- Items ---------------------------------------------------------------------------------------------

    void setItems(const Json::Value& section);
    void setItemIngredients(const Json::Value& section);

    /// Null when there is none, which is logged.
    Item* getItem(int id) const;
    Item* getItem(const std::string& code) const;
    std::vector<Item*> getItemList(Item::INVENTORY_TYPE type) const;
    bool isUnlockedItem(int id, int level) const;
    int getItemUnlockLevel(int id) const;
    /// The items that come with exactly this level.
    std::vector<Item*> getUnlockedItems(int level) const;
    /// What an object can make, up to three levels ahead.
    int getProducibleItemCount(int objectId, int level) const;
    void resetMakeTime(int objectId);
    void resetMakeTimeOnMastery(int objectId, int bonusPercent);

    // --- Objects -------------------------------------------------------------------------------------------

    void setObjects(const Json::Value& section);
    void setObjectPrices(const Json::Value& section, bool forDeleting);
    void setObjectPriceSlot(const Json::Value& section);
    /// From which level items, objects, orders and house grades are there.
    void setUnlockInfo(const Json::Value& section);
    void setDecoCategoryInfo(const Json::Value& section);
    void setSignObjectListInfo(const Json::Value& section);
    void setHouseInfo(const Json::Value& section);

    Object* getObject(int id) const;
    Object* getObject(const std::string& code) const;
    /// The price of a worker slot; slots count from 2.
    int getObjectPriceSlot(int templateId, int slot) const;
    int getCategoryOrder(int categoryId) const;
    const SignInfo* getSignObjectInfo(int objectId) const;
    const HouseGradeInfo* getHouseInfo(int grade) const;
    bool isMaxHouseGrade(int grade) const;

    /// How many copies a player of this level may own; nothing while the object is not available.
    std::optional<int> getUnlockedObjectCount(int id, int level) const;
    bool isUnlockedObject(int id, int level) const { return getUnlockedObjectCount(id, level).has_value(); }
    bool isVisibleOnShop(int id, int level) const;
    int getObjectUnlockLevel(int id) const;
    /// The objects that come with exactly this level, and how many.
    std::vector<std::pair<Object*, int>> getUnlockedObjects(int level) const;
    /// Reads the icons of all that comes with this level in the background, so that its notice shows them at
    /// once.
    void preloadUnlockedIcons(int level);

    /// The shop shows rows of four; blank objects (id 0) fill the last row of each kind.
    void setShopList();
    void sortObjects();
    /// Lists what is not for sale while the player has a copy in the store.
    void arrangeInvisibleObject(Object* object, int storedCount);

    // --- Residents -----------------------------------------------------------------------------------------

    enum RESIDENT_SORT_MODE
    {
        SORT_NONE = 0,
        SORT_RANK = 1,
        SORT_NEW = 2,
        SORT_SCORE_BONUS = 3
    };

    void setResidents(const Json::Value& section);
    void setAdminResidents(const Json::Value& section);
    void setExpertWorkerInfos(const Json::Value& section);
    void setNormalWorkerInfos(const Json::Value& section);
    void setBuildingResidentSlotPrices(const Json::Value& section);
    void setCharacters(const Json::Value& list);

    ResidentInfo* getResidentInfo(int id) const;
    /// Any resident of the gacha; null when there is none.
    ResidentInfo* getRandResidentInfo() const;
    void sortResidents(RESIDENT_SORT_MODE mode, bool save);
    const WorkerInfo* getExpertWorkerInfo(const std::string& rank, int level) const;
    const WorkerInfo* getNormalWorkerInfo(const std::string& rank, int level) const;
    Character* getCharacter(int id) const;

    // --- Gacha ---------------------------------------------------------------------------------------------

    void setGachaList(const Json::Value& section);
    void setGachaTicketListInfo(const Json::Value& section);

    /// How many are offered now, and the one at a place among them.
    int getGachaInfoSize() const;
    const GachaInfo* getGachaInfo(int position) const;
    const GachaInfo* getGachaInfo(const std::string& name) const;
    const GachaInfo* getGachaInfoById(int id) const;
    const GachaInfo* getGachaInfoByResidentId(std::int64_t residentId) const;
    const GachaTicketListInfo* getGachaTickectListInfo(int id) const;
    bool existNewEventGacha() const;
    /// When the offer may change next; 0: not in sight.
    std::int64_t getGachaRefreshNeedTime() const;

    // --- Mastery, rewarded ads, predicted products ---------------------------------------------------------

    void setMasteryTemplate(const Json::Value& section);
    const MasteryTemplate* getMasteryTemplate(int id) const;
    /// Raises the object's grade when it has the ribbons for the next one.
    bool checkAndUpgradeMastery(Object* object);

    void setADRewardInfo(const Json::Value& section);

    /// What the next catch or find of an item will bring, as the server announces it.
    void resetPredictFish() { m_predictFish.clear(); }
    void resetPredictMine() { m_predictMine.clear(); }
    void addPredictFish(int itemId, const Json::Value& rewards);
    void addPredictMine(int itemId, const Json::Value& rewards);
    void removePredictMine(int itemId) { m_predictMine.erase(itemId); }
    const std::vector<Reward>* getPredictFish(int itemId) const;
    const std::vector<Reward>* getPredictMine(int itemId) const;

    // --- Factors -------------------------------------------------------------------------------------------

    static const Factors& factors() { return instance()->m_factors; }
    static const JsonFactors& jsonFactors() { return instance()->m_jsonFactors; }

    void setFactors(const Json::Value& section);
    void setJsonFactors(const Json::Value& section);

    /// Decorations that the shop marks as new, until the player has seen them.
    void checkNewMarkList();
    void addCheckedNewMarkList(int objectId) { m_checkedNewMarks.insert(objectId); }
    void saveNewMarkList() const;

    // --- Tables that features walk -------------------------------------------------------------------------

    Table<Item> m_items;
    std::map<std::string, std::unique_ptr<Object>> m_objectMap; ///< by code
    std::vector<Object*> m_shopList;
    Table<HouseGradeInfo> m_houseInfos;
    Table<ResidentInfo> m_residentInfos; ///< in the order that the player chose
    RESIDENT_SORT_MODE m_residentSortMode = SORT_NONE;
    Table<GachaInfo> m_gachaInfos;
    std::map<eADRewardType, stADRewardBaseInfo> m_adRewardInfos;
    std::set<int> m_shopNewObjectIds;

private:
    static constexpr int kNoVersion = -1;
    struct InfoLoadState
    {
        int tryCount = 0;
        std::atomic<int> loadedVersion = kNoVersion;
    };

    enum OBJECT_LIST
    {
        HOUSE_EXTERIORS,
        FIELDS_AND_PENS,
        ANIMALS,
        BUILDINGS,
        TREES,
        DECORATIONS,
        BUILTINS,
        OBSTACLES,
        EXPANDS,
        SIGN_DECORATIONS,
        OBJECT_LIST_COUNT
    };

    friend Singleton;
    DataMgr();
    ~DataMgr();

    /// In the background: the file, if one is given, and the versions that the server announces.
    void fetch(const InfoFile* info);
    void apply(const InfoFile& info, const Json::Value& document);
    void forget(INFO_FILE file);
    const InventoryExpand* getInventoryExpand(Item::INVENTORY_TYPE type, int grade) const;
    std::vector<Object*>* listOf(const Object& object);
    void addToShop(OBJECT_LIST list);
    std::vector<const GachaInfo*> getOfferedGachas() const;

    std::array<InfoLoadState, INFO_FILE_COUNT> m_infos;
    std::unique_ptr<BackgroundTask<Json::Value>> m_fetchTask; ///< see fetch()

    std::vector<int> m_needExps;
    std::vector<Reward> m_levelRewards;
    std::vector<std::pair<int, int>> m_orderCounts; ///< player level, more orders
    std::vector<InventoryExpand> m_inventoryExpands;
    std::unordered_map<int, Item*> m_itemsById;
    std::unordered_map<std::string, Item*> m_itemsByCode;

    std::unordered_map<int, Object*> m_objectsById;
    std::array<std::vector<Object*>, OBJECT_LIST_COUNT> m_objectLists;
    std::map<int, std::map<int, int>> m_priceSlots; ///< template, slot, price
    std::map<int, int> m_categoryOrders;
    Table<SignInfo> m_signInfos;
    std::unique_ptr<Object> m_blankObject;

    int m_iconLevel = 0; ///< whose icons are held
    std::vector<Ref<Texture>> m_icons;

    Table<WorkerInfo> m_expertWorkerInfos;
    Table<WorkerInfo> m_normalWorkerInfos;
    Table<Character> m_characters;

    Table<GachaTicketListInfo> m_gachaTicketInfos;

    Table<MasteryTemplate> m_masteryTemplates;
    std::map<int, std::vector<Reward>> m_predictFish;
    std::map<int, std::vector<Reward>> m_predictMine;

    Factors m_factors;
    JsonFactors m_jsonFactors;
    std::set<int> m_checkedNewMarks;
};
