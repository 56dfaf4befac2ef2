/*
 * Builds the JSON files of master data for each topic, with the version numbers by which a game
 * learns that its copy is old, and packs folders of resources into zip archives. infoFile() and
 * versions() both take the number from versionOf(), so a file carries the same version that is
 * announced for it. Notices and events depend on the calendar as well as on the stored data, so
 * theirs can change while the data stays the same. makeArchives() fills the folder that packList()
 * then lists.
 */
#include "server/Downloads.h"

#include "engine/Disk.h"
#include "engine/Files.h"
#include "server/Calendar.h"
#include "server/Pages.h"
#include "server/Texts.h"

#include <minizip/zip.h>
#include <zlib.h>

#include <algorithm>
#include <climits>
#include <filesystem>
#include <set>
#include <stdexcept>

namespace server {
namespace {

namespace fs = std::filesystem;

// versions() and isStale() go through this list, so a topic missing here is neither announced nor
// checked.
constexpr const char* kTopics[] = {"base", "lang", "notice", "event", "tsuri", "house"};
constexpr const char* kSpareLanguage = "en";
/// The comment of an archive, which stands at its very end.
constexpr const char* kOwnArchive = "Made by the Tobbinmoor server";

/// In the order of their names.
std::set<fs::path> filesIn(const fs::path& folder)
{
    // A directory is read in no certain order; the set sorts it. If the folder cannot be opened,
    // the set stays empty.
    std::set<fs::path> files;
    std::error_code fault;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, fault))
        if (entry.is_regular_file())
            files.insert(entry.path());
    return files;
}

// The key is the last part of the section's name, so "base/object" is found under "object".
Json::Value byName(const MasterData& data, const std::string& folder)
{
    Json::Value sections(Json::objectValue);
    for (const std::string& name : data.sectionsIn(folder))
        sections[fs::path(name).filename().string()] = data.section(name);
    return sections;
}

Json::Value joined(const MasterData& data, const std::string& topic, const std::string& language)
{
    // The choice is made for the language as a whole: once it has any section, single texts that
    // it lacks are not filled in from English.
    const bool isSpoken = !data.sectionsIn(topic + "/" + language).empty();
    Json::Value all(Json::arrayValue);
    for (const std::string& name : data.sectionsIn(topic + "/" + (isSpoken ? language : kSpareLanguage)))
        for (const Json::Value& entry : data.section(name))
            all.append(entry);
    return all;
}

/// A sample "with_event" lasts as long as the present or next event of that type.
Json::Value notices(World& world, const std::string& language)
{
    const Calendar calendar(world);
    Json::Value due(Json::arrayValue);
    for (Json::Value notice : joined(world.data(), "notice", language)) {
        // Banners are exempt: they stay even while the calendar holds the other notices back.
        if (json::text(notice, "notice_type") != "BANNER" && !calendar.showsNotices())
            continue;
        // Takes the marker out of the copy, so it does not reach the game. Without a present or
        // coming event of that type, the notice is dropped.
        if (Json::Value type; notice.removeMember("with_event", &type)) {
            const std::vector<Event> events = calendar.listed(json::text(type));
            const auto next =
                std::ranges::find_if(events, [&](const Event& event) { return event.end > world.now(); });
            if (next == events.end())
                continue;
            notice["start_time"] = next->start;
            // An event's end is the first second after it, but the notice names its last: an end
            // of 1000 becomes 999.
            notice["end_time"] = next->end - 1;
        }
        due.append(std::move(notice));
    }
    return due;
}

void completeLinks(Json::Value& value, const World& world)
{
    // Goes down through the whole document, so links are completed however deep they stand.
    if (value.isObject() && value.isMember("link_url"))
        value["link_url"] = fullLink(world, json::text(value, "link_url"));
    if (value.isObject() || value.isArray())
        for (Json::Value& part : value)
            completeLinks(part, world);
}

/// For the game to fall back on. They stand with the other English texts.
void nameItems(Json::Value& items, const MasterData& data)
{
    for (Json::Value& item : items)
        item["item_name"] =
            textIn(kSpareLanguage, data, "ITEM", std::to_string(json::number(item, "item_id")));
}

std::string versionKey(const std::string& topic)
{
    return topic + "info_version";
}

int versionOf(World& world, const std::string& topic)
{
    if (topic == "notice") {
        const std::string content = json::compact(notices(world, kSpareLanguage));
        // The hash makes the version follow the calendar, since events alter which notices are due
        // and when. It covers the English notices only; the data version is added for the rest.
        // The remainder is at most INT_MAX - 1, and setting the lowest bit keeps it within an int
        // and above 0, which isStale() would take for no version: 8 becomes 9, and 0 becomes 1.
        return static_cast<int>((std::hash<std::string>()(content) + world.data().version(topic)) % INT_MAX) |
               1;
    }
    return topic == "event" ? Calendar(world).version() : world.data().version(topic);
}

} // namespace

Json::Value versions(World& world)
{
    Json::Value versions;
    for (const char* topic : kTopics)
        versions[versionKey(topic)] = versionOf(world, topic);
    return versions;
}

bool isStale(World& world, const Json::Value& request)
{
    return std::ranges::any_of(kTopics, [&](const std::string& topic) {
        const std::int64_t named = json::integer(request, versionKey(topic));
        // An older event version passes while the calendar calls it recent, as that number moves
        // on by itself; the other topics must match exactly.
        return named > 0 && topic != "notice" && // those can wait for the next login
               !(topic == "event" ? Calendar(world).isRecent(named) : named == versionOf(world, topic));
    });
}

Json::Value infoFile(World& world, const std::string& topic, const std::string& language)
{
    const MasterData& data = world.data();
    Json::Value document;
    if (topic == "lang")
        document["langinfo"] = joined(data, topic, language);
    else if (topic == "notice")
        document["noticeinfo"] = notices(world, language);
    else if (topic == "event")
        document["eventinfo"] = Calendar(world).file();
    else
        document = byName(data, topic);
    if (topic == "base")
        nameItems(document["item"], data);
    if (topic == "notice" || topic == "event")
        completeLinks(document, world);
    // For notices this is worked out afresh from the English ones with their links not yet
    // completed, so it is the same for each language.
    document[versionKey(topic)] = versionOf(world, topic);
    return document;
}

// --- Packs -------------------------------------------------------------------------------------------------

void makeArchives(const std::string& packs, const std::string& archives)
{
    fs::create_directories(archives);
    // The comment ends a zip file, so the last bytes tell our own archives from others. filesIn()
    // has finished its list before the first file is removed.
    for (const fs::path& file : filesIn(archives))
        if (fs::file_size(file) == 0 || engine::Files::read(file.string()).ends_with(kOwnArchive))
            fs::remove(file);
    std::error_code fault;
    for (const fs::directory_entry& pack : fs::directory_iterator(packs, fault)) {
        const std::string archive = archives + "/" + pack.path().filename().string() + ".zip";
        // Our own were removed above, so an archive still here came from elsewhere and takes
        // precedence over the pack.
        if (fs::exists(archive))
            continue;
        std::map<std::string, std::string> contents;
        // Names inside the archive start below the pack's folder: b/c.png, not the path that leads
        // to it.
        for (const fs::path& file : filesIn(pack))
            contents[file.lexically_relative(pack).string()] = engine::Files::read(file.string());
        writeArchive(archive + ".new", contents, kOwnArchive); // half an archive would pass for another's
        fs::rename(archive + ".new", archive);
    }
}

Json::Value packList(const std::string& archives, const std::string& address)
{
    Json::Value list;
    list["result"] = true;
    // Set at once, so that a folder without archives gives an empty list and not null.
    list["ddrinfo"] = Json::arrayValue;
    for (const fs::path& archive : filesIn(archives)) {
        // This also passes over a .new file left behind by an interrupted makeArchives().
        if (archive.extension() != ".zip")
            continue;
        Json::Value pack;
        pack["key"] = archive.stem().string();
        pack["cdn_url"] = address + "/cdn/" + archive.filename().string();
        pack["file_size"] = Json::UInt64{fs::file_size(archive)};
        list["ddrinfo"].append(pack);
    }
    return list;
}

void writeArchive(const std::string& file, const std::map<std::string, std::string>& contents,
                  const char* comment)
{
    const zipFile zip = zipOpen64(file.c_str(), APPEND_STATUS_CREATE);
    bool isWhole = zip != nullptr;
    for (const auto& [name, content] : contents) {
        // After the first failure, or if zipOpen64() gave null, the && skips all further calls on
        // the archive.
        isWhole = isWhole &&
                  zipOpenNewFileInZip64(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr,
                                        Z_DEFLATED, Z_DEFAULT_COMPRESSION, 0) == ZIP_OK &&
                  zipWriteInFileInZip(zip, content.data(), static_cast<unsigned>(content.size())) == ZIP_OK &&
                  zipCloseFileInZip(zip) == ZIP_OK;
    }
    // The archive is closed even after a failure, because zipClose() also frees the handle. Only a
    // whole one gets as far as waitForDisk(), so the caller may rename the file once this returns.
    if ((zip && zipClose(zip, comment) != ZIP_OK) || !isWhole || !engine::waitForDisk(file))
        throw std::runtime_error("cannot write " + file);
}

} // namespace server
