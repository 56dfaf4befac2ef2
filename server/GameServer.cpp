#include "server/GameServer.h"

#include "engine/Json.h"
#include "server/Certificates.h"
#include "server/Routes.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <stdexcept>
#include <utility>

namespace server {
namespace {

constexpr const char* kLoopback = "127.0.0.1";
constexpr double kStallSeconds = 0.05;
constexpr const char* kGamePaths[] = {"/farm_vlumo/", "/cdn/"};

bool isForGame(const std::string& path)
{
    return std::any_of(std::begin(kGamePaths), std::end(kGamePaths),
                       [&](const char* start) { return path.starts_with(start); });
}

std::string madeFolder(const std::string& folder)
{
    const auto path = std::filesystem::absolute(folder);
    std::filesystem::create_directories(path);
    return path.string();
}

std::string withResultsTwice(const std::string& text)
{
    Json::Value reply;
    if (!engine::json::parse(text, reply) || !reply.isObject())
        return text;
    Json::Value results(Json::arrayValue);
    const auto addTwice = [&](const Json::Value& result) {
        results.append(result);
        results.append(result);
    };
    if (reply["result"].isArray())
        std::for_each(reply["result"].begin(), reply["result"].end(), addTwice);
    else
        addTwice(reply["result"]);
    reply["result"] = results;
    return engine::json::compact(reply);
}

/// Announces the whole reply and then sends none of it.
void drop(httplib::Response& response)
{
    const std::size_t size = response.body.size() + 1;
    response.body.clear();
    response.set_content_provider(size, "application/json",
                                  [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
}

} // namespace

GameServer::GameServer(const std::string& folder, int port, Samples samples)
    : m_folder(madeFolder(folder)),
      m_samples(std::move(samples)),
      m_world(m_folder + "/state.json", m_samples.data)
{
    makeArchives(m_samples.packs, archives());
    const Identity identity = makeLocalIdentity(m_folder);
    m_http = std::make_unique<httplib::SSLServer>(identity.certificate.get(), identity.key.get());
    m_http->set_keep_alive_max_count(1); // a waiting connection would hold up the end
    for (const Route& route : routes()) {
        const auto handler = [this, &route](const httplib::Request& request, httplib::Response& response) {
            answer(route, request, response);
        };
        if (route.method == "GET")
            m_http->Get(route.path, handler);
        else
            m_http->Post(route.path, handler);
    }
    listen(port);
}

GameServer::~GameServer()
{
    {
        std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_endingChanged.notify_all();
    m_http->stop();
    m_listener.join();
}

std::string GameServer::authorityFile() const
{
    return server::authorityFile(m_folder);
}

void GameServer::use(const std::function<void(World&)>& work)
{
    std::lock_guard lock(m_worldMutex);
    try {
        work(m_world);
    } catch (...) {
        m_world.rollBack();
        throw;
    }
    m_world.commit();
}

void GameServer::spoilNext(Trouble trouble)
{
    std::lock_guard lock(m_mutex);
    m_troubles.push_back(std::move(trouble));
}

void GameServer::listen(int port)
{
    if (port == 0)
        m_port = m_http->bind_to_any_port(kLoopback);
    else if (m_http->bind_to_port(kLoopback, port))
        m_port = port;
    if (m_port <= 0)
        throw std::runtime_error("the game server cannot listen on port " + std::to_string(port));
    m_listener = std::thread([this] { m_http->listen_after_bind(); });
    while (!m_http->is_running()) // or an early end would go unheard
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

void GameServer::answer(const Route& route, const httplib::Request& request, httplib::Response& response)
{
    const Trouble trouble = isForGame(request.path) ? nextTrouble() : Trouble();
    if (trouble.errorCode != 0)
        response.set_content(refusal(trouble.errorCode), "application/json");
    else
        route.answer(*this, request, response);

    waitUnlessEnding(trouble.lateSeconds);
    if (trouble.twice)
        response.body = withResultsTwice(response.body);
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
}

void GameServer::stall(httplib::Response& response)
{
    const std::string body = std::exchange(response.body, "");
    const auto send = [this, body](std::size_t offset, std::size_t, httplib::DataSink& sink) {
        if (offset == 0)
            return sink.write(body.data(), (body.size() + 1) / 2);
        waitUnlessEnding(kStallSeconds);
        return sink.is_writable(); // not once the game has hung up
    };
    response.set_content_provider(body.size() + 1, "application/octet-stream", send);
}

Trouble GameServer::nextTrouble()
{
    std::lock_guard lock(m_mutex);
    if (m_troubles.empty())
        return {};
    Trouble next = std::move(m_troubles.front());
    m_troubles.pop_front();
    return next;
}

void GameServer::waitUnlessEnding(double seconds)
{
    std::unique_lock lock(m_mutex);
    m_endingChanged.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return m_ending; });
}

} // namespace server
