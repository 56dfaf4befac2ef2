/*
 * Picks, creates, checks and locks the folder for the program's data. The constructor makes a
 * temporary folder if it gets no path, tries whether the disk can be written, and takes a file
 * lock on the folder itself. The destructor gives up the lock and removes the folder only if it
 * was a temporary one.
 */
#include "host/DataFolder.h"

#include "engine/Disk.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace host {

namespace fs = std::filesystem;

namespace {

std::string newFolder()
{
    // mkdtemp writes the final name over the X's in this same string.
    std::string path = fs::temp_directory_path() / "tobbinmoor-XXXXXX";
    if (!::mkdtemp(path.data()))
        throw std::runtime_error("No folder can be made in " + fs::temp_directory_path().string() + ".");
    return path;
}

void checkDisk(const std::string& folder)
{
    const engine::DiskState state = engine::tryDisk(folder);
    if (state == engine::DiskState::Full)
        throw std::runtime_error("The disk is full: there is no room for the farm in " + folder + ".");
    if (state == engine::DiskState::Unwritable)
        throw std::runtime_error("The farm cannot be kept: nothing can be written in " + folder + ".");
}

} // namespace

std::string DataFolder::usualPlace()
{
    // A variable that is set but empty counts as not set.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
        return fs::path(data) / "tobbinmoor";
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : ".") / ".local/share/tobbinmoor";
}

// The path is copied, not moved, because m_isPassing still has to see whether it was empty.
DataFolder::DataFolder(std::string path)
    : m_path(path.empty() ? newFolder() : path), m_isPassing(path.empty())
{
    std::error_code shownByTheCheck;
    // A failure here is not reported on the spot: checkDisk() then finds the folder unwritable and
    // has words for the player.
    fs::create_directories(m_path, shownByTheCheck);
    checkDisk(m_path);
    // The lock ends with the process, however that ends.
    m_lock = ::open(m_path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // LOCK_NB makes the call return at once with EWOULDBLOCK, instead of waiting for the other
    // program to end.
    if (::flock(m_lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        ::close(m_lock);
        // No destructor runs when a constructor throws, so the descriptor had to be closed before
        // this.
        throw std::runtime_error(
            "Tobbinmoor is already open. A second one needs a folder of its own: --data DIR");
    }
}

DataFolder::~DataFolder()
{
    ::close(m_lock);
    std::error_code ignored;
    if (m_isPassing)
        fs::remove_all(m_path, ignored);
}

} // namespace host
