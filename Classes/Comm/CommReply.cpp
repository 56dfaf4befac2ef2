#include "Comm/CommReply.h"

#include "Base/ScreenLog.h"
#include "Farm/StageInterface.h"
#include "Net/withoutSecrets.h"
#include "engine/Json.h"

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
