// What the game asks on its way to the farm about features that the server does not have yet: the player has
// none of it. A feature takes its lines out of here.
#include "server/Actions.h"

namespace server {
namespace {

const AddActions kActions{
    // PENDING house shops: goods for room coins. The shop waits for the answer.
    once("house_coin_shop_get", [](const Call&) {}),
};

} // namespace
} // namespace server
