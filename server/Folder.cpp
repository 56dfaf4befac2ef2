/*
 * Claims a directory for one process, with a lock that lasts as long as the object, and keeps
 * small secret files in it.
 */
#include "server/Folder.h"

#include "engine/Disk.h"
#include "engine/Files.h"
#include "server/Secrets.h"

#include <filesystem>
#include <stdexcept>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace server {

namespace fs = std::filesystem;

Folder::Folder(const std::string& path) : m_path(fs::absolute(path).string())
{
    fs::create_directories(m_path);
    if (::access(m_path.c_str(), W_OK) != 0)
        throw std::runtime_error("the folder " + m_path + " is read-only");
    // The lock sits on the directory itself, so no lock file is left behind.
    m_lock = ::open(m_path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (m_lock < 0)
        throw std::runtime_error("cannot open the folder " + m_path);
    // LOCK_NB makes a second server fail at once instead of waiting for the first to end.
    if (::flock(m_lock, LOCK_EX | LOCK_NB) != 0) {
        ::close(m_lock);
        throw std::runtime_error("another server runs in " + m_path);
    }
}

Folder::~Folder()
{
    ::flock(m_lock, LOCK_UN); // also where a child process shares the descriptor
    ::close(m_lock);
}

std::string Folder::secret(const std::string& name) const
{
    const std::string file = m_path + "/" + name;
    engine::expectReadable(file);
    const fs::perms others = fs::perms::group_all | fs::perms::others_all;
    // A single bit for group or others is enough: 0600 keeps the secret, 0640 has a new one
    // written over it.
    if (fs::exists(file) && (fs::status(file).permissions() & others) == fs::perms::none) {
        const std::string secret = engine::Files::read(file);
        if (!isSecret(secret))
            throw std::runtime_error(file +
                                     " does not hold 32 hex digits; without the file, a new secret is made");
        return secret;
    }
    const std::string secret = newSecret();
    // A secret that could not be stored is not handed out, for the next start would not know it.
    if (!engine::Files::write(file, secret))
        throw std::runtime_error("cannot write " + file);
    return secret;
}

} // namespace server
