// The game server as a program of its own. Once it answers, it prints its address and the certificate to
// trust, a line each, and goes on until it is told to end.
#include "server/GameServer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

namespace {

constexpr const char* kUsage = "usage: tobbinmoor-server FOLDER [PORT] [--farm NAME]\n"
                               "Keeps its state in the folder. Without a port it takes a free one.\n"
                               "New accounts get the sample player of that name: new, grown.\n";

} // namespace

int main(int count, char** arguments)
{
    const bool namesFarm = count > 2 && std::string_view(arguments[count - 2]) == "--farm";
    const char* farm = namesFarm ? arguments[count - 1] : nullptr;
    if (namesFarm)
        count -= 2;
    if (count < 2 || count > 3 || arguments[1][0] == '-') {
        std::fputs(kUsage, stderr);
        return 2;
    }
    sigset_t ending;
    sigemptyset(&ending);
    sigaddset(&ending, SIGINT);
    sigaddset(&ending, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ending, nullptr); // before the server's threads begin, which inherit it

    try {
        server::GameServer server(arguments[1], count == 3 ? std::atoi(arguments[2]) : 0);
        if (farm)
            server.setFirstFarm(farm);
        server.setEvents("calendar");
        std::printf("%s\n%s\n", server.address().c_str(), server.authorityFile().c_str());
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ending, &signal);
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
    return 0;
}
