/*
 * Scans all steps for the lowest bonus, as a stronger time cut is more negative.
 */
#include "Data/MasteryTemplate.h"

#include <algorithm>

int MasteryTemplate::getMakeTimeBonus(int grade) const
{
    int best = 0;
    for (const MasteryGrade& step : grades)
        if (step.grade <= grade && step.bonusType == "ITEM_MAKE_TIME")
            best = std::min(best, step.bonusValue);
    return best;
}
