// What others do at the stand of the farm on screen. The link may be open while the stand is not: then only
// the counts behind its balloon follow.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/SslComm.h"
#include "Farm/Stage.h"
#include "Market/RoadsideShopMgr.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

void countUnseen(int listed, int sold)
{
    EnvMgr* env = EnvMgr::instance();
    env->roadshopRegCount = std::max(env->roadshopRegCount + listed, 0);
    if (env->isOwnHome())
        env->roadshopSoldCount += sold;
}

/// apply(entry) says whether it has changed anything. Without a handler's name, no result is looked at.
template <class Apply>
void applyAll(const Json::Value& data, const char* handler, Apply apply)
{
    bool hasChanged = false;
    for (const Json::Value& entry : json::list(data, "result_list")) {
        if (handler && !json::flag(entry, "result"))
            return void(ScreenLog::instance()->log(kLogTrace, "%s result = false", handler));
        hasChanged |= apply(*RoadsideShopMgr::instance(), entry);
    }
    if (hasChanged && Stage::g_stage)
        Stage::g_stage->refreshRoadsideShop(false);
}

} // namespace

void SslComm::processRoadshopBuy(const Json::Value& data)
{
    applyAll(data, "processRoadshopBuy", [](RoadsideShopMgr& market, const Json::Value& entry) {
        if (!market.isLoaded()) {
            countUnseen(-1, 1);
            return true;
        }
        RBox* listing = market.find(json::number(entry, "slot"));
        if (!listing || listing->clientActionId != json::integer(entry, "client_action_id") ||
            listing->itemId != json::number(entry, "item_id"))
            return false;
        listing->takeSale(entry);
        market.recount();
        return true;
    });
}

void SslComm::processRoadshopRegister(const Json::Value& data)
{
    applyAll(data, nullptr, [](RoadsideShopMgr& market, const Json::Value& entry) {
        market.isLoaded() ? market.put(RBox::fromJson(entry)) : countUnseen(1, 0);
        return true;
    });
}

void SslComm::processRoadshopDelete(const Json::Value& data)
{
    applyAll(data, "processRoadshopDelete", [](RoadsideShopMgr& market, const Json::Value& entry) {
        if (!market.isLoaded()) {
            countUnseen(json::flag(entry, "is_sold") ? 0 : -1, 0);
            return true;
        }
        const int slot = json::number(entry, "slot");
        const bool wasThere = market.find(slot);
        market.erase(slot);
        return wasThere;
    });
}
