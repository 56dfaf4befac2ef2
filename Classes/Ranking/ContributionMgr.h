// Runs the event in which all players deliver towards one goal: knows which of its two periods is on, and
// keeps its guest on the farm.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Geometry.h"

#include <string>

class ContributionNPC;

class ContributionMgr : public Singleton<ContributionMgr>
{
public:
    /// Makes the farm fit the event as that is now. False when none is on.
    bool set();
    /// Forgets the event. Its guest leaves.
    void reset();
    /// The guest tells the player that it is over.
    void showEventFinished();

    /// Of the event, or of the time after it in which its ranking is shown. It stays until the player has
    /// taken leave of the guest.
    int eventId() const { return m_eventId; }
    std::string getEventIdToString() const { return std::to_string(m_eventId); }
    /// The event whose goal this is: that itself, or the one before the ranking. 0 without any.
    int goalId() const { return m_goalId; }
    /// The origin while the guest is not there.
    Point getNpcScreenPos() const;

private:
    int m_eventId = 0;
    int m_goalId = 0;
    Weak<ContributionNPC> m_npc;
};
