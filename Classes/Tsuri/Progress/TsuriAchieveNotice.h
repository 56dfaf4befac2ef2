// Tells in passing that a step of an achievement is reached.
#pragma once

#include "Progress/AchieveScreens.h"

class TsuriAchieveNotice : public AchieveBanner
{
public:
    /// Now, or when those before it have been told. Nobody is told away from the fishing grounds.
    static void showAchieveNotice(int achieveId, int step);

private:
    void onEnded() override;
    bool isStillReached(Reached reached) const override;

    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_badge{this, "step_img"};
};
