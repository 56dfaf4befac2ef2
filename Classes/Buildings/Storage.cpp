/*
 * Turns the fill of a store into one of three looks and leads a tap to that store's screen. Silo
 * and barn share the code; the kind they report picks store, screen and log text. The count is
 * read at the call, so showCurrentStatus() must run again after the store has changed.
 */
#include "Buildings/Storage.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr float kHalfFull = 0.5f;
constexpr float kNearlyFull = 0.9f;

} // namespace

StorageBuilding* StorageBuilding::onMap(Item::INVENTORY_TYPE store)
{
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    return map ? dynamic_cast<StorageBuilding*>(store == Item::BARN ? map->m_barn : map->m_silo) : nullptr;
}

void StorageBuilding::onTouched(Touch*)
{
    if (!TutorialMgr::isFlagSet("BARN_OPEN"))
        return TutorialMgr::runIndicatorGuide("STAGE");
    if (Stage* stage = Stage::g_stage)
        isSilo() ? stage->openSiloUI() : stage->openBarnUI();
    runSequence(this, m_player, "click", false, false);
}

void StorageBuilding::showCurrentStatus()
{
    const Item::INVENTORY_TYPE store = isSilo() ? Item::SILO : Item::BARN;
    const auto count = static_cast<float>(InventoryMgr::instance()->getStoreCount(store));
    const auto capacity = static_cast<float>(InventoryMgr::instance()->getStoreMaxCount(store));
    // A capacity of 0 counts as empty, which avoids dividing by it.
    const float filled = capacity == 0 ? 0 : count / capacity;
    if (filled < 0)
        return logAssert(isSilo() ? "Unknown Silo Size" : "Unknown Barn Size");

    // With room for 100, a count of 49 shows step 0, 50 shows step 1 and 90 shows step 2.
    const int shown = filled < kHalfFull ? 0 : filled < kNearlyFull ? 1 : 2;
    for (int step = 0; step < m_steps.size(); ++step)
        if (m_steps[step])
            m_steps[step]->setVisible(step == shown);
}

void StorageBuilding::showExpandEffect()
{
    runSequence("effect_get_item", "idle", kNoTag, false);
}
