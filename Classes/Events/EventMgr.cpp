/*
 * Turns the event entries of the master file into records, and finds them again by id or by
 * resident. A table decides which class an entry becomes and which list takes it; initInfo() walks
 * that table, and the lookups walk the lists. The lists own the records and hand out bare
 * pointers. What the player has claimed lives in the same records, so clearUserData() resets them
 * in place, while clear() destroys them.
 */
#include "Events/EventMgr.h"

#include "Base/ScreenLog.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleRankingEvent.h"
#include "Comm/Comm.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/BonusEvents.h"
#include "Events/EventFields.h"
#include "Events/OrderEvents.h"
#include "Gacha/GachaEvents.h"
#include "GemShop/GemPackageEvents.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/RouletteSaleEvent.h"
#include "MiniEvents/StickerEvent.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/MysteryEvents.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Retention/LoginEvent.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/ReviewEvent.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"

using enum EventList;

namespace {

// Returns the base pointer, so that every instantiation has the same signature and fits the
// function pointer in EventType.
template <class Record>
std::unique_ptr<EventInfo> create()
{
    return std::make_unique<Record>();
}

// One row ties a key of the master file to the list that takes its records and to the function
// that makes them. EventMgr casts the records of a list without a check, so rows that share a list
// must make a class that fits what the list is read as.
struct EventType
{
    const char* key;
    EventList list;
    std::unique_ptr<EventInfo> (*create)();
};

/// Types that share a list stand in it in this order.
constexpr EventType kTypes[] = {
    {"LOGIN", LOGIN, create<LoginEvent>},
    {"COMEBACK_LOGIN_BONUS", COMEBACK_LOGIN_BONUS, create<ComebackLoginEvent>},
    {"FRIEND_INVITE", FRIEND_INVITE, create<InviteEvent>},
    {"REVIEW", REVIEW, create<ReviewEvent>},
    {"SHOP_GEM_BONUS", SHOP_GEM_BONUS, create<EventInfo>},
    {"EVENT_REWARD_UP", EVENT_REWARD_UP, create<RewardUpEvent>},
    {"ORDER_COUNT", ORDER_COUNT, create<OrderCountEvent>},
    {"ORDER_MASS_COUNT", ORDER_MASS_COUNT, create<OrderCountEvent>},
    {"BEGINNING_GEM_BONUS", BEGINNING_GEM_BONUS, create<BeginningGemEvent>},
    {"MISSION_STICKER", MISSION_STICKER, create<StickerEvent>},
    {"GACHA_NEW", GACHA_NEW, create<GachaNewEvent>},
    {"GACHA_CHANGE", GACHA_CHANGE, create<GachaChangeEvent>},
    {"TSURI_GACHA_NEW", GACHA_NEW, create<GachaNewEvent>},
    {"TSURI_GACHA_CHANGE", GACHA_CHANGE, create<GachaChangeEvent>},
    {"GACHA_LIMIT_COUNT", GACHA_LIMIT_COUNT, create<GachaLimitEvent>},
    {"GACHA_NON_OVERLAP", GACHA_NON_OVERLAP, create<GachaNonOverlapEvent>},
    {"SHOP_PACKAGE", SHOP_PACKAGE, create<GemPackageEvent>},
    {"SHOP_DIAMOND_TICKET_PACKAGE", SHOP_PACKAGE, create<GemPackageEvent>},
    {"SHOP_PACKAGE_TARGET_GROUP", SHOP_PACKAGE, create<GemPackageEvent>},
    {"TSURI_SHOP_PACKAGE", SHOP_PACKAGE, create<GemPackageEvent>},
    {"RANKING_ORDER_MASS", RANKING_ORDER_MASS, create<RankingEvent>},
    {"RANKING_ORDER_MASS_VIEW", RANKING_ORDER_MASS_VIEW, create<RankingViewEvent>},
    {"ORDER_EVERY_COUNT", ORDER_EVERY_COUNT, create<ContributionEvent>},
    {"ORDER_EVERY_COUNT_VIEW", ORDER_EVERY_COUNT_VIEW, create<ContributionViewEvent>},
    {"DAILY_MISSION_ROULETTE_SALE", DAILY_MISSION_ROULETTE_SALE, create<RouletteSaleEvent>},
    {"COUPON_OFFLINE", COUPON_OFFLINE, create<CouponEvent>},
    {"PRODUCT_BONUS_UP", PRODUCT_BONUS_UP, create<ProductBonusEvent>},
    {"ORDER_MASS_BONUS", ORDER_MASS_BONUS, create<MassOrderBonusEvent>},
    {"GACHA_STEP_UP", GACHA_STEP_UP, create<GachaStepUpEvent>},
    {"GACHA_DISCOUNT", GACHA_DISCOUNT, create<GachaDisCountEvent>},
    {"GACHA_CHOICE", GACHA_CHOICE, create<GachaChoiceEvent>},
    {"GACHA_BONUS_REWARD", GACHA_BONUS_REWARD, create<GachaBonusRewardEvent>},
    {"BINGO_MISSION", BINGO_MISSION, create<BingoEvent>},
    {"HOUSE_GACHA_STEP_UP", HOUSE_GACHA_STEP_UP, create<HouseGachaStepUpEvent>},
    {"GACHA_ITEM_MIX", GACHA_ITEM_MIX, create<GachaItemMixEvent>},
    {"SECRET_SHOP", SECRET_SHOP, create<SecretShopEvent>},
    {"LIMITED_SHOP", LIMITED_SHOP, create<LimitedShopEvent>},
    {"EVENT_BUILDING", EVENT_BUILDING, create<EventBuildingEvent>},
    {"SHOP_PACKAGE_TARGET_PRODUCT", SHOP_PACKAGE_TARGET_PRODUCT, create<TargetPackageEvent>},
    {"USER_CURRENCY_RESIDENT", USER_CURRENCY_RESIDENT, create<ResidentRewardEvent>},
    {"INTERIOR_SCORE_BONUS", INTERIOR_SCORE_BONUS, create<HouseScoreBonusEvent>},
    {"USER_CURRENCY_MYSTERY_OBJECT", USER_CURRENCY_MYSTERY_OBJECT, create<MysteryObjectEvent>},
    {"MYSTERY_PAY_OBJECT", MYSTERY_PAY_OBJECT, create<MysteryPayObjectEvent>},
    {"USER_CURRENCY_PUZZLE", USER_CURRENCY_PUZZLE, create<PuzzleEvent>},
    {"USER_CURRENCY_ORDER", USER_CURRENCY_ORDER, create<OrderBonusEvent>},
    {"USER_CURRENCY_LOGIN", USER_CURRENCY_LOGIN, create<LoginStampEvent>},
    {"BATTLE_COMBAT", BATTLE_COMBAT, create<BattleCombatEvent>},
    {"COMPOSE", COMPOSE, create<ComposeEvent>},
    {"ORDER_REWARD", ORDER_REWARD, create<OrderRewardEvent>},
    {"BATTLE_RANKING", BATTLE_RANKING, create<BattleRankingEvent>},
    {"BATTLE_RANKING_VIEW", BATTLE_RANKING_VIEW, create<BattleRankingViewEvent>},
    {"SHOP_STEP_UP_PACKAGE", SHOP_STEP_UP_PACKAGE, create<GemPackageEventStepUp>},
    {"WELCOME_MISSION", WELCOME_MISSION, create<WelcomeMissionEvent>},
};

// getEventById() stops before this list, which makes the order of the enum a rule: a type whose
// events are to be found by id must stand before SHOP_GEM_BONUS, and one placed after it is not
// found.
constexpr EventList kFirstUnsearched = SHOP_GEM_BONUS;

/// The lists whose claims and counts only add up: no reply takes one back.
constexpr EventList kListsWithClaims[] = {FRIEND_INVITE,       ORDER_COUNT,        ORDER_MASS_COUNT,
                                          RANKING_ORDER_MASS,  ORDER_EVERY_COUNT,  GACHA_STEP_UP,
                                          HOUSE_GACHA_STEP_UP, BATTLE_RANKING,     WELCOME_MISSION,
                                          LIMITED_SHOP,        USER_CURRENCY_LOGIN};

} // namespace

// --- Lifetime ----------------------------------------------------------------------------------------------

bool EventMgr::initInfo(const Json::Value& root)
{
    traceJson("initinfo", root, '=');
    // The loop below only appends, so the old records have to go first. Otherwise a second call
    // would leave each event in its list twice.
    clear();
    const Json::Value& events = json::member(root, "eventinfo");
    // The table is the outer loop, so its order outranks that of the master file. firstRunning()
    // takes the first match, so when a GACHA_NEW and a TSURI_GACHA_NEW record both run for one
    // lottery, the GACHA_NEW one wins.
    for (const EventType& type : kTypes)
        for (const Json::Value& event : json::list(events, type.key))
            // One that cannot be read stays in its list, and never runs.
            m_lists[static_cast<std::size_t>(type.list)].emplace_back(type.create())->setInfo(event);
    // True whatever the entries held; the result of each setInfo() is not passed on.
    return true;
}

void EventMgr::postInitInfo()
{
    // No request goes out when there is no such event.
    if (const ContributionEvent* goal = ContributionEvent::latest())
        Comm::instance()->eventGlobalGet(goal->eventId);
}

void EventMgr::clear()
{
    // Frees the records along with the lists, so pointers obtained earlier must not be used after
    // this.
    m_lists = {};
}

void EventMgr::clearUserData()
{
    // Only the lists named in kListsWithClaims are visited. A record class that overrides
    // userDataReset() has no effect here until its list is added there.
    for (const EventList list : kListsWithClaims)
        for (EventInfo* event : records(list))
            event->userDataReset();
}

// --- Finding one -------------------------------------------------------------------------------------------

EventInfo* EventMgr::getEventById(int eventId) const
{
    // Walks the lists 0 to 42 in the order of the enum, and each from its front. Should two
    // records have the same id, the one in the earlier list is returned. The id of a GACHA_NEW
    // record gives null, as that list comes after the limit.
    for (std::size_t list = 0; list < static_cast<std::size_t>(kFirstUnsearched); ++list)
        for (const auto& event : search(static_cast<EventList>(list)))
            if (event->eventId == eventId)
                return event.get();
    return nullptr;
}

// Goes from a resident to an event in two steps: a running record of the list names the resident
// together with an event id, and that id is then looked up among all searched lists. The event
// found may therefore be of another type than the record. Record must be a class with residents,
// and the one the list is filled with.
template <class Record>
EventInfo* EventMgr::residentEventIn(EventList list, int residentId) const
{
    for (const Record* record : records<Record>(list)) {
        if (!record->isEnable())
            continue;
        for (const EventResident& resident : record->residents) {
            // Both the record and the event it points to must run. When the id is unknown or its
            // event is over, the search goes on with the next resident and the next record, as the
            // same resident may be named again.
            EventInfo* event = resident.residentId == residentId ? getEventById(resident.eventId) : nullptr;
            if (event && event->isEnable())
                return event;
        }
    }
    return nullptr;
}

// Limited shops come first and are asked before the level check, so a player whose level opens no
// resident event can still get the event of a limited shop.
EventInfo* EventMgr::getEventInfoResidentById(int residentId) const
{
    if (EventInfo* event = residentEventIn<LimitedShopEvent>(LIMITED_SHOP, residentId))
        return event;
    // One whose level the player has reached opens all the others too.
    if (!getValidResidentRwardEvent())
        return nullptr;
    return residentEventIn<ResidentRewardEvent>(USER_CURRENCY_RESIDENT, residentId);
}
