/*
 * Fills one row of the invitation list and carries an invitation from the tap to the thanks.
 * onInvite checks the person and the limits and asks the player, inviteFriend sends the request,
 * and onInvited, run after the server's reply, updates the counts and redraws. The last two are
 * static and go by the person's mid, so they do not depend on the row that was tapped.
 */
#include "Social/SocialInviteFriendItem.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/RewardLook.h"
#include "Social/SocialMgr.h"
#include "Social/showPeople.h"
#include "Toolkit/MsgBox.h"
#include "engine/Player.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr int kWidestName = 83;

const Reward& rewardOfInvitation()
{
    return DataMgr::jsonFactors().eventFriendInviteReward;
}

/// Events raise money and experience only.
float amountOfReward()
{
    // A CURRENCY reward with value 50 and a rate of 1.5 gives 75; an ITEM stays at its value
    // whatever the rate.
    const Reward& reward = rewardOfInvitation();
    const bool isRaised = reward.type == "CURRENCY" || reward.type == "ETC";
    const float rate =
        EventMgr::instance()->getRewardUpEventRate(REWARD_UP_FRIEND_INVITE, static_cast<int>(reward.id));
    return static_cast<float>(reward.value) * (isRaised ? rate : 1);
}

bool hasReachedLimit()
{
    // Two limits apply: the day's count against the daily maximum and, while an event runs, the
    // event's count against the overall one.
    const SocialMgr* people = SocialMgr::instance();
    const InviteEvent* event = EventMgr::instance()->getValidInviteEvent();
    return people->dailyInvited >= people->dailyMaxInvite || (event && event->count >= people->maxInvite);
}

/// With the step that has just been reached, if one has.
std::string thanksFor(int invitations, const std::vector<InviteReward>& steps)
{
    const std::string& name = RewardLook::of(rewardOfInvitation()).name;
    const auto amount = static_cast<long long>(amountOfReward());
    // The goal must match exactly, so a step at 5 is named after the fifth invitation and not
    // again after the sixth.
    const auto step = std::ranges::find(steps, invitations, &InviteReward::goal);
    if (step == steps.end())
        return fillText(STR::get("INVITE_MESSAGE_SEND_COMPLETE"), {name, amount});
    const std::string more = step->isRandom ? STR::get("RANDOM_BOX") : RewardLook::of(*step).name;
    return fillText(STR::get("INVITE_MESSAGE_SEND_COMPLETE_2"),
                    {name, amount, more, static_cast<long long>(step->isRandom ? 1 : step->value)});
}

} // namespace

void SocialInviteFriendItem::onUILoaded()
{
    on("onInvite", [this] { onInvite(); });
    m_inviteLabel->setString(STR::get("INVITE"));
}

void SocialInviteFriendItem::setFriendInfo(int index)
{
    // at() throws for an index outside the list, so the table must be shown anew when the list
    // shrinks.
    const ZunoFriend& person = SocialMgr::instance()->invitable.at(static_cast<std::size_t>(index));
    m_mid = person.mid;
    refreshPortrait();
    make_string::trunc(m_nickname, person.nickname, kWidestName);
    showReward();
    Player::of(this)->run(person.invited ? "complete" : "normal");
}

void SocialInviteFriendItem::showReward()
{
    const Reward& reward = rewardOfInvitation();
    const RewardLook look = reward.type == "ITEM" ? RewardLook::of(reward) : RewardLook::small(reward);
    look.show(m_rewardIcon);
    char amount[32];
    // %g leaves off needless zeros: 75 gives +75, and 7.5 gives +7.5.
    std::snprintf(amount, sizeof amount, "+%g", amountOfReward());
    // No amount is shown beside a missing picture.
    m_reward->setString(look.icon.empty() ? "" : amount);
}

void SocialInviteFriendItem::refreshPortrait()
{
    if (const ZunoFriend* person = SocialMgr::instance()->getInvitable(m_mid))
        showPortrait(m_portrait, person->userId, person->imgUrl);
}

// --- An invitation -----------------------------------------------------------------------------------------

void SocialInviteFriendItem::onInvite()
{
    const ZunoFriend* person = SocialMgr::instance()->getInvitable(m_mid);
    if (!person || person->invited)
        return;
    if (hasReachedLimit())
        return Stage::g_stage->showMessage(STR::get("INVITE_LIMIT"), 0, 0);
    MsgBox::show(STR::get("INVITE_MESSAGE_SEND"), MsgBox::OK_CANCEL, [mid = m_mid] { inviteFriend(mid); });
}

void SocialInviteFriendItem::inviteFriend(const std::string& mid)
{
    if (!EventMgr::instance()->getValidInviteEvent()) // it has ended behind the question: the window tells
        return void(ScreenLog::instance()->trace("Invalid Invite Event"));
    Comm::instance()->friendInvite({mid});
    Stage::g_stage->showPacketLoading();
}

// The counts are raised before thanksFor and the redraw, which need the new values. If the event
// has ended meanwhile, the day's count still rises, but there are no thanks.
void SocialInviteFriendItem::onInvited(const std::string& mid)
{
    SocialMgr* people = SocialMgr::instance();
    if (ZunoFriend* person = people->getInvitable(mid))
        person->invited = true;
    people->setDailyInvited(people->dailyInvited + 1);
    if (InviteEvent* event = EventMgr::instance()->getValidInviteEvent()) {
        ++event->count;
        event->check();
        MsgBox::show(thanksFor(event->count, event->steps));
    }
    // Without a stage there is nothing to redraw, but the counts above still hold.
    if (Stage* stage = Stage::g_stage) {
        stage->showMailNew(true);
        stage->refreshInviteFriendsUI();
    }
}
