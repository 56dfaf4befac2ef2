/*
 * Runs the social panel: five tabs, each with a button, a table and a text for when it is empty,
 * and the ways from there to the invitation and block screens. The stage keeps one panel, made by
 * load and found through ofStage. Each table asks SocialMgr, by its mode, for a count and for the
 * id at each place, and fills icons with them. Opening, reloading and changing tabs all end in
 * showTable. A tutorial can narrow the touches to one button, which onTab and openInviteUI check
 * through admits.
 */
#include "Social/SocialList.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Social/PortraitMgr.h"
#include "Social/SocialBlockUI.h"
#include "Social/SocialInviteFriendsUI.h"
#include "Social/SocialMgr.h"
#include "Tutorial/TutorialMgr.h"

#include <utility>

namespace {

constexpr int kIconsInRow = 4;
constexpr int kUnclesPlace = 1;
constexpr int kOpenZ = 7;
constexpr int kClosedZ = 3;
constexpr float kPortraitSeconds = 1;

struct KeptPanel
{
    Ref<SocialList> panel;
};

std::int64_t idOf(const Person* person)
{
    return person ? person->userId : 0;
}

} // namespace

// --- A tab's table -----------------------------------------------------------------------------------------

void SocialTableLayer::onUILoaded()
{
    m_tableView =
        make<ItemList<SocialIcon>>(this, ListLayout{.item = "social_icon_hj", .perRow = kIconsInRow});
}

int SocialTableLayer::count() const
{
    const SocialMgr* people = SocialMgr::instance();
    switch (m_socialMode) {
    case HELP_REQUESTED:
        return people->getHelpRequestedCount();
    case HELPER:
        return static_cast<int>(people->helpers.size());
    case FRIEND:
        // One more for the invitation entry at place 0, so this tab is never empty.
        return static_cast<int>(people->friends.size()) + 1;
    case FOLLOWER:
        return static_cast<int>(people->followers.size());
    case FARM_VISITOR:
        return static_cast<int>(people->guests.size());
    case SOCIAL_NONE:
        break;
    }
    return 0;
}

std::int64_t SocialTableLayer::userAt(int index) const
{
    SocialMgr* people = SocialMgr::instance();
    switch (m_socialMode) {
    case HELP_REQUESTED:
        return people->getHelpRequestedIdByIndex(index);
    case HELPER:
        return idOf(people->getHelperByIndex(index));
    case FRIEND:
        // Place 0 is the invitation entry, so place 1 holds friend 0 and so on. fill does not ask
        // for place 0.
        return idOf(people->getFriendByIndex(index - 1));
    case FOLLOWER:
        return idOf(people->getFollowerByIndex(index, false));
    case FARM_VISITOR:
        return idOf(people->getGuestByIndex(index));
    case SOCIAL_NONE:
        break;
    }
    logAssert("Untreated social mode.");
    return 0;
}

void SocialTableLayer::reload()
{
    m_tableView->show(static_cast<std::size_t>(count()),
                      [this](SocialIcon& icon, int index) { fill(icon, index); });
}

void SocialTableLayer::fill(SocialIcon& icon, int index)
{
    const bool isEntry = index == 0 && (m_socialMode == FRIEND || m_socialMode == FOLLOWER);
    icon.m_socialMode = m_socialMode;
    icon.setBtnNodeName(m_socialMode == FRIEND && index == kUnclesPlace ? "uncle_icon" : "btn");
    // Only one of the two may be called, since each picks the visible view and the second would
    // undo the first. Tabs without an entry pass false here and get the normal view.
    m_socialMode == FRIEND ? icon.enableInviteBtn(isEntry) : icon.enableBlockBtn(isEntry);

    // An entry has no person. Elsewhere a missing person or a negative id becomes 0, which hides
    // the icon and makes setUserInfo leave its old contents.
    const std::int64_t userId = isEntry ? 0 : std::max<std::int64_t>(userAt(index), 0);
    icon.setVisible(isEntry || userId != 0);
    icon.setUserInfo(userId);
}

void SocialTableLayer::refreshPortrait()
{
    m_tableView->forEach([](SocialIcon& icon, int) { icon.refresh(); });
}

void SocialTableLayer::disabledItemTouched()
{
    SocialList::showIndicatorGuide();
}

// --- The panel ---------------------------------------------------------------------------------------------

SocialList::Tab::Tab(SocialList* panel, SOCIAL_MODE listed, const char* selectorName, const char* buttonName,
                     const char* tableName, const char* touch, const char* absent)
    : mode(listed),
      selector(selectorName),
      touchName(touch),
      absentText(absent),
      button(panel, buttonName),
      table(panel, tableName)
{
}

SocialList::SocialList()
    : m_tabs{{{this, HELP_REQUESTED, "help_requested", "btn_help_requested", "table_help_requested",
               "HELP_REQUESTED", "SOCIAL_ABSENT_HELP_REQUESTED"},
              {this, HELPER, "helper", "btn_helper", "table_helper", "HELPER", "SOCIAL_ABSENT_HELPER"},
              {this, FRIEND, "friend", "btn_friend", "table_friend", "FRIEND", "SOCIAL_ABSENT_FOLLOWING"},
              {this, FOLLOWER, "follower", "btn_follower", "table_follower", "FOLLOWER",
               "SOCIAL_ABSENT_FOLLOWER"},
              {this, FARM_VISITOR, "visitor", "btn_visitor", "table_visitor", "VISITOR",
               "SOCIAL_ABSENT_FARM_VISITOR"}}}
{
    m_keepTextures = true;
}

SocialList::~SocialList() = default;

void SocialList::load()
{
    // A reference into the stage's state, so assigning to it stores the panel there; a second call
    // finds it and reads nothing.
    Ref<SocialList>& panel = Stage::g_stage->stageState<KeptPanel>().panel;
    if (!panel)
        panel = readUI<SocialList>("social_list_hj", ClassTable().add<SocialTableLayer>("SocialTableLayer"));
    if (!panel)
        logAssert("Failed to load social list.");
}

SocialList* SocialList::ofStage()
{
    return Stage::g_stage ? Stage::g_stage->stageState<KeptPanel>().panel.get() : nullptr;
}

void SocialList::onUILoaded()
{
    for (const char* selector : {"show_hide", "close"})
        on(selector, [this] { isOpen() ? void(close()) : Stage::g_stage->present(this); });
    on("invite", [this] { openInviteUI(); });
    for (const Tab& tab : m_tabs) {
        tab.table->m_socialMode = tab.mode;
        // The tab is captured by reference, so m_tabs must keep its elements in place as long as
        // the panel lives; m_currentTab points into it as well.
        on(tab.selector, [this, &tab] { onTab(tab); });
    }
}

bool SocialList::open()
{
    if (!UILayerModal::open())
        return false;
    setZ(kOpenZ);
    player()->run("open");
    // All tables go to the top, not just the visible one, so that no tab starts at its last scroll
    // position.
    for (const Tab& tab : m_tabs)
        tab.table->setCellPositionOnTop();
    // Has to follow the base open(), as reload does nothing on a closed panel.
    reload();
    schedule("refreshPortrait", every(kPortraitSeconds), [this](float) {
        refreshPortrait();
        refreshInviteBtn();
    });
    return true;
}

bool SocialList::close()
{
    if (!isOpen())
        return false;
    player()->run("close");
    setZ(kClosedZ);
    return UILayerModal::close();
}

void SocialList::reload()
{
    if (!isOpen())
        return;
    m_friendCaption->setString(STR::get("FRIEND"));
    m_helperCaption->setString(STR::get("HELPER"));
    m_followerCaption->setString(STR::get("FOLLOWER"));
    m_visitorCaption->setString(STR::get("FARM_VISITOR"));
    m_inviteCaption->setString(STR::get("INVITE"));
    showTable(*m_currentTab);
}

void SocialList::onTab(const Tab& tab)
{
    if (!admits(tab.touchName))
        return;
    showTable(tab);
    SoundMgr::instance()->playEff("ui_tab_touch.mp3");
}

// Only the chosen table is filled; the others may be out of date until their own tab is chosen.
// The chosen button is disabled, so it can't be tapped again while its tab is shown.
void SocialList::showTable(const Tab& chosen)
{
    m_currentTab = &chosen;
    for (const Tab& tab : m_tabs) {
        tab.table->setVisible(&tab == &chosen);
        tab.button->setEnabled(&tab != &chosen);
    }
    chosen.table->reload();
    m_absentNode->setVisible(chosen.table->count() == 0);
    m_absentStr->setString(STR::get(chosen.absentText));
    refreshInviteBtn();
}

void SocialList::refreshInviteBtn()
{
    m_inviteBtn->setVisible(EventMgr::instance()->getValidInviteEvent() != nullptr);
}

void SocialList::refreshPortrait()
{
    // The flag is cleared by being read, and the block screen has no check of its own, so it must
    // be served here as well.
    if (!std::exchange(Stage::g_portraitSection[PORTRAIT_SOCIAL_LIST], false))
        return;
    m_currentTab->table->refreshPortrait();
    if (m_blockUI)
        m_blockUI->refreshPortrait();
}

// --- The screens that it leads to --------------------------------------------------------------------------

void SocialList::openInviteUI()
{
    if (!admits("INVITE"))
        return;
    // The button is refreshed once a second, so it can be tapped just after the event has ended;
    // the reload then hides it.
    if (!EventMgr::instance()->getValidInviteEvent()) {
        tellEventIsOver();
        return reload();
    }
    const auto screen = SocialInviteFriendsUI::createFromUIFile();
    m_inviteUI = screen.get();
    Stage::g_stage->presentOnTop(screen, stageZ::kOverlay);
}

// Closes nothing: it is called as the screen leaves, so that reloadInviteUI does not reach for it
// afterwards.
void SocialList::closeInviteUI()
{
    m_inviteUI = nullptr;
}

void SocialList::reloadInviteUI()
{
    if (m_inviteUI)
        m_inviteUI->refreshList();
}

void SocialList::openBlockUI()
{
    // A second request reloads the open screen instead of stacking another on it.
    if (m_blockUI)
        return reloadBlockUI();
    const auto screen = SocialBlockUI::createFromUIFile();
    m_blockUI = screen.get();
    Stage::g_stage->presentOnTop(screen, stageZ::kOverlay);
}

void SocialList::closeBlockUI()
{
    m_blockUI = nullptr;
}

void SocialList::reloadBlockUI()
{
    if (m_blockUI && m_blockUI->isVisible())
        m_blockUI->refreshData();
}

// --- Tutorials ---------------------------------------------------------------------------------------------

void SocialList::activateIndicator(int index)
{
    friends().table->activateIndicator(index);
    // From here on the invite button and the other tabs lead to the guide and change nothing.
    enableOneButtonOnly(friends().touchName, [this] { friends().table->disabledItemTouched(); });
    reload();
}

void SocialList::deactivateIndicator()
{
    friends().table->deactivateIndicator();
    disableOneButtonOnly();
}

void SocialList::enableOneButtonOnly(const std::string& name, std::function<void()> callback)
{
    m_oneButtonName = name;
    m_oneButtonCallback = std::move(callback);
}

// An empty name means no restriction. Otherwise just the named touch passes: with FRIEND set, a
// touch on HELPER runs the callback and is refused.
bool SocialList::admits(const char* touchName) const
{
    if (m_oneButtonName.empty() || m_oneButtonName == touchName)
        return true;
    // A copy is run, because a function object must not be replaced or destroyed while it is
    // running.
    if (const auto callback = m_oneButtonCallback) // it may end the mode
        callback();
    return false;
}

void SocialList::showIndicatorGuide()
{
    TutorialMgr::runIndicatorGuide("STAGE");
}
