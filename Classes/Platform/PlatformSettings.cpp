#include "Platform/PlatformSettings.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Warnings.h"

PlatformSettings PlatformSettings::read()
{
    constexpr const char* kFile = "platform_settings.json";
    Json::Value file;
    std::string fault;
    if (!json::parseRelaxed(Files::read(kFile), file, &fault))
        warn(std::string(kFile) + " is missing or broken: " + fault);

    PlatformSettings settings;
    settings.logHost = json::text(file, "log_host");
    settings.webSite = json::text(file, "web_site");
    settings.pushSender = json::text(file, "push_sender");
    settings.attributionApp = json::text(file, "attribution_app");
    const Json::Value& events = json::member(file, "attribution_events");
    for (const std::string& name : events.isObject() ? events.getMemberNames() : Json::Value::Members())
        settings.attributionEvents[name] = json::text(events, name);
    return settings;
}
