// What the farm adds to move mode: the price of a new object, and the server's record.
#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/MapObjectEditUI.h"

#include <algorithm>

namespace {

constexpr int kPriceTag = 2;
constexpr Point kPriceOffset{0, -40};

} // namespace

bool MapObject::isMovable()
{
    return !isDecoration() && InventoryMgr::instance()->getLevel() >= kLevelForMoving;
}

void MapObject::setMovable()
{
    // A repeated call during one move must not overwrite the text that putBack() restores.
    if (!m_inMovable)
        m_moveStartSignId = m_syncedSignId;
    PlacedObject::setMovable();
}

void MapObject::putBack()
{
    PlacedObject::putBack();
    setSignId(m_moveStartSignId);
}

void MapObject::sendMove()
{
    const bool hasNewText = isSignDecoration() && m_object->signId != m_syncedSignId;
    // An object without an id has not been announced yet. For a known one, a new sign text is
    // worth a message even if the place is the same.
    if (m_clientActionId == 0 || (m_place == m_syncedPlace && !hasNewText))
        return;
    Json::Value move;
    move["client_action_id"] = m_clientActionId;
    move["object_id"] = objectId();
    move["pos_x"] = m_place.tile.x;
    move["pos_y"] = m_place.tile.y;
    move["is_flip"] = m_place.flipped;
    // Texts count from 1, so a 0 is sent as 1; record, synced value and message all take the same
    // number.
    if (isSignDecoration())
        move["sign_id"] = m_syncedSignId = m_object->signId = std::max(m_object->signId, 1);
    Comm::instance()->objectMove(move);
    m_syncedPlace = m_place;
    if (m_map)
        m_map->makeTerrain();
}

void MapObject::showEditPrice(bool show)
{
    // The former tag goes first in every case, so showing twice does not stack two tags, and
    // hiding needs nothing more.
    if (auto* former = dynamic_cast<EditPriceUI*>(childByTag(kPriceTag))) {
        former->end();
        former->removeFromParent();
    }
    if (!show || !m_object || m_regTime != 0)
        return;
    // A field is always paid: its mappable count is only how many more the level allows.
    const bool isInStore = InventoryMgr::instance()->getObjectCountMappable(objectId()) > 0;
    // Left are fields, and fences or paths with none in store; with two in store the next one
    // costs nothing and shows no price.
    if (m_object->type != "FIELD" && (!codeContains("deco_link") || isInStore))
        return;
    const auto tag = EditPriceUI::createFromUIFile();
    if (!tag)
        return;
    tag->refresh(this);
    tag->setPosition(kPriceOffset);
    addChild(tag, 1, kPriceTag);
    tag->start();
}
