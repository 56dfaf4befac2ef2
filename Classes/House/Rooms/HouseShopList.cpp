/*
 * Keeps the two lists of the house shop, things for the room and goods for room coins, and the
 * marks on what is new. Things pass through setShopItemList, which sorts them and pads them into
 * rows of four; goods are sorted by their order alone. The ids in m_newIds less those in
 * m_seenNewIds decide which entries get a mark. Both lists feed the number that the HUD shows, so
 * the methods that change marks end by refreshing it.
 */
#include "House/Rooms/HouseShopList.h"

#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Data/seenMarks.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"

#include <algorithm>
#include <limits>

namespace {

constexpr const char* kSeenFile = "house_new_marked_list";
constexpr int kPerRow = 4;
// As an order number this puts a thing that the shop does not sell at the end of its category.
constexpr int kBehindAll = std::numeric_limits<int>::max() - 1;
constexpr std::string_view kCategories[] = {"HOUSE_HOUSE",
                                            "HOUSE_TILE",
                                            "HOUSE_WALL",
                                            "HOUSE_WALL_DECO",
                                            "HOUSE_RUG_DECO",
                                            "HOUSE_TILE_DECO",
                                            "HOUSE_BUILDING_TILE_DECO"};

// The sort key: first the place of the category in kCategories, then the order number. A
// HOUSE_WALL with order 5 gives (2, 5) and comes before a HOUSE_WALL_DECO with order 1, which
// gives (3, 1).
auto placeOf(const HouseShopItem& item)
{
    return std::pair(std::ranges::find(kCategories, item.category) - std::begin(kCategories), item.orderSeq);
}

bool isListed(const std::string& category)
{
    if (std::ranges::count(kCategories, category) > 0)
        return true;
    return logAssert("Unknown HouseItem Type"), false;
}

template <class Field>
HouseShopItem* findItem(std::vector<HouseShopItem>& items, Field field, int value)
{
    const auto found = std::ranges::find(items, value, field);
    // The value 0 finds nothing, so that a blank entry, whose object id is 0, is not taken for a
    // real one. The pointer leads into the vector and is void once that is changed.
    return found == items.end() || value == 0 ? nullptr : &*found;
}

HouseShopItem thingOf(const HouseObject& kind, int orderSeq)
{
    HouseShopItem item;
    item.goods.type = "HOUSE_OBJECT";
    item.goods.id = kind.id;
    item.category = kind.type;
    item.orderSeq = orderSeq;
    return item;
}

HouseShopItem readGoods(const Json::Value& row)
{
    HouseShopItem item;
    item.kind = HOUSE_SHOP_ROOM_COIN;
    item.goods = Reward::read(json::member(row, "goods"));
    item.shopId = json::number(row, "shop_id");
    item.category = json::text(row, "tag_category");
    item.orderSeq = json::number(row, "order_seq");
    const Json::Value& price = json::member(row, "price_default");
    // Only the Price part of item.price is assigned here; the id may still be replaced below.
    static_cast<Price&>(item.price) = Price::read(price);
    if (!json::member(price, "type_id").empty()) // it may go by this name, too
        item.price.id = json::number(price, "type_id");
    item.salePrice = json::number(row, "price_sale");
    item.salePercent = json::number(row, "sale_percent");
    item.goodsLimit = json::number(row, "goods_limit");
    return item;
}

} // namespace

// --- Things for the room -----------------------------------------------------------------------------------

void HouseShopList::setShopItems(const Json::Value& list)
{
    std::vector<HouseShopItem> items;
    for (const Json::Value& row : list) {
        const HouseObject* kind = HouseMgr::instance()->getObject(json::number(row, "object_id"));
        if (!kind)
            logAssert("House object is Null.");
        else if (json::flag(row, "is_visible") && isListed(kind->type))
            items.push_back(thingOf(*kind, json::number(row, "order_seq")));
    }
    setShopItemList(std::move(items));
}

void HouseShopList::setShopItemList(std::vector<HouseShopItem> items)
{
    // Blank entries of an earlier layout are dropped first, so a list that has been padded before
    // may be passed in again.
    std::erase_if(items, [](const HouseShopItem& item) { return item.objectId() == 0; });
    // Being stable, the sort keeps entries with the same category and order number in the order in
    // which they came.
    std::ranges::stable_sort(items, {}, placeOf);
    m_shopItems.clear();
    for (HouseShopItem& item : items) {
        // Rounds the size up to a full row before a new category begins. After five tiles, (5 + 3)
        // / 4 * 4 = 8, so the first wall gets index 8 and three blanks stand before it. A size of
        // 8 stays 8.
        if (!m_shopItems.empty() && m_shopItems.back().category != item.category)
            m_shopItems.resize((m_shopItems.size() + kPerRow - 1) / kPerRow * kPerRow);
        m_shopItems.push_back(std::move(item));
    }
    m_shopItems.resize((m_shopItems.size() + kPerRow - 1) / kPerRow * kPerRow);
}

void HouseShopList::arrangeInvisibleObject(const HouseObject* kind, int stored)
{
    // There is nothing to do for a thing that the shop sells, or when the list already agrees with
    // the store: listed with some stored, or not listed with none.
    if (kind->visible || (stored > 0) == (getShopItem(kind->id) != nullptr))
        return;
    // The entries are moved out and back, so they keep their marks, but pointers to them from
    // before this call are void.
    std::vector<HouseShopItem> items = std::move(m_shopItems);
    if (stored <= 0)
        std::erase_if(items, [kind](const HouseShopItem& item) { return item.objectId() == kind->id; });
    else if (isListed(kind->type))
        items.push_back(thingOf(*kind, kBehindAll));
    setShopItemList(std::move(items));
}

HouseShopItem* HouseShopList::getShopItem(int objectId)
{
    return findItem(m_shopItems, &HouseShopItem::objectId, objectId);
}

// Null only for an index outside the list. A blank entry that fills a row is returned like the
// others, so its object id is 0.
HouseShopItem* HouseShopList::getShopItemIdx(int index)
{
    return index >= 0 && index < std::ssize(m_shopItems) ? &m_shopItems[index] : nullptr;
}

bool HouseShopList::isUnlockedItem(int objectId, int level) const
{
    const HouseObject* kind = HouseMgr::instance()->getObject(objectId);
    if (!kind)
        logAssert("Invalid HouseObject type");
    return kind && level >= kind->unlockLevel;
}

// --- Goods for room coins ----------------------------------------------------------------------------------

void HouseShopList::setRoomCoinShopItems(const Json::Value& result)
{
    m_roomCoinItems.clear();
    for (const Json::Value& row : json::member(result, "shop_list"))
        m_roomCoinItems.push_back(readGoods(row));
    const Json::Value& bought = json::member(result, "shop_user_buy_list");
    // The time and the counts come from the player's own part of the reply, not from the list of
    // goods.
    m_roomCoinResetTime = readTime(bought, "next_reset_time");
    // The goods must have been read by now, since the counts are matched to them by shop id. A
    // count for goods that are not listed is skipped.
    for (const Json::Value& row : json::list(bought, "value"))
        if (HouseShopItem* item = getRoomCoinShopItem(json::number(row, "shop_id")))
            item->boughtCount = json::number(row, "count");
    std::ranges::stable_sort(m_roomCoinItems, {}, &HouseShopItem::orderSeq);
}

HouseShopItem* HouseShopList::getRoomCoinShopItem(int shopId)
{
    return findItem(m_roomCoinItems, &HouseShopItem::shopId, shopId);
}

// --- What is new -------------------------------------------------------------------------------------------

void HouseShopList::forgetNewIds()
{
    m_newIds.clear();
    m_seenNewIds.clear();
}

void HouseShopList::checkNewMarkList()
{
    // Joins what was saved with what has been seen since, then drops ids that are no longer new,
    // so the file does not grow for ever. With new ids {5, 7} and saved ids {3, 5}, {5} remains
    // and 7 gets the mark. m_newIds must be filled before this, or the seen ids would be lost.
    m_seenNewIds.merge(seenMarks::load(kSeenFile));
    std::erase_if(m_seenNewIds, [this](int id) { return !m_newIds.contains(id); });
    refreshNewMarkList();
    saveNewMarkList();
}

void HouseShopList::refreshNewMarkList()
{
    for (const int id : m_newIds) {
        const HouseObject* kind = HouseMgr::instance()->getObject(id);
        // A thing that the shop does not sell gets no mark, even while it is listed because some
        // are in the store. An id without a thing goes on, as it may be a shop id.
        if (m_seenNewIds.contains(id) || (kind && !kind->visible))
            continue;
        // Things are searched first: a number that is both an object id and a shop id marks the
        // thing.
        HouseShopItem* item = getShopItem(id);
        if (!item)
            item = getRoomCoinShopItem(id);
        if (item)
            item->isNew = true;
    }
    showShopNewMark();
}

void HouseShopList::saveNewMarkList() const
{
    seenMarks::save(kSeenFile, m_seenNewIds);
}

void HouseShopList::addCheckedNewMarkList(int id)
{
    // Ids that are not new are ignored, which keeps m_seenNewIds within m_newIds.
    if (m_newIds.contains(id))
        m_seenNewIds.insert(id);
}

void HouseShopList::setObjectNew(int objectId, bool isNew)
{
    HouseShopItem* item = getShopItem(objectId);
    if (!item || item->isNew == isNew)
        return;
    item->isNew = isNew;
    showShopNewMark();
}

void HouseShopList::clearNewMarks()
{
    for (std::vector<HouseShopItem>* items : {&m_shopItems, &m_roomCoinItems})
        for (HouseShopItem& item : *items) {
            // The mark goes only if the entry was seen on this visit. This has to read isNewSeen
            // before the next line resets it for the following visit.
            item.isNew = item.isNew && !item.isNewSeen;
            item.isNewSeen = item.isJustBought = false;
        }
    saveNewMarkList();
    showShopNewMark();
}

/// Before there is a HUD, nothing is shown: whoever makes one refreshes the marks.
void HouseShopList::showShopNewMark() const
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    if (HouseHUD* hud = stage ? stage->houseHUD() : nullptr)
        hud->setShopNewMark(static_cast<int>(std::ranges::count_if(m_shopItems, &HouseShopItem::isNew) +
                                             std::ranges::count_if(m_roomCoinItems, &HouseShopItem::isNew)));
}
