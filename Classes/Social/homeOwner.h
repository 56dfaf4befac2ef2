// Following and liking the owner of the farm or house on screen. The panels of both modes call these, and
// show how it stands.
#pragma once

#include <cstdint>

namespace homeOwner {

bool isFollowed();
/// Asks the server, unless that needs no asking or there are too many already.
void follow();
/// The server has agreed.
void onFollowed();
/// False when he was not followed.
bool unfollow();

/// Says so and tells the server; once.
void like();
/// The server has refused. By now, somebody else may be on screen.
void takeBackLike(std::int64_t userId);

} // namespace homeOwner
