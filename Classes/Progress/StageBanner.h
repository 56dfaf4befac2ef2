// What fishing and house announce in passing: reached steps of achievements and quests. One banner is shown
// at a time.
#pragma once

#include "Progress/AchieveScreens.h"

class StageBanner : public AchieveBanner
{
protected:
    /// Puts it on the stage, where it plays as soon as it can.
    static void announce(AchieveBannerQueue& banners, const Ref<AchieveBanner>& banner);
};
