// What the game downloads: files with master data, and resource packs.
#pragma once

#include "server/World.h"

#include <map>
#include <string>

namespace server {

/// Folders of sample content.
struct Samples
{
    /// Has a folder for each file of master data: Resources/README.md tells what stands there.
    std::string data = sampleDataFolder();
    /// Has a folder for each resource pack.
    std::string packs = samplePacksFolder();
};

/// "baseinfo_version", "langinfo_version" …: whatever changes in a folder changes its version. That of
/// the events also moves on with the calendar.
Json::Value versions(World& world);
/// Whether the request names a version that will no longer do. A game that has no data yet names none.
bool isStale(World& world, const Json::Value& request);
/// Topic "base", "lang", "notice", "event", "tsuri" or "house". A language without texts gets the English
/// ones.
Json::Value infoFile(World& world, const std::string& topic, const std::string& language);

/// Makes an archive of each pack, in place of those that it made before. Other files stay as they are.
void makeArchives(const std::string& packs, const std::string& archives);
/// Lists all archives of the folder.
Json::Value packList(const std::string& archives, const std::string& address);
/// A zip file with these contents by name. Throws std::runtime_error when it cannot be written.
void writeArchive(const std::string& file, const std::map<std::string, std::string>& contents,
                  const char* comment = nullptr);

} // namespace server
