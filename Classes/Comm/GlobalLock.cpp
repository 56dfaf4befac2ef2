#include "Comm/GlobalLock.h"

#include "Engine.h"
#include "engine/Json.h"

Json::Value GlobalLock::beginWait()
{
    g_lockState = WAITING;
    Json::Value attachment;
    attachment["lock"] = ++s_request;
    return attachment;
}

bool GlobalLock::isAwaited(const Json::Value& reply)
{
    return json::integer(json::element(json::list(reply, "attachment"), 0), "lock") == s_request;
}
