/*
 * Requests from the main thread wait in a queue until a flush wakes the thread, which joins
 * neighbours for one address into a batch, posts it with retries and splits the reply into results
 * for takeResult(). Each batch carries the number of its session, and dropAll() raises the current
 * number, so late replies fall away without being tracked down. Deeds of an ended session may
 * still leave as a farewell, with their old cookies, but their results are dropped. m_lock guards
 * what both threads touch and is never held during a transfer.
 */
#include "Comm/CommWorker.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/CommActions.h"
#include "Data/DataMgr.h"
#include "Net/GzipUtil.h"
#include "Net/withoutSecrets.h"
#include "engine/Json.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <utility>

namespace {

// Repeats after the first try, so a batch is posted at most six times.
constexpr int kRetries = 5;

constexpr int kDisconnected = 401;
constexpr int kServerUpgrade = 1602;
constexpr int kCompressionRefused[] = {1410, 1426};
constexpr int kDuplicateSerial = 150001;
constexpr const char* kWithdrawal = "user_delete_account";

// An unknown name is no deed either, so finish() and endSession() drop such a request.
bool isDeed(const CommRequest& request)
{
    const CommAction* action = CommAction::find(json::text(request.body, "name")); // a login has none
    return action && action->isDeed();
}

// Only the first entry counts; an empty or absent list must not pass for a yes.
bool isGranted(const Json::Value& data)
{
    return json::flag(json::element(json::list(data, "result_list"), 0), "result");
}

// Called before every try, so that a repeated post names the versions loaded by then and not those
// of the first try.
void addVersions(CommRequest& request)
{
    const DataMgr* data = DataMgr::instance();
    request.body["baseinfo_version"] = EnvMgr::instance()->baseInfoVersion.load();
    request.body["eventinfo_version"] = data->loadedVersion(DataMgr::EVENT_INFO);
    if (request.endpoint == Endpoint::Tsuri)
        request.body["tsuriinfo_version"] = data->loadedVersion(DataMgr::TSURI_INFO);
    if (request.endpoint == Endpoint::House)
        request.body["houseinfo_version"] = data->loadedVersion(DataMgr::HOUSE_INFO);
}

} // namespace

CommWorker::CommWorker(double retrySeconds) : m_retrySeconds(retrySeconds)
{
    // The thread asks these two: they must be older than it is, and so outlive it.
    EnvMgr::instance();
    DataMgr::instance();
    // Started last, when every field that run() uses has been built.
    m_thread = std::thread([this] { run(); });
}

// m_ending makes every batch outdated, which a running transfer and a pause both ask about. It is
// set under the lock so that the thread cannot miss the notification between testing its condition
// and falling asleep. The stop request ends a wait for the end of the step, without which join()
// could hang on it.
CommWorker::~CommWorker()
{
    {
        std::lock_guard lock(m_lock);
        m_ending = true;
    }
    m_hurry.request_stop();
    m_wake.notify_all();
    m_thread.join();
}

// --- From the main thread ----------------------------------------------------------------------------------

void CommWorker::add(CommRequest request, bool flush)
{
    // After a stop or a granted withdrawal, requests other than logins are dropped silently.
    // Without a flush the request stays queued until something else wakes the thread.
    std::lock_guard lock(m_lock);
    if (m_isClosed && request.endpoint != Endpoint::Login)
        return;
    m_requests.push_back(std::move(request));
    if (flush)
        wake();
}

void CommWorker::flush()
{
    std::lock_guard lock(m_lock);
    if (hasRequests())
        wake();
}

// The caller holds m_lock. An errand that is still running is kept, so several flushes in a row
// share one.
void CommWorker::wake()
{
    if (!m_errand)
        m_errand.emplace();
    m_wake.notify_all();
}

void CommWorker::finish(double seconds)
{
    std::unique_lock lock(m_lock);
    // Questions go first, so that the wait below is for deeds alone. m_postsDeedsOf stands for
    // deeds that have left the queue but whose post is not over yet.
    std::erase_if(m_requests, [](const CommRequest& request) { return !isDeed(request); });
    if (!hasRequests() && !m_postsDeedsOf)
        return;
    // The main thread blocks here and cannot end its step, so the thread must not wait for that.
    m_hurry.request_stop();
    wake();
    m_sent.wait_for(lock, std::chrono::duration<double>(seconds),
                    [this] { return !hasRequests() && !m_postsDeedsOf; });
    // A stop once requested cannot be taken back; later batches need a fresh source to wait for
    // the end of a step again.
    m_hurry = {};
}

// The errand lasts until the thread finds the queue empty after a post, so a request under way
// counts as well. Its results are queued before that, which leaves no moment in between that looks
// idle.
bool CommWorker::isIdle() const
{
    std::lock_guard lock(m_lock);
    return !m_errand && !hasRequests() && m_results.empty() && !m_stop;
}

// Forgetting m_lastSession also makes a farewell that is being posted outdated; dropAll() alone
// would let it go on.
void CommWorker::clear()
{
    std::lock_guard lock(m_lock);
    m_farewell = {};
    m_lastSession = -1;
    dropAll();
}

void CommWorker::endSession(double seconds)
{
    std::lock_guard lock(m_lock);
    std::erase_if(m_requests, [](const CommRequest& request) { return !isDeed(request); });
    // A deed may be in the post while the queue is empty; it needs the respite too. All this must
    // precede dropAll(), which changes the number: with session 4, m_lastSession becomes 4 and
    // m_session 5, and a batch of session 4 may go on until m_farewellEnd.
    if (!m_requests.empty() || m_postsDeedsOf == m_session) {
        m_farewell = {std::move(m_requests), m_cookies};
        m_lastSession = m_session.load();
        m_farewellEnd = SteadyClock::now() + std::chrono::duration_cast<SteadyClock::duration>(
                                                 std::chrono::duration<double>(seconds));
        wake();
    }
    dropAll();
}

void CommWorker::startSession(Cookies cookies)
{
    // The only place that opens the queue again after the server has closed it. A farewell is left
    // alone and keeps its own cookies.
    std::lock_guard lock(m_lock);
    dropAll();
    m_isClosed = false;
    m_cookies = std::move(cookies);
}

// The caller holds m_lock. The new number outdates the batch under way, and the notification ends
// its pause before a retry. m_farewell is not touched, since endSession() has just filled it.
void CommWorker::dropAll()
{
    ++m_session;
    m_requests.clear();
    m_results.clear();
    m_stop.reset();
    m_wake.notify_all();
}

Cookies CommWorker::cookies() const
{
    std::lock_guard lock(m_lock);
    return m_cookies;
}

std::optional<SessionStop> CommWorker::takeStop()
{
    std::lock_guard lock(m_lock);
    // Moving out of the optional would leave it engaged, and isIdle() would never be true again.
    return std::exchange(m_stop, std::nullopt);
}

std::optional<CommResult> CommWorker::takeResult()
{
    std::lock_guard lock(m_lock);
    if (m_results.empty())
        return std::nullopt;
    CommResult result = std::move(m_results.front());
    m_results.pop_front();
    return result;
}

// --- The thread --------------------------------------------------------------------------------------------

void CommWorker::run()
{
    ScreenLog::instance()->log(kLogTrace, "Comm::worker started.");
    while (std::optional<Batch> batch = nextBatch())
        send(*batch);
    ScreenLog::instance()->log(kLogTrace, "Comm::worker ended.");
}

std::optional<CommWorker::Batch> CommWorker::nextBatch()
{
    std::unique_lock lock(m_lock);
    // Coming back here means that the last post is over, whatever its outcome; finish() waits for
    // this.
    m_postsDeedsOf.reset();
    m_sent.notify_all();
    // What was added without a flush rides on the next wake, or follows the post that is under way.
    do {
        // The errand outlives a post while requests remain, so the next batch needs no new wake.
        m_wake.wait(lock, [this] {
            if (!hasRequests())
                m_errand.reset();
            return m_errand || m_ending;
        });
        // The token is copied under the lock because finish() replaces m_hurry. The wait itself
        // goes without the lock, since the main thread needs it to add more; what it adds
        // meanwhile joins the batch. If the queue was cleared in that time, the loop waits again.
        const std::stop_token hurry = m_hurry.get_token();
        lock.unlock();
        Errand::awaitEndOfStep(hurry);
        lock.lock();
    } while (!hasRequests() && !m_ending);
    if (m_ending)
        return std::nullopt;

    // A farewell goes before the new session's requests, so old deeds reach the server before the
    // next login.
    const bool isFarewell = !m_farewell.requests.empty();
    std::deque<CommRequest>& requests = isFarewell ? m_farewell.requests : m_requests;
    Batch batch;
    batch.session = isFarewell ? m_lastSession : m_session;
    batch.request = {requests.front().url, requests.front().endpoint, {}, requests.front().authorities};
    if (batch.request.endpoint == Endpoint::Login) {
        batch.request.body = std::move(requests.front().body);
        // The last part of the address serves as the name by which makeOutput() finds the action:
        // ".../a/login" gives "login". Without a slash, npos + 1 is 0 and the whole address is
        // taken.
        batch.lastName = batch.request.url.substr(batch.request.url.rfind('/') + 1);
        batch.actions.push_back({batch.lastName, 0, {}});
        requests.pop_front();
        return batch;
    }
    // Only neighbours are joined, so the order is kept: requests for addresses A, A, B, A make
    // three posts. A withdrawal is the last action of its batch.
    while (!requests.empty() && requests.front().url == batch.request.url && batch.lastName != kWithdrawal) {
        if (isDeed(requests.front()))
            m_postsDeedsOf = batch.session;
        Json::Value action = std::move(requests.front().body);
        requests.pop_front();
        Json::Value attachment;
        // Taken out before the action is packed, so the server never sees it. It is kept twice:
        // with its action for the direct result, and in batch.attachments for results that no
        // action asked for.
        action.removeMember("attachment", &attachment);
        batch.lastName = json::text(action, "name");
        if (!attachment.empty())
            batch.attachments.append(attachment);
        batch.actions.push_back({batch.lastName, json::integer(action, "serial"), std::move(attachment)});
        batch.request.body["actions"].append(std::move(action));
    }
    return batch;
}

// A batch of session 4 in session 5 is not current, but still goes on if 4 is m_lastSession and
// its time is not up. Reads atomics only, so it may be asked with or without the lock.
bool CommWorker::isOutdated(const Batch& batch) const
{
    const bool isFarewell = batch.session == m_lastSession && SteadyClock::now() < m_farewellEnd.load();
    return !isCurrent(batch) && (m_ending || !isFarewell);
}

void CommWorker::send(Batch& batch)
{
    for (int retries = 0; !isOutdated(batch); ++retries) {
        addVersions(batch.request);
        Json::Value reply;
        std::string fault;
        if (post(batch, reply, fault)) {
            takeReply(batch, reply);
            return;
        }
        // A post given up because its session ended is no fault and must not stop the new one.
        if (isOutdated(batch))
            return;
        if (m_curl.isServerDistrusted()) {
            stop(batch, {.messageKey = "SERVER_DISTRUSTED", .log = fault + batch.lastName});
            return;
        }
        // Tries count from 0, so this is the sixth failure, after five pauses. A distrusted
        // server, above, gets no second try.
        if (retries == kRetries) {
            stop(batch, {.messageKey = "SERVER_UNAVAILABLE_RESTART", .log = fault + batch.lastName});
            return;
        }
        pauseBeforeRetry(batch);
        m_curl.increaseTimeOut();
    }
}

bool CommWorker::post(const Batch& batch, Json::Value& reply, std::string& fault)
{
    const CommRequest& request = batch.request;
    if (ScreenLog::instance()->isShown())
        ScreenLog::instance()->log(kLogTrace, "Comm request : %s\n%s", request.url.c_str(),
                                   withoutSecrets(request.body).c_str());
    {
        // Test and cookies share one lock, or a new session could begin between them.
        std::lock_guard lock(m_lock);
        if (isOutdated(batch))
            return false; // it must not travel with the cookies of the new session
        m_curl.setCookies(isCurrent(batch) ? m_cookies : m_farewell.cookies);
    }
    m_curl.setAuthorities(request.authorities);
    m_curl.setAbandoned([&] { return isOutdated(batch); });

    const std::string text = json::indented(request.body);
    // If packing is off or yields nothing, the plain text is sent and the flag says so.
    const std::optional<std::string> packed =
        EnvMgr::instance()->isPacketCompressMode() ? GzipUtil::Compress(text) : std::nullopt;
    const int result = m_curl.performPost(request.url, packed.value_or(text), packed.has_value());
    if (isOutdated(batch))
        return false;
    if (result != 0) {
        logError(make_string::format("zunoObj.performPost returned %d", result));
        fault = "Request Error : ";
        return false;
    }
    // Cookies count even when the text proves unreadable. Such a text, or one without "result", is
    // a failed try and is repeated.
    rememberCookies(batch);
    fault = "Response Error : ";
    return json::parse(m_curl.getLastWebResponse(), reply) && reply.isObject() && reply.isMember("result");
}

void CommWorker::rememberCookies(const Batch& batch)
{
    const Cookies received = m_curl.receivedCookies();
    std::lock_guard lock(m_lock);
    // A farewell's cookies must not get into the new session. Below, names that were not received
    // keep their values.
    if (!isCurrent(batch))
        return;
    for (const auto& [name, value] : received)
        m_cookies[name] = value;
}

void CommWorker::takeReply(Batch& batch, const Json::Value& reply)
{
    const Json::Value& error = json::member(reply, "error_code");
    const auto code = static_cast<int>(json::integer(error));
    // A reply without an error_code is a fault, even if its code reads as 0. A login's result may
    // stand alone, while actions have a list.
    if (!error.isNull() && code <= 0) {
        const Json::Value& results = json::member(reply, "result");
        return results.isArray() ? makeOutputs(results, batch) : makeOutput(results, batch);
    }

    logError("ERROR : " + withoutSecrets(reply));
    if (code == kDisconnected)
        return stop(batch, {.messageKey = "SESSION_DISCONNECTED"});
    if (code == kServerUpgrade)
        return stop(batch, {.messageKey = "SERVER_UPGRADE", .dropsData = true});
    // This session ends all the same; only later posts go unpacked.
    if (std::find(std::begin(kCompressionRefused), std::end(kCompressionRefused), code) !=
        std::end(kCompressionRefused))
        EnvMgr::instance()->packetCompressMode = false;
    stop(batch, {.errorCode = code,
                 .messageKey = "SESSION_DISCONNECTED",
                 .log = make_string::format("Result Error : %d", code)});
}

// Drops a result that repeats the one just before it, if its name has more results than actions.
// Two actions x with three equal results leave a surplus of 1: the first passes, the second is
// dropped, the third passes. Differing results all pass.
void CommWorker::makeOutputs(const Json::Value& results, Batch& batch)
{
    // Equal actions have equal results; only what no action is left for can be an echo.
    std::map<std::string, int> surplus;
    for (const Json::Value& result : results)
        ++surplus[json::text(result, "name")];
    for (const Sent& action : batch.actions)
        --surplus[action.name];

    const Json::Value* last = nullptr;
    for (const Json::Value& result : results) {
        int& left = surplus[json::text(result, "name")];
        const bool isEcho = left > 0 && last && *last == result;
        left -= isEcho;
        // After an echo nothing is left to compare with, so each result can have one echo at most.
        last = isEcho ? nullptr : &result;
        if (!isEcho)
            makeOutput(result, batch);
    }
}

void CommWorker::makeOutput(const Json::Value& result, Batch& batch)
{
    const std::string name = json::text(result, "name");
    // The results stand in the order of the actions, so the first action of that name is the one meant.
    Json::Value attachment;
    std::int64_t serial = 0;
    const auto sent = std::find_if(batch.actions.begin(), batch.actions.end(),
                                   [&](const Sent& action) { return action.name == name; });
    const bool isAskedFor = sent != batch.actions.end();
    if (isAskedFor) {
        attachment = std::move(sent->attachment);
        serial = sent->serial;
        // Erased, so that the next result of the same name finds the next action.
        batch.actions.erase(sent);
    }

    // The handler is still called, with the serial and the attachment but without data, so that it
    // can deal with the missing result.
    const bool isWithheld = json::integer(result, "error_code") == kDuplicateSerial;
    if (isWithheld)
        ScreenLog::instance()->log(kLogTrace, "DUPLICATED_ACTION_SERIAL_IGNORED in %s.", name.c_str());
    const CommAction* action = CommAction::find(name);
    if (!action) {
        ScreenLog::instance()->log(kLogTrace, "Unknown packet delivered - '%s'.", name.c_str());
        return;
    }
    CommResult output{action->handler, isWithheld ? Json::Value() : json::member(result, "data"), name,
                      serial, isWithheld};
    // Null becomes an object here; a value of another kind cannot take a key and goes without. The
    // attachment is appended, so handlers find it as the first element of a list.
    if (!attachment.empty() && (output.value.isNull() || output.value.isObject()))
        output.value["attachment"].append(std::move(attachment));
    // What the server adds by itself does not say which action has brought it about.
    if (!isAskedFor && !batch.attachments.empty() && output.value.isObject())
        output.value["batch_attachments"] = batch.attachments;

    std::lock_guard lock(m_lock);
    // The session may have ended since the post; results of a farewell end here too.
    if (!isCurrent(batch))
        return;
    if (name == kWithdrawal && isGranted(output.value)) { // the server takes nothing more from him
        m_requests.clear();
        m_isClosed = true;
    }
    m_results.push_back(std::move(output));
}

void CommWorker::stop(const Batch& batch, SessionStop reason)
{
    std::lock_guard lock(m_lock);
    // A farewell that fails must not end the session that has followed it. Results already queued
    // stay and can still be taken.
    if (!isCurrent(batch))
        return;
    m_stop = std::move(reason);
    m_isClosed = true;
    m_requests.clear();
    m_curl.resetTimeOut();
}

void CommWorker::pauseBeforeRetry(const Batch& batch)
{
    // Other notifications do not shorten the pause; only an outdated batch does.
    std::unique_lock lock(m_lock);
    m_wake.wait_for(lock, std::chrono::duration<double>(m_retrySeconds), [&] { return isOutdated(batch); });
}
