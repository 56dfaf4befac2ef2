/*
 * Takes payments for the market and guards a listing while a deal on it is made. spend() pays,
 * reports and refreshes the HUD in that order, and stops at a failed payment. reserve() asks for a
 * server lock and runs the caller's step when the answer comes.
 */
#include "Market/dealing.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "Market/RoadsideShopMgr.h"
#include "Platform/StatisticsMgr.h"

namespace dealing {

bool spend(PlumvexCaller::MoneyReason reason, CURRENCY_TYPE currency, int price, const std::string& itemCode)
{
    const auto report = [&](CURRENCY_TYPE, int amount) {
        StatisticsMgr::reportUse(reason, currency, amount, itemCode);
    };
    if (!payment::pay({payment::currency(currency, price)}, report))
        return false;
    Stage::g_stage->refreshHUD(false);
    return true;
}

bool hasGems(int price)
{
    return payment::isAffordable({payment::currency(CURRENCY_GEM, price)});
}

std::string codeOf(const RBox& listing)
{
    const Item* item = DataMgr::instance()->getItem(listing.itemId);
    return item ? item->code : "";
}

void reserve(const RBox& listing, std::function<bool(RBox&)> goOn)
{
    // Id and slot are copied, since the listing may be gone when the answer arrives. The slot
    // finds the listing now there, and the id tells whether it is still the same one.
    const auto use = [id = listing.clientActionId, slot = listing.slot, goOn = std::move(goOn)] {
        RBox* now = RoadsideShopMgr::instance()->find(slot);
        return now && now->clientActionId == id && !now->isSold && goOn(*now);
    };
    // The uncle's stand needs no answer from the server: the lock counts as granted and the step
    // runs at once.
    if (EnvMgr::instance()->isUnclesHome()) {
        GlobalLock::g_lockState = GlobalLock::GRANTED;
        use();
        return;
    }
    Comm::instance()->roadshopItemLock(listing.clientActionId, listing.slot);
    // The stage waits, so that overlay and lock are let go of even when the screen has closed.
    GlobalLock::await(Stage::g_stage, [use, id = listing.clientActionId, slot = listing.slot](bool granted) {
        if (granted && !use())
            Comm::instance()->roadshopItemUnlock(id, slot);
    });
}

} // namespace dealing
