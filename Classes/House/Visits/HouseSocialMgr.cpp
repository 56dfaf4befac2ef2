/*
 * Keeps the people around the player's house: visitors, followed people, followers, suggestions,
 * and the friend list that is built from the followed and from friends' profiles. Replies add
 * people first; setRoomInfo later fills in their room points and snapshots by user id. The friend
 * list is sorted whenever it grows or the order is changed, and the chosen order is kept in a
 * file. A second file remembers how many visitors were seen today, so that only the new ones are
 * counted. Screens read the lists by mode and index, and are told to refresh when visitors or
 * suggestions change.
 */
#include "House/Visits/HouseSocialMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Data/FileMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Visits/HouseVisitorList.h"
#include "Social/SocialMgr.h"
#include "engine/Json.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <limits>

namespace {

constexpr int kMostVisitorsCounted = 999;
constexpr const char* kSortFile = "house_social_sort";
// Holds the day and the count as JSON; saveTodayVisitorCount() writes it and
// getTodayVisitorCount() reads it.
constexpr const char* kSeenFile = "usertodayroomvisitorcount";

// Fills what the lists have in common. Visit time, room points and snapshot are left to the caller
// or to setRoomInfo.
template <class Person>
Person readPerson(const Json::Value& entry)
{
    Person person;
    person.userId = json::integer(entry, "user_id");
    person.mid = json::text(entry, "mid");
    person.displayName = SocialMgr::instance()->getFarmName(person.userId, json::text(entry, "nickname"));
    person.level = json::number(entry, "level");
    person.imgUrl = json::text(entry, "img_url");
    person.isOpen = json::flag(entry, "valid");
    return person;
}

// The list may be const or not: personIn then gives a pointer of the same kind, so the const
// getters share this search.
auto findIn(auto& people, std::int64_t userId)
{
    return std::ranges::find(people, userId, &HousePerson::userId);
}

// The pointer leads into the vector, so it must not be kept past an insertion, a removal or a
// sort.
auto personIn(auto& people, std::int64_t userId)
{
    const auto found = findIn(people, userId);
    return found == people.end() ? nullptr : &*found;
}

/// One who is listed already keeps his place, and what else is known of him.
template <class Person>
void add(std::vector<Person>& people, const Json::Value& list)
{
    // The search runs over the growing list, so a person named twice in one reply is added once.
    for (const Json::Value& entry : list)
        if (const auto person = readPerson<Person>(entry); !personIn(people, person.userId))
            people.push_back(person);
}

// Null is allowed, so that setRoomInfo can pass on the result of a search directly.
void setRoom(HousePerson* person, int roomPoint, const std::string& snapshot)
{
    if (!person)
        return;
    person->roomPoint = roomPoint;
    person->snapshot = snapshot;
}

/// Years since 1900, month from 0 and day, one behind the other.
std::string today()
{
    // The server's clock counts, not the device's. 5 March 2024 gives 124, 2 and 5, so "12425".
    const std::time_t now = EnvMgr::instance()->serverNow();
    std::tm day{};
    gmtime_r(&now, &day); // the server counts the visitors of a day in UTC
    return std::to_string(day.tm_year) + std::to_string(day.tm_mon) + std::to_string(day.tm_mday);
}

} // namespace

void HouseSocialMgr::clear()
{
    // Reset rather than emptied: without a value the visitor counts are unknown, and
    // saveTodayVisitorCount() writes nothing.
    m_visitors.reset();
    m_followings.clear();
    m_followers.clear();
    m_houseFriends.clear();
}

// --- Replies -----------------------------------------------------------------------------------------------

void HouseSocialMgr::setVisiteInfo(const Json::Value& result)
{
    // Later replies extend the list that is there; the first one creates it.
    HouseVisitor& visitors = m_visitors ? *m_visitors : m_visitors.emplace();
    visitors.allCount = json::number(result, "all_count");
    // 1200 recent visitors are kept as 999.
    visitors.recentVisitorCount =
        std::min(json::number(result, "recent_visitor_count"), kMostVisitorsCounted);
    for (const Json::Value& entry : json::list(result, "house_visitor_list")) {
        auto person = readPerson<HousePerson>(entry);
        person.visitTime = readTime(entry, "visit_time");
        // Points and snapshot of a known visitor stay, as his profile may have filled them in
        // already.
        if (HousePerson* known = personIn(visitors.persons, person.userId)) {
            known->visitTime = person.visitTime; // he may have come again
            continue;
        }
        setRoom(&person, json::number(entry, "house_room_point"), json::text(entry, "snapshot"));
        visitors.persons.push_back(std::move(person));
    }
    // Newest visit first, and this must follow the merge since known visitors may have a new time.
    // An index can mean someone else after it.
    std::ranges::stable_sort(visitors.persons, std::greater(), &HousePerson::visitTime);
    refreshScreen();
    if (const StageHouse* stage = StageHouse::g_stageHouse; stage && stage->houseHUD())
        stage->houseHUD()->setVisitorCount(StageHouse::isOwnHouse());
}

void HouseSocialMgr::setFollowingInfo(const Json::Value& result)
{
    add(m_followings, json::list(result, "house_following_list"));
}

void HouseSocialMgr::setFollowerInfo(const Json::Value& result)
{
    add(m_followers, json::list(result, "house_follower_list"));
}

void HouseSocialMgr::setRecommendInfo(const Json::Value& result)
{
    // Suggestions are replaced as a whole, while followed people and followers are added to.
    m_recommends.clear();
    add(m_recommends, json::list(result, "house_recommend_list"));
    // Highest level first; equal levels keep the order of the reply.
    std::ranges::stable_sort(m_recommends, std::greater(), &HousePerson::level);
    refreshScreen();
}

void HouseSocialMgr::setRoomInfo(std::int64_t userId, int roomPoint, const std::string& snapshot, int mode)
{
    switch (mode) {
    case SOCIAL_MODE_RECOMMEND:
        return setRoom(personIn(m_recommends, userId), roomPoint, snapshot);
    case SOCIAL_MODE_VISITOR:
        return setRoom(m_visitors ? personIn(m_visitors->persons, userId) : nullptr, roomPoint, snapshot);
    case SOCIAL_MODE_FOLLOWER:
        return setRoom(personIn(m_followers, userId), roomPoint, snapshot);
    case SOCIAL_MODE_FRIEND:
        // A friend needs more than a search in one list and is dealt with below the switch.
        break;
    default:
        return;
    }
    HousePerson unknown;
    unknown.userId = userId;
    HousePerson* followed = personIn(m_followings, userId);
    // The friend list gets a copy of its own. Someone who is not followed has just his id and the
    // room details in it.
    HousePerson person = followed ? *followed : unknown;
    person.isFollowed = followed;
    setRoom(followed, roomPoint, snapshot);
    setRoom(&person, roomPoint, snapshot);
    // An id of 0 or less does not get onto the friend list.
    if (userId > 0)
        insertFriends(person);
}

// Needs no manager, so the reply handlers can call it directly. It does nothing unless the visitor
// list is on the screen.
void HouseSocialMgr::refreshScreen()
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    if (auto* screen = stage ? stage->shown<HouseVisitorList>() : nullptr)
        screen->refreshData();
}

// --- The lists ---------------------------------------------------------------------------------------------

int HouseSocialMgr::getCount(SOCIAL_MODE mode) const
{
    switch (mode) {
    case SOCIAL_MODE_RECOMMEND:
        return static_cast<int>(m_recommends.size());
    case SOCIAL_MODE_FRIEND:
        return static_cast<int>(m_houseFriends.size());
    case SOCIAL_MODE_VISITOR:
        return m_visitors ? static_cast<int>(m_visitors->persons.size()) : 0;
    case SOCIAL_MODE_FOLLOWER:
        return static_cast<int>(m_followers.size());
    }
    // An unknown mode is logged and counts as empty, so getPersonByIndex() returns null for it.
    return logAssert("Untreated social mode."), 0;
}

const HousePerson* HouseSocialMgr::getPersonByIndex(SOCIAL_MODE mode, int index) const
{
    // With three people the indexes 0 to 2 are valid. This test also covers missing visitors:
    // their count is 0, so m_visitors is not read below without a value.
    if (index < 0 || index >= getCount(mode))
        return nullptr;
    const auto i = static_cast<std::size_t>(index);
    switch (mode) {
    case SOCIAL_MODE_RECOMMEND:
        return &m_recommends[i];
    case SOCIAL_MODE_FRIEND:
        return &m_houseFriends[i];
    case SOCIAL_MODE_VISITOR:
        return &m_visitors->persons[i];
    case SOCIAL_MODE_FOLLOWER:
        return &m_followers[i];
    }
    return nullptr;
}

const HousePerson* HouseSocialMgr::getHouseFriendById(std::int64_t userId) const
{
    return personIn(m_houseFriends, userId);
}

const HouseFollowing* HouseSocialMgr::getFollowingById(std::int64_t userId) const
{
    return personIn(m_followings, userId);
}

// The owner of the house on show becomes a followed person at once. His entry is put together from
// the session's home values instead of a list from the server.
void HouseSocialMgr::followingAdd()
{
    const EnvMgr* session = EnvMgr::instance();
    HouseFollowing owner;
    owner.userId = session->homeUserId;
    owner.mid = session->homeMid;
    owner.displayName = session->homeNickname;
    owner.level = HouseInventoryMgr::instance()->getNeighborLevel();
    owner.imgUrl = session->homeImageUrl;
    owner.isOpen = session->homeHouseEnabled;
    owner.snapshot = session->homeSnapshot;
    owner.roomPoint = session->homeRoomPoint;
    owner.isFollowed = true;
    // The two lists are checked separately: insertFriends does its own test for a double entry.
    if (!getFollowingById(owner.userId))
        m_followings.push_back(owner);
    if (owner.userId > 0)
        insertFriends(owner);
}

bool HouseSocialMgr::deleteFriend(std::int64_t userId)
{
    const auto followed = findIn(m_followings, userId);
    // Someone who is not followed is not removed from the friend list either.
    if (followed == m_followings.end())
        return logAssert("friend list fault."), false;
    m_followings.erase(followed);
    std::erase_if(m_houseFriends, [userId](const HousePerson& person) { return person.userId == userId; });
    return true;
}

void HouseSocialMgr::insertFriends(const HousePerson& person)
{
    if (getHouseFriendById(person.userId))
        return;
    m_houseFriends.push_back(person);
    // The saved order is read at each insertion. An empty file leaves the current one in place.
    if (const std::string chosen = FileMgr::instance()->loadFile(kSortFile); !chosen.empty())
        m_sortKind = static_cast<SOCIAL_LIST_SORT>(std::atoi(chosen.c_str()));
    // A value that is neither of the two orders falls back to room points and is saved as such.
    // Both branches sort, so the new friend does not stay at the end.
    if (m_sortKind != SOCIAL_SORT_ROOM_POINT && m_sortKind != SOCIAL_SORT_LEVEL)
        setSocialSort(SOCIAL_SORT_ROOM_POINT, true);
    else
        sortFriends();
}

void HouseSocialMgr::setSocialSort(SOCIAL_LIST_SORT kind, bool save)
{
    m_sortKind = kind;
    if (save)
        FileMgr::instance()->saveFile(kSortFile, std::to_string(kind));
    sortFriends();
}

void HouseSocialMgr::sortFriends()
{
    const bool byLevel = m_sortKind == SOCIAL_SORT_LEVEL;
    // Pairs compare their first half first and true is the greater, so kUncleId leads whatever his
    // number is. The others follow from the highest down: level 9 before level 4.
    std::ranges::stable_sort(m_houseFriends, std::greater(), [byLevel](const HousePerson& person) {
        return std::pair(person.userId == EnvMgr::kUncleId, byLevel ? person.level : person.roomPoint);
    });
}

// --- Today's visitors --------------------------------------------------------------------------------------

void HouseSocialMgr::saveTodayVisitorCount() const
{
    // Without a reply there is no count, and the file keeps what it has.
    if (!m_visitors)
        return;
    Json::Value seen;
    seen["day"] = today();
    seen["count"] = m_visitors->recentVisitorCount;
    FileMgr::instance()->saveFile(kSeenFile, seen.toStyledString());
}

int HouseSocialMgr::getTodayVisitorCount() const
{
    if (!m_visitors)
        return 0;
    Json::Value seen;
    // A missing, unreadable or older file counts as nothing seen. With 12 seen and 15 now, 3 are
    // new; on the next day all 15 would be.
    const bool isOfToday = json::parse(FileMgr::instance()->loadFile(kSeenFile), seen) && seen.isObject() &&
                           json::text(seen, "day") == today();
    return m_visitors->recentVisitorCount - (isOfToday ? json::number(seen, "count") : 0);
}

int HouseSocialMgr::getRecommendRefreshTime() const
{
    // Asked at 1000 with a wait of 300, 100 seconds are left at 1200. Once the time is over the
    // result is -1, however long ago that was, and the upper bound keeps the 64-bit difference
    // within an int.
    const std::int64_t left = m_recommendRequestTime +
                              HouseMgr::instance()->m_factors.recommendUserRefreshTime -
                              EnvMgr::instance()->serverNow();
    return static_cast<int>(std::clamp<std::int64_t>(left, -1, std::numeric_limits<int>::max()));
}
