// What can stand on the farm: prices, unlocks, and the lists of the shop.
#include "Data/DataMgr.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"
#include "engine/Texture.h"

#include <algorithm>
#include <tuple>

namespace {

constexpr int kFirstLevelThatLooksAhead = 8;
constexpr int kLevelsAhead = 4;
// Below this level setShopList leaves the exteriors out altogether.
constexpr int kFirstLevelWithExteriors = 31;
constexpr std::size_t kShopRow = 4;
// The first slot has no price in the data: the keys begin with "slot2".
constexpr int kFirstPricedSlot = 2;

const char* const kExterior = "HOUSE_EXTERIOR";

/// Whatever is not counted is there from its level on, as often as the player likes.
bool isCounted(const Object& object)
{
    return object.type != "SIGN_DECORATION" && object.type != kExterior && object.type != "DECORATION";
}

// Fills just what stands in the object's own row. Prices, unlocks and the prices of resident slots
// are added later by setObjectPrices, setUnlockInfo and setBuildingResidentSlotPrices, which look
// the object up and so need setObjects to have run.
std::unique_ptr<Object> readObject(const Json::Value& row)
{
    auto object = std::make_unique<Object>();
    object->id = json::number(row, "object_id");
    object->code = json::text(row, "object_code");
    object->uiFile = json::text(row, "bryn");
    object->type = json::text(row, "object_type");
    object->parentObjectId = json::number(row, "parent_object_id");
    object->visible = json::flag(row, "is_visible");
    object->openExp = json::number(row, "open_exp");
    object->buildTime = json::number(row, "build_time");
    object->slotMin = json::number(row, "slot_min");
    object->slotMax = json::number(row, "slot_max");
    object->orderSeq = json::number(row, "order_seq");
    object->setCategoryId = json::number(row, "set_category_id");
    object->flashGem = json::number(row, "flash_gem");
    object->deleteExp = json::number(row, "delete_exp");
    object->priceSlotId = json::number(row, "price_slot_id");
    object->makePriceRule = Object::toPriceRule(json::text(row, "price_make_type"));
    object->deletePriceRule = Object::toPriceRule(json::text(row, "price_delete_type"));
    object->masteryId = json::number(row, "mastery_id");
    return object;
}

/// How many copies a player of the level may own; nothing while there is none to have.
std::optional<int> unlockedCount(const Object& object, int level)
{
    // An invisible object counts as soon as the player has a copy to put up; until then it is
    // treated as not unlocked, whatever its unlocks say.
    if (!object.visible && InventoryMgr::instance()->getObjectCount(object.id).mappable == 0)
        return {};
    int count = 0;
    for (const ObjectUnlock& unlock : object.unlocks) {
        // Stopping here relies on unlocks being in order of level, which setUnlockInfo sees to by
        // sorting them.
        if (unlock.level > level)
            break;
        // A result of 0 does not mean "none": it says that the object is unlocked and has no
        // limit. No result at all means that it is still locked.
        if (!isCounted(object))
            return 0;
        count += unlock.count;
    }
    // The counts of all reached unlocks add up. With 2 copies at level 1 and 3 more at level 5, a
    // player of level 4 may own 2 and one of level 5 may own 5.
    return count > 0 ? std::optional(count) : std::nullopt;
}

/// From a certain level on, the shop also shows what the next levels will bring.
bool isOnShopAt(const Object& object, int level)
{
    // At level 7 the shop shows what level 7 has; at level 8 it already shows everything up to
    // level 12.
    const int last = level < kFirstLevelThatLooksAhead ? level : level + kLevelsAhead;
    // Asks whether there is a result, not whether it is above 0, because decorations answer with 0
    // when they are unlocked.
    return unlockedCount(object, last).has_value();
}

/// An exterior without a price cannot be bought, only put up again.
bool isExteriorToBuy(const Object& object)
{
    // The first price decides, and setObjectPrices keeps prices in the order of the data.
    return !object.makePrices.empty() && object.makePrices.front().value != 0;
}

// Uses the player's level and belongings of this moment. An exterior that has no price is listed
// only for somebody who owns it, whether it is put up or stored.
bool isOffered(const Object& object)
{
    if (!isOnShopAt(object, InventoryMgr::instance()->getLevel()))
        return false;
    if (object.type != kExterior || isExteriorToBuy(object))
        return true;
    const ObjectCount owned = InventoryMgr::instance()->getObjectCount(object.id);
    return owned.mapped != 0 || owned.mappable != 0;
}

} // namespace

ObjectKind::PRICE_RULE ObjectKind::toPriceRule(const std::string& text)
{
    if (text == "COUNT")
        return BY_COUNT;
    if (text == "INCREASE")
        return INCREASE;
    return text == "STATIC" ? STATIC : NO_RULE;
}

ObjectPrice readObjectPrice(const Json::Value& row)
{
    ObjectPrice price;
    price.kind = Price::kindOf(json::text(row, "type"));
    // A price of an unknown kind is logged but still returned with its value and counts; just its
    // id is not read.
    if (price.kind != Price::Other)
        price.id = json::number(row, "type_id");
    else
        logError("Unknown object price type in setObjectPrices.");
    price.value = json::number(row, "value");
    price.objectCountMin = json::number(row, "object_count_min");
    price.objectCountMax = json::number(row, "object_count_max");
    price.increase = json::number(row, "increase");
    return price;
}

// --- Objects -----------------------------------------------------------------------------------------------

void DataMgr::setObjects(const Json::Value& section)
{
    // The shop and the object lists hold plain pointers to objects that m_objectMap owns, so they
    // are emptied before the objects go.
    m_shopList.clear();
    for (std::vector<Object*>& list : m_objectLists)
        list.clear();
    m_objectsById.clear();
    m_objectMap.clear();

    for (const Json::Value& row : section) {
        std::unique_ptr<Object> read = readObject(row);
        std::vector<Object*>* list = listOf(*read);
        // A visible object needs a list to be shown in, so one of unknown type is dropped. An
        // invisible one is kept even without a list, and getObject still finds it.
        if (read->visible && !list) {
            logAssert("Unknown object_type.");
            continue;
        }
        // The first row with a code wins. A repeated one is not stored, and isNew keeps the older
        // object from entering its list twice. The list had to be found before this line, since
        // the object is moved away here.
        const auto [place, isNew] = m_objectMap.try_emplace(read->code, std::move(read));
        if (isNew && place->second->visible)
            list->push_back(place->second.get());
    }
    // Built from the finished map, so that the index holds only objects that were really kept. The
    // lists are still in the order of the data here; sortObjects puts them in order later.
    for (const auto& [code, object] : m_objectMap)
        m_objectsById.emplace(object->id, object.get());
}

// Several types may share a list, as fields and pens do. A type without an entry gives null, which
// callers have to check. The pointer is to the member list itself, so adding through it changes
// what the shop is built from.
std::vector<Object*>* DataMgr::listOf(const Object& object)
{
    static const std::map<std::string, OBJECT_LIST> lists = {
        {kExterior, HOUSE_EXTERIORS},
        {"FIELD", FIELDS_AND_PENS},
        {"PEN", FIELDS_AND_PENS},
        {"ANIMAL", ANIMALS},
        {"BUILDING", BUILDINGS},
        {"TREE", TREES},
        {"DECORATION", DECORATIONS},
        {"BUILTIN", BUILTINS},
        {"INVENTORY", BUILTINS},
        {"FIXED_BUILDING", BUILTINS},
        {"OBSTACLE", OBSTACLES},
        {"EXPAND", EXPANDS},
        {"SIGN_DECORATION", SIGN_DECORATIONS},
    };
    const auto list = lists.find(object.type);
    return list != lists.end() ? &m_objectLists[list->second] : nullptr;
}

// An unknown id gives null without a log entry, so the callers decide whether that is an error.
Object* DataMgr::getObject(int id) const
{
    const auto found = m_objectsById.find(id);
    return found != m_objectsById.end() ? found->second : nullptr;
}

Object* DataMgr::getObject(const std::string& code) const
{
    const auto found = m_objectMap.find(code);
    return found != m_objectMap.end() ? found->second.get() : nullptr;
}

void DataMgr::setSignObjectListInfo(const Json::Value& section)
{
    m_signInfos.clear();
    for (const Json::Value& row : section) {
        auto info = std::make_unique<SignInfo>();
        info->objectId = json::number(row, "object_id");
        for (const Json::Value& sign : json::list(row, "sign_object_info_list"))
            info->images.emplace_back(json::number(sign, "sign_id"), json::text(sign, "image_text") + ".png");
        // Signs without pictures are left out, because getImageName falls back to the first
        // picture and needs one to be there.
        if (!info->images.empty())
            m_signInfos.push_back(std::move(info));
    }
}

const SignInfo* DataMgr::getSignObjectInfo(int objectId) const
{
    for (const auto& info : m_signInfos)
        if (info->objectId == objectId)
            return info.get();
    return nullptr;
}

void DataMgr::setHouseInfo(const Json::Value& section)
{
    m_houseInfos.clear();
    // The unlock level is not part of these rows; setUnlockInfo writes it, so the houses have to
    // be read before the unlocks.
    for (const Json::Value& row : section)
        m_houseInfos.push_back(std::make_unique<HouseGradeInfo>(HouseGradeInfo{
            .grade = json::number(row, "grade"),
            .price = Price::read(json::member(row, "price")),
            .slotCount = json::number(row, "slot_count"),
        }));
}

const HouseGradeInfo* DataMgr::getHouseInfo(int grade) const
{
    for (const auto& info : m_houseInfos)
        if (info->grade == grade)
            return info.get();
    return nullptr;
}

bool DataMgr::isMaxHouseGrade(int grade) const
{
    // Takes the grades to run from 1 without gaps: with five entries, 5 is the highest grade.
    return grade == static_cast<int>(m_houseInfos.size());
}

// --- Prices ------------------------------------------------------------------------------------------------

void DataMgr::setObjectPrices(const Json::Value& section, bool forDeleting)
{
    // Chooses which of the two price lists this call fills. That list is emptied for all objects
    // first, while the other one stays as it is, so both kinds can be loaded in either order.
    const auto prices = forDeleting ? &Object::deletePrices : &Object::makePrices;
    for (const auto& [code, object] : m_objectMap)
        (object.get()->*prices).clear();
    for (const Json::Value& row : section) {
        const int id = json::number(row, "object_id");
        if (Object* object = getObject(id))
            (object->*prices).push_back(readObjectPrice(row));
        else
            logError(make_string::format("Unknown object_price id:%d", id));
    }
}

void DataMgr::setObjectPriceSlot(const Json::Value& section)
{
    m_priceSlots.clear();
    for (const Json::Value& row : section) {
        std::map<int, int> prices;
        // The count is of priced slots, not the number of the last one: a count of 3 reads
        // "slot2", "slot3" and "slot4".
        const int end = kFirstPricedSlot + json::number(row, "price_slot_count");
        for (int slot = kFirstPricedSlot; slot < end; ++slot)
            prices[slot] = json::number(row, "slot" + std::to_string(slot));
        m_priceSlots.emplace(json::number(row, "price_slot_id"), std::move(prices));
    }
}

// Returns 0 after an assertion if the template or the slot is unknown. Slot 1 is such a case, as
// the prices start with slot 2.
int DataMgr::getObjectPriceSlot(int templateId, int slot) const
{
    const auto prices = m_priceSlots.find(templateId);
    if (prices == m_priceSlots.end()) {
        logAssert("Slot template not found!");
        return 0;
    }
    const auto price = prices->second.find(slot);
    if (price == prices->second.end()) {
        logAssert("Slot price not found!");
        return 0;
    }
    return price->second;
}

// --- Unlocks -----------------------------------------------------------------------------------------------

void DataMgr::setUnlockInfo(const Json::Value& section)
{
    // Old unlocks are removed first, because the rows below are added to what is there and a
    // second load would double the counts. Items, objects and houses must already be loaded, since
    // the rows only refer to them by id or grade.
    m_orderCounts.clear();
    for (const auto& item : m_items)
        item->unlockLevel = 1;
    for (const auto& [code, object] : m_objectMap)
        object->unlocks.clear();

    for (const Json::Value& row : section) {
        const std::string type = json::text(row, "type");
        const int target = json::number(row, "target_id");
        const int level = json::number(row, "user_level");
        const int count = json::number(row, "count");
        if (type == "ITEM") {
            if (Item* item = getItem(target))
                item->unlockLevel = level;
        } else if (type == "OBJECT") {
            // An object may have many rows, each adding copies from its level on. For an item
            // there is one level, so the last row wins.
            if (Object* object = getObject(target))
                object->unlocks.push_back({level, count});
            else
                ScreenLog::instance()->log(kLogTrace, "Object not found.");
        } else if (type == "ORDER_COUNT") {
            // The fields are looked at again because a missing one cannot be told from its number,
            // and a row lacking either gives no order count.
            if (!json::member(row, "user_level").isNull() && !json::member(row, "count").isNull())
                m_orderCounts.emplace_back(level, count);
        } else if (type == "HOUSE") {
            for (const auto& house : m_houseInfos)
                if (house->grade == target)
                    house->unlockLevel = level;
        }
    }

    // Needs the levels set by the loop above, so it comes after it. Items of the same level keep
    // their order.
    const auto byLevel = [](const Item* a, const Item* b) { return a->unlockLevel < b->unlockLevel; };
    for (const auto& [code, object] : m_objectMap) {
        std::sort(object->unlocks.begin(), object->unlocks.end());
        std::stable_sort(object->madeItems.begin(), object->madeItems.end(), byLevel);
    }
    sortObjects();
}

// No value means unknown or still locked, and 0 means unlocked without a limit, so the caller must
// not treat the two alike.
std::optional<int> DataMgr::getUnlockedObjectCount(int id, int level) const
{
    const Object* object = getObject(id);
    return object ? unlockedCount(*object, level) : std::nullopt;
}

int DataMgr::getObjectUnlockLevel(int id) const
{
    const Object* object = getObject(id);
    if (!object)
        return 1;
    // The unlocks are sorted, so the first one has the lowest level. Level 1 is the answer for an
    // unknown object, and also for one without unlocks, though that one is reported.
    if (!object->unlocks.empty())
        return object->unlocks.front().level;
    logAssert("Invalid object unlock count");
    return 1;
}

// Gives what this very level brings, not everything up to it. The number is what the unlock adds,
// so with 2 copies at level 1 and 3 at level 5, level 5 gives 3 and level 4 gives nothing.
std::vector<std::pair<Object*, int>> DataMgr::getUnlockedObjects(int level) const
{
    std::vector<std::pair<Object*, int>> objects;
    for (const auto& [code, object] : m_objectMap)
        for (const ObjectUnlock& unlock : object->unlocks)
            if (unlock.level == level)
                objects.emplace_back(object.get(), unlock.count);
    return objects;
}

void DataMgr::preloadUnlockedIcons(int level)
{
    if (level == m_iconLevel)
        return;
    // Set before any loading starts, because the callbacks compare their level with it.
    m_iconLevel = level;
    m_icons.clear();
    const auto load = [this, level](const std::string& code, const std::string& kind) {
        Textures::loadLater(code + "_icon.png", [this, level, kind](Ref<Texture> icon) {
            if (!icon)
                logError(kind + "TextureCallback texture is null.");
            else if (level == m_iconLevel)
                m_icons.push_back(icon);
        });
    };
    for (const Item* item : getUnlockedItems(level))
        load(item->code, "item");
    for (const auto& [object, count] : getUnlockedObjects(level))
        load(object->code, "object");
}

// --- The shop ----------------------------------------------------------------------------------------------

void DataMgr::setDecoCategoryInfo(const Json::Value& section)
{
    m_categoryOrders.clear();
    for (const Json::Value& row : section)
        m_categoryOrders.emplace(json::number(row, "set_category_id"), json::number(row, "order_seq"));
    // The order of the decorations depends on the categories just read, so they are sorted anew.
    sortObjects();
}

int DataMgr::getCategoryOrder(int categoryId) const
{
    const auto order = m_categoryOrders.find(categoryId);
    // A category without an entry gets 0 and so comes before those with a positive order.
    return order != m_categoryOrders.end() ? order->second : 0;
}

void DataMgr::sortObjects()
{
    const auto bySequence = [](const Object* a, const Object* b) { return a->orderSeq < b->orderSeq; };
    for (const OBJECT_LIST list : {HOUSE_EXTERIORS, FIELDS_AND_PENS, ANIMALS, BUILDINGS, TREES})
        std::stable_sort(m_objectLists[list].begin(), m_objectLists[list].end(), bySequence);

    // Each category stays together, and what has none comes last.
    const auto place = [this](const Object* object) {
        const int category = object->setCategoryId;
        // Compared from left to right, and false is less than true, so objects without a category
        // go last. The category id follows its order to keep two categories of equal order from
        // mixing. If category 5 has order 1 and category 3 has order 2, the result is 5, then 3,
        // then the rest.
        return std::tuple(category == 0, getCategoryOrder(category), category, object->orderSeq);
    };
    const auto byCategory = [&](const Object* a, const Object* b) { return place(a) < place(b); };
    for (const OBJECT_LIST list : {DECORATIONS, SIGN_DECORATIONS})
        std::stable_sort(m_objectLists[list].begin(), m_objectLists[list].end(), byCategory);
}

// Asks about the level alone. Whether an exterior can be bought or is owned matters only to
// isOffered, so an object may pass here and still be missing from the shop list.
bool DataMgr::isVisibleOnShop(int id, int level) const
{
    const Object* object = getObject(id);
    return object && isOnShopAt(*object, level);
}

// The list is a snapshot of the player's level and belongings, so it has to be built again when
// these change. The calls below fix the order of the sections.
void DataMgr::setShopList()
{
    m_shopList.clear();
    if (InventoryMgr::instance()->getLevel() >= kFirstLevelWithExteriors)
        addToShop(HOUSE_EXTERIORS);
    for (const OBJECT_LIST list : {FIELDS_AND_PENS, ANIMALS, BUILDINGS, TREES, SIGN_DECORATIONS, DECORATIONS})
        addToShop(list);
}

void DataMgr::addToShop(OBJECT_LIST list)
{
    for (Object* object : m_objectLists[list])
        if (isOffered(*object))
            m_shopList.push_back(object);
    // Fills the last row so that the next section starts on a new one: six objects get two blanks.
    // An empty section adds nothing, as the list already ends with a full row. The blanks are all
    // the same object, so the list can hold it many times.
    while (m_shopList.size() % kShopRow != 0)
        m_shopList.push_back(m_blankObject.get());
}

// Call this when the stored count of an object changes. An invisible object enters its list with
// the first stored copy and leaves it with the last. Visible objects other than exteriors are
// there anyway and need nothing.
void DataMgr::arrangeInvisibleObject(Object* object, int storedCount)
{
    const bool isExterior = object->type == kExterior;
    if (object->visible && !isExterior)
        return;
    std::vector<Object*>* list = listOf(*object);
    if (!list) {
        logAssert("Unknown object type in DataMgr::insertObject.");
        return;
    }
    const auto place = std::find(list->begin(), list->end(), object);
    if (storedCount >= 1 && place == list->end()) {
        list->push_back(object);
        // The new object was put at the end, so the list has to be sorted before the shop is built
        // from it.
        sortObjects();
    } else if (storedCount < 1 && place != list->end() && !isExterior) {
        list->erase(place);
    }
    // Exteriors come this far even if their list did not change, because owning one can decide
    // whether isOffered lets it in.
    setShopList();
}

const std::string& SignInfo::getImageName(int signId) const
{
    // Searches from the end, so the last picture given for a sign wins. An unknown sign gets the
    // first picture, which requires a list that is not empty.
    const auto last =
        std::find_if(images.rbegin(), images.rend(), [=](auto& image) { return image.first == signId; });
    return last == images.rend() ? images.front().second : last->second;
}
