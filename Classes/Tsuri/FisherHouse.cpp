/*
 * Lets the house tick and answer touches like other buildings only when it is open from level 22;
 * until then a touch shows the unlock info beside it.
 */
#include "Tsuri/FisherHouse.h"

#include "MapObjects/BuildingUnlockInfoUI.h"

namespace {

constexpr int kLevel = 22;

} // namespace

void FisherHouse::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    readConstruction(record, "FisherHouse open info mismatch.");
    catchUp();
    startTicking();
}

void FisherHouse::onTick()
{
    if (openFromLevel(kLevel))
        Building::onTick();
}

void FisherHouse::onTouched(Touch* touch)
{
    if (openFromLevel(kLevel))
        Building::onTouched(touch);
    else
        BuildingUnlockInfoUI::showBeside(this);
}
