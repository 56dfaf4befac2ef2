/*
 * Fills the labels of an order with what it pays, raised by the events that run at that moment.
 * show() finds the bonus item with bonusItemOf() and hands it to showRaised() with the plain
 * totals; the order itself is not changed. showEventReward() covers the separate reward of an
 * event and answers whether it was one. The labels and the icon are plain pointers used without a
 * check, so they must be set before either method is called.
 */
#include "Orders/OrderFigures.h"

#include "Data/Experience.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Hud/IconUtil.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Orders/Order.h"
#include "Orders/rewardStyle.h"
#include "engine/Label.h"
#include "engine/Picture.h"

namespace {

constexpr const char* kOrderKind = "ORDER";
constexpr int kNoItem = -1;

// The figure is extra + rate * amount: an amount of 40 with a rate of 1.5 and an extra of 8 gives
// 68. The style's flag needs a rate above 1 or an extra of at least 1, so an extra of 0.5 alone
// counts in the text but does not set it.
void showRaised(Label* label, int rewardId, int amount, int bonusItem)
{
    const EventMgr* events = EventMgr::instance();
    const float rate = events->getRewardUpEventRate(REWARD_UP_ORDER, rewardId);
    const float extra = events->getProductEventValue(kOrderKind, static_cast<float>(amount), bonusItem);
    label->setString(rewardStyle::floatText(extra + rate * static_cast<float>(amount)));
    rewardStyle::apply(label, rate > 1 || extra >= 1);
}

} // namespace

int bonusItemOf(const Order& order)
{
    for (const OrderItem& item : order.m_items)
        if (EventMgr::instance()->isProductBonusItem(kOrderKind, item.m_itemId))
            return item.m_itemId;
    return kNoItem;
}

std::string lookOf(const Order& order)
{
    // The first match wins, so an order that pays both marbles and ribbons gets "_marble".
    return order.haveMarbleReward()          ? "_marble"
           : order.haveRibbonReward()        ? "_ribbon"
           : order.haveEventCurrencyReward() ? "_theme_gacha"
                                             : "";
}

void OrderFigures::show(const Order& order) const
{
    const int bonusItem = bonusItemOf(order);
    showRaised(exp, EXPERIENCE_FARM, order.getTotalExp(false), bonusItem);
    showRaised(coin, CURRENCY_COIN, order.getTotalCoin(false), bonusItem);
    showRaised(marble, CURRENCY_BLUE_MARBLE, order.getTotalCoupon(false), kNoItem);
    ribbon->setString(std::to_string(order.getTotalRibbon(false)));
}

bool OrderFigures::showEventReward(const Reward& reward, const std::string& amount) const
{
    const EventMgr* events = EventMgr::instance();
    const bool isShared = reward.type == "EVENT_SHARE_DATA";
    if (reward.type == "EVENT_CURRENCY") {
        const GachaItemMixEvent* mix = events->getValidGachaItemMixEvent();
        if (const Color* color = mix ? mix->getBonusColor(kOrderKind) : nullptr)
            rewardStyle::apply(eventAmount, rewardStyle::unlessBlack(color));
    } else if (!isShared && !isCurrencyReward(reward, CURRENCY_EVENT)) {
        // Returns before the label or the icon is touched, so after false both are as they were.
        return false;
    } else if (const OrderBonusEvent* event =
                   isShared ? events->getValidOrderRewardEvent() : events->getValidOrderBonusEvent()) {
        rewardStyle::apply(eventAmount, rewardStyle::unlessBlack(event->getBonusColor(kOrderKind)));
    }
    const std::string icon = isShared
                                 ? IconUtil::getEventShareData(static_cast<int>(reward.id), nullptr, true)
                                 : IconUtil::getFromType(reward.type, reward.id, nullptr, true);
    eventIcon->swapPicture(icon.empty() ? "dummy_blank.png" : icon);
    eventAmount->setString(amount);
    return true;
}
