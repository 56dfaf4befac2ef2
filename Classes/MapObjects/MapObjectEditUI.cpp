#include "MapObjects/MapObjectEditUI.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/SignSelectListUI.h"
#include "Shops/SecretShopMgr.h"

#include <utility>

namespace {

constexpr int kFirstSign = 1;

} // namespace

// --- The popup ---------------------------------------------------------------------------------------------

Ref<MapObjectEditUI> MapObjectEditUI::createFromUIFile()
{
    return readUI<MapObjectEditUI>("edit_mode_01");
}

MapObjectEditUI::MapObjectEditUI() = default;

MapObjectEditUI::~MapObjectEditUI() = default;

void MapObjectEditUI::setMapObject(MapObject* object)
{
    m_object = object;
}

bool MapObjectEditUI::open()
{
    if (!UILayerModaless::open())
        return false;
    player()->run(layoutName());
    if (holdsBeginnersField()) {
        m_object->showEditGuide(false);
        m_object->showEditPrice(false);
    }
    if (Stage* stage = Stage::g_stage)
        stage->showShopBtnIndicatorIfExist(false);
    return true;
}

bool MapObjectEditUI::close()
{
    if (!UILayerModaless::close())
        return false;
    if (Stage* stage = Stage::g_stage)
        stage->showShopBtnIndicatorIfExist(true);
    if (const Ref<MapObject> object = std::exchange(m_object, nullptr)) {
        object->showEditGuide(false);
        object->showEditPrice(false);
        if (object->isSignDecoration())
            SignSelectListUI::close();
    }
    return true;
}

const char* MapObjectEditUI::layoutName() const
{
    if (!m_object)
        return "normal";
    if (holdsBeginnersField())
        return "field";
    const bool isOwned = m_object->regTime() != 0;
    if (m_object->is(MapObjectKind::Fence))
        return isOwned ? "deco_no_flip" : "pasture";
    if (m_object->is(MapObjectKind::Decoration) && isOwned)
        return "deco";
    return m_object->is(MapObjectKind::Pasture) ? "pasture" : "normal";
}

bool MapObjectEditUI::holdsBeginnersField() const
{
    return m_object && m_object->is(MapObjectKind::Field) &&
           InventoryMgr::instance()->getLevel() < MapObject::kLevelForMoving;
}

void MapObjectEditUI::onFlipBtn()
{
    if (m_object && !holdsBeginnersField())
        m_object->setFlip(!m_object->isFlipped());
}

void MapObjectEditUI::onBoxBtn()
{
    const Ref<MapObject> object = m_object;
    if (!object || object->regTime() == 0)
        return;
    Object* kind = object->object();
    Stage* stage = Stage::g_stage;
    Comm::instance()->objectKeep(object->clientActionId(), kind->id);
    InventoryMgr::instance()->adjustObjectCount(kind->id, {.mapped = -1, .mappable = 1});
    if (object->isSignDecoration()) {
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
    const Ref<MapObject> object = m_object;
    if (!object)
        return;
    const bool isFromSecretShop = SecretShopMgr::instance()->buying &&
                                  InventoryMgr::instance()->getObjectCountMappable(object->objectId()) < 1;
    if (isFromSecretShop && !object->checkStillOnSale())
        object->revertMovable();
    else
        confirm(*object);
}

void MapObjectEditUI::onCancelBtn()
{
    const Ref<MapObject> object = m_object;
    if (!object || holdsBeginnersField())
        return;
    SecretShopMgr::instance()->buying = false;
    object->revertMovable();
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
    const PriceList prices = object->object()->getNextObjectPrices(false);
    if (prices.empty() || prices.front().kind != Price::Currency || prices.front().id != CURRENCY_COIN)
        return logAssert("EditPriceUI::refresh Invalid price type");
    m_price->setString(std::to_string(prices.front().value));
}

void EditPriceUI::start()
{
    updateFrame();
    schedule("updateFrame", everyFrame(), [this](float) { updateFrame(); });
}

void EditPriceUI::end()
{
    unschedule("updateFrame");
}

void EditPriceUI::updateFrame()
{
    if (const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr)
        m_top->setScale(1 / map->getMapScale());
}
