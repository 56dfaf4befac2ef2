/*
 * Shows the orders that OrderMgr holds, one card for each slot, and carries out what the player
 * does with the selected one. A regular tick, updateFrame(), compares the slots with what is
 * shown, plays arrivals, runs the countdown and requests orders for slots that lack one. Shipping
 * starts in ship(), may take a detour through the question about rare items or the offer to buy
 * what is short, and ends in dispatch() either way. The panel shows either an order or the wait
 * for one; m_blankSlot remembers the slot whose wait is on show, and setting it to −1 forces the
 * panel to be built again.
 */
#include "Orders/OrderBoardUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Events/followEvent.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "GemShop/ConfirmSpendUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Orders/OrderFigures.h"
#include "Orders/OrderMgr.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

namespace {

// Counted in calls of updateFrame(). Each refresh() makes one such call besides the scheduled
// ones, so the span in time can be shorter than 300 intervals.
constexpr int kTicksBetweenRefetches = 300;
constexpr int kDialogZ = 12;
constexpr float kInfoGap = 10;
// refreshByEvent() pairs these names by position with its list of events, so both must keep the
// same length and order. close() removes the timers by the same names.
constexpr const char* kEventTimers[] = {"OrderBoardUIEvent", "productEvent", "OrderBoardMixGachaEvent",
                                        "OrderBoardOrderRewardEvent"};

// Outlives the board, so that it opens again with the same slot. It is used as an index after
// subtracting 1; the functions that set it check the range first.
int& g_selectedSlot = classWide(1);

Order& orderIn(int slot)
{
    return OrderMgr::instance()->boardOrder(slot);
}

/// The first one that can go, as the lesson's finger lies on the button that sends the chosen order off.
void chooseForLesson()
{
    // If no order is ready, the former choice stays.
    for (int slot = 1; OrderMgr::isBoardSlot(slot); ++slot)
        if (orderIn(slot).getStatus() == Order::READY)
            return OrderBoardUI::setSelectedSlot(slot);
}

std::int64_t secondsUntil(std::int64_t time)
{
    return time - EnvMgr::instance()->serverNow();
}

void countShipment(const Order& order)
{
    // The level decides whether the shipment is counted; the notice is tested on its own
    // afterwards.
    if (OrderCountEvent* event = EventMgr::instance()->getValidOrderCountEvent()) {
        if (event->checkLevel())
            ++event->count;
        if (event->check("ORDER_COUNT"))
            Stage::g_stage->showEventBoardNotice("ORDER_COUNT");
    }
    std::vector<int> itemIds;
    for (const OrderItem& item : order.m_items)
        itemIds.push_back(item.m_itemId);
    AchieveMgr::instance()->onOrderDelivered();
    LimitedShopMissionMgr::instance()->onOrderDelivered(itemIds);
    WelcomeMissionMgr::instance()->onOrderDelivered(itemIds);
}

} // namespace

Ref<OrderBoardUI> OrderBoardUI::createFromUIFile()
{
    const auto board = readUI<OrderBoardUI>("order_ui", ClassTable()
                                                            .add<OrderUI>("OrderUI")
                                                            .add<OrderItemMenu>("OrderItemMenu")
                                                            .add<OrderItemUI>("OrderItemUI")
                                                            .add<OrderCharacterUI>("OrderCharacterUI"));
    // The failure is logged and null is returned, so the caller has to check.
    if (!board)
        logAssert("Failed to load order ui.");
    return board;
}

void OrderBoardUI::setSelectedSlot(int slot)
{
    if (OrderMgr::isBoardSlot(slot))
        g_selectedSlot = slot;
}

void OrderBoardUI::onUILoaded()
{
    UILayerModal::onUILoaded();
    m_selectedSlot = g_selectedSlot;
    // The array starts out all false. Without this, refresh() would skip every card and the
    // express button would stay hidden.
    m_expressAllowed.fill(true);
    // Slots count from 1 and the array from 0: the first card gets slot 1. The goods' buttons
    // below are numbered the same way.
    for (int slot = 0; OrderUI * card : m_cards) {
        card->m_slot = ++slot;
        card->m_board = this;
    }
    for (int index = 0; OrderItemUI * button : m_itemButtons) {
        button->m_slot = ++index;
        button->setParentBoard(this);
    }
    m_deleteButton->setEnabled(false);
    showShipButton(false);
    m_expressGem->setString(std::to_string(DataMgr::factors().orderRegenerateGem));
    on("onClose", [this] { close(); });
    on("onShip", [this] { ship(true); });
    on("onDelete", [this] { onDelete(); });
    on("onExpress", [this] { onExpress(); });
}

bool OrderBoardUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("window_open");
    // The panel is filled when this animation has ended, because both run on the same player.
    player()->onEnd([this] { onOpened(); });
    refreshByEvent(false);
    return true;
}

void OrderBoardUI::onOpened()
{
    // The board may have been closed before the animation ended.
    if (!isOpen())
        return;
    if (!TutorialMgr::isFlagSet("INTRO_END"))
        chooseForLesson();
    m_blankSlot = -1; // the opening has replaced whatever the panel showed
    // setSelectedSlot() changes just the class-wide choice. This call brings m_selectedSlot into
    // line with it before refresh() works with it.
    onOrderClicked(g_selectedSlot);
    refresh();
    m_cards[g_selectedSlot - 1]->highlight();
}

bool OrderBoardUI::close()
{
    // Their callbacks hold this board, so they must not outlast its being open.
    for (const char* timer : kEventTimers)
        SimpleTimer::instance()->removeTimer(timer);
    unschedule("updateFrame");
    return UILayerModal::close();
}

bool OrderBoardUI::isBoardTouched(Touch* touch)
{
    // While the window is still opening, a touch counts as lying on the board wherever it lands.
    return player()->running() == "window_open" || UILayerModal::isBoardTouched(touch);
}

void OrderBoardUI::refresh()
{
    // A card whose next order has been paid for is left as it is until enableExpress() reports the
    // arrival.
    for (OrderUI* card : m_cards)
        if (m_expressAllowed[card->m_slot - 1])
            card->refresh();
    schedule("updateFrame", {.interval = 1}, [this](float) { updateFrame(); });
    // Brings the countdown up to date at once instead of after the first interval.
    updateFrame();
}

void OrderBoardUI::updateFrame()
{
    // Also at the opening: nobody else asks for the slots that a new level has brought.
    const bool asksForEmpty = m_tickCount++ % kTicksBetweenRefetches == 0;
    // The level may allow more orders than there are cards: 12 would be cut to 9.
    const int count =
        std::min(DataMgr::instance()->getLevelOrderCount(InventoryMgr::instance()->getLevel()), kSlots);
    std::vector<int> wanted;
    for (int slot = 1; slot <= count; ++slot) {
        Order& order = orderIn(slot);
        // Empty slots are asked for again at every 300th tick, in case there was nothing to send
        // before.
        if (!order.exists()) {
            if (asksForEmpty)
                wanted.push_back(slot);
        } else if (order.m_isDeleting || order.m_isShipping) {
            // The exchange sets the flag and yields its old value, so each order leads to one
            // request. reset() clears it for the successor.
            if (!std::exchange(order.m_isRefetchRequested, true))
                wanted.push_back(slot);
        } else {
            if (order.m_isFresh && order.isAvailable())
                showArrival(slot);
            if (slot != m_selectedSlot)
                continue;
            // Waits until no animation runs, so that one such as "delete" is not cut off. If the
            // wait is already on show, the call returns at once.
            if (!order.isAvailable() && player()->running().empty())
                onBlankClicked(slot); // a reply may have replaced the order that the panel shows
            showCountdown();
        }
    }
    // One request covers all the slots gathered in this tick.
    Comm::instance()->getOrders(wanted);
}

void OrderBoardUI::showArrival(int slot)
{
    Order& order = orderIn(slot);
    if (slot == m_selectedSlot)
        onOrderClicked(slot);
    // Keeps the next tick from playing the arrival again.
    order.m_isFresh = false;
    m_cards[slot - 1]->play("new" + lookOf(order));
    m_cards[slot - 1]->setMark(order.getStatus() == Order::READY);
}

void OrderBoardUI::showCountdown()
{
    const Order& order = selectedOrder();
    const auto wait = static_cast<int>(secondsUntil(order.m_regTime));
    // With 90 seconds left, both the time and the button show. An order being deleted may have a
    // start time long past; then the button shows without a time. An order that has come and is
    // not being deleted shows neither.
    const bool isOffered = m_expressAllowed[m_selectedSlot - 1] && (wait > 0 || order.m_isDeleting);
    m_remain->setString(isOffered && wait > 0 ? TimeUtil::toString(wait) : "");
    m_expressButton->setVisible(isOffered && DataMgr::factors().orderRegenerateGem > 0); // no price, no sale
}

void OrderBoardUI::onBlankClicked(int slot)
{
    // updateFrame() calls this at each tick of a wait; without this test the animation would start
    // over each time.
    if (slot == m_selectedSlot && slot == m_blankSlot)
        return;
    if (OrderMgr::isBoardSlot(slot))
        select(m_blankSlot = slot);
    else
        logAssert("OrderBoardUI::onBlankClicked slot is -1.");
    player()->run("info_blank");
    m_character->play("tobbin");
    for (OrderItemUI* button : m_itemButtons)
        button->setVisible(false);
    // Works on the selected slot, so it has to follow select(). It also decides whether the button
    // is visible, which the next line reads.
    showCountdown();
    if (m_expressButton->isVisible())
        m_expressButton->highlight();
    m_deleteButton->setEnabled(false);
    m_shipButton->setEnabled(false);
}

void OrderBoardUI::onOrderClicked(int slot)
{
    if (!OrderMgr::isBoardSlot(slot))
        return logAssert("order slot fault.");
    const Order& order = orderIn(slot);
    // Both tests are needed, since an empty slot has a start time of 0 and can look available.
    if (!order.exists() || !order.isAvailable())
        return onBlankClicked(slot);
    // An order that is ready still gets the ordinary look while the truck is away.
    const bool canGo = order.getStatus() == Order::READY && !Order::m_delivering;
    player()->run((canGo ? "complete" : "info_order") + lookOf(order));
    if (order.m_from.empty())
        return logError("OrderMgr::instance()->m_orders[slot - 1].m_from is empty in onOrderClicked.");
    select(slot);
    m_blankSlot = -1;
    showDetail(order);
    m_deleteButton->setEnabled(true);
    // Stays on for an order that is short of goods too, because ship() then offers to sell what is
    // lacking.
    showShipButton(!Order::m_delivering);
}

void OrderBoardUI::select(int slot)
{
    // The two are set together, so that the next opening starts from the slot chosen last.
    m_selectedSlot = g_selectedSlot = slot;
    for (OrderUI* card : m_cards)
        card->setChosen(card->m_slot == slot);
}

void OrderBoardUI::showDetail(const Order& order)
{
    m_character->play(order.m_from);
    m_from->setString(STR::getNpcName(order.m_npc));
    const OrderFigures figures{m_exp, m_coin, m_marble, m_ribbon, m_eventAmount, m_eventIcon};
    figures.show(order);
    // For event currency the figure is the sum over the whole order without bonus: entries of 2
    // and 3 both pass 5 on, not their own values. Other kinds pass their own value.
    for (const Reward& reward : order.m_rewards)
        figures.showEventReward(reward, make_string::formatNumber(reward.type == "EVENT_CURRENCY"
                                                                      ? order.getEventCurrency(false)
                                                                      : reward.value));
    for (OrderItemUI* button : m_itemButtons) {
        // An order of three goods shows buttons 1 to 3 and hides the others.
        button->setVisible(button->m_slot <= std::ssize(order.m_items));
        if (button->isVisible()) {
            button->play("select");
            button->refresh();
        }
    }
}

void OrderBoardUI::showShipButton(bool enabled)
{
    m_shipButton->setEnabled(enabled);
    // The caption follows the switch. onBlankClicked() and onDelete() therefore switch the button
    // off directly, which leaves the caption alone.
    m_shipCaption->setString(STR::get(enabled ? "TRAIN_PASS_SEND" : "IN_DELIVERY"));
}

Order& OrderBoardUI::selectedOrder() const
{
    return orderIn(m_selectedSlot);
}

void OrderBoardUI::highlightOrders()
{
    for (OrderUI* card : m_cards)
        card->highlight();
}

void OrderBoardUI::refreshByEvent(bool refreshNow)
{
    // At the opening this is skipped and just the timers are set. When a timer fires, the board is
    // redrawn and the next change is looked up, so the chain goes on.
    if (refreshNow) {
        refresh();
        onOrderClicked(g_selectedSlot);
    }
    const EventMgr* events = EventMgr::instance();
    const EventInfo* changing[] = {
        events->getRefreshNeedRewardUpEvent(REWARD_UP_ORDER), events->getRefreshNeedProductBonusEvent(),
        events->getRefreshNeedGachaItemMixEvent(), events->getRefreshNeedOrderRewardEvent()};
    for (int i = 0; const EventInfo* event : changing)
        followEvent(this, event, kEventTimers[i++], [this] { refreshByEvent(true); });
}

void OrderBoardUI::onItemPushed(int index)
{
    const std::vector<OrderItem>& items = selectedOrder().m_items;
    // Visibility is tested as well as the count, because during a deletion the panel is blank
    // while the order still holds its goods.
    if (index < 1 || index > std::min<int>(items.size(), m_itemButtons.size()) ||
        !m_itemButtons[index - 1]->isVisible())
        return;
    // Made at the first push and then kept as a child of the board, hidden between pushes.
    // m_itemInfo is a weak pointer and does not keep it alive.
    if (!m_itemInfo) {
        const Ref<ItemInfo> made = ItemInfo::createFromUIFile();
        if (!made)
            return;
        addChild(made, kDialogZ);
        m_itemInfo = made.get();
    }
    m_itemInfo->setVisible(true);
    m_itemInfo->refresh(items[index - 1].m_itemId, 0);
    const Picture& icon = m_itemButtons[index - 1]->icon();
    // A box 200 wide and an icon 60 wide give 140: half of each, and the gap of 10.
    const float distance = (m_itemInfo->boardSize().width + icon.boundingBox().size.width) / 2 + kInfoGap;
    // The icon's position is relative to its parent and the box is a child of the board, so the
    // point goes through world coordinates.
    m_itemInfo->setPosition(toLocal(icon.parent()->toWorld(icon.position())) - Point{distance, 0});
}

void OrderBoardUI::onItemReleased(int)
{
    if (m_itemInfo)
        m_itemInfo->setVisible(false);
}

bool OrderBoardUI::expectSelectedOrder() const
{
    const Order& order = selectedOrder();
    // A missing order is logged as an error, whereas one that is already leaving is turned down
    // quietly below.
    if (order.getStatus() == Order::NOT_AVAILABLE) {
        logAssert("Invalid Selected Order");
        return false;
    }
    return !order.m_isShipping && !order.m_isDeleting;
}

void OrderBoardUI::ship(bool checkRare)
{
    // Tested anew when the question about rare items calls back, as the truck may have left or the
    // board been closed meanwhile.
    if (!isOpen() || Order::m_delivering || !expectSelectedOrder())
        return;
    const int slot = m_selectedSlot;
    const Order& order = orderIn(slot);
    // Also true when the question could not be created; the order then stays where it is.
    if (checkRare && askAboutRareItems(order))
        return;
    // NOT_AVAILABLE has been ruled out above, so whatever is not SHORT is READY and can be paid in
    // full.
    if (order.getStatus() == Order::SHORT)
        return offerShortfall(order);
    Stage::g_stage->claimOrderReward();
    order.decreaseInventory();
    dispatch(slot, {});
}

bool OrderBoardUI::askAboutRareItems(const Order& order)
{
    std::vector<Item*> rare;
    // The item is judged by its total: entries of 2 and 3 are tested as 5. The count keeps it from
    // being listed twice.
    for (const OrderItem& wanted : order.m_items)
        if (Item* item = DataMgr::instance()->getItem(wanted.m_itemId);
            item && item->isExtinct(order.countOf(item->id)) && std::ranges::count(rare, item) == 0)
            rare.push_back(item);
    if (rare.empty())
        return false;
    if (const auto question = ConfirmSpendUI::createFromUIFile()) {
        question->setSpendingInfo(rare, [this] { ship(false); });
        addChild(question, kDialogZ);
        question->open();
    } else {
        logAssert("ConfirmSpendUI creation failure.");
    }
    return true;
}

void OrderBoardUI::offerShortfall(const Order& order)
{
    const auto offer = BuyItemUI::createFromUIFile();
    if (!offer)
        return;
    // itemPurchased() gets no arguments, and the selection may change before it is called, so the
    // slot and the goods are kept here.
    m_purchaseSlot = m_selectedSlot;
    m_purchase = payment::missing(order.prices());
    addChild(offer, kDialogZ);
    offer->setBuyingInfo(BuyItemUI::PURCHASE_ITEM, this, m_purchase);
    offer->open();
}

void OrderBoardUI::itemPurchased()
{
    // The slot is used up, so a second call without a new offer ends in the error below.
    const int slot = std::exchange(m_purchaseSlot, -1);
    if (!OrderMgr::isBoardSlot(slot))
        return logAssert("Invalid SelectedSlot");
    Stage::g_stage->claimOrderReward();
    // The order may have gone while the offer was open; then nothing is taken or sent.
    if (orderIn(slot).m_isShipping || !orderIn(slot).exists())
        return Stage::g_stage->logAndRestart("already shipped order.", "already shipped order.");
    // decreaseInventory() would not do here: it takes nothing at all from an order that is still
    // short.
    payment::payWhatIsHeld(orderIn(slot).prices());
    dispatch(slot, m_purchase);
}

void OrderBoardUI::dispatch(int slot, const PriceList& bought)
{
    Order& order = orderIn(slot);
    // Everything that reads the order has to come before its reset() further down: the counting,
    // the copy for deliveredOrder() and the bonus item. After the reset the slot counts as empty,
    // and updateFrame() may ask for its next order.
    order.m_isShipping = true;
    order.m_status = "DELIVERED";
    Stage::g_stage->showOrderDelivery(slot);
    Order::m_delivering = true;
    // An empty list means that the goods came wholly from stock; bought goods are reported by the
    // other call.
    if (bought.empty())
        Comm::instance()->shipOrders({slot});
    else
        Comm::instance()->shipOrdersCost({slot});
    countShipment(order);

    OrderMgr* orders = OrderMgr::instance();
    orders->deliveredOrder() = order;
    orders->noteShipment(bought);
    orders->applyOrderEvent();
    orders->applyOrderProductEvent(bonusItemOf(order));
    order.reset();
    SoundMgr::instance()->playEff("ui_order_success.mp3");
    run(call([this] { close(); }));
}

void OrderBoardUI::enableShip(bool enabled)
{
    showShipButton(enabled);
    m_blankSlot = -1; // so that a waiting slot switches the button off again
    // For an order on show this sets the button again from Order::m_delivering, so that flag has
    // to be up to date before the call.
    onOrderClicked(m_selectedSlot);
}

void OrderBoardUI::onDelete()
{
    if (!expectSelectedOrder())
        return;
    Order& order = selectedOrder();
    // From here on isAvailable() answers false, which turns the slot into a waiting one. The flag
    // lasts until the successor's record has been read.
    order.m_isDeleting = true;
    order.m_isRefetchRequested = true; // its successor comes with the reply
    m_blankSlot = -1;
    m_deleteButton->setEnabled(false);
    m_shipButton->setEnabled(false);
    // The look is taken from the order, which is still there until the reply replaces it.
    m_cards[m_selectedSlot - 1]->play("del" + lookOf(order), true);
    player()->run("delete");
    player()->onEnd([this] { refreshOrderToBlank(); });
    Comm::instance()->deleteOrders({m_selectedSlot});
}

// The player may have gone on to another card meanwhile.
void OrderBoardUI::refreshOrderToBlank()
{
    // An available order on the newly chosen card is left on show.
    if (!selectedOrder().isAvailable())
        onBlankClicked(m_selectedSlot);
}

void OrderBoardUI::onExpress()
{
    // The slot's own flag keeps a second tap from paying again before the order arrives.
    if (!m_expressAllowed[m_selectedSlot - 1] || selectedOrder().isAvailable() || oneTapDeals::areResting())
        return;
    const int price = DataMgr::factors().orderRegenerateGem;
    const auto report = [](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_CALL_FAX_ORDER_CallFaxOrder, currency, amount);
    };
    // When the gems do not suffice, the slot's flag stays on and no request is sent.
    if (!payment::pay({payment::currency(CURRENCY_GEM, price)}, report))
        return Stage::g_stage->openInsufficientDiaUI();
    // Hides the button in showCountdown() and holds the card still in refresh() until
    // enableExpress() sets it again.
    m_expressAllowed[m_selectedSlot - 1] = false;
    showCountdown();
    Comm::instance()->regenerateOrders({{m_selectedSlot, price}});
    Stage::g_stage->refreshHUD(false);
}

void OrderBoardUI::enableExpress(const std::vector<int>& slots)
{
    for (const int slot : slots)
        if (OrderMgr::isBoardSlot(slot))
            m_expressAllowed[slot - 1] = true;
}
