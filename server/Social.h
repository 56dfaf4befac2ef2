// What other features need to know of players as people, and tell of their dealings with each other.
#pragma once

#include "server/World.h"

namespace server {

/// Who brought the player here, and whom all follow.
constexpr Id kUncle = 200;

/// What the reader calls someone of this nickname: the uncle has a name in each language.
std::string nameFor(Player reader, Id id, const std::string& nickname);
/// His "img_url". A sample player's may begin with "/": it lies on this server, wherever that runs.
std::string pictureOf(Player player);
std::string friendCodeOf(Player player);
int followerCountOf(Player player);
int invitationsToday(Player player);
/// Whether he keeps the other away, who then can neither follow him nor write to him.
bool blocks(Player player, Id other);
/// Whether the player is led to that stranger: not if one keeps the other away, nor to a farm that is about
/// to end. Whoever has it among his friends still finds it there.
bool isOfferedTo(Player player, Player stranger);
/// Without the uncle, whom everybody follows.
std::vector<Id> whomFollows(Player player);
std::vector<Id> followersOf(Player player);
bool likesToday(Player player, Id other);
/// One who lives on the server, which answers in his place.
bool isSampleNeighbour(Player player);

/// For the owner's lists, which keep the latest. He himself is on neither.
void noteHelper(Player owner, Player helper);
void noteVisitor(Player owner, Player visitor);
/// Sends the helper a letter with a small present, if he still plays and reads the owner's letters.
void thankHelper(Player owner, Id helper);

/// "user_id", "nickname", "is_help" and all else that anybody may know of him.
Json::Value infoOf(Player player);

} // namespace server
