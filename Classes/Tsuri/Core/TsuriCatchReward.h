// What a catch is worth, with what events and the running boost add to it.
#pragma once

struct FishInfo;

struct TsuriCatchReward
{
    static TsuriCatchReward of(const FishInfo& fish);

    int coin() const { return baseCoin + bonusCoin; }
    int exp() const { return baseExp + bonusExp; }

    int baseCoin = 0;
    int bonusCoin = 0;
    int baseExp = 0;
    int bonusExp = 0;
    int rodExp = 0;
};
