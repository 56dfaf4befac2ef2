// The stage: what arrives for the house.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::onMailAttachHouse(const Reward&, const Reward&)
{
    PENDING("house: Stage::onMailAttachHouse");
}

void Stage::showHouseObjectOutput(Point, int, int, float)
{
    PENDING("house: Stage::showHouseObjectOutput");
}

void Stage::showHouseResidentOutput(Point, int, int, float)
{
    PENDING("house: Stage::showHouseResidentOutput");
}

void Stage::showHouseCurrencyOutput(Point, CURRENCY_TYPE, int, float, bool)
{
    PENDING("house: Stage::showHouseCurrencyOutput");
}

void Stage::showHouseShareDataOutPut(Point, HOUSE_SHARE_DATA_TYPE, int, int, float)
{
    PENDING("house: Stage::showHouseShareDataOutPut");
}

void Stage::showHouseInventoryGauge()
{
    PENDING("house: Stage::showHouseInventoryGauge");
}
