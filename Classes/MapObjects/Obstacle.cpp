/*
 * Clears obstacles off the land. onTouched() passes a tap to the plot below or, at the needed
 * level, opens the removal popup; onDragRemove() then deletes the obstacle or opens the purchase
 * dialog. deleteObject() settles price, server message and counts at once, and only afterwards do
 * fall() and onRemoveEnd() play the animations and take the node away. m_deleting is set from the
 * payment on and blocks further taps and removals.
 */
#include "MapObjects/Obstacle.h"

#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "MapObjects/UnlockInfoUI.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr int kLevelForRemoving = 5;

} // namespace

void Obstacle::onTargeted()
{
    // Other kinds never get a plot, so their taps go straight to the level check.
    if (!m_map || !(is(Kind::PreExistingTree) || is(Kind::Rock) || is(Kind::Puddle)))
        return;
    const auto& plots = m_map->m_mapExpandList;
    const auto under = std::ranges::find_if(plots, [tile = tilePos()](const MapObject* plot) {
        return plot->covers(static_cast<int>(tile.x), static_cast<int>(tile.y));
    });
    // Assigned even when nothing is found, so a plot that has left the list is forgotten.
    m_plot = under == plots.end() ? nullptr : *under;
}

void Obstacle::onTouched(Touch* touch)
{
    if (m_deleting)
        return;
    doRandAni("click");
    if (m_plot)
        m_plot->onTouched(touch); // the land must be bought first
    else if (checkLevel(kLevelForRemoving, touch))
        Stage::g_stage->openRemoveUI(this);
}

bool Obstacle::checkLevel(int level, Touch* touch)
{
    if (InventoryMgr::instance()->getLevel() >= level)
        return true;
    UnlockInfoUI::show(level, this, toLocal(touch->location()));
    return false;
}

bool Obstacle::onDragRemove(Touch* touch, Item*)
{
    if (!m_object || !isSelected(touch->location()) || !isDeletable())
        return false;
    if (m_object->isEnoughPrices(true)) {
        Stage::g_stage->closeModaless();
        deleteObject(false);
    } else {
        Stage::g_stage->openBuyItemUI(BuyItemUI::DELETE_OBJECT, this, m_object->getInsufficientPrices(true));
    }
    return true;
}

bool Obstacle::deleteObject(bool withGems)
{
    // The payment stands last, so nothing is taken when an earlier test refuses.
    if (m_deleting || !m_object || !m_object->hasNextPrice(true) ||
        !payment::pay(m_object->getNextObjectPrices(true)))
        return false;
    m_deleting = true;

    const std::vector<std::pair<std::int64_t, int>> removed{{m_clientActionId, objectId()}};
    withGems ? Comm::instance()->objectDeleteCost(removed) : Comm::instance()->objectDelete(removed);
    InventoryMgr::instance()->adjustObjectCount(objectId(), {.mapped = -1});
    Stage::g_stage->refreshHUD(false);
    // The experience is his from now on, wherever he is when the tree has fallen.
    Stage::g_stage->showExpEffect(m_map->getObjectPosOnLayer(this), m_object->deleteExp,
                                  m_player ? m_player->length("cut") : 0);
    // Kept last: without a "cut" animation this runs onRemoveEnd() at once, which can take the
    // node off the map.
    fall();
    return true;
}

void Obstacle::fall()
{
    if (m_player && m_player->has("cut")) {
        doRandAni("cut");
        // The end of the obstacle waits for the animation; the price and the server message are
        // already dealt with.
        m_player->onEnd([this] { onRemoveEnd(); });
    } else {
        onRemoveEnd();
    }
}

void Obstacle::onRemoveEnd()
{
    Stage::g_stage->refreshShop(false);
    if (m_player && m_player->has("drop"))
        runSequence(this, m_player, "drop", true, isFlipped());
    else
        removeFromParent();
}
