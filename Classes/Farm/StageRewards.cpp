// The stage: rewards, money and experience. What is credited here is credited before anything is shown.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Hud/IconUtil.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Modes/Flight.h"
#include "Progress/Level.h"
#include "Toolkit/JellButton.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/View.h"

namespace {

constexpr float kHudBelowTop = 26;
constexpr float kLevelFromLeft = 65;
constexpr float kMoneyFromRight = 260;
constexpr Point kMissionPointsFromBottomMiddle{-111, 26};
constexpr float kMoneySeconds = 0.6f;
constexpr float kExpSeconds = 0.7f;

Point inHudRow(float x)
{
    return {x, View::designSize().height - kHudBelowTop};
}

/// In the world; the origin for a currency that the HUD does not show.
Point counterOf(const Stage& stage, int currency, Point shopButton)
{
    switch (currency) {
    case CURRENCY_GEM:
        return stage.moneyHUD() ? stage.moneyHUD()->getGemIconWorldPos() : Point{};
    case CURRENCY_COIN:
        return stage.moneyHUD() ? stage.moneyHUD()->getCoinIconWorldPos() : Point{};
    case CURRENCY_BLUE_MARBLE:
    case CURRENCY_YELLOW_MARBLE:
    case CURRENCY_RED_MARBLE:
    case CURRENCY_RAINBOW_MARBLE:
    case CURRENCY_FRIENDSHIP_POINT:
    case CURRENCY_TRAIN_COUPON:
        return stage.levelPanel() ? stage.levelPanel()->getPortraitIconWorldPos() : Point{};
    case CURRENCY_GACHA_RESIDENT_TICKET:
        return shopButton;
    case CURRENCY_DAILY_MISSION_POINT:
        return stage.toWorld(Point{View::designSize().width / 2, 0} + kMissionPointsFromBottomMiddle);
    default:
        return {};
    }
}

void flyToMoneyBar(Stage& stage, CURRENCY_TYPE currency, int amount, Point from, float wait)
{
    const bool isCoin = currency == CURRENCY_COIN;
    const Point to = Flight::target(&stage, counterOf(stage, currency, {}),
                                    inHudRow(View::designSize().width - kMoneyFromRight));
    Flight flight = Flight::plain(isCoin ? "coin_icon.png" : "gem_icon.png", amount, from, to, wait);
    flight.hop = Flight::randomHop(isCoin ? 3 : 2, 5);
    flight.seconds = kMoneySeconds;
    flight.onArrival = call([&stage, isCoin] {
        if (MoneyHUD* bar = stage.moneyHUD())
            isCoin ? bar->onCoinEffect() : bar->onGemEffect();
    });
    flight.start(&stage);
}

void flyToStore(Stage& stage, const Item& item, int count, Point from, float wait)
{
    const bool isClosedYet = item.inventoryType == Item::BARN && !TutorialMgr::isFlagSet("BARN_OPEN");
    const int stored = isClosedYet ? 0 : InventoryGauge::countFor(item);
    const auto countUp = [&stage, stored, count, id = item.id] {
        if (const Item* known = DataMgr::instance()->getItem(id))
            stage.showInventoryGauge(*known, stored, stored + count, 0, false);
    };
    Flight{.icon = item.iconFile(),
           .count = count,
           .from = from,
           .to = InventoryGauge::targetOn(&stage),
           .wait = wait,
           .z = stageZ::kFlyingReward,
           .entrance = Flight::Pops,
           .hop = Flight::randomHop(2, 20),
           .onTheWay = call(countUp)}
        .start(&stage);
    SoundMgr::instance()->playEff("common_output_item_touch.mp3");
}

} // namespace

void Stage::showReward(Point at, const Price& reward, int exp, float wait, bool refreshScreen)
{
    if (exp > 0)
        showExpEffect(at, exp, wait);

    const auto fly = [&](std::string icon, int count, Point counter) {
        Flight flight = Flight::plain(std::move(icon), count, at, Flight::target(this, counter), wait);
        flight.onArrival = call([this, refreshScreen] {
            if (m_moneyHUD)
                m_moneyHUD->refresh(false);
            if (refreshScreen)
                refreshCurUI();
        });
        flight.start(this);
    };
    const Point shopButton = m_shopBtnMenu->toWorld(m_shopBtn->position());

    switch (reward.kind) {
    case Price::Item:
        if (const Item* item = DataMgr::instance()->getItem(reward.id))
            flyToStore(*this, *item, reward.value, at, wait);
        return;
    case Price::Object:
        if (const Object* kind = DataMgr::instance()->getObject(reward.id))
            fly(kind->code + "_icon.png", kind->type == "HOUSE_EXTERIOR" ? 1 : reward.value, shopButton);
        return;
    case Price::Currency:
        return fly(IconUtil::get(reward.id, false), reward.value, counterOf(*this, reward.id, shopButton));
    default:
        logAssert("Unknown icon for Stage::showRewards.");
    }
}

void Stage::showExpEffect(Point at, int exp, float wait)
{
    if (InventoryMgr::instance()->getLevel() == DataMgr::factors().userMaxLevel)
        return;
    InventoryMgr::instance()->addExp(exp);

    const Point star = m_level ? m_level->getExpIconWorldPos() : Point{};
    Flight{.icon = "star_icon.png",
           .count = exp,
           .from = at,
           .to = Flight::target(this, star, inHudRow(kLevelFromLeft)),
           .wait = wait,
           .z = stageZ::kFlyingReward,
           .hop = Flight::randomHop(-3, 5, 25),
           .seconds = kExpSeconds,
           .onShow = call([] { SoundMgr::instance()->playEff("ui_fx_xpcoin_up.mp3"); }),
           .onArrival = call([this] {
               if (m_level)
                   m_level->onExpEffect();
           })}
        .start(this);
}

void Stage::showExpEffect(MapObject* object, int exp, float wait)
{
    if (const MapLayer* map = expectMap())
        showExpEffect(map->getObjectPosOnLayer(object), exp, wait);
}

void Stage::showCoinEffect(Point at, int amount, float wait, bool credit)
{
    if (credit)
        InventoryMgr::instance()->addCurrency(CURRENCY_COIN, amount);
    flyToMoneyBar(*this, CURRENCY_COIN, amount, at, wait);
}

void Stage::showCoinEffect(MapObject* object, int amount, float wait)
{
    if (const MapLayer* map = expectMap())
        showCoinEffect(map->getObjectPosOnLayer(object), amount, wait, true);
}

void Stage::showGemEffect(Point at, int amount, float wait, bool credit)
{
    if (credit)
        InventoryMgr::instance()->addCurrency(CURRENCY_GEM, amount);
    flyToMoneyBar(*this, CURRENCY_GEM, amount, at, wait);
}

void Stage::showCouponEffect(Point at, int amount, float wait, CURRENCY_TYPE currency)
{
    InventoryMgr::instance()->addCurrency(currency, amount);
    const Point shopButton = toLocal(m_shopBtnMenu->toWorld(m_shopBtn->position()));
    Flight flight = Flight::plain(IconUtil::get(currency, false), amount, at, shopButton, wait);
    flight.atLast = call([this] { m_shopBtn->highlight(); });
    flight.start(this);
}
