// Tells in passing that a quest of the spot is done.
#pragma once

#include "Progress/AchieveScreens.h"

class TsuriSpotQuestNotice : public AchieveBanner
{
public:
    /// Now, or when those before it have been told. Nobody is told away from the fishing grounds.
    static void showSpotQuestNotice(int questId);

private:
    void onEnded() override;
    bool isStillReached(Reached quest) const override;

    Named<Picture> m_icon{this, "icon"};
};
