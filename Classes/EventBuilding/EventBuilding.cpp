/*
 * Binds a worker building to one event, whose id beginEnd() notes in m_eventId. Making, gathering
 * and touches go through event(), which gives nothing once another event runs, while endWork()
 * clears workers, queue and bought places and forgets the id. A touch passes the unlock level and
 * the opening scene before it reaches the worker's head or the building itself. Gathered products
 * go through handOut() into the purse of the noted event, raised by the bonuses that ability()
 * adds up.
 */
#include "EventBuilding/EventBuilding.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "EventBuilding/EventBuildingShopNPC.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/BuyItemUI.h"
#include "Hud/IconUtil.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/neededCount.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/ObjectBalloon.h"
#include "Modes/Flight.h"
#include "Residents/Resident.h"
#include "Toolkit/InfoUI.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

namespace {

// The steps are compared by size, so the opening must have the higher number: a player at 101 has
// yet to see it.
constexpr int kShownByCamera = 101; // steps of the event's tutorial
constexpr int kOpened = 201;

constexpr int kPlacesLeft = 1; ///< for workers, until the next event
constexpr float kCloseUpZoom = 0.4f;
constexpr float kFlightWait = 0.1f;

EventBuildingEvent* runningEvent()
{
    return EventMgr::instance()->getValidEventBuildingEvent();
}

// The member is emptied before the node is detached, so calling this again does nothing.
template <class T>
void takeAway(Weak<T>& node)
{
    if (const auto gone = std::exchange(node, nullptr))
        gone->removeFromParent();
}

} // namespace

EventBuilding::EventBuilding()
{
    setVisible(false);
}

EventBuilding::~EventBuilding()
{
    // The keeper is a child of the map and not of this building, so it would stay behind.
    takeAway(m_keeper);
}

// --- With its event ----------------------------------------------------------------------------------------

void EventBuilding::beginEnd(bool begins)
{
    setVisible(begins);
    // A beginning without a valid event is treated as an end.
    const EventBuildingEvent* event = begins ? runningEvent() : nullptr;
    if (!event) {
        takeAway(m_keeper);
        takeAway(m_notice);
        return endWork();
    }
    // When event 6 follows 5, endWork() reports 5 as finished before 6 is noted. A repeated call
    // for the same event leaves the work alone.
    if (m_eventId != 0 && m_eventId != event->eventId)
        endWork(); // one event has followed on another
    m_eventId = event->eventId;
    showKeeper();
    // On a visit there is just the building and its keeper; places and notices belong to the
    // player's own home.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // The server tells the places at the login, and the event may have begun since.
    setWorkerSlotCount(std::max(workerSlotCount(), m_object ? m_object->getMinResidentSlotCount() : 0));
    showNotice(*event);
    // gatherItem() raises this flag; here the box is shown again, for instance by a keeper who has
    // just been created.
    if (m_keeper && event->shopNoticeFlag == EventBuildingEvent::NoticeShown)
        m_keeper->showItemBox();
}

EventBuildingEvent* EventBuilding::event() const
{
    // Unlike runningEvent(), this asks for the very event that the building was shown for. Between
    // the change of events and the next beginEnd(), the two differ.
    EventBuildingEvent* running = runningEvent();
    return running && running->eventId == m_eventId ? running : nullptr;
}

void EventBuilding::showKeeper()
{
    // beginEnd() may come many times during one event, and one keeper is enough.
    if (m_keeper || !m_map)
        return;
    const auto keeper = Actor::load<EventBuildingShopNPC>("event_building_shop_00001");
    if (!keeper)
        return logAssert("EventBuildingShopNPC is not exist.");
    m_keeper = keeper;
    m_map->addObject(keeper);
    keeper->idle();
}

void EventBuilding::showNotice(const EventBuildingEvent& event)
{
    // The notice invites to the opening scene, so it is left out once that is noted, and while the
    // building is locked.
    if (m_notice || event.getTutorialStep() >= kOpened || !isUnlocked())
        return;
    m_notice = ResidentReward::over(m_noticePos, {}, "m_notice creation failure.");
    if (m_notice)
        m_notice->open();
}

void EventBuilding::endWork()
{
    // Visiting another home must neither send the workers away nor report an event as finished.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // Paying for the missing ingredients makes no sense once the event is over.
    if (const auto dialog = std::exchange(m_shortfall, nullptr))
        dialog->close();
    clearQueue(); // first, or the server would hear of what the workers have finished
    for (Resident* worker : workers())
        removeWorker(worker);
    // Bought places for products go: the count falls back to the object's minimum.
    if (m_object)
        setSlotCount(m_object->slotMin);
    // Three places become one, while none stays none.
    setWorkerSlotCount(std::min(workerSlotCount(), kPlacesLeft));
    // The id is cleared as it is read, so a second end tells the server nothing.
    if (const int ended = std::exchange(m_eventId, 0))
        Comm::instance()->eventFinish(ended);
}

void EventBuilding::moveCamera(float seconds)
{
    EventBuildingEvent* event = runningEvent();
    if (!event || !m_map || !parent())
        return;
    m_map->setZoom(kCloseUpZoom);
    m_map->centerToNode(parent()->toWorld(position()), {}, 0, seconds);
    // Noted here and told to the server as well, like the later step in playOpening().
    event->updateTutorial(kShownByCamera);
    Comm::instance()->eventTutorialUpdate(event->eventId, kShownByCamera);
}

// --- Touches -----------------------------------------------------------------------------------------------

void EventBuilding::onTouched(Touch* touch)
{
    EventBuildingEvent* running = event();
    if (!running || !EnvMgr::instance()->residentsLoaded)
        return;
    if (!isUnlocked())
        return BuildingUnlockInfoUI::showBeside(this);
    // A touch is used up only if the scene really starts; otherwise it goes on to the head or the
    // building.
    if (playOpening(*running))
        return;
    if (m_head && m_head->isSelected(touch->location()))
        onHeadTouched(touch->location());
    else
        Building::onTouched(touch);
}

bool EventBuilding::isUnlocked() const
{
    return InventoryMgr::instance()->getLevel() >= kUnlockLevel;
}

bool EventBuilding::playOpening(EventBuildingEvent& event)
{
    // Once the step is noted, this returns false from then on, so the scene is tried at a single
    // touch for each event.
    if (event.getTutorialStep() >= kOpened)
        return false;
    event.updateTutorial(kOpened); // also if he knows the scene from an earlier fair
    Comm::instance()->eventTutorialUpdate(event.eventId, kOpened);
    takeAway(m_notice);
    return TutorialMgr::playCutscene("OPEN_EVENT_BUILDING", "event_cutscene/open_event_building_%s.json");
}

void EventBuilding::onHeadTouched(Point world)
{
    // While anything is in the queue, a touch on the head only explains the state. The worker's
    // window opens when the queue is empty.
    if (!queue().empty())
        InfoUI::say(world, STR::get(getRemainTime() > 0 ? "TOBBIN_SLOT_PRODUCING" : "TOBBIN_SLOT_LOCKED"));
    else if (const auto present = workers(); !present.empty())
        Stage::g_stage->openEventBuildingInfoUI(present.front());
}

void EventBuilding::playTouchSound()
{
    MapObject::playTouchSound(); // nobody is heard at work
}

bool EventBuilding::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

// --- Its goods ---------------------------------------------------------------------------------------------

bool EventBuilding::makeItem(Item* item, bool payWithGems, bool confirmRare)
{
    if (!isAtWork())
        return false;
    const bool isMade = WorkerBuilding::makeItem(item, payWithGems, confirmRare);
    // A refused order may have opened the dialog that sells what is missing. It is kept so that
    // endWork() can close it; an order that succeeds forgets it.
    m_shortfall = isMade ? nullptr : Stage::g_stage->shown<BuyItemUI>();
    return isMade;
}

bool EventBuilding::gatherItem(bool showFullNotice)
{
    // Asked before the base class gathers, so that products stay put when their event is over.
    EventBuildingEvent* running = event();
    if (!running || !Building::gatherItem(showFullNotice))
        return false;
    // The first gathering of the event moves the flag on, so later ones do not show the box again.
    // Without a keeper the flag stays, and the next gathering tries once more.
    if (m_keeper && running->shopNoticeFlag == EventBuildingEvent::NothingGathered) {
        m_keeper->showItemBox();
        running->shopNoticeFlag = EventBuildingEvent::NoticeShown;
    }
    return true;
}

std::string EventBuilding::productIcon(const Item& product) const
{
    const EventBuildingEvent* event = runningEvent();
    return event ? IconUtil::getEventCurrency(event->getItemToCurrency(product.id), false)
                 : product.iconFile();
}

bool EventBuilding::canHandOut(Item*, bool)
{
    return true; // a purse is never full
}

void EventBuilding::handOut(Item* product)
{
    // It may have ended since gatherItem() looked, and the purse is still that event's.
    auto* event = dynamic_cast<EventBuildingEvent*>(EventMgr::instance()->getEventById(m_eventId));
    if (!event)
        return;
    const EVENT_CURRENCY_TYPE currency = event->getItemToCurrency(product->id);
    const int amount = neededCount(product->makeCount, ability(kGatherItem));
    // The purse is filled at once; the flight that follows only shows it.
    event->addCurrency(currency, amount);

    Stage* stage = Stage::g_stage;
    // Without the HUD there is no icon to aim at, and the zero point serves as the target.
    const Point purse = stage->moneyHUD() ? stage->moneyHUD()->getCoinIconWorldPos() : Point{};
    stage->showEventCurrencyEffect(getOutputPos(), Flight::target(stage, purse), currency, amount,
                                   kFlightWait);
    if (product->makeExp > 0)
        stage->showExpEffect(getOutputPos(), product->makeExp, 0);
}

// --- Its workers -------------------------------------------------------------------------------------------

int EventBuilding::ability(const char* effectType) const
{
    const EventBuildingEvent* event = runningEvent();
    if (!event || !m_object)
        return 0;
    // Matching bonuses are added up: workers with 10 and 15 give 25, and one worker with two
    // entries for the same effect brings both. Without an event or a match the result is 0.
    int total = 0;
    for (const Resident* worker : workers())
        for (const EventBuildingResidentBonus& bonus : event->residentBonuses)
            if (bonus.objectId == m_object->id && bonus.residentId == worker->residentId() &&
                bonus.effectType == effectType)
                total += bonus.effectValue;
    return total;
}

void EventBuilding::calcTimeDecreaseRate()
{
    // The sign turns around, because bonuses that shorten the work are negative: -20 becomes a
    // decrease of 20. A sum of -130 is cut to 100, and a positive one gives a negative rate.
    m_timeDecreaseRate = std::min(-ability(kMakeTime), 100);
}

void EventBuilding::showAtWork(Resident&)
{
    showHead(); // he is inside, and brings nothing else
}

void EventBuilding::removeWorker(Resident* resident)
{
    // The base class comes first, so that showHead() no longer finds the one who leaves.
    WorkerBuilding::removeWorker(resident);
    showHead();
}

void EventBuilding::showHead()
{
    // The old head goes before anything is looked up, so none is left when the last worker has
    // gone.
    takeAway(m_head);
    const auto present = workers();
    const ResidentInfo* shown = present.empty() ? nullptr : present.back()->info();
    if (!shown)
        return;
    const auto head = ObjectBalloon::createFromUIFile<ObjectBalloon>("event_building_balloon");
    if (!head)
        return logAssert("m_eventBuildingBalloon creation failure.");
    m_talkPos->addChild(head);
    head->playByImageName(shown->uiFile + "_icon.png");
    m_head = head;
}

void EventBuilding::sendWorker(int residentId, bool comes)
{
    // Poll goes out for one who comes and Keep for one who leaves, both with this building's
    // action id.
    if (comes)
        Comm::instance()->eventBuildingResidentPoll(residentId, m_clientActionId);
    else
        Comm::instance()->eventBuildingResidentKeep(residentId, m_clientActionId);
}
