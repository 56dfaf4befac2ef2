// The samples of Resources/sample/event: of each type an event without times, and a player's state in it.
#pragma once

#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "engine/Durations.h"
#include "tests/SampleData.h"

/// {"event", "state"}; the event has an id of its type, starts now and runs for forty days.
inline Json::Value sampleEvent(const std::string& type)
{
    Json::Value sample = sampleFile("event/" + type + ".json");
    sample["event"]["event_id"] = 1000 + static_cast<int>(std::hash<std::string>()(type) % 1'000'000'000);
    sample["event"]["event_type"] = type;
    sample["event"]["device_type"][0] = "ANDROID";
    sample["event"]["start_time"] = Json::Int64{EnvMgr::instance()->serverNow()};
    sample["event"]["end_time"] = Json::Int64{EnvMgr::instance()->serverNow() + 40 * kDay};
    return sample;
}

/// As a reply would.
inline void giveState(int eventId, const Json::Value& state)
{
    Json::Value entry;
    entry["event_id"] = eventId;
    entry["event_value"] = state;
    Comm::setEventDetailInfo(entry);
}

/// Makes these the only events of the registry, each with its state.
inline void runSamples(const std::vector<Json::Value>& samples)
{
    Json::Value file;
    for (const Json::Value& sample : samples)
        file["eventinfo"][sample["event"]["event_type"].asString()].append(sample["event"]);
    EventMgr::instance()->initInfo(file);
    for (const Json::Value& sample : samples)
        giveState(json::number(sample["event"], "event_id"), sample["state"]);
}

/// Also of the types that getEventById() does not search.
template <class Record>
Record& recordOf(const Json::Value& sample)
{
    for (int list = 0; list < static_cast<int>(EventList::COUNT); ++list)
        for (EventInfo* event : EventMgr::instance()->records(static_cast<EventList>(list)))
            if (event->eventId == sample["event"]["event_id"].asInt())
                return dynamic_cast<Record&>(*event);
    throw std::runtime_error("no record for " + sample["event"]["event_type"].asString());
}

template <class Record>
Record& runSample(const Json::Value& sample)
{
    runSamples({sample});
    return recordOf<Record>(sample);
}

template <class Record>
Record& runSample(const char* type)
{
    return runSample<Record>(sampleEvent(type));
}
