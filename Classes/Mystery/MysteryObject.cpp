#include "Mystery/MysteryObject.h"

#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Mystery/MysteryBoxOpenUI.h"
#include "engine/Player.h"

#include <utility>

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
    if (m_player && m_player->has("drop"))
        runSequence(this, m_player, "drop", true, false);
    else
        removeFromParent();
}

void MysteryBox::onTouched(Touch* touch)
{
    if (std::exchange(isTouched, true))
        return;
    Surprise::onTouched(touch);
    if (!InventoryMgr::instance()->isMysteryBoxLocked())
        return open();
    const auto dialog = MysteryBoxOpenUI::createFromUIFile();
    isTouched = dialog;
    if (!dialog)
        return;
    dialog->setBox(this);
    Stage::g_stage->presentOnTop(dialog, stageZ::kDialog);
}

void MysteryBox::open()
{
    isTouched = InventoryMgr::instance()->openMysteryBox();
}

void MysteryPayObject::setPayable(bool payable)
{
    if (m_freeLook)
        m_freeLook->setVisible(!payable);
    if (m_paidLook)
        m_paidLook->setVisible(payable);
}
