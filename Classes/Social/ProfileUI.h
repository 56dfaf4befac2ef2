// The profile of the player whose farm or house is on screen, in three tabs: who he is, his guest book and
// his play record. Each opening makes a new one.
#pragma once

#include "Base/Singleton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

class ProfileUI : public UILayerModal
{
public:
    static Ref<ProfileUI> createFromUIFile();

    bool open() override;
    /// Refuses while a note is being written.
    bool close() override;
    /// Shows the score of the room.
    void refresh() override;
    void refreshPortrait();
    void refreshPortraits() override;
    void refreshHistory(bool keepOffset);

    // --- The guest book ------------------------------------------------------------------------------------
    void onGetGuestBook(bool keepOffset);
    /// The server's answer to whether the player may write.
    void processBlockCheck(bool isBlocked);
    void onDeleteGuestBook();
    void onAllDeleted();
    void refreshNewTapMark();

    // --- The picture of the room ---------------------------------------------------------------------------
    void refreshSnapshot();
    void showSnapShotLoading(bool shown);
    /// Whoever has a new picture sets it.
    static inline bool& g_refreshSnapShotFlag = classWide(false);

private:
    void onUILoaded() override;
    void showPerson();
    void showFigures();
    void showRoomScore();
    void showTab(const ImageButton* button, const Node* page);
    void onProfile();
    void onGuestBook();
    void onHistory();
    void showHistory();
    void refreshNewMark();
    void markGuestBookRead();
    void onWrite();
    void onEditText(bool name);
    void onRoom();
    void onInviteFriend();
    void onDebug();
    void openOnTop(UILayer* popup, int tag);
    Node* emptyBookNotice() const;

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_farmName{this, "farm_name"};
    Named<Label> m_farmMsg{this, "farm_msg"};
    Named<Label> m_farmId{this, "lbl_farm_id"};
    Named<ImageButton> m_editBtn{this, "edit_btn"};
    Named<ImageButton> m_msgEditBtn{this, "msg_edit_btn"};
    Named<ImageButton> m_inviteBtn{this, "btn_invitefriend"};
    Named<ImageButton> m_pictureBtn{this, "btn_picture_edit"};
    Named<ImageButton> m_roomBtn{this, "room_btn"};

    Named<ImageButton> m_profileBtn{this, "profile_btn"};
    Named<ImageButton> m_guestBookBtn{this, "guest_book_btn"};
    Named<ImageButton> m_historyBtn{this, "history_btn"};
    Named<Node> m_profileNode{this, "profile_node"};
    Named<Node> m_guestBookNode{this, "guest_book_node"};
    Named<Node> m_guestBookOtherNode{this, "guest_book_other_node"};
    Named<Node> m_historyNode{this, "history_node"};

    Named<Node> m_playersFigures{this, "player_node"};
    Named<Label> m_followerCount{this, "follower_count"};
    Named<Label> m_likeCount{this, "like_count"};
    Named<Label> m_orderCount{this, "order_count"};
    Named<Label> m_visitorCount{this, "visitor_count"};
    Named<Label> m_roadshopMargin{this, "roadshop_margin"};
    Named<Node> m_unclesFigures{this, "uncle_node"};
    Named<Label> m_unclesLikeCount{this, "like_count_u"};

    Named<Picture> m_snapshot{this, "snapshot"};
    Named<Node> m_snapshotLoading{this, "snapshot_loading"};
    Numbered<Node, 2> m_roomFrames{this, "portraitNode_{n}"}; ///< on the farm, in the house
    Numbered<Label, 2> m_roomPoints{this, "room_point_{n}"};

    Named<Node> m_myBook{this, "my_guest_book_table"};
    Named<Node> m_otherBook{this, "other_guest_book_table"};
    Named<Node> m_myBookIsEmpty{this, "node_no_msg_my"};
    Named<Node> m_otherBookIsEmpty{this, "node_no_msg_other"};
    Named<Node> m_newCountBadge{this, "guest_book_new_count"};
    Named<Label> m_newCount{this, "new_count"};
    Named<Node> m_guestBookNew{this, "guest_book_new"};
    Named<Node> m_guestBookTapNew{this, "guest_book_tap_new"};

    Named<Node> m_historyTable{this, "history_table"};
    Named<Node> m_loading{this, "loading"};

    int m_debugTapCount = 0;
    bool m_isHistoryRequested = false;
};
