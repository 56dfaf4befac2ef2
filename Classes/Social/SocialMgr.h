// The people whom the player knows: friends, followers, helpers and visitors.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <cstdint>

// PENDING social: the other fields of a person
struct Person
{
    int level = 0;
};

class SocialMgr : public Singleton<SocialMgr>
{
public:
    /// Before another player's people come.
    void clear() { PENDING("social: SocialMgr::clear"); }
    void resetAll() { PENDING("social: SocialMgr::resetAll"); }

    Person* getPersonById(std::int64_t /*userId*/)
    {
        return PENDING("social: SocialMgr::getPersonById"), nullptr;
    }
    Person* getFriendById(std::int64_t /*userId*/)
    {
        return PENDING("social: SocialMgr::getFriendById"), nullptr;
    }
    void updatePersonLevel(std::int64_t /*userId*/, int /*level*/)
    {
        PENDING("social: SocialMgr::updatePersonLevel");
    }
    void deleteFriend(std::int64_t /*userId*/) { PENDING("social: SocialMgr::deleteFriend"); }
    void deleteFollowing(std::int64_t /*userId*/) { PENDING("social: SocialMgr::deleteFollowing"); }
    /// The blocked and those who may be blocked, with their totals.
    void clearBlockLists() { PENDING("social: SocialMgr::clearBlockLists"); }
    void sortFriendsList() { PENDING("social: SocialMgr::sortFriendsList"); }

    bool getHelpRequestedExist() const { return PENDING("social: SocialMgr::getHelpRequestedExist"), false; }
    void resolveHelpRequest(std::int64_t /*userId*/) { PENDING("social: SocialMgr::resolveHelpRequest"); }
    void setDailyInvited(int /*count*/) { PENDING("social: SocialMgr::setDailyInvited"); }
};
