#include "Progress/AchieveNotice.h"

#include "Base/ScreenLog.h"
#include "Events/EventBoardNotice.h"
#include "Modes/StageInterface.h"
#include "Mystery/MysteryBoxShowUI.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveUI.h"
#include "Shops/LimitedShopMissionNotice.h"
#include "Toolkit/isAnyOf.h"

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

bool AchieveNotice::isSomethingInTheWay() const
{
    const auto goesFirst = [](const Ref<Node>& other) {
        return other->isVisible() &&
               isAnyOf<EventBoardNotice, MysteryBoxShowUI, LimitedShopMissionNotice>(other);
    };
    return parent() && std::ranges::any_of(parent()->children(), goesFirst);
}

void AchieveNotice::onEnded()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->onEndAchieveNotice(AchieveMgr::instance()->getAchieveInfo(m_achieveId));
}
