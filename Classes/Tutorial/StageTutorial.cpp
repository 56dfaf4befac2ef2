// The stage: tutorials.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::initTutorial()
{
    PENDING("tutorial: Stage::initTutorial");
}

void Stage::uninitTutorial()
{
    PENDING("tutorial: Stage::uninitTutorial");
}

void Stage::activateTutorial(const std::string&)
{
    PENDING("tutorial: Stage::activateTutorial");
}

void Stage::activateIndicator(const std::string&, int)
{
    PENDING("tutorial: Stage::activateIndicator");
}

void Stage::deactivateIndicator(const std::string&)
{
    PENDING("tutorial: Stage::deactivateIndicator");
}

void Stage::showUnlockHouse()
{
    PENDING("tutorial: Stage::showUnlockHouse");
}
