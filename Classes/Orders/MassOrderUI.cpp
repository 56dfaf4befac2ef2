/*
 * Runs the screen of the waiting train. open() starts the timers and the window animation;
 * refresh() hands each box its entry, then redraws the train's rewards, the info panel and the
 * buttons, which read the selection settled before them. Boxes report taps to onBoxTapped(), which
 * shows what a box wants, thanks its helper or offers a visit to him. m_selectedBox is the index
 * that panel and buttons share, and m_isCompleting holds back redraws and taps while a train is
 * being completed.
 */
#include "Orders/MassOrderUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Events/followEvent.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Orders/NPCOrderUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/rewardStyle.h"
#include "Ranking/rankPoints.h"
#include "Social/PortraitMgr.h"
#include "Social/VisitButton.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Touch.h"

#include <algorithm>

namespace {

constexpr const char* kOrderKind = "ORDER_MASS";
constexpr int kVisitButtonZ = 1, kVisitButtonTag = 1;
constexpr Point kVisitButtonOffset{0, 20};
constexpr Color kEnough{255, 255, 255, 255}, kShort{255, 0, 0, 255};

/// An event that changes what the screen shows when it starts or ends.
struct WatchedEvent
{
    // Also the key by which the timer is removed, so each name has to be unique.
    const char* timer;
    const EventInfo* (*next)(const EventMgr&);
    int secondsAfterStart = 0;
};
const WatchedEvent kWatchedEvents[] = {
    {"productEventMassOrder",
     [](const EventMgr& events) -> const EventInfo* { return events.getRefreshNeedProductBonusEvent(); }},
    {"MassOrderMixGachaEvent",
     [](const EventMgr& events) -> const EventInfo* { return events.getRefreshNeedGachaItemMixEvent(); }},
    {"MassOrderRewardEvent",
     [](const EventMgr& events) -> const EventInfo* { return events.getRefreshNeedOrderRewardEvent(); }},
    {"MassOrderOrderBonusEvent",
     [](const EventMgr& events) -> const EventInfo* { return events.getRefreshOrderBonusEvent(); }, 1},
};

bool isHome()
{
    return EnvMgr::instance()->isOwnHome();
}

/// Only whole multiples are announced.
void showRaised(Label* label, const Reward& reward)
{
    const float rate = EventMgr::instance()->getRewardUpEventRate(REWARD_UP_ORDER_MASS, reward.id);
    // The rate is cut to a whole number before multiplying: a reward of 30 at a rate of 2.5 shows
    // 60. The 64-bit product keeps large rewards from overflowing.
    label->setString(std::to_string(std::int64_t{reward.value} * static_cast<int>(rate)));
    rewardStyle::apply(label, rate > 1);
}

} // namespace

OrderMass& MassOrderUI::order()
{
    return OrderMgr::instance()->m_orderMass;
}

Ref<MassOrderUI> MassOrderUI::createFromUIFile()
{
    // A screen counts as open only while it has a parent; one that was created but never added is
    // replaced by a new one.
    if (g_massOrderUI && g_massOrderUI->parent())
        return g_massOrderUI.get();
    const auto screen =
        readUI<MassOrderUI>("mass_order_ui_hj", ClassTable()
                                                    .add<MassOrderBox>("mass_order_box")
                                                    .add<RankRewardDialog>("ranking_point_dialog")
                                                    .add<NPCOrderCharacterUI>("OrderCharacterUI")
                                                    .add<PriceEffect>("PriceEffect"));
    g_massOrderUI = screen.get();
    if (!screen)
        logAssert("MassOrderUI loading failed.");
    return screen;
}

void MassOrderUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("fill_box", [this] { onFillBoxBtn(); });
    on("coupon_fill", [this] { onCouponFillBoxBtn(); });
    on("ask_help", [this] { onAskHelpBtn(); });
    on("complete_order", [this] { onCompleteBtn(); });
    for (int index = 0; index < m_boxes.size(); ++index)
        m_boxes[index]->setOwner(this, index);
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool MassOrderUI::open()
{
    if (!UILayerModal::open())
        return false;
    Player::of(m_character)->run("boss");
    player()->run("window_open");
    // The info panel is animated by the same player, so it has to wait until the window has
    // opened.
    player()->onEnd([this] { onOpened(); });
    if (!EnvMgr::instance()->isUnclesHome())
        m_syncLink = SslComm::instance()->connect();
    schedule("countdown", every(1), [this](float seconds) { update(seconds); });
    schedule("refreshPortrait", every(1), [this](float) { refreshPortrait(); });
    // With false this only sets the event timers and draws nothing.
    refreshByEvent(false);
    // Fills in the clock without waiting a second. If the limit has already passed, this call
    // completes the train or casts it off.
    update(0);
    return true;
}

void MassOrderUI::onOpened()
{
    if (order().isDeliverable())
        player()->run("deliverable");
    else if (isHome() && canFill(m_selectedBox))
        setBoxInfo(m_selectedBox);
    else
        showBlankInfo();
}

bool MassOrderUI::close()
{
    if (!isOpen())
        return false;
    // The timers' callbacks use this screen, so they must not outlive it.
    for (const WatchedEvent& watched : kWatchedEvents)
        SimpleTimer::instance()->removeTimer(watched.timer);
    m_syncLink = nullptr;
    // From here on createFromUIFile() builds a new screen instead of returning this one.
    g_massOrderUI = nullptr;
    if (m_isLocking || firstChild<BuyItemUI>()) // nobody will be left to hear the answer
        Stage::g_stage->hidePacketLoading();
    return UILayerModal::close();
}

void MassOrderUI::onLeaving()
{
    Stage::g_stage->refreshMassOrderHelpNotice();
    Stage::g_stage->refreshMassOrderFillableNotice();
}

void MassOrderUI::askForNews()
{
    Comm::instance()->getOrderMass({EnvMgr::instance()->homeUserId});
}

void MassOrderUI::update(float)
{
    const std::int64_t remaining = order().m_limitTime - EnvMgr::instance()->serverNow();
    // Clamped while still 64 bits wide, so a limit passed five seconds ago shows as 0 and not as a
    // negative time.
    m_time->setString(TimeUtil::toString(static_cast<int>(std::max<std::int64_t>(remaining, 0))));
    if (remaining > 0)
        return;
    // When time runs out, a full train is still completed with its pay; one that is not full
    // leaves as it is.
    if (order().m_train && order().isDeliverable())
        completeMassOrder();
    else
        castOffOrder();
}

void MassOrderUI::castOffOrder()
{
    // Otherwise the next tick would find the limit passed and end the order again.
    unschedule("countdown");
    Stage::g_stage->refreshAdNotice();
    // Closing is handed to an action instead of being done here, because callers such as
    // MassOrderPassUI, a child of this screen, still have work to do after this returns.
    run(call([this] { close(); }));
    OrderMgr::instance()->deleteOrderMass();
}

void MassOrderUI::comeBack()
{
    m_top->setVisible(true);
    refresh();
}

void MassOrderUI::refreshByEvent(bool refreshNow)
{
    if (refreshNow) {
        refresh();
        // refresh() leaves the panel of a box that can still be filled as it is, so an event's new
        // rewards have to be put in here.
        if (canFill(m_selectedBox))
            setBoxInfo(m_selectedBox);
    }
    for (const WatchedEvent& watched : kWatchedEvents) {
        // This runs again whenever one of the timers fires, so the old timers go before the next
        // start or end is followed.
        SimpleTimer::instance()->removeTimer(watched.timer);
        followEvent(
            this, watched.next(*EventMgr::instance()), watched.timer, [this] { refreshByEvent(true); },
            watched.secondsAfterStart);
    }
}

void MassOrderUI::refreshPortrait()
{
    // Taking the flag and clearing it in one step gives one redraw for each time it was raised.
    if (std::exchange(Stage::g_portraitSection[PORTRAIT_MASS_ORDER], false))
        refresh();
}

// --- The train ---------------------------------------------------------------------------------------------

void MassOrderUI::refresh()
{
    if (m_isCompleting)
        return;
    refreshBoxes();
    refreshTrainRewards();
    refreshEventReward();
    refreshRankPoints();

    // A selected box that can no longer be filled loses its panel. It stays selected if it was
    // filled at home, but is dropped when its entry is gone or, on a visit, when it does not ask
    // for help.
    if (const MassOrderBox* box = selectedBox(); box && !box->isInfoVisible()) {
        showBlankInfo();
        if (!box->entry() || (!isHome() && !box->entry()->m_isHelp))
            select(kNoBox);
    }
    if (order().isDeliverable())
        player()->run("deliverable");
    // Last, because the ask button depends on the selection, which may just have been dropped.
    refreshButtons();
}

void MassOrderUI::refreshBoxes()
{
    for (MassOrderBox* box : m_boxes) {
        // Boxes past the order's count get null and hide: with a count of 9, indices 0 to 8 have
        // entries.
        box->setEntry(box->index() < order().m_boxCount ? &order().m_boxes[box->index()] : nullptr);
        // At home the first box that can be filled is chosen when none is. On a visit the player
        // has to choose for himself.
        if (isHome() && m_selectedBox == kNoBox && box->isInfoVisible())
            m_selectedBox = box->index();
    }
    // Only now, since the highlight depends on entries that the loop has just set.
    select(m_selectedBox);
}

void MassOrderUI::refreshTrainRewards()
{
    // Hidden first, so that a train without such rewards does not keep showing those of an earlier
    // redraw.
    m_marbles->setVisible(false);
    m_eventCurrency->setVisible(false);
    for (const Reward& reward : order().m_rewards) {
        const bool isMarble = isCurrencyReward(reward, CURRENCY_BLUE_MARBLE);
        if (isExpReward(reward)) {
            showRaised(m_completeExp, reward);
        } else if (isMarble || isCurrencyReward(reward, CURRENCY_SECRET_COUPON)) {
            // Marbles and secret coupons share this one place, so the later of them in the list is
            // the one seen. Only marbles are raised by an event; coupons keep the plain amount.
            m_marbles->setVisible(true);
            m_marbleIcon->swapPicture(IconUtil::get(static_cast<int>(reward.id), true));
            m_completeMarble->setString(std::to_string(reward.value));
            if (isMarble)
                showRaised(m_completeMarble, reward);
        } else if (reward.type != "EVENT_SHARE_DATA") {
            logAssert("Unhandled reward type.");
        } else if (const OrderRewardEvent* event = EventMgr::instance()->getValidOrderRewardEvent()) {
            showEventReward(IconUtil::getEventShareData(static_cast<int>(reward.id), nullptr, true),
                            reward.value, rewardStyle::unlessBlack(event->getBonusColor(kOrderKind)));
        }
    }
}

void MassOrderUI::refreshEventReward()
{
    const EventMgr* events = EventMgr::instance();
    // Runs after refreshTrainRewards() and writes into the same place, so an event found here
    // replaces a shared event reward. The mix event goes before the order bonus; with neither,
    // what was shown stays.
    if (const GachaItemMixEvent* mix = events->getValidGachaItemMixEvent()) {
        constexpr int kind = GachaItemMixEventMgr::ORDER_MASS;
        showEventReward(IconUtil::getEventCurrency(kind, true), mix->getCurrencyValue(kind),
                        rewardStyle::unlessBlack(mix->getBonusColor(kOrderKind)));
    } else if (const OrderBonusEvent* bonus = events->getValidOrderBonusEvent()) {
        const Reward reward = bonus->getReward("order_mass_reward");
        showEventReward(IconUtil::getFromType(reward.type, reward.id, nullptr, true), reward.value,
                        bonus->getBonusColor(kOrderKind));
    }
}

void MassOrderUI::showEventReward(const std::string& icon, int amount, const Color* color)
{
    m_eventCurrency->setVisible(!icon.empty());
    if (icon.empty())
        return;
    m_eventIcon->swapPicture(icon);
    m_completeEventCurrency->setString(std::to_string(amount));
    rewardStyle::apply(m_completeEventCurrency, color);
}

void MassOrderUI::refreshRankPoints()
{
    const int exp = order().getExp();
    const RankingEvent* ranking = EventMgr::instance()->getValidRankingEvent();
    m_ranking->setVisible(ranking && exp >= 1);
    // This also guards the use of the ranking below, which may be null.
    if (!m_ranking->isVisible())
        return;
    const auto points = rankPoints::ofTrain(exp, order().m_boxCount, rankPoints::residentBonus(*ranking));
    m_completeRanking->setString(std::to_string(points.base + points.extra));
}

void MassOrderUI::refreshButtons()
{
    // Requests already answered still count: one open and two helped show as 3 of the limit.
    const int asked = order().getHelpCount() + order().getHelpedCount();
    m_askHelpText->setString(fillText(STR::get("ASK_FOR_HELP"), {asked, OrderMass::kMaxHelps}));
    refreshAskHelpBtn();
    m_askHelpBtn->revertScale();

    const int coupons = InventoryMgr::instance()->getCurrency(CURRENCY_TRAIN_COUPON);
    m_couponCount->setString(make_string::formatNumber(coupons));
    m_couponBtn->setEnabled(coupons >= 1);
    m_couponBtn->revertScale();

    // An untouched train can be sent too, because completeMassOrder() then offers to let it pass.
    // A train with only some boxes done cannot be sent.
    m_deliverBtn->setEnabled(isHome() && (order().isDeliverable() || order().isAllBoxClean()));
    m_closeBtn->setEnabled(true);
}

void MassOrderUI::refreshAskHelpBtn()
{
    // canFill() is asked first, so the selected box and its entry are only used once it has
    // accepted the index.
    m_askHelpBtn->setEnabled(canFill(m_selectedBox) && !selectedBox()->entry()->m_isHelp &&
                             order().isHelpPossible());
}

void MassOrderUI::enableBtn(bool enabled)
{
    m_closeBtn->setEnabled(enabled);
    m_deliverBtn->setEnabled(enabled);
}

// --- The chosen box ----------------------------------------------------------------------------------------

void MassOrderUI::select(int index)
{
    m_selectedBox = index;
    // A filled box can be selected without being highlighted, which is how a tap on it still
    // counts as a choice.
    for (MassOrderBox* box : m_boxes)
        box->setChosen(box->index() == index && box->isInfoVisible());
}

MassOrderBox* MassOrderUI::selectedBox() const
{
    return m_selectedBox == kNoBox ? nullptr : m_boxes[m_selectedBox];
}

void MassOrderUI::onBoxTapped(MassOrderBox* box)
{
    if (m_isCompleting || !order().m_train || !box->entry())
        return;
    // Whatever the last tap put up, the visit button and the rank points, goes before the new box
    // adds its own.
    removeChildByTag(kVisitButtonTag);
    for (MassOrderBox* any : m_boxes)
        any->hideRankPoints();
    select(box->index());
    refreshAskHelpBtn();
    if (box->isInfoVisible())
        return setBoxInfo(box->index());

    showBlankInfo();
    // At home the first tap on a helped box sends the thanks and marks the entry, so a later tap
    // offers the visit instead.
    if (isHome() && !box->entry()->m_isReplied) {
        order().replyHelp(box->entry()->m_slot);
        box->replyHelp();
    } else {
        offerVisit(*box);
    }
}

void MassOrderUI::offerVisit(const MassOrderBox& box)
{
    const std::int64_t helper = box.entry()->m_helperId;
    // There is nobody to visit when the box has no helper, when the player helped himself, or when
    // the helper is the one whose farm is already on the screen.
    if (helper < 1 || helper == EnvMgr::instance()->userId || helper == EnvMgr::instance()->homeUserId)
        return;
    if (const auto button = VisitButton::createFromUIFile()) {
        button->userId = helper;
        // The box sits under another parent than the button will, so its position goes through
        // world coordinates.
        button->setPosition(toLocal(box.parent()->toWorld(box.position())) + kVisitButtonOffset);
        addChild(button, kVisitButtonZ, kVisitButtonTag);
    }
}

void MassOrderUI::showBlankInfo()
{
    player()->run(order().isDeliverable() ? "deliverable" : isHome() ? "info_blank" : "info_other_blank");
}

void MassOrderUI::setBoxInfo(int index)
{
    MassOrderBox& box = *m_boxes[index];
    // The code is also empty when the box has no entry, so this check protects the calls below
    // that need one.
    if (box.getItemCode().empty())
        return showBlankInfo(); // else the buttons of the box before would act on this one
    m_icon->swapPicture(box.getItemCode() + "_icon.png");
    rewardStyle::showProductGlow(m_bonusEffect, kOrderKind, box.getItemId());

    const int held = InventoryMgr::instance()->getCount(box.getItemId());
    m_haveCount->setString(std::to_string(held));
    // Red when short: 3 held of 5 wanted is red, 5 of 5 is white.
    m_haveCount->setTextColor(held < box.getTargetCount() ? kShort : kEnough);
    m_targetCount->setString(std::to_string(box.getTargetCount()));
    showBoxRewards(box);
    player()->run(isHome() ? "info_order" : "info_other_order");
}

void MassOrderUI::showBoxRewards(MassOrderBox& box)
{
    const EventMgr* events = EventMgr::instance();
    const bool isRaised = events->isProductBonusItem(kOrderKind, box.getItemId());
    // A box may pay only one of the two, and the other must not keep the amount of the box shown
    // before.
    m_coin->setString("0");
    m_exp->setString("0");
    int worth = 0;
    for (const Reward& reward : box.getRewards()) {
        if (!isExpReward(reward) && !isCurrencyReward(reward, CURRENCY_COIN)) {
            logAssert("Unhandled reward type.");
            continue;
        }
        const float extra =
            events->getProductEventValue(kOrderKind, static_cast<float>(reward.value), box.getItemId());
        Label* label = isExpReward(reward) ? m_exp : m_coin;
        // The event's share is cut to a whole number: 20 with an extra of 5.7 shows 25.
        label->setString(std::to_string(reward.value + static_cast<int>(extra)));
        rewardStyle::apply(label, isRaised);
        // Only the plain value counts here, so a product event raises the shown pay but not the
        // promised rank points.
        worth += reward.value;
    }
    if (const RankingEvent* ranking = events->getValidRankingEvent(); ranking && worth >= 1)
        box.showRankPoints(rankPoints::promisedForBox(worth, rankPoints::residentBonus(*ranking)));
}

void MassOrderUI::onAskHelpBtn()
{
    refreshAskHelpBtn(); // a button acts a step after it was let go
    if (!m_askHelpBtn->isEnabled())
        return;
    selectedBox()->askHelp();
    // Has to follow askHelp(), whose refresh sets this button anew.
    m_deliverBtn->setEnabled(false);
}

// --- Touches -----------------------------------------------------------------------------------------------

bool MassOrderUI::isBoardTouched(Touch* touch)
{
    return m_isCompleting || UILayerModal::isBoardTouched(touch);
}

bool MassOrderUI::pbTouchBegan(Touch* touch)
{
    // With a box selected, any new touch takes the visit button away, and the balloon opens if the
    // item's picture was hit.
    if (const MassOrderBox* box = selectedBox()) {
        removeChildByTag(kVisitButtonTag);
        ItemInfo::showIfTouched(m_infoParent, m_icon, box->getItemId(), touch->location());
    }
    return true;
}

bool MassOrderUI::pbTouchMoved(Touch* touch)
{
    if (!m_icon->hit(touch->location()))
        ItemInfo::hide(m_infoParent);
    return true;
}

bool MassOrderUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(m_infoParent);
    return true;
}

void MassOrderUI::onTouchLost()
{
    // Does the same as pbTouchEnded(), so the balloon also goes when the touch is lost.
    ItemInfo::hide(m_infoParent);
}
