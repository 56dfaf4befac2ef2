// Files of the package and of the writable folder, found through one ordered list of search paths.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Files
{
public:
    /// Ends with "/". Any thread may ask.
    static std::string writablePath();
    /// Made when it is missing.
    static void setWritablePath(const std::string& folder);
    /// Where relative search paths and packaged files lie.
    static void setPackagePath(const std::string& folder);
    static std::string packagePath();

    /// Replaces the whole list; the first folder with the file wins. Nothing found before is remembered.
    /// Until there is a list, the package itself is searched.
    static void setSearchPaths(std::vector<std::string> folders);
    static const std::vector<std::string>& searchPaths();
    /// After files came or went, as when a pack was extracted.
    static void forgetLookups();

    /// The place of a file by its name or absolute path; empty when there is none. Other threads may ask for
    /// absolute paths only.
    static std::string find(std::string_view name);
    static bool exists(std::string_view name) { return !find(name).empty(); }
    /// The whole file as bytes; empty when there is none.
    static std::string read(std::string_view name);
    /// Writes a new file beside the old one and then puts it in its place, so that a crash leaves either.
    static bool write(const std::string& path, std::string_view content);
};

/// A few texts that survive the program, for what has no file of its own.
class Defaults
{
public:
    static std::string get(const std::string& key);
    static void set(const std::string& key, const std::string& value);
    static void remove(const std::string& key);
};

} // namespace engine
