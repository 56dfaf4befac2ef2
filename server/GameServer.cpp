/*
 * Serves the game over HTTPS on the loopback address: a request is admitted by its head, matched
 * to a route and answered from the world, and a trouble that was ordered for it can spoil the
 * reply on its way out. The journal is shared under m_worldMutex, which transact() also holds
 * while it changes the world; the queued troubles, their chooser and the ending flag are under
 * m_mutex. transact() runs due errands before the work and sends pushes after it. One thread
 * listens and another watches the clock, so that errands also run while no request comes; the
 * destructor wakes and joins both.
 */
#include "server/GameServer.h"

#include "engine/Clock.h"
#include "engine/Errand.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "server/Agenda.h"
#include "server/Billing.h"
#include "server/Calendar.h"
#include "server/Certificates.h"
#include "server/Connections.h"
#include "server/PageServer.h"
#include "server/Routes.h"
#include "server/Secrets.h"
#include "server/Session.h"
#include "server/SyncTicket.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <stdexcept>
#include <utility>

#include <malloc.h>

namespace server {
namespace {

constexpr const char* kLoopback = "127.0.0.1";
constexpr const char* kSecretFile = "developer.secret";
// The groups allowed for the TLS key exchange, the preferred one first.
constexpr const char* kQuickCurves = "X25519:P-256";
constexpr double kStallSeconds = 0.05;
constexpr double kHoldStepSeconds = 0.001;
// What begins with one of these needs no developer secret, and only such requests can meet a
// trouble.
constexpr const char* kGamePaths[] = {"/farm_vlumo/", "/cdn/", "/images/"};
/// The clock can be set, so nobody can sleep until an appointment.
constexpr auto kLookAtTheClock = std::chrono::milliseconds(20);
// Stands for "no errand": the clock never reaches it, so the comparison in runDueErrands() needs
// no special case.
constexpr Time kNever = std::numeric_limits<Time>::max();
/// After inflating. It holds all deeds that a request may.
constexpr std::size_t kLongestBody = 2 * 1024 * 1024;
/// While it is worked on, a text takes fifty times as much memory. What a long one has taken is given back,
/// or each thread would keep it. The text of one farm is not long: a game in the same process is held up
/// meanwhile, and would be at each visit.
constexpr std::size_t kShortText = 256 * 1024;

constexpr int kUnauthorized = 401;
constexpr int kNotFound = 404;
constexpr int kTooLarge = 413;
constexpr int kUnsupportedType = 415;

// The secret file is made at the first start, so finding it without a store means that there was a
// store once. This must therefore run before the constructor asks for the developer secret, or a
// fresh folder would be refused.
std::string storeIn(const std::string& folder)
{
    const std::string store = folder + "/world.db";
    if (!std::filesystem::exists(store) && std::filesystem::exists(folder + "/" + kSecretFile))
        throw std::runtime_error("the store " + store +
                                 " has vanished; put it back, or empty the folder to begin anew");
    return store;
}

bool isForGame(const std::string& path)
{
    return std::any_of(std::begin(kGamePaths), std::end(kGamePaths),
                       [&](const char* start) { return path.starts_with(start); });
}

// The names listed in the body count first. Only when there are none is the last part of the path
// taken, and only if findAction() knows it: "/x/login" then gives "login".
std::vector<std::string> actionsIn(const httplib::Request& request)
{
    Json::Value body;
    json::parse(request.body, body);
    std::vector<std::string> names;
    for (const Json::Value& action : json::list(body, "actions"))
        names.push_back(json::text(action, "name"));
    if (const std::string addressed = request.path.substr(request.path.rfind('/') + 1);
        names.empty() && findAction(addressed))
        names.push_back(addressed);
    return names;
}

// The end of the path counts here even when the body lists other actions or findAction() does not
// know the name.
bool asksFor(const httplib::Request& request, const std::string& name)
{
    return request.path.ends_with("/" + name) || std::ranges::count(actionsIn(request), name) > 0;
}

// From one result A, "twice" makes A, A; "repeated" leaves only its name with kRepeated; both
// together give that error followed by A. A reply that is no JSON object is returned as it came.
std::string withSpoiledResults(const std::string& text, const Trouble& trouble)
{
    Json::Value reply;
    if (!json::parse(text, reply) || !reply.isObject())
        return text;
    Json::Value results(Json::arrayValue);
    const auto add = [&](const Json::Value& result) {
        results.append(trouble.repeated
                           ? record({{"name", json::text(result, "name")}, {"error_code", kRepeated}})
                           : result);
        if (trouble.twice)
            results.append(result);
    };
    // A reply may carry one result or a list of them; afterwards it is a list in both cases.
    if (reply["result"].isArray())
        std::for_each(reply["result"].begin(), reply["result"].end(), add);
    else
        add(reply["result"]);
    reply["result"] = results;
    return json::compact(reply);
}

constexpr const char* kSyncSecretFile = "sync.secret";
constexpr const char* kAddressFile = "/address"; // for developers
constexpr const char* kSyncPortFile = "/sync.port";
constexpr const char* kPagesPortFile = "/pages.port"; // games keep links to them

/// The library would choose brotli at its slowest, which takes longer than all the rest of a login.
void offerOnlyGzip(const httplib::Request& request)
{
    // Must be read before the header is erased. "gzip, br" becomes "gzip", while "br" alone leaves
    // no such header.
    const bool takesGzip = request.get_header_value("Accept-Encoding").find("gzip") != std::string::npos;
    auto& headers = const_cast<httplib::Headers&>(request.headers); // it has no setting for this
    headers.erase("Accept-Encoding");
    if (takesGzip)
        headers.emplace("Accept-Encoding", "gzip");
}

/// The library would put a copy of the reply into memory for each range that is asked for.
void ignoreRanges(const httplib::Request& request)
{
    const_cast<httplib::Ranges&>(request.ranges).clear();
}

/// The port of before; 0 at first.
int portIn(const Folder& folder, const char* file)
{
    // atoi() also gives 0 for text that does not begin with a number.
    return std::atoi(engine::Files::read(folder.path() + file).c_str());
}

/// Games that go on playing while the server starts again know only the port and the ticket of before.
int takeUpLiveLine(const Folder& folder)
{
    // This runs while the argument for m_sync is worked out, so the secret is set before the live
    // line is constructed.
    setSyncSecret(folder.secret(kSyncSecretFile));
    return portIn(folder, kSyncPortFile);
}

/// Stops as soon as it is too long, so that a small packed body cannot fill the memory.
bool readBody(const httplib::ContentReader& read, httplib::Request& request, httplib::Response& response)
{
    // Returning false makes the library stop reading. The piece that crosses the limit is still
    // appended, so the body can exceed it by that one piece; a body of exactly kLongestBody
    // passes.
    const bool isWhole = read([&](const char* data, std::size_t size) {
        request.body.append(data, size);
        return request.body.size() <= kLongestBody;
    });
    // A body that broke off for another reason also gives false, but the status is left alone.
    if (request.body.size() > kLongestBody)
        response.status = kTooLarge;
    return isWhole;
}

/// Announces the whole reply and then sends none of it.
void drop(httplib::Response& response)
{
    // One more than the body, so that something is promised even when the body is empty. The
    // provider then fails at its first call, and the connection ends short of the announced
    // length.
    const std::size_t size = response.body.size() + 1;
    response.body.clear();
    response.set_content_provider(size, "application/json",
                                  [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
}

} // namespace

// Derived only to reach the protected socket of the library. A second listen() on a bound socket
// replaces the length of its queue, so lengthenQueue() has to come after binding.
class HttpServer : public httplib::SSLServer
{
public:
    using SSLServer::SSLServer;

    /// The library lets only five wait, and the others try again a second later.
    void lengthenQueue() const { ::listen(svr_sock_, SOMAXCONN); }
};

// The folder comes first, because its lock must be held before the store, the secrets and the live
// line in it are touched. The world has to precede the developer secret, as storeIn() requires.
GameServer::GameServer(const std::string& folder, int port, Samples samples)
    : m_folder(folder),
      m_world(storeIn(m_folder.path()), samples.data),
      m_developerSecret(m_folder.secret(kSecretFile)),
      m_sync(m_folder.path(), takeUpLiveLine(m_folder))
{
    m_world.setup.developerSecret = m_developerSecret;
    m_world.setup.storeSecret = m_folder.secret(kStoreSecretFile);
    m_world.setup.syncPort = m_sync.port();
    // Read back by takeUpLiveLine() at the next start.
    engine::Files::write(m_folder.path() + kSyncPortFile, std::to_string(m_sync.port()));
    makeArchives(samples.packs, archives());
    const Identity identity = makeLocalIdentity(m_folder.path());
    m_http = std::make_unique<HttpServer>(identity.certificate.get(), identity.key.get());
    SSL_CTX_set1_groups_list(m_http->ssl_context(), kQuickCurves);
    m_connections = std::make_unique<Connections>(m_http->ssl_context());
    // The library takes ownership of the queue and deletes it.
    m_http->new_task_queue = [] { return new Threads; };
    m_http->set_keep_alive_max_count(1); // a waiting connection would hold up the end
    m_http->set_tcp_nodelay(true);
    // Routes and settings have to be complete before listen(), since requests can arrive from then
    // on.
    addRoutes();
    listen(port);
    engine::Files::write(m_folder.path() + kAddressFile, address());
    m_pages = std::make_unique<PageServer>(*this, portIn(m_folder, kPagesPortFile));
    engine::Files::write(m_folder.path() + kPagesPortFile, std::to_string(m_pages->port()));
    // Both addresses are known only now that the two servers have their ports.
    use([this](World& world) {
        endOldAccounts(world);
        world.setup.address = address();
        world.setup.pages = pages();
    });
    // Started last, because its loop uses the connections and the world from its first round.
    m_errandRunner = std::thread([this] { keepAppointments(); });
}

GameServer::~GameServer()
{
    {
        // Set under the mutex, or a thread between its check of the flag and its sleep would miss
        // the notification.
        std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_endingChanged.notify_all();
    // The page server holds a reference to this object, so it goes while everything here still
    // stands.
    m_pages.reset();
    // Makes listen_after_bind() return; without it the join below would wait forever.
    m_http->stop();
    m_listener.join();
    m_errandRunner.join();
}

std::string GameServer::pages() const
{
    return m_pages->address();
}

std::string GameServer::authorityFile() const
{
    return server::authorityFile(m_folder.path());
}

// --- The world ---------------------------------------------------------------------------------------------

std::string GameServer::reply(const std::string& addressed, const std::string& body, Cookies& cookies)
{
    const auto reject = [&](int errorCode, const std::string& message) {
        std::lock_guard lock(m_worldMutex);
        m_journal.note({addressed, errorCode, message});
        return rejection(errorCode);
    };
    std::string reply;
    bool isLong = true; // who is rejected may have asked for much
    try {
        // The work changes a copy, so a request that is refused or fails leaves the caller's
        // cookies as they were.
        Cookies changed = cookies;
        reply = use([&](World& world) { return answerRequest(world, m_journal, addressed, body, changed); });
        cookies = std::move(changed);
        // Question and answer count together: 100 KB in and 200 KB out are above the limit of 256
        // KB, and memory is given back.
        isLong = body.size() + reply.size() > kShortText;
    } catch (const Rejection& rejected) {
        // A Rejection keeps its own code, any other exception becomes kFailed. The message goes to
        // the journal; rejection() is given only the code.
        reply = reject(rejected.errorCode, rejected.message);
    } catch (const std::exception& fault) {
        reply = reject(kFailed, fault.what());
    }
    if (isLong)
        ::malloc_trim(0);
    return reply;
}

// Errands and work share one transaction, and the errands come first, so that the work finds the
// world as it should be at this time.
void GameServer::transact(const std::function<void()>& work)
{
    std::lock_guard lock(m_worldMutex);
    m_world.transact([&] {
        Errand::runDue(m_world);
        work();
        const std::optional<Time> next = Errand::nextTime(m_world);
        // Errands are timed by the clock of the world, the waiting thread looks at that of the
        // engine. With the world at 5000, the engine at 1000 and an errand due at 5060, the result
        // is 1060.
        m_nextErrand = next ? *next - m_world.now() + engine::Clock::seconds() : kNever;
    });
    // Reached only when the transaction has not thrown, so no game is told of a change that
    // failed. The lock is still held, which keeps the pushes of successive transactions in order.
    for (const Push& push : m_world.takePushes())
        m_sync.pushToFarm(push.farm, push.name, push.data, push.except);
}

void GameServer::keepAppointments()
{
    // True when the time has passed, false once the server is ending. The flag is checked before
    // the wait too, so an end that was announced earlier is not slept through.
    const auto waitsOn = [this] {
        std::unique_lock lock(m_mutex);
        return !m_endingChanged.wait_for(lock, kLookAtTheClock, [this] { return m_ending; });
    };
    while (waitsOn()) {
        m_connections->endOverdue();
        runDueErrands();
    }
}

void GameServer::runDueErrands()
{
    try {
        // The work is empty because transact() itself runs what is due. The comparison spares a
        // transaction in every round without an errand.
        if (engine::Clock::seconds() >= m_nextErrand)
            transact([] {});
    } catch (const std::exception& fault) {
        engine::Log::write(std::string("Server: errands wait for the next request: ") + fault.what());
        // Otherwise the failing errand would be tried again every 20 milliseconds. The next
        // transaction that succeeds sets a proper time again.
        m_nextErrand = kNever;
    }
}

Json::Value GameServer::player(Id id)
{
    // An unknown id gives an empty object.
    return use(
        [&](World& world) { return world.hasPlayer(id) ? world.player(id).snapshot() : Json::objectValue; });
}

void GameServer::setFirstFarm(const std::string& sample)
{
    use([&](World& world) {
        world.samplePlayer(sample);
        world.setup.firstFarm = sample;
    });
}

void GameServer::setEvents(const std::string& choice)
{
    use([&](World& world) { Calendar(world).choose(choice); });
}

void GameServer::advanceClock(std::int64_t seconds)
{
    use([&](World& world) { world.advanceClock(seconds); });
}

void GameServer::reloadSamples()
{
    use([](World& world) { world.readSamples(); });
}

std::vector<std::string> GameServer::actions()
{
    std::lock_guard lock(m_worldMutex);
    return {m_journal.actions.begin(), m_journal.actions.end()};
}

std::map<std::string, int> GameServer::actionCounts()
{
    std::lock_guard lock(m_worldMutex);
    // A copy, so that the zeros added below do not enter the journal. emplace() leaves existing
    // entries alone: an action counted three times stays at 3, one that was never asked for shows
    // 0.
    std::map<std::string, int> counts = m_journal.counts;
    for (const std::string& name : askedActions())
        counts.emplace(name, 0);
    return counts;
}

std::vector<Refused> GameServer::takeRefusals()
{
    std::lock_guard lock(m_worldMutex);
    // Empties the journal's list in the same step, so each refusal is handed out once.
    const std::deque<Refused> taken = std::exchange(m_journal.refusals, {});
    return {taken.begin(), taken.end()};
}

void GameServer::refuseNext(const std::string& action, int errorCode)
{
    std::lock_guard lock(m_worldMutex);
    m_journal.ordered.push_back({action, errorCode, "The server was told to refuse this."});
}

void GameServer::spoilNext(Trouble trouble)
{
    std::lock_guard lock(m_mutex);
    m_troubles.push_back(std::move(trouble));
}

void GameServer::spoilBy(TroubleChooser chooser)
{
    // The chooser is asked only when no queued trouble fits the request; see nextTrouble().
    std::lock_guard lock(m_mutex);
    m_chooser = std::move(chooser);
}

bool GameServer::isHoldingReply() const
{
    return engine::Clock::microseconds() < m_heldUntil;
}

// --- Transfers ---------------------------------------------------------------------------------------------

void GameServer::addRoutes()
{
    using httplib::Request, httplib::Response;
    using Handled = httplib::Server::HandlerResponse;

    // Runs before a route is chosen, so the changed headers and ranges are in force for whatever
    // answers. "Handled" ends the request with the status that admit() has set.
    m_http->set_pre_routing_handler([this](const Request& request, Response& response) {
        offerOnlyGzip(request);
        ignoreRanges(request);
        return admit(request, response) ? Handled::Unhandled : Handled::Handled;
    });
    for (const Route& route : routes()) {
        if (route.method == "GET") {
            // The handler keeps a reference to the route, so the list from routes() has to live as
            // long as the server.
            m_http->Get(route.path, [this, &route](const Request& request, Response& response) {
                answer(route, request, response);
            });
            continue;
        }
        // With a content reader the library leaves the body unread, and readBody() can apply its
        // limit. The request is copied because the one handed in is const and the body has to be
        // put somewhere.
        m_http->Post(route.path, [this, &route](const Request& head, Response& response,
                                                const httplib::ContentReader& read) {
            Request request = head;
            if (readBody(read, request, response))
                answer(route, request, response);
        });
    }
    // Or the library would read the body itself, without a limit.
    m_http->Post("[^]*", [](const Request&, Response& response, const httplib::ContentReader&) {
        // Handlers are tried in the order in which they were added, so this one gets only what no
        // route has taken. It has to stay last.
        response.status = kNotFound;
    });
}

/// Before the body is read.
bool GameServer::admit(const httplib::Request& request, httplib::Response& response) const
{
    // The order decides the status: a wrong method gives 404 even without the secret. Paths of the
    // game pass without it, all others must send it as a bearer token. Up to twice kLongestBody is
    // announced to the connection, while readBody() holds the inflated text to kLongestBody.
    if (request.method != "GET" && request.method != "POST")
        response.status = kNotFound;
    else if (request.is_multipart_form_data())
        response.status = kUnsupportedType;
    else if (!isForGame(request.path) && !fitsFingerprint(request.get_header_value("Authorization"),
                                                          fingerprint("Bearer " + m_developerSecret)))
        response.status = kUnauthorized;
    else
        return Connections::expectBody(2 * kLongestBody), true;
    return false;
}

void GameServer::listen(int port)
{
    // Port 0 lets the system choose a free one. That call returns a negative number on failure,
    // which the check below catches.
    if (port == 0)
        m_port = m_http->bind_to_any_port(kLoopback);
    else if (m_http->bind_to_port(kLoopback, port))
        m_port = port;
    if (m_port <= 0)
        throw std::runtime_error("the game server cannot listen on port " + std::to_string(port));
    // Possible only now: before binding there is no socket.
    m_http->lengthenQueue();
    m_listener = std::thread([this] { m_http->listen_after_bind(); });
    while (!m_http->is_running()) // or an early end would go unheard
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

void GameServer::answer(const Route& route, const httplib::Request& request, httplib::Response& response)
{
    Connections::prepareReply();
    // Requests outside the game's paths do not use up a queued trouble.
    const Trouble trouble = isForGame(request.path) ? nextTrouble(request) : Trouble();
    // With an error code the route is not run at all. "refused" goes through the route instead, so
    // that the action itself is turned down.
    if (trouble.errorCode != 0)
        response.set_content(rejection(trouble.errorCode), "application/json");
    else
        carryOut(route, request, response, trouble.refused);

    // The route has already run, so whatever follows spoils only the reply: a game that loses it
    // faces a world that has changed.
    hold(trouble.heldSeconds);
    waitUnlessEnding(trouble.lateSeconds);
    // The order matters: results are altered while the body is still whole JSON, a given text
    // replaces them, and halving cuts whichever is left. Stalling and dropping come last because
    // they take the body out of the response.
    if (trouble.twice || trouble.repeated)
        response.body = withSpoiledResults(response.body, trouble);
    if (!trouble.text.empty())
        response.body = trouble.text;
    if (trouble.status != 0)
        response.status = trouble.status;
    if (trouble.halved)
        response.body.resize(response.body.size() / 2);
    if (trouble.stalled)
        stall(response);
    if (trouble.dropped)
        drop(response);
    Connections::sendReply();
}

void GameServer::carryOut(const Route& route, const httplib::Request& request, httplib::Response& response,
                          const std::string& refused)
{
    if (refused.empty())
        return route.answer(*this, request, response);
    // The order waits in the journal only for the length of this call; what is left of it is
    // removed below.
    refuseNext(refused);
    route.answer(*this, request, response);
    // A request that was here before is not carried out again; no later one shall suffer for that.
    std::lock_guard lock(m_worldMutex);
    std::erase_if(m_journal.ordered, [&](const Refused& order) { return order.action == refused; });
}

void GameServer::hold(double seconds)
{
    if (seconds <= 0)
        return;
    ++m_holders;
    // The deadline is in microseconds: 0.25 seconds adds 250000. It is shared, so a later call
    // sets it anew for all that are waiting.
    m_heldUntil = engine::Clock::microseconds() + static_cast<std::int64_t>(seconds * 1e6);
    std::unique_lock lock(m_mutex);
    // Looks again in short steps, because the deadline can move and the engine's clock is not the
    // one that wait_for() uses. An early wake does no harm, as the loop checks again.
    while (isHoldingReply() && !m_ending)
        m_endingChanged.wait_for(lock, std::chrono::duration<double>(kHoldStepSeconds));
    // Let go before waiting for the engine, or other threads that need the mutex would wait as
    // well.
    lock.unlock();
    --m_holders;
    engine::Errand::awaitEndOfStep();
}

void GameServer::stall(httplib::Response& response)
{
    const std::string body = std::exchange(response.body, "");
    // The body is copied into the function, which the library calls after stall() has returned.
    const auto send = [this, body](std::size_t offset, std::size_t, httplib::DataSink& sink) {
        // A body of 100 bytes is announced as 101 and 50 are sent. After that the offset stays at
        // 50: each further call sends nothing, pauses and goes on until the game hangs up.
        if (offset == 0)
            return sink.write(body.data(), (body.size() + 1) / 2);
        waitUnlessEnding(kStallSeconds);
        return sink.is_writable(); // not once the game has hung up
    };
    response.set_content_provider(body.size() + 1, "application/octet-stream", send);
}

Trouble GameServer::nextTrouble(const httplib::Request& request)
{
    std::lock_guard lock(m_mutex);
    // The oldest trouble that fits is taken, not simply the first in the queue. One without an
    // action fits any request.
    const auto found = std::ranges::find_if(m_troubles, [&](const Trouble& trouble) {
        return trouble.action.empty() || asksFor(request, trouble.action);
    });
    if (found == m_troubles.end()) {
        // The body is parsed for the chooser only when there is one. It is called with m_mutex
        // held, so it must not call spoilNext() or spoilBy().
        const std::vector<std::string> actions = m_chooser ? actionsIn(request) : std::vector<std::string>();
        return actions.empty() ? Trouble() : m_chooser(actions);
    }
    // Moved out first, since erasing ends the life of the element.
    Trouble next = std::move(*found);
    m_troubles.erase(found);
    return next;
}

void GameServer::waitUnlessEnding(double seconds)
{
    std::unique_lock lock(m_mutex);
    // Zero seconds return at once, so answer() can call this for every reply.
    m_endingChanged.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return m_ending; });
}

} // namespace server
