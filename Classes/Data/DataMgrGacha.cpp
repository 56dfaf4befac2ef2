/*
 * Keeps the gacha and ticket tables of the master data and answers which gachas are on offer.
 * Gachas are read and searched by the functions of the gachas namespace, with DataMgr holding the
 * list; tickets are read and searched here. The lookups hand out pointers to records that DataMgr
 * owns, so a caller should not keep them across a reload of the table.
 */
#include "Data/DataMgr.h"
#include "Data/GachaTable.h"
#include "engine/Json.h"

#include <algorithm>

void DataMgr::setGachaList(const Json::Value& section)
{
    m_gachaInfos = gachas::read(section);
}

void DataMgr::setGachaTicketListInfo(const Json::Value& section)
{
    m_gachaTicketInfos.clear();
    for (const Json::Value& row : section) {
        if (!gachas::isForCountry(row))
            continue;
        // Each ticket has its own allocation, so its address stays the same while the vector
        // grows.
        auto ticket = std::make_unique<GachaTicketListInfo>();
        gachas::readCommon(row, *ticket);
        ticket->gachaType = json::text(row, "gacha_ticket_type");
        ticket->gachaId = json::number(row, "gacha_ticket_id");
        // An absent number leaves the member's default, whereas an explicit 0 is taken over.
        if (const Json::Value& number = json::member(row, "ticket_number"); !number.empty())
            ticket->ticketNumber = json::number(number);
        m_gachaTicketInfos.push_back(std::move(ticket));
    }
}

// --- What is offered now -----------------------------------------------------------------------------------

std::vector<const GachaInfo*> DataMgr::getOfferedGachas() const
{
    return gachas::offered(m_gachaInfos);
}

int DataMgr::getGachaInfoSize() const
{
    // Builds the whole list of offers to count it, so a loop should ask once and keep the result.
    return static_cast<int>(getOfferedGachas().size());
}

const GachaInfo* DataMgr::getGachaInfo(int position) const
{
    return gachas::offeredAt(m_gachaInfos, position);
}

const GachaInfo* DataMgr::getGachaInfoByResidentId(std::int64_t residentId) const
{
    // The type is compared as well as the id, because a product of another type may carry the same
    // number.
    const auto isResident = [residentId](const GachaOutputInfo& product) {
        return product.type == "RESIDENT" && product.id == residentId;
    };
    // Searches only the gachas on offer, and the first one that holds the resident wins.
    for (const GachaInfo* gacha : getOfferedGachas())
        if (std::ranges::any_of(gacha->probList, isResident))
            return gacha;
    return nullptr;
}

bool DataMgr::existNewEventGacha() const
{
    return gachas::hasNews(m_gachaInfos);
}

std::int64_t DataMgr::getGachaRefreshNeedTime() const
{
    return gachas::nextNews(m_gachaInfos);
}

// --- By name and number ------------------------------------------------------------------------------------

const GachaInfo* DataMgr::getGachaInfo(const std::string& name) const
{
    return gachas::byName(m_gachaInfos, name);
}

const GachaInfo* DataMgr::getGachaInfoById(int id) const
{
    return gachas::byId(m_gachaInfos, id);
}

const GachaTicketListInfo* DataMgr::getGachaTickectListInfo(int id) const
{
    // The key is gacha_ticket_id; if two rows share it, the earlier one is found.
    for (const auto& ticket : m_gachaTicketInfos)
        if (ticket->gachaId == id)
            return ticket.get();
    return nullptr;
}
