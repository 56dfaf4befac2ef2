// Fetches the portraits of other players and keeps them for a while.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <cstdint>
#include <string>

class PortraitMgr : public Singleton<PortraitMgr>
{
public:
    void init() { PENDING("portraits: fetch them"); }
    /// Until the next init().
    void uninit() { PENDING("portraits: fetch no more"); }
    /// Drops those that are old.
    void cleanUp() { PENDING("portraits: drop old ones"); }

    /// The file to show now; a stand-by picture while the real one is on its way.
    std::string getPortrait(const std::string& /*url*/, bool /*large*/)
    {
        return PENDING("portraits: PortraitMgr::getPortrait"), "portrait_player.png";
    }
    /// For somebody who has no picture.
    std::string getPortrait(std::int64_t /*userId*/)
    {
        return PENDING("portraits: PortraitMgr::getPortrait"), "portrait_unknown.png";
    }
};
