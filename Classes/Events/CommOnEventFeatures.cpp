// Replies to what the player has done in the features of events. The game has made the change before it
// asked, so most only confirm it; a refusal starts the session anew.
#include "Comm/CommReply.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleRankingEvent.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Market/RoadsideShopMgr.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"
#include "Residents/ResidentMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/SecretShopEvent.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

namespace {

void askForMail()
{
    // Replies may come in while no stage exists, and the request is then dropped.
    if (Stage::g_stage)
        Stage::g_stage->showMailNew(true);
}

/// It comes by mail, or into the wallet where no mail can carry it.
void fetchPurchase(const char* textKey, MsgBox::Answer then = {})
{
    // Mail and wallet are both asked, so a caller need not know which of them carries the goods.
    askForMail();
    Comm::instance()->getUserCurrency();
    // Without a stage there is nowhere to put the box, so none is made and the follow-up is never
    // called. The wait ends either way.
    if (const auto box = Stage::g_stage ? MsgBox::createWithFormat(STR::get(textKey)) : nullptr) {
        box->setSelector(std::move(then));
        Stage::g_stage->addChild(box, stageZ::kDialog);
    }
    endWait();
}

// Keeps the rows in the order of the server and neither sorts nor filters them.
std::vector<RankingPerson> readPeople(const Json::Value& list)
{
    std::vector<RankingPerson> people;
    for (const Json::Value& person : list)
        people.push_back({.userId = json::integer(person, "user_id"),
                          .mid = json::text(person, "mid"),
                          .nickname = json::text(person, "nickname"),
                          .level = json::number(person, "level"),
                          .ranking = json::number(person, "ranking"),
                          .score = json::number(person, "score"),
                          .imgUrl = json::text(person, "img_url")});
    return people;
}

// Folds one dynamic_cast for each class with ||, so it stops at the first match. Classes derived
// from a named one match too, and a null event gives false.
template <class... Classes>
bool isOneOf(const EventInfo* event)
{
    return (dynamic_cast<const Classes*>(event) || ...);
}

void takeRanking(RankingInfo& event, const Json::Value& ranking)
{
    event.myRank = json::number(ranking, "my_ranking");
    // While an event runs, the game's own count is ahead of the ranking.
    if (isOneOf<RankingViewEvent, ContributionViewEvent, BattleRankingViewEvent>(&event))
        event.score = json::number(ranking, "my_score");
    // Both lists are replaced whole, not merged, so people who dropped out of the ranking
    // disappear.
    event.topList = readPeople(json::list(ranking, "users"));
    event.nearList = readPeople(json::list(ranking, "my_near"));

    // The refresh comes after the new values are stored. The type of the event picks the one
    // screen to redraw, and a running event shares its screen with its view event. Without a stage
    // the values are kept and nothing is drawn.
    Stage* stage = Stage::g_stage;
    if (stage && isOneOf<RankingEvent, RankingViewEvent>(&event))
        stage->refreshRankingUI();
    else if (stage && isOneOf<ContributionEvent, ContributionViewEvent>(&event))
        stage->refreshContributionUI();
    else if (stage && isOneOf<BattleRankingEvent, BattleRankingViewEvent>(&event))
        stage->refreshBattleRanKingUI();
}

} // namespace

// --- Bingo, puzzle, stamps and missions --------------------------------------------------------------------

void Comm::processBingoMissionReward(Json::Value& value)
{
    // Several missions can be claimed in one request, so the results are taken one by one, and
    // each accepted one asks for the mail.
    confirmEach(__func__, value, {.detail = kErrorName}, [](const Json::Value&) { askForMail(); });
}

void Comm::processBingoMissionLineReward(Json::Value& value)
{
    // The lines are confirmed as one reply, and unlike for the missions no mail is asked for here.
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processBingoMissionTotalReward(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processEventPuzzleOpen(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processLoginStampReward(Json::Value& value)
{
    confirm(__func__, value, {"login stamping failure."});
}

void Comm::processWelcomeMissionReward(Json::Value& value)
{
    // There is nothing to store. The callback only tells whether a welcome event is still valid,
    // and answers false if it ended before the reply came.
    confirmEach(__func__, value, {}, [](const Json::Value&) {
        return EventMgr::instance()->getValidWelcomeMissionEvent() != nullptr;
    });
}

// --- Shops -------------------------------------------------------------------------------------------------

void Comm::processSecretShopBuy(Json::Value& value)
{
    confirm(__func__, value, {"SecretShop Buy failure."});
}

// What follows depends on the goods. For an object on the map nothing more is done, for a resident
// below his top level the wait ends without a box, and for other goods mail and wallet are fetched
// and a box says so.
void Comm::processSecretShopBuyCost(Json::Value& value)
{
    if (!confirm(__func__, value, {"SecretShop Cost Buy failure."}))
        return;
    const SecretShopEvent* shop = EventMgr::instance()->getValidSecretShopEvent();
    // The id is the one kept with the request. If the shop has ended since, bought stays null: the
    // wait ends and no box appears.
    const int id = json::number(attachmentOf(value), "shop_id");
    const auto* bought = shop ? findEntry(shop->products, id, &SecretShopEventProductList::id) : nullptr;
    if (bought && bought->isObject()) // it stands on the map
        return;
    endWait();
    // A resident who can still rise gets no box. One already at his top level is handled like
    // ordinary goods, with mail, wallet and message.
    const bool presentsHimself = bought && bought->productType == "RESIDENT" &&
                                 !ResidentMgr::instance()->isMaxLevel(bought->productId);
    if (bought && !presentsHimself)
        fetchPurchase("JEWEL_EXCHANGE_COMPLETE");
}

void Comm::processLimitedShopBuy(Json::Value& value)
{
    if (!confirm(__func__, value, {"limited Cost Buy failure."}))
        return;
    // The event can end between request and reply, so both the shop and the item may be missing
    // from here on.
    LimitedShopEvent* shop = EventMgr::instance()->getValidLimitedShopEvent();
    const int id = json::number(attachmentOf(value), "shop_id");
    const auto* bought = shop ? findEntry(shop->items, id, &LimitedShopEventItem::id) : nullptr;
    // Event money is the one kind credited here, through award(), and it has a message of its own.
    // Other goods are left to mail and wallet.
    const bool isEventMoney = bought && bought->productType == "EVENT_CURRENCY";
    if (isEventMoney)
        award({.type = bought->productType, .id = bought->productId, .value = bought->productValue},
              {.isCountedAtOnce = true});
    // Runs even when the item was not found, so an accepted purchase is acknowledged after the
    // shop has ended. The effect waits for the answer to the box, and the stage is looked up again
    // then because it may be gone by that time.
    fetchPurchase(isEventMoney ? "TSURI_BUY" : "JEWEL_EXCHANGE_COMPLETE", [] {
        if (Stage::g_stage)
            Stage::g_stage->showLimitedShopEffect();
    });
}

void Comm::processLimitedShopMissionReward(Json::Value& value)
{
    // The callback leaves its own argument aside and gives setCurrency the whole result list of
    // the reply. It answers false when the shop has ended.
    confirmEach(__func__, value, {}, [&](const Json::Value&) {
        LimitedShopEvent* shop = EventMgr::instance()->getValidLimitedShopEvent();
        if (shop)
            shop->setCurrency(json::list(value, "result_list"));
        return shop != nullptr;
    });
}

void Comm::processEventBuildingResidentPoll(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processEventBuildingResidentKeep(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processEventBuildingShopBuy(Json::Value& value)
{
    // A refused purchase stops here, before any message or refresh.
    if (!confirm(__func__, value, {"EventBuildingShop Cost Buy failure."}))
        return;
    // The goods are not looked up, so the message is the same for all of them, and nothing follows
    // the box.
    fetchPurchase("TSURI_BUY");
    if (Stage::g_stage)
        Stage::g_stage->refreshCurUI();
}

void Comm::processEventBuildingShopNotice(Json::Value& value)
{
    // The tap on the shopkeeper has set the flag on the event already, so there is nothing to
    // store.
    confirm(__func__, value);
}

void Comm::processBillboardReset(Json::Value& value)
{
    // Stores the new billboard and sets the refresh time to 0 for a good result.
    const auto take = [](const Json::Value& result) {
        RoadsideShopMgr::instance()->setBillboard(result);
        RoadsideShopMgr::instance()->setRefreshTime(0);
    };
    // The screen is redrawn once, after the results have been taken, and not for each of them.
    if (confirmEach(__func__, value, {}, take) && Stage::g_stage)
        Stage::g_stage->refreshBillboardUI(true, true);
}

// --- Mystery objects ---------------------------------------------------------------------------------------

void Comm::processMysteryObjectRewardGet(Json::Value& value)
{
    // confirm has to stand first in the test. With the stage first, a reply that arrives without
    // one would not be checked at all.
    if (confirm(__func__, value) && Stage::g_stage)
        Stage::g_stage->refreshMysteryObjectEvent(true);
}

void Comm::processMysteryObjectOthersRewardGet(Json::Value& value)
{
    // Objects of other players belong to the same event screen as the player's own, so the refresh
    // is the same.
    if (confirm(__func__, value) && Stage::g_stage)
        Stage::g_stage->refreshMysteryObjectEvent(true);
}

void Comm::processMysteryPayObjectRewardGet(Json::Value& value)
{
    // The pay objects have a refresh of their own; the order of the test matters here as well.
    if (confirm(__func__, value) && Stage::g_stage)
        Stage::g_stage->refreshMysteryPayObjectEvent(true);
}

void Comm::processMysteryPayObjectOthersRewardGet(Json::Value& value)
{
    if (confirm(__func__, value) && Stage::g_stage)
        Stage::g_stage->refreshMysteryPayObjectEvent(true);
}

// --- The raid and its counters -----------------------------------------------------------------------------

void Comm::processBattleCombatStart(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processBattleCombatEnd(Json::Value& value)
{
    // The manager hears of the end only when the server has accepted it.
    if (confirm(__func__, value))
        BattleCombatMgr::instance()->onBattleCombatEnd();
}

void Comm::processBattleCombatResidentSet(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processEventShareDataCompose(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processGetEventShareData(Json::Value& value)
{
    // The callback returns nothing, so unlike those of the missions it cannot turn a result down;
    // it only passes the list on to the inventory.
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        InventoryMgr::instance()->setUserEventShareData(json::list(result, "user_event_share_data_list"));
    });
}

// --- Rankings ----------------------------------------------------------------------------------------------

void Comm::processRankingGet(Json::Value& value)
{
    // Ends the wait before the result is known, so that a refused ranking does not leave the
    // player waiting.
    endWait();
    // A ranking is only looked at, and the game has changed nothing beforehand. That is why this
    // uses checkEach and answers a refusal with a message, where the handlers above use confirm.
    const bool isGood = checkEach(__func__, value, {}, [](const Json::Value& result) {
        // Each result names its own event, so one reply can serve several. A result whose event is
        // no longer found is skipped, and the others are still taken.
        if (RankingInfo* event = RankingInfo::find(json::number(result, "event_id")))
            takeRanking(*event, json::member(result, "ranking"));
    });
    if (!isGood)
        MsgBox::show(STR::get("REQUEST_REFUSED"));
}
