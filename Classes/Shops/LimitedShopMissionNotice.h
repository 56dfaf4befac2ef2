// Tells in passing that a mission of the limited shop is done. At its end it lets the next one come.
#pragma once

#include "Progress/AchieveNotice.h"

struct LimitedShopEventMission;

class LimitedShopMissionNotice : public AchieveBanner
{
public:
    static Ref<LimitedShopMissionNotice> createFromUIFile();
    void setMissionInfo(const LimitedShopEventMission* mission, int noticeKind);

private:
    void onEnded() override;
    bool isStillReached(Reached mission) const override;

    Named<AchieveTrophyIcon> m_trophy{this, "trophy"};
    Named<Picture> m_unlimited{this, "unlimited"};
};
