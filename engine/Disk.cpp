/*
 * Asks the file system directly whether something can be stored, has reached the disk or may be
 * read, and turns the error numbers into answers for the caller.
 */
#include "engine/Disk.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include <fcntl.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr std::int64_t kSpareBytes = 4 << 20;
// Bounds the size so that adding the spare bytes cannot overflow.
constexpr std::int64_t kMostBytes = std::int64_t{1} << 40; // the size may come from a server

DiskState stateAfter(int error)
{
    if (error == 0)
        return DiskState::Good;
    return error == ENOSPC || error == EDQUOT || error == EFBIG ? DiskState::Full : DiskState::Unwritable;
}

} // namespace

DiskState tryDisk(const std::string& folder, std::int64_t bytes)
{
    std::string path = folder + "/trial.XXXXXX";
    const int file = ::mkstemp(path.data());
    if (file < 0)
        return stateAfter(errno);
    ::unlink(path.c_str());
    // Reserves real blocks, where merely setting a length could succeed on a full disk. The error
    // is the return value, not errno. As the name is already gone, closing frees the space.
    const int error =
        ::posix_fallocate(file, 0, std::clamp<std::int64_t>(bytes, 0, kMostBytes) + kSpareBytes);
    ::close(file);
    return stateAfter(error);
}

bool waitForDisk(const std::string& path)
{
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    const bool isThere = file >= 0 && ::fsync(file) == 0;
    if (file >= 0)
        ::close(file);
    return isThere;
}

void expectReadable(const std::string& path)
{
    // A missing file passes quietly; only a refusal of access throws.
    if (::eaccess(path.c_str(), R_OK) == 0 || errno != EACCES)
        return;
    throw std::runtime_error(
        "You may not read " + path +
        ". If it is yours, from a start as root, this gives it back: sudo chown -R $USER \"" +
        std::filesystem::path(path).parent_path().string() + "\"");
}

} // namespace engine
