// What fishing announces in passing: reached achievements, and quests of the spot. One banner is shown at a
// time, and none while the player looks at what he has won (BannersWait.h).
#pragma once

#include "Progress/AchieveScreens.h"

class TsuriBanner : public AchieveBanner
{
protected:
    bool isSomethingInTheWay() const override;
    /// Puts it on the fishing grounds, where it plays as soon as it can.
    static void announce(AchieveBannerQueue& banners, const Ref<AchieveBanner>& banner);
};
