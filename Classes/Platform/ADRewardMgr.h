// The ads that the player may watch for a reward, and when each of them is there again.
#pragma once

#include "Base/Singleton.h"
#include "Data/ADRewardInfo.h"
#include "engine/Log.h"

#include <map>

class ADRewardMgr : public Singleton<ADRewardMgr>
{
public:
    struct stADRewardInfo
    {
        std::string name;                 ///< of its alarm
        std::int64_t nextVisibleTime = 0; ///< server seconds
        std::string resetDate;
    };

    void setADRewardInfo(eADRewardType type, const stADRewardInfo& slot) { m_slots[type] = slot; }
    /// kAvailable, or the bits of the reasons why not.
    int getADRewardState(eADRewardType) const { return PENDING("ads: ADRewardMgr::getADRewardState"), 0; }
    static constexpr int kAvailable = 1;
    void refreshAlarms() { PENDING("ads: ADRewardMgr::refreshAlarms"); }
    std::int64_t getADRewardVisibleTime(eADRewardType type) const
    {
        const auto slot = m_slots.find(type);
        return slot == m_slots.end() ? 0 : slot->second.nextVisibleTime;
    }

private:
    std::map<eADRewardType, stADRewardInfo> m_slots;
};
