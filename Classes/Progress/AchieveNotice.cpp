/*
 * Fills the farm's achievement banner, and tells its base class whether the step still counts and
 * the stage when it has ended. Only the id is kept, and the record is looked up afresh each time.
 */
#include "Progress/AchieveNotice.h"

#include "Base/ScreenLog.h"
#include "Modes/StageInterface.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveUI.h"

Ref<AchieveNotice> AchieveNotice::createFromUIFile()
{
    return readUI<AchieveNotice>("achieve_show", ClassTable().add<AchieveTrophyIcon>("achieve_trophy_icon"));
}

void AchieveNotice::setAchieveInfo(AchieveInfo* info, int step)
{
    if (!info || step == 0)
        return logAssert("Achieve is already completed or not enable reward.");
    m_achieveId = info->achieveId;
    show(lookOf(*info, step), *m_trophy->trophy, *m_trophy->step);
}

bool AchieveNotice::isStillReached(Reached reached) const
{
    const AchieveInfo* info = AchieveMgr::instance()->getAchieveInfo(reached.achieveId);
    // Steps count from 1 and rewards from 0, so step 1 is held against rewards[0]. Without a
    // record the answer is no, and run() closes the banner instead of playing it.
    return info && info->value >= info->rewards[reached.step - 1].goal;
}

void AchieveNotice::onEnded()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->onEndAchieveNotice(AchieveMgr::instance()->getAchieveInfo(m_achieveId));
}
