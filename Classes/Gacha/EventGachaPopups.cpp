/*
 * Runs the popups of gachas whose terms depend on how many pulls an event has counted. The shared
 * refresh() asks event() anew and hands the answer to showTerms() of the popup at hand;
 * isOffered() and eventId() ask the same way, so an event that ends takes the offer with it.
 * send() passes on the payment's attachment, by which a refused pull can be given back. Step-up
 * and bonus popups raise the count themselves right after sending, while the discount popup leaves
 * that to the reply.
 */
#include "Gacha/EventGachaPopups.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/PullPayment.h"
#include "Inventory/RewardLook.h"
#include "Residents/ResidentDetailUI.h"
#include "Toolkit/showFirst.h"

#include <algorithm>

namespace {

constexpr int kHighestCountShown = 999;

std::string fileOf(const char* kind, const GachaInfo& gacha)
{
    return EventMgr::instance()->getEventGachaPopupUIFile(kind, gacha.gachaId);
}

} // namespace

// --- What they have in common ------------------------------------------------------------------------------

void EventGachaPull::refresh()
{
    // Without an event, showTerms() is not called and the terms shown last stay in place; it is
    // isOffered() that turns false.
    FarmGachaPull::refresh();
    if (const GachaCountEvent* running = event())
        showTerms(*running);
}

bool EventGachaPull::isOffered() const
{
    return event() && FarmGachaPull::isOffered();
}

int EventGachaPull::eventId() const
{
    const GachaCountEvent* running = event();
    return running ? running->eventId : 0;
}

void EventGachaPull::count()
{
    GachaCountEvent* running = event();
    // The increment stands first so that the count rises even without a limit. With a limit of 10,
    // a count of 9 becomes 10 and sets the button; with a limit of 0, 1 >= 0 holds too, and only
    // the last test prevents it. takePullBack() clears the button again.
    if (running && ++running->count >= running->limitCount && running->limitCount > 0)
        ResidentDetailUI::setNeedOneBtn(true);
}

// --- Rewards at certain pulls ------------------------------------------------------------------------------

void GachaSteps::show(const GachaStepUpEvent& event)
{
    // The popup has five places: of seven rewards, the first five are shown. The labels and ticks
    // are five as well, so this bound serves all three.
    const int shown = std::min(static_cast<int>(event.countRewards.size()), m_gifts.size());
    showFirst(shown, m_gifts);
    for (int i = 0; i < shown; ++i) {
        const OrderCountReward& reward = event.countRewards[static_cast<std::size_t>(i)];
        m_pulls[i]->setString(std::to_string(reward.goal));
        m_checks[i]->setVisible(reward.claimed);
    }
    // The count is that of pulls made, so the next one is count + 1: after 3 pulls it shows 4, and
    // from 998 on it stays at 999. Before the first pull there is a text without a number.
    m_next->setString(event.count < 1 ? STR::get("STEPUP_GACHA_COUNT_FIRST")
                                      : fillText(STR::get("STEPUP_GACHA_COUNT"),
                                                 {std::min(event.count + 1, kHighestCountShown)}));
}

Ref<GachaPopupStepUp> GachaPopupStepUp::createFromUIFile(const GachaInfo& gacha)
{
    return create<GachaPopupStepUp>(fileOf("STEPUP", gacha), gacha);
}

GachaCountEvent* GachaPopupStepUp::event() const
{
    const EventMgr* events = EventMgr::instance();
    const int id = gachaInfo()->gachaId;
    return events->isEnableGachaStepUpEvent(id) ? events->getValidGachaStepUpEvent(id) : nullptr;
}

void GachaPopupStepUp::showTerms(const GachaCountEvent& event)
{
    // The cast holds because refresh() passes on just what event() returned, which here is a
    // GachaStepUpEvent.
    m_steps.show(static_cast<const GachaStepUpEvent&>(event));
}

void GachaPopupStepUp::send(const PullPayment& paid)
{
    Comm::instance()->gachaStepUpPickCost(eventId(), {gachaInfo()->gachaId}, paid.attachment());
    // Counted without waiting for the reply: processGachaStepUpPickCost() claims the reward by the
    // count raised here.
    count();
}

// --- Discounts ---------------------------------------------------------------------------------------------

Ref<GachaPopupDisCount> GachaPopupDisCount::createFromUIFile(const GachaInfo& gacha)
{
    return create<GachaPopupDisCount>(fileOf("DISCOUNT", gacha), gacha);
}

GachaCountEvent* GachaPopupDisCount::event() const
{
    const EventMgr* events = EventMgr::instance();
    const int id = gachaInfo()->gachaId;
    return events->isEnableGachaDisCountEvent(id) ? events->getValidGachaDisCountEvent(id) : nullptr;
}

void GachaPopupDisCount::showTerms(const GachaCountEvent& event)
{
    const auto& discount = static_cast<const GachaDisCountEvent&>(event);
    const int steps = static_cast<int>(discount.steps.size());
    // With 5 steps, counts 0 to 4 still have a discount. At 5 the node gives way to the note, if
    // the file has one.
    m_discountNode->setVisible(discount.count < steps);
    if (m_note)
        m_note->setVisible(!m_discountNode->isVisible());
    showFirst(std::min(steps, m_steps.size()), m_steps);
    // Marks the step of the next pull: after two pulls, i == 2 is the third tag. Once the count
    // has passed the last tag, none is visible.
    for (int i = 0; i < m_tags.size(); ++i)
        m_tags[i]->setVisible(i == discount.count);
    m_discount->setString(
        fillText(STR::get("DISCOUNT_RATE"), {static_cast<int>(discount.getDisCountPersent())}));
}

void GachaPopupDisCount::send(const PullPayment& paid)
{
    // No count() here, as processGachaDisCountCost() sets the count from the reply.
    Comm::instance()->gachaDisCountCost(eventId(), {gachaInfo()->gachaId}, paid.attachment());
}

// --- Something on top --------------------------------------------------------------------------------------

Ref<GachaPopupBonusReward> GachaPopupBonusReward::createFromUIFile(const GachaInfo& gacha)
{
    return create<GachaPopupBonusReward>(fileOf("GACHA_BONUS_REWARD", gacha), gacha);
}

GachaCountEvent* GachaPopupBonusReward::event() const
{
    return EventMgr::instance()->getValidGachaBonusRewardEvent(gachaInfo()->gachaId);
}

void GachaPopupBonusReward::onUILoaded()
{
    EventGachaPull::onUILoaded();
    // Kept once, as the file has it. showTerms() moves the node, so its position read later could
    // be the moved one.
    m_lastPlace = m_lastNode->position();
}

void GachaPopupBonusReward::showTerms(const GachaCountEvent& event)
{
    const auto& bonus = static_cast<const GachaBonusRewardEvent&>(event);
    // Looks up the bonus of the pull to come. With a limit of 10 and 9 pulls made, the next is the
    // last one, so this node is hidden and only the other remains.
    const auto next = bonus.bonusRewards.find(bonus.count + 1);
    // The last one has a place of its own.
    m_bonusNode->setVisible(next != bonus.bonusRewards.end() && next->first != bonus.limitCount);
    // Visible also means that next was found; otherwise it must not be dereferenced.
    if (m_bonusNode->isVisible())
        RewardLook::withFace(next->second).show(m_bonusIcon);
    // Alone, it has the whole width.
    m_lastNode->setPosition(m_bonusNode->isVisible() ? m_lastPlace
                                                     : (m_bonusNode->position() + m_lastPlace) / 2);

    const auto last = bonus.bonusRewards.find(bonus.limitCount);
    const RewardLook look =
        last == bonus.bonusRewards.end() ? RewardLook{} : RewardLook::withFace(last->second);
    look.show(m_lastBonusIcon, m_lastBonusName);
}

void GachaPopupBonusReward::send(const PullPayment& paid)
{
    // Sent as an ordinary pull without an event id. processGachaPick() does not touch the event,
    // so the count has to be raised here.
    Comm::instance()->gachaPick({gachaInfo()->gachaId}, paid.attachment());
    count();
}
