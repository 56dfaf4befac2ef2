// The addresses that the server answers, in one table.
#pragma once

#include "server/Actions.h"

#include <httplib.h>

#include <span>
#include <string>
#include <string_view>

namespace server {

class GameServer;

struct Route
{
    std::string_view method; // GET or POST
    /// A regular expression for the whole path; its groups are in the request's "matches".
    const char* path;
    void (*answer)(GameServer& server, const httplib::Request& request, httplib::Response& response);
};

std::span<const Route> routes();
Cookies cookiesOf(const httplib::Request& request);

} // namespace server
