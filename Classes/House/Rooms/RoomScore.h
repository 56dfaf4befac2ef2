// How well the room on the stage is furnished: by what stands there, by the sets that it makes, and by who
// lives there. It is worked out anew each time; kept are what the master data say each thing is worth, and
// what was shown last.
#pragma once

#include "Engine.h"
#include "House/Rooms/HouseRecords.h"

#include <optional>
#include <set>

class HouseMapObject;

class RoomScore
{
public:
    /// From the factors of the house.
    void setScoreValues(const Json::Value& factors);

    /// With noteChanges, m_roomBonuses then tells which have risen or fallen since the last such call.
    int getRoomScore(bool noteChanges);
    /// Which share of its score an overfilled room loses: 0 for none, 1 for all.
    float roomScorePenalty() const;
    bool hasRoomScorePenalty() const { return roomScorePenalty() > 0; }
    /// Floors, walls, rugs and what hangs on walls take no room.
    int getMappedObjectAreaSize() const;
    int getSetComplteBonus(int setId) const;

    /// What an event adds; 0 while none runs.
    int getRoomBonusScore();
    float getRoomObjectBonusScore() const;
    float getRoomResidentBonusScore() const;

    /// The stage shows the score as it is now, without a flight.
    void takeScoreAsShown();
    /// Another house is loaded: what is complete there now was so before.
    void forgetRoomScore();

    int m_lastRoomScore = 0; ///< as the stage showed it last, with the bonus of the event
    int m_lastBonusScore = 0;
    Weak<HouseMapObject> m_lastPlacedObject;   ///< from where the next change of the score flies
    std::vector<HouseRoomBonus> m_roomBonuses; ///< in the order in which the gauge shows them

    std::vector<HouseScoreResident> m_residentGradeValues;
    std::vector<HouseScoreResidentLevel> m_residentLevelValues;

private:
    void noteCompleteSets(std::set<int> complete);
    void noteRoomBonuses(float unit, int set, int setComplete, bool noteChanges);

    std::vector<HouseScoreDeco> m_decoTypeValues;
    std::vector<HouseScoreDecoType> m_decoPurchaseTypeValues;
    std::vector<HouseScoreSet> m_setCounts;
    std::vector<HouseScoreSet> m_setCompleteBonuses;
    std::optional<std::set<int>> m_completeSets; ///< as the score was last worked out
};
