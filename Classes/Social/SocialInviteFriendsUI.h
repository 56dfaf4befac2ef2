// Invites people whom the player knows elsewhere, while an event rewards it: how many he has invited, what
// the next numbers bring, and who is left.
#pragma once

#include "Events/RewardUpTimers.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class SocialInviteFriendItem;
struct InviteReward;

/// One of the first steps of the event.
class SocialInviteReward : public Layer
{
public:
    void setInfo(const InviteReward& reward);

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_check{this, "check"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_inviteCount{this, "invite_count"};
};

/// Turns while the list is under way.
class SocialInviteCellLoading : public Layer
{
public:
    void show();

private:
    Named<Picture> m_loading{this, "loading"};
};

class SocialInviteFriendsUI : public UILayerModal
{
public:
    static Ref<SocialInviteFriendsUI> createFromUIFile();

    bool open() override;
    bool close() override;
    void refresh() override;
    void refreshInvitation();
    /// The answer has come, or somebody has been invited.
    void refreshList();
    void onLeaving() override;

private:
    void onUILoaded() override;
    void requestInviteFriendsList();
    void reload();
    void refreshPortrait();

    Named<Layer> m_tableLayer{this, "table_layer"};
    Named<SocialInviteCellLoading> m_cellLoading{this, "cell_loading"};
    Named<Label> m_inviteCount{this, "invite_count_label"};
    Numbered<SocialInviteReward, 4> m_rewards{this, "reward{n}"};
    Named<Label> m_bonus{this, "lbl_bonus"};
    Named<Label> m_count{this, "lbl_count"};
    Named<Label> m_desc{this, "lbl_desc"};
    Named<Node> m_emptyList{this, "empty_list"};
    Named<Label> m_emptyText{this, "lbl_empty_list"};

    Ref<ItemList<SocialInviteFriendItem>> m_table;
    RewardUpTimers m_rewardUpTimers;
};
