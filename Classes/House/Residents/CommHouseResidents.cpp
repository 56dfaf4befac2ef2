// Requests and replies about the residents of the house. The game has acted when the server hears of it; when
// it refuses, the session starts anew.
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/CommReply.h"
#include "Events/EventMgr.h"
#include "Events/EventResidentReward.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Residents/ResidentDraw.h"

namespace {

// The part that poll, keep and gather have in common. Callers add their own fields before sending.
Json::Value placeOf(int residentId, int slot, int houseId)
{
    Json::Value place;
    place["house_resident_id"] = residentId;
    place["slot"] = slot;
    place["house_id"] = houseId;
    return place;
}

bool sendMove(const char* action, Json::Value place)
{
    // The comma lets one statement log and still return false. Nothing is sent from a house that
    // is not the player's.
    if (!EnvMgr::instance()->isOwnHome())
        return logAssert("my house only."), false;
    // Added here and not in placeOf, because gathering uses the same record without it. The record
    // is taken by value and can thus be extended and moved on.
    place["user_id"] = EnvMgr::instance()->userId;
    return sendHouseAction(action, listOf("house_resident_list", std::move(place)));
}

// Asking the price and paying it send the same record; the action name alone tells them apart.
bool sendExchange(const char* action, int residentId, int decoId)
{
    Json::Value deco;
    deco["user_id"] = EnvMgr::instance()->homeUserId;
    deco["house_resident_id"] = residentId;
    deco["deco_id"] = decoId;
    return sendHouseAction(action, listOf("house_resident_deco_list", deco));
}

/// Null elsewhere, and while no room is built.
StageHouse* stageWithRoom()
{
    StageHouse* stage = StageHouse::g_stageHouse;
    return stage && stage->mapLayer() ? stage : nullptr;
}

} // namespace

// --- Requests ----------------------------------------------------------------------------------------------

bool Comm::pollHouseResident(int houseResidentId, int slot, int houseId)
{
    Json::Value place = placeOf(houseResidentId, slot, houseId);
    // Taken from the server's clock, so that a wrongly set device does not shift the start of his
    // stay.
    place["reg_time"] = EnvMgr::instance()->serverNow();
    return sendMove("house_resident_poll", std::move(place));
}

bool Comm::keepHouseResident(int houseResidentId, int slot, int houseId)
{
    return sendMove("house_resident_keep", placeOf(houseResidentId, slot, houseId));
}

bool Comm::gatherHouseResident(int residentId, int slot, std::int64_t gatherTime, int houseId)
{
    // Goes out directly and not through sendMove, so it carries no user id and is not tested for
    // the player's own home here. The time comes from the caller; HouseResident::claimReward gives
    // the server's present time.
    Json::Value gathered = placeOf(residentId, slot, houseId);
    gathered["gather_time"] = gatherTime;
    return sendHouseAction("house_resident_autogen_gather", listOf("house_resident_list", gathered));
}

// This one travels as a farm action, and its record names the resident with resident_id where the
// house requests use house_resident_id.
bool Comm::residentEventAutogenGatherHouse(int eventId, int residentId, int slot, std::int64_t gatherTime)
{
    Json::Value gathered;
    gathered["event_id"] = eventId;
    gathered["resident_id"] = residentId;
    gathered["slot"] = slot;
    gathered["gather_time"] = gatherTime;
    return sendFarmAction("resident_event_autogen_gather_house", listOf("resident_list", gathered), false);
}

bool Comm::houseResidentSlotUpgrade()
{
    return sendHouseAction("house_resident_slot_upgrade");
}

bool Comm::houseResidentSlotUpgradeCost()
{
    return sendHouseAction("house_resident_slot_upgrade_cost");
}

bool Comm::houseResidentDecoExchange(int residentId, int decoId)
{
    return sendExchange("house_resident_deco_exchange", residentId, decoId);
}

bool Comm::houseResidentDecoExchangeCost(int residentId, int decoId)
{
    return sendExchange("house_resident_deco_exchange_cost", residentId, decoId);
}

// --- Who lives there ---------------------------------------------------------------------------------------

HouseResident* Comm::addOrUpdateHouseResident(const Json::Value& record)
{
    // One record serves a newcomer and one who is known already. The manager returns null if it
    // has nobody to give, and callers must expect that.
    HouseResident* resident = HouseResidentMgr::instance()->addHouseResident(
        json::number(record, "house_resident_id"), readTime(record, "reg_time"),
        json::number(record, "grade"), json::number(record, "levelup_exp"), json::flag(record, "is_new"));
    // The reward can be taken over only once the resident exists, hence after the call above.
    if (resident)
        resident->takeReward(record);
    return resident;
}

void Comm::processGetAllHouseResident(Json::Value& value)
{
    traceReply(__func__, value);
    StageHouse* stage = stageWithRoom();
    if (!stage)
        return; // they come again with the next house
    HouseResidentMgr* residents = HouseResidentMgr::instance();
    for (const Json::Value& result : json::list(value, "result_list")) {
        for (const Json::Value& record : json::list(result, "house_resident_list")) {
            HouseResident* resident = addOrUpdateHouseResident(record);
            // The manager's field is the way the slot reaches pollHouseResident, so it must be set
            // before that call. Residents whose slot is not above 0 are registered but not put
            // into the room.
            residents->m_targetSlot = json::number(record, "slot");
            if (resident && residents->m_targetSlot > 0)
                residents->pollHouseResident(resident, false, json::number(record, "house_id"));
        }
        stage->setHouseResidentCountMark();
    }
    // Without this reset the slot of the last record would stay behind as the target for whoever
    // is placed next.
    residents->m_targetSlot = HouseResident::kNoSlot;

    // A visitor sees the lodgers and may receive his reward, but saving, marks of novelty and
    // greetings belong to the owner and are passed over.
    if (!StageHouse::isOwnHouse())
        return residents->showVisitReward();
    residents->saveHouseResident();
    stage->refreshHouseResidentNew();
    // While the stage is still loading the greeting is left out here, and the manager goes on
    // awaiting it.
    if (residents->awaitsLoginGreeting() && !stage->isLoading())
        residents->introduceHouseResidents(false);
}

// --- One who has come, or has changed ----------------------------------------------------------------------

namespace {

// Copies the two numbers, so that the result keeps its value when the resident changes. For
// somebody the player does not have, the default standing takes their place.
ResidentDraw::Standing standingOf(const HouseResident* resident)
{
    return resident ? ResidentDraw::Standing{resident->grade, resident->levelUpExp}
                    : ResidentDraw::Standing{};
}

/// One who is in store brings nothing, whatever he did when the server wrote its answer.
void dropWhatIsStale(HouseResident* resident)
{
    if (resident && resident->slot == HouseResident::kNoSlot)
        resident->clearReward();
}

void takeResident(const Json::Value& record)
{
    const bool isDrawn = json::flag(record, "is_gacha_get");
    // The wait ends before the early returns below; otherwise a player who has left the house
    // after drawing would go on waiting.
    if (isDrawn)
        endWait();
    StageHouse* stage = stageWithRoom();
    if (!stage || !StageHouse::isOwnHouse())
        return; // elsewhere the manager holds a neighbour's residents, or none
    const HouseResidentMgr* residents = HouseResidentMgr::instance();
    const int id = json::number(record, "house_resident_id");
    // Both must be asked before the update, which may change the same object. If he had grade 2
    // with 3 points and the record says grade 3 with 0, this still holds 2 and 3, and the screen
    // can show the climb between them.
    const auto before = standingOf(residents->getHouseResidentFromId(id));
    const bool wasAtMaxLevel = residents->isMaxLevel(id);
    HouseResident* resident = Comm::instance()->addOrUpdateHouseResident(record);
    if (!resident)
        return;
    // The update has just taken over the reward written in the record, so the check has to follow
    // it.
    dropWhatIsStale(resident);
    stage->setHouseResidentCountMark();
    // A plain change of a resident ends here; what follows is the show after a draw.
    if (!isDrawn)
        return;

    // The mark is set on the kind and not on this resident. It must precede the refresh of the
    // marks below.
    if (HouseResidentInfo* kind = resident->info(); kind && resident->grade == 1)
        kind->isNew = true;
    // Who was at the highest level beforehand has nowhere to climb, so no opening screen appears
    // for him. The draw screen is refreshed in either case.
    if (!wasAtMaxLevel) {
        stage->openHouseGachaOpenUI(ResidentDraw::modeFor(before, standingOf(resident)), id, before.grade,
                                    before.exp);
        stage->refreshHouseResidentNew();
    }
    stage->refreshGacha();
}

} // namespace

void Comm::processGetHouseResident(Json::Value& value)
{
    // Each result is handed to takeResident by itself, so one without a resident does not keep the
    // next from being taken.
    confirmEach(__func__, value, {"processGetHouseResident failure.", kErrorName}, takeResident);
}

// --- Confirmations -----------------------------------------------------------------------------------------

void Comm::processPollHouseResident(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processKeepHouseResident(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processGatherHouseResident(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processResidentEventAutogenGatherHouse(Json::Value& value)
{
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        // The same id is used twice: to find the event's resident and, below, the lodger of the
        // house.
        const int id = json::number(json::member(result, "event_resident"), "resident_id");
        // The cast gives null both when no such event is known any more and when it is of another
        // kind, and the reward is then skipped.
        if (auto* event =
                dynamic_cast<EventResidentReward*>(EventMgr::instance()->getEventInfoResidentById(id)))
            event->setResidentReward(result);
        // Runs whether or not the event was found. It copes with null, so a resident the player no
        // longer has needs no test here.
        dropWhatIsStale(HouseResidentMgr::instance()->getHouseResidentFromId(id));
    });
}

void Comm::processHouseResidentSlotUpgrade(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseResidentSlotUpgradeCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseResidentDecoExchange(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseResidentDecoExchangeCost(Json::Value& value)
{
    confirm(__func__, value);
}
