/*
 * Appends each event to the journal file, or replaces the file once it is past its limit.
 */
#include "Journal.h"

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <filesystem>
#include <fstream>

namespace {

constexpr const char* kFile = "events.jsonl";
constexpr std::uintmax_t kLargestFile = 1'000'000;

} // namespace

void noteEvent(const std::string& service, Json::Value event)
{
    event["service"] = service;
    event["time"] = engine::Clock::seconds();

    const std::string path = engine::Files::writablePath() + kFile;
    std::error_code missing;
    const auto size = std::filesystem::file_size(path, missing);
    // Without a file there is no size, and appending creates it. At exactly 1,000,000 bytes the
    // file still grows.
    const bool isFull = !missing && size > kLargestFile;
    std::ofstream(path, isFull ? std::ios::trunc : std::ios::app) << engine::json::compact(event);
}
