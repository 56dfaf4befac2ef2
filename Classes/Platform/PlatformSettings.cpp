/*
 * Reads the packaged JSON file into a PlatformSettings returned by value, with plain texts taken
 * directly and the two named groups turned into maps.
 */
#include "Platform/PlatformSettings.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Warnings.h"

namespace {

std::map<std::string, std::string> textsByName(const Json::Value& object)
{
    std::map<std::string, std::string> texts;
    // JsonCpp allows getMemberNames() only on an object or null, so a section of another type
    // gives an empty map.
    for (const std::string& name : object.isObject() ? object.getMemberNames() : Json::Value::Members())
        texts[name] = json::text(object, name);
    return texts;
}

} // namespace

PlatformSettings PlatformSettings::read()
{
    constexpr const char* kFile = "platform_settings.json";
    Json::Value file;
    std::string fault;
    // A failure only warns; the fields are still filled from whatever the parser left.
    if (!json::parseRelaxed(Files::read(kFile), file, &fault))
        warn(std::string(kFile) + " is missing or broken: " + fault);

    PlatformSettings settings;
    settings.logHost = json::text(file, "log_host");
    settings.webSite = json::text(file, "web_site");
    settings.pushSender = json::text(file, "push_sender");
    settings.attributionApp = json::text(file, "attribution_app");
    settings.attributionEvents = textsByName(json::member(file, "attribution_events"));
    settings.adUnits = textsByName(json::member(file, "ad_units"));
    return settings;
}
