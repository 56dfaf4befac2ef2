// The screen of the train: filling its boxes, and sending it off.
#include "Orders/MassOrderUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Data/DataMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "GemShop/ConfirmSpendUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Orders/MassOrderPassUI.h"
#include "Orders/OrderMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Ranking/RankingEvent.h"
#include "Ranking/rankPoints.h"
#include "Toolkit/MsgBox.h"

#include <functional>

namespace {

using Caller = PlumvexCaller;

// Seconds until each thing flies.
constexpr float kBetweenBoxRewards = 0.6f;
constexpr float kCouponWait = 0.3f;
constexpr float kEventItemWait = 0.6f;
// Both waits run from the moment the points are booked, so the extra points fly 0.8 seconds after
// the base ones.
constexpr float kBasePointsWait = 1.6f, kExtraPointsWait = 2.4f;

constexpr float kCompleteEffectSeconds = 1;
constexpr int kMixItem = GachaItemMixEventMgr::ORDER_MASS;

std::int64_t trainOwner()
{
    // The home being looked at owns the train, so a box filled on a neighbour's farm is sent under
    // the neighbour's id, not the player's.
    return EnvMgr::instance()->homeUserId;
}

Point placeOf(const Node* node)
{
    // A node's position is relative to its parent, so the parent has to do the conversion.
    return node->parent()->toWorld(node->position());
}

/// Once they are booked.
void reportGains(Caller::MoneyReason reason, const std::vector<Reward>& rewards)
{
    for (const Reward& reward : rewards)
        StatisticsMgr::reportGain(reason, reward);
}

void score(RankingEvent& ranking, rankPoints::Points points, Point origin)
{
    // Base and extra points fly apart but go into the same score. A part below one is skipped
    // whole: base 12 with extra 0 gives one flight and adds 12.
    for (const auto& [amount, wait] :
         {std::pair{points.base, kBasePointsWait}, {points.extra, kExtraPointsWait}})
        if (amount >= 1) {
            Stage::g_stage->showRankScoreOutput(origin, amount, wait);
            ranking.score += amount;
        }
    // Asked once, after both parts are in, so a box or train can raise at most one notice here.
    if (ranking.check())
        Stage::g_stage->showEventBoardNotice("RANKING_ORDER_MASS");
}

/// Answers the coins and the experience together.
int payForBox(const std::vector<Reward>& rewards, Point origin)
{
    int worth = 0, coins = 0;
    // Each reward starts 0.6 seconds after the one before: three of them fly at 0, 0.6 and 1.2. A
    // reward of an unknown type is logged and adds nothing to the sum, but still takes its turn in
    // the spacing.
    float wait = 0;
    for (const Reward& reward : rewards) {
        if (isCurrencyReward(reward, CURRENCY_COIN)) {
            Stage::g_stage->showCoinEffect(origin, reward.value, wait, true);
            coins += reward.value;
            worth += reward.value;
        } else if (isExpReward(reward)) {
            Stage::g_stage->showExpEffect(origin, reward.value, wait);
            worth += reward.value;
        } else {
            logAssert("Unhandled reward type.");
        }
        wait += kBetweenBoxRewards;
    }
    if (coins > 0)
        AchieveMgr::instance()->onFillMassOrderBox(coins); // once: the bonus of an event is no box of its own
    return worth;
}

// Works on its own copy, so the order keeps its plain amounts. Experience and blue marbles are
// raised here and the rest pass through unchanged.
std::vector<Reward> raisedByEvents(std::vector<Reward> rewards)
{
    for (Reward& reward : rewards)
        if (isExpReward(reward) || isCurrencyReward(reward, CURRENCY_BLUE_MARBLE)) {
            const float rate = EventMgr::instance()->getRewardUpEventRate(REWARD_UP_ORDER_MASS, reward.id);
            // The cast drops the fraction: a rate of 1.5 on a reward of 5 gives 7.5 and pays 7.
            reward.value = static_cast<int>(rate * static_cast<float>(reward.value));
        }
    return rewards;
}

void payForTrain(std::vector<Reward> rewards, Point origin)
{
    // Must come before both the payout and the report, so that a reward which is no longer given
    // is neither shown nor counted.
    std::erase_if(rewards, std::not_fn(isStillGiven));
    Stage* stage = Stage::g_stage;
    for (const Reward& reward : rewards) {
        const auto id = static_cast<int>(reward.id);
        if (isCurrencyReward(reward, CURRENCY_BLUE_MARBLE) ||
            isCurrencyReward(reward, CURRENCY_SECRET_COUPON))
            stage->showCouponEffect(origin, reward.value, kCouponWait, static_cast<CURRENCY_TYPE>(id));
        else
            award(reward, {.from = origin, .wait = isExpReward(reward) ? 0 : kCouponWait});
    }
    reportGains(Caller::MONEY_G_ORDER_MASS_DELIEVER_OrderMassDeliever, rewards);
}

// One event pays at most. A running mixing event goes first, and the bonus event is looked at just
// when there is none.
void payEventItem(Point origin)
{
    if (const GachaItemMixEvent* mix = EventMgr::instance()->getValidGachaItemMixEvent()) {
        const int amount = mix->getCurrencyValue(kMixItem);
        Stage::g_stage->showEventItemEffect(origin, "EVENT_CURRENCY", kMixItem, amount, kEventItemWait);
        // The mixing item never becomes a Reward, so reportGains cannot take it and the report is
        // made by hand.
        Caller::MONEY_G_ORDER_MASS_DELIEVER_OrderMassDeliever(
            InventoryMgr::instance()->getLevel(), Caller::TAG_EVENT_CURRENCY_A, "", "", 0, 0, amount,
            GachaItemMixEventMgr::instance()->getItem(kMixItem));
    } else if (const OrderBonusEvent* bonus = EventMgr::instance()->getValidOrderBonusEvent()) {
        award(bonus->getReward("order_mass_reward"), {.from = origin, .wait = kEventItemWait});
    }
}

void countTrainForEvents(int exp, int boxCount, Point origin)
{
    const EventMgr* events = EventMgr::instance();
    // The three events are independent of each other, so one train can count for all of them.
    if (OrderCountEvent* trains = events->getValidMassOrderCountEvent()) {
        ++trains->count;
        if (trains->check("ORDER_MASS_COUNT"))
            Stage::g_stage->showEventBoardNotice("ORDER_MASS_COUNT");
    }
    // A train without experience scores nothing, whatever its box count.
    if (RankingEvent* ranking = events->getValidRankingEvent(); ranking && exp >= 1)
        score(*ranking, rankPoints::ofTrain(exp, boxCount, rankPoints::residentBonus(*ranking)), origin);
    // The flag keeps a bonus that is still waiting from being announced twice. While it is set,
    // onCompleteBtn turns the player away with a message.
    if (MassOrderBonusEvent* bonus = events->getValidMassOrderBonusEvent(); bonus && !bonus->rewardable) {
        bonus->rewardable = true;
        Stage::g_stage->showMassOrderBonus(true, bonus->iconImage);
    }
}

} // namespace

// --- A box -------------------------------------------------------------------------------------------------

bool MassOrderUI::canFill(int index) const
{
    // The test for kNoBox has to stay first, as the index is used on m_boxes at the end. The
    // deliveries ask this again after a lock, since the train or the box may have changed during
    // the wait.
    return index != kNoBox && !m_isLocking && order().m_train && m_boxes[index]->isInfoVisible();
}

void MassOrderUI::onFillBoxBtn()
{
    fillBox(true);
}

void MassOrderUI::fillBox(bool confirm)
{
    // The selection is read anew on each call, also when the confirm dialog calls back, so all
    // amounts below are current.
    const int index = m_selectedBox;
    if (index == kNoBox) {
        ScreenLog::instance()->trace("m_selectedBox is nullptr in %s.", "fillBox");
        return;
    }
    Item* item = DataMgr::instance()->getItem(m_boxes[index]->getItemId());
    if (!item || !canFill(index))
        return;

    const int asked = m_boxes[index]->getTargetCount();
    const int held = InventoryMgr::instance()->getCount(item->id);
    // The question comes before the stock check. Its answer calls back with confirm false, which
    // skips this branch and goes on to the shortfall or the delivery. With 5 asked and 3 held, the
    // shop is offered the missing 2.
    if (confirm && item->isExtinct(asked))
        askBeforeUsingUp(item);
    else if (held < asked)
        offerShortfall(asked - held);
    else
        whenLocked(index, [this, index] { deliver(index, false); });
}

void MassOrderUI::askBeforeUsingUp(Item* crop)
{
    const auto question = ConfirmSpendUI::createFromUIFile();
    if (!question)
        return logAssert("ConfirmSpendUI creation failure.");
    // Passing false is what keeps the question from being asked again.
    question->setSpendingInfo({crop}, [this] { fillBox(false); });
    addChild(question);
    question->open();
}

void MassOrderUI::offerShortfall(int missing)
{
    const auto dialog = BuyItemUI::createFromUIFile();
    if (!dialog)
        return;
    // The box and the missing count are kept because the purchase ends later, in itemPurchased,
    // when another box may be selected.
    m_purchaseBox = m_selectedBox;
    m_purchaseCount = missing;
    setBoxInfo(m_purchaseBox);
    addChild(dialog);
    dialog->setBuyingInfo(BuyItemUI::PURCHASE_ITEM, this,
                          {payment::items(selectedBox()->getItemId(), missing)});
    dialog->open();
}

bool MassOrderUI::lockPurchaseBox()
{
    // Answers false when no purchase is pending, or when the box needs no lock.
    return m_purchaseBox != kNoBox && requestLock(m_purchaseBox);
}

void MassOrderUI::itemPurchased()
{
    if (m_purchaseBox == kNoBox) {
        ScreenLog::instance()->trace("m_selectedBox is -1 in %s.", "itemPurchased");
        return;
    }
    m_top->setVisible(true);
    // The pending box is cleared before the delivery starts, so a second call for the same
    // purchase ends at the check above.
    deliver(std::exchange(m_purchaseBox, kNoBox), true);
}

bool MassOrderUI::requestLock(int index)
{
    const OrderMassItem* entry = m_boxes[index]->entry();
    // A lock is asked for just when the box is marked for help. For any other box this is false
    // and whenLocked goes on without waiting.
    return entry && entry->m_isHelp &&
           Comm::instance()->lockOrderMassItem(trainOwner(), order().m_serverActionId, entry->m_slot);
}

// Runs the step at once if no lock was requested, otherwise when the answer arrives. Callers must
// not count on it having run when this returns.
void MassOrderUI::whenLocked(int index, std::function<void()> then)
{
    if (!requestLock(index))
        return then();
    m_isLocking = true;
    m_deliverBtn->setEnabled(false);
    // The train's id is captured now and compared on the answer, so a lock granted for one train
    // never fills a box of the next.
    GlobalLock::await(this, [this, train = order().m_serverActionId, then = std::move(then)](bool granted) {
        // Cleared before the step runs, because deliver and couponDeliver ask canFill, which
        // refuses while this is set.
        m_isLocking = false;
        if (granted && train == order().m_serverActionId)
            then();
        else
            refresh();
    });
}

// Checks, takes the items, tells the server, then fills the box. A failed check or payment leaves
// the box as it was and sends nothing.
bool MassOrderUI::deliver(int index, bool bought)
{
    if (!canFill(index))
        return false;
    OrderMassItem& entry = order().m_boxes[index];
    if (!payment::pay({payment::items(entry.m_itemId, entry.m_itemCount)})) {
        logError("Item counting error in deliver.");
        return false;
    }
    // Just the bought part is noted: with 5 asked, 3 held and 2 bought, this is 2. An ordinary
    // delivery resets it to 0.
    entry.m_boughtCount = bought ? m_purchaseCount : 0;
    if (bought)
        Comm::instance()->deliverOrderMassItemCost(trainOwner(), order().m_serverActionId, entry.m_slot);
    else
        Comm::instance()->deliverOrderMassItem(trainOwner(), order().m_serverActionId, entry.m_slot);
    fill(index);
    return true;
}

void MassOrderUI::onCouponFillBoxBtn()
{
    const int index = m_selectedBox;
    if (index == kNoBox) {
        ScreenLog::instance()->trace("m_selectedBox is -1 in %s.", "onCouponFillBoxBtn");
        return;
    }
    // Looked at before any lock is requested, so a player without a coupon does not hold up a
    // helped box.
    if (InventoryMgr::instance()->getCurrency(CURRENCY_TRAIN_COUPON) < 1)
        return m_couponBtn->setEnabled(false);
    if (canFill(index))
        whenLocked(index, [this, index] { couponDeliver(index); });
}

void MassOrderUI::couponDeliver(int index)
{
    const auto report = [](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::reportUse(Caller::MONEY_U_PURCHASE_ITEM_TRAIN_ORDER_PurchaseItemTrainOrder, currency,
                                 amount, "TRAIN_COUPON_DELIVER");
    };
    // Payment stands last, so no coupon is spent on a box that can no longer be filled.
    if (!canFill(index) || !payment::pay({payment::currency(CURRENCY_TRAIN_COUPON, 1)}, report))
        return;
    Comm::instance()->deliverOrderMassItemCoupon(trainOwner(), order().m_serverActionId,
                                                 m_boxes[index]->entry()->m_slot);
    fill(index);
    m_boxes[index]->showPriceEffect(CURRENCY_TRAIN_COUPON, PriceEffect::PRICE_IN);
}

// The shared end of item and coupon deliveries. The price is already paid and the server told, so
// nothing here may turn back.
void MassOrderUI::fill(int index)
{
    MassOrderBox& box = *m_boxes[index];
    box.fill();

    std::vector<Reward> rewards = box.getRewards();
    // Raises the local list before it is paid, so the effects, the ranking score and the report
    // all use the same amounts.
    OrderMgr::instance()->applyMassOrderEvent(rewards, box.getItemId());
    const int worth = payForBox(rewards, placeOf(&box));
    reportGains(Caller::MONEY_G_ORDER_MASS_SLOT_DELIEVER_OrderMassSlotDeliver, rewards);
    if (RankingEvent* ranking = EventMgr::instance()->getValidRankingEvent(); ranking && worth > 0)
        score(*ranking, rankPoints::ofBox(worth, rankPoints::residentBonus(*ranking)), placeOf(&box));

    showBlankInfo();
    if (Train* train = order().m_train)
        train->showHelperUI();
    refresh();
    Stage::g_stage->refreshMassOrderFillableNotice();
}

// --- The whole train ---------------------------------------------------------------------------------------

void MassOrderUI::onCompleteBtn()
{
    const MassOrderBonusEvent* bonus = EventMgr::instance()->getValidMassOrderBonusEvent();
    if (bonus && bonus->rewardable)
        MsgBox::show(STR::get("MASSORDERBONUS_DO_NOT_COMPLETE"));
    else
        completeMassOrder();
}

void MassOrderUI::completeMassOrder()
{
    // The rewards are paid at once but the screen stays open for another second. Without this flag
    // a second tap in that time would pay again.
    if (m_isCompleting || !order().m_train)
        return;
    if (!order().isDeliverable())
        return offerToPass();
    m_isCompleting = true;
    enableBtn(false);
    unschedule("countdown");
    run(sequence({delay(kCompleteEffectSeconds), call([this] { onCompleteEffectEnd(); })}));
    // The payout does not wait for the effect. The sequence above just closes the screen
    // afterwards.
    payAndSendOff(placeOf(m_deliverBtn));
}

void MassOrderUI::payAndSendOff(Point from)
{
    // Both are read before deliverOrderMass sends the train off, since the events are counted
    // after it. The experience is the plain one, without the raise that payForTrain pays out.
    const int exp = order().getExp(), boxCount = order().m_boxCount;
    payForTrain(raisedByEvents(order().m_rewards), from);
    OrderMgr::instance()->deliverOrderMass();
    AchieveMgr::instance()->onMassDelivered();
    payEventItem(from);
    countTrainForEvents(exp, boxCount, from);
    Stage::g_stage->refreshAdNotice();
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::TRAIN_ORDER);
}

void MassOrderUI::onCompleteEffectEnd()
{
    close();
}

void MassOrderUI::offerToPass()
{
    // Passing is offered while every box is still clean, and not while the question is already on
    // the screen.
    if (!order().isAllBoxClean() || firstChild<MassOrderPassUI>())
        return;
    if (const auto question = MassOrderPassUI::createFromUIFile()) {
        // Hidden once the question exists, so a failed load leaves the screen as it was.
        m_top->setVisible(false);
        addChild(question);
        question->open();
    }
}
