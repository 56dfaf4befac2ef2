#include "Comm/CommReply.h"

#include "Base/ScreenLog.h"
#include "Base/Singleton.h"
#include "Farm/StageInterface.h"
#include "Net/withoutSecrets.h"
#include "engine/Json.h"

#include <algorithm>
#include <map>

namespace {

constexpr int kMostTries = 3;

auto& g_refusalsInARow = classWide<std::map<std::string, int>>();

} // namespace

void traceReply(const char* handler, const Json::Value& reply)
{
    if (ScreenLog::instance()->isShown())
        ScreenLog::instance()->log(kLogTrace, "%s : %s", handler, withoutSecrets(reply).c_str());
}

void restartSession(const std::string& text, const std::string& serverText)
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->logAndRestart(text, serverText);
}

bool isAccepted(const char* handler, const Json::Value& reply)
{
    for (const Json::Value& entry : json::list(reply, "result_list")) {
        if (json::flag(entry, "result"))
            continue;
        restartSession(std::string(handler) + " failure.", json::text(entry, "message"));
        return false;
    }
    return true;
}

bool isAskedAgain(const char* handler, const Json::Value& reply, bool (Comm::*request)())
{
    const Json::Value& entries = json::list(reply, "result_list");
    const auto isRefused = [](const Json::Value& entry) { return json::member(entry, "result") == false; };
    if (std::any_of(entries.begin(), entries.end(), isRefused) && ++g_refusalsInARow[handler] < kMostTries)
        return (Comm::instance()->*request)();
    g_refusalsInARow.erase(handler);
    return false;
}
