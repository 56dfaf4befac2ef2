// The people whom the player knows: friends, followers, helpers and visitors.
#pragma once

#include "engine/Log.h"

#include <cstdint>

class SocialMgr
{
public:
    static SocialMgr* instance()
    {
        static SocialMgr people;
        return &people;
    }

    /// Before another player's people come.
    void clear() { PENDING("social: an end to all lists"); }
    void updatePersonLevel(std::int64_t /*userId*/, int /*level*/) { PENDING("social: levels of people"); }
};
