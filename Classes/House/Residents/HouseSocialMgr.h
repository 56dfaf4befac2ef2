// Who visits the house, whom its owner follows, and whose houses are worth a visit.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

#include <cstdint>
#include <string>

struct HouseFriend;
struct HouseVisitor;

class HouseSocialMgr : public Singleton<HouseSocialMgr>
{
public:
    /// The lists, by the number that tells them apart in replies.
    enum SOCIAL_MODE : int
    {
        RECOMMENDED = 1,
        FOLLOWED,
        VISITOR,
        FOLLOWER
    };

    /// What is recommended stays.
    void clear() { PENDING("house visits: HouseSocialMgr::clear"); }

    void setVisiteInfo(const Json::Value& /*result*/)
    {
        PENDING("house visits: HouseSocialMgr::setVisiteInfo");
    }
    void setFollowingInfo(const Json::Value& /*result*/)
    {
        PENDING("house visits: HouseSocialMgr::setFollowingInfo");
    }
    void setFollowerInfo(const Json::Value& /*result*/)
    {
        PENDING("house visits: HouseSocialMgr::setFollowerInfo");
    }
    void setRecommendInfo(const Json::Value& /*result*/)
    {
        PENDING("house visits: HouseSocialMgr::setRecommendInfo");
    }
    /// The mode is a SOCIAL_MODE.
    void setRoomInfo(std::int64_t /*userId*/, int /*roomPoint*/, const std::string& /*snapshot*/,
                     int /*mode*/)
    {
        PENDING("house visits: HouseSocialMgr::setRoomInfo");
    }

    /// Null until the list has come.
    const HouseVisitor* getHouseVisitor() const
    {
        return PENDING("house visits: HouseSocialMgr::getHouseVisitor"), nullptr;
    }
    /// Whom the player has not seen yet.
    int getTodayVisitorCount() const
    {
        return PENDING("house visits: HouseSocialMgr::getTodayVisitorCount"), 0;
    }
    const HouseFriend* getFollowingById(std::int64_t /*userId*/) const
    {
        return PENDING("house visits: HouseSocialMgr::getFollowingById"), nullptr;
    }
    /// The player follows the owner of the house on screen.
    void followingAdd() { PENDING("house visits: HouseSocialMgr::followingAdd"); }
    bool unregistFollowing(std::int64_t /*userId*/)
    {
        return PENDING("house visits: HouseSocialMgr::unregistFollowing"), false;
    }
    /// Seconds until the recommended houses may be asked for again.
    int getRecommendRefreshTime() const
    {
        return PENDING("house visits: HouseSocialMgr::getRecommendRefreshTime"), 0;
    }

    std::int64_t m_recommendRequestTime = 0; ///< server seconds
};
