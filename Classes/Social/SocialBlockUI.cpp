/*
 * Lists the player's followers in two tabs, those not blocked and those blocked, and moves a
 * person from one to the other after a question. The records live in SocialMgr; a row keeps an id
 * and which list it is from, and looks the person up at each use. A pull past the end asks the
 * server for the next page, and m_requesting holds back further requests until refreshData clears
 * it. The table of the blocked also sweeps out lapsed blocks by a timer.
 */
#include "Social/SocialBlockUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Social/SocialList.h"
#include "Social/SocialMgr.h"
#include "Social/showPeople.h"
#include "Toolkit/MsgBox.h"
#include "engine/Durations.h"

#include <algorithm>

namespace {

constexpr int kWidestName = 150;
constexpr float kPullForPage = 10;
constexpr float kSweepSeconds = 60;
constexpr std::int64_t kLongestShown = 999 * kDay;

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

void SocialBlockItem::onUILoaded()
{
    on("onOk", [this] { onOk(); });
}

void SocialBlockItem::setBlockedInfo(int index)
{
    show(SocialMgr::instance()->getBlockedByIndex(index), true);
    refreshUnblockTime();
}

void SocialBlockItem::setUnblockedInfo(int index)
{
    show(SocialMgr::instance()->getUnblockedByIndex(index), false);
}

// The id and the list are stored first, because refreshPortrait finds the person through them.
// Without a user the id becomes 0 and the row is hidden with its old texts left in.
void SocialBlockItem::show(const Blocked* user, bool isBlocked)
{
    m_userId = user ? user->userId : 0;
    m_isBlocked = isBlocked;
    setVisible(user != nullptr);
    if (!user)
        return;
    refreshPortrait();
    make_string::trunc(m_farmName, user->farmName, kWidestName);
    m_level->setString(make_string::formatNumber(user->level));
}

// Searched anew at each call, as the lists change while a row is shown. It is null once the person
// has left the list, so callers must check.
const Blocked* SocialBlockItem::record() const
{
    SocialMgr* people = SocialMgr::instance();
    return m_isBlocked ? people->getBlockedById(m_userId) : people->getUnblockedById(m_userId);
}

void SocialBlockItem::refreshPortrait()
{
    if (const Blocked* user = record())
        showPortrait(m_portrait, m_userId, user->imgUrl);
}

// Clamping keeps the remainder from going negative: a block that ended 5 seconds ago gives 0 and
// true, one with 5 seconds to go gives 5 and false, and both are shown as 1 hour.
bool SocialBlockItem::refreshUnblockTime()
{
    const Blocked* user = record();
    if (!user || !m_desc)
        return false;
    const std::int64_t now = EnvMgr::instance()->serverNow();
    const std::int64_t left = std::clamp(user->unblockTime, now, now + kLongestShown) - now;
    m_desc->setString(fillText(STR::get("BLOCK_TIME"), {timeToString(left)}));
    return left == 0;
}

// Division rounds down: 47 hours give 1 day, 90 minutes give 1 hour, and 10 minutes, which would
// give 0, are raised to 1.
std::string SocialBlockItem::timeToString(std::int64_t seconds)
{
    if (seconds >= kDay)
        return fillText(STR::get("TIME_STYLE_D"), {seconds / kDay});
    return fillText(STR::get("TIME_STYLE_H"), {std::max<std::int64_t>(seconds / kHour, 1)});
}

void SocialBlockItem::onOk()
{
    const Blocked* user = record();
    if (!user)
        return;
    const std::string& question = STR::get(m_isBlocked ? "BLOCK_RELEASE_TEXT" : "BLOCK_TEXT");
    // The answer comes later, so it carries the action and the id by value; what the row shows by
    // then makes no difference.
    MsgBox::show(fillText(question, {shortFarmName(user->farmName)}), MsgBox::OK_CANCEL,
                 [act = m_isBlocked ? doUnblock : doBlock, id = m_userId] { act(id); });
}

void SocialBlockItem::doBlock(std::int64_t userId)
{
    if (SocialMgr::instance()->getUnblockedById(userId))
        SocialMgr::instance()->block(userId);
    MsgBox::show(STR::get("BLOCK_COMPLETE"));
}

void SocialBlockItem::doUnblock(std::int64_t userId)
{
    if (SocialMgr::instance()->getBlockedById(userId)) // it may have lapsed behind the question
        SocialMgr::instance()->unblock(userId);
    MsgBox::show(STR::get("BLOCK_RELEASE_COMPLETE"));
}

// --- The lists ---------------------------------------------------------------------------------------------

void SocialPagedTableLayer::onUILoaded()
{
    m_tableView = make<ItemList<SocialBlockItem>>(
        this,
        ListLayout{.item = m_ofBlocked ? "social_list_manage_item_block" : "social_list_manage_item_follow"});
    m_tableView->onPulledPastEnd(kPullForPage, [this] {
        if (!m_requesting)
            requestList();
    });
}

int SocialPagedTableLayer::held() const
{
    const SocialMgr* people = SocialMgr::instance();
    return static_cast<int>((m_ofBlocked ? people->blocked : people->unblocked).size());
}

void SocialPagedTableLayer::reload()
{
    m_tableView->show(static_cast<std::size_t>(held()), [this](SocialBlockItem& row, int index) {
        m_ofBlocked ? row.setBlockedInfo(index) : row.setUnblockedInfo(index);
    });
}

void SocialPagedTableLayer::refreshPortrait()
{
    m_tableView->forEach([](SocialBlockItem& row, int) { row.refreshPortrait(); });
}

// With 20 of 45 entries held it asks from 20 on; with 45 of 45 nothing is left to ask for. If Comm
// returns false, m_requesting stays false and the next pull may try again.
void SocialPagedTableLayer::requestList()
{
    const SocialMgr* people = SocialMgr::instance();
    if (held() == (m_ofBlocked ? people->blockedTotal : people->unblockedTotal))
        return;
    m_requesting =
        m_ofBlocked ? Comm::instance()->blockedGet(held()) : Comm::instance()->unblockedGet(held());
    if (m_requesting)
        Stage::g_stage->showPacketLoading();
}

void SocialBlockTableLayer::onUILoaded()
{
    SocialPagedTableLayer::onUILoaded();
    schedule("updateFrame", every(kSweepSeconds), [this](float) { updateFrame(); });
}

// Gathers the ids first and deletes afterwards, so that the records do not change under the rows
// being walked.
void SocialBlockTableLayer::updateFrame()
{
    std::vector<std::int64_t> lapsed;
    m_tableView->forEach([&](SocialBlockItem& row, int) {
        if (row.refreshUnblockTime())
            lapsed.push_back(row.userId());
    });
    SocialMgr* people = SocialMgr::instance();
    for (const std::int64_t userId : lapsed) {
        people->deleteBlocked(userId);
        // The total must fall with the list, since requestList compares the two: 20 held of 45
        // become 19 of 44.
        --people->blockedTotal;
    }
    if (!lapsed.empty())
        Stage::g_stage->refreshBlockUI();
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<SocialBlockUI> SocialBlockUI::createFromUIFile()
{
    auto screen = readUI<SocialBlockUI>("social_list_manage",
                                        ClassTable()
                                            .add<SocialBlockTableLayer>("SocialBlockTableLayer")
                                            .add<SocialUnblockTableLayer>("SocialUnblockTableLayer"));
    if (!screen)
        logAssert("Failed to load social_list_manage.");
    return screen;
}

void SocialBlockUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onFollower", [this] { showTab(false); });
    on("onBlock", [this] { showTab(true); });
}

bool SocialBlockUI::open()
{
    if (!UILayerModal::open())
        return false;
    showCount();
    player()->run("open");
    return true;
}

void SocialBlockUI::refresh()
{
    m_followers->reload();
    m_blocked->reload();
}

// The panel forgets this screen here; otherwise its openBlockUI would go on refreshing it instead
// of making a new one.
void SocialBlockUI::onLeaving()
{
    if (SocialList* panel = SocialList::ofStage())
        panel->closeBlockUI();
}

void SocialBlockUI::refreshData()
{
    refresh();
    showCount();
    // Both flags are cleared, whichever list was asked for; one left set would stop that list from
    // loading further pages.
    m_followers->m_requesting = m_blocked->m_requesting = false;
}

void SocialBlockUI::refreshPortrait()
{
    m_followers->refreshPortrait();
    m_blocked->refreshPortrait();
}

// The button of the open tab is the disabled one. showCount reads the tab from that, so it has to
// come after the buttons are set.
void SocialBlockUI::showTab(bool blocked)
{
    m_followerBtn->setEnabled(blocked);
    m_blockBtn->setEnabled(!blocked);
    m_followers->setVisible(!blocked);
    m_blocked->setVisible(blocked);
    showCount();
    SoundMgr::instance()->playEff("ui_tab_touch.mp3");
}

void SocialBlockUI::showCount()
{
    const SocialMgr* people = SocialMgr::instance();
    const bool blocked = m_followerBtn->isEnabled();
    m_count->setString(withNumberBehind(STR::get(blocked ? "BLOCK_LIST" : "FOLLOWER_LIST"),
                                        blocked ? people->blockedTotal : people->unblockedTotal));
}
