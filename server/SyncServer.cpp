/*
 * Accepts TLS connections on the loopback address and gives each client a thread of its own. That
 * thread shakes hands, then alternates in exchange() between sending what is queued and reading,
 * and hands complete records to take(). A client that proves its player with a ticket is tied to a
 * farm, and pushes for that farm reach it. Other threads only append to a client's queue and wake
 * it; the client list, the queues and the kept actions are shared under one mutex.
 */
#include "server/SyncServer.h"

#include "engine/Json.h"
#include "server/Certificates.h"
#include "server/Secrets.h"
#include "server/SyncTicket.h"

#include <openssl/ssl.h>

#include <algorithm>
#include <chrono>
#include <iterator>
#include <stdexcept>

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

namespace server {
namespace {

namespace json = engine::json;

constexpr std::string_view kRecordEnd = "\r\n";
constexpr std::size_t kLongestRecord = 64 * 1024;
constexpr std::size_t kLongestBacklog = 1024 * 1024;
constexpr std::size_t kActionsKept = 1000;
/// Each takes a thread and two files, and the game server must not run out of either.
constexpr std::size_t kMostClients = 200;
/// With one, two games of the same player would send each other away for ever: each comes back at once.
constexpr int kLinesOfAPlayer = 2;
constexpr std::chrono::seconds kForHandshake{10};
/// The game names itself as soon as it is connected.
constexpr std::chrono::seconds kToEnter{60};

std::string recordOf(const std::string& name, const Json::Value& data)
{
    Json::Value record;
    record["result"]["name"] = name;
    record["result"]["data"] = data;
    std::string text = json::compact(record);
    text.pop_back(); // its line feed
    return text.append(kRecordEnd);
}

/// Whoever takes too long would hold his place for good.
bool shakeHands(SSL* session, int socket)
{
    using Clock = std::chrono::steady_clock;
    // One deadline for the whole handshake, however many steps it takes: after 4 seconds, the next
    // wait lasts 6000 ms at most.
    const auto end = Clock::now() + kForHandshake;
    // Without O_NONBLOCK, SSL_accept would wait inside the library and the deadline would go
    // unchecked. The old flags are put back afterwards, as exchange() does its own waiting with
    // poll.
    const int flags = ::fcntl(socket, F_GETFL);
    ::fcntl(socket, F_SETFL, flags | O_NONBLOCK);
    int result = 0;
    while ((result = SSL_accept(session)) != 1) {
        const int need = SSL_get_error(session, result);
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        if (left <= 0 || (need != SSL_ERROR_WANT_READ && need != SSL_ERROR_WANT_WRITE))
            return false;
        // The result of poll is not needed: the loop tries again, and the time left decides.
        pollfd waiting{socket, static_cast<short>(need == SSL_ERROR_WANT_READ ? POLLIN : POLLOUT), 0};
        ::poll(&waiting, 1, static_cast<int>(left));
    }
    ::fcntl(socket, F_SETFL, flags);
    return true;
}

} // namespace

// Owned by the server's list, while its own thread works on it by reference. So the thread must be
// joined before the entry is erased; destroying a std::thread that is still joinable ends the
// program.
struct SyncServer::Client
{
    int socket;
    std::unique_ptr<SSL, decltype(&SSL_free)> session;
    // Lets other threads break the poll in exchange(), which watches it beside the socket.
    int wakeUp = ::eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    std::string outgoing = {}; ///< only its own thread speaks to the TLS library
    bool isConnected = false;
    bool hasLeft = false;
    bool hasEntered = false;
    bool isSentAway = false;
    std::int64_t player = 0;
    std::int64_t farm = 0;
    Traffic traffic = {};
    std::thread thread = {};

    /// Under the server's mutex. Whoever does not read what he is sent loses the line.
    void send(const std::string& text)
    {
        if (!isConnected)
            return;
        // Checked before the text is added, so the queue can exceed the limit by one text.
        if (outgoing.size() > kLongestBacklog)
            return sendAway();
        outgoing += text;
        traffic.queued += text.size();
        const std::uint64_t once = 1;
        [[maybe_unused]] const auto written = ::write(wakeUp, &once, sizeof once);
    }

    // Only shuts the socket down: closing it here would free a descriptor that the client's thread
    // still uses. That thread wakes, fails to read and marks itself as gone in serve(). Until it
    // is erased, isSentAway keeps it from being chosen again.
    void sendAway()
    {
        isSentAway = true;
        ::shutdown(socket, SHUT_RDWR);
    }

    // SSL_set_fd leaves the socket with its caller, so SSL_free does not close it.
    ~Client()
    {
        ::close(socket);
        ::close(wakeUp);
    }
};

SyncServer::SyncServer(const std::string& folder, int port)
    : m_context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free)
{
    const Identity identity = makeLocalIdentity(folder);
    SSL_CTX_use_certificate(m_context.get(), identity.certificate.get());
    SSL_CTX_use_PrivateKey(m_context.get(), identity.key.get());

    m_socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int yes = 1;
    ::setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    socklen_t size = sizeof address;
    const auto isBound = [&] { return ::bind(m_socket, reinterpret_cast<sockaddr*>(&address), size) == 0; };
    // If the wanted port is taken, the comma expression sets port 0 and binds again, and the
    // system picks a free one. getsockname then tells which it was. The destructor does not run
    // when a constructor throws, so the socket is closed by hand.
    if ((!isBound() && (address.sin_port = 0, !isBound())) || // somebody else may have taken it
        ::listen(m_socket, SOMAXCONN) != 0 ||
        ::getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        ::close(m_socket);
        throw std::runtime_error("the sync server cannot listen on port " + std::to_string(port));
    }
    m_port = ntohs(address.sin_port);
    // Started last, since listen() uses the socket and the context at once.
    m_listener = std::thread([this] { listen(); });
}

SyncServer::~SyncServer()
{
    {
        // The lock must be gone before the joins, as the threads need it to finish. m_ending is
        // set before the socket is shut down, so the listener finds it when accept returns.
        std::lock_guard lock(m_mutex);
        m_ending = true;
        for (const auto& client : m_clients)
            ::shutdown(client->socket, SHUT_RDWR);
    }
    ::shutdown(m_socket, SHUT_RDWR);
    // Joined before the clients: afterwards nobody changes the list, and it can be walked without
    // the lock.
    m_listener.join();
    for (const auto& client : m_clients)
        client->thread.join();
    ::close(m_socket);
}

void SyncServer::listen()
{
    for (;;) {
        const int socket = ::accept(m_socket, nullptr, nullptr);
        if (socket < 0) // a caller has hung up, or files are short for a moment
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        std::lock_guard lock(m_mutex);
        if (m_ending) {
            if (socket >= 0)
                ::close(socket);
            return;
        }
        // Joining under the mutex cannot lock up: hasLeft is set under the same mutex as the
        // thread's last work, so whoever sees it set knows that the thread needs the mutex no
        // more.
        std::erase_if(m_clients, [](const auto& client) {
            if (client->hasLeft)
                client->thread.join();
            return client->hasLeft;
        });
        if (socket < 0)
            continue;
        // The one sent away stays in the list until its thread has ended, so the list can be
        // longer than kMostClients for a while.
        if (m_clients.size() >= kMostClients && !makeRoom()) {
            ::close(socket);
            continue;
        }
        const int yes = 1;
        ::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        // The list holds pointers, so this reference stays good while other clients come and go.
        // The mutex is held until the thread is stored, and serve() cannot set hasLeft before
        // that.
        Client& client = *m_clients.emplace_back(new Client{socket, {SSL_new(m_context.get()), SSL_free}});
        client.thread = std::thread([this, &client] { serve(client); });
    }
}

/// Whoever has waited longest to say who he is goes. Under the mutex.
bool SyncServer::makeRoom()
{
    // New clients are added at the end, so the first match is the oldest.
    const auto stranger = std::ranges::find_if(
        m_clients, [](const auto& client) { return !client->hasEntered && !client->isSentAway; });
    if (stranger == m_clients.end())
        return false;
    (*stranger)->sendAway();
    return true;
}

void SyncServer::serve(Client& client)
{
    SSL* session = client.session.get();
    SSL_set_fd(session, client.socket);
    SSL_clear_mode(session, SSL_MODE_AUTO_RETRY); // reading must not wait when only a ticket has come
    if (shakeHands(session, client.socket))
        listenTo(client);
    std::lock_guard lock(m_mutex);
    // From here send() queues nothing more. The descriptor stays open until the entry is erased,
    // because others may still call shutdown on it.
    client.isConnected = false;
    client.hasLeft = true;
    ::shutdown(client.socket, SHUT_RDWR);
}

void SyncServer::listenTo(Client& client)
{
    {
        std::lock_guard lock(m_mutex);
        client.isConnected = true;
    }
    std::string received;
    // Complete records are taken out below, so the limit applies to an unfinished rest. "A", CR
    // LF, "B" hands on "A" and leaves "B" for the next bytes to complete.
    while (received.size() <= kLongestRecord && exchange(client, received)) {
        for (auto end = received.find(kRecordEnd); end != std::string::npos;
             end = received.find(kRecordEnd)) {
            take(client, received.substr(0, end));
            received.erase(0, end + kRecordEnd.size());
        }
    }
}

/// Waits for either side to have something to say, and passes it on.
bool SyncServer::exchange(Client& client, std::string& received)
{
    pollfd waiting[] = {{client.socket, POLLIN, 0}, {client.wakeUp, POLLIN, 0}};
    SSL* session = client.session.get();
    // -1 waits without end. Before the client has entered, 60000 ms without an event end the line.
    // hasEntered is written only by this thread, so it can be read without the mutex.
    const int mostWait = client.hasEntered ? -1 : std::chrono::milliseconds(kToEnter).count();
    // Bytes that the library has already decrypted do not show on the socket, and poll could sleep
    // on them. When there are some it is skipped, and both revents stay 0.
    if (SSL_pending(session) == 0 && ::poll(waiting, std::size(waiting), mostWait) <= 0)
        return false;
    if (waiting[1].revents) {
        std::uint64_t count;
        // Reset before the queue is emptied: a text that comes after the swap raises the count
        // again. The other way round, its wake-up could be lost.
        [[maybe_unused]] const auto taken = ::read(client.wakeUp, &count, sizeof count);
        std::string text;
        {
            std::lock_guard lock(m_mutex);
            // Only the swap needs the lock. SSL_write can block on a slow reader and must not hold
            // up the whole server.
            text.swap(client.outgoing);
        }
        if (!text.empty() && SSL_write(session, text.data(), static_cast<int>(text.size())) <= 0)
            return false;
    }
    if (!waiting[0].revents && SSL_pending(session) == 0)
        return true;
    char buffer[4096];
    const int count = SSL_read(session, buffer, sizeof buffer);
    if (count > 0)
        received.append(buffer, static_cast<std::size_t>(count));
    // SSL_ERROR_WANT_READ means that no data for us was complete yet, such as after a session
    // ticket; the line goes on.
    return count > 0 || SSL_get_error(session, count) == SSL_ERROR_WANT_READ;
}

void SyncServer::take(Client& client, const std::string& record)
{
    Json::Value document;
    json::parse(record, document);
    std::lock_guard lock(m_mutex);
    client.traffic.taken += record.size() + kRecordEnd.size();
    for (const Json::Value& action : json::list(document, "actions")) {
        // Drops the oldest, so at most 1000 are kept.
        if (m_actions.size() == kActionsKept)
            m_actions.erase(m_actions.begin());
        m_actions.push_back(action);
        if (json::text(action, "name") != "home_enter")
            continue;
        const Json::Value& home =
            json::element(json::list(json::member(action, "data"), "home_info_list"), 0);
        const std::int64_t player = json::integer(home, "login_id");
        // The expected ticket is worked out afresh from the player's id, and hashed because
        // fitsFingerprint() compares with a digest.
        const bool isHe = fitsFingerprint(json::text(home, "ticket"), fingerprint(syncTicket(player)));
        if (isHe) {
            // Lines already sent away stay in the list until their threads end, and must not
            // count.
            const auto isHisOther = [&](const auto& other) {
                return other->player == player && other.get() != &client && !other->isSentAway;
            };
            // With two others there, the older goes and this one makes two again.
            if (std::ranges::count_if(m_clients, isHisOther) >= kLinesOfAPlayer)
                (*std::ranges::find_if(m_clients, isHisOther))->sendAway();
            // A refused entry changes none of these fields and is answered with false.
            client.hasEntered = true;
            client.player = player;
            client.farm = json::integer(home, "user_id");
        }
        Json::Value data;
        data["result_list"][0]["result"] = isHe;
        // Only queued here, under the mutex already held; this same thread sends it in its next
        // exchange().
        client.send(recordOf("home_enter", data));
    }
    m_changed.notify_all();
}

void SyncServer::pushToFarm(std::int64_t farm, const std::string& name, const Json::Value& data,
                            std::int64_t except)
{
    const std::string text = recordOf(name, data);
    std::lock_guard lock(m_mutex);
    // Clients that have not entered have player 0, so the default for except passes them over.
    for (const auto& client : m_clients)
        if (client->farm == farm && client->player != except)
            client->send(text);
}

std::vector<std::int64_t> SyncServer::listeners(std::int64_t farm)
{
    std::vector<std::int64_t> players;
    std::lock_guard lock(m_mutex);
    // A player with two lines on the farm appears twice.
    for (const auto& client : m_clients)
        if (client->isConnected && client->farm == farm)
            players.push_back(client->player);
    return players;
}

void SyncServer::push(const std::string& name, const Json::Value& data)
{
    sendText(recordOf(name, data));
}

void SyncServer::sendText(const std::string& text)
{
    std::lock_guard lock(m_mutex);
    for (const auto& client : m_clients)
        client->send(text);
}

std::vector<Json::Value> SyncServer::actions(std::size_t count, double seconds)
{
    std::unique_lock lock(m_mutex);
    // Waiting releases the mutex, so take() can add actions. When the time is over, whatever is
    // there is returned, be it fewer; a count above kActionsKept waits out the full time.
    m_changed.wait_for(lock, std::chrono::duration<double>(seconds),
                       [&] { return m_actions.size() >= count; });
    return m_actions;
}

std::vector<SyncServer::Traffic> SyncServer::traffic()
{
    std::vector<Traffic> all;
    std::lock_guard lock(m_mutex);
    for (const auto& client : m_clients)
        if (client->isConnected)
            all.push_back(client->traffic);
    return all;
}

} // namespace server
