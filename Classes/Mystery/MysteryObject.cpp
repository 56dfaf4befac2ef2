#include "Mystery/MysteryObject.h"

#include "Base/EnvMgr.h"
#include "Map/MapLayer.h"
#include "engine/Player.h"

void Surprise::settleAt(Point tile)
{
    m_regTime = EnvMgr::instance()->serverNow();
    setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    resetMovable();
    onPlaced();
    if (m_map)
        m_map->makeTerrain();
}

void Surprise::hide()
{
    if (m_player && m_player->has("hide"))
        runSequence(this, m_player, "hide", true, false);
    else
        removeFromParent();
}

void MysteryPayObject::setPayable(bool payable)
{
    if (m_freeLook)
        m_freeLook->setVisible(!payable);
    if (m_paidLook)
        m_paidLook->setVisible(payable);
}
