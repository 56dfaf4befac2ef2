// Tells in passing that an achievement is reached. At its end it calls Stage::onEndAchieveNotice().
#pragma once

#include "Progress/AchieveScreens.h"

class AchieveInfo;

class AchieveTrophyIcon : public Layer
{
public:
    Named<Picture> trophy{this, "trophy"};
    Named<Picture> step{this, "step"};
};

class AchieveNotice : public AchieveBanner
{
public:
    static Ref<AchieveNotice> createFromUIFile();
    void setAchieveInfo(AchieveInfo* info, int step);

private:
    void onEnded() override;
    bool isStillReached(Reached reached) const override;

    Named<AchieveTrophyIcon> m_trophy{this, "trophy"};
    int m_achieveId = 0;
};
