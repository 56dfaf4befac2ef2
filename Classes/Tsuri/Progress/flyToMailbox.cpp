/*
 * Plays one effect for each reward of a claimed step, spaced half a second apart, and then turns
 * on the HUD's sign for new mail.
 */
#include "Tsuri/Progress/flyToMailbox.h"

#include "Base/SoundMgr.h"
#include "Progress/AchieveScreens.h"
#include "Progress/StepList.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Progress/TsuriHUD.h"

namespace {

constexpr float kNextReward = 0.5f;

} // namespace

float flyToMailbox(const StepGoal& goal, int step)
{
    // Three matching rewards start at 0, 0.5 and 1 and give back 1.5; with none the result is 0.
    float wait = 0;
    for (const StepReward& reward : goal.rewards) {
        if (reward.step != step)
            continue;
        StageTsuri::g_stageTsuri->showEffect(middleOfScreen(), reward.type, reward.id, reward.value, true,
                                             wait);
        SoundMgr::instance()->playEff("ui_done_achieve.mp3");
        wait += kNextReward;
    }
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showMailNew(true);
    return wait;
}
