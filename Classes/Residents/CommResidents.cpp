// Requests about residents and their places, at home and at work, and what the server answers.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Buildings/WorkerBuilding.h"
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Events/EventResidentReward.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentDraw.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Toolkit/MsgBox.h"

// --- Requests ----------------------------------------------------------------------------------------------

namespace {

// The other helpers build on this record: gathering(7, 2, 900) gives resident_id 7, slot 2 and
// gather_time 900.
Json::Value placeOf(int residentId, int slot)
{
    Json::Value record;
    record["resident_id"] = residentId;
    record["slot"] = slot;
    return record;
}

// Takes the record by value and hands it back, so that calls can be nested; the innermost key is
// set first, and a key that is already there is overwritten.
Json::Value with(Json::Value record, const char* key, Json::Value value)
{
    record[key] = std::move(value);
    return record;
}

Json::Value stamped(Json::Value record)
{
    // The time is the server's as known when the record is built, not when the request goes out.
    return with(std::move(record), "reg_time", EnvMgr::instance()->serverNow());
}

Json::Value gathering(int residentId, int slot, std::int64_t time)
{
    return with(placeOf(residentId, slot), "gather_time", time);
}

// Wraps the single record in the list that the action expects. Only the two gathers for events
// pass false for flush.
bool sendResident(const char* action, Json::Value record, bool flush = true)
{
    return sendFarmAction(action, listOf("resident_list", std::move(record)), flush);
}

// The worker requests carry the player's own user id, so they are held back, with a log entry,
// while he is on another farm.
bool expectOwnHome()
{
    const bool isOwn = EnvMgr::instance()->isOwnHome();
    if (!isOwn)
        logAssert("my house only.");
    return isOwn;
}

Json::Value ownRecord(const char* key, std::int64_t id)
{
    // The empty braces make a null value, which becomes an object when the first key is set.
    return with(with({}, "user_id", EnvMgr::instance()->userId), key, id);
}

bool sendWorkerSlot(const char* action, std::int64_t building)
{
    const Json::Value record = ownRecord("map_object_client_action_id", building);
    // The check at home comes first in the condition, so elsewhere nothing is sent and the caller
    // gets false.
    return expectOwnHome() && sendFarmAction(action, listOf("building_slot_list", record));
}

bool sendWorker(const char* action, int residentId, std::int64_t building)
{
    const Json::Value record =
        with(ownRecord("map_object_client_action_id", building), "resident_id", residentId);
    // The finished record holds user_id, map_object_client_action_id, resident_id and reg_time.
    // The four requests that poll or keep a worker differ only in the action's name.
    return expectOwnHome() && sendFarmAction(action, listOf("building_resident_list", stamped(record)));
}

} // namespace

bool Comm::getAllResident()
{
    return sendFarmAction("resident_all_get");
}

bool Comm::pollResident(int residentId, int slot)
{
    return sendResident("resident_poll", stamped(placeOf(residentId, slot)));
}

bool Comm::keepResident(int residentId, int slot)
{
    return sendResident("resident_keep", placeOf(residentId, slot));
}

bool Comm::gatherResident(int residentId, int slot, std::int64_t gatherTime)
{
    sendResident("resident_autogen_gather", gathering(residentId, slot, gatherTime));
    // The missions count the reward right after the request, without waiting for the answer, which
    // processGatherResident merely confirms.
    BingoEventMgr::instance()->setMissionCount("FARM_RESIDENT_REWARD_COUNT", 1);
    WelcomeMissionMgr::instance()->onResidentReward();
    return true;
}

// The first argument is not sent, unlike the event id in residentEventAutogenGather. The reply is
// matched to its event by the resident's id.
bool Comm::limitedEventResidentAutogenGather(int, int residentId, int slot, std::int64_t gatherTime)
{
    return sendResident("limited_event_resident_autogen_gather", gathering(residentId, slot, gatherTime),
                        false);
}

bool Comm::residentEventAutogenGather(int eventId, int residentId, int slot, std::int64_t gatherTime)
{
    return sendResident("resident_event_autogen_gather",
                        with(gathering(residentId, slot, gatherTime), "event_id", eventId), false);
}

bool Comm::houseUpgrade()
{
    return sendFarmAction("house_upgrade");
}

bool Comm::houseUpgradeCost()
{
    return sendFarmAction("house_upgrade_cost");
}

bool Comm::buildingResidentSlotUpgrade(std::int64_t mapObjectClientActionId)
{
    return sendWorkerSlot("building_resident_slot_upgrade", mapObjectClientActionId);
}

bool Comm::buildingResidentSlotUpgradeCost(std::int64_t mapObjectClientActionId)
{
    return sendWorkerSlot("building_resident_slot_upgrade_cost", mapObjectClientActionId);
}

bool Comm::buildingResidentPoll(int residentId, std::int64_t mapObjectClientActionId)
{
    return sendWorker("building_resident_poll", residentId, mapObjectClientActionId);
}

bool Comm::buildingResidentKeep(int residentId, std::int64_t mapObjectClientActionId)
{
    return sendWorker("building_resident_keep", residentId, mapObjectClientActionId);
}

bool Comm::eventBuildingResidentPoll(int residentId, std::int64_t mapObjectClientActionId)
{
    return sendWorker("event_building_resident_poll", residentId, mapObjectClientActionId);
}

bool Comm::eventBuildingResidentKeep(int residentId, std::int64_t mapObjectClientActionId)
{
    return sendWorker("event_building_resident_keep", residentId, mapObjectClientActionId);
}

// --- One resident's record ---------------------------------------------------------------------------------

namespace {

using Entry = const Json::Value&;

// Gives the resident to the building with this id, or leaves him as he is: when there is no farm
// map, when the id belongs to no building with workers, or when he works there already.
void putToWork(Resident& resident, std::int64_t buildingId)
{
    auto* building = dynamic_cast<WorkerBuilding*>(farmMap() ? farmMap()->getMapObject(buildingId) : nullptr);
    if (!building || resident.workerBuilding() == building)
        return;
    if (building->is(MapObjectKind::EventBuilding)) {
        const EventBuildingEvent* event = EventMgr::instance()->getValidEventBuildingEvent();
        // An event building takes workers only during a valid event. If its object is known, that
        // must also be the building of this event, so one left from an earlier event gets nobody.
        if (!event || (building->object() && building->object()->id != event->buildingObjectId))
            return;
    }
    building->addWorker(&resident);
}

} // namespace

// Brings one record of the server into the manager and returns the resident, or null if the
// manager gives none. The lists of a whole farm and single new residents both pass through here,
// so a change affects both.
Resident* Comm::addOrUpdateResident(const Json::Value& record)
{
    const int id = json::number(record, "resident_id");
    const std::int64_t regTime = readTime(record, "reg_time");
    if (ResidentInfo* kind = DataMgr::instance()->getResidentInfo(id))
        kind->regTime = regTime;
    Resident* resident = ResidentMgr::instance()->addResident(id, regTime, json::number(record, "grade"),
                                                              json::number(record, "levelup_exp"));
    if (!resident)
        return nullptr;

    resident->takeReward(record);
    // A record without a bonus leaves the one that the resident already holds.
    if (Entry bonus = json::member(record, "bonus_reward"); !bonus.empty())
        resident->bonusReward = Reward::read(bonus);
    // The value is used as the id of a building on the map. Only a missing or empty member is
    // skipped; a number is never empty, not even 0.
    if (Entry building = json::member(record, "building_slot_id"); !building.empty())
        putToWork(*resident, json::integer(building));
    return resident;
}

// Takes in the residents of the farm that is shown, the player's own or another's. Each record is
// added first and then, if it names a slot, put in place; the marks, the greeting and the visit
// reward follow once all are in.
void Comm::processGetAllResident(Json::Value& value)
{
    // When the request is being repeated, nothing of this answer is used.
    if (isAskedAgain(value))
        return;
    traceReply("processGetAllResident", value);
    ResidentMgr* residents = ResidentMgr::instance();
    Stage* stage = Stage::g_stage;
    if (!farmMap())
        return; // the player has left for another mode; the list comes again with his farm
    for (Entry result : json::list(value, "result_list")) {
        for (Entry record : json::list(result, "resident_list")) {
            // The slot is kept in the manager while its record is handled. With slot 3 the
            // resident is added and placed; with a negative slot he is only added.
            residents->m_targetSlot = json::number(record, "slot");
            if (Resident* resident = addOrUpdateResident(record); resident && residents->m_targetSlot >= 0)
                residents->pollResident(resident, false);
        }
        stage->setResidentCountMark();
    }
    // Reset after the loop, or the slot of the last record would still stand when the next
    // resident is added.
    residents->m_targetSlot = Resident::kNoSlot;
    stage->refreshHouseResidentMark();

    // Three cases: if no greeting is due, the residents count as introduced at once; if one is due
    // and the player has not just logged in, it starts now; right after a login neither branch
    // runs.
    if (!residents->awaitsLoginGreeting())
        residents->introduced = true;
    else if (!EnvMgr::instance()->justLoggedIn) // else the opening zoom will
        residents->introduceResidents(false);
    if (!EnvMgr::instance()->isOwnHome())
        residents->showVisitReward();
    // Set last, so that it tells of a list that was taken in completely. The early returns above
    // leave it unchanged.
    EnvMgr::instance()->residentsLoaded = true;
}

// --- A resident who has just come --------------------------------------------------------------------------

namespace {

using Source = ResidentDraw::Source;

// A copy of grade and experience, which stays as it was when the resident is updated afterwards.
// One who is not there yet gets the default values.
ResidentDraw::Standing standingOf(const Resident* resident)
{
    return resident ? ResidentDraw::Standing{resident->grade, resident->levelUpExp}
                    : ResidentDraw::Standing{};
}

void present(const Resident& resident, ResidentDraw::Standing before, Source source, int gachaId)
{
    Stage& stage = *Stage::g_stage;
    // The mode comes from comparing the standing before with the present one. The windows also get
    // the old grade and experience, so they can start from there.
    const int mode = ResidentDraw::modeFor(before, standingOf(&resident)), id = resident.residentId();
    if (source == Source::SecretShop)
        stage.openResidentBuyPickDetailUI(mode, id, before.grade, before.exp, false);
    else if (source == Source::ItemMix)
        stage.openMixGachaResidentDetailUI(gachaId, mode, id, before.grade, before.exp);
    else if (source == Source::Choice)
        stage.openChoiceGachaResidentDetailUI(gachaId, mode, id, before.grade, before.exp);
    else
        stage.openResidentDetailUI(mode, id, before.grade, before.exp);
    stage.refreshHouseResidentMark();
}

void reportSecretShopPick(const ResidentInfo* kind)
{
    const MoneyVariation paid = StatisticsMgr::instance()->getMoneyVariation();
    // Without a known currency there is no payment to report.
    if (paid.kind == CURRENCY_NONE)
        return;
    if (kind)
        AdjustCaller::instance()->sendGameEvent(AdjustCaller::GACHA);
    // The payment is reported even if the resident's kind is unknown, then with an empty name;
    // only the game event above needs the kind.
    PlumvexCaller::MONEY_U_USE_GACHA_Gacha(InventoryMgr::instance()->getLevel(), PlumvexCaller::TAG_GEM,
                                           kind ? kind->name : "", "", paid.paidChange, paid.paidAfter,
                                           paid.freeChange, paid.freeAfter);
}

/// One who is in store brings nothing, whatever he did when the server wrote its answer.
void dropWhatIsStale(Resident* resident)
{
    // A parent means that he stands somewhere in the scene, and a building that he works; in both
    // cases his slot and reward are still valid.
    if (!resident || resident->parent() || resident->workerBuilding())
        return;
    resident->slot = Resident::kNoSlot;
    resident->clearReward();
}

// Handles one resident who was drawn, bought or granted. The order is fixed: end the wait, note
// how he stood, update him, clear what is stale, and only then show the window.
void welcome(Entry record, const ResidentDraw& draw)
{
    const Source source = draw.sourceOf(record);
    // A grant is not something the player waits for. For the rest the wait ends before the check
    // of the farm below, so that it ends elsewhere too.
    if (source != Source::Grant)
        endWait();
    // Elsewhere the manager holds a neighbour's residents, or none. The player's own come with his farm.
    if (!farmMap() || !EnvMgr::instance()->isOwnHome())
        return;

    const int id = json::number(record, "resident_id");
    // This and the line after it must come before the update. If he goes from experience 3 to 4,
    // before still holds 3; read later, both standings would be the same.
    const auto before = standingOf(ResidentMgr::instance()->getResidentFromId(id));
    const bool wasAtMaxLevel = ResidentMgr::instance()->isMaxLevel(id);
    Resident* resident = Comm::instance()->addOrUpdateResident(record);
    if (!resident)
        return;
    // Comes after the update, which may have read a reward and a building from the record; only
    // then is it known whether he is in store.
    dropWhatIsStale(resident);
    Stage::g_stage->setResidentCountMark();
    // A granted resident is added and counted, but no window opens for him and he is not marked as
    // new.
    if (source == Source::Grant)
        return;

    ResidentInfo* kind = resident->info();
    if (resident->grade == 1 && kind)
        kind->isNew = true;
    // The state before the record decides: one who reaches the highest level with it is still
    // shown, one who was there already is not.
    if (!wasAtMaxLevel)
        present(*resident, before, source, draw.gachaId());
    if (source == Source::SecretShop)
        reportSecretShopPick(kind);
}

} // namespace

void Comm::processGetResident(Json::Value& value)
{
    traceReply("processGetResident", value);
    // Read once from the whole answer, since the source of each record is judged with it and the
    // windows need its gacha id.
    const ResidentDraw draw(value);
    for (Entry record : json::list(value, "result_list"))
        welcome(record, draw);
}

void Comm::processOverlapResidentGet(Json::Value& value)
{
    // The lambda owns its copy of the draw, so it does not depend on the answer staying alive.
    confirmEach(__func__, value, {"processMaxLvResidentGet failure."},
                [draw = ResidentDraw(value)](Entry record) {
                    // At the highest level no resident is added; a message takes the place of the
                    // window. As welcome is skipped, the wait has to be ended here.
                    if (!json::flag(record, "is_max_level"))
                        return welcome(record, draw);
                    MsgBox::show(STR::getDescription("GACHA_COMPLETE"));
                    endWait();
                });
}

// --- Confirmations -----------------------------------------------------------------------------------------

namespace {

void takeEventReward(Entry result)
{
    // The resident's id lies one level deeper, in event_resident, and serves to find both the
    // event and the resident.
    const int id = json::number(json::member(result, "event_resident"), "resident_id");
    // The cast gives null when no event has this resident or when it is of another kind, and the
    // reward is then left alone.
    if (auto* event = dynamic_cast<EventResidentReward*>(EventMgr::instance()->getEventInfoResidentById(id)))
        event->setResidentReward(result);
    // Runs whether or not the event was found: he may have been put in store between the request
    // and its answer.
    dropWhatIsStale(ResidentMgr::instance()->getResidentFromId(id));
}

} // namespace

void Comm::processPollResident(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processKeepResident(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processGatherResident(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseUpgrade(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseUpgradeCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processBuildingResidentSlotUpgrade(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processBuildingResidentSlotUpgradeCost(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processBuildingResidentPoll(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processBuildingResidentKeep(Json::Value& value)
{
    confirm(__func__, value, {.detail = kErrorName});
}

void Comm::processLimitedEventResidentAutoGenGather(Json::Value& value)
{
    // Each result in the answer goes through takeEventReward, as in the reply below, which differs
    // only in giving no failure text of its own.
    confirmEach(__func__, value, {"processLimitedEventResidentGather failure."}, takeEventReward);
}

void Comm::processResidentEventAutogenGather(Json::Value& value)
{
    confirmEach(__func__, value, {}, takeEventReward);
}
