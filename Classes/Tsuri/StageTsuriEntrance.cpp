// The stage: the way to the fishing grounds.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/UnlockObjectUI.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Tsuri/TsuriEntrance.h"
#include "Tsuri/TsuriEntranceNPC.h"

namespace {

// The level counts from this value on: 29 keeps the sailor away, 30 lets him come.
constexpr int kLevelForSailor = 30;

} // namespace

// On the player's own farm his own level decides, elsewhere getNeighborLevel(). The open flag must
// also be at least 1, otherwise nothing is added and nothing is logged.
void Stage::addTsuriEntranceNPC(bool walkOut)
{
    const InventoryMgr* inventory = InventoryMgr::instance();
    const int level = EnvMgr::instance()->isOwnHome() ? inventory->getLevel() : inventory->getNeighborLevel();
    if (DataMgr::factors().tsuriOpenFlagKr < 1 || level < kLevelForSailor)
        return;
    if (!m_mapLayer)
        return logError("addTsuriEntranceNPC error.");
    // One sailor at most: when one is on the map already, a repeated call leaves him as he is,
    // whatever walkOut says.
    if (m_mapLayer->getMap()->firstChild<TsuriEntranceNPC>())
        return;
    const auto sailor = Actor::load<TsuriEntranceNPC>("tsuri_entrance_npc");
    if (!sailor)
        return;
    m_mapLayer->addObject(sailor);
    walkOut ? sailor->open() : sailor->idle();
}

void Stage::removeTsuriEntranceNPC()
{
    // Without a map layer or a sailor this does nothing, so callers need not check first.
    if (auto* sailor = m_mapLayer ? m_mapLayer->getMap()->firstChild<TsuriEntranceNPC>() : nullptr)
        sailor->removeFromParent();
}

void Stage::openUnlockTsuriUI(TsuriEntrance* boat)
{
    UnlockObjectUI::openFor(*this, boat, "unlock_object_ui_tsuri");
}
