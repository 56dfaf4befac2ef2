// Tells in passing that what the player has handed in has earned a reward.
#pragma once

#include "Progress/AchieveScreens.h"

class ContributionNotice : public AchieveBanner
{
public:
    static Ref<ContributionNotice> createFromUIFile();

private:
    void onUILoaded() override;
    void onEnded() override {}
};
