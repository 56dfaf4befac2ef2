/*
 * Serves a few pages about the game's world, and the pictures in the sample folder, over HTTP to
 * the same machine only. The constructor sets up the routes, binds a port and then listens on a
 * thread of its own, and the destructor ends that thread. Each page is built anew from the world
 * for its request, in the language of the address or the browser.
 */
#include "server/PageServer.h"

#include "engine/Files.h"
#include "server/GameServer.h"
#include "server/Pages.h"

#include <algorithm>
#include <chrono>
#include <iterator>
#include <stdexcept>

namespace server {
namespace {

constexpr const char* kLoopback = "127.0.0.1";
constexpr int kNotFound = 404;
constexpr int kPatience = 10; // seconds

using Page = std::string (*)(World& world, const std::string& language);
constexpr std::pair<const char*, Page> kPages[] = {
    {"odds", oddsPage}, {"stickers", stickersPage}, {"loaves", loavesPage}, {"bonus", bonusPage}};

/// That of the address, or else the first that the browser asks for.
std::string languageOf(const httplib::Request& request)
{
    // The language is an optional part of the address, so its group may be unmatched.
    if (request.matches[1].matched)
        return request.matches[1];
    const std::string wanted = request.get_header_value("Accept-Language");
    std::string language = "en";
    std::size_t first = wanted.size();
    for (const auto& [start, offered] :
         {std::pair{"en", "en"}, {"ja", "ja"}, {"ko", "ko"}, {"th", "th"}, {"zh", "zh-tw"}})
        if (const std::size_t place = wanted.find(start); place < first) {
            first = place;
            language = offered;
        }
    return language;
}

} // namespace

PageServer::PageServer(GameServer& game, int port)
{
    m_http.set_keep_alive_max_count(1); // a waiting connection would hold up the end
    m_http.set_read_timeout(kPatience);
    m_http.set_write_timeout(kPatience);
    m_http.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
        if (request.method == "GET")
            return httplib::Server::HandlerResponse::Unhandled;
        response.status = kNotFound; // and its body stays unread
        return httplib::Server::HandlerResponse::Handled;
    });
    for (const auto& [name, page] : kPages)
        m_http.Get(std::string("/") + name + "(?:/(en|ja|ko|th|zh-tw))?",
                   [&game, page = page](const httplib::Request& request, httplib::Response& response) {
                       const std::string language = languageOf(request);
                       response.set_content(game.use([&](World& world) { return page(world, language); }),
                                            "text/html; charset=utf-8");
                   });
    // The pattern admits no slash, and a dot only before "png", so a request can name only files
    // directly in the folder.
    m_http.Get("/images/([\\w-]+\\.png)", [](const httplib::Request& request, httplib::Response& response) {
        const std::string picture = engine::Files::read(sampleImagesFolder() + request.matches[1].str());
        if (picture.empty())
            response.status = kNotFound;
        else
            response.set_content(picture, "image/png");
    });

    // Port 0, or one that is taken, leads to any free port. m_port then holds the one really in
    // use.
    m_port = port != 0 && m_http.bind_to_port(kLoopback, port) ? port : m_http.bind_to_any_port(kLoopback);
    if (m_port <= 0)
        throw std::runtime_error("the game server has no port for its pages");
    // The port is bound before the thread starts, so a failure is thrown to the caller of the
    // constructor.
    m_listener = std::thread([this] { m_http.listen_after_bind(); });
    while (!m_http.is_running()) // or an early end would go unheard
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

PageServer::~PageServer()
{
    // Stopping makes the listening call return. Joining first would wait forever, and a thread
    // that is destroyed unjoined ends the program.
    m_http.stop();
    m_listener.join();
}

} // namespace server
