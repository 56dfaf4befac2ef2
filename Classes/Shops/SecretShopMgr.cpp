/*
 * Runs the secret shop on the client: it places the keeper, counts deeds, stamps missions and
 * follows a purchase while it is placed. Missions, stamps and purchases live in the running
 * SecretShopEvent, which is looked up anew instead of being held; kept here are the event's id and
 * times, the keeper and the product in hand. set() comes first, since the files of stamps and seen
 * scenes are told apart by eventId. After that updateMission() raises the counts, isStamp() marks
 * the finished missions, and shopOpenCutscene() closes the mission screen and shows the shop's
 * start once.
 */
#include "Shops/SecretShopMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Farm/farmMap.h"
#include "House/Rooms/HouseMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMissionUI.h"
#include "Shops/SecretShopNPC.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

namespace {

constexpr const char* kKeeper = "event_secretshop_npc_00001";
constexpr const char* kOpeningFile = "UserClickedSecretShopOpen";
constexpr const char* kStartFile = "UserClickedSecretShopStart";
constexpr const char* kNewFile = "secretShopNew";
constexpr std::string_view kChain = "deco_link";
constexpr float kCameraSeconds = 1;
const std::string kLevel = "LEVEL_UP"; // reported with the level that is reached

SecretShopEvent* running()
{
    return EventMgr::instance()->getValidSecretShopEvent();
}

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
}

Json::Value readFile(const char* name)
{
    Json::Value content;
    json::parse(FileMgr::instance()->loadFile(name), content);
    return content;
}

void writeStamps(const SecretShopEvent& event)
{
    Json::Value content;
    content["eventid"] = event.eventId;
    content["mission_list"] = Json::arrayValue;
    for (const SecretShopEventMission& mission : event.missions) {
        Json::Value& entry = content["mission_list"].append(Json::objectValue);
        entry["mission_id"] = mission.missionId;
        entry["stamp"] = mission.stamped;
    }
    FileMgr::instance()->saveFile(SecretShopEvent::kStampFile, content.toStyledString());
}

bool isDone(const SecretShopEventMission& mission)
{
    // Goes by the present count, where isComplete() goes by a goal once reached. A server count
    // that falls from 5 to 4 with a goal of 5 leaves the mission complete but no longer done.
    return mission.progress >= mission.missionCount;
}

/// One that the screen has no row for needs no stamp.
bool awaitsStamp(const SecretShopEvent& event, const SecretShopEventMission& mission)
{
    // The row is the mission's distance from the start of the list, so the reference must point
    // into event.missions and not to a copy. With kMostRows at 3, the missions at 0 to 2 can wait
    // for a stamp, the one at 3 cannot.
    return !mission.stamped && &mission - event.missions.data() < SecretShopMissionUI::kMostRows;
}

bool isBought(const SecretShopEvent& event, const SecretShopEventProductList& product)
{
    return std::ranges::count(event.boughtProducts, product.id) > 0;
}

} // namespace

// --- The event and its guest -------------------------------------------------------------------------------

bool SecretShopMgr::set()
{
    const SecretShopEvent* event = running();
    if (!event) {
        ScreenLog::instance()->trace("no SecretShop(비밀 상점) event.");
        return false;
    }
    MapLayer* map = farmMap();
    if (!map) {
        logError("SecretShopMgr set error.");
        return false;
    }
    // eventId must stand before createStampFile(), which compares the file with it. At home the
    // stamps are then loaded ahead of missionComplteNotice(), which would otherwise call for
    // missions stamped long ago.
    eventId = event->eventId;
    m_startTime = event->startTime;
    m_endTime = event->endTime;
    createStampFile();

    const int level = InventoryMgr::instance()->getLevel();
    if (!m_npc && level >= event->conditionLevel) {
        if (const auto keeper = Actor::load<SecretShopNPC>(kKeeper)) {
            map->addObject(keeper);
            keeper->idle();
            m_npc = keeper;
        }
    }
    if (isAtHome()) {
        if (level > event->conditionLevel)
            showNpcNotice();
        loadStampData();
    }
    missionComplteNotice();
    return true;
}

void SecretShopMgr::reset()
{
    eventId = 0;
    m_startTime = m_endTime = 0;
    if (m_npc)
        m_npc->removeFromParent();
    m_npc = nullptr;
}

bool SecretShopMgr::hasEventStarted(std::int64_t seconds) const
{
    return now() + seconds >= m_startTime;
}

bool SecretShopMgr::hasEventEnded(std::int64_t seconds) const
{
    // The end itself still belongs to the event: with an end at 1000 and the clock at 990, asking
    // for 10 seconds ahead gives false, for 11 true.
    return m_endTime < now() + seconds;
}

void SecretShopMgr::cameraMoveDone()
{
    if (SecretShopEvent* event = running())
        event->cameraMoveDone = true;
}

// --- Missions ----------------------------------------------------------------------------------------------

void SecretShopMgr::updateMission(const std::string& type, int amount, const std::string& keyword)
{
    SecretShopEvent* event = running();
    // Collected with |=, which does not stop at the first mission that reports true, so one deed
    // goes to each that matches. LEVEL_UP brings the level itself, so only the difference is
    // added: at progress 5, level 8 adds 3.
    bool hasReached = false;
    if (event)
        for (SecretShopEventMission& mission : event->missions)
            if (!mission.isComplete() && mission.counts(type, keyword))
                hasReached |= mission.add(type == kLevel ? amount - mission.progress : amount);
    if (!hasReached)
        return;
    // This call is for the mission just reached. showNpcNotice() below acts as well as answers, so
    // it is asked only once all missions are complete and the player is at home.
    callPlayer();
    // On a neighbour's farm nobody calls; at home he does so when the player is back.
    if (isMissionComplete() && isAtHome() && showNpcNotice() && m_npc)
        m_npc->moveCamera(kCameraSeconds);
}

bool SecretShopMgr::isMissionComplete() const
{
    const SecretShopEvent* event = running();
    return event && std::ranges::all_of(event->missions, &SecretShopEventMission::isComplete);
}

bool SecretShopMgr::shopOpenState() const
{
    const SecretShopEvent* event = running();
    return event && std::ranges::all_of(event->missions, [event](const SecretShopEventMission& mission) {
               return isDone(mission) && !awaitsStamp(*event, mission);
           });
}

void SecretShopMgr::callPlayer()
{
    if (m_npc)
        m_npc->showNotice();
}

bool SecretShopMgr::showNpcNotice()
{
    const bool isDone = isMissionComplete();
    if (isDone ? hasSeen(kStartFile) : isOpeningSeen())
        return false;
    callPlayer();
    return true;
}

void SecretShopMgr::missionComplteNotice()
{
    const SecretShopEvent* event = running();
    if (event && std::ranges::any_of(event->missions, [event](const SecretShopEventMission& mission) {
            return isDone(mission) && awaitsStamp(*event, mission);
        }))
        callPlayer();
}

// --- Stamps ------------------------------------------------------------------------------------------------

void SecretShopMgr::createStampFile()
{
    // A file of another event is replaced; one of this event is left alone, so its stamps survive
    // a second set().
    if (json::number(readFile(SecretShopEvent::kStampFile), "eventid") != eventId)
        defaultStampFile();
}

void SecretShopMgr::defaultStampFile()
{
    const SecretShopEvent* event = running();
    if (!event)
        return;
    // Works on a copy, so that writing a blank file does not clear the stamps of the running
    // event.
    SecretShopEvent fresh = *event;
    for (SecretShopEventMission& mission : fresh.missions)
        mission.stamped = false;
    writeStamps(fresh);
}

void SecretShopMgr::loadStampData()
{
    SecretShopEvent* event = running();
    if (!event)
        return;
    const Json::Value file = readFile(SecretShopEvent::kStampFile);
    for (const Json::Value& entry : json::list(file, "mission_list"))
        for (SecretShopEventMission& mission : event->missions)
            if (mission.missionId == json::number(entry, "mission_id"))
                mission.stamped = json::flag(entry, "stamp");
}

void SecretShopMgr::saveStampData(bool stampAll)
{
    SecretShopEvent* event = running();
    if (!event)
        return;
    for (SecretShopEventMission& mission : event->missions)
        mission.stamped |= stampAll;
    writeStamps(*event);
}

bool SecretShopMgr::isStamp(int missionId)
{
    SecretShopEvent* event = running();
    SecretShopEventMission* mission =
        event ? findEntry(event->missions, missionId, &EventMission::missionId) : nullptr;
    // True means stamped before. False covers an unknown mission, one still short of its goal, and
    // the one stamped by this very call, so a caller who wants to tell them apart must check the
    // count first, as showAni() does.
    if (!mission || mission->stamped || !isDone(*mission))
        return mission && mission->stamped;
    mission->stamped = true;
    saveStampData(false);
    return false;
}

void SecretShopMgr::showNextStamp()
{
    if (auto* screen = Stage::g_stage ? Stage::g_stage->shown<SecretShopMissionUI>() : nullptr)
        screen->showStamp();
}

void SecretShopMgr::showMissionCompleteEffect()
{
    const auto effect = shopOpenState() ? SecretShopMissionEffect::createFromUIFile() : nullptr;
    if (effect)
        Stage::g_stage->presentOnTop(effect);
}

// --- Scenes, each once for an event ------------------------------------------------------------------------

bool SecretShopMgr::hasSeen(const char* file) const
{
    // The file holds the id of the last event whose scene was marked, so a new event makes the
    // scene unseen again without any clearing.
    return FileMgr::instance()->loadFile(file) == getEventIdToString();
}

void SecretShopMgr::markSeen(const char* file) const
{
    FileMgr::instance()->saveFile(file, getEventIdToString());
}

bool SecretShopMgr::isOpeningSeen() const
{
    return hasSeen(kOpeningFile);
}

void SecretShopMgr::markOpeningSeen()
{
    markSeen(kOpeningFile);
}

void SecretShopMgr::markStartSeen()
{
    markSeen(kStartFile);
}

void SecretShopMgr::shopOpenCutscene()
{
    if (hasEventEnded(0) || !Stage::g_stage)
        return;
    if (auto* screen = Stage::g_stage->shown<SecretShopMissionUI>())
        screen->close();
    if (hasSeen(kStartFile))
        return;
    // Marked before it plays, so a scene that is broken off does not come again.
    markStartSeen();
    TutorialMgr::playCutscene("START_SECRETSHOP", "event_cutscene/start_secretshop_%s.json");
}

// --- Purchases ---------------------------------------------------------------------------------------------

SecretShopEvent* SecretShopMgr::seller() const
{
    return dynamic_cast<SecretShopEvent*>(EventMgr::instance()->getEventById(m_sellerId));
}

void SecretShopMgr::beginPlacing(int product)
{
    buying = true;
    productId = product;
    // Kept apart from eventId, which set() or reset() may change while the object is still in the
    // hand.
    m_sellerId = eventId;
}

bool SecretShopMgr::isStillSelling() const
{
    // Asks for a running event first: with neither a running event nor a seller, two nulls would
    // compare equal.
    return running() && running() == seller();
}

bool SecretShopMgr::isSecretShopObject(int objectId)
{
    const SecretShopEvent* event = buying ? seller() : nullptr;
    if (!event || !findEntry(event->products, objectId, &SecretShopEventProductList::productId))
        return false;
    setItemId(objectId);
    return true;
}

void SecretShopMgr::setItemId(int objectId)
{
    const SecretShopEvent* event = seller();
    if (!event) {
        productId = -1;
        return;
    }
    const auto* selected = findEntry(event->products, productId, &SecretShopEventProductList::id);
    // Two products may sell the same object. If 3 and 7 both sell object 500 and 7 is selected, 7
    // stays; looking up by object alone could fall back to 3.
    if (selected && selected->productId == objectId)
        return;
    if (const auto* other = findEntry(event->products, objectId, &SecretShopEventProductList::productId))
        productId = other->id;
}

void SecretShopMgr::checkSecretShopBuyFlag(const Object* object)
{
    buying = object && object->code.find(kChain) != std::string::npos;
}

void SecretShopMgr::setBuyItemList(int product)
{
    SecretShopEvent* event = running();
    // A product already listed is passed over, so a repeated report neither grows the list nor
    // calls the player again.
    if (!event || isBuyItem(product))
        return;
    event->boughtProducts.push_back(product);
    const bool hasResident =
        std::ranges::any_of(event->products, [event](const SecretShopEventProductList& each) {
            return each.isResident() && isBought(*event, each);
        });
    if (!hasResident && leftBuyDeco() < 1)
        callPlayer();
}

bool SecretShopMgr::isBuyItem(int product) const
{
    const SecretShopEvent* event = running();
    return event && std::ranges::count(event->boughtProducts, product) > 0;
}

/// Below 0 once a resident has been bought, too. Other goods unlock nothing.
int SecretShopMgr::leftBuyDeco() const
{
    const SecretShopEvent* event = running();
    // Without an event, 1 keeps the resident locked, since the tests here are for less than 1.
    if (!event)
        return 1;
    int left = 0;
    for (const SecretShopEventProductList& product : event->products) {
        // The bools add as 0 or 1. Three objects with two bought give 1, the third purchase gives
        // 0, and a resident after it -1.
        left += product.isObject();
        left -= (product.isObject() || product.isResident()) && isBought(*event, product);
    }
    return left;
}

/// What stands on the farm or in the house has the price of its kind.
PriceList SecretShopMgr::getObjectPrice(const SecretShopEventProductList& product) const
{
    const ObjectKind* kind = nullptr;
    if (product.isObject())
        kind = DataMgr::instance()->getObject(product.productId);
    else if (product.productType == "HOUSE_OBJECT")
        kind = HouseMgr::instance()->getObject(product.productId);
    else
        return {product.price};
    return kind ? kind->getNextObjectPrices(false) : PriceList();
}

bool SecretShopMgr::isResidentNewMark(bool record)
{
    // The mere question compares event ids and writes nothing. With record the answer is always
    // false, but the file is written only when no object is left to buy, so recording too early
    // does not use up the mark.
    if (!record)
        return json::number(readFile(kNewFile), "eventid") != eventId;
    if (running() && leftBuyDeco() < 1) {
        Json::Value content;
        content["eventid"] = eventId;
        FileMgr::instance()->saveFile(kNewFile, content.toStyledString());
    }
    return false;
}
