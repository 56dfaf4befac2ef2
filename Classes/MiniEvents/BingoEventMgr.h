// Runs the card of the bingo event: brings its guest to the farm, counts what the player does for the
// missions, tells him when one is done, and asks for the rewards that the card's window has shown. The server
// counts the same deeds, and pays by its own figures.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <cstdint>
#include <string>
#include <vector>

class BingoNPC;
class BingoNotice;
struct BingoLineList;

class BingoEventMgr : public Singleton<BingoEventMgr>
{
public:
    enum BINGO_REWARD_TYPE
    {
        BINGO_REWARD_SLOT,
        BINGO_REWARD_LINE,
        BINGO_REWARD_TOTAL
    };

    /// Makes the farm fit the event as that is now. False while none runs that the player's level admits.
    bool set();
    /// The server has told how the card is. That may be older than what has been shown since.
    void followState();
    /// Rewards that were shown and not asked for are shown again.
    void reset();

    // --- Deeds ---------------------------------------------------------------------------------------------

    /// For every open mission of that type.
    void setMissionCount(const std::string& type, int n);
    /// A series is broken, or the time for it is up.
    void resetMissionCount(const std::string& type);
    /// 0 when the card has no such mission, or it has not begun.
    std::int64_t getMissionStartTime(const std::string& type) const;

    // --- What can be claimed -------------------------------------------------------------------------------

    /// 0 for an open mission, 1 when its reward waits, 2 when that has been claimed.
    static int getSlotCheck(int missionId);
    /// The lines whose rewards wait. They count as complete from now on.
    static std::vector<BingoLineList> getLineCheck();
    /// True when all lines are claimed and the card's own reward waits. It counts as complete from now on.
    static bool isLineRewared();
    static bool isBingoComplete();
    /// The card's own reward has been claimed, too.
    static bool isBingoAllComplete();
    /// Whether any reward is known to wait.
    static bool isBingoCompleteCheck();
    static std::int64_t getRemainTime();

    // --- Notices -------------------------------------------------------------------------------------------

    /// About one mission, beside the card. False when there is nothing to show it with.
    bool showNotice(int missionId);
    /// About the whole card.
    void showCenterNotice();
    void closeNotice();
    /// That a mission is done, in passing, wherever the player is: one after the other.
    void showFarmNotice(int missionId);
    void onEndAchieveNotice();

    // --- Claims --------------------------------------------------------------------------------------------

    /// The player has been shown this reward: it counts as claimed, and goes with the next sendReward().
    void pushSlotRewardList(int missionId);
    void pushLineRewardList(const std::string& lineId);
    void sendReward(BINGO_REWARD_TYPE type);

private:
    void setMissionRewardComplete(BINGO_REWARD_TYPE type, bool isClaimed = true);

    Weak<BingoNPC> m_npc;
    Weak<BingoNotice> m_notice;
    std::vector<int> m_slotRewardList;
    std::vector<std::string> m_lineRewardList;
};
