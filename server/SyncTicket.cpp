#include "server/SyncTicket.h"

#include "server/Secrets.h"

namespace server {

std::string syncTicket(std::int64_t player)
{
    static const std::string secret = newSecret();
    return keyedFingerprint(secret, std::to_string(player));
}

} // namespace server
