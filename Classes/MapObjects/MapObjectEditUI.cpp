/*
 * Runs the popup that stands by an object in move mode, and the price tag under a new one. Opening
 * it, once the base bar has opened, adds either the price or, for a beginner's field, nothing but
 * the bar, and then the stage's sign panel; closing it takes these away again. The buttons work on
 * the object the bar holds, whose regTime() tells whether it is owned already. The tag is
 * refreshed once, then rescaled between start() and end().
 */
#include "MapObjects/MapObjectEditUI.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Farm/offeredNext.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/oneTapDeals.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/SignSelectListUI.h"
#include "Shops/SecretShopMgr.h"

namespace {

constexpr int kFirstSign = 1;

} // namespace

// --- The popup ---------------------------------------------------------------------------------------------

Ref<MapObjectEditUI> MapObjectEditUI::createFromUIFile()
{
    return readUI<MapObjectEditUI>("edit_mode_01");
}

MapObject* MapObjectEditUI::mapObject() const
{
    // The cast is unchecked, so the bar must be opened for nothing but a MapObject.
    return static_cast<MapObject*>(thing());
}

bool MapObjectEditUI::open()
{
    if (!EditBar::open())
        return false;
    if (holdsBeginnersField())
        mapObject()->showEditGuide(false);
    else
        mapObject()->showEditPrice(true);
    Stage::g_stage->openObjectSignUI(mapObject());
    Stage::g_stage->showShopBtnIndicatorIfExist(false);
    return true;
}

bool MapObjectEditUI::close()
{
    // Taken before the bar closes, since mapObject() is null afterwards and the price tag must
    // still be removed.
    const Ref<MapObject> object = mapObject();
    if (!EditBar::close())
        return false;
    object->showEditPrice(false);
    SignSelectListUI::close();
    Stage::g_stage->showShopBtnIndicatorIfExist(true);
    return true;
}

const char* MapObjectEditUI::layoutName() const
{
    if (holdsBeginnersField())
        return "field";
    const MapObject& object = *mapObject();
    const bool isOwned = object.regTime() != 0;
    // Asked before Decoration, because a fence is one too: an owned fence would otherwise get
    // "deco" instead of "deco_no_flip".
    if (object.is(MapObjectKind::Fence))
        return isOwned ? "deco_no_flip" : "pasture";
    if (object.is(MapObjectKind::Decoration) && isOwned)
        return "deco";
    return object.is(MapObjectKind::Pasture) ? "pasture" : "normal";
}

bool MapObjectEditUI::holdsBeginnersField() const
{
    const MapObject& object = *mapObject();
    // All four must hold. At level 7 a field in a valid place that is not offered next counts;
    // from level 8 on, fields can be moved and get the usual buttons.
    return object.is(MapObjectKind::Field) && !object.isInvalidPos() && !isOfferedNext(object) &&
           InventoryMgr::instance()->getLevel() < MapObject::kLevelForMoving;
}

// --- Buttons -----------------------------------------------------------------------------------------------

void MapObjectEditUI::onBoxBtn()
{
    // The reference keeps the object alive past removeFromMap(), as the keep effect still needs
    // it.
    const Ref<MapObject> object = mapObject();
    if (!object || object->regTime() == 0)
        return;
    Object* kind = object->object();
    Stage* stage = Stage::g_stage;
    Comm::instance()->objectKeep(object->clientActionId(), kind->id);
    InventoryMgr::instance()->adjustObjectCount(kind->id, {.mapped = -1, .mappable = 1});
    if (object->isSignDecoration()) {
        // The text lies in the record that all signs of the kind share, so the next one set down
        // starts with the first text again.
        kind->signId = kFirstSign;
        object->mapLayer()->clearSignObjectClientActiondId();
    }
    object->removeFromMap();
    stage->refreshShop(!kind->visible); // such a kind is listed only while some are in store
    stage->showKeepEffect(object, 0);
    stage->setFocusedLayer(nullptr);
    stage->closeMapObjectEditUI();
}

void MapObjectEditUI::onOkBtn()
{
    if (oneTapDeals::areResting())
        return;
    const Ref<MapObject> object = mapObject();
    const bool isFromSecretShop = object && SecretShopMgr::instance()->buying &&
                                  InventoryMgr::instance()->getObjectCountMappable(object->objectId()) < 1;
    if (isFromSecretShop && !object->checkStillOnSale())
        object->revertMovable();
    else
        EditBar::onOkBtn();
}

void MapObjectEditUI::onCancelBtn()
{
    // Left set, it would make the next ornament a purchase even with copies in store.
    SecretShopMgr::instance()->buying = false;
    EditBar::onCancelBtn();
}

// --- The price ---------------------------------------------------------------------------------------------

Ref<EditPriceUI> EditPriceUI::createFromUIFile()
{
    const auto tag = readUI<EditPriceUI>("edit_mode_price");
    if (!tag)
        logAssert("Failed to load EditPriceUI");
    return tag;
}

void EditPriceUI::refresh(const MapObject* object)
{
    // The label shows the first price alone, and that must be coins; otherwise the old text stays.
    const PriceList prices = object->object()->getNextObjectPrices(false);
    if (prices.empty() || prices.front().kind != Price::Currency || prices.front().id != CURRENCY_COIN)
        return logAssert("EditPriceUI::refresh Invalid price type");
    m_price->setString(std::to_string(prices.front().value));
}

void EditPriceUI::start()
{
    // Once right away, so that the tag does not wait for the first scheduled frame to get its
    // size.
    updateFrame();
    schedule("updateFrame", everyFrame(), [this](float) { updateFrame(); });
}

void EditPriceUI::end()
{
    unschedule("updateFrame");
}

void EditPriceUI::updateFrame()
{
    // The inverse cancels the zoom: at a map scale of 0.5 the tag gets 2, which shows as 1.
    if (const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr)
        m_top->setScale(1 / map->getMapScale());
}
