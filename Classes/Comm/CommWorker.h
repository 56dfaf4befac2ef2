// The thread that posts the queued requests, and the queues on both sides of it. The main thread hands over
// copies and takes results back; neither side looks at what the other one works with.
#pragma once

#include "Comm/Comm.h"
#include "engine/Errand.h"

#include <json/value.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

/// Where a request goes decides how it travels.
enum class Endpoint
{
    Login,   ///< alone, as it is
    Actions, ///< together with its neighbours for the same address
    Tsuri,
    House
};

struct CommRequest
{
    std::string url;
    Endpoint endpoint = Endpoint::Actions;
    Json::Value body;
    std::string authorities; ///< whom to trust
};

struct CommResult
{
    Comm::Handler handler;
    Json::Value value;
    std::string action = {};
    std::int64_t serial = 0; ///< of its action; 0 for what the server adds by itself
    /// The server had carried the action out before, and does not tell its result again.
    bool isWithheld = false;
};

/// Why the session ends. The texts are looked up on the main thread.
struct SessionStop
{
    int errorCode = 0; ///< whose text is shown, where it has one
    std::string messageKey = {};
    std::string log = {};
    bool dropsData = false;
};

class CommWorker
{
public:
    /// A failed try is repeated after the pause.
    explicit CommWorker(double retrySeconds = 1);
    /// Ends a running transfer at once.
    ~CommWorker();

    void add(CommRequest request, bool flush);
    void flush();
    /// Sends the deeds that wait, and waits for them no longer than these seconds. Questions and logins are
    /// not worth it.
    void finish(double seconds);
    /// Nothing waits to be sent, answered or handled.
    bool isIdle() const;
    /// Drops what belongs to this session, wherever it is. No reply to it changes anything any more.
    void clear();
    /// The same, but deeds still leave for so many seconds, before any login.
    void endSession(double seconds = 0);
    /// Begins a new session with these cookies.
    void startSession(Cookies cookies);
    Cookies cookies() const;

    /// After one, nothing but a login is taken until the next session.
    std::optional<SessionStop> takeStop();
    std::optional<CommResult> takeResult();

private:
    struct Sent
    {
        std::string name;
        std::int64_t serial;
        Json::Value attachment;
    };
    /// What travels in one post.
    struct Batch
    {
        CommRequest request;
        std::vector<Sent> actions; ///< those that have no result yet
        Json::Value attachments;   ///< of all actions
        std::string lastName;
        int session = 0;
    };
    /// The deeds of a session that has ended.
    struct Farewell
    {
        std::deque<CommRequest> requests;
        Cookies cookies;
    };
    using SteadyClock = std::chrono::steady_clock;

    void wake();
    bool hasRequests() const { return !m_requests.empty() || !m_farewell.requests.empty(); }
    void run();
    std::optional<Batch> nextBatch();
    void send(Batch& batch);
    bool post(const Batch& batch, Json::Value& reply, std::string& fault);
    void rememberCookies(const Batch& batch);
    void dropAll();
    void takeReply(Batch& batch, const Json::Value& reply);
    void makeOutputs(const Json::Value& results, Batch& batch);
    void makeOutput(const Json::Value& result, Batch& batch);
    void stop(const Batch& batch, SessionStop reason);
    /// Its results count.
    bool isCurrent(const Batch& batch) const { return !m_ending && batch.session == m_session; }
    bool isOutdated(const Batch& batch) const;
    void pauseBeforeRetry(const Batch& batch);

    const double m_retrySeconds;

    mutable std::mutex m_lock; // guards all queues, the cookies and the stop
    std::condition_variable m_wake;
    std::condition_variable m_sent;
    std::optional<int> m_postsDeedsOf; ///< that session
    bool m_isClosed = false;           ///< by the server
    std::deque<CommRequest> m_requests;
    std::deque<CommResult> m_results;
    std::optional<SessionStop> m_stop;
    Cookies m_cookies;
    std::optional<Errand> m_errand; ///< from a wake until the queue is empty
    std::atomic<int> m_session = 0;
    Farewell m_farewell;
    std::atomic<int> m_lastSession = -1; ///< whose farewell it is
    std::atomic<SteadyClock::time_point> m_farewellEnd{};
    std::atomic<bool> m_ending = false;
    std::stop_source m_hurry; ///< the main thread waits for this one

    zunoCurl m_curl; // the thread's own
    std::thread m_thread;
};
