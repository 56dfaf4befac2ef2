/*
 * Turns each call to the attribution service into an event for the journal, all under one service
 * name.
 */
#include "attribution/Attribution.h"

#include "Journal.h"

namespace {

constexpr const char* kService = "attribution";

void note(const char* event)
{
    Json::Value line;
    line["event"] = event;
    noteEvent(kService, std::move(line));
}

} // namespace

void attribution::start(const std::string& appCode)
{
    Json::Value line;
    line["event"] = "start";
    line["app"] = appCode;
    noteEvent(kService, std::move(line));
}

void attribution::track(const Event& event)
{
    Json::Value line;
    line["event"] = event.code;
    // The currency decides whether there is revenue: 0 with a currency is noted, 5 without one is
    // not.
    if (!event.currency.empty()) {
        line["revenue"] = event.revenue;
        line["currency"] = event.currency;
    }
    noteEvent(kService, std::move(line));
}

// Only the fact is noted, not the token.
void attribution::setPushToken(const std::string&)
{
    note("push token");
}

void attribution::pause()
{
    note("pause");
}

void attribution::resume()
{
    note("resume");
}
