#include "Progress/AchieveNotice.h"

#include "Base/ScreenLog.h"
#include "Farm/ScreenKinds.h"
#include "Farm/Stage.h"
#include "Progress/AchieveMgr.h"
#include "Progress/AchieveUI.h"
#include "Shell/GameApp.h"
#include "engine/Log.h"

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
               (screenKinds::isOneOf(other, {"EventBoardNotice", "LimitedShopMissionNotice"}) ||
                (screenKinds::isOneOf(other, {"MysteryBoxShowUI"}) && !GameApp::instance()->isHouseMode()));
    };
    return parent() && std::ranges::any_of(parent()->children(), goesFirst);
}

void AchieveNotice::onEnded()
{
    if (GameApp::instance()->isHouseMode())
        PENDING("house: StageHouse::onEndAchieveNotice");
    else if (Stage::g_stage)
        Stage::g_stage->onEndAchieveNotice(AchieveMgr::instance()->getAchieveInfo(m_achieveId));
}
