/*
 * Holds the player's social lists and answers lookups by id or by index. Followers and helpers
 * stay sorted by user id, so byId can search them by halves; the other lists are scanned from the
 * front. One user may stand in several lists, so a lookup across lists takes them in a fixed order
 * and the first record wins. The order of friends depends on followers, so a change of followers
 * calls for sortFriendsList. block and unblock change the lists first, then refresh the stage's
 * screens, and tell the server last.
 */
#include "Social/SocialMgr.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "engine/Durations.h"

#include <algorithm>
#include <concepts>
#include <tuple>
#include <unordered_set>

namespace {

constexpr std::int64_t kBlockSeconds = 30 * kDay;

// Picks the lists that byId searches by halves. A record type belongs here only while its list is
// kept in ascending order of id; otherwise lookups would miss people who are in it.
template <class Record>
constexpr bool kIsKeptById = std::same_as<Record, Follower> || std::same_as<Record, Helper>;

template <class List>
auto* byId(List& list, std::int64_t userId)
{
    const auto found = kIsKeptById<typename List::value_type>
                           ? std::ranges::lower_bound(list, userId, {}, &Person::userId)
                           : std::ranges::find(list, userId, &Person::userId);
    // lower_bound stops at the first id that is not smaller: looking for 7 among 3, 5, 9 it lands
    // on 9, so the id must be compared again.
    return found == list.end() || found->userId != userId ? nullptr : &*found;
}

template <class List>
auto* byIndex(List& list, int index)
{
    return index >= 0 && index < std::ssize(list) ? &list[static_cast<std::size_t>(index)] : nullptr;
}

// The order of the arguments is the order of preference: once a list has yielded a record, the
// rest are not searched.
template <class... Lists>
Person* inAny(std::int64_t userId, Lists&... lists)
{
    Person* found = nullptr;
    ((found = found ? found : byId(lists, userId)), ...);
    return found;
}

// Erasing keeps the others in order, so a list sorted by id stays sorted. A missing user is logged
// only where the caller names a fault.
template <class List>
bool remove(List& list, std::int64_t userId, const char* fault = nullptr)
{
    const bool wasThere = std::erase_if(list, [=](const Person& one) { return one.userId == userId; }) > 0;
    if (!wasThere && fault)
        logAssert(fault);
    return wasThere;
}

template <class Record>
void appendNew(std::vector<Record>& list, Record record)
{
    if (!byId(list, record.userId))
        list.push_back(std::move(record));
}

// Keeps the ascending order that byId relies on: 7 goes between 5 and 9, and a second 7 is
// dropped.
template <class Record>
void insertNewById(std::vector<Record>& list, Record record)
{
    const auto place = std::ranges::lower_bound(list, record.userId, {}, &Person::userId);
    if (place == list.end() || place->userId != record.userId)
        list.insert(place, std::move(record));
}

Person person(std::int64_t userId, const std::string& farmName, int level, const std::string& imgUrl,
              bool isHelp = false, std::int64_t helpTime = 0)
{
    return {userId, {}, farmName, imgUrl, level, isHelp, helpTime};
}

/// The next friend in the direction of the iterators who is worth a visit, or else the very first.
template <class Iterator, class Suits>
Friend* nextToVisit(Iterator first, Iterator end, std::int64_t userId, int minLevel, Suits suitsFromOutside)
{
    if (first == end)
        return nullptr;
    const auto shown = std::ranges::find(first, end, userId, &Person::userId);
    // With the current farm last or not in the list, the search starts at the first friend.
    const auto from = shown == end || shown + 1 == end ? first : shown + 1;
    // suitsFromOutside counts only when the current farm is not in the list; from a farm in the
    // list, the next level need only reach minLevel.
    const auto next = std::find_if(from, end, [&](const Friend& one) {
        return one.level >= minLevel && (shown != end || suitsFromOutside(one.level));
    });
    return &*(next == end ? first : next);
}

} // namespace

void SocialMgr::clear()
{
    friends.clear();
    following.clear();
    followers.clear();
    helpers.clear();
    guests.clear();
    blocked.clear();
    unblocked.clear();
    invitable.clear();
}

// --- The followed ------------------------------------------------------------------------------------------

void SocialMgr::insertFriend(Text mid, std::int64_t userId, Text farmName, int level, bool isHelp,
                             std::int64_t helpTime, Text imgUrl, FRIEND_TYPE type)
{
    Friend entry{{person(userId, farmName, level, imgUrl, isHelp, helpTime), mid, true}, type};
    if (Friend* known = byId(friends, userId)) {
        // The fresh entry says true, so the known flag has to be carried over before the whole
        // record is overwritten.
        entry.invited = known->invited;
        *known = std::move(entry);
        return;
    }
    // Not a binary search: levels and followers may have changed since the last sorting.
    const auto place =
        std::ranges::find_if(friends, [&](const Friend& one) { return standsBefore(entry, one); });
    friends.insert(place, std::move(entry));
}

// Compares tuples from left to right, the greater first. The uncle beats everybody else; then
// (false, true, 3) beats (false, false, 40), so a level 3 friend who follows back stands before a
// level 40 one who does not.
bool SocialMgr::standsBefore(const Friend& one, const Friend& other) const
{
    const auto rank = [this](const Friend& who) {
        const bool followsBack = byId(followers, who.userId) != nullptr;
        return std::tuple(who.userId == EnvMgr::kUncleId, followsBack, who.level);
    };
    return rank(one) > rank(other);
}

// Stable, so friends of equal rank do not change places from one refresh to the next.
void SocialMgr::sortFriendsList()
{
    std::ranges::stable_sort(
        friends, [this](const Friend& one, const Friend& other) { return standsBefore(one, other); });
}

void SocialMgr::insertFollowing(Text, std::int64_t userId, Text farmName, int level, bool isHelp,
                                std::int64_t helpTime, Text imgUrl)
{
    Following entry{person(userId, farmName, level, imgUrl, isHelp, helpTime)};
    if (Following* known = byId(following, userId))
        *known = std::move(entry);
    else
        following.push_back(std::move(entry));
}

void SocialMgr::registFollowing(Text mid, std::int64_t userId, Text farmName, int level, bool isHelp,
                                std::int64_t helpTime, Text imgUrl)
{
    insertFriend(mid, userId, farmName, level, isHelp, helpTime, imgUrl, FRIEND_FOLLOWED);
    insertFollowing(mid, userId, farmName, level, isHelp, helpTime, imgUrl);
}

// Each deletion logs a missing user. The server is told only if he was in following, so a repeated
// call sends nothing more.
void SocialMgr::unregistFollowing(std::int64_t userId)
{
    deleteFriend(userId);
    if (deleteFollowing(userId))
        Comm::instance()->followingDelete(userId);
}

bool SocialMgr::deleteFriend(std::int64_t userId)
{
    return remove(friends, userId, "friend list fault.");
}

bool SocialMgr::deleteFollowing(std::int64_t userId)
{
    return remove(following, userId, "following list fault.");
}

Friend* SocialMgr::getFriendByIndex(int index)
{
    return byIndex(friends, index);
}

Friend* SocialMgr::getFriendById(std::int64_t userId)
{
    return byId(friends, userId);
}

Following* SocialMgr::getFollowingById(std::int64_t userId, bool excludeMutual)
{
    return excludeMutual && byId(followers, userId) ? nullptr : byId(following, userId);
}

int SocialMgr::getFollowingCount(bool oneWayOnly) const
{
    return static_cast<int>(std::ranges::count_if(
        following, [&](const Person& one) { return !oneWayOnly || !byId(followers, one.userId); }));
}

// Among types and levels (1, 50), (2, 40), (2, 20), a new (2, 30) gets the place of the 20. An
// equal level gives the place before the one already there; end() means the back of the list.
std::vector<Friend>::iterator SocialMgr::getFriendContainerIter(FRIEND_TYPE type, int level)
{
    return std::ranges::find_if(friends, [=](const Friend& one) {
        return one.type > type || (one.type == type && one.level <= level);
    });
}

// Walks the list backwards. From a farm outside it, with friends of levels 30, 20 and 10, a player
// of level 20 and a low minLevel, it passes 10 and 20 and stops at 30. A playerLevel of 0 suits
// nobody there, so the last friend is the result.
Friend* SocialMgr::getLeftFriend(std::int64_t userId, int minLevel, int playerLevel)
{
    return nextToVisit(friends.rbegin(), friends.rend(), userId, minLevel,
                       [=](int level) { return playerLevel != 0 && level > playerLevel; });
}

Friend* SocialMgr::getRightFriend(std::int64_t userId, int minLevel, int playerLevel)
{
    return nextToVisit(friends.begin(), friends.end(), userId, minLevel,
                       [=](int level) { return playerLevel != 0 && level <= playerLevel; });
}

// --- Followers, helpers and visitors -----------------------------------------------------------------------

void SocialMgr::insertFollower(std::int64_t userId, Text farmName, int level, bool isHelp, Text imgUrl)
{
    // helpTime stays 0 here, so in the list of calls for help such a person comes after friends
    // with a known time.
    insertNewById(followers, {person(userId, farmName, level, imgUrl, isHelp)});
}

void SocialMgr::insertHelper(std::int64_t userId, Text farmName, int level, bool isHelp, Text imgUrl)
{
    insertNewById(helpers, {person(userId, farmName, level, imgUrl, isHelp)});
}

void SocialMgr::insertGuest(std::int64_t userId, Text farmName, int level, bool isHelp, Text imgUrl)
{
    appendNew(guests, {person(userId, farmName, level, imgUrl, isHelp)});
}

bool SocialMgr::deleteFollower(std::int64_t userId)
{
    return remove(followers, userId);
}

Follower* SocialMgr::getFollowerById(std::int64_t userId, bool excludeFollowed)
{
    return excludeFollowed && byId(following, userId) ? nullptr : byId(followers, userId);
}

Follower* SocialMgr::getFollowerByIndex(int index, bool excludeFollowed)
{
    if (!excludeFollowed)
        return byIndex(followers, index);
    // The index counts only followers who are not followed back: with the second of three
    // followed, index 1 gives the third. The short circuit keeps index unchanged for those who are
    // passed over.
    for (Follower& one : followers)
        if (!byId(following, one.userId) && index-- == 0)
            return &one;
    return nullptr;
}

Helper* SocialMgr::getHelperByIndex(int index)
{
    return byIndex(helpers, index);
}

Helper* SocialMgr::getHelperById(std::int64_t userId)
{
    return byId(helpers, userId);
}

Guest* SocialMgr::getGuestByIndex(int index)
{
    return byIndex(guests, index);
}

Guest* SocialMgr::getGuestById(std::int64_t userId)
{
    return byId(guests, userId);
}

// --- The blocked, and those who may be ---------------------------------------------------------------------

void SocialMgr::clearBlockLists()
{
    blocked.clear();
    unblocked.clear();
    // Unlike clear(), this resets the totals too, as Stage::openBlockUI then fetches both lists
    // anew.
    blockedTotal = unblockedTotal = 0;
}

void SocialMgr::insertBlocked(Text mid, std::int64_t userId, Text farmName, int level, Text imgUrl,
                              std::int64_t unblockTime)
{
    appendNew(blocked, {person(userId, farmName, level, imgUrl), mid, unblockTime});
}

void SocialMgr::insertfrontBlocked(Text mid, std::int64_t userId, Text farmName, int level, Text imgUrl,
                                   std::int64_t unblockTime)
{
    if (!byId(blocked, userId))
        blocked.insert(blocked.begin(), {person(userId, farmName, level, imgUrl), mid, unblockTime});
}

void SocialMgr::insertUnblocked(Text mid, std::int64_t userId, Text farmName, int level, Text imgUrl)
{
    appendNew(unblocked, {person(userId, farmName, level, imgUrl), mid, 0});
}

bool SocialMgr::deleteBlocked(std::int64_t userId)
{
    return remove(blocked, userId, "blockeds list fault.");
}

bool SocialMgr::deleteUnblocked(std::int64_t userId)
{
    return remove(unblocked, userId, "blockeds list fault.");
}

void SocialMgr::block(std::int64_t userId)
{
    // This points into unblocked and its strings are passed on by reference, so the copy into
    // blocked must be made before deleteUnblocked erases the record.
    if (const Blocked* who = byId(unblocked, userId))
        insertfrontBlocked(who->mid, userId, who->farmName, who->level, who->imgUrl,
                           EnvMgr::instance()->serverNow() + kBlockSeconds);
    deleteUnblocked(userId);
    deleteFollower(userId);
    remove(helpers, userId); // as the server does
    remove(guests, userId);
    ++blockedTotal;
    --unblockedTotal;
    // Followers must be up to date by now, because refreshSocialList sorts the friends by who
    // follows back.
    if (Stage* stage = Stage::g_stage) {
        stage->refreshSocialList();
        stage->refreshBlockUI();
    }
    Comm::instance()->blockAdd(userId);
}

void SocialMgr::unblock(std::int64_t userId)
{
    deleteBlocked(userId);
    --blockedTotal;
    if (Stage* stage = Stage::g_stage)
        stage->refreshBlockUI();
    Comm::instance()->blockDelete(userId);
}

Blocked* SocialMgr::getBlockedByIndex(int index)
{
    return byIndex(blocked, index);
}

Blocked* SocialMgr::getBlockedById(std::int64_t userId)
{
    return byId(blocked, userId);
}

Blocked* SocialMgr::getUnblockedByIndex(int index)
{
    return byIndex(unblocked, index);
}

Blocked* SocialMgr::getUnblockedById(std::int64_t userId)
{
    return byId(unblocked, userId);
}

ZunoFriend* SocialMgr::getInvitable(Text mid)
{
    const auto found = std::ranges::find(invitable, mid, &ZunoFriend::mid);
    return found == invitable.end() ? nullptr : &*found;
}

// --- Across the lists --------------------------------------------------------------------------------------

Person* SocialMgr::findPerson(std::int64_t userId)
{
    // For a user in several lists, the friends record is the one returned if he has one.
    return inAny(userId, friends, followers, helpers, following, guests);
}

Person* SocialMgr::getPersonById(std::int64_t userId)
{
    Person* found = findPerson(userId);
    if (!found)
        logError("Farm's owner not found.");
    return found;
}

// A new level moves nobody: friends keep their order until sortFriendsList runs. False means a
// stranger.
bool SocialMgr::updatePersonLevel(std::int64_t userId, int level)
{
    Person* found = getPersonById(userId);
    if (found)
        found->level = level;
    return found;
}

void SocialMgr::updateFarmName(std::int64_t userId, Text text)
{
    if (Person* found = getPersonById(userId))
        found->farmName = text;
}

std::string SocialMgr::getFarmName(std::int64_t userId, Text nickname)
{
    if (userId == 0)
        return nickname;
    // The game's own figures are named before the lists are asked, so a farm name stored for the
    // uncle has no effect.
    if (userId == kStaffId || userId == EnvMgr::kUncleId)
        return STR::get("UNCLE");
    if (userId == kFishingMasterId)
        return STR::get("TSURI_MASTER_TOBBIN");
    if (const Person* known = inAny(userId, friends, followers, helpers, guests, blocked, unblocked))
        return known->farmName;
    if (nickname.empty())
        logError("nickname is empty!");
    return nickname;
}

// --- Calls for help ----------------------------------------------------------------------------------------

/// Each user once: friends, then followers, then helpers.
std::vector<const Person*> SocialMgr::helpRequests() const
{
    std::vector<const Person*> asking;
    std::unordered_set<std::int64_t> ids;
    // isHelp is tested before the id is entered, so a friend's record without the flag does not
    // hide a follower's record that has it. The pointers lead into the lists themselves.
    const auto gather = [&](const auto& list) {
        for (const Person& one : list)
            if (one.isHelp && ids.insert(one.userId).second)
                asking.push_back(&one);
    };
    gather(friends);
    gather(followers);
    gather(helpers);
    return asking;
}

std::int64_t SocialMgr::getHelpRequestedIdByIndex(int index) const
{
    std::vector<const Person*> asking = helpRequests();
    // Times 0, 500, 900 become 900, 500, 0. The stable sort leaves equal times in the order of
    // gathering, so followers come before helpers, both being at 0.
    std::ranges::stable_sort(asking, std::greater(), &Person::helpTime);
    const auto* found = byIndex(asking, index);
    return found ? (*found)->userId : -1;
}

const Person* SocialMgr::getHelpRequestedById(std::int64_t userId) const
{
    // A record without the flag does not end the search, since the next list may hold one that has
    // it.
    for (const Person* record : std::initializer_list<const Person*>{
             byId(friends, userId), byId(followers, userId), byId(helpers, userId)})
        if (record && record->isHelp)
            return record;
    return nullptr;
}

// Clears the flag on each copy of the user, because one left set in friends, followers or helpers
// would bring the call back into helpRequests.
void SocialMgr::resolveHelpRequest(std::int64_t userId)
{
    for (Person* record :
         std::initializer_list<Person*>{byId(friends, userId), byId(following, userId),
                                        byId(followers, userId), byId(helpers, userId), byId(guests, userId)})
        if (record)
            record->isHelp = false;
}

// At 5, a 3 is ignored, a 7 is taken and a 0 starts over.
void SocialMgr::setDailyInvited(int count)
{
    if (count == 0 || count > dailyInvited)
        dailyInvited = count;
}
