// What the player's own score earns in an event with a ranking.
#pragma once

#include "Events/RewardStepList.h"

class ScoreRewardPage : public Layer
{
public:
    void reload(bool scrollToTarget);

    int eventId = 0;

private:
    void onUILoaded() override;

    Named<Layer> m_frame{this, "table_score_reward"};
    Ref<RewardStepList> m_steps;
};
