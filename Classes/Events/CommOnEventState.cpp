// Replies that tell how far the player has come in events. The type of the record decides what is read.
#include "Base/ScreenLog.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleRankingEvent.h"
#include "Comm/CommReply.h"
#include "Data/DataMgr.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/BonusEvents.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/GachaStrip.h"
#include "GemShop/GemPackageEvents.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/BingoEvent.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/PuzzleEvent.h"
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
#include "Shops/LimitedShop.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopEventMissionUI.h"
#include "Shops/SecretShopEvent.h"

#include <algorithm>
#include <string>
#include <vector>

namespace {

/// The master file may list an event under another type than the one that it names.
template <class Record, auto read = &Record::setData>
void into(EventInfo& event, const Json::Value& state)
{
    // The cast tests the class of the record, since the type text alone doesn't prove it. A record
    // of another class is left as it was, and nothing is logged.
    if (auto* record = dynamic_cast<Record*>(&event))
        (record->*read)(state);
}

// The drawn lists are kept by the manager and not by the record. The cast serves only to make sure
// that the event is of the right class before its state is handed on.
void intoDrawnLists(EventInfo& event, const Json::Value& state)
{
    if (dynamic_cast<GachaNonOverlapEvent*>(&event))
        EventMgr::instance()->setGachaNonOVerLapCount(state);
}

// Four types of package are read in the same way, so they share this one instance of the template.
constexpr auto intoPackage = into<GemPackageEvent, &GemPackageEvent::setPurchases>;

struct StateReader
{
    std::string_view type;
    void (*read)(EventInfo& event, const Json::Value& state);
};

// The table has two uses. It finds the reader for a type, and it tells replaceState which records
// may be reset. A type without a row is neither reset nor read, so a new row also makes the old
// state of such records disappear with each new one. Several types may share a class:
// "ORDER_COUNT" and "ORDER_MASS_COUNT" both fill an OrderCountEvent.
constexpr StateReader kStateReaders[] = {
    {"LOGIN", into<LoginEvent>},
    {"COMEBACK_LOGIN_BONUS", into<ComebackLoginEvent>},
    {"REVIEW", into<ReviewEvent>},
    {"FRIEND_INVITE", into<InviteEvent>},
    {"ORDER_COUNT", into<OrderCountEvent>},
    {"ORDER_MASS_COUNT", into<OrderCountEvent>},
    {"ORDER_MASS_BONUS", into<MassOrderBonusEvent>},
    {"BEGINNING_GEM_BONUS", into<BeginningGemEvent>},
    {"COUPON_OFFLINE", into<CouponEvent>},
    {"USER_CURRENCY_RESIDENT", into<ResidentRewardEvent>},
    {"BATTLE_RANKING", into<BattleRankingEvent>},
    {"RANKING_ORDER_MASS", into<RankingEvent>},
    {"ORDER_EVERY_COUNT", into<ContributionEvent>},
    {"MISSION_STICKER", into<StickerEvent>},
    {"BINGO_MISSION", into<BingoEvent, &BingoEvent::updateProgress>},
    {"USER_CURRENCY_PUZZLE", into<PuzzleEvent>},
    {"COMPOSE", into<ComposeEvent>},
    {"WELCOME_MISSION", into<WelcomeMissionEvent>},
    {"USER_CURRENCY_LOGIN", into<LoginStampEvent, &LoginStampEvent::setClaimed>},
    {"SECRET_SHOP", into<SecretShopEvent, &SecretShopEvent::updateMissionCount>},
    {"LIMITED_SHOP", into<LimitedShopEvent>},
    {"EVENT_BUILDING", into<EventBuildingEvent>},
    {"GACHA_ITEM_MIX", into<GachaItemMixEvent, &GachaItemMixEvent::setCurrency>},
    {"USER_CURRENCY_MYSTERY_OBJECT", into<MysteryObjectEvent>},
    {"MYSTERY_PAY_OBJECT", into<MysteryPayObjectEvent>},
    {"BATTLE_COMBAT", into<BattleCombatEvent>},
    {"GACHA_STEP_UP", into<GachaStepUpEvent>},
    {"HOUSE_GACHA_STEP_UP", into<HouseGachaStepUpEvent>},
    {"GACHA_DISCOUNT", into<GachaDisCountEvent, &GachaDisCountEvent::setCount>},
    {"GACHA_CHOICE", into<GachaChoiceEvent>},
    {"GACHA_LIMIT_COUNT", into<GachaLimitEvent>},
    {"GACHA_BONUS_REWARD", into<GachaBonusRewardEvent, &GachaBonusRewardEvent::setCount>},
    {"GACHA_NON_OVERLAP", intoDrawnLists},
    {"SHOP_PACKAGE", intoPackage},
    {"TSURI_SHOP_PACKAGE", intoPackage},
    {"SHOP_PACKAGE_TARGET_GROUP", intoPackage},
    {"SHOP_DIAMOND_TICKET_PACKAGE", intoPackage},
    {"SHOP_STEP_UP_PACKAGE", into<GemPackageEventStepUp>},
    {"SHOP_PACKAGE_TARGET_PRODUCT", into<TargetPackageEvent>},
    {"INTERIOR_SCORE_BONUS", into<HouseScoreBonusEvent>},
};

// The three parts are looked up one by one, because each can be absent while the others are shown.
// The button on the level panel is refreshed even when the shop itself is closed.
void showLimitedShop(Stage& stage)
{
    if (Level* panel = stage.levelPanel())
        panel->refreshLimiteShopBtn();
    if (auto* shop = stage.shown<LimitedShop>())
        shop->refresh();
    if (auto* missions = stage.shown<LimitedShopEventMissionUI>())
        missions->refresh();
}

/// What has opened or closed for the player with his new states. Nobody who asks for a state himself is
/// called here, or the asking would never end.
void showOffers()
{
    // The two stages are tested apart, so that what belongs to one is still refreshed while the
    // other is null.
    if (StageInterface* stage = StageInterface::m_instance) {
        stage->refreshBanner();
        stage->refreshGemShopUI(true);
    }
    if (Stage* farm = Stage::g_stage) {
        farm->refreshTargetPackageEvent();
        farm->refreshWelcomeMissionEvent();
    }
}

/// For those who have asked for the state of this one event, and wait for it.
void showNewState(const EventInfo& event)
{
    // The branches that need the farm test for it together with the type. Without a farm they fall
    // through, no later type matches, and nothing is shown. Battle combat and bingo go to their
    // managers and don't depend on the farm.
    const std::string& type = event.eventType;
    if (type == "LIMITED_SHOP" && Stage::g_stage)
        showLimitedShop(*Stage::g_stage);
    else if (type == "BATTLE_COMBAT")
        BattleCombatMgr::instance()->onUserEventGet();
    else if (type == "GACHA_ITEM_MIX" && Stage::g_stage)
        Stage::g_stage->refreshGachaItemMixUI();
    else if (type == "USER_CURRENCY_MYSTERY_OBJECT" && Stage::g_stage)
        Stage::g_stage->showMysteryObject();
    else if (type == "MYSTERY_PAY_OBJECT" && Stage::g_stage)
        Stage::g_stage->showMysteryPayObject();
    else if (type == "BINGO_MISSION")
        BingoEventMgr::instance()->set();
}

/// The result period shows the count of the event before it.
ContributionEvent* keeperOfGlobalCount(EventInfo* event)
{
    // For a view event the count belongs to the record that setEventData returns. Any other event
    // must itself be a ContributionEvent, or the result is null and the caller writes no count.
    if (const auto* result = dynamic_cast<ContributionViewEvent*>(event))
        return result->setEventData();
    return dynamic_cast<ContributionEvent*>(event);
}

/// What the server does not name has been refused.
void replaceState(const Json::Value& entry)
{
    // The reset comes before the reading, so a value that the new state leaves out stays at its
    // reset value and not at that of the last reply. Turned round, the reset would wipe what has
    // just been read.
    EventInfo* event = EventMgr::instance()->getEventById(json::number(entry, "event_id"));
    // Only a type with a reader is reset, as nothing here would fill the record of another again.
    // An unknown id is passed over at this point and is traced by setEventDetailInfo.
    if (event && findEntry(kStateReaders, event->eventType, &StateReader::type))
        event->userDataReset();
    Comm::setEventDetailInfo(entry);
}

} // namespace

void Comm::setEventDetailInfo(const Json::Value& entry)
{
    // This reads without a reset, so values that the entry leaves out may survive from before. The
    // replies below go through replaceState when they need a fresh start.
    const int eventId = json::number(entry, "event_id");
    EventInfo* event = EventMgr::instance()->getEventById(eventId);
    // An unknown id is only traced, so that the entries after it in a list are still read.
    if (!event)
        ScreenLog::instance()->trace("UserEventInfo is null (%d)", eventId);
    else if (const StateReader* reader = findEntry(kStateReaders, event->eventType, &StateReader::type))
        reader->read(*event, json::member(entry, "event_value"));
}

void Comm::processUserEventAllGet(Json::Value& value)
{
    checkEach(__func__, value, {"UserEventAllGet failed"}, [this](const Json::Value& result) {
        for (const Json::Value& entry : json::list(result, "user_event_list"))
            replaceState(entry);
        // All of this waits until the whole list has been read. The screens are then drawn once
        // for each result, and don't show a mixture of old and new states.
        BingoEventMgr::instance()->followState();
        GachaStrip::refreshShown(); // after a refused pull, it counts again what is left
        showOffers();
        // Only the value 1 starts the further request; any other leaves it out.
        if (DataMgr::factors().shareDataUse == 1)
            getEventShareData();
    });
    // The answer isn't needed here, because nothing follows. In processEventGlobalGet the same
    // call decides whether the reply is read at all.
    isAskedAgain(value);
}

void Comm::processUserEventGet(Json::Value& value)
{
    checkEach(__func__, value, {"UserEventGet failed"}, [](const Json::Value& result) {
        // Here the result is itself the entry, with "event_id" and "event_value" in it, and not a
        // holder of a list as in the reply for all events.
        replaceState(result);
        // replaceState doesn't hand back the record, so it is looked up again. For an unknown id
        // nobody is told of a new state, but the offers are still refreshed.
        if (const EventInfo* event = EventMgr::instance()->getEventById(json::number(result, "event_id")))
            showNewState(*event);
        showOffers();
    });
    isAskedAgain(value);
}

void Comm::processEventGlobalGet(Json::Value& value)
{
    traceReply(__func__, value);
    // Unlike the other replies, this one is left before anything is read when it is asked again,
    // so the count stays as it was.
    if (isAskedAgain(value))
        return;
    // Both values are overwritten by each result, so the last one counts: with results for the
    // events 7 and 8, only event 8 gets its total. An empty list leaves the id at 0, which ends as
    // a mismatch unless an event has that id.
    int eventId = 0;
    // It has 64 bits, so a total above 2147483647 isn't cut off.
    std::int64_t total = 0;
    for (const Json::Value& result : json::list(value, "result_list")) {
        // One failed result ends the whole reply. Nothing has been written by then, not even for
        // the good results before it.
        if (!json::flag(result, "result"))
            return logAssert("EventGlobalGet failed");
        eventId = json::number(result, "event_id");
        total = json::integer(result, "total_count");
    }
    EventInfo* event = EventMgr::instance()->getEventById(eventId);
    if (!event)
        return logAssert("event mismatch.");
    // An event that keeps no global count is passed over, yet the screen below is still refreshed.
    if (ContributionEvent* goal = keeperOfGlobalCount(event))
        goal->globalCount = total;
    if (Stage::g_stage)
        Stage::g_stage->refreshContributionUI();
}

void Comm::processUserTargetGroupGet(Json::Value& value)
{
    checkEach(__func__, value, {}, [](const Json::Value& result) {
        InventoryMgr* wallet = InventoryMgr::instance();
        const Json::Value& groups = json::member(result, "target_group");
        // JsonCpp gives member names only for an object or null, so a list or a text must be kept
        // away from that call. Anything but an object counts as no groups.
        const std::vector<std::string> names =
            groups.isObject() ? groups.getMemberNames() : std::vector<std::string>();
        // The old groups go first, or the player would stay in one that he has left. A reply
        // without groups therefore empties the list.
        wallet->resetTargetGroupIds();
        for (const std::string& group : names) {
            ScreenLog::instance()->trace("processUserTargetGroupGet groupId : %s", group.c_str());
            // A group may be named and still be refused: {"a": true, "b": false} adds only "a",
            // though both are traced.
            if (json::flag(groups, group))
                wallet->addTargetGroupId(group);
        }
        // The gem shop is refreshed after the last group has been added, so it doesn't see a list
        // that is half filled.
        if (StageInterface* stage = StageInterface::m_instance)
            stage->refreshGemShopUI(true);
    });
    isAskedAgain(value);
}

void Comm::processEventTutorialDone(Json::Value& value)
{
    // No field of the reply is read here, nor in the two methods below. The reply goes to confirm
    // together with the name of the method.
    confirm(__func__, value);
}

void Comm::processEventTutorialUpdate(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processEventFinish(Json::Value& value)
{
    confirm(__func__, value);
}
