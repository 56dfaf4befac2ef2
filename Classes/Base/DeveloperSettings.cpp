/*
 * Fills the developer settings from a JSON file in the writable folder and looks up test accounts
 * in the list that this builds.
 */
#include "Base/DeveloperSettings.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Warnings.h"

#include <algorithm>

void DeveloperSettings::load()
{
    const std::string path = Files::writablePath() + "developer.json";
    Json::Value file;
    std::string fault;
    if (Files::exists(path) && !json::parseRelaxed(Files::read(path), file, &fault))
        warn(path + " is broken: " + fault);

    host = json::text(file, "host");
    network = json::text(file, "network");
    web = json::text(file, "web");
    password = json::text(file, "password");
    testOperations = json::flag(file, "test_operations");
    // load() can run again, so the old accounts must go or they would be listed twice. This also
    // ends pointers that account() gave out.
    accounts.clear();
    for (const Json::Value& entry : json::list(file, "accounts")) {
        DeveloperAccount account{json::integer(entry, "number"), json::text(entry, "name"), {}};
        for (const Json::Value& dot : json::list(entry, "pattern"))
            account.pattern.push_back(static_cast<int>(json::integer(dot)));
        accounts.push_back(std::move(account));
    }
}

const DeveloperAccount* DeveloperSettings::account(std::int64_t number) const
{
    // The first match wins when a number is listed twice.
    const auto found = std::ranges::find(accounts, number, &DeveloperAccount::number);
    return found != accounts.end() ? &*found : nullptr;
}
