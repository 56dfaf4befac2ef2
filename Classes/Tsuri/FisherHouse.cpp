#include "Tsuri/FisherHouse.h"

#include "Base/EnvMgr.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"

namespace {

constexpr int kLevel = 22;

} // namespace

void FisherHouse::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    readConstruction(record, "FisherHouse open info mismatch.");
    if (!m_isOpen)
        return;
    catchUp();
    startTicking();
}

void FisherHouse::onTouched(Touch* touch)
{
    if (InventoryMgr::instance()->getLevel() < kLevel)
        return BuildingUnlockInfoUI::showBeside(this);
    m_isOpen = true; // the level was reached since the farm was read; the server knows
    Building::onTouched(touch);
}
