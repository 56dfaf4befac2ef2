/*
 * Looks names up in the language sections of the master data and writes a time as its day in UTC.
 * A name that no row offers comes back as an empty string.
 */
#include "server/Texts.h"

#include "server/World.h"

#include <ctime>

namespace server {

std::string textFor(Player reader, const std::string& topic, const char* id)
{
    const MasterData& data = reader.world().data();
    for (const std::string& language : {json::text(reader["account"], "language"), std::string("en")})
        if (const auto& rows = data.rows("lang/" + language + "/" + topic, "id", id); !rows.empty())
            return json::text(rows.front().get(), "name");
    return {};
}

std::string textIn(const std::string& language, const MasterData& data, std::string_view type,
                   const std::string& id)
{
    // The same id may stand in several sections or under several types, so the type is compared as
    // well, and the first match wins.
    for (const std::string& section : data.sectionsIn("lang/" + language))
        for (const Json::Value& row : data.rows(section, "id", id))
            if (json::text(row, "type") == type)
                return json::text(row, "name");
    return {};
}

std::string dateOf(Time time)
{
    const std::time_t seconds = time;
    std::tm day{};
    char text[32];
    return {text, std::strftime(text, sizeof text, "%F", gmtime_r(&seconds, &day))};
}

} // namespace server
