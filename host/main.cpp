#include "Base/EnvMgr.h"
#include "gallery/Gallery.h"
#include "host/Activity.h"
#include "host/MainLoop.h"

#include <cstdlib>
#include <iostream>

namespace {

/// They count until a sign-in brings others.
void setServers(const host::Options& options)
{
    EnvMgr* session = EnvMgr::instance();
    session->serverDomain = options.server;
    session->cdnUrl = options.cdn;
    session->authorities = options.authorities;
}

} // namespace

#ifdef __SANITIZE_ADDRESS__
/// Drivers of a display leave memory behind. Runs without one still look for leaks.
extern "C" int __lsan_is_turned_off()
{
    return std::getenv("DISPLAY") != nullptr;
}
#endif

int main(int count, char** words)
{
    std::string fault;
    const auto options = host::Options::read(count, words, fault);
    if (!options) {
        std::cerr << fault << "\n\n" << host::Options::usage();
        return 2;
    }
    if (options->help) {
        std::cout << "Tobbinmoor, a sunny farm by the sea\n\n" << host::Options::usage();
        return 0;
    }
    setServers(*options);
    if (options->gallery) {
        gallery::Gallery gallery(options->galleryPage);
        return host::MainLoop(*options).run(gallery);
    }
    host::Activity activity(*options);
    return host::MainLoop(*options).run(*engine::Application::current());
}
