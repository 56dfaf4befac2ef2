// The stage: mail and the guest book.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::openMailUI()
{
    PENDING("mail: Stage::openMailUI");
}

void Stage::refreshMailUI(bool)
{
    PENDING("mail: Stage::refreshMailUI");
}

void Stage::showMailNew(bool)
{
    PENDING("mail: Stage::showMailNew");
}

void Stage::showMainADRewardDetailUI(const Reward*)
{
    PENDING("mail: Stage::showMainADRewardDetailUI");
}

void Stage::guestBookGet()
{
    PENDING("mail: Stage::guestBookGet");
}

void Stage::showGuestBookNew(bool)
{
    PENDING("mail: Stage::showGuestBookNew");
}

void Stage::refreshGuestBookNewTap()
{
    PENDING("mail: Stage::refreshGuestBookNewTap");
}
