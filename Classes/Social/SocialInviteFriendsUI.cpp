/*
 * Shows whom the player can invite while an invitation event runs, with the event's count and its
 * first steps. Opening it sends a request for the list at once, and refreshList redraws everything
 * when the answer is in. The rows read SocialMgr::invitable and the steps come from the running
 * InviteEvent, so both can be redrawn from there whenever something changes. Portraits are checked
 * once a second through a flag, and closing stops the reward timers that opening started.
 */
#include "Social/SocialInviteFriendsUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Inventory/RewardLook.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialInviteFriendItem.h"
#include "Social/SocialList.h"
#include "Social/SocialMgr.h"

#include <utility>

namespace {

constexpr int kManyGems = 100;

/// Gems have pictures of their own here: a few, and a heap.
std::string iconOf(const InviteReward& reward, const RewardLook& look)
{
    // Exactly 100 gems still get the small picture, 101 the heap.
    if (reward.type != "CURRENCY" || reward.id != CURRENCY_GEM)
        return look.icon;
    return reward.value > kManyGems ? "social_list_invite_reward_gem_02.png"
                                    : "social_list_invite_reward_gem_01.png";
}

RewardLook lookOf(const InviteReward& reward)
{
    // A random reward returns early, so its real contents and amount are not shown.
    if (reward.isRandom)
        return {.icon = "mastery_gift.png", .name = STR::get("RANDOM_BOX")};
    RewardLook look = RewardLook::of(reward);
    look.icon = iconOf(reward, look);
    if (reward.type == "CURRENCY")
        look.name += " X" + std::to_string(reward.value);
    return look;
}

} // namespace

void SocialInviteReward::setInfo(const InviteReward& reward)
{
    m_check->setVisible(reward.claimed);
    m_inviteCount->setString(std::to_string(reward.goal));
    lookOf(reward).show(m_icon, m_name);
}

// Its visibility also tells reload that an answer is awaited, so that the list is not called empty
// too soon.
void SocialInviteCellLoading::show()
{
    setVisible(true);
    Player::of(this)->run("packet_loading");
}

// --- The window --------------------------------------------------------------------------------------------

Ref<SocialInviteFriendsUI> SocialInviteFriendsUI::createFromUIFile()
{
    auto screen = readUI<SocialInviteFriendsUI>("social_invite_friends",
                                                ClassTable()
                                                    .add<SocialInviteReward>("SocialInviteReward")
                                                    .add<SocialInviteCellLoading>("SocialInviteCellLoading"));
    if (!screen)
        logAssert("Failed to load social_invite_friends.");
    return screen;
}

void SocialInviteFriendsUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_table =
        make<ItemList<SocialInviteFriendItem>>(m_tableLayer, ListLayout{.item = "social_invite_friend_cell"});
    m_bonus->setString(STR::get("INVITE_BONUS"));
    m_count->setString(STR::get("INVITE_INFO"));
    m_desc->setString(STR::get("INVITE_UI_MESSAGE"));
    m_emptyText->setString(STR::get("INVITE_NOBODY"));
    m_cellLoading->setVisible(false);
}

bool SocialInviteFriendsUI::open()
{
    if (!UILayerModal::open())
        return false;
    m_rewardUpTimers.start(*this, REWARD_UP_FRIEND_INVITE, "SocialInviteFriendsUI");
    schedule("refreshPortrait", every(1), [this](float) { refreshPortrait(); });
    if (const InviteEvent* event = EventMgr::instance()->getValidInviteEvent())
        closeWhenOver(*this, *event);
    requestInviteFriendsList();
    return true;
}

bool SocialInviteFriendsUI::close()
{
    m_rewardUpTimers.stop();
    return UILayerModal::close();
}

// SocialList remembers the screen and calls it in reloadInviteUI, so it must be told that the
// screen is going.
void SocialInviteFriendsUI::onLeaving()
{
    if (SocialList* panel = SocialList::ofStage())
        panel->closeInviteUI();
}

void SocialInviteFriendsUI::refresh()
{
    reload();
    refreshInvitation();
}

void SocialInviteFriendsUI::refreshInvitation()
{
    const InviteEvent* event = EventMgr::instance()->getValidInviteEvent();
    if (event)
        m_inviteCount->setString(std::to_string(event->count));
    // There are four places: an event with 3 steps fills three and hides the fourth, one with 6
    // shows the first four, and without an event all are hidden.
    for (int i = 0; i < std::ssize(m_rewards); ++i) {
        const bool isStep = event && i < std::ssize(event->steps);
        m_rewards[i]->setVisible(isStep);
        if (isStep)
            m_rewards[i]->setInfo(event->steps[i]);
    }
}

// --- The list ----------------------------------------------------------------------------------------------

void SocialInviteFriendsUI::requestInviteFriendsList()
{
    Comm::instance()->friendInvitedGet();
    // A list from an earlier request stays in view while the new one is on its way; the loading
    // sign is for an empty list alone.
    m_emptyList->setVisible(false);
    if (SocialMgr::instance()->invitable.empty())
        m_cellLoading->show();
}

void SocialInviteFriendsUI::refreshList()
{
    // Has to come before refresh, as reload shows the empty-list text only when the loading sign
    // is hidden.
    m_cellLoading->setVisible(false);
    refresh();
}

void SocialInviteFriendsUI::reload()
{
    const auto& people = SocialMgr::instance()->invitable;
    m_emptyList->setVisible(people.empty() && !m_cellLoading->isVisible());
    m_table->show(people.size(), [](SocialInviteFriendItem& row, int index) { row.setFriendInfo(index); });
}

void SocialInviteFriendsUI::refreshPortrait()
{
    // Reading the flag also clears it, so the portraits are not redrawn every second but only
    // after it has been raised again.
    if (std::exchange(Stage::g_portraitSection[PORTRAIT_INVITE_FRIENDS], false))
        m_table->forEach([](SocialInviteFriendItem& row, int) { row.refreshPortrait(); });
}
