// The badge of one who works in the event's building, or could: what he changes there.
#pragma once

#include "Residents/ResidentBonusUI.h"

#include <string>

struct EventBuildingResidentBonus;

class EventBuildingBonusUI : public ResidentBonusUI
{
public:
    void show(const EventBuildingResidentBonus& bonus);

    /// "x2" for what multiplies the gain, else "-20%".
    static std::string textOf(const EventBuildingResidentBonus& bonus);
    /// Empty for an unknown effect.
    static std::string iconOf(const EventBuildingResidentBonus& bonus);
};
