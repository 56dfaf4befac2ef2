/*
 * Reads the options, then runs either the game or a page of the gallery in the main loop. The exit
 * code is 2 for options that cannot be read and 0 after the help. A std::runtime_error from the
 * run is printed and ends in EXIT_FAILURE.
 */
#include "engine/Warnings.h"
#include "gallery/Gallery.h"
#include "host/MainLoop.h"

#include <cstdlib>
#include <iostream>
#include <stdexcept>

#ifdef __SANITIZE_ADDRESS__
/// Drivers of a display leave memory behind. Runs without one still look for leaks.
extern "C" int __lsan_is_turned_off()
{
    return std::getenv("DISPLAY") != nullptr;
}
#endif

namespace {

int run(const host::Options& options)
{
    // Declared before the gallery, so it is destroyed after it.
    host::MainLoop loop(options);
    if (!options.gallery)
        return loop.runGame();
    gallery::Gallery gallery(options.galleryPage);
    return loop.run(gallery);
}

} // namespace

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
    engine::echoOnlyWarnings(!options->log);
    try {
        return run(*options);
    } catch (const std::runtime_error& obstacle) {
        std::cerr << obstacle.what() << std::endl;
        return EXIT_FAILURE;
    }
}
