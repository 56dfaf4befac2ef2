/*
 * Asks whether a piece of furniture should go into the room. HouseShop fills the popup with
 * setItem() and makes it its own child; on a yes, the popup checks the room's limit and hands the
 * id back to that shop for placing. The set button puts the list of the whole set on top.
 */
#include "House/Shops/HouseShopBuyPopup.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseSetListUI.h"
#include "House/Shops/HouseShop.h"
#include "Residents/ResidentFacts.h"
#include "Toolkit/MsgBox.h"

namespace {

constexpr const char* kYielding = "HOUSE_BUILDING_TILE_DECO";

/// A room has place for so many things that yield something. Tells the player when it is full.
bool isRoomFullOf(const HouseObject& kind)
{
    const HouseMapLayer* room = StageHouse::g_stageHouse->mapLayer();
    const HouseRoomInfo* info = HouseMgr::instance()->getCurrentRoomInfo();
    // Only this one type is limited, and without a room or its record nothing counts as full. At a
    // limit of 5, four standing things let a fifth in; with five the message appears.
    if (kind.type != kYielding || !room || !info ||
        room->getMapObjectCount(kYielding) < info->limitBuildingTileDeco)
        return false;
    // The size appears twice in the key: an expandSize of 2 gives "ROOM_SIZE_22_SIMPLE".
    const std::string size = make_string::format("ROOM_SIZE_%d%d_SIMPLE", info->expandSize, info->expandSize);
    const auto box = MsgBox::createWithFormat(
        fillText(STR::get("ROOM_HOUSE_BUILDING_MAX_2"), {STR::get(size), info->limitBuildingTileDeco}),
        MsgBox::OK, STR::get("ROOM_HOUSE_BUILDING_MAX_1"));
    if (box)
        box->showOnStage();
    return true;
}

} // namespace

Ref<HouseShopBuyPopup> HouseShopBuyPopup::createFromUIFile()
{
    return readUI<HouseShopBuyPopup>(
        "house_shop_buy_popup",
        ClassTable().add<HouseObjectGains>("HouseObjectGains").add<HouseGachaBonusUI>("ResidentBonusUI"));
}

void HouseShopBuyPopup::onUILoaded()
{
    ShopQuestion::onUILoaded();
    on("setList", [this] { onSetList(); });
}

void HouseShopBuyPopup::setItem(const HouseObject& kind, bool isPointedAt)
{
    // Only the id is kept; the buttons look the record up again when they are pressed.
    m_objectId = kind.id;
    ask(kind, kind.getName(), HouseInventoryMgr::instance()->getObjectCount(kind.id).mappable);
    m_rank->showPicture(rankStarsFile(kind.getRankToInt()));
    m_gains->show(kind);
    // A set id of 0 means that the thing belongs to no set.
    m_setBtn->setVisible(kind.decoSetId > 0);
    m_buyIndicator->indicate(isPointedAt);
}

void HouseShopBuyPopup::onBuy()
{
    // The popup must be a direct child of the shop, as HouseShop::choose() makes it. Under another
    // parent nothing is placed and the popup only closes.
    auto* shop = dynamic_cast<HouseShop*>(parent());
    const HouseObject* kind = HouseMgr::instance()->getObject(m_objectId);
    if (shop && kind && !isRoomFullOf(*kind))
        shop->placeItem(m_objectId);
    close();
}

void HouseShopBuyPopup::onSetList()
{
    const HouseObject* kind = HouseMgr::instance()->getObject(m_objectId);
    const auto list = kind ? HouseSetListUI::createFromUIFile() : nullptr;
    if (!list)
        return;
    list->setSetId(kind->decoSetId);
    StageHouse::g_stageHouse->presentOnTop(list, houseZ::kList);
}
