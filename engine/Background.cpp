/*
 * Runs jobs one after another on a single thread of its own and their completions on the main
 * thread. run() keeps the completion under a number and queues the work; once that is done, the
 * worker posts the number, and the posted call takes out the completion and runs it.
 */
#include "engine/Background.h"

#include "engine/Errand.h"
#include "engine/MainThread.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

namespace engine {
namespace {

struct Job
{
    int id;
    std::function<void()> work;
    std::unique_ptr<Errand> errand = std::make_unique<Errand>();
};

class Worker
{
public:
    void add(Job job)
    {
        std::lock_guard lock(m_mutex);
        m_jobs.push_back(std::move(job));
        m_added.notify_one();
        if (!m_thread.joinable())
            m_thread = std::jthread([this](const std::stop_token& stop) { runJobs(stop); });
    }

    /// Waits for the job that runs, and drops the others.
    void stop()
    {
        // Replacing the thread asks it to stop and joins it, so the jobs can be cleared without
        // the lock.
        m_thread = {};
        m_jobs.clear();
    }

    std::map<int, std::function<void()>> completions; // only the main thread looks in here

private:
    std::optional<Job> next(const std::stop_token& stop)
    {
        std::unique_lock lock(m_mutex);
        m_added.wait(lock, stop, [this] { return !m_jobs.empty(); });
        if (stop.stop_requested())
            return std::nullopt;
        Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        return job;
    }

    void runJobs(const std::stop_token& stop)
    {
        while (const std::optional<Job> job = next(stop)) {
            job->work();
            MainThread::post([this, id = job->id] {
                // After forgetAll() a call that was already posted finds nothing here and does
                // nothing.
                if (const auto completion = completions.extract(id))
                    completion.mapped()();
            });
        }
    }

    std::mutex m_mutex;
    std::condition_variable_any m_added;
    std::deque<Job> m_jobs;
    std::jthread m_thread;
};

Worker& worker()
{
    static auto* worker = new Worker; // completions may hold what must not outlive the graphics
    return *worker;
}

} // namespace

void Background::run(std::function<void()> work, std::function<void()> done)
{
    // Numbers are not used again, so a late call cannot reach a newer completion.
    static int lastId = 0;
    worker().completions[++lastId] = std::move(done);
    worker().add({lastId, std::move(work)});
}

void Background::forgetAll()
{
    worker().stop();
    worker().completions.clear();
}

} // namespace engine
