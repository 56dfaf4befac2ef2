// The stage: events begin and end. Each refresher makes the farm fit its event as that is now, and has one
// timer, which calls it again at the next change. Nothing looks at the events in between.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "EventBuilding/EventBuildingProductUI.h"
#include "EventBuilding/EventBuildingShop.h"
#include "Events/BillboardEvent.h"
#include "Events/EventMgr.h"
#include "Events/EventPresences.h"
#include "Events/OrderEvents.h"
#include "Events/eventEnd.h"
#include "GemShop/GemPackageEvents.h"
#include "Growing/FruitTree.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoUI.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "MiniEvents/ComposeUI.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Mystery/MysteryEvents.h"
#include "Mystery/MysteryObjectShowUI.h"
#include "Orders/MassOrderUI.h"
#include "Orders/NPCOrderUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/Train.h"
#include "Orders/orderRequests.h"
#include "Progress/Level.h"
#include "Ranking/BattleRankingUI.h"
#include "Ranking/ContributionMgr.h"
#include "Ranking/RankingUI.h"
#include "Residents/ResidentMgr.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/LoginStampUI.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Shops/LimitedShop.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopEventMissionUI.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"
#include "Shops/SecretShopMissionUI.h"
#include "Shops/SecretShopUI.h"
#include "Toolkit/SimpleTimer.h"

#include <algorithm>
#include <utility>

namespace {

// Compared with >=, so a laboratory that has no event yet stays shut at step 100 and is set up at
// 101. The puzzle's step is compared with <: at 200 the alarm is still asked for, at 201 only if
// there is a currency to view.
constexpr int kComposeIntroduced = 101; // steps of their tutorials
constexpr int kPuzzleIntroduced = 201;
/// A timer's delay is a float, which counts single seconds up to here. A later change takes several turns.
constexpr std::int64_t kLongestWait = 1 << 23;

// These outlast a visit, so that an end is also told when it came meanwhile.
bool& g_boardEventWasRunning = classWide(false);
// Set whenever a refresh at the player's own home sees the event, and taken back by the first one
// there that does not, so the end is handled once.
bool& g_orderRewardEventStarted = classWide(false);

const EventMgr& events()
{
    return *EventMgr::instance();
}

/// A negative time stands for none.
std::int64_t sooner(std::int64_t one, std::int64_t other)
{
    // With one time missing, the maximum picks the other: -1 and 40 give 40. With both missing the
    // result stays negative, and callAgain then sets no timer. 30 and 40 give 30.
    return one < 0 || other < 0 ? std::max(one, other) : std::min(one, other);
}

/// A second after the change, to be sure that it has come.
template <class... Arguments>
void callAgain(Stage* stage, std::int64_t seconds, const char* name, void (Stage::*refresher)(Arguments...),
               Arguments... arguments)
{
    // A change due in 0 seconds calls after 1. One due in 10,000,000 is cut to 8,388,608 and calls
    // after 8,388,609; the refresher then asks for the time again and waits for the rest. The
    // arguments are copied into the timer's function, so the later call gets the same ones.
    if (seconds >= 0)
        SimpleTimer::instance()->addTimer(
            stage, static_cast<float>(std::min(seconds, kLongestWait) + 1),
            [=] { (stage->*refresher)(arguments...); }, name);
}

/// For what has ended while the player was looking at it.
template <class... Screens>
void closeAndTell(const Stage& stage)
{
    // The results are added up rather than joined with ||, which would stop at the first screen
    // that closed and leave the others up. However many close, the notice is asked for once.
    const auto close = [](UILayer* screen) { return screen && screen->close(); };
    if ((close(stage.shown<Screens>()) + ...) > 0)
        tellEventIsOver();
}

void requestTrainOrder(const Stage& stage)
{
    if (InventoryMgr::instance()->getLevel() >= kTrainLevel && stage.isTrainStationOpened())
        Comm::instance()->getOrderMass({EnvMgr::instance()->homeUserId});
}

/// True when the player was looking at a visitor's order, which is closed.
bool renewTrainAndVisitorOrders(Stage& stage)
{
    // Both requests go out whatever is on the screen; the result speaks only of the visitor's
    // order.
    requestTrainOrder(stage);
    requestVisitorOrders(InventoryMgr::instance()->getLevel());
    if (!stage.shown<NPCOrderUI>())
        return false;
    stage.closeCurUI();
    return true;
}

/// He greets a player who has not met him, which a file tells. False when he is there already, or cannot
/// come.
template <class Npc>
bool letCome(Stage& stage, Weak<Npc>& npc, const char* metFile)
{
    // Nothing is loaded while npc still points to somebody, so a refresher may call this on each
    // turn without bringing a second one.
    const Ref<Npc> loaded = !npc && stage.mapLayer() ? Npc::load() : nullptr;
    if (!loaded)
        return false;
    // The weak pointer does not keep him alive; the Ref does so for the length of this method.
    npc = loaded.get();
    stage.mapLayer()->addObject(loaded);
    if (FileMgr::instance()->isExist("", metFile))
        loaded->idle();
    else
        loaded->hello();
    return true;
}

// Forgets him before he says goodbye, so a second call finds nobody and returns false, and letCome
// may load a new one.
template <class Npc>
bool sendAway(Weak<Npc>& npc)
{
    const auto leaving = std::exchange(npc, nullptr);
    if (leaving)
        leaving->bye();
    return leaving;
}

/// Seconds until more objects are due; negative when that is not known.
std::int64_t untilRegrowth(const auto& event, bool request)
{
    if (request)
        return Comm::instance()->userEventGet(event.eventId), -1; // its reply calls the refresher
    // Own objects and those on another's farm have separate records. With nextRegenTime at 1000
    // and the server at 940 the result is 60; at 1000 or later it is -1, so a time already reached
    // sets no timer.
    const EnvMgr* env = EnvMgr::instance();
    const std::int64_t ahead =
        (env->isOwnHome() ? event.m_data : event.m_dataOthers).nextRegenTime - env->serverNow();
    return ahead > 0 ? ahead : -1;
}

/// Null when it cannot be made.
PuzzleEventObject* placePuzzleBoard(Stage& stage, MapLayer& map)
{
    // The board is missing when the data has no such object, or when the object made from it is of
    // another class.
    Object* kind = DataMgr::instance()->getObject("event_puzzle_npc");
    auto* board = kind ? dynamic_cast<PuzzleEventObject*>(stage.addMapObject(false, kind, {})) : nullptr;
    if (board)
        board->settleAt(map.tileAt(map.getEventBuildingPoint(MapLayer::EVENT_BUILDING_PUZZLE)),
                        EnvMgr::instance()->serverNow());
    return board;
}

// Only the waiting train is dressed for a ranking, but both are undressed, since one that was
// dressed while waiting may have left since.
void dressTrains(bool forRanking)
{
    const OrderMgr* orders = OrderMgr::instance();
    Train* waiting = orders->m_orderMass.m_train;
    if (forRanking && waiting)
        waiting->startRankingEvent();
    for (Train* train : {waiting, orders->m_leavingTrain.get()})
        if (!forRanking && train)
            train->stopRankingEvent();
}

} // namespace

// --- Orders and rankings -----------------------------------------------------------------------------------

void Stage::refreshBillboardEvent()
{
    // Without a map, or with another object in that place, host is null. The rest still runs, so
    // the trains, the screens and the timer are kept up.
    const MapLayer* map = expectMap();
    auto* host = map ? dynamic_cast<BillboardEvent*>(map->m_billboardEvent) : nullptr;
    const bool isRanking = events().getValidRankingEvent();
    // A ranking that can only be viewed still counts as running for the board, but not for the
    // trains, which follow isRanking alone.
    const bool runs =
        isRanking || events().getValidAnyOrderCountEvent() || events().getValidRankingViewEvent();
    // The exchange comes first in the condition, so the flag is renewed on each call. From running
    // to not running gives true once; the next call finds false stored and gives false.
    const bool hasEnded = std::exchange(g_boardEventWasRunning, runs) && !runs;
    if (hasEnded && host)
        host->showEventFinished();
    if (auto* train = shown<MassOrderUI>(); train && (runs || hasEnded))
        train->refresh();
    if (hasEnded)
        closeWithNotice(shown<RankingUI>());
    dressTrains(isRanking);
    if (host)
        host->setIdleState();
    callAgain(this, sooner(events().getOrderCountEventRefreshTime(), events().getRankingEventRefreshTime()),
              "refreshBillboardEvent", &Stage::refreshBillboardEvent);
}

void Stage::refreshContributionEvent()
{
    if (events().getValidContributionEvent() || events().getValidContributionViewEvent()) {
        ContributionMgr::instance()->set();
    } else {
        // This branch runs on each refresh without an event, not only on the one at the end;
        // closing does nothing when the screen is not up.
        closeContributionUI();
        ContributionMgr::instance()->showEventFinished();
    }
    callAgain(this, events().getContributionEventRefreshTime(), "refreshContributionEvent",
              &Stage::refreshContributionEvent);
}

void Stage::refreshOrderRewardEvent()
{
    const int level = InventoryMgr::instance()->getLevel();
    const bool isHome = EnvMgr::instance()->isOwnHome();
    if (OrderRewardEvent* event = events().getValidOrderRewardEvent(); isHome && event) {
        // The mark lies in the event itself, so its first refresh at home asks for new orders and
        // later ones do not ask again.
        if (!std::exchange(event->ordersRefreshed, true)) {
            renewTrainAndVisitorOrders(*this);
            requestBoardOrders(level);
        }
        g_orderRewardEventStarted = true;
    } else if (isHome && std::exchange(g_orderRewardEventStarted, false)) {
        // The orders are renewed in any case, but the player is told only if a visitor's order was
        // closed under his eyes. On another's farm isHome fails before the exchange, so the flag
        // waits for the next refresh at home.
        if (renewTrainAndVisitorOrders(*this))
            tellEventIsOver();
    }
    callAgain(this, events().getOrderRewardEventRefreshTime(), "refreshOrderRewardEvent",
              &Stage::refreshOrderRewardEvent);
}

void Stage::refreshMassOrderBonus()
{
    // Leaving here skips callAgain as well, so away from home no new timer is set and the next
    // call has to come from elsewhere.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    if (const MassOrderBonusEvent* event = events().getValidMassOrderBonusEvent())
        showMassOrderBonus(event->rewardable, event->iconImage);
    else
        hideMassOrderBonus();
    callAgain(this, events().getMassOrderBonusEventRefreshTime(), "refreshMassOrderBonus",
              &Stage::refreshMassOrderBonus);
}

// --- Shops -------------------------------------------------------------------------------------------------

void Stage::refreshSecretShopEvent()
{
    SecretShopMgr* shop = SecretShopMgr::instance();
    const SecretShopEvent* event = events().getValidSecretShopEvent();
    // Compared before set or reset is called, while the shop still has the id from before this
    // refresh. With 7 in the shop, an event 8 closes the screens of 7 first; 7 again leaves them
    // open.
    if (!event || event->eventId != shop->eventId) // one may follow another at once
        closeAndTell<SecretShopBuyPopup, SecretShopUI, SecretShopMissionUI>(*this);
    if (event) {
        shop->set();
        moveEventCamera();
    } else {
        shop->reset();
    }
    requestTrainOrder(*this);
    LimitedShopMissionMgr::instance()->noticeReset();
    callAgain(this, events().getSecretShopEventRefreshTime(), "refreshSecretShopEvent",
              &Stage::refreshSecretShopEvent);
}

void Stage::refreshLimitedShopEvent()
{
    const LimitedShopEvent* event = events().getValidLimitedShopEvent();
    const int id = event ? event->eventId : 0;
    // The exchange stands on the left so that the id is stored in every case. From 5 to 5 nothing
    // closes; from 5 to 6 or to 0 the screens do. From 0 to 5 the call is made too, but tells
    // nothing unless a screen was up.
    if (std::exchange(farmState<EventPresences>().limitedShopId, id) != id || !event)
        closeAndTell<LimitedShopBuyPopup, LimitedShop, LimitedShopEventMissionUI>(*this);
    if (event)
        Comm::instance()->userEventGet(event->eventId);
    else
        ResidentMgr::instance()->eventRewardEventEnd();
    if (m_level)
        m_level->refreshLimiteShopBtn();
    callAgain(this, events().getLimitedShopEventRefreshTime(), "refreshLimitedShopEvent",
              &Stage::refreshLimitedShopEvent);
}

void Stage::refreshEventBuildingEvent()
{
    if (EnvMgr::instance()->isUnclesHome())
        return;
    Weak<EventBuilding>& building = farmState<EventPresences>().eventBuilding;
    const EventBuildingEvent* event = events().getValidEventBuildingEvent();
    const int id = event ? event->eventId : 0;
    // A last id of 0 means that no event was seen on this farm before, so 0 to 5 closes nothing,
    // while 5 to 6 and 5 to 0 do.
    const int last = std::exchange(farmState<EventPresences>().eventBuildingId, id);
    if (last != 0 && last != id) { // one may follow another at once
        closeAndTell<EventBuildingProductUI, EventBuildingShopBuyPopup>(*this);
        // The shop waits until the notice is read. If the popups have just put one up,
        // closeWithNotice gets no second one and closes the shop at once.
        closeWithNotice(shown<EventBuildingShop>());
    }
    if (event && m_mapLayer) {
        // Looked up anew on each refresh; an object that is missing or of another class gives
        // null, and only beginEnd is left out then.
        building = dynamic_cast<EventBuilding*>(m_mapLayer->getMapObjectByObjectId(event->buildingObjectId));
        if (building)
            building->beginEnd(true);
        moveEventCamera();
    } else if (!event) {
        // The pointer is emptied along with the goodbye, so later refreshes without an event do
        // not end the building again.
        if (const auto ended = std::exchange(building, nullptr))
            ended->beginEnd(false);
    }
    callAgain(this, events().getEventBuildingEventRefreshTime(), "refreshEventBuildingEvent",
              &Stage::refreshEventBuildingEvent);
}

void Stage::refreshTargetPackageEvent()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    Weak<PackageEventNPC>& pedlar = farmState<EventPresences>().packageEventNPC;
    if (TargetPackageEvent* event = events().getValidTargetPackageEvent()) {
        event->setInheritanceData();
        refreshBanner();
        // True only when he has just come, so the camera does not move on each refresh. In the
        // same way the banner is renewed at the end only if he was there to be sent away.
        if (letCome(*this, pedlar, EventPresences::kPackageShownFile))
            moveEventCamera();
    } else if (sendAway(pedlar)) {
        refreshBanner();
    }
    callAgain(this, events().getTargetPackageEventRefreshTime(), "refreshTargetPackageEvent",
              &Stage::refreshTargetPackageEvent);
}

// --- Games and surprises -----------------------------------------------------------------------------------

void Stage::refreshBingoEvent()
{
    const BingoEvent* event = events().getValidBingoEvent();
    const int id = event ? event->eventId : 0;
    const int last = std::exchange(farmState<EventPresences>().bingoId, id);
    // From 4 to 5 or to 0 the card is closed and the manager reset; from 0 to 4 it is not. The
    // reset has to come before set below, or it would wipe what the new event has set up.
    if (!event || (last != 0 && last != id)) {
        if (BingoUI* card = shown<BingoUI>()) {
            card->close();
            tellEventIsOver();
        }
        BingoEventMgr::instance()->reset();
    }
    if (event)
        BingoEventMgr::instance()->set();
    callAgain(this, events().getBingoEventRefreshTime(), "refreshBingoEvent", &Stage::refreshBingoEvent);
}

void Stage::refreshGachaItemMixEvent()
{
    if (events().getValidGachaItemMixEvent())
        GachaItemMixEventMgr::instance()->set();
    else
        GachaItemMixEventMgr::instance()->reset();
    callAgain(this, events().getGachaItemMixEventRefreshTime(), "refreshGachaItemMixEvent",
              &Stage::refreshGachaItemMixEvent);
}

void Stage::refreshMysteryObjectEvent(bool request)
{
    const MysteryObjectEvent* event = events().getValidMysteryObjectEvent();
    if (!event) {
        hideAllMysteryObjects();
        closeWithNotice(shown<MysteryObjectShowUI>());
    }
    // The timer passes true, so the call at regrowth asks the server, and the one after the reply
    // can count the seconds. With regrowth in 60 and the event's change in 500, the next call
    // comes after 61. While the reply is awaited, only the event's own time counts.
    callAgain(
        this,
        sooner(event ? untilRegrowth(*event, request) : -1, events().getMysteryObjectEventRefreshTime()),
        "refreshMysteryObjectEvent", &Stage::refreshMysteryObjectEvent, true);
}

void Stage::refreshMysteryPayObjectEvent(bool request)
{
    const MysteryPayObjectEvent* event = events().getValidMysteryPayObjectEvent();
    if (!event) {
        hideAllMysteryPayObjects();
        closeWithNotice(shown<MysteryPayObjectShowUI>());
    }
    // Timed like the other mystery objects, but from its own event and under its own name, so that
    // the two do not share a timer.
    callAgain(
        this,
        sooner(event ? untilRegrowth(*event, request) : -1, events().getMysteryPayObjectEventRefreshTime()),
        "refreshMysteryPayObjectEvent", &Stage::refreshMysteryPayObjectEvent, true);
}

void Stage::refreshPuzzleEvent()
{
    Weak<PuzzleEventObject>& board = farmState<EventPresences>().puzzleEventObject;
    const PuzzleEvent* event = events().getValidPuzzleEvent();
    const int id = event ? event->eventId : 0;
    // The stored id is optional. On the first refresh it is empty, value_or gives the present id,
    // and nothing is reset. After that 0 is a state like any other, so 0 to 5 resets the currency
    // just as 5 to 6 does.
    if (std::exchange(farmState<EventPresences>().puzzleId, id).value_or(id) != id) { // while he plays
        closeWithNotice(shown<PuzzleEventUI>());
        // The next one counts only what is earned in it.
        InventoryMgr::instance()->setCurrency(CURRENCY_EVENT, 0, 0);
        // Asked for after the clearing, so that the zero does not overwrite the answer.
        Comm::instance()->getUserCurrency();
    }
    if (event) {
        // The board is made in the condition itself: an existing one is kept, and the camera moves
        // only for a new one. It has to stand before the alarm below, which looks for it in the
        // same farm state.
        if (!board && m_mapLayer && (board = placePuzzleBoard(*this, *m_mapLayer)))
            moveEventCamera();
        if (event->getTutorialStep() < kPuzzleIntroduced || event->getViewCurrency() != EVENT_CURRENCY_NONE)
            showPuzzleEventAlarm();
    } else if (const auto ended = std::exchange(board, nullptr)) {
        ended->removeFromMap();
    }
    callAgain(this, events().getPuzzleEventRefreshTime(), "refreshPuzzleEvent", &Stage::refreshPuzzleEvent);
}

void Stage::refreshComposEvent()
{
    const ComposeEvent* compose = events().getValidComposeEvent();
    const bool runs = compose || events().getValidBattleRankingViewEvent();
    const bool ran = std::exchange(farmState<EventPresences>().hasLaboratory, runs);
    ComposeEventMgr& laboratory = *ComposeEventMgr::instance();
    // Kept from before set and reset, to see below whether either has changed the event.
    const int before = laboratory.eventId();
    // Reads as (before != 0 || !compose) ? runs : step reached. A laboratory in use, or a ranking
    // left to view, follows runs; a first event waits for step 101, and until then neither branch
    // is taken. The step is read only when compose is not null.
    if (before != 0 || !compose ? runs : compose->getTutorialStep() >= kComposeIntroduced) {
        laboratory.set();
    } else if (ran && !runs) {
        closeWithNotice(shown<BattleRankingUI>());
        laboratory.reset();
    }
    if (before != 0 && laboratory.eventId() != before)
        closeWithNotice(shown<ComposeUI>()); // the next one may ask for other things
    callAgain(this,
              sooner(events().getBattleRankingEventRefreshTime(), events().getComposeEventRefreshTime()),
              "refreshComposEvent", &Stage::refreshComposEvent);
}

// --- Rewards for being there -------------------------------------------------------------------------------

void Stage::refreshResidentEventReward()
{
    if (const ResidentRewardEvent* event = events().getValidResidentRwardEvent())
        Comm::instance()->userEventGet(event->eventId);
    else
        ResidentMgr::instance()->eventRewardEventEnd();
    // This timer's name differs from the method's, so a search for one does not find the other.
    callAgain(this, events().getResidentRewardEventRefreshTime(), "refreshResidentRewardEvent",
              &Stage::refreshResidentEventReward);
}

void Stage::refreshLoginStampEvent()
{
    const LoginStampEvent* card = events().getValidLoginStampEvent();
    if (!card)
        closeAndTell<LoginStampUI>(*this);
    if (m_level)
        m_level->refreshLoginStampBtn();
    // Comes after the button is refreshed, and only turns the mark on; a card without a pending
    // stamp leaves it to the button.
    if (m_level && card && card->hasPendingStamp())
        m_level->showLoginStampNewMark(true);
    callAgain(this, events().getLoginStampEventRefreshTime(), "refreshLoginStampEvent",
              &Stage::refreshLoginStampEvent);
}

void Stage::refreshWelcomeMissionEvent()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    Weak<WelcomeMissionNPC>& host = farmState<EventPresences>().welcomeMissionNPC;
    // An event with less than a second left counts as over, even if it is still given as valid.
    if (const EventInfo* event = events().getValidWelcomeMissionEvent();
        !event || event->getRemainTime() < 1) {
        sendAway(host);
    } else if (letCome(*this, host, EventPresences::kWelcomeShownFile)) {
        // Reached only when he has just come, so missions completed while he stands there do not
        // raise the alarm from here.
        if (WelcomeMissionMgr::instance()->isMissionComplete())
            host->showAlarm(true);
        moveEventCamera();
    }
    callAgain(this, events().getWelcomeMissionEventRefreshTime(), "refreshWelcomeMissionEvent",
              &Stage::refreshWelcomeMissionEvent);
}

// --- At the first sight of the farm ------------------------------------------------------------------------

void Stage::refreshAbnormalObject()
{
    // Unlike the refreshers above, this one sets no timer: the trees are looked at once for each
    // call.
    if (!m_mapLayer)
        return;
    for (MapObject* object :
         std::vector(m_mapLayer->getMapObjects())) // a tree may change its look, and so the list
        if (auto* tree = dynamic_cast<FruitTree*>(object))
            tree->fixState();
}
