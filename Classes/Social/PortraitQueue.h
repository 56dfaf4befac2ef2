// Fetches portraits into files, in the order of asking. Several go at a time, and when more wait than that,
// a slow one gives way and is tried once more behind them: so stalled ones hold up no other. A file appears
// only when it is whole and is a picture of a sensible size.
#pragma once

#include <array>
#include <functional>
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
        bool hasGivenWay = false;
    };
    struct Worker
    {
        bool isRunning = false;
        std::jthread thread;
    };

    void startWorker();
    void worker(Worker& self, std::stop_token stop);
    std::list<Fetch>::iterator nextFetch();
    bool isAnybodyKeptWaiting();
    static bool download(const Fetch& fetch, const std::function<bool()>& isAbandoned);

    std::mutex m_queueLock; // of the fetches and of isRunning; never held during a transfer
    std::list<Fetch> m_fetches;
    std::array<Worker, 6> m_workers; // last: their end waits for the threads
};
