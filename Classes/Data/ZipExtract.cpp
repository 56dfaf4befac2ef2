/*
 * Unpacking goes in two passes. entriesOf() first walks the archive's whole directory and adds up
 * the announced sizes, so a bad name or too large a sum ends the work before a target is touched.
 * Then extract() and copy() write entry by entry, going back to the positions noted in the first
 * pass. The mark is removed at the start and written last, after the list of sizes and checksums
 * that installedFiles() reads back. A failure in between therefore leaves no mark, though files
 * already written stay.
 */
#include "Data/ZipExtract.h"

#include "Base/ScreenLog.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <minizip/unzip.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <memory>
#include <optional>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr const char* kSizes = ".sizes"; // beside the mark
constexpr std::size_t kBlock = 65536;
// The fourth unwritable file ends the work.
constexpr int kMostLost = 3;
/// An empty file takes room as well.
constexpr std::uint64_t kBytesPerFile = 4096;

using Archive = std::unique_ptr<void, int (*)(unzFile)>;

struct Entry
{
    fs::path place; ///< within the folder
    bool isFolder = false;
    std::uint64_t size = 0;
    std::uint32_t checksum = 0;
    // Noted while listing, so that copy() can jump back without walking the directory again.
    unz64_file_pos position{};
};

/// Whether a name leads out of the folder, on whichever system it was written.
bool strays(const std::string& name)
{
    // The name is compared part by part: "a..b" passes, while "a/../b" is refused although it
    // would stay inside. The colon stands for drive names such as "C:x", which are not absolute
    // paths.
    const fs::path path(name);
    return path.is_absolute() || name.find(':') != std::string::npos ||
           name.find('\0') != std::string::npos || std::find(path.begin(), path.end(), "..") != path.end();
}

std::optional<Entry> currentEntry(unzFile zip)
{
    unz_file_info64 info{};
    Entry entry;
    if (unzGetCurrentFileInfo64(zip, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK ||
        unzGetFilePos64(zip, &entry.position) != UNZ_OK)
        return std::nullopt;
    // The first call gave the length, so the second fills just that many bytes. A zero byte within
    // the name is kept for strays() to find.
    std::string name(info.size_filename, '\0');
    if (unzGetCurrentFileInfo64(zip, nullptr, name.data(), name.size(), nullptr, 0, nullptr, 0) != UNZ_OK)
        return std::nullopt;
    // This must come before strays(): where a backslash does not separate folders, "..\a" would be
    // one harmless-looking part, but "../a" has ".." as its first.
    std::replace(name.begin(), name.end(), '\\', '/');
    if (name.empty() || strays(name))
        return std::nullopt;
    entry.isFolder = name.ends_with('/');
    // With the slash left on, the path would end in an empty part and fail the comparison in
    // extract().
    if (entry.isFolder)
        name.pop_back();
    entry.place = fs::path(name).lexically_normal();
    entry.size = info.uncompressed_size;
    entry.checksum = static_cast<std::uint32_t>(info.crc);
    return entry;
}

/// Nothing when the archive is broken, harmful or too large.
std::optional<std::vector<Entry>> entriesOf(unzFile zip, std::uint64_t mostBytes)
{
    unz_global_info64 info{};
    if (unzGetGlobalInfo64(zip, &info) != UNZ_OK)
        return std::nullopt;
    std::vector<Entry> entries;
    for (std::uint64_t i = 0; i < info.number_entry; ++i) {
        if ((i == 0 ? unzGoToFirstFile(zip) : unzGoToNextFile(zip)) != UNZ_OK)
            return std::nullopt;
        std::optional<Entry> entry = currentEntry(zip);
        // The first comparison keeps the subtraction from wrapping below zero. With 10000 bytes
        // left, an entry of 5904 just fits and leaves 0, after which even an empty one is refused.
        if (!entry || mostBytes < kBytesPerFile || entry->size > mostBytes - kBytesPerFile)
            return std::nullopt;
        mostBytes -= entry->size + kBytesPerFile;
        entries.push_back(std::move(*entry));
    }
    return entries;
}

// Unwritable concerns one file and is passed over a few times; Failed ends the whole extraction.
enum class Outcome
{
    Done,
    Unwritable,
    Failed
};

/// Never more than the announced size: the library stops there.
Outcome copy(unzFile zip, const Entry& entry, const fs::path& target, const std::stop_token& stop)
{
    if (unzGoToFilePos64(zip, &entry.position) != UNZ_OK || unzOpenCurrentFile(zip) != UNZ_OK)
        return Outcome::Failed;
    std::ofstream file(target, std::ios::binary);
    if (!file)
        return unzCloseCurrentFile(zip), Outcome::Unwritable;
    std::array<char, kBlock> block;
    std::uint64_t written = 0;
    int count = 0;
    // A requested stop or a failed write leaves the loop with count still above zero, and a read
    // error makes it negative. So count is zero only when the entry was read to its end.
    while ((count = unzReadCurrentFile(zip, block.data(), block.size())) > 0 && !stop.stop_requested() &&
           file.write(block.data(), count))
        written += static_cast<std::uint64_t>(count);
    // Closing flushes what is buffered, so the stream is tested only afterwards.
    file.close();
    // For an entry read to its end, this call also reports a wrong checksum.
    const bool isIntact = unzCloseCurrentFile(zip) == UNZ_OK;
    // One that stops in the middle means a full disk, where no other file fares better.
    return file && count == 0 && isIntact && written == entry.size ? Outcome::Done : Outcome::Failed;
}

Outcome extract(unzFile zip, const Entry& entry, const fs::path& folder, const std::stop_token& stop)
{
    std::error_code fault;
    const fs::path target = folder / entry.place;
    // The folder is canonical already, so the two paths differ only if something below it resolves
    // elsewhere. This is asked anew for each entry, as an earlier one may have changed the folder.
    if (fs::weakly_canonical(target, fault) != target) // a link on the way leads elsewhere
        return Outcome::Failed;
    // create_directories() also returns false for a folder that exists, so the error code decides.
    if (entry.isFolder)
        return fs::create_directories(target, fault), fault ? Outcome::Unwritable : Outcome::Done;
    fs::create_directories(target.parent_path(), fault);
    // Errors here and in the line above are not looked at: copy() finds out whether the target can
    // be opened.
    fs::remove(target, fault);
    return copy(zip, entry, target, stop);
}

// An array of size and checksum, in the order in which installedFiles() takes them out.
Json::Value noteOf(const Entry& entry)
{
    Json::Value note(Json::arrayValue);
    note.append(Json::UInt64{entry.size});
    note.append(entry.checksum);
    return note;
}

// Files passed over as unwritable are listed too, since the list comes from the archive and not
// from the disk.
std::string sizesOf(const std::vector<Entry>& entries)
{
    Json::Value files(Json::objectValue);
    for (const Entry& entry : entries)
        if (!entry.isFolder && entry.size > 0) // empty files are swept away
            files[entry.place.string()] = noteOf(entry);
    return json::compact(files);
}

bool fail(const std::string& archive, const std::string& reason)
{
    logError("Cannot extract " + archive + ": " + reason);
    return false;
}

} // namespace

bool ZipExtract::doExtract(const std::string& archive, std::stop_token stop, std::int64_t mostBytes)
{
    m_doneCount = 0;
    m_entryCount = 0;
    // Only the last ending goes: "packs/a.1.zip" has the mark "packs/a.1" and the list
    // "packs/a.1.sizes".
    const fs::path mark = fs::path(archive).replace_extension();
    std::error_code fault;
    fs::remove(mark, fault); // the files are about to change

    const Archive zip(unzOpen64(archive.c_str()), &unzClose);
    if (!zip)
        return fail(archive, "it cannot be opened");
    const fs::path folder = fs::canonical(mark.parent_path(), fault);
    const fs::space_info space = fs::space(folder, fault);
    if (fault)
        return fail(archive, fault.message());
    const auto entries =
        entriesOf(zip.get(), std::min<std::uint64_t>(static_cast<std::uint64_t>(mostBytes), space.available));
    if (!entries)
        return fail(archive, "it is broken, harmful or too large");

    // Set once all entries have passed, so the count stays 0 for a refused archive.
    m_entryCount = static_cast<int>(entries->size());
    int lostCount = 0;
    for (const Entry& entry : *entries) {
        const Outcome outcome = extract(zip.get(), entry, folder, stop);
        if (outcome == Outcome::Failed || (outcome == Outcome::Unwritable && ++lostCount > kMostLost))
            return fail(archive, entry.place.string());
        if (outcome == Outcome::Unwritable)
            logError("The pack does without " + entry.place.string() + ": it cannot be written");
        // Files passed over count as done, so that the progress reaches the full count.
        ++m_doneCount;
    }
    // The list comes first, and the mark only if that succeeded, so a new mark has its list beside
    // it.
    const bool isMarked =
        ::Files::write(mark.string() + kSizes, sizesOf(*entries)) && ::Files::write(mark, "");
    return isMarked || fail(archive, "the mark cannot be written");
}

std::optional<ZipExtract::Files> ZipExtract::installedFiles(const std::string& mark)
{
    Json::Value notes;
    if (!::Files::exists(mark) || !json::parse(::Files::read(mark + kSizes), notes) || !notes.isObject())
        return std::nullopt;
    Files files;
    for (const std::string& name : notes.getMemberNames()) {
        const Json::Value& note = notes[name];
        File& file = files[name];
        // A note may also be a bare number, which is the size alone; the checksum then stays
        // unset.
        file.size =
            static_cast<std::uintmax_t>(json::integer(note.isArray() ? json::element(note, 0) : note));
        if (note.isArray())
            file.checksum = static_cast<std::uint32_t>(json::integer(json::element(note, 1)));
    }
    return files;
}

std::uint32_t ZipExtract::checksumOf(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    std::array<char, kBlock> block;
    uLong sum = 0;
    // The last, short read fails but still delivers bytes. For 70000 bytes the second read gives
    // 4464, and the third gives 0 and ends the loop. A file that cannot be opened yields 0, just
    // as an empty one does.
    while (file.read(block.data(), block.size()) || file.gcount() > 0)
        sum = crc32(sum, reinterpret_cast<const Bytef*>(block.data()), static_cast<uInt>(file.gcount()));
    return static_cast<std::uint32_t>(sum);
}
