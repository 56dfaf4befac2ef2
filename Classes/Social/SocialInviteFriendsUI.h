// Invites the player's friends on the platform to the game.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class SocialInviteFriendsUI : public UILayerModal
{
public:
    static Ref<SocialInviteFriendsUI> createFromUIFile()
    {
        return PENDING("invitations: SocialInviteFriendsUI"), nullptr;
    }
    void refreshList() { PENDING("invitations: SocialInviteFriendsUI::refreshList"); }
    void onLeaving() override;
};
