// The house: what the player gains flies to where it is counted, and what he sets down glitters. Money is
// credited before it flies.
#include "House/Rooms/StageHouse.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Events/EventInventoryGauge.h"
#include "Events/flyEventMoney.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Shops/HouseShop.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryGauge.h"
#include "Map/TiledMap.h"
#include "Modes/Flight.h"
#include "Platform/StatisticsMgr.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr Point kResidentFinger{28, 24};
constexpr Point kShopFinger{35, 35};
constexpr float kBesideLeaves = 70;
constexpr int kFarmExperience = 1;
constexpr float kSecondsBetweenPrices = 0.6f;

enum class Counter
{
    Gems,
    Coins,
    Leaves,
    BesideLeaves, ///< coupons have no place of their own
    Shop,
    Level,
    Farm ///< the gauge that counts what waits on the farm
};

Counter counterOf(const std::string& type, std::int64_t id)
{
    if (type == "HOUSE_OBJECT")
        return Counter::Shop;
    if (type == "ETC")
        return Counter::Level;
    if (type == "HOUSE_SHARE_DATA")
        return Counter::Coins;
    if (type != "CURRENCY")
        return Counter::Farm;
    switch (id) {
    case CURRENCY_GEM:
        return Counter::Gems;
    case CURRENCY_COIN:
        return Counter::Coins;
    case CURRENCY_LEAF:
        return Counter::Leaves;
    case CURRENCY_BLUE_MARBLE:
        return Counter::BesideLeaves;
    case CURRENCY_ROOM_COIN:
        return Counter::Shop;
    default:
        return Counter::Farm;
    }
}

Point placeOf(Counter counter, const HouseHUD& hud, const HouseMoneyHUD& money)
{
    switch (counter) {
    case Counter::Gems:
        return money.getGemIconWorldPos();
    case Counter::Coins:
        return money.getCoinIconWorldPos();
    case Counter::Leaves:
        return money.getLeafIconWorldPos();
    case Counter::BesideLeaves:
        return money.getLeafIconWorldPos() - Point{kBesideLeaves, 0};
    case Counter::Level:
        return hud.getExpWorldPos();
    default:
        return hud.getShopBtnPos();
    }
}

/// A file that plays one sequence and goes.
void glitter(Node* on, Point at, const std::string& file, const std::string& sequence, const char* complaint)
{
    const auto effect = readUI<Layer>(file);
    if (!effect)
        return logAssert(complaint);
    effect->setPosition(at);
    on->addChild(effect, kHighestZ);
    if (Player::of(effect)->run(sequence))
        Player::of(effect)->removeAtEnd(effect);
    else
        effect->removeFromParent();
}

/// A currency, or tickets.
void reportRoomCoinReward(const Reward& gain)
{
    PlumvexCaller::MONEY_TAG tag{};
    int paid = 0, free = 0;
    const int id = static_cast<int>(gain.id);
    const bool isKnown =
        gain.type == "CURRENCY"
            ? StatisticsMgr::plumvex_MakeTagAndValue(static_cast<CURRENCY_TYPE>(id), tag, paid, free, 0)
            : StatisticsMgr::plumvex_MakeTagAndValue(HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET, tag, id, paid,
                                                     free, 0);
    if (isKnown)
        PlumvexCaller::MONEY_G_ROOM_COIN_REWARD_RoomCoinReward(
            HouseInventoryMgr::instance()->getLevel(), tag,
            make_string::format("RoomCoinReward %s id:%d count:%d", gain.type.c_str(), id, gain.value), "", 0,
            paid, gain.value, free);
}

} // namespace

// --- What is gained ----------------------------------------------------------------------------------------

void StageHouse::showEffect(Point from, const std::string& type, std::int64_t id, int value, bool toMailBox,
                            float wait)
{
    if (type == "ETC" && id == kFarmExperience)
        logAssert("Does it use farm exp in house?");
    if (toMailBox)
        logAssert("MailBox in Room?");
    const std::string icon = IconUtil::getFromType(type, id, nullptr, false);
    const Counter counter = counterOf(type, id);
    if (counter == Counter::Farm)
        return showFarmAcquisition(from, static_cast<int>(id), icon, value, wait);

    if (!toMailBox && type == "CURRENCY")
        HouseInventoryMgr::instance()->addCurrency(static_cast<CURRENCY_TYPE>(id), value);
    else if (!toMailBox && type == "HOUSE_SHARE_DATA")
        HouseInventoryMgr::instance()->addUserHouseShareData(static_cast<int>(id), value);
    if (!m_houseHUD)
        logAssert("m_houseHUD is nullptr.");
    if (!m_houseMoneyHUD)
        logAssert("m_houseMoneyHUD is nullptr.");
    const bool hasPlace = m_houseHUD && m_houseMoneyHUD;
    const Point place = hasPlace ? placeOf(counter, *m_houseHUD, *m_houseMoneyHUD) : Point();
    showAcquisition(from, Flight::target(this, place), houseZ::kFlight, icon, value,
                    call([=, this] { onGain(type, id, value); }), wait);
}

void StageHouse::onGain(const std::string& type, std::int64_t id, int value)
{
    if (!m_houseHUD || !m_houseMoneyHUD)
        return;
    if (type == "CURRENCY" && id == CURRENCY_GEM)
        return m_houseMoneyHUD->onGemEffect();
    if (type == "CURRENCY" && id == CURRENCY_COIN)
        return m_houseMoneyHUD->onCoinEffect();
    if (type == "CURRENCY" && id == CURRENCY_LEAF)
        return m_houseMoneyHUD->onLeafEffect(value);
    if (auto* shop = shown<HouseShop>())
        shop->refreshRoomCoin();
    if (type == "HOUSE_OBJECT" || type == "ETC")
        m_houseHUD->refresh();
    m_houseHUD->showSoundEffect(type, id);
}

void StageHouse::showInventoryEffect(Point from, const Item* item, int count, float wait, bool gathered)
{
    if (!item)
        return;
    InventoryGauge::flyIn(this, *item, count, from, wait, gathered, houseZ::kFlight);
    SoundMgr::instance()->playEff("common_output_item_touch.mp3");
}

void StageHouse::showPriceInput(Point at, const PriceList& prices)
{
    float wait = 0;
    for (const Price& price : prices) {
        if (price.kind == Price::Currency)
            showInput(at, static_cast<CURRENCY_TYPE>(price.id), price.value, wait);
        else if (Item* item = price.kind == Price::Item ? DataMgr::instance()->getItem(price.id) : nullptr)
            showInput(at, item, price.value, wait);
        wait += kSecondsBetweenPrices;
    }
}

void StageHouse::showEventItemOutput(Point from, const std::string& type, int id, int value, float wait)
{
    auto* gauge = firstChild<EventInventoryGauge>();
    sessionState<EventGauges>() = {gauge, gauge, gauge}; // one for all events
    flyEventItem(*this, from, type, id, value, wait, houseZ::kScore);
}

// --- Goods for room coins ----------------------------------------------------------------------------------

void StageHouse::onHouseShopRoomCoinBuy(int shopId, int count)
{
    auto* shop = shown<HouseShop>();
    if (shop)
        shop->shopRoomCoinPopupClose();
    HouseShopItem* item = HouseMgr::instance()->getRoomCoinShopItem(shopId);
    if (!item)
        return;
    HouseInventoryMgr::instance()->addCurrency(static_cast<CURRENCY_TYPE>(item->price.id),
                                               -item->priceOf(count));
    item->boughtCount += count;
    takeGoods(item->goods, count);
    refreshShop(false);
    if (shop)
        shop->refreshRoomCoin();
}

/// Of money there is so much to each piece.
void StageHouse::takeGoods(Reward goods, int count)
{
    const Point middle{View::designSize().width / 2, View::designSize().height / 2};
    const int id = static_cast<int>(goods.id);
    if (goods.type == "CURRENCY" || goods.type == "HOUSE_SHARE_DATA") {
        goods.value *= count;
        showEffect(middle, goods.type, id, goods.value, false, 0);
        reportRoomCoinReward(goods);
    } else if (goods.type == "HOUSE_OBJECT" && HouseMgr::instance()->getObject(id)) {
        HouseInventoryMgr::instance()->adjustObjectCount(id, 0, count, 0);
        HouseMgr::instance()->setObjectNew(id, true);
        if (HouseShopItem* thing = HouseMgr::instance()->getShopItem(id))
            thing->isJustBought = true;
        showEffect(middle, goods.type, id, count, false, 0);
    } else if (goods.type == "ITEM") {
        const Item* item = DataMgr::instance()->getItem(id);
        if (!item)
            return logAssert("Unknown reward item.");
        HouseInventoryMgr::instance()->increaseCount(id, count);
        showInventoryEffect(middle, item, count, 0, false);
    } else if (goods.type == "OBJECT" && DataMgr::instance()->getObject(id) && m_houseHUD) {
        // It waits on the farm, which learns of it from the server.
        showAcquisition(middle, Flight::target(this, m_houseHUD->getGotoFarmBtnPos()), houseZ::kFlight,
                        IconUtil::getFromType(goods.type, id, nullptr, false), count,
                        call([this, goods] { onGain(goods.type, goods.id, goods.value); }), 0);
    }
}

// --- What is set down --------------------------------------------------------------------------------------

void StageHouse::showSurfaceEffect(const char* surface, const char* complaint)
{
    const HouseRoomInfo* room = m_mapLayer ? m_mapLayer->roomInfo() : nullptr;
    if (!room)
        return;
    const std::string size = std::to_string(room->expandSize);
    glitter(m_mapLayer->getMap(), m_mapLayer->getEffectPos(),
            "house_" + std::string(surface) + "_effect_" + size + "x" + size, "click", complaint);
}

void StageHouse::showFloorEffect()
{
    showSurfaceEffect("floor", "FloorEffect doesn't exist.");
}

void StageHouse::showWallEffect()
{
    showSurfaceEffect("wall", "WallEffect doesn't exist.");
}

void StageHouse::showObjectEffect(HouseMapObject* object)
{
    if (!object || !m_mapLayer)
        return;
    Size size = object->footprint();
    if (object->isFlipped())
        std::swap(size.width, size.height);
    const int wide = static_cast<int>(size.width), deep = static_cast<int>(size.height);
    const std::string file = HouseMapLayer::isFloorTypeObject(object->object())
                                 ? "house_obj_effect_" + std::to_string(wide) + "x" + std::to_string(deep)
                                 : "house_obj_effect_w" + std::to_string(wide);
    glitter(object, {}, file, object->isFlipped() && wide != deep ? "click_r" : "click",
            "ObjectEffect doesn't exist.");
}

// --- Where lessons point -----------------------------------------------------------------------------------

void StageHouse::showResidentBtnIndicator(bool show)
{
    if (m_houseHUD)
        m_houseHUD->residentButton()->indicate(show && !shown<HouseMapObjectEditUI>(), kResidentFinger,
                                               "HOUSE_RESIDENT");
}

void StageHouse::showShopBtnIndicator(bool show)
{
    if (m_houseHUD)
        m_houseHUD->shopButton()->indicate(show && !shown<HouseMapObjectEditUI>(), kShopFinger, "HOUSE_SHOP");
}
