// The people whom the player knows: friends, followers, helpers, visitors and the blocked. The server's
// replies fill the lists, and every social screen reads them. A pointer into a list holds only until that
// list changes: keep the user's id. Main thread only.
#pragma once

#include "Base/Singleton.h"

#include <cstdint>
#include <string>
#include <vector>

struct Person
{
    std::int64_t userId = 0;
    std::string nickname; ///< only of those who can be invited
    std::string farmName;
    std::string imgUrl; ///< for PortraitMgr
    int level = 0;
    bool isHelp = false;       ///< he asks for help
    std::int64_t helpTime = 0; ///< since when, in server seconds; known only of the followed
};

struct Following : Person
{
};
struct Follower : Person
{
};
struct Helper : Person
{
};
struct Guest : Person
{
};

struct ZunoFriend : Person
{
    std::string mid; ///< the platform's id of him
    bool invited = false;
};

enum FRIEND_TYPE : int
{
    FRIEND_UNCLE = 1,
    FRIEND_FOLLOWED = 2
};

struct Friend : ZunoFriend
{
    FRIEND_TYPE type = FRIEND_FOLLOWED;
};

struct Blocked : Person
{
    std::string mid;
    std::int64_t unblockTime = 0; ///< server seconds; 0 for one who is not blocked
};

class SocialMgr : public Singleton<SocialMgr>
{
public:
    using Text = const std::string&;

    static constexpr std::int64_t kStaffId = 100;
    static constexpr std::int64_t kFishingMasterId = 101;

    /// Empties the lists; the numbers stay.
    void clear();
    void resetAll() { clear(); }

    // --- The followed --------------------------------------------------------------------------------------
    /// One who is known is overwritten and keeps his place.
    void insertFriend(Text mid, std::int64_t userId, Text farmName, int level, bool isHelp,
                      std::int64_t helpTime, Text imgUrl, FRIEND_TYPE type);
    void insertFollowing(Text mid, std::int64_t userId, Text farmName, int level, bool isHelp,
                         std::int64_t helpTime, Text imgUrl);
    /// Into both lists, once the server has agreed.
    void registFollowing(Text mid, std::int64_t userId, Text farmName, int level, bool isHelp,
                         std::int64_t helpTime, Text imgUrl);
    /// Out of both lists, and tells the server.
    void unregistFollowing(std::int64_t userId);
    bool deleteFriend(std::int64_t userId);
    bool deleteFollowing(std::int64_t userId);
    /// The uncle, those who follow back, the others; each group from the highest level down.
    void sortFriendsList();

    Friend* getFriendByIndex(int index);
    Friend* getFriendById(std::int64_t userId);
    Following* getFollowingById(std::int64_t userId, bool excludeMutual);
    int getFollowingCount(bool oneWayOnly) const;
    /// Where a new entry would stand in a list ordered by type, and then by falling level.
    std::vector<Friend>::iterator getFriendContainerIter(FRIEND_TYPE type, int level);
    /// The farm to visit before and after this user's. Null only without friends.
    Friend* getLeftFriend(std::int64_t userId, int minLevel, int playerLevel);
    Friend* getRightFriend(std::int64_t userId, int minLevel, int playerLevel);

    // --- Followers, helpers and visitors: one who is known stays as he is ----------------------------------
    void insertFollower(std::int64_t userId, Text farmName, int level, bool isHelp, Text imgUrl);
    void insertHelper(std::int64_t userId, Text farmName, int level, bool isHelp, Text imgUrl);
    void insertGuest(std::int64_t userId, Text farmName, int level, bool isHelp, Text imgUrl);
    void clearFollower() { followers.clear(); }
    bool deleteFollower(std::int64_t userId);

    Follower* getFollowerById(std::int64_t userId, bool excludeFollowed);
    Follower* getFollowerByIndex(int index, bool excludeFollowed);
    Helper* getHelperByIndex(int index);
    Helper* getHelperById(std::int64_t userId);
    Guest* getGuestByIndex(int index);
    Guest* getGuestById(std::int64_t userId);

    // --- The blocked, and those who may be -----------------------------------------------------------------
    /// Both lists with their totals.
    void clearBlockLists();
    void insertBlocked(Text mid, std::int64_t userId, Text farmName, int level, Text imgUrl,
                       std::int64_t unblockTime);
    void insertfrontBlocked(Text mid, std::int64_t userId, Text farmName, int level, Text imgUrl,
                            std::int64_t unblockTime);
    void insertUnblocked(Text mid, std::int64_t userId, Text farmName, int level, Text imgUrl);
    bool deleteBlocked(std::int64_t userId);
    bool deleteUnblocked(std::int64_t userId);
    /// Both change the lists at once, and tell the screens and the server.
    void block(std::int64_t userId);
    void unblock(std::int64_t userId);

    Blocked* getBlockedByIndex(int index);
    Blocked* getBlockedById(std::int64_t userId);
    Blocked* getUnblockedByIndex(int index);
    Blocked* getUnblockedById(std::int64_t userId);

    /// Of those who are not in the game yet, by the platform's id.
    ZunoFriend* getInvitable(Text mid);

    // --- Across the lists ----------------------------------------------------------------------------------
    /// From any list but those of blocking. A stranger is logged.
    Person* getPersonById(std::int64_t userId);
    /// The same where a stranger is no fault.
    Person* findPerson(std::int64_t userId);
    bool updatePersonLevel(std::int64_t userId, int level);
    void updateFarmName(std::int64_t userId, Text text);
    /// The name to show and keep: that of a figure of the game, the one that is known, or else the nickname.
    std::string getFarmName(std::int64_t userId, Text nickname);

    // --- Calls for help, from friends, followers and helpers -----------------------------------------------
    bool getHelpRequestedExist() const { return getHelpRequestedCount() > 0; }
    int getHelpRequestedCount() const { return static_cast<int>(helpRequests().size()); }
    /// The newest first; −1 past the end.
    std::int64_t getHelpRequestedIdByIndex(int index) const;
    const Person* getHelpRequestedById(std::int64_t userId) const;
    void resolveHelpRequest(std::int64_t userId);

    /// Counts upwards, or starts again at 0.
    void setDailyInvited(int count);

    std::vector<Friend> friends; ///< the followed and the uncle
    std::vector<Following> following;
    std::vector<Follower> followers; ///< by id; a reply puts nobody, of id 0, first
    std::vector<Helper> helpers;     ///< by id
    std::vector<Guest> guests;
    std::vector<Blocked> blocked;
    std::vector<Blocked> unblocked;    ///< followers who may be blocked
    std::vector<ZunoFriend> invitable; ///< people whom the player knows elsewhere
    int dailyMaxInvite = 0;
    int maxInvite = 0; ///< in one invitation event
    int dailyInvited = 0;
    int blockedTotal = 0; ///< on the server; the lists come page by page
    int unblockedTotal = 0;

private:
    bool standsBefore(const Friend& one, const Friend& other) const;
    std::vector<const Person*> helpRequests() const;
};
