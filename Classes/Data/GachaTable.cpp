/*
 * Turns the master data's rows into a table sorted by orderSeq, and tells which of its gachas run
 * now, what replaces them and when that news may change. read() keeps the rows for the player's
 * country and owns the records; the queries return plain pointers into the table, valid as long as
 * its records live. Offers come in two steps: offered() picks by event state, then standIn() swaps
 * a gacha for the one an event put there. No result is cached, so offers follow EventMgr from call
 * to call.
 */
#include "Data/GachaTable.h"

#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"

#include <algorithm>
#include <cctype>

namespace gachas {
namespace {

/// Guests get no resource packs, and so lack the pictures of events.
bool lacksPictures()
{
    return EnvMgr::instance()->providerId == "GUEST" && !EnvMgr::isGuestDdrEnabledPermenently();
}

// One running event of these kinds is enough; offered() asks this only for gachas with isEvent
// set.
bool isOfferedByEvent(const GachaInfo& gacha)
{
    const EventMgr* events = EventMgr::instance();
    const int id = gacha.gachaId;
    return events->isEnableGachaNewEvent(id) || events->isEnableGachaLimitEvent(id) ||
           events->isEnableGachaNonOverlapEvent(id) || events->isEnableGachaStepUpEvent(id) ||
           events->isEnableGachaDisCountEvent(id) || events->isEnableGachaChoiceEvent(id) ||
           events->isEnableGachaBonusRewardEvent(id) || events->isEnableHouseGachaStepUpEvent(id);
}

bool isReplaced(const GachaInfo& gacha)
{
    return !gacha.isEvent && EventMgr::instance()->isEnableGachaChangeEvent(gacha.gachaId);
}

/// The events that bring the lottery, put it in the place of another, or offer it for a while: past, present
/// and to come.
std::vector<const EventInfo*> eventsOf(const GachaInfo& gacha)
{
    const EventMgr* events = EventMgr::instance();
    std::vector<const EventInfo*> found;
    for (const EventList list :
         {EventList::GACHA_NEW, EventList::GACHA_LIMIT_COUNT, EventList::HOUSE_GACHA_STEP_UP})
        for (const GachaEvent* event : events->records<GachaEvent>(list))
            if (event->gachaId == gacha.gachaId)
                found.push_back(event);
    for (const GachaChangeEvent* event : events->records<GachaChangeEvent>(EventList::GACHA_CHANGE))
        if (event->eventGachaId == gacha.gachaId)
            found.push_back(event);
    return found;
}

bool hasNewsTag(const GachaInfo& gacha)
{
    return gacha.tagCategory == "NEW" || gacha.tagCategory == "EVENT";
}

bool startsWith(const std::string& text, const std::string& start)
{
    // toupper() is undefined for negative values, so the characters are taken as unsigned.
    const auto isSame = [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); };
    return text.size() >= start.size() && std::equal(start.begin(), start.end(), text.begin(), isSame);
}

} // namespace

// --- Reading -----------------------------------------------------------------------------------------------

bool isForCountry(const Json::Value& row)
{
    const Json::Value& countries = json::member(row, "country_set");
    const auto isPlayers = [](const Json::Value& country) {
        return json::text(country) == EnvMgr::instance()->countryCode;
    };
    // No country_set means every country. One that is filled but is no list fits nobody.
    return countries.empty() ||
           (countries.isArray() && std::any_of(countries.begin(), countries.end(), isPlayers));
}

void readCommon(const Json::Value& row, GachaInfo& gacha)
{
    gacha.name = json::text(row, "name");
    gacha.unlockLevel = json::number(row, "unlock_level");
    // bryn wins over uif, and vrel is read when the row has neither.
    gacha.uiFile = json::text(row, row.isMember("bryn") ? "bryn" : row.isMember("uif") ? "uif" : "vrel");
    gacha.isEvent = json::flag(row, "is_event");
    const Json::Value& products = json::member(row, "prob_info");
    gacha.isCheckGet = json::flag(products, "is_check_get");
    for (const Json::Value& entry : json::list(products, "prob_list")) {
        const Reward product = Reward::read(json::member(entry, "product"));
        // Filled by position: the order must match the fields of GachaOutputInfo.
        gacha.probList.push_back({product.type, product.id, product.value, json::number(entry, "rare"),
                                  json::number(entry, "order_seq")});
    }
}

std::unique_ptr<GachaInfo> makePlain(const Json::Value&)
{
    return std::make_unique<GachaInfo>();
}

GachaTable read(const Json::Value& list, MakeInfo make)
{
    GachaTable table;
    for (const Json::Value& row : list) {
        if (!isForCountry(row))
            continue;
        // make() chooses the class of the record, so a mode can add its own fields. It must not
        // return null, and the common fields it sets are overwritten below.
        std::unique_ptr<GachaInfo> gacha = make(row);
        readCommon(row, *gacha);
        gacha->gachaType = json::text(row, "gacha_type");
        gacha->gachaId = json::number(row, "gacha_id");
        gacha->price = Price::read(json::member(row, "price"));
        gacha->orderSeq = json::number(row, "order_seq");
        gacha->tagCategory = json::text(row, "tag_category");
        table.push_back(std::move(gacha));
    }
    // Stable, so that rows with the same order_seq keep the order of the master data.
    std::ranges::stable_sort(table, {}, [](const auto& gacha) { return gacha->orderSeq; });
    return table;
}

// --- What is offered now -----------------------------------------------------------------------------------

std::vector<const GachaInfo*> offered(const GachaTable& table)
{
    const bool hidesEvents = lacksPictures();
    std::vector<const GachaInfo*> found;
    // Plain gachas are always in. Event gachas need a running event, and pictures the player can
    // have.
    for (const auto& gacha : table)
        if (!gacha->isEvent || (!hidesEvents && isOfferedByEvent(*gacha)))
            found.push_back(gacha.get());
    return found;
}

const GachaInfo* standIn(const GachaTable& table, const GachaInfo& gacha)
{
    // byId() gives null if the table lacks the replacement, for instance because its row was for
    // another country.
    return isReplaced(gacha) ? byId(table, EventMgr::instance()->getGachaChangedEventId(gacha.gachaId))
                             : &gacha;
}

const GachaInfo* offeredAt(const GachaTable& table, int position)
{
    // The position counts within offered(), not within the table: if the first of three gachas is
    // not running, position 0 is the second.
    const std::vector<const GachaInfo*> found = offered(table);
    if (position < 0 || position >= static_cast<int>(found.size()))
        return nullptr;
    return standIn(table, *found[static_cast<std::size_t>(position)]);
}

const GachaInfo* byId(const GachaTable& table, int id)
{
    const auto found = std::ranges::find(table, id, [](const auto& gacha) { return gacha->gachaId; });
    return found == table.end() ? nullptr : found->get();
}

const GachaInfo* byName(const GachaTable& table, const std::string& text, std::optional<bool> isEvent)
{
    // Without isEvent, value_or() compares the gacha's flag with itself, so both sorts pass. An
    // empty name would begin any text and is left out.
    for (const auto& gacha : table)
        if (isEvent.value_or(gacha->isEvent) == gacha->isEvent && !gacha->name.empty() &&
            startsWith(text, gacha->name))
            return gacha.get();
    return nullptr;
}

bool hasNews(const GachaTable& table)
{
    const int level = InventoryMgr::instance()->getLevel();
    return std::ranges::any_of(offered(table), [&](const GachaInfo* gacha) {
        // The level is that of the gacha shown, while tag and replacement are read from the one it
        // stands for.
        const GachaInfo* shown = standIn(table, *gacha);
        return shown && shown->unlockLevel <= level && (hasNewsTag(*gacha) || isReplaced(*gacha));
    });
}

std::int64_t nextNews(const GachaTable& table)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    std::int64_t next = 0;
    // Keeps the earliest time after now; 0 means none found yet. With now at 100 and an event from
    // 50 to 200, the start is past and the result is 201.
    const auto consider = [&](std::int64_t time) {
        if (time > now && (next == 0 || time < next))
            next = time;
    };
    for (const auto& gacha : table) {
        if (!gacha->isEvent || !hasNewsTag(*gacha))
            continue;
        for (const EventInfo* event : eventsOf(*gacha)) {
            consider(event->startTime);
            if (event->endTime > now) // the last second still belongs to it
                consider(event->endTime + 1);
        }
    }
    return next;
}

} // namespace gachas
