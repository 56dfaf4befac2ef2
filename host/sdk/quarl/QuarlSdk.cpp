/*
 * Passes files to a writer screen and tells one listener of the start, all kept as state for the
 * whole process.
 */
#include "quarl/QuarlSdk.h"

#include "Journal.h"

#include <utility>

namespace quarl {

namespace {

QuarlListener* g_listener = nullptr;
bool g_runs = false;
std::function<void(const std::string&)> g_writer;

void write(const char* kind, const std::string& path)
{
    Json::Value line;
    line["write"] = kind;
    noteEvent("community", std::move(line));
    // Before start() gives a writer, only the event remains; it has the kind, not the path.
    if (g_writer)
        g_writer(path);
}

} // namespace

void QuarlSdk::setQuarlListener(QuarlListener* listener)
{
    g_listener = listener;
    g_runs = false;
}

QuarlListener* QuarlSdk::listener()
{
    return g_listener;
}

void QuarlSdk::start(std::function<void(const std::string& path)> writer)
{
    g_writer = std::move(writer);
    // A second start() swaps the writer but tells nobody, unless setQuarlListener() came between.
    if (!std::exchange(g_runs, true) && g_listener)
        g_listener->onQuarlSdkStarted();
}

void QuarlSdk::startImageWrite(const std::string& path)
{
    write("picture", path);
}

void QuarlSdk::startVideoWrite(const std::string& path)
{
    write("video", path);
}

} // namespace quarl
