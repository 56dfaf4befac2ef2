/*
 * Derives a player's ticket from his id and one secret of the process, so that none has to be
 * stored. Reading and replacing the secret share its mutex.
 */
#include "server/SyncTicket.h"

#include "server/Secrets.h"

#include <mutex>

namespace server {
namespace {

struct Secret
{
    std::mutex mutex;
    std::string text = newSecret();
};

Secret& syncSecret()
{
    // Made at the first call, which C++ keeps to one thread.
    static Secret secret;
    return secret;
}

} // namespace

std::string syncTicket(std::int64_t player)
{
    std::lock_guard lock(syncSecret().mutex);
    return keyedFingerprint(syncSecret().text, std::to_string(player));
}

void setSyncSecret(const std::string& secret)
{
    std::lock_guard lock(syncSecret().mutex);
    syncSecret().text = secret;
}

} // namespace server
