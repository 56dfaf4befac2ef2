// The stage: the way to the fishing grounds.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::addTsuriEntranceNPC(bool)
{
    PENDING("fishing: Stage::addTsuriEntranceNPC");
}

void Stage::removeTsuriEntranceNPC()
{
    PENDING("fishing: Stage::removeTsuriEntranceNPC");
}

void Stage::openUnlockTsuriUI(TsuriEntrance*)
{
    PENDING("fishing: Stage::openUnlockTsuriUI");
}
