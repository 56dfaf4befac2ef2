// The stage: the shop, and marks on the HUD.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::openShop()
{
    PENDING("placing: Stage::openShop");
}

void Stage::openShopObject(int)
{
    PENDING("placing: Stage::openShopObject");
}

void Stage::refreshShop(bool)
{
    PENDING("placing: Stage::refreshShop");
}

void Stage::setShopNewMark(int)
{
    PENDING("placing: Stage::setShopNewMark");
}

bool Stage::isShopNewMarkVisible() const
{
    PENDING("placing: Stage::isShopNewMarkVisible");
    return false;
}

void Stage::showShopBtnIndicator(bool)
{
    PENDING("placing: Stage::showShopBtnIndicator");
}

void Stage::showShopBtnIndicatorIfExist(bool)
{
    PENDING("placing: Stage::showShopBtnIndicatorIfExist");
}

void Stage::showGachaBtnIndicator(bool)
{
    PENDING("gacha: Stage::showGachaBtnIndicator");
}

void Stage::clearGlobalVariable()
{
    PENDING("placing: Stage::clearGlobalVariable");
}
