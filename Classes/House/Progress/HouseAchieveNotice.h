// Tells in passing that a step of an achievement of the house is reached.
#pragma once

#include "Progress/AchieveScreens.h"

class HouseAchieveNotice : public AchieveBanner
{
public:
    /// Now, or when those before it have been told. Nobody is told away from the house.
    static void showAchieveNotice(int achieveId, int step);

private:
    void onEnded() override;
    bool isStillReached(Reached reached) const override;

    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_badge{this, "step_img"};
};
