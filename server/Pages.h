// What the game opens in the phone's browser.
#pragma once

#include "server/World.h"

#include <string>

namespace server {

/// How likely each prize is, for all that the lotteries offer now and for the tickets.
std::string oddsPage(World& world, const std::string& language);
/// The stickers of the moor, for who has earned them.
std::string stickersPage(World& world, const std::string& language);
/// Thanks for baking.
std::string loavesPage(World& world, const std::string& language);
/// More about the days on which gems bring a bonus.
std::string bonusPage(World& world, const std::string& language);

/// The sample data write "/stickers" for the page of that name.
std::string fullLink(const World& world, const std::string& link);

} // namespace server
