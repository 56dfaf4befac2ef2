// The steps by which a building is mastered: ribbons to collect, and what each grade brings.
#pragma once

#include "Data/Reward.h"

#include <string>
#include <vector>

struct MasteryGrade
{
    int grade = 0;
    int needRibonCount = 0;
    std::string bonusType;
    int bonusValue = 0;
    std::vector<Reward> rewards;
};

class MasteryTemplate
{
public:
    /// Percent, 0 or less: the best that the grades up to this one bring.
    int getMakeTimeBonus(int grade) const;

    int templateId = 0;
    std::vector<MasteryGrade> grades; ///< the first leads from grade 0 to grade 1
};
