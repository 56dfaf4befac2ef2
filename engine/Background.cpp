#include "engine/Background.h"

#include "engine/Errand.h"
#include "engine/MainThread.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {
namespace {

struct Job
{
    int id;
    std::function<void()> work;
    std::unique_ptr<Errand> errand = std::make_unique<Errand>();
};

/// Never destroyed: its thread may be in the middle of a job when the process ends.
class Worker
{
public:
    Worker()
    {
        std::thread([this] { runJobs(); }).detach();
    }

    void add(Job job)
    {
        std::lock_guard lock(m_mutex);
        m_jobs.push_back(std::move(job));
        m_added.notify_one();
    }

    std::map<int, std::function<void()>> completions; // only the main thread looks in here

private:
    Job next()
    {
        std::unique_lock lock(m_mutex);
        m_added.wait(lock, [this] { return !m_jobs.empty(); });
        Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        return job;
    }

    void runJobs()
    {
        while (true) {
            const Job job = next();
            job.work();
            MainThread::post([this, id = job.id] {
                if (const auto completion = completions.extract(id))
                    completion.mapped()();
            });
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_added;
    std::deque<Job> m_jobs;
};

Worker& worker()
{
    static auto* worker = new Worker;
    return *worker;
}

} // namespace

void Background::run(std::function<void()> work, std::function<void()> done)
{
    static int lastId = 0;
    worker().completions[++lastId] = std::move(done);
    worker().add({lastId, std::move(work)});
}

void Background::forgetAll()
{
    worker().completions.clear();
}

} // namespace engine
