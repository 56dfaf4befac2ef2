/*
 * Fills and runs the profile popup from the values that EnvMgr holds for the home on screen, with
 * the guest book and the play record loaded on demand. Loading the layout binds the buttons and
 * fills the first tab; open() must follow, as it registers the popup with GuestBookMgr, adjusts
 * the buttons for farm or house and starts polling for a new room picture. Answers to its requests
 * come back through public methods such as processBlockCheck(), which may find the player on
 * another tab. close() marks the guest book as read and takes the popup off the register.
 */
#include "Social/ProfileUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "House/Rooms/House.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/GuestBookInputUI.h"
#include "Mail/GuestBookMgr.h"
#include "Mail/GuestBookPage.h"
#include "Platform/KoravelManager.h"
#include "Shell/GameApp.h"
#include "Social/HistoryPage.h"
#include "Social/InviteCodeUI.h"
#include "Social/PortraitEditUI.h"
#include "Social/PortraitMgr.h"
#include "Social/showPeople.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {

constexpr int kWidestName = 135;
constexpr int kWidestMessage = 180;
constexpr int kDebugTaps = 12;
constexpr float kPictureSeconds = 1;
// A tag need only be unique within its parent: the pages sit in their table nodes, the two popups
// directly in this one.
constexpr int kGuestBookPageTag = 0;
constexpr int kWritePopupTag = 1;
constexpr int kHistoryPageTag = 2;
constexpr int kInviteCodeTag = 100;

bool isOwn()
{
    return EnvMgr::instance()->isOwnHome();
}

bool isInHouse()
{
    return GameApp::instance()->isHouseMode();
}

void click()
{
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

// The score comes from HouseMgr only in the player's own house, otherwise from the stored values.
// The bonus counts only while an event is valid: 1200 stored points with a bonus of 300 show 1500
// during it and 1200 without. The sum is made in 64 bits and then limited to what an int can hold,
// with 0 as the floor.
int roomScore()
{
    const EnvMgr* env = EnvMgr::instance();
    const bool isLive = isOwn() && isInHouse(); // he may just have moved something
    std::int64_t score = isLive ? HouseMgr::instance()->getRoomScore(false) : env->homeRoomPoint;
    if (const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent())
        score += isLive ? event->scoreBonus : env->homeBonusRoomPoint;
    return static_cast<int>(std::clamp<std::int64_t>(score, 0, std::numeric_limits<int>::max()));
}

// A page that exists is reloaded and may keep its scroll offset. The first call finds none under
// the tag and creates one in the size of the holder, so keepOffset has no effect then.
template <class Page>
void reloadOrCreate(Node* holder, int tag, bool keepOffset)
{
    if (auto* page = dynamic_cast<Page*>(holder->childByTag(tag)))
        page->reload(keepOffset);
    else
        holder->addChild(Page::create(holder->size()), 0, tag);
}

} // namespace

Ref<ProfileUI> ProfileUI::createFromUIFile()
{
    // A failed load is logged and the empty reference returned, so the caller must be ready for
    // null.
    auto popup = readUI<ProfileUI>("profile");
    if (!popup)
        logAssert("ProfileUI loading failed.");
    return popup;
}

void ProfileUI::onUILoaded()
{
    on("close", [this] { close(); });
    on("on_profile", [this] { onProfile(); });
    on("on_guest_book", [this] { onGuestBook(); });
    on("on_history", [this] { onHistory(); });
    on("on_edit_btn", [this] { onEditText(true); });
    on("on_edit_msg_btn", [this] { onEditText(false); });
    on("on_edit", [] {
        if (isOwn() && Stage::g_stage)
            Stage::g_stage->presentOnTop(PortraitEditUI::createFromUIFile(), stageZ::kDialog);
    });
    on("on_room", [this] { onRoom(); });
    on("on_write", [this] { onWrite(); });
    on("sel_invite_friend", [this] { onInviteFriend(); });
    on("onDebug", [this] { onDebug(); });

    showPerson();
    showFigures();
    showRoomScore();
    refreshSnapshot();
}

// --- Who he is ---------------------------------------------------------------------------------------------

void ProfileUI::showPerson()
{
    const EnvMgr* env = EnvMgr::instance();
    // In edit mode the level and these buttons stay as the layout has them, and refreshPortrait()
    // leaves the picture alone as well.
    if (!env->isEditMode()) {
        const InventoryMgr* wallet = InventoryMgr::instance();
        m_level->setString(std::to_string(isOwn() ? wallet->getLevel() : wallet->getNeighborLevel()));
        for (Node* button : {m_editBtn.get(), m_inviteBtn.get(), m_pictureBtn.get()})
            button->setVisible(isOwn());
    }
    refreshPortrait();
    // The uncle's name and message come from the string table, so the stored nickname and comment
    // are not read for him.
    if (env->isUnclesHome()) {
        m_farmName->setString(STR::get("UNCLE"));
        m_farmMsg->setString(STR::get("GUESTBOOK_COMMENT_UNCLE"));
        return;
    }
    make_string::trunc(m_farmName, env->homeNickname, kWidestName);
    make_string::trunc(m_farmMsg, env->homeComment, kWidestMessage);
    // Asked of the label after it was filled, so a player without a comment gets the standard
    // sentence.
    if (m_farmMsg->text().empty())
        m_farmMsg->setString(STR::get("GUESTBOOK_COMMENT_BASIC"));
}

void ProfileUI::showFigures()
{
    const EnvMgr* env = EnvMgr::instance();
    m_unclesFigures->setVisible(env->isUnclesHome());
    m_playersFigures->setVisible(!env->isUnclesHome());
    m_historyBtn->setVisible(!env->isUnclesHome()); // he has none
    // Both groups are filled whoever is visited, since only one of them is visible.
    m_unclesLikeCount->setString(std::to_string(env->likeCount));
    m_likeCount->setString(std::to_string(env->likeCount));
    m_followerCount->setString(std::to_string(env->followerCount));
    m_orderCount->setString(withNumberInFront(STR::getDescription("TRUCK_DELIVERY"), env->orderCountHigh));
    m_visitorCount->setString(withNumberInFront(STR::getDescription("VISITOR"), env->visitorCountHigh));
    m_roadshopMargin->setString(std::to_string(env->roadshopMarginHigh));
}

void ProfileUI::showRoomScore()
{
    // Serves as index into both pairs: in the house it is 1, so frame 1 is shown and frame 0
    // hidden; on the farm it is the other way round.
    const std::size_t here = isInHouse() ? 1 : 0;
    m_roomFrames[here]->setVisible(true);
    m_roomFrames[1 - here]->setVisible(false);
    m_roomPoints[here]->setString(make_string::formatNumber(roomScore()));
}

void ProfileUI::refresh()
{
    // In somebody else's house the score stays as it was when the popup was loaded.
    if (isOwn() || !isInHouse())
        showRoomScore();
}

// May be called again at any time: getPortrait() answers with the default picture until the file
// has come, and a later call puts the real one in its place.
void ProfileUI::refreshPortrait()
{
    const EnvMgr* env = EnvMgr::instance();
    if (env->isEditMode())
        return;
    PortraitMgr* portraits = PortraitMgr::instance();
    if (isOwn())
        portraits->show(m_portrait, portraits->getPortrait(env->homeImageUrl, true));
    else
        showPortrait(m_portrait, env->homeUserId, env->homeImageUrl);
}

void ProfileUI::refreshPortraits()
{
    refreshPortrait();
    // The guest book page exists only once entries have been shown, so there may be none to
    // refresh.
    if (GuestBookPage::s_current)
        GuestBookPage::s_current->refreshRows();
}

void ProfileUI::refreshSnapshot()
{
    const EnvMgr* env = EnvMgr::instance();
    // At home the player's own latest picture goes first, and the stored one stands in when there
    // is none.
    const std::string& picture = isOwn() && !env->mySnapshot.empty() ? env->mySnapshot : env->homeSnapshot;
    // The single pixel is a marker: if the texture is still one pixel wide after the conversion,
    // or there was nothing to convert, the packaged picture is shown instead.
    const auto texture = make<Texture>(Image(1, 1));
    if (!picture.empty())
        FileMgr::instance()->convertStringToTexture(picture, texture);
    if (texture->width() > 1)
        m_snapshot->swapPicture(texture);
    else
        m_snapshot->swapPicture("profile_room_screenshot.png");
    showSnapShotLoading(false);
}

void ProfileUI::showSnapShotLoading(bool shown)
{
    m_snapshotLoading->setVisible(shown);
    if (shown)
        Player::of(m_snapshotLoading)->run("run");
}

// --- Opening and closing -----------------------------------------------------------------------------------

bool ProfileUI::open()
{
    if (!UILayerModal::open())
        return false;
    GuestBookMgr* book = GuestBookMgr::instance();
    book->savedUIs.emplace_back(this);
    // Only one profile may be registered at a time. close() empties the list, so a second entry
    // means that an earlier popup was not closed properly.
    if (book->savedUIs.size() != 1)
        logAssert("saveUI fault.");
    player()->run(EnvMgr::instance()->isUnclesHome() ? "open_uncle" : "open");
    m_debugTapCount = 0;

    // Entries already at hand are shown at once. A book known to be at its end counts as well,
    // even an empty one, so it is not requested again; otherwise the first entries are asked for
    // behind the loading sign.
    if (!book->entries().empty() || book->endReached()) {
        onGetGuestBook(false);
    } else {
        StageInterface::m_instance->showPacketLoading();
        Comm::instance()->guestBookGet(EnvMgr::instance()->homeUserId, 0);
    }
    m_msgEditBtn->setVisible(isOwn() && !isInHouse());
    // Has to come after loading, because showPerson() made the first two visible for the owner.
    if (isInHouse()) // only the farm can change name and picture, and he is inside already
        for (Node* button : {m_editBtn.get(), m_pictureBtn.get(), m_roomBtn.get()})
            button->setVisible(false);
    // Calls showTab() and not onProfile(), which would mark the guest book as read before the
    // player has seen the badge.
    showTab(m_profileBtn, m_profileNode);
    schedule("snapshot", every(kPictureSeconds), [this](float) {
        // Reads the flag and clears it in one go, so each new picture is loaded once, at most
        // about a second after it was announced. The flag belongs to the class, so one set before
        // opening is noticed too.
        if (std::exchange(g_refreshSnapShotFlag, false))
            refreshSnapshot();
    });
    return true;
}

bool ProfileUI::close()
{
    // The tag is the one processBlockCheck() gives to the input popup. The second test makes a
    // repeated close harmless to the register.
    if (childByTag(kWritePopupTag) || !isOpen())
        return false;
    m_newCountBadge->setVisible(false);
    m_guestBookNew->setVisible(false);
    markGuestBookRead();
    GuestBookMgr::instance()->savedUIs.clear();
    return UILayerModal::close();
}

// --- Tabs --------------------------------------------------------------------------------------------------

void ProfileUI::showTab(const ImageButton* button, const Node* page)
{
    // The button of the current tab is the disabled one. refreshHistory() relies on this to learn
    // whether the record is on screen.
    for (ImageButton* each : {m_profileBtn.get(), m_guestBookBtn.get(), m_historyBtn.get()})
        each->setEnabled(each != button);
    for (Node* each :
         {m_profileNode.get(), m_guestBookNode.get(), m_guestBookOtherNode.get(), m_historyNode.get()})
        each->setVisible(each == page);
}

void ProfileUI::onProfile()
{
    player()->run("normal");
    showTab(m_profileBtn, m_profileNode);
    // Coming back to the first tab counts as having read the book, so the badge goes here as it
    // does in close().
    m_newCountBadge->setVisible(false);
    markGuestBookRead();
    click();
}

void ProfileUI::onGuestBook()
{
    player()->run("normal");
    showTab(m_guestBookBtn, isOwn() ? m_guestBookNode : m_guestBookOtherNode);
    click();
}

void ProfileUI::onHistory()
{
    if (m_historyTable->childByTag(kHistoryPageTag))
        showHistory();
    else
        player()->run("loading_history");
    // The record is requested once for each popup. A second tap before the answer only shows the
    // loading animation again, and at the uncle's the flag is not even touched.
    if (!EnvMgr::instance()->isUnclesHome() && !std::exchange(m_isHistoryRequested, true))
        Comm::instance()->userHistoryGet();
    showTab(m_historyBtn, m_historyNode);
    click();
}

void ProfileUI::showHistory()
{
    m_loading->setVisible(false);
    player()->run("history");
}

void ProfileUI::refreshHistory(bool keepOffset)
{
    // If the player has gone to another tab meanwhile, the page is still filled but no animation
    // disturbs that tab. onHistory() finds the page at the next tap and shows it then.
    if (!m_historyBtn->isEnabled())
        showHistory();
    reloadOrCreate<HistoryPage>(m_historyTable, kHistoryPageTag, keepOffset);
}

// --- The guest book ----------------------------------------------------------------------------------------

Node* ProfileUI::emptyBookNotice() const
{
    return isOwn() ? m_myBookIsEmpty : m_otherBookIsEmpty;
}

void ProfileUI::onGetGuestBook(bool keepOffset)
{
    reloadOrCreate<GuestBookPage>(isOwn() ? m_myBook : m_otherBook, kGuestBookPageTag, keepOffset);
    // The owner sees how many entries are new; a visitor gets a plain mark without a number.
    isOwn() ? refreshNewMark() : refreshNewTapMark();
    emptyBookNotice()->setVisible(GuestBookMgr::instance()->entries().empty());
}

void ProfileUI::refreshNewMark()
{
    const int count = GuestBookMgr::instance()->getNewCnt();
    m_newCountBadge->setVisible(isOwn() && count > 0);
    m_newCount->setString(std::to_string(count));
}

void ProfileUI::refreshNewTapMark()
{
    const bool isNew = GuestBookMgr::instance()->isNewTap();
    m_guestBookNew->setVisible(isNew);
    m_guestBookTapNew->setVisible(isNew);
}

void ProfileUI::markGuestBookRead()
{
    GuestBookMgr::instance()->markRead();
    GuestBookMgr::instance()->resetNew();
    StageInterface::m_instance->showGuestBookNew(false);
}

void ProfileUI::onDeleteGuestBook()
{
    refreshNewMark();
    // While some new entries remain, the mark on the stage has to stay.
    if (GuestBookMgr::instance()->getNewCnt() == 0)
        StageInterface::m_instance->showGuestBookNew(false);
}

void ProfileUI::onAllDeleted()
{
    emptyBookNotice()->setVisible(true);
    // Without a badge nothing new was announced, so the mark on the stage is left as it is.
    if (!m_newCountBadge->isVisible())
        return;
    m_newCountBadge->setVisible(false);
    StageInterface::m_instance->showGuestBookNew(false);
}

void ProfileUI::onWrite()
{
    // Writing starts with a question to the server. The loading sign stays until
    // processBlockCheck() takes it away and either opens the input or tells the player that he is
    // blocked.
    StageInterface::m_instance->showPacketLoading();
    Comm::instance()->blockCheck(EnvMgr::instance()->homeUserId, BLOCK_CHECK_GUEST_BOOK);
}

void ProfileUI::processBlockCheck(bool isBlocked)
{
    StageInterface::m_instance->hidePacketLoading();
    if (isBlocked)
        StageInterface::m_instance->showMessage(STR::get("BLOCK_CANNOT_SEND_MESSAGE"), 0, 0);
    else
        openOnTop(GuestBookInputUI::createFromUIFile(), kWritePopupTag);
}

// --- Buttons -----------------------------------------------------------------------------------------------

void ProfileUI::openOnTop(UILayer* popup, int tag)
{
    // A popup that failed to load is ignored, and the tag keeps a second tap from stacking another
    // one on the first.
    if (!popup || childByTag(tag))
        return;
    addChild(popup, 0, tag);
    popup->open();
}

// Serves both edit buttons: true is for the name, false for the message. The stage opens the
// input, so without a stage nothing happens.
void ProfileUI::onEditText(bool name)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    stage->openFarmNameUI(name);
    stage->m_farmNameFlag = true;
    if (name)
        click();
}

void ProfileUI::onRoom()
{
    if (House::canEnter()) {
        // The profile is closed before the house is entered. When the room is locked it stays
        // open, and the message needs a stage with a map.
        close();
        House::enter();
    } else if (Stage* stage = Stage::g_stage; stage && stage->mapLayer()) {
        stage->showMessage(STR::get("ROOM_IS_LOCKED"), 0, 0);
    }
}

void ProfileUI::onInviteFriend()
{
    openOnTop(InviteCodeUI::createFromUIFile(), kInviteCodeTag);
}

/// For the help desk.
void ProfileUI::onDebug()
{
    // Only the twelfth tap since opening fills the label; the count passes 12 once, so later taps
    // do nothing. The guest key is preferred, and the user key is taken when that is empty. A key
    // "abc" at home 42 gives "abc,42".
    if (++m_debugTapCount != kDebugTaps)
        return;
    const KoravelManager* platform = KoravelManager::instance();
    std::string key = platform->getUserKey(KoravelManager::GUEST_KEY);
    if (key.empty())
        key = platform->getUserKey(KoravelManager::USER_KEY);
    m_farmId->setString(key + "," + std::to_string(EnvMgr::instance()->homeUserId));
}
