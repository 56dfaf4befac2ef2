// What the game asks on its way to the farm about features that the server does not have yet: the player has
// none of it. A feature takes its lines out of here.
#include "server/Actions.h"

namespace server {
namespace {

/// One good result with an empty list in it.
NamedAction emptyList(const char* name, const char* list, const char* results = "result_list")
{
    return once(
        name,
        [list](const Call&) {
            return record({{list, Json::arrayValue}});
        },
        results);
}

NamedAction noResults(const char* name, const char* results = "result_list")
{
    return {name, [results](const Call&) { return record({{results, Json::arrayValue}}); }};
}

const AddActions kActions{
    // PENDING mail: the guest book
    emptyList("guest_book_get", "guest_book_list"),
    // PENDING portal: the stamp rally
    noResults("achieve_increment"),
};

} // namespace
} // namespace server
