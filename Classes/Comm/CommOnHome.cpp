// Replies: the player's farm, and what he owns.
#include "Comm/Comm.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"

void Comm::processGetUserCurrency(Json::Value& value)
{
    for (const Json::Value& currency : json::list(value, "result_list")) {
        if (!json::flag(currency, "result"))
            continue;
        InventoryMgr::instance()->skipCurrencyCheck();
        InventoryMgr::instance()->setUserCurrency(currency);
    }
}
