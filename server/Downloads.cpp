#include "server/Downloads.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <minizip/zip.h>
#include <zlib.h>

#include <filesystem>
#include <set>
#include <stdexcept>

namespace server {
namespace {

namespace fs = std::filesystem;
namespace json = engine::json;

constexpr const char* kTopics[] = {"base", "lang", "notice", "event", "tsuri", "house"};
constexpr const char* kSpareLanguage = "en";

/// In the order of their names.
std::set<fs::path> filesIn(const fs::path& folder)
{
    std::set<fs::path> files;
    std::error_code fault;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, fault))
        if (entry.is_regular_file())
            files.insert(entry.path());
    return files;
}

Json::Value read(const fs::path& file)
{
    Json::Value value;
    std::string fault;
    if (!json::parseRelaxed(engine::Files::read(file.string()), value, &fault))
        engine::Log::write("Server: " + file.string() + ": " + fault);
    return value;
}

int versionOf(const fs::path& folder)
{
    uLong sum = 0;
    for (const fs::path& file : filesIn(folder)) {
        const std::string text =
            file.lexically_relative(folder).string() + engine::Files::read(file.string());
        sum = crc32(sum, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
    }
    return static_cast<int>(sum % 1'000'000'000) + 1;
}

Json::Value byName(const fs::path& folder)
{
    Json::Value sections(Json::objectValue);
    for (const fs::path& file : filesIn(folder))
        sections[file.stem().string()] = read(file);
    return sections;
}

Json::Value joined(const fs::path& folder)
{
    Json::Value all(Json::arrayValue);
    for (const fs::path& file : filesIn(folder))
        for (const Json::Value& entry : read(file))
            all.append(entry);
    return all;
}

std::string versionKey(const std::string& topic)
{
    return topic + "info_version";
}

} // namespace

Json::Value versions(const std::string& data)
{
    Json::Value versions;
    for (const std::string topic : kTopics)
        versions[versionKey(topic)] = versionOf(fs::path(data) / topic);
    return versions;
}

Json::Value infoFile(const std::string& data, const std::string& topic, const std::string& language)
{
    const fs::path folder = fs::path(data) / topic;
    Json::Value document;
    if (topic == "lang" || topic == "notice")
        document[topic + "info"] =
            joined(folder / (fs::exists(folder / language) ? language : kSpareLanguage));
    else if (topic == "event")
        document["eventinfo"] = byName(folder);
    else
        document = byName(folder);
    document[versionKey(topic)] = versionOf(folder);
    return document;
}

// --- Packs -------------------------------------------------------------------------------------------------

void makeArchives(const std::string& packs, const std::string& archives)
{
    fs::remove_all(archives);
    fs::create_directories(archives);
    std::error_code fault;
    for (const fs::directory_entry& pack : fs::directory_iterator(packs, fault)) {
        std::map<std::string, std::string> contents;
        for (const fs::path& file : filesIn(pack))
            contents[file.lexically_relative(pack).string()] = engine::Files::read(file.string());
        writeArchive(archives + "/" + pack.path().filename().string() + ".zip", contents);
    }
}

Json::Value packList(const std::string& archives, const std::string& address)
{
    Json::Value list;
    list["result"] = true;
    list["ddrinfo"] = Json::arrayValue;
    for (const fs::path& archive : filesIn(archives)) {
        Json::Value pack;
        pack["key"] = archive.stem().string();
        pack["cdn_url"] = address + "/cdn/" + archive.filename().string();
        pack["file_size"] = Json::UInt64{fs::file_size(archive)};
        list["ddrinfo"].append(pack);
    }
    return list;
}

void writeArchive(const std::string& file, const std::map<std::string, std::string>& contents)
{
    const zipFile zip = zipOpen64(file.c_str(), APPEND_STATUS_CREATE);
    bool isWhole = zip != nullptr;
    for (const auto& [name, content] : contents) {
        isWhole = isWhole &&
                  zipOpenNewFileInZip64(zip, name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr,
                                        Z_DEFLATED, Z_DEFAULT_COMPRESSION, 0) == ZIP_OK &&
                  zipWriteInFileInZip(zip, content.data(), static_cast<unsigned>(content.size())) == ZIP_OK &&
                  zipCloseFileInZip(zip) == ZIP_OK;
    }
    if ((zip && zipClose(zip, nullptr) != ZIP_OK) || !isWhole)
        throw std::runtime_error("cannot write " + file);
}

} // namespace server
