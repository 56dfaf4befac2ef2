#include "gallery/Gallery.h"
#include "host/MainLoop.h"

#include <iostream>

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
    gallery::Gallery gallery(options->galleryPage);
    return host::MainLoop(*options).run(gallery);
}
