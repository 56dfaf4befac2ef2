// Who visits the house, whom its owner follows, and whose houses are worth a visit. The server's replies fill
// the lists, and HouseVisitorList shows them. A pointer into a list holds only until that list changes. Main
// thread only.
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct HousePerson
{
    std::int64_t userId = 0;
    std::string mid;
    std::string displayName;
    int level = 0;
    std::string imgUrl; ///< for PortraitMgr
    std::int64_t visitTime = 0;
    bool isOpen = false; ///< one can visit his house
    int roomPoint = 0;
    std::string snapshot;
    bool isFollowed = false; ///< known only of the friends
};

struct HouseFollowing : HousePerson
{
};
struct HouseFollower : HousePerson
{
};
struct HouseRecommend : HousePerson
{
};

/// Those who have been in the player's own house, wherever he is now.
struct HouseVisitor
{
    std::vector<HousePerson> persons; ///< the latest first
    int allCount = 0;                 ///< on the server
    int recentVisitorCount = 0;
};

class HouseSocialMgr : public Singleton<HouseSocialMgr>
{
public:
    /// The lists, by the number that tells them apart in replies.
    enum SOCIAL_MODE : int
    {
        SOCIAL_MODE_RECOMMEND = 1,
        SOCIAL_MODE_FRIEND,
        SOCIAL_MODE_VISITOR,
        SOCIAL_MODE_FOLLOWER
    };
    enum SOCIAL_LIST_SORT : int
    {
        SOCIAL_SORT_NONE,
        SOCIAL_SORT_ROOM_POINT,
        SOCIAL_SORT_LEVEL
    };

    /// What is recommended stays.
    void clear();

    // --- Replies -------------------------------------------------------------------------------------------
    void setVisiteInfo(const Json::Value& result);
    void setFollowingInfo(const Json::Value& result);
    void setFollowerInfo(const Json::Value& result);
    void setRecommendInfo(const Json::Value& result);
    /// Of one of the people on the list. One who is followed becomes a friend with it.
    void setRoomInfo(std::int64_t userId, int roomPoint, const std::string& snapshot, int mode);
    /// For who is looking at the lists while an answer comes.
    static void refreshScreen();

    // --- The lists: null past the end, and for a stranger --------------------------------------------------
    int getCount(SOCIAL_MODE mode) const;
    const HousePerson* getPersonByIndex(SOCIAL_MODE mode, int index) const;
    const HousePerson* getHouseFriendById(std::int64_t userId) const;
    const HouseFollowing* getFollowingById(std::int64_t userId) const;
    /// Null until the list has come.
    const HouseVisitor* getHouseVisitor() const { return m_visitors ? &*m_visitors : nullptr; }

    /// The player follows the owner of the house on screen.
    void followingAdd();
    bool unregistFollowing(std::int64_t userId) { return deleteFriend(userId); }
    bool deleteFriend(std::int64_t userId);
    /// One who is known stays as he is. The uncle stands in front, the others in their order.
    void insertFriends(const HousePerson& person);

    SOCIAL_LIST_SORT getSocialSort() const { return m_sortKind; }
    void setSocialSort(SOCIAL_LIST_SORT kind, bool save);

    // --- Today's visitors, as far as the player has seen them ----------------------------------------------
    void saveTodayVisitorCount() const;
    int getTodayVisitorCount() const;

    /// Seconds until the recommended houses may be asked for again.
    int getRecommendRefreshTime() const;
    std::int64_t m_recommendRequestTime = 0; ///< server seconds

    SOCIAL_MODE m_socialMode = SOCIAL_MODE_RECOMMEND; ///< the tab that the player has chosen last

private:
    void sortFriends();

    std::optional<HouseVisitor> m_visitors;
    std::vector<HouseFollowing> m_followings;
    std::vector<HouseFollower> m_followers;
    std::vector<HouseRecommend> m_recommends; ///< the highest level first
    std::vector<HousePerson> m_houseFriends;
    SOCIAL_LIST_SORT m_sortKind = SOCIAL_SORT_NONE;
};
