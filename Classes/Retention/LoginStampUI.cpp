/*
 * Shows the stamp card and plays its new stamps one by one. open() draws the days, claims what is
 * earned and queues it in m_due; after the opening animation, nextStamp() and showReward() take
 * turns until the queue is empty. Event currency makes a detour through LoginStampShowUI, whose
 * callback leads back to showReward(). The rewards are awarded at the claim, so the queue only
 * drives what the player sees, and close() lets the rest fly at once.
 */
#include "Retention/LoginStampUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventOutputs.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/RewardLook.h"
#include "Inventory/award.h"
#include "Retention/LoginStampEvent.h"

#include <algorithm>
#include <utility>

// --- A day -------------------------------------------------------------------------------------------------

void LoginStampEffect::stamp(std::function<void()> then)
{
    setVisible(true);
    Player::of(this)->run("stamping");
    Player::of(this)->onEnd(std::move(then));
}

void LoginStampEffect::lie()
{
    setVisible(true);
    Player::of(this)->run("end");
}

void LoginStampItem::setInfo(const LoginStampEvent& card, int index)
{
    if (index >= std::ssize(card.stamps))
        return setVisible(false);
    const LoginStamp& stamp = card.stamps[index];
    // Searches from the back for the last earned stamp. If stamps 1 to 3 are earned and 1 and 2
    // received, then 1 and 2 are complete, 3 runs "today", and 4 and 5 run "normal".
    const auto lastEarned =
        std::ranges::find(card.stamps.rbegin(), card.stamps.rend(), true, &LoginStamp::isEarned);
    RewardLook::of(stamp.reward).show(m_icon);
    for (Label* count : {m_count.get(), m_countToday.get()})
        count->setString(make_string::formatNumber(stamp.reward.value));
    m_name->setString(withNumberInFront(STR::get("DAY"), stamp.id));
    // Both start hidden; complete() and stamping() bring them back.
    m_stamp->setVisible(false);
    m_stampNode->setVisible(false);
    if (stamp.isReceived)
        return complete();
    const bool isLatest = lastEarned != card.stamps.rend() && lastEarned->id == stamp.id;
    Player::of(this)->run(isLatest ? "today" : "normal");
}

void LoginStampItem::complete()
{
    Player::of(this)->run("complete");
    m_stampNode->setVisible(true);
    m_stamp->lie();
}

void LoginStampItem::stamping(std::function<void()> then)
{
    m_stampNode->setVisible(true);
    m_stamp->stamp(std::move(then));
}

// --- The money of an event ---------------------------------------------------------------------------------

void LoginStampShowUI::setReward(const Reward& reward, std::function<void(Point)> onSeen)
{
    m_reward = reward;
    m_onSeen = std::move(onSeen);
}

bool LoginStampShowUI::close()
{
    // Taken before closing, while the icon still has its place in the layer.
    const Point from = rewardPosition();
    if (!UILayerModal::close())
        return false;
    // Emptying the member first means the callback runs once at most, even if close() succeeds
    // again.
    if (const auto onSeen = std::exchange(m_onSeen, {}))
        onSeen(from);
    return true;
}

// --- The card ----------------------------------------------------------------------------------------------

Ref<LoginStampUI> LoginStampUI::createFromUIFile()
{
    auto card = readUI<LoginStampUI>(
        "login_stamp_popup",
        ClassTable().add<LoginStampItem>("LoginStampItem").add<LoginStampEffect>("LoginStamp"));
    if (!card)
        logAssert("LoginStampUI loading failed.");
    return card;
}

bool LoginStampUI::open()
{
    LoginStampEvent* card = EventMgr::instance()->getValidLoginStampEvent();
    if (!card || !UILayerModal::open())
        return false;
    // The days must be drawn before claim(), which marks the stamps as received. In the other
    // order the new ones would show as complete at once, before their stamp comes down.
    for (int i = 0; i < kDays; ++i)
        m_days[i]->setInfo(*card, i);
    claim(*card);
    player()->run("open");
    player()->onEnd([this] { nextStamp(); });
    return true;
}

void LoginStampUI::claim(LoginStampEvent& card)
{
    std::vector<int> ids;
    // Only stamps with a place on the card are claimed. With 7 stamps the loop ends after place 4,
    // and with 3 after place 2.
    for (int place = 0; place < std::min<int>(kDays, static_cast<int>(card.stamps.size())); ++place) {
        LoginStamp& stamp = card.stamps[place];
        // An unearned stamp is skipped before the exchange, so its flag stays as it is. An earned
        // one is marked here, which keeps a second opening of the card from claiming it again.
        if (!stamp.isEarned || std::exchange(stamp.isReceived, true))
            continue;
        ids.push_back(stamp.id);
        m_due.push_back({place, stamp.reward});
    }
    if (ids.empty())
        return;
    // One request covers all new stamps, however many there are.
    Comm::instance()->loginStampReward(ids);
    for (const Due& due : m_due) // they fly one after the other
        award(due.reward,
              {.reason = PlumvexCaller::MONEY_G_EVENT_REWARD_EventReward, .limit = payment::Limit::Rises});
}

void LoginStampUI::nextStamp()
{
    // Busy from the start, and free only when the queue has run dry. Until then onBg() ignores
    // taps.
    m_isBusy = !m_due.empty();
    if (!m_isBusy)
        return;
    LoginStampItem* day = m_days[m_due.front().place];
    day->stamping([this, day] {
        // close() empties the queue, so an animation that ends after it has nothing left to show.
        if (m_due.empty())
            return;
        const Reward reward = m_due.front().reward;
        // Other rewards have no popup and go straight from the day to showReward(). So does event
        // currency if the popup fails to load; otherwise the queue would stop here.
        const auto popup = reward.type == "EVENT_CURRENCY" ? LoginStampShowUI::createFromUIFile() : nullptr;
        if (!popup)
            return showReward(reward, day->rewardPosition());
        // The popup may outlive the card, hence the weak reference. The reward is captured by
        // value because its queue entry may be gone by then.
        popup->setReward(reward, [card = Weak(this), reward](Point from) {
            if (card)
                card->showReward(reward, from);
        });
        Stage::g_stage->presentOnTop(popup, stageZ::kDialog);
    });
}

void LoginStampUI::showReward(const Reward& reward, Point from)
{
    if (m_due.empty())
        return; // the card has closed meanwhile
    // The front entry is still the day being shown, so it must be completed before it is popped.
    // With places 1 and 2 due, this finishes 1, and nextStamp() then finds 2 at the front.
    m_days[m_due.front().place]->complete();
    m_due.pop_front();
    letFly(from, reward);
    nextStamp();
}

bool LoginStampUI::close()
{
    if (!UILayerModal::close())
        return false;
    // The queue is emptied before anything flies, so that late callbacks from a stamp or popup do
    // not show the same reward twice.
    for (const Due& due : std::exchange(m_due, {}))
        letFly(m_days[due.place]->rewardPosition(), due.reward);
    uncoverPieces(*Stage::g_stage);
    return true;
}

void LoginStampUI::onBg()
{
    if (!m_isBusy && player()->running().empty())
        close();
}
