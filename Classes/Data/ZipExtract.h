// Unpacks an archive into the folder where it lies, and leaves an empty file there, named like the archive
// without its ending, as the mark that all of it is in place. Archives come from outside: one that would
// write anywhere else, or more than there is room for, is refused before anything is written.
#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <optional>
#include <stop_token>
#include <string>

class ZipExtract
{
public:
    static constexpr std::int64_t kMostBytes = std::int64_t{2} << 30;

    /// False: the mark is missing, and perhaps some of the files. A few that cannot be written are passed
    /// over: the game does without them, and tries again at its next start. Any thread may call it, one at a
    /// time.
    bool doExtract(const std::string& archive, std::stop_token stop = {},
                   std::int64_t mostBytes = kMostBytes);

    struct File
    {
        std::uintmax_t size = 0;
        std::optional<std::uint32_t> checksum = {}; ///< older versions have noted none
    };
    using Files = std::map<std::string, File>;
    /// What the archive of this mark has left, by names within its folder. Nothing without the mark.
    static std::optional<Files> installedFiles(const std::string& mark);
    static std::uint32_t checksumOf(const std::string& path);

    struct Status
    {
        int doneCount = 0;
        int entryCount = 0;
    };
    /// Any thread may ask.
    Status getStatus() const { return {m_doneCount, m_entryCount}; }

private:
    std::atomic<int> m_doneCount = 0;
    std::atomic<int> m_entryCount = 0;
};
