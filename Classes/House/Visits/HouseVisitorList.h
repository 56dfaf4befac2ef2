// The people of the house, in four tabs: whose rooms are worth a look, whom the player follows, who has been
// here and who follows him. From each of them the way leads into his house.
#pragma once

#include "House/Visits/HouseSocialMgr.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"

#include <array>

/// One person; among the recommended, the first place goes to a house that chance names.
class HouseVisitorListTableItem : public Layer
{
public:
    void setPerson(HouseSocialMgr::SOCIAL_MODE mode, const HousePerson& person);
    void setRandomVisit();
    void refreshPortrait();

private:
    void onUILoaded() override;
    void onVisit() const;

    Named<Picture> m_portrait{this, "portrait"};
    Named<Label> m_name{this, "lbl_name"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_point{this, "point"};
    Named<Label> m_date{this, "lbl_date"};
    Named<Label> m_visit{this, "lbl_visit"};
    Named<Node> m_snapshot{this, "snapshot"};
    HousePerson m_person; ///< of id 0 for a house that chance names
};

/// The people of one tab, four to a row.
class HouseVisitorListTableLayer : public Layer
{
public:
    int count() const;
    void reload();
    void refreshPortrait();

    HouseSocialMgr::SOCIAL_MODE m_socialMode = HouseSocialMgr::SOCIAL_MODE_RECOMMEND;

private:
    void onUILoaded() override;
    void requestMore();

    Ref<ItemList<HouseVisitorListTableItem>> m_tableView;
    int m_asked = 0; ///< from which visitor on
};

class HouseVisitorList : public UILayerModal
{
public:
    static Ref<HouseVisitorList> createFromUIFile();
    HouseVisitorList();

    bool open() override;
    bool close() override;
    void refresh() override;
    /// An answer has come.
    void refreshData();
    /// Until an answer comes, or the screen closes.
    void waitForData();
    static void requestRecommended();

    bool isBoardTouched(Touch*) override { return true; }

private:
    struct Tab
    {
        Tab(HouseVisitorList* screen, HouseSocialMgr::SOCIAL_MODE mode, const char* selector,
            const char* button, const char* table, const char* label, const char* caption,
            const char* absentText);

        HouseSocialMgr::SOCIAL_MODE mode;
        const char *selector, *caption, *absentText;
        Named<JellButton> button;
        Named<HouseVisitorListTableLayer> table;
        Named<Label> label;
    };

    void onUILoaded() override;
    void onTab(const Tab& tab);
    void onRefresh();
    void onSort();
    void showTable(const Tab& chosen);
    void refreshVisitorBadge();
    void setSortTypeLabel();
    void refreshPortrait() { m_current->table->refreshPortrait(); }

    std::array<Tab, 4> m_tabs;
    Named<Label> m_noMessage{this, "lbl_no_message"};
    Named<Node> m_nobody{this, "node_no_msg_other"};
    Named<Label> m_visitorCount{this, "lbl_visitorcount"};
    Named<JellButton> m_refreshBtn{this, "btn_refresh"};
    Named<Node> m_sortNode{this, "sort_node"};
    Named<Label> m_sortCaption{this, "lbl_sort"};
    Named<Label> m_sortType{this, "lbl_sort_type"};
    Named<Node> m_visitorBadge{this, "visitor_badge"};
    Named<Label> m_unseenCount{this, "unseen_visitors"};
    const Tab* m_current = nullptr;
    bool m_isWaiting = false;
};
