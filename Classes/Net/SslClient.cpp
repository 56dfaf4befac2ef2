/*
 * Moves lines over a non-blocking TLS socket on a worker thread. The owner's calls change the
 * shared requests, responses and flags under m_lock; run() stores the server in m_wanted, and
 * setEnd() and pushRequest() signal m_wakeUp to interrupt the worker's poll. The worker takes a
 * wanted server, connects, shakes hands, then alternates reading, writing and waiting until the
 * connection fails or m_ending is set. It then takes the next wanted server, or ends if there is
 * none.
 */
#include "Net/SslClient.h"

#include <openssl/err.h>
#include <openssl/ssl.h>

#include <array>
#include <cerrno>
#include <csignal>
#include <memory>
#include <utility>

#include <fcntl.h>
#include <netdb.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

// Limits a single wait while connecting or shaking hands, not the whole attempt.
constexpr int kConnectMilliseconds = 10'000;
constexpr const char* kLineEnd = "\r\n";

using Context = std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)>;
using Session = std::unique_ptr<SSL, decltype(&SSL_free)>;

Context newContext(const std::string& authorities)
{
    Context context(SSL_CTX_new(TLS_client_method()), &SSL_CTX_free);
    if (!context)
        return context;
    SSL_CTX_set_min_proto_version(context.get(), TLS1_2_VERSION);
    // A write may end after part of the text, and its retry may come from another address, because
    // outgoing can be reallocated when lines are added between tries.
    SSL_CTX_set_mode(context.get(), SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
    // With this mode the handshake itself fails when the certificate does not verify.
    SSL_CTX_set_verify(context.get(), SSL_VERIFY_PEER, nullptr);
    const bool hasAuthorities =
        authorities.empty() ? SSL_CTX_set_default_verify_paths(context.get()) == 1
                            : SSL_CTX_load_verify_locations(context.get(), authorities.c_str(), nullptr) == 1;
    // Without authorities there is no context, hence no session, and worker() skips the server.
    return hasAuthorities ? std::move(context) : Context(nullptr, &SSL_CTX_free);
}

} // namespace

struct SslClient::Connection
{
    explicit Connection(const Server& server)
        : context(newContext(server.authorities)), session(nullptr, &SSL_free)
    {
        if (!context)
            return;
        session.reset(SSL_new(context.get()));
        // The first call tells the server which name is wanted, the second makes verification
        // compare that name with the certificate.
        SSL_set_tlsext_host_name(session.get(), server.host.c_str());
        SSL_set1_host(session.get(), server.host.c_str());
    }
    ~Connection()
    {
        if (socket >= 0)
            ::close(socket);
    }

    /// What the last call of the TLS library waits for; 0 when it has failed for good.
    short wantedAfter(int result) const
    {
        switch (SSL_get_error(session.get(), result)) {
        case SSL_ERROR_WANT_READ:
            return POLLIN;
        case SSL_ERROR_WANT_WRITE:
            return POLLOUT;
        default:
            // SSL_get_error also looks at the thread's error queue, so leftovers could make a
            // later call look failed.
            ERR_clear_error();
            return 0;
        }
    }

    Context context;
    Session session;
    int socket = -1;
    std::string outgoing;
    short readWaits = 0; // for writing: the library is in the middle of something
    short writeWaits = 0;
};

SslClient::SslClient() : m_wakeUp(::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    // Applies to the whole process. Otherwise writing to a socket that the peer has closed would
    // raise SIGPIPE and end the program.
    std::signal(SIGPIPE, SIG_IGN);
}

SslClient::~SslClient()
{
    // The order matters: the worker polls m_wakeUp until it is joined, so the event is closed
    // last.
    setEnd();
    if (m_thread.joinable())
        m_thread.join();
    ::close(m_wakeUp);
}

// --- From the owner ----------------------------------------------------------------------------------------

void SslClient::run(Server server)
{
    std::lock_guard lock(m_lock);
    // A live connection makes this call do nothing. While one is ending, the server is only
    // stored; the same thread picks it up, and a later call replaces it.
    if (m_hasThread && !m_ending)
        return;
    m_wanted = std::move(server);
    if (std::exchange(m_hasThread, true))
        return;
    if (m_thread.joinable())
        m_thread.join(); // it has let go of the lock for the last time
    m_ending = false;
    m_thread = std::thread([this] { worker(); });
}

void SslClient::setEnd()
{
    {
        std::lock_guard lock(m_lock);
        m_wanted.reset();
        // Stays false without a thread, as nobody would be there to end.
        m_ending = m_hasThread;
    }
    wake();
}

bool SslClient::isRunning() const
{
    std::lock_guard lock(m_lock);
    return m_wanted || (m_hasThread && !m_ending);
}

void SslClient::pushRequest(const std::string& text)
{
    {
        std::lock_guard lock(m_lock);
        m_requests += text + kLineEnd;
    }
    wake();
}

std::string SslClient::popResponse()
{
    std::lock_guard lock(m_lock);
    return std::exchange(m_responses, {});
}

void SslClient::clear()
{
    std::lock_guard lock(m_lock);
    m_requests.clear();
    m_responses.clear();
}

std::optional<SslClient::Traffic> SslClient::traffic() const
{
    std::lock_guard lock(m_lock);
    // m_traffic still belongs to the previous connection until the worker takes the wanted server.
    if (m_wanted)
        return Traffic{m_requests.size(), 0};
    if (!m_hasThread || m_ending)
        return std::nullopt;
    // With 120 bytes taken by the worker and 30 still waiting, queued is 150.
    return Traffic{m_traffic.queued + m_requests.size(), m_traffic.arrived};
}

void SslClient::wake()
{
    // The event adds up its signals and keeps them until read, so one sent before the worker polls
    // is not lost.
    const std::uint64_t once = 1;
    [[maybe_unused]] const auto written = ::write(m_wakeUp, &once, sizeof once);
}

// --- The thread --------------------------------------------------------------------------------------------

void SslClient::worker()
{
    for (;;) {
        Server server;
        {
            std::lock_guard lock(m_lock);
            // Looking for a server and giving up m_hasThread happen under one lock, so run()
            // either leaves its server in time or sees that it must start a new thread.
            if (!m_wanted) {
                m_hasThread = false;
                m_ending = false;
                return;
            }
            server = *std::exchange(m_wanted, std::nullopt);
            // From here on, setEnd() is meant for this connection and not for the one before.
            m_ending = false;
            m_traffic = {};
        }
        Connection connection(server);
        if (!connection.session)
            continue;
        connection.socket = connectTo(server);
        if (connection.socket < 0)
            continue;
        exchange(connection);
        std::lock_guard lock(m_lock);
        m_responses += kLineEnd; // what was cut off does not go on in the next connection
    }
}

bool SslClient::waitFor(int socket, short events, int milliseconds)
{
    // True means only that the caller should try again: the cause may be a wake-up or a signal,
    // not the socket. A timeout or a requested end gives false.
    std::array<pollfd, 2> waiting{{{m_wakeUp, POLLIN, 0}, {socket, events, 0}}};
    const int ready = ::poll(waiting.data(), waiting.size(), milliseconds);
    const bool goesOn = ready > 0 || (ready < 0 && errno == EINTR);
    if (waiting[0].revents) {
        // Reading sets the event back to 0; otherwise each later poll would return at once.
        std::uint64_t count;
        [[maybe_unused]] const auto taken = ::read(m_wakeUp, &count, sizeof count);
    }
    std::lock_guard lock(m_lock);
    return goesOn && !m_ending;
}

int SslClient::connectTo(const Server& server)
{
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (::getaddrinfo(server.host.c_str(), std::to_string(server.port).c_str(), &wanted, &found) != 0)
        return -1;
    const std::unique_ptr<addrinfo, decltype(&::freeaddrinfo)> addresses(found, &::freeaddrinfo);

    for (const addrinfo* address = found; address; address = address->ai_next) {
        const int socket = ::socket(address->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        if (socket < 0)
            continue;
        int fault = ::connect(socket, address->ai_addr, address->ai_addrlen) == 0 ? 0 : errno;
        // The socket does not block, so connect() usually reports that it is under way. The socket
        // becomes writable once the outcome is known, and SO_ERROR then holds it, 0 for success.
        if (fault == EINPROGRESS) {
            socklen_t size = sizeof fault;
            pollfd connecting{socket, POLLOUT, 0};
            // A line that is queued meanwhile must not cut the wait short.
            while (waitFor(socket, POLLOUT, kConnectMilliseconds) && ::poll(&connecting, 1, 0) == 0) {
            }
            // Without revents the wait was cut off by the time limit or by setEnd(), so this
            // address counts as failed.
            if (!connecting.revents || ::getsockopt(socket, SOL_SOCKET, SO_ERROR, &fault, &size) != 0)
                fault = ETIMEDOUT;
        }
        if (fault == 0)
            return socket;
        ::close(socket);
    }
    return -1;
}

void SslClient::exchange(Connection& connection)
{
    SSL* session = connection.session.get();
    SSL_set_fd(session, connection.socket);
    // Certificate and name are checked in here, before writeAll() can send a queued line.
    for (int result = SSL_connect(session); result != 1; result = SSL_connect(session)) {
        const short events = connection.wantedAfter(result);
        if (!events || !waitFor(connection.socket, events, kConnectMilliseconds))
            return;
    }
    do {
        // Reading goes on until the library has no more to give, because poll() does not see bytes
        // that it has already taken from the socket.
        if (!readAll(connection) || !writeAll(connection))
            break;
        // Asked for only while text is left over. A socket is writable nearly all the time, and
        // waiting for that with nothing to send would keep the loop spinning.
        const short writing = connection.outgoing.empty() ? 0 : connection.writeWaits;
        if (!waitFor(connection.socket, static_cast<short>(POLLIN | connection.readWaits | writing)))
            break;
    } while (true);
    SSL_shutdown(session);
}

bool SslClient::readAll(Connection& connection)
{
    std::array<char, 4096> buffer;
    for (;;) {
        const int count = SSL_read(connection.session.get(), buffer.data(), buffer.size());
        if (count <= 0) {
            // Not always POLLIN: TLS may have to send something of its own before it can read on.
            connection.readWaits = connection.wantedAfter(count);
            return connection.readWaits != 0;
        }
        std::lock_guard lock(m_lock);
        if (m_ending)
            return false;
        m_responses.append(buffer.data(), static_cast<std::size_t>(count));
        m_traffic.arrived += static_cast<std::size_t>(count);
    }
}

bool SslClient::writeAll(Connection& connection)
{
    {
        std::lock_guard lock(m_lock);
        if (m_ending)
            return false; // it may be meant for the next connection already
        m_traffic.queued += m_requests.size();
        // New lines go behind the unsent rest, because a retried SSL_write must begin with the
        // same bytes. Once moved here, clear() no longer reaches them.
        connection.outgoing += std::exchange(m_requests, {});
    }
    while (!connection.outgoing.empty()) {
        const int count = SSL_write(connection.session.get(), connection.outgoing.data(),
                                    static_cast<int>(connection.outgoing.size()));
        if (count <= 0) {
            connection.writeWaits = connection.wantedAfter(count);
            return connection.writeWaits != 0;
        }
        connection.outgoing.erase(0, static_cast<std::size_t>(count));
    }
    return true;
}
