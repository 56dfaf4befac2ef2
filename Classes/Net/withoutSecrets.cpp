#include "Net/withoutSecrets.h"

#include "engine/Json.h"

#include <set>

namespace {

const std::set<std::string> kSecrets{
    "user_token", "user_ticket", "access_token", "koravel_token", "device_token", "token",
    "ticket",     "password",    "guest_mid",    "mid",           "user_key",     "uuid",
    "adid",       "ad_id",       "device_id",    "cookie",        "session",      "login_token",
    "receipt",    "signature",   "billing_list"};

void hide(Json::Value& part)
{
    if (part.isObject()) {
        for (const std::string& name : part.getMemberNames()) {
            if (kSecrets.contains(name))
                part[name] = "***";
            else
                hide(part[name]);
        }
    } else if (part.isArray()) {
        for (Json::Value& element : part)
            hide(element);
    }
}

} // namespace

std::string withoutSecrets(Json::Value value)
{
    hide(value);
    return engine::json::indented(value);
}
