// What a player has: his level and his money. Whoever comes for the first time finds a farm that is going
// already.
#include "engine/Json.h"
#include "server/Actions.h"

#include <utility>

namespace server {
namespace {

const std::pair<const char*, int> kFirstStatus[] = {{"level", 8}, {"exp", 120}};
const std::pair<const char*, int> kFirstMoney[] = {
    {"coin", 12500}, {"free_gem", 150}, {"paid_gem", 0}, {"friendship_point", 320}};

/// A part of the player's state, filled in at the first look.
template <class Beginning>
Json::Value partOf(const Call& call, const char* name, const Beginning& beginning)
{
    Json::Value& part = call.player()[name];
    if (part.isNull())
        for (const auto& [key, value] : beginning)
            part[key] = value;
    Json::Value entry = part;
    entry["user_id"] = Json::Int64{call.loginId};
    entry["result"] = true;
    return entry;
}

Json::Value getStatus(const Call& call)
{
    Json::Value data;
    data["user_status_list"].append(partOf(call, "status", kFirstStatus));
    return data;
}

Json::Value getCurrency(const Call& call)
{
    return resultList(partOf(call, "currency", kFirstMoney));
}

const AddActions kActions{{"user_status_get", getStatus}, {"user_currency_get", getCurrency}};

} // namespace
} // namespace server
