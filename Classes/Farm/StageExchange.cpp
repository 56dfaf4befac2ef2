// The stage: the front of the house and the sign, which are never bought twice but exchanged in place.
#include "Farm/Stage.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "House/Rooms/House.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Toolkit/MsgBox.h"
#include "engine/Player.h"

#include <json/value.h>

#include <utility>

namespace {

constexpr int kFirstMessage = 1;

/// While a new front is tried on, it is the map's house, and the old one waits hidden.
struct HousePreview
{
    // Set only while a preview runs, and so also the sign that one does: changeHouse refuses to
    // start another, and confirmHouse and revertHouse refuse to work without it.
    Ref<MapObject> oldHouse;
};

bool isInStock(const Object& kind)
{
    return InventoryMgr::instance()->getObjectCount(kind.id).mappable > 0;
}

void putIntoStock(const MapObject& replaced)
{
    // One piece moves from the map into the stock, so the two counts keep their sum: 1 mapped and
    // 0 mappable become 0 and 1.
    InventoryMgr::instance()->adjustObjectCount(replaced.objectId(), {.mapped = -1, .mappable = 1});
}

void standInFor(MapObject& object, MapObject& old, Stage::AfterMove afterMove)
{
    // Hidden and not removed, so that reverting only has to show it again.
    old.setVisible(false);
    object.setTilePos(static_cast<int>(old.tilePos().x), static_cast<int>(old.tilePos().y));
    // Handed over before doNextAni, so the action is in place when the animation begins.
    object.setActionAfterMove(std::move(afterMove));
    object.doNextAni();
}

/// False, with a line in the log, when the operation comes at the wrong time.
bool isPreviewing(Stage& stage, const std::string& operation)
{
    if (!stage.mapLayer())
        logError("m_mapLayer is nullptr in " + operation + ".");
    else if (!stage.farmState<HousePreview>().oldHouse || !stage.mapLayer()->m_house)
        logError("m_oldHouse is nullptr in " + operation + ".");
    else
        return true;
    return false;
}

} // namespace

// --- The house ---------------------------------------------------------------------------------------------

void Stage::changeHouse(Object* kind, AfterMove afterMove)
{
    if (!m_mapLayer)
        return logError("m_mapLayer is nullptr in changeHouse.");
    Ref<MapObject>& oldHouse = farmState<HousePreview>().oldHouse;
    MapObject* standing = m_mapLayer->m_house;
    // Ends quietly when a preview is already running, or when the chosen front is the one that
    // stands there.
    if (oldHouse || (standing && standing->object() == kind))
        return;
    m_mapLayer->setMapPosToHouse();
    MapObject* house = standing ? m_mapLayer->addMapObject(false, kind, {}) : nullptr;
    if (!house)
        return logError("changeHouse error.");
    // Kept only after the new house has been made, so a failure above leaves no half-begun
    // preview. It must be set before the question, as both answers depend on it.
    oldHouse = standing;
    house->setFlip(standing->isFlipped());
    standInFor(*house, *standing, std::move(afterMove));
    if (House* front = House::onFarm()) {
        front->refresh();
        // The new mark belongs to the house and not to its front, so it passes from the old front
        // to the new one.
        if (const auto* former = dynamic_cast<House*>(standing); former && former->isNewMark())
            front->showNewMark(true);
    }

    const auto question = MsgBox::createWithFormat(
        STR::get(isInStock(*kind) ? "SHOP_BUY_POPUP_TITLE_STOCKED" : "SHOP_BUY_POPUP_TITLE"),
        MsgBox::BOTTOM_HOUSE_CHANGE, kind->getName());
    // Without the dialog the player could neither accept nor refuse, and the preview would never
    // end.
    if (!question)
        return revertHouse();
    question->setSelector([this] { confirmHouse(false); }, [this] { revertHouse(); });
    question->showOnStage();
    showMainUI(false);
}

// Ends the preview by keeping the new front. paidWithGems is true when the shortfall has been
// settled already, and then the price is not checked again.
void Stage::confirmHouse(bool paidWithGems)
{
    if (!isPreviewing(*this, "confirmHouse"))
        return;
    MapObject* house = m_mapLayer->m_house;
    Object* kind = house->object();
    // Nothing is owed for a front that is in stock or already paid for.
    const bool mustPay = !paidWithGems && !isInStock(*kind);
    if (mustPay && !kind->hasNextPrice(false))
        return revertHouse();
    // The preview stays as it is, with oldHouse still set, so confirmHouse(true) or revertHouse
    // can finish it later.
    if (mustPay && !kind->isEnoughPrices(false))
        return openBuyObjectUI(house, kind);

    // Clears the state and so ends the preview. The local Ref keeps the old house alive after its
    // removal from the map, since its client action id is still read below.
    const Ref<MapObject> oldHouse = std::exchange(farmState<HousePreview>().oldHouse, nullptr);
    // The cost request goes out when gems are involved, either paid before or part of the price. A
    // front from the stock has mustPay false and takes the plain request.
    if (paidWithGems || (mustPay && kind->isPriceHasGem(false)))
        Comm::instance()->objectChangeCost(oldHouse->clientActionId(), oldHouse->objectId(), kind->id);
    else
        Comm::instance()->objectChange(oldHouse->clientActionId(), oldHouse->objectId(), kind->id);
    putIntoStock(*oldHouse);
    m_mapLayer->removeMapObject(oldHouse);
    house->onPlaced(); // pays, unless the shortfall dialog has bought it
    // The request names no new id: to the server it is the same house.
    house->setClientActionId(oldHouse->clientActionId());

    // Comes after the swap: the effect is hung on the map's house, which is now the new front.
    showHouseChangeEffect();
    showMainUI(true);
}

void Stage::revertHouse()
{
    if (!isPreviewing(*this, "revertHouse"))
        return;
    // The order matters: m_house still names the tried front here, and the next line overwrites it
    // with the old one.
    m_mapLayer->removeMapObject(m_mapLayer->m_house);
    m_mapLayer->m_house = std::exchange(farmState<HousePreview>().oldHouse, nullptr);
    m_mapLayer->m_house->setVisible(true);
    showMainUI(true);
}

void Stage::showHouseChangeEffect()
{
    if (!m_mapLayer || !m_mapLayer->m_house) {
        ScreenLog::instance()->log(kLogTrace, "%s is nullptr in showHouseChangeEffect.",
                                   m_mapLayer ? "m_mapLayer->getHouse()" : "m_mapLayer");
        return;
    }
    // The effect is only decoration. If its file can't be loaded, the exchange still stands.
    if (const auto effect = getAnimationLayerFromUIFile("house_change_effect")) {
        Player::of(effect)->removeAtEnd(effect);
        m_mapLayer->m_house->addChild(effect);
    }
}

// --- The sign ----------------------------------------------------------------------------------------------

void Stage::changeSingDecoration(Object* kind, MapObject* oldSign, AfterMove afterMove)
{
    if (!expectMap() || !kind || kind->type != "SIGN_DECORATION" || !oldSign)
        return;
    // The old sign's position is relative to its parent. World coordinates serve both for adding
    // the new sign and for centering the map on it.
    const Point place = oldSign->parent()->toWorld(oldSign->position());
    MapObject* sign = addMapObject(true, kind, place);
    if (!sign)
        return logError("new signMapObject nullptr.");
    setFocusedLayer(sign);
    standInFor(*sign, *oldSign, std::move(afterMove));
    m_mapLayer->centerToNode(place, {}, 0, 0);
    moveMapObjectEditUI(sign, false);
    // Stays hidden until confirmSignDecoration or revertSignDecoration shows it again.
    showMainUI(false);
}

void Stage::confirmSignDecoration(MapObject* newSign, bool paidWithGems)
{
    if (!m_mapLayer || !newSign)
        return logError("m_mapLayer or the new sign is nullptr in confirmSignDecoration.");
    // With no old sign, or when it is the new one itself, there is nothing to exchange. The edit
    // buttons are then just closed and the main UI returns.
    if (const Ref<MapObject> oldSign = m_mapLayer->getOldSignObject(); oldSign && oldSign != newSign) {
        Json::Value record;
        // The record carries the old sign's client action id, which tells the server which sign is
        // being replaced.
        newSign->changeSerialize(record, oldSign->clientActionId());
        if (paidWithGems && !isInStock(*newSign->object()))
            Comm::instance()->objectDecoChangeCost(record);
        else
            Comm::instance()->objectDecoChange(record);

        putIntoStock(*oldSign);
        // The icon starts from where the new sign stands but shows the old kind, as that is what
        // goes into the stock.
        showObjectChangeKeepEffect(m_mapLayer->getObjectPosOnLayer(newSign), oldSign->objectId(), 0);
        // Signs of one kind share their message.
        if (oldSign->object() != newSign->object())
            oldSign->setSignId(kFirstMessage);
        oldSign->removeFromMap();
        refreshShop(true);
    }
    closeMapObjectEditUI();
    showMainUI(true);
}

void Stage::revertSignDecoration()
{
    MapObject* oldSign = m_mapLayer ? m_mapLayer->getOldSignObject() : nullptr;
    if (!oldSign)
        return logError("m_mapLayer or the old sign is nullptr in revertSignDecoration.");
    // Only the old sign and the main UI are brought back here; the new sign is not touched.
    oldSign->setVisible(true);
    showMainUI(true);
}

void Stage::showObjectChangeKeepEffect(Point at, int objectId, float wait)
{
    // The empty action means that the shop button does not light up at the end, unlike in
    // showKeepEffect.
    if (const Object* kind = expectMap() ? DataMgr::instance()->getObject(objectId) : nullptr)
        flyToShop(at, *kind, wait, {});
}
