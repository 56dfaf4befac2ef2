// Reports to the analytics service what players do with their money.
#pragma once

#include "engine/Log.h"

#include <string>

class StatisticsMgr
{
public:
    /// What the player owns and has reached.
    static void plumvex_sendUserInfo() { PENDING("analytics: what the player owns"); }
    /// Call it before the gems are taken. The reason is one of the service's words.
    static void reportGemUse(const std::string& /*reason*/, int /*amount*/) { PENDING("analytics: gems"); }
};
