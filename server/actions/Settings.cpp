// What the game tells of the device and the player's wishes, and small questions about him.
#include "engine/Json.h"
#include "engine/Log.h"
#include "server/Actions.h"

namespace server {
namespace {

namespace json = engine::json;

/// Keeps the members of each record in the list.
template <const char* list>
Json::Value keep(const Call& call)
{
    Json::Value& settings = call.player()["settings"];
    for (const Json::Value& record : json::list(call.data, list))
        for (const std::string& name : record.getMemberNames())
            settings[name] = record[name];
    return resultList(good());
}

Json::Value keepLinkMessage(const Call& call)
{
    call.player()["settings"]["link_message"] =
        json::flag(json::element(json::list(call.data, "link_message_list"), 0));
    return resultList(good());
}

Json::Value getPushSettings(const Call& call)
{
    const Json::Value& settings = call.player()["settings"];
    Json::Value entry = good();
    entry["activate"] = json::flag(settings, "activate");
    entry["push_off"] = json::number(settings, "push_off");
    return resultList(entry);
}

Json::Value getInfo(const Call& call)
{
    Json::Value entry = good();
    entry["user_id"] = call.loginId;
    entry["nickname"] = json::text(call.player(), "nickname");
    entry["link_message"] = json::flag(call.player()["settings"], "link_message");
    return resultList(entry);
}

Json::Value getTargetGroups(const Call&)
{
    Json::Value entry = good();
    entry["target_group"] = Json::objectValue;
    return resultList(entry);
}

Json::Value writeError(const Call& call)
{
    engine::Log::write("Server: the game reports " + json::text(call.data, "error_msg"));
    Json::Value data;
    data["result"][0]["data"] = good();
    return data;
}

constexpr char kPushList[] = "user_push_config_list";
constexpr char kAdList[] = "ad_config_list";

const AddActions kActions{{"user_push_device_set", keep<kPushList>},
                          {"user_push_config_set", keep<kPushList>},
                          repeatable("user_push_get", getPushSettings),
                          {"user_link_message_set", keepLinkMessage},
                          {"user_ad_config_set", keep<kAdList>},
                          repeatable("user_info_get", getInfo),
                          repeatable("user_target_group_get", getTargetGroups),
                          {"error_write", writeError}};

} // namespace
} // namespace server
