// Counts the score of the room up and down, and marks which of its bonuses have risen or fallen.
#pragma once

#include "Engine.h"
#include "Ranking/ScoreGauges.h"

class HouseScoreGauge : public ScoreGauge
{
public:
    static Ref<HouseScoreGauge> createFromUIFile();
    HouseScoreGauge() { m_countsDown = true; }

    /// What an event adds has no bonuses of its own.
    void addGaugeAnimation(int from, int to, float delay, float duration, bool isBonus);
    /// Where it is said that the room is overfilled.
    Point penaltyTextWorldPos() const;

private:
    static constexpr int kMarks = 4;

    void markBonuses();

    Numbered<Layer, kMarks> m_bonuses{this, "bonus_{n}"};
    Named<Layer> m_arrow{this, "arrow"};
    Named<Node> m_penaltyText{this, "penaltyText"};
};
