// The stage: rewards for coming back.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::openLoginEventUI()
{
    PENDING("login rewards: Stage::openLoginEventUI");
}

void Stage::openLoginEventPopup()
{
    PENDING("login rewards: Stage::openLoginEventPopup");
}

void Stage::openLoginBonusShowUI()
{
    PENDING("login rewards: Stage::openLoginBonusShowUI");
}

void Stage::openComebackLoginEventUI()
{
    PENDING("login rewards: Stage::openComebackLoginEventUI");
}

void Stage::closeComebackLoginEventUI()
{
    PENDING("login rewards: Stage::closeComebackLoginEventUI");
}

void Stage::openComebackLoginBonusShowUI()
{
    PENDING("login rewards: Stage::openComebackLoginBonusShowUI");
}

void Stage::openLoginStampUI()
{
    PENDING("login rewards: Stage::openLoginStampUI");
}

void Stage::openWelcomeMissionUI()
{
    PENDING("login rewards: Stage::openWelcomeMissionUI");
}

void Stage::showWelcomeMissionAllComplete()
{
    PENDING("login rewards: Stage::showWelcomeMissionAllComplete");
}

void Stage::showWelcomeMissionEventAlarm(bool)
{
    PENDING("login rewards: WelcomeMissionNPC::showAlarm, when he is on the map");
}
