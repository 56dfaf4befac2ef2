// Work on a thread of its own, one piece at a time, with an HTTP client that trusts the session's servers.
// The main thread hands over copies of what the work needs, and takes the result when it is there. A task
// that goes away ends its work at once.
//
//     m_task.start([=](zunoCurl& client, std::stop_token) { return client.performDownload(url, file); });
#pragma once

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Net/zunoCurl.h"
#include "engine/Errand.h"

#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <stop_token>
#include <system_error>
#include <thread>

/// Seconds for which a transfer may stand still.
inline double g_mostStillSeconds = 20;

template <class Result>
class BackgroundTask
{
public:
    using Work = std::function<Result(zunoCurl& client, std::stop_token stop)>;

    ~BackgroundTask() { stop(); }

    /// Only while none is running.
    void start(Work work)
    {
        stop();
        m_stop = {};
        m_client.resetReceived(); // what is shown must not wait for the thread
        m_client.setAuthorities(EnvMgr::instance()->authorities);
        m_client.setStillSeconds(g_mostStillSeconds);
        m_client.setAbandoned([stop = m_stop.get_token()] { return stop.stop_requested(); });
        std::packaged_task<Result()> task([this, work = std::move(work), stop = m_stop.get_token()] {
            Errand::awaitEndOfStep(stop);
            return work(m_client, stop);
        });
        std::future<Result> result = task.get_future();
        try {
            // The errand ends only when the result can be taken.
            m_thread = std::jthread(
                [task = std::move(task), errand = std::make_unique<Errand>()]() mutable { task(); });
            m_result = std::move(result);
        } catch (const std::system_error& fault) {
            logError(std::string("No thread for a task: ") + fault.what());
        }
    }

    /// Its result is dropped. It may run on for a moment.
    void stop() { m_stop.request_stop(); }

    bool isRunning() const
    {
        return m_result.valid() && m_result.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    }
    /// The result of work that has ended, once.
    std::optional<Result> take()
    {
        if (!m_result.valid() || isRunning())
            return std::nullopt;
        Result result = m_result.get();
        return m_stop.stop_requested() ? std::nullopt : std::optional(std::move(result));
    }

    /// Bytes of the running download.
    std::int64_t received() const { return m_client.received(); }

private:
    zunoCurl m_client;
    std::stop_source m_stop;
    std::future<Result> m_result;
    std::jthread m_thread; // last: its end waits for the work
};
