// The house: what the player gains flies to where it is counted.
#include "House/Rooms/StageHouse.h"
#include "engine/Log.h"

void StageHouse::showEffect(Point, const std::string&, std::int64_t, int, bool, float)
{
    PENDING("house: StageHouse::showEffect");
}

void StageHouse::showInventoryEffect(Point, const Item*, int, float, bool)
{
    PENDING("house: StageHouse::showInventoryEffect");
}

void StageHouse::showEventItemOutput(Point, const std::string&, int, int, float)
{
    PENDING("house: StageHouse::showEventItemOutput");
}

void StageHouse::showFloorEffect()
{
    PENDING("house: StageHouse::showFloorEffect");
}

void StageHouse::showWallEffect()
{
    PENDING("house: StageHouse::showWallEffect");
}

void StageHouse::showObjectEffect(HouseMapObject*)
{
    PENDING("house: StageHouse::showObjectEffect");
}

void StageHouse::showResidentBtnIndicator(bool)
{
    PENDING("house: StageHouse::showResidentBtnIndicator");
}

void StageHouse::showShopBtnIndicator(bool)
{
    PENDING("house: StageHouse::showShopBtnIndicator");
}
