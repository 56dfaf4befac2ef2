// Counts what the player does for the card of the bingo event.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <cstdint>
#include <string>

class BingoEventMgr : public Singleton<BingoEventMgr>
{
public:
    void set() { PENDING("bingo: BingoEventMgr::set"); }
    void reset() { PENDING("bingo: BingoEventMgr::reset"); }
    void setMissionCount(const std::string& /*missionType*/, int /*count*/)
    {
        PENDING("bingo: BingoEventMgr::setMissionCount");
    }
    /// 0 when the card has no such mission.
    std::int64_t getMissionStartTime(const std::string& /*missionType*/) const
    {
        return PENDING("bingo: BingoEventMgr::getMissionStartTime"), 0;
    }
    void resetMissionCount(const std::string& /*missionType*/)
    {
        PENDING("bingo: BingoEventMgr::resetMissionCount");
    }
};
