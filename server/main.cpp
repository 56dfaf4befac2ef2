// The game server as a program of its own. Once it answers, it prints its address and the certificate to
// trust, a line each, and goes on until it is told to end.
#include "server/GameServer.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>

#include <unistd.h>

namespace {

constexpr const char* kUsage = "usage: tobbinmoor-server FOLDER [PORT] [--farm NAME] [--events WHICH]\n"
                               "Keeps its state in the folder. Without a port it takes a free one.\n"
                               "New accounts get the sample player of that name: new, grown.\n"
                               "The events are those of the calendar, none, or types: LOGIN,ORDER_COUNT.\n";

/// The value of that option, if the words end with it; they are then two fewer.
const char* takeLast(std::string_view option, int& count, char** words)
{
    if (count <= 2 || words[count - 2] != option)
        return nullptr;
    count -= 2;
    return words[count + 1];
}

} // namespace

int main(int count, char** arguments)
{
    const char* events = takeLast("--events", count, arguments);
    const char* farm = takeLast("--farm", count, arguments);
    if (count < 2 || count > 3 || arguments[1][0] == '-') {
        std::fputs(kUsage, stderr);
        return 2;
    }
    for (const int ending : {SIGINT, SIGTERM}) // whatever is under way: what is confirmed is on the disk
        std::signal(ending, [](int) { std::_Exit(EXIT_SUCCESS); });

    try {
        server::GameServer server(arguments[1], count == 3 ? std::atoi(arguments[2]) : 0);
        if (farm)
            server.setFirstFarm(farm);
        server.setEvents(events ? events : "calendar");
        std::printf("%s\n%s\n", server.address().c_str(), server.authorityFile().c_str());
        std::fflush(stdout);
        for (;;)
            pause();
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return EXIT_FAILURE;
    }
}
