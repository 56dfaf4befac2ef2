/*
 * Shows the shared goal and lets the player hand in goods for it. reload() takes the running goal,
 * or the one behind the result, fills in the page and ends in choose(), which fits the choice to
 * the stock and sets the buttons. m_canDeliver has to be settled before that call. onRegister()
 * takes the goods and raises the score without waiting for the server's answer.
 */
#include "Ranking/ContributionPage.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Inventory/RewardLook.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/ContributionMgr.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr int kEffectTag = 1;

int heldOf(int itemId)
{
    return InventoryMgr::instance()->getCount(itemId);
}

} // namespace

void ContributionPage::onUILoaded()
{
    // Taken before setCounts() first changes the width, since every later width is a share of this
    // one.
    m_fullWidth = m_gauge->size().width;
    on("onItemSub", [this] { choose(m_chosen - 1); });
    on("onItemAdd", [this] { choose(m_chosen + 1); });
    on("onRegister", [this] { onRegister(); });
}

// --- What it shows -----------------------------------------------------------------------------------------

void ContributionPage::reload()
{
    const ContributionEvent* goal = EventMgr::instance()->getValidContributionEvent();
    // During the ranking period the goal is still shown, but this stays false and the buttons are
    // off.
    m_canDeliver = goal;
    if (const auto* result = EventMgr::instance()->getValidContributionViewEvent(); result && !goal)
        goal = result->getEventData();
    if (goal)
        setInfo(*goal);
    else
        ScreenLog::instance()->trace("no valid event.");
    // Runs without an event too: the stock may have shrunk since the last call, and the buttons
    // must follow m_canDeliver.
    choose(m_chosen);
}

void ContributionPage::setInfo(const ContributionEvent& goal)
{
    const Item* item = DataMgr::instance()->getItem(goal.itemId);
    if (!item) {
        m_canDeliver = false;
        return logAssert("event item not found.");
    }
    // Another item drops the old choice, while the same item keeps it across reloads.
    if (std::exchange(m_itemId, item->id) != item->id)
        m_chosen = 0;
    const bool isLocked = InventoryMgr::instance()->getLevel() < item->unlockLevel;
    m_canDeliver &= !isLocked;
    m_goalName->setString(item->getName());
    for (Picture* icon : {m_goalIcon.get(), m_ownIcon.get()})
        icon->swapPicture(isLocked ? item->code + "_locked_icon.png" : item->iconFile());
    setCounts(goal);
    setRewardInfo(goal);
}

void ContributionPage::setCounts(const ContributionEvent& goal)
{
    m_goalCount->setString(make_string::formatNumber(goal.totalGoal));
    m_total->setCount(goal.globalCount);
    const bool isReached = goal.globalCount >= goal.totalGoal;
    // Asking for the reached goal first caps the gauge at full and keeps a goal of 0 out of the
    // division. 250 of 1,000 gives 0.25.
    const double share =
        isReached ? 1 : static_cast<double>(goal.globalCount) / static_cast<double>(goal.totalGoal);
    m_gauge->setVisible(share > 0);
    m_gauge->setWidth(static_cast<float>(share) * m_fullWidth);

    // Only a change gets past this line, so the effect plays when the goal is first seen as
    // reached and not again on each reload.
    if (std::exchange(m_isReached, isReached) == isReached)
        return;
    m_complete->setVisible(isReached);
    if (Player* effect = Player::of(m_complete->childByTag(kEffectTag)); effect && isReached)
        effect->run("effect");
}

void ContributionPage::setRewardInfo(const ContributionEvent& goal)
{
    if (goal.clearReward.rewards.empty())
        return;
    const Reward& reward = goal.clearReward.rewards.front();
    RewardLook::withFace(reward).show(m_rewardIcon);
    m_rewardCount->setString("x" + std::to_string(reward.value));
}

void ContributionPage::showInfo(Point world)
{
    if (!ItemInfo::showIfTouched(this, m_goalBound, m_itemId, world))
        ItemInfo::showIfTouched(this, m_ownIcon, m_itemId, world);
}

// --- The player's part -------------------------------------------------------------------------------------

void ContributionPage::choose(int count)
{
    // With 5 held, a wish for 6 becomes 5 and one for -1 becomes 0, so the two buttons can simply
    // ask for one more or one less.
    const int held = heldOf(m_itemId);
    m_chosen = std::clamp(count, 0, held);
    m_chosenCount->setString("x" + std::to_string(m_chosen));
    m_leftCount->setString(std::to_string(held - m_chosen));
    m_subBtn->setEnabled(m_canDeliver && m_chosen > 0);
    m_addBtn->setEnabled(m_canDeliver && m_chosen < held);
    m_registerBtn->setEnabled(m_canDeliver && m_chosen > 0);
}

void ContributionPage::onRegister()
{
    ContributionEvent* goal = EventMgr::instance()->getValidContributionEvent();
    // The event may have ended or changed while the page was open; the choice holds only for the
    // item it was made for.
    if (!goal || goal->itemId != m_itemId) {
        logAssert("no event.");
        return reload();
    }
    // A failed payment sends nothing and leaves the score alone; the page is only brought up to
    // date.
    if (m_chosen < 1 || !payment::pay({payment::items(m_itemId, m_chosen)}))
        return reload();
    Stage* stage = Stage::g_stage;
    stage->showContributionOutput(ContributionMgr::instance()->getNpcScreenPos(), m_chosen, 0);
    // If the server answers that the event is over, processOrderEveryDeliver gives the goods back
    // and takes the same count off the score.
    Comm::instance()->orderEveryDeliver(goal->eventId, m_itemId, m_chosen);
    // Has to come before check(), which claims by the player's own count.
    goal->score += m_chosen;
    if (goal->check())
        stage->showContributionNotice();
    stage->closeContributionUI();
}
