// The small badge that tells how much more a thing or a lodger is worth in the room's score while an event
// runs. UI files nest "resident_bonus"; whoever reads them makes it one of these.
#pragma once

#include "Residents/ResidentBonusUI.h"

#include <string>

class HouseGachaBonusUI : public ResidentBonusUI
{
public:
    /// The type is "HOUSE_OBJECT" or "HOUSE_RESIDENT". Hidden when no event says more of it.
    void showBonus(const std::string& type, int id);
};
