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

} // namespace server
