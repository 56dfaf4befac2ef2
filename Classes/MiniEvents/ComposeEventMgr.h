// Runs the laboratory, in which the item that admits to the raid is mixed from others: keeps its guest on the
// farm, and takes and gives what a mixing does. While the raid's ranking is shown afterwards, she stays.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Engine.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class ComposeNPC;
struct Reward;

class ComposeEventMgr : public Singleton<ComposeEventMgr>
{
public:
    /// Makes the farm fit the event as that is now. False when there is none for this player.
    bool set();
    void reset();

    // --- The guest -----------------------------------------------------------------------------------------
    /// A screen of the raid has closed: shows the laboratory to a player who has not seen it yet.
    void updateTutorial();
    void moveCamera(float seconds);
    /// She calls him while he has all that she needs, or has not heard her out.
    void showNPCNotice();
    /// The origin while she is not there.
    Point getNpcScreenPos() const;

    // --- Mixing --------------------------------------------------------------------------------------------
    struct Ingredient
    {
        std::string icon; ///< empty in a slot that the event does not use
        int owned = 0;
        int needed = 0;
    };
    /// The slots count from 0.
    Ingredient getItemInfo(int slot) const;
    int getItemInfoCount(int slot) const { return getItemInfo(slot).needed; }
    std::vector<Reward> getRewardItemInfo() const;
    EVENT_SHARE_DATA_TYPE getRewardType() const;
    /// Whether the player has all of it.
    bool isCompose() const;
    /// Takes all of it, or answers false.
    bool usingItems();
    void addRewardItem();

    // --- Of the event that set() found ---------------------------------------------------------------------
    int eventId() const { return m_eventId; }
    bool hasEventStarted(std::int64_t secondsAhead) const;
    bool hasEventEnded(std::int64_t secondsAhead) const;
    std::int64_t getRemainTimeToStartEvent() const;

private:
    int m_eventId = 0;
    std::int64_t m_startTime = 0;
    std::int64_t m_endTime = 0;
    Weak<ComposeNPC> m_npc;
};
