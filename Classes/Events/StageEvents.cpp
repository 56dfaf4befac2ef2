// The stage: events begin and end; each refresher sets its own timer.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::refreshBillboardEvent()
{
    PENDING("events: Stage::refreshBillboardEvent");
}

void Stage::refreshContributionEvent()
{
    PENDING("events: Stage::refreshContributionEvent");
}

void Stage::refreshBingoEvent()
{
    PENDING("events: Stage::refreshBingoEvent");
}

void Stage::refreshGachaItemMixEvent()
{
    PENDING("events: Stage::refreshGachaItemMixEvent");
}

void Stage::refreshSecretShopEvent()
{
    PENDING("events: Stage::refreshSecretShopEvent");
}

void Stage::refreshLimitedShopEvent()
{
    PENDING("events: Stage::refreshLimitedShopEvent");
}

void Stage::refreshEventBuildingEvent()
{
    PENDING("events: Stage::refreshEventBuildingEvent");
}

void Stage::refreshTargetPackageEvent()
{
    PENDING("events: Stage::refreshTargetPackageEvent");
}

void Stage::refreshMysteryObjectEvent(bool)
{
    PENDING("events: Stage::refreshMysteryObjectEvent");
}

void Stage::refreshMysteryPayObjectEvent(bool)
{
    PENDING("events: Stage::refreshMysteryPayObjectEvent");
}

void Stage::refreshPuzzleEvent()
{
    PENDING("events: Stage::refreshPuzzleEvent");
}

void Stage::refreshResidentEventReward()
{
    PENDING("events: Stage::refreshResidentEventReward");
}

void Stage::refreshLoginStampEvent()
{
    PENDING("events: Stage::refreshLoginStampEvent");
}

void Stage::refreshComposEvent()
{
    PENDING("events: Stage::refreshComposEvent");
}

void Stage::refreshOrderRewardEvent()
{
    PENDING("events: Stage::refreshOrderRewardEvent");
}

void Stage::refreshWelcomeMissionEvent()
{
    PENDING("events: Stage::refreshWelcomeMissionEvent");
}

void Stage::refreshAbnormalObject()
{
    PENDING("producing: Stage::refreshAbnormalObject");
}

void Stage::moveEventCamera()
{
    PENDING("events: Stage::moveEventCamera");
}

void Stage::moveEventCameraEnd()
{
    PENDING("events: Stage::moveEventCameraEnd");
}

bool Stage::checkStartHomeOpenUI() const
{
    PENDING("events: Stage::checkStartHomeOpenUI");
    return false;
}
