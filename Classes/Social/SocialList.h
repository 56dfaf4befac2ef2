// The panel with the player's neighbours: who asks for help, who has helped, whom he follows, who follows him
// and who has visited. The stage makes it once; while it is closed it waits out of the scene with its tab.
#pragma once

#include "Social/SocialIcon.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"

#include <array>
#include <functional>

class SocialBlockUI;
class SocialInviteFriendsUI;

/// The farms of one tab, four to a row.
class SocialTableLayer : public Layer, public IndicatorCallback
{
public:
    int count() const;
    void reload();
    void refreshPortrait();
    void setCellPositionOnTop() { m_tableView->scrollTo(0); }

    void activateIndicator(int index) { m_tableView->pointAt(index, "SOCIAL_ITEM", this); }
    void deactivateIndicator() { m_tableView->stopPointing(); }
    void indicatorDissappeared() override {}
    void disabledItemTouched() override;

    SOCIAL_MODE m_socialMode = SOCIAL_NONE;

private:
    void onUILoaded() override;
    void fill(SocialIcon& icon, int index);
    std::int64_t userAt(int index) const;

    Ref<ItemList<SocialIcon>> m_tableView;
};

class SocialList : public UILayerModal
{
public:
    /// Makes the one of the stage, unless it has one.
    static void load();
    /// Null before that.
    static SocialList* ofStage();
    SocialList();
    ~SocialList() override;

    bool open() override;
    bool close() override;
    /// Shows the lists as they are now. A closed panel does that when it opens.
    void reload();
    void showHelpRequestedTab() { onTab(m_tabs[0]); }

    bool isBoardTouched(Touch*) override { return true; }
    bool isSelected(Point world) override { return isOpen() && m_touchable->hit(world); }
    bool dimsForChildren() const override { return false; }

    // --- The screens that it leads to ----------------------------------------------------------------------
    void openInviteUI();
    void closeInviteUI();
    void reloadInviteUI();
    void openBlockUI();
    void closeBlockUI();
    void reloadBlockUI();

    // --- Tutorials -----------------------------------------------------------------------------------------
    /// Points at that place among the friends, where 1 is the uncle. All else repeats the guide.
    void activateIndicator(int index);
    void deactivateIndicator();
    /// The other tabs, and the invitation unless the name is "INVITE", only call back.
    void enableOneButtonOnly(const std::string& name, std::function<void()> callback);
    void disableOneButtonOnly() { enableOneButtonOnly({}, {}); }
    static void showIndicatorGuide();

private:
    struct Tab
    {
        Tab(SocialList* panel, SOCIAL_MODE mode, const char* selector, const char* button, const char* table,
            const char* touchName, const char* absentText);

        SOCIAL_MODE mode;
        const char *selector, *touchName, *absentText;
        Named<ImageButton> button;
        Named<SocialTableLayer> table;
    };

    void onUILoaded() override;
    void onTab(const Tab& tab);
    void showTable(const Tab& chosen);
    /// False when a tutorial wants another button; it has been told then.
    bool admits(const char* touchName) const;
    void refreshPortrait();
    void refreshInviteBtn();
    const Tab& friends() const { return m_tabs[2]; }

    std::array<Tab, 5> m_tabs;
    Named<Layer> m_touchable{this, "touchable"};
    Named<ImageButton> m_inviteBtn{this, "btn_invite"};
    Named<Node> m_absentNode{this, "absent_node"};
    Named<Label> m_absentStr{this, "absent_str"};
    Named<Label> m_friendCaption{this, "lbl_friend"};
    Named<Label> m_helperCaption{this, "lbl_helper"};
    Named<Label> m_followerCaption{this, "lbl_follower"};
    Named<Label> m_visitorCaption{this, "lbl_visitor"};
    Named<Label> m_inviteCaption{this, "lbl_invite"};

    const Tab* m_currentTab = &friends();
    Weak<SocialInviteFriendsUI> m_inviteUI;
    Weak<SocialBlockUI> m_blockUI;
    std::string m_oneButtonName;
    std::function<void()> m_oneButtonCallback;
};
