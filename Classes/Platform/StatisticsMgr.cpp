/*
 * Works out the figures that go with a money event: which analytics tag a currency has, how a
 * change falls on the paid and free parts, and what is left afterwards. reportUse and reportGain
 * hand the figures straight to a reason, while the setMoneyVariation overloads keep them in
 * m_variation. reportUse counts from the holdings before the spending and reportGain from those
 * after the reward, so each has to be called on its own side of the change. The remaining lookups
 * turn a maker into a reason text and a price list into item words.
 */
#include "Platform/StatisticsMgr.h"

#include "Base/ScreenLog.h"
#include "Buildings/Building.h"
#include "Buildings/UnlockObjectUI.h"
#include "Data/CurrencyInfo.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Gacha/GachaPopup.h"
#include "Growing/Livestock.h"
#include "House/Residents/HouseResidentEditUI.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Shops/HouseExpandShopPopupUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "MapObjects/MapObject.h"
#include "MiniEvents/RouletteUI.h"
#include "Orders/MassOrderUI.h"
#include "Orders/NPCOrderUI.h"
#include "Orders/OrderBoardUI.h"
#include "Residents/ResidentEditUI.h"

#include <algorithm>
#include <limits>
#include <optional>

namespace {

using Caller = PlumvexCaller;

InventoryMgr* wallet()
{
    return InventoryMgr::instance();
}

/// None for what the analytics do not follow.
std::optional<Caller::MONEY_TAG> tagOf(CURRENCY_TYPE type)
{
    // A currency that is unknown, or whose moneyTag is 0, counts as not followed.
    const CurrencyInfo* info = CurrencyInfo::find(type);
    return info && info->moneyTag != 0 ? std::optional(Caller::MONEY_TAG{info->moneyTag}) : std::nullopt;
}

bool waitsForReply(CURRENCY_TYPE type)
{
    const CurrencyInfo* info = CurrencyInfo::find(type);
    return info && info->waitsForReply;
}

// Adds in 64 bits and clamps, because signed int overflow is undefined: 2147483647 plus 1 stays
// 2147483647.
int sum(int held, int delta)
{
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(
        std::clamp<std::int64_t>(std::int64_t{held} + delta, Limits::min(), Limits::max()));
}

// Only gems are split into paid and free. Another currency counts as free in full, which is why
// paidPart gives 0 for it.
int freePart(CURRENCY_TYPE type)
{
    return type == CURRENCY_GEM ? wallet()->getFreeGem() : payment::held(payment::currency(type, 0));
}

int paidPart(CURRENCY_TYPE type)
{
    return type == CURRENCY_GEM ? wallet()->getPaidGem() : 0;
}

/// Of a change that is still to come.
MoneyVariation variationOf(CURRENCY_TYPE type, int delta)
{
    if (type != CURRENCY_GEM || delta >= 0)
        return {type, 0, paidPart(type), delta, sum(freePart(type), delta)};
    // getUseGem works with positive amounts, so the signs are turned here. With 10 paid and 50
    // free gems, a delta of -25 gives a paid change of -10 leaving 0, and a free change of -15
    // leaving 35.
    MoneyVariation gems;
    StatisticsMgr::getUseGem(-delta, &gems);
    gems.paidChange = -gems.paidChange;
    gems.freeChange = -gems.freeChange;
    return gems;
}

// Without a record for the id, after keeps the value it had, so a caller that ignores the result
// must have set it beforehand.
bool counterAfter(int id, int delta, int& after)
{
    if (!wallet()->hasUserHouseShareData(id))
        return false;
    after = sum(wallet()->getUserHouseShareData(id), delta);
    return true;
}

bool listItems(const PriceList& prices, std::string* out, std::string (*wordFor)(int itemId))
{
    std::string list;
    // Entries that are not items, and items without a word, are skipped. Each word is followed by
    // a comma, the last one too: the ids 101 and 205 give "101,205,".
    for (const Price& price : prices)
        if (const std::string word = price.kind == Price::Item ? wordFor(price.id) : ""; !word.empty())
            list += word + ",";
    if (!out || list.empty())
        return false;
    *out = list;
    return true;
}

} // namespace

// --- The figures of an event -------------------------------------------------------------------------------

void StatisticsMgr::reportUse(Caller::MoneyReason reason, CURRENCY_TYPE currency, int amount,
                              const std::string& detail)
{
    const auto tag = tagOf(currency);
    if (!tag)
        return;
    const MoneyVariation use = variationOf(currency, -amount);
    // With 20 coins held and 30 used, the change is -30 and the balance -10, which is told as 0.
    reason(wallet()->getLevel(), *tag, detail, "", use.paidChange, use.paidAfter, use.freeChange,
           std::max(use.freeAfter, 0));
}

void StatisticsMgr::reportGain(Caller::MoneyReason reason, const Reward& reward, const std::string& detail)
{
    MONEY_TAG tag{};
    // The delta is 0 because the holdings are to include the reward already. A reward that is not
    // a followed currency sends nothing.
    if (int paid = 0, free = 0; plumvex_MakeTagAndValue(reward, tag, paid, free, 0))
        reason(wallet()->getLevel(), tag, detail, "", 0, paid, reward.value, free);
}

// Splits a spending of gems, paid ones first. out must not be null; its shareDataId is carried
// over while the rest is reset, so no old figures remain when there are too few gems and the
// answer is false.
bool StatisticsMgr::getUseGem(int amount, MoneyVariation* out)
{
    *out = {.kind = CURRENCY_GEM, .shareDataId = out->shareDataId};
    if (wallet()->getCurrency(CURRENCY_GEM) < amount)
        return false;
    out->paidChange = std::min(amount, wallet()->getPaidGem());
    out->paidAfter = wallet()->getPaidGem() - out->paidChange;
    out->freeChange = amount - out->paidChange;
    out->freeAfter = wallet()->getFreeGem() - out->freeChange;
    return true;
}

bool StatisticsMgr::plumvex_MakeTagAndValue(CURRENCY_TYPE type, MONEY_TAG& tag, int& paidAfter,
                                            int& freeAfter, int delta)
{
    // Written even when the function then returns false; tag and freeAfter are not.
    paidAfter = paidPart(type);
    if (!tagOf(type))
        return false;
    tag = *tagOf(type);
    freeAfter = sum(freePart(type), delta);
    return true;
}

bool StatisticsMgr::plumvex_MakeTagAndValue(const Reward& reward, MONEY_TAG& tag, int& paidAfter,
                                            int& freeAfter, int delta)
{
    return reward.type == "CURRENCY" &&
           plumvex_MakeTagAndValue(static_cast<CURRENCY_TYPE>(reward.id), tag, paidAfter, freeAfter, delta);
}

bool StatisticsMgr::plumvex_MakeTagAndValue(HOUSE_SHARE_DATA_TYPE type, MONEY_TAG& tag, int id, int&,
                                            int& freeAfter, int delta)
{
    if (type != HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET)
        return false;
    tag = Caller::TAG_HOUSE_SHARE_DATA;
    counterAfter(id, delta, freeAfter);
    return true;
}

bool StatisticsMgr::plumvex_MakeTagAndValue(const Reward& reward, int& target, int&, int& freeAfter,
                                            int delta)
{
    if (reward.type != "HOUSE_SHARE_DATA")
        return false;
    // True tells the kind of reward, not that figures were found: target and freeAfter change only
    // when the counter exists.
    if (const auto id = static_cast<int>(reward.id); counterAfter(id, delta, freeAfter))
        target = id;
    return true;
}

// --- From a request to its reply ---------------------------------------------------------------------------

void StatisticsMgr::setMoneyVariation(CURRENCY_TYPE type, int delta)
{
    // The share data id has to survive the replacement of the whole variation. A currency that
    // does not wait for a reply leaves nothing else in it.
    const int shareDataId = m_variation.shareDataId;
    m_variation = waitsForReply(type) ? variationOf(type, delta) : MoneyVariation();
    m_variation.shareDataId = shareDataId;
}

void StatisticsMgr::setMoneyVariation(CURRENCY_TYPE type, int amount, int after)
{
    clearMoneyVariation();
    // Gems ignore after, since getUseGem works out both balances itself. The changes are stored as
    // the amounts given, not negated as in the delta overload.
    if (type == CURRENCY_GEM)
        getUseGem(amount, &m_variation);
    else if (waitsForReply(type))
        m_variation = {type, 0, 0, amount, after, m_variation.shareDataId};
}

void StatisticsMgr::setMoneyVariation(HOUSE_SHARE_DATA_TYPE type, int id, int delta)
{
    setMoneyVariation(type, id, delta, sum(wallet()->getUserHouseShareData(id), delta));
}

void StatisticsMgr::setMoneyVariation(HOUSE_SHARE_DATA_TYPE type, int id, int delta, int after)
{
    // Here it is the currency's kind that is kept, while its figures give way to those of the
    // counter.
    const CURRENCY_TYPE kind = m_variation.kind;
    m_variation = type == HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET
                      ? MoneyVariation{kind, 0, 0, delta, after, id}
                      : MoneyVariation{kind};
}

// --- What a shortfall was paid for -------------------------------------------------------------------------

bool StatisticsMgr::getObjectCode(MakeObjectInterface* maker, std::string* objectCode, std::string* reason)
{
    if (!objectCode || !reason)
        return false;
    // The tests run in order and the first match decides. A null maker fails each cast and ends at
    // the log line, with both texts untouched.
    if (const auto* popup = dynamic_cast<HouseExpandShopBuyUI*>(maker)) {
        *objectCode = popup->code();
        *reason = Caller::MONEY_U_ROOM_EXPAND_COST_RoomExpandCost.text;
        return true;
    }
    // This answer and the two slot expansions give a reason only; objectCode is not touched.
    if (dynamic_cast<CouponGachaUI*>(maker)) {
        *reason = Caller::MONEY_U_LACK_COUPON_LackCoupon.text;
        return true;
    }
    if (dynamic_cast<HouseResidentEditTableItem*>(maker)) {
        *reason = Caller::MONEY_U_ROOM_RESIDENT_SLOT_EXPAND_RoomResidentSlotExpand.text;
        return true;
    }
    if (dynamic_cast<ResidentEditTableItem*>(maker)) {
        *reason = Caller::MONEY_U_TOBBIN_HOUSE_SLOT_EXPAND_TobbinHouseSlotExpand.text;
        return true;
    }
    // A popup without a building is passed over and falls through to the later tests.
    if (const auto* popup = dynamic_cast<UnlockObjectUI*>(maker); popup && popup->getBuilding()) {
        *objectCode = popup->getBuilding()->object()->code;
        *reason = Caller::MONEY_U_OBJECT_MAKE_ObjectMake.text;
        return true;
    }
    const auto* thing = dynamic_cast<HouseMapObject*>(maker);
    if (const HouseObject* kind = thing ? thing->object() : nullptr) {
        *objectCode = kind->code;
        *reason = Caller::MONEY_U_OBJECT_MAKE_COST_ObjectMakeCost.text;
        return true;
    }
    const auto* object = dynamic_cast<MapObject*>(maker);
    const auto* animal = dynamic_cast<Livestock*>(maker);
    // A MapObject is asked first, and Livestock only if the maker is not a MapObject. A null kind
    // counts as unknown.
    if (const Object* kind = object ? object->object() : animal ? animal->object() : nullptr) {
        *objectCode = kind->code;
        *reason = Caller::MONEY_U_OBJECT_MAKE_COST_ObjectMakeCost.text;
        return true;
    }
    ScreenLog::instance()->log(kLogTrace, "StatisticsMgr - Unknown ObjectId");
    return false;
}

bool StatisticsMgr::getPurchaseType(MakeItemInterface* maker, std::string* reason)
{
    if (!reason)
        return false;
    if (dynamic_cast<OrderBoardUI*>(maker)) {
        *reason = Caller::MONEY_U_PURCHASE_ITEM_FAX_ORDER_PurchaseItemFaxOrder.text;
        return true;
    }
    if (dynamic_cast<MassOrderUI*>(maker)) {
        *reason = Caller::MONEY_U_PURCHASE_ITEM_TRAIN_ORDER_PurchaseItemTrainOrder.text;
        return true;
    }
    if (dynamic_cast<RouletteUI*>(maker)) {
        *reason = Caller::MONEY_U_ROULETTE_PLAY_RoulettePlay.text;
        return true;
    }
    if (const auto* object = dynamic_cast<MapObject*>(maker); object && object->is(MapObjectKind::Fisher)) {
        *reason = Caller::MONEY_U_PURCHASE_ITEM_FISHER_PurchaseItemFisher.text;
        return true;
    }
    if (dynamic_cast<NPCOrderUI*>(maker)) {
        *reason = Caller::MONEY_U_PURCHASE_ITEM_NPC_ORDER_PurchaseItemNpcOrder.text;
        return true;
    }
    ScreenLog::instance()->log(kLogTrace, "StatisticsMgr - Unknown ItemType");
    return false;
}

bool StatisticsMgr::getPriceItemIds(const PriceList& prices, std::string* out)
{
    return listItems(prices, out, [](int id) { return std::to_string(id); });
}

bool StatisticsMgr::getPriceItemCode(const PriceList& prices, std::string* out)
{
    // An id that DataMgr does not know gives an empty word, so listItems leaves it out. Only
    // lambdas without captures fit its function pointer.
    return listItems(prices, out, [](int id) {
        const Item* item = DataMgr::instance()->getItem(id);
        return item ? item->code : "";
    });
}
