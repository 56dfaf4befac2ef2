// Which events run now, and what they add to rewards.
#include "Events/EventMgr.h"

#include "Base/ScreenLog.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleRankingEvent.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/BonusEvents.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "GemShop/GemPackageEvents.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/RouletteSaleEvent.h"
#include "MiniEvents/StickerEvent.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/MysteryEvents.h"
#include "Progress/Level.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Retention/LoginEvent.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/ReviewEvent.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"

#include <cmath>

using enum EventList;

namespace {

// Given to firstRunning as a further condition, so a record above the player's level is passed
// over. The level is read anew at each call, and an equal one is enough: with conditionLevel 10, a
// player of level 10 gets the event and one of level 9 does not.
constexpr auto levelIsMet = [](const auto& event) {
    return InventoryMgr::instance()->getLevel() >= event.conditionLevel;
};

// Writes the id only when there is both a record and somewhere to put it. When nothing runs, the
// caller's variable keeps its old value, so test the returned pointer before using the number.
template <class Record>
Record* tellingId(Record* event, int* eventId)
{
    if (event && eventId)
        *eventId = event->eventId;
    return event;
}

} // namespace

// --- What runs now -----------------------------------------------------------------------------------------

LoginEvent* EventMgr::getValidLoginEvent() const
{
    return firstRunning<LoginEvent>(LOGIN);
}

ComebackLoginEvent* EventMgr::getValidComebackLoginEvent() const
{
    return firstRunning<ComebackLoginEvent>(COMEBACK_LOGIN_BONUS);
}

InviteEvent* EventMgr::getValidInviteEvent() const
{
    return firstRunning<InviteEvent>(FRIEND_INVITE);
}

ReviewEvent* EventMgr::getValidReviewEvent() const
{
    return firstRunning<ReviewEvent>(REVIEW);
}

EventInfo* EventMgr::getValidGemShopEvent() const
{
    return firstRunning<EventInfo>(SHOP_GEM_BONUS);
}

BeginningGemEvent* EventMgr::getValidBeginningGemEvent() const
{
    return firstRunning<BeginningGemEvent>(BEGINNING_GEM_BONUS);
}

StickerEvent* EventMgr::getValidStickerEvent() const
{
    return firstRunning<StickerEvent>(MISSION_STICKER);
}

OrderCountEvent* EventMgr::getValidOrderCountEvent() const
{
    return firstRunning<OrderCountEvent>(ORDER_COUNT);
}

OrderCountEvent* EventMgr::getValidMassOrderCountEvent() const
{
    return firstRunning<OrderCountEvent>(ORDER_MASS_COUNT);
}

ContributionEvent* EventMgr::getValidContributionEvent() const
{
    return firstRunning<ContributionEvent>(ORDER_EVERY_COUNT);
}

ContributionViewEvent* EventMgr::getValidContributionViewEvent() const
{
    return firstRunning<ContributionViewEvent>(ORDER_EVERY_COUNT_VIEW);
}

RouletteSaleEvent* EventMgr::getValidRouletteSaleEvent() const
{
    auto* sale = firstRunning<RouletteSaleEvent>(DAILY_MISSION_ROULETTE_SALE);
    // The price is looked at after the first running sale is picked, so a cost of 0 or less on
    // that one gives null, whatever other sales the list holds.
    return sale && sale->discounted_cost > 0 ? sale : nullptr;
}

ProductBonusEvent* EventMgr::getValidProductBonusEvent() const
{
    return firstRunning<ProductBonusEvent>(PRODUCT_BONUS_UP);
}

MassOrderBonusEvent* EventMgr::getValidMassOrderBonusEvent() const
{
    return firstRunning<MassOrderBonusEvent>(ORDER_MASS_BONUS);
}

BingoEvent* EventMgr::getValidBingoEvent() const
{
    return firstRunning<BingoEvent>(BINGO_MISSION);
}

GachaItemMixEvent* EventMgr::getValidGachaItemMixEvent() const
{
    return firstRunning<GachaItemMixEvent>(GACHA_ITEM_MIX);
}

SecretShopEvent* EventMgr::getValidSecretShopEvent() const
{
    return firstRunning<SecretShopEvent>(SECRET_SHOP);
}

LimitedShopEvent* EventMgr::getValidLimitedShopEvent() const
{
    return firstRunning<LimitedShopEvent>(LIMITED_SHOP);
}

EventBuildingEvent* EventMgr::getValidEventBuildingEvent() const
{
    return firstRunning<EventBuildingEvent>(EVENT_BUILDING);
}

TargetPackageEvent* EventMgr::getValidTargetPackageEvent() const
{
    return firstRunning<TargetPackageEvent>(SHOP_PACKAGE_TARGET_PRODUCT);
}

BattleCombatEvent* EventMgr::getValidBattleCombatEvent() const
{
    return firstRunning<BattleCombatEvent>(BATTLE_COMBAT);
}

HouseScoreBonusEvent* EventMgr::getValidHouseScoreBonusEvent() const
{
    return firstRunning<HouseScoreBonusEvent>(INTERIOR_SCORE_BONUS);
}

BattleRankingEvent* EventMgr::getValidBattleRankingEvent() const
{
    return firstRunning<BattleRankingEvent>(BATTLE_RANKING);
}

BattleRankingViewEvent* EventMgr::getValidBattleRankingViewEvent() const
{
    return firstRunning<BattleRankingViewEvent>(BATTLE_RANKING_VIEW);
}

WelcomeMissionEvent* EventMgr::getValidWelcomeMissionEvent() const
{
    return firstRunning<WelcomeMissionEvent>(WELCOME_MISSION);
}

MysteryObjectEvent* EventMgr::getValidMysteryObjectEvent() const
{
    return firstRunning<MysteryObjectEvent>(USER_CURRENCY_MYSTERY_OBJECT);
}

MysteryPayObjectEvent* EventMgr::getValidMysteryPayObjectEvent() const
{
    return firstRunning<MysteryPayObjectEvent>(MYSTERY_PAY_OBJECT);
}

PuzzleEvent* EventMgr::getValidPuzzleEvent() const
{
    return firstRunning<PuzzleEvent>(USER_CURRENCY_PUZZLE);
}

// Asks for the player's level too, as do the queries below that pass levelIsMet. Each may give
// null while the event runs for others, and a record once he has levelled up, with no change to
// the records.
ResidentRewardEvent* EventMgr::getValidResidentRwardEvent() const
{
    return firstRunning<ResidentRewardEvent>(USER_CURRENCY_RESIDENT, levelIsMet);
}

OrderBonusEvent* EventMgr::getValidOrderBonusEvent() const
{
    return firstRunning<OrderBonusEvent>(USER_CURRENCY_ORDER, levelIsMet);
}

LoginStampEvent* EventMgr::getValidLoginStampEvent() const
{
    return firstRunning<LoginStampEvent>(USER_CURRENCY_LOGIN, levelIsMet);
}

ComposeEvent* EventMgr::getValidComposeEvent() const
{
    return firstRunning<ComposeEvent>(COMPOSE, levelIsMet);
}

OrderRewardEvent* EventMgr::getValidOrderRewardEvent() const
{
    return firstRunning<OrderRewardEvent>(ORDER_REWARD, levelIsMet);
}

// One event at most: an ordinary order count hides a mass order count that runs at the same time.
OrderCountEvent* EventMgr::getValidAnyOrderCountEvent() const
{
    OrderCountEvent* ofBoard = getValidOrderCountEvent();
    return ofBoard ? ofBoard : getValidMassOrderCountEvent();
}

RankingEvent* EventMgr::getValidRankingEvent(int* eventId) const
{
    return tellingId(firstRunning<RankingEvent>(RANKING_ORDER_MASS), eventId);
}

RankingViewEvent* EventMgr::getValidRankingViewEvent(int* eventId) const
{
    return tellingId(firstRunning<RankingViewEvent>(RANKING_ORDER_MASS_VIEW), eventId);
}

// The id is part of the condition and not tested on the result, because another running step-up
// package may come first in the list. Null means that this very package does not run.
GemPackageEventStepUp* EventMgr::getValidGemPackageEventStepUp(int eventId) const
{
    return firstRunning<GemPackageEventStepUp>(
        SHOP_STEP_UP_PACKAGE, [=](const EventInfo& event) { return event.eventId == eventId; });
}

// Appends to usable without clearing it, so pass an empty list to get these alone. Null will do
// when only the answer matters.
bool EventMgr::getValidCouponEvent(std::vector<CouponEvent*>* usable) const
{
    bool isAny = false;
    for (CouponEvent* event : records<CouponEvent>(COUPON_OFFLINE)) {
        // A coupon is spent once its count reaches its limit: with a limit of 3, a count of 2
        // still passes and a count of 3 does not.
        if (!event->isEnable() || event->count >= event->limit)
            continue;
        isAny = true;
        if (usable)
            usable->push_back(event);
    }
    return isAny;
}

// Takes the first record whether or not it runs now, unlike getValidHouseScoreBonusEvent. Null
// only when the list is empty.
HouseScoreBonusEvent* EventMgr::getHouseScoreBonusEventData() const
{
    const auto all = records<HouseScoreBonusEvent>(INTERIOR_SCORE_BONUS);
    return all.empty() ? nullptr : all.front();
}

// --- Bonuses -----------------------------------------------------------------------------------------------

float EventMgr::getRewardUpEventRate(int kind, int productId) const
{
    // Kind and product are matched together, so an event of the same kind that does not raise this
    // product cannot end the search. The rates of several matching events are not combined: the
    // first match counts.
    const auto* event = firstRunning<RewardUpEvent>(
        EVENT_REWARD_UP, [=](const RewardUpEvent& one) { return one.kind == kind && one.raises(productId); });
    // The rate is a factor, so 1 leaves the reward as it is.
    return event ? event->rate : 1;
}

bool EventMgr::isProductBonusItem(std::string_view orderKind, int productId) const
{
    return firstRunning<ProductBonusEvent>(
        PRODUCT_BONUS_UP, [=](const ProductBonusEvent& event) { return event.lists(orderKind, productId); });
}

// The amount that the event brings. For ORDER and ORDER_MASS the value itself is taken off again:
// a halfBonusRate of 1.25 on 10 gives ceil(12.5) - 10 = 3. For ORDER_NPC nothing is taken off: a
// bonusRate of 0.5 on 5 gives ceil(2.5) = 3. A product that no running event lists gets 0.
float EventMgr::getProductEventValue(std::string_view orderKind, float value, int productId) const
{
    if (!isProductBonusItem(orderKind, productId))
        return 0;
    // The check above has just found a running record in the same list, which is why event is used
    // below without a test for null.
    const ProductBonusEvent* event = getValidProductBonusEvent();
    if (orderKind == "ORDER" || orderKind == "ORDER_MASS")
        return std::ceil(event->halfBonusRate * value) - value;
    if (orderKind == "ORDER_NPC")
        return std::ceil(event->bonusRate * value);
    logAssert("type is not found");
    return 0;
}

// Only the limited shop takes currency here. A null event or one of another class is dropped
// silently, while an unset type, or one that is not among the shop's two, is reported and not
// added.
void EventMgr::addEventCurrency(EventInfo* event, EVENT_CURRENCY_TYPE type, int amount, Point from)
{
    if (!event)
        return;
    if (type == EVENT_CURRENCY_NONE)
        return logAssert("Unknown reward event_currency type.");
    auto* shop = dynamic_cast<LimitedShopEvent*>(event);
    if (!shop)
        return;
    if (type != EVENT_LIMITED_SHOP_NORMAL && type != EVENT_LIMITED_SHOP_RARE)
        return logAssert("Is Not LimitedShop Currency Type");
    // Added before anything is drawn, so the player's count does not depend on which scene is up.
    shop->addCurrency(type, amount);
    // The effect flies to the shop's button, which needs a stage with a level panel. Without
    // these, letFly shows the gain from the same point.
    if (Stage* stage = Stage::g_stage; stage && stage->levelPanel())
        stage->showEventCurrencyEffect(from, stage->levelPanel()->getLimitedShopButton(), type, amount, 0);
    else
        letFly(from, {.type = "EVENT_CURRENCY", .id = type, .value = amount});
}

// Adds nothing: the amount and the point are ignored, and only a type left at its zero value is
// reported.
void EventMgr::addEventCurrency(EventInfo* event, CURRENCY_TYPE type, int, Point)
{
    if (event && type == CURRENCY_TYPE{})
        logAssert("Unknown reward currency type.");
}
