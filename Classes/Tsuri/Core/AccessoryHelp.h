// What the accessories in the slots of a rod do. One helps where any of its conditions holds; one without
// conditions, or worn out, never does.
#pragma once

#include "Tsuri/Core/TsuriItems.h"

struct FishInfo;
struct SpotInfo;

bool isWornOut(const TsuriAccessory& accessory);

struct AccessoryHelp
{
    /// Null for any spot, and for any fish: then whatever helps with some of them counts.
    static AccessoryHelp of(const TsuriRod& rod, const SpotInfo* spot, const FishInfo* fish);

    /// Added to the strength of the rod.
    int attackOn(int attack) const { return attack * attackPercent / 100 + attackBonus; }

    int attackPercent = 0;
    int attackBonus = 0;
    int slowPercent = 0; ///< taken from the speed of the fish
    int slowBonus = 0;
};
