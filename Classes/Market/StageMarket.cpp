// The stage: the market.
#include "Farm/Stage.h"

#include "Market/BillboardUI.h"
#include "engine/Log.h"

RoadsideShop* Stage::roadsideShop() const
{
    PENDING("market: Stage::roadsideShop");
    return nullptr;
}

void Stage::openRoadsideShopUI()
{
    PENDING("market: Stage::openRoadsideShopUI");
}

void Stage::refreshRoadsideShop(bool)
{
    PENDING("market: Stage::refreshRoadsideShop");
}

void Stage::openBillboardUI()
{
    present(BillboardUI::createFromUIFile());
}

void Stage::refreshBillboardUI(bool, bool)
{
    PENDING("market: Stage::refreshBillboardUI");
}
