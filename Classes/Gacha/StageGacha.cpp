// The stage: gacha.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::refreshGachaShop()
{
    PENDING("gacha: Stage::refreshGachaShop");
}

void Stage::openCouponGachaDetailUI(const Reward*, int)
{
    PENDING("gacha: Stage::openCouponGachaDetailUI");
}

void Stage::openFrptGachaDetailUI(const Reward*)
{
    PENDING("gacha: Stage::openFrptGachaDetailUI");
}

void Stage::openChoiceGachaResidentDetailUI(int, int, int, int, int)
{
    PENDING("gacha: Stage::openChoiceGachaResidentDetailUI");
}

void Stage::openGachaItemMixUI()
{
    PENDING("gacha: Stage::openGachaItemMixUI");
}

void Stage::refreshGachaItemMixUI()
{
    PENDING("gacha: Stage::refreshGachaItemMixUI");
}

void Stage::openMixGachaDetailUI(const Reward*, int)
{
    PENDING("gacha: Stage::openMixGachaDetailUI");
}

void Stage::openMixGachaResidentDetailUI(int, int, int, int, int)
{
    PENDING("gacha: Stage::openMixGachaResidentDetailUI");
}
