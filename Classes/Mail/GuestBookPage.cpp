/*
 * Shows the notes held by GuestBookMgr in a scrolling list and turns touches into visits,
 * deletions and requests for older pages. A row works from its own copy of a note, and the list
 * from a copy of the whole book, so a change in the manager is seen only after a reload. A
 * deletion goes to the server and the manager, then reloads the page and tells the profile.
 * s_current lets a late answer find the page, or learn that it is gone.
 */
#include "Mail/GuestBookPage.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/InventoryMgr.h"
#include "Social/PortraitMgr.h"
#include "Social/ProfileUI.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/TimeUtil.h"

namespace {

constexpr int kNameWidth = 140;
// This is compared with the player's own level, the next constant with the guest's.
constexpr int kLevelForVisits = 5;
constexpr int kLastLevelWithoutRoom = 13;

ProfileUI* profileAround(Node* node)
{
    for (; node; node = node->parent())
        if (auto* profile = dynamic_cast<ProfileUI*>(node))
            return profile;
    return nullptr;
}

// A guest of level 14 or more goes through houseValidCheck; at 13 or less the player is offered
// the guest's farm instead. The callback takes the id by value, because the row may show another
// note when the answer comes.
void visitRoom(const GuestBookInfo& note)
{
    if (note.guest_level > kLastLevelWithoutRoom)
        Comm::instance()->houseValidCheck(note.guest_id);
    else
        MsgBox::show(STR::get("ROOM_IS_LOCKED_MOVE_FARM"), MsgBox::OK_CANCEL,
                     [guest = note.guest_id] { StageHouse::goToFarm(guest); });
}

} // namespace

// --- A note ------------------------------------------------------------------------------------------------

void GuestBookItem::onUILoaded()
{
    on("on_visit", [this] { onVisit(); });
    on("on_delete", [this] { onDelete(); });
}

void GuestBookItem::setInfo(const GuestBookInfo& info)
{
    m_info = info;
    m_level->setString(std::to_string(info.guest_level));
    make_string::trunc(m_farmName, info.guest_nickname, kNameWidth);
    m_msg->setString(STR::getGuestBookMsg(info.msg_id));
    PortraitMgr* portraits = PortraitMgr::instance();
    portraits->show(m_portrait, portraits->getPortrait(info.guest_img_url, true));
    // Notes count stickers from 1 and the manager from 0: sticker 3 is index 2. An id of 0 becomes
    // -1 and shows no picture. Widening comes before the subtraction, so that it cannot overflow.
    GuestBookMgr::instance()->showSticker(m_icon, std::int64_t{info.sticker_id} - 1);
    m_date->setString(TimeUtil::toTimeString(info.write_time));
    // The row may have shown another note with its visit button out, so it goes back to the date.
    showVisitButton(false);
    m_deleteBtn->setVisible(EnvMgr::instance()->isOwnHome() || isByPlayer());
}

void GuestBookItem::showVisitButton(bool show)
{
    m_visitBtn->setVisible(show);
    m_date->setVisible(!show);
}

bool GuestBookItem::isByPlayer() const
{
    return m_info.guest_id == EnvMgr::instance()->userId;
}

void GuestBookItem::onVisit()
{
    // In a house with rooms switched on, the guest's level decides, and the check of the player's
    // level below does not apply.
    if (StageHouse::isRunning() && DataMgr::factors().houseingOpenFlagKr != 0)
        return visitRoom(m_info);
    if (InventoryMgr::instance()->getLevel() < kLevelForVisits) {
        MsgBox::show(fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {kLevelForVisits}));
        return showVisitButton(false);
    }
    // Copied before the current UI is closed, since this row may go with it.
    const std::int64_t guest = m_info.guest_id;
    if (guest == EnvMgr::instance()->homeUserId)
        return;
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
    StageInterface::m_instance->closeCurUI();
    Comm::instance()->getUserHome(guest, false);
}

void GuestBookItem::onDelete()
{
    // By the answer, the row may show another note.
    MsgBox::show(STR::get("GUESTBOOK_TEXT_DELETE"), MsgBox::OK_CANCEL,
                 [id = m_info.book_id] { deleteGuestBook(id); });
}

void GuestBookItem::deleteGuestBook(std::int64_t bookId)
{
    if (!GuestBookPage::s_current) // the ids of the next farm's book mean other notes
        return;
    // The note leaves the local list without waiting for the server's reply, so the reload below
    // already shows the book without it.
    Comm::instance()->guestBookDelete(EnvMgr::instance()->homeUserId, bookId);
    GuestBookMgr::instance()->deleteGuestBookInfo(bookId);
    GuestBookPage::s_current->reload(true);
    if (auto* profile = dynamic_cast<ProfileUI*>(StageInterface::m_instance->getCurUI()))
        profile->onDeleteGuestBook();
}

// --- The page ----------------------------------------------------------------------------------------------

Ref<GuestBookPage> GuestBookPage::create(Size size)
{
    auto page = make<GuestBookPage>();
    page->setSize(size);
    page->m_rows = make<ItemList<GuestBookItem>>(page, ListLayout{.item = "profile_message_item"});
    // The callbacks hold plain pointers: the page owns the list, and counted references back would
    // keep both alive for good.
    page->m_rows->onScroll([self = page.get()] { self->onScroll(); });
    // A tap on someone else's note moves the visit button to that row and gives the other rows
    // their date back; a tap on the player's own note changes nothing.
    page->m_rows->onTap([rows = page->m_rows.get()](GuestBookItem& tapped, int) {
        if (!tapped.isByPlayer())
            rows->forEach([&](GuestBookItem& row, int) { row.showVisitButton(&row == &tapped); });
    });
    page->reload(false);
    s_current = page.get();
    return page;
}

void GuestBookPage::reload(bool keepOffset)
{
    const std::vector<GuestBookInfo>& notes = GuestBookMgr::instance()->entries();
    // Filling or scrolling the list may call onScroll, which without this flag could mark notes as
    // read or ask for a page in the middle of the reload.
    m_isReloading = true;
    m_rows->show(notes.size(), [notes](GuestBookItem& row, int index) {
        row.setInfo(notes[static_cast<std::size_t>(index)]);
    });
    if (!keepOffset)
        m_rows->scrollTo(0);
    m_isReloading = false;
    // An empty book is reported to the profile around the page; while the page stands under none,
    // nobody is told.
    if (ProfileUI* profile = notes.empty() ? profileAround(this) : nullptr)
        profile->onAllDeleted();
}

void GuestBookPage::onScroll()
{
    StageInterface* stage = StageInterface::m_instance;
    if (m_isReloading || !stage || stage->isPacketLoadingVisible())
        return;
    GuestBookMgr* book = GuestBookMgr::instance();
    // Short of a pull past the end, or when nothing more is to come, scrolling only reports the
    // notes as read.
    if (m_rows->offset().y <= 0 || book->endReached())
        return book->markRead();
    // Shown before the request goes out: while it is visible, the check above lets no second
    // request through.
    stage->showPacketLoading();
    Comm::instance()->guestBookGet(EnvMgr::instance()->homeUserId, book->oldestBookId());
}
