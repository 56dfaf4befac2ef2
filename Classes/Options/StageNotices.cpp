// The stage: notices, banners and the portal.
#include "Farm/Stage.h"

#include "engine/Log.h"

bool Stage::openNoticeUI(bool)
{
    PENDING("notices: Stage::openNoticeUI");
    return false;
}

void Stage::startBgm()
{
    PENDING("notices: Stage::startBgm");
}

void Stage::refreshBanner()
{
    PENDING("notices: Stage::refreshBanner");
}

void Stage::onBanner(Node*)
{
    PENDING("notices: Stage::onBanner");
}

void Stage::openQuarl()
{
    PENDING("notices: Stage::openQuarl");
}
