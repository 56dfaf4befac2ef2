#include "Data/DataMgr.h"

#include "Base/EnvMgr.h"
#include "Data/GachaInfo.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "engine/Json.h"

#include <algorithm>
#include <cctype>

namespace {

bool isForCountry(const Json::Value& row)
{
    const Json::Value& countries = json::member(row, "country_set");
    const auto isPlayers = [](const Json::Value& country) {
        return json::text(country) == EnvMgr::instance()->countryCode;
    };
    return countries.empty() ||
           (countries.isArray() && std::any_of(countries.begin(), countries.end(), isPlayers));
}

void readCommon(const Json::Value& row, GachaInfo& gacha)
{
    gacha.name = json::text(row, "name");
    gacha.unlockLevel = json::number(row, "unlock_level");
    gacha.uiFile = json::text(row, "bryn");
    gacha.isEvent = json::flag(row, "is_event");
    const Json::Value& products = json::member(row, "prob_info");
    gacha.isCheckGet = json::flag(products, "is_check_get");
    for (const Json::Value& entry : json::list(products, "prob_list")) {
        const Reward product = Reward::read(json::member(entry, "product"));
        gacha.probList.push_back({product.type, product.id, product.value, json::number(entry, "rare"),
                                  json::number(entry, "order_seq")});
    }
}

/// Guests get no resource packs, and so lack the pictures of events.
bool lacksPictures()
{
    return EnvMgr::instance()->providerId == "GUEST" && !EnvMgr::isGuestDdrEnabledPermenently();
}

bool isOfferedByEvent(const GachaInfo& gacha)
{
    const EventMgr* events = EventMgr::instance();
    const int id = gacha.gachaId;
    return events->isEnableGachaNewEvent(id) || events->isEnableGachaLimitEvent(id) ||
           events->isEnableGachaNonOverlapEvent(id) || events->isEnableGachaStepUpEvent(id) ||
           events->isEnableGachaDisCountEvent(id) || events->isEnableGachaChoiceEvent(id) ||
           events->isEnableGachaBonusRewardEvent(id);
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
    for (const EventList list : {EventList::GACHA_NEW, EventList::GACHA_LIMIT_COUNT})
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
    const auto isSame = [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); };
    return text.size() >= start.size() && std::equal(start.begin(), start.end(), text.begin(), isSame);
}

} // namespace

void DataMgr::setGachaList(const Json::Value& section)
{
    m_gachaInfos.clear();
    for (const Json::Value& row : section) {
        if (!isForCountry(row))
            continue;
        auto gacha = std::make_unique<GachaInfo>();
        readCommon(row, *gacha);
        gacha->gachaType = json::text(row, "gacha_type");
        gacha->gachaId = json::number(row, "gacha_id");
        gacha->price = Price::read(json::member(row, "price"));
        gacha->orderSeq = json::number(row, "order_seq");
        gacha->tagCategory = json::text(row, "tag_category");
        m_gachaInfos.push_back(std::move(gacha));
    }
    std::stable_sort(m_gachaInfos.begin(), m_gachaInfos.end(),
                     [](const auto& a, const auto& b) { return a->orderSeq < b->orderSeq; });
}

void DataMgr::setGachaTicketListInfo(const Json::Value& section)
{
    m_gachaTicketInfos.clear();
    for (const Json::Value& row : section) {
        if (!isForCountry(row))
            continue;
        auto ticket = std::make_unique<GachaTicketListInfo>();
        readCommon(row, *ticket);
        ticket->gachaType = json::text(row, "gacha_ticket_type");
        ticket->gachaId = json::number(row, "gacha_ticket_id");
        if (const Json::Value& number = json::member(row, "ticket_number"); !number.empty())
            ticket->ticketNumber = json::number(number);
        m_gachaTicketInfos.push_back(std::move(ticket));
    }
}

// --- What is offered now -----------------------------------------------------------------------------------

std::vector<const GachaInfo*> DataMgr::getOfferedGachas() const
{
    const bool hidesEvents = lacksPictures();
    std::vector<const GachaInfo*> offered;
    for (const auto& gacha : m_gachaInfos)
        if (!gacha->isEvent || (!hidesEvents && isOfferedByEvent(*gacha)))
            offered.push_back(gacha.get());
    return offered;
}

int DataMgr::getGachaInfoSize() const
{
    return static_cast<int>(getOfferedGachas().size());
}

const GachaInfo* DataMgr::getGachaInfo(int position) const
{
    const std::vector<const GachaInfo*> offered = getOfferedGachas();
    if (position < 0 || position >= static_cast<int>(offered.size()))
        return nullptr;
    const GachaInfo* gacha = offered[static_cast<std::size_t>(position)];
    return isReplaced(*gacha) ? getGachaInfoById(EventMgr::instance()->getGachaChangedEventId(gacha->gachaId))
                              : gacha;
}

const GachaInfo* DataMgr::getGachaInfoByResidentId(std::int64_t residentId) const
{
    const auto isResident = [residentId](const GachaOutputInfo& product) {
        return product.type == "RESIDENT" && product.id == residentId;
    };
    for (const GachaInfo* gacha : getOfferedGachas())
        if (std::any_of(gacha->probList.begin(), gacha->probList.end(), isResident))
            return gacha;
    return nullptr;
}

bool DataMgr::existNewEventGacha() const
{
    return std::any_of(m_gachaInfos.begin(), m_gachaInfos.end(), [](const auto& gacha) {
        if (gacha->isEvent)
            return hasNewsTag(*gacha) && isOfferedByEvent(*gacha);
        return hasNewsTag(*gacha) || isReplaced(*gacha);
    });
}

std::int64_t DataMgr::getGachaRefreshNeedTime() const
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    std::int64_t next = 0;
    const auto consider = [&](std::int64_t time) {
        if (time > now && (next == 0 || time < next))
            next = time;
    };
    for (const auto& gacha : m_gachaInfos) {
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

// --- By name and number ------------------------------------------------------------------------------------

const GachaInfo* DataMgr::getGachaInfo(const std::string& name) const
{
    for (const auto& gacha : m_gachaInfos)
        if (!gacha->name.empty() && startsWith(name, gacha->name))
            return gacha.get();
    return nullptr;
}

const GachaInfo* DataMgr::getGachaInfoById(int id) const
{
    for (const auto& gacha : m_gachaInfos)
        if (gacha->gachaId == id)
            return gacha.get();
    return nullptr;
}

const GachaTicketListInfo* DataMgr::getGachaTickectListInfo(int id) const
{
    for (const auto& ticket : m_gachaTicketInfos)
        if (ticket->gachaId == id)
            return ticket.get();
    return nullptr;
}
