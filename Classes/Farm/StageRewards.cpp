// The stage: where the farm counts what the player gains, and what flies there.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/Experience.h"
#include "Data/priceKinds.h"
#include "Events/eventOutputs.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/award.h"
#include "Map/MapLayer.h"
#include "Modes/Flight.h"
#include "Progress/DailyMissionUI.h"
#include "Progress/Level.h"
#include "Toolkit/JellButton.h"
#include "engine/View.h"

namespace {

constexpr float kHudBelowTop = 26;
constexpr float kLevelFromLeft = 65;
constexpr float kMoneyFromRight = 260;
constexpr Point kMissionPointsFromBottomMiddle{-111, 26};
constexpr float kMailWait = 0.5f;
constexpr float kMoneySeconds = 0.6f;
constexpr float kExpSeconds = 0.7f;

// y is counted from the bottom, so a place 26 below the top is the height minus 26: with a design
// height of 640 the row lies at y = 614.
Point inHudRow(float x)
{
    return {x, View::designSize().height - kHudBelowTop};
}

Reward money(int currency, int amount)
{
    return {.type = "CURRENCY", .id = currency, .value = amount};
}

/// In the world; the origin for a currency that the HUD does not show.
Point counterOf(const Stage& stage, int currency, Point shopButton)
{
    // Coupons, marbles and friendship points have no counter of their own and go to the player's
    // portrait. Without a level panel they get the origin as well, so a caller can't tell that
    // case from an unlisted currency.
    switch (currency) {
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
        // Counted from the middle of the bottom edge: with a design width of 960 the point is (480
        // - 111, 0 + 26) = (369, 26) before toWorld().
        return stage.toWorld(Point{View::designSize().width / 2, 0} + kMissionPointsFromBottomMiddle);
    default:
        return {};
    }
}

// Whatever is not a coin is treated as a gem here, so the caller has to sort out other currencies
// first, as wayOf() does.
Flight wayToMoneyBar(Stage& stage, int currency)
{
    const bool isCoin = currency == CURRENCY_COIN;
    const MoneyHUD* money = stage.moneyHUD();
    const Point icon = !money ? Point{} : isCoin ? money->getCoinIconWorldPos() : money->getGemIconWorldPos();
    Flight way =
        Flight::plain(Flight::target(&stage, icon, inHudRow(View::designSize().width - kMoneyFromRight)));
    way.hop = Flight::randomHop(isCoin ? 3 : 2, 5);
    way.seconds = kMoneySeconds;
    // The bar is asked for again on landing instead of keeping the pointer from above, since it
    // may be absent by then. The stage itself is held by reference and must outlive the flight.
    way.onArrival = call([&stage, isCoin] {
        if (MoneyHUD* bar = stage.moneyHUD())
            isCoin ? bar->onCoinEffect() : bar->onGemEffect();
    });
    return way;
}

Flight wayToLevel(Stage& stage)
{
    // Without a level panel the star is the origin; the place in the HUD row is handed over beside
    // it.
    const Point star = stage.levelPanel() ? stage.levelPanel()->getExpIconWorldPos() : Point{};
    return {.to = Flight::target(&stage, star, inHudRow(kLevelFromLeft)),
            .z = stageZ::kFlyingReward,
            .hop = Flight::randomHop(-3, 5, 25),
            .seconds = kExpSeconds,
            .onShow = call([] { SoundMgr::instance()->playEff("ui_fx_xpcoin_up.mp3"); }),
            .onArrival = call([&stage] {
                if (Level* panel = stage.levelPanel())
                    panel->onExpEffect();
            })};
}

void showMoney(Point at, const Reward& sum, float wait, bool credit)
{
    // With credit the sum goes through award(), otherwise only through letFly(). A caller that has
    // already booked the sum must pass false, or it would be counted twice.
    credit ? award(sum, {.from = at, .wait = wait}) : letFly(at, sum, wait);
}

} // namespace

// The tests run from the special to the general, and the first match wins. An empty result means
// that the prize has no way to fly.
std::optional<Flight> Stage::wayOf(const Reward& prize, bool byMail)
{
    // The id is read as a currency only for a prize of type CURRENCY. Otherwise an item whose id
    // happens to equal that of the coin would fly to the money bar.
    const int currency = prize.type == "CURRENCY" ? static_cast<int>(prize.id) : 0;
    const Point shopButton = m_shopBtnMenu->toWorld(m_shopBtn->position());
    // This comes before the tests of the type, because a prize sent by mail goes to the mail
    // button whatever it is.
    if (byMail)
        return Flight{.to = Flight::target(this, m_level ? m_level->getMailBtnPos() : Point{}),
                      .wait = kMailWait};
    if (prize.type == "ETC" || prize.type == "EXP")
        return wayToLevel(*this);
    if (prize.type == "OBJECT")
        return Flight::plain(toLocal(shopButton));
    if (prize.type == "ITEM")
        return InventoryGauge::wayOf(this, prize);
    if (prize.type.starts_with("EVENT_") || currency == CURRENCY_EVENT)
        return wayToEvent(*this, prize);
    if (prize.type.starts_with("HOUSE_") || currency == CURRENCY_LEAF || currency == CURRENCY_ROOM_COIN)
        return wayToHouse(prize);
    // What is left with 0 is a type that none of the tests above knows. The event, leaf and room
    // coin currencies were dealt with earlier, so they don't reach counterOf().
    if (currency == 0)
        return {};
    if (currency == CURRENCY_COIN || currency == CURRENCY_GEM)
        return wayToMoneyBar(*this, currency);
    Flight way = Flight::plain(Flight::target(this, counterOf(*this, currency, shopButton)));
    // These currencies have no arrival effect of their own, so the landing refreshes the HUD.
    way.onArrival = call([this] {
        refreshHUD(false);
        if (auto* missions = shown<DailyMissionUI>()) // they show their points
            missions->refresh();
    });
    return way;
}

void Stage::showReward(Point at, const Price& reward, int exp, float wait)
{
    // Experience goes through award(), while the price below is only let fly. The two are
    // independent: an unknown kind of price is logged after the experience has already been given.
    if (exp > 0)
        showExpEffect(at, exp, wait);
    if (const std::string type = priceKinds::nameOf(reward.kind); !type.empty())
        letFly(at, {.type = type, .id = reward.id, .value = reward.value}, wait);
    else
        logAssert("Unknown icon for Stage::showRewards.");
}

void Stage::showExpEffect(Point at, int exp, float wait)
{
    award({.type = "ETC", .id = EXPERIENCE_FARM, .value = exp}, {.from = at, .wait = wait});
}

void Stage::showExpEffect(MapObject* object, int exp, float wait)
{
    // Without a map there is no place to start from, and then the experience is not awarded
    // either.
    if (const MapLayer* map = expectMap())
        showExpEffect(map->getObjectPosOnLayer(object), exp, wait);
}

void Stage::showCoinEffect(Point at, int amount, float wait, bool credit)
{
    showMoney(at, money(CURRENCY_COIN, amount), wait, credit);
}

void Stage::showCoinEffect(MapObject* object, int amount, float wait)
{
    // The variant for a map object passes credit = true, so nobody else may book these coins.
    if (const MapLayer* map = expectMap())
        showCoinEffect(map->getObjectPosOnLayer(object), amount, wait, true);
}

void Stage::showGemEffect(Point at, int amount, float wait, bool credit)
{
    showMoney(at, money(CURRENCY_GEM, amount), wait, credit);
}

void Stage::showCouponEffect(Point at, int amount, float wait, CURRENCY_TYPE currency)
{
    // The coupons are booked at once and don't depend on the flight, which only shows them. It is
    // built by hand, not by letFly(), because it needs its own ending: the shop button lights up.
    payment::credit(money(currency, amount));
    Flight way = Flight::plain(toLocal(m_shopBtnMenu->toWorld(m_shopBtn->position())));
    way.atLast = call([this] { m_shopBtn->highlight(); });
    way.bring(this, money(currency, amount), at, wait);
}
