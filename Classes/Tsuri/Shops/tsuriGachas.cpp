/*
 * Works out which fishing gachas are on offer, what a pull costs and whether it can be opened, and
 * spends tickets. A ticket the player holds takes the place of the gacha's own price: ticketFor()
 * finds it, and priceOf(), offerOf() and paidByTicket() build on that. Gachas are passed as
 * references to the entries of TsuriMgr, and isOpen() recognises them by address. The functions
 * keep no state of their own.
 */
#include "Tsuri/Shops/tsuriGachas.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/GachaInfo.h"
#include "Gacha/PullPayment.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Shops/TsuriGachaOpenUI.h"
#include "Tsuri/Shops/TsuriGachaPopup.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace tsuriGachas {
namespace {

struct Ticket
{
    CURRENCY_TYPE currency;
    std::string_view kind; ///< of the gachas that take it
    const char* gacha;     ///< the one that a ticket in a letter is for
};
// Read in both directions: ticketFor() goes from the gacha's kind to the currency, ofTicket() from
// the currency to the gacha.
constexpr std::array<Ticket, 2> kTickets{{{CURRENCY_RIVER_GACHA_TICKET, "TSURI_RIVER", "rod_river"},
                                          {CURRENCY_SEA_GACHA_TICKET, "TSURI_SEA", "rod_sea"}}};

/// Null while the player has none for this gacha.
const Ticket* ticketFor(const GachaInfo& gacha)
{
    const auto ticket = std::ranges::find(kTickets, gacha.gachaType, &Ticket::kind);
    const bool hasOne =
        ticket != kTickets.end() && TsuriInventoryMgr::instance()->getCurrency(ticket->currency) > 0;
    // The pointer leads into the constant table, so it stays valid however long it is kept.
    return hasOne ? &*ticket : nullptr;
}

// The kinds that openPopup() accepts. Those without an entry in kTickets can only be paid at their
// own price.
constexpr std::string_view kKinds[] = {"SEASON", "TSURI_RIVER", "TSURI_SEA", "TSURI_MIX", "TSURI_FISHBALL"};

} // namespace

std::vector<const GachaInfo*> listed()
{
    const TsuriMgr* data = TsuriMgr::instance();
    std::vector<const GachaInfo*> gachas;
    // A position may have no gacha; it is left out, so an index in the result need not match the
    // position.
    for (int position = 0; position < data->getValidGachaInfoSize(); ++position)
        if (const GachaInfo* gacha = data->getGachaInfo(position))
            gachas.push_back(gacha);
    return gachas;
}

GachaOffer offerOf(const GachaInfo& gacha)
{
    GachaOffer offer{.name = titleOf(gacha), .tag = gacha.tagCategory};
    // The lock goes by the level from InventoryMgr, not by the one from TsuriInventoryMgr that
    // opens the shop's fish ball tab. A locked offer returns early, without end or price.
    if (InventoryMgr::instance()->getLevel() < gacha.unlockLevel) {
        offer.lockUntil(gacha.unlockLevel);
        return offer;
    }
    if (!gacha.isEnableGacha())
        offer.state = GachaOffer::Collected;
    offer.tellEnd(gacha.gachaId);
    const Price price = priceOf(gacha);
    offer.price = std::to_string(price.value);
    if (price.kind == Price::Currency)
        offer.priceIcon = IconUtil::get(price.id, true);
    return offer;
}

bool isOpen(const GachaInfo& gacha)
{
    // Compares addresses, not contents: a copy of a GachaInfo would count as not listed.
    return std::ranges::count(listed(), &gacha) > 0 && offerOf(gacha).state == GachaOffer::Open;
}

Price priceOf(const GachaInfo& gacha)
{
    const Ticket* ticket = ticketFor(gacha);
    // With 3 river tickets a "TSURI_RIVER" gacha costs 1 ticket; with none it costs its own price.
    return ticket ? payment::currency(ticket->currency, 1) : gacha.price;
}

const GachaInfo* paidByTicket()
{
    const std::vector<const GachaInfo*> gachas = listed();
    const auto found = std::ranges::find_if(gachas, [](const GachaInfo* gacha) {
        // The first match in the listed order wins. A ticket alone is not enough: the gacha must
        // not be locked or collected.
        return ticketFor(*gacha) && offerOf(*gacha).state == GachaOffer::Open;
    });
    return found != gachas.end() ? *found : nullptr;
}

bool expectRoomForPrize(const GachaInfo& gacha)
{
    // Fish ball gachas pass without room for a rod. Otherwise the player is told here, so a caller
    // only has to stop on false.
    if (gacha.gachaType == "TSURI_FISHBALL" || TsuriInventoryMgr::instance()->hasRoomForRod())
        return true;
    MsgBox::show(STR::get("TSURI_ROD_FULL"));
    return false;
}

void openPopup(const GachaInfo& gacha)
{
    // An unknown kind is logged, while a known one with an empty probList opens nothing and says
    // nothing.
    if (std::ranges::count(kKinds, gacha.gachaType) == 0)
        logAssert("GachaShopTabelItem : Invalid gacha type");
    else if (!gacha.probList.empty())
        StageTsuri::g_stageTsuri->presentOnTop(TsuriGachaPopup::createFromUIFile(gacha), tsuriZ::kScreen);
}

void openNextPull(int gachaId)
{
    // Looked up by id, as the gacha may have closed since the last pull; then the player is told
    // that it is over.
    const GachaInfo* gacha = TsuriMgr::instance()->getGachaInfoById(gachaId);
    if (gacha && isOpen(*gacha))
        openPopup(*gacha);
    else
        GachaStrip::tellIsOver();
}

// --- Tickets -----------------------------------------------------------------------------------------------

const GachaInfo* ofTicket(int currency)
{
    const auto ticket = std::ranges::find(kTickets, currency, &Ticket::currency);
    // Null for a currency that is no ticket, which spendTicket() takes as nothing to do.
    return ticket == kTickets.end() ? nullptr : TsuriMgr::instance()->getGachaInfo(ticket->gacha, false);
}

void spendTicket(CURRENCY_TYPE ticket)
{
    const GachaInfo* gacha = ofTicket(ticket);
    if (!gacha)
        return;
    // Pays exactly one ticket for one pull, whatever the gacha's own price is.
    const PullPayment paid(payment::currency(ticket, 1), 0);
    Comm::instance()->tsuriGachaPick({gacha->gachaId}, paid.attachment());
    TsuriGachaOpenUI::setNeedOneBtn(true); // he has not come from the shop
}

} // namespace tsuriGachas
