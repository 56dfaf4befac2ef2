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

std::string gamePackageFolder()
{
    return GAME_PACKAGE;
}

} // namespace server
