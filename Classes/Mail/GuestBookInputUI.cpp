/*
 * Lets the player choose a ready-made message and a sticker, and sends the two together. The
 * choice lives in m_selectedMsgKey and m_selectedIcon; the tables compare their cells with these
 * to mark the current one, so a handler stores the new choice first and refreshes afterwards.
 * onUILoaded() connects the buttons, sets the first choices and fills the tables, and onOk() sends
 * what is chosen and closes.
 */
#include "Mail/GuestBookInputUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Modes/StageInterface.h"
#include "Social/ProfileUI.h"

namespace {

constexpr int kMessagesPerColumn = 2;

std::string keyOf(const std::string& category, int index)
{
    // Keys count from 1, the tables from 0: index 0 of a category ends in _1.
    return category + "_" + std::to_string(index + 1);
}

void clearNewTapMarks()
{
    // Saved before the marks are refreshed, so that they do not work from the old state.
    GuestBookMgr::saveNewTap();
    StageInterface* stage = StageInterface::m_instance;
    if (auto* profile = stage->firstChild<ProfileUI>())
        profile->refreshNewTapMark();
    stage->refreshGuestBookNewTap();
}

} // namespace

void GuestBookInputMsgItem::setInfo(const std::string& key)
{
    m_msg->setString(STR::getGuestBookMsg(key));
}

void GuestBookInputIconItem::setInfo(int index)
{
    if (index < 0)
        logAssert("Invalid GuestBook icon index.");
    GuestBookMgr::instance()->showSticker(m_icon, index);
}

void GuestBookInputUI::onUILoaded()
{
    on("ok", [this] { onOk(); });
    on("close", [this] { removeFromParent(); });
    on("on_msg_tab", [this] { showPage(true); });
    on("on_icon_tab", [this] { showPage(false); });
    on("on_msg_sub", [this](Node* button) { onMsgSubTab(button->tag()); });

    // May run before the tables exist, as it only loops over them; their cells then find the
    // choice already made.
    onMsgSelected(keyOf(GuestBookMgr::msg_category.front(), 0));
    for (const char* category : GuestBookMgr::msg_category)
        addMsgTable(category);
    addIconTable();
    // Has to follow addIconTable(), because onIconSelected() refreshes m_iconTable without testing
    // it.
    onIconSelected(0);
    // Needs all message tables in place, since it shows the first and hides the rest.
    onMsgSubTab(1);

    const bool hasRooms = DataMgr::factors().houseingOpenFlagKr != 0;
    // The last category is the one about rooms, so its tab is hidden while the house is not open.
    m_subTabs[kCategories - 1]->setVisible(hasRooms);
    m_roomNew->setVisible(hasRooms && GuestBookMgr::isNewTap());
}

bool GuestBookInputUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void GuestBookInputUI::addMsgTable(const std::string& category)
{
    // Tables are added in the order of msg_category, which ties m_msgTables[i] to m_subTabs[i].
    const auto table = m_msgTables.emplace_back(make<GuestBookInputMsgTable>(
        m_msgTableLayer, ListLayout{.item = "profile_message_tab_msg_item",
                                    .perRow = kMessagesPerColumn,
                                    .direction = ScrollView::Direction::Horizontal}));
    // The category is captured by value: the table calls back for its cells later, when the
    // argument, a temporary made in onUILoaded(), is gone.
    table->show(static_cast<std::size_t>(STR::getGuestBookMsgCount(category)),
                [this, category](GuestBookInputMsgItem& item, int index) {
                    item.setInfo(keyOf(category, index));
                    Player::of(&item)->run(keyOf(category, index) == m_selectedMsgKey ? "current" : "normal");
                });
    table->onTap([this, category](GuestBookInputMsgItem& item, int index) {
        // Selecting refreshes the tables, so it comes before the click animation, which is then
        // the last one started on this cell.
        onMsgSelected(keyOf(category, index));
        Player::of(&item)->run("click");
    });
}

void GuestBookInputUI::addIconTable()
{
    m_iconTable = make<GuestBookInputIconTable>(
        m_iconTableLayer,
        ListLayout{.item = "profile_message_tab_stamp_item", .direction = ScrollView::Direction::Horizontal});
    m_iconTable->show(static_cast<std::size_t>(GuestBookMgr::instance()->getGuestBookIconInfoCount()),
                      [this](GuestBookInputIconItem& item, int index) {
                          item.setInfo(index);
                          Player::of(&item)->run(index == m_selectedIcon ? "current" : "normal");
                      });
    m_iconTable->onTap([this](GuestBookInputIconItem& item, int index) {
        onIconSelected(index);
        Player::of(&item)->run("click");
    });
}

void GuestBookInputUI::onMsgSelected(const std::string& key)
{
    m_selectedMsgKey = key;
    m_msg->setString(STR::getGuestBookMsg(key));
    // All tables are refreshed, not just the visible one, because the previous choice may lie in
    // another category.
    for (const auto& table : m_msgTables)
        table->refresh();
}

void GuestBookInputUI::onIconSelected(int index)
{
    m_selectedIcon = index;
    GuestBookMgr::instance()->showSticker(m_icon, index);
    m_iconTable->refresh();
}

void GuestBookInputUI::showPage(bool ofMessages)
{
    // The button of the page that is open is disabled, and the other one enabled.
    m_msgTabBtn->setEnabled(!ofMessages);
    m_iconTabBtn->setEnabled(ofMessages);
    m_msgPage->setVisible(ofMessages);
    m_iconPage->setVisible(!ofMessages);
}

void GuestBookInputUI::onMsgSubTab(int tab)
{
    for (std::size_t i = 0; i < m_msgTables.size(); ++i) {
        // Tabs count from 1, the tables from 0: tab 1 shows m_msgTables[0].
        const bool isChosen = static_cast<int>(i) + 1 == tab;
        m_subTabs[i]->setEnabled(!isChosen);
        m_msgTables[i]->setVisible(isChosen);
    }
    // Only opening the last tab, the one about rooms, counts as having seen what is new.
    if (tab != kCategories)
        return;
    m_roomNew->setVisible(false);
    clearNewTapMarks();
}

void GuestBookInputUI::onOk()
{
    StageInterface::m_instance->showPacketLoading();
    // Stickers are sent counting from 1, so index 0 goes out as 1. The box closes without waiting:
    // Comm::processGuestBookWrite() takes the overlay away and updates the profile.
    Comm::instance()->guestBookWrite(EnvMgr::instance()->homeUserId, m_selectedMsgKey, m_selectedIcon + 1);
    removeFromParent();
}
