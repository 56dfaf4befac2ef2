// Fetches portraits into files, in the order of asking. A few go at a time, so that one that stalls holds up
// no other. A file appears only when it is whole and is a picture of a sensible size.
#pragma once

#include <array>
#include <list>
#include <mutex>
#include <stop_token>
#include <string>
#include <thread>

class PortraitQueue
{
public:
    /// Ends the transfers that are under way.
    ~PortraitQueue();

    /// Nothing happens for an address that waits already, or is being fetched.
    void add(const std::string& url, const std::string& path);
    void dropWaiting();

    /// Tells the stages that a picture has come. Any thread may.
    static void signalReady();

private:
    struct Fetch
    {
        std::string url, path, authorities;
        double mostStillSeconds;
        bool isTaken = false;
    };
    struct Worker
    {
        bool isRunning = false;
        std::jthread thread;
    };

    void startWorker();
    void worker(Worker& self, std::stop_token stop);
    static bool download(const Fetch& fetch, std::stop_token stop);

    std::mutex m_queueLock; // of the fetches and of isRunning; never held during a transfer
    std::list<Fetch> m_fetches;
    std::array<Worker, 4> m_workers; // last: their end waits for the threads
};
