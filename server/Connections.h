// Gives everybody who connects so many bytes and seconds for his request, from the first byte on, and hangs
// up on whoever takes more: slow or endless callers must not keep others out.
#pragma once

#include <httplib.h>

#include <chrono>
#include <list>
#include <mutex>
#include <thread>

namespace server {

class Connections
{
public:
    /// Watches all that come in under this context. Must outlive them.
    explicit Connections(SSL_CTX* context);

    /// To be called now and then.
    void endOverdue();

    // For the connection that the calling thread serves:

    static void expectBody(std::size_t mostBytes);
    /// The server itself may take its time.
    static void prepareReply();
    static void sendReply();

private:
    using Clock = std::chrono::steady_clock;
    struct Place
    {
        Connections& owner;
        int socket;
        Clock::time_point end;
        std::size_t bytesLeft;
    };

    static int placeIndex();
    static void open(const SSL* session, int event, int result);
    static void count(int isSent, int version, int type, const void* data, std::size_t size, SSL* session,
                      void* connections);
    static void close(void* session, void* place, CRYPTO_EX_DATA*, int index, long, void*);
    static void allow(Clock::time_point end, std::size_t moreBytes = 0);

    std::mutex m_mutex; // guards the places
    std::list<Place> m_places;
};

/// One thread for each caller, made when it is first needed: who waits for a slow one takes nobody's place.
class Threads : public httplib::TaskQueue
{
public:
    void enqueue(std::function<void()> task) override;
    void shutdown() override;

private:
    void work();

    std::mutex m_mutex; // guards the rest
    std::condition_variable m_changed;
    std::list<std::function<void()>> m_tasks;
    std::size_t m_idle = 0;
    bool m_isEnding = false;
    std::vector<std::thread> m_threads;
};

} // namespace server
