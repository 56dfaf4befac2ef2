/*
 * Returns paths fixed at compile time; GAME_PACKAGE must end in a slash, because
 * sampleImagesFolder() appends "../images/" directly.
 */
#include "server/SampleFolders.h"

namespace server {

std::string sampleDataFolder()
{
    return SAMPLE_DATA;
}

std::string samplePacksFolder()
{
    return SAMPLE_PACKS;
}

std::string sampleImagesFolder()
{
    return gamePackageFolder() + "../images/resources-iphonehd/";
}

std::string gamePackageFolder()
{
    return GAME_PACKAGE;
}

} // namespace server
