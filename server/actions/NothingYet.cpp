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
    // PENDING social: neighbours, their pictures and the guest book
    emptyList("following_get", "following_list"),
    emptyList("follower_get", "follower_list"),
    emptyList("helper_get", "helper_list"),
    emptyList("visitor_get", "visitor_list"),
    emptyList("block_check", "block_check_list"),
    emptyList("profile_image_list_get", "img_list"),
    emptyList("guest_book_get", "guest_book_list"),
    noResults("user_my_koravel_profile_image_get"),
    // PENDING missions: achievements and daily missions
    emptyList("achieve_get", "achieve_list"),
    noResults("daily_mission_get"),
    // PENDING portal: the stamp rally
    noResults("achieve_increment"),
    // PENDING market: the roadside stand
    noResults("roadshop_get", "roadshop_list"),
    // PENDING orders: train, delivery, and the ads that speed them up
    noResults("order_mass_get", "order_mass_list"),
    noResults("delivery_get"),
    emptyList("user_home_data_get", "rewarded_ad_list", "user_home_data_list"),
};

} // namespace
} // namespace server
