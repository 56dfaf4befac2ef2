// Where the build keeps what the server offers unless it is told otherwise.
#pragma once

#include <string>

namespace server {

std::string sampleDataFolder();
std::string samplePacksFolder();
std::string sampleImagesFolder();
/// With the map, the UI files of the objects, and what the game itself says.
std::string gamePackageFolder();

} // namespace server
