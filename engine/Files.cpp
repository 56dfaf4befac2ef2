/*
 * Finds, reads and replaces files, and keeps a few texts in a JSON file in the writable folder. A
 * relative name goes through the search paths, and the answer is remembered until the paths change
 * or forgetLookups() is called. The writable folder has a mutex because other threads ask for it;
 * the lookups have none and belong to one thread. Defaults reads its file anew for each call and
 * holds nothing in memory.
 */
#include "engine/Files.h"

#include "engine/Json.h"
#include "engine/SafeJson.h"
#include "engine/Warnings.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <optional>
#include <unordered_map>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr const char* kDefaultsFile = "defaults.json";

// Absolute, without "." and "..", and with a slash at the end, so that callers can append a name
// directly. From /home, "a/../save" becomes "/home/save/"; an empty path means the current folder.
std::string asFolder(const std::string& path)
{
    std::error_code fault;
    std::string folder = fs::absolute(path.empty() ? "." : path, fault).lexically_normal().string();
    if (!folder.ends_with('/'))
        folder += '/';
    return folder;
}

struct WritablePath
{
    std::mutex mutex;
    std::string folder = asFolder("");
};

WritablePath& writable()
{
    static auto* path = new WritablePath; // threads still ask while statics are destroyed
    return *path;
}

struct Lookups
{
    std::string package = asFolder("");
    std::vector<std::string> searchPaths = {""};
    /// Those of the search paths that exist. Most do not, and asking all of them for each name is slow.
    std::optional<std::vector<std::string>> folders;
    // A remembered miss hides a file that is made later, until forget() is called.
    std::unordered_map<std::string, std::string> found; // misses too, as ""

    void forget()
    {
        folders.reset();
        found.clear();
    }
};

// Without a lock, so relative names and changes to the paths must stay on one thread.
Lookups& lookups()
{
    static Lookups lookups;
    return lookups;
}

bool isFile(const std::string& path)
{
    std::error_code fault;
    return fs::is_regular_file(path, fault);
}

// Compares whole parts of the path: "a/../b" climbs, "a..b" does not.
bool climbs(const fs::path& name)
{
    return std::find(name.begin(), name.end(), "..") != name.end();
}

// Keeps the order of the search paths, on which the choice between files of the same name rests. A
// path that starts with a slash stands for itself, others lie in the package.
std::vector<std::string> existingFolders(const Lookups& lookups)
{
    std::vector<std::string> folders;
    for (const std::string& searchPath : lookups.searchPaths) {
        std::string folder =
            asFolder(searchPath.starts_with('/') ? searchPath : lookups.package + searchPath);
        std::error_code fault;
        if (fs::is_directory(folder, fault))
            folders.push_back(std::move(folder));
    }
    return folders;
}

std::string search(Lookups& lookups, const std::string& name)
{
    if (climbs(name))
        return {};
    if (!lookups.folders)
        lookups.folders = existingFolders(lookups);
    for (const std::string& folder : *lookups.folders) {
        if (std::string path = folder + name; isFile(path))
            return path;
    }
    return {};
}

std::string readAll(int file)
{
    // Opening a folder for reading succeeds, so the kind of file is checked here.
    struct stat state = {};
    if (::fstat(file, &state) != 0 || !S_ISREG(state.st_mode))
        return {};
    std::string content(static_cast<std::size_t>(state.st_size), '\0');
    std::size_t filled = 0;
    // One read may bring less than was asked for. Zero means that the file has become shorter
    // since its size was taken; the text is then cut to what came.
    while (filled < content.size()) {
        const ssize_t count = ::read(file, &content[filled], content.size() - filled);
        if (count < 0 && errno == EINTR)
            continue;
        if (count <= 0)
            break;
        filled += static_cast<std::size_t>(count);
    }
    content.resize(filled);
    return content;
}

bool writeAll(int file, std::string_view content)
{
    while (!content.empty()) {
        const ssize_t count = ::write(file, content.data(), content.size());
        if (count < 0 && errno == EINTR)
            continue;
        if (count <= 0)
            return false;
        content.remove_prefix(static_cast<std::size_t>(count));
    }
    // The bytes must be on the disk before write() renames the file, or a crash could leave the
    // new name with missing content.
    return ::fsync(file) == 0;
}

std::string defaultsPath()
{
    return Files::writablePath() + kDefaultsFile;
}

Json::Value readDefaults()
{
    return SafeJson::read(defaultsPath());
}

} // namespace

std::string Files::writablePath()
{
    std::lock_guard lock(writable().mutex);
    return writable().folder;
}

void Files::setWritablePath(const std::string& folder)
{
    const std::string path = asFolder(folder);
    std::error_code fault;
    // Made before the path is published, so that a thread that asks meanwhile still gets the old
    // folder.
    fs::create_directories(path, fault);
    if (fault)
        warn("Files: cannot make the folder " + path + ": " + fault.message());
    std::lock_guard lock(writable().mutex);
    writable().folder = path;
}

void Files::setPackagePath(const std::string& folder)
{
    lookups().package = asFolder(folder);
    lookups().forget();
}

std::string Files::packagePath()
{
    return lookups().package;
}

void Files::setSearchPaths(std::vector<std::string> folders)
{
    lookups().searchPaths = std::move(folders);
    lookups().forget();
}

const std::vector<std::string>& Files::searchPaths()
{
    return lookups().searchPaths;
}

void Files::forgetLookups()
{
    lookups().forget();
}

std::string Files::find(std::string_view name)
{
    std::string key(name);
    if (key.empty())
        return {};
    // Absolute paths leave before the shared lookups are touched, which is what lets other threads
    // ask for them.
    if (key.starts_with('/'))
        return isFile(key) ? key : std::string();

    Lookups& known = lookups();
    if (const auto entry = known.found.find(key); entry != known.found.end())
        return entry->second;
    std::string path = search(known, key);
    known.found.emplace(std::move(key), path);
    return path;
}

std::string Files::read(std::string_view name)
{
    const std::string path = name.starts_with('/') ? std::string(name) : find(name);
    const int file =
        ::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK); // a pipe would wait for its writer
    if (file < 0)
        return {};
    std::string content = readAll(file);
    ::close(file);
    return content;
}

bool Files::write(const std::string& path, std::string_view content)
{
    // In the same folder as the target, because a rename replaces a file in one step only within
    // one file system. mkstemp() puts a unique ending in place of the X's, so two writers do not
    // share a file.
    std::string fresh = path + ".XXXXXX";
    const int file = ::mkstemp(fresh.data());
    bool done = file >= 0 && writeAll(file, content);
    // Closed even when writing failed, and a fault on closing counts as a failure too.
    if (file >= 0)
        done = ::close(file) == 0 && done;
    done = done && std::rename(fresh.c_str(), path.c_str()) == 0;
    if (done)
        return true;
    // Told before the unlink below, which could change errno.
    warn("Files: cannot write " + path + ": " + std::generic_category().message(errno));
    if (file >= 0)
        ::unlink(fresh.c_str());
    return false;
}

std::string Defaults::get(const std::string& key)
{
    return json::text(readDefaults(), key);
}

// Reads all the values and writes all of them back, so the other keys are kept.
void Defaults::set(const std::string& key, const std::string& value)
{
    Json::Value values = readDefaults();
    values[key] = value;
    SafeJson::write(defaultsPath(), values);
}

void Defaults::remove(const std::string& key)
{
    Json::Value values = readDefaults();
    // Nothing is written when the key was not there.
    if (values.removeMember(key, nullptr))
        SafeJson::write(defaultsPath(), values);
}

} // namespace engine
