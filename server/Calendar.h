// Which timed events there are, and when. What an event offers stands in the sample "event/TYPE"; when it
// runs is worked out from the server's clock by the sample "calendar", or else was chosen by a developer.
#pragma once

#include "server/Fields.h"

#include <optional>

namespace server {

class World;

struct Event
{
    int id = 0;
    std::string type;
    Time start = 0;
    Time end = 0; ///< the first second after it
    const Json::Value* offer = &Json::Value::nullSingleton();

    /// Its "event_detail": a list, each with "condition" and "reward". Lasts as long as the master data.
    const Json::Value& details() const { return *offer; }
};

/// Only a handle, as a Player is.
class Calendar
{
public:
    explicit Calendar(World& world) : m_world(world) {}

    /// With "notices" among the words, the notices that greet a player are shown too.
    /// "calendar", "none" (as in a new world), or types: "LOGIN,ORDER_COUNT@60..600" runs the first for a
    /// month, and the second between these seconds from now. Such events are new to every player. Games that
    /// have the file of before are told to restart. Throws std::runtime_error for what makes no sense.
    void choose(const std::string& choice) const;

    /// Those of the present file: it reaches some weeks back and ahead. Of one type, or of all.
    std::vector<Event> listed(std::string_view type = {}) const;
    /// Now, or at that time.
    std::vector<Event> running(std::string_view type, std::optional<Time> at = {}) const;
    /// Also one that is long over. Refuses an unknown id.
    Event event(std::int64_t id) const;

    bool showsNotices() const;

    /// What the game downloads as "eventinfo".
    Json::Value file() const;
    int version() const;
    /// Whether a game may go on with the file of that version: it may, as long as that reaches up to now.
    bool isRecent(std::int64_t version) const;

private:
    /// Of the calendar, only those that run at some time from the first second to the last.
    std::vector<Event> listed(Time from, Time until, std::string_view type) const;
    int versionOf(std::int64_t period) const;

    World& m_world;
};

} // namespace server
