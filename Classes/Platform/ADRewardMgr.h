// The three places where the player may watch an ad for a reward: the train, the daily missions and the
// mailbox. It knows when each has one to offer, shows it, and asks the server for the reward.
#pragma once

#include "Base/Singleton.h"
#include "Data/ADRewardInfo.h"
#include "Platform/IAdMobListener.h"

#include <map>

/// Bits: available, or else all that speaks against it. None for a slot that is unknown.
enum eADRewardState : int
{
    AD_STATE_AVAILABLE = 1,
    AD_STATE_OTHER_COUNTRY = 2,
    AD_STATE_OTHER_DEVICE = 4,
    AD_STATE_INACTIVE = 8,
    AD_STATE_TOO_EARLY = 16,
    AD_STATE_NO_MISSION = 32,
    AD_STATE_TOO_LATE = 64,
    AD_STATE_WATCHED = 128
};

class ADRewardMgr : public IAdMobListener, public Singleton<ADRewardMgr>
{
public:
    struct stADRewardInfo
    {
        std::string name;                 ///< of its alarm
        std::int64_t nextVisibleTime = 0; ///< server seconds
        std::string resetDate;
        bool isWatched = false; ///< the mail's ad, until the mailbox closes
    };

    /// The server tells the times after each ad; that it was watched is the game's to remember.
    void setADRewardInfo(eADRewardType type, stADRewardInfo slot)
    {
        slot.isWatched = slot.isWatched || m_slots[type].isWatched;
        m_slots[type] = slot;
    }
    void refreshAlarms();

    int getADRewardState(eADRewardType type) const;
    /// From when it can be watched.
    std::int64_t getADRewardVisibleTime(eADRewardType type) { return m_slots[type].nextVisibleTime; }
    /// Until the offer to bring the train comes or goes by itself; 0 when it does neither.
    std::int64_t secondsToTrainOfferChange() const;
    /// Until when the mail's ad can be watched; 0 for the others.
    std::int64_t getADRewardViewTime(eADRewardType type);

    /// Ignored while another is shown. The listener may hear the result before this returns. The reward is
    /// asked for even if he is gone.
    void showADReward(IAdMobListener* listener, eADRewardType type);
    void onAdMobResult(eAdMobResultType result, std::int64_t startTime) override;
    /// When the screen of the slot closes.
    void refreshStates(eADRewardType type);

private:
    struct Request
    {
        std::weak_ptr<IAdMobListener> listener;
        eADRewardType type;
    };

    void processADRewarded(eADRewardType type, std::int64_t startTime);
    void calcTime(eADRewardType type);
    void refreshAlarm(eADRewardType type);
    void timedOut_Mail();

    std::map<eADRewardType, stADRewardInfo> m_slots;
    std::optional<Request> m_pending;
};
