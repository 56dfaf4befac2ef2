// The stage: the shop, and marks on the HUD.
#include "Farm/Stage.h"

#include "Shops/SecretShopMgr.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"

void Stage::openShop()
{
    if (!TutorialMgr::isFlagSet("COIN_OPEN"))
        return TutorialMgr::runIndicatorGuide("STAGE");
    // PENDING placing: "m_shop is nullptr." and "shop already opened" end here
    SecretShopMgr::instance()->buying = false;
    PENDING("placing: the shop opens at stageZ::kShop");
    tutorial("STAGE")->active = false;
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
