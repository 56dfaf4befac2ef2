#include "Comm/GlobalLock.h"

#include "Comm/Comm.h"
#include "Farm/StageInterface.h"
#include "engine/Json.h"

namespace {
const std::string kCheckLockState = "checkLockState";
constexpr float kCheckSeconds = 0.1f;
} // namespace

void GlobalLock::await(Node* owner, std::function<void(bool)> then)
{
    StageInterface::m_instance->showPacketLoading();
    owner->unschedule(kCheckLockState);
    owner->schedule(kCheckLockState, every(kCheckSeconds),
                    [owner, request = s_request, then = std::move(then)](float) {
                        const bool isLatest = request == s_request;
                        if (isLatest && g_lockState == WAITING && !Comm::instance()->isIdle())
                            return;
                        if (isLatest)
                            StageInterface::m_instance->hidePacketLoading();
                        owner->unschedule(kCheckLockState);
                        then(isLatest && g_lockState == GRANTED);
                    });
}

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
