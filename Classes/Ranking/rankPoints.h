// What boxes and trains score in the ranking. A bonus is in percent, and comes from the player's residents.
#pragma once

class RankingEvent;

namespace rankPoints {

struct Points
{
    int base = 0;
    int extra = 0; ///< what the residents add

    bool operator==(const Points&) const = default;
};

/// Of the residents on the map, whoever's they are.
int bonusOfPlacedResidents(const RankingEvent& event);
/// Of the player's own, also while he is away.
int residentBonus(const RankingEvent& event);

/// The worth of a box is its coins and experience together.
Points ofBox(int worth, int bonus);
/// What the bubble over the box says.
int promisedForBox(int worth, int bonus);
Points ofTrain(int exp, int boxCount, int bonus);

} // namespace rankPoints
