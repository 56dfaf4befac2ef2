// What a player has: his level and his money.
#include "server/Actions.h"

namespace server {
namespace {

// Each action copies one part of the player's stored data, adds his login id and a result flag to
// the copy, and answers with it as a list of one; the stored data stays unchanged.
Json::Value partOf(const Call& call, const char* name)
{
    Json::Value entry = call.player()[name];
    entry["user_id"] = Json::Int64{call.loginId};
    entry["result"] = true;
    return entry;
}

Json::Value getStatus(const Call& call)
{
    Json::Value data;
    data["user_status_list"].append(partOf(call, "status"));
    return data;
}

Json::Value getCurrency(const Call& call)
{
    return resultList(partOf(call, "currency"));
}

const AddActions kActions{repeatable("user_status_get", getStatus),
                          repeatable("user_currency_get", getCurrency)};

} // namespace
} // namespace server
