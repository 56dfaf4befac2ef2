// What a screen does on the farm with a prize that it reveals. The server has given it already, so it is
// booked here once, and the analytics hear why. What comes by mail lets the mailbox be fetched again.
#pragma once

#include "Data/Reward.h"
#include "Engine.h"
#include "Platform/PlumvexCaller.h"
#include "engine/Geometry.h"

#include <string>

/// For a screen that shows the prize itself.
void award(const Reward& prize, const PlumvexCaller::MoneyReason& reason, const std::string& detail = {});
/// The same, and lets it fly from this point of the screen to where it is counted.
void awardFrom(Point from, const Reward& prize, const PlumvexCaller::MoneyReason& reason,
               const std::string& detail = {});
/// Only the flight, for a prize that is booked already.
void letFly(Point from, const Reward& prize, float wait = 0);
/// For a prize that the server sends by mail, whatever it is.
void letFlyToMailbox(Point from, const Reward& prize, float wait = 0);
