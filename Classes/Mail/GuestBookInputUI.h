// Where a visitor puts his note together: one of the ready-made messages, and a sticker.
#pragma once

#include "Mail/GuestBookMgr.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

// A cell of a message table. It keeps only its label; which message is chosen is known to
// GuestBookInputUI.
class GuestBookInputMsgItem : public Layer
{
public:
    void setInfo(const std::string& key);

private:
    Named<Label> m_msg{this, "msg"};
};

class GuestBookInputIconItem : public Layer
{
public:
    // From 0, as the list counts its cells.
    void setInfo(int index);

private:
    Named<Picture> m_icon{this, "icon"};
};

using GuestBookInputMsgTable = ItemList<GuestBookInputMsgItem>;
using GuestBookInputIconTable = ItemList<GuestBookInputIconItem>;

class GuestBookInputUI : public UILayerModal
{
public:
    static Ref<GuestBookInputUI> createFromUIFile()
    {
        return readUI<GuestBookInputUI>("profile_message_input");
    }

    bool open() override;
    bool isBoardTouched(Touch*) override { return true; }

private:
    // The number of message tables and of their tabs. It is a constant because it sizes m_subTabs,
    // and as a tab number it means the last one, about rooms.
    static constexpr int kCategories = GuestBookMgr::getGuestbookSize();

    void onUILoaded() override;
    void addMsgTable(const std::string& category);
    void addIconTable();
    void onMsgSelected(const std::string& key);
    void onIconSelected(int index);
    // True for the messages, false for the stickers.
    void showPage(bool ofMessages);
    /// From 1.
    void onMsgSubTab(int tab);
    void onOk();

    Named<Label> m_msg{this, "msg"};
    Named<Picture> m_icon{this, "icon"};
    Named<Node> m_msgPage{this, "msg_tab_node"};
    Named<Node> m_iconPage{this, "icon_tab_node"};
    Named<ImageButton> m_msgTabBtn{this, "msg_tab_btn"};
    Named<ImageButton> m_iconTabBtn{this, "icon_tab_btn"};
    // Counted from 0 here, so tab 1 of onMsgSubTab() is m_subTabs[0].
    Numbered<ImageButton, kCategories> m_subTabs{this, "msg_sub_tab_btn{n}"};
    Named<Layer> m_msgTableLayer{this, "msg_table_layer"};
    Named<Layer> m_iconTableLayer{this, "icon_table_layer"};
    Named<Node> m_roomNew{this, "room_new"};

    // One for each category, empty until onUILoaded() fills it.
    std::vector<Ref<GuestBookInputMsgTable>> m_msgTables;
    // Null until addIconTable() has run; onIconSelected() must not be called before that.
    Ref<GuestBookInputIconTable> m_iconTable;
    // Category and number as keyOf() joins them; both the text shown and the value sent.
    std::string m_selectedMsgKey;
    // From 0, while onOk() sends one more.
    int m_selectedIcon = 0;
};
