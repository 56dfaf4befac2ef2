/*
 * Limits how long each TLS connection may take and how much it may send, and runs tasks on a
 * growing set of threads. OpenSSL's callbacks add a Place when a handshake starts, charge incoming
 * records to it and remove it with its session. endOverdue() has to be called again and again, as
 * it alone enforces the time limits. expectBody(), prepareReply() and sendReply() find the
 * connection through t_place, so they work only on the thread that began its handshake.
 */
#include "server/Connections.h"

#include <algorithm>

#include <sys/socket.h>

namespace server {
namespace {

using std::chrono::seconds;

/// Long bodies come from a line that was down, and may still be slow.
constexpr seconds kForHeader{10}, kForBody{120}, kForReply{120};
constexpr std::size_t kLongestHeader = 64 * 1024; // with the handshake
constexpr std::size_t kMostThreads = 400;

thread_local void* t_place = nullptr; ///< of the connection that this thread serves
} // namespace

Connections::Connections(SSL_CTX* context)
{
    // The context keeps this bare address, so the object must stay in place as long as sessions of
    // the context exist.
    SSL_CTX_set_app_data(context, this);
    SSL_CTX_set_info_callback(context, open);
    SSL_CTX_set_msg_callback(context, count);
}

int Connections::placeIndex()
{
    // Reserved once for the whole process; it also makes the library call close() when a session
    // is freed.
    static const int index = SSL_get_ex_new_index(0, nullptr, nullptr, nullptr, close);
    return index;
}

void Connections::open(const SSL* constSession, int event, int)
{
    auto* session = const_cast<SSL*>(constSession); // as the library's own examples do
    // A handshake can start again on the same session, which must keep its first Place.
    if (!(event & SSL_CB_HANDSHAKE_START) || SSL_get_ex_data(session, placeIndex()))
        return;
    auto& all = *static_cast<Connections*>(SSL_CTX_get_app_data(SSL_get_SSL_CTX(session)));
    std::lock_guard lock(all.m_mutex);
    Place& place =
        all.m_places.emplace_back(Place{all, SSL_get_fd(session), Clock::now() + kForHeader, kLongestHeader});
    SSL_set_ex_data(session, placeIndex(), t_place = &place);
}

/// Called by the library with the head of each record, among other things.
void Connections::count(int isSent, int, int type, const void* data, std::size_t size, SSL* session, void*)
{
    auto* place = static_cast<Place*>(SSL_get_ex_data(session, placeIndex()));
    if (isSent || type != SSL3_RT_HEADER || size < SSL3_RT_HEADER_LENGTH || !place)
        return;
    const auto* head = static_cast<const unsigned char*>(data);
    // The length is in the last two of the five bytes, high byte first: 1 and 44 make 300.
    const std::size_t length = head[3] * 256u + head[4];
    std::lock_guard lock(place->owner.m_mutex);
    // Only shut down, not closed: the descriptor stays with the thread that serves it, whose reads
    // and writes then end.
    if (length > place->bytesLeft)
        ::shutdown(place->socket, SHUT_RDWR);
    // Stops at 0, since an unsigned count would wrap round to a huge allowance.
    place->bytesLeft -= std::min(length, place->bytesLeft);
}

void Connections::close(void*, void* ended, CRYPTO_EX_DATA*, int, long, void*)
{
    auto* place = static_cast<Place*>(ended);
    if (!place)
        return;
    // Otherwise a later allow() on this thread would write to a Place that is gone.
    if (t_place == place)
        t_place = nullptr;
    Connections& owner = place->owner;
    std::lock_guard lock(owner.m_mutex);
    owner.m_places.remove_if([place](const Place& each) { return &each == place; });
}

void Connections::endOverdue()
{
    const Clock::time_point now = Clock::now();
    std::lock_guard lock(m_mutex);
    for (const Place& place : m_places)
        if (place.end <= now)
            ::shutdown(place.socket, SHUT_RDWR); // the thread that serves it sees its end
}

void Connections::allow(Clock::time_point end, std::size_t moreBytes)
{
    auto* place = static_cast<Place*>(t_place);
    if (!place)
        return;
    std::lock_guard lock(place->owner.m_mutex);
    place->end = end;
    // Adds to what is left, whereas the new end replaces the old one.
    place->bytesLeft += moreBytes;
}

void Connections::expectBody(std::size_t mostBytes)
{
    allow(Clock::now() + kForBody, mostBytes);
}

void Connections::prepareReply()
{
    allow(Clock::time_point::max());
}

void Connections::sendReply()
{
    allow(Clock::now() + kForReply);
}

// --- Threads -----------------------------------------------------------------------------------------------

void Threads::enqueue(std::function<void()> task)
{
    std::lock_guard lock(m_mutex);
    m_tasks.push_back(std::move(task));
    // Idle threads still count until they wake, so they are compared with all waiting tasks: with
    // 2 idle, a third task starts a new thread. At the most threads, a task waits in the queue
    // until one is free.
    if (m_tasks.size() <= m_idle)
        m_changed.notify_one();
    else if (m_threads.size() < kMostThreads)
        m_threads.emplace_back([this] { work(); });
}

void Threads::shutdown()
{
    {
        std::lock_guard lock(m_mutex);
        m_isEnding = true;
    }
    m_changed.notify_all();
    // The mutex must be free by now, because the threads need it to finish.
    for (std::thread& thread : m_threads)
        thread.join();
}

void Threads::work()
{
    std::unique_lock lock(m_mutex);
    for (;;) {
        ++m_idle;
        m_changed.wait(lock, [this] { return !m_tasks.empty() || m_isEnding; });
        --m_idle;
        // Reached with an empty queue only when ending, so tasks already queued are still run
        // before the thread stops.
        if (m_tasks.empty())
            return;
        const std::function<void()> task = std::move(m_tasks.front());
        m_tasks.pop_front();
        lock.unlock();
        task();
        lock.lock();
    }
}

} // namespace server
