// A bought animal finds its pasture, is paid and told to the server; or it is given up and leaves no trace.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Picture.h"
#include "engine/Touch.h"

#include <utility>

namespace {

constexpr Color kUntinted{255, 255, 255};
constexpr Color kUnwelcome{255, 0, 0};

void tint(Node& node, Color color)
{
    for (const Ref<Node>& child : node.children()) {
        if (dynamic_cast<Picture*>(child.get()))
            child->setColor(color);
        tint(*child, color);
    }
}

bool offerToPastures(bool (Pasture::*offer)(Touch*, Livestock*), Touch* touch, Livestock* animal)
{
    return Stage::recursiveParticularDispatch(Stage::g_stage->heldChildren(), offer, touch, animal);
}

} // namespace

void Livestock::onPlaced()
{
    arrive(false);
}

void Livestock::objectPurchased(bool paid)
{
    if (m_isPlaced || !Stage::g_stage)
        return;
    if (paid) {
        arrive(true);
        return Stage::g_stage->refreshHUD(false);
    }
    giveUp();
    Stage::g_stage->refreshShop(true);
}

void Livestock::arrive(bool withGems)
{
    if (m_isPlaced || !m_pasture || !m_object)
        return;
    // First, so that the coins fly to where it is seen; and the price is the next one's until it is counted.
    Stage::g_stage->centerMapPos(m_pasture, {}, 0);
    showPriceInput();
    settleIn(withGems);
    doActionOnPlaced();
}

void Livestock::settleIn(bool withGems)
{
    m_regTime = EnvMgr::instance()->serverNow();
    m_isPlaced = true;
    tint(*this, kUntinted);
    resetZOrder();
    claimEntry();
    if (const auto action = std::exchange(m_actionOnPlaced, {}))
        action();

    Json::Value record;
    serialize(record);
    if (withGems) {
        Comm::instance()->objectMakeCost(record);
        m_object->decreaseExistingPrices(false);
    } else {
        Comm::instance()->objectMake(record);
        m_object->purchase(false);
    }
    InventoryMgr::instance()->countAsPlaced(m_object->id);
}

void Livestock::giveUp()
{
    removeAllPath();
    if (const auto action = std::exchange(m_actionOnPlaced, {}))
        action();
    removeFromParent();
    if (m_pasture)
        m_pasture->removeLivestock(this);
    // Its id is given back, unless a later one has been handed out meanwhile.
    EnvMgr* env = EnvMgr::instance();
    if (const std::int64_t id = std::exchange(m_clientActionId, 0); id != 0 && env->clientActionId == id + 1)
        env->clientActionId = id;
}

void Livestock::showPriceInput()
{
    if (m_object)
        MapObject::showPriceInput(*m_object, placeOnLayer());
}

// --- Carried by the finger ---------------------------------------------------------------------------------

bool Livestock::pbTouchMoved(Touch* touch)
{
    if (!isCarried())
        return false;
    setPosition(parent()->toLocal(touch->location()));
    tint(*this, offerToPastures(&Pasture::onDragLivestock, touch, this) ? kUntinted : kUnwelcome);
    return true;
}

bool Livestock::pbTouchEnded(Touch* touch)
{
    if (!isCarried())
        return false;
    Stage* stage = Stage::g_stage;
    stage->setFocusedLayer(nullptr);
    if (!m_object || !offerToPastures(&Pasture::onDropLivestock, touch, this) || !m_pasture) {
        giveUp();
    } else if (m_object->isEnoughPrices(false)) {
        settleIn(false);
        doFirstAction();
        stage->refreshLevelByExp();
    } else {
        stage->openBuyObjectUI(this, m_object);
    }
    return false;
}

bool Livestock::pbTouchCancelled(Touch*)
{
    onTouchLost();
    return false;
}

void Livestock::onTouchLost()
{
    // One that waits in a pasture for its payment hears from the dialog.
    if (isCarried())
        giveUp();
}
