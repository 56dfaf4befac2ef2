/*
 * Shows what a customer wants and pays, and carries out the player's answer. setOrder fills the
 * popup and notes the order's id, and order() checks on each later use that this order still
 * stands. OK leads to the shop when goods are missing, to a question when the stock would be used
 * up, or straight to deliverOrder, which takes the goods, gives the rewards and closes. Events
 * change the reward, so showReward and giveRewards have to pick the event in the same order:
 * mixing first, then the order bonus, then the order's own rewards.
 */
#include "Orders/NPCOrderUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Events/followEvent.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "GemShop/ConfirmSpendUI.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Map/MapLayer.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Orders/OrderMgr.h"
#include "Orders/rewardStyle.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr const char* kOrderKind = "ORDER_NPC";
constexpr auto kMixItem = GachaItemMixEventMgr::ORDER_NPC;
constexpr const char* kMixTimer = "NPCMixGachaEvent";
constexpr const char* kProductTimer = "NpcOrderUIEvent";
constexpr const char* kBonusTimer = "NpcOrderOrderBonusEvent";
constexpr const char* kPlainIcon = "visitor_goods.png";
constexpr Color kEnough{255, 255, 255, 255}, kTooFew{255, 100, 85, 255};
constexpr float kFirstRewardWait = 1, kBetweenRewards = 0.5f;

bool isResident(const Reward& reward)
{
    return reward.type == "RESIDENT" || reward.type == "RESIDENT_MAIL";
}

// An empty answer is allowed: showReward puts the plain icon in its place. Unknown items and types
// are logged on the way.
std::string iconOf(const Reward& reward)
{
    if (isExpReward(reward))
        return "common_icon_small_exp.png";
    if (isCurrencyReward(reward, CURRENCY_COIN))
        return "common_icon_small_coin.png";
    if (isResident(reward))
        return "common_icon_small_gacha_rozerora_ticket.png";
    const int id = static_cast<int>(reward.id);
    if (reward.type == "EVENT_SHARE_DATA")
        return IconUtil::getEventShareData(id, nullptr, true);
    if (reward.type == "ITEM") {
        const Item* item = DataMgr::instance()->getItem(id);
        if (!item)
            logAssert("Unknown item from npc order.");
        return item ? item->iconFile() : "";
    }
    const std::string icon = reward.type == "CURRENCY" ? IconUtil::get(id, true) : "";
    if (icon.empty())
        logAssert("orderNpc unexpected reward type");
    return icon;
}

PriceList priceOf(const OrderItem& wanted)
{
    return {payment::items(wanted.m_itemId, wanted.m_itemCount)};
}

void giveOwnRewards(Point at, const std::vector<Reward>& rewards)
{
    // The first reward flies after 1 second and the next ones half a second apart, so three leave
    // at 1, 1.5 and 2.
    float wait = kFirstRewardWait;
    for (const Reward& reward : rewards) {
        award(reward, {.from = at, .wait = wait});
        wait += kBetweenRewards;
    }
}

/// Credits, shows and reports the reward. Answers what it was, unless that is an item for mixing.
std::vector<Reward> giveRewards(Stage& stage, Point at, OrderNpc& order)
{
    const EventMgr* events = EventMgr::instance();
    const OrderItem& wanted = order.m_items.front();
    const auto& report = PlumvexCaller::MONEY_G_ORDER_NPC_DELIEVER_OrderNpcDeliever;
    if (const GachaItemMixEvent* mixing = events->getValidGachaItemMixEvent()) {
        const int count = mixing->getCurrencyValue(kMixItem);
        stage.showEventItemEffect(at, "EVENT_CURRENCY", kMixItem, count, 0);
        report(InventoryMgr::instance()->getLevel(), PlumvexCaller::TAG_EVENT_CURRENCY_D, wanted.m_itemCode,
               "", 0, 0, count, GachaItemMixEventMgr::instance()->getEventCurrency(kMixItem));
        // An empty list also means that deliverOrder finds no resident in it and fetches no mail.
        return {};
    }
    std::vector<Reward> given;
    if (const OrderBonusEvent* bonus = events->getValidOrderBonusEvent()) {
        const Reward& reward = given.emplace_back(bonus->getReward("order_npc_reward"));
        award(reward, {.from = at});
    } else {
        // Has to run before the rewards are read, as it is given the order itself to work on.
        OrderMgr::instance()->applyNPCOrderEvent(order, wanted.m_itemId);
        given = order.m_rewards;
        giveOwnRewards(at, given);
    }
    // Reports whichever list was paid, the bonus or the order's own, under the code of the wanted
    // item.
    for (const Reward& reward : given)
        StatisticsMgr::reportGain(report, reward, wanted.m_itemCode);
    return given;
}

} // namespace

void NPCOrderCharacterUI::play(const std::string& sequence)
{
    if (Player* player = Player::of(this))
        player->run(sequence);
}

Ref<NPCOrderUI> NPCOrderUI::createFromUIFile()
{
    const auto popup =
        readUI<NPCOrderUI>("npc_order_ui_fix", ClassTable().add<NPCOrderCharacterUI>("OrderCharacterUI"));
    if (!popup)
        logAssert("NPCOrderUI loading failed.");
    return popup;
}

void NPCOrderUI::onUILoaded()
{
    for (const auto& [selector, answer] : {std::pair{"ok", &NPCOrderUI::onOkBtn},
                                           {"no", &NPCOrderUI::onNoBtn},
                                           {"wait", &NPCOrderUI::onWaitBtn}})
        on(selector, [this, answer] {
            // All three buttons pass through this one check, so none of them answers while the
            // opening animation plays.
            if (!m_isTouchLocked)
                (this->*answer)();
        });
}

bool NPCOrderUI::open()
{
    if (!UILayerModal::open())
        return false;
    // Locks just if the animation really started. Otherwise no end would come to unlock the
    // buttons.
    m_isTouchLocked = player()->run("open");
    player()->onEnd([this] { unlockTouch(); });
    // Passes false, so the events are followed without filling the popup again.
    refreshByEvent(false);
    return true;
}

bool NPCOrderUI::close()
{
    // From here on order() answers null, so a late callback finds nothing to deliver.
    m_orderNpc = nullptr;
    // The timers are kept by name in a shared place and would outlast the popup if they were not
    // removed.
    for (const char* timer : {kProductTimer, kMixTimer, kBonusTimer})
        SimpleTimer::instance()->removeTimer(timer);
    return UILayerModal::close();
}

bool NPCOrderUI::isBoardTouched(Touch* touch)
{
    // While locked, every touch counts as one on the board.
    return m_isTouchLocked || UILayerModal::isBoardTouched(touch);
}

OrderNpc* NPCOrderUI::order() const
{
    // The id is compared with the one noted in setOrder, so a record that has come to hold another
    // order counts as gone. The customer must also still be on the farm, because deliverOrder asks
    // for his position.
    const bool stands = m_orderNpc && m_orderNpc->m_serverActionId == m_orderId && m_orderNpc->m_npcActor &&
                        !m_orderNpc->m_items.empty();
    return stands ? m_orderNpc : nullptr;
}

// --- What it shows -----------------------------------------------------------------------------------------

bool NPCOrderUI::setOrder(OrderNpc* order)
{
    if (!order || order->m_items.empty())
        return false;
    m_orderNpc = order;
    m_orderId = order->m_serverActionId;

    const OrderItem& wanted = order->m_items.front();
    const int stock = InventoryMgr::instance()->getCount(wanted.m_itemId);
    m_targetIcon->swapPicture(wanted.m_itemCode + "_icon.png");
    m_targetCount->setString(std::to_string(wanted.m_itemCount));
    m_haveCount->setString(std::to_string(stock));
    m_haveCount->setTextColor(stock < wanted.m_itemCount ? kTooFew : kEnough);
    showReward(*order);

    // Chosen once and then kept, so a refresh by an event does not change what he says. The same
    // number picks the poses in showCustomer.
    if (m_commentIndex == -1)
        m_commentIndex = 1 + static_cast<int>(engine::Random::below(2));
    m_comment->setString(STR::get("NPC_ORDER_COMMENT_" + std::to_string(m_commentIndex)));
    showCustomer(order->m_from);
    return true;
}

void NPCOrderUI::showCustomer(const std::string& name)
{
    const std::string pose = "0" + std::to_string(m_commentIndex);
    // setOrder runs again on each refresh, so the earlier figure has to go before the new one is
    // added.
    m_leftNode->removeAllChildren();
    if (const auto customer = readUI<NPCOrderCharacterUI>("npc_" + name)) {
        customer->setName("left_npc");
        m_leftNode->addChild(customer);
        customer->play(pose + "_touch");
    }
    m_rightNpc->play(pose);
}

void NPCOrderUI::showReward(const OrderNpc& order)
{
    const EventMgr* events = EventMgr::instance();
    const auto show = [this](const std::string& icon, int amount) {
        m_rewardIcon->swapPicture(icon.empty() ? kPlainIcon : icon);
        m_rewardCount->setString(std::to_string(amount));
    };
    // Null stands for no special colour and leaves the plain one set below.
    const auto boost = [this](const Color* color) {
        if (color)
            rewardStyle::apply(m_rewardCount, color);
    };
    m_rewardIcon->setVisible(!order.m_rewards.empty());
    m_rewardCount->setVisible(!order.m_rewards.empty());
    // Put back to plain before any event is looked at, or the colour of an ended event would stay
    // after a refresh.
    m_rewardCount->setTextColor(kEnough);
    m_rewardCount->setOutline(m_haveCount->outline().color, m_haveCount->outline().width);
    m_bonusEffect->setVisible(false);
    if (order.m_rewards.empty())
        return;

    if (const GachaItemMixEvent* mixing = events->getValidGachaItemMixEvent()) {
        show(IconUtil::getFromType("EVENT_CURRENCY", kMixItem, nullptr, true),
             mixing->getCurrencyValue(kMixItem));
        // Returns here because this item replaces the order's reward, so no bonus on that reward
        // may be shown.
        return boost(rewardStyle::unlessBlack(mixing->getBonusColor(kOrderKind)));
    }
    if (const OrderBonusEvent* bonus = events->getValidOrderBonusEvent()) {
        const Reward reward = bonus->getReward("order_npc_reward");
        show(IconUtil::getFromType(reward.type, reward.id, nullptr, false), reward.value);
        return boost(bonus->getBonusColor(kOrderKind));
    }
    // The popup has room for one reward and shows the first, though giveRewards pays the whole
    // list.
    const Reward& reward = order.m_rewards.front();
    const int itemId = order.m_items.front().m_itemId;
    const bool isBonusItem =
        events->getValidProductBonusEvent() && events->isProductBonusItem(kOrderKind, itemId);
    // The shown amount is raised for experience and coins alone. Another reward for a bonus item
    // keeps its number but still gets the bonus style below.
    const bool isRaised = isBonusItem && (isExpReward(reward) || isCurrencyReward(reward, CURRENCY_COIN));
    show(iconOf(reward), isRaised ? static_cast<int>(events->getProductEventValue(
                                        kOrderKind, static_cast<float>(reward.value), itemId))
                                  : reward.value);
    if (const OrderRewardEvent* sharing = events->getValidOrderRewardEvent();
        sharing && reward.type == "EVENT_SHARE_DATA")
        boost(sharing->getBonusColor(kOrderKind));
    if (isBonusItem)
        rewardStyle::apply(m_rewardCount, true);
    rewardStyle::showProductGlow(m_bonusEffect, kOrderKind, itemId);
}

void NPCOrderUI::refreshByEvent(bool refill)
{
    if (!order())
        return;
    if (refill)
        setOrder(m_orderNpc);

    // The followed events get this as their callback. It passes true, so the popup is filled again
    // and the events are looked up anew.
    const auto again = [this] { refreshByEvent(true); };
    const EventMgr* events = EventMgr::instance();
    const GachaItemMixEvent* mixing = events->getRefreshNeedGachaItemMixEvent();
    followEvent(this, mixing, kMixTimer, again);
    // While the mixing event is valid showReward never reaches the other two, so following them
    // would refresh for nothing.
    if (mixing && mixing == events->getValidGachaItemMixEvent()) // it hides the others
        return;
    followEvent(this, events->getRefreshNeedProductBonusEvent(), kProductTimer, again);
    followEvent(this, events->getRefreshOrderBonusEvent(), kBonusTimer, again, 1);
}

// --- The player's answer -----------------------------------------------------------------------------------

void NPCOrderUI::onOkBtn()
{
    ScreenLog::instance()->trace("NPCOrderUI::onOkBtn");
    if (!order()) {
        ScreenLog::instance()->trace("Order has not set.");
        close(); // he has gone meanwhile
        return;
    }
    const OrderItem& wanted = order()->m_items.front();
    Item* item = DataMgr::instance()->getItem(wanted.m_itemId);

    // Shortage is looked at first: with 3 wanted and 1 held, the shop is offered the rest, and the
    // question about using up the stock does not come up.
    if (const PriceList missing = payment::missing(priceOf(wanted)); !missing.empty()) {
        const auto offer = BuyItemUI::createFromUIFile();
        if (!offer)
            return;
        addChild(offer);
        offer->setBuyingInfo(BuyItemUI::PURCHASE_ITEM, this, missing);
        offer->open();
    } else if (item && item->isExtinct(wanted.m_itemCount)) {
        const auto question = ConfirmSpendUI::createFromUIFile();
        if (!question)
            return logAssert("ConfirmSpendUI creation failure.");
        // The question may be answered after this popup is gone, so it holds a weak reference and
        // does nothing then.
        question->setSpendingInfo({item}, [self = Weak(this)] {
            if (self)
                self->deliverOrder(false);
        });
        addChild(question);
        question->open();
    } else {
        deliverOrder(false);
    }
}

void NPCOrderUI::itemPurchased()
{
    if (!order())
        return logError("m_orderNpc is nullptr.");
    // The bought goods are expected in the stock by now. If they do not cover the price, nothing
    // is delivered.
    if (!payment::isAffordable(priceOf(order()->m_items.front())))
        return logError("Item counting error in itemPurchased.");
    deliverOrder(true);
}

void NPCOrderUI::deliverOrder(bool withGem)
{
    OrderNpc* served = order();
    Stage* stage = Stage::g_stage;
    // Payment comes last in the test, so goods are taken just when there is an order to serve and
    // a stage to show it on. A failed payment gives no reward.
    if (!served || !stage || !payment::pay(priceOf(served->m_items.front())))
        return;
    const MapLayer* map = stage->mapLayer();
    // Without a map the effects start from the default point, and the delivery still goes through.
    const Point at = map ? map->getObjectPosOnLayer(served->m_npcActor->position()) : Point();
    // The rewards are given before OrderMgr is told, while the order is still in place to be read.
    const std::vector<Reward> given = giveRewards(*stage, at, *served);

    OrderMgr* orders = OrderMgr::instance();
    // The flag changes just which message is sent. The goods were taken from the stock in the same
    // way for both.
    withGem ? orders->deliverOrderNpcCost(served->m_slot) : orders->deliverOrderNpc(served->m_slot);
    // A resident as a reward makes it necessary to fetch the mail, so the list is searched for
    // either of the two resident types.
    if (std::ranges::any_of(given, isResident))
        Comm::instance()->mailGet();

    const OrderItem& wanted = served->m_items.front();
    if (Item* item = DataMgr::instance()->getItem(wanted.m_itemId))
        stage->showInput(at, item, wanted.m_itemCount, 0);
    AchieveMgr::instance()->onNpcDelivered(served->m_npc);
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::NPC_ORDER);
    run(call([this] { close(); })); // the dialog that stands on it has to finish first
}

void NPCOrderUI::onNoBtn()
{
    // If the customer is gone already there is nothing to refuse, and the popup simply closes.
    if (order())
        OrderMgr::instance()->deleteOrderNpc(order()->m_slot);
    close();
}

void NPCOrderUI::onWaitBtn()
{
    // The slot is passed on and the popup closes. The order itself stays untouched here.
    if (order())
        OrderMgr::instance()->waitOrderNpc(order()->m_slot);
    close();
}
