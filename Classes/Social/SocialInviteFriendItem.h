// One of those whom the player may invite, with what an invitation brings.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

struct ZunoFriend;

class SocialInviteFriendItem : public Layer
{
public:
    /// A place in SocialMgr::invitable.
    void setFriendInfo(int index);
    void refreshPortrait();

    /// The server has sent the invitation: counts it and tells what it has brought.
    static void onInvited(const std::string& mid);

private:
    void onUILoaded() override;
    void showReward();
    void onInvite();
    static void inviteFriend(const std::string& mid);

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_nickname{this, "nickname"};
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
    Named<Label> m_inviteLabel{this, "invite_label"};

    std::string m_mid; ///< of whom it shows
};
