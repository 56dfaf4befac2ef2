/*
 * Keeps what the event offers and what the player has of it. setInfo reads the description: the
 * building, its goods, bonuses, slot prices and products. setData then lays the player's amounts
 * and purchases over it, so it has to come later: it writes counts only into products that are
 * already there. userDataReset clears amounts and purchases but leaves the description. The
 * questions about the building and the shop are answered from these lists, and an unknown id gives
 * null, zero or false.
 */
#include "EventBuilding/EventBuildingEvent.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/priceKinds.h"
#include "Events/EventFields.h"

#include <cstdlib>
#include <optional>

namespace {

using Product = EventBuildingEventItem;
using ItemCurrency = EventBuildingEventItemCurrency;

// The index into m_currencies, counted from EVENT_BUILDING_1, which gives 0. Any other type is
// logged and gets no place, so that no caller indexes outside the array.
std::optional<std::size_t> placeOf(int type)
{
    if (type >= EVENT_BUILDING_1 && type <= EVENT_BUILDING_5)
        return type - EVENT_BUILDING_1;
    logAssert("Is Not EventBuildingShop Currency Type");
    return {};
}

/// From "price_type", "price_id" and "price_value", each with this ending.
Price readPrice(const Json::Value& entry, const std::string& ending)
{
    // An unknown type gets the id 0 but keeps its value. getCurrency has no place for that id and
    // answers 0, so a positive price of this kind cannot be met.
    const Price::Kind kind = Price::kindOf(json::text(entry, "price_type" + ending));
    return {kind, kind == Price::Other ? 0 : json::number(entry, "price_id" + ending),
            json::number(entry, "price_value" + ending)};
}

Product readProduct(const Json::Value& entry)
{
    Product product;
    product.id = json::number(entry, "id");
    product.buyLimit = json::number(entry, "buy_limit_count");
    product.product = readReward(entry, "product");
    // A price of 0 or less is dropped. A product with only a "_2" price thus has a single entry,
    // at index 0.
    for (const char* ending : {"_1", "_2"}) {
        Price price = readPrice(entry, ending);
        if (price.kind == Price::Currency) // the shop takes only those of the event
            price.kind = priceKinds::kEventCurrency;
        if (price.value > 0)
            product.prices.push_back(price);
    }
    // atoi makes 0 of a word that is no number. Such an id locks nothing unless a product has the
    // id 0.
    for (const Json::Value& id : json::list(entry, "unlock_buy_list"))
        product.unlockList.push_back(std::atoi(readWord(id).c_str()));
    product.orderSeq = json::number(entry, "order_seq");
    return product;
}

void sortRecipes(int objectId)
{
    // Reorders the list that the building in DataMgr itself holds, so others who read it see the
    // new order. Unlock level goes before id: level 3 with id 20 precedes level 5 with id 11.
    if (Object* building = DataMgr::instance()->getObject(objectId))
        std::ranges::sort(building->madeItems, {},
                          [](const Item* item) { return std::pair(item->unlockLevel, item->id); });
}

} // namespace

bool EventBuildingEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    // Each detail adds to the same lists, while buildingObjectId keeps the value of the last one.
    // Sorting waits until all details are read, because several may add prices for one object.
    for (const EventDetail& detail : detailsOf(event)) {
        readBuilding(detail.condition);
        for (const Json::Value& entry : json::list(detail.reward, "shop_product_list"))
            products.push_back(readProduct(entry));
    }
    sortByOrder(products);
    // Prices with an equal slot count stay in the order in which they were read.
    for (auto& [objectId, prices] : m_slotPrices)
        std::ranges::stable_sort(prices, {}, &ResidentSlotPrice::slotCount);
    return true;
}

void EventBuildingEvent::readBuilding(const Json::Value& condition)
{
    buildingObjectId = json::number(condition, "event_building_object_id");
    sortRecipes(buildingObjectId);
    for (const Json::Value& entry : json::list(condition, "event_building_item_to_currency_list"))
        itemCurrencies.push_back(
            {json::number(entry, "item_id"),
             static_cast<EVENT_CURRENCY_TYPE>(json::number(entry, "event_currency_id"))});

    const Json::Value& experts = json::list(condition, "building_resident_list");
    DataMgr::instance()->setAdminResidents(experts);
    for (const Json::Value& entry : experts)
        residentBonuses.push_back({json::number(entry, "object_id"), json::number(entry, "resident_id"),
                                   json::text(entry, "effect_type"), json::number(entry, "effect_value")});

    // These stay here: a past or a coming event may name the same building with other prices.
    for (const Json::Value& entry : json::list(condition, "building_resident_slot_list"))
        m_slotPrices[json::number(entry, "object_id")].push_back(
            {json::number(entry, "slot_count"), readPrice(entry, "")});
}

void EventBuildingEvent::userDataReset()
{
    m_currencies = {};
    for (EventBuildingEventItem& product : products)
        product.boughtCount = 0;
}

void EventBuildingEvent::setData(const Json::Value& state)
{
    traceJson("setData eventBuildignShop", state);
    // An empty state changes nothing: amounts and purchases stay as they were. To clear them, call
    // userDataReset.
    if (state.empty())
        return;
    readTutorialStep(state);
    // The keys count from 1 and the places from 0, so "EVENT_BUILDING_1" fills m_currencies[0].
    for (std::size_t i = 0; i < m_currencies.size(); ++i)
        m_currencies[i] = json::integer(state, "EVENT_BUILDING_" + std::to_string(i + 1));
    const auto counts = numberedMembers(state, "product_buy_info");
    for (Product& product : products) {
        // A product without an entry goes back to 0. The state thus replaces the counts entirely,
        // including those that the shop raised itself after an order.
        const NumberedMember* count = findEntry(counts, product.id, &NumberedMember::number);
        product.boughtCount = count ? json::number(count->value) : 0;
    }
    shopNoticeFlag = json::number(state, "shop_notice_flag");
}

// --- The building ------------------------------------------------------------------------------------------

EVENT_CURRENCY_TYPE EventBuildingEvent::getItemToCurrency(int itemId) const
{
    const ItemCurrency* entry = findEntry(itemCurrencies, itemId, &ItemCurrency::itemId);
    return entry ? entry->currency : EVENT_CURRENCY_NONE;
}

// When several items turn into one currency, the first in the list is returned.
int EventBuildingEvent::getCurrencyToItem(EVENT_CURRENCY_TYPE type) const
{
    const ItemCurrency* entry = findEntry(itemCurrencies, type, &ItemCurrency::currency);
    return entry ? entry->itemId : 0;
}

bool EventBuildingEvent::isResident(int residentId) const
{
    return findEntry(residentBonuses, residentId, &EventBuildingResidentBonus::residentId) != nullptr;
}

// The result points into residentBonuses, so it must not be kept across a change of that list.
const EventBuildingResidentBonus* EventBuildingEvent::getResidentBonus(int objectId, int residentId) const
{
    const auto found = std::ranges::find_if(residentBonuses, [=](const EventBuildingResidentBonus& bonus) {
        return bonus.objectId == objectId && bonus.residentId == residentId;
    });
    return found == residentBonuses.end() ? nullptr : &*found;
}

const std::vector<ResidentSlotPrice>* EventBuildingEvent::getResidentSlotPrices(int objectId) const
{
    const auto found = m_slotPrices.find(objectId);
    return found == m_slotPrices.end() ? nullptr : &found->second;
}

std::int64_t EventBuildingEvent::getCurrency(EVENT_CURRENCY_TYPE type) const
{
    const auto place = placeOf(type);
    return place ? std::int64_t{m_currencies[*place]} : 0;
}

void EventBuildingEvent::addCurrency(EVENT_CURRENCY_TYPE type, int delta)
{
    if (const auto place = placeOf(type))
        m_currencies[*place] = m_currencies[*place] + delta;
}

// --- The shop ----------------------------------------------------------------------------------------------

Product* EventBuildingEvent::getItem(int index)
{
    return entryAt(products, index);
}

Product* EventBuildingEvent::getItemById(int id)
{
    return findEntry(products, id, &Product::id);
}

bool EventBuildingEvent::isCurrnecyState(const Product* product) const
{
    if (!product)
        return false;
    // Prices of 30 and 50 in one currency are due as 80. A player with 60 is refused, though he
    // could pay either one alone. A product without prices passes, as nothing is due.
    std::map<int, std::int64_t> due; // both prices may be in one currency
    for (const Price& price : product->prices)
        due[price.id] += price.value;
    return std::ranges::all_of(due, [this](const auto& sum) {
        return getCurrency(static_cast<EVENT_CURRENCY_TYPE>(sum.first)) >= sum.second;
    });
}

bool EventBuildingEvent::isPurchased(int productId) const
{
    const Product* product = findEntry(products, productId, &Product::id);
    return product && product->boughtCount > 0;
}

bool EventBuildingEvent::isPurchaseEnabled(const Product* product) const
{
    // Null needs its own check: the count below is 0 for it, which would read as nothing left to
    // buy.
    return product && isPurchaseEnabledLeftCount(product) == 0;
}

int EventBuildingEvent::isPurchaseEnabledLeftCount(const Product* product) const
{
    if (!product)
        return 0;
    const auto isMissing = [this](int id) {
        // An id that the shop does not sell is left out, or the product could never be unlocked.
        // With an unlock list of 3, 4 and 9, where 3 is bought and 9 is not on sale, only 4 is
        // missing and the count is 1.
        return findEntry(products, id, &Product::id) && !isPurchased(id);
    };
    return static_cast<int>(std::ranges::count_if(product->unlockList, isMissing));
}

bool EventBuildingEvent::canPurchaseEnabled(int productId) const
{
    return std::ranges::any_of(products, [productId](const Product& other) {
        // A product that names itself in its own unlock list does not count as waiting for
        // another.
        return other.id != productId && std::ranges::count(other.unlockList, productId) > 0;
    });
}
