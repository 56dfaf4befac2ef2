// Reports to the analytics service what players do with their money.
#pragma once

#include "engine/Log.h"

#include <string>

class StatisticsMgr
{
public:
    /// Call it before the gems are taken. The reason is one of the service's words.
    static void reportGemUse(const std::string& /*reason*/, int /*amount*/) { PENDING("analytics: gems"); }
};
