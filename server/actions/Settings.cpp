// What the game tells of the device and the player's wishes, and small questions about him.
#include "engine/Log.h"
#include "server/Actions.h"
#include "server/Billing.h"

#include <algorithm>

namespace server {
namespace {

// Keeps what the game reports about the device, push wishes and advertising id as plain fields of
// the player's "settings", and answers small questions from them. The setters and getters share
// nothing but settingsOf. The table at the end binds them to the names of requests.
constexpr std::size_t kLongestDeviceId = 4096;
constexpr std::size_t kLongestReport = 4096;

Json::Value& settingsOf(const Call& call)
{
    return call.player["settings"];
}

void setPushDevice(const Call& call)
{
    settingsOf(call)["device_type"] = call.text("device_type");
    settingsOf(call)["device_id"] = call.text("device_id", kLongestDeviceId);
}

void setPushWishes(const Call& call)
{
    settingsOf(call)["activate"] = call.flag("activate");
    settingsOf(call)["push_off"] = call.number("push_off");
}

Json::Value getPushWishes(const Call& call)
{
    return record({{"activate", json::flag(settingsOf(call), "activate")},
                   {"push_off", json::number(settingsOf(call), "push_off")}});
}

void setAdId(const Call& call)
{
    settingsOf(call)["ad_type"] = call.text("ad_type");
    settingsOf(call)["ad_id"] = call.text("ad_id");
}

void setLinkMessage(const Call& call)
{
    // The list element is itself the flag here, not an object holding one.
    settingsOf(call)["link_message"] = json::flag(call.data);
}

Json::Value getTargetGroups(const Call& call)
{
    // True for those who have never paid.
    return record({{"target_group", record({{"first_buyers", !hasEverPaid(call.player)}})}});
}

Json::Value writeError(const Call& call)
{
    // Cut before the cleaning, so that at most 4096 bytes are scanned and logged. The comparison
    // is unsigned, so the bytes of UTF-8 letters are kept.
    std::string report = json::text(call.data, "error_msg").substr(0, kLongestReport);
    // Or it could forge lines of the log, and command the terminal.
    std::ranges::replace_if(
        report, [](unsigned char c) { return c < ' '; }, ' ');
    engine::Log::write("Server: the game reports " + report);
    Json::Value data;
    // Indexing a null value creates the array and the objects on the way.
    data["result"][0]["data"]["result"] = true;
    return data;
}

const AddActions kActions{each("user_push_device_set", "user_push_config_list", setPushDevice),
                          each("user_push_config_set", "user_push_config_list", setPushWishes),
                          once("user_push_get", getPushWishes),
                          each("user_ad_config_set", "ad_config_list", setAdId),
                          each("user_link_message_set", "link_message_list", setLinkMessage),
                          once("user_target_group_get", getTargetGroups),
                          {"error_write", writeError}};

} // namespace
} // namespace server
