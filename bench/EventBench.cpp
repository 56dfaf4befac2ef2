// How long a master file of 500 events takes from its text to its records: the samples of all types, in turn.
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "bench/sampleFile.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

constexpr int kEvents = 500;

// Repeats the samples until there are kEvents events, grouped by type as initInfo reads them. The
// type comes from the name of the sample's file, and all events share one period.
std::string eventFile()
{
    std::vector<Json::Value> samples;
    for (const auto& file : std::filesystem::directory_iterator(resourcesFolder() + "/sample/event")) {
        Json::Value& event =
            samples.emplace_back(sampleFile("event/" + file.path().filename().string())["event"]);
        event["event_type"] = file.path().stem().string();
        event["device_type"][0] = "ANDROID";
        event["start_time"] = 1'700'000'000;
        event["end_time"] = 1'700'600'000;
    }
    // A folder is listed in no fixed order; sorting gives each run the same file.
    std::ranges::sort(samples, {}, [](const Json::Value& event) { return json::text(event, "event_type"); });
    Json::Value root;
    for (int id = 1; id <= kEvents; ++id) {
        // The size is the divisor, so the folder must hold at least one sample.
        const Json::Value& event = samples[id % samples.size()];
        // append returns the copy within the list, so the new id leaves the sample itself
        // unchanged.
        root["eventinfo"][json::text(event, "event_type")].append(event)["event_id"] = id;
    }
    return json::compact(root);
}

void readEvents(benchmark::State& state)
{
    DataMgr::instance()->setObjects(sampleFile("base/object.json"));
    DataMgr::instance()->setItems(sampleFile("base/item.json"));
    const std::string file = eventFile();
    for (auto _ : state) {
        Json::Value root;
        json::parse(file, root);
        EventMgr::instance()->initInfo(root);
    }
    // Counts what the last pass left in all lists, to show that events were really kept.
    std::size_t records = 0;
    for (int list = 0; list < static_cast<int>(EventList::COUNT); ++list)
        records += EventMgr::instance()->records(static_cast<EventList>(list)).size();
    state.counters["records"] = static_cast<double>(records);
    state.counters["bytes"] = static_cast<double>(file.size());
    // The manager outlives this benchmark, and its events would reach those that run later.
    EventMgr::instance()->clear();
}
BENCHMARK(readEvents)->Unit(benchmark::kMillisecond);

} // namespace
