/*
 * Shared groundwork for the reply handlers: it looks for refused results and decides between going
 * on, asking again and restarting the session. A handler names itself and passes its reply. The
 * restarts end at the current stage and do nothing without one. Several decisions depend on the
 * action that Comm is handling at the moment, so these functions have to be called while its reply
 * is being processed.
 */
#include "Comm/CommReply.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/Singleton.h"
#include "Comm/CommActions.h"
#include "Modes/StageInterface.h"
#include "Net/withoutSecrets.h"
#include "Progress/AchieveMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

#include <algorithm>
#include <map>

namespace {

constexpr int kMostTries = 3;

// Counted by the name of the action, so the refusals of one question do not use up the tries of
// another.
auto& g_refusalsInARow = classWide<std::map<std::string, int>>();

} // namespace

void traceReply(const char* handler, const Json::Value& reply)
{
    // The reply is turned into text only while the log is on screen, and withoutSecrets filters it
    // first.
    if (ScreenLog::instance()->isShown())
        ScreenLog::instance()->log(kLogTrace, "%s : %s", handler, withoutSecrets(reply).c_str());
}

void restartSession(const std::string& text, const std::string& serverText)
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->logAndRestart(text, serverText);
}

void restartSession(const char* handler, const Json::Value& refused, const Failure& failure)
{
    // A refused deed of fishing or the house leaves the starting place alone. Questions, unknown
    // actions and deeds elsewhere go back to the farm.
    const CommAction* action = CommAction::find(Comm::instance()->handledAction());
    const bool isDeedElsewhere =
        action && action->isDeed() && haveInCommon(action->about, CommTopic::Fishing | CommTopic::House);
    if (!isDeedElsewhere)
        GameApp::instance()->startAtFarm(); // what it had changed there comes anew with the farm only
    restartSession(failure.text.empty() ? std::string(handler) + " failure." : failure.text,
                   json::text(refused, failure.detail));
}

void restartAfterRefusal(const Json::Value& reply, const std::string& text)
{
    if (const Json::Value* refused = firstRefused(reply))
        restartSession(text, json::text(*refused, "message"));
}

void logRefusal(const char* handler, const Failure& failure)
{
    logAssert(failure.text.empty() ? std::string(handler) + " failed" : failure.text);
}

void endWait()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->hidePacketLoading();
}

void recover(const char* textKey)
{
    endWait();
    MsgBox::show(STR::get(textKey));
    Comm* comm = Comm::instance();
    // The game may have counted ahead of the server, so currency, status and achievements are
    // fetched anew instead of being corrected here.
    comm->getUserCurrency();
    comm->getUserStatus();
    AchieveMgr::instance()->fetchCounts();
    comm->fetchAgain();
}

bool hasResults(const char* handler, const Json::Value& reply, const char* otherwise)
{
    const bool isThere = !json::list(reply, "result_list").empty();
    if (!isThere)
        restartSession(std::string(handler) + " failure.", otherwise);
    return isThere;
}

const Json::Value* firstRefused(const Json::Value& reply, const char* list)
{
    for (const Json::Value& result : json::list(reply, list))
        if (!json::flag(result, "result"))
            return &result;
    return nullptr;
}

const Json::Value& attachmentOf(const Json::Value& reply)
{
    return json::element(json::list(reply, "attachment"), 0);
}

bool confirm(const char* handler, const Json::Value& reply, const Failure& failure)
{
    return confirmEach(handler, reply, failure, [](const Json::Value&) {});
}

bool check(const char* handler, const Json::Value& reply, const Failure& failure)
{
    return checkEach(handler, reply, failure, [](const Json::Value&) {});
}

// A result comes back only if its code is among those the caller handles. Null means that nothing
// was refused or that the restart is already under way.
const Json::Value* refusalOf(const char* handler, const Json::Value& reply, std::initializer_list<int> codes,
                             const Failure& failure)
{
    traceReply(handler, reply);
    const Json::Value* refused = firstRefused(reply, failure.list);
    if (!refused || std::ranges::count(codes, json::number(*refused, "error_code")) > 0)
        return refused;
    restartSession(handler, *refused, failure);
    return nullptr;
}

bool isAskedAgain(const Json::Value& reply, const char* list)
{
    Comm* comm = Comm::instance();
    int& refusals = g_refusalsInARow[comm->handledAction()];
    const Json::Value& results = json::list(reply, list);
    const auto isRefused = [](const Json::Value& result) { return json::member(result, "result") == false; };
    // With three tries, the first and second refusal in a row ask again. The third clears the
    // count and returns false, so the caller works with the reply as it is. A reply without
    // refusal clears the count too.
    if (std::any_of(results.begin(), results.end(), isRefused) && ++refusals < kMostTries)
        return comm->askAgain();
    refusals = 0;
    return false;
}
