// The house: what the player gains flies to where it is counted, and what he sets down glitters.
#include "House/Rooms/StageHouse.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Events/EventCurrency.h"
#include "Events/eventOutputs.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Shops/HouseShop.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/award.h"
#include "Map/TiledMap.h"
#include "Platform/StatisticsMgr.h"
#include "engine/View.h"

#include <algorithm>

namespace {

// Sends what the player gains flying to the counter that shows it, and plays a glitter on what he
// sets down. For each prize wayOf picks a Flight: to the item gauge, to a counter of the house, to
// an event, or as the base class has it. Flights to a house counter call onGain on the way, which
// brings that counter up to date. Goods bought for room coins run from onHouseShopRoomCoinBuy to
// takeGoods, which credits them before they fly. The effects for floor, walls and objects differ
// in their file name and share glitter.
constexpr Point kResidentFinger{28, 24};
constexpr Point kShopFinger{35, 35};
constexpr float kBesideLeaves = 70;
constexpr float kSecondsBetweenPrices = 0.6f;

/// In the world. None for what the house does not count.
std::optional<Point> counterOf(const Reward& prize, const HouseHUD& hud, const HouseMoneyHUD& money)
{
    if (prize.type == "HOUSE_OBJECT")
        return hud.getShopBtnPos();
    // These two are event currencies, yet they get a counter here, so wayOf does not reach its
    // EVENT_ branch for them as it does for the others.
    const bool isMedal = prize.type == "EVENT_CURRENCY" &&
                         (prize.id == EVENT_LIMITED_SHOP_NORMAL || prize.id == EVENT_LIMITED_SHOP_RARE);
    if (prize.type == "OBJECT" || isMedal)
        return hud.getGotoFarmBtnPos();
    if (prize.type == "ETC")
        return hud.getExpWorldPos();
    if (prize.type == "HOUSE_SHARE_DATA")
        return money.getCoinIconWorldPos();
    // An id names a currency only when the type is CURRENCY. Any other type enters as 0, or else
    // an id that happens to equal CURRENCY_GEM would send its prize to the gems.
    switch (prize.type == "CURRENCY" ? prize.id : 0) {
    case CURRENCY_GEM:
        return money.getGemIconWorldPos();
    case CURRENCY_COIN:
        return money.getCoinIconWorldPos();
    case CURRENCY_LEAF:
        return money.getLeafIconWorldPos();
    case CURRENCY_BLUE_MARBLE:
        // This point is derived from the leaf icon, 70 to its left at the same height: with leaves
        // at x 500 it is x 430.
        return money.getLeafIconWorldPos() - Point{kBesideLeaves, 0};
    case CURRENCY_ROOM_COIN:
        return hud.getShopBtnPos();
    default:
        return {};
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
    // The sequence needs its layer on the stage first. When it runs, the player takes the layer
    // away at the end; when it cannot start, nobody would, so the layer goes at once.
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
    // Whatever is not CURRENCY is reported as a resident ticket, so a caller may pass only those
    // two kinds, as takeGoods does with isMoney. The call fills tag, paid and free, and when it
    // returns false nothing is sent.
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

std::optional<Flight> StageHouse::wayOf(const Reward& prize, bool byMail)
{
    // This and the next check only log. The way is still worked out.
    if (byMail && !prize.type.starts_with("HOUSE_"))
        logAssert("MailBox in Room?");
    if (prize.type == "ETC" && prize.id == EXPERIENCE_FARM)
        logAssert("Does it use farm exp in house?");
    // counterOf takes both HUDs by reference, so without either of them there is no way at all.
    if (!m_houseHUD)
        return logAssert("m_houseHUD is nullptr."), std::nullopt;
    if (!m_houseMoneyHUD)
        return logAssert("m_houseMoneyHUD is nullptr."), std::nullopt;

    // The order of the cases matters. Counters come before the EVENT_ test because two of the
    // event currencies have one. The callback holds its own copy of the prize, since it runs after
    // the caller's reference may have ended.
    Flight way;
    if (prize.type == "ITEM")
        way = InventoryGauge::wayOf(this, prize);
    else if (const auto counter = counterOf(prize, *m_houseHUD, *m_houseMoneyHUD))
        way = {.to = Flight::target(this, *counter), .onTheWay = call([=, this] { onGain(prize); })};
    else if (prize.type.starts_with("EVENT_") || (prize.type == "CURRENCY" && prize.id == CURRENCY_EVENT))
        way = wayToEvent(*this, prize);
    else
        return StageExFarm::wayOf(prize, byMail);
    // This holds for the three ways made above. What the base class returns has left already and
    // keeps its own z.
    way.z = houseZ::kFlight;
    return way;
}

void StageHouse::onGain(const Reward& gain)
{
    const std::int64_t currency = gain.type == "CURRENCY" ? gain.id : 0;
    // This is called from a flight, some time after wayOf looked at both HUDs, so they are checked
    // again.
    if (!m_houseHUD || !m_houseMoneyHUD)
        return;
    // Gems, coins and leaves each have an effect of their own and are done with it. Refreshing and
    // the sound below are for all other gains.
    if (currency == CURRENCY_GEM)
        return m_houseMoneyHUD->onGemEffect();
    if (currency == CURRENCY_COIN)
        return m_houseMoneyHUD->onCoinEffect();
    if (currency == CURRENCY_LEAF)
        return m_houseMoneyHUD->onLeafEffect(gain.value);
    if (auto* shop = shown<HouseShop>())
        shop->refreshRoomCoin();
    if (gain.type == "HOUSE_OBJECT" || gain.type == "ETC")
        m_houseHUD->refresh();
    m_houseHUD->showSoundEffect(gain.type, gain.id);
}

void StageHouse::showPriceInput(Point at, const PriceList& prices)
{
    float wait = 0;
    for (const Price& price : prices) {
        if (price.kind == Price::Currency)
            showInput(at, static_cast<CURRENCY_TYPE>(price.id), price.value, wait);
        else if (Item* item = price.kind == Price::Item ? DataMgr::instance()->getItem(price.id) : nullptr)
            showInput(at, item, price.value, wait);
        // Prices appear one after another: three of them at 0, 0.6 and 1.2 seconds. The wait also
        // grows for a price that shows nothing, such as an item that is not found.
        wait += kSecondsBetweenPrices;
    }
}

// --- Goods for room coins ----------------------------------------------------------------------------------

void StageHouse::onHouseShopRoomCoinBuy(int shopId, int count)
{
    auto* shop = shown<HouseShop>();
    // The popup closes even when the shop id turns out to be unknown.
    if (shop)
        shop->shopRoomCoinPopupClose();
    HouseShopItem* item = HouseMgr::instance()->getRoomCoinShopItem(shopId);
    if (!item)
        return;
    HouseInventoryMgr::instance()->addCurrency(static_cast<CURRENCY_TYPE>(item->price.id),
                                               -item->priceOf(count));
    // The count goes up before refreshShop, so that the reloaded tables are built after it.
    item->boughtCount += count;
    takeGoods(item->goods, count);
    refreshShop(false);
    if (shop)
        shop->refreshRoomCoin();
}

void StageHouse::takeGoods(Reward goods, int count)
{
    // The goods came by value, so the shop's own entry keeps its numbers. A pack of 50 leaves
    // bought 3 times becomes 150, while an object bought 3 times becomes 3, whatever value stood
    // there.
    const bool isMoney = goods.type == "CURRENCY" || goods.type == "HOUSE_SHARE_DATA";
    goods.value = isMoney ? goods.value * count : count; // of money there is so much to each piece
    // What is not credited neither flies nor is reported, and is not marked as just bought.
    if (!payment::credit(goods))
        return;
    letFly({View::designSize().width / 2, View::designSize().height / 2}, goods);
    if (isMoney)
        reportRoomCoinReward(goods);
    else if (HouseShopItem* thing = HouseMgr::instance()->getShopItem(static_cast<int>(goods.id)))
        thing->isJustBought = true;
}

// --- What is set down --------------------------------------------------------------------------------------

void StageHouse::showSurfaceEffect(const char* surface, const char* complaint)
{
    // A missing layer and a layer without room info both end here.
    const HouseRoomInfo* room = m_mapLayer ? m_mapLayer->roomInfo() : nullptr;
    if (!room)
        return;
    // Rooms are square: with expandSize 12 the floor effect is house_floor_effect_12x12.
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
    // A flipped object covers its tiles the other way round, so the sides are swapped before the
    // file is chosen. A floor object of 2 by 1 that is flipped takes house_obj_effect_1x2 and
    // plays click_r; one of 2 by 2 looks the same either way and plays click.
    Size size = object->footprint();
    if (object->isFlipped())
        std::swap(size.width, size.height);
    const int wide = static_cast<int>(size.width), deep = static_cast<int>(size.height);
    // For what does not belong on the floor only the width counts in the file name.
    const std::string file = HouseMapLayer::isFloorTypeObject(object->object())
                                 ? "house_obj_effect_" + std::to_string(wide) + "x" + std::to_string(deep)
                                 : "house_obj_effect_w" + std::to_string(wide);
    glitter(object, {}, file, object->isFlipped() && wide != deep ? "click_r" : "click",
            "ObjectEffect doesn't exist.");
}

// --- Where lessons point -----------------------------------------------------------------------------------

void StageHouse::showResidentBtnIndicator(bool show)
{
    // While the edit screen is open a request to show becomes a request to hide. It is not
    // remembered, so the caller must ask again once that screen is gone.
    if (m_houseHUD)
        m_houseHUD->residentButton()->indicate(show && !shown<HouseMapObjectEditUI>(), kResidentFinger,
                                               "HOUSE_RESIDENT");
}

void StageHouse::showShopBtnIndicator(bool show)
{
    // The same rule holds as for the resident button.
    if (m_houseHUD)
        m_houseHUD->shopButton()->indicate(show && !shown<HouseMapObjectEditUI>(), kShopFinger, "HOUSE_SHOP");
}
