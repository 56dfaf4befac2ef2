/*
 * Puts the lists of HouseSocialMgr on screen as tabs, rows and a way into a person's house. The
 * screen points m_current at one entry of m_tabs, and refresh() shows that tab's table, reloads it
 * and sets the texts around it. A table asks the manager for people by index and hands them to
 * rows, which keep copies. Requests go out through Comm, and refreshData() redraws and ends the
 * waiting. The chosen tab is kept in the manager, so it outlasts the screen. onUILoaded() has to
 * run before open() or refresh(), since it gives m_current its first value.
 */
#include "House/Visits/HouseVisitorList.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/daysAgo.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Social/showPeople.h"
#include "Toolkit/MsgBox.h"
#include "engine/Player.h"

#include <utility>

namespace {

constexpr int kPeopleInRow = 4;
constexpr int kWidestName = 83;
constexpr int kLeastLevel = 14; ///< below it nobody has a house
constexpr float kPortraitSeconds = 1;
constexpr float kPullForMore = 40;
constexpr const char* kTabSound = "ui_tab_touch.mp3";

HouseSocialMgr& people()
{
    return *HouseSocialMgr::instance();
}

bool isRandomVisit(HouseSocialMgr::SOCIAL_MODE mode, int index)
{
    return mode == HouseSocialMgr::SOCIAL_MODE_RECOMMEND && index == 0;
}

} // namespace

// --- A person ----------------------------------------------------------------------------------------------

void HouseVisitorListTableItem::onUILoaded()
{
    on("onVisit", [this] { onVisit(); });
}

void HouseVisitorListTableItem::setRandomVisit()
{
    // The empty person carries id 0, by which onVisit() and refreshPortrait() recognise a random
    // house. Without it, a row that showed somebody before would still lead to him.
    m_person = {};
    Player::of(this)->run("random");
    m_visit->setString(STR::get("ROOM_VISIT_RANDOM"));
}

void HouseVisitorListTableItem::setPerson(HouseSocialMgr::SOCIAL_MODE mode, const HousePerson& person)
{
    // A copy, because the pointer that reload() got is good only until the list changes, while the
    // row is still touched and refreshed later.
    m_person = person;
    const bool isVisitor = mode == HouseSocialMgr::SOCIAL_MODE_VISITOR;
    Player::of(this)->run(isVisitor ? "invited" : person.isFollowed ? "follow" : "normal");
    m_visit->setString(STR::get("VISIT_BTN"));
    make_string::trunc(m_name, person.userId == EnvMgr::kUncleId ? STR::get("UNCLE") : person.displayName,
                       kWidestName);
    m_level->setString(make_string::formatNumber(person.level));
    m_point->setString(make_string::formatNumber(person.roomPoint));
    if (isVisitor)
        m_date->setString(daysAgoText(daysAgo(person.visitTime)));
    refreshPortrait();
}

void HouseVisitorListTableItem::refreshPortrait()
{
    if (m_person.userId != 0)
        showPortrait(m_portrait, m_person.userId, m_person.imgUrl);
}

void HouseVisitorListTableItem::onVisit() const
{
    if (m_person.userId == 0)
        return void(Comm::instance()->getRandomHouse());
    // Both conditions have to hold: level 14 with an open house goes to the check, while level 13,
    // or level 20 with a closed house, leads to the offer of the farm.
    if (m_person.level >= kLeastLevel && m_person.isOpen)
        return void(Comm::instance()->houseValidCheck(m_person.userId));
    // The id is captured by value, since the row may show somebody else, or be gone, by the time
    // the box is answered.
    MsgBox::show(STR::get("ROOM_IS_LOCKED_MOVE_FARM"), MsgBox::OK_CANCEL,
                 [owner = m_person.userId] { StageHouse::goToFarm(owner); });
}

// --- A tab's table -----------------------------------------------------------------------------------------

void HouseVisitorListTableLayer::onUILoaded()
{
    m_tableView = make<ItemList<HouseVisitorListTableItem>>(
        this, ListLayout{.item = "house_social_item", .perRow = kPeopleInRow});
    m_tableView->onPulledPastEnd(kPullForMore, [this] { requestMore(); });
}

int HouseVisitorListTableLayer::count() const
{
    // The bool adds 1 for the random place: 10 recommended people make a count of 11, 10 friends a
    // count of 10.
    return people().getCount(m_socialMode) + isRandomVisit(m_socialMode, 0);
}

void HouseVisitorListTableLayer::reload()
{
    m_tableView->show(
        static_cast<std::size_t>(count()), [mode = m_socialMode](HouseVisitorListTableItem& item, int index) {
            if (isRandomVisit(mode, index))
                return item.setRandomVisit();
            // Where the random place comes first, people move back by one: index 1 shows person 0
            // of the recommended, but person 1 of the friends.
            const bool hasRandomVisit = isRandomVisit(mode, 0);
            if (const HousePerson* person = people().getPersonByIndex(mode, index - hasRandomVisit))
                item.setPerson(mode, *person);
            else
                logAssert("Can't find person.");
        });
}

void HouseVisitorListTableLayer::refreshPortrait()
{
    m_tableView->forEach([](HouseVisitorListTableItem& item, int) { item.refreshPortrait(); });
}

/// Visitors come page by page.
void HouseVisitorListTableLayer::requestMore()
{
    const HouseVisitor* visitors = people().getHouseVisitor();
    const int next = people().getCount(HouseSocialMgr::SOCIAL_MODE_VISITOR) + 1;
    // m_asked is changed last, so a pull that fails an earlier test leaves no trace. With 20
    // visitors here of 45, next is 21 and is asked for; a second pull before the answer finds
    // m_asked at 21 and asks nothing. Once 40 are here, next is 41 and a request goes out again.
    // At 45 of 45, next is 46, which exceeds allCount.
    if (m_socialMode == HouseSocialMgr::SOCIAL_MODE_VISITOR && visitors && next <= visitors->allCount &&
        std::exchange(m_asked, next) != next)
        Comm::instance()->houseVisitorListGet(next);
}

// --- The screen --------------------------------------------------------------------------------------------

HouseVisitorList::Tab::Tab(HouseVisitorList* screen, HouseSocialMgr::SOCIAL_MODE listed,
                           const char* selectorName, const char* buttonName, const char* tableName,
                           const char* labelName, const char* captionText, const char* absent)
    : mode(listed),
      selector(selectorName),
      caption(captionText),
      absentText(absent),
      button(screen, buttonName),
      table(screen, tableName),
      label(screen, labelName)
{
}

HouseVisitorList::HouseVisitorList()
    : m_tabs{{{this, HouseSocialMgr::SOCIAL_MODE_RECOMMEND, "onRecommend", "btn_recommend",
               "table_layer_recommend", "lbl_recommend", "RECOMMEND", "NPC_ORDER_WAIT"},
              {this, HouseSocialMgr::SOCIAL_MODE_FRIEND, "onFriend", "btn_friend", "table_layer_friend",
               "lbl_friend", "FRIEND", "SOCIAL_ABSENT_FOLLOWING"},
              {this, HouseSocialMgr::SOCIAL_MODE_VISITOR, "onVisitor", "btn_visitor", "table_layer_visitor",
               "lbl_visitor", "FARM_VISITOR", "ROOM_VISITOR_ABSENT"},
              {this, HouseSocialMgr::SOCIAL_MODE_FOLLOWER, "onFollower", "btn_follower",
               "table_layer_follower", "lbl_follower", "FOLLOWER", "SOCIAL_ABSENT_FOLLOWER"}}}
{
}

Ref<HouseVisitorList> HouseVisitorList::createFromUIFile()
{
    auto screen = readUI<HouseVisitorList>(
        "house_social_list", ClassTable().add<HouseVisitorListTableLayer>("HouseVisitorTableLayer"));
    if (!screen)
        logAssert("Failed to load HouseVisiterList.");
    return screen;
}

void HouseVisitorList::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onRefresh", [this] { onRefresh(); });
    on("onSort", [this] { onSort(); });
    for (const Tab& tab : m_tabs) {
        tab.table->m_socialMode = tab.mode;
        tab.label->setString(STR::get(tab.caption));
        // The lambdas and m_current keep addresses of the entries. These stay valid because m_tabs
        // is a fixed array inside the screen.
        on(tab.selector, [this, &tab] { onTab(tab); });
    }
    m_sortCaption->setString(STR::get("RESIDENT_SORT"));
    m_current = &m_tabs.front();
}

bool HouseVisitorList::open()
{
    // The tab is picked before the base class opens, so whatever runs from then on finds m_current
    // right. If no mode matches, the earlier tab stays.
    for (const Tab& tab : m_tabs)
        if (tab.mode == people().m_socialMode)
            m_current = &tab;
    if (!UILayerModal::open())
        return false;
    refreshVisitorBadge();
    setSortTypeLabel();
    schedule("refreshPortrait", every(kPortraitSeconds), [this](float) { refreshPortrait(); });
    return true;
}

bool HouseVisitorList::close()
{
    if (!UILayerModal::close())
        return false;
    unschedule("refreshPortrait");
    // The flag lets this screen hide the loading sign only if it has shown it, and keeps an answer
    // after closing from hiding it a second time.
    if (std::exchange(m_isWaiting, false))
        StageInterface::m_instance->hidePacketLoading();
    return true;
}

void HouseVisitorList::waitForData()
{
    m_isWaiting = true;
    StageInterface::m_instance->showPacketLoading();
}

void HouseVisitorList::requestRecommended()
{
    // Notes the time when the request goes out, not when the answer comes.
    people().m_recommendRequestTime = EnvMgr::instance()->serverNow();
    Comm::instance()->houseRecommendUserGet();
}

void HouseVisitorList::refreshData()
{
    refresh();
    if (std::exchange(m_isWaiting, false))
        StageInterface::m_instance->hidePacketLoading();
}

void HouseVisitorList::refresh()
{
    showTable(*m_current);
    refreshVisitorBadge();
    m_current->table->reload();
    m_nobody->setVisible(m_current->table->count() == 0);
    const bool isOfVisitors = m_current->mode == HouseSocialMgr::SOCIAL_MODE_VISITOR;
    player()->run(isOfVisitors ? "friend&visitor" : "open");
    if (!isOfVisitors)
        return;
    const HouseVisitor* visitors = people().getHouseVisitor();
    m_visitorCount->setString(STR::get("ROOM_VISITOR_TODAY") +
                              std::to_string(visitors ? visitors->recentVisitorCount : 0));
    // The tab can be read in another's house too, but the seen count is saved only at home, the
    // same condition under which the badge can show.
    if (StageHouse::isOwnHouse())
        people().saveTodayVisitorCount();
}

void HouseVisitorList::showTable(const Tab& chosen)
{
    for (const Tab& tab : m_tabs) {
        tab.table->setVisible(&tab == &chosen);
        tab.button->setEnabled(&tab != &chosen);
    }
    m_noMessage->setString(STR::get(chosen.absentText));
    m_refreshBtn->setVisible(chosen.mode == HouseSocialMgr::SOCIAL_MODE_RECOMMEND);
    m_sortNode->setVisible(chosen.mode == HouseSocialMgr::SOCIAL_MODE_FRIEND);
}

void HouseVisitorList::onTab(const Tab& tab)
{
    if (m_current == &tab)
        return;
    m_current = &tab;
    people().m_socialMode = tab.mode;
    refresh();
    SoundMgr::instance()->playEff(kTabSound);
    if (tab.mode != HouseSocialMgr::SOCIAL_MODE_VISITOR)
        return;
    if (HouseHUD* hud = StageHouse::g_stageHouse->houseHUD())
        hud->setVisitorCount(false);
}

void HouseVisitorList::refreshVisitorBadge()
{
    // Away from home the number is set to 0, which hides the badge. On the visitor tab it is
    // hidden whatever the number, since the list itself is in view.
    const int unseen = StageHouse::isOwnHouse() ? people().getTodayVisitorCount() : 0;
    m_visitorBadge->setVisible(unseen > 0 && m_current->mode != HouseSocialMgr::SOCIAL_MODE_VISITOR);
    m_unseenCount->setString(std::to_string(unseen));
}

void HouseVisitorList::onRefresh()
{
    // The wait is tested before waitForData(), so a refusal leaves no loading sign behind that no
    // answer would take away.
    if (people().getRecommendRefreshTime() > 0)
        return void(MsgBox::show(STR::get("ROOM_LIST_REFRESH_FAILED")));
    SoundMgr::instance()->playEff(kTabSound);
    waitForData();
    requestRecommended();
}

void HouseVisitorList::onSort()
{
    if (m_current->mode != HouseSocialMgr::SOCIAL_MODE_FRIEND)
        return;
    if (const auto kind = people().getSocialSort(); kind == HouseSocialMgr::SOCIAL_SORT_ROOM_POINT)
        people().setSocialSort(HouseSocialMgr::SOCIAL_SORT_LEVEL, true);
    else if (kind == HouseSocialMgr::SOCIAL_SORT_LEVEL)
        people().setSocialSort(HouseSocialMgr::SOCIAL_SORT_ROOM_POINT, true);
    // The rows hold copies of the people, so a new order shows only after a reload.
    m_current->table->reload();
    setSortTypeLabel();
}

void HouseVisitorList::setSortTypeLabel()
{
    if (const auto kind = people().getSocialSort(); kind == HouseSocialMgr::SOCIAL_SORT_ROOM_POINT)
        m_sortType->setString(STR::get("SORT_SCORE"));
    else if (kind == HouseSocialMgr::SOCIAL_SORT_LEVEL)
        m_sortType->setString(STR::get("TSURI_LEVEL"));
}
