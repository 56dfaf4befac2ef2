/*
 * Keeps the last record of the errand boy and leads him through his states. A step of the player
 * sends a request through Comm and changes the state at once; the answering record goes to
 * setDelivery(), which reads it, puts the figure and tent on the map if they are missing, restarts
 * the end timer and lets followRecord() choose the next state. Both ways mostly go through
 * enter(), which also has the figure show the state. Whether he is hired or rested is worked out
 * from the record's times and the server's clock, not from the state.
 */
#include "Orders/DeliveryMgr.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Orders/DeliveryEmployUI.h"
#include "Orders/DeliveryItemBuyUI.h"
#include "Orders/DeliveryItemSelectUI.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Json.h"

#include <algorithm>
#include <climits>

namespace {

constexpr const char* kEndTimer = "DELIVERY_END";
constexpr int kTentColumn = 12, kTentRow = 68;
constexpr Point kFarewellOffset{-50, 20};
constexpr float kBonusWait = 1;

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

int secondsUntil(std::int64_t time)
{
    const std::int64_t from = now();
    // A past time gives 0 and never a negative number: time 100 at 130 gives 0, time 130 at 100
    // gives 30. Longer spans are cut to INT_MAX before the cast, which could not hold them.
    return time <= from ? 0 : static_cast<int>(std::min<std::int64_t>(time - from, INT_MAX));
}

// Without a stage the screen is not even loaded.
template <class Screen>
void present()
{
    if (Stage::g_stage)
        Stage::g_stage->present(Screen::createFromUIFile());
}

DeliveryMgr::Items fetchableFor(Item::INVENTORY_TYPE store)
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    DeliveryMgr::Items items;
    for (Item* item : DataMgr::instance()->getItemList(store))
        if (item->unlockLevel <= wallet->getLevel() &&
            std::ranges::count(DataMgr::jsonFactors().deliveryExclusionItemId, item->id) == 0)
            items.emplace_back(item, wallet->getCount(item->id));
    // Sorts by the count held and then by the negated unlock level, so the fewest come first and,
    // among equal counts, the highest level. An item held twice from level 10 gives (2, -10) and
    // stands before (2, -5), and both stand before (3, -30). Full ties keep the order of the item
    // list.
    std::ranges::stable_sort(
        items, {}, [](const auto& entry) { return std::pair(entry.second, -entry.first->unlockLevel); });
    return items;
}

} // namespace

// --- The record --------------------------------------------------------------------------------------------

void DeliveryMgr::setDelivery(const Json::Value& record)
{
    if (!Stage::g_stage || !EnvMgr::instance()->isOwnHome()) // he has left meanwhile, and asks again at home
        return;
    MapLayer* map = farmMap();
    if (!map)
        return logAssert("DeliveryMgr setDelivery error.");
    read(record);
    // A talk box that is open was opened under the former record, so it goes.
    if (m_npc)
        m_npc->resetRemainTime();
    // Must come before followRecord(), which needs the figure to show the new state.
    putOnMap(*map);
    if (isEmployed()) {
        // Records can arrive while a hire is running. The old timer goes first, so that a single
        // one is left and fires at the newest end time.
        SimpleTimer::instance()->removeTimer(kEndTimer);
        SimpleTimer::instance()->addTimer(
            Stage::g_stage, static_cast<float>(getRemainEmployTime()), [this] { deliveryEnded(); },
            kEndTimer);
    }
    followRecord();
}

void DeliveryMgr::read(const Json::Value& record)
{
    m_itemId = json::number(record, "item_id");
    m_itemCount = json::number(record, "item_count");
    m_itemPrice = json::number(record, "item_price");
    m_priceType = json::text(record, "price_type");
    m_residentId = json::number(record, "resident_id");
    m_nextSelectTime = readTime(record, "next_select_time");
    m_startTime = readTime(record, "start_time");
    m_endTime = readTime(record, "end_time");
    m_employFreeCount = json::number(record, "employ_free_count");
    m_isPremium = json::text(record, "employ_type") == "PREMIUM";
}

void DeliveryMgr::putOnMap(MapLayer& map)
{
    // The pointer is weak and does not keep the figure alive. As long as it still points to one,
    // nothing is loaded, so later records add no second boy. The tent below follows the same rule.
    if (const auto npc = m_npc ? nullptr : Actor::load<DeliveryNPC>("delivery_npc_00001")) {
        m_npc = npc.get();
        map.addObject(npc);
        npc->idle();
    }
    if (const auto tent =
            m_tent ? nullptr : MapObject::load<DeliveryTent>("delivery_tent", "delivery_tent")) {
        m_tent = tent.get();
        map.addObject(tent);
        tent->setMapLayer(&map);
        tent->setTilePos(kTentColumn, kTentRow);
        tent->doRandAni("open");
    }
}

void DeliveryMgr::followRecord()
{
    // The record is the answer to the purchase or the refusal, and from here his rest is counted
    // by its m_nextSelectTime.
    if (m_state == BUYING || m_state == REFUSING) {
        enter(RESTING, &DeliveryNPC::sleep);
    } else if (m_state == NOT_HIRED && m_startTime < now() && now() < m_endTime) {
        resumeHire();
    } else if (m_state == HIRING) {
        if (!isEmployed()) // it is older than the hire
            return;
        enter(READY, &DeliveryNPC::showEmployNotice);
        showDeliverySelectUI();
    } else if (m_state == OFFERING && m_itemId > 0) { // he may have been back before the record
        enter(OFFERING, &DeliveryNPC::showItem);
    }
}

void DeliveryMgr::resumeHire()
{
    // The order matters: an offer still undecided goes before the rest, and only without either is
    // he free for an errand.
    if (m_itemId > 0)
        enter(OFFERING, &DeliveryNPC::showItem);
    else if (now() < m_nextSelectTime)
        enter(RESTING, &DeliveryNPC::sleep);
    else
        enter(READY, &DeliveryNPC::showEmployNotice);
}

void DeliveryMgr::enter(State state, void (DeliveryNPC::*show)())
{
    // Set before the figure acts, because showItem() sets the state itself. It changes without a
    // figure too, so the steps do not depend on one being on the map.
    m_state = state;
    if (DeliveryNPC* npc = m_npc.get())
        (npc->*show)();
}

void DeliveryMgr::clear()
{
    m_itemId = m_itemCount = m_itemPrice = m_residentId = m_employFreeCount = 0;
    m_nextSelectTime = m_startTime = m_endTime = 0;
    // Only the pointers are let go here; the figure and the tent are not taken off the map.
    m_npc = nullptr;
    m_tent = nullptr;
    m_state = NOT_HIRED;
    m_isPremium = false;
    SimpleTimer::instance()->removeTimer(kEndTimer);
}

void DeliveryMgr::refreshItemList()
{
    m_siloItems = fetchableFor(Item::SILO);
    m_barnItems = fetchableFor(Item::BARN);
}

// --- How things stand --------------------------------------------------------------------------------------

bool DeliveryMgr::isEmployed() const
{
    // A time of 0 means that none is set. The end itself no longer counts: with an end of 200 he
    // is employed at 199 and free at 200.
    return m_startTime > 0 && m_endTime > 0 && now() < m_endTime;
}

bool DeliveryMgr::isReadyToWork() const
{
    return isEmployed() && m_itemId <= 0 && now() >= m_nextSelectTime;
}

bool DeliveryMgr::isBusy() const
{
    // In these states he is out searching or a request is unanswered, so handleTouch() ignores
    // taps and no second step can start.
    return m_state == HIRING || m_state == SEARCHING || m_state == BUYING || m_state == REFUSING;
}

bool DeliveryMgr::hasFreeEmploy() const
{
    return m_employFreeCount < DataMgr::factors().deliveryEmployFreeCountMax;
}

int DeliveryMgr::getRemainEmployTime() const
{
    return secondsUntil(m_endTime);
}

int DeliveryMgr::getRemainCoolTime() const
{
    return secondsUntil(m_nextSelectTime);
}

float DeliveryMgr::rewardUpRate()
{
    return EventMgr::instance()->getRewardUpEventRate(REWARD_UP_DELIVERY_ITEM, 0);
}

int DeliveryMgr::employGems(bool premium)
{
    return premium ? DataMgr::factors().deliveryPremiumGem : DataMgr::factors().deliveryGem;
}

// --- Screens -----------------------------------------------------------------------------------------------

void DeliveryMgr::onTentTouched()
{
    if (m_npc)
        m_npc->handleTouch();
}

void DeliveryMgr::showDeliveryEmployUI()
{
    present<DeliveryEmployUI>();
}

void DeliveryMgr::showDeliverySelectUI()
{
    present<DeliveryItemSelectUI>();
}

void DeliveryMgr::showDeliveryItemBuyUI()
{
    present<DeliveryItemBuyUI>();
}

// --- Steps -------------------------------------------------------------------------------------------------

void DeliveryMgr::deliveryEmploy(bool free, bool premium)
{
    Comm::instance()->deliveryEmploy(free, premium);
    // Holds until a record shows a running hire; followRecord() then opens the item selection by
    // itself.
    m_state = HIRING;
    if (const MapLayer* map = farmMap(); map && m_npc && !free)
        Stage::g_stage->showInput(map->getObjectPosOnLayer(m_npc->position()), CURRENCY_GEM,
                                  employGems(premium), 0);
}

void DeliveryMgr::deliverySelect(int itemId)
{
    Comm::instance()->deliverySelect(itemId);
    if (m_npc) {
        m_npc->hideEmployNotice();
        m_npc->hideItemBox();
    }
    // The state leaves SEARCHING when his walk ends in showItem(), not when the record comes.
    enter(SEARCHING, &DeliveryNPC::search);
}

void DeliveryMgr::deliveryItemBuy(bool withGems)
{
    Comm::instance()->deliveryBuy(withGems);
    Item* item = DataMgr::instance()->getItem(m_itemId);
    StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_DELIVERY_ITEM_BUY_DeliveryItemBuy, CURRENCY_COIN,
                             m_itemPrice, "DeliveryItemBuy_" + (item ? item->code : ""));
    // Coins and goods are booked before the server has answered. If it refuses,
    // onPurchaseRefused() takes the goods back and has the currency fetched again.
    InventoryMgr::instance()->addCurrency(CURRENCY_COIN, -m_itemPrice);
    InventoryMgr::instance()->increaseCount(m_itemId, m_itemCount);
    // The next record overwrites the offer, so what was bought is kept apart from it.
    m_lastPurchase = {m_itemId, m_itemCount};
    showPurchase(item);
    // The balloon must go, or a tap after the wait would open the purchase again.
    if (m_npc)
        m_npc->hideItem();
    enter(BUYING, &DeliveryNPC::sleep);
}

void DeliveryMgr::showPurchase(Item* item)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    stage->refreshHUD(false);
    if (!m_npc)
        return;
    const Point at = m_npc->toWorld({});
    const float rate = rewardUpRate();
    // The count already includes the event's share, so dividing by the rate gives the plain part.
    // With 5 items at a rate of 1.5 the division gives 3.33, cut to 3; the other 2 follow after
    // kBonusWait. Taking the rest by subtraction keeps the sum right despite the cut. At a rate of
    // 1 or less everything is plain.
    const int plain = rate > 1 ? static_cast<int>(static_cast<float>(m_itemCount) / rate) : m_itemCount;
    stage->showOutput(at, item, plain, 0, 0, false);
    if (plain < m_itemCount)
        stage->showOutput(at, item, m_itemCount - plain, 0, kBonusWait, false);
}

void DeliveryMgr::deliveryItemCancel()
{
    Comm::instance()->deliveryCancel();
    if (m_npc)
        m_npc->hideItem();
    enter(REFUSING, &DeliveryNPC::sleep);
}

void DeliveryMgr::deliveryEnded()
{
    // The end timer and endIfTimeIsUp() can both report the same end; the second call finds
    // NOT_HIRED and does nothing.
    if (m_state == NOT_HIRED)
        return;
    if (m_tent)
        UnlockInfoUI::show(STR::get("DETECTIVE_TIME_END"), m_tent.get(), kFarewellOffset);
    enter(NOT_HIRED, &DeliveryNPC::employEnded);
    Comm::instance()->deliveryGet();
}

bool DeliveryMgr::endIfTimeIsUp()
{
    if (getRemainEmployTime() > 0)
        return false;
    MsgBox::show(STR::get("DETECTIVE_SEARCH_CLOSE"));
    deliveryEnded();
    return true;
}

// --- Refusals ----------------------------------------------------------------------------------------------

void DeliveryMgr::onRefused()
{
    MsgBox::show(STR::get("DETECTIVE_REFUSED"));
    enter(NOT_HIRED, &DeliveryNPC::employEnded); // from here a record leads to any state
    Comm::instance()->getUserCurrency();
    Comm::instance()->deliveryGet();
}

void DeliveryMgr::onPurchaseRefused()
{
    InventoryMgr* wallet = InventoryMgr::instance();
    // The exchange empties the note, so a second refusal cannot take the goods twice. The player
    // may have used some of them meanwhile: of 5 bought with 3 left, only 3 are taken.
    if (const auto [itemId, count] = std::exchange(m_lastPurchase, {}); count > 0)
        wallet->decreaseCount(itemId, std::min(count, wallet->getCount(itemId)));
    onRefused();
}
