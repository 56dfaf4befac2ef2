/*
 * A builder calls beginWait(), which numbers the request; await() then polls the shared state
 * until settle() has received the reply bearing that number. The number must be drawn before
 * await(), which remembers the current one. State and number are shared by all owners, so a newer
 * request overtakes an older wait.
 */
#include "Comm/GlobalLock.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

namespace {
const std::string kCheckLockState = "checkLockState";
constexpr float kCheckSeconds = 0.1f;
} // namespace

void GlobalLock::await(Node* owner, std::function<void(bool)> then)
{
    StageInterface::m_instance->showPacketLoading();
    // An earlier wait of the same owner ends without a call to its function.
    owner->unschedule(kCheckLockState);
    owner->schedule(kCheckLockState, every(kCheckSeconds),
                    [owner, request = s_request, then = std::move(then)](float) {
                        // If request 8 begins while 7 is awaited, 7 hears false and leaves the
                        // overlay to 8. An idle Comm means that no reply can come any more.
                        const bool isLatest = request == s_request;
                        if (isLatest && g_lockState == WAITING && !Comm::instance()->isIdle())
                            return;
                        if (isLatest)
                            StageInterface::m_instance->hidePacketLoading();
                        // Before then(), which may start a new wait under this key.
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

bool GlobalLock::settle(const Json::Value& reply, const char* refusalKey)
{
    if (json::integer(json::element(json::list(reply, "attachment"), 0), "lock") != s_request)
        return false;
    g_lockState = REFUSED; // also a reply without entries ends the wait
    bool isRefused = false;
    for (const Json::Value& entry : json::list(reply, "result_list")) {
        g_lockState = json::flag(entry, "result") ? GRANTED : REFUSED;
        isRefused |= g_lockState == REFUSED;
    }
    if (isRefused)
        tellOfRefusal(refusalKey);
    return isRefused;
}

void GlobalLock::tellOfRefusal(const char* key)
{
    MsgBox::show(STR::get(key));
}
